/*
 * Fills one window with the result of either boss. OpenWorldBossResult and
 * OpenCrossWorldBossResult read what CNetData holds, and both go through Arrange, which switches
 * the groups and sets the titles, and then Show, which fills the two reward lists. Arrange has to
 * run first, as it also hides m_goFirst. The helpers Of, Row, Fill and Place come from
 * BossRewards.
 */
using static Tiv.BossRewards;

namespace Tiv;

/// <summary>What the player has earned in a fight against one of the two great bosses. It is shown once they have left the fight.</summary>
[Window(UI_UID.WorldBossResultPopup, "UI/WorldBossResultPopup", Layer.Popup)]
internal sealed class CUIWorldBossResult : CUIPopup
{
    /// <summary>
    /// Rows of CGameTable.DungeonReward, read through Row. If a row is missing, its rewards are
    /// simply left out.
    /// </summary>
    private const int TookPart = 20001, BestTeam = 20009;

    /// <summary>Shown if the player has won the trial.</summary>
    [Widget] private Node m_goFirst = null!;

    /// <summary>Says who has won, if that isn't seen above.</summary>
    [Widget] private Label _first = null!;
    [Widget] private Node m_Group_ResultBossRank = null!;
    [Widget] private Picture m_imgLastGrade = null!;
    [Widget] private Label m_txtMyRank = null!;
    [Widget] private Label m_txtMyRankFail = null!;
    /// <summary>The light behind the player's place, if a reward comes with it.</summary>
    [Widget] private Node m_fxPlace = null!;
    [Widget] private Node m_Group_ResultCWBossRank = null!;
    [Widget] private Picture m_imgCWMyGrade = null!;
    [Widget] private Label m_txtCWMyScore = null!;
    [Widget] private Label m_txtGradeTitle = null!;
    [Widget] private Label m_txtRankTitle = null!;
    [Widget] private Label m_txtNotice = null!;
    [Widget] private CUIListView m_slotRewardGrades = null!;
    [Widget] private CUIListView m_slotRewardRanks = null!;

    public void OpenWorldBossResult()
    {
        Open();
        CNetData.SWorldBossResult result = CNetData.s_Instance.WorldBoss.m_worldBossResult;
        // Grades of both bosses share a table: contentsType 1 picks those of this world's boss, 2
        // those of the boss shared by all worlds.
        UpdateWorldBossResult(CGameTable.WorldBossGrade.GetGrade(result.nFinalPoint, contentsType: 1), result.nFinalRank);
    }

    public void OpenCrossWorldBossResult()
    {
        Open();
        // A told score above 0 wins over the count kept here. That count is cut to int.MaxValue
        // before the cast, so 3,000,000,000 becomes 2,147,483,647 and doesn't wrap around.
        CNetData.CCrossWorldBossData fight = CNetData.s_Instance.CrossWorldBossData;
        // the client's own count begins anew with each sign-in
        int score = fight.m_CrossWorldBossResultScore is > 0 and var told ? told : (int)Math.Min(int.MaxValue, fight.CrossWorldBossScore);
        Arrange(crossWorld: true, "Text_CWBoss_Reward_Clear", "Text_CWBoss_Reward_Rank", "Text_CWBoss_Reward_Guide");
        CGameTable.SWorldBossGrade grade = CGameTable.WorldBossGrade.GetValue(CGameTable.WorldBossGrade.GetIndex(score, contentsType: 2));
        m_imgCWMyGrade.Sprite = CSpriteAtlas.GetIconSprite(grade.Grade_Resource);
        m_txtCWMyScore.Text = StringHelper.GroupSeparator(score);
        // Without a victory there is no best team to speak of, so the line is hidden whatever its
        // text.
        _first.Node.ActiveSelf = fight.m_CrossWorldBossClear;
        _first.Text = CLocalization.GetValue(fight.m_CrossWorldBossBestTeam ? "Text_CWBoss_Best" : "Text_CWBoss_NotBest");
        // The lists are used differently here: the first takes the reward for taking part, the
        // second the one for the grade and, for the best team, another row.
        Show(Row(TookPart),
        [
            .. WorldBossManager.HasReward(grade) ? [Of(grade)] : Array.Empty<CGameTable.SDungeonReward_DataItem>(),
            .. fight.m_CrossWorldBossBestTeam ? Row(BestTeam) : [],
        ]);
        // Used up, so that the next opening doesn't take this score for a new one.
        fight.m_CrossWorldBossResultScore = 0;
    }

    private void UpdateWorldBossResult(EWorldBossGrade grade, int rank)
    {
        Arrange(crossWorld: false, "Text_WorldBoss_Result_Grade_Reward",
            "Text_WorldBoss_Result_Place_Reward", "Text_WorldBoss_Result_Tips");
        CGameTable.SWorldBossGrade row = CGameTable.WorldBossGrade.GetValue((int)grade);
        m_imgLastGrade.Sprite = CSpriteAtlas.GetIconSprite(row.Grade_Resource);
        // Rank 0 means that the player has no place: a dash is shown, together with
        // m_txtMyRankFail.
        m_txtMyRank.Text = rank == 0 ? "-" : $"<color=#{CGameUtility.GetWorldBossRankColor_String(rank)}>{Place(rank)}</color>";
        m_txtMyRankFail.Node.ActiveSelf = rank == 0;
        m_goFirst.ActiveSelf = rank == 1;
        string leader = CNetData.s_Instance.WorldBoss.Leader;
        // The winner sees m_goFirst instead, and a player without a place sees neither.
        _first.Node.ActiveSelf = rank > 1 && leader.Length > 0;
        _first.Text = CLocalization.Format("Text_WorldBoss_Result_First", leader);
        // Difficulty and rank must both match. If no row does, the result is an empty place with
        // PlaceReward_Index 0, which keeps the light off.
        CGameTable.SWorldBossPlace place = CGameTable.WorldBossPlace.GetKeyList().Select(CGameTable.WorldBossPlace.GetValue)
            .FirstOrDefault(place => WorldBossManager.HasPlace(place)
                && place.Dun_Grade == CNetData.s_Instance.WorldBoss.m_WorldBossDifficulty
                && place.Rank == rank);
        m_fxPlace.ActiveSelf = place.PlaceReward_Index != 0;
        // WBG_None earns nothing, so its row isn't turned into a reward, and the title above the
        // list disappears.
        Show(grade == EWorldBossGrade.WBG_None ? [] : [Of(row)], Row(place.PlaceReward_Index));
    }

    /// <summary>Shows the rewards. Titles without rewards below them are hidden, and so is the note about the mail if there are none at all.</summary>
    private void Show(IReadOnlyList<CGameTable.SDungeonReward_DataItem> forGrade,
        IReadOnlyList<CGameTable.SDungeonReward_DataItem> forPlace)
    {
        Fill(m_slotRewardGrades, forGrade);
        Fill(m_slotRewardRanks, forPlace);
        m_txtGradeTitle.Node.ActiveSelf = forGrade.Count > 0;
        m_txtRankTitle.Node.ActiveSelf = forPlace.Count > 0;
        m_txtNotice.Node.ActiveSelf = forGrade.Count + forPlace.Count > 0;
    }

    private void Arrange(bool crossWorld, string grade, string rank, string notice)
    {
        m_Group_ResultBossRank.ActiveSelf = !crossWorld;
        m_Group_ResultCWBossRank.ActiveSelf = crossWorld;
        m_goFirst.ActiveSelf = false;
        m_txtGradeTitle.Text = CLocalization.GetValue(grade);
        m_txtRankTitle.Text = CLocalization.GetValue(rank);
        m_txtNotice.Text = CLocalization.GetValue(notice);
    }
}
