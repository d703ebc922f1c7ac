namespace Tiv.LocalWorld.Game;

/// <summary>Skills that carry a player to the target.</summary>
internal sealed class DashRequests(World world) : Requests(world)
{
    private const float DashSpeed = 15;
    private const double Grace = 1;

    public static void Begin(Hero hero, CGameTable.SSkillData skill, Fighter target)
    {
        double seconds = hero.DistanceTo(target) / DashSpeed;
        hero.Stand(hero.Position);
        hero.Leap = (DashSpeed, hero.Zone.Time + seconds + Grace);
        var msg = new CNetMsg(Protocol.SC_ZONE_ACTOR_MOVE_BY_SKILL_START);
        msg.Add((int)skill.Index);
        msg.Add((byte)hero.Kind);
        msg.Add(hero.Id);
        msg.Add((byte)target.Kind);
        msg.Add(target.Id);
        msg.Add(false);
        msg.Add((byte)0);
        msg.Put(hero.Position);
        msg.Add(hero.Facing);
        msg.Add(DashSpeed);
        msg.Add((ulong)(seconds * 1000));
        msg.Add((byte)0);
        hero.Zone.Tell(hero, msg);
    }

    [Request(Protocol.CS_ZONE_ACTOR_MOVE_BY_SKILL_FINISH)]
    private void Finish(Hero hero, CNetMsg msg)
    {
        int skill = msg.GetInt();
        msg.GetByte();
        msg.GetUint();
        msg.GetByte();
        Vector3 end = msg.Take<Vector3>();
        msg.GetFloat();
        msg.GetFloat();
        if (!msg.IsWhole() || !hero.IsInField)
        {
            return;
        }
        if (MoveRequests.IsSound(end) && MoveRequests.Believes(hero, end))
        {
            hero.Stand(hero.Zone.Map.Ground.OnGround(end));
        }
        hero.Leap = default;
        var answer = new CNetMsg(Protocol.SC_ZONE_ACTOR_MOVE_BY_SKILL_FINISH_RES);
        answer.Add(skill);
        answer.Add((byte)hero.Kind);
        answer.Add(hero.Id);
        answer.Add((byte)0);
        answer.Put(hero.Position);
        answer.Add(hero.Facing);
        answer.Add(hero.Speed);
        hero.Zone.Tell(hero, answer);
    }
}
