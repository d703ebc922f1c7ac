namespace Tiv;

internal static partial class CGameUtility
{
    /// <summary>The drawing of a currency.</summary>
    public static string GetPropertyIcon(EPropertType type) => type switch
    {
        EPropertType.DIA => "diamond",
        EPropertType.HONOR_COIN => "coin-madder",
        EPropertType.GUILD_COIN => "coin-jade",
        EPropertType.MILEAGE => "coin-paper",
        EPropertType.NORMAL_SOUL or EPropertType.NATURE_SOUL => "gem-ice",
        EPropertType.GUILD_FUND => "chest",
        EPropertType.WORLD_COIN => "coin-violet",
        EPropertType.SEASON_COIN => "coin-leaf",
        EPropertType.GUILDRACE_COIN => "coin-indigo",
        EPropertType.REDGEM => "gem-madder",
        EPropertType.GUILD_EXP or EPropertType.EXP => "book",
        _ => "coin",
    };
}
