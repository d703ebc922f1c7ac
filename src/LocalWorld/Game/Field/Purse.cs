namespace Tiv.LocalWorld.Game;

/// <summary>What a character pays with. Diamonds belong to the whole account.</summary>
internal sealed class Purse(Hero hero)
{
    /// <summary>The order in which amounts are told behind gold and diamonds.</summary>
    public static readonly EPropertType[] Coins =
    [
        EPropertType.MILEAGE, EPropertType.HONOR_COIN, EPropertType.GUILD_COIN, EPropertType.ADVENTURE_MILEAGE, EPropertType.WORLD_COIN,
        EPropertType.SEASON_COIN, EPropertType.GUILDRACE_COIN, EPropertType.REDGEM,
    ];

    public long this[EPropertType type] => type switch
    {
        EPropertType.GOLD => hero.Character.Gold,
        EPropertType.DIA => hero.Account.Diamonds,
        EPropertType.GUILD_FUND => hero.Guild?.Fund ?? 0,
        _ => hero.Character.Coins.GetValueOrDefault(type),
    };

    /// <summary>Also takes, with an amount below 0. Telling it is up to whoever knows the reason.</summary>
    public void Add(EPropertType type, long amount)
    {
        switch (type)
        {
            case EPropertType.GOLD: hero.Character.Gold += amount; break;
            case EPropertType.DIA: hero.Account.Diamonds = (int)Math.Min(int.MaxValue, hero.Account.Diamonds + amount); break;
            case EPropertType.GUILD_FUND: hero.Guild?.Fund += amount; break;
            default: hero.Character.Coins[type] = (int)Math.Min(int.MaxValue, this[type] + amount); break;
        }
    }

    public static Protocol.ErrorCode Lacking(EPropertType type) => type switch
    {
        EPropertType.GOLD => Protocol.ErrorCode.ERR_NO_GOLD,
        EPropertType.DIA => Protocol.ErrorCode.ERR_NO_CASH,
        EPropertType.GUILD_COIN => Protocol.ErrorCode.ERR_NO_GUILD_COIN,
        _ => Protocol.ErrorCode.ERR_NO_ITEM_COUNT,
    };
}
