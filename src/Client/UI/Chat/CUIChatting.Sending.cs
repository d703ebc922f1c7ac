using static Tiv.CLocalization;
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>The input field and sending. A whisper begins with the name of its receiver and a colon.</summary>
internal sealed partial class CUIChatting
{
    private const int FloodSeconds = 5;
    private const int FloodLines = 5;
    private const float Moment = 0.05f;

    [Widget] private TextInput m_InputFieldMsg = null!;
    [Widget] private UIButton m_btnWhisperCancelSenderName = null!;

    /// <summary>Covers the input field while the player has to wait.</summary>
    [Widget] private Node m_objChattingInputDelay = null!;
    [Widget] private Label m_txtChattingInputDelay = null!;
    private long m_lSendTime;
    private int m_nSendCount;

    /// <summary>Text that waits until the player has entered the receiver of a whisper.</summary>
    private string _unaddressed = "";

    /// <summary>Unsent texts in other channels.</summary>
    private readonly Dictionary<EChatType, string> _drafts = [];

    /// <summary>Name of the player who receives whispers; empty if none is chosen yet.</summary>
    public string GetWhisperReceiverName { get; private set; } = "";

    private string ReceiverPrefix =>
        CurrentChatType != CT_WHISPER || GetWhisperReceiverName.Length == 0 ? "" : $"{GetWhisperReceiverName}:";

    /// <summary>Moves the cursor into the input field. This is delayed a little, because the enter key that opened the chat would otherwise send a text at once.</summary>
    public void Write() => CallAfter(Moment, m_InputFieldMsg.Focus);

    /// <summary>Called by other windows to begin a whisper to a player.</summary>
    public void SetOpenWhisperMode(string name)
    {
        SelectChatCategory(CT_WHISPER);
        ChangeChatCategory(CT_WHISPER);
        GetWhisperReceiverName = name;
        ShowReceiver();
        m_InputFieldMsg.Focus();
    }

    public void SetSelectChattingEmoticon(int emoticon)
    {
        ExecuteSendMsg(ChattingHelper.EmoticonText(emoticon));
        ChangeTab(E_ChattingViewType.e_Chatting);
    }

    protected override void OnFrame()
    {
        if (m_InputFieldMsg.Interactable
            && CUIManager.s_Instance is { AnswersKeys: true } windows
            && windows.GetCurrentWindow == this
            && Input.Pressed(Key.Enter))
        {
            Write();
        }
        int seconds = (int)MathF.Ceiling(CTimeContentManager.s_Instance.ChattingSendMsgCoolTime);
        if (m_objChattingInputDelay.ActiveSelf = seconds > 0)
        {
            m_txtChattingInputDelay.Text = Format("Text_Chat_InputDelayTime", seconds);
        }
    }

    private void InitInput()
    {
        m_InputFieldMsg.Submitted.Add(SendMessagePlatformPC);
        m_InputFieldMsg.Changed.Add(_ => WhisperChatModeSaveReceiveUserId());
        m_btnWhisperCancelSenderName.Clicked.Add(() =>
        {
            GetWhisperReceiverName = "";
            m_InputFieldMsg.Value = "";
            ShowReceiver();
            m_InputFieldMsg.Focus();
        });
        m_objChattingInputDelay.ActiveSelf = false;
    }

    private void SendMessagePlatformPC(string typed)
    {
        if (CurrentChatType == CT_WHISPER && GetWhisperReceiverName.Length == 0)
        {
            GetWhisperReceiverName = string.Concat(typed.Trim().Take((int)CNetData.MAX_PLAYER_NAME_SIZE));
            ShowReceiver();
        }
        else if (ExecuteSendMsg(typed[ReceiverPrefix.Length..]))
        {
            m_InputFieldMsg.Value = ReceiverPrefix;
        }
        m_InputFieldMsg.Focus();
    }

    /// <summary>Keeps the receiver's name in front of the text of a whisper.</summary>
    private void WhisperChatModeSaveReceiveUserId()
    {
        string value = m_InputFieldMsg.Value;
        if (CurrentChatType == CT_WHISPER && GetWhisperReceiverName.Length == 0 && value.IndexOf(':') is > 0 and var colon)
        {
            GetWhisperReceiverName = value[..colon].Trim(); // a colon ends the name, just like the enter key
            ShowReceiver();
        }
        else if (CurrentChatType == CT_WHISPER && !value.StartsWith(ReceiverPrefix, StringComparison.Ordinal))
        {
            string name = GetWhisperReceiverName;
            // the player may just have deleted the colon
            int end = value.StartsWith(name, StringComparison.Ordinal) ? name.Length : value.IndexOf(':') + 1;
            m_InputFieldMsg.Value = ReceiverPrefix + value[end..];
        }
    }

    /// <summary>Deletes all unsent texts when the player closes the chat. A lost connection or a journey keeps them.</summary>
    private void ForgetDraft()
    {
        m_InputFieldMsg.Value = _unaddressed = "";
        _drafts.Clear();
    }

    private void ShowReceiver()
    {
        bool whispers = CurrentChatType == CT_WHISPER;
        string prefix = ReceiverPrefix;
        // a pasted text may begin with the receiver's name
        int longestPrefix = whispers && prefix.Length == 0 ? (int)CNetData.MAX_PLAYER_NAME_SIZE + 1 : prefix.Length;
        m_InputFieldMsg.Limit = longestPrefix + CGameTable.GameConfig.ChattingMsgLimit;
        if (prefix.Length > 0 && _unaddressed.Length > 0)
        {
            (string words, _unaddressed) = (_unaddressed, "");
            m_InputFieldMsg.Value = prefix + words;
        }
        else if (!m_InputFieldMsg.Value.StartsWith(prefix, StringComparison.Ordinal))
        {
            m_InputFieldMsg.Value = prefix;
        }
    }

    /// <summary>Sends a text or carries out a command. False if the text has to stay in the field.</summary>
    private bool ExecuteSendMsg(string text)
    {
        if (CTimeContentManager.s_Instance.ChattingSendMsgCoolTime > 0 || StringHelper.OneLine(text).Length == 0)
        {
            return false;
        }
        if (CNetHandler.s_Instance.Disconnected.Value)
        {
            CNotice.Refuse(GetValue("msg_chat_disconnected"));
            return false;
        }
        if (text[0] == '/')
        {
            m_ChatView.UpdateSysChat(text);
            if (ProjectSetting.IsLiveServer() || ProjectSetting.IsReViewServer() || ChatCommands.IsCheatCommand(text))
            {
                return true;
            }
        }
        else if (TellBarred() || TellBlocked() || TellClosed())
        {
            return false;
        }
        else if (CurrentChatType == CT_WHISPER && GetWhisperReceiverName == CNetData.s_Instance.GetMyPlayerName())
        {
            CNotice.Refuse(GetValue("Noti_CantSelfSendMsg"));
            return false;
        }
        else
        {
            CountLine();
        }
        Send(text);
        return true;
    }

    /// <summary>Sends a typed or a prepared line to the chosen channel.</summary>
    public void Send(string text) =>
        CNetHandler.s_Instance.cs_chat_noti((byte)CurrentChatType, (byte)CNetData.s_Instance.GetMyPlayerClass(),
            text, GetWhisperReceiverName);

    /// <summary>True if the player may not write, which they are told: on some maps players are unknown, and only leaders give orders.</summary>
    public bool TellBarred()
    {
        bool barred = !MayWrite;
        if (barred)
        {
            CNotice.Refuse(GetValue("Text_Not_Chat"));
        }
        return barred;
    }

    /// <summary>True if the server has silenced the player for some time, which they are told.</summary>
    public static bool TellBlocked()
    {
        bool blocked = CNetData.s_Instance.GetChatBlockTime();
        if (blocked)
        {
            ChattingHelper.SystemChat(CT_ALLFILTERSKIP, CGameUtility.GetEndAddTimeText(CNetData.s_Instance.m_ChatBlockEndTime));
        }
        return blocked;
    }

    /// <summary>True if the chosen channel has closed, which the player is told.</summary>
    public bool TellClosed()
    {
        bool closed = IsClosed;
        if (closed)
        {
            CNotice.Refuse(GetValue("Text_Chat_Closed"));
        }
        return closed;
    }

    /// <summary>Counts lines. After too many in a short time, the player has to wait.</summary>
    private void CountLine()
    {
        long now = GameTimer.GetNowUnixTime();
        m_lSendTime = m_lSendTime == 0 ? now : m_lSendTime;
        m_nSendCount++;
        bool late = now - m_lSendTime > FloodSeconds;
        if (!late && m_nSendCount >= FloodLines)
        {
            CTimeContentManager.s_Instance.ChattingSendMsgCoolTime = CGameTable.GameConfig.ChattingMsgDelay;
        }
        if (late || m_nSendCount >= FloodLines)
        {
            (m_lSendTime, m_nSendCount) = (now, 0);
        }
    }
}
