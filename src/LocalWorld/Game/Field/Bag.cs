namespace Tiv.LocalWorld.Game;

/// <summary>The items that a character carries. The client is told every change at once.</summary>
internal sealed class Bag(Hero hero, GameData data)
{
    private Character Character => hero.Character;

    public Protocol.ErrorCode Give(Goods goods) => Give([goods]);

    /// <summary>Adds items, first to stacks with free room. If one doesn't fit, none is added. Runes have a place of their own.</summary>
    /// <param name="freed">Number of places that become free right afterwards.</param>
    public Protocol.ErrorCode Give(List<Goods> all, int freed = 0)
    {
        ILookup<bool, Goods> areRunes = all.ToLookup(goods => data.Runes.Contains(goods.Index));
        Protocol.ErrorCode result = GiveThings([.. areRunes[false]], freed);
        if (result == Protocol.ErrorCode.ERR_SUCCESS && areRunes.Contains(true))
        {
            BagRequests.GiveRunes(hero, areRunes[true]);
        }
        return result;
    }

    /// <summary>Like <see cref="Give(List{Goods}, int)"/>, but potions above the limit come by mail. Refusing them would also hold back the other items of the reward.</summary>
    public Protocol.ErrorCode GiveOrSend(List<Goods> all, int freed = 0)
    {
        Protocol.ErrorCode result = Give(all, freed);
        if (result != Protocol.ErrorCode.ERR_ITEM_HAVE_REWARD)
        {
            return result;
        }
        all.ForEach(Deliver);
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>Adds an item that can't be offered again. What doesn't fit comes by mail.</summary>
    public void Deliver(Goods goods) => hero.Zone.World.Get<PostRequests>().Deliver(hero.Id, goods);

    private Protocol.ErrorCode GiveThings(List<Goods> all, int freed)
    {
        int places = Character.BagSize - Character.Bag.Count + freed;
        foreach (Goods goods in all
            .GroupBy(static goods => (goods.Index, goods.Enchant))
            .Select(static same => same.First() with { Count = same.Sum(static goods => goods.Count) }))
        {
            if (data.Items.GetValueOrDefault(goods.Index) is not { } row || goods.Count <= 0)
            {
                return Protocol.ErrorCode.ERR_INVALID_ITEM;
            }
            int ofKind = all
                .Where(other => data.Items.GetValueOrDefault(other.Index)?.ItemMaxHaveType == row.ItemMaxHaveType)
                .Sum(static other => other.Count);
            if (!MayCarry(row, ofKind))
            {
                return Protocol.ErrorCode.ERR_ITEM_HAVE_REWARD;
            }
            places -= NewPlaces(goods, row);
        }
        if (places < 0)
        {
            return Protocol.ErrorCode.ERR_INVEN_NO_SPACE;
        }
        all.ForEach(Put);
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>Adds an item without checking for free room.</summary>
    public void Add(Belonging thing)
    {
        Character.Bag.Add(thing);
        TellAdded(thing);
        if (thing.Offered.Length > 0)
        {
            StoneRequests.OfferWaiting(hero);
        }
    }

    public void Take(Belonging thing, int count)
    {
        thing.Count -= count;
        if (thing.Count > 0)
        {
            TellChanged(thing);
            return;
        }
        Character.Bag.Remove(thing);
        foreach (ulong[] worn in (ulong[][])[.. Character.Worn, Character.Stones])
        {
            int slot = Array.IndexOf(worn, thing.Uid);
            if (slot >= 0)
            {
                worn[slot] = 0;
            }
        }
        hero.Send(Answers.SC_ITEM_REMOVE_ACK([(hero.Id, thing.Uid, 0)]));
    }

    /// <summary>Number of items that can be used up: neither locked nor worn.</summary>
    public int CountFree(uint index) => Free(index).Sum(static thing => thing.Count);

    /// <summary>Checks whether enough items can be used up. If they are only locked, the refusal says so.</summary>
    public Protocol.ErrorCode CheckFree(uint index, long count) => CountFree(index) >= count ? Protocol.ErrorCode.ERR_SUCCESS
        : Character.Bag.Exists(thing => thing.Index == index && thing.Locked) ? Protocol.ErrorCode.ERR_IS_SAFELOCK_ITEM
        : Protocol.ErrorCode.ERR_NO_ITEM_COUNT;

    public void TakeFree(uint index, long count)
    {
        foreach (Belonging thing in Free(index).ToArray())
        {
            int taken = (int)Math.Min(count, thing.Count);
            if (taken > 0)
            {
                Take(thing, taken);
                count -= taken;
            }
        }
    }

    public bool IsWorn(Belonging thing) => Character.Worn.Any(worn => worn.Contains(thing.Uid)) || Character.Stones.Contains(thing.Uid);

    public void TellAll()
    {
        const int EachMessage = 120;
        List<Belonging[]> parts = [.. Character.Bag.Chunk(EachMessage)];
        for (int part = 0; part < Math.Max(1, parts.Count); part++)
        {
            Belonging[] things = parts.ElementAtOrDefault(part) ?? [];
            hero.Send(Answers.SC_ITEM_INVEN_LIST_ACK(0, part >= parts.Count - 1 ? 1 : 0, [.. things.Select(thing => thing.Entry())]));
        }
    }

    /// <summary>Whether the character may carry more of an item. Only potions have a limit.</summary>
    public bool MayCarry(CGameTable.SItemData row, int count)
    {
        if (row.ItemMaxHaveType == EItemMaxHaveType.ICLT_NONE)
        {
            return true;
        }
        int carried = Character.Bag
            .Where(thing => data.Items.GetValueOrDefault(thing.Index)?.ItemMaxHaveType == row.ItemMaxHaveType)
            .Sum(static thing => thing.Count);
        return carried + count <= hero.Ability.m_nMaxItemCountHP;
    }

    public bool HasRoom(Goods goods) =>
        !data.Items.TryGetValue(goods.Index, out CGameTable.SItemData? row)
            || NewPlaces(goods, row) <= Character.BagSize - Character.Bag.Count;

    private int NewPlaces(Goods goods, CGameTable.SItemData row)
    {
        int most = Math.Max(1, row.Stack_Count);
        int left = goods.Count - Stacks(goods, most).Sum(thing => most - thing.Count);
        return left > 0 ? (left + most - 1) / most : 0;
    }

    private IEnumerable<Belonging> Free(uint index) =>
        Character.Bag.Where(thing => thing.Index == index && !thing.Locked && !IsWorn(thing));

    private IEnumerable<Belonging> Stacks(Goods goods, int most) =>
        Character.Bag.Where(thing => thing.Index == goods.Index && thing.Enchant == goods.Enchant && thing.Count < most);

    private void Put(Goods goods)
    {
        int most = Math.Max(1, data.Items[goods.Index].Stack_Count);
        int left = goods.Count;
        foreach (Belonging thing in Stacks(goods, most).ToArray())
        {
            int more = Math.Min(left, most - thing.Count);
            if (more > 0)
            {
                (thing.Count, left) = (thing.Count + more, left - more);
                TellChanged(thing);
            }
        }
        for (; left > 0; left -= most)
        {
            Add((goods with { Count = Math.Min(left, most) }).Made(hero.Zone.World.Accounts.NextThing()));
        }
    }

    private void TellAdded(Belonging thing)
    {
        hero.Send(Answers.SC_ITEM_ADD_ACK([(hero.Id, 0, thing.Entry())]));
    }

    public void TellChanged(Belonging thing)
    {
        hero.Send(Answers.SC_ITEM_CHANGE_ACK([(hero.Id, thing.Entry())]));
    }
}
