/*
 * Keeps the account's storage: listing, depositing, withdrawing, sorting and buying more places.
 * Except for buying places, each request needs a storage keeper nearby, which IsNear checks.
 * Deposit and Withdraw first turn the wanted list into real stacks with Find and check everything,
 * and move items only when the whole request is accepted. NewPlaces predicts how many places Put
 * will need, and both rely on Stacks, so they must keep the same idea of which items can be
 * stacked.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>The storage. If one of several items can't be moved, none is.</summary>
internal sealed partial class WarehouseRequests(World world) : Requests(world)
{
    /// <summary>
    /// Greatest distance to the keeper, the limit included.
    /// </summary>
    private const float Reach = 20;
    /// <summary>
    /// Longer lists are split into several messages, see TellAll.
    /// </summary>
    private const int EachMessage = 100;

    [Request(Protocol.CS_WAREHOUSE_LIST_REQ)]
    private void List(Hero hero, uint keeper)
    {
        if (IsNear(hero, keeper))
        {
            TellAll(hero);
        }
        else
        {
            hero.Send(Answers.SC_WAREHOUSE_LIST_ACK(Protocol.ErrorCode.ERR_NO_STORE));
        }
    }

    [Request(Protocol.CS_WAREHOUSE_DEPOSIT_REQ)]
    private void Deposit(Hero hero, uint keeper, List<CNetData.CItemSimpleDataUID> wanted)
    {
        bool near = IsNear(hero, keeper);
        List<(Belonging Thing, int Count)>? things = Find(wanted, hero.Character.Bag);
        // Locked and worn items stay in the bag, as do those whose row doesn't allow storage.
        bool MayLie(Belonging thing) => !thing.Locked && !hero.Bag.IsWorn(thing) && hero.Zone.Data.Items[thing.Index].Warehouse_Check;
        // Counts per kind, not per entry, because entries of one kind share the same free room.
        // With stacks of 100 and 90 already stored, deposits of 8 and 7 would each fit into the
        // room of 10, but together they need one new place.
        int PlacesFor(List<(Belonging Thing, int Count)> all) =>
            all.GroupBy(static entry => (entry.Thing.Index, entry.Thing.Enchant)).Sum(same => NewPlaces(hero, [.. same]));
        // The first reason that applies is the answer. The null check must precede the tests that
        // look into the items.
        Protocol.ErrorCode result = !near ? Protocol.ErrorCode.ERR_NO_STORE
            : things == null || things.Exists(entry => !MayLie(entry.Thing)) ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : things.Exists(static entry => entry.Thing.Runes.Any(static rune => rune != 0)) ? Protocol.ErrorCode.ERR_UNEQUIP_RUNE
            : hero.Account.Shelves.Count + PlacesFor(things) > hero.Account.ShelfPlaces ? Protocol.ErrorCode.ERR_WAREHOUSE_NO_SPACE
            : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            foreach ((Belonging thing, int count) in things!)
            {
                // Put has to run before Take: it compares the amount with the size of the bag's
                // stack to see whether the whole stack moves.
                Put(hero, thing, count);
                hero.Bag.Take(thing, count);
            }
        }
        hero.Send(Answers.SC_WAREHOUSE_DEPOSIT_ACK(result));
    }

    [Request(Protocol.CS_WAREHOUSE_WITHDRAW_REQ)]
    private void Withdraw(Hero hero, uint keeper, List<CNetData.CItemSimpleDataUID> wanted)
    {
        bool near = IsNear(hero, keeper);
        List<(Belonging Thing, int Count)>? things = Find(wanted, hero.Account.Shelves);
        // The fee is charged per entry, not per piece: three stacks cost three times the charge,
        // however many pieces they hold. An invalid list gives 0, but is refused below anyway.
        long fee = (long)hero.Zone.Data.Config.Warehouse_Charge_Gold * (things?.Count ?? 0);
        // The items are given to the bag within Pay. The shelves are reduced only after its
        // success, so a refusal leaves the storage as it was.
        Protocol.ErrorCode result = !near ? Protocol.ErrorCode.ERR_NO_STORE
            : things == null ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : hero.Pay(EPropertType.GOLD, fee, () =>
                hero.Bag.Give([.. things.Select(static entry => entry.Thing.Part(entry.Count))]));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            foreach ((Belonging thing, int count) in things!)
            {
                thing.Count -= count;
                // A stack that isn't empty stays and the client gets its new count; an empty one
                // is removed from the shelves and from the client's list.
                if (thing.Count > 0)
                {
                    hero.Send(Answers.SC_WAREHOUSE_CHANGE_ACK([(hero.Id, thing.Entry())]));
                    continue;
                }
                hero.Account.Shelves.Remove(thing);
                hero.Send(Answers.SC_WAREHOUSE_REMOVE_ACK([(hero.Id, thing.Uid)]));
            }
        }
        hero.Send(Answers.SC_WAREHOUSE_WITHDRAW_ACK(result));
    }

    [Request(Protocol.CS_WAREHOUSE_SORTING_REQ)]
    private void Sort(Hero hero, uint keeper)
    {
        bool near = IsNear(hero, keeper);
        hero.Send(Answers.SC_WAREHOUSE_SORTING_ACK(near ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_STORE));
        if (near)
        {
            Dictionary<uint, CGameTable.SItemData> rows = hero.Zone.Data.Items;
            // Sorted by type, then by grade from high to low, then by index. Items equal in all
            // three keep their order, because the sort is stable. The new order is stored, so it
            // lasts.
            hero.Account.Shelves = [.. hero.Account.Shelves
                .OrderBy(thing => rows[thing.Index].Item_Type)
                .ThenByDescending(thing => rows[thing.Index].Grade)
                .ThenBy(static thing => thing.Index)];
            // The client needs the whole list again, because the short answer above doesn't
            // contain the new order.
            TellAll(hero);
        }
    }

    [Request(Protocol.CS_WAREHOUSE_SLOT_EXPANSION_REQ)]
    private void Expand(Hero hero)
    {
        CGameTable.CGameConfig config = hero.Zone.Data.Config;
        int places = hero.Account.ShelfPlaces;
        // The price depends on the places owned now, so it must be read before ShelfPlaces grows.
        int price = CGameUtility.GetStorageExpansionCost(config, places);
        // The limit is checked before Pay, so nobody pays for places that can't be added.
        Protocol.ErrorCode result = places >= CGameUtility.GetMostStorage(config) ? Protocol.ErrorCode.ERR_WAREHOUSE_NO_SPACE
            : hero.Pay(EPropertType.DIA, price);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Account.ShelfPlaces += Account.ShelfRow;
        }
        hero.Send(Answers.SC_WAREHOUSE_SLOT_EXPANSION_ACK(result, hero.Account.ShelfPlaces));
    }

    /// <summary>
    /// The person must be the named one, be near enough and run a shop of the storage type. A
    /// person without a known store doesn't count.
    /// </summary>
    private static bool IsNear(Hero hero, uint placement) =>
        hero.Zone.Entities.OfType<Person>().Any(person =>
            person.Placement.Index == placement
                && person.DistanceTo(hero) <= Reach
                && hero.Zone.Data.Stores.GetValueOrDefault(person.Placement.Store).Store_Type == ENpcShopType.NST_STORAGE);

    /// <summary>The requested items; null if one is missing or there are too few.</summary>
    private static List<(Belonging Thing, int Count)>? Find(List<CNetData.CItemSimpleDataUID> wanted, List<Belonging> from)
    {
        List<(Belonging, int)> things = [];
        foreach (CNetData.CItemSimpleDataUID stack in wanted)
        {
            int count = stack.m_nItemCnt;
            // One bad entry rejects the whole list. Naming a stack twice is refused as well: two
            // requests for 60 from a stack of 100 would each pass the count check, but together
            // take 120.
            if (from.Find(thing => thing.Uid == stack.m_lItemUID) is not { } thing
                || count < 1
                || count > thing.Count
                || things.Exists(entry => entry.Item1 == thing))
            {
                return null;
            }
            things.Add((thing, count));
        }
        // An empty request is treated as invalid, so callers never get an empty list.
        return things.Count > 0 ? things : null;
    }

    /// <summary>Puts an item into the storage, first on stacks with free room.</summary>
    private void Put(Hero hero, Belonging thing, int count)
    {
        int left = count;
        // For example, 15 pieces and one stack with room for 10: the stack gets 10, and the other
        // 5 become a new entry below. Full stacks have room 0 and are passed over.
        foreach ((Belonging stack, int room) in Stacks(hero, thing))
        {
            int more = Math.Min(left, room);
            if (more > 0)
            {
                (stack.Count, left) = (stack.Count + more, left - more);
                hero.Send(Answers.SC_WAREHOUSE_CHANGE_ACK([(hero.Id, stack.Entry())]));
            }
        }
        if (left > 0)
        {
            // The stack keeps its Uid only if all of it moves as one new entry. If a part stays in
            // the bag or went to other stacks, the entry gets a new number, so that two stacks
            // never share one.
            Belonging stored = thing.Part(left).Made(left == thing.Count ? thing.Uid : World.Accounts.NextThing());
            hero.Account.Shelves.Add(stored);
            TellStored(hero, stored);
        }
    }

    /// <summary>Number of free places that items of one kind need.</summary>
    private static int NewPlaces(Hero hero, List<(Belonging Thing, int Count)> same)
    {
        // At least 1, because this is the divisor below.
        int most = Math.Max(1, hero.Zone.Data.Items[same[0].Thing.Index].Stack_Count);
        int left = same.Sum(static entry => entry.Count) - Stacks(hero, same[0].Thing).Sum(static stack => stack.Room);
        // Rounds up: with stacks of 100, a rest of 5 needs (5 + 99) / 100 = 1 place, and a rest of
        // 205 needs 3.
        return left > 0 ? (left + most - 1) / most : 0;
    }

    /// <summary>Stacks in the storage to which the item can be added, with their free room.</summary>
    private static List<(Belonging Stack, int Room)> Stacks(Hero hero, Belonging thing) =>
        [.. hero.Account.Shelves.Where(stored => stored.Index == thing.Index && stored.Enchant == thing.Enchant)
            .Select(stored => (stored, Math.Max(0, hero.Zone.Data.Items[thing.Index].Stack_Count - stored.Count)))];

    private static void TellAll(Hero hero)
    {
        List<Belonging[]> parts = [.. hero.Account.Shelves.Chunk(EachMessage)];
        // Runs at least once, so that an empty storage is reported too. The last message carries
        // the flag 1: 250 items go out as 100, 100 and 50, with the flag on the third.
        for (int part = 0; part < Math.Max(1, parts.Count); part++)
        {
            Belonging[] things = parts.ElementAtOrDefault(part) ?? [];
            hero.Send(Answers.SC_WAREHOUSE_LIST_ACK(0, hero.Account.ShelfPlaces, part >= parts.Count - 1 ? 1 : 0,
                [.. things.Select(thing => thing.Entry())]));
        }
    }

    /// <summary>
    /// Reports one new entry. The message is put together by hand, and the item's entry writes
    /// itself at the end, so the order of the Add calls must stay.
    /// </summary>
    private static void TellStored(Hero hero, Belonging thing)
    {
        var msg = new CNetMsg(Protocol.SC_WAREHOUSE_ADD_ACK);
        msg.Add(1);
        msg.Add(hero.Id);
        msg.Add(0);
        thing.Entry().Add(msg);
        hero.Send(msg);
    }
}
