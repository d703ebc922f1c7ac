namespace Tiv.LocalWorld.Game;

/// <summary>A door, stone, lantern or tower that sides fight for. It neither moves nor strikes, and can be put up again.</summary>
internal sealed class Target : Fighter
{
    private const int Blows = 12;

    private readonly CGameTable.SObjectDataDestroy _row;

    public Target(uint id, Placement placement, CGameTable.SObjectDataDestroy row) : base(id, EObjectBaseType.OT_OBJECT_DESTROY)
    {
        (Placement, _row, Team, Level) = (placement, row, (byte)row.TeamAttach, 20);
        Strengthen(Blows * Game.Blows.Plain(Level));
    }

    public Placement Placement { get; }
    public EDestroyObjectType Sort => _row.DestroyType;
    public ETDestroySubType Part => _row.DestroySubType;
    public override float Radius => Math.Max(0.5f, Math.Max(_row.ColliderSizeX, _row.ColliderSizeZ) / 2);
    protected override float PlainSpeed => 0;

    public void Strengthen(int health) => MaxHealth = Health = health;

    /// <summary>Whole again, for whichever side holds it now.</summary>
    public void Restore(byte team)
    {
        (Team, Health) = (team, MaxHealth);
        Zone.Remove(this, EDisappearType.ED_Normal);
        Zone.Add(this);
    }

    public override void Fall(Fighter by) { }

    public override CNetData.CWorldObjData Record() => Living(new CNetData.CObjectDestroyData { m_nIndex = Placement.Row, m_nBatchIdx = Placement.Index });
}
