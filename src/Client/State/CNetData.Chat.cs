namespace Tiv;

/// <summary>Chat messages, with a list for each tab of the chat window, oldest first.</summary>
internal sealed partial class CNetData
{
    /// <summary>The game's own messages since a player last wrote something.</summary>
    private readonly Dictionary<string, CChatMessage> _told = [];

    private List<CChatMessage>[] Chats =>
        [m_Chat_Whisper, m_Chat_Party, m_Chat_Guild, m_Chat_World, m_Chat_Default, m_Chat_Combat, m_Chat_Union, m_Chat_MapType];

    /// <summary>All messages that pass the filters, from every channel.</summary>
    public List<CChatMessage> m_Chat_World { get; } = [];
    public List<CChatMessage> m_Chat_Default { get; } = [];
    public List<CChatMessage> m_Chat_Party { get; } = [];
    public List<CChatMessage> m_Chat_Guild { get; } = [];
    public List<CChatMessage> m_Chat_Union { get; } = [];
    public List<CChatMessage> m_Chat_MapType { get; } = [];
    public List<CChatMessage> m_Chat_Whisper { get; } = [];
    public List<CChatMessage> m_Chat_Combat { get; } = [];

    /// <summary>Raised with each new message.</summary>
    public Signal<CChatMessage> ChatAdded { get; } = new();

    /// <summary>The player can't chat before this time.</summary>
    public DateTime m_ChatBlockEndTime { get; set; } = GameTimer.UNIX_TIME;

    public List<CEmoticonInfo> m_listChatEmoticon { get; } = [];
    public int m_nReportableCnt { get; set; }
    public long m_nReportCoolTime { get; set; }
    public List<stReportPlayer> m_listReportPlayer { get; } = [];
    public ulong m_lTargetPlayerID { get; set; }
    public string? m_strTargetPlayerName { get; set; }

    public void AddChatMessage(byte type, string category, byte playerClass, int talker, string name, string text,
        short guildMark, long time, bool filterSkip, string original, byte guildPosition, int profileImage, int profileFrame)
    {
        var chatType = (CUIChatting.EChatType)type;
        CChatMessage message = new()
        {
            m_eChatType = chatType,
            m_strChatCategory = category,
            m_ePlayerClass = (EPlayerClass)playerClass,
            m_nTalkerUID = (uint)talker,
            m_Sender = name,
            m_strFilterMsg = text,
            m_strOriginalMsg = original,
            m_sGuildMarkIdx = guildMark,
            m_lMsgSendTime = time,
            m_blChattingFilterSkip = filterSkip,
            m_byGuildPosition = guildPosition,
            m_nProfileImageIndex = profileImage,
            m_nProfileFrameIndex = profileFrame,
        };
        int limit = CGameTable.GameConfig.ChattingMsgUIMax;
        if (name.Length > 0 || _told.Count > limit) // the oldest have left the chat
        {
            _told.Clear();
        }
        else
        {
            TellOnce(message);
        }
        bool system = ChattingHelper.IsSystemFilter(chatType);
        if (chatType == CUIChatting.EChatType.CT_ALLFILTERSKIP)
        {
            foreach (List<CChatMessage> chat in Chats)
            {
                if (!ReferenceEquals(chat, m_Chat_World))
                {
                    Append(chat, message, limit);
                }
            }
        }
        else if (ChannelOf(chatType) is { } channel)
        {
            Append(channel, message, limit);
        }
        else if (system)
        {
            Append(m_Chat_Default, message, limit);
        }
        if (ChattingHelper.IsChattingFilter(chatType, filterSkip)
            ? chatType != CUIChatting.EChatType.CT_COMBAT
            : system && COption.ChatFilterDefault)
        {
            Append(m_Chat_World, message, CGameTable.GameConfig.All_ChattingMsgUIMax);
        }
        ChatAdded.Raise(message);
    }

    public IReadOnlyList<CChatMessage> ChatOf(CUIChatting.EChatType channel) => Chats[(int)channel];

    public void ResetChatList()
    {
        foreach (List<CChatMessage> chat in Chats)
        {
            chat.Clear();
        }
        _told.Clear();
    }

    /// <summary>Forgets the measured heights of all messages, as the font size has changed.</summary>
    public void ResetFontSize()
    {
        foreach (CChatMessage message in Chats.SelectMany(chat => chat))
        {
            (message.m_fSlotSize, message.m_nlNew) = (0, false);
        }
    }

    public bool CheckBanUser(string name) => m_ChatBanList.DicBanUserName.ContainsKey(name);

    /// <summary>True if the player can't chat at present.</summary>
    public bool GetChatBlockTime() => GameTimer.GetServerTimeToDateTime() <= m_ChatBlockEndTime;

    /// <summary>
    /// Combines repeated messages of the game, such as the same find: the message moves down and counts up. Otherwise they would
    /// push the players' own messages out.
    /// </summary>
    private void TellOnce(CChatMessage message)
    {
        if (_told.TryGetValue(message.m_strFilterMsg, out CChatMessage? earlier))
        {
            (message.Times, earlier.IsToldAgain) = (earlier.Times + 1, true);
            Array.ForEach(Chats, chat => chat.Remove(earlier));
        }
        _told[message.m_strFilterMsg] = message;
    }

    private List<CChatMessage>? ChannelOf(CUIChatting.EChatType type) => type switch
    {
        CUIChatting.EChatType.CT_WHISPER => m_Chat_Whisper,
        CUIChatting.EChatType.CT_PARTY => m_Chat_Party,
        CUIChatting.EChatType.CT_GUILD => m_Chat_Guild,
        CUIChatting.EChatType.CT_COMBAT => m_Chat_Combat,
        CUIChatting.EChatType.CT_UNIONCHAT => m_Chat_Union,
        CUIChatting.EChatType.CT_MAPTYPE => m_Chat_MapType,
        CUIChatting.EChatType.CT_DEFAULT => m_Chat_Default,
        _ => null,
    };

    private static void Append(List<CChatMessage> chat, CChatMessage message, int limit)
    {
        if (chat.Count > limit)
        {
            chat.RemoveAt(0);
        }
        chat.Add(message);
    }

    /// <summary>A player who has been reported.</summary>
    public sealed class stReportPlayer
    {
        public ulong m_uID;
        public string m_strName = "";
        public EPlayerClass m_ePlayerClass;
        public string m_strGuildName = "";
    }

    /// <summary>A chat message.</summary>
    public sealed class CChatMessage : CBaseScrollItem
    {
        public CUIChatting.EChatType m_eChatType;
        public string m_strChatCategory = "";
        public EPlayerClass m_ePlayerClass;
        public uint m_nTalkerUID;
        public string m_Sender = "";
        public string m_strOriginalMsg = "";

        /// <summary>The text after the word filter, as it is shown.</summary>
        public string m_strFilterMsg = "";
        public short m_sGuildMarkIdx = -1;
        public long m_lMsgSendTime;
        public bool m_blChattingFilterSkip;
        public byte m_byGuildPosition;
        public int m_nProfileImageIndex;
        public int m_nProfileFrameIndex;

        /// <summary>The measured height; 0 until measured.</summary>
        public float m_fSlotSize;
        public bool m_nlNew;
        public bool m_blSelect;

        /// <summary>How often this has happened since a player last wrote something.</summary>
        public int Times = 1;

        /// <summary>True if a later message has replaced this one and counts it.</summary>
        public bool IsToldAgain;

        public string Counted(int times) => times == 1 ? m_strFilterMsg : CLocalization.Format("CT_Times", m_strFilterMsg, times);
    }
}
