/*
 * Shows reward tables for the bosses and holds the helpers that turn table rows into reward slots.
 * CUIWorldBossRewardPopup builds its list anew in each SetDifficulty, as the pool can differ, and
 * then opens itself. CUIWorldBossGradeRewardPopup fills its list once in UIInitial, as its rows
 * depend only on ContentsType. BossRewards serves these windows and the result window alike, so a
 * change there shows in all of them.
 */
using System.Globalization;

namespace Tiv;

/// <summary>The rewards for the best players of a pool, place by place.</summary>
internal sealed class CUIWorldBossRewardPopup : InnerPopup
{
    [Widget] private CUIListView m_uiAllRank = null!;

    public void SetDifficulty(WorldBossManager.WorldBossDefficulty difficulty)
    {
        // Removes the places of the pool that was shown before.
        m_uiAllRank.ReleaseAllObject();
        foreach (CGameTable.SWorldBossPlace place in CGameTable.WorldBossPlace.GetKeyList().Select(CGameTable.WorldBossPlace.GetValue)
            .Where(place => WorldBossManager.HasPlace(place) && place.Dun_Grade == difficulty).OrderBy(static place => place.Rank))
        {
            m_uiAllRank.AddObject<CUIWorldBossRewardSlot>().SetSlot(place);
        }
        Open();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Stays hidden until SetDifficulty has filled the list and calls Open.
        ACTIVE = false;
    }
}

internal sealed class CUIWorldBossRewardSlot : CUIBase
{
    [Widget] private Label m_txtRank = null!;
    [Widget] private CUIListView m_trReward = null!;

    public void SetSlot(in CGameTable.SWorldBossPlace place)
    {
        m_txtRank.Text = BossRewards.Place(place.Rank);
        BossRewards.Fill(m_trReward, BossRewards.Row(place.PlaceReward_Index));
    }
}

/// <summary>The rewards for points, grade by grade: for the boss of this world, or for the one that all worlds share.</summary>
internal class CUIWorldBossGradeRewardPopup : InnerPopup
{
    [Widget] private CUIListView m_uiGradeReward = null!;

    /// <summary>
    /// Must equal Contents_Type of the wanted rows. It is read only once, in UIInitial, so a later
    /// change would have no effect.
    /// </summary>
    protected virtual int ContentsType => 1;

    protected override void UIInitial()
    {
        base.UIInitial();
        // Grades without a reward are left out, and the rest are sorted by index, as the order of
        // the keys isn't relied on.
        foreach (CGameTable.SWorldBossGrade grade in CGameTable.WorldBossGrade.GetKeyList().Select(CGameTable.WorldBossGrade.GetValue)
            .Where(grade => WorldBossManager.HasReward(grade) && grade.Contents_Type == ContentsType).OrderBy(static grade => grade.Index))
        {
            m_uiGradeReward.AddObject<CUIWorldBossGradeInfoSlot>().SetSlot(grade);
        }
        ACTIVE = false;
    }
}

internal sealed class CUICrossWorldBossRewardPopup : CUIWorldBossGradeRewardPopup
{
    protected override int ContentsType => 2;
}

internal sealed class CUIWorldBossGradeInfoSlot : CUIBase
{
    [Widget] private Picture m_imgGrade = null!;
    [Widget] private Label m_txtScore = null!;
    [Widget] private RewardSlot m_slotReward = null!;

    public void SetSlot(in CGameTable.SWorldBossGrade grade)
    {
        m_imgGrade.Sprite = CSpriteAtlas.GetIconSprite(grade.Grade_Resource);
        string least = StringHelper.GroupSeparator(grade.WorldBossPoint_Min);
        string most = StringHelper.GroupSeparator(grade.WorldBossPoint_Max);
        m_txtScore.Text = $"{least} ~ {most}";
        m_slotReward.Show(BossRewards.Of(grade));
    }
}

/// <summary>Rewards of both bosses, as windows show them.</summary>
internal static class BossRewards
{
    /// <summary>The name of a place. Only the best places have names of their own.</summary>
    public static string Place(int rank)
    {
        // The rank gets at least two digits: 3 looks for the key that ends in _03. If there is
        // none, the general text is used, with the rank filled in.
        string named = string.Create(CultureInfo.InvariantCulture, $"Text_WorldBoss_Popup_Reward_Place_{rank:d2}");
        return CLocalization.Format(CLocalization.IsExist(named) ? named : "Text_WorldBoss_Popup_Reward_Place", rank);
    }

    /// <summary>
    /// A grade holds its single reward in its own columns, while a place only points to a row of
    /// rewards. This brings the grade into the same form, so that Fill and RewardSlot can show
    /// both.
    /// </summary>
    public static CGameTable.SDungeonReward_DataItem Of(in CGameTable.SWorldBossGrade grade) =>
        new() { rewardType = (ERewardType)grade.GradeReward_Type, itemId = (uint)grade.GradeReward_Id, count = grade.GradeReward_Count };

    /// <summary>
    /// An index without a row gives an empty list, so callers needn't check for null.
    /// </summary>
    public static List<CGameTable.SDungeonReward_DataItem> Row(int index) =>
        CGameTable.DungeonReward.TryGet((uint)index, out var row) ? row.ListReward : [];

    /// <summary>
    /// Replaces what the list held; no rewards leave it empty.
    /// </summary>
    public static void Fill(CUIListView list, IEnumerable<CGameTable.SDungeonReward_DataItem> rewards)
    {
        list.ReleaseAllObject();
        foreach (CGameTable.SDungeonReward_DataItem reward in rewards)
        {
            list.AddObject<RewardSlot>().Show(reward);
        }
    }
}
