namespace Tiv;

/// <summary>What goods hold, without buying them.</summary>
[Window(UI_UID.Store_InfoPopup, "UI/StorePopupGoodsInfo", Layer.Popup)]
internal sealed class CUIStorePopupGoodsInfo : CUIPopup
{
    [Widget] private StoreContents m_Contents = null!;
    [Widget] private Label m_txtItemName = null!;

    public void OpenPopup(CGameTable.SStoreBase goods)
    {
        Open();
        m_txtItemName.Text = goods.Item_Name;
        m_Contents.Show(goods, icons: true);
    }
}
