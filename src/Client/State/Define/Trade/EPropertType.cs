namespace Tiv;

/// <summary>Currencies and other things that prices and rewards can consist of.</summary>
internal enum EPropertType
{
    NONE,
    GOLD,
    DIA,
    HONOR_COIN,
    GUILD_COIN,
    MILEAGE,
    NORMAL_SOUL,
    NATURE_SOUL,
    GUILD_FUND,
    ADVENTURE_MILEAGE,
    WORLD_COIN,
    SEASON_COIN,
    GUILDRACE_COIN,
    REDGEM,
    KRW = 80,
    NTD,
    HKD,
    CHN,
    JPN,
    RT_TIV_PASS_POINT = 97,
    GUILD_EXP,
    EXP,
    ITEM,
    MAX_PROPERT,
}
