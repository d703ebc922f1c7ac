namespace Tiv.LocalWorld.Game;

/// <summary>Another player, whom the world itself plays: strolls about near home.</summary>
internal sealed class Neighbour : Fighter
{
    private const float Around = 6, Behind = 3, Aside = 2.5f;

    /// <summary>So far ahead somebody is noticed who has stopped in the way.</summary>
    private const float Ahead = 2.5f;

    /// <summary>Nobody insists on so small a difference: who stands close to somebody may still leave.</summary>
    private const float Hair = 0.05f;
    private const int Tries = 24;
    private const double LooksEvery = 0.5, StrikesEvery = 2;

    /// <summary>A companion leaves the leader's fights to the leader.</summary>
    private const float Helps = 0.5f;
    private readonly float _runs, _reach;
    private readonly uint _blow;
    private double _rests, _looks, _untilStrike;

    /// <summary>Where it lives; null until it has left for the first time.</summary>
    private Zone? _town;

    public Neighbour(NeighbourRow row, GameData data, Vector3 home) : base(row.Uid, EObjectBaseType.OT_ACTOR_PLAYER)
    {
        (Row, Home, Position, Level) = (row, home, home, row.Level);
        MaxHealth = Health = data.Level(row.Class, row.Level).Max_HP;
        (_runs, _reach) = (data.Players[row.Class].PlayerStat.Run_Speed, data.Players[row.Class].PlayerStat.Attackable_Range);
        _blow = data.Skills.Values.First(FightRequests.IsPlain).Index;
    }

    public NeighbourRow Row { get; }
    public Vector3 Home { get; }

    /// <summary>Walks behind somebody, and helps in fights, as long as both are on the same map.</summary>
    public Hero? Follows { get; private set; }
    public override bool Runs => Follows != null;
    protected override float PlainSpeed => Follows != null ? _runs : _runs * 0.5f;

    /// <summary>They may have gone to another one.</summary>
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

    /// <summary>To the leader's map. Those who ask others along go wherever anybody may walk about; the rest never leave town.</summary>
    public void Join(Hero leader)
    {
        Follows = leader;
        if (!leader.IsInField)
        {
            return; // on the way; they follow as soon as it is known where to
        }
        if (Row.Party.What != "invites" || !IsForAll(Zone.Data.Maps[leader.Zone.Map.Id].MapType))
        {
            GoHome();
        }
        else if (Zone != leader.Zone)
        {
            MoveTo(leader.Zone, leader.Position);
        }
    }

    /// <summary>Elsewhere sides fight, or a clock runs, or a guild is at home.</summary>
    private static bool IsForAll(EMapType place) => place is EMapType.MT_TOWN or EMapType.MT_CASTLE_NORMAL or EMapType.MT_CROSSWORLD_TOWN
        or EMapType.MT_FIELD or EMapType.MT_OPEN_DUNGEON or EMapType.MT_SEASON_DUNGEON;

    public void Part()
    {
        Follows = null;
        GoHome();
    }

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

    /// <summary>Somebody looks at them, and may have something to say.</summary>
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
                Zone.Heal(this); // between two fights there is time for a draught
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

    /// <summary>Where the way leads past people, not through them.</summary>
    private bool Stroll()
    {
        Vector3[] others = [.. Others(within: 3 * Around)];
        for (int i = 0; i < Tries; i++)
        {
            (Vector3 middle, float far) = i < Tries / 2 ? (Home, Around) : (Position, Aside); // in a crowd a step aside has to do
            float room = i % 2 > 0 && IsInside(Position) ? Elbows.Inside : Elbows.Stranger; // between a stall and somebody there isn't more
            Vector3 goal = NavGrid.Middle(middle + new Vector3(Zone.Luck.NextSingle() - 0.5f, 0, Zone.Luck.NextSingle() - 0.5f) * 2 * far);
            if (!Array.Exists(others, other => CGameUtility.Flat(other - goal).Length() < Elbows.Stranger)
                && (Zone.Map.IsSafe(goal) || !Zone.Map.IsSafe(Home)) // whoever leaves a safe place would look as if they could be fought
                && Zone.Path(Position, goal) is { } path && !Array.Exists(others, other => Touches(path, other, float.MaxValue, room)))
            {
                Way.Follow(path);
                Zone.TellMove(this);
                return true;
            }
        }
        return false;
    }

    /// <summary>Somebody may have stopped on the way since it was chosen.</summary>
    private void GoRound()
    {
        if (Others(within: Ahead + Elbows.Stranger).Any(other => Touches(Way.Corners, other, Ahead)) && !Stroll() && !IsInside(Position))
        {
            Stop();
        }
    }

    /// <summary>Where people are, or will be as soon as they have arrived.</summary>
    private IEnumerable<Vector3> Others(float within) => Zone.Entities
        .Where(other => other != this && other is Person { StandsInTheWay: true } or Hero or Neighbour)
        .Select(static other => other is Neighbour { Way.IsPath: true } going ? going.Way.Corners[^1] : other.Position)
        .Where(place => DistanceTo(place) < within);

    private bool IsInside(Vector3 place, float room = Elbows.Inside) => Others(within: Behind + Around).Any(other => CGameUtility.Flat(other - place).Length() < room);

    /// <param name="path">Where it goes from here,</param>
    /// <param name="other">past somebody,</param>
    /// <param name="within">and how much of it counts.</param>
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
        .Where(creature => creature.IsAlive && creature.IsHurtBy(leader) && creature.DistanceTo(leader) < Around).MinBy(DistanceTo);

    /// <summary>Beside the leader, never where they stand: seen from above, the two would be one.</summary>
    private void Help(Hero leader, Monster prey)
    {
        float reach = _reach + Radius + prey.Radius;
        IEnumerable<Vector3> round = FreeRound(prey.Position, reach * 0.8f);
        if (DistanceTo(prey) > reach || (IsInside(Position, Elbows.Stranger) && round.Any())) // in a crowd they strike from where they are
        {
            GoTo(round.DefaultIfEmpty(prey.Position).MinBy(place => (CGameUtility.Passes(Position, place, leader.Position) < Elbows.Inside, DistanceTo(place))));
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

    /// <summary>Null in a crowd.</summary>
    private Vector3? Beside(Vector3 middle) => FreeRound(middle, Aside).Select(static place => (Vector3?)place).FirstOrDefault();

    /// <summary>Companions stay where they stop: nearer to somebody, one would hide the other. It begins anywhere, since not every place can be reached.</summary>
    private IEnumerable<Vector3> FreeRound(Vector3 middle, float away)
    {
        (float sin, float cos) = MathF.SinCos(Zone.Luck.NextSingle() * MathF.Tau);
        return Standing.Places(Zone.Map.Ground, middle, middle + away * new Vector3(sin, 0, cos), place => IsInside(place, Elbows.Stranger), Tries);
    }

    /// <summary>Neighbours can't be fought.</summary>
    public override void Fall(Fighter by) => Health = MaxHealth;
}
