/*
 * Stands at its place and strikes the nearest enemy within Reach at a steady pace. Tick counts
 * down to the next strike, and Zone finds the enemy and deals the blow. Fall does nothing here;
 * Restore gives the guard a side and full health again.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>A guard of a castle, who can be attacked in its war, and attacks enemies nearby.</summary>
internal sealed class Guard : Fighter
{
    private const float Reach = 3;
    private const double StrikesEvery = 2;
    private readonly CGameTable.SNpcActionData _row;
    private double _untilStrike = StrikesEvery;

    public Guard(uint id, Placement placement, CGameTable.SNpcActionData row) : base(id, EObjectBaseType.OT_ACTOR_NPC_ACTION)
    {
        Placement = placement;
        _row = row;
        Team = (byte)row.Npc_Action_Team;
        Level = (byte)row.Level;
        // At least 1, even if the row has 0.
        MaxHealth = Health = Math.Max(1, row.Max_HP);
    }

    public Placement Placement { get; }
    public bool CanBeMended => _row.Is_Regen;
    protected override float PlainSpeed => 0;

    /// <summary>Revives the guard for the side that holds the castle now.</summary>
    public void Restore(byte team)
    {
        (Team, Health) = (team, MaxHealth);
        // Team and health are set before this, so the guard is added again with its new values.
        Zone.Remove(this, EDisappearType.ED_Normal);
        Zone.Add(this);
    }

    public override void Tick(double seconds)
    {
        base.Tick(seconds);
        // The countdown comes last, so it stands still while the guard is beaten.
        if (!_row.Is_Atk || !IsAlive || (_untilStrike -= seconds) > 0)
        {
            return;
        }
        // Restarts even if no enemy is near.
        _untilStrike = StrikesEvery;
        if (Zone.NearestEnemy(this, Reach) is { } enemy)
        {
            LookAt(enemy.Position);
            Zone.Strike(this, Zone.Data.Wars.GuardSkill, ESkillTableType.ST_ACTIONNPC_SKILL, enemy, [enemy], Blows.Plain(Level), 0);
        }
    }

    public override void Fall(Fighter by) { }

    public override CNetData.CWorldObjData Record() =>
        Living(new CNetData.CNpcActionData { m_nIndex = Placement.Row, m_nBatchIdx = Placement.Index, m_isStop = true });
}
