/*
 * Checks how much a guild must bid for a domain and how the client reacts to news about bids. The
 * first test calls DomainBoard.LeastToWin directly, while the others call Begin, fill the shared
 * _data or raise events of Net as if a message had come, and then read the windows, buttons and
 * the notice. Where a request has to be awaited, a SilentServer is created first, and the test
 * itself supplies the reply through SilentServer.Answer. WorldFixture.Run lets time pass between
 * such steps.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Bids of guilds for domains.</summary>
public sealed partial class DisplayTests
{
    /// <summary>
    /// Bend is the index of a domain, WeirCastle that of its castle; dicDomainInfo is keyed by the
    /// castle and holds a list of domains.
    /// </summary>
    private const int Bend = 10111, WeirCastle = 10199;

    /// <summary>The holder already has one of the places, so bids can win one less.</summary>
    [Theory]
    [InlineData(500, false, 4, CDomainInfo.E_DOMAIN_STATUS.DOMAIN_BID_START, 900, 800, 700)]
    [InlineData(601, false, 4, CDomainInfo.E_DOMAIN_STATUS.DOMAIN_BID_START, 900, 800, 700, 600)]
    [InlineData(701, true, 4, CDomainInfo.E_DOMAIN_STATUS.DOMAIN_BID_START, 900, 800, 700)]
    [InlineData(701, true, 4, CDomainInfo.E_DOMAIN_STATUS.DOMAIN_BID_END, 900, 800, 700)]
    [InlineData(500, true, 4, CDomainInfo.E_DOMAIN_STATUS.DOMAIN_WAR_END, 900, 800, 700)]
    [InlineData(500, true, 4, CDomainInfo.E_DOMAIN_STATUS.DOMAIN_BID_START)]
    public void ADomainTellsWhatItTakesToRow(long least, bool held, int places, object phase, params int[] bids)
    {
        // Without a holder, three bids leave one of the 4 places free at the minimum of 500, while
        // four bids down to 600 make it 601. A holder leaves 3 places, so 700 must be beaten with
        // 701. In DOMAIN_WAR_END the holder takes up no place, and 500 is enough again.
        var domain = new CDomainInfo { m_nOwnerGuildMark = held ? 1 : 0, m_eDomainBattleState = (CDomainInfo.E_DOMAIN_STATUS)phase };
        domain.m_listDomainBattleRanking.AddRange(bids.Select(static bid => new SDomainBidRanking { m_lBidMoney = bid }));
        Assert.Equal(least, DomainBoard.LeastToWin(domain, places, 500));
    }

    [Fact]
    public void ThePadOpensWhenAskedForAndKeepsWhatIsTyped()
    {
        Begin();
        _data.m_MyPlayer.m_nGuildUID = 7;
        _data.m_GuildMyData.m_byGuildUserPosition = (byte)EGuildUserPosition.GUP_MASTER;
        _data.m_GuildMyData.m_bIsPaidUpkeepGold = true;
        long now = GameTimer.GetServerTime();
        var domain = new CDomainInfo
        {
            m_nDomainIndex = Bend, m_nCastleIndex = WeirCastle, m_eDomainBattleState = CDomainInfo.E_DOMAIN_STATUS.DOMAIN_BID_START,
            m_lStartBidTime = now - 60, m_lEndBidTime = now + 20, m_bExtensionBidTime = true,
        };
        _data.dicDomainInfo[WeirCastle] = [domain];
        CUIWindow window = CUIManager.s_Instance.OpenWindow(UI_UID.DomainBattle)!;
        CUIDomainBidCalulatePopup_New pad = window.Node.GetBelow<CUIDomainBidCalulatePopup_New>()!;
        var bids = new CNetHandler.DomainBids(Bend, 0, 500, 100_000, now + 20, 1);
        Net.DomainBidsTold.Raise(bids);
        Assert.False(pad.IsVisible); // the message only updated the window
        WorldFixture.Run(0.1f);

        WorldFixture.Run(0.1f);
        // As many bids of 700 as the domain has places: all are taken, so it now needs 700 + 1 to
        // win.
        domain.m_listDomainBattleRanking.AddRange(Enumerable.Repeat(new SDomainBidRanking { m_lBidMoney = 700 },
            CGameTable.m_mapDataDomain.GetValue(Bend).DomainGuildCount));
        // The same message that left the pad closed before must open it now, because the player
        // has asked for it.
        Press(window, "m_btnBid");
        Net.DomainBidsTold.Raise(bids);
        Assert.True(pad.IsVisible);
        Assert.Contains("701", Shown(pad)); // the lowest allowed bid wouldn't have won
        Button seven = pad.Node.ActiveBelow<UIButton>().First(static key => key.Node.GetBelow<Label>()?.Text == "7");
        for (int i = 0; i < 4; i++)
        {
            seven.Clicked.Raise();
        }
        Net.DomainBidsTold.Raise(bids);
        Assert.Contains("7,777", Shown(pad));
        // The typed 7,777 stays although the guild's own bid is now 9000; only the button goes
        // off.
        Net.DomainBidsTold.Raise(bids with { Mine = 9000 });
        Assert.Contains("7,777", Shown(pad));
        Assert.False(Button(pad, "m_btnBid").Interactable); // the bid has become too low

        // The first message comes again, without the 9000, so this time it is the number of bids
        // reaching ExtensionCount that keeps the button off.
        domain.m_nMyBidGuildCount = CGameTable.GuildWar.ExtensionCount;
        Net.DomainBidsTold.Raise(bids);
        Assert.False(Button(pad, "m_btnBid").Interactable);
    }

    /// <summary>After "Your guild no longer holds Eel Bend", the window still named the old holder.</summary>
    [Fact]
    public void WhoLosesADomainSeesWhoHoldsItNow()
    {
        Begin();
        using var server = new SilentServer();
        CUIManager.s_Instance.OpenWindow(UI_UID.DomainBattle);
        // Whatever opening the window requested is answered first, so that IsAwaiting can only
        // become true again through the news from the guild.
        SilentServer.Answer(Protocol.SC_DOMAIN_LIST_ACK);
        Assert.False(Net.IsAwaiting);
        Net.GuildTold.Raise(CNetHandler.EGuildNews.Membership);
        Assert.True(Net.IsAwaiting);
    }

    /// <summary>After the bids had closed, players weren't told about their gold, and missed the fight for which they had won a place.</summary>
    [Theory]
    [InlineData(CDomainInfo.EBidState.E_BidSuccess, "Text_DomainSuccessWinning", false)]
    [InlineData(CDomainInfo.EBidState.E_BidFail, "Text_DomainFailWinningBidGuideMsg", false)]
    [InlineData(CDomainInfo.EBidState.E_BidFail, "Text_DomainFailWinningBidGuideMsg", true)]
    [InlineData(CDomainInfo.EBidState.E_BidNone, "Text_BidsAreOver", true)]
    public void WhoeverHasBidAndGoneOnHearsTheOutcome(object outcome, string told, bool signedOut)
    {
        Begin();
        using var server = new SilentServer();
        _data.m_MyPlayer.m_nGuildUID = 702;
        string said = CLocalization.Format(told, CGameTable.MapData.GetValue(Bend).Name);
        // While bidding goes on, the list must not announce an outcome; this also shows that the
        // text found later comes from the second list.
        Tell(CDomainInfo.EBidState.E_BidOnGoing);
        Assert.DoesNotContain(said, Shown(CUIResources.s_Instance.Notice));
        if (signedOut)
        {
            // Without its domains, the client is as it would be after signing in again: it can't
            // compare the outcome with an earlier state, and has to ask for the list itself.
            _data.dicDomainInfo.Clear();
            Net.AskForBidsLeft();
            Assert.True(Net.IsAwaiting);
        }
        Tell((CDomainInfo.EBidState)outcome);
        Assert.Contains(said, Shown(CUIResources.s_Instance.Notice));

        void Tell(CDomainInfo.EBidState mine)
        {
            // The handler reads the values in the order in which they are added here: the 1, the
            // domain's index, then what CDomainInfo.Add writes.
            var list = new CNetMsg(Protocol.SC_DOMAIN_LIST_ACK);
            list.Add(1);
            list.Add(Bend);
            new CDomainInfo
            {
                m_nDomainIndex = Bend, m_nCastleIndex = WeirCastle, m_eMyBidState = mine, m_lEndBidTime = GameTimer.GetServerTime(),
            }.Add(list);
            SilentServer.Answer(list);
            WorldFixture.Run(0.5f);
        }
    }
}
