namespace Tiv;

/// <summary>Shows what the player has gained: floating numbers after a kill, and a popup after a quest. The popup waits until a new level has been announced.</summary>
internal sealed partial class CUIManager
{
    /// <summary>Seconds to wait for a new level: the server announces it after the reward that brings it.</summary>
    private const double LevelFollowsWithin = 0.2;

    /// <summary>Frames to wait as well, for slow computers.</summary>
    private const int LevelFollowsWithinFrames = 3;

    private readonly Queue<(uint Quest, double At, int Frame)> _questRewards = [];

    /// <summary>Gained experience or gold is being counted up on screen.</summary>
    public bool IsCountingGains => Turns.MaySay(NewsKind.Gain) && GetWindow<CUIRewardFX>() is { IsVisible: true, IsCounting: true };

    /// <summary>Whether floating gains may be shown. Some windows show such numbers themselves, and the main menu would be covered.</summary>
    public static bool ShowRewardFX =>
        s_Instance.VisibleFullWindow is not (UI_UID.Enchant or UI_UID.Store or UI_UID.LuckyWheelPopup)
        && !s_Instance.IsVisible(UI_UID.MainMenu);

    /// <summary>Drops the last quest's reward popup when another quest is offered or done: it would cover it.</summary>
    public void EndQuestRewards()
    {
        _questRewards.Clear();
        GetWindow<CUIRewardPopup>()?.ForgetOthers();
        CloseWindow(UI_UID.RewardPopup);
    }

    private void Float((ExpMoneyAddType Reason, EPropertType Type, long Gain) news)
    {
        if (news.Reason == ExpMoneyAddType.ET_MONSTER_DEAD && COption.OutputExperienceEffect && ShowRewardFX)
        {
            GetCreateWindow<CUIRewardFX>()?.SetReward(news.Type, news.Gain);
        }
    }

    private void KeepQuestReward((uint Quest, CNetData.CQuestData Next) done)
    {
        if (CGameTable.QuestData.IsKey(done.Quest))
        {
            _questRewards.Enqueue((done.Quest, Clock.Now + LevelFollowsWithin, Clock.Frame + LevelFollowsWithinFrames));
        }
    }

    private void ShowQuestRewards()
    {
        if (_questRewards.TryPeek(out (uint Quest, double At, int Frame) next)
            && Clock.Now >= next.At
            && Clock.Frame >= next.Frame
            && Turns.MaySay(NewsKind.Gain))
        {
            _questRewards.Dequeue();
            // dropped if the player is reading something else by now: the quest has already said what it brings
            if ((Held & (Busy.Page | Busy.Menu | Busy.Talk)) == 0)
            {
                GetCreateWindow<CUIRewardPopup>()?.SetReward(CGameTable.QuestData.GetValue(next.Quest));
            }
        }
    }
}
