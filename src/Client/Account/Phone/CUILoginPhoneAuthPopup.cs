/*
 * Confirms a player's phone number before play, in two steps held in State. A press on the request
 * button sends the number, and the PhoneCodeSent signal then starts the countdown and opens the
 * code field. The OK button sends number and code together, and PhoneConfirmed closes the window.
 * OnFrame keeps both buttons and the remaining time up to date, while SetState is the one place
 * that moves between the steps and resets the fields.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Some accounts have to confirm their identity with a code sent to their phone before they may play.</summary>
internal sealed class CUILoginPhoneAuthPopup : CUIBase
{
    private const int AUTH_CODE_LENGTH = 6;
    private const float m_fAuthTimeSecond = 300;
    private const float RequestRest = 10;
    private const float ConfirmRest = 2;

    private UIToggle m_tgCheckBoxAgree = null!;
    private CPhonePrefix m_dd010 = null!;
    private TextInput m_inputPhone = null!;
    private TextInput m_inputCode = null!;
    private Label m_txtLeftTime = null!;
    private UIButton m_btnRequestAuth = null!;
    private UIButton m_btnOk = null!;
    private readonly Pause _request = new(RequestRest);
    private readonly Pause _confirm = new(ConfirmRest);
    private double m_fCountStartTime;

    public enum EState { NONE, COUNTDOWN }

    public EState State { get; private set; }

    public void Open()
    {
        CLoading.Reset();
        ACTIVE = true;
        // Without the argument the prefix chosen earlier stays selected; only the fields below are
        // emptied.
        m_dd010.Refresh();
        SetState(EState.NONE);
    }

    public void Close()
    {
        SetState(EState.NONE);
        ACTIVE = false;
    }

    /// <summary>The player gives up the confirmation; this cancels the login, too.</summary>
    public void CancelPhoneAuth()
    {
        CNetHandler.s_Instance.SignOut();
        Close();
    }

    /// <summary>The code has been sent; the countdown to enter it begins.</summary>
    public void ResSuccessAuthGetBtn() => SetState(EState.COUNTDOWN);

    protected override void OnCreate()
    {
        m_btnRequestAuth.Clicked.Add(OnClickRequestAuth);
        m_btnOk.Clicked.Add(OnClickOk);
        m_inputPhone.Changed.Add(_ => StartAnew());
        m_dd010.Changed.Add(StartAnew);
        this.Hear(CNetHandler.s_Instance.PhoneCodeSent, ResSuccessAuthGetBtn);
        this.Hear(CNetHandler.s_Instance.PhoneConfirmed, Close);
    }

    protected override void OnFrame()
    {
        string? consent = Needs.Consent(m_tgCheckBoxAgree.On);
        _request.Show(m_btnRequestAuth, consent);
        // The first unmet need wins: consent, then a running countdown, then some text in the code
        // field.
        _confirm.Show(m_btnOk, consent
            ?? Needs.That(State == EState.COUNTDOWN, "Need_Code")
            ?? Needs.Words(m_inputCode.Value.Length > 0));
        if (State == EState.COUNTDOWN && GameTimer.NextSecond())
        {
            // Counted from the start time rather than summed up per frame: begun at 1000, the
            // clock at 1060 leaves 240 seconds, and at 1300 the time is over.
            ShowLeftTime((float)(m_fAuthTimeSecond - (Clock.RealNow - m_fCountStartTime)));
        }
    }

    /// <summary>The player changed the number, so a new code is needed.</summary>
    private void StartAnew()
    {
        // Setting NONE empties the phone field. Should that raise Changed again, this check ends
        // the chain, as State has been changed first.
        if (State == EState.COUNTDOWN)
        {
            SetState(EState.NONE);
        }
    }

    private void SetState(EState state)
    {
        State = state;
        bool counts = state == EState.COUNTDOWN;
        m_fCountStartTime = counts ? Clock.RealNow : 0;
        m_txtLeftTime.Text = "";
        m_txtLeftTime.Node.ActiveSelf = m_inputCode.Interactable = counts;
        // The countdown keeps number and consent, because OnClickOk reads the number again and
        // OnFrame still asks for consent.
        if (!counts)
        {
            m_inputPhone.Value = m_inputCode.Value = "";
            m_tgCheckBoxAgree.On = false;
        }
    }

    private void ShowLeftTime(float seconds)
    {
        if (seconds > 0)
        {
            m_txtLeftTime.Text = StringHelper.BuffTimeFormat(seconds);
            return;
        }
        // Leaving COUNTDOWN stops OnFrame from coming here, so the notice appears once and not
        // every second.
        SetState(EState.NONE);
        CNotice.Refuse(CLocalization.GetValue("Msg_Login_Phone_Auth_Over_Auth_Time"));
    }

    private void OnClickRequestAuth()
    {
        if (ReadNumber() is { } number)
        {
            CNetHandler.s_Instance.cs_user_player_auth_req(number);
            // A refused number starts no pause, so the player can correct it and press again at
            // once.
            _request.Begin();
        }
    }

    private void OnClickOk()
    {
        if (ReadNumber() is not { } number)
        {
            return;
        }
        string code = m_inputCode.Value;
        // The parsed number is dropped and the text itself is sent, so that a code such as 012345
        // keeps its leading zero.
        if (code.Length < AUTH_CODE_LENGTH || !int.TryParse(code, CultureInfo.InvariantCulture, out _))
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_INVALID_MOBILE_AUTH_KEY"));
            return;
        }
        CNetHandler.s_Instance.cs_user_player_auth_confirm_req(number, code);
        _confirm.Begin();
    }

    /// <summary>
    /// Joins prefix and number as digits, without the number's first zero: 886 and 0912345678 give
    /// 886912345678. On null the player has already been told, so callers just return.
    /// </summary>
    private string? ReadNumber()
    {
        if (PreemptCharHelper.IsAllowPhone(m_dd010.Caption, m_inputPhone.Value, out string number))
        {
            return number;
        }
        CNotice.Refuse(CLocalization.GetValue("Msg_Login_Phone_Auth_Wrong_Tel_Num"));
        return null;
    }
}
