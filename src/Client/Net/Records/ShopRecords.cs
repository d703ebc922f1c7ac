namespace Tiv;

/// <summary>Goods of a counter, and how many of them.</summary>
internal partial struct ShopGoods
{
    [Sent] public uint Goods;
    [Sent] public int Count;
}

/// <summary>What the seller or buyer owns now.</summary>
internal partial struct ShopAmounts
{
    [Sent] public long Gold;

    /// <summary>Bought ones, and presents.</summary>
    [Sent] public int Diamonds, FreeDiamonds;
    [Sent] public long Unused;
    [Sent] public int Unused2;
}

internal sealed partial class ShopTax
{
    [Sent] public int Type, Commission, World, Local;
}

/// <summary>How many of limited goods the player has had today, this week or this month.</summary>
internal partial struct ShopLine
{
    [Sent] public long Unused;
    [Sent] public int Goods, Bought;
    [Sent] public ENpcShopResetType Reset;

    /// <summary>The day on which they are counted anew.</summary>
    [Sent] public int Until;
}
