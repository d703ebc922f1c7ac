/*
 * Runs the weekly race: registers guilds, adds points, ranks guilds and members and pays guild
 * coins. Points arrive through the Score methods and count only for a guild with Races set while
 * Runs is true. Once the race rests, Reward pays members who ask; when a new week begins, Tick
 * mails the others what they are owed, stores the places and then resets the points. That order
 * matters, because Prize and Racers work out places from the current points and Races. Both ways
 * of paying share Judge and Prize.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The weekly race of guilds. They collect points from Monday to Friday, and rewards at the weekend.</summary>
internal sealed partial class GuildRaceRequests(World world) : GuildSubject(world)
{
    /// <summary>
    /// PointsEach is what a deed gives, and also what an unregistered guild counts for each level.
    /// Friday is 4 because days count from Monday as 0.
    /// </summary>
    private const int LowestLevel = 10, PointsEach = 10, RankingEvery = 1800, Friday = 4;

    /// <summary>What gives points on which day, beginning with Tuesday. Shared missions give points every day.</summary>
    public enum Deed
    {
        /// <summary>
        /// The numbers are compared with Stretch: Floor is 1 for Tuesday and SentHome 4 for Friday.
        /// Nothing has 0, so on Monday only shared missions score.
        /// </summary>
        Floor = 1, Adventure, Uncle, SentHome,
    }

    /// <summary>Set by tests to start or end the race on any day; null means that the day decides.</summary>
    private bool? _runs;

    /// <summary>Day of the week; 0 is Monday.</summary>
    private static int Today => Purchases.Today % 7;

    /// <summary>The day of the race to which new points belong.</summary>
    private static int Stretch => Math.Min(Today, Friday);
    private bool Runs => _runs ?? Today <= Friday;

    public override string Word => "race";
    public override bool HappensOnce => true;

    /// <summary>
    /// Exactly the one word start begins the race; any other words, or none, end it. The value
    /// doesn't return to null here.
    /// </summary>
    public override void Happen(Hero hero, string[] words) => _runs = words is ["start"];

    /// <summary>Starts a new race each Monday. Rewards that weren't collected at the weekend come by mail.</summary>
    public override void Tick(double seconds)
    {
        if (World.Data == null)
        {
            return;
        }
        // its players can't register the guild, because it is led by a neighbour
        bool Registers(Guild guild) =>
            !guild.Races
                && guild.Level >= LowestLevel
                && Runs
                && Book.IsLedByNeighbour(guild)
                && Book.Heroes(guild).Any();
        // Comes before the check of the week, so a guild is registered on any day of the race, as
        // soon as Book.Heroes finds someone.
        Book.All.FindAll(Registers).ForEach(static guild => guild.Races = true);
        // One guild with another RaceWeek is enough to settle and reset all of them.
        if (Book.All.TrueForAll(static guild => guild.RaceWeek == GuildBook.Week))
        {
            return;
        }
        foreach (Guild guild in Book.All.Where(static guild => guild.Races))
        {
            guild.Members.FindAll(member => Judge(member) == ERR_SUCCESS)
                .ForEach(member => World.Get<PostRequests>().SendLeft(member.Uid,
                    [new CGameTable.SDungeonReward_DataItem { rewardType = ERewardType.GUILD_COIN, count = Prize(guild, member) }]));
        }
        (Guild Guild, long Points)[] racers = Racers;
        // The racers were taken before the reset below, as they depend on Races and RacePoints.
        foreach (Guild guild in Book.All)
        {
            // FindIndex gives -1 for a guild that isn't among the racers, so place 0 means none
            // and 1 is the first.
            int place = Array.FindIndex(racers, entry => entry.Guild == guild) + 1;
            guild.LastRacePlace = place;
            guild.LastRacePoints = place == 0 ? 0 : racers[place - 1].Points;
        }
        foreach (Guild guild in Book.All)
        {
            (guild.RaceWeek, guild.Races) = (GuildBook.Week, false);
            Book.ShareWork(guild);
            Array.Clear(guild.RacePoints);
            foreach (GuildMember member in guild.Members)
            {
                member.EarlierRacePoints += member.RacePoints;
                member.RacePoints = 0;
                member.RaceRewarded = false;
            }
        }
    }

    public override void Done(IReadOnlyList<Hero> heroes, EQuestMissionType deed, uint which, int count)
    {
        // The count isn't used: one call gives PointsEach, however many were beaten.
        if (deed == EQuestMissionType.QMT_KILL && which == Known.OldToll)
        {
            Score(heroes, Deed.SentHome);
        }
    }

    /// <summary>Counts what a player did, if it gives points today.</summary>
    public void Score(Hero hero, Deed deed) => Score([hero], deed);

    private void Score(IReadOnlyList<Hero> heroes, Deed deed)
    {
        // On Wednesday Stretch is 2, so only Adventure passes. On Saturday it is still 4, but then
        // Runs stops the points later, unless a test has started the race.
        if ((int)deed != Stretch)
        {
            return;
        }
        foreach (IGrouping<Guild, Hero> members in heroes.Where(static hero => hero.Guild != null).GroupBy(static hero => hero.Guild!))
        {
            // Three members in one deed give their guild 10 points, not 30, and 10 to each of the
            // three.
            Score(members.Key, [.. members.Select(hero => Me(hero, members.Key))]);
        }
    }

    /// <summary>Counts a finished mission for the guild and all members.</summary>
    public void Score(Guild guild) => Score(guild, guild.Members);

    private void Score(Guild guild, List<GuildMember> members)
    {
        if (guild.Races && Runs)
        {
            guild.RacePoints[Stretch] += PointsEach;
            members.ForEach(static member => member.RacePoints += PointsEach);
            Book.Tell(guild, Answers.SC_GUILD_RACE_POINT_ACK(PointsEach));
        }
    }

    public override IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild)
    {
        // Contribution is included because TellMembers sends it too. Runs and Stretch in the tuple
        // make the change of day visible even without new points.
        long points = guild.Members.Sum(static member => member.RacePoints + member.Contribution);
        yield return ((guild.Races, Runs, Stretch, guild.RacePoints.Sum(), points), hero =>
        {
            TellRace(hero);
            TellMembers(hero);
        });
    }

    /// <summary>Sends the race's new state at the beginning of a day.</summary>
    public override void Wake(Hero hero) => TellRace(hero);

    [Request(Protocol.CS_GUILD_RACE_INFO_REQ)]
    private void TellRace(Hero hero)
    {
        var race = new CNetData.CGuildRaceInfo
        {
            nTodayContent = Stretch,
            nState = Runs ? EGuildRaceStatusType.Progress : EGuildRaceStatusType.Settlement,
        };
        if (hero.Guild is { } guild)
        {
            race.bMyGuildRaceApply = guild.Races;
            race.bCanTakeReward = !Runs && guild.Races && !Me(hero, guild).RaceRewarded;
            race.nCurRanking = guild.Races ? Place(guild) : 0;
            race.nLastRanking = guild.LastRacePlace;
            guild.RacePoints.CopyTo(race.lMyGuildRaceDaily, 0);
        }
        hero.Send(Answers.SC_GUILD_RACE_INFO_ACK(0, race));
    }

    [Request(Protocol.CS_GUILD_RACE_APPLY_REQ)]
    private void Apply(Hero hero)
    {
        Protocol.ErrorCode result = !IsMaster(hero) ? ERR_NOT_GUILD_MASTER
            : hero.Guild!.Level < LowestLevel ? ERR_GUILD_RACE_APPLY_LEVEL
            : hero.Guild.Races || !Runs ? ERR_GUILD_RACE_APPLY_STATE : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            hero.Guild!.Races = true;
        }
        hero.Send(Answers.SC_GUILD_RACE_APPLY_ACK(result));
    }

    [Request(Protocol.CS_GUILD_RACE_GUILD_CUR_RANKING_REQ)]
    private void Ranking(Hero hero)
    {
        // The ranking is worked out now; the time is the next multiple of RankingEvery, so 4000
        // gives 4000 + 1800 - 400 = 5400.
        hero.Send(Answers.SC_GUILD_RACE_GUILD_CUR_RANKING_ACK(0,
            ServerClock.Now + RankingEvery - ServerClock.Now % RankingEvery, Ranked(Racers)));
    }

    [Request(Protocol.CS_GUILD_RACE_LAST_RANKING_REQ)]
    private void LastRanking(Hero hero)
    {
        // Ranked numbers the guilds anew by their order. If a guild from last week is gone from
        // Book.All, those behind it move up.
        hero.Send(Answers.SC_GUILD_RACE_LAST_RANKING_ACK(0,
            Ranked(Book.All
                .Where(static guild => guild.LastRacePlace > 0)
                .OrderBy(static guild => guild.LastRacePlace)
                .Select(static guild => (guild, guild.LastRacePoints)))));
    }

    [Request(Protocol.CS_GUILD_RACE_MEMBER_CUR_RANKING_REQ)]
    private static void TellMembers(Hero hero)
    {
        List<GuildMember> members = hero.Guild is { Races: true } guild ? guild.Members : [];
        hero.Send(Answers.SC_GUILD_RACE_MEMBER_CUR_RANKING_ACK(0, members.ConvertAll(member => new CNetData.CGuildRaceMemberRank
        {
            m_UID = member.Uid, m_Name = member.Name, m_lPoint = member.RacePoints,
            m_lContributePoint = member.Contribution, m_nClass = member.Class, m_nKind = (byte)member.Position,
        })));
    }

    /// <summary>Gives a member the reward, which depends on their place in the guild and on that of the guild. It can be collected once, after the race.</summary>
    [Request(Protocol.CS_GUILD_RACE_REWARD_REQ)]
    private void Reward(Hero hero)
    {
        // Null unless the guild has registered, so success means that both me and hero.Guild
        // exist.
        GuildMember? me = hero.Guild is { Races: true } guild ? Me(hero, guild) : null;
        Protocol.ErrorCode result = me == null || Runs ? ERR_GUILD_RACE_INVALID_STATE : Judge(me);
        if (result == ERR_SUCCESS)
        {
            hero.Purse.Add(EPropertType.GUILD_COIN, Prize(hero.Guild!, me!));
            // Also keeps Tick from mailing the reward when the new week begins.
            me!.RaceRewarded = true;
        }
        hero.Send(Answers.SC_GUILD_RACE_REWARD_ACK(result));
    }

    /// <summary>
    /// Callers must check that the guild raced and the race is over; this looks only at the member.
    /// </summary>
    private Protocol.ErrorCode Judge(GuildMember member) =>
        member.RaceRewarded ? ERR_GUILD_RACE_REWARD_TAKE
        : member.RacePoints == 0 ? ERR_GUILD_RACE_REWARD_MIN_POINT
        : member.Contribution < Rules.GuildRaceRewardMinPoint ? ERR_GUILD_RACE_REWARD_MIN_CONTRIBUTEPOINT : ERR_SUCCESS;

    private int Prize(Guild guild, GuildMember member)
    {
        // Equal members keep their order in guild.Members, since the sort is stable. IndexOf
        // counts from 0 here, while Place counts guilds from 1.
        int place = guild.Members
            .OrderByDescending(static other => other.RacePoints)
            .ThenByDescending(static other => other.Contribution)
            .ToList()
            .IndexOf(member);
        return Book.Tables.RaceRewards.GetCurGuildRaceMemberRewardData(place).Reward_RaceCoin + ForGuild(Place(guild));
    }

    /// <summary>
    /// Gives 0 if the guild isn't among the racers.
    /// </summary>
    private int Place(Guild guild) => Array.FindIndex(Racers, other => other.Guild == guild) + 1;

    /// <summary>The part of the reward that each member gets for the guild's place and tier.</summary>
    private int ForGuild(int place)
    {
        int forPlace = Book.Tables.RaceRewards.GetActiveGuildRaceRankRewardList()
            ?.Find(row => row.Rank_Min <= place && place <= row.Rank_Max).MemberData.Reward_RaceCoin ?? 0;
        // Without a matching tier the index is -1, for which ElementAtOrDefault gives 0. Both ends
        // of a range belong to it.
        int tier = Book.Tables.RaceTiers.FindIndex(tier => tier.GuildRankMin <= place && place <= tier.GuildRankMax);
        int forTier = Book.Tables.RaceRewards.GetActiveGuildRaceTierRewardList()?.ElementAtOrDefault(tier) ?? 0;
        return forPlace + forTier;
    }

    /// <summary>
    /// Worked out anew at each use. Besides registered guilds it takes written guilds without
    /// heroes, with points from their level: level 12 counts as 120. Equal guilds keep the order of
    /// Book.All.
    /// </summary>
    private (Guild Guild, long Points)[] Racers =>
    [
        .. Book.All.Where(guild => guild.Races || (Book.Written(guild) != null && !Book.Heroes(guild).Any()))
            .Select(static guild => (guild, guild.Races ? guild.RacePoints.Sum() : guild.Level * PointsEach))
            .OrderByDescending(static entry => entry.Item2),
    ];

    /// <summary>
    /// Expects the racers in order, the best first, as places come from the position alone.
    /// </summary>
    private static List<CNetData.CGuildRaceRankInfo> Ranked(IEnumerable<(Guild Guild, long Points)> racers) =>
        [.. racers.Select(static (racer, at) => new CNetData.CGuildRaceRankInfo
        {
            m_nGuildUID = racer.Guild.Uid,
            m_nRanking = at + 1,
            m_Name = racer.Guild.Name,
            m_lPoint = racer.Points,
            m_shMark = racer.Guild.Mark,
        })];
}
