/*
 * Simulates the tip of a hanging bone as a weight on a spring and writes the resulting rotations
 * into the poses. Swing finds where the bone hangs in each frame, lets the tip settle and calls
 * Follow from frame to frame; Between makes a rotation of the tip's place. Place and speed carry
 * over between steps, so frames must be taken in order. If the parent swings too, it must be swung
 * first, since its turn is read from the poses.
 */
using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Lets a cape or hair hang from a moving body. It falls, lags behind and rests on the back.</summary>
internal sealed class Pendulum(Body body, int bone, Vector3 end, float headwind)
{
    private const int StepsAFrame = 4;
    private const float Gravity = 14, Drag = 5, Stiffness = 25;
    private const float Ground = 0.04f;
    private const float Highest = -0.3f;
    private const int Rounds = 3;
    private const int Settling = 40;

    private readonly Vector3 _rest = end - body.At(bone);
    private Vector3 _at;
    private Vector3 _speed;

    public void Swing(BonePose[][] poses, float apart, bool loops)
    {
        float seconds = apart / StepsAFrame;
        int parent = body.Skeleton.Parents[bone];
        (Vector3 Place, Quaternion Turn)[] hangs = [.. poses.Select(pose =>
        {
            (Vector3[] places, Quaternion[] turns) = body.Standing(pose);
            // Neither value depends on the bone's own rotation, so both stay valid while that is
            // overwritten.
            return (places[bone], turns[parent]);
        })];
        _at = hangs[0].Place + Vector3.Transform(_rest, hangs[0].Turn);
        // Lets the tip come to rest in the first pose; otherwise the clip would begin with a drop.
        for (int frame = 0; frame < Settling; frame++)
        {
            Follow(hangs[0], hangs[0], seconds);
        }
        // A loop is run several times, each round overwriting the last, so that its start already
        // contains the swing from its end.
        for (int round = loops ? Rounds : 1; round > 0; round--)
        {
            for (int frame = 0; frame < poses.Length; frame++)
            {
                Follow(hangs[Math.Max(0, frame - 1)], hangs[frame], seconds);
                // The tip is turned back into the parent's space, where _rest is given.
                poses[frame][bone].Rotation = Between(_rest,
                    Vector3.Transform(_at - hangs[frame].Place, Quaternion.Inverse(hangs[frame].Turn)));
            }
        }
        if (loops)
        {
            poses[^1][bone] = poses[0][bone];
        }
    }

    private void Follow((Vector3 Place, Quaternion Turn) from, (Vector3 Place, Quaternion Turn) to, float seconds)
    {
        for (int step = 1; step <= StepsAFrame; step++)
        {
            float share = step / (float)StepsAFrame;
            Vector3 place = Vector3.Lerp(from.Place, to.Place, share);
            Quaternion turn = Quaternion.Slerp(from.Turn, to.Turn, share);
            Vector3 before = _at;
            // Spring towards the rest place, gravity, and drag towards the speed of a wind along
            // -Z.
            Vector3 pull = (place + Vector3.Transform(_rest, turn) - _at) * Stiffness
                + new Vector3(0, -Gravity, 0)
                + (new Vector3(0, 0, -headwind) - _speed) * Drag;
            _speed += pull * seconds;
            Vector3 next = _at + _speed * seconds;
            next.Y = MathF.Max(next.Y, Ground);
            Vector3 way = Vector3.Transform(next - place, Quaternion.Inverse(turn));
            way.Z = MathF.Min(way.Z, _rest.Z); // it can't go through the back
            way.Y = MathF.Min(way.Y, Highest * _rest.Length()); // a cape that flew higher would hide the face
            // Restores the length, which the spring and the limits have changed.
            _at = place + Vector3.Transform(Unit(way) * _rest.Length(), turn);
            // Taken from the way really gone, so that speed stopped by a limit doesn't build up.
            _speed = (_at - before) / seconds;
        }
    }

    /// <summary>The shortest rotation from one direction to another.</summary>
    private static Quaternion Between(Vector3 from, Vector3 to)
    {
        (from, to) = (Unit(from), Unit(to));
        // Adding 1 to the cosine halves the angle: for 90 degrees, (1, 1) normalized is .707, the
        // cosine of 45.
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + Vector3.Dot(from, to)));
    }
}
