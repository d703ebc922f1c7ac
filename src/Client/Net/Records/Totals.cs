namespace Tiv;

/// <summary>The character's totals, and the reason for the last change.</summary>
internal sealed partial class Totals
{
    /// <summary>The order of the other currencies, which follow gold and diamonds.</summary>
    public static readonly EPropertType[] Coins =
    [
        EPropertType.MILEAGE, EPropertType.HONOR_COIN, EPropertType.GUILD_COIN, EPropertType.ADVENTURE_MILEAGE, EPropertType.WORLD_COIN,
        EPropertType.SEASON_COIN, EPropertType.GUILDRACE_COIN, EPropertType.REDGEM,
    ];

    [Sent] public ExpMoneyAddType Reason;
    [Sent] public long Exp, Gold;

    /// <summary>Diamonds that were bought, and those that were given.</summary>
    [Sent] public int Diamonds, FreeDiamonds;
    [Sent(8)] public int[] OfCoins = new int[Coins.Length];
}
