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

    public static void SetGuildLevel(Label label, int level) => label.Text = Format("Text_GuildListLevel", level);
    public static void SetUseGuildMrkLevel(Label label, int level) => label.Text = Format("Text_GuildMarkLevel", level);

    /// <summary>Somebody else in the guild decides this.</summary>
    public static void NotGuildAuthorityMessageShow() => CNotice.Refuse(GetValue("Text_NotGuildAuthority"));
}
