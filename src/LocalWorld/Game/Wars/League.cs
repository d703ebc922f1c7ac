using static Tiv.CNetData;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// A war in rounds between guilds of all worlds. Guilds with players fight on the battlefield, completed by fighters who are
/// controlled by the world. The results of all other matches are drawn.
/// </summary>
internal abstract class League<TMatch, TMember>(World world, LeagueMessages<TMatch, TMember> ids) : GuildSubject(world), IEvent
    where TMatch : LeagueMatch, IWireRecord, new() where TMember : LeagueMember, new()
{
    protected const int PeopleEach = Entrant.People;
    private const int Worlds = 4, FromEachWorld = 2;
    protected const int TimeOver = 1, ShutDown = 2;
    private const int Waits = 1, DamageOfAFall = 1200;

    /// <summary>Seconds before a round at which all fighters are brought to their places.</summary>
    private const double GathersBefore = 3;

    private readonly WarClock _clock = new();
    private readonly List<Rival> _people = [];

    /// <summary>Number of fighters on each side. Those who are controlled by the world complete the players.</summary>
    private int _each = PeopleEach;
    private readonly HashSet<uint> _players = [];
    private double _began;
    private uint _favourite;

    protected Field Field => World.Get<Field>();
    protected Scoreboard Scores { get; } = new();
    protected List<Entrant> Guilds { get; } = [];
    protected List<LeagueRound<TMatch>> Rounds { get; } = [];

    /// <summary>The client's number of the present phase; 0 if there is no war.</summary>
    protected int State { get; private set; }

    /// <summary>The match on the battlefield; null if no guild with players is left.</summary>
    protected TMatch? Match { get; private set; }
    protected Zone Ground => Field.Zone(Map)!;
    protected IEnumerable<Hero> Fighters => Field.Heroes.Where(hero => hero.Zone == Ground && hero.Team != 0);
    protected bool IsFighting => State == ids.Fight;
    protected bool IsLastRound => Rounds.Count > 0 && Rounds[^1].Matches.Count == 1;

    /// <summary>Server time at which the present phase began.</summary>
    protected long Since => ServerClock.Now - (long)Math.Round(Field.Time - _began);
    protected double Elapsed => Field.Time - _began;

    /// <summary>The date as a number, such as 20261231.</summary>
    protected static int Today =>
        GameTimer.ServerTimeToDateTime(ServerClock.Now) is var day ? day.Year * 10_000 + day.Month * 100 + day.Day : 0;

    public abstract Appointment When { get; }
    public bool IsOn => State != 0;
    protected abstract uint Map { get; }
    protected abstract int Sides { get; }

    /// <summary>Seconds of the phases of each round, and for how long players may enter after its start.</summary>
    protected abstract (int Enter, int Fight, int Result, int ComesBack) Times { get; }

    protected abstract int StartPortal(int team);

    /// <summary>The next target of a fighter who is controlled by the world.</summary>
    protected abstract Fighter? Aim(Rival of);

    protected abstract TMatch MakeMatch(int number, Entrant[] guilds);
    protected abstract LeagueTeam Better(LeagueTeam one, LeagueTeam other);
    protected abstract CNetMsg Result(TMatch match, int how);
    protected abstract void TellState(Hero hero);

    /// <summary>Rewards the guilds after the war. The ranking begins with the best.</summary>
    protected abstract void Reward(List<LeagueTeam> ranking);

    /// <summary>Highest number of falls in a match whose result is drawn.</summary>
    protected abstract int MostFalls { get; }

    /// <summary>For numbers that only one of the two wars has.</summary>
    protected virtual void Add(TMember member, uint fighter) { }
    protected virtual void Imagine(LeagueTeam team) { }
    protected virtual void Counted(LeagueTeam team) { }
    protected virtual void OnFight() { }
    protected virtual Protocol.ErrorCode MayFight(Hero hero) => Protocol.ErrorCode.ERR_SUCCESS;

    public override bool HappensOnce => true;

    public override void Tick(double seconds) => _clock.Tick(seconds);

    public override void Greet(Hero hero)
    {
        if (Match == null && hero.Guild is { } guild && (State == ids.Enter || (IsFighting && Elapsed < Times.ComesBack)))
        {
            // none of its members was in the world when the round began
            Match = Rounds[^1].Matches.Find(match => !match.IsDecided && match.TeamOf(guild.Uid) != null);
            PutUp(IsFighting);
            if (IsFighting && Match != null)
            {
                OnFight();
            }
        }
        TellState(hero);
    }

    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map)
    {
        if (map.Index != Map || hero?.Zone?.Map.Id == Map)
        {
            return Protocol.ErrorCode.ERR_SUCCESS;
        }
        return State == 0 || hero == null ? ids.NoWar
            : State != ids.Enter && State != ids.Fight ? ids.NoRound
            : hero.Guild == null || Rounds[^1].Matches.Find(match => match.TeamOf(hero.Guild.Uid) != null) is not { } match ? ids.NoGuild
            : match != Match ? match.IsWaiting ? ids.NoRound : ids.Alone
            : IsFighting && Elapsed >= Times.ComesBack ? ids.TooLate
            : MayFight(hero);
    }

    public override void Receive(Hero hero, Zone zone)
    {
        if (State != 0 && zone.Map.Id == Map && hero.Guild is { } guild && Match?.TeamOf(guild.Uid) is { } team)
        {
            (hero.Team, hero.Number, hero.Position) = ((byte)team.m_nTeamID, WarMaps.NumberOf(hero), Start(team.m_nTeamID));
            Scores.Of(hero);
            _players.Add(hero.Id);
            MakeRoom(hero);
        }
    }

    /// <summary>Removes a fighter of the world if a player has come for them, so that a side doesn't grow.</summary>
    private void MakeRoom(Hero hero)
    {
        int players = Fighters.Count(other => other.Team == hero.Team && other != hero) + 1;
        if (players + _people.Count(person => person.Team == hero.Team) > _each
            && _people.FindLast(person => person.Team == hero.Team) is { } last)
        {
            _people.Remove(last);
            last.Leave();
            if (!IsFighting)
            {
                Scores.Forget(last);
            }
        }
    }

    public override void Struck(Fighter by, Fighter target, int damage)
    {
        if (IsFighting && target.Zone == Ground)
        {
            Scores.Struck(by, target, damage);
        }
    }

    /// <summary>For tests: "start" begins the war, "next" ends the present phase, and "win" ends a fight with a victory of the first player's guild.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        if (words is ["start", ..] && !IsOn)
        {
            Begin();
        }
        else if (words is ["next", ..])
        {
            for (int state = State; state == State && _clock.IsRunning;)
            {
                _clock.Hurry();
            }
        }
        else if (words is ["win", ..] && IsFighting)
        {
            _favourite = hero.Guild?.Uid ?? 0;
            End(ShutDown);
        }
    }

    public abstract void Begin();

    protected void Forget()
    {
        Rounds.Clear();
        Guilds.Clear();
        _players.Clear();
        Match = null;
    }

    protected void Enter(int state, double seconds, Action next)
    {
        (State, _began) = (state, Field.Time);
        _clock.Run(seconds, next);
        foreach (Hero hero in Field.Listeners)
        {
            TellState(hero);
        }
    }

    /// <summary>Two guilds of each world: those with players in the world first, then the strongest.</summary>
    protected IEnumerable<Entrant> Strongest()
    {
        IEnumerable<Entrant> ours = Book.Ranking
            .Where(guild => (Book.Written(guild)?.World ?? 1) == 1)
            .OrderByDescending(guild => Book.Heroes(guild).Any())
            .Select(static guild => Entrant.Of(guild));
        IEnumerable<Entrant> theirs = Book.Tables.Neighbours
            .Where(static row => row.World != 1)
            .OrderByDescending(static row => row.Level)
            .Select(Entrant.Of);
        Entrant[][] worlds = [.. Enumerable.Range(1, Worlds)
            .Select(number => ours.Concat(theirs).Where(guild => guild.World == number).Take(FromEachWorld).ToArray())];
        return Enumerable.Range(0, FromEachWorld)
            .SelectMany(place => worlds.Select(guilds => guilds.ElementAtOrDefault(place)).OfType<Entrant>());
    }

    /// <summary>Draws the matches of the next round, and opens the entry. Guilds with players meet each other first.</summary>
    protected void Open()
    {
        IEnumerable<Entrant> left = Rounds.Count == 0
            ? Guilds
            : Guilds.Where(guild => Rounds[^1].Matches.Exists(match => match.m_nWinGuildUID == guild.Uid));
        var round = new LeagueRound<TMatch> { nRound = Rounds.Count + 1 };
        round.Matches.AddRange(left
            .OrderByDescending(guild => HasPlayers(guild.Uid))
            .Chunk(Sides)
            .Select((guilds, at) => MakeMatch(at + 1, guilds)));
        foreach (TMatch match in round.Matches)
        {
            bool alone = match.Teams.Count(static team => team.m_nGuildID != 0) == 1;
            (match.m_nState, match.m_nWinGuildUID) = alone
                ? (match.Started + 1, match.Teams.First(static team => team.m_nGuildID != 0).m_nGuildID)
                : (Waits, 0);
        }
        Rounds.Add(round);
        TakeGround();
    }

    /// <summary>Puts the next match with players on the battlefield. There is only one, so they are fought one after another.</summary>
    private void TakeGround()
    {
        Match = Rounds[^1].Matches.Find(match => match.IsWaiting && HasPlayers(match));
        Scores.Clear();
        PutUp(ready: false);
        Enter(ids.Enter, Times.Enter - GathersBefore, Gather);
    }

    private bool HasPlayers(uint guild) => Field.Heroes.Any(hero => hero.Guild?.Uid == guild);
    private bool HasPlayers(TMatch match) => match.Teams.Any(team => HasPlayers((uint)team.m_nGuildID));

    /// <summary>The phase of a player's own match. It may still wait for the battlefield, or already have a result.</summary>
    protected int PhaseFor(Hero hero)
    {
        if (State < ids.Enter || Match == null || hero.Guild is not { } guild)
        {
            return State;
        }
        TMatch? own = Rounds[^1].Matches.Find(match => match.TeamOf(guild.Uid) != null);
        if (own == null || own == Match)
        {
            return State;
        }
        if (own.IsWaiting)
        {
            return ids.Enter - 1;
        }
        bool hadOpponents = own.Teams.Count(static team => team.m_nGuildID != 0) > 1;
        return own.IsDecided && hadOpponents && Rounds[^1].Matches.Exists(static match => !match.IsDecided) ? ids.Result : State;
    }

    protected Vector3 Start(int team) =>
        Ground.Map.Portals.Find(door => door.Index == StartPortal(team)) is { } door ? Ground.Map.OnGround(door.Arrival) : Ground.Map.Spawn;

    /// <summary>The scores of a guild in the present round.</summary>
    protected IEnumerable<Scoreboard.Deeds> Of(LeagueTeam team) => Scores.All.Where(deeds => deeds.Guild == team.m_nGuildID);

    protected void End(int how)
    {
        foreach (TMatch match in Rounds[^1].Matches.Where(static match => match.IsFought))
        {
            match.m_nState = match.Started + 1;
            match.m_nPlayTime = match == Match ? (int)Elapsed : Times.Fight;
            LeagueTeam[] teams = [.. match.Teams.Where(static team => team.m_nGuildID != 0)];
            if (match == Match)
            {
                Array.ForEach(teams, Count);
            }
            else
            {
                Draw(teams);
            }
            match.m_nWinGuildUID = (match.TeamOf(_favourite) ?? teams.Aggregate(Better)).m_nGuildID;
        }
        _favourite = 0;
        Hero[] fought = [.. Field.Heroes.Where(hero => hero is { IsInField: true, Guild: { } guild }
                && Match?.TeamOf(guild.Uid) != null && Scores.Known(hero.Id) != null
                && (hero.Zone == Ground || hero.Zone.Map.Id == WarMaps.Home))];
        Tell(fought, Match == null ? null : Result(Match, how));
        foreach (LeagueTeam team in Match?.Teams ?? [])
        {
            Tell(fought, ids.ResultMembers(0, team.m_nTeamID, 0, Members(team)));
        }
        _people.ForEach(static rival => rival.Leave());
        _people.Clear();
        Enter(ids.Result, Times.Result, Next);
        foreach (TMatch match in Rounds[^1].Matches.Where(match => match == Match || IsLastRound))
        {
            int world = Guilds.Find(guild => guild.Uid == match.m_nWinGuildUID)!.World;
            Tell(Field.Heroes.Where(hero => WarMaps.Call(hero, Map)), ids.Won(Rounds.Count, Rounds[^1].Matches.Count, world));
        }
    }

    protected void TellRounds(Hero hero)
    {
        if (IsFighting && Match != null)
        {
            Array.ForEach([.. Match.Teams.Where(static team => team.m_nGuildID != 0)], Count); // the scores are also shown during the fight
        }
        hero.Send(ids.Rounds((int)hero.Id, Rounds));
        foreach (LeagueRound<TMatch> round in Rounds)
        {
            foreach (TMatch match in round.Matches)
            {
                foreach (LeagueTeam team in match.Teams)
                {
                    hero.Send(ids.Members(0, round.nRound, match.m_nWarIndex, team.m_nTeamID, 1, Members(team)));
                }
            }
        }
    }

    protected static void Tell(IEnumerable<Hero> heroes, CNetMsg? msg)
    {
        foreach (Hero hero in msg == null ? [] : heroes.Where(static hero => hero.IsInField).ToArray())
        {
            hero.Send(msg!);
        }
    }

    /// <summary>Sends the countdown to players who wait on the battlefield.</summary>
    protected void TellStart(Hero hero)
    {
        if (PhaseFor(hero) == ids.Enter)
        {
            hero.Send(ids.Countdown(ServerClock.Now, Since + Times.Enter, State));
        }
    }

    /// <summary>Sends a letter to all players who have fought for a guild, wherever they are.</summary>
    protected void Give(int guild, Func<Letter> letter)
    {
        foreach (GuildMember member in Book.Find((uint)guild)?.Members.Where(member => _players.Contains(member.Uid)).ToArray() ?? [])
        {
            World.Get<PostRequests>().Send(member.Uid, letter());
        }
    }

    protected void Fill(LeagueTeam team, int number, Entrant? guild)
    {
        team.m_nTeamID = number;
        if (guild != null)
        {
            team.m_nGuildID = (int)guild.Uid;
            team.m_Name = guild.Name;
            team.m_Mark = guild.Mark;
            team.m_Level = guild.Level;
            team.m_nWorldID = guild.World;
        }
    }

    private static List<TMember> Members(LeagueTeam team) => [.. team.Members.Cast<TMember>()];

    private void Gather()
    {
        WarMaps.Gather(Fighters, team => Start(team));
        _clock.Run(GathersBefore, Fight);
    }

    private void Fight()
    {
        Rounds[^1].Matches
            .FindAll(match => match.IsWaiting && (match == Match || !HasPlayers(match)))
            .ForEach(static match => match.m_nState = match.Started);
        PutUp(ready: true);
        Enter(ids.Fight, Times.Fight, () => End(TimeOver));
        OnFight();
    }

    private void Next()
    {
        foreach (Hero hero in Fighters.ToArray())
        {
            WarMaps.SendHome(hero, Protocol.ErrorCode.ERR_SUCCESS); // players who haven't left by themselves
        }
        if (Rounds[^1].Matches.Exists(static match => match.IsWaiting))
        {
            TakeGround();
            return;
        }
        if (!IsLastRound)
        {
            Open();
            return;
        }
        Match = null;
        Reward(Ranking());
        Enter(0, 0, static () => { });
    }

    /// <summary>All guilds, those that reached the latest round first, and within a round the better ones.</summary>
    private List<LeagueTeam> Ranking()
    {
        List<LeagueTeam> ranking = [];
        foreach (LeagueRound<TMatch> round in Enumerable.Reverse(Rounds))
        {
            List<LeagueTeam> teams = [.. round.Matches
                .SelectMany(static match => match.Teams)
                .Where(team => team.m_nGuildID != 0 && !ranking.Exists(known => known.m_nGuildID == team.m_nGuildID))];
            teams.Sort((a, b) => a == b ? 0 : Wins(a) != Wins(b) ? Wins(b).CompareTo(Wins(a)) : Better(a, b) == a ? -1 : 1);
            ranking.AddRange(teams);

            bool Wins(LeagueTeam team) => round.Matches.Exists(match => match.m_nWinGuildUID == team.m_nGuildID);
        }
        return ranking;
    }

    private void PutUp(bool ready)
    {
        _people.ForEach(Scores.Forget);
        _people.ForEach(static rival => rival.Leave());
        _people.Clear();
        int number = 0;
        Dictionary<int, int> players = Fighters.CountBy(static hero => (int)hero.Team).ToDictionary();
        _each = players.Values.Append(PeopleEach).Max();
        foreach (LeagueTeam team in Match?.Teams.Where(static team => team.m_nGuildID != 0) ?? [])
        {
            for (int i = 0; i < _each - players.GetValueOrDefault(team.m_nTeamID); i++)
            {
                Rival? rival = null;
                int aside = i < PeopleEach / 2 ? i - PeopleEach / 2 : i - PeopleEach / 2 + 1; // the middle is left free for players
                Vector3 start = Start(team.m_nTeamID), at = start + new Vector3(aside, 0, 0);
                at = Ground.Map.Ground.OnGround(Ground.Map.Ground.IsOpen(at) ? at : start);
                NeighbourRow? known = World.Guilds.Fighter((uint)team.m_nGuildID, i);
                _people.Add(rival = new Rival(++number, Field.Data, Level, (byte)team.m_nTeamID, at, known)
                {
                    Guild = (uint)team.m_nGuildID, Mark = team.m_Mark, World = team.m_nWorldID, IsReady = ready,
                    ComesBackAfter = ComesBackAfter, Aim = () => Aim(rival!),
                });
                Ground.Add(rival);
                Scores.Of(rival);
            }
        }
    }

    /// <summary>Lets a fighter of the world call something to the players of their side.</summary>
    protected void Call(int side, string moment) => World.Get<ChatRequests>().Call(_people, side, moment);

    /// <summary>Whether a fighter still takes part. Those who have made room for players don't.</summary>
    protected bool IsThere(Fighter fighter) =>
        fighter is Rival rival ? _people.Contains(rival) : Fighters.Any(hero => hero.Id == fighter.Id);

    /// <summary>Seconds after which fallen fighters are revived, if they are controlled by the world.</summary>
    protected abstract double ComesBackAfter { get; }

    /// <summary>Level of the fighters who are controlled by the world: that of the weakest player.</summary>
    protected byte Level =>
        Field.Heroes
            .Where(hero => Match?.TeamOf(hero.Guild?.Uid ?? 0) != null)
            .Select(static hero => hero.Character.Level)
            .DefaultIfEmpty((byte)1)
            .Min();

    private void Count(LeagueTeam team)
    {
        // the scores may have been counted before, when they were shown during the fight
        team.m_nKillCount = 0;
        team.m_nDeathCount = 0;
        team.m_nDamagePoint = 0;
        foreach (Scoreboard.Deeds deeds in Of(team))
        {
            bool isPlayer = deeds.Fighter is Hero;
            Note(team, deeds.Fighter.Id, deeds.Name, deeds.Kills, deeds.Deaths, deeds.Dealt, isPlayer);
        }
        Counted(team);
    }

    /// <summary>
    /// Draws the result of a match without players. Each fall counts as a victory for an opponent. The falls are spread evenly
    /// over the fighters of a side.
    /// </summary>
    private void Draw(LeagueTeam[] teams)
    {
        int[] falls = new int[teams.Length];
        int[,] kills = new int[teams.Length, PeopleEach];
        // an odd number, so that two sides never have the same result
        for (int left = Field.Luck.Next(PeopleEach, MostFalls) | 1; left > 0; left--)
        {
            int fallen = Field.Luck.Next(teams.Length);
            falls[fallen]++;
            kills[(fallen + Field.Luck.Next(1, teams.Length)) % teams.Length, Field.Luck.Next(PeopleEach)]++;
        }
        for (int side = 0; side < teams.Length; side++)
        {
            LeagueTeam team = teams[side];
            for (int i = 0; i < PeopleEach; i++)
            {
                (uint id, string name) = Entrant.StandIn((uint)team.m_nGuildID, i, Field.Data.Wars.Crews);
                // all other damage together is less than that of one more fall
                int damage = kills[side, i] * DamageOfAFall + Field.Luck.Next(DamageOfAFall / PeopleEach);
                Note(team, id, name, kills[side, i], (falls[side] + i) / PeopleEach, damage, online: true);
            }
            Imagine(team);
        }
    }

    private void Note(LeagueTeam team, uint id, string name, int kills, int deaths, long damage, bool online)
    {
        uint dealt = (uint)Math.Clamp(damage, 0, uint.MaxValue);
        var member = new TMember
        {
            m_nPlayerID = (int)id, m_nGuildUID = team.m_nGuildID, m_chPlayerName = name,
            m_nKillCount = kills, m_nDeathCount = deaths, m_nDamagePoint = dealt, m_bConnect = online,
        };
        Add(member, id);
        ((LeagueTeam<TMember>)team).SetMemberData(member);
        team.m_nKillCount += kills;
        team.m_nDeathCount += deaths;
        team.m_nDamagePoint = (uint)Math.Min(uint.MaxValue, (long)team.m_nDamagePoint + dealt);
    }
}

/// <summary>A guild that takes part.</summary>
internal sealed record Entrant(uint Uid, string Name, short Mark, int Level, int World)
{
    public const int People = 4;
    private const uint FirstStandIn = 61_000;

    public static Entrant Of(GuildRow row) => new(row.Uid, row.Name, row.Mark, row.Level, row.World);
    public static Entrant Of(Guild guild, int world = 1) => new(guild.Uid, guild.Name, guild.Mark, guild.Level, world);

    /// <summary>A fighter who represents a guild without players.</summary>
    public static (uint Id, string Name) StandIn(uint guild, int place, List<string> crews)
    {
        uint person = guild * People + (uint)place;
        return (FirstStandIn + person, crews[(int)(person % crews.Count)]);
    }

    public T Fill<T>(T record) where T : stMonarchWarGuild
    {
        record.m_Name = Name;
        record.m_WorldID = World;
        record.m_UID = Uid;
        record.m_Mark = Mark;
        record.m_Level = Level;
        return record;
    }
}

/// <summary>The phases and messages of one of the two wars. They have the same meaning in both, but different numbers.</summary>
internal sealed record LeagueMessages<TMatch, TMember> where TMatch : LeagueMatch, IWireRecord, new()
{
    // Phases
    public required int Enter { get; init; }
    public required int Fight { get; init; }
    public required int Result { get; init; }

    // Messages
    public required Func<int, List<LeagueRound<TMatch>>, CNetMsg> Rounds { get; init; }
    public required Func<int, int, int, int, int, List<TMember>, CNetMsg> Members { get; init; }
    public required Func<int, int, int, List<TMember>, CNetMsg> ResultMembers { get; init; }
    public required Func<int, int, int, CNetMsg> Won { get; init; }
    public required Func<long, long, int, CNetMsg> Countdown { get; init; }

    // Reasons why a player can't enter the battlefield
    public required Protocol.ErrorCode NoWar { get; init; }
    public required Protocol.ErrorCode NoRound { get; init; }
    public required Protocol.ErrorCode NoGuild { get; init; }
    public required Protocol.ErrorCode Alone { get; init; }
    public required Protocol.ErrorCode TooLate { get; init; }
}
