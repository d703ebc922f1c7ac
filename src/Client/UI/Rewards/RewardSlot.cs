namespace Tiv;

/// <summary>An item or an amount of a currency that was won.</summary>
internal sealed class RewardSlot : CUIBase
{
    [Widget] private Picture m_Icon = null!;
    [Widget] private Picture m_Grade = null!;
    [Widget] private Label m_Count = null!;
    [Widget] private Label m_Name = null!;

    public void Show(CGameTable.SDungeonReward_DataItem reward)
    {
        CGameTable.SItemData? item = reward.rewardType == ERewardType.ITEM ? CGameTable.ItemData.GetValue(reward.itemId) : null;
        var currency = (EPropertType)reward.rewardType;
        m_Icon.Sprite = item != null ? CSpriteAtlas.GetItemSprite(item.m_Icon_Img) : Propert.ItemIcon(currency);
        m_Grade.Sprite = Sprites.Get($"grade.{(int)(item?.m_Grade ?? EItemGrade.IG_NARMAL)}");
        m_Name.Text = item?.Name ?? Propert.Name(currency);
        m_Count.Text = reward.count > 1 || item == null ? StringHelper.GroupSeparator(reward.count) : "";
    }
}
