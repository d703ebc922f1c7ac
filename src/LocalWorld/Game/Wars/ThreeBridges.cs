/*
 * Runs an evening war over towers, from bids to prizes, on top of the phases and rounds of League.
 * Begin opens the bids, Close picks the guilds, charges those that bid and passes Open on as the
 * next step. OnFight then resets the towers, Tick pays points for them and Fell changes their
 * owner. Bids wait in _bids until Close moves the winners' amounts to BridgeBid, from where
 * GiveBack can return them after a stop. Points and towers taken belong to a single fight, and the
 * later overrides turn them into scores, ranking and prizes.
 */
using static Tiv.CNetData;
using static Tiv.EWorldSiegeWarState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The Three-Bridge Argument, a war each evening. The eight highest bids win a place, and three guilds at a time fight for
/// towers. A tower belongs to the side that destroyed it last, and gives points as long as it stands.
/// </summary>
internal sealed partial class ThreeBridges(World world) : League<CWorldSiegeWarDataInfo, stWorldSiegeWarMember>(world, s_messages)
{
    /// <summary>
    /// Participation is the last rank with its own prize, which Reward also gives to all lower
    /// places. TowerBlows replaces the smaller number that a Target is built with.
    /// </summary>
    private const int Places = 8, TowerStandsAfter = 3, TowerBlows = 30, Participation = 5;
    private const int First = (int)EWorldSiegeWarTeam.BLUE_A;

    /// <summary>Number of no side. Everybody may attack what belongs to it.</summary>
    private const byte Nobody = First - 1;

    /// <summary>Victories after which players who haven't taken a tower are told what counts.</summary>
    private const int Duels = 3;

    private static readonly LeagueMessages<CWorldSiegeWarDataInfo, stWorldSiegeWarMember> s_messages = new()
    {
        Enter = (int)ENTER, Fight = (int)STARTED, Result = (int)RESULT,
        Rounds = Answers.SC_WORLD_SIEGE_WAR_ROUND_INFO_ACK, Members = Answers.SC_WORLD_SIEGE_WAR_ROUND_MEMBER_INFO_ACK,
        ResultMembers = Answers.SC_WORLD_SIEGE_WAR_ROUND_MEMBER_DATA_RESULT_NOTI, Won = Answers.SC_WORLD_SIEGE_WAR_WIN_INFO_NOTI,
        Countdown = static (now, start, state) => Answers.SC_WORLD_SIEGE_WAR_COUNT_DOWN_NOTI(now, start, (EWorldSiegeWarState)state),
        NoWar = ERR_WORLD_SIEGE_WAR_NOT_STARTED_LEAGUE, NoRound = ERR_WORLD_SIEGE_WAR_NOT_STARTED_ROUND,
        NoGuild = ERR_WORLD_SIEGE_WAR_GUILD_NOT_FOUND,
        Alone = ERR_WORLD_SIEGE_WAR_WALK_OVER, TooLate = ERR_WORLD_SIEGE_WAR_TIME_END,
    };

    /// <summary>The guilds' present bids. They are only paid when the bids close.</summary>
    private readonly Dictionary<uint, long> _bids = [];
    /// <summary>
    /// Towers destroyed in the present fight, by the id of the fighter who struck last.
    /// </summary>
    private readonly Dictionary<uint, int> _taken = [];
    /// <summary>
    /// Points earned in the present fight, by side number.
    /// </summary>
    private readonly Dictionary<int, int> _points = [];
    /// <summary>
    /// Prizes of the last ranking. They stay until the next one, so that players can still ask for
    /// them later.
    /// </summary>
    private readonly List<stWorldSiegeWarRewardData> _rewards = [];
    private Revivals? _revivals;
    private double _untilPoints;
    private int _rewardedOn;
    private bool _settled;

    /// <summary>Weekday of the present or next war; 1 for Sunday.</summary>
    private int _day;

    /// <summary>
    /// Reading this while State is 0 also stores the weekday of the next war in _day. In the other
    /// phases the stored day is used, so a war that runs past midnight keeps its row.
    /// </summary>
    private CGameTable.SWorldSiegeMain Plan => Field.Data.Wars.Bridges.GetWorldSiegeData(State == 0 ? _day = DayOf(When.Next) : _day);
    private IEnumerable<Target> Towers => Ground.Entities.OfType<Target>();

    public override Appointment When =>
        field ??= new Appointment(TimeSpan.FromHours(Field.Data.Wars.Bridges.GetWorldSiegeData(1).WorldSiegeAlarm_Hour),
            TimeSpan.FromDays(1));
    protected override uint Map => (uint)Plan.WorldSiege_MapIndex;
    protected override int Sides => LeagueRules.Three;
    protected override (int Enter, int Fight, int Result, int ComesBack) Times =>
        (Plan.WorldSiegeEnterTime, Plan.WorldSiegeRoundTime, Plan.RoundResultTime, Plan.RoundReEntranceTime);
    protected override double ComesBackAfter => 10;
    protected override int MostFalls => PeopleEach * Sides * 2;
    public override string Word => "bridges";

    protected override int StartPortal(int team) => LeagueRules.StartPortal((EWorldSiegeWarTeam)team, Plan);

    /// <summary>
    /// MinBy gives null if no enemy tower stands, so a rival may be left without an aim.
    /// </summary>
    protected override Fighter? Aim(Rival of) => Towers.Where(tower => tower.IsAlive && tower.IsEnemyOf(of)).MinBy(of.DistanceTo);

    public override void Tick(double seconds)
    {
        // Waits for the game data and then runs a single time. Repeating it would hand back bids
        // that were paid for the war now being prepared.
        if (!_settled && World.Data != null)
        {
            _settled = true;
            GiveBack();
        }
        base.Tick(seconds);
        // The countdown only runs during a fight with a match. It restarts from the full term, so
        // a tick that overshoots doesn't shorten the next term.
        if (IsFighting && Match != null && (_untilPoints -= seconds) <= 0)
        {
            _untilPoints = Plan.Earn_TimeTerm;
            // A destroyed tower already has its new owner but earns nothing until it stands again.
            foreach (Target tower in Towers.Where(static tower => tower.IsAlive && tower.Team != Nobody))
            {
                // The switch binds tighter than the plus: a side with 30 points and a large tower
                // worth 5 gets 35.
                _points[tower.Team] = _points.GetValueOrDefault(tower.Team) + tower.Part switch
                {
                    ETDestroySubType.E_WORLDSIEGEWAR_LARGE_TOWER => Plan.Earn_TypeC_Value,
                    ETDestroySubType.E_WORLDSIEGEWAR_MEDIUM_TOWER => Plan.Earn_TypeB_Value,
                    _ => Plan.Earn_TypeA_Value,
                };
            }
            Tell(Fighters, Answers.SC_WORLD_SIEGE_WAR_SITUATION_DATA_EX_NOTI(Situation()));
        }
    }

    /// <summary>
    /// DayOfWeek counts from 0 for Sunday, so Sunday becomes 1 and Saturday 7.
    /// </summary>
    private static int DayOf(long time) => (int)GameTimer.ServerTimeToDateTime(time).DayOfWeek + 1;

    public override void Begin()
    {
        _day = DayOf(ServerClock.Now);
        Forget();
        _bids.Clear();
        Enter((int)BID, Plan.WorldSiegeBidTime, Close);
    }

    /// <summary>
    /// Closes the bids. The highest ones win a place, and are paid if the guild's fund is still large enough. Guilds that are led
    /// by a neighbour but have players bid automatically. Each guild of players gets a place, because players can't see the other
    /// bids.
    /// </summary>
    private void Close()
    {
        (Entrant Guild, long Bid)[] players = [.. Book.All.Where(guild => _bids.TryGetValue(guild.Uid, out long bid) && bid <= guild.Fund)
            .Select(guild => (Entrant.Of(guild, Book.Written(guild)?.World ?? 1), _bids[guild.Uid]))];
        // Automatic bids only fill places that players' bids leave: after three of those, five are
        // taken. With a minimum of 1000 and 10 rows of levels, a guild that has players bids 1010
        // and another of level 3 bids 1003. Thus guilds with players come first as long as no
        // level exceeds the number of rows.
        IEnumerable<(Entrant Guild, long Bid)> others = BidThemselves
            .Select(guild => (Guild: guild, Bid: (long)Plan.BidMinCount + (IsPlayed(guild.Uid) ? Book.Tables.Levels.Count : guild.Level)))
            .OrderByDescending(static bid => bid.Bid)
            .Take(Places - players.Length);
        // Sorting comes before DistinctBy, which keeps the first entry, so a guild that is in both
        // lists enters with its higher bid. The second Take matters when more than eight guilds of
        // players have bid.
        Guilds.AddRange(players
            .Concat(others)
            .OrderByDescending(static bid => bid.Bid)
            .DistinctBy(static bid => bid.Guild.Uid)
            .Take(Places)
            .Select(static bid => bid.Guild));
        // Guilds without an entry in _bids take part for free, and those that win no place keep
        // their gold. BridgeBid remembers the payment for GiveBack, and for BidOf once _bids is
        // empty.
        foreach (Guild guild in Book.All.Where(guild => _bids.ContainsKey(guild.Uid) && Guilds.Exists(entrant => entrant.Uid == guild.Uid)))
        {
            guild.BridgeBid = _bids[guild.Uid];
            guild.Fund -= guild.BridgeBid;
        }
        _bids.Clear();
        Field.Listeners.ForEach(TellGuilds); // players may have closed the window after bidding
        Enter((int)READY, Plan.WorldSiegeReadyTime, Open);
    }

    /// <summary>Returns bids for a war that never began, because the world was stopped.</summary>
    private void GiveBack() => Book.All.ForEach(static guild => (guild.Fund, guild.BridgeBid) = (guild.Fund + guild.BridgeBid, 0));

    protected override CWorldSiegeWarDataInfo MakeMatch(int number, Entrant[] guilds)
    {
        var match = new CWorldSiegeWarDataInfo { m_nWarIndex = number, m_nMapIndex = (int)Map, m_tEventDate = ServerClock.Now };
        for (int side = 0; side < Sides; side++)
        {
            Fill(match.m_listWarGuildTeamInfo[side], First + side, guilds.ElementAtOrDefault(side));
            // Stays at -1 until Score finds that the final is decided.
            match.m_listWarGuildTeamInfo[side].m_nFinalScore = -1;
        }
        return match;
    }

    protected override void OnFight()
    {
        // The war has really begun, so the bids are spent and GiveBack must find nothing to
        // return. This comes before the check for a match because it also holds when no player
        // takes part.
        Book.All.ForEach(static guild => guild.BridgeBid = 0);
        if (Match == null)
        {
            return; // no player is there to see it
        }
        _taken.Clear();
        _points.Clear();
        _untilPoints = Plan.Earn_TimeTerm;
        _revivals = new Revivals((Plan.WorldSiegeChaReviveTime, 0, Plan.WorldSiegeChaReviveTime),
            EPropertType.GOLD, Plan.WorldSiegeChaReviveGold, most: 0);
        // Restore removes each tower from the zone and adds it again, so the loop needs a copy of
        // the list. Strengthen has to come first, because Restore fills health up to MaxHealth.
        foreach (Target tower in Towers.ToArray())
        {
            tower.Strengthen(TowerBlows * Blows.Plain(Level));
            tower.Restore(Nobody);
        }
        Tell(Fighters, Answers.SC_WORLD_SIEGE_WAR_SITUATION_DATA_EX_NOTI(Situation()));
    }

    /// <summary>
    /// Null means that this war has no say, because the hero has no side or is on another map.
    /// Otherwise the start of the side is given even together with a refusal.
    /// </summary>
    public override (Protocol.ErrorCode Result, Vector3 Place)? Rise(Hero hero, bool atOnce)
    {
        if (hero.Team == 0 || hero.Zone.Map.Id != Map)
        {
            return null;
        }
        // reviving costs nothing when no fight is left
        Protocol.ErrorCode result = IsFighting && _revivals != null ? _revivals.Rise(hero, atOnce) : ERR_SUCCESS;
        return (result, Start(hero.Team));
    }

    public override void Fell(Fighter by, Fighter target)
    {
        if (!IsFighting || target.Zone != Ground)
        {
            return;
        }
        // Counted before the check for Duels below, which therefore includes this kill. Towers
        // don't count as kills there.
        Scores.Fell(by, target);
        if (target is Hero hero)
        {
            _revivals?.Fell(hero);
        }
        else if (target is Target tower)
        {
            // The owner changes at once, so the news below and the tower counts already show the
            // new side while the tower is down.
            tower.Team = by.Team;
            _taken[by.Id] = _taken.GetValueOrDefault(by.Id) + 1;
            // Puts the tower back with full health after the delay. Its team is read when the
            // delay ends, not now.
            Ground.After(TowerStandsAfter, () => tower.Restore(tower.Team));
            CNetMsg news = Answers.SC_WORLD_SIEGE_WAR_SITUATION_DATA_NOTI(tower.Placement.Index,
                (EWorldSiegeWarTeam)tower.Team, Situation());
            Tell(Fighters, news);
        }
        // Comparing with == keeps the hint from returning at the fourth kill and later ones. A
        // fighter with three kills and one tower doesn't cause it.
        if (by is Hero && target is not Target && Scores.Of(by).Kills == Duels && _taken.GetValueOrDefault(by.Id) == 0)
        {
            Call(by.Team, "towers");
        }
    }

    /// <summary>Tells players who arrive at the bridges which guild is on which side.</summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_ENTER_SCENE && which == Map && Match != null)
        {
            hero.Send(Answers.SC_WORLD_SIEGE_WAR_GUILD_ID_NOTI([.. Match.Teams.Select(static team => team.m_nGuildID)]));
            Tell(Fighters, Answers.SC_WORLD_SIEGE_WAR_SITUATION_DATA_EX_NOTI(Situation()));
        }
    }

    /// <summary>
    /// Points decide first, then towers held, then the lower guild number, which is why that is
    /// negated. So 40 points with one tower beat 35 with two, and at equal figures guild 7 beats
    /// guild 12.
    /// </summary>
    protected override LeagueTeam Better(LeagueTeam one, LeagueTeam other)
    {
        (int, int, int) Worth(LeagueTeam team) =>
            (((CWorldSiegeWarTeamInfo)team).m_nOccupyPoint, ((CWorldSiegeWarTeamInfo)team).m_nOccupyCount, -team.m_nGuildID);
        return Worth(one).CompareTo(Worth(other)) >= 0 ? one : other;
    }

    protected override void Add(stWorldSiegeWarMember member, uint fighter) => member.m_nOccupyCount = _taken.GetValueOrDefault(fighter);

    protected override void Counted(LeagueTeam team) =>
        Score(team, Towers.Count(tower => tower.Team == team.m_nTeamID), _points.GetValueOrDefault(team.m_nTeamID));

    /// <summary>
    /// Makes up a score instead of counting one: one or two towers, because the upper limit of Next
    /// is excluded, and 0 to 89 points. As many members are credited with one tower each, so that
    /// their figures fit the side's.
    /// </summary>
    protected override void Imagine(LeagueTeam team)
    {
        int towers = Field.Luck.Next(1, 3); // at least one, because nobody gets points without towers
        Score(team, towers, Field.Luck.Next(90));
        foreach (stWorldSiegeWarMember taker in ((CWorldSiegeWarTeamInfo)team).m_listMember.Take(towers))
        {
            taker.m_nOccupyCount = 1;
        }
    }

    private void Score(LeagueTeam team, int towers, int points)
    {
        var side = (CWorldSiegeWarTeamInfo)team;
        (side.m_nOccupyCount, side.m_nOccupyPoint) = (towers, points);
        // Only a last round with exactly one match, already decided, is the final. The side's
        // points are stored above first, because the sum reads them again from the match. A guild
        // with 40 points in one round and 25 in the final gets 65; rounds without it add 0.
        if (Rounds[^1].Matches is [{ IsDecided: true }])
        {
            int PointsIn(LeagueRound<CWorldSiegeWarDataInfo> round) =>
                round.Matches.Sum(match => (match.TeamOf((uint)team.m_nGuildID) as CWorldSiegeWarTeamInfo)?.m_nOccupyPoint ?? 0);
            side.m_nFinalScore = Rounds.Sum(PointsIn);
        }
    }

    protected override CNetMsg Result(CWorldSiegeWarDataInfo match, int how)
    {
        var result = new CWorldSiegeWarTeamDataUpdCLI
        {
            m_nWarIndex = match.m_nWarIndex,
            m_nWinGuildUID = match.m_nWinGuildUID,
            m_nPlayTime = match.m_nPlayTime,
        };
        // Copies the references only, so the message shares its team objects with the match.
        match.m_listWarGuildTeamInfo.CopyTo(result.m_listWarGuildTeamInfo, 0);
        match.Teams
            .Where(team => team.m_nGuildID != match.m_nWinGuildUID)
            .Select(static team => team.m_nGuildID)
            .ToArray()
            .CopyTo(result.m_nLoseGuildUID, 0);
        return Answers.SC_WORLD_SIEGE_WAR_ROUND_TEAM_DATA_RESULT_NOTI(how, result);
    }

    protected override void Reward(List<LeagueTeam> ranking)
    {
        _rewards.Clear();
        _rewardedOn = Today;
        for (int place = 1; place <= ranking.Count; place++)
        {
            LeagueTeam team = ranking[place - 1];
            // Places 1 to 5 keep their number, while 6, 7 and 8 all become rank 5.
            int rank = Math.Min(place, Participation);
            CGameTable.SWorldSiegeReward prize = Field.Data.Wars.BridgePrizes.Values.FirstOrDefault(prize => prize.Rank == rank);
            var row = new stWorldSiegeWarRewardData
            {
                m_nRank = rank,
                m_nGuildID = team.m_nGuildID,
                m_nWorldID = team.m_nWorldID,
                m_Mark = team.m_Mark,
                m_Name = team.m_Name,
            };
            row.m_nItemIndex[0] = (int)prize.itemIndex01;
            row.m_nItemIndex[1] = (int)prize.itemIndex02;
            row.m_nItemIndex[2] = (int)prize.itemIndex03;
            row.m_nValue[0] = prize.RewardValue01;
            row.m_nValue[1] = prize.RewardValue02;
            row.m_nValue[2] = prize.RewardValue03;
            _rewards.Add(row);
            for (int thing = 0; thing < row.m_nItemIndex.Length; thing++)
            {
                (uint item, int count) = ((uint)row.m_nItemIndex[thing], row.m_nValue[thing]);
                if (item != 0 && count > 0)
                {
                    Give(team.m_nGuildID, () => Letter.Present("post_bridges", EPostAttachType.PAT_ITEM, item, count));
                }
            }
        }
    }

    protected override void TellState(Hero hero)
    {
        hero.Send(Answers.SC_WORLD_SIEGE_WAR_STATE_NOTI(PhaseFor(hero), Since, Plan.OpenWeek, IsLastRound ? 1 : 0));
        TellStart(hero);
    }

    [Request(Protocol.CS_WORLD_SIEGE_WAR_STATE_REQ)]
    private void Ask(Hero hero) => TellState(hero);

    [Request(Protocol.CS_WORLD_SIEGE_WAR_ROUND_INFO_REQ)]
    private void TellAll(Hero hero)
    {
        TellGuilds(hero);
        TellRounds(hero);
    }

    private void TellGuilds(Hero hero)
    {
        hero.Send(Answers.SC_WORLD_SIEGE_WAR_WORLD_GUILD_INFO_NOTI(0, Guilds.ConvertAll(guild => guild.Fill(new stWorldSiegeWarGuild()))));
    }

    [Request(Protocol.CS_WORLD_SIEGE_WAR_REWARD_RESULT_INFO_REQ)]
    private void TellRewards(Hero hero)
    {
        hero.Send(Answers.SC_WORLD_SIEGE_WAR_REWARD_RESULT_INFO_ACK(0, 0, _rewardedOn, 1, _rewards));
    }

    [Request(Protocol.CS_WORLD_SIEGE_WAR_MY_BID_INFO_REQ)]
    private void TellBid(Hero hero) =>
        hero.Send(Answers.SC_WORLD_SIEGE_WAR_MY_BID_INFO_ACK((int)hero.Id,
            (int)(hero.Guild?.Uid ?? 0), BidOf(hero), hero.Guild?.Fund ?? 0));

    /// <summary>Places a bid. It replaces the guild's earlier one.</summary>
    [Request(Protocol.CS_WORLD_SIEGE_WAR_BID_REQ)]
    private void Bid(Hero hero, long bid)
    {
        // The first failed check decides the answer. Those after IsMaster use the guild without a
        // null check, so IsMaster has to refuse heroes without one. A new bid must exceed the
        // guild's earlier one: after 500, another 500 is refused and 501 passes. No gold is taken
        // here, which is why Close compares bid and fund again.
        Protocol.ErrorCode result = State != (int)BID ? ERR_WORLD_SIEGE_WAR_NOT_WAR_TIME
            : !IsMaster(hero) ? ERR_GUILD_INVALID_GRADE
            : !Book.IsPaid(hero.Guild!) ? ERR_GUILD_UNPAID_UPKEEPGOLD
            : bid < Plan.BidMinCount || bid <= _bids.GetValueOrDefault(hero.Guild!.Uid) ? ERR_NO_MIN_BID_GOLD
            : bid > hero.Guild.Fund ? ERR_NO_GOLD : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            _bids[hero.Guild!.Uid] = bid;
        }
        hero.Send(Answers.SC_WORLD_SIEGE_WAR_BID_ACK((int)hero.Id, result, BidOf(hero), hero.Guild?.Fund ?? 0));
    }

    /// <summary>
    /// During the bids this is the entry in _bids. After Close has emptied that, it is the amount
    /// paid, until the first fight sets it to 0.
    /// </summary>
    private long BidOf(Hero hero) => hero.Guild == null ? 0 : _bids.GetValueOrDefault(hero.Guild.Uid, hero.Guild.BridgeBid);

    /// <summary>Travels from the start of a side to one of its towers.</summary>
    [Request(Protocol.CS_WORLD_SIEGE_WAR_ZONE_WARP_COST_REQ)]
    private void Go(Hero hero, uint warpId)
    {
        CGameTable.SWarpData? warp = Field.Data.Warps.GetValueOrDefault(warpId);
        // An unknown warp is null and fails the comparison of maps, so PortalIndex is only read
        // from a real one. The portals on offer also depend on whether the third side has a guild.
        bool may = IsFighting && hero.IsAlive && hero.Team != 0 && hero.Zone == Ground && warp?.MapID == Map
            && LeagueRules.Portals((EWorldSiegeWarTeam)hero.Team, Match!.Teams[^1].m_nGuildID != 0, Plan).Contains((int)warp.PortalIndex);
        hero.Send(Answers.SC_WORLD_SIEGE_WAR_ZONE_WARP_COST_ACK(may ? ERR_SUCCESS : ERR_NO_WARP_ZONE, 0, 0, 0));
        if (may && Ground.Map.Portals.Find(door => door.Index == warp!.PortalIndex) is { } there)
        {
            UseRequests.Teleport(hero, Ground.Map.OnGround(there.Arrival));
        }
    }

    /// <summary>
    /// Needs a present match, because the sides are read from it. Towers are counted by owner, even
    /// those that are down, while points come from _points.
    /// </summary>
    private CWorldSiegeWarSituationDataCLI Situation()
    {
        var situation = new CWorldSiegeWarSituationDataCLI { m_nWarIndex = Match?.m_nWarIndex ?? 0 };
        for (int side = 0; side < Sides; side++)
        {
            LeagueTeam team = Match!.Teams[side];
            situation.m_teamDataCLI[side] = new stWorldSiegeWarTeamDataCLI
            {
                m_nTeamID = team.m_nTeamID, m_nGuildID = team.m_nGuildID, m_nWorldID = team.m_nWorldID,
                m_nOccupyCount = Towers.Count(tower => tower.Team == team.m_nTeamID),
                m_nOccupyPoint = _points.GetValueOrDefault(team.m_nTeamID),
            };
        }
        return situation;
    }
}
