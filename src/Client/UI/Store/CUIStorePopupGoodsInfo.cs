/*
 * Keeps the goods given to OpenPopup and draws their name and contents from that field, with
 * icons, which the purchase window leaves out.
 */
namespace Tiv;

/// <summary>Shows what goods contain, without offering to buy them.</summary>
[Window(UI_UID.Store_InfoPopup, "UI/StorePopupGoodsInfo", Layer.Popup)]
internal sealed class CUIStorePopupGoodsInfo : CUIPopup
{
    [Widget] private StoreContents m_Contents = null!;
    [Widget] private Label m_txtItemName = null!;

    private CGameTable.SStoreBase? _goods;

    public void OpenPopup(CGameTable.SStoreBase goods)
    {
        // Stored before opening, so that a draw caused by Open already finds the goods.
        _goods = goods;
        Open();
    }

    protected override void OnDraw()
    {
        if (_goods != null)
        {
            m_txtItemName.Text = _goods.Item_Name;
            m_Contents.Show(_goods, icons: true);
        }
    }
}
