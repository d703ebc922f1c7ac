using static Tiv.CLocalization;
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>What the player writes. A whisper begins with the name of whoever hears it, and a colon.</summary>
internal sealed partial class CUIChatting
{
    private const int FloodSeconds = 5;
    private const int FloodLines = 5;
    private const float Moment = 0.05f;

    [Widget] private TextInput m_InputFieldMsg = null!;
    [Widget] private UIButton m_btnWhisperCancelSenderName = null!;

    /// <summary>Lies over the input while the player has to wait.</summary>
    [Widget] private Node m_objChattingInputDelay = null!;
    [Widget] private Label m_txtChattingInputDelay = null!;
    private long m_lSendTime;
    private int m_nSendCount;

    /// <summary>What was written before a whisper had anybody to hear it.</summary>
    private string _unaddressed = "";

    /// <summary>What waits in other channels.</summary>
    private readonly Dictionary<EChatType, string> _drafts = [];

    /// <summary>Who hears whispers; empty for nobody yet.</summary>
    public string GetWhisperReceiverName { get; private set; } = "";

    private string ReceiverPrefix => CurrentChatType != CT_WHISPER || GetWhisperReceiverName.Length == 0 ? "" : $"{GetWhisperReceiverName}:";

    /// <summary>After Enter, which would already send what is written.</summary>
    public void Write() => CallAfter(Moment, m_InputFieldMsg.Focus);

    /// <summary>Others send the player here to whisper to somebody.</summary>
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
        if (m_InputFieldMsg.Interactable && CUIManager.s_Instance is { AnswersKeys: true } windows && windows.GetCurrentWindow == this && Input.Pressed(Key.Enter))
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

    /// <summary>The name stays in front of what is written to it.</summary>
    private void WhisperChatModeSaveReceiveUserId()
    {
        string value = m_InputFieldMsg.Value;
        if (CurrentChatType == CT_WHISPER && GetWhisperReceiverName.Length == 0 && value.IndexOf(':') is > 0 and var colon)
        {
            GetWhisperReceiverName = value[..colon].Trim(); // a colon ends the name as Enter does
            ShowReceiver();
        }
        else if (CurrentChatType == CT_WHISPER && !value.StartsWith(ReceiverPrefix, StringComparison.Ordinal))
        {
            string name = GetWhisperReceiverName;
            int end = value.StartsWith(name, StringComparison.Ordinal) ? name.Length : value.IndexOf(':') + 1; // its colon may be what was deleted
            m_InputFieldMsg.Value = ReceiverPrefix + value[end..];
        }
    }

    /// <summary>Only who closes the chat gives up what they were writing: a lost line or a journey takes nothing away.</summary>
    private void ForgetDraft()
    {
        m_InputFieldMsg.Value = _unaddressed = "";
        _drafts.Clear();
    }

    private void ShowReceiver()
    {
        bool whispers = CurrentChatType == CT_WHISPER;
        string prefix = ReceiverPrefix;
        m_InputFieldMsg.Limit = (whispers && prefix.Length == 0 ? (int)CNetData.MAX_PLAYER_NAME_SIZE + 1 : prefix.Length) + CGameTable.GameConfig.ChattingMsgLimit; // a name may be pasted with what is said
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

    /// <summary>False when the line has to stay where it was written.</summary>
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

    /// <summary>Quick lines and typed ones leave the same way.</summary>
    public void Send(string text) => CNetHandler.s_Instance.cs_chat_noti((byte)CurrentChatType, (byte)CNetData.s_Instance.GetMyPlayerClass(), text, GetWhisperReceiverName);

    /// <summary>Nobody speaks where players stay unknown, and only leaders give orders.</summary>
    public bool TellBarred()
    {
        bool barred = !MayWrite;
        if (barred)
        {
            CNotice.Refuse(GetValue("Text_Not_Chat"));
        }
        return barred;
    }

    /// <summary>The server lets the player say nothing for a while.</summary>
    public static bool TellBlocked()
    {
        bool blocked = CNetData.s_Instance.GetChatBlockTime();
        if (blocked)
        {
            ChattingHelper.SystemChat(CT_ALLFILTERSKIP, CGameUtility.GetEndAddTimeText(CNetData.s_Instance.m_ChatBlockEndTime));
        }
        return blocked;
    }

    /// <summary>Nobody is there who was meant to hear it.</summary>
    public bool TellClosed()
    {
        bool closed = IsClosed;
        if (closed)
        {
            CNotice.Refuse(GetValue("Text_Chat_Closed"));
        }
        return closed;
    }

    /// <summary>Too many lines in a row make the player wait.</summary>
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
