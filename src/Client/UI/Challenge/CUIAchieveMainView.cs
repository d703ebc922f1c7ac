namespace Tiv;

/// <summary>The achievements of a character's whole life.</summary>
internal sealed class CUIAchieveMainView : AchieveView
{
    protected override UISignal.ESignalType Dot => UISignal.ESignalType.Tap_Achieve;

    /// <summary>Shows the chain that an achievement belongs to.</summary>
    public void Lead(uint achievement)
    {
        (EAchieveCategory category, int group) = (Row(achievement).CategoryIndex, Row(achievement).Group);
        Lead((int)category, goal => Row(goal.Index).Group == group);
    }

    protected override bool IsMine(EAchieveCategory category) => category <= EAchieveCategory.AT_SEASONPASS_SPECIAL;
    protected override void Ask() => Net.cs_achieve_list_req();

    protected override IEnumerable<Goal> GoalsOf(int category) =>
        from record in Records.Values
        let row = Row(record.m_nIdx)
        where (int)row.CategoryIndex == category
        group record by row.Group into steps
        let shown = Follow(Last(steps.Key))
        where IsShown(shown.Row, shown.Record.m_nState)
        let goal = ToGoal(shown.Record, shown.Row)
        orderby goal.State == Goal.Rewarded ? 0 : (double)goal.Shown / Math.Max(1, goal.Target) descending, goal.Index descending
        select goal;

    /// <summary>What was rewarded may have opened something that nobody knew of.</summary>
    private (CNetData.CAcheiveData Record, CGameTable.SAchievementData Row) Follow((CNetData.CAcheiveData Record, CGameTable.SAchievementData Row) step)
    {
        HashSet<uint> seen = [];
        while (step.Record.m_nState == Goal.Rewarded && step.Row.Hidden == 0 && seen.Add(step.Record.m_nIdx) && Records.TryGetValue(step.Row.OpenHiddenAchieve, out CNetData.CAcheiveData? opened))
        {
            step = Last(Row(opened.m_nIdx).Group);
            step.Row.Hidden = 0;
        }
        return step;
    }

    private (CNetData.CAcheiveData Record, CGameTable.SAchievementData Row) Last(int chain) =>
        (from record in Records.Values let row = Row(record.m_nIdx) where row.Group == chain orderby row.Step select (record, row)).Last();
}
