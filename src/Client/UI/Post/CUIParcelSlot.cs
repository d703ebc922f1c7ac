/*
 * Shows one entry of the parcel lists and offers the actions that fit it. OnUpdateViews hands the
 * entry to SetSlot, which stores it in m_parcelData and then lets ShowPrices, ShowTime and
 * ShowButtons read it from there. The list type (received, sent or record) decides first, and the
 * state matters mainly for sent parcels. The buttons act on the stored parcel: checking opens the
 * take popup, while taking the payment, cancelling and returning send its ID to the server.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;
using static Tiv.CNetData.EParcelListType;
using static Tiv.CNetData.EParcelState;

namespace Tiv;

/// <summary>A parcel, or an empty slot. The buttons depend on whether it was received or sent, and on its state.</summary>
internal sealed class CUIParcelSlot : CUIScrollSlotBase
{
    /// <summary>
    /// In seconds. ShowLeft compares with "greater than", so exactly 3600 seconds left is already
    /// red.
    /// </summary>
    private const int Urgent = 3600;

    [Widget] private Node m_goInfo = null!;
    [Widget] private UIButton m_btnAddParcel = null!;
    [Widget] private Node m_goEmptyNotice = null!;
    [Widget] private Node m_trSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Picture m_imgRequestCostType = null!;
    [Widget] private Label m_txtRequestCost = null!;
    [Widget] private Label m_txtRequestCostValue = null!;
    [Widget] private Node m_goTakeObject = null!;
    [Widget] private Picture m_imgTakeCostType = null!;
    [Widget] private Label m_txtTakeCost = null!;
    [Widget] private Label m_txtTakeCostValue = null!;
    [Widget] private Label m_txtSender = null!;
    [Widget] private Label m_txtLeftTime = null!;
    [Widget] private UIButton m_btnCheck = null!;
    [Widget] private UIButton m_btnTake = null!;
    [Widget] private UIButton m_btnCancel = null!;
    [Widget] private UIButton m_btnReturn = null!;
    [Widget] private Label m_txtDemand = null!;
    [Widget] private Label m_txtCompleteTime = null!;
    /// <summary>
    /// Starts as a free entry, so the properties below can be read before the first update.
    /// </summary>
    private CParcelBoxData m_parcelData = CParcelBoxData.Free();

    private static CNetHandler Net => CNetHandler.s_Instance;
    private CUIParcel View => Node.GetAbove<CUIParcel>()!;
    private bool IsSent => m_parcelData.m_eParcelListType == PLT_SEND;
    private bool IsRecord => m_parcelData.m_eParcelListType == PLT_RECORD;
    private bool WasSold => m_parcelData.m_eTradeType == EParcelTradeType.PTT_SEND;
    /// <summary>
    /// What the seller gets after the charge: a payment of 1000 with a charge of 50 leaves 950.
    /// </summary>
    private int Earned => m_parcelData.m_nPayment - m_parcelData.m_nCharge;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // Other kinds of entry are ignored, and the slot keeps what it showed before.
        if (_item is CParcelBoxData parcel)
        {
            SetSlot(parcel);
        }
    }

    /// <summary>Shows the time left to accept the parcel, in red during the last hour.</summary>
    public static void ShowLeft(Label text, CParcelBoxData parcel)
    {
        TimeSpan left = GameTimer.TimeLeft((long)parcel.m_lParcelTime);
        text.Text = Format("Text_PostTimeLeft", StringHelper.DateFormatForPost(left));
        text.Color = left.TotalSeconds > Urgent ? Color.White : Theme.Current.Color("bad");
    }

    protected override void OnCreate()
    {
        m_btnAddParcel.Clicked.Add(() =>
        {
            // HasStamps is content with a single stack of any size. Whether the stamps suffice is
            // checked in the send window.
            if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_PARCEL, true) && CUIPostWindow.HasStamps())
            {
                View.SendWindow.SetActive(true);
            }
        });
        // The handlers are added once but read m_parcelData when clicked, so they act on the
        // parcel that the slot shows at that time.
        m_btnCheck.Clicked.Add(() => View.TakePopup.SetInfo(m_parcelData));
        // The name and the sum go along with the ID, taken from the parcel as it is when the
        // request is made.
        m_btnTake.Clicked.Add(() => Ask(id => Net.cs_parcel_receive_payment_req(id, Name(), StringHelper.GroupSeparator(Earned))));
        m_btnCancel.Clicked.Add(() => Ask(Net.cs_parcel_cancel_req));
        m_btnReturn.Clicked.Add(() => Ask(Net.cs_parcel_withdraw_req));
    }

    private void Ask(Action<ulong> request) => Net.AskAndWait(() => request(m_parcelData.m_lParcelID));

    private string Name() => ItemMake.NameOf(m_parcelData.m_nItemIndex, m_parcelData.m_nItemPower, m_parcelData.m_bySoulEnchant != 0);

    private void SetSlot(CParcelBoxData parcel)
    {
        // Must be set first, because Name, Prefix and the Show methods read the field and not the
        // parameter.
        m_parcelData = parcel;
        m_goInfo.ActiveSelf = !parcel.IsFree;
        m_btnAddParcel.Node.ActiveSelf = m_goEmptyNotice.ActiveSelf = parcel.IsFree;
        CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(m_trSlot, "UI/ItemSlot")!;
        slot.SetSlotEvent(Node.GetAbove<CUIPostWindow>(), CUISlotBase.EventType.Evt_Parcel_Slot);
        // An empty slot shows the player's smallest stack of stamps. FindStamps gives null if
        // there is none.
        slot.SetItem(parcel.IsFree ? CUIPostWindow.FindStamps() : parcel.ToItem());
        if (parcel.IsFree)
        {
            return;
        }
        m_txtItemName.Text = $"{GetValue(Prefix())} {Name()}";
        // If the parcel carries no name, a general word for the other side is shown: the buyer for
        // sent parcels and for records of a sale, otherwise the seller.
        m_txtSender.Text = parcel.m_strPlayerName.Length > 0 ? parcel.m_strPlayerName
            : GetValue(IsSent || (IsRecord && WasSold) ? "Text_Parcel_Buyer" : "Text_Parcel_Seller");
        ShowPrices();
        ShowTime();
        ShowButtons();
    }

    /// <summary>
    /// The order of the cases matters: records and received parcels are settled before the state is
    /// looked at, so the state cases apply to sent parcels. A record of a sale gets the money
    /// prefix whatever its state is.
    /// </summary>
    private string Prefix() => m_parcelData switch
    {
        { m_eParcelListType: PLT_RECORD } => WasSold ? "Text_ParcelTakeMoneyPreFix" : "Text_ParcelTakePreFix",
        { m_eParcelListType: PLT_RECEIVE } => "Text_ParcelTakePreFix",
        { m_eState: PARCEL_STATE_SEND_WAIT } => "Text_ParcelWaitToSendPreFix",
        { m_eState: PARCEL_STATE_SEND_COMPLETE } => "Text_ParcelAskMoneyPreFix",
        { m_eState: PARCEL_STATE_PURCHASE } => "Text_ParcelCompletePreFix",
        _ => "Text_ParcelReturnPreFix",
    };

    private void ShowPrices()
    {
        m_imgRequestCostType.Sprite = m_imgTakeCostType.Sprite = Propert.ItemIcon(EPropertType.DIA);
        m_txtRequestCost.Text = GetValue(IsRecord && !WasSold ? "Text_ParcelGiveCostValue" : "Text_ParcelAskCostValue");
        m_txtRequestCostValue.Text = StringHelper.GroupSeparator(m_parcelData.m_nPayment);
        // Red warns that the player hasn't enough to pay. That only concerns received parcels,
        // since nothing is left to pay for sent ones and records.
        m_txtRequestCostValue.Color = IsSent || IsRecord
            || CNetData.s_Instance.m_PropertyData.PropertyCheck(EPropertType.DIA, m_parcelData.m_nPayment)
            ? Color.White
            : Theme.Current.Color("bad");
        // The earnings are shown for a record of a sale, or for a sent parcel that has been
        // bought. A record of a purchase has none.
        m_goTakeObject.ActiveSelf = IsRecord ? WasSold : IsSent && m_parcelData.m_eState == PARCEL_STATE_PURCHASE;
        m_txtTakeCost.Text = GetValue("Text_ParcelTakeCostValue");
        m_txtTakeCostValue.Text = StringHelper.GroupSeparator(Earned);
    }

    /// <summary>
    /// m_lParcelTime is read in two ways: as a deadline for parcels still under way, and as a point
    /// in time for records and returned parcels. The line is hidden for a sent parcel that has been
    /// bought, where only the payment is left to take.
    /// </summary>
    private void ShowTime()
    {
        m_txtLeftTime.Node.ActiveSelf = IsRecord || !IsSent || m_parcelData.m_eState != PARCEL_STATE_PURCHASE;
        // Undoes the red that ShowLeft may have left when the slot showed another parcel.
        m_txtLeftTime.Color = Color.White;
        TimeSpan left = GameTimer.TimeLeft((long)m_parcelData.m_lParcelTime);
        if (m_parcelData.m_eParcelListType == PLT_RECEIVE)
        {
            ShowLeft(m_txtLeftTime, m_parcelData);
        }
        else if (IsRecord || m_parcelData.m_eState is PARCEL_STATE_RETURN_REFUSE or PARCEL_STATE_RETURN_TIMEOUT)
        {
            m_txtLeftTime.Text = StringHelper.DayAndTime((long)m_parcelData.m_lParcelTime);
        }
        else if (left <= TimeSpan.Zero)
        {
            m_txtLeftTime.Text = GetValue("Text_Refreshing");
        }
        else if (m_parcelData.m_eState == PARCEL_STATE_SEND_COMPLETE)
        {
            m_txtLeftTime.Text = Format("Text_PostTimeLeft", StringHelper.DateFormatForPost(left));
        }
        else
        {
            m_txtLeftTime.Text = Format("Text_PostTimeLeftByCancel", StringHelper.DateFormatForPost(left));
        }
    }

    private void ShowButtons()
    {
        EParcelState state = m_parcelData.m_eState;
        m_btnCheck.Node.ActiveSelf = m_parcelData.m_eParcelListType == PLT_RECEIVE;
        m_btnTake.Node.ActiveSelf = IsSent && state == PARCEL_STATE_PURCHASE;
        m_btnCancel.Node.ActiveSelf = IsSent && state == PARCEL_STATE_SEND_WAIT;
        // The "or" belongs to the pattern, so IsSent is required for both states. Take, cancel and
        // return need different states, so no two of them show together.
        m_btnReturn.Node.ActiveSelf = IsSent && state is PARCEL_STATE_RETURN_REFUSE or PARCEL_STATE_RETURN_TIMEOUT;
        m_txtDemand.Node.ActiveSelf = IsSent && state == PARCEL_STATE_SEND_COMPLETE;
        m_txtCompleteTime.Node.ActiveSelf = IsRecord;
        m_txtCompleteTime.Text = GetValue(WasSold ? "Text_ParcelRecordSellComplete" : "Text_ParcelRecordBuyComplete");
    }
}
