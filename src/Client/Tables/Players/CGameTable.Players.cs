namespace Tiv;

internal static partial class CGameTable
{
    public static readonly CPlayerData s_PlayerData = new();
    public static readonly CPlayerLevel s_PlayerLevel = new();
    public static readonly CPlayerAlignmentData s_PlayerAlignmentData = new();
    public static readonly CPlayerAPBonusData s_playerAPBonusData = new();

    public static CPlayerData PlayerData => s_PlayerData;
    public static CPlayerLevel PlayerLevel => s_PlayerLevel;
    public static CPlayerAlignmentData PlayerAlignmentData => s_PlayerAlignmentData;
    public static CPlayerAPBonusData PlayerAPBonusData => s_playerAPBonusData;

    internal sealed class CPlayerData : TableLoadDictionary<int, SPlayerData>
    {
        public const int MAX_EQUIP_SKILL = 6;
    }

    internal sealed class CPlayerLevel : TableNodeDualDictionary<int, int, SPlayerLevel>;

    internal sealed class CPlayerAlignmentData : TableLoadList<SPlayerAlignmentData>;

    internal struct SPlayerAlignmentData
    {
        [Cell(Names = true)] public EPlayerAlignment Player_Alignment;
        [Cell] public int Min_Point;
        [Cell] public int Max_Point;
        [Cell] public int Dead_Exp_Drop_Rate_Add;
        [Cell] public int Item_Drop_Max;
    }

    internal sealed class CPlayerAPBonusData : TableNodeDualDictionary<EPlayerClass, int, SPlayerAPBonusData>
    {
        /// <summary>How many point counts grant the class a bonus.</summary>
        public int SubCount(EPlayerClass _class) => m_dicSrcPosition.TryGetValue(_class, out var points) ? points.Count : 0;
    }

    internal struct SPlayerAPBonusData
    {
        [Cell(Names = true)] public EPlayerClass Player_Class;
        [Cell] public int Put_AP;
        [Cell(Count = 2)] public uint[] Effect_ID_STR;
        [Cell(Skip = 1, Count = 2)] public uint[] Effect_ID_CON;
        [Cell(Skip = 1, Count = 2)] public uint[] Effect_ID_DEX;
        [Cell(Skip = 1, Count = 2)] public uint[] Effect_ID_INT;
        [Cell(Skip = 1, Count = 2)] public uint[] Effect_ID_WIZ;
    }
}
