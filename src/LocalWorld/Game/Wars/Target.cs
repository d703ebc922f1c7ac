namespace Tiv.LocalWorld.Game;

/// <summary>A door, stone, lantern or tower for which sides fight. It doesn't move or attack, and can be restored. A standing door blocks the way.</summary>
internal sealed class Target : Fighter
{
    private const int Blows = 12;

    private readonly CGameTable.SObjectDataDestroy _row;
    private readonly List<(int X, int Z)> _closed = [];

    public Target(uint id, Placement placement, CGameTable.SObjectDataDestroy row) : base(id, EObjectBaseType.OT_OBJECT_DESTROY)
    {
        Placement = placement;
        _row = row;
        Team = (byte)row.TeamAttach;
        Level = 20;
        Strengthen(Blows * Game.Blows.Plain(Level));
    }

    public Placement Placement { get; }
    public EDestroyObjectType Sort => _row.DestroyType;
    public ETDestroySubType Part => _row.DestroySubType;

    /// <summary>Whether it can be repaired during the war.</summary>
    public bool CanBeMended => _row.Is_Regen;
    public override float Radius => Math.Max(0.5f, Math.Max(_row.ColliderSizeX, _row.ColliderSizeZ) / 2);
    protected override float PlainSpeed => 0;

    public void Strengthen(int health) => MaxHealth = Health = health;

    /// <summary>Repairs the object completely, for the side that holds it now.</summary>
    public void Restore(byte team) => Stand(team, MaxHealth);

    /// <summary>Puts the object back in its place.</summary>
    public void Stand(byte team, int health)
    {
        (Team, Health) = (team, health);
        Zone.Remove(this, EDisappearType.ED_Normal);
        Zone.Add(this);
        CloseWay();
    }

    /// <summary>Closes the way at a door. Fighters who stand there are moved aside.</summary>
    public void CloseWay()
    {
        if (Sort != EDestroyObjectType.E_SIEWAR_CASTLE_GATE || _closed.Count > 0)
        {
            return;
        }
        NavGrid ground = Zone.Map.Ground;
        float turn = Facing * MathF.PI / 180;
        for (float along = -_row.ColliderSizeX / 2; along <= _row.ColliderSizeX / 2; along++)
        {
            (int x, int z) = (NavGrid.Cell(Position.X + along * MathF.Cos(turn)), NavGrid.Cell(Position.Z - along * MathF.Sin(turn)));
            ground.Block(x, z, 1);
            _closed.Add((x, z));
        }
        foreach (Hero hero in Zone.Heroes.Where(hero => hero.IsInField && !ground.IsOpen(hero.Position)).ToArray())
        {
            UseRequests.Teleport(hero, Zone.Map.ArrivalNear(hero.Position));
        }
    }

    /// <summary>Opens the way at a door.</summary>
    public void OpenWay()
    {
        Zone.Remove(this, EDisappearType.ED_Normal);
        Fall(this);
    }

    public override void Fall(Fighter by)
    {
        _closed.ForEach(cell => Zone.Map.Ground.Block(cell.X, cell.Z, -1));
        _closed.Clear();
    }

    public override CNetData.CWorldObjData Record() =>
        Living(new CNetData.CObjectDestroyData { m_nIndex = Placement.Row, m_nBatchIdx = Placement.Index });
}
