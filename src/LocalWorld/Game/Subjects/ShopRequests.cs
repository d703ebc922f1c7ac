namespace Tiv.LocalWorld.Game;

/// <summary>Counters: buying, selling, and having back what was sold.</summary>
internal sealed class ShopRequests(World world) : Requests(world)
{
    private const int MostRedGems = 10_000_000;
    private const int MostUnits = 10_000;
    private const float Reach = 20;
    private const int Remembered = 20;

    [Request(Protocol.CS_NPC_SHOP_TAX_REQ)]
    private void Tax(Hero hero, CNetMsg msg)
    {
        msg.GetUint();
        msg.GetUint();
        int type = msg.GetInt();
        var answer = new CNetMsg(Protocol.SC_NPC_SHOP_TAX_ACK);
        foreach (int field in (int[])[0, 0, 0, type, 0, 0, 0])
        {
            answer.Add(field);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_NPC_SHOP_BUY_LIST_REQ)]
    private void Buy(Hero hero, CNetMsg msg)
    {
        uint placement = msg.GetUint();
        uint store = msg.GetUint();
        (uint Product, int Count)[] basket = new (uint, int)[msg.GetCount(2 * sizeof(int))];
        for (int i = 0; i < basket.Length; i++)
        {
            basket[i] = (msg.GetUint(), msg.GetInt());
        }
        Protocol.ErrorCode result = !msg.IsWhole() || !(IsNear(hero, placement, store) || (IsForPoints(hero, store) && World.Get<RaftRequests>().MayShop(hero)))
            ? Protocol.ErrorCode.ERR_NO_STORE
            : Hand(hero, store, basket);
        var answer = new CNetMsg(Protocol.SC_NPC_SHOP_BUY_LIST_ACK);
        answer.Add((int)result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            answer.Add(0L);
            answer.Add((int)store);
            answer.Add(basket.Length);
            foreach ((uint product, int count) in basket)
            {
                answer.Add((int)product);
                answer.Add(count);
            }
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_NPC_SHOP_SELL_LIST_REQ)]
    private void Sell(Hero hero, CNetMsg msg)
    {
        bool forGems = hero.Zone.Data.Stores.GetValueOrDefault(msg.GetUint()).Store_Type == ENpcShopType.NST_REDGEM;
        (ulong Thing, int Count)[] basket = new (ulong, int)[msg.GetCount(sizeof(long) + sizeof(int))];
        for (int i = 0; i < basket.Length; i++)
        {
            basket[i] = (msg.GetUlong(), msg.GetInt());
        }
        EPropertType currency = forGems ? EPropertType.REDGEM : EPropertType.GOLD;
        Protocol.ErrorCode result = !msg.IsWhole() || basket.DistinctBy(static entry => entry.Thing).Count() != basket.Length || !basket.All(entry => MaySell(hero, entry.Thing, entry.Count, currency))
            ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : Array.Exists(basket, entry => hero.Character.Find(entry.Thing)!.Runes.Any(static rune => rune != 0)) ? Protocol.ErrorCode.ERR_UNEQUIP_RUNE
            : forGems && hero.Purse[currency] + basket.Sum(entry => Price(hero, hero.Character.Find(entry.Thing)!) * entry.Count) >= MostRedGems ? Protocol.ErrorCode.ERR_MAX_RAD_JAM
            : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            foreach ((ulong uid, int count) in basket)
            {
                Belonging thing = hero.Character.Find(uid)!;
                hero.Purse.Add(currency, Price(hero, thing) * count);
                if (!forGems)
                {
                    Remember(hero, thing, count);
                }
                hero.Bag.Take(thing, count);
                World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_SELL, thing.Index, count);
            }
        }
        var answer = new CNetMsg(Protocol.SC_NPC_SHOP_SELL_LIST_ACK);
        answer.Add((int)result);
        Amounts(hero, answer);
        answer.Add(0);
        answer.Add((int)hero.Purse[EPropertType.REDGEM]);
        hero.Send(answer);
    }

    [Request(Protocol.CS_NPC_SHOP_REBUY_ITEM_LIST_REQ)]
    private void Sold(Hero hero, CNetMsg msg)
    {
        List<Belonging> sold = hero.Character.Sold;
        var answer = new CNetMsg(Protocol.SC_NPC_SHOP_REBUY_ITEM_LIST_ACK);
        answer.Add(0);
        answer.Add(sold.Count);
        sold.ForEach(thing => thing.Entry().Add(answer));
        hero.Send(answer);
    }

    [Request(Protocol.CS_NPC_SHOP_REBUY_REQ)]
    private void BuyBack(Hero hero, CNetMsg msg)
    {
        msg.GetUint();
        ulong[] wanted = new ulong[msg.GetCount(sizeof(ulong))];
        for (int i = 0; i < wanted.Length; i++)
        {
            wanted[i] = msg.GetUlong();
        }
        List<Belonging> things = [.. hero.Character.Sold.Where(thing => wanted.Contains(thing.Uid))];
        long price = things.Sum(thing => Price(hero, thing) * thing.Count);
        Protocol.ErrorCode result = !msg.IsWhole() || things.Count == 0 ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : hero.Purse.Pay(EPropertType.GOLD, price, () => hero.Bag.Give([.. things.Select(static thing => thing.Part(thing.Count))]));
        var answer = new CNetMsg(Protocol.SC_NPC_SHOP_REBUY_ACK);
        answer.Add((int)result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            things.ForEach(thing => hero.Character.Sold.Remove(thing));
            Amounts(hero, answer);
            answer.Add(things.Count);
            things.ForEach(thing => answer.Add(thing.Uid));
        }
        hero.Send(answer);
    }

    /// <summary>Nobody stands behind this counter; it comes to those who have fought well.</summary>
    private static bool IsForPoints(Hero hero, uint store) => hero.Zone.Data.Stores.GetValueOrDefault(store).Store_Type == ENpcShopType.NST_COLOSSEUM;

    private static bool IsNear(Hero hero, uint placement, uint store) => hero.Zone.Entities.OfType<Person>().Any(person =>
        person.Placement.Index == placement && person.Placement.Store == store && person.DistanceTo(hero) <= Reach);

    private static long Price(Hero hero, Belonging thing) => hero.Zone.Data.Items[thing.Index].Sell_Price;

    private static void Amounts(Hero hero, CNetMsg answer)
    {
        answer.Add(hero.Character.Gold);
        answer.Add(hero.Account.Diamonds);
        answer.Add(0);
        answer.Add(0L);
        answer.Add(0);
    }

    private static bool MaySell(Hero hero, ulong uid, int count, EPropertType currency) => hero.Character.Find(uid) is { Enchant: 0, Locked: false } thing && count > 0 && count <= thing.Count
        && !hero.Bag.IsWorn(thing) && hero.Zone.Data.Items[thing.Index] is { Sell_Check: true } row && (row.Sell_Moeny_Type == EPropertType.REDGEM) == (currency == EPropertType.REDGEM);

    /// <summary>How many limited goods the player has had today, this week or this month.</summary>
    [Request(Protocol.CS_PLAYER_SHOP_LOG_DAY_REQ)]
    private void Bought(Hero hero, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_PLAYER_SHOP_LOG_DAY_ACK);
        answer.Add(0);
        answer.Add(Purchases.Today);
        answer.Add(hero.Character.ShopBought.Count);
        foreach ((uint product, Purchases purchases) in hero.Character.ShopBought)
        {
            answer.Add(0L);
            answer.Add(product);
            answer.Add(purchases.Now);
            answer.Add((int)(purchases.Until == 0 ? ENpcShopResetType.NSRT_LIMIT : ENpcShopResetType.NSRT_DAILY));
            answer.Add(purchases.Until);
        }
        hero.Send(answer);
    }

    /// <summary>All of the basket or nothing of it.</summary>
    private Protocol.ErrorCode Hand(Hero hero, uint store, (uint Product, int Count)[] basket)
    {
        List<CGameTable.SNpcStoreItem> goods = hero.Zone.Data.StoreGoods.GetValueOrDefault(store) ?? [];
        List<(CGameTable.SNpcStoreItem Row, int Count)> bought = [.. basket.Select(entry => (goods.Find(item => item.Store_Item_ID == entry.Product), entry.Count))];
        if (bought.Count == 0 || bought.Exists(static entry => entry.Row.Item_Id == 0 || entry.Count is < 1 or > MostUnits))
        {
            return Protocol.ErrorCode.ERR_WRONG_PARAMETER;
        }
        if (bought.Exists(entry => hero.Character.Level < entry.Row.Open_PlayerLvLimit || entry.Row.Open_GuildLvLimit > (hero.Guild?.Level ?? 0)))
        {
            return Protocol.ErrorCode.ERR_NO_LEVEL;
        }
        if (bought.GroupBy(static entry => entry.Row).Any(same => same.Key.Goods_LimitCount > 0
            && (hero.Character.ShopBought.GetValueOrDefault(same.Key.Store_Item_ID)?.Now ?? 0) + same.Sum(static entry => entry.Count) > same.Key.Goods_LimitCount))
        {
            return Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT;
        }
        (EPropertType Currency, uint Thing, long Price)[] prices = [.. bought.GroupBy(static entry => (entry.Row.Money_Type, entry.Row.Money_ItemIndex))
            .Select(static same => (same.Key.Money_Type, same.Key.Money_ItemIndex, same.Sum(static entry => (long)entry.Row.Money_Value * entry.Count)))];
        foreach ((EPropertType currency, uint thing, long price) in prices)
        {
            if (price > (currency == EPropertType.ITEM ? hero.Bag.CountFree(thing) : hero.Purse[currency]))
            {
                return Purse.Lacking(currency);
            }
        }
        List<Goods> things = [.. bought.Select(static entry => new Goods(entry.Row.Item_Id, entry.Row.Item_Count * entry.Count))];
        Protocol.ErrorCode result = hero.Bag.Give(things);
        if (result != Protocol.ErrorCode.ERR_SUCCESS)
        {
            return result;
        }
        foreach ((EPropertType currency, uint thing, long price) in prices)
        {
            if (currency == EPropertType.ITEM)
            {
                hero.Bag.TakeFree(thing, (int)price);
            }
            else
            {
                hero.Purse.Pay(currency, price);
            }
        }
        foreach ((CGameTable.SNpcStoreItem row, int count) in bought.Where(static entry => entry.Row.Goods_LimitCount > 0))
        {
            hero.Character.ShopBought.TryAdd(row.Store_Item_ID, new Purchases());
            hero.Character.ShopBought[row.Store_Item_ID].Add(count, (int)row.Reset_Type);
        }
        things.ForEach(thing => World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_BUY, thing.Index, thing.Count));
        return result;
    }

    private void Remember(Hero hero, Belonging thing, int count)
    {
        List<Belonging> sold = hero.Character.Sold;
        sold.Add(thing.Part(count).Made(World.Accounts.NextThing()));
        if (sold.Count > Remembered)
        {
            sold.RemoveAt(0);
        }
    }
}
