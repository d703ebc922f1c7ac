/*
 * Runs the shops of people in the world: buying baskets of goods, selling things for gold or red
 * gems, and buying sold things back. A basket is checked as a whole before anything changes hands,
 * so one bad entry refuses all of it. Sales for gold are noted in the character's Sold list, from
 * which BuyBack serves; sales for gems are not noted there. Goods with a limit are counted in
 * ShopBought, which Hand checks before payment and updates after it.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Shops: buying, selling, and buying back what was sold.</summary>
internal sealed partial class ShopRequests(World world) : Requests(world)
{
    private const int MostRedGems = 10_000_000;
    private const int MostUnits = 10_000;
    private const float Reach = 20;
    /// <summary>
    /// Length of the list of sold things; Remember drops the oldest entry beyond it.
    /// </summary>
    private const int Remembered = 20;

    [Request(Protocol.CS_NPC_SHOP_TAX_REQ)]
    private void Tax(Hero hero, uint map, uint store, int type) =>
        hero.Send(Answers.SC_NPC_SHOP_TAX_ACK(0, 0, new ShopTax { Type = type }));

    [Request(Protocol.CS_NPC_SHOP_BUY_LIST_REQ)]
    private void Buy(Hero hero, uint person, uint store, List<ShopGoods> basket)
    {
        // A shopkeeper nearby must match both the placement and the store. Only the shop for
        // points does without one, and there RaftRequests decides.
        bool mayShop = IsNear(hero, person, store) || (IsForPoints(hero, store) && World.Get<RaftRequests>().MayShop(hero));
        Protocol.ErrorCode result = mayShop ? Hand(hero, store, basket) : Protocol.ErrorCode.ERR_NO_STORE;
        hero.Send(result == Protocol.ErrorCode.ERR_SUCCESS
            ? Answers.SC_NPC_SHOP_BUY_LIST_ACK(result, 0, store, basket)
            : Answers.SC_NPC_SHOP_BUY_LIST_ACK(result));
    }

    [Request(Protocol.CS_NPC_SHOP_SELL_LIST_REQ)]
    private void Sell(Hero hero, uint store, List<CNetData.CItemSimpleDataUID> things)
    {
        (Belonging? Thing, int Count)[] basket = [.. things.Select(entry => (hero.Character.Find(entry.m_lItemUID), entry.m_nItemCnt))];
        // The kind of store sets one currency for the whole basket, and MaySell refuses things
        // that are sold for the other one.
        bool forGems = hero.Zone.Data.Stores.GetValueOrDefault(store).Store_Type == ENpcShopType.NST_REDGEM;
        EPropertType currency = forGems ? EPropertType.REDGEM : EPropertType.GOLD;
        // Counts are checked per entry, so a stack of 5 listed twice would pass as 10. Demanding
        // distinct things rules that out.
        bool maySell = basket.DistinctBy(static entry => entry.Thing).Count() == basket.Length
            && Array.TrueForAll(basket, entry => MaySell(hero, entry.Thing, entry.Count, currency));
        // Reaching the limit is already too much: 9,999,000 gems and a sale for 1,000 are refused.
        // Price needs an existing thing, so this may only be called once maySell holds, which is
        // why it is a function and not a value.
        bool HasTooManyGems() => forGems
            && hero.Purse[currency] + basket.Sum(entry => Price(hero, entry.Thing!) * entry.Count) >= MostRedGems;
        // The order matters: the search for runes and the sum of prices both use things that only
        // maySell has shown to exist.
        Protocol.ErrorCode result = !maySell ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : Array.Exists(basket, static entry => Array.Exists(entry.Thing!.Runes, static rune => rune != 0))
                ? Protocol.ErrorCode.ERR_UNEQUIP_RUNE
            : HasTooManyGems() ? Protocol.ErrorCode.ERR_MAX_RAD_JAM
            : Protocol.ErrorCode.ERR_SUCCESS;
        // A refused sale loops over an empty list, so the purse, the bag and the quests stay
        // untouched.
        foreach ((Belonging? thing, int count) in result == Protocol.ErrorCode.ERR_SUCCESS ? basket : [])
        {
            hero.Purse.Add(currency, Price(hero, thing!) * count);
            if (!forGems)
            {
                // This comes before Take, while the thing still has all its units.
                Remember(hero, thing!, count);
            }
            hero.Bag.Take(thing!, count);
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_SELL, thing!.Index, count);
        }
        hero.Send(Answers.SC_NPC_SHOP_SELL_LIST_ACK(result, Amounts(hero), [], (int)hero.Purse[EPropertType.REDGEM]));
    }

    [Request(Protocol.CS_NPC_SHOP_REBUY_ITEM_LIST_REQ)]
    private void Sold(Hero hero) =>
        hero.Send(Answers.SC_NPC_SHOP_REBUY_ITEM_LIST_ACK(0, hero.Character.Sold.ConvertAll(static thing => thing.Entry())));

    [Request(Protocol.CS_NPC_SHOP_REBUY_REQ)]
    private void BuyBack(Hero hero, uint store, List<ulong> uids)
    {
        // Numbers that aren't in the Sold list are skipped, and the request fails only if none is
        // found. The answer names just those that were found.
        List<Belonging> things = hero.Character.Sold.FindAll(thing => uids.Contains(thing.Uid));
        // Buying back costs the same unit price that the sale paid, times the whole count of each
        // entry. The things are given inside the payment, so that their failure can be part of its
        // result.
        Protocol.ErrorCode result = things.Count == 0 ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : hero.Pay(EPropertType.GOLD, things.Sum(thing => Price(hero, thing) * thing.Count), () =>
                hero.Bag.Give([.. things.Select(static thing => thing.Part(thing.Count))]));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // Entries leave the list only after success, so a refused request can be repeated.
            hero.Character.Sold.RemoveAll(things.Contains);
        }
        hero.Send(Answers.SC_NPC_SHOP_REBUY_ACK(result, Amounts(hero), things.ConvertAll(static thing => thing.Uid)));
    }

    /// <summary>The shop of the Raft, which opens for enough points and needs no shopkeeper nearby.</summary>
    private static bool IsForPoints(Hero hero, uint store) =>
        hero.Zone.Data.Stores.GetValueOrDefault(store).Store_Type == ENpcShopType.NST_COLOSSEUM;

    /// <summary>
    /// A distance of exactly 20 still counts as near.
    /// </summary>
    private static bool IsNear(Hero hero, uint placement, uint store) =>
        hero.Zone.Entities.OfType<Person>().Any(person =>
            person.Placement.Index == placement && person.Placement.Store == store && person.DistanceTo(hero) <= Reach);

    private static long Price(Hero hero, Belonging thing) => hero.Zone.Data.Items[thing.Index].Sell_Price;

    private static ShopAmounts Amounts(Hero hero) => new() { Gold = hero.Character.Gold, Diamonds = hero.Account.Diamonds };

    /// <summary>
    /// Refuses missing, enchanted, locked and worn things, and counts outside 1 to the size of the
    /// stack. The last line only compares whether both sides are red gems, so a thing with any
    /// other sale currency is sold for gold.
    /// </summary>
    private static bool MaySell(Hero hero, Belonging? thing, int count, EPropertType currency) =>
        thing is { Enchant: 0, Locked: false } && count > 0 && count <= thing.Count
        && !hero.Bag.IsWorn(thing)
        && hero.Zone.Data.Items[thing.Index] is { Sell_Check: true } row
        && (row.Sell_Moeny_Type == EPropertType.REDGEM) == (currency == EPropertType.REDGEM);

    [Request(Protocol.CS_PLAYER_SHOP_LOG_DAY_REQ)]
    private void Bought(Hero hero)
    {
        // An entry with Until 0 is reported as a fixed limit, and any other value as a daily one.
        hero.Send(Answers.SC_PLAYER_SHOP_LOG_DAY_ACK(0, Purchases.Today, [.. hero.Character.ShopBought
            .Select(static entry => new ShopLine
            {
                Goods = (int)entry.Key,
                Bought = entry.Value.Now,
                Reset = entry.Value.Until == 0 ? ENpcShopResetType.NSRT_LIMIT : ENpcShopResetType.NSRT_DAILY,
                Until = entry.Value.Until,
            })]));
    }

    /// <summary>Buys several goods at once. If one of them can't be bought, nothing is.</summary>
    private Protocol.ErrorCode Hand(Hero hero, uint store, List<ShopGoods> basket)
    {
        // An unknown store has no goods, and goods that aren't found come back as an empty row
        // with Item_Id 0. Both therefore end as a wrong parameter below.
        List<CGameTable.SNpcStoreItem> goods = hero.Zone.Data.StoreGoods.GetValueOrDefault(store) ?? [];
        List<(CGameTable.SNpcStoreItem Row, int Count)> bought = [.. basket
            .Select(entry => (goods.Find(item => item.Store_Item_ID == entry.Goods), entry.Count))];
        if (bought.Count == 0 || bought.Exists(static entry => entry.Row.Item_Id == 0 || entry.Count is < 1 or > MostUnits))
        {
            return Protocol.ErrorCode.ERR_WRONG_PARAMETER;
        }
        // A hero without a guild counts as guild level 0, so only goods without a guild
        // requirement are open.
        if (bought.Exists(entry =>
            hero.Character.Level < entry.Row.Open_PlayerLvLimit || entry.Row.Open_GuildLvLimit > (hero.Guild?.Level ?? 0)))
        {
            return Protocol.ErrorCode.ERR_NO_LEVEL;
        }
        int BoughtBefore(uint item) => hero.Character.ShopBought.GetValueOrDefault(item)?.Now ?? 0;
        // Grouping adds up entries for the same goods. With a limit of 5 and 2 bought before, two
        // entries of 2 make 6 and are refused, although each alone would fit. A limit of 0 means
        // none.
        if (bought.GroupBy(static entry => entry.Row).Any(same =>
            same.Key.Goods_LimitCount > 0
                && BoughtBefore(same.Key.Store_Item_ID) + same.Sum(static entry => entry.Count) > same.Key.Goods_LimitCount))
        {
            return Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT;
        }
        // The item index only has a meaning when the price is paid in items. Widening to long
        // comes before the multiplication, so that a large basket doesn't overflow int.
        IEnumerable<Cost> price = bought.Select(static entry => new Cost(entry.Row.Money_Type, (long)entry.Row.Money_Value * entry.Count,
            entry.Row.Money_Type == EPropertType.ITEM ? entry.Row.Money_ItemIndex : 0));
        // A row may sell a pack: Item_Count 10 bought 3 times gives 30 units.
        List<Goods> things = [.. bought.Select(static entry => new Goods(entry.Row.Item_Id, entry.Row.Item_Count * entry.Count))];
        Protocol.ErrorCode result = hero.Pay(price, () => hero.Bag.Give(things));
        if (result != Protocol.ErrorCode.ERR_SUCCESS)
        {
            return result;
        }
        // Counting waits for the payment, so a refused purchase uses up nothing of the limit.
        // Goods without a limit aren't counted.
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
        // The sold part gets a new number, since the rest of its stack may stay in the bag under
        // the old one.
        sold.Add(thing.Part(count).Made(World.Accounts.NextThing()));
        // One entry is added per call, so removing one is enough to hold the list at 20.
        if (sold.Count > Remembered)
        {
            sold.RemoveAt(0);
        }
    }
}
