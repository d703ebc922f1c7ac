namespace Tiv;

/// <summary>Goods of a shop, with their number.</summary>
internal partial struct ShopGoods
{
    [Sent] public uint Goods;
    [Sent] public int Count;
}

/// <summary>The totals of the buyer or seller after the trade.</summary>
internal partial struct ShopAmounts
{
    [Sent] public long Gold;

    /// <summary>Diamonds that were bought, and those that were given.</summary>
    [Sent] public int Diamonds, FreeDiamonds;
    [Sent] public long Unused;
    [Sent] public int Unused2;
}

internal sealed partial class ShopTax
{
    [Sent] public int Type, Commission, World, Local;
}

/// <summary>How many of a limited item the player has bought in the present day, week or month.</summary>
internal partial struct ShopLine
{
    [Sent] public long Unused;
    [Sent] public int Goods, Bought;
    [Sent] public ENpcShopResetType Reset;

    /// <summary>The day on which the count begins again.</summary>
    [Sent] public int Until;
}
