namespace Tiv;

/// <summary>What was gained floats up after a kill and lies in the reward popup after a quest.</summary>
internal sealed partial class CUIManager
{
    /// <summary>These windows have numbers of their own, and the menu lies below what floats.</summary>
    private static bool ShowRewardFX => s_Instance.VisibleFullWindow is not (UI_UID.Enchant or UI_UID.Store or UI_UID.LuckyWheelPopup) && !s_Instance.IsVisible(UI_UID.MainMenu);

    private void Float((ExpMoneyAddType Reason, EPropertType Type, long Gain) news)
    {
        if (news.Reason == ExpMoneyAddType.ET_MONSTER_DEAD && COption.OutputExperienceEffect && ShowRewardFX)
        {
            GetCreateWindow<CUIRewardFX>()?.SetReward(news.Type, news.Gain);
        }
    }

    private static void ShowQuestReward((uint Quest, CNetData.CQuestData Next) done)
    {
        if (CGameTable.QuestData.IsKey(done.Quest))
        {
            s_Instance.GetCreateWindow<CUIRewardPopup>()?.SetReward(CGameTable.QuestData.GetValue(done.Quest).ToRewardPopupStruct());
        }
    }
}
