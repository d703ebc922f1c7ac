using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Texts for numbers that the server sends, such as the rank in a guild.</summary>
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

    /// <summary>Tells the player that their rank in the guild doesn't allow this.</summary>
    public static void NotGuildAuthorityMessageShow() => CNotice.Refuse(GetValue("Text_NotGuildAuthority"));
}
