/*
 * Confirms a player's phone number with two server requests, one that sends a code and one that
 * checks it. OnClickRequestAuth sends the number, and the PhoneCodeSent event then moves _state to
 * COUNTDOWN, which opens the code field until the time runs out or the number is edited. OnClickOk
 * sends number and code, and PhoneConfirmed closes the popup. State changes go through SetState,
 * which resets the fields along with them, while OnFrame derives the buttons and the remaining
 * time from the state.
 */
namespace Tiv;

/// <summary>Some accounts have to name a phone and repeat the code that is sent to it before they may play.</summary>
internal sealed class CUILoginPhoneAuthPopup : CUIBase
{
    private const int AUTH_CODE_LENGTH = 6;
    private const float m_fAuthTimeSecond = 300;
    private const float CoolTime = 3;

    [Widget] private UIToggle m_tgCheckBoxAgree = null!;
    [Widget] private UIButton m_dd010 = null!;
    [Widget] private TextInput m_inputPhone = null!;
    [Widget] private TextInput m_inputCode = null!;
    [Widget] private Label m_txtLeftTime = null!;
    [Widget] private UIButton m_btnRequestAuth = null!;
    [Widget] private UIButton m_btnOk = null!;
    [Widget] private UIButton m_btnCancel = null!;
    private string[] _prefixes = [];
    private int _prefix;
    /// <summary>
    /// Time of the last request of either kind. Negative infinity makes Rested true before the
    /// first one.
    /// </summary>
    private double _sentAt = double.NegativeInfinity;
    private double _codeEnds;
    private EState _state;

    private enum EState
    {
        NONE,

        /// <summary>A code is on its way and holds for five minutes.</summary>
        COUNTDOWN,
    }

    /// <summary>
    /// Both buttons share this pause: a request at 100 keeps them off until the clock has passed
    /// 103.
    /// </summary>
    private bool Rested => Clock.RealNow - _sentAt > CoolTime;

    public void Open()
    {
        ACTIVE = true;
        SetState(EState.NONE);
    }

    public void Close()
    {
        SetState(EState.NONE);
        ACTIVE = false;
    }

    /// <summary>
    /// Unlike Close, which PhoneConfirmed calls directly, this also logs out a player who is
    /// already signed in.
    /// </summary>
    public void CancelPhoneAuth()
    {
        if (CNetHandler.s_Instance.IsLogin)
        {
            CNetHandler.s_Instance.cs_user_logout_req();
        }
        Close();
    }

    protected override void OnCreate()
    {
        _prefixes = PreemptCharHelper.GetFirstNumberOptions();
        m_dd010.Clicked.Add(() => ChoosePrefix((_prefix + 1) % _prefixes.Length));
        m_inputPhone.Changed.Add(_ => OtherNumber());
        m_btnRequestAuth.Clicked.Add(OnClickRequestAuth);
        m_btnOk.Clicked.Add(OnClickOk);
        m_btnCancel.Clicked.Add(CancelPhoneAuth);
        CNetHandler.s_Instance.PhoneCodeSent.Add(ResSuccessAuthGetBtn);
        CNetHandler.s_Instance.PhoneConfirmed.Add(Close);
        // Comes after _prefixes is filled, and needs at least one entry in it.
        ChoosePrefix(0);
    }

    protected override void OnDestroyed()
    {
        CNetHandler.s_Instance.PhoneCodeSent.Remove(ResSuccessAuthGetBtn);
        CNetHandler.s_Instance.PhoneConfirmed.Remove(Close);
        base.OnDestroyed();
    }

    protected override void OnFrame()
    {
        SetActive(m_btnRequestAuth, Rested && m_tgCheckBoxAgree.On);
        SetActive(m_btnOk, Rested && m_tgCheckBoxAgree.On && _state == EState.COUNTDOWN && m_inputCode.Value.Length > 0);
        if (_state != EState.COUNTDOWN || !GameTimer.NextSecond())
        {
            return;
        }
        float left = (float)(_codeEnds - Clock.RealNow);
        m_txtLeftTime.Text = StringHelper.BuffTimeFormat(Math.Max(0, left));
        if (left <= 0)
        {
            SetState(EState.NONE);
            CNotice.Show(CLocalization.GetValue("Msg_Login_Phone_Auth_Over_Auth_Time"));
        }
    }

    private static void SetActive(UIButton button, bool active)
    {
        // OnFrame asks in each frame, so the button is touched only when its state has to change.
        if (button.Interactable != active)
        {
            CGameUtility.SetButtonActive(button, active);
        }
    }

    private void ChoosePrefix(int which)
    {
        _prefix = which;
        m_dd010.Node.GetBelow<Label>(inactiveToo: true)!.Text = PreemptCharHelper.GetOnlyNumber(_prefixes[which]);
        OtherNumber();
    }

    /// <summary>The code went to another phone.</summary>
    private void OtherNumber()
    {
        if (_state == EState.COUNTDOWN)
        {
            SetState(EState.NONE);
        }
    }

    private void ResSuccessAuthGetBtn() => SetState(EState.COUNTDOWN);

    private void SetState(EState state)
    {
        // Set before the fields are emptied: if clearing m_inputPhone raises Changed, OtherNumber
        // already sees NONE and does not come back here.
        _state = state;
        // The five minutes run from the server's answer, not from the click. In NONE the value is
        // unused, because OnFrame returns before reading it.
        _codeEnds = Clock.RealNow + m_fAuthTimeSecond;
        m_txtLeftTime.Text = "";
        m_inputCode.Interactable = state == EState.COUNTDOWN;
        m_inputCode.Value = "";
        if (state == EState.NONE)
        {
            m_inputPhone.Value = "";
            m_tgCheckBoxAgree.On = false;
        }
    }

    private bool IsAllowed(out string phone)
    {
        bool allowed = PreemptCharHelper.IsAllowPhone(_prefixes[_prefix], m_inputPhone.Value, out phone);
        if (!allowed)
        {
            CNotice.Show(CLocalization.GetValue("Msg_Login_Phone_Auth_Wrong_Tel_Num"));
        }
        return allowed;
    }

    private void OnClickRequestAuth()
    {
        if (IsAllowed(out string phone))
        {
            _sentAt = Clock.RealNow;
            CNetHandler.s_Instance.cs_user_player_auth_req(phone);
        }
    }

    private void OnClickOk()
    {
        if (!IsAllowed(out string phone))
        {
            return;
        }
        // Five digits or "12a456" are refused here without a request, so _sentAt stays as it was
        // and the player can correct the code at once.
        if (m_inputCode.Value.Length < AUTH_CODE_LENGTH || !m_inputCode.Value.All(char.IsAsciiDigit))
        {
            CNotice.Show(CLocalization.GetValue(nameof(Protocol.ErrorCode.ERR_INVALID_MOBILE_AUTH_KEY)));
            return;
        }
        _sentAt = Clock.RealNow;
        CNetHandler.s_Instance.cs_user_player_auth_confirm_req(phone, m_inputCode.Value);
    }
}
