namespace Tiv;

/// <summary>All that a character owns now, and what it last had or lost something for.</summary>
internal sealed partial class Totals
{
    /// <summary>What is told behind gold and diamonds, in that order.</summary>
    public static readonly EPropertType[] Coins =
    [
        EPropertType.MILEAGE, EPropertType.HONOR_COIN, EPropertType.GUILD_COIN, EPropertType.ADVENTURE_MILEAGE, EPropertType.WORLD_COIN,
        EPropertType.SEASON_COIN, EPropertType.GUILDRACE_COIN, EPropertType.REDGEM,
    ];

    [Sent] public ExpMoneyAddType Reason;
    [Sent] public long Exp, Gold;

    /// <summary>Bought ones, and presents.</summary>
    [Sent] public int Diamonds, FreeDiamonds;
    [Sent] public int[] OfCoins = new int[Coins.Length];
}
