/*
 * Lists the player's own offers with a state filter and opens the bag beside them, so that a
 * touched item can be put on offer. Each showing resets the filter and the tax, then asks for the
 * tax and the offers; the answers come in through the handlers that UIInitial registers. OnDraw
 * rebuilds _shown from AuctionMarket.Offers and the filter, and the scroll view fetches its rows
 * from _shown by index. OnDraw also closes the offer form once its item is gone.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData.EAuctionMyListType;
using static Tiv.CNetData.EAuctionState;

namespace Tiv;

/// <summary>The player's own offers. Touching an item in the bag beside the list puts it on offer.</summary>
internal sealed partial class CUIAuctionViewSell : AuctionView, IInvenFilter
{
    [Widget] private Label m_txtCurrTax = null!;
    [Widget] private Node m_goEmptyCover = null!;
    [Widget] private CUIScrollViewBaseUlong m_scrollView = null!;
    [Widget] private Node m_trRight = null!;
    [Widget] private Label m_txtSellCount = null!;
    [Widget] private Label m_txtExpiredCount = null!;
    [Widget] private Button m_btnWithdrawAll = null!;
    [Widget] private DropdownField m_StateFilter = null!;
    [Widget] private Node m_goLevelLimitCover = null!;
    [Widget] private Label m_txtGuide = null!;
    private List<CNetData.CMyAuctionData> _shown = [];
    /// <summary>
    /// Set by casting the dropdown position, so the enum values must follow the order of the
    /// entries filled in UIInitial: all, on sale, ended.
    /// </summary>
    private CNetData.EAuctionMyListType m_eListType;

    public bool VisibleCheck(CNetData.CItemData _item, int _nTab) => CUIInven.IsUsable(UI_UID.Auction, _item);

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // A long press, a slot outside the bag, an empty slot (uid 0) and a player below the
        // seller level all end here without an offer.
        if (!_blLong
            && _type == CUISlotBase.EventType.EvT_Inventory
            && _slot.ItemData is { m_item_uid: not 0 } item
            && !m_goLevelLimitCover.ActiveSelf)
        {
            Offer(item);
        }
    }

    public override bool Escape()
    {
        // Find returns the first active layer, so the order matters: with a notice open over the
        // form, one Escape hides the notice and the next closes the form through CloseOffer.
        Node? layer = Array.Find([m_goSellNoticePopup, m_goSellReRegistNoticePopup, m_goSellObject], static layer => layer.ActiveSelf);
        if (layer == m_goSellObject)
        {
            CloseOffer();
        }
        else if (layer != null)
        {
            layer.ActiveSelf = false;
        }
        return layer != null || base.Escape();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_scrollView.OnGetItem = at => at < _shown.Count ? _shown[at] : null;
        m_StateFilter.Fill([GetValue("Text_All"), GetValue("Text_AuctionOnSale"), GetValue("Text_SellEnd")]);
        m_StateFilter.Changed.Add(at =>
        {
            m_eListType = (CNetData.EAuctionMyListType)at;
            m_scrollView.Place = Vector2.UnitY;
        });
        // The expired offers are collected at the click, not at the last draw, so the request
        // covers what AuctionMarket holds at that moment.
        m_btnWithdrawAll.Clicked.Add(() =>
            SendAll(AuctionMarket.Offers.FindAll(static offer => offer.nState == (int)AUCTION_STATE_TIMEOUT)
                .ConvertAll(static offer => offer.lAuctionUID),
                CNetHandler.EAuctionAct.TakenBack, AuctionMarket.TakeBack));
        SetOffering();
        // a pause between the auction's questions may have delayed the one from when the page opened
        this.HearMissedNews(() => AskAndWait(AuctionMarket.AskOffers));
        this.Hear(Net.MyAuctionsChanged, OnNews);
        this.Hear(Net.AuctionAnswered, answer => OnAnswer(answer.Act));
        // Both taxes can arrive in either market; the one for the market not in use leaves _tax as
        // it was.
        this.Hear(Net.CastleTaxTold, tax => _tax = AuctionMarket.IsOfAllWorlds ? _tax : tax);
        this.Hear(Net.WorldTaxTold, tax => _tax = AuctionMarket.IsOfAllWorlds ? tax : _tax);
    }

    protected override void OnVisible(bool visible)
    {
        // Done on hiding as well as on showing, so no popup outlives the page.
        m_goSellObject.ActiveSelf = m_goSellNoticePopup.ActiveSelf = m_goSellReRegistNoticePopup.ActiveSelf = false;
        if (!visible)
        {
            CUIInven.CloseInventory(this);
            return;
        }
        if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(m_trRight, worldPositionStays: false);
            bag.Open(this, false);
        }
        m_eListType = AMLT_ALL;
        m_StateFilter.Show(0);
        _tax = 0;
        AuctionMarket.AskTax();
        AskAndWait(AuctionMarket.AskOffers);
        // Passes on the item remembered in _lookedUp, then clears it so that the next showing
        // doesn't bring it up again.
        OfferLater(_lookedUp);
        _lookedUp = 0;
    }

    protected override void OnDraw()
    {
        if (_item != 0 && Item == null)
        {
            CloseOffer(); // the item was used up, or was put on offer just as the line was lost
        }
        CGameTable.AuctionRules rules = AuctionMarket.Rules;
        // OnEventBaseSlotClick reads this cover as its level check, so it decides about selling as
        // well as about looks.
        m_goLevelLimitCover.ActiveSelf = Data.GetMyPlayerLevel() < rules.SellerLevel;
        m_txtGuide.Text = AuctionMarket.IsOfAllWorlds
            ? Format("Text_AuctionRegistrationInfo_Inter", rules.Places)
            : GetValue("Text_AuctionRegistrationInfo");
        List<CNetData.CMyAuctionData> offers = AuctionMarket.Offers;
        int expired = offers.Count(static offer => offer.nState == (int)AUCTION_STATE_TIMEOUT);
        // Compares two truths: expired offers pass under AMLT_FAIL, the others under the remaining
        // choice. Of 5 offers with 2 expired, the filters show 5, 3 or 2.
        _shown = offers.FindAll(offer => m_eListType == AMLT_ALL
            || offer.nState == (int)AUCTION_STATE_TIMEOUT == (m_eListType == AMLT_FAIL));
        m_scrollView.SetListItems(_shown.Count);
        m_txtSellCount.Text = $"{_shown.Count} / {rules.Places}";
        m_txtExpiredCount.Text = StringHelper.GroupSeparator(expired);
        CGameUtility.SetButtonActive(m_btnWithdrawAll, Needs.Rewards(expired > 0));
        m_goEmptyCover.ActiveSelf = _shown.Count == 0;
        ShowOffering();
    }

    private void OnNews((bool World, CNetHandler.EAuctionMine What, bool Success) news)
    {
        // Success isn't looked at, so a failed answer ends the wait too, while news of the other
        // market doesn't.
        if (news.What == CNetHandler.EAuctionMine.Offers && news.World == AuctionMarket.IsOfAllWorlds)
        {
            EndWait();
        }
    }
}
