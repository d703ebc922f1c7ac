/*
 * Checks that quests, missions, achievements and attendance boards pay exactly what the game data
 * promises, and pay it a single time. Each test walks through a whole table, puts the hero into
 * the state in which the reward is due, and hands the promised list and the request to Gives. That
 * sends the request twice and compares everything the hero has gained with the promise. One hero
 * serves the whole test, so Gives measures from a fresh snapshot each time.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Whatever promises a reward gives just that, and once.</summary>
public sealed class RewardTests : IDisposable
{
    /// <summary>
    /// All kinds of reward that are kept as a number. The two enums overlap, and Union drops the
    /// values that both have, so that no amount is counted twice. Things are left out because they
    /// are counted in the bag and among the runes.
    /// </summary>
    private static readonly ERewardType[] s_amounts = [.. Enum.GetValues<ERewardType>()
        .Union(Enum.GetValues<EPropertType>().Select(static type => (ERewardType)type))
        .Where(static type => type != ERewardType.ITEM)];

    private readonly TestWorld _world = new("owner");
    private readonly LocalWorldPlayer _player;

    public RewardTests()
    {
        // The largest bag keeps presents from failing for want of room.
        _player = new LocalWorldPlayer(_world).Enter();
        (Hero.Character.BagSize, Hero.Character.Level) = (byte.MaxValue, 99); // no new level brings presents meanwhile
    }

    private Hero Hero => _player.Hero;
    private GameData Data => Hero.Zone.Data;

    public void Dispose()
    {
        _player.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void EveryQuestPaysWhatItPromises()
    {
        Assert.All(Data.Quests.Values, quest =>
        {
            // The hero's list is replaced by this one finished quest, so quests paid earlier in
            // the loop can't interfere.
            Hero.Character.Quests = [new Quest { Index = quest.Index, State = EQuestState.QS_COMPLETE }];
            Gives(
                [
                    (ERewardType.EXP, 0, (int)quest.Reward_Exp), (ERewardType.GOLD, 0, (int)quest.Reward_Money),
                    (ERewardType.DIA, 0, (int)quest.Reward_Free_Dia), (ERewardType.GUILD_COIN, 0, (int)quest.Reward_Guild_Coin),
                    (ERewardType.HONOR_COIN, 0, (int)quest.Reward_Honor_Coin), (ERewardType.MILEAGE, 0, (int)quest.Reward_Mileage),
                    (ERewardType.NORMAL_SOUL, 0, (int)quest.Reward_Soul),
                    .. (quest.RewardItem ?? [])
                        .Where(item => item.Player_Class == EPlayerClass.PC_COMMON || (byte)item.Player_Class == Hero.Character.Class)
                        .Select(static item => (ERewardType.ITEM, item.ItemIndex, item.ItemCount)),
                ],
                Protocol.CS_QUEST_REWARD_REQ, quest.Index);
        });
    }

    [Fact]
    public void EveryGoalPaysWhatItPromises()
    {
        Assert.All(Data.Missions.Values, mission =>
        {
            // The count is exactly at the goal, and the period is the current one, so that the
            // mission counts as done now and not in an earlier period.
            Hero.Character.Missions[mission.Index] = new DoneGoal { Count = mission.ContentsCount, Period = GoalRequests.Period(mission) };
            Gives([((ERewardType)mission.MissionRewardType, mission.ItemIndex, mission.ItemCount)],
                Protocol.CS_MISSION_REWARD_REQ, mission.Index, 1);
        });
        // Achievements for levels are left out, as the hero's level is fixed at 99 here.
        Assert.All(Data.Achievements.Values.Where(static goal => goal.Type != EAchieveType.ACH_LEVELUP), goal =>
        {
            Hero.Character.Achievements[goal.Index] = new DoneGoal { Count = goal.TargetCount };
            Gives([.. goal.RewardItem.Select(static reward => ((ERewardType)reward.RewardType, reward.ItemIndex, reward.ItemCount))],
                Protocol.CS_ACHIEVE_REWARD_REQ, goal.Index);
        });
    }

    /// <summary>Some presents are for days in all, and others for days in a row.</summary>
    [Fact]
    public void EveryMorningPaysWhatItsBoardPromises()
    {
        Assert.All(Data.Boards.Values, board =>
        {
            CGameTable.SAttendance[] presents = [.. Data.BoardDays[board.Group_Index]];
            for (int day = 1; day <= board.Attendance_MaxDate; day++)
            {
                // The two counts run against each other, so that a present paid by the wrong one
                // shows. On a board of 7 days, day 2 goes with 6 days in a row. In the middle, on
                // day 4, they are equal.
                int inARow = board.Attendance_MaxDate + 1 - day;
                // Both counts are one short and the last visit was yesterday, so today's check
                // raises them to day and inARow without breaking the row.
                Hero.Character.Attendance[board.Attendance_Type] = new Board
                {
                    Type = board.Attendance_Type, Group = board.Group_Index, Days = day - 1, InARow = inARow - 1,
                    LastDay = Purchases.Today - 1,
                };
                Gives(
                    [.. presents
                        .Where(present => present.Attendance_Count == (present.Special_Tag == EAttendanceTag.CONTINUOUS ? inARow : day))
                        .Select(static present => (present.Reward_Type, (uint)present.Reward_Id, present.Reward_Count))],
                    Protocol.CS_PLAYER_ATTENDANCE_CHECK_REQ, (uint)board.Group_Index);
            }
        });
    }

    /// <summary>Asks for a reward twice. Only the first time anything comes.</summary>
    private void Gives((ERewardType Type, uint Item, int Count)[] promised, int request, params uint[] fields)
    {
        // Things are counted from nothing, while amounts are compared with the snapshot below.
        Hero.Character.Bag.Clear();
        Hero.Character.Runes = [];
        Hero.Character.Letters = [];
        long[] before = Held();
        for (int turn = 0; turn < 2; turn++)
        {
            _player.Send(request, msg => Array.ForEach(fields, msg.Add));
            // The snapshot isn't renewed for the second turn, so a reward paid twice would show up
            // as double. No answer is awaited: the check relies on the request having been handled
            // when Send returns.
            Assert.Equal(Sums(promised), Sums([
                .. s_amounts.Index().Select(amount => (amount.Item, 0u, (int)(Held()[amount.Index] - before[amount.Index]))),
                .. Hero.Character.Bag.Select(static thing => (ERewardType.ITEM, thing.Index, thing.Count)),
                .. Hero.Character.Runes.Select(static rune => (ERewardType.ITEM, rune.Key, rune.Value)),
            ]));
        }
    }

    /// <summary>
    /// Brings both sides into one form, so that order, zero amounts and split entries don't matter.
    /// Thing 5 promised once with 1 and once with 2 becomes "thing 5: 3", just like a bag that
    /// holds 3 in one place.
    /// </summary>
    private static IEnumerable<string> Sums((ERewardType Type, uint Item, int Count)[] rewards) => rewards
        .Where(static reward => reward.Count != 0)
        .GroupBy(static reward => reward.Type == ERewardType.ITEM ? $"thing {reward.Item}" : $"{reward.Type}")
        .Select(static same => $"{same.Key}: {same.Sum(static reward => reward.Count)}")
        .Order();

    /// <summary>
    /// The amounts stand in the order of s_amounts, and Gives pairs them by that index. Season
    /// points and experience aren't in the purse and are read from the character; season points go
    /// under NONE.
    /// </summary>
    private long[] Held() => [.. s_amounts.Select(type => type switch
    {
        ERewardType.NONE => Hero.Character.SeasonPoints,
        ERewardType.EXP => Hero.Character.Exp,
        _ => Hero.Purse[(EPropertType)type],
    })];
}
