/*
 * Fills one row of the list in CUIStoreStorage and passes a click on its button up to that
 * storage. OnUpdateViews keeps the entry in m_storeItem, and the click handler added in OnCreate
 * reads this field only when clicked, so it takes whichever purchase the row showed last.
 */
namespace Tiv;

/// <summary>One purchase that waits to be taken.</summary>
internal sealed class CUIStoreStorageSlot : CUIScrollSlotBase
{
    [Widget] private Label m_txtBuyDate = null!;
    [Widget] private Picture m_imgGoodsIcon = null!;
    [Widget] private Label m_txtGoodsName = null!;
    [Widget] private Picture m_imgGetMoenyType = null!;
    [Widget] private Label m_txtGetMoneyAmount = null!;
    [Widget] private UIButton m_btnTake = null!;
    private CNetData.CStoreStorageData? m_storeItem;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is not CNetData.CStoreStorageData waiting)
        {
            return;
        }
        m_storeItem = waiting;
        m_txtBuyDate.Text = StringHelper.DateFormat(GameTimer.ServerTimeToDateTime(waiting.m_lCreate), 0, 5, 2);
        // Without a table row only the date is new. The entry is already stored by then, so the
        // purchase can still be taken.
        if (CGameTable.StoreData.GetValue(waiting.m_nStoreIndex) is not { } goods)
        {
            return;
        }
        m_txtGoodsName.Text = goods.Item_Name;
        // The last match wins: with item A, item B and 500 of a currency, the row shows the icon
        // of B and the amount 500.
        CGameTable.CStoreRewardData? thing = goods.rewardData.FindLast(static reward => reward.Give_Reward_Type == (int)EPropertType.ITEM);
        CGameTable.CStoreRewardData? money = goods.rewardData.FindLast(static reward => reward.Give_Reward_Type != (int)EPropertType.ITEM);
        string icon = thing != null && CGameTable.ItemData.GetValue(thing.Give_Reward_ID) is { } row ? row.m_Icon_Img : "";
        m_imgGoodsIcon.Sprite = CSpriteAtlas.GetItemSprite(icon);
        m_imgGoodsIcon.Node.ActiveSelf = thing != null;
        m_imgGetMoenyType.Sprite = money == null ? null : Propert.ItemIcon((EPropertType)money.Give_Reward_Type);
        m_imgGetMoenyType.Node.ActiveSelf = m_txtGetMoneyAmount.Node.ActiveSelf = money != null;
        m_txtGetMoneyAmount.Text = StringHelper.GroupSeparator(money?.Give_Reward_Value ?? 0);
    }

    protected override void OnCreate() => m_btnTake.Clicked.Add(() =>
    {
        if (m_storeItem != null)
        {
            Node.GetAbove<CUIStoreStorage>()?.Take(m_storeItem);
        }
    });
}
