/*
 * Keeps the settings of the world boss and the cross-world boss as single values in one object,
 * reached through CGameTable.WorldBossConfig. Until the cells are filled, the numbers are 0. Apart
 * from BannedSkills, which gathers ten of the fields into a sequence, the class only stores what
 * was read.
 */
namespace Tiv;

internal static partial class CGameTable
{
    internal sealed class CWorldBossConfig
    {
        [Cell] public int WorldBoss_Standby_Spawn;
        [Cell] public int WorldBoss_Fight_Playtime;
        [Cell] public int WorldBoss_Standby_Trial;
        [Cell] public int WorldBoss_Trial_Timelimit;
        [Cell] public int WorldBoss_Trial_Finished;
        [Cell] public int WorldBossPointConstant;
        [Cell] public int WorldBossBarricade;
        [Cell] public int CWBoss_Level_Limit;
        [Cell] public int CWBoss_Join_User_Limit;
        [Cell] public EPropertType CWBoss_Bid_Money_Type;
        /// <summary>
        /// DayOfWeek counts from Sunday as 0 to Saturday as 6, so a numeric cell of 1 means Monday.
        /// Together with the hour and minute below it fixes a weekly moment, not a date.
        /// </summary>
        [Cell] public DayOfWeek CWBoss_Start_Bid_Week;
        [Cell] public int CWBoss_Start_Bid_Hour;
        [Cell] public int CWBoss_Start_Bid_Min;
        [Cell] public int CWBoss_End_Bid_Time;
        [Cell] public int CWBoss_Join_Wait_Time;
        [Cell] public int CWBoss_Join_Time;
        [Cell] public int CWBoss_Start_Time;
        [Cell] public int CWBoss_PlayTime_Limit;
        [Cell] public int CWBoss_Result_Time;
        [Cell] public int CWBoss_End_Time;
        [Cell] public int CWBossPointConstant;
        [Cell] public int CWBoss_SummonKill_Index;
        [Cell] public int CWBoss_SummonKill_Point;
        [Cell] public int CWBoss_SummonKill_Time;
        [Cell] public int CWBoss_WorldAuction_WaitTime;
        [Cell] public int CWBoss_WorldAuction_Time;
        /// <summary>
        /// The item slots are separate fields and not a list, so code that handles them has to name
        /// each one, and a sixth slot would need a change there too.
        /// </summary>
        [Cell] public int CWBoss_WorldAuction_Item_01;
        [Cell] public int CWBoss_WorldAuction_Item_02;
        [Cell] public int CWBoss_WorldAuction_Item_03;
        [Cell] public int CWBoss_WorldAuction_Item_04;
        [Cell] public int CWBoss_WorldAuction_Item_05;
        [Cell] public int CWBoss_WorldAuction_Commission;
        [Cell] public int CWBoss_Spawn;
        [Cell] public int CWBoss_Sector1_Portal;
        [Cell] public int CWBoss_Sector2_Portal;
        [Cell] public int CWBoss_Sector3_Portal;
        [Cell] public int CWBoss_Sector4_Portal;
        [Cell] public int CWBoss_Kickout_Time;
        [Cell] public int CWBoss_Content_Map;
        /// <summary>
        /// These ten fields are repeated by name in BannedSkills. A field added here has no effect
        /// on that sequence until it is listed there as well. BannedSkills reads them anew at each
        /// access and leaves nothing out: an unset slot comes through as 0, and a skill entered
        /// twice appears twice. Read before loading, it gives ten zeros.
        /// </summary>
        [Cell] public int CWBoss_PlayerSkill_Impossible01;
        [Cell] public int CWBoss_PlayerSkill_Impossible02;
        [Cell] public int CWBoss_PlayerSkill_Impossible03;
        [Cell] public int CWBoss_PlayerSkill_Impossible04;
        [Cell] public int CWBoss_PlayerSkill_Impossible05;
        [Cell] public int CWBoss_PlayerSkill_Impossible06;
        [Cell] public int CWBoss_PlayerSkill_Impossible07;
        [Cell] public int CWBoss_PlayerSkill_Impossible08;
        [Cell] public int CWBoss_PlayerSkill_Impossible09;
        [Cell] public int CWBoss_PlayerSkill_Impossible10;

        /// <summary>Skills that can't be used at the cross-world boss.</summary>
        public IEnumerable<int> BannedSkills =>
        [
            CWBoss_PlayerSkill_Impossible01, CWBoss_PlayerSkill_Impossible02, CWBoss_PlayerSkill_Impossible03,
            CWBoss_PlayerSkill_Impossible04, CWBoss_PlayerSkill_Impossible05, CWBoss_PlayerSkill_Impossible06,
            CWBoss_PlayerSkill_Impossible07, CWBoss_PlayerSkill_Impossible08, CWBoss_PlayerSkill_Impossible09,
            CWBoss_PlayerSkill_Impossible10,
        ];
    }
}
