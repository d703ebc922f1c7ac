/*
 * Shows one member as a row of the guild's member list. The list calls SetData first and then
 * SetPage and SetSelected, which only switch nodes on and off. Taps go up to the list, which reads
 * Member to learn who was meant. IsOnline is also used by the list's sorting, so that the order
 * agrees with the text in the row.
 */
using System.Globalization;
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>A member of the guild: what they have contributed, and on the second page what they took part in.</summary>
internal sealed class CUIGuildMemberSlot : CUIBase
{
    /// <summary>
    /// In seconds, like the server's times. SeenAgo rounds down to whole days: 200,000 seconds are
    /// shown as 2 days, and from 604,800 on one fixed text covers everything.
    /// </summary>
    private const int Day = 86_400;
    /// <summary>
    /// SeenAgo shows hours only above this value: 3,600 seconds still appear as 60 minutes, 7,200
    /// as 2 hours. Anything up to 60 seconds, even a negative span, appears as 1 minute.
    /// </summary>
    private const int Hour = 3600;

    [Widget] private UIButton m_SlotToggle = null!;
    [Widget] private Label m_GradeText = null!;
    [Widget] private Picture m_ClassImg = null!;
    [Widget] private Label m_NameText = null!;
    [Widget] private Label m_ExpText = null!;
    [Widget] private Label m_WeekExpText = null!;
    [Widget] private Label m_DonationExp = null!;
    [Widget] private Label m_PkExp = null!;
    [Widget] private Label m_GreetingText = null!;
    [Widget] private Label m_ListTimeText = null!;
    [Widget] private Label m_txtCumulativeParticipationScore = null!;
    [Widget] private Label m_txtWeekParticipationScore = null!;
    [Widget] private Label m_txtRemainPresentCount = null!;
    [Widget] private Label m_txtBattleCount = null!;
    [Widget] private Node m_Page1 = null!;
    [Widget] private Node m_Page2 = null!;
    [Widget] private Node m_AttendanceFx = null!;
    [Widget] private Node m_SelectFX = null!;
    [Widget] private Node m_MyPlayerFx = null!;

    /// <summary>
    /// Starts as an empty member, so that it can be read before SetData has run.
    /// </summary>
    public CGuildMember Member { get; private set; } = new();
    public bool IsMy => Member.m_nPlayerUID == CNetData.s_Instance.MyPlayerID;

    /// <summary>
    /// Online if the last login isn't older than the last logout. Equal times count as online.
    /// </summary>
    public static bool IsOnline(CGuildMember member) => member.m_LastOnTime >= member.m_LastOffTime;

    /// <summary>Roughly how long ago a member was last online.</summary>
    public static string SeenAgo(long left, long now) => (now - left) switch
    {
        >= 7 * Day => GetValue("Text_Guild_Member_Time_7"),
        >= Day and var ago => Format("Text_Guild_Member_Time_1", ago / Day),
        > Hour and var ago => $"{ago / Hour}{GetValue("sys_time")}",
        > 60 and var ago => $"{ago / 60}{GetValue("sys_minute")}",
        _ => $"1{GetValue("sys_minute")}",
    };

    public void SetSelected(bool selected) => m_SelectFX.ActiveSelf = selected;
    public void SetPage(bool second) => (m_Page1.ActiveSelf, m_Page2.ActiveSelf) = (!second, second);

    public void SetData(CGuildMember member)
    {
        Member = member;
        // The mark is cleared here and set again by the list's ShowMenu once the rows are filled.
        SetSelected(false);
        // Any position other than master or deputy is shown as an ordinary member.
        m_GradeText.Text = GetValue((EGuildUserPosition)member.m_byGuildUserPosition switch
        {
            EGuildUserPosition.GUP_MASTER => "Text_Guild_PlayerGrade_Master",
            EGuildUserPosition.GUP_SUBMASTER => "Text_Guild_PlayerGrade_SubMaster",
            _ => "Text_Guild_PlayerGrade_Member",
        });
        m_ClassImg.Sprite = CGameUtility.GetClassSprite((EPlayerClass)member.m_byJobClass);
        m_NameText.Text = member.m_strPlayerName;
        m_ExpText.Text = StringHelper.GroupSeparatorForMillion(member.m_nContributePoint);
        m_WeekExpText.Text = StringHelper.GroupSeparatorForMillion(member.m_nContributePointThisweek);
        m_DonationExp.Text = StringHelper.GroupSeparatorForMillion(member.m_lContributePointDonationThisweek);
        m_PkExp.Text = StringHelper.GroupSeparatorForMillion(member.m_lContributePointEnemyGuildPKThisweek);
        // Greetings are typed into a field of several lines, but the row has room for one.
        m_GreetingText.Text = StringHelper.OneLine(member.m_Greeting);
        m_txtCumulativeParticipationScore.Text = StringHelper.GroupSeparator(member.m_lContentPointTotal);
        m_txtWeekParticipationScore.Text = StringHelper.GroupSeparator(member.m_lContentPointThisWeek);
        int most = CGameTable.GuildData.Gift_Count;
        // Shows how many gifts the member can still receive. If more were received than the limit
        // allows, it stays at 0: with a limit of 3 and 5 received, 0/3.
        m_txtRemainPresentCount.Text = $"{Math.Max(0, most - (long)member.m_nRecvPresentCnt)}/{most}";
        m_txtBattleCount.Text = member.m_lWarPoint.ToString(CultureInfo.CurrentCulture);
        bool online = IsOnline(member);
        long now = GameTimer.GetServerTime();
        m_ListTimeText.Text = online ? GetValue("Text_FriendOnline") : SeenAgo(member.m_LastOffTime, now);
        m_ListTimeText.Color = Theme.Current.Color(online ? "good" : "text.soft");
        CGuildMyData guild = CNetData.s_Instance.m_GuildMyData;
        // Lit if the member's attendance is from the guild's current day. The player's own row
        // stays unlit during the first 86,400 seconds after joining; for other members the time of
        // joining isn't considered.
        m_AttendanceFx.ActiveSelf = member.m_nAttendRecieveDay == guild.m_nToday && !(IsMy && now - guild.m_tMyJoinTime < Day);
        m_MyPlayerFx.ActiveSelf = IsMy;
    }

    /// <summary>
    /// Passes the whole slot, as the list needs its Member. The row must lie below the list in the
    /// node tree.
    /// </summary>
    protected override void OnCreate() => m_SlotToggle.Clicked.Add(() => Node.GetAbove<CUIGuildMemberListView>()!.OnSelectChanged(this));
}
