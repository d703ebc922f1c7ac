/*
 * Gives guilds a weekly set of shared missions, lets the master choose, cancel and open them, and
 * pays members who ask. Tasks is where a new week begins: its first call mails rewards that
 * weren't collected, replaces the missions and clears what members have collected. Deeds go
 * through Done to Complete or TellChange, and Complete also scores in the guild race. The state
 * lives in Guild and GuildMember. A slot counts from 0 in guild.Tasks, but its row in
 * Book.Tables.Slots is slot + 1.
 */
using static Tiv.EGuildShareMissionState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Missions that all members of a guild fulfil together, and the ranking of guilds.</summary>
internal sealed partial class GuildMissionRequests(World world) : GuildSubject(world)
{
    private const int EachMessage = 65, RankingLasts = 600;

    public override void Greet(Hero hero)
    {
        const int SharedMissions = 4;
        if (hero.Guild is { } guild && !IsNew(hero))
        {
            // Where passes the index as the second argument, so slot is the place in guild.Tasks
            // that TaskRewards also records.
            bool IsWaiting(GuildTask task, int slot) => task.State == GUMS_COMPLETE && !Me(hero, guild).TaskRewards.Contains(slot);
            Remind(hero, SharedMissions, Tasks(guild).Where(IsWaiting).Count());
        }
    }

    /// <summary>Sends the missions again on a new day, because there are new ones on Mondays.</summary>
    public override void Wake(Hero hero)
    {
        Greet(hero);
        List(hero);
    }

    [Request(Protocol.CS_GUILD_SHAREMISSION_LIST_REQ)]
    private void List(Hero hero)
    {
        GuildTask[] tasks = hero.Guild is { } guild ? Tasks(guild) : [];
        List<CNetData.CGuildShareMission> guildShareMissions = [];
        for (int slot = 0; slot < tasks.Length; slot++)
        {
            GuildTask task = tasks[slot];
            // A finished task stays GUMS_COMPLETE for the guild; GUMS_DONE is worked out here for
            // the member who has collected. So two members can get different states for the same
            // slot.
            bool rewarded = task.State == GUMS_COMPLETE && Me(hero, hero.Guild!).TaskRewards.Contains(slot);
            guildShareMissions.Add(new CNetData.CGuildShareMission
            {
                m_nSlot = slot, m_nShareMissionIdx = (int)task.Mission, m_nIngCnt = task.Count,
                m_nState = (int)(rewarded ? GUMS_DONE : task.State), m_nSlotOpen = IsOpen(task, slot) ? 1 : 0,
            });
        }
        hero.Send(Answers.SC_GUILD_SHAREMISSION_LIST_ACK(0, guildShareMissions));
    }

    /// <summary>The guild's chosen missions. Their progress is sent by <see cref="TellChange"/>.</summary>
    public override IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild)
    {
        // The count is left out, so mere progress doesn't send the whole list again. This reads
        // guild.Tasks and not Tasks(guild), so looking for changes doesn't start a new week.
        yield return (string.Join(' ', guild.Tasks.Select(static task => (task.Mission, task.State, task.Open))), List);
    }

    [Request(Protocol.CS_GUILD_SHAREMISSION_ADD_REQ)]
    private void Add(Hero hero, uint unused, uint unused2, int slot, uint mission)
    {
        GuildTask? task = Task(hero, slot);
        // The order matters: a null task, from a missing guild or a slot out of range, ends in
        // ERR_WRONG_PARAMETER before hero.Guild and row are used. Mission 0 marks a free slot. The
        // mission must belong to the slot's group, so for slot 2 it is compared with Slots[3].
        Protocol.ErrorCode result = !IsMaster(hero) ? ERR_NO_PERMISSION
            : task is not { Mission: 0 }
                || !IsOpen(task, slot)
                || !Book.Tables.Missions.TryGetValue(mission, out CGameTable.SGuildShareMission row)
                || row.SlotGroup != Book.Tables.Slots[slot + 1].GroupId ? ERR_WRONG_PARAMETER
            : Array.Exists(hero.Guild!.Tasks, other => other.Mission == mission) ? ERR_GUILD_SHAREDMISSION_ALAEDY_HAVE_INDEX
            : hero.Guild.Level < row.OpenLevel ? ERR_NO_GUILD_LEVEL : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            task!.Mission = mission;
            task.Count = 0;
            task.State = GUMS_ING;
        }
        hero.Send(Answers.SC_GUILD_SHAREMISSION_ADD_ACK(0, result, slot, (int)mission));
    }

    [Request(Protocol.CS_GUILD_SHAREMISSION_CANCEL_REQ)]
    private void Cancel(Hero hero, uint unused, uint unused2, int slot)
    {
        GuildTask? task = Task(hero, slot);
        // Only a running mission can be cancelled. A complete one stays, because Reward and
        // HandOut still need its Mission to find the reward.
        Protocol.ErrorCode result =
            !IsMaster(hero) ? ERR_NO_PERMISSION
            : task is not { State: GUMS_ING } ? ERR_NOT_ING_MISSION
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            // Mission 0 lets Add use the slot again. Open isn't touched, so a slot that was paid
            // for stays open.
            task!.Mission = 0;
            task.Count = 0;
            task.State = GUMS_NONE;
        }
        hero.Send(Answers.SC_GUILD_SHAREMISSION_CANCEL_ACK(0, result, slot));
    }

    [Request(Protocol.CS_GUILD_SHAREMISSION_SLOT_OPEN_REQ)]
    private void Open(Hero hero, uint unused, uint unused2, int slot)
    {
        Protocol.ErrorCode result =
            !IsMaster(hero) ? ERR_NO_PERMISSION
            : Task(hero, slot) is { } task && !IsOpen(task, slot) ? Open(hero, task, slot)
            : ERR_WRONG_PARAMETER;
        hero.Send(Answers.SC_GUILD_SHAREMISSION_SLOT_OPEN_ACK(0, result, slot));
    }

    /// <summary>Gives a member the reward of a finished mission. Each member collects their own.</summary>
    [Request(Protocol.CS_GUILD_SHAREMISSION_REWARD_REQ)]
    private void Reward(Hero hero, uint unused, uint unused2, int slot)
    {
        GuildTask? task = Task(hero, slot);
        Protocol.ErrorCode result = task is not { State: GUMS_COMPLETE } ? ERR_GUILD_SHARED_MISSION_NOT_COMPL
            : IsNew(hero) ? ERR_GUILD_SHARED_MISSION_REWARD_FAILED_JOIN24HOUR
            : Me(hero, hero.Guild!).TaskRewards.Contains(slot) ? ERR_GUILD_SHARED_MISSION_ALAEDY_REWARD : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            List<CGameTable.SGuildShareRewardItem> rewards = Book.Tables.Missions[task!.Mission].RewardItem;
            List<Goods> things = [.. rewards
                .Where(static reward => reward.ItemIndex != 0)
                .Select(static reward => new Goods(reward.ItemIndex, reward.ItemCount))];
            // Items go first because the bag can refuse them. Then neither currency is paid nor
            // the slot recorded, and the member can ask again. A reward without items skips the
            // bag.
            result = things.Count > 0 ? hero.Bag.Give(things) : ERR_SUCCESS;
            if (result == ERR_SUCCESS)
            {
                rewards.Where(static reward => reward.ItemIndex == 0)
                    .ToList()
                    .ForEach(reward => hero.Purse.Add((EPropertType)reward.ItemRewardType, reward.ItemCount));
                // Makes a second request fail, and keeps HandOut from mailing the reward.
                Me(hero, hero.Guild!).TaskRewards.Add(slot);
            }
        }
        hero.Send(Answers.SC_GUILD_SHAREMISSION_REWARD_ACK(0, result, slot));
    }

    /// <summary>Counts what players have done, once for each guild, even if several members did it together.</summary>
    public override void Done(IReadOnlyList<Hero> heroes, EQuestMissionType deed, uint which, int count)
    {
        // OfType drops heroes without a guild. If two heroes of one guild and one of another do a
        // deed with count 1, each guild gets 1.
        foreach (Guild guild in heroes.Select(static hero => hero.Guild).OfType<Guild>().Distinct())
        {
            Done(guild, deed, which, count);
        }
    }

    private void Done(Guild guild, EQuestMissionType deed, uint which, int count)
    {
        // Goes through Tasks, so the first deed of a week counts for the new missions and not for
        // last week's.
        GuildTask[] tasks = Tasks(guild);
        for (int slot = 0; slot < tasks.Length; slot++)
        {
            GuildTask task = tasks[slot];
            // The state is tested first, since a free slot has Mission 0 and may have no row. One
            // deed can advance several slots.
            if (task.State == GUMS_ING && Book.Tables.Missions[task.Mission] is var row && row.MissionType == deed && row.TargetId == which)
            {
                task.Count += count;
                // More than needed is cut off by Complete: at 9 of 10, a count of 3 gives 12,
                // which is stored as 10.
                if (task.Count >= row.Contents_Count)
                {
                    Complete(guild, slot);
                }
                else
                {
                    TellChange(guild, slot);
                }
            }
        }
    }

    private void Complete(Guild guild, int slot)
    {
        GuildTask task = guild.Tasks[slot];
        task.State = GUMS_COMPLETE;
        task.Count = Book.Tables.Missions[task.Mission].Contents_Count;
        TellChange(guild, slot);
        World.Get<GuildRaceRequests>().Score(guild);
    }

    /// <summary>Tells members that a mission has made progress. Clients that show the missions then ask for the numbers.</summary>
    private void TellChange(Guild guild, int slot) =>
        Book.Tell(guild, Answers.SC_GUILD_SHAREMISSION_CHANGE_ACK(0, slot, (int)guild.Tasks[slot].Mission, (int)guild.Tasks[slot].State));

    /// <summary>Completes all running missions, for tests.</summary>
    public void CompleteAll(Guild guild)
    {
        for (int slot = 0; slot < guild.Tasks.Length; slot++)
        {
            if (guild.Tasks[slot].State == GUMS_ING)
            {
                Complete(guild, slot);
            }
        }
    }

    [Request(Protocol.CS_GUILD_RANK_LIST_REQ)]
    private void Ranking(Hero hero)
    {
        // The next multiple of RankingLasts: at 1250 it is 1250 + 600 - 50 = 1800, and at exactly
        // 1200 it is 1800 too.
        long next = ServerClock.Now + RankingLasts - ServerClock.Now % RankingLasts;
        Guild[][] parts = [.. Book.Ranking.Chunk(EachMessage)];
        for (int part = 0; part < parts.Length; part++)
        {
            int isLast = part == parts.Length - 1 ? 1 : 0;
            hero.Send(Answers.SC_GUILD_RANK_LIST_ACK(next, isLast, [.. parts[part].Select(guild => GuildRecords.Ranked(Book, guild))]));
        }
    }

    /// <summary>
    /// The guild's missions. Each week there are new ones, in the places that the guild has opened. A guild that is led by a
    /// neighbour chooses them at once.
    /// </summary>
    private GuildTask[] Tasks(Guild guild)
    {
        if (guild.TaskWeek != GuildBook.Week)
        {
            // HandOut must run before the next two steps, because it reads the old missions and
            // the slots that members have collected.
            guild.TaskWeek = GuildBook.Week;
            HandOut(guild);
            guild.Tasks = [.. guild.Tasks.Select(static task => new GuildTask { Open = task.Open })];
            guild.Members.ForEach(static member => member.TaskRewards.Clear());
            for (int slot = 0; Book.IsLedByNeighbour(guild) && slot < guild.Tasks.Length; slot++)
            {
                // Missions of earlier slots are excluded, as they are already set in guild.Tasks
                // when the next slot is filled.
                CGameTable.SGuildShareMission[] choice = [.. Book.Tables.Missions.Values
                    .Where(row => row.SlotGroup == Book.Tables.Slots[slot + 1].GroupId && row.OpenLevel <= guild.Level
                        && !Array.Exists(guild.Tasks, task => task.Mission == row.MissionId))];
                if (choice.Length > 0 && IsOpen(guild.Tasks[slot], slot))
                {
                    // The week number goes through the choices in turn: week 7 with 3 choices
                    // takes index 1, week 8 index 2.
                    guild.Tasks[slot].Mission = choice[GuildBook.Week % choice.Length].MissionId;
                    guild.Tasks[slot].State = GUMS_ING;
                }
            }
        }
        return guild.Tasks;
    }

    /// <summary>Sends the rewards that members haven't collected before the end of the week.</summary>
    private void HandOut(Guild guild)
    {
        for (int slot = 0; slot < guild.Tasks.Length; slot++)
        {
            // The mission must be complete, not collected by this member, and the member must have
            // joined more than a day ago.
            List<GuildMember> owed = guild.Members.FindAll(member =>
                guild.Tasks[slot].State == GUMS_COMPLETE
                    && !member.TaskRewards.Contains(slot)
                    && member.Joined + GuildBook.Day < ServerClock.Now);
            foreach (GuildMember member in owed)
            {
                World.Get<PostRequests>().SendLeft(member.Uid, Book.Tables.Missions[guild.Tasks[slot].Mission].RewardItem
                    .Select(static reward => new CGameTable.SDungeonReward_DataItem
                    {
                        rewardType = reward.ItemIndex != 0 ? ERewardType.ITEM : (ERewardType)reward.ItemRewardType,
                        itemId = reward.ItemIndex,
                        count = reward.ItemCount,
                    }));
            }
        }
    }

    /// <summary>
    /// Null without a guild and for a slot below 0 or beyond the end, so handlers can pass on the
    /// number that the client sent.
    /// </summary>
    private GuildTask? Task(Hero hero, int slot) => hero.Guild is { } guild ? Tasks(guild).ElementAtOrDefault(slot) : null;
    private bool IsOpen(GuildTask task, int slot) => task.Open || Book.Tables.Slots[slot + 1].DefaultSlotOpen;

    private Protocol.ErrorCode Open(Hero hero, GuildTask task, int slot)
    {
        CGameTable.SGuildShareHead row = Book.Tables.Slots[slot + 1];
        Protocol.ErrorCode result = hero.Pay((EPropertType)row.RewardType, row.RewardCount);
        // Callers must make sure that the slot is closed, because a failed payment sets Open to
        // false.
        task.Open = result == ERR_SUCCESS;
        return result;
    }
}
