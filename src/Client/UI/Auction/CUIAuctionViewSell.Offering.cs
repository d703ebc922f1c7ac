/*
 * Leads an item from the bag to the market. Offer stores its UID in _item and sets a first count
 * and price; Edit points the number pad at one of the two, and OnChangeValue takes what is
 * entered. AskWhetherToRegister checks the offer and opens a question, Register sends it, and
 * OnAnswer closes the window. Offering an unsold item again is a separate path through
 * OpenReRegistNoticePopup and _again. ShowOffering fills the texts for both.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Puts an item on offer: the quantity, the price and the fee.</summary>
internal sealed partial class CUIAuctionViewSell
{
    [Widget] private Node m_goSellObject = null!;
    [Widget] private Button m_btnCloseSell = null!;
    [Widget] private CUIItemInfo m_ItemInfo = null!;
    [Widget] private CUINumberPadPopup m_numberPad = null!;
    [Widget] private Label m_txtSellPopupTax = null!;
    [Widget] private Toggle m_btnItemAmount = null!;
    [Widget] private Toggle m_btnSellPrice = null!;
    [Widget] private Label m_txtItemAmount = null!;
    [Widget] private Label m_txtSellPrice = null!;
    [Widget] private Label m_txtSeparatePrice = null!;
    [Widget] private Label m_txtGoldCommision = null!;
    [Widget] private Picture m_imgGoldCommision = null!;
    [Widget] private Button m_btnSearch = null!;
    [Widget] private Button m_btnPriceInfo = null!;
    [Widget] private Node m_goItemPriceInfo = null!;
    [Widget] private Button m_btnRegist = null!;
    [Widget] private Node m_goSellNoticePopup = null!;
    [Widget] private Label m_txtRegistAsk = null!;
    [Widget] private Picture m_imgMoney = null!;
    [Widget] private Label m_txtMoney = null!;
    [Widget] private Button m_btnRegistConfirm = null!;
    [Widget] private Node m_goSellReRegistNoticePopup = null!;
    [Widget] private Label m_txtReRegistAsk = null!;
    [Widget] private Picture m_imgReRegistMoney = null!;
    [Widget] private Label m_txtReRegistMoney = null!;
    [Widget] private Button m_btnReRegistConfirm = null!;
    [Widget] private List<Button> _cancels = [];
    /// <summary>
    /// UID of the item in the offer window; 0 while none is open. The item is looked up anew
    /// through Item at each use.
    /// </summary>
    private ulong _item;
    private ENumPadTarget m_eNumpadTarget;
    /// <summary>
    /// The count as entered. Amount is the one to show and send, as the stack may have shrunk
    /// since.
    /// </summary>
    private int m_nSendAmount;
    /// <summary>
    /// The price of the whole offer, not of a single piece.
    /// </summary>
    private int m_nSendCost;

    /// <summary>The lowest price at which others sold or offer a single piece; 0 once the player has entered a price.</summary>
    private float _least;

    /// <summary>The item whose market prices the player went to look up. Its offer opens again when the player returns to this page.</summary>
    private ulong _lookedUp;

    /// <summary>Percentage of each sale that goes to a lord.</summary>
    private float _tax;
    /// <summary>
    /// The unsold offer that the question is about. It is kept after the question closes.
    /// </summary>
    private CNetData.CMyAuctionData? _again;

    private enum ENumPadTarget { NPT_Amount, NPT_Cost }

    /// <summary>Null once the item has left the bag: it may be used up or given away while the player chooses.</summary>
    private CNetData.CItemData? Item => _item == 0 ? null : Data.GetInvenItemFromUID(_item);
    /// <summary>
    /// With 10 chosen and 7 left in the stack this is 7; once the item is gone it is 0.
    /// </summary>
    private int Amount => Math.Min(m_nSendAmount, Item?.m_cCnt ?? 0);
    /// <summary>
    /// Reading this may show the player a message, so use it in answer to a click and not while
    /// drawing.
    /// </summary>
    private static bool MayRegister => ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_AUCTION_REGISTER, showMsg: true);
    private static long Purse => Data.m_PropertyData.GetProperty(AuctionMarket.FeeMoney);

    /// <summary>Percentage of each sale that goes to the people of this land.</summary>
    private static int DomainTax =>
        !AuctionMarket.IsOfAllWorlds
        && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_DOMAIN_TAX)
        && CGameTable.TaxData.IsKey(CGameTable.AUCTION_TAX_KEY)
            ? CGameTable.TaxData.GetValue(CGameTable.AUCTION_TAX_KEY).DefaultRate / 1000
            : 0;

    /// <summary>Opens the offer for an item that was named before this page opened, unless it has left the bag meanwhile.</summary>
    public void OfferLater(ulong uid)
    {
        if (Data.GetInvenItemFromUID(uid) is { } item && VisibleCheck(item, 0))
        {
            Offer(item);
        }
    }

    /// <summary>Asks whether to put an unsold item on offer once more.</summary>
    public void OpenReRegistNoticePopup(CNetData.CMyAuctionData offer)
    {
        // Each check tells the player its own reason, and the second runs only if the first
        // passes, so one refusal doesn't bring two messages.
        if (MayRegister && CanPay(offer.nPrice))
        {
            _again = offer;
            m_goSellReRegistNoticePopup.ActiveSelf = true;
        }
    }

    /// <summary>
    /// Call this once: a second call would add every handler again, and one press on the confirm
    /// button could then send two requests.
    /// </summary>
    private void SetOffering()
    {
        m_btnCloseSell.Clicked.Add(CloseOffer);
        m_ItemInfo.FuncClose = CloseOffer;
        m_btnItemAmount.Changed.Add(on => Edit(on, ENumPadTarget.NPT_Amount));
        m_btnSellPrice.Changed.Add(on => Edit(on, ENumPadTarget.NPT_Cost));
        m_btnSearch.Clicked.Add(() =>
        {
            if (Item is { } item && CGameTable.ItemData.GetValue(item.m_item_index) is { } row)
            {
                // Noted before SearchItem is called, so it is already set if that call changes the
                // page.
                _lookedUp = item.m_item_uid;
                Window.SearchItem(row);
            }
        });
        m_btnPriceInfo.Clicked.Add(() =>
        {
            if (Item is { } item)
            {
                AuctionMarket.AskPrices(item.m_item_index, item.m_cPower, ShowPrices);
            }
        });
        m_btnRegist.Clicked.Add(AskWhetherToRegister);
        m_btnRegistConfirm.Clicked.Add(Register);
        m_btnReRegistConfirm.Clicked.Add(() =>
        {
            m_goSellReRegistNoticePopup.ActiveSelf = false;
            // OpenReRegistNoticePopup sets _again before it opens this question, so it isn't null
            // here.
            AuctionMarket.RegisterAgain(_again!.lAuctionUID);
        });
        // Every cancel button closes both questions; the offer window below stays open with its
        // numbers.
        _cancels.ForEach(cancel =>
            cancel.Clicked.Add(() => m_goSellNoticePopup.ActiveSelf = m_goSellReRegistNoticePopup.ActiveSelf = false));
    }

    private void Offer(CNetData.CItemData item)
    {
        // Only a notice: the window opens all the same, but AskWhetherToRegister won't go on until
        // the runes are out.
        if (CGameUtility.HasRuneInEquipment(item))
        {
            CMessageBox.Show(GetValue("Text_RuneItem_notice"));
        }
        // _item, the count and the price must be set before Edit is called below: it returns at
        // once if Item is null, and it hands the current number to the pad.
        _item = item.m_item_uid;
        m_nSendAmount = 1;
        m_nSendCost = AuctionMarket.Rules.LeastPrice;
        _least = 0;
        m_ItemInfo.SetItemInfo(item);
        m_goItemPriceInfo.ActiveSelf = false;
        m_goSellObject.ActiveSelf = true;
        // The toggles are set quietly and Edit is called directly, so the pad is attached once,
        // for the count.
        m_btnItemAmount.SetQuietly(true);
        m_btnSellPrice.SetQuietly(false);
        Edit(true, ENumPadTarget.NPT_Amount);
        AuctionMarket.AskPrices(item.m_item_index, item.m_cPower, told =>
        {
            // The answer may come late. It is used only if the same item is still open and the
            // price is still the lowest allowed, so another price entered meanwhile is kept. The
            // list must start with 0 and have a fourth value above 0: [0, 90, 120, 95] makes
            // _least 95.
            if (this != null && _item == item.m_item_uid
                && m_nSendCost == AuctionMarket.Rules.LeastPrice
                && told is [0, _, _, > 0 and var least, ..])
            {
                _least = least;
                Propose();
            }
        });
    }

    /// <summary>
    /// Rounds up and keeps to the market's limits: 12.5 a piece for 3 pieces is 37.5, so 38 is
    /// proposed, or the lowest price allowed if that is higher.
    /// </summary>
    private void Propose() => m_nSendCost =
        (int)Math.Clamp(MathF.Ceiling(_least * Amount), AuctionMarket.Rules.LeastPrice, AuctionMarket.Rules.MostPrice);

    private void CloseOffer()
    {
        m_goSellObject.ActiveSelf = m_goSellNoticePopup.ActiveSelf = false;
        // From here on Item is null, so late price proposals and presses on the window's buttons
        // have no effect. Count and price keep their values until Offer resets them.
        _item = 0;
    }

    /// <summary>Opens the number pad for the count or the price.</summary>
    private void Edit(bool on, ENumPadTarget target)
    {
        // A toggle also reports when it is switched off; the pad then belongs to the other one.
        if (!on || Item == null)
        {
            return;
        }
        m_eNumpadTarget = target;
        bool amount = target == ENumPadTarget.NPT_Amount;
        CGameTable.AuctionRules rules = AuctionMarket.Rules;
        // The limits are passed as functions, so the upper one for the count follows the stack at
        // each call and falls to 0 when the item is gone.
        m_numberPad.AttachObject(Node,
            () => amount ? 1 : rules.LeastPrice,
            () => amount ? Item?.m_cCnt ?? 0 : rules.MostPrice,
            OnChangeValue, null,
            amount ? "msg_err_limitcount_over_auction_amount" : "msg_err_limitcount_over_auction_cost",
            amount ? "msg_err_limitcount_min_amount" : "msg_err_limitcount_over_cost", blMinValueSkip: false, "Text_EnterNumber");
        m_numberPad.SetHolder(amount ? m_nSendAmount : m_nSendCost);
    }

    private void OnChangeValue(long nValue)
    {
        // While a market price is held in _least, a new count brings a new price: at 12.5 a piece,
        // going from 3 to 4 raises it from 38 to 50. Entering a price sets _least to 0, after
        // which the count leaves it alone. The casts to int rely on the limits given to the pad in
        // Edit.
        if (m_eNumpadTarget == ENumPadTarget.NPT_Amount)
        {
            m_nSendAmount = (int)nValue;
            if (_least > 0)
            {
                Propose();
            }
        }
        else
        {
            (m_nSendCost, _least) = ((int)nValue, 0);
        }
    }

    private void ShowOffering()
    {
        float own = AuctionMarket.Rules.SalePercent;
        // Percentages add up: 5 for the market, 2 for the land and 1 for the lord show as 8.
        // DomainTax is 0 in the market of all worlds, whose text therefore leaves it out.
        float all = own + DomainTax + _tax;
        m_txtCurrTax.Text = Format("Text_SiegeTax", all);
        m_txtSellPopupTax.Text = AuctionMarket.IsOfAllWorlds
            ? Format("msg_worldauction_tax_explain", all, own, _tax, all)
            : Format("msg_auction_tax_explain", all, own, DomainTax, _tax, all);
        CUIInven.Present?.MarkSlots(uid => uid == _item);
        m_txtItemAmount.Text = StringHelper.GroupSeparator(Amount);
        m_txtSellPrice.Text = StringHelper.GroupSeparator(m_nSendCost);
        // Amount is 0 once the item has left the bag, which would otherwise divide by zero. The
        // cast keeps the fraction: 100 for 3 pieces is about 33.3 each.
        m_txtSeparatePrice.Text = StringHelper.GroupSeparatorByAuction(Amount == 0 ? 0 : (float)m_nSendCost / Amount);
        ShowFee(m_nSendCost, m_imgGoldCommision, m_txtGoldCommision);
        Ask(m_nSendCost, m_txtRegistAsk, m_imgMoney, m_txtMoney);
        // Filled in even while the question is hidden; before the first one there is no offer, and
        // the price counts as 0.
        Ask(_again?.nPrice ?? 0, m_txtReRegistAsk, m_imgReRegistMoney, m_txtReRegistMoney);
    }

    /// <summary>Repeats the price in the question, for players who no longer have it in mind.</summary>
    private static void Ask(int price, Label question, Picture icon, Label fee)
    {
        question.Text = Format("Text_AuctionFeeAsk", StringHelper.GroupSeparator(price));
        ShowFee(price, icon, fee);
    }

    private static void ShowFee(int price, Picture icon, Label text)
    {
        icon.Sprite = Propert.Icon(AuctionMarket.FeeMoney);
        // CanPay compares the same fee with the same purse, so the player sees the sum that is
        // checked.
        CGameUtility.ShowPrice(text, AuctionMarket.Rules.Fee(price), Purse);
    }

    private void ShowPrices(List<float> _result)
    {
        // An answer that doesn't start with 0 leaves the price panel as it was.
        if (this != null && _result is [0, ..])
        {
            AuctionPrices.Show(m_goItemPriceInfo, _result);
            m_goItemPriceInfo.ActiveSelf = true;
        }
    }

    private void AskWhetherToRegister()
    {
        if (!MayRegister || Item is not { } item)
        {
            return;
        }
        if (CGameUtility.HasRuneInEquipment(item))
        {
            // The request to take out the runes is only passed on as the message's action. This
            // press ends here, and the player has to press the button again afterwards.
            RuneUIUtility.ShowExportingMessage(() => Net.cs_rune_unequip_all_req(item.m_item_uid));
        }
        else if (Amount == 0)
        {
            CNotice.Refuse(GetValue("msg_err_auction_regist_item_count_zero"));
        }
        else if (AuctionMarket.Offers.Count >= AuctionMarket.Rules.Places)
        {
            CNotice.Refuse(GetValue("msg_err_auction_regist_slot_full"));
        }
        else if (CanPay(m_nSendCost))
        {
            m_goSellNoticePopup.ActiveSelf = true;
        }
    }

    private static bool CanPay(int price)
    {
        CGameTable.AuctionRules rules = AuctionMarket.Rules;
        // Only the fee has to be in the purse, not the price: a fee of 50 passes with exactly 50.
        // If the price is too low and the fee too high, the notice names the price.
        if (price >= rules.LeastPrice && rules.Fee(price) <= Purse)
        {
            return true;
        }
        bool cheap = price < rules.LeastPrice;
        CNotice.Refuse(GetValue(cheap ? "msg_auction_regist_err_lower_than_min_price" : "msg_err_auction_regist_not_enough_gold"));
        return false;
    }

    private void Register()
    {
        m_goSellNoticePopup.ActiveSelf = false;
        // Checked again because the item may have left the bag while the question was open. The
        // second condition is read only in the market of all worlds, so its message can't appear
        // in the other one.
        if (Item is { } item
            && (!AuctionMarket.IsOfAllWorlds
                || ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_WORLD_AUCTION_REGISTER, showMsg: true)))
        {
            AuctionMarket.Register(item.m_item_uid, Amount, m_nSendCost);
        }
    }

    private void OnAnswer(CNetHandler.EAuctionAct act)
    {
        // The window stays open after Register until this answer comes, so a request without it
        // doesn't lose the numbers entered.
        if (act == CNetHandler.EAuctionAct.Registered && _item != 0)
        {
            CloseOffer();
        }
    }
}
