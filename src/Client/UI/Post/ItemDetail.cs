using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The details of an item that is sent or received as a parcel.</summary>
internal sealed class ItemDetail : CUIBase
{
    [Widget] private Node m_trSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtType = null!;
    [Widget] private Label m_txtClass = null!;
    [Widget] private Label m_txtTotalPower = null!;
    [Widget] private Label m_txtRegrant = null!;
    [Widget] private Label m_txtAbility = null!;

    public string ItemName => m_txtItemName.Text;

    public void Show(CNetData.CItemData item, string prefix = "")
    {
        CUIUtile.GetSlotPool<CUISlotBase>(m_trSlot, "UI/ItemSlot")!.SetItem(item);
        if (CGameTable.ItemData.GetValue(item.m_item_index) is not { } row)
        {
            return;
        }
        m_txtItemName.Text = prefix + ItemMake.NameOf(item);
        (string type, int power) = KindOf(row, item);
        m_txtType.Text = Format("Text_ItemInfo_Type", type);
        m_txtTotalPower.Text = power > 0 ? Format("Text_ItemInfo_BattlePower", StringHelper.GroupSeparator(power)) : "";
        m_txtClass.Text = Pair("Text_Item_Use_Class", CGameUtility.GetClassName(row.m_UseClass));
        CUIItemInfo.ShowRegrants(m_txtRegrant, row, item.m_cPower, item.m_cRegrant);
        m_txtAbility.Text = CGameUtility.ItemInfoToString(row.m_Index, item.m_cPower, item.m_nEffectIDX, item.m_bSoulEnchant);
        m_txtTotalPower.Node.ActiveSelf = m_txtTotalPower.Text.Length > 0;
        m_txtAbility.Node.ActiveSelf = m_txtAbility.Text.Length > 0;
    }

    private static (string Type, int Power) KindOf(CGameTable.SItemData row, CNetData.CItemData item) => row switch
    {
        CGameTable.SItemDataSoulStone =>
            (GetValue(CSoulStoneHelper.GetStoneType(row.m_Index).ToString()!),
                CSoulStoneHelper.GetBattlePower(row.m_Index, item.m_nEffectIDX, item.m_cPower)),
        CGameTable.SItemDataEquip or CGameTable.SItemDataAccessory =>
            (GetValue(row.Equip_Slot), CGameUtility.GetItemPower(row.m_Index, item.m_cPower, item.m_bSoulEnchant)),
        CGameTable.SItemDataCons used => (CGameTable.LocalName.GetValue(used.ItemSubType.ToString()), 0),
        _ => ("", 0),
    };
}
