using static Tiv.EAchieveCategory;

namespace Tiv;

/// <summary>Goals that end with the season.</summary>
internal abstract class SeasonGoals : AchieveView
{
    private const int Closed = 0, UnderWay = 1, Over = 2;

    protected override IEnumerable<Goal> GoalsOf(int category) =>
        from record in Records.Values
        let row = Row(record.m_nIdx)
        where (int)row.CategoryIndex == category
        group (record, row) by row.Group into steps
        let shown = steps.MaxBy(static step => step.row.Step)
        where IsShown(shown.row, shown.record.m_nState)
        let goal = Dress(ToGoal(shown.record, shown.row), shown.row)
        orderby goal.IsOver, goal.State == Goal.Rewarded ? 0 : (double)goal.Shown / Math.Max(1, goal.Target) descending, Rank(goal)
        select goal;

    /// <summary>The order of goals that are equally far, such as those whose reward was taken.</summary>
    protected abstract long Rank(Goal goal);

    protected virtual Goal Dress(Goal goal, in CGameTable.SAchievementData row) => goal with
    {
        IsOver = row.Season_Achieve_OpenClose == Over,
        Note = (SeasonWindow.IsOver ? Over : row.Season_Achieve_OpenClose) switch
        {
            Closed => $"<color=#ff0000>{CLocalization.GetValue("Text_QuestInfo_Close")}</color>",
            UnderWay => $"<color=#5aff50>{CLocalization.GetValue("Text_PetSort_Ing")}</color>",
            Over => $"<color=#ffffff>{CLocalization.GetValue("Text_QuestInfo_SeasonOff")}</color>",
            _ => "",
        },
    };
}

/// <summary>Achievements that earn season points.</summary>
internal sealed class SeasonAchievement : SeasonGoals
{
    private const int SharedNames = 9;

    protected override UISignal.ESignalType Dot => UISignal.ESignalType.Tab_SeasonAchievement;

    protected override bool IsMine(EAchieveCategory category) => category is >= AT_SEASON_BATTLE and <= AT_SEASON_SOCIAL;
    protected override void Ask() => Net.cs_season_achieve_list_req();
    protected override string NameOf(int category) => base.NameOf(category - SharedNames);
    protected override long Rank(Goal goal) => -goal.Index;

    /// <summary>The last reward of these goals is season points. They are shown as the score, not among the rewards.</summary>
    protected override Goal Dress(Goal goal, in CGameTable.SAchievementData row) => base.Dress(goal, row) with
    {
        Rewards = [.. goal.Rewards.SkipLast(1)],
        Score = goal.Rewards.Count > 0 && !SeasonWindow.IsOver ? goal.Rewards[^1].ItemCount : 0,
    };
}

/// <summary>The tiers that the player reaches with season points.</summary>
internal sealed class SeasonTier : SeasonGoals
{
    protected override UISignal.ESignalType Dot => UISignal.ESignalType.Tab_SeasonTier;

    public override void Open()
    {
        Records.Clear(); // the player may have earned points since the list was loaded
        base.Open();
    }

    protected override bool IsMine(EAchieveCategory category) => category == AT_SEASON_TIER;
    protected override void Ask() => Net.cs_season_tier_list_req();
    protected override string NameOf(int category) => CLocalization.GetValue("Text_SeasonTiers");
    protected override long Rank(Goal goal) => goal.Index;
    protected override Goal Dress(Goal goal, in CGameTable.SAchievementData row) =>
        base.Dress(goal, row) with { Emblem = $"UI_SeasonTier_{row.Achieve_Step_Client:D2}" };
}
