/*
 * Holds the settings of the occupy war as one set of values, and the rewards for its grades as a
 * keyed table. The settings are read straight from the fields of one shared object, which are zero
 * until filled. A reward row ties a grade to a span of scores and to the items given for it;
 * choosing the row for a score is left to the caller.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static COccupyWar OccupyWar { get; } = new();
    public static COccupyGrade_Reward OccupyGradeReward { get; } = new();

    internal sealed class COccupyWar
    {
        [Cell] public int Subscription_Week;
        [Cell] public int Subscription_Time_Hour;
        [Cell] public int Subscription_Time_Min;
        [Cell] public int Subscription_Time;
        [Cell] public int PlayWait_Time;
        [Cell] public int Play_Time;
        [Cell] public int LimiteLv;
        [Cell] public int Limit_Ranking_Count;
        [Cell] public int Team_MaxUser_Count;
        [Cell] public int PK_Default_Point;
        [Cell] public int Mon_Normal_Point;
        [Cell] public int Mon_Elite_Point;
        [Cell] public int Mon_Boss_Point;
        [Cell] public int Object_Point;
        [Cell] public int Reward_Precondition;
        [Cell] public int KillComboTarget_Icon;
        [Cell] public int KillCombo_Bonus;
        [Cell] public int DeadCombo_Bouns;
        [Cell] public int PK_Point_LimitMax;
        [Cell] public int PK_Point_LimitMin;
        [Cell] public int KickOut_Map;
        [Cell] public int Ranking_Default;
        [Cell] public int Occupy_WinScore;
        [Cell] public int Mon_Boss_TeamPoint;
        [Cell] public int Object_TeamPoint;
        [Cell] public int Support_Point;
        [Cell] public int Support_Point_Limit;
        [Cell] public int Exempt_Point;
    }

    internal sealed class COccupyGrade_Reward : TableNodeDictionary<int, SOccupyGradeReward>;

    /// <summary>
    /// As a struct, a row taken into a variable is a copy, so changing its fields there leaves the
    /// table as it was.
    /// </summary>
    internal struct SOccupyGradeReward
    {
        [Cell] public int Reward_Grade;
        [Cell] public uint ScoreReward_GroupID;
        /// <summary>
        /// Together with Score_Max this bounds the scores of the grade; a score has to be compared
        /// with both.
        /// </summary>
        [Cell] public int Score_Min;
        [Cell] public int Score_Max;
        /// <summary>
        /// Type, ID and count describe one reward between them, so read the three together.
        /// </summary>
        [Cell] public EPropertType RankingReward_Type;
        [Cell] public uint RankingReward_Id;
        [Cell] public int RankingReward_Conut;
        /// <summary>
        /// From here on, an ID column is followed by the count that belongs to it, in four pairs.
        /// </summary>
        [Cell] public uint Ladle_WinningItem_ID;
        [Cell] public int Ladle_WinningItem_Count;
        [Cell] public uint Lid_WinningItem_ID;
        [Cell] public int Lid_WinningItem_Count;
        [Cell] public uint Bowl_WinningItem_ID;
        [Cell] public int Bowl_WinningItem_Count;
        [Cell] public uint Paddle_WinningItem_ID;
        [Cell] public int Paddle_WinningItem_Count;
    }
}
