/*
 * Holds the tables for the classes themselves, their levels, their alignment and the bonuses for
 * points put into attributes. Highest and SubCount work from the key pairs in m_dicSrcPosition
 * alone and walk through them at each call, without reading a row.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CPlayerData PlayerData { get; } = new();
    public static CPlayerLevel PlayerLevel { get; } = new();
    public static CPlayerAlignmentData PlayerAlignmentData { get; } = new();
    public static CPlayerAPBonusData PlayerAPBonusData { get; } = new();

    internal sealed class CPlayerData : TableLoadDictionary<int, SPlayerData>
    {
        public const int MAX_EQUIP_SKILL = 6;
    }

    /// <summary>
    /// The second half of each key is the level. Keys (1, 60) and (2, 55) make Highest 60, and an
    /// empty table makes it int.MaxValue, so that a check against it then limits nothing.
    /// </summary>
    internal sealed class CPlayerLevel : TableNodeDualDictionary<int, int, SPlayerLevel>
    {
        /// <summary>The highest level that any class can reach.</summary>
        public int Highest => m_dicSrcPosition.Keys.Select(static row => row.Item2).DefaultIfEmpty(int.MaxValue).Max();
    }

    /// <summary>
    /// A plain list without a key, so a row has to be found by searching.
    /// </summary>
    internal sealed class CPlayerAlignmentData : TableLoadList<SPlayerAlignmentData>;

    internal struct SPlayerAlignmentData
    {
        [Cell(Names = true)] public EPlayerAlignment Player_Alignment;
        [Cell] public int Min_Point;
        [Cell] public int Max_Point;
        [Cell] public int Dead_Exp_Drop_Rate_Add;
        [Cell] public int Item_Drop_Max;
    }

    /// <summary>
    /// With keys for a class at 10 and 20 points, SubCount gives 2; a class without rows gives 0.
    /// </summary>
    internal sealed class CPlayerAPBonusData : TableNodeDualDictionary<EPlayerClass, int, SPlayerAPBonusData>
    {
        /// <summary>The number of point counts that give the class a bonus.</summary>
        public int SubCount(EPlayerClass _class) => m_dicSrcPosition.Keys.Count(row => row.Item1 == _class);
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
