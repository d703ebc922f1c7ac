namespace Tiv;

/// <summary>Adds the task of the dungeon and its rewards to the question.</summary>
internal class CUIDungeonEnterRewardPopup : CUIDungeonEnterPopup
{
    [Widget] private Label m_MissionText = null!;
    [Widget] private CUIListView m_ResultRewardListView = null!;
    [Widget] private Label m_PointsText = null!;
    [Widget] private CUIListView m_PointRewardListView = null!;

    public override void Open(uint map, string whyLocked)
    {
        if (CGameTable.MapDataDungeonUI.IsKey(map) && CGameTable.MapDataDungeon.IsKey(map))
        {
            base.Open(map, whyLocked); // slots that are shown for the first time empty themselves, so they are filled after this
            CGameTable.SMapDataDungeon row = CGameTable.MapDataDungeon.GetValue(map);
            m_MissionText.Text = CGameTable.MapDataDungeonUI.GetValue(map).Mission_Explain;
            Fill(m_ResultRewardListView, (uint)Math.Max(0, row.Join_reward_ID), counted: true);
            bool raft = CGameTable.MapData.GetValue(map).MapType == EMapType.MT_COLOSSEUM_DUNGEON;
            m_PointsText.Text = CLocalization.Format("Text_RewardEachScore", raft
                ? CGameTable.GameConfig.ColosseoScoreBasic
                : CGameTable.GameConfig.Fight_Colosseo_KillPoint_Reward_Add);
            Fill(m_PointRewardListView, row.Score_reward_ID, counted: false);
        }
    }

    /// <summary>How many items the points bring is only known at the end, so the count is left out if <paramref name="counted"/> is false.</summary>
    private static void Fill(CUIListView list, uint rewards, bool counted)
    {
        list.ReleaseAllObject();
        foreach (CGameTable.SDungeonReward_DataItem reward in CGameTable.DungeonReward.TryGet(rewards, out var row) ? row.ListReward : [])
        {
            bool hides = !counted && reward.rewardType == ERewardType.ITEM;
            list.AddObject<RewardSlot>().Show(hides ? reward with { count = 0 } : reward);
        }
    }
}
