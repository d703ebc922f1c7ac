/*
 * Shows the guild's chat inside the auction view and sends the player's own lines. InitChat sets
 * the length limit and listens for new chat lines, and OpenChat decides at each opening whether
 * the field takes input. A sent line isn't added on the spot; the list is filled from
 * Data.ChatAdded through AddChat.
 */
namespace Tiv;

/// <summary>The guild's chat, so that members can talk while they bid.</summary>
internal sealed partial class CUIGuildAuctionView
{
    [Widget] private TextInput m_InputFieldMsg = null!;
    [Widget] private CUIListView m_listViewChat = null!;
    [Widget] private ScrollArea m_ChatScroll = null!;

    /// <summary>Sends a line to the chat. The field is emptied first, so that pressing Enter twice doesn't send it twice.</summary>
    public void SendMessagePlatformPC(string text)
    {
        m_InputFieldMsg.Value = "";
        // Blank lines are dropped, others go out untrimmed. HasInstance comes first, so s_Instance
        // is read only if there is a map manager.
        if (text.Trim().Length > 0 && !(CMapManager.HasInstance && CMapManager.s_Instance.IsNotPlayerInfo))
        {
            Net.cs_chat_noti((byte)CUIChatting.EChatType.CT_GUILD, (byte)Data.GetMyPlayerClass(), text);
        }
    }

    public void AddChat(string name, string message)
    {
        const float AtEnd = 0.01f;
        // Must be decided before the new slot changes the list. The player's own line scrolls to
        // the end in any case.
        bool follows = m_ChatScroll.Place.Y <= AtEnd || name == Data.m_MyPlayer.m_strPlayerName; // others are reading older lines
        // Checked before adding, so with a limit of 50 the list settles at 51 lines.
        if (m_listViewChat.ListCount > CGameTable.GameConfig.ChattingMsgUIMax)
        {
            m_listViewChat.ReleaseObjectFirst();
        }
        m_listViewChat.AddObject<CUIGuildAuctionChatSlot>().SetChatInfo(name, message);
        if (follows)
        {
            CallAfter(0, () => m_ChatScroll.Place = Vector2.Zero);
        }
    }

    private void InitChat()
    {
        m_InputFieldMsg.Limit = CGameTable.GameConfig.ChattingMsgLimit;
        m_InputFieldMsg.Submitted.Add(SendMessagePlatformPC);
        this.Hear(Data.ChatAdded, line =>
        {
            // Lines that arrive while the view is hidden are not added to this list.
            if (IsVisible && line.m_eChatType == CUIChatting.EChatType.CT_GUILD)
            {
                AddChat(line.m_Sender, line.m_strFilterMsg);
            }
        });
    }

    private void OpenChat() => m_InputFieldMsg.Interactable = !CMapManager.IsBattleMap;
}

internal sealed class CUIGuildAuctionChatSlot : CUIBase
{
    [Widget] private Label m_txtCharName = null!;
    [Widget] private Label m_txtChatMsg = null!;

    public void SetChatInfo(string name, string message)
    {
        m_txtCharName.Text = name;
        m_txtChatMsg.Text = StringHelper.OneLine(message);
        m_txtChatMsg.Color = CUIChatting.ChattingTypeColor(CUIChatting.EChatType.CT_GUILD);
    }
}
