/*
 * Plays the auction against a server that stays silent until a test answers for it. EnterMarket
 * opens the window, WorldFixture.Run gives it time to ask, and Tell delivers a list as the server
 * would. The answer lands in the current AuctionPage in CNetData, which Page reads anew on each
 * use, because going deeper or back exchanges it.
 */
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>The auction's pages: each keeps its question, so that going back and refreshing show what they should.</summary>
public sealed partial class DisplayTests
{
    private static AuctionPage Page => CNetData.s_Instance.AuctionPage;

    private static CUIAuctionViewList Offers => CUIManager.s_Instance.GetWindow<CUIAuctionWindow>()!.Node.AllBelow<CUIAuctionViewList>()[0];

    [Fact]
    public void WhatNobodySellsStandsBehindWhatSomebodyDoes()
    {
        using SilentServer server = EnterMarket();
        // The last known thing is sold, so it can't be at the top merely because of the usual
        // order.
        uint sold = CGameTable.AuctionAutoCompleteData.GetAutoCompleteType(EAutoComplete.AUCTIONTYPE)!
            .Last(static row => CGameTable.ItemData.IsKey(row.ItemIndex)).ItemIndex;
        WorldFixture.Run(2);
        // The list arrives in two messages; the page is complete with the one marked as last, even
        // if that one is empty.
        Tell(ALT_CATEGORY, last: false, Offer(1, sold));
        Tell(ALT_CATEGORY, last: true);
        Assert.Equal(sold, Page.m_currAuctionList[0].nItemIndex);
        Assert.True(Page.m_currAuctionList.Count > 2);
        Assert.Distinct(Page.m_currAuctionList.Select(static row => row.nItemIndex));
    }

    /// <summary>A row may stand for several offers. It once vanished with the cheapest of them, and what was sold stayed selected.</summary>
    [Fact]
    public void AnOfferThatIsGoneTakesOnlyItself()
    {
        using SilentServer server = EnterMarket();
        WorldFixture.Run(2);
        Tell(ALT_CATEGORY, last: true, Offer(7, Staff));
        AuctionPage all = Page;
        // Offer 8 isn't on this page, so its removal must not mark the page as old.
        all.Remove(8);
        Assert.False(all.IsOld);
        Offers.GoDeeper(all.m_currAuctionList[0], ALT_LIST);
        WorldFixture.Run(2);
        Tell(ALT_LIST, last: true, Offer(7, Staff), Offer(8, Staff));
        WorldFixture.Draw();
        Assert.Contains("2.50", Shown(Offers), StringComparison.Ordinal); // the price of each of two
        // Both offers are also selected for a joint purchase, to show that Remove clears the sold
        // one from that list too.
        Page.m_batchAuctionList.AddRange(Page.m_currAuctionList);
        Page.Remove(7);
        Assert.Equal([8], Page.m_currAuctionList.Select(static row => row.lAuctionUID));
        Assert.Equal([8], Page.m_batchAuctionList.Select(static row => row.lAuctionUID));

        Press("m_btnBack");
        // Going back brings the same page with its old rows, so offer 7 is still there until new
        // numbers arrive.
        Assert.Equal(all, Page);
        Assert.Contains(all.m_currAuctionList, static row => row.lAuctionUID == 7);
        WorldFixture.Run(2); // the numbers are asked for anew, without a press
        Tell(ALT_CATEGORY, last: true, Offer(8, Staff));
        Assert.Equal((8, false), (Page.m_currAuctionList[0].lAuctionUID, Page.IsOld));
    }

    /// <summary>The refreshed page once listed all levels of a favourite that nobody offers.</summary>
    [Fact]
    public void ARefreshedPageShowsTheSameThings()
    {
        using SilentServer server = EnterMarket();
        WorldFixture.Run(2);
        Tell(ALT_CATEGORY, last: true);
        COption.AddAuctionFavorite(Staff, 1);
        Offers.ShowMarket();
        Offers.GoDeeper(Page.m_currAuctionList[0], ALT_LIST);
        // The first round checks the page as it was entered, the second as it was refreshed.
        // Nobody offers anything, so the one row has to come from the favourite, with its level.
        for (int times = 0; times < 2; times++)
        {
            WorldFixture.Run(2);
            Tell(ALT_LIST, last: true);
            CNetData.CAuctionData row = Assert.Single(Page.m_currAuctionList);
            Assert.Equal((Staff, 1), (row.nItemIndex, row.wItemPower));
            Press("m_btnRefresh");
        }
        COption.RemoveAuctionFavorite(Staff, 1); // preferences outlast a test
    }

    private SilentServer EnterMarket()
    {
        Begin();
        var server = new SilentServer();
        // The highest level keeps level limits from closing the market.
        _data.m_MyPlayer.m_bLevel = byte.MaxValue;
        CUIManager.s_Instance.OpenWindow<CUIAuctionWindow>();
        return server;
    }

    /// <summary>
    /// Raises the event directly, so the button needn't be visible or within reach of the pointer.
    /// </summary>
    private static void Press(string button) => Offers.Node.AllBelow<Button>().Find(other => other.Node.Name == button)!.Clicked.Raise();

    private static CNetData.CAuctionData Offer(long uid, uint thing) => new() { lAuctionUID = uid, nItemIndex = thing, wCount = 2, nPrice = 5 };

    private static void Tell(CNetData.EAuctionListType type, bool last, params List<CNetData.CAuctionData> rows) =>
        SilentServer.Answer(Answers.SC_AUCTION_LIST_ACK(0, type, 12.5f, last ? 1 : 0, rows));
}
