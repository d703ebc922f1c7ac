namespace Tiv.LocalWorld.Game;

/// <summary>
/// A fighter of another side who is controlled by the world. They follow their side's target, attack enemies nearby, leave areas
/// that will be attacked, and come back to their start after a fall.
/// </summary>
internal sealed class Rival : Fighter
{
    public const int FirstUid = 60_000;
    private const float SeesWithin = 7;

    /// <summary>Least damage of a hit, as a share of an opponent's health. Potions give back a share as well, so weaker hits would never beat a healthy player.</summary>
    private const float Wounds = 0.11f;

    private const double LooksEvery = 0.5, LiesFor = 3, SwingsEvery = 1.8;
    private readonly CGameTable.SPlayerData _calling;

    /// <summary>Attacks in turn: ordinary ones, and then one that shows the fighter's class.</summary>
    private readonly uint[] _skills;
    private int _strikes;
    private readonly Vector3 _home;
    private float _blow;
    private double _untilLook;
    private double _untilStrike;
    private Fighter? _goal;
    private bool _gone;

    /// <param name="number">Number of the fighter, beginning with 1 and unique in the war.</param>
    /// <param name="known">The neighbour who fights; null for somebody unknown.</param>
    public Rival(int number, GameData data, byte level, byte team, Vector3 home, NeighbourRow? known = null)
        : base((uint)(FirstUid + number), EObjectBaseType.OT_ACTOR_PLAYER)
    {
        Number = number;
        Name = known?.Name ?? data.Wars.Crews[number % data.Wars.Crews.Count];
        Class = known?.Class ?? ClassOf(number);
        Level = level;
        Team = team;
        Position = home;
        _home = home;
        MaxHealth = Health = data.Level(Class, level).Max_HP;
        _blow = Blows.Plain(level);
        _calling = data.Players[Class];
        bool IsAttack(CGameTable.SSkillData skill) =>
            skill.m_Skill_Type == ESkillType.ST_Attack && CGameUtility.IsUseClassPrivate((EPlayerClass)Class, skill.m_Use_Class);
        _skills =
        [
            .. data.Skills.Values.Where(FightRequests.IsPlain).Select(static skill => skill.Index),
            .. data.Skills.Values.Where(IsAttack).Take(1).Select(static skill => skill.Index),
        ];
    }

    public static byte ClassOf(int number) => (byte)(2 + number % 7);

    public int Number { get; }
    public string Name { get; }
    public byte Class { get; }
    public uint Guild { get; init; }
    public short Mark { get; init; }
    public int World { get; init; } = 1;

    /// <summary>The fighter is paid by another guild.</summary>
    public bool IsHired { get; init; }

    /// <summary>The present target of the fighter's side.</summary>
    public Func<Fighter?> Aim { get; init; } = static () => null;

    /// <summary>Enemies whom the fighter doesn't attack.</summary>
    public Func<Fighter, bool> Spares { get; init; } = static _ => false;

    /// <summary>Seconds until the fighter is back after a fall; 0 means never.</summary>
    public double ComesBackAfter { get; init; } = 10;

    /// <summary>Seconds between two attacks.</summary>
    public double StrikesEvery { get; init; } = SwingsEvery;

    /// <summary>
    /// The attacks are only shown, and do no damage, because that of all fighters is counted as one sum. Nobody attacks this
    /// fighter, but they still leave marked areas.
    /// </summary>
    public bool OnlySwings { get; set; }

    /// <summary>False while the fighter waits for the start.</summary>
    public bool IsReady { get; init; } = true;
    protected override float PlainSpeed => _calling.PlayerStat.Run_Speed;

    public override CNetData.CWorldObjData Record() => Living(Outfit.Dress(new CNetData.CPlayerData
    {
        m_nPlayerUID = Id,
        m_strPlayerName = Name,
        m_bClass = Class,
        m_bHair = (byte)(Class * 10 + 1 + Number % 2),
        m_nGuildUID = Guild,
        m_sGuildMark = Mark,
        m_byAlignment = (byte)EPlayerAlignment.PA_NORMAL,
        m_nOriginWorld = World,
        m_blOccupyWanted = IsWanted,
        m_blMercenary = IsHired,
        m_nNonameNum = Number % 1000, // the client shows three digits; helpers have the number of their contract
    }, Zone.Data, Level));

    public override void Tick(double seconds)
    {
        base.Tick(seconds);
        _untilStrike -= seconds;
        // checked in each step, because two fighters who run towards each other would run through each other
        bool met = _goal != null && Way.Moves && IsInReach(_goal);
        if (!IsAlive || !IsReady || ((_untilLook -= seconds) > 0 && !met))
        {
            return;
        }
        _untilLook = LooksEvery;
        if (IsThreatened(Position) || Crowding().Any())
        {
            if (!IsSteppingOut)
            {
                StepOut();
            }
            return;
        }
        if (OnlySwings && !Way.Moves && DistanceTo(_home) > Elbows.Beside && IsFree(_home) && !LeadsThrough(_home))
        {
            GoHome(); // otherwise fighters who leave one area after another would end up in one place
            return;
        }
        Fighter? near = Zone.NearestEnemy(this, SeesWithin) is { } enemy && !Spares(enemy) ? enemy : null;
        Fighter? marked = Zone.World.Get<Siege>().Marked(Guild) is { } prey && prey.Zone == Zone && prey.Team != Team ? prey : null;
        _ = Attack(marked) || Attack(near) || Attack(Aim());
    }

    /// <summary>Strikes an enemy, or walks there. False if there is none, or no path to them.</summary>
    private bool Attack(Fighter? prey)
    {
        if (prey is not { IsAlive: true })
        {
            return false;
        }
        if (IsInReach(prey))
        {
            Strike(prey);
            return true;
        }
        return GoTo(prey);
    }

    /// <summary>The fighter is leaving an attacked area. Turning back because the place was taken would lead into the attack.</summary>
    private bool IsSteppingOut => _goal == null && Way.IsPath && !IsThreatened(Way.Corners[^1]);

    private bool IsInReach(Fighter prey) => Reaches(prey, Position);

    private bool Reaches(Fighter prey, Vector3 from) =>
        prey.DistanceTo(from) <= _calling.PlayerStat.Attackable_Range + Radius + prey.Radius;

    /// <summary>Walks to an enemy. False if there is no path to them.</summary>
    private bool GoTo(Fighter prey)
    {
        if (Zone.Path(Position, prey.Position) is not { } path || !Reaches(prey, path[^1]))
        {
            return false;
        }
        if (!IsThreatened(prey.Position))
        {
            Follow(path, prey);
        }
        else if (Way.Moves)
        {
            Stop(); // waits until the attack is over
        }
        return true;
    }

    private void Follow(List<Vector3> path, Fighter? goal = null)
    {
        _goal = goal;
        Way.Follow(path);
        Zone.TellMove(this);
    }

    /// <summary>Goes to the nearest safe and free place, if possible one within reach of the target.</summary>
    private void StepOut()
    {
        Fighter? aim = Aim();
        Fighter[] others = [.. Zone.Entities.OfType<Fighter>().Where(other => other != this && other.IsAlive)];
        IEnumerable<Vector3> Around(Vector3 position, float radius) =>
            Standing.Places(Zone.Map.Ground, position, position + (radius + Elbows.Beside) * Vector3.UnitZ, IsTaken);
        Vector3[] places = [.. Zone.Entities
            .OfType<Sign>()
            .Select(static sign => (sign.Position, sign.Radius))
            .Concat(Crowding().Select(static other => (other.Position, other.Radius)))
            .SelectMany(left => Around(left.Position, left.Radius))];
        if (places.Length > 0
            && Zone.Path(Position, places.MinBy(place => (aim != null && !Reaches(aim, place), DistanceTo(place)))) is { } path)
        {
            Follow(path);
        }

        bool IsTaken(Vector3 place) =>
            IsThreatened(place)
                || BodiesAt(place).Any()
                || (OnlySwings && LeadsThrough(place))
                || Array.Exists(others, other => other.DistanceTo(place) < Elbows.Beside);
    }

    private bool IsFree(Vector3 place) =>
        !IsThreatened(place) && !Zone.Heroes.Any(hero => hero.IsAlive && hero.DistanceTo(place) < Elbows.Beside);

    private bool IsThreatened(Vector3 place) =>
        Zone.Entities.OfType<Sign>().Any(sign => sign.Radius > 0 && sign.DistanceTo(place) < sign.Radius + Radius);

    /// <summary>Others who stand in the same place: players and fighters who have stopped here, and great creatures that have moved here.</summary>
    private IEnumerable<Fighter> Crowding() =>
        Zone.Entities
            .OfType<Fighter>()
            .Where(other =>
                other is Hero or Rival
                    && other is { IsAlive: true, Way.Moves: false }
                    && other != this
                    && DistanceTo(other) < Elbows.InsideFighter)
            .Concat<Fighter>(OnlySwings ? [] : BodiesAt(Position));

    private IEnumerable<Monster> BodiesAt(Vector3 place) =>
        Zone.Entities.OfType<Monster>().Where(creature => creature.Radius > Elbows.Beside && creature.DistanceTo(place) < creature.Radius);

    /// <summary>Whether the straight way to a place leads through a great creature.</summary>
    private bool LeadsThrough(Vector3 place) =>
        Zone.Entities
            .OfType<Monster>()
            .Any(creature => creature.Radius > Elbows.Beside && CGameUtility.Passes(Position, place, creature.Position) < creature.Radius);

    private void Strike(Fighter prey)
    {
        if (Way.Moves)
        {
            Stop();
        }
        if (_untilStrike <= 0)
        {
            _untilStrike = OnlySwings ? SwingsEvery : StrikesEvery;
            LookAt(prey.Position);
            Fighter[] alsoHit = OnlySwings ? [] : [prey];
            Zone.Strike(this, _skills[_strikes++ % _skills.Length], ESkillTableType.ST_PLAYER_SKILL, prey, alsoHit, _blow, 0);
        }
    }

    /// <summary>Adapts the fighter's strength to a player with their equipment, multiplied by a factor.</summary>
    public void Match(Hero hero, float times)
    {
        Level = hero.Level;
        MaxHealth = (int)(hero.MaxHealth * times);
        _blow = MathF.Max(hero.Ability.m_nAttack_Power, Wounds * hero.MaxHealth) * times;
        Health = MaxHealth;
    }

    public void GoHome()
    {
        if (Zone.Path(Position, _home) is { } path)
        {
            Follow(path);
        }
    }

    /// <summary>Removes the fighter for good.</summary>
    public void Leave()
    {
        _gone = true;
        Zone.Remove(this, EDisappearType.ED_Normal);
    }

    public override void Fall(Fighter by)
    {
        Way.Stop();
        Zone zone = Zone;
        zone.After(LiesFor, () => zone.Remove(this, EDisappearType.ED_Normal));
        if (ComesBackAfter > 0)
        {
            zone.After(LiesFor + ComesBackAfter, () =>
            {
                if (!_gone)
                {
                    (Health, Position) = (MaxHealth, _home);
                    zone.Add(this);
                }
            });
        }
    }
}
