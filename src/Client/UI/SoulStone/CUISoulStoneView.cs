namespace Tiv;

/// <summary>A page of the window for soul stones. It decides what is listed beside it, and what a tap on the list does.</summary>
internal abstract class CUISoulStoneView : CUIGroupView
{
    public enum ETab { EQUIP = 1, ENCHANT, EVOLUTION, REGRANT, ENGRAVE }

    protected static CUISoulStoneWindow Window => CUIManager.s_Instance.GetWindow<CUISoulStoneWindow>()!;
    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;

    /// <summary>Called when an item in the list beside the page is tapped.</summary>
    public abstract void OnEventBaseSlotClick(CUISoulStoneSlot slot, CNetData.CItemData item);

    /// <summary>Selects an item that the player has chosen in another window or on another page.</summary>
    public abstract void Take(CNetData.CItemData item);

    /// <summary>Marks the slot of an item in the list if the page has selected the item.</summary>
    public abstract void Mark(CUISoulStoneSlot slot, CNetData.CItemData item);

    public virtual bool VisibleCheck(CNetData.CItemData item) => IsScroll(item, EItemSubType.ICT_ENCHANTSCROLL_SOULSTONE)
        || IsScroll(item, EItemSubType.ICT_RENEWALSCROLL_SOULSTONE) || PassesFilters(item);

    /// <summary>True for a scroll of this type that isn't locked.</summary>
    protected static bool IsScroll(CNetData.CItemData item, EItemSubType type) =>
        !item.m_blLock && CGameTable.ItemData.GetValue(item.m_item_index) is CGameTable.SItemDataConsumption row && row.ItemSubType == type;

    protected static bool PassesFilters(CNetData.CItemData item) => CSoulStoneHelper.Row(item) is { } row
        && Window.IsSameGradeFilter(row.m_Grade)
        && CSoulStoneHelper.EquipSlotToStoneType(row.m_EquipSlot) is { } type
        && Window.IsSameTypeFilter(type);
}
