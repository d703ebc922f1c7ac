/*
 * Keeps the character's bag, worn gear and carry limits in step with the server. Requests leave
 * the stored items alone; the answers change NetData and then raise signals for the listeners.
 * Count tracks limited items by differences, so the old amount of a stack must be read before its
 * record is replaced or removed. A full list comes in parts: a sort clears IsListRecvDone and the
 * last part sets it again. Single gear changes end in Wear, which updates both the record and the
 * look, while MarkWorn marks the gear for a whole list.
 */
using System.Collections;
using R3;

namespace Tiv;

/// <summary>The character's items: carrying, equipping, using and picking up.</summary>
internal sealed partial class CNetHandler
{
    private const int PickUpAction = 3;
    private const int OperateAction = 1;

    // How a bought item was added to the bag.
    private const int NewStack = 0;
    private const int GrownStack = 1;

    /// <summary>False while the list of items is being received.</summary>
    public bool IsListRecvDone { get; private set; } = true;

    /// <summary>Raised when the gear in this slot has changed.</summary>
    public Signal<EItemEquipSlot> EquipmentChanged { get; } = new();

    /// <summary>Raised when the bag's list, or a part of it, has arrived.</summary>
    public Signal InventoryListed { get; } = new();

    /// <summary>Raised with a new item in the bag.</summary>
    public Signal<CNetData.CItemData> ItemGained { get; } = new();

    /// <summary>Raised with new items, whether they form a new stack or are added to one.</summary>
    public Signal<CGameTable.SDungeonReward_DataItem> ThingsGained { get; } = new();

    /// <summary>Raised when an item is being equipped.</summary>
    public Signal<ulong> ItemWorn { get; } = new();
    /// <summary>
    /// Raised by sc_item_use_ack only after the server has accepted the use and the cool time has
    /// been started.
    /// </summary>
    public Signal<(ulong Uid, uint Item)> ItemUsed { get; } = new();

    /// <summary>Raised when the answer to a window's request has come, by the kinds of <see cref="GameDefine.MACRO_CHECK"/>.</summary>
    public Signal<int> WindowsAnswered { get; } = new();

    /// <summary>Raised when the character's look has changed.</summary>
    public Signal LookChanged { get; } = new();

    public void cs_item_equip_req(int slot, ulong item) => Send(CS_ITEM_EQUIP_REQ(slot, item));

    public void cs_item_unequip_req(int slot) => Send(CS_ITEM_UNEQUIP_REQ(slot));

    public void cs_item_use_req(ulong item, int count) => Send(CS_ITEM_USE_REQ(item, count));

    public void cs_item_delete_req(ulong item, int count) => Send(CS_ITEM_DELETE_REQ(item, count));

    /// <summary>
    /// IsListRecvDone stays false until the last part of the list arrives, or until
    /// sc_item_Inven_sorting_ack reports a failure, since no list is awaited then.
    /// </summary>
    public void cs_item_Inven_sorting_req()
    {
        Send(CS_ITEM_INVEN_SORTING_REQ());
        IsListRecvDone = false;
    }

    /// <summary>Sends requests when the player has finished picking up an item or using an object.</summary>
    private void WatchWork()
    {
        Broker.Receive<WorldMessages.PickUp>().Subscribe(done => cs_item_pickup_req(done.Item.m_nID)).EndWith(this);
        // catapults have a request of their own
        Broker.Receive<WorldMessages.Operated>()
            .Where(static done => !done.Refused && done.Object.m_eInteractionEventType != EInteractionEventType.E_CATAPULT)
            .Subscribe(done => Send(CS_ZONE_INTERACTION_REQ(done.Object.m_nID))).EndWith(this);
    }

    public void cs_item_pickup_req(uint nObjectID) => Send(CS_ITEM_PICKUP_REQ(nObjectID));

    /// <param name="action">1 uses an object, 2 shows an emote, 3 picks something up.</param>
    /// <param name="index">The number of the object or emote.</param>
    public void cs_zone_player_action_req(int action, uint index)
    {
        // Without an own character there is no place or facing to report, so nothing is sent.
        if (CActorMyPlayer.HasInstance)
        {
            Node me = CActorMyPlayer.s_Instance.Node;
            Send(CS_ZONE_PLAYER_ACTION_REQ(action, index, me.Position, CObjectBase.YawOf(me)));
        }
    }

    /// <summary>
    /// Takes one part of the bag's list. Only the part with flag 1 closes the list, removes what
    /// was not listed again and asks for the safe locks.
    /// </summary>
    [Answer(Protocol.SC_ITEM_INVEN_LIST_ACK)]
    private void sc_item_inven_list_ack(int unused, int lastPartFlag, List<CNetData.CItemData> items)
    {
        bool last = lastPartFlag == 1;
        foreach (CNetData.CItemData item in items)
        {
            // Counts only the difference to the stored stack: 5 stored and 8 listed gives +3, and
            // an unknown item counts in full. This must come before ListInventoryItem, or the old
            // amount could no longer be compared.
            Count(item.m_item_index, item.m_cCnt - (NetData.GetInvenItemFromUID(item.m_item_uid)?.m_cCnt ?? 0));
            NetData.ListInventoryItem(item);
        }
        if (last)
        {
            // After a sort, the items still missing once the last part is in are gone, so Lose
            // takes them out. Doing this on an earlier part would drop items that are yet to be
            // listed.
            Array.ForEach(NetData.RelistedItems.TakeMissing(), Lose);
            cs_item_safelock_list_req();
        }
        // Runs after the items of this part are stored, because it goes through the bag's
        // dictionary.
        MarkWorn();
        // An earlier part leaves the flag as it is; only the last one can turn it to true.
        IsListRecvDone |= last;
        InventoryListed.Raise();
    }

    [Answer(Protocol.SC_ITEM_INVEN_SORTING_ACK)]
    private void sc_item_Inven_sorting_ack(Protocol.ErrorCode result)
    {
        if (TellFailure(result))
        {
            IsListRecvDone = true;
        }
        else
        {
            // Hands over the bag as it is before the new list comes, so that
            // sc_item_inven_list_ack can find the items missing from it.
            NetData.RelistedItems.Await(NetData.m_listInvenItem);
        }
    }

    [Answer(Protocol.SC_ITEM_ADD_ACK)]
    private void sc_item_add_ack(List<(uint Player, int Result, CNetData.CItemData Item)> gained)
    {
        foreach ((uint player, int result, CNetData.CItemData item) in gained)
        {
            // The order matters: AddInventoryItem runs only for a successful entry of the own
            // player, and an item it does not accept is neither counted nor announced.
            if (result == 0 && player == NetData.MyPlayerID && NetData.AddInventoryItem(item))
            {
                Count(item.m_item_index, item.m_cCnt);
                ItemGained.Raise(item);
                TellGain(item.m_item_index, item.m_cCnt);
            }
        }
        COption.PlayAlramCheckInventoryCount(NetData.InventoryCurCount);
        TellBuyer(NewStack);
    }

    [Answer(Protocol.SC_ITEM_REMOVE_ACK)]
    private void sc_item_remove_ack(List<(uint Player, ulong Uid, int Unused)> lost)
    {
        foreach ((uint player, ulong uid, _) in lost)
        {
            if (player == NetData.MyPlayerID)
            {
                Lose(uid);
            }
        }
        // Checked once after the loop, so that several lost items lead to one check with the final
        // number.
        COption.PlayAlramCheckInventoryCount(NetData.InventoryCurCount);
    }

    private void Lose(ulong uid)
    {
        // An item that is not in the bag is skipped, so the limits are lowered only for a stack
        // that was there. The amount comes from the stored record, hence Count before the removal.
        if (NetData.GetInvenItemFromUID(uid) is { } item)
        {
            Count(item.m_item_index, -item.m_cCnt);
            NetData.RemoveInventoryItem(uid);
            NetData.m_MyPlayer.Forget(uid);
        }
    }

    [Answer(Protocol.SC_ITEM_CHANGE_ACK)]
    private void sc_item_change_ack(List<(uint Player, CNetData.CItemData Item)> changed)
    {
        foreach ((uint player, CNetData.CItemData news) in changed)
        {
            // Entries for other players are skipped, and so are changes to items that the bag does
            // not hold.
            if (player != NetData.MyPlayerID || NetData.GetInvenItemFromUID(news.m_item_uid) is not { } item)
            {
                continue;
            }
            // Taken before ModifyInventoryItem stores the new state. From 10 to 7 gives -3, which
            // lowers the limit count but is not told as a gain; from 7 to 10 gives 3, which is.
            int more = news.m_cCnt - item.m_cCnt;
            Count(news.m_item_index, more);
            NetData.ModifyInventoryItem(news);
            if (more > 0)
            {
                TellGain(news.m_item_index, more);
            }
        }
        TellBuyer(GrownStack);
    }

    /// <summary>
    /// Only reports the result. The bag itself changes through sc_item_remove_ack and
    /// sc_item_change_ack.
    /// </summary>
    [Answer(Protocol.SC_ITEM_DELETE_ACK, Done = "Done_Discarded")]
    private void sc_item_delete_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_ITEM_COOLTIME_NOTI)]
    private void sc_item_cooltime_noti(List<CNetData.CItemCoolTimeData> resting)
    {
        resting.ForEach(static entry =>
            CTimeContentManager.s_Instance.AddItemCoolTime(entry.m_nItemIndex, GameTimer.GetServerRemainTime(entry.m_lCooltime, 0)));
    }

    [Answer(Protocol.SC_ITEM_EQUIP_ACK)]
    private void sc_item_equip_ack(uint player, Protocol.ErrorCode result, int slot, ulong uid, uint index)
    {
        if (!TellFailure(result))
        {
            Wear(player, slot, uid, index);
        }
    }

    [Answer(Protocol.SC_ITEM_UNEQUIP_ACK)]
    private void sc_item_unequip_ack(uint player, Protocol.ErrorCode result, int slot, int set)
    {
        if (!TellFailure(result))
        {
            // The uid 0 makes Wear take the item off instead of putting one on, and the index 0
            // empties the slot in the look.
            Wear(player, slot, 0, 0, set);
        }
    }

    [Answer(Protocol.SC_ITEM_USE_ACK)]
    private void sc_item_use_ack(Protocol.ErrorCode result, ulong uid, uint index, uint unused)
    {
        bool talented = result == Protocol.ErrorCode.ERR_TALENT_EXP_OVER;
        if (talented)
        {
            CNotice.Refuse(CLocalization.Format("server_error_644", CNetData.CTalentData.GetTalentMaxLevel()));
        }
        // asked a moment too early, mostly by the automatic use; the slot counts the seconds
        bool rests = result == Protocol.ErrorCode.ERR_SKILL_COOL;
        // Evaluated from left to right, so TellFailure is reached only by other results: the
        // talent limit already has its own message, and a use that came too early gets none.
        bool failed = talented || rests || TellFailure(result);
        if (failed)
        {
            CTimeContentManager.s_Instance.EndItemCoolTime(index);
        }
        else
        {
            // An item without a row in the consumption table gets a cool time of 0.
            CTimeContentManager.s_Instance.AddItemCoolTime(index, CGameTable.ItemData.GetValueConsumption(index)?.m_Cool_Time_Value ?? 0);
            ItemUsed.Raise((uid, index));
        }
    }

    [Answer(Protocol.SC_ITEM_PICKUP_ACK)]
    private void sc_item_pickup_ack(uint id, Protocol.ErrorCode result)
    {
        // The dropped item may already be gone from the map. The effect and the retry are then
        // skipped, but an error is still told below.
        if (CResManager.s_Instance.FindDropitem(id) is { } item)
        {
            if (result == 0)
            {
                CResManager.s_Instance.AddFX("Effects/Com/Fx_Teleport_Start", 1, item.Node.Position, item.Node.Rotation);
            }
            else if (result != Protocol.ErrorCode.ERR_INVALID_TARGET)
            {
                // The item is still there to be picked up, so its IsPicking mark is cleared after
                // a short wait. With ERR_INVALID_TARGET the item is deleted below, and no retry is
                // needed.
                StartRoutine(LetPickAgain(item));
            }
        }
        if (result != 0)
        {
            ServerErrorCode(result);
            if (result == Protocol.ErrorCode.ERR_INVALID_TARGET)
            {
                CResManager.s_Instance.DeleteDropitem(id);
            }
        }
    }

    [Answer(Protocol.SC_ZONE_PLAYER_ACTION_ACK, InWorld = true)]
    private void sc_zone_player_action_ack(Protocol.ErrorCode result, int action, uint unused)
    {
        // The pattern covers both actions, 3 and 1, before HasInstance is checked. A refused emote
        // is told to the player too, but ends no work.
        if (TellFailure(result) && action is PickUpAction or OperateAction && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.EndWork();
        }
    }

    /// <summary>Another player uses an object or shows an emote.</summary>
    [Answer(Protocol.SC_ZONE_PLAYER_ACTION_NOTI, InWorld = true)]
    private void sc_zone_player_action_noti(uint id, CActorBase.EActionType action, uint index, Vector3 place, float facing)
    {
        if (CResManager.s_Instance.FindPlayer(id) is { IsMyPlayer: false, IsHide: false } player)
        {
            // An emote plays wherever the player is shown. For the other actions the player is
            // first stopped, then moved and turned to the server's values, so that the action
            // begins at the right place.
            if (action != CActorBase.EActionType.AT_SOCIAL)
            {
                player.OnActorStop();
                player.CorrectSvrPos(place, findHeight: true, Tolerance);
                player.SetRotation(facing);
            }
            player.OnActionBegin(action, index);
        }
    }

    private static IEnumerator LetPickAgain(CDropitemBase item)
    {
        // A royal seal can be tried again after one second of real time, other items after the
        // routine's next step.
        yield return item.m_EItemType == EItemType.IT_ROYAL_SEAL ? Wait.RealSeconds(1) : null;
        if (item != null)
        {
            item.IsPicking = false;
        }
    }

    private void TellGain(uint item, int count)
    {
        // Raised even if the item has no row in the table; only the chat line needs the row for
        // its name.
        ThingsGained.Raise(new CGameTable.SDungeonReward_DataItem { rewardType = ERewardType.ITEM, itemId = item, count = count });
        if (CGameTable.ItemData.GetValue(item) is { } row)
        {
            // Items that do not stack are told by name only, the others with the amount gained.
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_ITEM, row.m_Stack_Count == 1
                ? CLocalization.Format("msg_item_pickup", row.m_Name)
                : CLocalization.Format("msg_item_pickup_Stack", row.m_Name, count));
        }
    }

    /// <summary>Counts items of which the character can only carry a limited number.</summary>
    private void Count(uint item, int more)
    {
        // Items without a limit, or without a row in the table, are not counted.
        if (CGameTable.ItemData.GetValue(item) is { ItemMaxHaveType: not EItemMaxHaveType.ICLT_NONE } row)
        {
            // A kind not counted yet starts at 0, and the sum never falls below 0: 2 carried and a
            // change of -3 gives 0.
            NetData.m_dicCountLimit[row.ItemMaxHaveType] =
                Math.Max(0, NetData.m_dicCountLimit.GetValueOrDefault(row.ItemMaxHaveType) + more);
        }
    }

    /// <summary>Marks the equipped items. The character's record lists them by slot.</summary>
    private void MarkWorn()
    {
        // Works on a copy of the values, so a listener of ItemChanged may add or remove items
        // without breaking the loop.
        foreach (CNetData.CItemData item in NetData.m_dicInvenItem.Values.ToArray())
        {
            // The position in the record's list is the slot. An item that is not in the list gets
            // -1 from Array.IndexOf.
            var slot = (EItemEquipSlot)Array.IndexOf(NetData.m_MyPlayer.EquipItemList, item.m_item_uid);
            if (item.m_eEquipSlot != slot)
            {
                item.m_eEquipSlot = slot;
                NetData.ItemChanged.Raise(item);
            }
        }
    }

    /// <param name="set">The equipment set to take the item from; -1 means the present one.</param>
    private void Wear(uint player, int slot, ulong uid, uint index, int set = -1)
    {
        // As uint a negative slot becomes a very large number, so this one comparison rejects
        // slots below 0 as well as those past the end.
        if (player == NetData.MyPlayerID && (uint)slot < (uint)NetData.m_MyPlayer.EquipItemList.Length)
        {
            // Raised before the record changes, and with 0 when an item is taken off.
            ItemWorn.Raise(uid);
            // Both calls return the uid that was in the slot before. Set 0 or 1 is used as given;
            // any other value, such as the default -1, means the selected set.
            ulong before = uid != 0
                ? NetData.m_MyPlayer.ItemEquip(uid, slot, NetData.m_dicInvenItem)
                : NetData.m_MyPlayer.ItemUnEquip(set is 0 or 1 ? set : NetData.m_MyPlayer.m_nSelectPartSet, slot);
            // The old item is unmarked before the new one is marked. If both are the same item, it
            // thus ends up marked with the slot.
            if (NetData.GetInvenItemFromUID(before) is { } old)
            {
                old.m_eEquipSlot = EItemEquipSlot.IES_NONE;
                NetData.ItemChanged.Raise(old);
            }
            if (NetData.GetInvenItemFromUID(uid) is { } item)
            {
                item.m_eEquipSlot = (EItemEquipSlot)slot;
                NetData.ItemChanged.Raise(item);
            }
            // Comes last, so that listeners find the record and both items already updated.
            EquipmentChanged.Raise((EItemEquipSlot)slot);
        }
        // The look knows one set only, so slots of the second set are moved down:
        // MAX_PLAYER_EQUIP_PART + 2 becomes 2. This part runs for other players as well as for the
        // own one.
        slot -= slot >= CNetData.MAX_PLAYER_EQUIP_PART ? CNetData.MAX_PLAYER_EQUIP_PART : 0; // slots of the second set
        if ((uint)slot < CNetData.MAX_PLAYER_PART
            && CResManager.s_Instance.FindPlayer(player) is { EnterPlayer.PlayerData: { } data } actor)
        {
            data.m_PartItem[slot].m_item_index = index;
            Dress(actor);
        }
    }
}
