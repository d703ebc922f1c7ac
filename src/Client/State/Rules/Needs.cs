using static Tiv.CLocalization;

namespace Tiv;

/// <summary>
/// What a button needs to be on (<see cref="CGameUtility.SetButtonActive"/>). Each rule is null when it is met, and otherwise
/// the sentence that a press on the button says, so that what is asked and what is said can't drift apart. The first one that
/// isn't met is said: <c>A ?? B</c>.
/// </summary>
internal static class Needs
{
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>Something moves, or an answer is still to come.</summary>
    public static string AMoment => GetValue("Need_Moment");

    /// <summary>For a rule of one button.</summary>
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

    /// <summary>For what collects whatever waits.</summary>
    public static string? Rewards(bool any) => That(any, "Need_Rewards");

    /// <summary>For steps up and down, up to an end.</summary>
    public static string? More(bool possible) => That(possible, "Need_More");
    public static string? Less(bool possible) => That(possible, "Need_Less");

    public static string? Level(int from) => That(Data.GetMyPlayerLevel() >= from, "Need_Level", from);
    public static string? Unlocked(bool free) => That(free, "ERR_IS_SAFELOCK_ITEM");
    public static string? Guild() => That(Data.IsGuild(), "msg_Guild_Contents_join");
    public static string? Master() => Guild() ?? That(Data.IsGuildMaster(), "ERR_NOT_GUILD_MASTER");

    /// <param name="lowest">A position of the guild, as tables give it.</param>
    public static string? Rank(int lowest) => Guild() ?? That(Data.IsGuildPosition((EGuildUserPosition)lowest), "Text_NotGuildAuthority");
}
