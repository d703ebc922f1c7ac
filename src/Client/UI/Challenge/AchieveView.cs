/*
 * Keeps the server's achievement records by index and turns them into goals for the list. The
 * three handlers hooked up in UIInitial update Records and then have the base class redraw through
 * Begin, Mark or OnClaimed. Subclasses say with IsMine which categories they take and with GoalsOf
 * which records become goals, using IsShown and ToGoal. Records only holds achievements that exist
 * in the table, so Row can be called for each of its keys.
 */
using static Tiv.EAchieveType;

namespace Tiv;

/// <summary>Achievements as the server lists, changes and rewards them. Of a chain of achievements, only the last known one is shown.</summary>
internal abstract class AchieveView : GoalView
{
    protected Dictionary<uint, CNetData.CAcheiveData> Records { get; } = [];

    /// <summary>
    /// A category whose achievements are all hidden gets no tab, which is why GoalsOf is asked as
    /// well as the records.
    /// </summary>
    protected override IReadOnlyCollection<int> Categories =>
        [.. Records.Keys.Select(static record => (int)Row(record).CategoryIndex).Distinct().Order()
            .Where(category => GoalsOf(category).Any())];

    public override void Claim(uint goal) => Net.cs_achieve_reward_req(goal);

    protected static CGameTable.SAchievementData Row(uint achievement) => CGameTable.AchievementData.GetValue(achievement);

    protected abstract bool IsMine(EAchieveCategory category);

    protected override string NameOf(int category) => CLocalization.GetValue($"Text_Achievement_Category{category}");

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.AchievementsListed, OnListed);
        this.Hear(Net.AchievementChanged, OnChanged);
        this.Hear(Net.AchievementRewarded, OnRewarded);
    }

    /// <summary>Hidden achievements appear only once they are done, or once another achievement has led to them.</summary>
    protected static bool IsShown(in CGameTable.SAchievementData row, uint state) => (EAchieveHiddenType)row.Hidden switch
    {
        EAchieveHiddenType.E_NONE => true,
        EAchieveHiddenType.E_HIDE => state >= Goal.Done,
        _ => false,
    };

    protected static Goal ToGoal(CNetData.CAcheiveData record, in CGameTable.SAchievementData row)
    {
        long target = row.TargetCount;
        long count = record.m_nCnt;
        // Experience goals are counted in percent of a level: the target comes from the experience
        // table, and the count is converted to the same scale. Without an entry there, the plain
        // numbers stay.
        if (row.Type == ACH_EXP && CGameTable.AchievementEXPData.GetExpData(row.Index, out CGameTable.SAchievementEXPData exp))
        {
            target = exp.Accumulate_EXP;
            count = ShareOfLevel(record.m_nCnt);
        }
        return new Goal(row.Index, CLocalization.Format("Text_AchieveStep", CLocalization.GetValue(row.InfoText), row.Achieve_Step_Client),
            CLocalization.Format(row.InfoDataText, Amounts(row)), target, count, (int)record.m_nState, row.RewardItem);
    }

    /// <summary>Converts experience into a percentage of what the player's level needs.</summary>
    private static long ShareOfLevel(long exp)
    {
        int playerClass = (int)CNetData.s_Instance.GetMyPlayerClass();
        CGameTable.SPlayerLevel level = CGameTable.PlayerLevel.GetValue(playerClass, CNetData.s_Instance.GetMyPlayerLevel());
        // If the level starts at 1000 and needs 500, 1250 experience gives 250 * 100 / 500 = 50.
        // Multiplying first keeps the integer division from cutting small shares to 0. Experience
        // from before this level counts as 0, and so does a level that needs none.
        return level.Lv_Up_Need_Exp <= 0 ? 0 : Math.Max(0, (exp - level.Exp) * 100 / level.Lv_Up_Need_Exp);
    }

    /// <summary>The numbers that are filled into the description.</summary>
    private static object[] Amounts(in CGameTable.SAchievementData row)
    {
        string count = StringHelper.GroupSeparator(row.TargetCount);
        // The order has to match the placeholders in the row's InfoDataText: first what is
        // counted, then how many.
        return row.Type switch
        {
            ACH_KILL_GRADE => [CLocalization.GetValue(row.TargetID switch
            {
                0 => "Text_Achieve_MonsterGrade_None",
                1 => "Text_Achieve_MonsterGrade_Elite",
                _ => "Text_Achieve_MonsterGrade_Boss",
            }), count],
            ACH_ENCHANT_ITEM_GRADE or ACH_MAKE_ITEM_GRADE or ACH_ITEM_GET_GRADE or ACH_ITEM_DISSOLVE_GRADE =>
                [CGameUtility.GetItemGradeName((EItemGrade)row.TargetID), count],
            ACH_ITEM_USE or ACH_ITEM_BUY or ACH_ITEM_SELL => [CGameTable.ItemData.GetValue(row.TargetID)?.Name ?? "", count],
            ACH_PET_REGISTER_GRADE => [CGameUtility.GetPetGradeText((EPatGrade)row.TargetID), count],
            ACH_EXP when CGameTable.AchievementEXPData.GetExpData(row.Index, out CGameTable.SAchievementEXPData exp) =>
                [exp.Level, exp.Accumulate_EXP],
            _ => [count],
        };
    }

    private void OnListed(CNetHandler.Achievements list)
    {
        if (list.OfSeasonPass)
        {
            return;
        }
        // IsKey comes first, because Row may only be asked for achievements in the table. A later
        // list adds to the records and replaces those with the same index, but removes none.
        foreach (CNetData.CAcheiveData record in list.Records
            .Where(record => CGameTable.AchievementData.IsKey(record.m_nIdx) && IsMine(Row(record.m_nIdx).CategoryIndex)))
        {
            Records[record.m_nIdx] = record;
        }
        // A list without any achievement for this view doesn't start it while it has no records.
        if (Records.Count > 0)
        {
            Begin();
        }
    }

    private void OnChanged(CNetData.CAcheiveData record)
    {
        // A change never adds an achievement; one that isn't in Records belongs to another view or
        // hasn't been listed yet.
        if (Records.ContainsKey(record.m_nIdx))
        {
            Records[record.m_nIdx] = record;
            Mark();
        }
    }

    private void OnRewarded(CNetHandler.AchieveReward reward)
    {
        if (reward.Failed || !Records.TryGetValue(reward.Index, out CNetData.CAcheiveData? record))
        {
            return;
        }
        // Changes the stored record itself, so the goals drawn next already see it as rewarded.
        record.m_nState = Goal.Rewarded;
        if (CGameTable.AchievementData.IsKey(reward.Next))
        {
            // The count carries over, so the next step may be done at once: with a target of 10, a
            // count of 12 gives Done and 4 gives Ongoing.
            uint state = reward.NextCount >= Row(reward.Next).TargetCount ? (uint)Goal.Done : Goal.Ongoing;
            Records[reward.Next] = new CNetData.CAcheiveData { m_nIdx = reward.Next, m_nCnt = reward.NextCount, m_nState = state };
        }
        OnClaimed();
    }
}
