/*
 * Handles bag size, item locks, runes and worn soul stones, all kept on the hero's Character.
 * Requests check their conditions first, change the character only if these hold, and answer with
 * a result either way. Runes are a dictionary from index to count, apart from the bag's places.
 * TellRunes(hero) fills it from the written state and has to run before runes are given or taken,
 * because those methods begin with an empty dictionary if there is none.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Requests about the bag: more places, locked items, runes and soul stones.</summary>
internal sealed partial class BagRequests(World world) : Requests(world)
{
    private const int Row = 5;

    /// <summary>Sends the list of runes, which clients don't ask for.</summary>
    public static void TellRunes(Hero hero)
    {
        // Read only once; afterwards the dictionary in memory is what counts. An index may occur
        // only once in the written list, or ToDictionary throws.
        hero.Character.Runes ??= WorldText.Things(hero.Written("Runes"))
            .ToDictionary(static goods => goods.Index, static goods => goods.Count);
        TellRunes(hero, Answers.SC_RUNE_INVEN_LIST_ACK, hero.Character.Runes.Keys);
    }

    [Request(Protocol.CS_ITEM_SAFELOCK_LIST_REQ)]
    private void Locks(Hero hero)
    {
        Belonging[] locked = [.. hero.Character.Bag.Where(static thing => thing.Locked)];
        hero.Send(Answers.SC_ITEM_SAFELOCK_LIST_ACK(hero.Id,
            [.. locked.Select(thing => new CNetData.CItemSafeLock { m_lDBKeyUID = thing.Uid, m_lItemUID = thing.Uid })]));
    }

    [Request(Protocol.CS_ITEM_SAFELOCK_ADD_REQ)]
    private void Lock(Hero hero, uint unused, ulong uid) =>
        Lock(hero, uid, Answers.SC_ITEM_SAFELOCK_ADD_ACK, locked: true, Protocol.ErrorCode.ERR_ALEADY_SAFELOCK_ITEM);

    [Request(Protocol.CS_ITEM_SAFELOCK_DEL_REQ)]
    private void Unlock(Hero hero, uint unused, ulong uid) =>
        Lock(hero, uid, Answers.SC_ITEM_SAFELOCK_DEL_ACK, locked: false, Protocol.ErrorCode.ERR_NO_SAFELOCK_ITEM);

    /// <summary>
    /// Serves both locking and unlocking. An item that is already in the wanted state gets the
    /// caller's own error code, and the answer is sent in each case.
    /// </summary>
    private static void Lock(Hero hero, ulong uid,
        Func<Protocol.ErrorCode, uint, ulong, CNetMsg> say, bool locked, Protocol.ErrorCode already)
    {
        Belonging? thing = hero.Character.Find(uid);
        Protocol.ErrorCode result =
            thing == null ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : thing.Locked == locked ? already
            : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            thing!.Locked = locked;
        }
        hero.Send(say(result, hero.Id, uid));
    }

    [Request(Protocol.CS_INVEN_ITEM_SLOT_EXPANSION_REQ)]
    private void Grow(Hero hero, InvenSlotExpandType way)
    {
        CGameTable.CGameConfig config = hero.Zone.Data.Config;
        // The size is checked before paying, so a full-grown bag costs nothing. With a maximum of
        // 200, a bag of 195 may still grow to 200, but one of 196 may not. The price depends on
        // the size before growing.
        Protocol.ErrorCode result = hero.Character.BagSize + Row > config.Max_Inventory_Size ? Protocol.ErrorCode.ERR_WRONG_PARAMETER
            : Pay(hero, config.BagPrice(hero.Character.BagSize), way);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Character.BagSize += Row;
        }
        hero.Send(Answers.SC_INVEN_ITEM_SLOT_EXPANSION_ACK(result, hero.Character.BagSize));
    }

    /// <summary>
    /// An unknown way of paying is refused without taking anything.
    /// </summary>
    private static Protocol.ErrorCode Pay(Hero hero, CGameTable.SBagPrice price, InvenSlotExpandType way) => way switch
    {
        InvenSlotExpandType.ISET_DIA => hero.Pay(EPropertType.DIA, price.Diamonds),
        InvenSlotExpandType.ISET_ITEM_EVENT => hero.Pay([new(price.EventItem, price.EventItemCount)]),
        InvenSlotExpandType.ISET_ITEM_BELONG => hero.Pay([new(price.Item, price.ItemCount)]),
        _ => Protocol.ErrorCode.ERR_WRONG_PARAMETER,
    };

    /// <summary>Wears a soul stone. Places 0 to 6 belong to the first set of equipment, 7 to 13 to the second.</summary>
    [Request(Protocol.CS_STONE_EQUIP_REQ)]
    private void SetStone(Hero hero, int place, ulong uid)
    {
        Belonging? stone = hero.Character.Find(uid);
        // Both sets use the same order of stone types, so the remainder gives the type: place 9
        // needs the type of place 2. The range is checked here because the place is later used as
        // an index without another check.
        bool fits = place >= 0 && place < hero.Character.Stones.Length && stone != null
            && hero.Zone.Data.Items.GetValueOrDefault(stone.Index) is CGameTable.SItemDataSoulStone row
            && CSoulStoneHelper.EquipSlotToStoneType(row.Equip_Slot) == (EStoneType)(place % CNetData.MAX_EQUIP_SOUL_STONE_SLOT);
        Wear(hero, place, uid, fits);
    }

    [Request(Protocol.CS_STONE_UNEQUIP_REQ)]
    private void TakeStoneOff(Hero hero, int place) => SetStone(hero, place, 0, hero.Character.Stones.ElementAtOrDefault(place) != 0,
        result => Answers.SC_STONE_UNEQUIP_ACK(hero.Id, result, place));

    /// <summary>
    /// The caller decides with the last argument whether the stone may be worn. If it is true, the
    /// place must be within the character's stones, as it is written directly.
    /// </summary>
    public static void Wear(Hero hero, int place, ulong stone, bool may) =>
        SetStone(hero, place, stone, may, result => Answers.SC_STONE_EQUIP_ACK(hero.Id, result, place, stone, 0));

    /// <summary>Changes the soul stone of a place if that is allowed, and answers the request.</summary>
    private static void SetStone(Hero hero, int place, ulong uid, bool may, Func<Protocol.ErrorCode, CNetMsg> say)
    {
        if (may)
        {
            hero.Character.Stones[place] = uid;
        }
        hero.Send(say(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_INVALID_ITEM));
        if (may)
        {
            hero.Refresh();
        }
    }

    /// <summary>Removes all runes from an item, free of charge.</summary>
    [Request(Protocol.CS_ALL_UNEQUIP_RUNE_REQ)]
    private void TakeRunesOut(Hero hero, ulong equipmentUid)
    {
        Belonging? thing = hero.Character.Find(equipmentUid);
        // Copied before the item's array is cleared, otherwise there would be nothing left to give
        // back. A 0 is an empty socket, and an unknown item yields an empty list and so an error.
        uint[] runes = [.. (thing?.Runes ?? []).Where(static rune => rune != 0)];
        if (runes.Length > 0)
        {
            Array.Clear(thing!.Runes);
            hero.Bag.TellChanged(thing);
            GiveRunes(hero, runes.Select(static rune => new Goods(rune)));
            hero.Refresh();
        }
        hero.Send(Answers.SC_ALL_UNEQUIP_RUNE_ACK(runes.Length > 0 ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_INVALID_ITEM));
    }

    /// <summary>Removes runes. False if the character has too few.</summary>
    public static bool TakeRunes(Hero hero, uint rune, int count)
    {
        Dictionary<uint, int> held = hero.Character.Runes ??= [];
        // All or nothing: too few runes change nothing. Taking 2 of 3 reports the new amount,
        // while taking 3 of 3 removes the entry and reports the removal.
        if (held.GetValueOrDefault(rune) < count)
        {
            return false;
        }
        held[rune] -= count;
        if (held[rune] > 0)
        {
            TellRunes(hero, Answers.SC_RUNE_CHANGE_ACK, [rune]);
            return true;
        }
        held.Remove(rune);
        hero.Send(Answers.SC_RUNE_REMOVE_ACK([rune]));
        return true;
    }

    /// <summary>Adds runes. They don't use places of the bag.</summary>
    public static void GiveRunes(Hero hero, IEnumerable<Goods> runes)
    {
        Dictionary<uint, int> held = hero.Character.Runes ??= [];
        // Remembered before anything is added, because clients are told of new kinds and of
        // changed amounts by different messages. If A is held and A and B are given, A goes out as
        // changed and B as added.
        uint[] before = [.. held.Keys];
        HashSet<uint> given = [];
        foreach (Goods rune in runes)
        {
            held[rune.Index] = held.GetValueOrDefault(rune.Index) + rune.Count;
            given.Add(rune.Index);
        }
        TellRunes(hero, Answers.SC_RUNE_CHANGE_ACK, given.Intersect(before));
        TellRunes(hero, Answers.SC_RUNE_ADD_ACK, given.Except(before));
    }

    /// <summary>Removes runes; if there are too few, all of them.</summary>
    public static void TakeRunes(Hero hero, IEnumerable<KeyValuePair<uint, int>> runes)
    {
        // A kind that isn't held counts as 0, falls to 0 or below and is reported as removed. The
        // given sequence is gone through twice, here and for the message, so it must yield the
        // same entries both times.
        Dictionary<uint, int> held = hero.Character.Runes ??= [];
        List<uint> gone = [];
        foreach ((uint rune, int count) in runes)
        {
            held[rune] = held.GetValueOrDefault(rune) - count;
            if (held[rune] <= 0)
            {
                held.Remove(rune);
                gone.Add(rune);
            }
        }
        TellRunes(hero, Answers.SC_RUNE_CHANGE_ACK, runes.Select(static rune => rune.Key).Except(gone));
        hero.Send(Answers.SC_RUNE_REMOVE_ACK(gone));
    }

    /// <summary>
    /// Amounts are looked up in the character's runes, so each index told must still be held.
    /// Removed runes therefore go out by SC_RUNE_REMOVE_ACK, which carries only indexes.
    /// </summary>
    private static void TellRunes(Hero hero, Func<List<CNetData.RuneItem>, CNetMsg> say, IEnumerable<uint> runes)
    {
        uint[] told = [.. runes];
        hero.Send(say([.. told.Select(rune => new CNetData.RuneItem { index = rune, amount = hero.Character.Runes![rune] })]));
    }
}
