/*
 * Describes two attendance tables: the rewards, each row with its group number and count, and the
 * groups with their type, level and dates.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CAttendance AttendanceData { get; } = new();
    public static CAttendanceGroupSet AttGroupSet { get; } = new();

    internal sealed class CAttendance : TableLoadList<SAttendance>;

    internal sealed class SAttendance
    {
        [Cell] public int Index;
        [Cell] public int Attendance_Group;
        [Cell] public uint Attendance_Count;
        [Cell] public ERewardType Reward_Type;
        [Cell] public int Reward_Id;
        [Cell] public int Reward_Count;
        [Cell] public EAttendanceTag Special_Tag;
    }

    internal sealed class CAttendanceGroupSet : TableNodeDictionary<int, SAttendanceGroupSet?>;

    internal sealed class SAttendanceGroupSet
    {
        [Cell] public int Group_Index;
        [Cell] public int Attendance_Type;
        [Cell(LocalName = true)] public string Group_Name = "";
        [Cell] public int Check_Sequence;
        [Cell] public int Attendance_MaxDate;
        [Cell] public int Attendance_Level;
        /// <summary>
        /// Both dates stay as the text of the cell, unlike the times in SEventList, so code that
        /// compares them has to parse them first.
        /// </summary>
        [Cell] public string Date_Start = "";
        [Cell] public string Date_End = "";
    }
}
