namespace Tiv;

/// <summary>Tells all about an item, beside what is worn in its place.</summary>
internal abstract class CUIItemInfoWindow : CUIPopup
{
    /// <summary>None while no player is in the world.</summary>
    public static CUIItemInfoWindow? GetWindow() => CUIManager.HasInstance ? CUIManager.s_Instance.GetCreateWindow<CUIItemInfoWindow>(UI_UID.ItemInfo) : null;

    public abstract void OpenItemInfo(CUISlotBase _slot, int _nPosition);
    public abstract void OpenRuneItemInfo(uint itemIndex);
    public abstract void OpenItemInfoPopup_SimpleCenter(CNetData.CItemData? _itemData, CGameTable.SItemData _item, int _nPower, byte soulEnchantGrade, int _nCount);
    public abstract void OpenItemInfoPopup_SimpleRight(CNetData.CItemData? _itemData, CGameTable.SItemData _item, int _nPower, byte soulEnchantGrade, int _nCount);
    public abstract void CloseItemInfoAll(bool _blClearSelectSlot, bool _blForClose);
    public abstract ulong GetViewItemInfoUID();
    public abstract void UpdateItemInfo();
}
