/*
 * Declares the monster table, a TableNodeDictionary without lookup code of its own, and the layout
 * of its rows. The cells are matched by their order, so a new column has to be declared at its
 * place in the table.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CMonsterData MonsterData { get; } = new();

    internal sealed class CMonsterData : TableNodeDictionary<uint, SMonsterData>
    {
        /// <summary>
        /// Equals the Count of Skill_Index, but that attribute has its own literal 5, so a change
        /// has to be made in both places.
        /// </summary>
        public const int MAX_EQUIP_SKILL = 5;
    }

    internal struct SMonsterData
    {
        [Cell] public uint Index;
        [Cell] public EObjectBaseType Npc_Type;
        [Cell(LocalName = true)] public string Name;
        [Cell] public string ResPatch;
        [Cell] public bool Is_Target;
        [Cell] public bool Is_Damage;
        [Cell] public uint Talk_Id;
        [Cell] public string Res_Img_Patch;
        [Cell] public uint Group_Id;
        [Cell(Names = true)] public EMonsterType Grade;
        [Cell] public int Relation;
        [Cell] public int Dead;
        [Cell] public int Level;
        [Cell] public int Exp;
        [Cell] public int Max_HP;
        [Cell(Names = true)] public EMonsterKind Monster_Kind;
        [Cell(Names = true)] public EFightType Attack_Type;
        [Cell] public float Model_Size_Ratio;
        [Cell] public uint Aggro_Sound_ID;
        [Cell] public string Icon_Img;
        /// <summary>
        /// Five neighbouring cells go into one array, which copies of the row share.
        /// </summary>
        [Cell(Count = 5)] public uint[] Skill_Index;
        [Cell] public bool Tendency;
        [Cell] public uint Respawn_Notice_Name;
        [Cell] public uint Before_Respawn_Notice_Name;
        [Cell] public bool Is_Move;
        [Cell] public bool Is_Rotation;
    }
}
