/*
 * Declares two NPC tables: one for NPCs with a job name, shop and talk, and one for those with a
 * level, health and team, such as gates and towers. Both take their lookup from
 * TableNodeDictionary, and the row types lay out the columns by the order of their cells. Action
 * rows end in optional cells, so their order matters most at the end.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CNpcData NpcData { get; } = new();
    public static CNpcActionData NpcActionData { get; } = new();

    internal sealed class CNpcData : TableNodeDictionary<uint, SNpcData>;

    internal struct SNpcData
    {
        [Cell] public uint Index;
        [Cell] public EObjectBaseType Npc_Type;
        [Cell(LocalName = true)] public string Name;
        [Cell(LocalName = true)] public string JobName;
        [Cell] public string ResPatch;
        [Cell] public bool Is_Target;
        [Cell] public bool Is_Damage;
        /// <summary>
        /// Kept as text and not as a flag, so it can't be tested like Is_Target.
        /// </summary>
        [Cell] public string Shop_Open;
        [Cell] public uint Talk_Id;
        [Cell] public string Res_Img_Patch;
        [Cell] public string Res_Anim_Patch;
        [Cell] public string Res_Small_Img_Patch;
        [Cell] public bool Is_Rotation;
        [Cell] public uint Use_Type;
        [Cell] public uint Team_Attach;
    }

    internal sealed class CNpcActionData : TableNodeDictionary<uint, SNpcActionData>
    {
        public const int MAX_EQUIP_SKILL = 5;
    }

    internal struct SNpcActionData
    {
        [Cell] public uint Index;
        [Cell] public EObjectBaseType Npc_Type;
        [Cell] public ENpcActionType Npc_Action_Type;
        [Cell] public ENpcActionTeamType Npc_Action_Team;
        [Cell(LocalName = true)] public string Name;
        [Cell] public string ResPatch;
        [Cell] public int Level;
        [Cell] public int Max_HP;
        /// <summary>
        /// A plain number here, as is Tendency, while SMonsterData has an EFightType and a bool for
        /// them. Code shared by both has to convert.
        /// </summary>
        [Cell] public int Attack_Type;
        [Cell] public float Model_Size_Ratio;
        [Cell] public int Tendency;
        [Cell] public bool Is_Atk;
        [Cell] public bool Is_Move;
        [Cell] public bool Is_Rotation;
        [Cell] public bool Is_Target;
        [Cell] public bool Is_Damage;
        [Cell] public uint Talk_Id;
        [Cell] public ENpcActionSubType NpcActionSubType;
        /// <summary>
        /// The last cell that a row must have. The three after it are marked optional and begin
        /// behind four skipped columns, so a new required cell belongs above them, and using up a
        /// skipped column means lowering that Skip.
        /// </summary>
        [Cell] public bool Is_Regen;

        /// <summary>How close a player has to come to a gate or tower when walking to it.</summary>
        [Cell(Optional = true, Skip = 4)] public float Radius;

        /// <summary>Gates of the same group fall together and open the way to the next line.</summary>
        [Cell(Optional = true)] public uint Group_Id;

        /// <summary>The position in its list, counted from 1.</summary>
        [Cell(Optional = true)] public uint Icon_Set;
    }
}
