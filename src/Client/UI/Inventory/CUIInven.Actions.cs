/*
 * Runs the actions of the bag's buttons and selects items for dismantling. AutoEquip lets Compare
 * collect the strongest item for each slot in Data.PowerSet, then AutoEquipCoroutine walks through
 * that set and PutOn sends a request for each piece that isn't worn yet. While this goes on,
 * m_blAutoEquipDone is false and holds back sorting, taking everything off and a second run.
 * SetDissolve is separate from this and only selects slots.
 */
using System.Collections;

namespace Tiv;

/// <summary>The buttons below the bag: sort, put on the best equipment, take everything off.</summary>
internal sealed partial class CUIInven
{
    private const float ButtonRest = 5;
    /// <summary>
    /// Seconds between two requests to put something on. Pieces that are already worn cost no
    /// pause.
    /// </summary>
    private const float EquipStep = 0.2f;

    /// <summary>Added to the slot numbers of soul stones, which are otherwise the same as those of equipment.</summary>
    private const int StoneSlots = 80;
    private const string TownBoard = "TownMapBackBoard";

    /// <summary>False while the best equipment is being put on piece by piece.</summary>
    public bool m_blAutoEquipDone { get; private set; } = true;

    /// <summary>Puts on the equipment with the highest battle power.</summary>
    public void AutoEquip()
    {
        // With two runs at once, the first to end would set the flag to true while the other was
        // still sending requests.
        if (!m_blAutoEquipDone)
        {
            return;
        }
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.States.Items)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_item_use_block"));
            return;
        }
        CloseItemInfo();
        // Compare only replaces an entry with a better one, so a strong item from an earlier run
        // would stay in the set even after it had left the bag.
        Data.PowerSet.Clear();
        foreach (ulong uid in Data.m_listInvenItem)
        {
            if (Data.GetInvenItemFromUID(uid) is { } item && CGameTable.ItemData.GetValue(item.m_item_index) is { } row && row.IsUseClass())
            {
                Compare(item, row);
            }
        }
        // Set before the start because the routine itself sets it back at its end. In the other
        // order, a routine that ended at once would leave it false.
        m_blAutoEquipDone = false;
        CUIManager.s_Instance.StartRoutine(AutoEquipCoroutine()); // started there so that it continues if the bag is closed
    }

    /// <summary>Selects items for dismantling until enough places will be free. Stacks don't count, because one item of a stack frees no place.</summary>
    public void SetDissolve(int _count, EItemGrade _grade, EDissolvePriority _itemcategory)
    {
        int chosen = 0;
        // The matches are collected before the first selection, because the filter also tests
        // IsSelect, which changes in the loop.
        foreach (CUIItemSlot slot in Cells.Where(slot => IsForDissolving(slot, _grade, _itemcategory)).ToArray())
        {
            // Tested before selecting, so a count of zero or less selects nothing.
            if (chosen >= _count)
            {
                return;
            }
            // Stacks are selected too but leave the number as it is. With _count 2 and slots
            // holding 1, 5, 1 and 1 items, it goes 1, 1, 2, so the first three slots are selected
            // and the fourth isn't.
            chosen += slot.ItemCount < 2 ? 1 : 0;
            slot.OnAllSelect();
        }
    }

    /// <summary>
    /// Ends the slot's cooldown before looking for one of the present item, because slots are used
    /// again and could otherwise go on with that of an earlier item.
    /// </summary>
    private static void RunCoolTime(CUIItemSlot slot)
    {
        slot.FinishCoolTime();
        if (CGameUtility.IsConsumption(slot.ItemIndex) && CTimeContentManager.s_Instance.GetItemCoolTime(slot.ItemIndex) is { } rest)
        {
            slot.SetCoolTime(rest.RemainTime, rest.TotleTime);
        }
    }

    private static void CloseItemInfo()
    {
        if (CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo))
        {
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        }
    }

    private void OnSort(Button button)
    {
        if (IsFreeToAct())
        {
            CloseItemInfo();
            CNetHandler.s_Instance.cs_item_Inven_sorting_req();
            CGameUtility.Rest(button, ButtonRest);
        }
    }

    private void OnAutoEquip()
    {
        // The best pieces are chosen from the list of items, so the button waits until that list
        // has been received. AutoEquip doesn't test this itself.
        if (CNetHandler.s_Instance.IsListRecvDone)
        {
            AutoEquip();
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("msg_inven_sort_doing"));
        }
    }

    private void OnUnEquipAll()
    {
        if (!IsFreeToAct())
        {
            return;
        }
        if (!IsInTown())
        {
            CNotice.Refuse(CLocalization.GetValue("Text_Equip_Release_All_Fail_Map"));
            return;
        }
        CloseItemInfo();
        // The request covers equipment and soul stones, so one worn stone is enough to send it.
        // With nothing worn nothing is sent, but the button rests all the same.
        if (Data.m_MyPlayer.EquipItem.Count > 0 || CSoulStoneHelper.isEquipedStoneAnyParts())
        {
            CNetHandler.s_Instance.cs_item_unequip_partset_req();
        }
        CGameUtility.Rest(m_btnUnEquipAll, ButtonRest);
    }

    /// <summary>
    /// Shows the refusal itself, so callers only have to return.
    /// </summary>
    private bool IsFreeToAct()
    {
        if (!m_blAutoEquipDone)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_inven_autoequip_doing"));
        }
        return m_blAutoEquipDone;
    }

    /// <summary>Whether the character is in a town. The size of the board with the town's map says how far the town reaches.</summary>
    private static bool IsInTown() => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance is { InSafeZone: true } me
        && Node.Tagged(TownBoard) is { } board && Vector3.Distance(me.Node.Position, board.Position) < board.LocalScale.X;

    private static void Compare(CNetData.CItemData item, CGameTable.SItemData row)
    {
        bool stone = CGameUtility.IsSoulStone(item.m_item_index);
        if (row.Equip_Slot == EItemEquipSlot.IES_NONE || !(stone || CGameUtility.IsEquipment(item.m_item_index)))
        {
            return;
        }
        // Keeps both kinds apart in one dictionary: a stone for slot 3 is entered under 83, a
        // piece of equipment for slot 3 under 3. PutOn takes the offset off again.
        EItemEquipSlot slot = stone ? row.Equip_Slot + StoneSlots : row.Equip_Slot;
        var better = new CNetData.CPowerSet
        {
            m_nUID = item.m_item_uid,
            m_nPower = stone
                ? CSoulStoneHelper.GetBattlePower(item.m_item_index, item.m_nEffectIDX, item.m_cPower)
                : Data.ItemEquipPowerCompare(slot, item),
            m_grade = stone ? (CNetData.PowerSetGrade)row.m_Grade : CNetData.PowerSetGrade.NORMAL,
        };
        // Power decides first and grade only at equal power, so 120 beats 110 whatever the grades
        // are. Equipment always has grade NORMAL, so the grade matters only between stones. The
        // first item for a slot always enters; later, on a full tie, the one found first stays
        // unless the other is worn.
        int order = Data.PowerSet.TryGetValue(slot, out CNetData.CPowerSet? best)
            ? (better.m_nPower, better.m_grade).CompareTo((best.m_nPower, best.m_grade))
            : 1;
        if (order > 0 || (order == 0 && IsOn(item.m_item_uid))) // an item that is only as good as the worn one doesn't replace it
        {
            Data.PowerSet[slot] = better;
        }
    }

    /// <summary>Whether an item is worn in the present set.</summary>
    private static bool IsOn(ulong uid) =>
        Data.m_MyPlayer.EquipItemList.Contains(uid) || CSoulStoneHelper.GetEquipSetType(uid) == EEquipType.ET_Equipped;

    private IEnumerator AutoEquipCoroutine()
    {
        bool changed = false;
        // Copied before the first pause, so changes to Data.PowerSet during the run don't disturb
        // the loop.
        foreach ((EItemEquipSlot slot, CNetData.CPowerSet best) in Data.PowerSet.OrderBy(static entry => entry.Key).ToArray())
        {
            if (PutOn(slot, best.m_nUID))
            {
                changed = true;
                yield return Wait.Seconds(EquipStep);
            }
        }
        m_blAutoEquipDone = true;
        // Says only whether requests were sent, not whether the server accepted them.
        if (!changed)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_AutoEquip_Best"));
        }
    }

    /// <summary>Requests to put on an item. False if it is already worn.</summary>
    private static bool PutOn(EItemEquipSlot slot, ulong uid)
    {
        ulong[] worn = Data.m_MyPlayer.EquipItemList;
        // The worn equipment is indexed by slot number, and a slot past its end is taken for a
        // stone. The array must therefore stay short enough that no number with StoneSlots added
        // falls inside it.
        if ((int)slot < worn.Length)
        {
            if (worn[(int)slot] == uid)
            {
                return false;
            }
            CNetHandler.s_Instance.cs_item_equip_req((int)slot, uid);
            return true;
        }
        // Also ends without a request if the slot, less its offset, belongs to no stone type.
        if (CSoulStoneHelper.GetEquipSetType(uid) == EEquipType.ET_Equipped
            || CSoulStoneHelper.EquipSlotToStoneType(slot - StoneSlots) is not { } stone)
        {
            return false;
        }
        CNetHandler.s_Instance.cs_stone_equip_req((int)stone, uid);
        return true;
    }

    /// <summary>
    /// Only slots shown on the present tab can match, since ACTIVE is required. The grade must be
    /// equal, so lower grades aren't included, and a kind without a case of its own matches
    /// nothing.
    /// </summary>
    private static bool IsForDissolving(CUIItemSlot slot, EItemGrade grade, EDissolvePriority kind) =>
        slot is { ACTIVE: true, ItemData: not null, ItemPower: 0, ItemSoulEnchant: false, IsWorn: false }
        && !slot.IsSelect()
        && !CGameUtility.HasRuneInEquipment(slot.ItemData)
        && CGameTable.ItemData.GetValue(slot.ItemIndex) is { Dissolve_Check: true } row && row.m_Grade == grade && kind switch
        {
            EDissolvePriority.ED_Equip => row.m_Item_Type is EItemType.IT_WEAPON or EItemType.IT_ARMOR or EItemType.IT_ACCESSORY,
            EDissolvePriority.ED_SoulStone => row.m_Item_Type == EItemType.IT_SOUL_STONE,
            EDissolvePriority.ED_SkillBook => row.ItemSubType == EItemSubType.ICT_SKILLBOOK,
            EDissolvePriority.ED_PetOrb => row.m_Item_Type == EItemType.IT_PETORB,
            EDissolvePriority.ED_Material => row.ItemSubType == EItemSubType.ICT_METERIAL,
            _ => false,
        };
}
