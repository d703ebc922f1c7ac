/*
 * Holds the settings of the monarch war as one set of values, and its rewards as a table of rank
 * ranges. The settings have no key and no rows: they sit in the fields of a single shared object
 * and are zero until filled. The rewards are rows in a keyed table, reached through its base
 * class.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>
    /// There is no setter, so loading has to fill this object in place; code that already holds a
    /// reference to it then sees the new values too.
    /// </summary>
    public static CMonarchWar MonarchWar { get; } = new();
    public static CMonarchReward MonarchReward { get; } = new();

    internal sealed class CMonarchWar
    {
        [Cell] public int MonarchAlarm_Hour;
        [Cell] public int MonarchAlarm_Min;
        [Cell] public int MonarchReadyTime;
        [Cell] public int Round_ReadyTime;
        [Cell] public int MonarchRoundTime;
        [Cell] public int RoundReEntranceTime;
        [Cell] public int RoundResultTime;
        [Cell] public int MonarchChaReviveCount;
        [Cell] public int MonarchChaReviveWait;
        [Cell] public int Monarch_Start_Term;
        [Cell] public int Monarch_EntranceIndex;
        [Cell] public int MonarchEndPortal_ID;
        [Cell] public int RedT_Starting_Potal_ID;
        [Cell] public int BlueT_Starting_Potal_ID;
        [Cell] public int EntrancePointValue;
        [Cell] public int ExitPointValue;
        [Cell] public int RewardEndTime;
        [Cell] public int TeamReviveLess1;
        [Cell] public int TeamReviveLess2;
        [Cell] public int TeamReviveLess3;
        [Cell] public int ComboKillCount1;
        [Cell] public int ComboKillCount2;
        [Cell] public int ComboKillCount3;
        [Cell] public int ComboKillCount4;
        [Cell] public int ComboKillCount5;
        [Cell] public int RedT_Starting_Island;
        [Cell] public int BlueT_Starting_Island;
    }

    internal sealed class CMonarchReward : TableNodeDictionary<int, SMonarchReward>;

    internal struct SMonarchReward
    {
        [Cell] public int index;
        /// <summary>
        /// A row covers the ranks from here to MonarchRank_Max, so finding a rank's reward means
        /// comparing both bounds, not using the rank as the key.
        /// </summary>
        [Cell] public int MonarchRank_Min;
        [Cell] public int MonarchRank_Max;
        [Cell] public int Value;
    }
}
