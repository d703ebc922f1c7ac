/*
 * Lists either the sales whose money can be collected or the records of past sales, as eListType
 * says. The rows themselves are held by AuctionMarket: Load asks for them and starts a wait,
 * OnNews ends it, and OnDraw shows what Rows then returns. Each CUIAuctionRecordSlot shows one row
 * and reads eListType from the view above it to decide whether its money can be taken.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The player's sales: those whose money is still to be collected, and those of the last days.</summary>
internal sealed class CUIAuctionViewRecord : AuctionView
{
    [Widget] private Toggle m_tglTake = null!;
    [Widget] private Toggle m_tglTakeRecord = null!;
    [Widget] private Node m_goTakeAlart = null!;
    [Widget] private Label m_txtRecordPeriod = null!;
    [Widget] private Label m_txtTakeCountStatic = null!;
    [Widget] private Label m_txtTakeCount = null!;
    [Widget] private Label m_txtTakeTotalPrice = null!;
    [Widget] private Button m_btnTakeAll = null!;
    [Widget] private CUIScrollViewBaseUlong m_scrollView = null!;
    [Widget] private Node m_txtNoRecord = null!;
    [Widget] private Node m_txtNoTakeMoney = null!;

    public enum EAuctionCompleteType { ACT_Complete, ACT_Record }

    /// <summary>
    /// Starts as ACT_Complete, the enum's zero value, so the page opens with the sales to be
    /// collected.
    /// </summary>
    public EAuctionCompleteType eListType { get; private set; }

    private bool OfRecords => eListType == EAuctionCompleteType.ACT_Record;
    private List<CNetData.CMyAuctionData> Rows => OfRecords ? AuctionMarket.Records : AuctionMarket.Sales;

    protected override void UIInitial()
    {
        base.UIInitial();
        // The list can shrink after the scroll view was told its length, so the index is checked
        // against the current count.
        m_scrollView.OnGetItem = at => at < Rows.Count ? Rows[at] : null;
        m_tglTake.Changed.Add(on => ChangeListType(on, EAuctionCompleteType.ACT_Complete));
        m_tglTakeRecord.Changed.Add(on => ChangeListType(on, EAuctionCompleteType.ACT_Record));
        // ConvertAll makes a new list, so the ids stay those of the click even if Sales changes
        // while they are being sent.
        m_btnTakeAll.Clicked.Add(() => SendAll(AuctionMarket.Sales.ConvertAll(static sale => sale.lAuctionUID),
            CNetHandler.EAuctionAct.Settled, AuctionMarket.Collect));
        m_txtRecordPeriod.Text = GetValue("msg_auction_record_period_tip");
        this.Hear(Net.MyAuctionsChanged, OnNews);
        this.HearMissedNews(Load);
    }

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            Load();
        }
    }

    private void ChangeListType(bool on, EAuctionCompleteType type)
    {
        // Both toggles report here, also when switched off. Only the one switched on counts, and
        // only if its list isn't shown already.
        if (on && type != eListType)
        {
            eListType = type;
            Load();
        }
    }

    private void Load()
    {
        m_scrollView.Place = Vector2.UnitY;
        AskAndWait(OfRecords ? AuctionMarket.AskRecords : AuctionMarket.AskSales);
    }

    protected override void OnDraw()
    {
        List<CNetData.CMyAuctionData> rows = Rows;
        m_scrollView.SetListItems(rows.Count);
        m_txtTakeCountStatic.Text = GetValue(OfRecords ? "Text_AuctionTakeCount" : "Text_AuctionAvalibleTake");
        m_txtTakeCount.Text = StringHelper.GroupSeparator(rows.Count);
        // Adds up what the player receives, as long so that many large sales don't overflow: 1000
        // with a charge of 50 and 2000 with a charge of 100 give 2850.
        m_txtTakeTotalPrice.Text = StringHelper.GroupSeparator(rows.Sum(static sale => (long)sale.nPrice - sale.nCharge));
        m_txtRecordPeriod.Node.ActiveSelf = OfRecords;
        m_btnTakeAll.Node.ActiveSelf = !OfRecords;
        CGameUtility.SetButtonActive(m_btnTakeAll, Needs.Rewards(rows.Count > 0));
        // While an answer is awaited the rows may be out of date, so neither the totals nor the
        // notices for an empty list are shown.
        m_txtTakeCountStatic.Node.ActiveSelf = m_txtTakeCount.Node.ActiveSelf = m_txtTakeTotalPrice.Node.ActiveSelf = !Waits;
        m_txtNoRecord.ActiveSelf = OfRecords && rows.Count == 0 && !Waits;
        m_txtNoTakeMoney.ActiveSelf = !OfRecords && rows.Count == 0 && !Waits;
        // Doesn't depend on the chosen list, so the mark is also seen among the records.
        m_goTakeAlart.ActiveSelf = AuctionMarket.WaitingSales > 0;
    }

    private void OnNews((bool World, CNetHandler.EAuctionMine What, bool Success) news)
    {
        // News of the player's offers or of the other market doesn't answer this page's request.
        // Success isn't tested, so a failed request ends the wait too.
        if (news.What != CNetHandler.EAuctionMine.Offers && news.World == AuctionMarket.IsOfAllWorlds)
        {
            EndWait();
        }
    }
}

/// <summary>One sale.</summary>
internal sealed class CUIAuctionRecordSlot : CUIScrollSlotBase
{
    [Widget] private Node m_trSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtTradePrice = null!;
    [Widget] private Label m_txtTakePrice = null!;
    [Widget] private Label m_txtTradeTime = null!;
    [Widget] private Button m_btnTake = null!;
    private CNetData.CMyAuctionData? m_auctionData;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        m_auctionData = _item as CNetData.CMyAuctionData;
        // Without a sale the texts stay as they were, and the take button does nothing.
        if (m_auctionData is { } sale)
        {
            AuctionTexts.ShowIcon(m_trSlot, sale);
            m_txtItemName.Text = AuctionTexts.NameOf(sale);
            m_txtTradePrice.Text = StringHelper.GroupSeparator(sale.nPrice);
            m_txtTakePrice.Text = StringHelper.GroupSeparator(sale.nPrice - sale.nCharge);
            m_txtTradeTime.Text = StringHelper.DayAndTime(sale.m_lExpireTime);
            // A slot with no CUIAuctionViewRecord above it gets null here, which equals no list
            // type, so the button is hidden.
            m_btnTake.Node.ActiveSelf = Node.GetAbove<CUIAuctionViewRecord>()?.eListType
                == CUIAuctionViewRecord.EAuctionCompleteType.ACT_Complete;
        }
    }

    protected override void OnCreate() => m_btnTake.Clicked.Add(() =>
    {
        if (m_auctionData is { } sale)
        {
            AuctionMarket.Collect(sale.lAuctionUID);
        }
    });
}
