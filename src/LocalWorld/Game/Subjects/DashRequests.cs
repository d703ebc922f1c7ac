/*
 * Carries a player to a target in two steps: Begin works out the time, opens a leap and shows it
 * to the others, and Finish checks where the client says it ended. The leap in hero.Leap links the
 * two, holding the speed and the time until which it lasts.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Dashes: skills that carry a player to the target.</summary>
internal sealed partial class DashRequests(World world) : Requests(world)
{
    private const float DashSpeed = 15;
    /// <summary>
    /// Seconds added to the leap's end, so that a late message still falls within it.
    /// </summary>
    private const double Grace = 1;

    public static void Begin(Hero hero, CGameTable.SSkillData skill, Fighter target)
    {
        // A target 30 away takes 2 seconds; with the grace, the leap lasts 3.
        double seconds = hero.DistanceTo(target) / DashSpeed;
        hero.Stand(hero.Position);
        hero.Leap = (DashSpeed, hero.Zone.Time + seconds + Grace);
        hero.Zone.Tell(hero,
            Answers.SC_ZONE_ACTOR_MOVE_BY_SKILL_START(skill.Index, hero.Kind, hero.Id, (byte)target.Kind, target.Id, false, (byte)0,
                hero.Position, hero.Facing, DashSpeed, (ulong)(seconds * 1000), (byte)0));
    }

    [Request(Protocol.CS_ZONE_ACTOR_MOVE_BY_SKILL_FINISH)]
    private void Finish(Hero hero, int skill, byte unused, uint unused2, byte unused3, Vector3 end, float unused4, float unused5)
    {
        if (!hero.IsInField)
        {
            return;
        }
        // An end that isn't believed leaves the player where they stand. The answer below sends
        // the position kept here, not the client's.
        if (MoveRequests.IsSound(end) && MoveRequests.Believes(hero, end))
        {
            hero.Stand(hero.Zone.Map.Ground.OnGround(end));
        }
        // Ends the leap in either case, but after the check, so that it is still set while the end
        // is judged.
        hero.Leap = default;
        hero.Zone.Tell(hero,
            Answers.SC_ZONE_ACTOR_MOVE_BY_SKILL_FINISH_RES(skill, hero.Kind, hero.Id, (byte)0, hero.Position, hero.Facing, hero.Speed));
    }
}
