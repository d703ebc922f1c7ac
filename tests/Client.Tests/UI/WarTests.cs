/*
 * Checks the rules for bidding on a castle, typing amounts, applying as a helper and opening war
 * windows. They are static methods that get the state as arguments, so the tests need neither a
 * window nor shared data. A refusal is part of the result: SiegeBids.Judge gives null when the
 * button is open, and MercenaryRules.Refusal gives an empty text when nothing stands in the way.
 */
using static Tiv.CNetData.CSiegeWarRecruitment.E_ApplyState;
using static Tiv.CNetData.EMyGuildBidState;
using static Tiv.CNetData.ESiegeWarfareProcessState;
using static Tiv.CUIBattlefield.EBattlefieldType;

namespace Tiv;

/// <summary>What players can do before and between wars.</summary>
public sealed class WarTests
{
    /// <summary>A closed button once gave its own words as the reason.</summary>
    [Fact]
    public void TheBidButtonSaysWhyItIsClosed()
    {
        const string IsOver = "ERR_DOMIAN_INVALID_BID_TIME_OVER";
        (CNetData.ESiegeWarfareProcessState, CNetData.EMyGuildBidState, bool Poor, CUIBattleBidView.EBidState, string, string? WhyNot)[] cases =
        [
            (e_None, e_State_In3rd, false, CUIBattleBidView.EBidState.E_BidNone,
                "Text_CantJoinUsSiegeWarfareBid", "ERR_INVALID_DOMAIN_BID_START_TIME"),
            (e_Bid_Going, e_State_No_Bid, false, CUIBattleBidView.EBidState.E_BidNone, "Text_DomainBidding", null),
            (e_Bid_Going, e_State_Process, true, CUIBattleBidView.EBidState.E_BidNone, "Text_SiegeBid_NotEnough", "Need_GuildContribution"),
            (e_Bid_Going, e_State_Fail, false, CUIBattleBidView.EBidState.E_BidFail, "Text_CantJoinUsSiegeWarfareBid", "Need_NotOutbid"),
            (e_Bid_Going, e_State_Owner, false, CUIBattleBidView.EBidState.E_BidNone, "Text_DomainBidding", "Need_NoCastle"),
            (e_Bid_End, e_State_Owner, false, CUIBattleBidView.EBidState.E_BidSuccess, "Text_SiegeWarBidEnd", IsOver),
            (e_WarStart, e_State_No_Bid, false, CUIBattleBidView.EBidState.E_BidNone, "Text_SiegeWarfareBeing", IsOver),
            (e_WarStart, e_State_Fail, false, CUIBattleBidView.EBidState.E_BidFail, "Text_SiegeWarfareBeing", IsOver),
        ];
        // Judge returns the state, the words on the button and the reason it is closed. Once
        // bidding has ended, the time is the reason whatever became of the guild's bid:
        // e_State_Fail gives Need_NotOutbid during bidding, but IsOver after the war has started.
        Assert.All(cases,
            static entry => Assert.Equal((entry.Item4, entry.Item5, entry.WhyNot), SiegeBids.Judge(entry.Item1, entry.Item2, entry.Poor)));
    }

    /// <summary>
    /// The least is 1000 or one more than the old bid, and the most is the old bid plus what is
    /// held. Both stop at 10,000,000, so at the cap they are equal.
    /// </summary>
    [Theory]
    [InlineData(0, 5000, 1000, 5000)]
    [InlineData(3000, 5000, 3001, 8000)] // the old bid has already been paid
    [InlineData(9_999_999, 5000, 10_000_000, 10_000_000)]
    [InlineData(10_000_000, 0, 10_000_000, 10_000_000)]
    public void ABidLiesAboveTheLastOne(long mine, long held, long least, long most) =>
        Assert.Equal((least, most), SiegeBids.Limits(mine, 1000, held, 10_000_000));

    [Fact]
    public void NumbersAreTypedWithinTheirLimits()
    {
        // 12,345,678 would be too much and becomes the limit. In the next line a leading 0 is
        // replaced by the digit.
        Assert.Equal(10_000_000, BidPad.Append(1_234_567, 8, 10_000_000));
        Assert.Equal(7, BidPad.Append(0, 7, 10_000_000));
        // With 3000 already paid and 5000 held, 8000 is the highest possible bid: 9000 is short
        // and 8000 just fits. Without time left even that is closed.
        Assert.Equal(BidPad.State.Short, BidPad.Judge(9000, 1000, 5000, 3000, timeLeft: 5));
        Assert.Equal(BidPad.State.Open, BidPad.Judge(8000, 1000, 5000, 3000, timeLeft: 5));
        Assert.Equal(BidPad.State.Closed, BidPad.Judge(8000, 1000, 5000, 3000, timeLeft: 0));
        int rate = 5;
        // Each digit builds on the rate before it, so the order matters. The first one is fresh
        // and replaces the 5, then come 12 and 123, which is cut to 20.
        Assert.Equal([1, 12, 20], new[] { 1, 2, 3 }.Select((digit, place) => rate = TaxPad.Append(rate, digit, 20, fresh: place == 0)));
        // Lowering 1 goes round to the highest rate, 5, and not to 0.
        Assert.Equal((4, 5), (TaxPad.Lower(5, 5), TaxPad.Lower(1, 5)));
    }

    [Fact]
    public void HelpersHearWhyTheyCantApply()
    {
        Assert.Equal("", MercenaryRules.Refusal(e_Request_None, levelReached: true));
        // This helper was rejected and also lacks the level; the level is the reason given.
        Assert.Equal("MRT_VAN_LEVEL", MercenaryRules.Refusal(e_Request_Mercenary_Reject, levelReached: false));
        Assert.Equal("MRT_VAN_ALREADY_CANCEL", MercenaryRules.Refusal(e_Request_Mercneary_Apply_Cancel, levelReached: true));
        // 600,000,000 * 5 * 2 doesn't fit into an int, so the product has to be computed as a
        // long. The second sum adds the 500.
        Assert.Equal((6_000_000_000, 6_000_000_500), MercenaryRules.Cost(600_000_000, 5, 2, 500));
    }

    [Fact]
    public void InAWarOnlyItsOwnWindowOpens()
    {
        (EMapType Map, bool? Siege, bool? Worlds)[] cases =
        [
            (EMapType.MT_TOWN, null, null), (EMapType.MT_CASTLE_BATTLE, true, false), (EMapType.MT_FIELD_BATTLE, false, false),
            (EMapType.MT_MONARCH_WAR, false, true), (EMapType.MT_CROSSWORLD_CHAOS, false, false),
        ];
        // null means that the map has no say. On a war map the answer is true only for the window
        // of that war, so MT_FIELD_BATTLE refuses both.
        Assert.All(cases, static entry =>
            Assert.Equal((entry.Siege, entry.Worlds),
                (CUIBattlefield.MayOpenFrom(entry.Map, BF_SiegeWarfare), CUIBattlefield.MayOpenFrom(entry.Map, BF_WorldSiege))));
    }
}
