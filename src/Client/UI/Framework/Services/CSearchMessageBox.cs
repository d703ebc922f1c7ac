namespace Tiv;

/// <summary>A box that asks for a text, such as a name to search for. It stays open with the typed text until the server has accepted it.</summary>
internal sealed class CSearchMessageBox : CUIPopup
{
    [Authored] private int m_nMinMsg = 2;
    [Widget] private Label m_TitleText = null!;
    [Widget] private Label m_MesText = null!;
    [Widget] private TextInput m_InputField = null!;
    [Widget] private TextInput m_MultiLineInputField = null!;
    [Widget] private UIButton m_OkButton = null!;
    [Widget] private UIButton m_CancelButton = null!;
    private int m_nMaxMsg;
    private Action<EButtonResult, string>? m_CallBack;
    private EUseType m_eUseType;
    private AnswerWait _wait = null!;
    private int? _refusals;

    /// <summary>A text that may not have reached the server. If the same question is asked again, the field begins with it.</summary>
    private (string? Question, string Text) _unsent;

    public CSearchMessageBox() => m_blCloseDestroy = false;

    public enum EButtonResult
    {
        Close, Ok, Cancel,
    }

    public enum EUseType
    {
        e_None, e_GuildJoin, e_GuildGreetingNotice,

        /// <summary>Forbidden words aren't replaced.</summary>
        e_SkipSlangFilter,
    }

    /// <summary>The present question also accepts an empty text.</summary>
    [Lasts(Life.Program)] public static bool SkipInputTextNullLength { get; set; }

    private TextInput Field => m_MultiLineInputField.Node.ActiveSelf ? m_MultiLineInputField : m_InputField;

    public static void Show(string title, string msg, int maxLength, string placeholder, Action<EButtonResult, string>? callback) =>
        Show(title, msg, maxLength, placeholder, "", multiLine: false, callback);

    /// <summary>Opens the box. A <paramref name="maxLength"/> of 0 means no limit. Buttons without a name have their usual captions.</summary>
    public static void Show(string title, string msg, int maxLength, string placeholder, string initial, bool multiLine,
        Action<EButtonResult, string>? callback, EUseType useType = EUseType.e_None, string okName = "", string cancelName = "")
    {
        CSearchMessageBox box = CUIResources.s_Instance.SearchMessageBox;
        box.m_CallBack = callback;
        box.m_nMaxMsg = maxLength;
        box.m_eUseType = useType;
        box._refusals = null;
        (string question, string verb) = CMessageBox.Split(msg);
        (box.m_TitleText.Text, box.m_MesText.Text) = (title, question);
        box.m_InputField.Node.ActiveSelf = !multiLine;
        box.m_MultiLineInputField.Node.ActiveSelf = multiLine;
        TextInput field = box.Field;
        field.Placeholder!.Text = placeholder;
        field.Limit = maxLength;
        bool again = box._unsent.Question == title;
        field.Value = again ? box._unsent.Text : useType == EUseType.e_GuildJoin ? initial : "";
        box._unsent = default;
        Caption(box.m_OkButton, okName.Length > 0 ? okName : verb, CLocalization.SYS_KEY_TYPE.OkButton);
        Caption(box.m_CancelButton, cancelName, CLocalization.SYS_KEY_TYPE.CancelButton);
        box.Open();
        field.Focus();
        if (!again)
        {
            field.SelectAll();
        }
    }

    /// <summary>Closes the box without reporting an answer.</summary>
    public void CleanUp()
    {
        m_CallBack = null;
        _wait.End();
        Close();
    }

    public override void Close()
    {
        Action<EButtonResult, string>? asked = m_CallBack;
        m_CallBack = null;
        SkipInputTextNullLength = false;
        base.Close();
        asked?.Invoke(EButtonResult.Cancel, "");
    }

    public override bool Escape()
    {
        if (IsVisible)
        {
            OnButton(EButtonResult.Cancel);
            return true;
        }
        return false;
    }

    public override void OnCloseButton() => OnButton(EButtonResult.Close);

    protected override void UIInitial()
    {
        base.UIInitial();
        _wait = new AnswerWait(this, Lose);
        m_OkButton.Clicked.Add(() => OnButton(EButtonResult.Ok));
        m_CancelButton.Clicked.Add(() => OnButton(EButtonResult.Cancel));
        m_InputField.Submitted.Add(_ => m_OkButton.Tap());
        SetVisible(false);
    }

    private static void Caption(UIButton button, string name, CLocalization.SYS_KEY_TYPE usual) =>
        button.Node.GetBelow<Label>()!.Text = name.Length > 0 ? name : CLocalization.GetSysValue(usual);

    private void OnButton(EButtonResult result)
    {
        string text = Field.Value;
        _unsent = default;
        if (result == EButtonResult.Ok
            && ((text.Length < m_nMinMsg && !SkipInputTextNullLength) || (m_nMaxMsg > 0 && text.Length > m_nMaxMsg)))
        {
            CNotice.Refuse(CLocalization.Format("msg_input_over", m_nMinMsg, m_nMaxMsg));
            Field.Focus();
            return;
        }
        if (m_eUseType != EUseType.e_SkipSlangFilter)
        {
            text = CGameTable.ChatFilter.Filter(text);
        }
        if (result == EButtonResult.Ok)
        {
            _refusals = CNotice.Refusals;
            _wait.For(() => m_CallBack?.Invoke(result, text)); // the caller may ask the next question at once
            Settle();
            return;
        }
        Action<EButtonResult, string>? asked = m_CallBack;
        CleanUp();
        asked?.Invoke(result, text);
    }

    protected override void OnFrame() => Settle();

    /// <summary>No answer came. If the text was sent, the box closes: the lists that are loaded again will show whether it arrived.</summary>
    private void Lose()
    {
        (_refusals, _unsent) = (null, (m_TitleText.Text, Field.Value));
        if (_wait.WentOut)
        {
            CleanUp();
        }
        else
        {
            ChattingHelper.TellUnsent(RichText.Quote(Field.Value));
        }
    }

    /// <summary>Once the server has answered, closes the box, or keeps it open if something was refused since the player pressed OK.</summary>
    private void Settle()
    {
        if (_refusals is not { } before || _wait.Waits)
        {
            return;
        }
        _refusals = null;
        if (CNotice.Refusals == before)
        {
            CleanUp();
        }
        else
        {
            Field.Focus();
        }
    }
}
