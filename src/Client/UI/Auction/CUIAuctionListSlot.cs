/*
 * Draws one row of the auction list and handles the clicks on it. OnUpdateViews stores the row,
 * and SetListSlot sets each widget by the list type of the shared AuctionPage: item, level, single
 * offer or favourite. A click either opens an offer or asks the CUIAuctionViewList above to go one
 * step deeper. The effects text is fitted separately, because it depends on the laid-out width:
 * OnLateFrame cuts it again whenever that width changes.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>A row of the auction's list: an item, one of its levels, a single offer, or a favourite.</summary>
internal sealed class CUIAuctionListSlot : CUIScrollSlotBase
{
    [Widget] private Button m_btnSelf = null!;
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtItemInfo = null!;
    [Widget] private Label m_txtUseClass = null!;
    [Widget] private Node m_goCost = null!;
    [Widget] private Label m_txtCost = null!;
    [Widget] private Node m_goSeperateCost = null!;
    [Widget] private Label m_txtSeperateCost = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private Label m_txtListCount = null!;
    [Widget] private Node m_imgCover = null!;
    [Widget] private Node m_SelectEffect = null!;
    [Widget] private Button m_btnLocation = null!;
    [Widget] private Button tgFavorite = null!;
    [Widget] private Node m_goFavorite = null!;
    /// <summary>
    /// Null while the slot is hidden or holds another kind of item, so the click handlers check it
    /// first.
    /// </summary>
    private CNetData.CAuctionData? m_auctionData;

    private string _effects = "";

    /// <summary>The width to which the text of the effects was cut; 0 before the first layout.</summary>
    private float _width;

    private static AuctionPage Page => CNetData.s_Instance.AuctionPage;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        m_auctionData = _item as CNetData.CAuctionData;
        if (m_auctionData is { } row && CGameTable.ItemData.GetValue(row.nItemIndex) is { } item)
        {
            SetListSlot(row, item, Page.m_currListType);
        }
    }

    private void SetListSlot(CNetData.CAuctionData row, CGameTable.SItemData item, CNetData.EAuctionListType type)
    {
        (bool levels, bool offered) = (AuctionTexts.HasLevels(row.nItemIndex), row.wCount != 0);
        if (type == ALT_CATEGORY)
        {
            // This changes the row object itself, not a copy, so the favourite check below and the
            // row passed to GoDeeper see level 0 too.
            row.wItemPower = 0; // the level of the cheapest offer says nothing about the others
        }
        AuctionTexts.ShowIcon(m_trItemSlot, row, type);
        // The player's own offer is marked as such even if it is too dear; the price warning
        // appears only on offers of others.
        m_txtItemName.Text = type switch
        {
            ALT_CATEGORY => item.Name,
            ALT_LIST => AuctionTexts.NameOf(row)
                + (AuctionMarket.IsMine(row.lAuctionUID) ? $" <color=#9CD5BC>{GetValue("Text_AuctionMine")}</color>"
                    : AuctionTexts.IsTooDear(row) ? $" <color=#FF3232>{GetValue("Text_AuctionCaution")}</color>" : ""),
            _ => AuctionTexts.LevelName(row),
        };
        string effects = AuctionTexts.EffectsOf(row, type);
        // Measuring is needed only for a new text; a changed width is caught by OnLateFrame.
        if (effects != _effects)
        {
            _effects = effects;
            ShowEffects();
        }
        m_txtUseClass.Text = CGameUtility.GetClassName(item.m_UseClass);
        // Favourites have no count, and neither do single offers of items with levels. In the
        // other offers the number means pieces.
        m_txtListCount.Text = type == ALT_FAVORITE || (type == ALT_LIST && levels) ? ""
            : Format(type == ALT_LIST ? "Text_Auction_ItemCount" : "Text_Auction_ListCount", StringHelper.GroupSeparator(row.wCount));
        m_txtRemainTime.Text = type == ALT_LIST && offered
            ? Format("Text_SellRemainTime", StringHelper.DateFormatForPost(GameTimer.TimeLeft(row.m_lExpireTime)))
            : "";
        m_txtRemainTime.Node.ActiveSelf = m_txtRemainTime.Text.Length > 0;
        m_goCost.ActiveSelf = type != ALT_FAVORITE && offered;
        string price = StringHelper.GroupSeparator(row.nPrice);
        // the price of the cheapest offer, however many pieces it holds
        m_txtCost.Text = type == ALT_LIST ? price : Format("Text_AuctionFrom", price);
        // For a single piece this would only repeat the price. Three pieces for 100 show about
        // 33.33 each.
        m_goSeperateCost.ActiveSelf = type == ALT_LIST && row.wCount > 1;
        m_txtSeperateCost.Text = StringHelper.GroupSeparatorByAuction(AuctionTexts.EachPrice(row));
        m_imgCover.ActiveSelf = type != ALT_FAVORITE && !offered;
        // Favourites can be clicked even without offers, and so can a category row with levels,
        // since it leads to the list of its levels. Any other row needs something on offer.
        m_btnSelf.WhyOff = Needs.That(type == ALT_FAVORITE || offered || (type == ALT_CATEGORY && levels), "Need_Offer");
        m_btnLocation.Node.ActiveSelf = type is ALT_CATEGORY or ALT_FAVORITE;
        // A favourite is an item at a certain level, so a category row has the button only if the
        // item has no levels; otherwise it is on the level rows.
        tgFavorite.Node.ActiveSelf = type is ALT_GROUP or ALT_FAVORITE || (type == ALT_CATEGORY && !levels);
        m_goFavorite.ActiveSelf = COption.GetAuctionFavorite(row.nItemIndex, row.wItemPower);
        m_SelectEffect.ActiveSelf = Page.m_batchAuctionList.Exists(chosen => chosen.lAuctionUID == row.lAuctionUID);
    }

    protected override void OnCreate()
    {
        m_btnSelf.Clicked.Add(ClickEvent);
        m_btnLocation.Clicked.Add(() => CUIItemMakeLocationPopup.Show(m_auctionData?.nItemIndex ?? 0));
        tgFavorite.Clicked.Add(ChangeFavourite);
    }

    protected override void OnHidden() => m_auctionData = null;

    protected override void OnLateFrame()
    {
        // Exact comparison is enough, because _width is a copy of this same value.
        if (m_txtItemInfo.Box.Size.X != _width)
        {
            ShowEffects();
        }
    }

    private void ShowEffects()
    {
        const string More = "...";
        _width = m_txtItemInfo.Box.Size.X;
        // The full text must be set before Preferred is read, as that measures what the label
        // holds.
        m_txtItemInfo.Text = _effects;
        if (_width > 0 && m_txtItemInfo.Preferred.X is var wanted && wanted > _width)
        {
            // Cuts in proportion to the width: 40 characters that want 200 in a width of 150 give
            // 30, less 3 for the dots, so 27 characters and the dots remain. Max keeps a very
            // narrow label from asking for a negative length.
            m_txtItemInfo.Text = _effects[..Math.Max(0, (int)(_effects.Length * _width / wanted) - More.Length)] + More;
        }
    }

    private void ClickEvent()
    {
        if (m_auctionData is not { } row || Node.GetAbove<CUIAuctionViewList>() is not { } view)
        {
            return;
        }
        if (Page.m_currListType == ALT_LIST)
        {
            CUIItemInfoWindow.GetWindow()?.OpenItemInfo(row, false);
            // Opening a single offer drops the selection for the batch purchase.
            view.ResetBatchBuy();
        }
        else
        {
            // An item with levels goes from category to levels to offers; one without levels, a
            // level row or a favourite goes straight to the offers.
            bool listsLevels = AuctionTexts.HasLevels(row.nItemIndex) && Page.m_currListType == ALT_CATEGORY;
            view.GoDeeper(row, listsLevels ? ALT_GROUP : ALT_LIST);
        }
    }

    private void ChangeFavourite()
    {
        if (m_auctionData is not { } row)
        {
            return;
        }
        if (!COption.GetAuctionFavorite(row.nItemIndex, row.wItemPower))
        {
            // A refused addition is reported to the player as the limit on favourites.
            if (!COption.AddAuctionFavorite(row.nItemIndex, row.wItemPower))
            {
                CNotice.Refuse(Format("Text_AuctionFavorite_Limit", COption.m_Limit_FavoriteCount));
            }
            return;
        }
        COption.RemoveAuctionFavorite(row.nItemIndex, row.wItemPower);
        // In the list of favourites the removed entry must disappear, so the view shows its list
        // anew; in other lists the row stays.
        if (Page.m_currListType == ALT_FAVORITE)
        {
            Node.GetAbove<CUIAuctionViewList>()?.ShowMarket();
        }
    }
}
