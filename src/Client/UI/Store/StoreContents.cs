/*
 * Builds the rows for the selected goods out of StoreContentSlot objects and puts their limits
 * below. Packages get a heading and a row for each reward, pets and emblems a row about the draw,
 * and other goods a single row with name and description.
 */
namespace Tiv;

/// <summary>The list of what goods contain, with their limits at the end.</summary>
internal sealed class StoreContents : CUIBase
{
    [Widget] private CUIListView m_scrollview = null!;
    [Widget] private Label m_txtLimitDesc = null!;
    private CGameTable.SStoreBase? _goods;

    public void Show(CGameTable.SStoreBase goods, bool icons)
    {
        m_scrollview.ReleaseAllObject();
        if (CUIStoreWindow.IsPackageGoods(goods))
        {
            Add(CLocalization.GetValue("Text_StoreGoodsDetailInfo"), null);
            foreach (CGameTable.CStoreRewardData reward in goods.rewardData)
            {
                AddReward(CUIStoreWindow.GetRewardString(goods, reward), reward, icons);
            }
        }
        // This doesn't exclude packages: a package that is also pet or emblem goods gets the
        // draw's row after its rewards. The else branch checks for packages again, so that plain
        // packages get no description row.
        if (goods is CGameTable.SStoreDataInMoney draw && (CUIStoreWindow.IsPetGoods(goods) || CUIStoreWindow.IsEmblemGoods(goods)))
        {
            Add(CUIStoreWindow.GetDrawString(draw),
                draw.Pet_Pick_ID == 0
                    ? null
                    : CSpriteAtlas.GetIconSprite(CGameTable.PetPickData.GetValue(draw.Pet_Pick_ID).Store_Pet_Img ?? ""));
        }
        else if (!CUIStoreWindow.IsPackageGoods(goods))
        {
            string name = goods is CGameTable.SStoreDataInMoney { Roulette_ID: not 0 }
                ? $"<color=#{CGameUtility.GetStoreEtcItemNameColor()}>{goods.Item_Name}</color>\n"
                : goods.Item_Name;
            Add($"{name}\n{goods.Item_Description}", icons ? CSpriteAtlas.GetIconSprite(goods.StoreItem_Img) : null);
        }
        m_txtLimitDesc.Text = CUIStoreWindow.GetLimitDataString(goods).TrimStart('\n');
        m_txtLimitDesc.Node.ActiveSelf = m_txtLimitDesc.Text.Length > 0;
        // Runs after the rows are added, as the last index depends on how many children there are:
        // with 4 it is 3.
        m_txtLimitDesc.Node.Index = m_txtLimitDesc.Node.Parent!.ChildCount - 1;
        // Showing the same goods again keeps the player's scroll position; only other goods reset
        // it.
        if (_goods != goods)
        {
            _goods = goods;
            m_scrollview.SetPosition(1);
        }
    }

    private void Add(string text, Sprite? icon) => m_scrollview.AddObject<StoreContentSlot>().Show(text, icon);

    private void AddReward(string text, CGameTable.CStoreRewardData reward, bool icon)
    {
        if (icon && reward.Give_Reward_Type == (int)EPropertType.ITEM && CGameTable.ItemData.GetValue(reward.Give_Reward_ID) is { } item)
        {
            m_scrollview.AddObject<StoreContentSlot>().Show(text, item);
        }
        else
        {
            // An item lands here if icons are off or the item table has no row for it, and is then
            // shown as text only.
            Add(text,
                icon && reward.Give_Reward_Type != (int)EPropertType.ITEM ? Propert.ItemIcon((EPropertType)reward.Give_Reward_Type) : null);
        }
    }
}
