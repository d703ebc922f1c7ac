/*
 * Checks each position that a client reports and carries out the accepted ones. Move drops
 * malformed requests silently, returns a hero whose position can't be believed through SendBack,
 * and otherwise places the hero on the ground, updates the way and tells the zone. Believes and
 * SendBack both depend on the hero's last believed position.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Movement of players. The server accepts a reported position if the character could have reached it.</summary>
internal sealed partial class MoveRequests(World world) : Requests(world)
{
    private const int MostCorners = 200;
    private const float Tolerance = 2;

    [Request(Protocol.CS_ZONE_ACTOR_MOVE_REQ, MayStaySilent = true)]
    private void Move(Hero hero, bool isPath, byte unused, uint id, Vector3 at, float facing, float unused2, List<Vector3> points)
    {
        if (points.Count > MostCorners || id != hero.Id || !hero.IsInField || !hero.IsAlive)
        {
            return;
        }
        // IsSound comes first, so that the ground and the distance check only ever see finite
        // coordinates.
        if (!IsSound(at) || !float.IsFinite(facing) || !points.TrueForAll(IsSound) || !Believes(hero, at))
        {
            SendBack(hero);
            return;
        }
        hero.Stand(hero.Zone.Map.Ground.OnGround(at));
        hero.Facing = facing;
        if (isPath && points.Count > 0)
        {
            // A path is followed point by point. Without one, a single point is a direction, and a
            // length near zero gives no heading.
            hero.Way.Follow(points.Select(hero.Zone.Map.Ground.OnGround));
        }
        else if (points is [var direction] && direction.X * direction.X + direction.Z * direction.Z > 1e-6f)
        {
            hero.Way.Head(direction);
        }
        hero.Listens &= !hero.Way.Moves;
        hero.Zone.TellMove(hero);
    }

    public static bool IsSound(Vector3 point) => float.IsFinite(point.X) && float.IsFinite(point.Y) && float.IsFinite(point.Z);

    public static bool Believes(Hero hero, Vector3 at)
    {
        // With speed 5 and half a second since the last believed position, 5 * 0.5 + 2 allows 4.5.
        // Height doesn't count.
        float could = hero.Speed * (float)(hero.Zone.Time - hero.BelievedAt) + Tolerance;
        return hero.Zone.Map.Ground.IsOpen(at)
            && Vector2.Distance(new Vector2(at.X, at.Z), new Vector2(hero.Believed.X, hero.Believed.Z)) <= could;
    }

    public static void SendBack(Hero hero)
    {
        hero.Stand(hero.Believed);
        hero.Send(Answers.SC_ZONE_POSITION_NOTI(hero.Position));
        hero.Zone.TellMove(hero);
    }
}
