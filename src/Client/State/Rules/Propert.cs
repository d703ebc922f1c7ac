using static Tiv.EPropertType;

namespace Tiv;

/// <summary>The names and icons of currencies.</summary>
internal static class Propert
{
    /// <summary>The currency with this name in a table, in upper or lower case.</summary>
    public static EPropertType Type(string name) => name.ToUpperInvariant() switch
    {
        "GOLD" => GOLD,
        "DIA" => DIA,
        "HONOR_COIN" => HONOR_COIN,
        "GUILD_COIN" => GUILD_COIN,
        "MILEAGE" => MILEAGE,
        "NORMAL_SOUL" => NORMAL_SOUL,
        "NATURE_SOUL" => NATURE_SOUL,
        "WORLD_COIN" => WORLD_COIN,
        "SEASON_COIN" => SEASON_COIN,
        "GUILD_EXP" => GUILD_EXP,
        "EXP" => EXP,
        _ => NONE,
    };

    public static string Type(EPropertType type) => type.ToString();

    public static string Name(EPropertType type) => type switch
    {
        GOLD => CLocalization.GetValue("txt_gold"),
        DIA => CLocalization.GetValue("txt_dia"),
        HONOR_COIN => CLocalization.GetValue("txt_honor_coin"),
        GUILD_COIN => CLocalization.GetValue("txt_guild_coin"),
        MILEAGE => CLocalization.GetValue("txt_mileage"),
        NORMAL_SOUL or NATURE_SOUL => CLocalization.GetValue("txt_soul"),
        WORLD_COIN => CLocalization.GetValue("txt_world_coin"),
        SEASON_COIN => CLocalization.GetValue("txt_season_coin"),
        REDGEM => CLocalization.GetValue("txt_hattin_point"),
        GUILD_EXP => CLocalization.GetValue("txt_guild_exp"),
        EXP => CLocalization.GetValue("txt_exp"),
        _ => "",
    };

    /// <summary>Writes an amount: "Gold 1,000", "Ferry Soup × 2".</summary>
    /// <param name="item">The kind of item, if it isn't a currency.</param>
    public static string Counted(EPropertType type, uint item, long count) => type == ITEM
        ? CLocalization.Format("msg_item_buy_notice_2params",
            CGameTable.ItemData.GetValue(item)?.Name ?? "", StringHelper.GroupSeparator(count))
        : $"{Name(type)} {StringHelper.GroupSeparator(count)}";

    /// <summary>The icon of a currency for prices; null if it isn't used for prices.</summary>
    public static Sprite? Icon(EPropertType type) =>
        type is GOLD or DIA or HONOR_COIN or GUILD_COIN or MILEAGE or GUILD_FUND or WORLD_COIN or SEASON_COIN or REDGEM
            ? ItemIcon(type) : null;

    /// <summary>The icon for lists of items; gold if the currency has none of its own.</summary>
    public static Sprite? ItemIcon(EPropertType type) => CSpriteAtlas.GetItemSprite(type switch
    {
        DIA => "ICON_ITEM_DIA",
        HONOR_COIN => "ICON_ITEM_HONOR_COIN",
        GUILD_COIN => "ICON_ITEM_GUILD_COIN",
        MILEAGE => "ICON_ITEM_MILEAGE",
        NORMAL_SOUL or NATURE_SOUL => "ICON_ITEM_SOUL_BASIC",
        GUILD_FUND => "ICON_ITEM_GUILD_MONEY",
        WORLD_COIN => "ICON_ITEM_WORLD_COIN",
        SEASON_COIN => "ICON_ITEM_PERIOD_COIN",
        REDGEM => "ICON_ITEM_REDGEM",
        GUILD_EXP => "ICON_ITEM_GUILDEXP",
        EXP => "ICON_ITEM_EXP",
        RT_TIV_PASS_POINT => "ICON_ITEM_PASS_POINT",
        _ => "ICON_ITEM_GOLD",
    });
}
