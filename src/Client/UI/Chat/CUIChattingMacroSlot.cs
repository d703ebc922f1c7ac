/*
 * Keeps one macro line in _text and switches between a label with a select button and a text
 * field. LoadMacro fills it from the options or a default; selecting it opens the field, and the
 * end of typing runs Register, which checks, saves and shows the new text. The send button raises
 * Sent with the line, and the owner decides whether it may go out.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>One prepared line, which the player can edit and send.</summary>
internal sealed class CUIChattingMacroSlot : CUIBase
{
    [Widget] private UIButton m_btnMacroSelect = null!;
    [Widget] private UIButton m_btnSend = null!;
    [Widget] private TextInput m_textFieldMacro = null!;
    [Widget] private Label m_textRealMacroMsg = null!;
    private int m_nSlotIdx;
    private string _text = "";
    private Color _colour;

    public Signal<string> Sent { get; } = new();

    /// <summary>Loads a prepared line. The first ones have a text from the start.</summary>
    public void LoadMacro(int index)
    {
        m_nSlotIdx = index;
        // A saved line wins over the default. The index starts at 0 but the text keys at 1, so
        // index 0 reads Text_ChatDefaultMacro1; from ChattingBasicMacroMsgNum on, a slot starts
        // empty.
        Show(COption.GetChatMacro(index) ? COption.GetChatMacroMsg(index)
            : index < CGameTable.GameConfig.ChattingBasicMacroMsgNum ? GetValue($"Text_ChatDefaultMacro{index + 1}")
            : "");
    }

    public void ChangeFontColorToChatType(Color colour)
    {
        // Kept in _colour as well, because ShowColour needs it again when an empty slot gets its
        // first text.
        m_textFieldMacro.Shown!.Color = _colour = colour;
        ShowColour();
    }

    protected override void OnCreate()
    {
        m_textFieldMacro.Limit = CGameTable.GameConfig.ChattingMacroMsgLength;
        m_textFieldMacro.Ended.Add(Register);
        m_btnMacroSelect.Clicked.Add(() =>
        {
            Edit(true);
            // Show writes only to the label, so the field has to be filled here.
            m_textFieldMacro.Value = _text;
            m_textFieldMacro.Focus();
        });
        m_btnSend.Clicked.Add(() =>
        {
            if (_text.Length > 0)
            {
                Sent.Raise(_text);
            }
        });
        Edit(false);
    }

    private void Edit(bool on)
    {
        m_textFieldMacro.Node.ActiveSelf = on;
        m_btnMacroSelect.Node.ActiveSelf = !on;
    }

    private void Register(string typed)
    {
        Edit(false);
        // Empty input matches neither branch and leaves the old line in place, as does text that
        // the filter catches.
        if (typed.Length > 0 && CGameTable.ChatFilter.IsCheck(typed))
        {
            CMessageBox.Show(GetValue("msg_nickname_filter"));
        }
        else if (typed.Length > 0 && typed != _text)
        {
            COption.SetChatMacro(m_nSlotIdx, typed);
            Show(typed);
        }
    }

    private void Show(string text)
    {
        _text = text;
        // Only the label gets the quoted form; _text stays as typed, and that is what Sent passes
        // on.
        m_textRealMacroMsg.Text = text.Length > 0 ? RichText.Quote(text) : GetValue("Text_InputChatGuideMessage");
        m_btnSend.WhyOff = Needs.Words(text.Length > 0);
        ShowColour();
    }

    private void ShowColour() => m_textRealMacroMsg.Color = _text.Length > 0
        ? _colour
        : CUIChatting.ChattingTypeColor(CUIChatting.EChatFontColorType.CT_CREmptyText);
}
