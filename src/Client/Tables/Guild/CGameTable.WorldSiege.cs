/*
 * Keeps the world siege's settings in two tables, one for the rules of the war and one for the
 * rewards by rank. A caller gets the rules through GetWorldSiegeData by weekday, then reads times,
 * maps, portals and points straight from the row. The reward table adds no lookup of its own, so
 * its rows are reached through its base class. Both tables have rows to give only once they are
 * loaded.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CWorldSiegeMain WorldSiegeMain { get; } = new();
    public static CWorldSiegeWarReward WorldSiegeWarReward { get; } = new();

    /// <summary>
    /// The lookup goes by the OpenWeek column and not by the dictionary key, so it scans the rows
    /// and takes the first match. With no match, FirstOrDefault gives a struct of zeros, not null:
    /// check that OpenWeek equals the day asked for before using the result. .NET's DayOfWeek
    /// starts at 0 for Sunday, so add 1 to it; Saturday is 6 + 1 = 7.
    /// </summary>
    internal sealed class CWorldSiegeMain : TableLoadDictionary<int, SWorldSiegeMain>
    {
        /// <summary>The rules for a weekday: 1 is Sunday, 7 Saturday.</summary>
        public SWorldSiegeMain GetWorldSiegeData(int curWeek) => m_dicValue.Values.FirstOrDefault(row => row.OpenWeek == curWeek);
    }

    internal struct SWorldSiegeMain
    {
        [Cell] public int Index;
        [Cell] public int OpenWeek;
        [Cell] public int WorldSiegeAlarm_Hour;
        [Cell] public int WorldSiegeAlarm_Min;
        [Cell] public int WorldSiegeBidTime;
        [Cell] public int WorldSiegeReadyTime;
        [Cell] public int WorldSiegeEnterTime;
        [Cell] public int WorldSiegeRoundTime;
        [Cell] public int RoundReEntranceTime;
        [Cell] public int RoundResultTime;
        [Cell] public int WorldSiege_MapIndex;
        [Cell] public int WorldSiege_ExitMapIndex;
        [Cell] public int A_Starting_Potal_ID;
        [Cell] public int A_Attack_Potal_ID01;
        [Cell] public int A_Attack_Potal_ID02;
        [Cell] public int B_Starting_Potal_ID;
        [Cell] public int B_Attack_Potal_ID01;
        [Cell] public int B_Attack_Potal_ID02;
        [Cell] public int C_Starting_Potal_ID;
        [Cell] public int C_Attack_Potal_ID01;
        [Cell] public int C_Attack_Potal_ID02;
        [Cell] public int WorldSiegeChaReviveTime;
        [Cell] public int WorldSiegeChaReviveGold;
        [Cell] public int Earn_TypeA_Value;
        [Cell] public int Earn_TypeB_Value;
        [Cell] public int Earn_TypeC_Value;
        [Cell] public int Earn_TimeTerm;
        [Cell] public int Earn_CoolTime;
        [Cell] public int EntrancePointValue;
        [Cell] public int ExitPointValue;
        [Cell] public int TeamMaxPlayer;
        [Cell] public int WorldSiege_Statue_OccupyPoint;
        [Cell] public int BidMinCount;
    }

    internal sealed class CWorldSiegeWarReward : TableNodeDictionary<int, SWorldSiegeReward>;

    internal struct SWorldSiegeReward
    {
        [Cell] public int index;
        [Cell] public int Rank;
        [Cell] public uint itemIndex01;
        [Cell] public int RewardValue01;
        [Cell] public uint itemIndex02;
        [Cell] public int RewardValue02;
        [Cell] public uint itemIndex03;
        [Cell] public int RewardValue03;
    }
}
