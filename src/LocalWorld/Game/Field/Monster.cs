namespace Tiv.LocalWorld.Game;

/// <summary>A creature. It strolls, notices players, chases and attacks them, gives up and walks home. After its fall, a new one takes its place.</summary>
internal sealed class Monster : Fighter
{
    /// <summary>Creatures stay near their place, because automatic fighting always takes the nearest one, and would follow them from herd to herd.</summary>
    public const float StrollsWithin = 1.5f;

    private const float SeesWithin = 8, GivesUpBeyond = 25;
    private const double StrikesEvery = 2, LooksEvery = 0.5, LiesFor = 4, Patience = 20;
    private const int StrongBlow = 3;
    private const float StepsAside = 2;

    /// <summary>
    /// Reach of a great creature that is fought by a crowd. It stays in the middle also for distant attackers; otherwise it would
    /// walk onto piers and other players.
    /// </summary>
    private const float ReachesAll = 12;

    /// <summary>Share of its reach at which a creature stops beside its target, so that a step of the target doesn't make it move again.</summary>
    private const float StandsAt = 0.7f;

    /// <summary>Number of rows in which creatures stand around their target.</summary>
    private const int Rows = 3;
    private const float Step = 0.1f;

    private readonly Vector3 _home;
    private readonly CGameTable.SMonsterData _row;
    private readonly Dictionary<Fighter, int> _wounds = [];
    private Fighter? _prey;
    private Vector3 _place;
    private double _untilStrike;
    private double _untilLook;
    private double _untilStroll;
    private bool _goesHome;
    private int _strikes;

    public Monster(uint id, CGameTable.SMonsterData row, Herd herd, Vector3 home, float radius) : base(id, EObjectBaseType.OT_ACTOR_MONSTER)
    {
        _row = row;
        Herd = herd;
        _home = home;
        Position = home;
        Radius = radius;
        Level = (byte)Math.Clamp(herd.Level != 0 ? herd.Level : row.Level, 1, byte.MaxValue);
        // a creature of another level than usual still falls after the same number of hits
        MaxHealth = Health = Math.Max(1, row.Max_HP * Math.Max(1, herd.Lives) * Blows.Plain(Level) / Blows.Plain(Math.Max(1, row.Level)));
    }

    /// <summary>Takes the greater part of its health, for fights in which there is little time.</summary>
    public void Weaken(int divisor) => MaxHealth = Health = Math.Max(1, MaxHealth / divisor);

    public Herd Herd { get; }
    public uint Row => _row.Index;

    public End? End => Zone.Data.Ends.GetValueOrDefault(Row);
    public bool IsBoss => _row.Grade == EMonsterType.MT_BOSS;

    /// <summary>A crowd fights this creature, and its damage is counted as one sum. The creature doesn't heal when its target has fallen.</summary>
    public bool IsBesieged { get; set; }
    public override float Radius { get; }
    public override bool Runs => _prey != null || _goesHome;
    protected override float PlainSpeed => Runs ? 3.5f : 1.2f;

    public float Reach => _row.Attack_Type == EFightType.LONG_RANGE ? 8 : 1.5f;

    /// <summary>
    /// Distance within which the creature stays where it is. Bosses with area attacks also stay for players who have stepped out
    /// of the marked area; otherwise they would follow them to the next herd.
    /// </summary>
    private float StaysWithin => IsBesieged ? ReachesAll
        : !IsBoss || !Zone.Data.Slams.TryGetValue(Row, out Slam? slam) ? Reach
        : MathF.Max(Reach, slam.AllRound > 0 ? slam.AllRound + StepsAside - Radius : Reach + slam.Radius + StepsAside);

    /// <summary>Fighters who were hit by the last area attack, with the number of such hits in a row.</summary>
    public Dictionary<Fighter, int> Caught { get; set; } = [];

    public override CNetData.CWorldObjData Record() =>
        Living(new CNetData.CMonsterData
        {
            m_nTargetOID = _prey?.Id ?? 0,
            m_nIndex = _row.Index,
            m_nBatchIdx = Herd.Index,
            m_isStop = true,
        });

    public override void Tick(double seconds)
    {
        base.Tick(seconds);
        if (!IsAlive)
        {
            return;
        }
        StopBesidePrey();
        _untilStrike -= seconds;
        _untilLook -= seconds;
        if (_untilLook > 0)
        {
            return;
        }
        _untilLook = LooksEvery;
        if (_goesHome)
        {
            ArriveHome();
        }
        else if (_prey != null)
        {
            Hunt(_prey);
        }
        else if (Zone.IsWatched)
        {
            _prey = _row.Tendency ? Zone.Nearest(this, SeesWithin, IsWorthIt) : null;
            Stroll();
        }
    }

    public override void Struck(Fighter by, int damage)
    {
        _wounds[by] = _wounds.GetValueOrDefault(by) + damage;
        if (!_goesHome && _prey is not { IsAlive: true })
        {
            _prey = by;
            _untilLook = 0;
        }
    }

    public override void Fall(Fighter by)
    {
        Way.Stop();
        Hero? winner = _wounds.Where(wound => wound.Key is Hero { IsAlive: true } && Zone.Find(wound.Key.Id) == wound.Key)
            .OrderByDescending(static wound => wound.Value).Select(static wound => wound.Key).FirstOrDefault() as Hero;
        Zone.Defeated(this, winner);
        double gone = End?.Gone ?? LiesFor;
        Zone.After(gone, () => Zone.Remove(this, EDisappearType.ED_Normal));
        if (Herd.Respawn > 0)
        {
            ComeBack(gone, Herd.Respawn);
        }
    }

    /// <summary>Brings the creature back after a while. If it is the only one of its kind, it comes sooner for players whose quest needs it.</summary>
    private void ComeBack(double after, double left)
    {
        double wait = Herd.Cells.Count > 1 ? left : Math.Min(left, Patience);
        Zone.After(after + wait, () =>
        {
            if (left > wait && !Zone.Heroes.Exists(hero => QuestRequests.Seeks(hero, Row)))
            {
                ComeBack(0, left - wait);
                return;
            }
            Zone.Spawn(Herd, _home);
            Zone.TellNews(_row.Respawn_Notice_Name, talk => Answers.SC_ZONE_MONSTER_GEN_NOTI(0, Zone.Map.Id, Row, talk));
        });
    }

    public bool IsHurtBy(Fighter fighter) => _wounds.ContainsKey(fighter);

    /// <summary>Whether this creature would attack a player who stands at that place, or is too strong for them.</summary>
    public bool Threatens(Hero hero, Vector3 there) =>
        IsAlive && (_row.Tendency || Level >= hero.Character.Level + CActorMonster.Stronger) && Vector3.Distance(_home, there) < SeesWithin;

    /// <summary>
    /// Whether the creature attacks the player by itself. It spares players of a much lower level; beside the road for new
    /// players, herons once felled them at first sight.
    /// </summary>
    private bool IsWorthIt(Hero hero) => Level - hero.Character.Level < CActorMonster.MuchStronger && !LeavesToGreat(hero);

    /// <summary>
    /// Whether a great creature fights this player, who needs room to step aside. Smaller ones stay away then, except those that
    /// the player has struck.
    /// </summary>
    private bool LeavesToGreat(Fighter prey) => !IsBoss && !_wounds.ContainsKey(prey)
        && Zone.Entities.OfType<Monster>().Any(great => great.IsBoss && great._prey == prey);

    /// <summary>
    /// Whether an area attack may hit this creature, too. Great creatures aren't drawn into a fight by chance, nor are creatures
    /// that are much too strong.
    /// </summary>
    public bool IsDrawnIn(Hero hero) => _prey != null || (!IsBoss && IsWorthIt(hero));

    private void Hunt(Fighter prey)
    {
        if (DistanceTo(_home) > GivesUpBeyond || !MayHunt(prey))
        {
            if (IsBoss && prey is { IsAlive: true, IsHidden: true } && DistanceTo(prey) < SeesWithin && !_wounds.Keys.Any(MayHunt))
            {
                Stop(); // waits for a hidden player for a moment, because at home it would heal completely
                return;
            }
            GiveUp();
            return;
        }
        if (_untilStrike > StrikesEvery)
        {
            return; // an area attack is on its way, and the creature stays until it hits
        }
        if (Way.Moves && !prey.Way.Moves && HasPlaceAt(prey))
        {
            return;
        }
        (float bodies, float away) = (Radius + prey.Radius, DistanceTo(prey));
        bool near = away <= bodies + StaysWithin;
        // players step out of a great creature by themselves
        bool inside = IsBoss ? !IsBesieged && away < Radius : away < bodies + Elbows.Creature;
        bool crowded = inside || (!Way.Moves && InTheWayOf(Position) != null);
        if ((!near || crowded) && Go(FreePlace(prey, near ? Math.Max(away, bodies + 2 * Elbows.Creature) : bodies + Reach * StandsAt)))
        {
            return;
        }
        if (!near)
        {
            return; // waits behind the others
        }
        if (Way.Moves)
        {
            Stop();
        }
        if (_untilStrike <= 0)
        {
            _untilStrike = StrikesEvery;
            Strike(prey);
        }
    }

    /// <summary>
    /// Stops the creature in front of its target. Both often run towards each other, and would otherwise meet in the same place.
    /// Great creatures also stop for targets that stand still.
    /// </summary>
    private void StopBesidePrey()
    {
        if (Way.Moves
            && _prey is { } prey
            && (IsBoss || prey.Way.Moves)
            && DistanceTo(prey) < Radius + prey.Radius + Elbows.Creature
            && Vector3.Dot(_place - Position, prey.Position - Position) > 0)
        {
            Stop();
        }
    }

    private bool MayHunt(Fighter prey) => prey is { IsAlive: true, IsHidden: false } && !(prey is Hero hero && hero.IsForgottenBy(this))
        && Zone.Find(prey.Id) == prey && DistanceTo(prey) <= GivesUpBeyond
        && (!Zone.Map.IsSafe(prey.Position) || _wounds.ContainsKey(prey)) && !LeavesToGreat(prey);

    /// <summary>
    /// Whether the place to which the creature walks is still good: free, and within reach of the target. Otherwise it would
    /// choose a new place again and again.
    /// </summary>
    private bool HasPlaceAt(Fighter prey)
    {
        float gap = prey.DistanceTo(_place) - Radius - prey.Radius;
        return gap >= Elbows.Creature && gap <= Reach && InTheWayOf(_place) == null;
    }

    /// <summary>The fighter who already has this place, or null. Of two creatures the newer one gives way, and bosses only give way to older creatures.</summary>
    private Fighter? InTheWayOf(Vector3 place)
    {
        bool GoesFirst(Fighter other) => other is Monster ? other.Id < Id : !IsBoss && !other.Way.Moves;
        return Zone.Entities.OfType<Fighter>().FirstOrDefault(other => GoesFirst(other) && Crowds(other, place));
    }

    private bool Crowds(Fighter other, Vector3 place)
    {
        Vector3 there = other is Monster { Way.Moves: true } going ? going._place : other.Position;
        float room = Radius + other.Radius + (other is Monster ? 0 : Elbows.Creature);
        return other != this && other.IsAlive && CGameUtility.Flat(there - place).Length() < room;
    }

    /// <summary>Finds a free place around a target: straight ahead, else beside the others, else behind them.</summary>
    private Vector3 FreePlace(Fighter around, float distance)
    {
        float farthest = distance + 2 * Rows * Radius;
        Fighter[] others = [.. Zone.Entities.OfType<Fighter>().Where(other => other.DistanceTo(around) < farthest + other.Radius)];
        Vector3 ahead = around.Position + distance * CGameUtility.FlatDirection(around.Position, Position);
        bool IsTaken(Vector3 there) => Array.Exists(others, other => Crowds(other, there));
        return Standing.Places(Zone.Map.Ground, around.Position, ahead, IsTaken, rings: Rows, apart: 2 * Radius)
            .FirstOrDefault(Position);
    }

    /// <summary>False if the creature is already there, or if no path leads there.</summary>
    private bool Go(Vector3 place)
    {
        if (DistanceTo(place) < Step || Zone.Path(Position, place) is not { } path)
        {
            return false;
        }
        _place = place;
        Way.Follow(path);
        Zone.TellMove(this);
        return true;
    }

    /// <summary>Attacks the target. Every third attack is a strong one.</summary>
    private void Strike(Fighter prey)
    {
        bool strong = ++_strikes % StrongBlow == 0;
        uint[] skills = [.. _row.Skill_Index.Where(static skill => skill != 0)];
        if (skills.Length == 0)
        {
            return;
        }
        uint skill = strong ? skills[^1] : skills[0];
        float blow = Zone.Data.MonsterSkills.GetValueOrDefault(skill).Damage_Value;
        blow *= (strong && skills.Length == 1 ? 2 : 1) * (float)Blows.Plain(Level) / Blows.Plain(Math.Max(1, _row.Level));
        LookAt(prey.Position);
        if (strong && Zone.Data.Slams.TryGetValue(Row, out Slam? slam))
        {
            _untilStrike = slam.After + StrikesEvery;
            Zone.Strike(this, skill, ESkillTableType.ST_MONSTER_SKILL, prey, [], blow, 0);
            IEnumerable<Vector3> others = Zone.Heroes
                .Where(hero => hero != prey && hero.IsAlive)
                .Select(static hero => hero.Position);
            Zone.Strike(this, slam, [prey.Position, .. others], blow, fighter => IsAlive && fighter is Hero);
            return;
        }
        uint affliction = strong ? Zone.Data.Afflictions.GetValueOrDefault(skill) : 0;
        Zone.Strike(this, skill, ESkillTableType.ST_MONSTER_SKILL, prey, [prey], blow, affliction);
    }

    /// <summary>Called when a player is suddenly elsewhere, for example after a dash. The damage they did still counts.</summary>
    public void Lose(Hero traveller)
    {
        if (IsAlive && _prey == traveller)
        {
            GiveUp();
            Zone.TellAgain(this);
        }
    }

    /// <summary>Turns to the nearest other attacker, or goes home if there is none.</summary>
    private void GiveUp()
    {
        _prey = DistanceTo(_home) > GivesUpBeyond ? null : _wounds.Keys.Where(other => other != _prey && MayHunt(other)).MinBy(DistanceTo);
        if (_prey == null)
        {
            GoHome();
        }
    }

    private void GoHome()
    {
        _prey = null;
        _goesHome = true;
        _place = _home;
        // otherwise revived players who come back would fall at the first hit
        _strikes = 0;
        Caught = [];
        _wounds.Clear();
        Way.Follow(Zone.Path(Position, _home) ?? [_home]);
        Zone.TellMove(this);
    }

    private void ArriveHome()
    {
        if (Way.Moves)
        {
            return;
        }
        _goesHome = false;
        if (!IsBesieged)
        {
            Zone.Heal(this);
        }
    }

    private void Stroll()
    {
        _untilStroll -= LooksEvery;
        if (Way.Moves || !_row.Is_Move || IsBoss)
        {
            return;
        }
        if (InTheWayOf(Position) is { } other)
        {
            Go(FreePlace(other, Radius + other.Radius + 2 * Elbows.Creature));
        }
        else if (_untilStroll <= 0)
        {
            _untilStroll = 5 + Zone.Luck.NextDouble() * 10;
            var aside = new Vector3(Zone.Luck.NextSingle() - 0.5f, 0, Zone.Luck.NextSingle() - 0.5f);
            Vector3 goal = NavGrid.Middle(_home + aside * 2 * StrollsWithin);
            if (!Zone.Entities.OfType<Fighter>().Any(fighter => Crowds(fighter, goal)))
            {
                Go(goal);
            }
        }
    }
}
