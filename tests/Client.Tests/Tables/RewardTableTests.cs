/*
 * Checks how reward tables turn points, ranks, schedules and classes into the rewards a player
 * gets. The tests fill a table from short rows with TableRows.With and then query it, so the
 * position of a cell within its row matters. Several lookups also depend on the class of the
 * shared player in CNetData.s_Instance, which has to be set before the query.
 */
namespace Tiv;

public class RewardTableTests
{
    [Theory]
    [InlineData(5000, 1, EWorldBossGrade.WBG_S_Plus, 1)] // above the highest range
    [InlineData(150, 1, EWorldBossGrade.WBG_S, 2)]
    [InlineData(50, 1, EWorldBossGrade.WBG_None, 11)]
    [InlineData(50, 2, EWorldBossGrade.WBG_None, 22)]
    [InlineData(700, 2, EWorldBossGrade.WBG_S_Plus, 12)]
    public void PointsEarnAGrade(int points, int content, object grade, int row)
    {
        // The last two cells are the range of points. Row 12 gives content 2 the grade that row 1
        // gives content 1. Points below the ranges yield 11 and 22, eleven for each content,
        // although no such rows are loaded.
        CGameTable.CWorldBossGrade grades = new CGameTable.CWorldBossGrade().With("1||200|1000", "2||100|199", "12||600|800");
        Assert.Equal(((EWorldBossGrade)grade, row), (grades.GetGrade(points, content), grades.GetIndex(points, content)));
    }

    [Theory]
    [InlineData(RankingType.RANK_PVP, RankingCharType.RANK_ARCHER, 2, 31u)] // this ranking has one list for all classes
    [InlineData(RankingType.RANK_POWER, RankingCharType.RANK_ARCHER, 2, 41u)]
    [InlineData(RankingType.RANK_POWER, RankingCharType.RANK_COMMON, 2, 21u)]
    [InlineData(RankingType.RANK_POWER, RankingCharType.RANK_COMMON, 9, 0u)]
    [InlineData(RankingType.RANK_GUILD, RankingCharType.RANK_COMMON, 2, 77u)] // this ranking doesn't exist for guilds
    public void ARankBringsABuff(object ranking, object list, int rank, uint buff)
    {
        // A row starts with ranking and list, has its first and last rank in cells 3 and 4, and
        // ends with the buff. Rank 2 in the common power list falls into 2 to 3 and brings 21.
        CGameTable.CRankingData table = new CGameTable.CRankingData().With(
            "2|1|0|1|1|||10|11", "2|1|0|2|3|aura|medal|20|21", "2|1|0|3|5|||50|51", "2|3|0|1|3|||40|41", "3|1|0|1|3|||30|31");
        // A start value other than 0 tells a rank without a buff, which sets 0, from a ranking
        // that leaves the variable untouched.
        uint found = 77;
        table.GetRankingBuffIdx((uint)(RankingType)ranking, rank, EPlayerClass.PC_ARCHER, (RankingCharType)list, ref found);
        Assert.Equal(buff, found);
    }

    [Fact]
    public void TheRaceOfTheActiveScheduleIsRewarded()
    {
        // Cell 1 is the schedule and cell 2 the kind of reward: 1 for ranks, 2 for tiers, 3 for
        // members. Row 30 stands before row 10 to show that tiers come back in order of index, and
        // row 60 belongs to another schedule.
        CGameTable.CGuildRaceReward rewards = new CGameTable.CGuildRaceReward().With(
            "30|5|2|0|0|300", "10|5|2|0|0|100", "20|5|1|1|1|7",
            "40|5|3|4|10|40|2|7|1|0|0|0|3|8|1", "50|5|3|1|3|50|0|0|0|2|7|1", "60|6|2|0|0|600");
        rewards.CreateCurGuildRaceMemberRewardList(5);
        Assert.Equal([100, 300], rewards.GetActiveGuildRaceTierRewardList()!);
        Assert.Equal([20u], rewards.GetActiveGuildRaceRankRewardList()!.Select(row => row.Index));
        // Places count from zero here: 9 is the tenth place and falls into 4 to 10, while 10 is
        // beyond the last range and gives an empty reward.
        Assert.Equal((40, 50, 0),
            (rewards.GetCurGuildRaceMemberRewardData(9).Reward_RaceCoin, rewards.GetCurGuildRaceMemberRewardData(0).Reward_RaceCoin,
                rewards.GetCurGuildRaceMemberRewardData(10).Reward_RaceCoin));
        // The gap between the two items of row 40 is skipped, which gives 2. Row 50 begins with an
        // empty item and counts as 0, although another follows.
        Assert.Equal((2, 0, 0),
            (rewards.GetCurGuildRaceMemberRewardItemCount(4), rewards.GetCurGuildRaceMemberRewardItemCount(1),
                rewards.GetCurGuildRaceMemberRewardItemCount(11)));
    }

    [Fact]
    public void TalentsAreJoinedToTheRowAbove()
    {
        // Cells 3 to 7 are the five talents, cells 8 to 12 the talents above that they are joined
        // to. The third talent is 0, so its line to 13 is dropped; the fourth exists, but has no
        // line.
        CGameTable.STalentTreeShapeData row = new CGameTable.CTalentTreeShapeData()
            .With("1|2|1|21|22|0|24|0|11|11;12|13|0|")
            .GetTalentTreeShapeDataByClass(2)[0];
        Assert.Equal(["11", "11,12", "", "", ""], row.TrackLines.Values.Select(lines => string.Join(',', lines)));
        Assert.Equal(CGameTable.ETalentTree.UpperCenter | CGameTable.ETalentTree.UpperLeft, row.TrackLineBit);
    }

    [Fact]
    public void QuestRewardsAreTheOwnClasses()
    {
        // Each class has three pairs of item and count. Item 0 and count 0 both make a pair drop
        // out, so 0|5 and 12|0 bring nothing.
        string classes = "10|1|0|5|12|0" + "|20|2||||" + "|30|3"; // for all classes, warriors and archers
        CGameTable.SQuestData quest = new CGameTable.CQuestData().With("1" + new string('|', 39) + $"50|7|0|0|0|0|0|{classes}").GetValue(1);
        CNetData.s_Instance.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_ARCHER;
        Assert.Equal(
            [(ERewardType.ITEM, 10u, 1), (ERewardType.ITEM, 30u, 3), (ERewardType.EXP, 0u, 50), (ERewardType.GOLD, 0u, 7)],
            quest.ToRewardPopupStruct().Select(reward => (reward.rewardType, reward.itemId, reward.count)));
        // The quest itself keeps the warriors' item; it is the popup that filters by the player's
        // class.
        Assert.Equal([EPlayerClass.PC_COMMON, EPlayerClass.PC_WARRIOR, EPlayerClass.PC_ARCHER],
            quest.RewardItem.Select(item => item.Player_Class));
    }

    [Fact]
    public void ProfilesAreOfferedToTheirClass()
    {
        CNetData.s_Instance.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_ARCHER;
        CGameTable.CPlayerProfileData profiles = new CGameTable.CPlayerProfileData()
            .With("1|1|1||||||0", "2|2|3||||||1", "3|2|2||||||1", "4|1|3||||||1", "5|2|1||||||0");
        Assert.Equal([1], profiles.GetDefaultProfileIndexListByIcon());
        Assert.Equal([2], profiles.GetUnDefaultProfileIndexListByFrame());
        // This list ignores the class: 3 belongs to another one and is missing from the list
        // above, but appears here.
        Assert.Equal([2, 3, 5], profiles.GetAllProfileIndexListByFrame());
    }

    [Fact]
    public void AStatRaisesWhatTheOwnClassGetsFromIt()
    {
        CNetData.s_Instance.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_ARCHER;
        CGameTable.CStatConstantData constants = new CGameTable.CStatConstantData()
            .With("1|1|1|2.5|0|0|3|1.5|1|0.5", "2|1|1|4|0|0|3|2|2|3");
        Assert.Equal([(EStatType.ST_Attack_Power, 0.5f)],
            constants.GetSecondStatsByFirstData(EUI_Stat.STR).Select(entry => (entry.Key, entry.Value)));
    }
}
