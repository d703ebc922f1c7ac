/*
 * Shows the result of a match from the stored WorldSiegeWarResult, which must be filled before the
 * window opens. Open hides the team slots, writes the reason for the win and starts Reveal, which
 * brings the slots back one after another. A second popup shows a text that its caller sets.
 */
using System.Collections;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The result of a match at the bridges: the winner first, then the others.</summary>
[Window(UI_UID.WorldSiegeWarResult, "UI/WorldSiegeBattleResult", Layer.Popup)]
internal sealed class CUIWorldSiegeWarResult : CUIPopup
{
    private const float Waits = 0.3f;

    [Widget] private List<LeagueTeamSlot> m_Teams = [];
    [Widget] private UIButton m_btnDetailInfo = null!;
    [Widget] private Label _why = null!;

    private static CWorldSiegeWarTeamDataUpdCLI Result => s_Instance.WorldSiegeWar.m_WorldSiegeWarResult;

    public override void Open()
    {
        base.Open();
        // Hides slots left from an earlier opening, so that the reveal starts from nothing.
        m_Teams.ForEach(static team => team.ACTIVE = false);
        // The pattern needs two teams at least; with fewer, the text stays empty.
        _why.Text = LeagueMatchSlot.InOrder(Result) is [CWorldSiegeWarTeamInfo first, CWorldSiegeWarTeamInfo second, ..]
            ? CLocalization.Format("Text_Bridge_WonBy", first.m_Name, first.m_nOccupyPoint, second.m_nOccupyPoint)
            : "";
        StartRoutine(Reveal());
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnDetailInfo.Clicked.Add(static () => CUILeagueRecordPopup.Open<CUIWorldSiegeWarResultRecordPopup>(
            CLocalization.GetValue("MonarchResult_UI_DetailPopupBtn"), Result));
    }

    private IEnumerator Reveal()
    {
        IReadOnlyList<LeagueTeam> teams = LeagueMatchSlot.InOrder(Result);
        // The smaller count is the limit, so surplus teams or slots are skipped.
        for (int place = 0; place < Math.Min(teams.Count, m_Teams.Count); place++)
        {
            // The wait comes before each slot, so the three sides would appear after about 0.3,
            // 0.6 and 0.9 seconds.
            yield return Wait.Seconds(Waits);
            m_Teams[place].SetData(teams[place], Result);
            m_Teams[place].ACTIVE = true;
        }
    }
}

/// <summary>Says how a match at the bridges has ended. It closes when the player leaves the map.</summary>
[Window(UI_UID.WorldSiegeWarImagePopup, "UI/WorldSiegeImagePopup", Layer.Popup)]
internal sealed class CUIWorldSiegeWarImagePopup : CUIPopup
{
    [Widget] private Label m_Text = null!;

    public CUIWorldSiegeWarImagePopup() => m_blUseEscape = false;

    public void SetText(string text) => m_Text.Text = text;
}
