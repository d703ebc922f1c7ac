using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>Decides which lines are shown, according to the player's options.</summary>
internal static partial class ChattingHelper
{
    /// <summary>Whether a line is shown on the game's display. Lines of the system count as ordinary chat there.</summary>
    public static bool IsChattingFilter(CUIChatting.EChatType type) => type switch
    {
        CT_COMBAT => true,
        CT_SYSTEM_ITEM or CT_SYSTEM_GOLD or CT_SYSTEM_GAMETIP or CT_SYSTEM_DEFAULT => IsSystemFilter(type) && COption.ChatFilterDefault,
        _ => IsChattingFilter(type, filterSkip: false),
    };

    /// <summary>Whether a line is shown in the list of all channels.</summary>
    public static bool IsChattingFilter(CUIChatting.EChatType type, bool filterSkip) => filterSkip || type switch
    {
        CT_DEFAULT => COption.ChatFilterDefault,
        CT_GUILD => COption.ChatFilterGuild,
        CT_PARTY => COption.ChatFilterParty,
        CT_WORLD => COption.ChatFilterWorld,
        CT_WHISPER => COption.ChatFilterWhisper,
        CT_UNIONCHAT => COption.ChatFilterUnion,
        CT_MAPTYPE => COption.ChatFilterMapType,
        _ => false,
    };

    public static bool IsSystemFilter(CUIChatting.EChatType type) => type switch
    {
        CT_ALLFILTERSKIP => true,
        CT_SYSTEM_DEFAULT or CT_SYSTEM_GMMESSAGE => COption.ChatSystemAlram,
        CT_SYSTEM_ITEM => COption.ChatSystemItem,
        CT_SYSTEM_GOLD => COption.ChatSystemGold,
        CT_SYSTEM_GAMETIP => COption.ChatSystemGameTip,
        _ => false,
    };
}
