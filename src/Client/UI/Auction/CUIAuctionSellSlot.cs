/*
 * Shows one of the player's offers in a scrolling list and lets the player cancel it, take it back
 * or offer it again. OnUpdateViews stores the offer in m_auctionData and fills the widgets from
 * it; the click handlers added in OnCreate read that field when a button is pressed. Cancelling
 * and taking back go straight to AuctionMarket, while offering again first opens a question in the
 * CUIAuctionViewSell above the slot.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData.EAuctionState;

namespace Tiv;

/// <summary>One of the player's offers.</summary>
internal sealed class CUIAuctionSellSlot : CUIScrollSlotBase
{
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtItemState = null!;
    [Widget] private Label m_txtTotalCost = null!;
    [Widget] private Label m_txtSeparateCost = null!;
    [Widget] private Button m_btnReRegist = null!;
    [Widget] private Button m_btnWithdraw = null!;
    [Widget] private Button m_btnCancel = null!;
    private CNetData.CMyAuctionData? m_auctionData;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        m_auctionData = _item as CNetData.CMyAuctionData;
        // Null or an item of another type leaves the texts as they were, but the buttons then do
        // nothing because the field is null.
        if (m_auctionData is not { } offer)
        {
            return;
        }
        var state = (CNetData.EAuctionState)offer.nState;
        AuctionTexts.ShowIcon(m_trItemSlot, offer);
        m_txtItemName.Text = AuctionTexts.NameOf(offer);
        m_txtTotalCost.Text = StringHelper.GroupSeparator(offer.nPrice);
        m_txtSeparateCost.Text = offer.wCount > 1
            ? Pair("Text_AuctionEach", StringHelper.GroupSeparatorByAuction(AuctionTexts.EachPrice(offer)))
            : "";
        m_txtSeparateCost.Node.ActiveSelf = offer.wCount > 1;
        m_txtItemState.Text = state switch
        {
            AUCTION_STATE_WAIT => GetValue("Text_SellWaiting"),
            AUCTION_STATE_REGISTERED => Format("Text_SellRemainTime",
                StringHelper.DateFormatForPost(GameTimer.TimeLeft(offer.m_lExpireTime))),
            _ => GetValue("Text_SellEnd"),
        };
        // An item without a row in the table fails this pattern too, so after its time is up it
        // can only be withdrawn.
        m_btnReRegist.Node.ActiveSelf = state == AUCTION_STATE_TIMEOUT
            && CGameTable.ItemData.GetValue(offer.nItemIndex) is { Auction_Check: true };
        m_btnWithdraw.Node.ActiveSelf = state == AUCTION_STATE_TIMEOUT;
        m_btnCancel.Node.ActiveSelf = state is AUCTION_STATE_WAIT or AUCTION_STATE_REGISTERED;
    }

    protected override void OnCreate()
    {
        On(m_btnCancel, static offer => AuctionMarket.Cancel(offer.lAuctionUID));
        On(m_btnWithdraw, static offer => AuctionMarket.TakeBack(offer.lAuctionUID));
        On(m_btnReRegist, offer => Node.GetAbove<CUIAuctionViewSell>()?.OpenReRegistNoticePopup(offer));
    }

    protected override void OnHidden() => m_auctionData = null;

    /// <summary>
    /// Looks up the offer at the click, because the handler is added once while the slot's offer
    /// changes.
    /// </summary>
    private void On(Button button, Action<CNetData.CMyAuctionData> act) => button.Clicked.Add(() =>
    {
        if (m_auctionData is { } offer)
        {
            act(offer);
        }
    });
}
