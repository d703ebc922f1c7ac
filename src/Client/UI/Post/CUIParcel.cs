/*
 * Shows one of three parcel lists kept in CNetData, chosen by the tabs, and leads to the windows
 * for taking and sending parcels. The first time the view is visible, Load requests the lists, and
 * _loaded then spares later openings the request. Requests from other windows to send something
 * run as a routine that waits for _loaded. OnDraw reads the lists anew, so handlers change only
 * the state and not the labels.
 */
using System.Collections;
using static Tiv.CLocalization;
using static Tiv.CNetData;
using static Tiv.CNetData.EParcelListType;

namespace Tiv;

/// <summary>Parcels received, parcels sent, and the record of earlier ones.</summary>
internal sealed class CUIParcel : CUIGroupView
{
    private const int MaxParcelCount = 100;
    private const float RecordPause = 0.5f;

    [Widget] private CUIParcelTakePopup m_takePopup = null!;
    [Widget] private CUIParcelSendWindow m_sendWindow = null!;
    [Widget] private UIToggle m_tglTake = null!;
    [Widget] private UIToggle m_tglSend = null!;
    [Widget] private UIToggle m_tglRecord = null!;
    [Widget] private CUIScrollViewBaseUlong m_scrollView = null!;
    [Widget] private Label m_txtParcelGetCountText = null!;
    [Widget] private Label m_txtParcelGetCountValue = null!;
    [Widget] private Label m_txtParcelSendCountText = null!;
    [Widget] private Label m_txtParcelSendCountValue = null!;
    [Widget] private Label m_txtParcelNotice = null!;
    [Widget] private Label m_txtNoParcel = null!;
    private readonly AnswerWait _wait;
    private EParcelListType m_eParcelType;
    private readonly Pause _asksRecord = new(RecordPause);
    /// <summary>
    /// Becomes true when Load has ended, and false again after a lost line. Send must not look at
    /// the lists before that.
    /// </summary>
    private bool _loaded;

    /// <summary>Uses the number of the mail window, so that the bag shows the same items.</summary>
    public CUIParcel() => (m_nUID, _wait) = (UI_UID.Post, new AnswerWait(this));

    public CUIParcelTakePopup TakePopup => m_takePopup;
    public CUIParcelSendWindow SendWindow => m_sendWindow;

    private static CNetData Data => CNetData.s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>
    /// Looked up at each use, so the scroll list and the counts follow the chosen tab without a
    /// copy that could grow old.
    /// </summary>
    private List<CParcelBoxData> Parcels => m_eParcelType switch
    {
        PLT_RECEIVE => Data.m_listParcelGet,
        PLT_SEND => Data.m_listParcelSend,
        _ => Data.m_listParcelRecord,
    };

    /// <summary>Called by other windows to send a parcel to this player.</summary>
    public void OpenSendWindow(uint uid, string name) => StartRoutine(Send(() => m_sendWindow.SetRecipient(uid, name)));

    /// <summary>Called by other windows to send this item.</summary>
    public void OpenSendWindowWithItem(ulong itemUid) => StartRoutine(Send(() => m_sendWindow.SetItem(Data.GetInvenItemFromUID(itemUid))));

    public override bool Escape()
    {
        // The innermost thing closes first: the take popup, then whatever the send window handles
        // itself, and the view last.
        if (m_takePopup.ACTIVE)
        {
            m_takePopup.ACTIVE = false;
            return true;
        }
        return m_sendWindow.IsEscape() || base.Escape();
    }

    /// <summary>Called when the player touches an item in the bag.</summary>
    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_type == CUISlotBase.EventType.EvT_Inventory && !_blLong)
        {
            m_sendWindow.SetItem(_slot.ItemData);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // An index past the end gives null instead of an exception, as a list can become shorter
        // after its size was set.
        m_scrollView.OnGetItem = at => Parcels.ElementAtOrDefault(at);
        (UIToggle, EParcelListType)[] tabs = [(m_tglTake, PLT_RECEIVE), (m_tglSend, PLT_SEND), (m_tglRecord, PLT_RECORD)];
        foreach ((UIToggle tab, EParcelListType list) in tabs)
        {
            tab.Changed.Add(on =>
            {
                // Changed is also raised for the tab that goes off, which must not choose its
                // list.
                if (on)
                {
                    SetListType(list);
                }
            });
        }
        this.Hear(Net.NewsMissed, _ => LoadAnew());
        this.Hear(Net.ParcelPurchased, CloseTakePopup);
        this.Hear(Net.ParcelRefused, CloseTakePopup);
    }

    protected override void OnVisible(bool visible)
    {
        StopRoutines(); // ends requests to send something that still wait for the lists
        // StopRoutines can cut Load off before its own End, so the wait is ended here too. _loaded
        // is then still false, and the next showing requests the lists again.
        _wait.End();
        m_takePopup.ACTIVE = false;
        m_sendWindow.SetActive(false);
        if (!visible)
        {
            return;
        }
        // Without parcels the player is sent to the mail tab, and nothing is requested.
        if (!CUIPostWindow.HasParcels())
        {
            CUIManager.s_Instance.OpenGroupWindow(UI_UID.Post, (int)CUIPostWindow.ETab.Post);
            return;
        }
        m_tglTake.On = true;
        // Called directly as well, because the toggle may already be on and then has no change to
        // report.
        SetListType(PLT_RECEIVE);
        if (!_loaded)
        {
            StartRoutine(Load());
        }
    }

    /// <summary>
    /// The lists live in CNetData and outlast this view, so they are emptied here and marked as not
    /// set.
    /// </summary>
    protected override void OnDestroyed()
    {
        _wait.End();
        Data.IsParcelListSet = false;
        Data.m_listParcelGet.Clear();
        Data.m_listParcelSend.Clear();
        Data.m_listParcelRecord.Clear();
        base.OnDestroyed();
    }

    /// <summary>Requests the lists again after a lost line, as the player may look for a parcel that was just sent.</summary>
    private void LoadAnew()
    {
        _loaded = false;
        if (IsVisible)
        {
            StartRoutine(Load());
        }
    }

    private IEnumerator Load()
    {
        _wait.Begin();
        yield return Net.EReqParcelListAll();
        _wait.End();
        _loaded = true;
        Data.ParcelAlartCount = 0; // the lists themselves show the new parcels
    }

    /// <summary>
    /// Waits for the lists, checks that a place is free, opens the send window and then lets the
    /// caller fill in the recipient or the item. The check must follow the wait, as an unfilled
    /// list has no free place and the player would be refused wrongly. Hiding the view ends the
    /// wait.
    /// </summary>
    private IEnumerator Send(Action choose)
    {
        while (!_loaded)
        {
            yield return null;
        }
        if (!Data.m_listParcelSend.Exists(static parcel => parcel.IsFree))
        {
            CNotice.Refuse(GetValue("ERR_PARCEL_SEND_SLOT_FULL"));
            yield break;
        }
        m_tglSend.On = true;
        m_sendWindow.SetActive(true);
        if (m_sendWindow.ACTIVE) // it stays closed if the player can't send parcels, and has said why
        {
            choose();
        }
    }

    /// <summary>
    /// The record is requested when its tab is chosen, but not again while the pause of half a
    /// second runs, so quick changes between tabs don't repeat the request. The other two lists
    /// come from Load.
    /// </summary>
    private void SetListType(EParcelListType list)
    {
        m_eParcelType = list;
        if (list == PLT_RECORD && !_asksRecord.Runs)
        {
            _asksRecord.Begin();
            StartRoutine(Net.EReqParcelList(PLT_RECORD));
        }
        m_scrollView.Place = Vector2.UnitY;
    }

    protected override void OnDraw()
    {
        m_scrollView.SetListItems(Parcels.Count);
        // The list of sent parcels also holds free places, so the text for an empty list isn't
        // used there.
        m_txtNoParcel.Node.ActiveSelf = m_eParcelType != PLT_SEND && Parcels.Count == 0;
        m_txtNoParcel.Text = GetValue(m_eParcelType == PLT_RECEIVE ? "Text_ParcelTapTake_Guide" : "Text_ParcelTapRecord_Guide");
        m_txtParcelNotice.Node.ActiveSelf = !m_sendWindow.ACTIVE; // it would be partly visible below the window
        // The selling period is in seconds and is shown in days: 259200 seconds become 3.
        m_txtParcelNotice.Text = m_eParcelType switch
        {
            PLT_RECEIVE => GetValue("msg_parcel_take_tip"),
            PLT_SEND => Format("msg_parcel_send_tip", CGameTable.ParcelData.SellPeriod / GameTimer.TIME_ONE_DAY_SECOND),
            _ => GetValue("msg_parcel_record_tip"),
        };
        // The received tab shows how full the list is, such as 12/100. The record tab counts the
        // parcels taken, and the call below those sent. Null hides both labels.
        Count(m_txtParcelGetCountText, m_txtParcelGetCountValue, m_eParcelType switch
        {
            PLT_RECEIVE => ("Text_ParcelTakeCount", $"{Parcels.Count}/{MaxParcelCount}"),
            PLT_RECORD => ("Text_ParcelRecordTake", $"{Traded(EParcelTradeType.PTT_RECEIVE)}"),
            _ => null,
        });
        Count(m_txtParcelSendCountText, m_txtParcelSendCountValue,
            m_eParcelType == PLT_RECORD ? ("Text_ParcelRecordSend", $"{Traded(EParcelTradeType.PTT_SEND)}") : null);
    }

    private static int Traded(EParcelTradeType type) => Data.m_listParcelRecord.Count(parcel => parcel.m_eTradeType == type);

    private static void Count(Label label, Label value, (string Key, string Count)? shown)
    {
        label.Node.ActiveSelf = value.Node.ActiveSelf = shown != null;
        (label.Text, value.Text) = (GetValue(shown?.Key ?? ""), shown?.Count ?? "");
    }

    /// <summary>
    /// Serves purchase and refusal alike, so the result isn't read.
    /// </summary>
    private void CloseTakePopup(Protocol.ErrorCode result) => m_takePopup.ACTIVE = false;
}
