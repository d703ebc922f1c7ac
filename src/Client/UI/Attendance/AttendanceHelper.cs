using System.Globalization;

namespace Tiv;

/// <summary>Finds the boards on which each day of play is stamped.</summary>
internal static class AttendanceHelper
{
    private static ObservableMap<int, CNetData.StAttendanceInfo> Records => CNetData.s_Instance.AttendanceData.dicAtt;
    private static DateTime Now => GameTimer.GetServerTimeToDateTime();

    /// <summary>The goods that unlock the premium board.</summary>
    public static CGameTable.SStoreBase? PremiumGoods => CGameTable.StoreData.m_dicStoreList.Values.SelectMany(static goods => goods)
        .FirstOrDefault(static goods => goods.Buy_Type == EStoreBuyType.SBT_PREMIUM_ATTENDANCE);

    public static bool IsPremiumOnSale => PremiumGoods is { } goods && goods.Open_Time <= Now && Now < goods.Closing_Time;

    public static CNetData.StAttendanceInfo? RecordOf(EAttendanceType type) =>
        Records.TryGet((int)type, out CNetData.StAttendanceInfo? record) ? record : null;
    public static CNetData.StAttendanceInfo? RecordOf(int group) =>
        Records.Values.FirstOrDefault(record => record.m_nAttendanceGroupIndex == group);

    public static IEnumerable<CGameTable.SAttendanceGroupSet> Groups(EAttendanceType type) =>
        CGameTable.AttGroupSet.GetKeyList()
            .Select(CGameTable.AttGroupSet.GetValue)
            .OfType<CGameTable.SAttendanceGroupSet>()
            .Where(group => group.Attendance_Type == (int)type);

    /// <summary>The player's premium board, or else the first one that is on sale now; 0 if there is none.</summary>
    public static int GetPremiumGroupIdx() => RecordOf(EAttendanceType.PREMIUM)?.m_nAttendanceGroupIndex
        ?? Groups(EAttendanceType.PREMIUM)
            .Where(static group => Date(group.Date_Start) <= Now && Now < Date(group.Date_End))
            .MinBy(static group => group.Check_Sequence)?.Group_Index
        ?? 0;

    /// <summary>The days of a board in order.</summary>
    public static List<CGameTable.SAttendance> Days(int group, params EAttendanceTag[] tags) =>
        [.. CGameTable.AttendanceData.ListContainer
            .Where(day => day.Attendance_Group == group && tags.Contains(day.Special_Tag))
            .OrderBy(static day => day.Attendance_Count)];

    /// <summary>
    /// The boards whose stamp can be collected now, in the order in which the window stamps them. The premium board is stamped
    /// when its tab is opened.
    /// </summary>
    public static IEnumerable<CNetData.StAttendanceInfo> Due() => Records.Values
        .Where(static record => record.m_nCheckAble == 1
            && CGameTable.AttGroupSet.GetValue(record.m_nAttendanceGroupIndex) is { } group
            && group.Attendance_Type != (int)EAttendanceType.PREMIUM)
        .OrderBy(static record => CGameTable.AttGroupSet.GetValue(record.m_nAttendanceGroupIndex)!.Check_Sequence);

    public static DateTime Date(string text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, out DateTime date) ? date : DateTime.MinValue;
}
