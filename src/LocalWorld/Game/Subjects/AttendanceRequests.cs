using static Tiv.EAttendanceType;

namespace Tiv.LocalWorld.Game;

/// <summary>One stamp a day on each board, from five in the morning on; what it brings goes into the bag.</summary>
internal sealed class AttendanceRequests(World world) : Requests(world)
{
    private const long NewFor = 14 * 24 * 3600;

    /// <summary>Written like the dates of the boards.</summary>
    private static string Now => DateTimeOffset.FromUnixTimeSeconds(ServerClock.Now).ToString("yyyy-MM-dd HH:mm:ss", System.Globalization.CultureInfo.InvariantCulture);

    public override void Wake(Hero hero) => TellAll(hero);

    public static void TellAll(Hero hero)
    {
        foreach ((int type, Board _) in hero.Character.Attendance.Where(held => IsPast(hero.Zone.Data.Boards.GetValueOrDefault(held.Value.Group))).ToArray())
        {
            hero.Character.Attendance.Remove(type);
        }
        foreach (CGameTable.SAttendanceGroupSet group in hero.Zone.Data.Boards.Values.Where(group => BeginsByItself(hero, group)))
        {
            hero.Character.Attendance[group.Attendance_Type] = new Board { Type = group.Attendance_Type, Group = group.Group_Index };
        }
        Board[] running = [.. hero.Character.Attendance.Values.Where(board => !IsOver(hero, board))];
        hero.Send(Answers.SC_PLAYER_ATTENDANCE_DATA_NOTI([.. running.Select(board => Record(board))]));
    }

    /// <summary>Newcomers have one of their own for a while, and everybody has those of events.</summary>
    private static bool BeginsByItself(Hero hero, CGameTable.SAttendanceGroupSet group) =>
        !hero.Character.Attendance.ContainsKey(group.Attendance_Type) && hero.Character.Level >= group.Attendance_Level
        && ((EAttendanceType)group.Attendance_Type switch
        {
            NEWBIE => ServerClock.Now - hero.Character.Created < NewFor,
            EVENT => string.CompareOrdinal(group.Date_Start, Now) <= 0 && !IsPast(group),
            _ => false,
        });

    /// <summary>An event that has ended, or that only an earlier version had, would keep the next one out.</summary>
    private static bool IsPast(CGameTable.SAttendanceGroupSet? group) =>
        group == null || (group.Attendance_Type == (int)EVENT && group.Date_End.Length > 0 && string.CompareOrdinal(group.Date_End, Now) <= 0);

    /// <summary>Then another one can be bought.</summary>
    public static bool HasPremium(Hero hero) => hero.Character.Attendance.GetValueOrDefault((int)PREMIUM) is { } board && !IsOver(hero, board);

    /// <summary>Passes and the boards of newcomers end on the day after their last stamp; all others begin anew.</summary>
    private static bool IsOver(Hero hero, Board board) => (EAttendanceType)board.Type is PREMIUM or NEWBIE
        && board.LastDay != Purchases.Today && board.Days >= hero.Zone.Data.Boards[board.Group].Attendance_MaxDate;

    /// <summary>The board that was bought.</summary>
    public static void BeginPremium(Hero hero)
    {
        if (hero.Zone.Data.Boards.Values.FirstOrDefault(static group => group.Attendance_Type == (int)PREMIUM) is { } group)
        {
            hero.Character.Attendance[(int)PREMIUM] = new Board { Type = (int)PREMIUM, Group = group.Group_Index };
            TellAll(hero);
        }
    }

    /// <summary>A finished board may be begun anew; one that runs stays.</summary>
    [Request(Protocol.CS_PLAYER_ATTENDANCE_GROUP_SELECT_REQ)]
    private void Choose(Hero hero, int index)
    {
        CGameTable.SAttendanceGroupSet? group = Group(hero, index);
        if (group != null && !hero.Character.Attendance.ContainsKey(group.Attendance_Type))
        {
            hero.Character.Attendance[group.Attendance_Type] = new Board { Type = group.Attendance_Type, Group = group.Group_Index };
        }
        Answer(hero, Answers.SC_PLAYER_ATTENDANCE_GROUP_SELECT_ACK, group);
    }

    [Request(Protocol.CS_PLAYER_ATTENDANCE_CHECK_REQ)]
    private void Stamp(Hero hero, int index)
    {
        CGameTable.SAttendanceGroupSet? group = Group(hero, index);
        if (group != null && hero.Character.Attendance.GetValueOrDefault(group.Attendance_Type) is { } board
            && board.Group == group.Group_Index && board.LastDay < Purchases.Today && !IsOver(hero, board))
        {
            Stamp(hero, board, group.Attendance_MaxDate);
        }
        Answer(hero, Answers.SC_PLAYER_ATTENDANCE_CHECK_ACK, group);
    }

    private static void Stamp(Hero hero, Board board, int length)
    {
        int today = Purchases.Today;
        bool goesOn = board.LastDay == today - 1 && board.InARow < length; // also from one board into the next
        (board.InARow, board.Days, board.LastDay) = (goesOn ? board.InARow + 1 : 1, board.Days < length ? board.Days + 1 : 1, today);
        if (board.Type == (int)EAttendanceType.DAILY)
        {
            GoalRequests.Done(hero, EAchieveType.ACH_ATTENDANCE, 1);
        }
        DungeonRewards.Give(hero, [.. hero.Zone.Data.BoardDays[board.Group]
            .Where(day => day.Attendance_Count == (day.Special_Tag == EAttendanceTag.CONTINUOUS ? board.InARow : board.Days))
            .Select(static day => new CGameTable.SDungeonReward_DataItem { rewardType = day.Reward_Type, itemId = (uint)day.Reward_Id, count = day.Reward_Count })]);
    }

    private static CGameTable.SAttendanceGroupSet? Group(Hero hero, int index) =>
        hero.Zone.Data.Boards.GetValueOrDefault(index) is { } group && hero.Character.Level >= group.Attendance_Level ? group : null;

    private static void Answer(Hero hero, Func<Protocol.ErrorCode, CNetData.StAttendanceInfo, CNetMsg> say, CGameTable.SAttendanceGroupSet? group)
    {
        Board? board = group == null ? null : hero.Character.Attendance.GetValueOrDefault(group.Attendance_Type);
        hero.Send(say(board == null ? Protocol.ErrorCode.ERR_TIME_EXPIRED : Protocol.ErrorCode.ERR_SUCCESS, Record(board ?? new Board())));
    }

    private static CNetData.StAttendanceInfo Record(Board board) => new()
    {
        m_nAttendanceType = board.Type, m_nAttendanceGroupIndex = board.Group, m_nAttendanceDayIndex = board.Days, m_nAttendanceSeqDayIndex = board.InARow,
        m_nAttendanceChkDate = board.LastDay, m_nCheckAble = board.LastDay < Purchases.Today ? 1 : 0,
    };
}
