/*
 * Gives the text colour for a chat channel or a kind of system message. Both palettes are arrays
 * read by the numeric value of an enum, so a new enum member needs its colour at the same
 * position. Channels pass through ColourOf first, because their numbers follow another order than
 * the palette.
 */
namespace Tiv;

internal sealed partial class CUIChatting
{
    private static readonly Color[] m_listCrChattingType =
        [.. ((string[])["#00FFFF", "#FFFFFF", "#6CEA1D", "#FF9900", "#FF99FF", "#FF99FF", "#646464", "#85FFBD", "#FF562D", "#FF4A4A"])
            .Select(Color.Parse)];

    private static readonly Color[] m_listCrSystemMsgType =
        [.. ((string[])["#FFC000", "#CC00FF", "#FFFF00", "#FF00FF", "#FFC000", "#FFFF00", "#53A5FF"]).Select(Color.Parse)];

    public enum EChatFontColorType
    {
        CT_NONE = -1,
        CT_CRServer,
        CT_CRDefault,
        CT_CRGuild,
        CT_CRParty,
        CT_CRWhisperSend,
        CT_CRWhisperReceive,
        CT_CREmptyText,
        CT_CRUnionChat,
        CT_CRCombatChat,
        CT_CRMapTypeChat,
        CT_CRMax,
    }

    public enum EChatSystemMsgColorType
    {
        CT_CRSystemNotice,
        CT_CRSystemGameTip,
        CT_CRSystemDisplayBoard,
        CT_CRSystemEvent,
        CT_CRSystemContentInfo,
        CT_CRSystemMsg,
        CT_CRSystemGmMgsColor,
        CT_CRSystemMsgColorMax,
    }

    public static Color ChattingTypeColor(EChatFontColorType type) => At(m_listCrChattingType, (int)type);
    public static Color ChattingSystemColor(EChatSystemMsgColorType type) => At(m_listCrSystemMsgType, (int)type);
    public static Color ChattingTypeColor(EChatType type) => ChattingTypeColor(ColourOf(type));

    /// <summary>
    /// An index outside the palette gives white instead of an exception, as for CT_NONE (-1) or
    /// CT_CRMax (10, one past the ten colours).
    /// </summary>
    private static Color At(Color[] colours, int at) => at >= 0 && at < colours.Length ? colours[at] : Color.White;

    /// <summary>
    /// CT_PARTY is 1, for example, but its colour is at index 3, #FF9900. Kinds without a case,
    /// such as CT_DEFAULT and the system kinds, fall to CT_CRDefault.
    /// </summary>
    private static EChatFontColorType ColourOf(EChatType type) => type switch
    {
        EChatType.CT_WHISPER => EChatFontColorType.CT_CRWhisperSend,
        EChatType.CT_PARTY => EChatFontColorType.CT_CRParty,
        EChatType.CT_GUILD => EChatFontColorType.CT_CRGuild,
        EChatType.CT_WORLD => EChatFontColorType.CT_CRServer,
        EChatType.CT_COMBAT => EChatFontColorType.CT_CRCombatChat,
        EChatType.CT_UNIONCHAT => EChatFontColorType.CT_CRUnionChat,
        EChatType.CT_MAPTYPE => EChatFontColorType.CT_CRMapTypeChat,
        _ => EChatFontColorType.CT_CRDefault,
    };
}
