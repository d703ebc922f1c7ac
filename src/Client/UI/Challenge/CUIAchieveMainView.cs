using static Tiv.EAchieveType;

namespace Tiv;

/// <summary>Achievements. Of those that continue each other one stands for all: the step that is under way.</summary>
internal sealed class CUIAchieveMainView : GoalView
{
    private const EAchieveCategory Last = EAchieveCategory.AT_SEASONPASS_SPECIAL;

    private readonly Dictionary<uint, CNetData.CAcheiveData> _records = [];

    protected override UISignal.ESignalType Dot => UISignal.ESignalType.Tap_Achieve;
    protected override IReadOnlyCollection<int> Categories => [.. _records.Keys.Select(static record => (int)Row(record).CategoryIndex).Distinct().Order().Where(category => GoalsOf(category).Any())];

    public override void Claim(uint goal) => Net.cs_achieve_reward_req(goal);

    /// <summary>Shows the chain that an achievement belongs to.</summary>
    public void Lead(uint achievement)
    {
        (EAchieveCategory category, int group) = (Row(achievement).CategoryIndex, Row(achievement).Group);
        Lead((int)category, goal => Row(goal.Index).Group == group);
    }

    protected override void Ask() => Net.cs_achieve_list_req();

    protected override string NameOf(int category) => CLocalization.GetValue($"Text_Achievement_Category{category}");

    protected override IEnumerable<Goal> GoalsOf(int category) =>
        from record in _records.Values
        let row = Row(record.m_nIdx)
        where (int)row.CategoryIndex == category
        group (record, row) by row.Group into steps
        let shown = Follow(steps.MaxBy(static step => step.row.Step))
        where IsShown(shown.Row, shown.Record.m_nState)
        let goal = ToGoal(shown.Record, shown.Row)
        orderby goal.State == Goal.Rewarded ? 0 : (double)goal.Shown / Math.Max(1, goal.Target) descending, goal.Index descending
        select goal;

    protected override void UIInitial()
    {
        base.UIInitial();
        Net.AchievementsListed.Add(OnListed);
        Net.AchievementChanged.Add(OnChanged);
        Net.AchievementRewarded.Add(OnRewarded);
    }

    protected override void OnDestroyed()
    {
        Net.AchievementsListed.Remove(OnListed);
        Net.AchievementChanged.Remove(OnChanged);
        Net.AchievementRewarded.Remove(OnRewarded);
        base.OnDestroyed();
    }

    private static CGameTable.SAchievementData Row(uint achievement) => CGameTable.s_AchievementData.GetValue(achievement);

    /// <summary>Some come to light only when they are done, some when another one has led to them.</summary>
    private static bool IsShown(in CGameTable.SAchievementData row, uint state) => (EAchieveHiddenType)row.Hidden switch
    {
        EAchieveHiddenType.E_NONE => true,
        EAchieveHiddenType.E_HIDE => state >= Goal.Done,
        _ => false,
    };

    private static Goal ToGoal(CNetData.CAcheiveData record, in CGameTable.SAchievementData row) => new(
        row.Index, $"{CLocalization.GetValue(row.InfoText)} ({row.Achieve_Step_Client} {CLocalization.GetValue("Text_AchieveTitle")})",
        CLocalization.Format(row.InfoDataText, Amounts(row)), row.TargetCount, record.m_nCnt, (int)record.m_nState, row.RewardItem);

    /// <summary>What stands in the description.</summary>
    private static object[] Amounts(in CGameTable.SAchievementData row)
    {
        string count = StringHelper.GroupSeparator(row.TargetCount);
        return row.Type switch
        {
            ACH_KILL_GRADE => [CLocalization.GetValue(row.TargetID switch { 0 => "Text_Achieve_MonsterGrade_None", 1 => "Text_Achieve_MonsterGrade_Elite", _ => "Text_Achieve_MonsterGrade_Boss" }), count],
            ACH_ITEM_USE or ACH_ITEM_BUY or ACH_ITEM_SELL => [CGameTable.ItemData.GetValue(row.TargetID)?.Name ?? "", count],
            ACH_EXP when CGameTable.s_AchievementEXPData.GetExpData(row.Index, out CGameTable.SAchievementEXPData exp) => [exp.Level, exp.Accumulate_EXP],
            _ => [count],
        };
    }

    /// <summary>What was rewarded may have opened something that nobody knew of.</summary>
    private (CNetData.CAcheiveData Record, CGameTable.SAchievementData Row) Follow((CNetData.CAcheiveData Record, CGameTable.SAchievementData Row) step)
    {
        if (step.Record.m_nState != Goal.Rewarded || step.Row.Hidden != 0 || !_records.TryGetValue(step.Row.OpenHiddenAchieve, out CNetData.CAcheiveData? opened))
        {
            return step;
        }
        return (opened, Row(opened.m_nIdx) with { Hidden = 0 });
    }

    private void OnListed(CNetHandler.Achievements list)
    {
        if (list.OfSeasonPass)
        {
            return;
        }
        foreach (CNetData.CAcheiveData record in list.Records.Where(static record => CGameTable.s_AchievementData.IsKey(record.m_nIdx) && Row(record.m_nIdx).CategoryIndex <= Last))
        {
            _records[record.m_nIdx] = record;
        }
        if (list.Running)
        {
            Begin();
        }
    }

    private void OnChanged(CNetData.CAcheiveData record)
    {
        if (_records.ContainsKey(record.m_nIdx))
        {
            _records[record.m_nIdx] = record;
            Show();
        }
    }

    private void OnRewarded(CNetHandler.AchieveReward reward)
    {
        if (reward.Failed || !_records.TryGetValue(reward.Index, out CNetData.CAcheiveData? record))
        {
            return;
        }
        record.m_nState = Goal.Rewarded;
        if (CGameTable.s_AchievementData.IsKey(reward.Next))
        {
            uint state = reward.NextCount >= Row(reward.Next).TargetCount ? (uint)Goal.Done : Goal.Ongoing;
            _records[reward.Next] = new CNetData.CAcheiveData { m_nIdx = reward.Next, m_nCnt = reward.NextCount, m_nState = state };
        }
        OnClaimed();
    }
}
