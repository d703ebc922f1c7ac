using static Tiv.CGameTable;

namespace Tiv;

/// <summary>The rewards of the war: by grade for all islets together, and by rank for each islet.</summary>
internal sealed class CUIOccupyViewReward : CUIOccupyView
{
    [Widget] private CUIListView m_listAllRank = null!;
    [Widget] private DropdownField ddMap = null!;
    [Widget] private CUIListView m_listLocalRank = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        foreach (SOccupyGradeReward row in OccupyGradeReward.GetKeyList()
            .Select(OccupyGradeReward.GetValue)
            .Where(OccupyWarHelper.HasReward)
            .OrderBy(static row => row.Reward_Grade))
        {
            m_listAllRank.AddObject<CUIOccupyRewardAllSlot>().SetSlot(row);
        }
        SMapData[] maps = [.. OccupyWarHelper.GetOccupyMapDatas()];
        ddMap.Fill(maps.Select(static map => map.Name));
        ddMap.Changed.Add(at => ShowMap(maps[at].Index));
        if (maps.Length > 0)
        {
            ShowMap(maps[0].Index);
        }
    }

    private void ShowMap(uint map)
    {
        int group = MapDataOccupyWar.GetValue(map).RankingReward_GroupID;
        m_listLocalRank.ReleaseAllObject();
        foreach (SOccupyRankingReward row in Enumerable.Range(0, OccupyRankingRewardData.Count)
            .Select(OccupyRankingRewardData.GetValue)
            .Where(row => row.RankingReward_GroupID == (uint)group))
        {
            m_listLocalRank.AddObject<CUIOccupyRewardLocalSlot>().SetSlot(row);
        }
    }
}

/// <summary>A grade, the points that it takes, and its rewards: one in any case, and one for each islet that the player's world has won.</summary>
internal sealed class CUIOccupyRewardAllSlot : CUIBase
{
    [Widget] private Picture m_imgGrade = null!;
    [Widget] private Label m_txtScore = null!;
    [Widget] private List<RewardSlot> m_slotReward = [];

    public void SetSlot(SOccupyGradeReward row)
    {
        m_imgGrade.Sprite = OccupyWarHelper.GetOccupyGradeSprite(row.Reward_Grade);
        m_txtScore.Text = $"{StringHelper.GroupSeparator(row.Score_Min)} ~ {StringHelper.GroupSeparator(row.Score_Max)}";
        IEnumerable<SDungeonReward_DataItem> rewards = OccupyWarHelper.GetOccupyMapDatas()
            .Select(map => IsletRewards.GetWinningItem(row, map.Index))
            .Prepend(IsletRewards.GetRankingReward(row));
        foreach ((RewardSlot slot, SDungeonReward_DataItem reward) in m_slotReward.Zip(rewards))
        {
            slot.ShowOrHide(reward);
        }
    }
}

/// <summary>A range of ranks on an islet, their reward, and the bonus if the player's world has won the islet.</summary>
internal sealed class CUIOccupyRewardLocalSlot : CUIBase
{
    [Widget] private Label m_txtRank = null!;
    [Widget] private RewardSlot m_slotRankReward = null!;
    [Widget] private RewardSlot m_slotWinBonus = null!;

    public void SetSlot(SOccupyRankingReward row)
    {
        m_txtRank.Text = CLocalization.Format("Text_OccupyWar_Situation_Domain_Score",
            row.Ranking_Min == row.Ranking_Max ? $"{row.Ranking_Max}" : $"{row.Ranking_Min}~{row.Ranking_Max}");
        m_slotRankReward.ShowOrHide(IsletRewards.Reward(row.RankingReward_Type, row.RankingReward_ID, row.RankingReward_Count));
        m_slotWinBonus.ShowOrHide(IsletRewards.Reward(row.WinningBonus_Type, row.WinningBonus_ID, row.WinningBonus_Count));
    }
}
