using static Tiv.EWorldBossState;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// One pool of the Uncle Below. First everybody hits him for points. Once he is beaten, the trial begins: waves hit all fighters,
/// and the last one standing wins. The other fighters are controlled by the world. Their damage to the boss is counted as one
/// sum; in the trial they fight like players.
/// </summary>
internal sealed class UnclesPool(Zone zone, WorldBossManager.WorldBossDefficulty depth)
{
    private const int Others = 11, WaveEvery = 5;
    private const int MarkedPlaces = 5, MostAfterOne = 2;

    /// <summary>Strength of the weakest and the strongest other fighter, compared with the weakest player.</summary>
    private const float Weakest = 1.2f, Strongest = 2.6f;
    private const double OthersShare = 0.92, BannerTime = 3;

    /// <summary>Seconds between two hits of the other fighters. At the pace of a war, most would have fallen before new players had understood whom to fight.</summary>
    private const double OthersStrikeEvery = 2.4;

    /// <summary>Damage of a wave, in ordinary hits.</summary>
    private const float BlowsOfWave = 3.4f;

    /// <summary>Distance between the boss and the other fighters.</summary>
    private const float RoundHim = 2.5f;

    /// <summary>Share of their health that the other fighters get back with each wave, because players drink potions.</summary>
    private const float Draught = 0.2f;

    /// <summary>
    /// A fighter may be hit by three waves in a row. After that each hit takes more, and knocks anybody out once four fighters
    /// are out, or with the ninth wave in a row.
    /// </summary>
    private const int Forgiven = 3, FallBeforeIdlers = 4, MostInARow = 9;

    private readonly WarClock _clock = new();
    private readonly Dictionary<uint, int> _points = [];

    /// <summary>Fighters who are still in the trial, with the players at the end, and the final places of the others.</summary>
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

    /// <summary>Everybody who has hit the boss or is on the map.</summary>
    private uint[] Visitors => [.. _points.Keys.Union(zone.Heroes.Select(static hero => hero.Id))];

    /// <summary>Points of all other fighters together.</summary>
    private double OthersPoints => _uncle!.MaxHealth * OthersShare * Rules.WorldBossPointConstant;

    /// <summary>Opens the pool. The boss isn't there yet, but the other fighters already stand around his place.</summary>
    public void Open()
    {
        zone.Clear();
        (_uncle, _state) = (null, WORLD_BOSS_OPEN);
        Herd him = zone.Map.Herds[0];
        Vector3 Beside(float angle)
        {
            (float x, float z) = MathF.SinCos(angle);
            return zone.Map.OnGround(him.Cells[0] + new Vector2(x, z) * (zone.Data.BodyOf(him.Row) + RoundHim));
        }
        Vector3[] round = [.. Enumerable.Range(0, 3 * Others)
            .Select(step => Beside(MathF.Tau * step / (3 * Others)))
            .Where(zone.Map.Ground.IsOpen)];
        CGameTable.SMapData map = zone.Data.Maps[Map];
        byte level = zone.World.Get<Field>().Heroes
            .Select(static hero => hero.Level)
            .Where(level => level >= map.Level_Min && level <= map.Level_Max)
            .DefaultIfEmpty((byte)Math.Max(1, map.Level_Min))
            .Min();
        int[] seats = [.. Enumerable.Range(0, Others)];
        zone.Luck.Shuffle(seats); // the fighters stand in another order each time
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

    /// <summary>Begins the fight, unless no player has come.</summary>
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
            _untilNext += 1; // adds the delay of this step, otherwise the other fighters would do less than their share of the damage
            zone.Wear(_uncle, (int)(_uncle.MaxHealth * OthersShare / Rules.WorldBoss_Fight_Playtime));
        }
        else if (IsTrial)
        {
            GoOnTrial(seconds);
            if (_standing.Count <= 1) // at most one fighter is left
            {
                _clock.Hurry();
            }
        }
    }

    /// <summary>Updates a player who has arrived, or is back after a lost connection.</summary>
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

    /// <summary>The fighter is still in the trial. Those who fell may get up again, but no longer take part.</summary>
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
            zone.Entities.OfType<Rival>().ToList().ForEach(static rival => rival.GoHome()); // spreads the fighters out before the trial
        }
        else if (IsTried(target))
        {
            Out(target);
        }
    }

    /// <summary>Removes a fighter from the trial, with the lowest place among those who were left.</summary>
    private void Out(Fighter fighter)
    {
        int place = _places[fighter.Id] = _standing.Count;
        _standing.Remove(fighter);
        TellFall(place);
    }

    private void Begin(EWorldBossState state, int seconds, Action next)
    {
        _state = state;
        _time = WorldBoss.FromNow(seconds);
        _untilNext = 1;
        _clock.Run(seconds, next);
        zone.Present.ForEach(TellState);
    }

    private void BeginTrial()
    {
        _untilWave = WaveEvery;
        _uncle!.Caught = [];
        Array.ForEach([.. zone.Heroes], FightRequests.Raise); // everybody takes part in the trial, also players who fell before
        _standing.AddRange(zone.Entities
            .OfType<Fighter>()
            .Where(static fighter => fighter is Rival or Hero && fighter.IsAlive)
            .OrderBy(static fighter => (fighter is Hero, fighter.Id)));
        // the others are matched to the weakest player, whose health may have grown since the pool was opened
        Hero? weakest = _standing.OfType<Hero>().MinBy(static hero => hero.MaxHealth);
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

    /// <summary>Chooses the nearest opponent who isn't attacked by two others yet, so that nobody is beaten by a crowd.</summary>
    private Fighter? Opponent(Rival of) => _opponents[of] = _standing
        .Where(other => other != of && other is { IsHidden: false } and not Hero { IsInField: false }
            && _opponents.Count(pair => pair.Key != of && pair.Key.IsAlive && pair.Value == other) < MostAfterOne)
        .MinBy(of.DistanceTo);

    /// <summary>Lets a wave rise below all players and some of the other fighters.</summary>
    private void GoOnTrial(double seconds)
    {
        // players with a lost connection stay in the trial
        foreach (Hero gone in _standing
            .OfType<Hero>()
            .Where(hero => zone.World.Guilds.Hero(hero.Id) is { } there && there.Zone != zone)
            .ToArray())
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
        Vector3[] places = [.. _standing
            .OrderBy(fighter => fighter is Hero ? -1 : zone.Luck.Next())
            .Select(static fighter => fighter.Position)];
        Slam slam = zone.Data.Slams[_uncle!.Row];
        zone.Strike(_uncle, slam, places, BlowsOfWave * Blows.Plain(_standing[^1].Level), IsTried);
        zone.After(slam.After, Drag);
    }

    /// <summary>
    /// Hurts players who never step out of the marked rings, more with each fighter who is out and with each wave. Otherwise one
    /// could win by standing still.
    /// </summary>
    private void Drag()
    {
        float fallen = MathF.Pow((float)_places.Count / FallBeforeIdlers, 4);
        foreach ((Fighter fighter, int inARow) in _uncle!.Caught
            .Where(caught => caught.Value > Forgiven && caught.Key.IsAlive && IsTried(caught.Key))
            .ToArray())
        {
            float share = (inARow - Forgiven) / (float)(MostInARow - Forgiven);
            zone.Throw(_uncle, _uncle, fighter, (int)(fighter.MaxHealth * Math.Max(fallen, share)));
        }
    }

    /// <summary>A fighter's points. The other fighters share theirs in rising steps.</summary>
    private double Points(Fighter fighter) =>
        fighter is Rival other ? OthersPoints * 2 * other.Number / (Others * (Others + 1)) : _points.GetValueOrDefault(fighter.Id);

    /// <summary>Place among those who are still in the trial, by points.</summary>
    private int Place(Fighter fighter) => 1 + _standing.Count(other => Points(other) > Points(fighter));

    private void End()
    {
        foreach (Fighter fighter in _standing)
        {
            _places[fighter.Id] = Place(fighter);
            fighter.Jumps++; // hits that are on their way no longer count, so that the winner doesn't fall after the end
        }
        zone.Present.ForEach(TellPlace);
        TellBest([.. _standing.OrderBy(Place).Take(MarkedPlaces)]);
        foreach (uint player in Visitors)
        {
            int points = _points.GetValueOrDefault(player);
            int place = _places.GetValueOrDefault(player);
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
        zone.World.Get<PostRequests>().Send(player,
            [BossLetters.Of(grade), .. BossLetters.Row(zone.Data, row.PlaceReward_Index)], BossLetters.Memo);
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
        // the result is shown once the players are home
        _clock.Run(BannerTime, () => SendHome(Protocol.ErrorCode.ERR_WORLD_BOSS_TRIAL_END));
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

    /// <summary>Tells players their place. Those who are still in the trial get the place that they would have if it ended now.</summary>
    private void TellPlace(Hero hero)
    {
        int place = _places.TryGetValue(hero.Id, out int last) ? last : Place(hero);
        hero.Send(Answers.SC_WORLD_BOSS_TRIAL_RANK_INFO_NOTI(_standing.Count, place));
    }

    private void TellFall(int place)
    {
        CNetMsg fallen = Answers.SC_WORLD_BOSS_TRIAL_PLAYER_DEAD(_standing.Count, place);
        zone.Present.ForEach(hero => hero.Send(fallen));
        TellBest(_standing.Count <= MarkedPlaces ? [.. _standing] : []);
        zone.Present.ForEach(TellPlace);
    }

    /// <summary>Tells the places of the best fighters, which are shown over their heads.</summary>
    private void TellBest(Fighter[] best)
    {
        foreach (Hero hero in zone.Present)
        {
            // the player's own place is shown at the top instead
            hero.Send(Answers.SC_WORLD_BOSS_TRIAL_RANKER_INFO_NOTI([.. best
                .Where(fighter => fighter != hero)
                .Select(fighter => new CNetData.SWorldBossRankInfo { nPlayerUID = (int)fighter.Id, nRank = Place(fighter) })]));
        }
    }
}
