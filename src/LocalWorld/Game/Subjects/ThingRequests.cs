/*
 * Handles a player's items from the ground to the bag and from the bag to the body. Drops come in
 * through PickUp, Gather or Hand, and all three end in TellTaken, which informs the party and the
 * quests. Worn equipment is an array of item UIDs by slot for the present set, where 0 means
 * empty; the items themselves are looked up on the character. Methods that alter it send their
 * answer first and then call Changed, which refreshes the hero and shows the new look to the
 * others.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Picking up, equipping, using, sorting and throwing away items.</summary>
internal sealed partial class ThingRequests(World world) : Requests(world)
{
    /// <summary>
    /// Greatest distance from which a drop can be picked up; exactly this distance is still
    /// allowed.
    /// </summary>
    private const float Reach = 3;

    /// <summary>Seconds before the set of equipment can be changed again. A little less than in the client, whose pause begins earlier.</summary>
    private const double SetRest = 9;

    /// <summary>
    /// An item's data names just one slot, so a pair lets an item for the left side be worn on the
    /// right too. It doesn't work the other way round.
    /// </summary>
    private static readonly (EItemEquipSlot Left, EItemEquipSlot Right)[] s_pairs =
    [
        (EItemEquipSlot.IES_RING_L, EItemEquipSlot.IES_RING_R),
        (EItemEquipSlot.IES_EARRING_L, EItemEquipSlot.IES_EARRING_R),
        (EItemEquipSlot.IES_BRACELET_L, EItemEquipSlot.IES_BRACELET_R),
    ];

    /// <summary>Shows other players an action of the character: using an object, an emote, or picking something up.</summary>
    [Request(Protocol.CS_ZONE_PLAYER_ACTION_REQ)]
    private void Act(Hero hero, int action, uint index, Vector3 unused, float unused2)
    {
        // Only emotes need a check of ownership; other actions are accepted as sent.
        bool may = action != (int)CActorBase.EActionType.AT_SOCIAL || EmoteRequests.Owns(hero, (int)index);
        Protocol.ErrorCode result = may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_CANNOT_EMOTICON;
        hero.Send(Answers.SC_ZONE_PLAYER_ACTION_ACK(result, action, 0));
        if (!may || !hero.IsInField)
        {
            return;
        }
        CNetMsg news = Answers.SC_ZONE_PLAYER_ACTION_NOTI(hero.Id, (CActorBase.EActionType)action, index, hero.Position, hero.Facing);
        hero.Zone.Tell(hero, news, except: hero);
    }

    [Request(Protocol.CS_ITEM_PICKUP_REQ)]
    private void PickUp(Hero hero, uint id) => hero.Session.AnswerFirst(() =>
    {
        var drop = hero.Zone.Find(id) as Drop;
        // The first condition that applies decides the answer. Taking the goods comes last,
        // because it has an effect and must not happen for a drop that is too far away or belongs
        // to someone else. A fault result other than 0 replaces all checks. Owner 0 means that
        // anyone may take the drop; for a shared drop the owner is a party's Uid, so a player
        // without a party doesn't match.
        Protocol.ErrorCode result = World.Faults.PickUpResult != 0 ? (Protocol.ErrorCode)World.Faults.PickUpResult
            : !hero.IsAlive ? Protocol.ErrorCode.ERR_NO_HP
            : drop == null ? Protocol.ErrorCode.ERR_INVALID_TARGET
            : hero.DistanceTo(drop) > Reach ? Protocol.ErrorCode.ERR_OVER_DISTANCE
            : drop.Owner != 0
                && drop.Owner != (drop.IsShared ? World.Get<PartyRequests>().Find(hero)?.Uid : hero.Id) ? Protocol.ErrorCode.ERR_NOT_OWNER
            : AutoDissolveRequests.Take(hero, drop.Goods);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            Take(hero, drop!);
        }
        return Answers.SC_ITEM_PICKUP_ACK(id, result);
    });

    /// <summary>Collects items that the player has left on a map and can't return to.</summary>
    public void Gather(Hero hero, Zone zone)
    {
        // The array is needed because Take removes drops from the zone while the loop runs. Finder
        // is compared rather than Owner, since the owner of a shared drop is the party.
        foreach (Drop drop in zone.Entities.OfType<Drop>().Where(drop => drop.Finder == hero.Id).ToArray())
        {
            // Goods are delivered directly here, without the step through AutoDissolveRequests
            // that PickUp and Hand use, and no result is checked.
            hero.Bag.Deliver(drop.Goods);
            Take(hero, drop);
        }
    }

    /// <summary>Gives the player an item that was gathered. If it doesn't fit into the bag, it is dropped on the ground.</summary>
    public void Hand(Hero hero, Goods goods, Vector3 at)
    {
        if (AutoDissolveRequests.Take(hero, goods) == Protocol.ErrorCode.ERR_SUCCESS)
        {
            TellTaken(hero, goods);
        }
        else
        {
            hero.Zone.Lay(hero.Zone.Heap(goods, hero), at, hero.Id);
        }
    }

    /// <summary>
    /// The drop is removed from its own zone and not from the hero's, because Gather may be called
    /// for a zone that the hero is no longer in.
    /// </summary>
    private void Take(Hero hero, Drop drop)
    {
        drop.Zone.Remove(drop, EDisappearType.ED_Normal);
        TellTaken(hero, drop.Goods);
    }

    private void TellTaken(Hero hero, Goods goods)
    {
        World.Get<PartyRequests>().TellFind(hero, goods.Index);
        World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_GET, goods.Index, goods.Count);
    }

    /// <summary>
    /// Puts an item into a slot of the present set. The answer is sent on failure as well, with
    /// item index 0 if the item wasn't found.
    /// </summary>
    [Request(Protocol.CS_ITEM_EQUIP_REQ)]
    private void Equip(Hero hero, int slot, ulong uid)
    {
        Belonging? thing = hero.Character.Find(uid);
        Protocol.ErrorCode result = MayWear(hero, slot, thing);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            ulong[] worn = hero.Character.WornNow;
            int before = Array.IndexOf(worn, uid);
            // An item that is already worn moves: a ring going from left to right leaves the left
            // slot at 0, so one UID never stands in two slots. Whatever was in the new slot is
            // simply overwritten, because the array holds just UIDs.
            if (before >= 0)
            {
                worn[before] = 0;
            }
            worn[slot] = uid;
        }
        hero.Send(Answers.SC_ITEM_EQUIP_ACK(hero.Id, result, slot, uid, thing?.Index ?? 0));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            Changed(hero);
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_EQUIP, thing!.Index);
        }
    }

    [Request(Protocol.CS_ITEM_UNEQUIP_REQ)]
    private void TakeOff(Hero hero, int slot)
    {
        // The range is tested before the array is read, so a wrong slot number gives an error
        // answer instead of an exception.
        bool worn = slot is >= 0 and < Character.Slots && hero.Character.WornNow[slot] != 0;
        if (worn)
        {
            hero.Character.WornNow[slot] = 0;
        }
        Protocol.ErrorCode result = worn ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_INVALID_ITEM;
        hero.Send(Answers.SC_ITEM_UNEQUIP_ACK(hero.Id, result, slot, hero.Character.WornSet));
        if (worn)
        {
            Changed(hero);
        }
    }

    /// <summary>
    /// Empties all slots of the present set and its soul stones, and tells the client which places
    /// were filled.
    /// </summary>
    [Request(Protocol.CS_ITEM_UNEQUIP_PARTSET_REQ)]
    private void TakeAllOff(Hero hero)
    {
        ulong[] worn = hero.Character.WornNow;
        // The filled slots have to be listed before the array is cleared, since the answer needs
        // them.
        int[] slots = [.. Enumerable.Range(0, worn.Length).Where(slot => worn[slot] != 0)];
        Array.Clear(worn);
        ulong[] stones = hero.Character.Stones;
        // The stones of both sets lie in one array, one block after the other. Set 0 starts at
        // place 0 and set 1 at MAX_EQUIP_SOUL_STONE_SLOT, and the places in the answer count
        // across the whole array.
        int first = hero.Character.WornSet * CNetData.MAX_EQUIP_SOUL_STONE_SLOT;
        int[] set = [.. Enumerable.Range(first, CNetData.MAX_EQUIP_SOUL_STONE_SLOT).Where(place => stones[place] != 0)];
        Array.ForEach(set, place => stones[place] = 0);
        hero.Send(Answers.SC_ITEM_UNEQUIP_PARTSET_ACK(hero.Id, 0, [.. slots], [.. set]));
        Changed(hero);
    }

    /// <summary>
    /// Switches between the two sets of equipment. A wrong number is reported before the pause is
    /// looked at, and a refused request doesn't prolong the pause.
    /// </summary>
    [Request(Protocol.CS_PLAYER_SELECT_PARTSET_REQ)]
    private void ChooseSet(Hero hero, int set)
    {
        Protocol.ErrorCode result = set is not (0 or 1) ? Protocol.ErrorCode.ERR_WRONG_PARAMETER
            : hero.Zone.Time < hero.SetRestsUntil ? Protocol.ErrorCode.ERR_COOLTIME : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            (hero.Character.WornSet, hero.SetRestsUntil) = (set, hero.Zone.Time + SetRest);
        }
        // This is read after the switch, so the answer lists the new set on success and the
        // unchanged one on refusal, which lets the client return to the right state.
        hero.Send(Answers.SC_PLAYER_SELECT_PARTSET_ACK(hero.Id, hero.Character.WornSet, result,
            [.. Enumerable.Range(0, CNetData.MAX_PLAYER_PART).Select(part => hero.Character.WornIn((EItemEquipSlot)part)?.Index ?? 0)]));
        Changed(hero);
    }

    [Request(Protocol.CS_ITEM_DELETE_REQ)]
    private void Delete(Hero hero, ulong item, int count)
    {
        Belonging? thing = hero.Character.Find(item);
        // The item must exist, be unlocked and not worn, and its data must allow destroying it.
        // The count has to lie between 1 and the size of the stack.
        bool may = thing is { Locked: false }
            && count > 0
            && count <= thing.Count
            && !hero.Bag.IsWorn(thing)
            && hero.Zone.Data.Items[thing.Index].Destroy_Check;
        // Runes are looked at only if everything else is fine, so the player is told to remove
        // them just when that would help. The order also keeps a missing item from being read.
        Protocol.ErrorCode result = !may ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : Array.Exists(thing!.Runes, static rune => rune != 0) ? Protocol.ErrorCode.ERR_UNEQUIP_RUNE
            : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Bag.Take(thing!, count);
        }
        hero.Send(Answers.SC_ITEM_DELETE_ACK(result));
    }

    [Request(Protocol.CS_ITEM_INVEN_SORTING_REQ)]
    private void Sort(Hero hero)
    {
        // Within a group, higher grades come first and items without data last. The UID as final
        // key gives equal items a fixed order, so sorting twice yields the same bag.
        hero.Character.Bag = [.. hero.Character.Bag.OrderBy(thing => Group(hero.Zone.Data.Items.GetValueOrDefault(thing.Index)))
            .ThenByDescending(thing => hero.Zone.Data.Items.GetValueOrDefault(thing.Index)?.Grade)
            .ThenBy(static thing => thing.Index)
            .ThenBy(static thing => thing.Uid)];
        hero.Send(Answers.SC_ITEM_INVEN_SORTING_ACK(0));
        hero.Bag.TellAll();
    }

    /// <summary>Order of items in the sorted bag: equipment, then consumables, then the rest.</summary>
    private static int Group(CGameTable.SItemData? row) =>
        row is CGameTable.SItemDataEquip or CGameTable.SItemDataAccessory ? 0 : row is CGameTable.SItemDataConsumption ? 1 : 2;

    /// <summary>
    /// Refresh has to come first, so that the look is built from the new equipment. The player is
    /// left out because the answer to the request has already told them.
    /// </summary>
    private static void Changed(Hero hero)
    {
        hero.Refresh();
        hero.Zone.Tell(hero, Look(hero), except: hero);
    }

    /// <summary>Shows the character's changed look to all players who see it, and to its own player.</summary>
    public static void Show(Hero hero) => hero.Zone.Tell(hero, Look(hero));

    /// <summary>
    /// Takes the look from the hero's full record, reducing the parts to their item indexes.
    /// </summary>
    private static CNetMsg Look(Hero hero)
    {
        var record = (CNetData.CPlayerData)hero.Record();
        return Answers.SC_ZONE_PLAYER_MODIFY_NOTI(hero.Id, [.. record.m_PartItem.Select(static part => part.m_item_index)],
            record.m_blWeaponSoulEffect, record.m_nPetTransIndex);
    }

    /// <summary>
    /// Checks in order whether the item is known, the slot fits and the class may use it. Equip
    /// relies on the test of the slot's range, as it writes to that slot without a further check.
    /// </summary>
    private static Protocol.ErrorCode MayWear(Hero hero, int slot, Belonging? thing)
    {
        if (thing == null || hero.Zone.Data.Items.GetValueOrDefault(thing.Index) is not { } row)
        {
            return Protocol.ErrorCode.ERR_INVALID_ITEM;
        }
        if (slot is < 0 or >= Character.Slots
            || !(row.Equip_Slot == (EItemEquipSlot)slot || s_pairs.Contains((row.Equip_Slot, (EItemEquipSlot)slot))))
        {
            return Protocol.ErrorCode.ERR_NO_ITEM_TYPE;
        }
        return CGameUtility.IsUseClass((EPlayerClass)hero.Character.Class, row.UseClass)
            ? Protocol.ErrorCode.ERR_SUCCESS
            : Protocol.ErrorCode.ERR_NO_CLASS;
    }
}
