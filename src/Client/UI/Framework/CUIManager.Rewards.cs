namespace Tiv;

/// <summary>What was gained floats up after a kill and lies in the reward popup after a quest, once a new level has been told.</summary>
internal sealed partial class CUIManager
{
    /// <summary>The server tells it behind the reward that brings it.</summary>
    private const double LevelFollowsWithin = 0.2;

    /// <summary>And on a slow computer within so many frames.</summary>
    private const int LevelFollowsWithinFrames = 3;

    private readonly Queue<(uint Quest, double At, int Frame)> _questRewards = [];

    /// <summary>What was gained rises just now, and nothing else is told before it.</summary>
    public bool IsCountingGains => Turns.MaySay(Kind.Gain) && GetWindow<CUIRewardFX>() is { IsVisible: true, IsCounting: true };

    /// <summary>These windows have numbers of their own, and the menu lies below what floats.</summary>
    public static bool ShowRewardFX => s_Instance.VisibleFullWindow is not (UI_UID.Enchant or UI_UID.Store or UI_UID.LuckyWheelPopup) && !s_Instance.IsVisible(UI_UID.MainMenu);

    /// <summary>Another quest is offered or done: what the last one brought would lie over it, and has been read on the way.</summary>
    public void EndQuestRewards()
    {
        _questRewards.Clear();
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
        if (_questRewards.TryPeek(out (uint Quest, double At, int Frame) next) && Clock.Now >= next.At && Clock.Frame >= next.Frame && Turns.MaySay(Kind.Gain))
        {
            _questRewards.Dequeue();
            if ((Held & (Held.Page | Held.Menu | Held.Talk)) == 0) // it had to wait, and something else may be read by now: the quest has told what it brings
            {
                GetCreateWindow<CUIRewardPopup>()?.SetReward(CGameTable.QuestData.GetValue(next.Quest));
            }
        }
    }
}
