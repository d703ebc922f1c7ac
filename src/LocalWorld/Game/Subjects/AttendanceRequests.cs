using System.Globalization;
using static Tiv.EAttendanceType;

namespace Tiv.LocalWorld.Game;

/// <summary>Attendance boards. Players get one stamp a day on each, from five in the morning, with a reward.</summary>
internal sealed partial class AttendanceRequests(World world) : Requests(world)
{
    private const long NewFor = 14 * 24 * 3600;

    /// <summary>The present time, in the same form as the dates of the table.</summary>
    private static string Now =>
        DateTimeOffset.FromUnixTimeSeconds(ServerClock.Now)
            .ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    public override void Wake(Hero hero) => TellAll(hero);

    public static void TellAll(Hero hero)
    {
        foreach ((int type, Board _) in hero.Character.Attendance
            .Where(held => IsPast(hero.Zone.Data.Boards.GetValueOrDefault(held.Value.Group)))
            .ToArray())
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

    /// <summary>Whether a board begins automatically. That applies to the board for new players, and to those of running events.</summary>
    private static bool BeginsByItself(Hero hero, CGameTable.SAttendanceGroupSet group) =>
        !hero.Character.Attendance.ContainsKey(group.Attendance_Type) && hero.Character.Level >= group.Attendance_Level
        && ((EAttendanceType)group.Attendance_Type switch
        {
            NEWBIE => ServerClock.Now - hero.Character.Created < NewFor,
            EVENT => string.CompareOrdinal(group.Date_Start, Now) <= 0 && !IsPast(group),
            _ => false,
        });

    /// <summary>The board belongs to an event that is over, or no longer exists. It has to be removed before the next one can begin.</summary>
    private static bool IsPast(CGameTable.SAttendanceGroupSet? group) =>
        group == null
            || (group.Attendance_Type == (int)EVENT && group.Date_End.Length > 0 && string.CompareOrdinal(group.Date_End, Now) <= 0);

    /// <summary>The player has a paid board that isn't finished. Only then another one can't be bought.</summary>
    public static bool HasPremium(Hero hero) =>
        hero.Character.Attendance.GetValueOrDefault((int)PREMIUM) is { } board && !IsOver(hero, board);

    /// <summary>Whether a board is finished. Paid boards and those for new players end on the day after the last stamp; all others start again.</summary>
    private static bool IsOver(Hero hero, Board board) => (EAttendanceType)board.Type is PREMIUM or NEWBIE
        && board.LastDay != Purchases.Today && board.Days >= hero.Zone.Data.Boards[board.Group].Attendance_MaxDate;

    /// <summary>Begins a board that was paid for.</summary>
    public static void BeginPremium(Hero hero)
    {
        if (hero.Zone.Data.Boards.Values.FirstOrDefault(static group => group.Attendance_Type == (int)PREMIUM) is { } group)
        {
            hero.Character.Attendance[(int)PREMIUM] = new Board { Type = (int)PREMIUM, Group = group.Group_Index };
            TellAll(hero);
        }
    }

    /// <summary>Begins a board, unless one of the same kind is running.</summary>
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
        bool goesOn = board.LastDay == today - 1 && board.InARow < length; // a row of days also continues on the next board
        board.InARow = goesOn ? board.InARow + 1 : 1;
        board.Days = board.Days < length ? board.Days + 1 : 1;
        board.LastDay = today;
        if (board.Type == (int)EAttendanceType.DAILY)
        {
            GoalRequests.Done(hero, EAchieveType.ACH_ATTENDANCE, 1);
        }
        DungeonRewards.Give(hero, [.. hero.Zone.Data.BoardDays[board.Group]
            .Where(day => day.Attendance_Count == (day.Special_Tag == EAttendanceTag.CONTINUOUS ? board.InARow : board.Days))
            .Select(static day => new CGameTable.SDungeonReward_DataItem
            {
                rewardType = day.Reward_Type,
                itemId = (uint)day.Reward_Id,
                count = day.Reward_Count,
            })]);
    }

    private static CGameTable.SAttendanceGroupSet? Group(Hero hero, int index) =>
        hero.Zone.Data.Boards.GetValueOrDefault(index) is { } group && hero.Character.Level >= group.Attendance_Level ? group : null;

    private static void Answer(Hero hero, Func<Protocol.ErrorCode, CNetData.StAttendanceInfo, CNetMsg> say,
        CGameTable.SAttendanceGroupSet? group)
    {
        Board? board = group == null ? null : hero.Character.Attendance.GetValueOrDefault(group.Attendance_Type);
        hero.Send(say(board == null ? Protocol.ErrorCode.ERR_TIME_EXPIRED : Protocol.ErrorCode.ERR_SUCCESS, Record(board ?? new Board())));
    }

    private static CNetData.StAttendanceInfo Record(Board board) => new()
    {
        m_nAttendanceType = board.Type, m_nAttendanceGroupIndex = board.Group, m_nAttendanceDayIndex = board.Days,
        m_nAttendanceSeqDayIndex = board.InARow,
        m_nAttendanceChkDate = board.LastDay, m_nCheckAble = board.LastDay < Purchases.Today ? 1 : 0,
    };
}
