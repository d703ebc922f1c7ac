namespace Tiv;

/// <summary>What goods hold, without buying them.</summary>
internal sealed class CUIStorePopupGoodsInfo : CUIPopup
{
    [Widget] private StoreContents m_Contents = null!;
    [Widget] private Label m_txtItemName = null!;

    public CUIStorePopupGoodsInfo() => m_nUID = UI_UID.Store_InfoPopup;

    public void OpenPopup(CGameTable.SStoreBase goods)
    {
        Open();
        m_txtItemName.Text = goods.Item_Name;
        m_Contents.Show(goods, icons: true);
    }
}
