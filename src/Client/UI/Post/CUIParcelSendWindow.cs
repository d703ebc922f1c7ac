/*
 * Collects what a parcel needs (recipient, item, amount and price), checks it and asks the server
 * to send it. SetActive opens and closes the window, takes in the player's bag and resets the
 * input through ClearUI; SetItem then puts an item in and asks the server for its standard price.
 * One number pad serves both amount and price, and ChangeTargetValue adjusts the price when the
 * amount changes. OnDraw derives what is shown from the fields. Sending goes from OnSend to a
 * notice and from there to ReqSendWithCheck, and both run CanSend.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Sends a parcel: an item, its recipient and the price. The bag beside it shows what can be sent.</summary>
internal sealed class CUIParcelSendWindow : CUIBase
{
    [Widget] private CUIParcelSendListPopup m_sendListPopup = null!;
    [Widget] private CUINumberPadPopup m_numberPad = null!;
    [Widget] private UIButton m_btnRecipient = null!;
    [Widget] private Label m_txtRecipient = null!;
    [Widget] private ItemDetail m_Detail = null!;
    [Widget] private Label m_txtDesc = null!;
    [Widget] private UIButton m_btnAmount = null!;
    [Widget] private Label m_txtAmountValue = null!;
    [Widget] private UIButton m_btnCost = null!;
    [Widget] private Picture m_imgCostType = null!;
    [Widget] private Label m_txtCostValue = null!;
    [Widget] private Label m_txtLowest = null!;
    [Widget] private Label m_txtSeperateCostValue = null!;
    [Widget] private Label m_txtStampName = null!;
    [Widget] private Label m_txtStampCount = null!;
    [Widget] private Node m_trRight = null!;
    [Widget] private Label m_txtInvenCount = null!;
    [Widget] private Label m_txtTax = null!;
    [Widget] private UIButton m_btnSend = null!;
    [Widget] private UIButton m_btnClose = null!;
    [Widget] private Node m_goSendNoticePopup = null!;
    [Widget] private Label m_txtSendNoticeStampCount = null!;
    [Widget] private UIButton m_btnSendNoticeConfirm = null!;
    [Widget] private UIButton m_btnSendNoticeCancel = null!;

    /// <summary>Says to choose an item first.</summary>
    [Widget] private Node m_goNotice = null!;

    /// <summary>Marks for the selected button. Each lies inside the button to which it belongs.</summary>
    [Widget] private Node[] m_listSelectFx = [];

    /// <summary>
    /// 0 means that no recipient is chosen; CanSend tests for it.
    /// </summary>
    private uint m_nRecipientUID;
    private string _recipient = "";
    private ulong _item;
    private ENumPadTarget m_eNumpadTarget;
    private long m_nStandardPrice;
    /// <summary>
    /// The number as entered. Amount limits it to what is still in the bag.
    /// </summary>
    private int m_nSendAmount;
    private long m_nSendCost;
    /// <summary>
    /// Null until the server has told the tax. ClearUI leaves it alone, so a reopened window shows
    /// the last known tax until a new answer comes.
    /// </summary>
    private float? _tax;

    /// <summary>True if the price is the lowest possible one for this number of items.</summary>
    private bool _lowest;

    public enum ENumPadTarget { NPT_Amount, NPT_Cost }

    private static CNetData Data => CNetData.s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CGameTable.CParcelData Rules => CGameTable.ParcelData;
    private CUIParcel View => Node.GetAbove<CUIParcel>()!;

    /// <summary>Null once the item has left the bag: it may be used up or given away while the player chooses.</summary>
    private CNetData.CItemData? Item => _item == 0 ? null : Data.GetInvenItemFromUID(_item);
    /// <summary>
    /// Falls with the stack: with 5 entered and 3 left in the bag it is 3, and without an item it
    /// is 0.
    /// </summary>
    private int Amount => Math.Min(m_nSendAmount, Item?.m_cCnt ?? 0);
    /// <summary>
    /// 0 while no item is chosen or its standard price hasn't arrived.
    /// </summary>
    private long LowestPrice => m_nStandardPrice * Amount;
    private static int Stamps(out ulong smallest) =>
        Data.GetItemTotalCountByTypeOutLowCountUID(EItemSubType.ICT_PARCEL_STAMP, out smallest);

    public void SetActive(bool shown)
    {
        if (shown == ACTIVE)
        {
            return;
        }
        // Only opening depends on the level; closing must get through.
        if (shown && Data.GetMyPlayerLevel() < Rules.SellerMinLevel)
        {
            CMessageBox.Show(Format("msg_err_parcel_send_level_low", Rules.SellerMinLevel));
            return;
        }
        ACTIVE = shown;
        ClearUI();
        // Closing has to end here, or the bag would be opened again and the tax requested.
        if (!shown)
        {
            CUIInven.CloseInventory(View);
            return;
        }
        if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(m_trRight, worldPositionStays: false);
            bag.Open(View, false);
        }
        Net.cs_guild_siegewarfare_tax_req();
    }

    /// <summary>
    /// Closes one layer at a time: an open popup first, and the window itself only if neither popup
    /// was open. Returns false if there was nothing to close.
    /// </summary>
    public bool IsEscape()
    {
        foreach (Node part in (Node[])[m_sendListPopup.Node, m_goSendNoticePopup])
        {
            if (part.Active)
            {
                part.ActiveSelf = false;
                return true;
            }
        }
        bool open = ACTIVE;
        SetActive(false);
        return open;
    }

    public void SetRecipient(uint uid, string name) => (m_nRecipientUID, _recipient) = (uid, name);

    /// <summary>Chooses the item to send. Items that can't be sent are ignored.</summary>
    public void SetItem(CNetData.CItemData? item)
    {
        if (item == null || !CUIInven.IsUsable(UI_UID.Post, item))
        {
            return;
        }
        // Only a warning, the item is still chosen. OnSend holds it back while it has runes.
        if (CGameUtility.HasRuneInEquipment(item))
        {
            CMessageBox.Show(GetValue("Text_RuneItem_notice"));
        }
        // Must come before the fields are set, since opening runs ClearUI. If the window is
        // already open this does nothing, so choosing another item keeps the recipient.
        SetActive(true);
        _item = item.m_item_uid;
        m_nStandardPrice = 0;
        m_nSendCost = 0;
        m_nSendAmount = 1;
        _lowest = false;
        SetNumPadTarget(ENumPadTarget.NPT_Amount);
        // The UID is captured so that ResItemStandardPrice can tell which item an answer belongs
        // to.
        Net.AskAndWait(() =>
            Net.cs_parcel_get_standard_price_req(item.m_item_uid, (result, price) => ResItemStandardPrice(item.m_item_uid, result, price)));
    }

    protected override void OnCreate()
    {
        m_btnRecipient.Clicked.Add(() => m_sendListPopup.Open(SetRecipient));
        m_btnAmount.Clicked.Add(() => SetNumPadTarget(ENumPadTarget.NPT_Amount));
        m_btnCost.Clicked.Add(() => SetNumPadTarget(ENumPadTarget.NPT_Cost));
        m_btnClose.Clicked.Add(() => SetActive(false));
        m_btnSend.Clicked.Add(OnSend);
        m_btnSendNoticeCancel.Clicked.Add(() => m_goSendNoticePopup.ActiveSelf = false);
        m_btnSendNoticeConfirm.Clicked.Add(ReqSendWithCheck);
        // The number pad goes back to the number that was being edited before the list was opened.
        m_sendListPopup.Closed.Add(() => SetNumPadTarget(m_eNumpadTarget));
        this.Hear(Net.CastleTaxTold, tax => _tax = tax);
        this.Hear(Net.ChoiceLost, () => SetActive(false));
        ClearUI();
    }

    private void ClearUI()
    {
        _item = 0;
        m_nStandardPrice = 0;
        m_nSendCost = 0;
        m_nSendAmount = 0;
        _lowest = false;
        SetRecipient(0, GetValue("msg_ParcelSelectUser"));
        m_sendListPopup.ACTIVE = m_goSendNoticePopup.ActiveSelf = false;
        // Comes last because the pad takes over the current amount, which must be reset by then.
        SetNumPadTarget(ENumPadTarget.NPT_Amount);
    }

    protected override void OnDraw()
    {
        m_goNotice.ActiveSelf = Item == null;
        m_Detail.ACTIVE = Item != null;
        m_txtDesc.Text = "";
        if (Item is { } item && CGameTable.ItemData.GetValue(item.m_item_index) is { } row)
        {
            m_Detail.Show(item);
            m_txtDesc.Text = CUIItemInfo.Description(row);
        }
        CUIInven.Present?.MarkSlots(uid => uid == _item);
        m_txtRecipient.Text = _recipient;
        m_imgCostType.Sprite = Propert.ItemIcon(EPropertType.DIA);
        string cost = StringHelper.GroupSeparator(m_nSendCost);
        m_txtCostValue.Text = _lowest ? Format("Text_ParcelMinPrice", cost) : cost;
        m_txtLowest.Text = Item == null || _lowest ? "" : Format("Text_ParcelMinPrice", StringHelper.GroupSeparator(LowestPrice));
        m_txtAmountValue.Text = StringHelper.GroupSeparator(Amount);
        // The price for one piece, such as 100 / 3 = 33.33. Without an amount it is 0, which
        // avoids dividing by zero.
        m_txtSeperateCostValue.Text = StringHelper.GroupSeparatorByAuction(Amount == 0 ? 0 : (float)m_nSendCost / Amount);
        // The rate is stored in tenths of the fee shown: 55 gives 5.5.
        float fee = Rules.CommissionRate / 10f;
        m_txtTax.Text = _tax is { } tax ? Format("msg_parcel_tax_explain", fee + tax, fee, tax) : "";
        // An open recipient list takes precedence over the number being edited. The right mark is
        // then found by its parent, so the order of the marks doesn't matter.
        UIButton asked = m_sendListPopup.ACTIVE ? m_btnRecipient : m_eNumpadTarget == ENumPadTarget.NPT_Amount ? m_btnAmount : m_btnCost;
        Array.ForEach(m_listSelectFx, mark => mark.ActiveSelf = mark.Parent == asked.Node);
        ShowStock();
    }

    /// <summary>Shows how many items can be sent, and how many stamps the player has.</summary>
    private void ShowStock()
    {
        int stamps = Stamps(out _);
        m_txtStampName.Text = GetValue("Text_ParcelStamp");
        m_txtStampCount.Text = $"{Rules.NeedItemCount} ({Format("Text_Parcel_HaveStamp", stamps)})";
        m_txtStampCount.Color = stamps >= Rules.NeedItemCount ? Color.White : Theme.Current.Color("bad");
        // Counts entries in the bag, not pieces: a stack of 20 counts as one.
        int sendable = Data.m_dicInvenItem.Values.Count(static item => CUIInven.IsUsable(UI_UID.Post, item));
        m_txtInvenCount.Text = $"{sendable} / {Data.InventoryMaxCount}";
    }

    /// <summary>
    /// Binds the pad to one of the two numbers. The limits are passed as functions that read the
    /// current item, so the largest amount can follow the stack. The callback captures its own
    /// target, so an entry goes to the number for which the pad was bound.
    /// </summary>
    private void SetNumPadTarget(ENumPadTarget target)
    {
        m_eNumpadTarget = target;
        bool amount = target == ENumPadTarget.NPT_Amount;
        Func<long> least = amount ? () => Item == null ? 0 : 1 : static () => Rules.ParcelMinCash;
        Func<long> most = amount ? () => Item?.m_cCnt ?? 0 : static () => Rules.ParcelMaxCash;
        m_numberPad.AttachObject(Node, least, most, value => ChangeTargetValue(target, value), null,
            amount ? "msg_err_limitcount_over_parcel_amount" : "msg_err_limitcount_over_parcel_cost",
            amount ? "msg_err_limitcount_min_amount" : "msg_err_limitcount_over_cost", false, "Text_EnterNumber");
        // The pad has its own copy of the number, so code that changes the price itself calls this
        // method again to refresh it.
        m_numberPad.SetHolder(amount ? Amount : m_nSendCost);
    }

    /// <summary>A larger number can raise the lowest possible price. A smaller number leaves the price as it is.</summary>
    private void ChangeTargetValue(ENumPadTarget target, long value)
    {
        _lowest = false;
        if (target == ENumPadTarget.NPT_Cost)
        {
            m_nSendCost = value;
        }
        else
        {
            m_nSendAmount = (int)value;
            // Must compare before the next line raises the price. With a standard price of 50,
            // going from 1 to 3 pieces raises a price of 50 to 150 and sets _lowest. Going back to
            // 2 gives a lowest price of 100, so 150 stays and _lowest is false.
            _lowest = m_nSendCost < LowestPrice;
            m_nSendCost = Math.Max(m_nSendCost, LowestPrice);
        }
    }

    /// <summary>Called with the lowest price of the item. If the server refuses, the item can't be sent.</summary>
    private void ResItemStandardPrice(ulong item, Protocol.ErrorCode result, int price)
    {
        // The player may have chosen another item or closed the window in the meantime, which sets
        // _item to 0. Such a late answer is dropped.
        if (item != _item || Node == null)
        {
            return;
        }
        if (result != 0)
        {
            // Makes Item null, so the notice to choose an item returns and CanSend refuses.
            _item = 0;
            return;
        }
        m_nStandardPrice = price;
        // Applies the same amount again now that the price is known, which lifts the cost from 0
        // to the lowest price.
        ChangeTargetValue(ENumPadTarget.NPT_Amount, m_nSendAmount);
    }

    private void OnSend()
    {
        // Equipment with runes gets no further than this message; the player has to press send
        // again once the runes are out.
        if (Item is { } item && CGameUtility.HasRuneInEquipment(item))
        {
            RuneUIUtility.ShowExportingMessage(() => Net.cs_rune_unequip_all_req(item.m_item_uid));
            return;
        }
        m_txtSendNoticeStampCount.Text = $"{Rules.NeedItemCount}";
        m_goSendNoticePopup.ActiveSelf = CanSend();
    }

    /// <summary>Returns whether the parcel can be sent, and says what is missing if not. A price that is too low is raised to the lowest possible one.</summary>
    private bool CanSend()
    {
        // Amount is also 0 without an item. That case is left to the message about the missing
        // item below.
        if (Amount == 0 && Item != null)
        {
            CNotice.Refuse(GetValue("msg_err_post_regist_item_count_zero"));
            return false;
        }
        // Only the first thing missing is told, in the order stamps, recipient, item.
        string missing = Stamps(out _) < Rules.NeedItemCount ? "msg_parcel_send_err_not_enough_stamp"
            : m_nRecipientUID == 0 ? "msg_parcel_send_err_no_target"
            : Item == null ? "msg_parcel_send_err_no_item" : "";
        if (missing.Length > 0)
        {
            CMessageBox.Show(GetValue(missing));
            return false;
        }
        if (m_nSendCost < LowestPrice)
        {
            CMessageBox.Show(Format("msg_parcel_send_err_low_cost", StringHelper.GroupSeparator(LowestPrice)));
            // The price is corrected, but the check still fails, so the player sees the new price
            // before sending again.
            ChangeTargetValue(ENumPadTarget.NPT_Cost, LowestPrice);
            SetNumPadTarget(m_eNumpadTarget);
            return false;
        }
        return true;
    }

    private void ReqSendWithCheck()
    {
        m_goSendNoticePopup.ActiveSelf = false;
        // Checked again because the item or the stamps may have left the bag while the notice was
        // open.
        if (!ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_PARCEL, true) || !CanSend())
        {
            return;
        }
        Stamps(out ulong stamps);
        // Built before the request, since the fields it reads can change before the answer
        // arrives.
        string told = Format("msg_parcel_send_success", _recipient, m_Detail.ItemName, StringHelper.GroupSeparator(m_nSendCost));
        // The stamps come from the smallest stack. The price is capped here because
        // ChangeTargetValue can raise it without regard to the pad's maximum.
        Net.cs_parcel_add_req(m_nRecipientUID, _item, stamps, Amount, (int)Math.Min(m_nSendCost, Rules.ParcelMaxCash), sent =>
        {
            if (sent)
            {
                CNotice.Log(told);
                // The window may be gone when the answer arrives. If the server refuses, it stays
                // open with its input.
                if (Node != null)
                {
                    SetActive(false);
                }
            }
        });
    }
}
