/*
 * Creates one slot for each macro and passes their lines to the chat window. Init must run before
 * the other methods, since it sets m_chattingUI. Send checks that the player may write and that
 * the current channel takes macros, then sends the line and returns to the chat page.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The page with prepared lines. They are saved with the options.</summary>
internal sealed class CUIChattingMacroView : CUIBase
{
    [Widget] private CUIListView m_listViewMacros = null!;
    private CUIChatting m_chattingUI = null!;

    public void Init(CUIChatting chat)
    {
        m_chattingUI = chat;
        for (int at = 0; at < CGameTable.GameConfig.ChattingMacroMax; at++)
        {
            CUIChattingMacroSlot slot = m_listViewMacros.AddObject<CUIChattingMacroSlot>();
            slot.LoadMacro(at);
            slot.Sent.Add(Send);
        }
    }

    /// <summary>Gives the lines the colour of the channel that the player writes in.</summary>
    public void ChangeChatCategory()
    {
        CUIChatting.EChatType channel = m_chattingUI.CurrentChatType;
        // Whisper and world take no macros, so their lines get the colour of CT_DEFAULT.
        Color colour = CUIChatting.ChattingTypeColor(IsOpenTo(channel) ? channel : CUIChatting.EChatType.CT_DEFAULT);
        foreach (Node row in m_listViewMacros.List)
        {
            row.Get<CUIChattingMacroSlot>()!.ChangeFontColorToChatType(colour);
        }
    }

    private static bool IsOpenTo(CUIChatting.EChatType channel) =>
        channel is not (CUIChatting.EChatType.CT_WHISPER or CUIChatting.EChatType.CT_WORLD);

    private void Send(string text)
    {
        // Both this return and the refusal below leave the macro page open.
        if (m_chattingUI.TellBarred())
        {
            return;
        }
        if (!IsOpenTo(m_chattingUI.CurrentChatType))
        {
            bool whispers = m_chattingUI.CurrentChatType == CUIChatting.EChatType.CT_WHISPER;
            CNotice.Refuse(GetValue(whispers ? "Text_Chat_Macro_Use_Fail_Whisper" : "Text_Chat_Macro_Use_Fail_WorldChatting"));
        }
        else
        {
            if (!CUIChatting.TellBlocked() && !m_chattingUI.TellClosed())
            {
                m_chattingUI.Send(text);
            }
            // Runs even if TellBlocked or TellClosed kept the line from being sent, so the player
            // ends up on the chat page either way.
            m_chattingUI.ChangeTab(CUIChatting.E_ChattingViewType.e_Chatting);
        }
    }
}
