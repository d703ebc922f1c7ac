namespace Tiv;

/// <summary>The achievements of a character's whole life.</summary>
internal sealed class CUIAchieveMainView : AchieveView
{
    protected override UISignal.ESignalType Dot => UISignal.ESignalType.Tap_Achieve;

    /// <summary>Shows the chain that an achievement belongs to.</summary>
    public void Lead(uint achievement)
    {
        EAchieveCategory category = Row(achievement).CategoryIndex;
        int group = Row(achievement).Group;
        Lead((int)category, goal => Row(goal.Index).Group == group);
    }

    protected override bool IsMine(EAchieveCategory category) => category <= EAchieveCategory.AT_SEASONPASS_SPECIAL;
    protected override void Ask() => Net.cs_achieve_list_req();

    protected override IEnumerable<Goal> GoalsOf(int category)
    {
        return from step in LastSteps()
               where (int)step.Row.CategoryIndex == category
               let shown = Follow(step)
               where IsShown(shown.Row, shown.Record.m_nState)
               let goal = ToGoal(shown.Record, shown.Row)
               orderby goal.State == Goal.Rewarded ? 0 : (double)goal.Shown / Math.Max(1, goal.Target) descending, goal.Index descending
               select goal;
    }

    /// <summary>While an achievement is under way or done, the hidden one that it opens is shown in its place.</summary>
    private Step Follow(Step step)
    {
        if (step.Row.Hidden != 0
            || step.Record.m_nState is not (Goal.Ongoing or Goal.Done)
            || !CGameTable.AchievementData.IsKey(step.Row.OpenHiddenAchieve))
        {
            return step;
        }
        uint opened = Unrewarded(step.Row.OpenHiddenAchieve);
        CGameTable.SAchievementData row = Row(opened);
        row.Hidden = 0;
        CNetData.CAcheiveData record = Records.GetValueOrDefault(opened)
            ?? new CNetData.CAcheiveData { m_nIdx = opened, m_nState = Goal.Ongoing };
        return new Step { Record = record, Row = row };
    }

    /// <summary>The first achievement of a hidden chain whose reward hasn't been collected; the first of all if every reward has.</summary>
    private uint Unrewarded(uint first)
    {
        HashSet<uint> seen = [];
        for (uint at = first; CGameTable.AchievementData.IsKey(at) && seen.Add(at); at = Row(at).OpenHiddenAchieve)
        {
            if (Records.GetValueOrDefault(at) is not { m_nState: Goal.Rewarded })
            {
                return at;
            }
        }
        return first;
    }

    /// <summary>The last known achievement of each chain.</summary>
    private IEnumerable<Step> LastSteps()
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
        return last.Values;
    }

    private struct Step
    {
        public CNetData.CAcheiveData Record;
        public CGameTable.SAchievementData Row;
    }
}
