/*
 * Shows a small score panel on the islet where the player is, and a button at the landing; both
 * open the situation page of the war window. Entering a zone shows or hides the panel and requests
 * the scores, and a timer repeats the request while the panel is shown. The answer isn't passed
 * along: the news only says that scores came, and the rows are then filled from the shared war
 * data.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The scores of the worlds on the present islet. A tap opens the state of all islets.</summary>
internal sealed class CUIOccupyRank : CUIBase
{
    private const float RefreshTime = 60;

    [Widget] private Node m_goPanel = null!;
    [Widget] private UIButton m_btn = null!;
    [Widget] private List<OccupyScoreRow> m_OccupyScoreData = [];

    private static CNetHandler Net => CNetHandler.s_Instance;

    protected override void OnCreate()
    {
        m_btn.Clicked.Add(static () => CUIOccupyWindow.Open(CUIOccupyWindow.ETab.SITUATION));
        this.Hear(Net.ZoneEntered, ActiveOrDeactive);
        this.Hear(Net.OccupyWarTold, news =>
        {
            if (news == CNetHandler.EOccupyWarNews.Scores)
            {
                UpdateOccupyRank();
            }
        });
        // The timer also runs while the panel is hidden; Ask then does nothing.
        CallAfter(RefreshTime, Ask, every: RefreshTime);
        m_goPanel.ActiveSelf = false;
    }

    private void ActiveOrDeactive()
    {
        m_goPanel.ActiveSelf = CMapManager.On(EMapType.MT_OCCUPY_FIELD);
        // Hides the rows of the previous islet until scores for the new one arrive.
        m_OccupyScoreData.ForEach(static row => row.ACTIVE = false);
        Ask();
    }

    private void Ask()
    {
        if (m_goPanel.ActiveSelf)
        {
            Net.cs_occupy_war_team_score_req(Net.MapID);
        }
    }

    private void UpdateOccupyRank()
    {
        // An answer can arrive after the player has left the islet, when the present map has no
        // ranks to show.
        if (!CMapManager.On(EMapType.MT_OCCUPY_FIELD))
        {
            return;
        }
        m_OccupyScoreData.ForEach(static row => row.ACTIVE = false);
        IEnumerable<(int Team, stOccupyTeam Side)> ranked = OccupyWarHelper.BestFirst(CNetData.s_Instance.OccupyWar.WorldRanks(Net.MapID));
        // Zip stops at the shorter sequence, so rows without a world stay hidden. The team is the
        // index from before the sorting, which keeps each icon with its world: scores 10, 30 and
        // 20 give the teams 1, 2, 0.
        foreach ((OccupyScoreRow row, (int team, stOccupyTeam side)) in m_OccupyScoreData.Zip(ranked))
        {
            row.Show(team, side.m_lScore);
        }
    }
}

internal sealed class OccupyScoreRow : CUIBase
{
    [Widget] private Picture m_imgTeamIcon = null!;
    [Widget] private Label m_txtWorldPoint = null!;

    public void Show(int team, long score)
    {
        ACTIVE = true;
        m_imgTeamIcon.Sprite = OccupyWarHelper.GetOccupyTeamSprite(team);
        m_txtWorldPoint.Text = StringHelper.GroupSeparator(score);
    }
}

/// <summary>A button at the landing that opens the state of all islets.</summary>
internal sealed class CUIOccupyInfoButton : CUIBase
{
    [Widget] private UIButton m_btn = null!;

    protected override void OnCreate() =>
        m_btn.Clicked.Add(static () => CUIOccupyWindow.Open(CUIOccupyWindow.ETab.SITUATION));

    protected override void OnDraw() => m_btn.Node.ActiveSelf = CMapManager.On(EMapType.MT_OCCUPY_TOWN);
}
