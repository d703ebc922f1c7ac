using static Tiv.EWorldBossState;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// One pool of the Uncle Below. Everybody strikes him for points; once he has had enough, the pool itself tries who stands longest.
/// All but the players are played by the world: what they do to him is counted together, and in the trial they fight as players do.
/// </summary>
internal sealed class UnclesPool(Zone zone, WorldBossManager.WorldBossDefficulty depth)
{
    private const int Others = 11, WaveEvery = 5;
    private const int MarkedPlaces = 5, MostAfterOne = 2;

    /// <summary>How many times as strong as the players the others are.</summary>
    private const float Weakest = 1.2f, Strongest = 2.6f;
    private const double OthersShare = 0.92, BannerTime = 3;

    /// <summary>In the rhythm of a war most would have fallen before newcomers had understood whom to fight.</summary>
    private const double OthersStrikeEvery = 2.4;

    /// <summary>How hard the water strikes, in plain blows.</summary>
    private const float BlowsOfWave = 3.4f;

    /// <summary>How far from him the others wait.</summary>
    private const float RoundHim = 2.5f;

    /// <summary>Of their health, with each wave: players drink, too.</summary>
    private const float Draught = 0.2f;

    /// <summary>So many waves in a row are forgiven; after that the water takes anybody along once so many have fallen, or with the last of these, whatever they wear and drink.</summary>
    private const int Forgiven = 3, FallBeforeIdlers = 4, MostInARow = 9;

    private readonly WarClock _clock = new();
    private readonly Dictionary<uint, int> _points = [];

    /// <summary>Who still stands in the trial, the players last, and the places of those who don't.</summary>
    private readonly List<Fighter> _standing = [];
    private readonly Dictionary<uint, int> _places = [];
    private readonly Dictionary<Rival, Fighter?> _opponents = [];
    private EWorldBossState _state;
    private CNetData.SWorldBossTime _time;
    private Monster? _uncle;
    private double _untilNext;
    private double _untilWave;

    public uint Map => zone.Map.Id;
    public bool IsOver => !_clock.IsRunning;
    private bool IsTrial => _state == WORLD_BOSS_TRIAL_START;

    private CGameTable.CWorldBossConfig Rules => zone.Data.Wars.Bosses;

    /// <summary>Whoever struck him, and whoever is here.</summary>
    private uint[] Visitors => [.. _points.Keys.Union(zone.Heroes.Select(static hero => hero.Id))];

    /// <summary>What the others have done to him, all together.</summary>
    private double OthersPoints => _uncle!.MaxHealth * OthersShare * Rules.WorldBossPointConstant;

    /// <summary>He is still below when the first visitors come. Others have come before them, and stand about where he will be.</summary>
    public void Open()
    {
        zone.Clear();
        (_uncle, _state) = (null, WORLD_BOSS_OPEN);
        Herd him = zone.Map.Herds[0];
        Vector3[] round = [.. Enumerable.Range(0, 3 * Others).Select(step => MathF.SinCos(MathF.Tau * step / (3 * Others)))
            .Select(turn => zone.Map.OnGround(him.Cells[0] + new Vector2(turn.Sin, turn.Cos) * (zone.Data.BodyOf(him.Row) + RoundHim))).Where(zone.Map.Ground.IsOpen)];
        CGameTable.SMapData map = zone.Data.Maps[Map];
        byte level = zone.World.Get<Field>().Heroes.Select(static hero => hero.Level).Where(level => level >= map.Level_Min && level <= map.Level_Max)
            .DefaultIfEmpty((byte)Math.Max(1, map.Level_Min)).Min();
        int[] seats = [.. Enumerable.Range(0, Others)];
        zone.Luck.Shuffle(seats); // nobody keeps a place from one hour to the next
        for (int number = 1; number <= Others; number++)
        {
            Rival? rival = null;
            rival = new Rival(number, zone.Data, level, team: 0, round[seats[number - 1] * round.Length / Others])
            {
                OnlySwings = true,
                StrikesEvery = OthersStrikeEvery,
                ComesBackAfter = 0,
                Aim = () => IsTrial ? Opponent(rival!) : _uncle,
            };
            zone.Add(rival);
        }
    }

    /// <summary>The doors are shut. Where nobody waits he doesn't come up.</summary>
    public void Fight()
    {
        if (zone.Heroes.Count == 0)
        {
            return;
        }
        zone.Fill();
        _uncle = zone.Entities.OfType<Monster>().First();
        _uncle.IsBesieged = true;
        Begin(WORLD_BOSS_START, Rules.WorldBoss_Fight_Playtime, Fail);
    }

    public void Hurry()
    {
        if (_state == WORLD_BOSS_START && _uncle is { IsAlive: true })
        {
            zone.Fell(_uncle);
        }
        else
        {
            _clock.Hurry();
        }
    }

    public void Tick(double seconds)
    {
        _clock.Tick(seconds);
        if (IsOver || _uncle == null)
        {
            return;
        }
        _untilNext -= seconds;
        if (_state == WORLD_BOSS_START && _untilNext <= 0)
        {
            _untilNext += 1; // what a second came late by counts, or the others would give less than their share
            zone.Wear(_uncle, (int)(_uncle.MaxHealth * OthersShare / Rules.WorldBoss_Fight_Playtime));
        }
        else if (IsTrial)
        {
            GoOnTrial(seconds);
            if (_standing.Count <= 1) // nobody is left to outlast
            {
                _clock.Hurry();
            }
        }
    }

    /// <summary>Somebody has come, or come back after a lost connection.</summary>
    public void Welcome(Hero hero)
    {
        if (_standing.FindIndex(other => other.Id == hero.Id) is >= 0 and var at)
        {
            _standing[at] = hero;
        }
        TellState(hero);
        if (IsTrial)
        {
            TellPlace(hero);
        }
    }

    /// <summary>Whoever has fallen may get up, but no longer takes part.</summary>
    public bool IsTried(Fighter fighter) => IsTrial && _standing.Contains(fighter);

    public void Struck(Fighter by, Fighter target, int damage)
    {
        if (target == _uncle && by is Hero hero)
        {
            _points[hero.Id] = _points.GetValueOrDefault(hero.Id) + damage * Rules.WorldBossPointConstant;
        }
    }

    public void Fell(Fighter target)
    {
        if (target == _uncle && _state == WORLD_BOSS_START)
        {
            Begin(WORLD_BOSS_END, Rules.WorldBoss_Standby_Trial, BeginTrial);
            zone.Entities.OfType<Rival>().ToList().ForEach(static rival => rival.GoHome()); // apart from each other
        }
        else if (IsTried(target))
        {
            Out(target);
        }
    }

    /// <summary>Comes last of those who still stood.</summary>
    private void Out(Fighter fighter)
    {
        int place = _places[fighter.Id] = _standing.Count;
        _standing.Remove(fighter);
        TellFall(place);
    }

    private void Begin(EWorldBossState state, int seconds, Action next)
    {
        (_state, _time, _untilNext) = (state, WorldBoss.FromNow(seconds), 1);
        _clock.Run(seconds, next);
        zone.Present.ForEach(TellState);
    }

    private void BeginTrial()
    {
        _untilWave = WaveEvery;
        _uncle!.Caught = [];
        Array.ForEach([.. zone.Heroes], FightRequests.Raise); // nobody is out before it begins
        _standing.AddRange(zone.Entities.OfType<Fighter>().Where(static fighter => fighter is Rival or Hero && fighter.IsAlive).OrderBy(static fighter => (fighter is Hero, fighter.Id)));
        Hero? weakest = _standing.OfType<Hero>().MinBy(static hero => hero.MaxHealth); // nobody is too strong for the players, who have grown since he came up
        foreach (Rival rival in _standing.OfType<Rival>())
        {
            rival.OnlySwings = false;
            if (weakest != null)
            {
                rival.Match(weakest, float.Lerp(Weakest, Strongest, (rival.Number - 1f) / (Others - 1)));
                zone.TellAgain(rival);
            }
        }
        Begin(WORLD_BOSS_TRIAL_START, Rules.WorldBoss_Trial_Timelimit, End);
        zone.Present.ForEach(TellPlace);
    }

    /// <summary>Whoever is nearest, unless two are after them already: nobody falls to a crowd.</summary>
    private Fighter? Opponent(Rival of) => _opponents[of] = _standing
        .Where(other => other != of && other is { IsHidden: false } and not Hero { IsInField: false }
            && _opponents.Count(pair => pair.Key != of && pair.Key.IsAlive && pair.Value == other) < MostAfterOne)
        .MinBy(of.DistanceTo);

    /// <summary>The water rises where players stand, and under some of the others.</summary>
    private void GoOnTrial(double seconds)
    {
        foreach (Hero gone in _standing.OfType<Hero>().Where(hero => zone.World.Guilds.Hero(hero.Id) is { } there && there.Zone != zone).ToArray()) // whoever has only lost the line stays
        {
            Out(gone);
        }
        if ((_untilWave -= seconds) > 0 || _standing.Count == 0)
        {
            return;
        }
        _untilWave += WaveEvery;
        foreach (Rival rival in _standing.OfType<Rival>())
        {
            rival.Health = Math.Min(rival.MaxHealth, rival.Health + (int)(rival.MaxHealth * Draught));
        }
        Vector3[] places = [.. _standing.OrderBy(fighter => fighter is Hero ? -1 : zone.Luck.Next()).Select(static fighter => fighter.Position)];
        Slam slam = zone.Data.Slams[_uncle!.Row];
        zone.Strike(_uncle, slam, places, BlowsOfWave * Blows.Plain(_standing[^1].Level), IsTried);
        zone.After(slam.After, Drag);
    }

    /// <summary>Whoever never steps out of the rings feels it more with everybody who falls, and with each wave: standing still wins nothing.</summary>
    private void Drag()
    {
        float fallen = MathF.Pow((float)_places.Count / FallBeforeIdlers, 4);
        foreach ((Fighter fighter, int inARow) in _uncle!.Caught.Where(caught => caught.Value > Forgiven && caught.Key.IsAlive && IsTried(caught.Key)).ToArray())
        {
            zone.Throw(_uncle, _uncle, fighter, (int)(fighter.MaxHealth * Math.Max(fallen, (inARow - Forgiven) / (float)(MostInARow - Forgiven))));
        }
    }

    /// <summary>The others have earned more each, one after the other.</summary>
    private double Points(Fighter fighter) => fighter is Rival other ? OthersPoints * 2 * other.Number / (Others * (Others + 1)) : _points.GetValueOrDefault(fighter.Id);

    /// <summary>Among those who still stand, by points.</summary>
    private int Place(Fighter fighter) => 1 + _standing.Count(other => Points(other) > Points(fighter));

    private void End()
    {
        foreach (Fighter fighter in _standing)
        {
            _places[fighter.Id] = Place(fighter);
            fighter.Jumps++; // nobody who has come first falls a moment later
        }
        zone.Present.ForEach(TellPlace);
        foreach (uint player in Visitors)
        {
            (int points, int place) = (_points.GetValueOrDefault(player), _places.GetValueOrDefault(player));
            Reward(player, points, place);
            zone.World.Get<WorldBoss>().TellResult(player, points, place);
            if (points > 0 && zone.World.Guilds.Hero(player) is { } hero)
            {
                zone.World.Get<GuildRaceRequests>().Score(hero, GuildRaceRequests.Deed.Uncle);
            }
        }
        _points.Clear();
        Begin(WORLD_BOSS_TRIAL_END, Rules.WorldBoss_Trial_Finished, () => SendHome(Protocol.ErrorCode.ERR_WORLD_BOSS_TRIAL_END));
    }

    private void Reward(uint player, int points, int place)
    {
        CGameTable.SWorldBossGrade grade = zone.Data.Wars.Grades.GetValue((int)zone.Data.Wars.Grades.GetGrade(points, contentsType: 1));
        CGameTable.SWorldBossPlace row = zone.Data.Wars.Places.FirstOrDefault(row => row.Dun_Grade == depth && row.Rank == place);
        zone.World.Get<PostRequests>().Send(player, [BossLetters.Of(grade), .. BossLetters.Row(zone.Data, row.PlaceReward_Index)], BossLetters.Memo);
    }

    private void Fail()
    {
        zone.Remove(_uncle!, EDisappearType.ED_Normal);
        _uncle = null;
        foreach (uint player in Visitors)
        {
            int points = _points.GetValueOrDefault(player);
            Reward(player, points, place: 0);
            zone.World.Get<WorldBoss>().TellResult(player, points, place: 0);
        }
        zone.Present.ForEach(static hero => hero.Send(Answers.SC_WORLD_BOSS_FAIL_NOTI()));
        _clock.Run(BannerTime, () => SendHome(Protocol.ErrorCode.ERR_WORLD_BOSS_TRIAL_END)); // at home everybody reads how they have done
    }

    private void SendHome(Protocol.ErrorCode reason)
    {
        _state = WORLD_BOSS_NONE;
        zone.Present.ForEach(hero => DungeonRewards.SendHome(hero, Map, reason));
    }

    private void TellState(Hero hero)
    {
        hero.Send(Answers.SC_WORLD_BOSS_STATE_NOTI(_state, _time));
    }

    /// <summary>Whoever still stands has the place that the end would bring now.</summary>
    private void TellPlace(Hero hero)
    {
        hero.Send(Answers.SC_WORLD_BOSS_TRIAL_RANK_INFO_NOTI(_standing.Count, _places.TryGetValue(hero.Id, out int place) ? place : Place(hero)));
    }

    private void TellFall(int place)
    {
        CNetMsg fallen = Answers.SC_WORLD_BOSS_TRIAL_PLAYER_DEAD(_standing.Count, place);
        Fighter[] marked = _standing.Count <= MarkedPlaces ? [.. _standing] : [];
        foreach (Hero hero in zone.Present)
        {
            hero.Send(fallen);
            Fighter[] others = [.. marked.Where(fighter => fighter != hero)]; // the own place stands at the top, and another one over one's head would contradict it
            hero.Send(Answers.SC_WORLD_BOSS_TRIAL_RANKER_INFO_NOTI([.. others.Select(fighter => new CNetData.SWorldBossRankInfo { nPlayerUID = (int)fighter.Id, nRank = Place(fighter) })]));
            TellPlace(hero);
        }
    }
}
