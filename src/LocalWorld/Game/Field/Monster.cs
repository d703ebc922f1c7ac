namespace Tiv.LocalWorld.Game;

/// <summary>
/// A creature: stands about, notices, chases, strikes, gives up and walks home. Falls, and comes back as another one.
/// </summary>
internal sealed class Monster : Fighter
{
    /// <summary>Automatic fighting takes whoever is nearest: those who stroll farther lead hunters from herd to herd.</summary>
    public const float StrollsWithin = 1.5f;

    private const float SeesWithin = 8, GivesUpBeyond = 25;
    private const double StrikesEvery = 2, LooksEvery = 0.5, LiesFor = 4, Patience = 20;
    private const int StrongBlow = 3;
    private const float StepsAside = 2;

    /// <summary>In the midst of a crowd it stays where it is, also for those who strike it from afar: it would lie on piers, and on the others.</summary>
    private const float ReachesAll = 12;

    /// <summary>Of its reach, from body to body: a step of its prey doesn't set it going again.</summary>
    private const float StandsAt = 0.7f;

    /// <summary>So many stand around somebody, one behind the other.</summary>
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
        (_row, Herd, _home, Position, Radius) = (row, herd, home, home, radius);
        Level = (byte)Math.Clamp(herd.Level != 0 ? herd.Level : row.Level, 1, byte.MaxValue);
        // a creature raised to another level keeps as many blows as its kind has
        MaxHealth = Health = Math.Max(1, row.Max_HP * Math.Max(1, herd.Lives) * Blows.Plain(Level) / Blows.Plain(Math.Max(1, row.Level)));
    }

    public Herd Herd { get; }
    public uint Row => _row.Index;

    public End? End => Zone.Data.Ends.GetValueOrDefault(Row);
    public bool IsBoss => _row.Grade == EMonsterType.MT_BOSS;

    /// <summary>A crowd strikes it, whose blows are counted together: it finds no rest when its prey has fallen.</summary>
    public bool IsBesieged { get; set; }
    public override float Radius { get; }
    public override bool Runs => _prey != null || _goesHome;
    protected override float PlainSpeed => Runs ? 3.5f : 1.2f;

    public float Reach => _row.Attack_Type == EFightType.LONG_RANGE ? 8 : 1.5f;

    /// <summary>A boss that strikes places stays for whoever has just stepped out of there: it would follow them at every blow, up to the next herd or behind an arch.</summary>
    private float StaysWithin => IsBesieged ? ReachesAll
        : !IsBoss || !Zone.Data.Slams.TryGetValue(Row, out Slam? slam) ? Reach
        : MathF.Max(Reach, slam.AllRound > 0 ? slam.AllRound + StepsAside - Radius : Reach + slam.Radius + StepsAside);

    /// <summary>Whom its last blow on places has hit, and how many of them in a row.</summary>
    public Dictionary<Fighter, int> Caught { get; set; } = [];

    public override CNetData.CWorldObjData Record() =>
        Living(new CNetData.CMonsterData { m_nTargetOID = _prey?.Id ?? 0, m_nIndex = _row.Index, m_nBatchIdx = Herd.Index, m_isStop = true });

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

    /// <summary>Of whom there is only one comes back sooner as soon as somebody's quest leads there.</summary>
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

    /// <summary>Whoever stood there would soon be struck by it, or begin a fight that can't be won.</summary>
    public bool Threatens(Hero hero, Vector3 there) => IsAlive && (_row.Tendency || Level >= hero.Character.Level + CActorMonster.Stronger) && Vector3.Distance(_home, there) < SeesWithin;

    /// <summary>Whoever reads its name in red is left alone: beside the newcomers' road herons felled them before they saw any.</summary>
    private bool IsWorthIt(Hero hero) => Level - hero.Character.Level < CActorMonster.MuchStronger;

    /// <summary>A wide blow at somebody else brings nobody into the fight whom the hero couldn't stand against.</summary>
    public bool IsDrawnIn(Hero hero) => _prey != null || IsWorthIt(hero);

    private void Hunt(Fighter prey)
    {
        if (DistanceTo(_home) > GivesUpBeyond || !MayHunt(prey))
        {
            if (IsBoss && prey is { IsAlive: true, IsHidden: true } && DistanceTo(prey) < SeesWithin && !_wounds.Keys.Any(MayHunt))
            {
                Stop(); // it looks round: at home it would be whole again, for a moment in the fog
                return;
            }
            GiveUp();
            return;
        }
        if (_untilStrike > StrikesEvery)
        {
            return; // it strikes the place where it stands
        }
        if (Way.Moves && !prey.Way.Moves && HasPlaceAt(prey))
        {
            return;
        }
        (float bodies, float away) = (Radius + prey.Radius, DistanceTo(prey));
        bool near = away <= bodies + StaysWithin;
        bool inside = IsBoss ? !IsBesieged && away < Radius : away < bodies + Elbows.Creature; // whoever is beside a great one steps back by themselves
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

    /// <summary>It and its prey often run towards each other: between two looks one would stand in the other. Great ones don't go through those who stand still either.</summary>
    private void StopBesidePrey()
    {
        if (Way.Moves && _prey is { } prey && (IsBoss || prey.Way.Moves) && DistanceTo(prey) < Radius + prey.Radius + Elbows.Creature && Vector3.Dot(_place - Position, prey.Position - Position) > 0)
        {
            Stop();
        }
    }

    private bool MayHunt(Fighter prey) => prey is { IsAlive: true, IsHidden: false } && !(prey is Hero hero && hero.IsForgottenBy(this))
        && Zone.Find(prey.Id) == prey && DistanceTo(prey) <= GivesUpBeyond
        && (!Zone.Map.IsSafe(prey.Position) || _wounds.ContainsKey(prey));

    /// <summary>Where it goes nobody else will stand, and it can strike from there: whoever thought again at each look would shuffle back and forth.</summary>
    private bool HasPlaceAt(Fighter prey) => prey.DistanceTo(_place) - Radius - prey.Radius is var gap && gap >= Elbows.Creature && gap <= Reach && InTheWayOf(_place) == null;

    /// <summary>Of two creatures in the same place the newer one goes. Bosses make way for nobody else.</summary>
    private Fighter? InTheWayOf(Vector3 place) => Zone.Entities.OfType<Fighter>().FirstOrDefault(other => (other is Monster ? other.Id < Id : !IsBoss && !other.Way.Moves) && Crowds(other, place));

    private bool Crowds(Fighter other, Vector3 place) => other != this && other.IsAlive
        && CGameUtility.Flat((other is Monster { Way.Moves: true } going ? going._place : other.Position) - place).Length() < Radius + other.Radius + (other is Monster ? 0 : Elbows.Creature);

    /// <summary>Straight ahead, else to one side or the other of those who stand there already, else behind them.</summary>
    private Vector3 FreePlace(Fighter around, float distance)
    {
        float farthest = distance + 2 * Rows * Radius;
        Fighter[] others = [.. Zone.Entities.OfType<Fighter>().Where(other => other.DistanceTo(around) < farthest + other.Radius)];
        return Standing.Places(Zone.Map.Ground, around.Position, around.Position + distance * CGameUtility.FlatDirection(around.Position, Position), there => Array.Exists(others, other => Crowds(other, there)),
            rings: Rows, apart: 2 * Radius).FirstOrDefault(Position);
    }

    /// <summary>False if it is there already, or no way leads there.</summary>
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

    /// <summary>Every third blow is the strong one.</summary>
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
            Zone.Strike(this, slam, [prey.Position, .. Zone.Heroes.Where(hero => hero != prey && hero.IsAlive).Select(static hero => hero.Position)], blow, fighter => IsAlive && fighter is Hero);
            return;
        }
        Zone.Strike(this, skill, ESkillTableType.ST_MONSTER_SKILL, prey, [prey], blow, strong ? Zone.Data.Afflictions.GetValueOrDefault(skill) : 0);
    }

    /// <summary>Somebody is suddenly elsewhere. What they did to it still counts.</summary>
    public void Lose(Hero traveller)
    {
        if (IsAlive && _prey == traveller)
        {
            GiveUp();
            Zone.TellAgain(this);
        }
    }

    /// <summary>Turns to whoever else has hurt it, or home.</summary>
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
        (_prey, _goesHome, _place) = (null, true, _home);
        (_strikes, Caught) = (0, []); // whoever got up and came back fell at the first blow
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
            Vector3 goal = NavGrid.Middle(_home + new Vector3(Zone.Luck.NextSingle() - 0.5f, 0, Zone.Luck.NextSingle() - 0.5f) * 2 * StrollsWithin);
            if (!Zone.Entities.OfType<Fighter>().Any(fighter => Crowds(fighter, goal)))
            {
                Go(goal);
            }
        }
    }
}
