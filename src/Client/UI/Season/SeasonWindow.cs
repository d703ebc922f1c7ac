namespace Tiv;

/// <summary>The current season: its goals, ranking, titles and tiers.</summary>
[Window(UI_UID.Season, "UI/SeasonWindow", Layer.Full, Button = "Btn_Season", Level = 3)]
internal sealed class SeasonWindow : CUIGroupWindow
{
    [Widget] private Label textSeasonEndTime = null!;

    public enum UIType { Achievement = 1, Ranking, Title, Tier }

    /// <summary>True if the season has ended. Goals, points and ranks then stay as they are.</summary>
    public static bool IsOver => CGameTable.GameConfig.IsSeasonOver(GameTimer.GetServerTime());

    public override void Open()
    {
        SelectViewID = (int)UIType.Achievement;
        base.Open();
    }

    public override void Close()
    {
        CNetData.s_Instance.TitleData.m_listSeasonTitle.Clear();
        base.Close();
    }

    protected override void OnDraw()
    {
        DateTime end = CGameTable.GameConfig.SeasonDateEnd;
        textSeasonEndTime.Text = StringHelper.Until(IsOver ? "Season_Quest_Ended" : "Season_Quest_EndTime", end);
    }
}
