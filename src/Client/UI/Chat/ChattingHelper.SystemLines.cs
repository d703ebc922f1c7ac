using System.Globalization;
using static Tiv.CUIChatting;

namespace Tiv;

internal static partial class ChattingHelper
{
    private const string EmoticonMark = "EMS=";

    /// <summary>Text keys for the formats of lines on the game's display, by channel. The formats contain the colours.</summary>
    private static readonly string[] s_smallFormats =
    [
        "CenterChatWhisper", "CenterChatParty", "CenterChatGuild", "CenterChatWorld",
        "CenterChatDefault", "CenterChatCombat", "CenterChatUnion", "CenterChatMapType",
    ];

    /// <summary>Adds a line of the game to the chat, unless the player's options hide its kind.</summary>
    public static void SystemChat(EChatType type, string text) => SystemChat(type, text, inBag: type == EChatType.CT_SYSTEM_ITEM);

    /// <param name="inBag">True if the line is about an item in the bag, where the player can see it.</param>
    public static void SystemChat(EChatType type, string text, bool inBag)
    {
        if (Write(type, text)
            && CUIManager.HasInstance
            && CUIManager.s_Instance.IsVisible(UI_UID.Equip)
            && !CUIManager.s_Instance.ShowsGains
            && !inBag)
        {
            CNotice.Log(text); // the open bag covers the lines on the display, so the text is also shown as a notice
        }
    }

    private static bool Write(EChatType type, string text)
    {
        if (text.Length == 0 || !IsSystemFilter(type))
        {
            return false;
        }
        CNetData.s_Instance.AddChatMessage((byte)type, "", 0, 0, "", text, 0, 0, filterSkip: false, "", 0, 0, 0);
        return true;
    }

    public static void SystemChat(string text) => SystemChat(EChatType.CT_SYSTEM_DEFAULT, text);

    /// <summary>Tells the player what happened to their own text: in every channel if the chat is open, otherwise as a notice.</summary>
    public static void TellSpeaker(string text)
    {
        SystemChat(EChatType.CT_ALLFILTERSKIP, text);
        if (CUIManager.HasInstance && !CUIManager.s_Instance.IsVisible(UI_UID.Chat))
        {
            CNotice.Refuse(text);
        }
    }

    public static void TellUnsent(string words) => TellSpeaker(CLocalization.Format("msg_chat_lost", StringHelper.OneLine(words)));

    /// <summary>Shows a notice, and adds the same text to the chat so that it can be read later.</summary>
    public static void Announce(string text, float showTime = CNotice.DEFULT_SHOW_TIME, NewsKind? kind = null, Func<bool>? stillTrue = null)
    {
        CNotice.Show(text, showTime: showTime, kind: kind, stillTrue: stillTrue);
        Write(EChatType.CT_SYSTEM_DEFAULT, text);
    }

    public static void TellMakersNews(string text)
    {
        SystemChat(EChatType.CT_SYSTEM_GMMESSAGE, text);
        string colour = CGameUtility.ColorToHexString(ChattingSystemColor(EChatSystemMsgColorType.CT_CRSystemGmMgsColor));
        CNotice.Show($"<color={colour}>{text}</color>", CNotice.ENoticeType.GmMessage, CNotice.NewsTime);
    }

    /// <summary>Shows a line on the game's display while the chat is closed, unless a notice says the same.</summary>
    public static void UpdateSmallChat(CNetData.CChatMessage line)
    {
        if (CUIManager.HasInstance
            && CUIManager.s_Instance.m_UIMainHUD?.UISmallChat is { } strip
            && IsChattingFilter(line.m_eChatType)
            && !CNotice.Tells(line.m_strFilterMsg))
        {
            strip.UpdateChat(SmallLine(line), line.Times > 1 ? SmallSystemLine(line, line.Times - 1) : null);
        }
    }

    /// <summary>The emoticon that a text stands for; null for ordinary texts, even if they begin in the same way.</summary>
    public static CGameTable.SChatEmoticon? EmoticonOf(string text) =>
        text.StartsWith(EmoticonMark, StringComparison.Ordinal)
        && short.TryParse(text.AsSpan(EmoticonMark.Length), NumberStyles.None, CultureInfo.InvariantCulture, out short row)
        && CGameTable.ChatEmoticon.TryGet(row, out var known)
            ? known
            : null;

    public static string EmoticonText(int emoticon) => string.Create(CultureInfo.InvariantCulture, $"{EmoticonMark}{emoticon}");

    private static string SmallSystemLine(CNetData.CChatMessage line, int times)
    {
        string colour = CGameUtility.ColorToHexString(ChattingSystemColor(EChatSystemMsgColorType.CT_CRSystemMsg));
        return $"<color={colour}>{line.Counted(times)}</color>";
    }

    /// <summary>The text of a line on the game's display. Orders begin with the sender's rank, all others with a name.</summary>
    private static string SmallLine(CNetData.CChatMessage line)
    {
        if (line.m_eChatType > EChatType.CT_CLIENT_USE_TYPE)
        {
            return SmallSystemLine(line, line.Times);
        }
        string text = EmoticonOf(line.m_strFilterMsg)?.m_strName ?? line.m_strFilterMsg;
        string format = s_smallFormats[(int)line.m_eChatType];
        if (line.m_eChatType != EChatType.CT_COMBAT)
        {
            // whispers show sender and receiver
            string name = line.m_eChatType == EChatType.CT_WHISPER ? CUIChattingSlot.NameText(line) : line.m_Sender;
            return CLocalization.Format(format, CLocalization.Format("Text_Says", name, text));
        }
        string rank = CUITextHelper.GetGuildPosition(line.m_byGuildPosition);
        CNotice.Show($"[{rank}] {text}", showTime: 2.5f);
        return CLocalization.Format(format, rank, text);
    }
}
