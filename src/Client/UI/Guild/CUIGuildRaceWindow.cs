/*
 * Shows the guild race: the window asks the server for race info and rankings, the schedule page
 * draws the five days, and a popup explains the rules of one day. The page and its slots read
 * CNetData.m_GuildRaceInfo when they draw, while the handlers in UIInitial react to news by asking
 * again, closing the window or showing a reward. A tap on a day's slot goes up to the schedule's
 * Choose, and the next OnDraw shows that day. The static helper holds the calendar of the race,
 * which turns at five in the morning by the server's clock.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The guild race, from Monday to Friday: what earns points on which day, which guilds lead, and the rewards.</summary>
[Window(UI_UID.GuildRaceWindow, "UI/GuildRaceWindow", Layer.Full, Button = "Btn_GuildRace",
    Level = 20, Content = [ContentDefine.CONTENT_GUILD_RACE], NotIn = Places.Any)]
internal sealed class CUIGuildRaceWindow : CUIGroupWindow
{
    /// <summary>
    /// True while the player still has to be told that the guild takes no part. Open sets it, and
    /// OpenView clears it with the notice.
    /// </summary>
    private bool _toTell;
    /// <summary>
    /// Sign-up and state as last seen. Race news is compared with it, so that rankings are asked
    /// for again only after a change.
    /// </summary>
    private (bool Runs, EGuildRaceStatusType State) _seen;

    private static CNetHandler Net => CNetHandler.s_Instance;
    /// <summary>
    /// Reads both values afresh at each use. Tuples compare element by element, so a change in
    /// either one is enough to make _seen differ from it.
    /// </summary>
    private static (bool Runs, EGuildRaceStatusType State) Now =>
        (CNetData.s_Instance.IsGuildRaceApply(), CNetData.s_Instance.m_GuildRaceInfo.nState);

    public override void Open()
    {
        // Stays false while base.Open() runs, so a page opened in the course of it brings no
        // notice. The flag gets its real value only afterwards, for the next OpenView.
        _toTell = false;
        // Taken before the requests go out, so that an answer with another status counts as a
        // change.
        _seen = Now;
        Net.cs_guild_race_info_req();
        AskForRankings();
        base.Open();
        _toTell = !CNetData.s_Instance.IsGuildRaceApply();
    }

    /// <summary>Guilds that don't take part can look as well. The player is told once, when opening another page.</summary>
    public override void OpenView(int viewID)
    {
        base.OpenView(viewID);
        // Sign-up is checked again here because the guild may have joined the race since Open;
        // then nothing is said.
        if (_toTell && !CNetData.s_Instance.IsGuildRaceApply())
        {
            _toTell = false;
            CNotice.Refuse(GetValue("server_error_608"));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.GuildTold, news =>
        {
            if (news == CNetHandler.EGuildNews.Membership && IsVisible)
            {
                Net.cs_guild_race_info_req(); // the player's new guild may not take part in the race
                AskForRankings();
            }
            // Race news that leaves both values as they were stops here, which spares three
            // ranking requests.
            if (news == CNetHandler.EGuildNews.Race && IsVisible && _seen != Now)
            {
                _seen = Now;
                AskForRankings(); // the guild has just signed up, or a race has ended or begun
            }
            // Doesn't depend on _seen: race news closes a visible window even if the state was
            // already idle when it opened.
            if (news == CNetHandler.EGuildNews.Race && IsVisible && CNetData.s_Instance.m_GuildRaceInfo.nState == EGuildRaceStatusType.Idle)
            {
                Close();
                CNotice.Refuse(GetValue("GuildRace_NoSchedule"));
            }
        });
        // With no coins the popup gets a default item instead of a guild coin entry with a count
        // of 0. Unlike the news above, this handler doesn't test IsVisible.
        this.Hear(Net.GuildRaceRewarded, static coins => CUIAchieveCompletePopup.ShowAnew(
            coins > 0 ? new CGameTable.SDungeonReward_DataItem { rewardType = ERewardType.GUILD_COIN, count = (int)coins } : default,
            Vector2.Zero));
    }

    private static void AskForRankings()
    {
        Net.cs_guild_race_guild_cur_ranking_req();
        Net.cs_guild_race_member_cur_ranking_req();
        Net.cs_guild_race_last_ranking_req();
    }
}

/// <summary>Describes the race by the calendar and by the state that the server tells.</summary>
internal static class CUIGuildRaceHelper
{
    /// <summary>
    /// The lowest guild level that may sign up: 10 passes IsValidGuildLevel, 9 doesn't.
    /// </summary>
    public const int LIMIT_GUILD_LEVEL = 10;
    /// <summary>
    /// The hour at which races begin and end. Next and the closing dates of the schedule share it,
    /// so both fall on the same hour when they are compared.
    /// </summary>
    private const int TurnsAt = 5;

    private static CNetData Data => CNetData.s_Instance;

    public static bool IsValidGuildLevel() => Data.GetGuildLevel() >= LIMIT_GUILD_LEVEL;
    /// <summary>
    /// Adds up the points of the days; an empty list gives 0.
    /// </summary>
    public static long GetMyGuilRacePoint() => Data.m_GuildRaceInfo.lMyGuildRaceDaily.Sum();

    /// <summary>
    /// How much longer the race or the time to sign up lasts, or when the next race begins. Races end on Saturday and begin on
    /// Monday, unless the whole event ends before.
    /// </summary>
    public static string GetRemainTimeMsg(EGuildRaceStatusType status)
    {
        CGameTable.SGuildRaceSchedule row = CGameTable.GuildRaceSchedule.GetActiveSchedule();
        DateTime now = GameTimer.GetServerTimeToDateTime();
        // Must stay ahead of the dates below: they are meant for an active schedule, and the
        // DateTime constructor throws on a month or day of 0.
        if (row.Active != 1 || status is not (EGuildRaceStatusType.Progress or EGuildRaceStatusType.Settlement))
        {
            return "";
        }
        bool runs = status == EGuildRaceStatusType.Progress;
        string key = !runs ? "GuildRace_Schedule_Progress_03"
            : Data.IsGuildRaceApply() ? "GuildRace_Schedule_Progress_01"
            : "GuildRace_Schedule_Progress_02";
        // A running race can last no longer than the Report date, the pause after it no longer
        // than the End date.
        DateTime last = runs
            ? new DateTime(row.Report_Year, row.Report_Month, row.Report_Day, TurnsAt, 0, 0)
            : new DateTime(row.End_Year, row.End_Month, row.End_Day, TurnsAt, 0, 0);
        DateTime turn = Next(runs ? DayOfWeek.Saturday : DayOfWeek.Monday, now);
        // The earlier moment wins. On a Wednesday during a race the turn is Saturday at 5:00; if
        // the Report date is the Friday before, the time counts down to Friday at 5:00.
        DateTime end = turn < last ? turn : last;
        TimeSpan left = GameTimer.TimeLeft(end);
        // Days and Hours are parts of the span, not totals: 50 hours left give 2 days and 2 hours.
        return Format(key, left.Days, left.Hours, CGameUtility.Span(left));
    }

    /// <summary>The next such weekday at five in the morning.</summary>
    public static DateTime Next(DayOfWeek day, DateTime now)
    {
        // Adding 7 before the remainder keeps the distance from 0 to 6. From Saturday (6) to
        // Monday (1) it is (1 - 6 + 7) % 7 = 2 days; on the day itself it is 0.
        DateTime turn = now.Date.AddDays((day - now.DayOfWeek + 7) % 7).AddHours(TurnsAt);
        // The result is later than now in every case. On a Saturday at 4:59 the next Saturday turn
        // is today at 5:00; at 5:00 sharp it is a week later.
        return turn > now ? turn : turn.AddDays(7);
    }
}

/// <summary>What earns points on each of the five days, and the button to sign up.</summary>
internal sealed class CUIGuildRaceSchedule : GuildView
{
    [Widget] private Picture m_StateColor = null!;
    [Widget] private Label m_txGuildRaceStatus = null!;
    [Widget] private UIButton m_btnApply = null!;
    [Widget] private Label m_txtApply = null!;
    [Widget] private TexturePicture m_ContentBG = null!;
    [Widget] private Label m_ContentTitle = null!;
    [Widget] private Label m_ContentSubTitle = null!;
    [Widget] private UIButton m_btnContentInfo = null!;
    [Widget] private CUIListView m_tfContent = null!;
    [Widget] private CUIGuildRaceContentPopup m_ContentPopup = null!;
    /// <summary>
    /// The day in the detail area. OnDraw sets it to today until Choose has been called.
    /// </summary>
    private CGameTable.SGuildRaceInfo _shown;
    /// <summary>
    /// Keeps OnDraw from replacing the player's choice with today.
    /// </summary>
    private bool _chosen;

    protected override IEnumerable<CUIPopup> Popups => [m_ContentPopup];

    /// <summary>Why the player can't sign the guild up; null if they can.</summary>
    private static string? Refusal =>
        Needs.That(Data.m_GuildRaceInfo.nState == EGuildRaceStatusType.Progress, "ERR_GUILD_RACE_APPLY_STATE")
        ?? Needs.That(!Data.m_GuildRaceInfo.bMyGuildRaceApply, "ERR_ALREADY_REGISTERED")
        ?? Needs.That(Data.IsGuildMaster(), "msg_only_apply_master_submaster")
        ?? Needs.That(CUIGuildRaceHelper.IsValidGuildLevel(), "msg_only_apply_guild_level");

    /// <summary>Shows another day. Until the player has chosen one, the page shows today.</summary>
    public void Choose(CGameTable.SGuildRaceInfo content) => (_shown, _chosen) = (content, true);

    private void ShowDetail(CGameTable.SGuildRaceInfo content)
    {
        // If Scenes.Assets is null, the picture becomes null and the texts are set all the same.
        m_ContentBG.Texture = Scenes.Assets?.Get<Texture>($"UITexture/Loading/{content.GuildRaceBanner}");
        m_ContentTitle.Text = GetValue(content.GuildRaceName);
        m_ContentSubTitle.Text = GetValue(content.GuildRaceDescription);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Reads _shown at the time of the click, so the popup explains the day that is shown then.
        m_btnContentInfo.Clicked.Add(() => m_ContentPopup.Show(_shown));
        m_btnApply.Clicked.Add(Net.cs_guild_race_apply_req);
    }

    public override void Open()
    {
        base.Open();
        // Drops the choice of the last visit, so that the page starts with today again.
        _chosen = false;
    }

    protected override void OnDraw()
    {
        CNetData.CGuildRaceInfo race = Data.m_GuildRaceInfo;
        bool runs = race.bMyGuildRaceApply;
        // Refusal gives the first reason that applies, in this order: state of the race, already
        // signed up, not guild master, guild level too low. Null means that none applies.
        CGameUtility.SetButtonActive(m_btnApply, Refusal);
        m_txtApply.Text = race.nState switch
        {
            EGuildRaceStatusType.Progress =>
                GetValue(runs ? "GuildRace_Main_Button_MatchGuildRace" : "GuildRace_Main_Button_JoinGuildRace"),
            EGuildRaceStatusType.Settlement => GetValue("GuildRace_Main_Button_GuildRaceOver"),
            _ => "",
        };
        CGameTable.SGuildRaceSchedule week = CGameTable.GuildRaceSchedule.GetActiveSchedule();
        // The order matters: index 0 is Monday, as in nTodayContent and in the list of daily
        // points.
        uint[] contents = [week.ContentType_Mon, week.ContentType_Tue, week.ContentType_Wed, week.ContentType_Thu, week.ContentType_Fri];
        m_tfContent.ReleaseAllObject();
        for (int day = 0; day < contents.Length; day++)
        {
            CGameTable.SGuildRaceInfo content = CGameTable.GuildRaceInfo.GetGuildRaceInfo(contents[day]);
            // DayOfWeek counts Sunday as 0, so index 0 becomes Monday (1) and index 4 Friday (5).
            m_tfContent.AddObject<CUIGuildRaceScheduleSlot>().SetData((DayOfWeek)(day + 1), content);
            // If nTodayContent isn't one of the indexes 0 to 4, no day matches and _shown keeps
            // its former value.
            _shown = day == race.nTodayContent && !_chosen ? content : _shown;
        }
        // Has to follow the loop, which may just have set _shown to today.
        ShowDetail(_shown);
        m_txGuildRaceStatus.Text = CUIGuildRaceHelper.GetRemainTimeMsg(race.nState);
        // Settlement is tested first, so its colour wins whether the guild has signed up or not.
        string colour = race.nState == EGuildRaceStatusType.Settlement ? "amber"
            : Data.IsGuildRaceApply() ? "jade.line"
            : "lacquer.line";
        m_StateColor.Color = Theme.Current.Color(colour);
    }
}

internal sealed class CUIGuildRaceScheduleSlot : CUIBase
{
    [Widget] private Label m_Day = null!;
    [Widget] private Label m_Content = null!;
    [Widget] private Label m_Point = null!;
    [Widget] private UIButton m_btnDetail = null!;
    [Widget] private Node m_objTodayFx = null!;
    private CGameTable.SGuildRaceInfo _content;

    public void SetData(DayOfWeek day, CGameTable.SGuildRaceInfo content)
    {
        _content = content;
        CNetData.CGuildRaceInfo race = CNetData.s_Instance.m_GuildRaceInfo;
        // Turns the weekday back into an index, Wednesday (3) into 2. The list needs an entry for
        // each of the five days, or this throws.
        long points = race.lMyGuildRaceDaily[(int)day - 1];
        m_Day.Text = StringHelper.GetGuildRaceContentDay(day);
        m_Content.Text = GetValue(content.GuildRaceName ?? "");
        // A guild that hasn't signed up gets its own text, so that it isn't mistaken for one that
        // has signed up and scored nothing.
        m_Point.Text = !race.bMyGuildRaceApply ? GetValue("GuildRace_Schedule_RacePoint_Before")
            : points == 0 ? GetValue("GuildRace_Schedule_RacePoint_NoScore")
            : StringHelper.GroupSeparatorForMillion(points);
        m_objTodayFx.ActiveSelf = (int)day == race.nTodayContent + 1;
    }

    /// <summary>
    /// Bound once, but _content is read at the click, so the button follows the latest SetData.
    /// </summary>
    protected override void OnCreate() => m_btnDetail.Clicked.Add(() => Node.GetAbove<CUIGuildRaceSchedule>()!.Choose(_content));
}

/// <summary>Explains how points are earned on a day.</summary>
internal sealed class CUIGuildRaceContentPopup : InnerPopup
{
    [Widget] private Label m_Title = null!;
    [Widget] private Label m_ScoreInfo = null!;

    public void Show(CGameTable.SGuildRaceInfo content)
    {
        Open();
        m_Title.Text = GetValue(content.GuildRaceName ?? "");
        m_ScoreInfo.Text = GetValue(content.GuildRaceRule ?? "");
    }
}
