/*
 * Checks achievements through the list and reward requests that a client sends, and through the
 * state that these leave in the character. A test enters a player, brings progress about by a
 * command or writes it straight into Achievements, and then reads the error code at the head of
 * the answer, where 0 is success. What the season allows depends on the clock, so one test starts
 * its own world a day before or after SeasonDateEnd. The last test compares rows of the tables and
 * needs no player.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Achievements, and those of the season.</summary>
public sealed class AchievementTests : WorldTests
{
    [Fact]
    public void AnAchievementIsRewardedOnce()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        // Claims three times: before the level is gained there is nothing to pay, after it the
        // reward comes, and then the same claim is refused again.
        Assert.Equal((int)Protocol.ErrorCode.ERR_NOT_ING_ACHIEVE, Claim());
        World.Answers.Run("level");
        player.Expect(Protocol.SC_PLAYER_LEVELUP_INFO_ACK);
        Assert.Equal(0, Claim());
        Assert.Equal((int)Protocol.ErrorCode.ERR_NOT_ING_ACHIEVE, Claim());

        int Claim()
        {
            player.Send(Protocol.CS_ACHIEVE_REWARD_REQ, static msg => msg.Add(1u));
            return player.Expect(Protocol.SC_ACHIEVE_REWARD_ACK).GetInt();
        }
    }

    [Fact]
    public void TheFirstStepCanBeClaimedWhileTheSecondCounts()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        // Both steps get the same count, so the claim of step 2 is what makes the list change from
        // 2 to 102.
        foreach (uint step in (uint[])[2, 102])
        {
            player.Hero.Character.Achievements[step] = new DoneGoal { Count = 100 };
        }
        Assert.Equal([2u], Steps());
        player.Send(Protocol.CS_ACHIEVE_REWARD_REQ, static msg => msg.Add(2u));
        Assert.Equal(0, player.Expect(Protocol.SC_ACHIEVE_REWARD_ACK).GetInt());
        Assert.Equal([102u], Steps());

        uint[] Steps()
        {
            player.Send(Protocol.CS_ACHIEVE_LIST_REQ);
            return [.. player.Expect(Protocol.SC_ACHIEVE_LIST_ACK).GetList<CNetData.CAcheiveData>()
                .Where(static record => record.m_nGroup == 2)
                .Select(static record => record.m_nIdx)];
        }
    }

    /// <summary>
    /// A day before the end, the claim gives 10 points and the kill raises the next step from 50 to
    /// 51. A day after it, neither happens, but the 500 gold are still paid.
    /// </summary>
    [Theory]
    [InlineData(-1, 10, 51)]
    [InlineData(1, 0, 50)]
    public void AfterTheSeasonOnlyWhatWasReachedIsCollected(int days, int points, int creatures)
    {
        const uint Reached = 11001, Next = 11002;
        // The tables come first, because the start of the world is computed from SeasonDateEnd.
        TestWorld.LoadTables();
        _made = new TestWorld(begins: new DateTimeOffset(CGameTable.GameConfig.SeasonDateEnd.AddDays(days), TimeSpan.Zero));
        using var player = new LocalWorldPlayer(World).Enter();
        Character character = player.Hero.Character;
        character.Achievements[Reached] = new DoneGoal { Count = 50 };
        character.Achievements[Next] = new DoneGoal { Count = 50 };
        long gold = character.Gold;
        World.World.Get<GoalRequests>().Done(player.Hero, EQuestMissionType.QMT_KILL, 1, 1);
        player.Send(Protocol.CS_ACHIEVE_REWARD_REQ, static msg => msg.Add(Reached));
        Assert.Equal(0, player.Expect(Protocol.SC_ACHIEVE_REWARD_ACK).GetInt());
        Assert.Equal((gold + 500, points, creatures), (character.Gold, character.SeasonPoints, character.Achievements[Next].Count));
    }

    /// <summary>The tiers of the season need points that only its achievements give, so there have to be enough of them.</summary>
    [Fact]
    public void TheSeasonHasPointsEnoughForItsHighestTier()
    {
        // Under true are the tiers, under false the achievements whose points lead to them.
        ILookup<bool, CGameTable.SAchievementData> season = World.World.Data!.Achievements.Values
            .Where(static row => row.CategoryIndex is >= EAchieveCategory.AT_SEASON_BATTLE and <= EAchieveCategory.AT_SEASON_TIER)
            .ToLookup(static row => row.CategoryIndex == EAchieveCategory.AT_SEASON_TIER);
        // Takes the last entry of RewardItem as the points of a goal. Points at another place in
        // that list would make the sum wrong.
        Assert.InRange(season[true].Max(static tier => tier.TargetCount), 1,
            season[false].Sum(static goal => goal.RewardItem[^1].ItemCount));
        // can be spent in the store
        Assert.All(season[true],
            static tier => Assert.Contains(tier.RewardItem, static reward => reward.RewardType == EPropertType.SEASON_COIN));
    }
}
