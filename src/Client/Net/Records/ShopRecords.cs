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

internal sealed partial class ShopBought
{
    [Sent] public Protocol.ErrorCode Result;
    [Sent] public long Unused;
    [Sent] public uint Store;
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

internal sealed partial class ShopSold
{
    [Sent] public Protocol.ErrorCode Result;
    [Sent] public ShopAmounts Now;
    [Sent] public List<CNetData.CItemSimpleDataUID> Basket = [];
    [Sent] public int RedGems;
}

/// <summary>Asks what a counter keeps for itself.</summary>
internal sealed partial class ShopTaxQuestion
{
    [Sent] public uint Map, Store;
    [Sent] public int Type;
}

internal sealed partial class ShopTax
{
    [Sent] public Protocol.ErrorCode Result;
    [Sent] public long Unused;
    [Sent] public int Type, Commission, World, Local;
}

/// <summary>What can be had back, the latest last.</summary>
internal sealed partial class ShopSoldBefore
{
    [Sent] public int Unused;
    [Sent] public List<CNetData.CItemData> Things = [];
}

/// <summary>What somebody wants to have back.</summary>
internal sealed partial class ShopReturn
{
    [Sent] public uint Store;
    [Sent] public List<ulong> Things = [];
}

internal sealed partial class ShopReturned
{
    [Sent] public Protocol.ErrorCode Result;
    [Sent] public ShopAmounts Now;
    [Sent] public List<ulong> Things = [];
}

/// <summary>How many limited goods the player has had today, this week or this month.</summary>
internal sealed partial class ShopLog
{
    [Sent] public int Unused, Today;
    [Sent] public List<Line> Lines = [];

    internal partial struct Line
    {
        [Sent] public long Unused;
        [Sent] public int Goods, Bought;
        [Sent] public ENpcShopResetType Reset;

        /// <summary>The day on which they are counted anew.</summary>
        [Sent] public int Until;
    }
}
