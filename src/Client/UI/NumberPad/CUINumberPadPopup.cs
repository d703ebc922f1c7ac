namespace Tiv;

/// <summary>
/// Asks for a number: as a popup, or inside another window that reads <see cref="Number"/>. The limits are given by the caller
/// and may change while the player types.
/// </summary>
[Window(UI_UID.NumberPadPopup, "UI/NumberPadPopup", Layer.Popup)]
internal sealed class CUINumberPadPopup : CUIPopup
{
    [Authored] private bool m_blPopup = true;

    /// <summary>The buttons from 1 to 9, then 0.</summary>
    [Widget] private List<Button> m_listNumberButton = [];
    [Widget] private Button m_btnLeft = null!;
    [Widget] private Button m_btnRight = null!;
    [Widget] private Button m_btnBack = null!;
    [Widget] private Button m_btnMax = null!;
    [Widget(Optional = true)] private Button? m_btnConfirm = null;
    [Widget] private Label m_txtNumber = null!;
    [Widget(Optional = true)] private Label? m_txtTitle = null;

    private long m_nMinCount;
    private long m_nMaxCount = 999_999_999;
    private Func<long>? callBackMin;
    private Func<long>? callBackMax;
    private Action<long>? callBackChangeValue;
    private Action<long>? callBackConfirm;
    private Action? callBackClose;
    private string m_strMaxNotice = "";
    private string m_strMinNotice = "";
    private bool m_blMinValueSkip;
    private long m_nNumber;

    /// <summary>The number after the last key. The arrow buttons change it.</summary>
    private long m_nPlaceHolder;
    private bool m_blEdit;

    /// <summary>Set when Enter is pressed here, so that its release confirms. If Enter was pressed to close a box above, its release does nothing.</summary>
    private bool _enters;

    public long Number => m_nNumber;

    /// <summary>The node that asked for the number.</summary>
    public Node? Target { get; private set; }

    /// <summary>The window that asked for the number.</summary>
    private CUIWindow? _asking;

    /// <summary>The notices are keys of texts; an empty key shows nothing.</summary>
    public void AttachObject(Node? target, Func<long>? cbMin, Func<long>? cbMax, Action<long>? cbChangeValue, Action<long>? cbConfirm,
        string strMaxNotice, string strMinNotice, bool blMinValueSkip, string strTitleLocalKey)
    {
        AttachTextObject(target, CLocalization.GetValue(strTitleLocalKey), cbMin, cbMax, cbChangeValue, cbConfirm,
            strMaxNotice, strMinNotice, blMinValueSkip);
    }

    public void AttachTextObject(Node? target, string strText, Func<long>? cbMin, Func<long>? cbMax,
        Action<long>? cbChangeValue, Action<long>? cbConfirm,
        string strMaxNotice, string strMinNotice, bool blMinValueSkip)
    {
        if (m_txtTitle != null)
        {
            m_txtTitle.Text = strText;
        }
        Target = target;
        callBackMin = cbMin;
        callBackMax = cbMax;
        callBackChangeValue = cbChangeValue;
        callBackConfirm = cbConfirm;
        _asking = target.Alive()?.GetAbove<CUIWindow>();
        m_nMinCount = cbMin?.Invoke() ?? m_nMinCount;
        m_nMaxCount = cbMax?.Invoke() ?? m_nMaxCount;
        m_strMaxNotice = strMaxNotice;
        m_strMinNotice = strMinNotice;
        m_blMinValueSkip = blMinValueSkip;
    }

    /// <summary>Sets the number to begin with.</summary>
    public void SetHolder(long number)
    {
        (m_nPlaceHolder, m_blEdit) = (number, false);
        SetNumber(number);
    }

    public void SetNumber(long number)
    {
        m_nNumber = number;
        m_txtNumber.Text = StringHelper.GroupSeparator(number);
    }

    public void SetMin() => SetHolder(m_nMinCount = callBackMin?.Invoke() ?? m_nNumber);
    public void SetMax() => SetNumber(callBackMax?.Invoke() ?? m_nNumber);
    public void SetClose(Action close) => callBackClose ??= close;

    public override void Close()
    {
        Action? closed = callBackClose;
        Target = null;
        _asking = null;
        callBackMax = null;
        callBackConfirm = null;
        callBackClose = null;
        closed?.Invoke();
        SetHolder(0);
        base.Close();
    }

    protected override void UIInitial()
    {
        m_nUID = m_blPopup ? m_nUID : UI_UID.None;
        m_blUseEscape = m_blPopup;
        base.UIInitial();
        for (int place = 0; place < m_listNumberButton.Count; place++)
        {
            int digit = (place + 1) % 10;
            m_listNumberButton[place].Clicked.Add(() => OnDigit(digit));
        }
        m_btnLeft.Clicked.Add(() => Change(() => Lower(m_nPlaceHolder - 1, m_blMinValueSkip)));
        m_btnRight.Clicked.Add(() => Change(() => Limit(m_nPlaceHolder + 1, Most)));
        m_btnBack.Clicked.Add(() => Change(() => Lower(m_nPlaceHolder / 10, below: false)));
        m_btnMax.Clicked.Add(() => Change(SetMax));
        m_btnConfirm?.Clicked.Add(OnConfirm);
        SetHolder(m_nNumber);
    }

    protected override void OnFrame()
    {
        if (m_blPopup && _asking is { IsVisible: false })
        {
            Close(); // the window that asked for the number has closed
        }
        else if (!TextInput.HasKeyboard && UIPointers.IsOnTop(m_btnBack.Node, m_btnBack.Node.Get<UIBox>()!.ScreenMiddle))
        {
            HearKeys();
        }
        else
        {
            _enters = false;
        }
    }

    /// <summary>Keys act like the buttons, and do nothing where the buttons are covered.</summary>
    private void HearKeys()
    {
        for (int digit = 0; digit <= 9; digit++)
        {
            if (Input.Pressed(Key.D0 + digit))
            {
                m_listNumberButton[(digit + 9) % 10].Tap();
            }
        }
        if (Input.Pressed(Key.Backspace))
        {
            m_btnBack.Tap();
        }
        _enters |= Input.Pressed(Key.Enter);
        if (_enters && Input.Released(Key.Enter))
        {
            _enters = false;
            Confirm();
        }
    }

    private void Confirm()
    {
        if (m_btnConfirm is { Usable: true } confirm)
        {
            confirm.Tap();
        }
    }

    private long Most => callBackMax?.Invoke() ?? m_nMaxCount;

    private void Change(Action change)
    {
        m_blEdit = false;
        change();
        Settle();
    }

    /// <summary>The first digit starts a new number.</summary>
    private void OnDigit(int digit)
    {
        long before = m_blEdit ? m_nNumber : 0;
        m_blEdit = true;
        Limit(before * 10 + digit, Math.Min(m_nMaxCount, Most));
        Settle();
    }

    private void Settle()
    {
        callBackChangeValue?.Invoke(m_nNumber);
        m_nPlaceHolder = m_nNumber;
    }

    private void Limit(long number, long most)
    {
        if (number > most)
        {
            Tell(m_strMaxNotice);
        }
        SetNumber(Math.Min(number, most));
    }

    private void Lower(long number, bool below)
    {
        if (number < m_nMinCount && !below)
        {
            Tell(m_strMinNotice);
            number = m_nMinCount;
        }
        SetNumber(Math.Max(0, number));
    }

    private void OnConfirm()
    {
        if (!m_blEdit)
        {
            SetNumber(m_nPlaceHolder);
        }
        Limit(m_nNumber, Most); // the limit may be lower by now
        if (callBackMin != null && m_nNumber < callBackMin())
        {
            Tell(m_strMinNotice);
            SetMin();
        }
        callBackConfirm?.Invoke(m_nNumber);
    }

    private static void Tell(string notice)
    {
        if (notice.Length > 0)
        {
            CNotice.Refuse(CLocalization.GetValue(notice));
        }
    }
}
