namespace Tiv;

/// <summary>The order in which items are salvaged if the player doesn't choose.</summary>
internal enum EDissolvePriority
{
    ED_Equip,
    ED_SoulStone,
    ED_SkillBook,
    ED_PetOrb,
    ED_Material,
    Done,
}
