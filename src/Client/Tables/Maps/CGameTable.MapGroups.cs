/*
 * Declares the tables for map groups, domain battles, ships, occupation wars, map use and map
 * opening times, each as one shared static instance. The table classes add nothing to their bases,
 * so loading and lookup come wholly from TableNodeDictionary or TableLoadDictionary. The row types
 * only lay out the columns, in the order in which their cells are declared.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CMapGroup MapGroup { get; } = new();
    /// <summary>
    /// MapDataDomain returns this same object, so a load through either name is seen through both.
    /// </summary>
    public static readonly CMapDataDomain m_mapDataDomain = new();
    public static CMapDataShip MapDataShip { get; } = new();
    public static CMapDataOccupyWar MapDataOccupyWar { get; } = new();
    public static CMapUseOnlyData MapUseOnlyData { get; } = new();
    public static readonly CMapConfig s_MapConfig = new();

    public static CMapDataDomain MapDataDomain => m_mapDataDomain;

    internal sealed class CMapGroup : TableNodeDictionary<uint, SMapGroup>;

    /// <summary>
    /// A struct, so assigning a row copies it, and changes to the copy don't reach the one it came
    /// from.
    /// </summary>
    internal struct SMapGroup
    {
        [Cell] public uint Index;
        [Cell] public MapGroupCheckType CheckType;
        [Cell] public int Play_Time;
        [Cell] public EResetPeriod Play_Time_Reset_Period;
        [Cell] public int Play_Time_Charge_Limit;
        [Cell] public int Play_Time_Max;
        [Cell] public int Play_Count;
        [Cell] public int MapGroup_Player_Max;
    }

    internal sealed class CMapDataDomain : TableLoadDictionary<uint, SDomainBattle>;

    internal struct SDomainBattle
    {
        [Cell] public uint Index;
        /// <summary>
        /// One column before this has no member here; Skip keeps the cells after it in step.
        /// </summary>
        [Cell(Skip = 1)] public uint Domain_Continent;
        [Cell] public int DomainList;
        [Cell] public int DomainMinBidCount;
        [Cell] public int DomainGuildCount;
        /// <summary>
        /// The six respawn points are separate cells and not a Count array, so they have to stay
        /// together and in this order.
        /// </summary>
        [Cell] public uint DomainRespawn1;
        [Cell] public uint DomainRespawn2;
        [Cell] public uint DomainRespawn3;
        [Cell] public uint DomainRespawn4;
        [Cell] public uint DomainRespawn5;
        [Cell] public uint DomainRespawn6;
        [Cell] public int DomainRewardID;
        [Cell] public uint DomainPayCount;
    }

    internal sealed class CMapDataShip : TableNodeDictionary<uint, SMapDataShip>;

    internal struct SMapDataShip
    {
        [Cell] public uint Index;
        [Cell] public int Set_ScheduleTime;
        [Cell] public uint PortalIndex_Arrival;
        /// <summary>
        /// Null in a default row, like the other text here, as the struct gives it no initial
        /// value.
        /// </summary>
        [Cell] public string ShipMove_File;
        [Cell] public string Ship_Loading_Img;
    }

    internal sealed class CMapDataOccupyWar : TableNodeDictionary<uint, SMapDataOccupyWar>;

    internal struct SMapDataOccupyWar
    {
        [Cell] public uint Index;
        [Cell] public int Team1_Starting_Potal_ID;
        [Cell] public int Team2_Starting_Potal_ID;
        [Cell] public int Team3_Starting_Potal_ID;
        [Cell] public int Team4_Starting_Potal_ID;
        [Cell] public int WinRewardMapGroupID;
        [Cell] public int WinRewardTime;
        [Cell] public int RankingReward_GroupID;
    }

    internal sealed class CMapUseOnlyData : TableLoadDictionary<uint, SMapUseOnlyData>;

    /// <summary>
    /// A class, unlike the other rows here: variables can share one object, and the default value
    /// is null instead of a row of zeros.
    /// </summary>
    internal sealed class SMapUseOnlyData
    {
        [Cell] public uint Index;
        [Cell] public uint MapGroupIndex;
        [Cell] public uint MapIndex;
    }

    internal sealed class CMapConfig : TableLoadDictionary<uint, SMapConfigData>;

    internal struct SMapConfigData
    {
        [Cell] public uint Index;
        /// <summary>
        /// The map has a column apart from Index, so the key of a row mustn't be taken for a map
        /// id.
        /// </summary>
        [Cell] public uint Map_Index;
        [Cell] public int Map_OpenWeek;
        /// <summary>
        /// Read straight into a DateTime, while SItemMake keeps its times as text and parses them
        /// later. In a default row both times are DateTime.MinValue.
        /// </summary>
        [Cell] public DateTime Map_OpenTime;
        [Cell] public DateTime Map_CloseTime;
        [Cell] public int PK_CoinGet;
        [Cell] public int PK_WorldCointoMapAddTime;
        [Cell] public int KillAccrue;
        [Cell] public int KillAccrue_ReseetType;
        [Cell] public int Teleport_Message;
    }
}
