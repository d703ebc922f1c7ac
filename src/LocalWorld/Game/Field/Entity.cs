namespace Tiv.LocalWorld.Game;

/// <summary>Any character, creature or thing on a map.</summary>
internal abstract class Entity(uint id, EObjectBaseType kind)
{
    public uint Id { get; } = id;
    public EObjectBaseType Kind { get; } = kind;
    public Vector3 Position { get; set; }

    /// <summary>Direction in degrees; 0 looks to +z, 90 to +x.</summary>
    public float Facing { get; set; }
    public EAppearType Appears { get; set; }

    /// <summary>The map on which it stands; null before it is placed.</summary>
    public Zone Zone { get; set; } = null!;

    public CNetData.STZonePos Place => new(Facing, Position);

    /// <summary>What clients are told when it comes into view.</summary>
    public abstract CNetData.CWorldObjData Record();

    public virtual void Tick(double seconds) { }

    public float DistanceTo(Entity other) => DistanceTo(other.Position);
    public float DistanceTo(Vector3 point) => Vector2.Distance(new Vector2(Position.X, Position.Z), new Vector2(point.X, point.Z));

    public void LookAt(Vector3 point)
    {
        Vector3 way = point - Position;
        if (way.X * way.X + way.Z * way.Z > 1e-6f)
        {
            Facing = MathF.Atan2(way.X, way.Z) * 180 / MathF.PI;
        }
    }

    protected T Placed<T>(T record) where T : CNetData.CWorldObjData
    {
        record.m_nOID = Id;
        record.m_bType = Kind;
        record.m_bAppearType = Appears;
        record.m_zPos = Place;
        return record;
    }
}

/// <summary>A character of the world who talks, trades or just stands there.</summary>
internal sealed class Person(uint id, Placement placement) : Entity(id, EObjectBaseType.OT_ACTOR_NPC_NORMAL)
{
    public Placement Placement { get; } = placement;

    /// <summary>Others walk around this character. Visitors only count while a player can see them.</summary>
    public bool StandsInTheWay => Placement is { Visits: 0, Since: 0 } || Zone.Heroes.Any(hero => hero.Seen.Contains(Id));

    public override CNetData.CWorldObjData Record() =>
        Placed(new CNetData.CNpcNormalData { m_bAlive = 1, m_bLevel = 1, m_nIndex = Placement.Row, m_nBatchIdx = Placement.Index });
}

/// <summary>An object that can be used, and then needs a short pause.</summary>
internal sealed class Operable(uint id, Placement placement) : Entity(id, EObjectBaseType.OT_OBJECT_INTERACTION)
{
    private const double RestsFor = 1;
    private long _lastUse;

    public Placement Placement { get; } = placement;
    public bool IsReady { get; private set; } = true;

    public void Use()
    {
        (IsReady, _lastUse) = (false, ServerClock.Now);
        Tell();
        Zone.After(RestsFor, () =>
        {
            IsReady = true;
            Tell();
        });
    }

    public override CNetData.CWorldObjData Record() => Placed(new CNetData.CObjectInteractionData
    {
        m_nIndex = Placement.Row,
        m_nBatchIdx = Placement.Index,
        m_bAvailable = IsReady,
        m_LastInteractionTime = _lastUse,
    });

    private void Tell()
    {
        Zone.Tell(this, Answers.SC_ZONE_INTERACTION_UPDATE(Id, IsReady, _lastUse, false));
    }
}

/// <summary>A mark that players only see: where an attack will hit, or where somebody has left something.</summary>
internal sealed class Sign(uint id, uint row) : Entity(id, EObjectBaseType.OT_OBJECT_AREA)
{
    /// <summary>Radius of the attack; 0 if there is none.</summary>
    public float Radius { get; init; }

    public override CNetData.CWorldObjData Record() => Placed(new CNetData.CObjectAreaData { m_nIndex = row });
}

/// <summary>An item on the ground. For a while, only the player who earned it can take it.</summary>
internal sealed class Drop(uint id, Goods goods, uint owner, Party? party = null) : Entity(id, EObjectBaseType.OT_DROP_ITEM)
{
    private const double OwnedFor = 30, LiesFor = 180;
    private double _age;

    public Goods Goods { get; } = goods;
    public uint Finder { get; } = owner;
    public uint Owner { get; private set; } = party?.Uid ?? owner;

    /// <summary>Any member of the party may take it, while the party exists.</summary>
    public bool IsShared { get; private set; } = party != null;
    private long Since { get; } = ServerClock.Now;

    public override void Tick(double seconds)
    {
        _age += seconds;
        bool isOver = IsShared && party!.Members.Count == 0;
        uint now = _age > OwnedFor ? 0 : isOver ? Finder : Owner;
        if (Owner != now)
        {
            (Owner, IsShared) = (now, IsShared && !isOver);
            Zone.Tell(this, Answers.SC_ZONE_MAPITEM_UPDATE_ACK((CNetData.CMapItemData)Record()));
        }
        if (_age > LiesFor)
        {
            Zone.Remove(this, EDisappearType.ED_Normal);
        }
    }

    public override CNetData.CWorldObjData Record() =>
        Placed(new CNetData.CMapItemData
        {
            m_nItemIndex = Goods.Index,
            m_nItemCount = Goods.Count,
            m_nOwnerOID = Owner,
            m_byRootType = IsShared ? (byte)1 : (byte)0,
            m_nDropTime = Since,
        });
}
