/*
 * Presents one player's result in stages. SetData fills in what is known at once, hides the grade,
 * the rewards and the mail hint, and starts Show. Show counts up the partial scores, then the
 * total, and then reveals the grade and the rewards. Without the effect it takes the same path
 * with a duration of 0, so the final values appear at once.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>What a player has achieved in the war: the points on each islet, their grade and their rewards.</summary>
[Window(UI_UID.OccupyResultInfoPopup, "UI/OccupyResultInfoPopup", Layer.Popup)]
internal sealed class CUIOccupyResultInfoPopup : CUIPopup
{
    private const float UpScoreDuration = 2;

    [Widget] private Picture imgClass = null!;
    [Widget] private Label txtCharName = null!;
    [Widget] private Label txtTotalScore = null!;
    [Widget] private Label txtOccupyBonus = null!;
    [Widget] private Label txtMapTotalScore = null!;
    [Widget] private Label txtRankTotalScore = null!;
    [Widget] private CUIListView m_listPlay = null!;
    [Widget] private CUIOccupyGradeEffect m_Grade = null!;
    [Widget] private List<RewardSlot> m_listReward = [];

    [Widget] private Node m_txtMail = null!;

    /// <summary>Blocks all taps while the numbers are counted up.</summary>
    [Widget] private Node m_goCover = null!;

    /// <param name="world">The world of the player whose result is shown. Islets that it has won count for this player.</param>
    public void SetData(stOccupyWarTotalResult result, uint world, bool effect)
    {
        // Ends a count that an earlier call may have left running; otherwise two routines would
        // write to the same labels.
        StopRoutines();
        imgClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)result.m_nPlayerClass);
        txtCharName.Text = CLocalization.Format("Text_OccupyWar_Result_Title_Format", result.m_chPlayerName);
        m_listPlay.ReleaseAllObject();
        foreach (stOccupyWarResult map in result.m_WarResult)
        {
            m_listPlay.AddObject<CUIOccupyResultPlayPointSlot>().SetSlot(map, world);
        }
        m_Grade.ACTIVE = m_goCover.ActiveSelf = m_txtMail.ActiveSelf = false;
        m_listReward.ForEach(static slot => slot.ACTIVE = false);
        StartRoutine(Show(result, world, effect));
    }

    /// <summary>
    /// While the cover is up, the base class isn't asked, so its handling of the key can't cut the
    /// playback short.
    /// </summary>
    public override bool Escape() => m_goCover.ActiveSelf || base.Escape();

    private System.Collections.IEnumerator Show(stOccupyWarTotalResult result, uint world, bool effect)
    {
        float seconds = effect ? UpScoreDuration : 0;
        m_goCover.ActiveSelf = effect;
        txtTotalScore.Text = "0";
        // The seed 0L makes the sum a long, and an empty list of islets gives 0.
        long ofMaps = result.m_WarResult.Aggregate(0L, static (sum, map) => sum + map.m_lScore);
        long ofRanks = result.m_WarResult.Aggregate(0L, static (sum, map) => sum + map.m_nRankScore);
        // The three partial scores share one clock and finish together, whatever their size.
        // Halfway, after 1 of 2 seconds, a target of 5,000 shows 2,500. The total stays at 0 until
        // they are done.
        yield return CountUp.Show(seconds, (txtOccupyBonus, result.m_lOccupyScore),
            (txtMapTotalScore, ofMaps), (txtRankTotalScore, ofRanks));
        yield return CountUp.Show(seconds, (txtTotalScore, result.m_lGlobalScore));
        m_Grade.SetGradeEffect(result.m_nGlobalGrade, effect);
        if (effect)
        {
            // Leaves time for the grade before the rewards appear. With the effect, the cover is
            // therefore up for about 6 seconds: two counts and this pause, 2 seconds each.
            yield return Wait.Seconds(UpScoreDuration);
        }
        ShowRewards(result, world);
        m_txtMail.ActiveSelf = effect && result.m_nGlobalGrade > 0;
        // Nothing else takes the cover away after a playback, so each path through this routine
        // has to end here.
        m_goCover.ActiveSelf = false;
    }

    private void ShowRewards(stOccupyWarTotalResult result, uint world)
    {
        // A grade without a row in the table has no rewards to show; the slots stay hidden, as
        // SetData left them.
        if (!CGameTable.OccupyGradeReward.TryGet(result.m_nGlobalGrade, out var row))
        {
            return;
        }
        IEnumerable<CGameTable.SDungeonReward_DataItem> rewards = IsletRewards.GetRewards(row, result, world);
        // Zip stops at the shorter side: with 3 slots and 5 rewards, the last 2 aren't shown, and
        // with 5 slots and 3 rewards, 2 slots stay hidden.
        foreach ((RewardSlot slot, CGameTable.SDungeonReward_DataItem reward) in m_listReward.Zip(rewards))
        {
            slot.ShowOrHide(reward);
        }
    }
}

/// <summary>The player's result on one islet.</summary>
internal sealed class CUIOccupyResultPlayPointSlot : CUIBase
{
    [Widget] private Label m_txtMapName = null!;
    [Widget] private Label m_txtKillDeath = null!;
    [Widget] private Label m_txtMonster = null!;
    [Widget] private Label m_txtBoss = null!;
    [Widget] private Label m_txtTower = null!;
    [Widget] private Label m_txtSkillUseCount = null!;
    [Widget] private Label m_txtIsOccupy = null!;
    [Widget] private Label m_txtScore = null!;
    [Widget] private Label m_txtRank = null!;
    [Widget] private Label m_txtPoint = null!;

    public void SetSlot(stOccupyWarResult map, uint world)
    {
        m_txtMapName.Text = CGameTable.MapData.TryGet((uint)map.m_nMapIndex, out var row) ? row.Name : "";
        m_txtKillDeath.Text = $"{StringHelper.GroupSeparator(map.m_nKillCount)} / {StringHelper.GroupSeparator(map.m_nDeathCount)}";
        // The cast applies to the first count before the addition, so the sum is formed as a long.
        m_txtMonster.Text = StringHelper.GroupSeparator((long)map.m_nEliteMonKillCount + map.m_nNormalMonKillCount);
        m_txtBoss.Text = StringHelper.GroupSeparator(map.m_nBossMonKillCount);
        m_txtTower.Text = StringHelper.GroupSeparator(map.m_nObjectKillCount);
        m_txtSkillUseCount.Text = StringHelper.GroupSeparator(map.m_nSkillUseCount);
        // True while the war is still in its started state, when a dash stands in for the outcome.
        // The state comes from the shared data, not from the result, and is read only when the row
        // is filled.
        bool fought = CNetData.s_Instance.OccupyWar.m_eState.Value == EOccupyWarState.STATE_WAR_STARTED;
        m_txtIsOccupy.Text = fought ? "-" : CLocalization.GetValue((uint)map.m_nWinWorldID == world ? "Text_Success" : "Text_Fail");
        m_txtScore.Text = StringHelper.GroupSeparator(map.m_lScore);
        m_txtRank.Text = StringHelper.GroupSeparator(map.m_nRank);
        m_txtPoint.Text = StringHelper.GroupSeparator(map.m_nRankScore);
    }
}
