/*
 * Fills the panel for a pet's orbs and sends the requests to put one on or take it off. The
 * methods that open a display call Forget first and then store the pet, the orb and its effects in
 * fields. A single orb goes through SetItemInfoByPetEquip, which draws icon and buttons and ends
 * in DescribeOrb; two worn orbs are kept in _worn, and ShowSet describes one of them. The button
 * handlers read the same fields at the click, so these must match the orb on screen.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Shows the orbs of pets: those in the pet's two sets, and an orb from the bag that could replace them.</summary>
internal sealed partial class CUIItemInfo
{
    [Widget] private Node m_goPetOrbSlot = null!;
    [Widget] private Node m_trPetOrbItemSlot = null!;
    [Widget(Optional = true)] private Button? m_btnEquip = null;
    [Widget(Optional = true)] private Button? unEquipButton = null;
    private CUIItemSlot? m_PetOrbSlotItem;

    private uint m_SelectPetIdx;
    private int m_SelectPetLevel;
    private uint m_SelectItemIndex;
    private EPetEquipSlotType m_PetOrbSlot;
    /// <summary>
    /// Kept with m_blCurEquipItem so that RefreshPetEquipItem can draw the same orb again when the
    /// compared set changes.
    /// </summary>
    private bool m_blCurCompareState;
    private bool m_blCurEquipItem;

    /// <summary>Number of the set that is compared with, 0 or 1.</summary>
    private int m_curSelectPartset;

    /// <summary>Number of the set that contains the shown orb.</summary>
    private int _selectedPetOrbPartsSet;
    /// <summary>
    /// Indexed by set number. SetItemInfoByPetEquipABSlot must fill it before ShowSet runs, because
    /// a default entry has a null effect list.
    /// </summary>
    private readonly WornOrb[] _worn = new WornOrb[2];

    /// <summary>An orb that the pet wears. Its own effect comes first in the list.</summary>
    public readonly record struct WornOrb(uint Index, List<uint> Effects);

    /// <summary>Shows an orb that the pet wears, with a button to take it off.</summary>
    public void ItemInfoByPetEquipSlot(uint _SelectPetIdx, int SelectPetLevel, uint _ItemIdx,
        List<uint> _ListEffect, EPetEquipSlotType _petOrbSlot, int slotPartsSet)
    {
        Forget();
        m_SelectPetIdx = _SelectPetIdx;
        m_SelectPetLevel = SelectPetLevel;
        m_SelectItemIndex = _ItemIdx;
        m_listRandomEffIDs = _ListEffect;
        (m_PetOrbSlot, _selectedPetOrbPartsSet) = (_petOrbSlot, slotPartsSet);
        SetItemInfoByPetEquip(_ItemIdx, _bEquipItem: true, _blCompare: false);
        // Comes after the fill, because that calls HideButtons and adds no button for a worn orb.
        Show(unEquipButton, true);
    }

    /// <summary>Shows one orb beside another panel. It is worn or lies in the bag.</summary>
    public void SetItemInfoByPetEquipSlot(uint _SelectPetIdx, int SelectPetLevel, uint index,
        CNetData.CItemData? _ItemData, List<uint> _ListEffect, bool _bEquipItem, bool _blCompare, int _partsetType)
    {
        // Forget clears the item and its UID, so both are set after it. From then on ItemData
        // looks the UID up in the inventory and falls back to the record passed in.
        Forget();
        (itemData, m_lItemUID) = (_ItemData, _ItemData?.m_item_uid ?? 0);
        m_SelectPetIdx = _SelectPetIdx;
        m_SelectPetLevel = SelectPetLevel;
        m_SelectItemIndex = index;
        m_listRandomEffIDs = _ListEffect;
        m_blCurCompareState = _blCompare;
        m_blCurEquipItem = _bEquipItem;
        m_curSelectPartset = _partsetType;
        SetItemInfoByPetEquip(index, _bEquipItem, _blCompare);
    }

    /// <summary>Shows the orbs of both sets. The text first describes that of the present set.</summary>
    public void SetItemInfoByPetEquipABSlot(uint _SelectPetIdx, int SelectPetLevel, WornOrb a, WornOrb b)
    {
        Forget();
        ACTIVE = true;
        m_SelectPetIdx = _SelectPetIdx;
        m_SelectPetLevel = SelectPetLevel;
        m_blCurCompareState = false;
        (_worn[0], _worn[1]) = (a, b);
        m_goPetOrbSlot.ActiveSelf = true;
        m_slotItem = SlotFor(m_trItemSlot, CUISlotBase.EventType.Evt_ItemInfo_PetAube_A);
        m_slotItem?.SetIcon(a.Index, EEquipType.ET_Equipped_A, 1, 0, false, false);
        m_PetOrbSlotItem = SlotFor(m_trPetOrbItemSlot, CUISlotBase.EventType.Evt_ItemInfo_PetAube_B);
        m_PetOrbSlotItem?.SetIcon(b.Index, EEquipType.ET_Equipped_B, 1, 0, false, false);
        ShowPetEquipWindowButtons(null);
        ShowSet(Data.GetPossiblePetPartset(_SelectPetIdx));
    }

    /// <summary>Shows the orb of the other set. The orb from the bag is then compared with that one.</summary>
    public void ChangePetAubeSlot(int _partsetType)
    {
        ShowSet(_partsetType);
        CUIItemInfoWindow.GetWindow()?.m_itemInfoCenter.RefreshPetEquipItem(_partsetType);
    }

    /// <summary>Compares the orb from the bag with this set. The button is only on for the pet's present set, because the orb goes into that one.</summary>
    public void RefreshPetEquipItem(int _partsetType)
    {
        // Stored before the redraw, because ShowOrb looks for the worn orb in this set. The button
        // is set last, since the redraw turns it on without a reason for an orb from the bag.
        m_curSelectPartset = _partsetType;
        SetItemInfoByPetEquip(m_SelectItemIndex, m_blCurEquipItem, m_blCurCompareState);
        CGameUtility.SetButtonActive(m_btnEquip,
            Needs.That(_partsetType == Data.GetPossiblePetPartset(m_SelectPetIdx), "ERR_INVALID_PET_PARTSET"));
    }

    /// <summary>
    /// Set 0 picks the first orb and any other number the second. Without a table row
    /// m_itemTableData becomes null, and DescribeOrb then skips the name.
    /// </summary>
    private void ShowSet(int set)
    {
        m_curSelectPartset = set;
        m_slotItem?.SetSelect(set == 0);
        m_PetOrbSlotItem?.SetSelect(set != 0);
        WornOrb orb = _worn[set == 0 ? 0 : 1];
        // A copy, so that a change to the panel's list can't reach the one in _worn.
        m_listRandomEffIDs = [.. orb.Effects];
        m_itemTableData = CGameTable.ItemData.GetValue(orb.Index);
        DescribeOrb(m_blCurCompareState);
    }

    /// <summary>
    /// An unknown index returns before the panel is touched, so it keeps its contents and
    /// visibility.
    /// </summary>
    private void SetItemInfoByPetEquip(uint _nItemIndex, bool _bEquipItem, bool _blCompare)
    {
        if (CGameTable.ItemData.GetValue(_nItemIndex) is not { } row)
        {
            return;
        }
        ACTIVE = true;
        m_itemTableData = row;
        m_slotItem = SlotFor(m_trItemSlot);
        m_slotItem?.SetIcon(_nItemIndex, _bEquipItem ? EEquipType.ET_Equipped : EEquipType.ET_None, 1, 0, false, false);
        ShowPetEquipWindowButtons(_bEquipItem ? null : row);
        DescribeOrb(_blCompare);
    }

    /// <param name="free">The orb from the bag; null for a worn one.</param>
    private void ShowPetEquipWindowButtons(CGameTable.SItemData? free)
    {
        HideButtons();
        Show(m_btnLock, false);
        m_infoSetItem.ACTIVE = false;
        if (free != null)
        {
            m_btnBottom.ShowBottomButtons(free, ItemData);
            Show(m_btnEquip, true, why: null);
            // The first reason found turns deletion off: the orb can't be discarded, or it is
            // locked. The pattern also fails when ItemData is null, so an orb without a record
            // counts as locked.
            Show(m_btnDelete, true,
                Needs.That(free.m_Destroy_Check, "Need_Discardable") ?? Needs.Unlocked(ItemData is { m_blLock: false }));
        }
    }

    private void DescribeOrb(bool compare)
    {
        ShowItemInfo(0, 0, compare);
        if (m_itemTableData is { } row)
        {
            ShowPlainName(row);
        }
    }

    private void ShowOrb(CGameTable.SItemPetOrb row, bool compare)
    {
        m_txtItemType.Text = TypeText(row.m_PetEquipSlotType.ToString());
        // shown instead of the class, because pets are for all classes
        m_txtItemClass.Text = Format("Text_OrbFor", CGameUtility.GetPetGradeText(row.m_PetEquipGrade));
        AddHead("Text_ItemInfo_Stats");
        m_listItemInfoStats.Append(m_listRandomEffIDs);
        if (compare
            && Data.GetPetEquipInfo(m_SelectPetIdx).Slot(m_curSelectPartset, (byte)row.m_PetEquipSlotType) is { m_ItemIdx: not 0 } worn)
        {
            // Both sides use complete effect lists, which is why EffectsOf puts the worn orb's own
            // effect before its random ones. With 500 for the shown orb and 420 for the worn one,
            // ShowPower gets 500 and 80; the other way round it gets 420 and -80.
            int power = CGameUtility.GetBattlePowerByEffect(m_listRandomEffIDs);
            ShowPower(power, power - CGameUtility.GetBattlePowerByEffect(EffectsOf(worn.m_ItemIdx, worn.m_EffectId)));
        }
    }

    private void SetOrbEvent()
    {
        m_btnEquip?.Clicked.Add(SendPetEquipItem);
        unEquipButton?.Clicked.Add(UnEquipPetOrb);
    }

    /// <summary>
    /// Checks the item, the pet's grade and its orb place in turn, then asks before sending. A
    /// missing item, orb row or pet ends it silently, while the later checks tell the player why.
    /// </summary>
    private void SendPetEquipItem()
    {
        if (ItemData is not { } item
            || CGameTable.ItemData.GetValueItemPetOrb(item.m_item_index) is not { } orb
            || !CGameTable.PetData.IsKey(m_SelectPetIdx))
        {
            return;
        }
        // Local copy for the callback: the panel may show another pet by the time the player
        // answers.
        uint pet = m_SelectPetIdx;
        EPatGrade grade = CGameTable.PetData.GetValue(m_SelectPetIdx).Grade;
        if (grade < orb.m_PetEquipGrade)
        {
            CNotice.Refuse(CLocalization.Format("msg_PetOrbGrade", CGameUtility.GetPetGradeText(orb.m_PetEquipGrade)));
            return;
        }
        if (!PetRules.HasOrbPlace(orb.m_PetEquipSlotType, m_SelectPetLevel, CGameUtility.IsAbleToEquipAwakenOrb(pet)))
        {
            CMessageBox.Show(GetValue("msg_PetOrbEquipNotSocket"));
            return;
        }
        bool taken = Data.GetPetEquipInfo(pet).GetItemSlot((byte)orb.m_PetEquipSlotType) is { m_ItemIdx: not 0 };
        string question = taken ? GetValue("msg_PetOrb") : CLocalization.Format("msg_PetOrbEquipDel", ReturnCost(item.m_item_index));
        CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, result =>
        {
            if (result == CMessageBox.EButtonResult.Ok)
            {
                CNetHandler.s_Instance.cs_pet_equip_req(pet, item.m_item_uid);
                CloseInfo();
            }
        });
    }

    private static int ReturnCost(uint orb) => PetRules.OrbReturnCost(CGameTable.GameConfig, CGameUtility.GetItemGrade(orb));

    private void UnEquipPetOrb()
    {
        // Copies for the callback, because the fields may hold another orb after the answer.
        int set = _selectedPetOrbPartsSet;
        EPetEquipSlotType slot = m_PetOrbSlot;
        uint pet = m_SelectPetIdx;
        int cost = ReturnCost(m_SelectItemIndex);
        CMessageBox.CostShow(GetValue("ItemPetOrb_Unequip"), CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, cost, result =>
        {
            if (result != CMessageBox.EButtonResult.Ok)
            {
                return;
            }
            // Checked after the answer, so that the bag and the Dia of that moment count. Exactly
            // the needed amount is enough: with a cost of 50, 49 Dia is refused and 50 goes
            // through.
            if (Data.InventoryRemainingCount < CGameTable.GameConfig.OrbUnequipCheckInventorySpace)
            {
                CMessageBox.Show(GetValue("Text_ChangeItemUI_Error_2"));
            }
            else if (Data.m_PropertyData.Dia < cost)
            {
                CMessageBox.Show(GetValue("Text_Buy_NotEnoughMaterial"));
            }
            else
            {
                // The set number goes along because the same slot type exists in both sets.
                CNetHandler.s_Instance.cs_petorb_unequip_ask(set, (int)slot, pet);
                CloseInfo();
            }
        }, GetValue("Text_GameAlram"));
    }
}
