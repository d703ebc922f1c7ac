using static Tiv.ECWBossState;

namespace Tiv;

/// <summary>How long each phase of the cross-world boss lasts, and what players can do in it.</summary>
internal static class CrossWorldBossPhases
{
    private static CGameTable.CWorldBossConfig Rules => CGameTable.WorldBossConfig;

    /// <summary>What the entry window shows: the text of the phase, whether the player's bid is visible, and which buttons work.</summary>
    public readonly record struct Doors(string Text, bool ShowsBid, bool Refresh, bool Bid, bool Enter);

    public static Doors Of(ECWBossState state, int bid, bool won, int level) => state switch
    {
        CBS_BID_START => new("Text_CWBoss_Bid_Ing", bid > 0, Refresh: true, Bid: level >= Rules.CWBoss_Level_Limit, Enter: false),
        CBS_ENTER_READY => new("Text_CWBoss_Bid_Deadline", bid > 0, false, false, false),
        CBS_ENTER => new(won ? "Text_CWBoss_Bid_Success" : "Text_CWBoss_Bid_Fail", won, false, false, Enter: won),
        _ => new("Text_CWBoss_Bid_NotTime", false, false, false, false),
    };

    /// <summary>Seconds from a phase's beginning to its end; 0 for phases without a countdown.</summary>
    public static int Length(ECWBossState state) => state switch
    {
        CBS_BID_START => Rules.CWBoss_End_Bid_Time,
        CBS_ENTER_READY => Rules.CWBoss_Join_Wait_Time,
        CBS_ENTER => Rules.CWBoss_Join_Time,
        CBS_SPAWN_READY => Rules.CWBoss_Start_Time,
        CBS_START => Rules.CWBoss_PlayTime_Limit,
        CBS_RESULT => Rules.CWBoss_Result_Time,
        CBS_AUCTION => Rules.CWBoss_End_Time,
        _ => 0,
    };
}

/// <summary>The bids a player can make for an item.</summary>
internal static class LootBid
{
    private const double AtOnceRaise = 0.1;

    /// <summary>The bid that the field shows first.</summary>
    public static int First(int startPrice, int highest) => Math.Max(startPrice, highest);

    /// <summary>The bid of the quick button: a tenth more than the highest.</summary>
    public static int AtOnce(int startPrice, int highest)
    {
        int from = highest >= 1 ? highest : First(startPrice, highest);
        return (int)Math.Min(int.MaxValue, from + from * AtOnceRaise);
    }

    public static bool IsOpen(int amount, int highest, long held) => amount > highest && amount <= held;
}
