namespace Tiv;

/// <summary>What is taken apart first when the player doesn't choose.</summary>
internal enum EDissolvePriority
{
    ED_Equip,
    ED_SoulStone,
    ED_SkillBook,
    ED_PetOrb,
    ED_Material,
    Done,
}
