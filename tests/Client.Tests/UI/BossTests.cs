/*
 * Checks rules of the boss of all worlds as plain calculations, without opening a window.
 * CrossWorldBossPhases.Of turns a phase, the own bid and the level into texts and buttons, LootBid
 * and CrossWorldBossBids limit what can be bid, and Leader picks the bank that is ahead.
 */
using static Tiv.ECWBossState;

namespace Tiv;

/// <summary>What players can do in each phase of the boss of all worlds, and the rules for bids.</summary>
public sealed class BossTests
{
    [Theory]
    [InlineData((int)CBS_BID_START, 5, "Text_CWBoss_Bid_Ing", true, true, false)]
    [InlineData((int)CBS_BID_START, 4, "Text_CWBoss_Bid_Ing", true, false, false)] // players of a lower level can only look at it
    [InlineData((int)CBS_ENTER_READY, 5, "Text_CWBoss_Bid_Deadline", false, false, false)]
    [InlineData((int)CBS_ENTER, 5, "Text_CWBoss_Bid_Success", false, false, true)]
    [InlineData((int)CBS_START, 5, "Text_CWBoss_Bid_NotTime", false, false, false)]
    public void EachPhaseHasItsButtons(int state, int level, string text, bool refresh, bool bid, bool enter)
    {
        // The limit is shared by the whole program, so it is set here to make levels 5 and 4 fall
        // on either side of it.
        CGameTable.WorldBossConfig.CWBoss_Level_Limit = 5;
        CrossWorldBossPhases.Doors doors = CrossWorldBossPhases.Of((ECWBossState)state, bid: 20, won: true, level);
        Assert.Equal((text, refresh, bid, enter), (doors.Text, doors.Refresh, doors.Bid, doors.Enter));
        // Without a bid and a victory, none of these phases may show a bid or open the door.
        Assert.False(CrossWorldBossPhases.Of((ECWBossState)state, bid: 0, won: false, level) is { ShowsBid: true } or { Enter: true });
    }

    [Theory]
    [InlineData(100, 0, 100, 110)]
    [InlineData(100, 1000, 1000, 1100)]
    [InlineData(1, 9, 9, 9)] // a tenth is less than one
    [InlineData(1, int.MaxValue, int.MaxValue, int.MaxValue)]
    public void LootIsBidForFromItsPrice(int start, int highest, int first, int atOnce)
    {
        // The immediate price adds a tenth, rounded down, to the first price: 1000 becomes 1100,
        // but 9 stays 9. At int.MaxValue it stops instead of overflowing.
        Assert.Equal((first, atOnce), (LootBid.First(start, highest), LootBid.AtOnce(start, highest)));
        // At 9 the immediate price isn't above the highest bid, so no amount of money opens the
        // bidding.
        Assert.Equal(atOnce > highest, LootBid.IsOpen(atOnce, highest, held: long.MaxValue));
        Assert.False(LootBid.IsOpen(atOnce, highest, held: atOnce - 1));
    }

    [Theory]
    [InlineData(0, 5000, 1)]
    [InlineData(500, 5000, 501)]
    [InlineData(500, 400, 400)]
    [InlineData(int.MaxValue, long.MaxValue, 1)]
    public void ABidGrowsByOneAtLeast(int bid, long held, long least) => Assert.Equal(least, CrossWorldBossBids.Least(bid, held));

    /// <summary>
    /// The leader is an index from zero. A bank needs more than 0 points to replace the first one,
    /// so -5, -1, 0, 0 still gives 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 0)]
    [InlineData(3, 9, 9, 1, 1)] // of two equal ones, the first
    [InlineData(-5, -1, 0, 0, 0)]
    public void TheBestBankLeads(int north, int east, int south, int west, int leader) =>
        Assert.Equal(leader,
            CUICrossWorldBossBattleHUD.Leader([.. new[] { north, east, south, west }
                .Select(static score => new CNetData.CCrossWorldBossTeamInfo { nTeamScore = score })]));
}
