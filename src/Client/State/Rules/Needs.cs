using static Tiv.CLocalization;

namespace Tiv;

/// <summary>
/// Conditions for buttons (<see cref="CGameUtility.SetButtonActive"/>). Each returns null if it is met, and otherwise the text for
/// pressing the button. <c>A ?? B</c> gives the first that isn't met.
/// </summary>
internal static class Needs
{
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>For buttons that have to wait for an animation or an answer.</summary>
    public static string AMoment => GetValue("Need_Moment");

    /// <summary>For conditions that only one button has.</summary>
    public static string? That(bool met, string otherwise) => met ? null : GetValue(otherwise);
    public static string? That(bool met, string otherwise, object place) => met ? null : Format(otherwise, place);

    public static string? Ready(bool ready) => ready ? null : AMoment;
    public static string? Choice(bool chosen) => That(chosen, "Need_Choice");
    public static string? Words(bool written) => That(written, "msg_No_Comment_To_Add");
    public static string? Consent(bool agreed) => That(agreed, "Need_Consent");

    public static string? Gold(bool enough) => That(enough, "ERR_NO_GOLD");
    public static string? Diamonds(bool enough) => That(enough, "ERR_NO_CASH");
    public static string? Materials(bool enough) => That(enough, "ERR_NO_MATERIAL");
    public static string? Money(EPropertType type, bool enough) => type switch
    {
        EPropertType.GOLD => Gold(enough),
        EPropertType.DIA => Diamonds(enough),
        _ => That(enough, "Text_Buy_NotEnoughMaterial"),
    };

    /// <summary>For buttons that collect rewards.</summary>
    public static string? Rewards(bool any) => That(any, "Need_Rewards");

    /// <summary>For buttons that change a number up to its limit.</summary>
    public static string? More(bool possible) => That(possible, "Need_More");
    public static string? Less(bool possible) => That(possible, "Need_Less");

    public static string? Level(int from) => That(Data.GetMyPlayerLevel() >= from, "Need_Level", from);
    public static string? Unlocked(bool free) => That(free, "ERR_IS_SAFELOCK_ITEM");
    public static string? Guild() => That(Data.IsGuild(), "msg_Guild_Contents_join");
    public static string? Master() => Guild() ?? That(Data.IsGuildMaster(), "ERR_NOT_GUILD_MASTER");

    /// <param name="lowest">The lowest rank in the guild, with the numbers of the tables.</param>
    public static string? Rank(int lowest) => Guild() ?? That(Data.IsGuildPosition((EGuildUserPosition)lowest), "Text_NotGuildAuthority");
}
