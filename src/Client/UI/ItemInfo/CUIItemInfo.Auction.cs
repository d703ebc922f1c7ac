/*
 * Fills the panel from an auction offer, which has no inventory item behind it.
 * SetItemInfoByAuction copies the offer into fields that the whole panel shares, then sets the
 * buttons and finally the text. Effects and earlier prices take turns in one area: AskPrices sends
 * the request, ResItemPriceInfo receives the answer, and ShowArea switches between the two.
 * OnCompare runs SetItemInfoByAuction again with the kept offer, so turning the comparison on or
 * off rebuilds the panel. A purchase goes from OnBuy through a question to Buy.
 */
namespace Tiv;

/// <summary>Shows an offer of the auction: its price, the prices others have paid, and a comparison with the worn item.</summary>
internal sealed partial class CUIItemInfo
{
    [Widget(Optional = true)] private Button? m_btnCompare = null;
    [Widget(Optional = true)] private Button? m_btnItemStatsInfo = null;
    [Widget(Optional = true)] private Button? m_btnAuctionPrice = null;
    [Widget(Optional = true)] private Button? m_btnBuy = null;

    /// <summary>The price of the offer. Above it are the prices that others have paid.</summary>
    [Widget(Optional = true)] private Node? m_goAuctionPriceInfo = null;
    [Widget(Optional = true)] private Node? m_goAuctionPriceInfoTop = null;
    [Widget(Optional = true)] private Label? m_txtAuctionRecent = null;
    [Widget(Optional = true)] private Label? m_txtAuctionAverage = null;
    [Widget(Optional = true)] private Label? m_txtAuctionMinPrice = null;
    [Widget(Optional = true)] private Label? m_txtAuctionMaxPrice = null;
    [Widget(Optional = true)] private Label? m_txtAuctionSellPrice = null;
    [Widget(Optional = true)] private Label? m_txtAuctionSeperatePrice = null;

    /// <summary>
    /// Zero means that nothing can be bought here: the price node and the auction buttons stay
    /// hidden, price answers are dropped and OnBuy does nothing.
    /// </summary>
    private long m_lAuctionUID;
    private int m_nAuctionPrice;
    /// <summary>
    /// Kept whole, because OnCompare shows the same offer again and ShowArea reads its price and
    /// count on each switch.
    /// </summary>
    private CNetData.CAuctionData? _offer;

    public void SetItemInfoByAuction(CNetData.CAuctionData _auctionData, bool _blCompare)
    {
        // An offer whose item isn't in the table leaves the panel as it was, since nothing has
        // been reset yet.
        if (CGameTable.ItemData.GetValue(_auctionData.nItemIndex) is not { } row)
        {
            return;
        }
        Forget();
        ACTIVE = true;
        bool safe = (_auctionData.m_byBelong & CNetData.CItemData.SafeScrollUsed) != 0;
        _offer = _auctionData;
        m_lAuctionUID = _auctionData.lAuctionUID;
        m_nAuctionPrice = _auctionData.nPrice;
        m_wRegrant = _auctionData.m_wRegrant;
        m_listRandomEffIDs = EffectsOf(row.m_Index, _auctionData.m_nEffectIDX);
        (m_itemTableData, m_nItemPower) = (row, _auctionData.wItemPower);
        m_slotItem = SlotFor(m_trItemSlot);
        m_slotItem?.SetIcon(row.m_Index, EEquipType.ET_None, _auctionData.wCount, m_nItemPower, _auctionData.m_bySoulEnchant != 0, safe);
        m_infoSetItem.ACTIVE = false;
        // Both calls read the fields set above: the buttons depend on the UID, and ShowItemInfo
        // reaches ShowArea, which writes the price from _offer. Filling the fields later would
        // show the former offer's values.
        ShowAuctionWindowButtons(row, m_lAuctionUID != 0);
        ShowItemInfo(m_nItemPower, _auctionData.m_bySoulEnchant, _blCompare);
    }

    /// <summary>Shows the server's answer about earlier sales: result, number of sales, and average, lowest and highest price.</summary>
    public void ResItemPriceInfo(List<float> _result)
    {
        // Accepts exactly five numbers with a leading 0 for success. [0, 12, 350, 200, 900] means
        // 12 sales at 350 on average, between 200 and 900. Any other code or length changes
        // nothing.
        if (_result is not [0, var sales, var average, var lowest, var highest] || m_lAuctionUID == 0)
        {
            return;
        }
        Show(m_btnAuctionPrice, false);
        Show(m_btnItemStatsInfo, true);
        Write(m_txtAuctionRecent, StringHelper.GroupSeparator((long)sales));
        Write(m_txtAuctionAverage, StringHelper.GroupSeparatorByAuction(average));
        Write(m_txtAuctionMinPrice, StringHelper.GroupSeparatorByAuction(lowest));
        Write(m_txtAuctionMaxPrice, StringHelper.GroupSeparatorByAuction(highest));
        ShowArea(prices: true);
    }

    /// <summary>Number of purchases that are left today; null at the highest level, which has no limit.</summary>
    public static int? PurchasesLeft()
    {
        // The inner Max keeps the range valid for an empty table, as Clamp throws if the upper
        // bound is below the lower one. Levels count from 1 and rows from 0: with 10 levels, level
        // 3 reads row 2, and a limit of 20 with 5 purchases leaves 15. Level 10 gives null, and so
        // does a missing row.
        int levels = CGameTable.AuctionLevel.Count;
        int level = Math.Clamp(Data.m_nAuctionLevel, 1, Math.Max(1, levels));
        return level >= levels || CGameTable.AuctionLevel.GetData(level - 1) is not { } row ? null
            : row.BuyMaxCount - (AuctionMarket.IsOfAllWorlds ? Data.m_nWorldAuctionBuyCount : Data.m_nAuctionBuyCount);
    }

    /// <summary>Whether the offer still exists. It may have been bought meanwhile, even by this player if an answer was lost.</summary>
    private bool IsOnSale => Data.AuctionPage.m_currAuctionList.Exists(offer => offer.lAuctionUID == m_lAuctionUID);

    private static void Write(Label? label, string text)
    {
        if (label != null)
        {
            label.Text = text;
        }
    }

    private static void Show(Node? node, bool shown)
    {
        if (node != null)
        {
            node.ActiveSelf = shown;
        }
    }

    private void SetAuctionEvent()
    {
        m_btnCompare?.Clicked.Add(OnCompare);
        m_btnAuctionPrice?.Clicked.Add(AskPrices);
        // Going back needs no request, because ShowArea has hidden the effects without clearing
        // them.
        m_btnItemStatsInfo?.Clicked.Add(() =>
        {
            Show(m_btnAuctionPrice, true);
            Show(m_btnItemStatsInfo, false);
            ShowArea(prices: false);
        });
        m_btnBuy?.Clicked.Add(OnBuy);
    }

    private void ShowAuctionWindowButtons(CGameTable.SItemData row, bool _blShowbuttons)
    {
        // Has to come first, since it hides the compare, price and buy buttons that are switched
        // on below.
        HideButtons();
        SetLock(false);
        m_btnBottom.ShowBottomButtons(row, null);
        ShowBoard(row);
        Show(m_btnCompare, _blShowbuttons && WornCounterpart(row) != null);
        Show(m_btnAuctionPrice, _blShowbuttons);
        Show(m_btnBuy, _blShowbuttons);
    }

    /// <summary>Shows either the item's effects or the prices that others have paid. The price of the offer stays visible.</summary>
    private void ShowArea(bool prices)
    {
        m_goItemStatsInfo.ActiveSelf = !prices;
        Show(m_goAuctionPriceInfo, m_lAuctionUID != 0);
        Show(m_goAuctionPriceInfoTop, prices);
        // The count guards the division. Three pieces for 100 are divided as floats, so the price
        // of one piece keeps its fraction.
        if (_offer is { wCount: > 0 } offer)
        {
            Write(m_txtAuctionSellPrice, StringHelper.GroupSeparator(offer.nPrice));
            Write(m_txtAuctionSeperatePrice, StringHelper.GroupSeparatorByAuction((float)offer.nPrice / offer.wCount));
        }
    }

    /// <summary>
    /// Soul stones are found by their type, equipment by its slot number in the list of worn UIDs.
    /// A slot beyond the end of that list gives UID 0 instead of an exception. Null hides the
    /// compare button.
    /// </summary>
    private static CNetData.CItemData? WornCounterpart(CGameTable.SItemData row) =>
        CSoulStoneHelper.GetStoneType(row.m_Index) is { } stone ? CSoulStoneHelper.GetEquipedStone(stone)
        : CGameUtility.IsEquipment(row.m_Index) && row.IsUseClass()
            ? Data.GetInvenItemFromUID(Me.EquipItemList.ElementAtOrDefault((int)row.Equip_Slot))
        : null;

    /// <summary>Shows the worn item at the left for comparison, or hides it again.</summary>
    private void OnCompare()
    {
        if (CUIItemInfoWindow.GetWindow() is not { } window || _offer is not { } offer || m_itemTableData is not { } row)
        {
            return;
        }
        // Whether the left panel is visible serves as the state of the toggle; no separate flag is
        // kept.
        if (window.m_itemInfoLeft.ACTIVE)
        {
            window.m_itemInfoLeft.ACTIVE = false;
            SetItemInfoByAuction(offer, false);
        }
        else if (WornCounterpart(row) is { } worn)
        {
            SetItemInfoByAuction(offer, true);
            window.m_itemInfoLeft.SetItemInfo(worn);
            // Closing the left panel by itself also has to end the comparison, so the offer is
            // drawn again without it.
            window.m_itemInfoLeft.FuncClose = () => SetItemInfoByAuction(offer, false);
        }
    }

    private void AskPrices()
    {
        if (m_itemTableData is not { } row)
        {
            return;
        }
        AuctionMarket.AskPrices(row.m_Index, m_nItemPower, ResItemPriceInfo);
    }

    private void OnBuy()
    {
        // A comparison with null is false, so a player without a limit passes, while 0 purchases
        // left is refused.
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_AUCTION_POINT) && PurchasesLeft() < 1)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_err_limitcount_over_buy"));
            return;
        }
        (long offer, int price) = (m_lAuctionUID, m_nAuctionPrice);
        // The UID and price were copied before the question opens, so the answer buys what was
        // asked about even if the panel shows another offer by then. The name relies on _offer
        // being set whenever the UID isn't zero; SetItemInfoByAuction sets both together.
        if (offer != 0)
        {
            string things = CLocalization.Format("msg_item_buy_notice_2params", AuctionTexts.NameOf(_offer!), _offer!.wCount);
            string question = CLocalization.Format("Text_Buy_Confirm", things);
            CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, price, result =>
            {
                if (result == CMessageBox.EButtonResult.Ok)
                {
                    Buy(offer, price);
                }
            });
        }
    }

    private static void Buy(long offer, int price)
    {
        // Checked after the player has confirmed, so it uses the balance of that moment. A balance
        // equal to the price is enough.
        if (Data.m_PropertyData.Dia < price)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_NO_CASH"));
            return;
        }
        AuctionMarket.Buy(offer);
    }
}
