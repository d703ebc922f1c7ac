namespace Tiv.LocalWorld.Game;

/// <summary>Somebody who belongs to a castle and can be fought in its war.</summary>
internal sealed class Guard : Fighter
{
    private readonly CGameTable.SNpcActionData _row;

    public Guard(uint id, Placement placement, CGameTable.SNpcActionData row) : base(id, EObjectBaseType.OT_ACTOR_NPC_ACTION)
    {
        (Placement, _row, Team, Level) = (placement, row, (byte)row.Npc_Action_Team, (byte)row.Level);
        MaxHealth = Health = Math.Max(1, row.Max_HP);
    }

    public Placement Placement { get; }
    public bool CanBeMended => _row.Is_Regen;
    public ENpcActionType Sort => _row.Npc_Action_Type;
    protected override float PlainSpeed => 0;

    /// <summary>On its feet again, for whichever side holds the castle now.</summary>
    public void Restore(byte team)
    {
        (Team, Health) = (team, MaxHealth);
        Zone.Remove(this, EDisappearType.ED_Normal);
        Zone.Add(this);
    }

    public override void Fall(Fighter by) { }

    public override CNetData.CWorldObjData Record() => Living(new CNetData.CNpcActionData { m_nIndex = Placement.Row, m_nBatchIdx = Placement.Index, m_isStop = true });
}
