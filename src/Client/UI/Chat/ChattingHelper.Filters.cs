using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>Which lines the player wants to see.</summary>
internal static partial class ChattingHelper
{
    public static bool IsChannelFilter(CUIChatting.EChatType type, bool filterSkip) => filterSkip || type switch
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
