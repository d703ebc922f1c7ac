namespace Tiv.LocalWorld.Game;

/// <summary>Counters: buying, selling, and having back what was sold.</summary>
internal sealed class ShopRequests(World world) : Requests(world)
{
    private const float Reach = 20;
    private const int Remembered = 20;

    private readonly Dictionary<Hero, List<Belonging>> _sold = [];

    public override void Leave(Session session)
    {
        if (session.Hero is { } hero)
        {
            _sold.Remove(hero);
        }
    }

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
        Protocol.ErrorCode result = !msg.IsWhole() || !IsNear(hero, placement, store) ? Protocol.ErrorCode.ERR_NO_STORE : Pay(hero, store, basket);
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
        msg.GetUint();
        (ulong Thing, int Count)[] basket = new (ulong, int)[msg.GetCount(sizeof(long) + sizeof(int))];
        for (int i = 0; i < basket.Length; i++)
        {
            basket[i] = (msg.GetUlong(), msg.GetInt());
        }
        bool may = msg.IsWhole() && basket.DistinctBy(static entry => entry.Thing).Count() == basket.Length && basket.All(entry =>
            hero.Character.Find(entry.Thing) is { } thing && entry.Count > 0 && entry.Count <= thing.Count && !hero.Bag.IsWorn(thing) && hero.Zone.Data.Items[thing.Index].Sell_Check);
        if (may)
        {
            foreach ((ulong uid, int count) in basket)
            {
                Belonging thing = hero.Character.Find(uid)!;
                hero.Character.Gold += Price(hero, thing) * count;
                Remember(hero, thing, count);
                hero.Bag.Take(thing, count);
                World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_SELL, thing.Index, count);
            }
            hero.TellTotals(ExpMoneyAddType.ET_ITEM_SELL);
        }
        var answer = new CNetMsg(Protocol.SC_NPC_SHOP_SELL_LIST_ACK);
        answer.Add((int)(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_INVALID_ITEM));
        Amounts(hero, answer);
        answer.Add(0);
        answer.Add(0);
        hero.Send(answer);
    }

    [Request(Protocol.CS_NPC_SHOP_REBUY_ITEM_LIST_REQ)]
    private void Sold(Hero hero, CNetMsg msg)
    {
        List<Belonging> sold = _sold.GetValueOrDefault(hero) ?? [];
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
        List<Belonging> things = [.. (_sold.GetValueOrDefault(hero) ?? []).Where(thing => wanted.Contains(thing.Uid))];
        long price = things.Sum(thing => Price(hero, thing) * thing.Count);
        Protocol.ErrorCode result = !msg.IsWhole() || things.Count == 0 ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : price > hero.Character.Gold ? Protocol.ErrorCode.ERR_NO_GOLD
            : hero.Character.Bag.Count + things.Count > hero.Character.BagSize ? Protocol.ErrorCode.ERR_INVEN_NO_SPACE : Protocol.ErrorCode.ERR_SUCCESS;
        var answer = new CNetMsg(Protocol.SC_NPC_SHOP_REBUY_ACK);
        answer.Add((int)result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Character.Gold -= price;
            foreach (Belonging thing in things)
            {
                _sold[hero].Remove(thing);
                hero.Bag.Give(new Goods(thing.Index, thing.Count, thing.Enchant));
            }
            Amounts(hero, answer);
            answer.Add(things.Count);
            things.ForEach(thing => answer.Add(thing.Uid));
        }
        hero.Send(answer);
    }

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

    /// <summary>All of the basket or nothing of it.</summary>
    private Protocol.ErrorCode Pay(Hero hero, uint store, (uint Product, int Count)[] basket)
    {
        List<CGameTable.SNpcStoreItem> goods = hero.Zone.Data.StoreGoods.GetValueOrDefault(store) ?? [];
        (long gold, long diamonds) = (0, 0);
        foreach ((uint product, int count) in basket)
        {
            int at = goods.FindIndex(item => item.Store_Item_ID == product);
            if (at < 0 || count < 1 || count > 1000 || goods[at].Money_Type is not (EPropertType.GOLD or EPropertType.DIA))
            {
                return Protocol.ErrorCode.ERR_WRONG_PARAMETER;
            }
            long price = (long)goods[at].Money_Value * count;
            (gold, diamonds) = goods[at].Money_Type == EPropertType.GOLD ? (gold + price, diamonds) : (gold, diamonds + price);
        }
        if (gold > hero.Character.Gold || diamonds > hero.Account.Diamonds)
        {
            return gold > hero.Character.Gold ? Protocol.ErrorCode.ERR_NO_GOLD : Protocol.ErrorCode.ERR_NO_CASH;
        }
        List<Goods> bought = [.. basket.Select(entry => (Row: goods.Find(item => item.Store_Item_ID == entry.Product), entry.Count))
            .Select(static entry => new Goods(entry.Row.Item_Id, entry.Row.Item_Count * entry.Count))];
        Protocol.ErrorCode result = hero.Bag.Give(bought);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Character.Gold -= gold;
            hero.Account.Diamonds -= (int)diamonds;
            hero.TellTotals(ExpMoneyAddType.ET_ITEM_BUY);
            bought.ForEach(thing => World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_BUY, thing.Index, thing.Count));
        }
        return result;
    }

    private void Remember(Hero hero, Belonging thing, int count)
    {
        if (!_sold.TryGetValue(hero, out List<Belonging>? sold))
        {
            _sold[hero] = sold = [];
        }
        sold.Add(new Belonging { Uid = World.Accounts.NextThing(), Index = thing.Index, Count = count, Enchant = thing.Enchant });
        if (sold.Count > Remembered)
        {
            sold.RemoveAt(0);
        }
    }
}
