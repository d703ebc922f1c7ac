namespace Tiv.LocalWorld.Game;

/// <summary>Another player, whom the world itself plays: strolls about near home.</summary>
internal sealed class Neighbour : Fighter
{
    private const float Around = 6, Behind = 3, TooNear = 1.2f, Inside = 0.8f;
    private const int Tries = 8;
    private const double LooksEvery = 0.5;
    private readonly float _runs;
    private double _rests, _looks;

    public Neighbour(NeighbourRow row, GameData data, Vector3 home) : base(row.Uid, EObjectBaseType.OT_ACTOR_PLAYER)
    {
        (Row, Home, Position, Level) = (row, home, home, row.Level);
        MaxHealth = Health = data.Level(row.Class, row.Level).Max_HP;
        _runs = data.Players[row.Class].PlayerStat.Run_Speed;
    }

    public NeighbourRow Row { get; }
    public Vector3 Home { get; }

    /// <summary>Walks behind somebody as long as both are on the same map.</summary>
    public Hero? Follows { get; set; }
    public override bool Runs => Follows != null;
    protected override float PlainSpeed => Follows != null ? _runs : _runs * 0.5f;

    /// <summary>They may have gone to another one.</summary>
    public Guild? Guild => Zone.World.Guilds.Of(Row.Uid);

    public override CNetData.CWorldObjData Record() => Living(new CNetData.CPlayerData
    {
        m_nPlayerUID = Row.Uid,
        m_strPlayerName = Row.Name,
        m_bClass = Row.Class,
        m_bHair = Row.Hair,
        m_nGuildUID = Guild?.Uid ?? 0,
        m_sGuildMark = Guild?.Mark ?? 0,
        m_nTitleIndex = Row.Title,
        m_byAlignment = (byte)EPlayerAlignment.PA_NORMAL,
        m_nOriginWorld = 1,
        m_byHaveCastleMaster = (byte)(Zone.World.Guilds.IsLord(Row.Uid) ? 1 : 0),
    });

    public override void Tick(double seconds)
    {
        base.Tick(seconds);
        if (Follows is { } leader && leader.Zone == Zone)
        {
            if ((_rests -= seconds) <= 0)
            {
                _rests = LooksEvery;
                KeepUp(leader);
            }
            return;
        }
        if (Way.Moves || !Zone.IsWatched || (_looks -= seconds) > 0)
        {
            return;
        }
        _looks = LooksEvery;
        _rests -= LooksEvery;
        if (_rests <= 0 || Zone.Heroes.Any(hero => hero.DistanceTo(this) < Inside))
        {
            _rests = 3 + Zone.Luck.NextDouble() * 9;
            Stroll();
        }
    }

    /// <summary>Where the way leads past people, not through them.</summary>
    private void Stroll()
    {
        Entity[] others = [.. Zone.Entities.Where(other => other != this && other is Person or Hero or Neighbour && other.DistanceTo(this) is > TooNear and < 3 * Around)];
        for (int i = 0; i < Tries; i++)
        {
            Vector3 goal = Home + new Vector3(Zone.Luck.NextSingle() - 0.5f, 0, Zone.Luck.NextSingle() - 0.5f) * 2 * Around;
            if ((Zone.Map.IsSafe(goal) || !Zone.Map.IsSafe(Home)) // whoever leaves a safe place would look as if they could be fought
                && Zone.Path(Position, goal) is { } path && !Array.Exists(others, other => Touches(path, other)))
            {
                Way.Follow(path);
                Zone.TellMove(this);
                return;
            }
        }
    }

    private bool Touches(List<Vector3> path, Entity other)
    {
        Vector3 from = Position;
        foreach (Vector3 corner in path)
        {
            Vector3 leg = (corner - from) with { Y = 0 };
            float share = leg == default ? 0 : Math.Clamp(Vector3.Dot((other.Position - from) with { Y = 0 }, leg) / leg.LengthSquared(), 0, 1);
            if (other.DistanceTo(from + leg * share) < TooNear)
            {
                return true;
            }
            from = corner;
        }
        return false;
    }

    private void KeepUp(Hero leader)
    {
        float away = DistanceTo(leader);
        if (away > Behind)
        {
            GoTo(leader.Position);
        }
        else if (Way.Moves)
        {
            Stop();
        }
        else if (away < TooNear)
        {
            GoTo(Beside(leader));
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

    /// <summary>Nobody stands inside somebody else.</summary>
    private Vector3 Beside(Hero leader)
    {
        (float x, float z) = MathF.SinCos(Zone.Luck.NextSingle() * MathF.Tau);
        return leader.Position + new Vector3(x, 0, z) * 2;
    }

    /// <summary>Neighbours can't be fought.</summary>
    public override void Fall(Fighter by) => Health = MaxHealth;
}
