namespace Tiv;

/// <summary>All that a character owns now, and what it last had or lost something for.</summary>
internal sealed class Totals : IWireRecord
{
    /// <summary>What is told behind gold and diamonds, in that order.</summary>
    public static readonly EPropertType[] Coins =
    [
        EPropertType.MILEAGE, EPropertType.HONOR_COIN, EPropertType.GUILD_COIN, EPropertType.ADVENTURE_MILEAGE, EPropertType.WORLD_COIN,
        EPropertType.SEASON_COIN, EPropertType.GUILDRACE_COIN, EPropertType.REDGEM,
    ];

    public ExpMoneyAddType Reason;
    public long Exp, Gold;

    /// <summary>Bought ones, and presents.</summary>
    public int Diamonds, FreeDiamonds;
    public int[] OfCoins = new int[Coins.Length];

    public void Fields(Wire wire)
    {
        wire.Field(ref Reason);
        wire.Field(ref Exp);
        wire.Field(ref Gold);
        wire.Field(ref Diamonds);
        wire.Field(ref FreeDiamonds);
        wire.Fields(OfCoins);
    }
}
