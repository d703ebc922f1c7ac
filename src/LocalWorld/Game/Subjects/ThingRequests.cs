namespace Tiv.LocalWorld.Game;

/// <summary>Picking up, wearing, using, sorting and throwing away.</summary>
internal sealed class ThingRequests(World world) : Requests(world)
{
    private const float Reach = 3;

    /// <summary>A little less than the client's pause, which begins earlier.</summary>
    private const double SetRest = 9;

    private static readonly (EItemEquipSlot Left, EItemEquipSlot Right)[] Pairs =
        [(EItemEquipSlot.IES_RING_L, EItemEquipSlot.IES_RING_R), (EItemEquipSlot.IES_EARRING_L, EItemEquipSlot.IES_EARRING_R), (EItemEquipSlot.IES_BRACELET_L, EItemEquipSlot.IES_BRACELET_R)];

    /// <summary>A gesture that others see: operating, a social one, bending down.</summary>
    [Request(Protocol.CS_ZONE_PLAYER_ACTION_REQ)]
    private void Act(Hero hero, CNetMsg msg)
    {
        int action = msg.GetInt();
        uint index = msg.GetUint();
        bool may = action != (int)CActorBase.EActionType.AT_SOCIAL || EmoteRequests.Owns(hero, (int)index);
        var answer = new CNetMsg(Protocol.SC_ZONE_PLAYER_ACTION_ACK);
        answer.Add((int)(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_CANNOT_EMOTICON));
        answer.Add(action);
        answer.Add(0u);
        hero.Send(answer);
        if (!may || !hero.IsInField)
        {
            return;
        }
        var others = new CNetMsg(Protocol.SC_ZONE_PLAYER_ACTION_NOTI);
        others.Add(hero.Id);
        others.Add(action);
        others.Add(index);
        others.Put(hero.Position);
        others.Add(hero.Facing);
        hero.Zone.Tell(hero, others, except: hero);
    }

    [Request(Protocol.CS_ITEM_PICKUP_REQ)]
    private void PickUp(Hero hero, CNetMsg msg) => hero.Session.AnswerFirst(() =>
    {
        uint id = msg.GetUint();
        var drop = hero.Zone.Find(id) as Drop;
        Protocol.ErrorCode result = World.Faults.PickUpResult != 0 ? (Protocol.ErrorCode)World.Faults.PickUpResult
            : !hero.IsAlive ? Protocol.ErrorCode.ERR_NO_HP
            : drop == null || !msg.IsWhole() ? Protocol.ErrorCode.ERR_INVALID_TARGET
            : hero.DistanceTo(drop) > Reach ? Protocol.ErrorCode.ERR_OVER_DISTANCE
            : drop.Owner != 0 && drop.Owner != (drop.IsShared ? World.Get<PartyRequests>().Find(hero)?.Uid : hero.Id) ? Protocol.ErrorCode.ERR_NOT_OWNER
            : AutoDissolveRequests.Take(hero, drop.Goods);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            Take(hero, drop!);
        }
        var answer = new CNetMsg(Protocol.SC_ITEM_PICKUP_ACK);
        answer.Add(id);
        answer.Add((int)result);
        return answer;
    });

    /// <summary>What still lies somewhere for a player who can't come back for it.</summary>
    public void Gather(Hero hero, Zone zone)
    {
        foreach (Drop drop in zone.Entities.OfType<Drop>().Where(drop => drop.Finder == hero.Id).ToArray())
        {
            hero.Bag.Deliver(drop.Goods);
            Take(hero, drop);
        }
    }

    /// <summary>What the hands have picked goes into the bag. Only what has no room there falls.</summary>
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

    [Request(Protocol.CS_ITEM_EQUIP_REQ)]
    private void Equip(Hero hero, CNetMsg msg)
    {
        int slot = msg.GetInt();
        ulong uid = msg.GetUlong();
        Belonging? thing = hero.Character.Find(uid);
        Protocol.ErrorCode result = msg.IsWhole() ? MayWear(hero, slot, thing) : Protocol.ErrorCode.ERR_WRONG_PARAMETER;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            ulong[] worn = hero.Character.WornNow;
            int before = Array.IndexOf(worn, uid);
            if (before >= 0)
            {
                worn[before] = 0;
            }
            worn[slot] = uid;
        }
        var answer = new CNetMsg(Protocol.SC_ITEM_EQUIP_ACK);
        answer.Add(hero.Id);
        answer.Add((int)result);
        answer.Add(slot);
        answer.Add(uid);
        answer.Add(thing?.Index ?? 0);
        hero.Send(answer);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            Changed(hero);
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_EQUIP, thing!.Index);
        }
    }

    [Request(Protocol.CS_ITEM_UNEQUIP_REQ)]
    private void TakeOff(Hero hero, CNetMsg msg)
    {
        int slot = msg.GetInt();
        bool worn = msg.IsWhole() && slot is >= 0 and < Character.Slots && hero.Character.WornNow[slot] != 0;
        if (worn)
        {
            hero.Character.WornNow[slot] = 0;
        }
        var answer = new CNetMsg(Protocol.SC_ITEM_UNEQUIP_ACK);
        answer.Add(hero.Id);
        answer.Add((int)(worn ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_INVALID_ITEM));
        answer.Add(slot);
        answer.Add(hero.Character.WornSet);
        hero.Send(answer);
        if (worn)
        {
            Changed(hero);
        }
    }

    [Request(Protocol.CS_ITEM_UNEQUIP_PARTSET_REQ)]
    private void TakeAllOff(Hero hero, CNetMsg msg)
    {
        ulong[] worn = hero.Character.WornNow;
        int[] slots = [.. Enumerable.Range(0, worn.Length).Where(slot => worn[slot] != 0)];
        Array.Clear(worn);
        ulong[] stones = hero.Character.Stones;
        int first = hero.Character.WornSet * CNetData.MAX_EQUIP_SOUL_STONE_SLOT;
        int[] set = [.. Enumerable.Range(first, CNetData.MAX_EQUIP_SOUL_STONE_SLOT).Where(place => stones[place] != 0)];
        Array.ForEach(set, place => stones[place] = 0);
        var answer = new CNetMsg(Protocol.SC_ITEM_UNEQUIP_PARTSET_ACK);
        answer.Add(hero.Id);
        answer.Add(0);
        answer.Add(slots.Length);
        Array.ForEach(slots, answer.Add);
        answer.Add(set.Length);
        Array.ForEach(set, answer.Add);
        hero.Send(answer);
        Changed(hero);
    }

    [Request(Protocol.CS_PLAYER_SELECT_PARTSET_REQ)]
    private void ChooseSet(Hero hero, CNetMsg msg)
    {
        int set = msg.GetInt();
        Protocol.ErrorCode result = !msg.IsWhole() || set is not (0 or 1) ? Protocol.ErrorCode.ERR_WRONG_PARAMETER
            : hero.Zone.Time < hero.SetRestsUntil ? Protocol.ErrorCode.ERR_COOLTIME : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            (hero.Character.WornSet, hero.SetRestsUntil) = (set, hero.Zone.Time + SetRest);
        }
        var answer = new CNetMsg(Protocol.SC_PLAYER_SELECT_PARTSET_ACK);
        answer.Add(hero.Id);
        answer.Add(hero.Character.WornSet);
        answer.Add((int)result);
        for (int part = 0; part < CNetData.MAX_PLAYER_PART; part++)
        {
            answer.Add(hero.Character.WornIn((EItemEquipSlot)part)?.Index ?? 0);
        }
        hero.Send(answer);
        Changed(hero);
    }

    [Request(Protocol.CS_ITEM_DELETE_REQ)]
    private void Delete(Hero hero, CNetMsg msg)
    {
        Belonging? thing = hero.Character.Find(msg.GetUlong());
        int count = msg.GetInt();
        bool may = msg.IsWhole() && thing is { Locked: false } && count > 0 && count <= thing.Count && !hero.Bag.IsWorn(thing) && hero.Zone.Data.Items[thing.Index].Destroy_Check;
        Protocol.ErrorCode result = !may ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : Array.Exists(thing!.Runes, static rune => rune != 0) ? Protocol.ErrorCode.ERR_UNEQUIP_RUNE
            : Protocol.ErrorCode.ERR_SUCCESS;
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Bag.Take(thing!, count);
        }
        Answer(hero, Protocol.SC_ITEM_DELETE_ACK, result);
    }

    [Request(Protocol.CS_ITEM_INVEN_SORTING_REQ)]
    private void Sort(Hero hero, CNetMsg msg)
    {
        hero.Character.Bag = [.. hero.Character.Bag.OrderBy(thing => Group(hero.Zone.Data.Items.GetValueOrDefault(thing.Index)))
            .ThenByDescending(thing => hero.Zone.Data.Items.GetValueOrDefault(thing.Index)?.Grade).ThenBy(static thing => thing.Index).ThenBy(static thing => thing.Uid)];
        var answer = new CNetMsg(Protocol.SC_ITEM_INVEN_SORTING_ACK);
        answer.Add(0);
        hero.Send(answer);
        hero.Bag.TellAll();
    }

    /// <summary>Gear, then what can be used, then the rest.</summary>
    private static int Group(CGameTable.SItemData? row) => row is CGameTable.SItemDataEquip or CGameTable.SItemDataAccessory ? 0 : row is CGameTable.SItemDataConsumption ? 1 : 2;

    private static void Changed(Hero hero)
    {
        hero.Refresh();
        hero.Zone.Tell(hero, Look(hero), except: hero);
    }

    /// <summary>Another look without other clothes: the player is told as well.</summary>
    public static void Show(Hero hero) => hero.Zone.Tell(hero, Look(hero));

    private static CNetMsg Look(Hero hero)
    {
        var record = (CNetData.CPlayerData)hero.Record();
        var msg = new CNetMsg(Protocol.SC_ZONE_PLAYER_MODIFY_NOTI);
        msg.Add(hero.Id);
        new Wire(msg, reads: false).Records(record.m_PartItem);
        msg.Add(record.m_blWeaponSoulEffect);
        msg.Add(record.m_nPetTransIndex);
        return msg;
    }

    private static Protocol.ErrorCode MayWear(Hero hero, int slot, Belonging? thing)
    {
        if (thing == null || hero.Zone.Data.Items.GetValueOrDefault(thing.Index) is not { } row)
        {
            return Protocol.ErrorCode.ERR_INVALID_ITEM;
        }
        if (slot is < 0 or >= Character.Slots || !(row.Equip_Slot == (EItemEquipSlot)slot || Pairs.Contains((row.Equip_Slot, (EItemEquipSlot)slot))))
        {
            return Protocol.ErrorCode.ERR_NO_ITEM_TYPE;
        }
        return CGameUtility.IsUseClass((EPlayerClass)hero.Character.Class, row.UseClass) ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_CLASS;
    }
}
