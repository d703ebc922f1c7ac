using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Words for numbers that the server tells.</summary>
internal static class CUITextHelper
{
    public static string GetGuildPosition(byte _byPosition) => GetValue((EGuildUserPosition)_byPosition switch
    {
        EGuildUserPosition.GUP_MASTER => "Text_Guild_GuildMaster",
        EGuildUserPosition.GUP_SUBMASTER => "Text_Guild_SubGuildMaster",
        EGuildUserPosition.GUP_MEMBER => "Text_Guild_GuildMember",
        _ => "Text_Unknown",
    });
}
