namespace Tiv;

/// <summary>Goods of a counter, and how many of them.</summary>
internal struct ShopGoods : IWireRecord
{
    public uint Goods;
    public int Count;

    public void Fields(Wire wire)
    {
        wire.Field(ref Goods);
        wire.Field(ref Count);
    }
}

/// <summary>What somebody wants to buy.</summary>
internal sealed class ShopOrder : IWireRecord
{
    public uint Person, Store;
    public List<ShopGoods> Basket = [];

    public void Fields(Wire wire)
    {
        wire.Field(ref Person);
        wire.Field(ref Store);
        wire.List(Basket);
    }
}

internal sealed class ShopBought : IWireRecord
{
    public int Result;
    public uint Store;
    public List<ShopGoods> Basket = [];

    public void Fields(Wire wire)
    {
        wire.Result(ref Result);
        wire.Skip<long>();
        wire.Field(ref Store);
        wire.List(Basket);
    }
}

/// <summary>What somebody wants to sell.</summary>
internal sealed class ShopSale : IWireRecord
{
    public uint Store;
    public List<CNetData.CItemSimpleDataUID> Basket = [];

    public void Fields(Wire wire)
    {
        wire.Field(ref Store);
        wire.List(Basket);
    }
}

/// <summary>What the seller or buyer owns now.</summary>
internal struct ShopAmounts : IWireRecord
{
    public long Gold;

    /// <summary>Bought ones, and presents.</summary>
    public int Diamonds, FreeDiamonds;

    public void Fields(Wire wire)
    {
        wire.Field(ref Gold);
        wire.Field(ref Diamonds);
        wire.Field(ref FreeDiamonds);
        wire.Skip<long>();
        wire.Skip<int>();
    }
}

internal sealed class ShopSold : IWireRecord
{
    public int Result, RedGems;
    public ShopAmounts Now;
    public List<CNetData.CItemSimpleDataUID> Basket = [];

    public void Fields(Wire wire)
    {
        wire.Result(ref Result);
        wire.Record(ref Now);
        wire.List(Basket);
        wire.Field(ref RedGems);
    }
}

/// <summary>Asks what a counter keeps for itself.</summary>
internal sealed class ShopTaxQuestion : IWireRecord
{
    public uint Map, Store;
    public int Type;

    public void Fields(Wire wire)
    {
        wire.Field(ref Map);
        wire.Field(ref Store);
        wire.Field(ref Type);
    }
}

internal sealed class ShopTax : IWireRecord
{
    public int Result, Type, Commission, Local, World;

    public void Fields(Wire wire)
    {
        wire.Result(ref Result);
        wire.Skip<long>();
        wire.Field(ref Type);
        wire.Field(ref Commission);
        wire.Field(ref World);
        wire.Field(ref Local);
    }
}

/// <summary>What can be had back, the latest last.</summary>
internal sealed class ShopSoldBefore : IWireRecord
{
    public List<CNetData.CItemData> Things = [];

    public void Fields(Wire wire)
    {
        wire.Skip<int>();
        wire.List(Things);
    }
}

/// <summary>What somebody wants to have back.</summary>
internal sealed class ShopReturn : IWireRecord
{
    public uint Store;
    public List<ulong> Things = [];

    public void Fields(Wire wire)
    {
        wire.Field(ref Store);
        wire.Numbers(Things);
    }
}

internal sealed class ShopReturned : IWireRecord
{
    public int Result;
    public ShopAmounts Now;
    public List<ulong> Things = [];

    public void Fields(Wire wire)
    {
        wire.Result(ref Result);
        wire.Record(ref Now);
        wire.Numbers(Things);
    }
}

/// <summary>How many limited goods the player has had today, this week or this month.</summary>
internal sealed class ShopLog : IWireRecord
{
    public int Today;
    public List<Line> Lines = [];

    public void Fields(Wire wire)
    {
        wire.Skip<int>();
        wire.Field(ref Today);
        wire.List(Lines);
    }

    internal struct Line : IWireRecord
    {
        public int Goods, Bought;
        public ENpcShopResetType Reset;

        /// <summary>The day on which they are counted anew.</summary>
        public int Until;

        public void Fields(Wire wire)
        {
            wire.Skip<long>();
            wire.Field(ref Goods);
            wire.Field(ref Bought);
            wire.Field(ref Reset);
            wire.Field(ref Until);
        }
    }
}
