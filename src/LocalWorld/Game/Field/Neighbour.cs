namespace Tiv.LocalWorld.Game;

/// <summary>A player who is controlled by the world. They stroll near their home, or join a party.</summary>
internal sealed class Neighbour : Fighter
{
    private const float Around = 6, Behind = 3, Aside = 2.5f;

    /// <summary>Distance at which a walking neighbour notices people in the way.</summary>
    private const float Ahead = 2.5f;

    /// <summary>Tolerance, in metres, so that neighbours who already stand close to somebody can walk away.</summary>
    private const float Hair = 0.05f;
    private const int Tries = 24;
    private const double LooksEvery = 0.5, StrikesEvery = 2;

    /// <summary>In metres. Party members attack what their leader fights up to this far away; archers shoot from afar.</summary>
    private const float HelpsWithin = 12;

    /// <summary>
    /// In seconds. How long a party member lies after a fall, and how long after the last hit they recover. Area attacks spare
    /// them, so it has to be longer than a great creature takes for one.
    /// </summary>
    private const double LiesFor = 60, RecoversAfter = 10;

    /// <summary>The health of a party member, compared with that of a player of the leader's level.</summary>
    private const int Toughness = 3;

    /// <summary>Damage of a party member, compared with an ordinary hit. Most of the fight is left to the player.</summary>
    private const float Helps = 0.5f;
    private readonly float _runs, _reach;
    private readonly uint _blow;
    private double _rests, _looks, _untilStrike, _untilUp, _untilWell;

    /// <summary>The map where the neighbour lives; null until they first leave it.</summary>
    private Zone? _town;

    public Neighbour(NeighbourRow row, GameData data, Vector3 home) : base(row.Uid, EObjectBaseType.OT_ACTOR_PLAYER)
    {
        Row = row;
        Home = home;
        Position = home;
        Level = row.Level;
        MaxHealth = Health = HealthAt(row.Level, data);
        _runs = data.Players[row.Class].PlayerStat.Run_Speed;
        _reach = data.Players[row.Class].PlayerStat.Attackable_Range;
        _blow = data.Skills.Values.First(FightRequests.IsPlain).Index;
    }

    public NeighbourRow Row { get; }
    public Vector3 Home { get; }

    /// <summary>The player whom the neighbour follows and helps in fights, while both are on the same map; null for none.</summary>
    public Hero? Follows { get; private set; }
    public override bool Runs => Follows != null;
    protected override float PlainSpeed => Follows != null ? _runs : _runs * 0.5f;

    /// <summary>Looked up each time, because neighbours can change guilds.</summary>
    public Guild? Guild => Zone.World.Guilds.Of(Row.Uid);

    public override CNetData.CWorldObjData Record() => Living(Outfit.Dress(new CNetData.CPlayerData
    {
        m_nPlayerUID = Row.Uid,
        m_strPlayerName = Row.Name,
        m_bClass = Row.Class,
        m_bHair = Row.Hair,
        m_nGuildUID = Guild?.Uid ?? 0,
        m_sGuildMark = Guild?.Mark ?? 0,
        m_nTitleIndex = Row.Title,
        m_byAlignment = (byte)EPlayerAlignment.PA_NORMAL,
        m_nOriginWorld = Row.World,
        m_byHaveCastleMaster = (byte)(Zone.World.Guilds.IsLord(Row.Uid) ? 1 : 0),
    }, Zone.Data, Level));

    /// <summary>Follows a player. Neighbours who invite players also follow them to other maps, if everybody may go there; all others stay in town.</summary>
    public void Join(Hero leader)
    {
        Follows = leader;
        if (!leader.IsInField || !IsAlive)
        {
            return; // one of them is on a journey or has fallen, and the neighbour follows afterwards
        }
        if (Row.Party.What != "invites" || !leader.Zone.Rules.IsForAll)
        {
            GoHome();
        }
        else if (Zone != leader.Zone)
        {
            MoveTo(leader.Zone, leader.Position);
        }
    }

    public void Part()
    {
        Follows = null;
        MaxHealth = HealthAt(Level, Zone.Data);
        if (!IsAlive)
        {
            GetUp();
        }
        Health = MaxHealth;
        GoHome();
    }

    private int HealthAt(int level, GameData data) => data.Level(Row.Class, level).Max_HP;

    private void GoHome()
    {
        if (_town != null && Zone != _town)
        {
            MoveTo(_town, Home);
        }
    }

    private void MoveTo(Zone zone, Vector3 place)
    {
        _town ??= Zone;
        Zone.Remove(this, EDisappearType.ED_Teleport);
        Way.Stop();
        (Zone, Position) = (zone, place);
        Position = Beside(place) is { } free ? Zone.Path(place, free)?[^1] ?? place : place;
        zone.Add(this);
    }

    /// <summary>Stops for a player who has selected this neighbour, and may want to talk.</summary>
    public void Attend()
    {
        const double Patience = 15;
        if (Follows == null)
        {
            Stop();
            _rests = Patience;
        }
    }

    public override void Tick(double seconds)
    {
        base.Tick(seconds);
        _untilWell -= seconds;
        if (!IsAlive)
        {
            if ((_untilUp -= seconds) <= 0)
            {
                GetUp();
            }
            return;
        }
        if ((_looks -= seconds) > 0)
        {
            return;
        }
        _looks = LooksEvery;
        _untilStrike -= LooksEvery;
        if (Follows is { } leader && leader.Zone == Zone)
        {
            if (PreyOf(leader) is { } prey)
            {
                Help(leader, prey);
            }
            else
            {
                if (_untilWell <= 0)
                {
                    MaxHealth = Toughness * HealthAt(leader.Level, Zone.Data);
                    Zone.Heal(this); // between fights, neighbours heal completely
                }
                KeepUp(leader);
            }
        }
        else if (Way.Moves)
        {
            GoRound();
        }
        else if (Zone.IsWatched && ((_rests -= LooksEvery) <= 0 || IsInside(Position)))
        {
            _rests = 3 + Zone.Luck.NextDouble() * 9;
            Stroll();
        }
    }

    /// <summary>Walks to a free place nearby. The path leads past people, not through them.</summary>
    private bool Stroll()
    {
        Vector3[] others = [.. Others(within: 3 * Around)];
        for (int i = 0; i < Tries; i++)
        {
            // if there is no free place near home, a step aside is enough
            (Vector3 middle, float far) = i < Tries / 2 ? (Home, Around) : (Position, Aside);
            // every second try accepts a narrower gap, for example beside a stall
            float room = i % 2 > 0 && IsInside(Position) ? Elbows.Inside : Elbows.Stranger;
            Vector3 goal = NavGrid.Middle(middle + new Vector3(Zone.Luck.NextSingle() - 0.5f, 0, Zone.Luck.NextSingle() - 0.5f) * 2 * far);
            if (!Array.Exists(others, other => CGameUtility.Flat(other - goal).Length() < Elbows.Stranger)
                // outside a safe area the neighbour would look as if they could be fought
                && (Zone.Map.IsSafe(goal) || !Zone.Map.IsSafe(Home))
                && Zone.Path(Position, goal) is { } path
                && !Array.Exists(others, other => Touches(path, other, float.MaxValue, room)))
            {
                Way.Follow(path);
                Zone.TellMove(this);
                return true;
            }
        }
        return false;
    }

    /// <summary>Chooses another path if somebody has stopped on the present one.</summary>
    private void GoRound()
    {
        if (Others(within: Ahead + Elbows.Stranger).Any(other => Touches(Way.Corners, other, Ahead)) && !Stroll() && !IsInside(Position))
        {
            Stop();
        }
    }

    /// <summary>Places of the people nearby. For those who are walking, it is their destination.</summary>
    private IEnumerable<Vector3> Others(float within) => Zone.Entities
        .Where(other => other != this && other is Person { StandsInTheWay: true } or Hero or Neighbour)
        .Select(static other => other is Neighbour { Way.IsPath: true } going ? going.Way.Corners[^1] : other.Position)
        .Where(place => DistanceTo(place) < within);

    private bool IsInside(Vector3 place, float room = Elbows.Inside) =>
        Others(within: Behind + Around).Any(other => CGameUtility.Flat(other - place).Length() < room);

    /// <param name="path">The path, without its beginning.</param>
    /// <param name="other">Place of a person.</param>
    /// <param name="within">Length of the path to check.</param>
    private bool Touches(IEnumerable<Vector3> path, Vector3 other, float within, float room = Elbows.Stranger)
    {
        room = Math.Min(room, DistanceTo(other) - Hair);
        Vector3 from = Position;
        foreach (Vector3 corner in path)
        {
            Vector3 leg = CGameUtility.Flat(corner - from);
            float length = leg.Length();
            leg *= length > within ? within / length : 1;
            if (CGameUtility.Passes(from, from + leg, other) < room)
            {
                return true;
            }
            if ((within -= length) <= 0)
            {
                return false;
            }
            from = corner;
        }
        return false;
    }

    private Monster? PreyOf(Hero leader) => Zone.Entities.OfType<Monster>()
        .Where(creature => leader.IsAlive && creature.IsAlive && creature.IsHurtBy(leader) && creature.DistanceTo(leader) < HelpsWithin)
        .MinBy(DistanceTo);

    /// <summary>Fights beside the player, never in the same place, because seen from above one would hide the other.</summary>
    private void Help(Hero leader, Monster prey)
    {
        float reach = _reach + Radius + prey.Radius;
        IEnumerable<Vector3> round = FreeRound(prey.Position, reach * 0.8f);
        // in a crowd without a free place, the neighbour attacks from where they are
        if (DistanceTo(prey) > reach || (IsInside(Position, Elbows.Stranger) && round.Any()))
        {
            Vector3 place = round
                .DefaultIfEmpty(prey.Position)
                .MinBy(place => (CGameUtility.Passes(Position, place, leader.Position) < Elbows.Inside, DistanceTo(place)));
            GoTo(place);
            return;
        }
        if (Way.Moves)
        {
            Stop();
        }
        if (_untilStrike <= 0)
        {
            _untilStrike = StrikesEvery;
            LookAt(prey.Position);
            Zone.Strike(this, _blow, ESkillTableType.ST_PLAYER_SKILL, prey, [prey], Blows.Plain(leader.Level) * Helps, 0);
        }
    }

    private void KeepUp(Hero leader)
    {
        if (DistanceTo(leader) > Behind)
        {
            GoTo(leader.Position);
        }
        else if (IsInside(Position, Elbows.Stranger) && Beside(leader.Position) is { } free)
        {
            GoTo(free);
        }
        else if (Way.Moves)
        {
            Stop();
        }
    }

    private void GoTo(Vector3 goal)
    {
        if (Zone.Path(Position, goal) is { } path)
        {
            Way.Follow(path);
            Zone.TellMove(this);
        }
    }

    /// <summary>A free place beside somebody; null in a crowd.</summary>
    private Vector3? Beside(Vector3 middle) => FreeRound(middle, Aside).Select(static place => (Vector3?)place).FirstOrDefault();

    /// <summary>Free places around a point. The first direction is random, because not every place can be reached.</summary>
    private IEnumerable<Vector3> FreeRound(Vector3 middle, float away)
    {
        (float sin, float cos) = MathF.SinCos(Zone.Luck.NextSingle() * MathF.Tau);
        return Standing.Places(Zone.Map.Ground, middle, middle + away * new Vector3(sin, 0, cos),
            place => IsInside(place, Elbows.Stranger), Tries);
    }

    public override void Struck(Fighter by, int damage) => _untilWell = RecoversAfter;

    /// <summary>A party member lies on the ground for a while. All others can't be beaten.</summary>
    public override void Fall(Fighter by)
    {
        Way.Stop();
        (Health, _untilUp) = Follows == null ? (MaxHealth, 0) : (0, LiesFor);
    }

    /// <summary>Appears anew, beside the leader if they are still there.</summary>
    private void GetUp()
    {
        Health = MaxHealth;
        MoveTo(Zone, Follows is { } near && near.Zone == Zone ? near.Position : Position);
        if (Follows is { } leader)
        {
            Join(leader);
        }
    }
}
