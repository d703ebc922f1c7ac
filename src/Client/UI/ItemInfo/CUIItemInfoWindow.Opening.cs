/*
 * Gives other windows their ways to show an item, as a table row, an owned item, an auction offer,
 * a rune or a pet's orb. Nearly all of them first call Begin, or BeginCenter for the middle panel,
 * which resets the rune mark, sets the cover and opens the window; then they hand the data to one
 * panel. The rune mark decides which selection is released when the window closes, so OpenRune
 * sets it only after Begin has cleared it.
 */
using static Tiv.CUIItemInfo;

namespace Tiv;

/// <summary>The methods with which other windows show an item.</summary>
internal sealed partial class CUIItemInfoWindow
{
    /// <summary>
    /// Shows the plain kind of item: level 0, no soul enchant, a count of 1.
    /// </summary>
    public void OpenItemInfoLeft(CGameTable.SItemData _item) => OpenItemInfoLeft(_item, 0, 0, false, 1);

    public void OpenItemInfoLeft(CGameTable.SItemData _item, int _level, byte soulEnchantGrade, bool _blScrollCheck, int _nCount)
    {
        Begin(cover: false);
        m_itemInfoLeft.SetItemInfo(_item, _level, soulEnchantGrade, _blScrollCheck, _nCount);
    }

    /// <summary>
    /// The only opening by table row in which the caller chooses whether the cover behind the panel
    /// is shown.
    /// </summary>
    public void OpenItemInfoCenter(CGameTable.SItemData _item, bool isUseCoverBack)
    {
        BeginCenter(isUseCoverBack);
        m_itemInfoCenter.SetItemInfo(_item, 0, 0, false, 1);
    }

    public void OpenItemInfoCenter(CGameTable.SItemData _item, int _level, byte soulEnchantGrade, bool _blScrollCheck, int _nCount)
    {
        BeginCenter(cover: false);
        m_itemInfoCenter.SetItemInfo(_item, _level, soulEnchantGrade, _blScrollCheck, _nCount);
    }

    /// <summary>
    /// The count stands before the grade here, but after it in the simple and detailed variants
    /// below.
    /// </summary>
    public void OpenItemInfoPopup(CGameTable.SItemData _item, int _nPower, int _nCount, byte soulEnchantGrade)
    {
        Begin(cover: true);
        m_itemInfoCenterPop.SetItemInfo(_item, _nPower, soulEnchantGrade, false, _nCount);
    }

    /// <summary>
    /// The item may be null, when only its table row is known. The row is needed in either case.
    /// </summary>
    public void OpenItemInfoPopup_SimpleCenter(CNetData.CItemData? _itemData,
        CGameTable.SItemData _item, int _nPower, byte soulEnchantGrade, int _nCount)
    {
        Begin(cover: true);
        m_itemInfoSimpleCenter.SetItemInfo_PosSimple(_itemData, _item, _nPower, soulEnchantGrade, false, _nCount, false, Vector2.Zero);
    }

    public void OpenItemInfoPopup_SimpleRight(CNetData.CItemData? _itemData,
        CGameTable.SItemData _item, int _nPower, byte soulEnchantGrade, int _nCount)
    {
        Begin(cover: true);
        m_itemInfoSimpleRight.SetItemInfo_PosSimple(_itemData, _item, _nPower, soulEnchantGrade, false, _nCount, false, Vector2.Zero);
    }

    public void OpenItemInfoPopup_DetailCenter(CGameTable.SItemData _item, int _nPower, byte soulEnchantGrade, int _nCount)
    {
        Begin(cover: true);
        m_itemInfoDetailCenter.SetItemInfo_Pos(_item, _nPower, soulEnchantGrade, false, _nCount, false, Vector2.Zero);
    }

    /// <summary>Shows an offer of the auction.</summary>
    public void OpenItemInfo(CNetData.CAuctionData _auctionData, bool _blCompare)
    {
        // Covers the background, unlike the opening of an owned item below.
        BeginCenter(cover: true);
        m_itemInfoCenter.SetItemInfoByAuction(_auctionData, _blCompare);
    }

    public void OpenItemInfo(CNetData.CItemData _item, int _nPosition)
    {
        // Only the middle panel takes the left one with it when it closes. For the other positions
        // its callback stays as it was.
        if (_nPosition == (int)EItemInfoPosition.CENTER)
        {
            BeginCenter(cover: false);
        }
        else
        {
            Begin(cover: false);
        }
        At(_nPosition).SetItemInfo(_item);
    }

    /// <summary>Shows the item in a slot; nothing for an empty one.</summary>
    public void OpenItemInfo(CUISlotBase _slot, int _nPosition)
    {
        isRuneItemInfo = false;
        // A slot needs both a uid and an item index to count as filled; otherwise the window isn't
        // opened.
        if (_slot.ItemData is { m_item_uid: not 0, m_item_index: not 0 } item)
        {
            OpenItemInfo(item, _nPosition);
            CloseRuneFilter();
        }
    }

    /// <summary>Shows two items in one panel.</summary>
    public void OpenItemInfo(ulong _uLeft, ulong _uRight) => m_itemInfoLeft.SetItemInfoByUID(_uLeft, _uRight, 0);

    public void OpenRuneItemInfo(uint itemIndex) => OpenRune(m_itemInfoCenter, itemIndex);
    public void OpenRuneItemInfo_Left(uint itemIndex) => OpenRune(m_itemInfoLeft, itemIndex);

    /// <summary>Shows an orb that a pet wears.</summary>
    public void OpenPetEquipItemInfo(CNetData.CPetEquipOrbInfo petOrbInfo, uint petIndex, int slotPartsSet)
    {
        // An index that is no pet orb opens nothing.
        if (CGameTable.ItemData.GetValueItemPetOrb(petOrbInfo.m_ItemIdx) is { } orb)
        {
            BeginCenter(cover: false);
            m_itemInfoCenter.ItemInfoByPetEquipSlot(petIndex, 0, orb.m_Index,
                EffectsOf(orb.m_Index, petOrbInfo.m_EffectId), orb.m_PetEquipSlotType, slotPartsSet);
        }
    }

    /// <summary>Shows an orb from the bag, and beside it those that the pet wears in the same place.</summary>
    public void OpenPetItemInfo(CNetData.CItemData itemData, uint petIndex, int petLevel)
    {
        // Checked before anything opens, so an item that is no pet orb leaves the window as it is.
        if (CGameTable.ItemData.GetValueItemPetOrb(itemData.m_item_index) is not { } orb)
        {
            return;
        }
        BeginCenter(cover: false);
        // BeginCenter doesn't hide the left panel. Without this line, a pet that wears nothing in
        // this place would leave the last comparison standing beside the new orb.
        m_itemInfoLeft.ACTIVE = false;
        (WornOrb? a, WornOrb? b) = (Worn(0), Worn(1));
        // The pet has two sets, 0 and 1. If both have an orb in this place, the left panel gets
        // the pair; if one has, it gets that orb and the number of its set; if none has, it stays
        // hidden.
        if (a is { } first && b is { } second)
        {
            m_itemInfoLeft.SetItemInfoByPetEquipABSlot(petIndex, petLevel, first, second);
        }
        else if ((a ?? b) is { } only)
        {
            m_itemInfoLeft.SetItemInfoByPetEquipSlot(petIndex, petLevel, only.Index, null, only.Effects, true, false, a == null ? 1 : 0);
        }
        // The last argument is 1 only if set 1 alone has an orb here, which matches the number
        // given to the left panel. With both or none it is 0.
        m_itemInfoCenter.SetItemInfoByPetEquipSlot(petIndex, petLevel, orb.m_Index, itemData,
            EffectsOf(orb.m_Index, itemData.m_nEffectIDX), false, true, a == null && b != null ? 1 : 0);

        // An item index of 0 is an empty place and gives null, so the cases above need to test
        // only for null.
        WornOrb? Worn(int set) => Data.GetPetEquipInfo(petIndex).Slot(set, (byte)orb.m_PetEquipSlotType) is { m_ItemIdx: not 0 } worn
            ? new WornOrb(worn.m_ItemIdx, EffectsOf(worn.m_ItemIdx, worn.m_EffectId)) : null;
    }

    private static void CloseRuneFilter()
    {
        // The rune filter is closed only while the equipment window is visible too; elsewhere it
        // stays open.
        if (CUIManager.s_Instance.IsVisible(UI_UID.Equip) && CUIManager.s_Instance.IsVisible(UI_UID.RuneFilter))
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.RuneFilter);
        }
    }

    private void OpenRune(CUIItemInfo panel, uint itemIndex)
    {
        // Cleared even if the index turns out to be no rune, in which case nothing is opened.
        isRuneItemInfo = false;
        if (CGameUtility.IsRune(itemIndex))
        {
            Begin(cover: false);
            // Has to follow Begin, which sets it to false. Otherwise closing the window would
            // release the marks of items and leave the rune selected.
            isRuneItemInfo = true;
            panel.SetItemInfoByRune(itemIndex);
            CloseRuneFilter();
        }
    }

    /// <summary>Begins to show an item in the middle panel, and closes the panels beside it, which belonged to the last item.</summary>
    private void BeginCenter(bool cover)
    {
        Begin(cover);
        // This hides nothing yet: the left panel goes when the middle one calls FuncClose. The
        // callback is assigned, not added, so opening many items in a row doesn't pile up
        // handlers.
        m_itemInfoCenter.FuncClose = () => m_itemInfoLeft.ACTIVE = false;
    }

    /// <summary>
    /// The shared start of an opening. It fills no panel and hides none, so panels of the last item
    /// stay until the caller or CloseItemInfoAll deals with them.
    /// </summary>
    private void Begin(bool cover)
    {
        isRuneItemInfo = false;
        m_goCoverBack.ActiveSelf = cover;
        Open();
    }
}
