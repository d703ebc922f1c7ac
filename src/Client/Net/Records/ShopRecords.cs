namespace Tiv;

/// <summary>Goods of a counter, and how many of them.</summary>
internal partial struct ShopGoods
{
    [Sent] public uint Goods;
    [Sent] public int Count;
}

/// <summary>What somebody wants to buy.</summary>
internal sealed partial class ShopOrder
{
    [Sent] public uint Person, Store;
    [Sent] public List<ShopGoods> Basket = [];
}

/// <summary>What somebody wants to sell.</summary>
internal sealed partial class ShopSale
{
    [Sent] public uint Store;
    [Sent] public List<CNetData.CItemSimpleDataUID> Basket = [];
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

/// <summary>Asks what a counter keeps for itself.</summary>
internal sealed partial class ShopTaxQuestion
{
    [Sent] public uint Map, Store;
    [Sent] public int Type;
}

internal sealed partial class ShopTax
{
    [Sent] public int Type, Commission, World, Local;
}

/// <summary>What somebody wants to have back.</summary>
internal sealed partial class ShopReturn
{
    [Sent] public uint Store;
    [Sent] public List<ulong> Things = [];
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
