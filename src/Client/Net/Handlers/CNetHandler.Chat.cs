/*
 * Sends chat messages and sorts incoming ones into the chat log, speech bubbles and system lines.
 * What the player writes is remembered in _said until the server returns it, so that text lost
 * with the connection or refused as a whisper can be given back. This relies on the server
 * handling messages in order: once one is settled, it is removed together with all earlier ones.
 * Incoming messages pass the checks for channel, blocked senders and war maps before they are
 * filtered and stored.
 */
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>Chat messages.</summary>
internal sealed partial class CNetHandler
{
    private const uint NoticeWidth = 2048;
    /// <summary>
    /// Used for sending and for reading chat texts, so both directions change together.
    /// </summary>
    private const uint ChatWidth = 50;

    /// <summary>Fixed lines that are shown even if the player has blocked the sender.</summary>
    private static readonly string[] s_unblocked =
    [
        "Text_PlayAGameOfManners", "Text_DontHitTheMonsterYoureAttacking",
        "Text_DontPickUpOtherPeoplesItems", "Text_YouKilledHimIKilledHim",
    ];

    /// <summary>The player's own messages that the server hasn't returned yet; it sends each message to its author, too.</summary>
    private readonly List<(string Text, string To, long Said)> _said = [];

    /// <param name="strWhisperUserID">The receiver of a whisper; empty for other messages.</param>
    public void cs_chat_noti(byte byChatType, byte byClass, string strChat, string strWhisperUserID = "")
    {
        // Built field by field because the receiver's name is part of the message for whispers
        // only. The order of the Add calls is the order on the wire.
        CNetMsg msg = FreeSendMsg(Protocol.CS_CHAT_NOTI);
        msg.Add(byChatType);
        if (byChatType == (byte)CT_WHISPER)
        {
            msg.Add(strWhisperUserID, CNetData.MAX_PLAYER_NAME_SIZE);
        }
        msg.Add(strChat, ChatWidth);
        Send(msg);
        if (!strChat.StartsWith('/'))
        {
            // Kept in quoted form, since sc_chat_noti compares it with the text as it arrives.
            // Lines that start with a slash aren't tracked and so are never given back.
            _said.Add((RichText.Quote(strChat), strWhisperUserID, GameTimer.Device.GetTimestamp()));
        }
        // Without a connection no answer will come, so this message and any recent ones before it
        // are reported at once.
        if (!IsConnected)
        {
            TellLostWords();
        }
    }

    /// <summary>Tells the player which messages were probably lost with the connection. Older ones had arrived or were refused.</summary>
    private void TellLostWords()
    {
        foreach ((string text, _, long said) in _said)
        {
            // Should the quiet time be 10 seconds and the reply time 5, messages up to 20 seconds
            // old would be reported.
            if (GameTimer.Device.GetElapsedTime(said) <= s_quietTime + 2 * s_replyTime)
            {
                TellUnsent(text);
            }
        }
        // Older messages go as well, so that none is reported at the next loss.
        _said.Clear();
    }

    /// <summary>
    /// An emoticon is reported by its name, other text as it was written.
    /// </summary>
    private static void TellUnsent(string text) => ChattingHelper.TellUnsent(ChattingHelper.EmoticonOf(text)?.m_strName ?? text);

    /// <summary>Sends a request with a text and blocks all buttons until the answer. If it couldn't be sent, the player gets the text back.</summary>
    public void AskWithWords(Action ask, string words, Action? unsent = null)
    {
        OpenRequest? sent = Watch(ask);
        sent?.Cover();
        // A missing request alone isn't enough: the text is returned only if the connection is
        // dropped as well.
        if (sent == null && IsDropped)
        {
            ChattingHelper.TellUnsent(RichText.Quote(words));
            unsent?.Invoke();
        }
    }

    public void cs_chat_report_req(int _nTargetID, string _strTargetName,
        short _shChatType, string _strReportMsg, long _lReportTime, short _shReportType) =>
        Send(CS_CHAT_REPORT_REQ(_nTargetID, _strTargetName, _shChatType, _strReportMsg, _lReportTime, _shReportType));

    [Answer(Protocol.SC_CHAT_NOTI)]
    private void sc_chat_noti(byte type, byte playerClass, int talker, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name,
        [Sent(ChatWidth)] string original, long time, short mark, int position, int image, int frame)
    {
        bool mine = (uint)talker == NetData.MyPlayerID; // a whisper returns with the name of its receiver
        if (mine)
        {
            // Earlier lines go too, as they were handled before this one: a match at index 2
            // removes three lines. Without a match FindIndex gives -1, so the count is 0 and
            // nothing is removed. This comes before the checks below, so that a message that isn't
            // shown is settled as well.
            _said.RemoveRange(0, _said.FindIndex(line => line.Text == original) + 1); // the server handles messages in order
        }
        var kind = (CUIChatting.EChatType)type;
        // Combat lines skip the block list whatever they say, whispers only if their text equals
        // one of the fixed lines in the current language.
        bool skip = kind == CT_COMBAT || kind == CT_WHISPER && s_unblocked.Any(key => CLocalization.GetValue(key) == original);
        // Drops types outside the range from CT_WHISPER to CT_MAPTYPE, messages from blocked
        // senders, and those IsHeardHere rejects. The block list isn't applied to the player's own
        // messages, because a returned whisper carries the receiver's name.
        if (kind is < CT_WHISPER or > CT_MAPTYPE || !mine && !skip && NetData.CheckBanUser(name) || !IsHeardHere(kind, (uint)talker))
        {
            return;
        }
        string text = StringHelper.OneLine(CGameTable.ChatFilter.Filter(original));
        if (text.Length == 0)
        {
            return;
        }
        NetData.AddChatMessage(type, "", playerClass, talker, name, text, mark, time, skip, original, (byte)position, image, frame);
        ChattingHelper.AddSpeechBubble(kind, (uint)talker, name, text);
        // Here the name is the receiver's: the player has whispered to someone on their own block
        // list and is told so.
        if (mine && !skip && kind == CT_WHISPER && NetData.CheckBanUser(name))
        {
            ChattingHelper.TellSpeaker(CLocalization.Format("msg_whisper_blocked", name));
        }
    }

    [Answer(Protocol.SC_CHAT_REPORT_ACK)]
    private void sc_chat_report_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            TellInBox(CLocalization.GetValue("Noti_ChatMessageReport_Text"));
            // Noted only after success, so a refused report leaves the previous time in place.
            ChattingHelper.DIC_PREV_CHAT_REPORT_TIME[NetData.MyPlayerID] = GameTimer.GetNowUnixTime();
        }
    }

    [Answer(Protocol.SC_CHAT_WHISPER_FAIL_NOTI)]
    private void sc_chat_whisper_fail_noti(int unused, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name)
    {
        ChattingHelper.TellSpeaker(name.Length == 0
            ? CLocalization.GetValue("msg_whisper_NotTarget")
            : CLocalization.Format("Text_FailWhisperUserMessage", name));
        // The server names only the receiver, so the oldest remembered whisper to that name is
        // taken as the failed one. The length test matters because ordinary messages are stored
        // with an empty receiver and would match an empty name.
        if (_said.FindIndex(line => name.Length > 0 && line.To.Equals(name, StringComparison.OrdinalIgnoreCase)) is >= 0 and var at)
        {
            TellUnsent(_said[at].Text);
            _said.RemoveRange(0, at + 1);
        }
    }

    [Answer(Protocol.SC_CHAT_SIEGEWARFARE_KILL_ACK)]
    private void sc_chat_siegewarfare_kill_ack(uint killerTeam, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string killer,
        uint victimTeam, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string victim)
    {
        ChattingHelper.SystemChat(CLocalization.Format("msg_siegewarfare_kill", Team(killerTeam), killer, Team(victimTeam), victim));

        // The number becomes part of the key: team 2 is looked up as Text_siegewarfare_Team2.
        static string Team(uint number) => CLocalization.GetValue($"Text_siegewarfare_Team{number}");
    }

    /// <summary>A message from the operator.</summary>
    [Answer(Protocol.SC_GM_NOTICE_ACK)]
    private void sc_gm_notice_ack(long unused, [Sent(NoticeWidth)] string notice)
    {
        ChattingHelper.TellMakersNews(ThreeCountryTypeJson2String(RichText.Unquote(notice)));
    }

    [Answer(Protocol.SC_CHAT_BLOCK_NOTI)]
    private void sc_chat_block_noti(int minutes)
    {
        // Zero or negative minutes change nothing; a block is lifted by sc_chat_unblock_noti.
        if (minutes >= 1)
        {
            NetData.m_ChatBlockEndTime = GameTimer.ServerTimeToDateTime(GameTimer.GetServerTime() + minutes * 60L);
            ChattingHelper.SystemChat(CT_ALLFILTERSKIP, CGameUtility.GetEndAddTimeText(NetData.m_ChatBlockEndTime));
        }
    }

    [Answer(Protocol.SC_CHAT_UNBLOCK_NOTI)]
    private void sc_chat_unblock_noti()
    {
        // An end one second before the current server time already lies in the past.
        NetData.m_ChatBlockEndTime = GameTimer.ServerTimeToDateTime(GameTimer.GetServerTime() - 1);
        ChattingHelper.SystemChat(CT_ALLFILTERSKIP, CLocalization.GetValue("Text_ChatUnBlock"));
    }

    [Answer(Protocol.SC_CHAT_GUILD_REVENGE_NOTI)]
    private void sc_chat_guild_revenge_noti([Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string avenger,
        [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string victim) =>
        ChattingHelper.SystemChat(CLocalization.Format("Text_GuildRevenge_Chat_Success", avenger, victim));

    /// <summary>False for channels that would carry messages to the opponents in wars between worlds.</summary>
    private bool IsHeardHere(CUIChatting.EChatType type, uint talker) =>
        !(CMapManager.IsMonarchWarMap && type is CT_GUILD or CT_UNIONCHAT)
        && !(CMapManager.IsWorldSiegeWarMap && type is CT_WHISPER or CT_UNIONCHAT)
        && !(CMapManager.IsOccupyWarMap && talker != NetData.MyPlayerID && !NetData.OccupyWar.IsSameWorldAsMe(talker));
}
