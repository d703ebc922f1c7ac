using static Tiv.EWorldBossState;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// One pool of the Uncle Below. Everybody strikes him for points; once he has had enough, the pool itself tries who stands longest.
/// All but the players are names: their blows count, and they fall one by one.
/// </summary>
internal sealed class UnclesPool(Zone zone, WorldBossManager.WorldBossDefficulty depth)
{
    private const int Others = 11, OneFallsEvery = 5, WaveEvery = 4;
    private const int MarkedPlaces = 5;
    private const double OthersShare = 0.6, BannerTime = 3;
    private const float BlowsOfWave = 3.4f;

    private readonly WarClock _clock = new();
    private readonly Dictionary<uint, int> _points = [];

    /// <summary>Players who still stand in the trial, and the places of those who don't.</summary>
    private readonly List<Hero> _standing = [];
    private readonly Dictionary<uint, int> _places = [];
    private EWorldBossState _state;
    private CNetData.SWorldBossTime _time;
    private Monster? _uncle;
    private int _others;
    private double _untilNext;
    private double _untilWave;

    public uint Map => zone.Map.Id;
    public bool IsOver => !_clock.IsRunning;

    private CGameTable.CWorldBossConfig Rules => zone.Data.Wars.Bosses;
    private int Left => _others + _standing.Count;

    /// <summary>Whoever struck him, and whoever is here.</summary>
    private uint[] Visitors => [.. _points.Keys.Union(zone.Heroes.Select(static hero => hero.Id))];

    /// <summary>What the others have done to him, all together.</summary>
    private double OthersPoints => _uncle!.MaxHealth * OthersShare * Rules.WorldBossPointConstant;

    /// <summary>He is still below when the first visitors come.</summary>
    public void Clear() => zone.Entities.OfType<Monster>().ToList().ForEach(monster => zone.Remove(monster, EDisappearType.ED_Normal));

    /// <summary>The doors are shut. Where nobody waits he doesn't come up.</summary>
    public void Fight()
    {
        if (zone.Heroes.Count == 0)
        {
            return;
        }
        zone.Renew();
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
        else if (_state == WORLD_BOSS_TRIAL_START)
        {
            Try(seconds);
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
        if (_state == WORLD_BOSS_TRIAL_START)
        {
            TellPlace(hero);
        }
    }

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
            Begin(WORLD_BOSS_END, Rules.WorldBoss_Standby_Trial, Trial);
        }
        else if (_state == WORLD_BOSS_TRIAL_START && target is Hero hero && _standing.Contains(hero))
        {
            Out(hero);
        }
    }

    /// <summary>Comes last of those who still stood.</summary>
    private void Out(Hero hero)
    {
        _places[hero.Id] = Left;
        _standing.Remove(hero);
        TellFall(_places[hero.Id]);
    }

    private void Begin(EWorldBossState state, int seconds, Action next)
    {
        (_state, _time, _untilNext) = (state, WorldBoss.FromNow(seconds), OneFallsEvery);
        _clock.Run(seconds, next);
        zone.Present.ForEach(TellState);
    }

    private void Trial()
    {
        (_others, _untilWave) = (Others, WaveEvery);
        _standing.AddRange(zone.Heroes.Where(static hero => hero.IsAlive));
        Begin(WORLD_BOSS_TRIAL_START, Rules.WorldBoss_Trial_Timelimit, End);
        zone.Present.ForEach(TellPlace);
    }

    /// <summary>One name after another falls, and the water rises where people stand.</summary>
    private void Try(double seconds)
    {
        if (zone.Heroes.Where(hero => hero.IsAlive && !_places.ContainsKey(hero.Id) && !_standing.Exists(other => other.Id == hero.Id)).ToArray() is { Length: > 0 } late) // they still lay when it began
        {
            _standing.AddRange(late);
            zone.Present.ForEach(TellPlace);
        }
        foreach (Hero gone in _standing.Where(hero => zone.World.Guilds.Hero(hero.Id) is { } there && there.Zone != zone).ToArray()) // whoever has only lost the line stays
        {
            Out(gone);
        }
        if (_untilNext <= 0 && _others > 0)
        {
            _untilNext = OneFallsEvery;
            _others--;
            TellFall(Left + 1);
        }
        if ((_untilWave -= seconds) <= 0 && _standing.Count > 0)
        {
            _untilWave = WaveEvery;
            zone.Strike(_uncle!, zone.Data.Slams[_uncle!.Row], [.. _standing.Select(static hero => hero.Position)], BlowsOfWave * Blows.Plain(_standing[0].Level), () => _state == WORLD_BOSS_TRIAL_START);
        }
    }

    /// <summary>Among those who still stand, by points. The others have earned more each, one after the other; the weakest fall first.</summary>
    private int Place(Hero hero)
    {
        int points = _points.GetValueOrDefault(hero.Id);
        int better = Enumerable.Range(Others - _others + 1, _others).Count(other => OthersPoints * 2 * other / (Others * (Others + 1)) > points);
        return 1 + better + _standing.Count(other => _points.GetValueOrDefault(other.Id) > points);
    }

    private void End()
    {
        _standing.ForEach(hero => _places[hero.Id] = Place(hero));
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
            Reward(player, _points.GetValueOrDefault(player), place: 0);
        }
        zone.Present.ForEach(static hero => hero.Send(new CNetMsg(Protocol.SC_WORLD_BOSS_FAIL_NOTI)));
        _clock.Run(BannerTime, () => SendHome(Protocol.ErrorCode.ERR_WORLD_BOSS_FIGHT_PLAY_TIME_END));
    }

    private void SendHome(Protocol.ErrorCode reason)
    {
        _state = WORLD_BOSS_NONE;
        zone.Present.ForEach(hero => DungeonRewards.SendHome(hero, Map, reason));
    }

    private void TellState(Hero hero)
    {
        var msg = new CNetMsg(Protocol.SC_WORLD_BOSS_STATE_NOTI);
        msg.Add((int)_state);
        _time.Add(msg);
        hero.Send(msg);
    }

    private void TellPlace(Hero hero)
    {
        var msg = new CNetMsg(Protocol.SC_WORLD_BOSS_TRIAL_RANK_INFO_NOTI);
        msg.Add(Left);
        msg.Add(_places.TryGetValue(hero.Id, out int place) ? place : Place(hero));
        hero.Send(msg);
    }

    private void TellFall(int place)
    {
        var fallen = new CNetMsg(Protocol.SC_WORLD_BOSS_TRIAL_PLAYER_DEAD);
        fallen.Add(Left);
        fallen.Add(place);
        var best = new CNetMsg(Protocol.SC_WORLD_BOSS_TRIAL_RANKER_INFO_NOTI);
        Hero[] marked = Left <= MarkedPlaces ? [.. _standing] : [];
        best.Add(marked.Length);
        foreach (Hero hero in marked)
        {
            best.Add((int)hero.Id);
            best.Add(Place(hero));
        }
        foreach (Hero hero in zone.Present)
        {
            hero.Send(fallen);
            hero.Send(best);
            TellPlace(hero);
        }
    }
}
