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

    protected override IEnumerable<Goal> GoalsOf(int category)
    {
        Dictionary<int, Step> last = LastSteps();
        return from step in last.Values
               where (int)step.Row.CategoryIndex == category
               let shown = Follow(step, last)
               where IsShown(shown.Row, shown.Record.m_nState)
               let goal = ToGoal(shown.Record, shown.Row)
               orderby goal.State == Goal.Rewarded ? 0 : (double)goal.Shown / Math.Max(1, goal.Target) descending, goal.Index descending
               select goal;
    }

    /// <summary>What was rewarded may have opened something that nobody knew of.</summary>
    private Step Follow(Step step, Dictionary<int, Step> last)
    {
        HashSet<uint> seen = [];
        while (step.Record.m_nState == Goal.Rewarded && step.Row.Hidden == 0 && seen.Add(step.Record.m_nIdx) && Records.TryGetValue(step.Row.OpenHiddenAchieve, out CNetData.CAcheiveData? opened))
        {
            step = last[Row(opened.m_nIdx).Group];
            step.Row.Hidden = 0;
        }
        return step;
    }

    /// <summary>How far each chain has come.</summary>
    private Dictionary<int, Step> LastSteps()
    {
        Dictionary<int, Step> last = [];
        foreach (CNetData.CAcheiveData record in Records.Values)
        {
            CGameTable.SAchievementData row = Row(record.m_nIdx);
            if (!last.TryGetValue(row.Group, out Step known) || row.Step >= known.Row.Step)
            {
                last[row.Group] = new Step { Record = record, Row = row };
            }
        }
        return last;
    }

    private struct Step
    {
        public CNetData.CAcheiveData Record;
        public CGameTable.SAchievementData Row;
    }
}
