using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>Works out the poses of a movement. Bones that the movement doesn't mention stay as at the beginning of the figure's stance.</summary>
internal sealed class ClipMaker(Body body, Movement movement, Movement stance)
{
    private const int FramesASecond = 30;

    /// <summary>The smallest number of frames for a clip. Short steps need them, because they are mostly played more slowly.</summary>
    private const int FewestFrames = 16;

    private readonly Skeleton _bones = body.Skeleton;
    private readonly Trunk _trunk = new(body);

    /// <summary>
    /// For each arm and frame, how far the elbow is turned away from its natural place so that the arm doesn't pass
    /// through the body. Null while this is being worked out.
    /// </summary>
    private Dictionary<string, float[]>? _swings;
    private readonly Dictionary<string, List<float>> _found = [];
    private int _frame;

    /// <summary>Where the right fist is, and in which direction the thing in it points.</summary>
    private (Vector3 Fist, Vector3 Along) _held;

    /// <summary>Where the string of the bow is drawn to, and in which directions string and arrow point.</summary>
    private (Vector3 Place, Vector3 Along, Vector3 Arrow) _string;

    public ClipData Make()
    {
        int frames = Math.Max(FewestFrames, (int)MathF.Round(movement.Length * FramesASecond)) + 1;
        BonePose[][] poses = PoseAll(frames);
        if (_found.Count > 0)
        {
            _swings = _found.ToDictionary(static arm => arm.Key, arm => Soften(arm.Value, movement.Loops));
            poses = PoseAll(frames);
        }
        foreach ((int bone, Vector3 end) in body.Hanging)
        {
            if (movement[_bones.Names[bone]] == null)
            {
                new Pendulum(body, bone, end, movement["Air"]?.At(0)[0] ?? 0).Swing(poses, movement.Length / (frames - 1), movement.Loops);
            }
        }
        return new ClipData(movement.Name, movement.Length, movement.Loops, poses, movement.Events);
    }

    private BonePose[][] PoseAll(int frames)
    {
        var poses = new BonePose[frames][];
        for (_frame = 0; _frame < frames; _frame++)
        {
            poses[_frame] = Pose((movement.Loops ? _frame % (frames - 1) : _frame) / (frames - 1f));
        }
        return poses;
    }

    /// <summary>Smooths the elbow's turns over several frames; otherwise the elbow would tremble.</summary>
    private static float[] Soften(List<float> swings, bool loops)
    {
        const int Around = 3;
        int last = swings.Count - 1;
        return [.. swings.Select((_, at) => Enumerable.Range(at - Around, 2 * Around + 1).Average(Swing))];

        float Swing(int at) => swings[loops ? (at + last) % last : Math.Clamp(at, 0, last)];
    }

    private BonePose[] Pose(float time)
    {
        var pose = new BonePose[_bones.Names.Length];
        for (int i = 0; i < pose.Length; i++)
        {
            string name = _bones.Names[i].Replace("Bip01 ", "", StringComparison.Ordinal);
            float side = name.StartsWith("L ", StringComparison.Ordinal) ? -1 : 1;
            Vector3 turn = Vector(name, time) ?? Vector3.Zero;
            pose[i] = new BonePose(_bones.Places[i] + (Vector("@" + name, time) ?? Vector3.Zero),
                Quaternion.CreateFromYawPitchRoll(Radians(turn.Y * side), Radians(turn.X), Radians(turn.Z * side)),
                Vector("%" + name, time) ?? Vector3.One);
        }
        (Vector3[] places, Quaternion[] turns) = body.Standing(pose);
        foreach (Body.Leg leg in body.Legs)
        {
            if (At("!" + leg.Key, time) is { } key)
            {
                PutFoot(leg, key, pose, places, turns);
            }
        }
        // whatever holds something comes before the hand that reaches for it
        foreach (Body.Leg arm in movement["R draws"] == null ? body.Arms : body.Arms.Reverse())
        {
            if (At(arm.Key + " arm", time) is { } key)
            {
                PutFist(arm, key, time, pose, places, turns);
            }
        }
        foreach (int bone in body.Plumb)
        {
            pose[bone].Rotation = Quaternion.Inverse(turns[_bones.Parents[bone]]);
        }
        if (At("Turn", time) is { } whole)
        {
            Quaternion about = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Radians(whole[0]));
            pose[0] = pose[0] with { Position = Vector3.Transform(pose[0].Position, about), Rotation = about * pose[0].Rotation };
        }
        return pose;
    }

    private float[]? At(string led, float time) => movement[led]?.At(time) ?? stance[led]?.At(0);

    private Vector3? Vector(string led, float time) => At(led, time) is { } values ? new Vector3(values[0], values[1], values[2]) : null;

    private void PutFoot(Body.Leg leg, float[] key, BonePose[] pose, Vector3[] places, Quaternion[] turns)
    {
        Vector3 end = body.At(leg.End);
        float side = MathF.Sign(end.X);
        Vector3 wanted = end + new Vector3(key[0] * side, key[1], key[2]);
        if (leg.Key.Length == 1)
        {
            float pitch = Radians(key[3]); // so that the sole doesn't sink into the ground
            wanted.Y = MathF.Max(wanted.Y, 0.115f * MathF.Cos(pitch) + (pitch > 0 ? 0.235f : 0.10f) * MathF.Abs(MathF.Sin(pitch)));
        }
        Quaternion trunk = turns[_bones.Parents[leg.Upper]];
        Vector3 forward = Vector3.Transform(new Vector3((key.Length > 4 ? key[4] : 0.12f) * side, 0, leg.Bend), trunk);
        Quaternion shin = Bend(leg, wanted, forward, pose, places, turns);
        Quaternion sole = Quaternion.CreateFromYawPitchRoll(key.Length > 5 ? Radians(key[5] * side) : 0, Radians(key[3]), 0);
        pose[leg.End].Rotation = Quaternion.Normalize(Quaternion.Inverse(shin) * sole);
    }

    /// <summary>
    /// Places a fist. The arm points in a direction relative to the body, and so does the thing in the hand, however
    /// the wrist has to turn for it.
    /// </summary>
    private void PutFist(Body.Leg arm, float[] key, float time, BonePose[] pose, Vector3[] places, Quaternion[] turns)
    {
        float side = MathF.Sign(body.At(arm.End).X);
        Vector3 shoulder = places[arm.Upper];
        float length = Vector3.Distance(body.At(arm.Upper), body.At(arm.Middle)) + Vector3.Distance(body.At(arm.Middle), body.At(arm.End));
        Vector3 wanted = shoulder + Vector3.Transform(Vector3.UnitZ, Pointing(key[0], key[1], 0, side, turns[0])) * key[2] * length;
        if (side < 0 && At("L holds", time) is { } hold)
        {
            wanted = Vector3.Lerp(wanted, _held.Fist + _held.Along * hold[0], hold.Length > 1 ? hold[1] : 1);
        }
        float draws = movement["R draws"]?.At(time)[0] ?? 0;
        float grips = side > 0 ? Noise.Step(0, 0.2f, draws) : 0;
        wanted = _trunk.Outside(Vector3.Lerp(wanted, _string.Place, grips), places, turns);
        // the elbow points backwards if the arm hangs, down if it reaches forward and outwards if it is raised
        Vector3 way = Vector3.Transform(Unit(wanted - shoulder), Quaternion.Inverse(turns[0]));
        Vector3 elbow = Vector3.Lerp(new Vector3(0.35f * side, 0, -1),
            new Vector3(0.7f * side, -1, -0.1f), Noise.Step(-0.9f, -0.2f, way.Y));
        elbow = Vector3.Transform(elbow, Quaternion.CreateFromAxisAngle(way, key.Length > 3 ? Radians(key[3] * side) : 0));
        elbow = Vector3.Lerp(Vector3.Transform(elbow, turns[0]), -_string.Arrow, grips);
        elbow = Swing(arm, wanted, elbow, places, turns);
        Quaternion forearm = Bend(arm, wanted, elbow, pose, places, turns);
        int palm = _bones.Parents[arm.End];
        if ((At(arm.Key + " blade", time) ?? At(arm.Key + " staff", time)) is { } points)
        {
            bool staff = At(arm.Key + " staff", time) != null;
            Quaternion held = Pointing(points[0], points[1], points[2], side, turns[0])
                // staffs are modelled upright, blades pointing forward
                * (staff ? Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2) : Quaternion.Identity);
            held = side < 0 && movement["R draws"] != null ? Draw(draws, wanted, held, pose, places, turns) : held;
            _held = (wanted, Vector3.Transform(staff ? Weapons.Up : Weapons.Forward, held));
            Vector3 handle = side < 0 ? Vector3.Transform(Vector3.UnitY, held) : _held.Along; // a bow is held by its middle
            pose[palm].Rotation *= Grip(arm, Vector3.Transform(handle, Quaternion.Inverse(forearm * pose[palm].Rotation)));
            Quaternion hand = forearm * pose[palm].Rotation;
            pose[arm.End].Rotation = Quaternion.Normalize(Quaternion.Inverse(hand) * held);
            pose[arm.End].Position += points.Length > 3
                ? Vector3.Transform(_held.Along * points[3], Quaternion.Inverse(hand))
                : Vector3.Zero;
        }
        else if (grips > 0 || (side < 0 && At("L holds", time) is not (null or [_, 0, ..])))
        {
            Vector3 handle = grips > 0 ? _string.Along : _held.Along;
            pose[palm].Rotation *= Grip(arm, Vector3.Transform(handle, Quaternion.Inverse(forearm * pose[palm].Rotation)));
        }
    }

    /// <summary>Draws a bow. It turns until arrow and chin are in line, and the string comes all the way to the chin.</summary>
    /// <param name="share">How far the string is drawn. Below 0 it swings past its place.</param>
    /// <param name="grip">Where the bow is held.</param>
    /// <param name="held">How the bow would be turned otherwise.</param>
    private Quaternion Draw(float share, Vector3 grip, Quaternion held, BonePose[] pose, Vector3[] places, Quaternion[] turns)
    {
        int bowstring = body["Bowstring"];
        Vector3 rest = _bones.Places[bowstring];
        int chest = body["Bip01 Spine1"];
        Vector3 chin = places[chest] + Vector3.Transform(new Vector3(-0.05f, 1.39f, 0.22f) - body.At(chest), turns[chest]);
        Vector3 arrow = grip + Vector3.Transform(rest with { Z = 0 }, held) - chin;
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, held);
        var aims = new Quaternion(Vector3.Cross(ahead, Unit(arrow)), 1 + Vector3.Dot(ahead, Unit(arrow)));
        held = Quaternion.Slerp(Quaternion.Identity, Quaternion.Normalize(aims), Noise.Step(0, 0.4f, share)) * held;
        pose[bowstring].Position = rest - Vector3.UnitZ * (share * (arrow.Length() + rest.Z));
        _string = (grip + Vector3.Transform(pose[bowstring].Position, held), Vector3.Transform(Vector3.UnitY, held),
            Vector3.Transform(Vector3.UnitZ, held));
        return held;
    }

    /// <summary>How a hand turns about the forearm so that its fingers lie round a handle, as far as a wrist can.</summary>
    /// <param name="handle">The direction of the handle, seen from the hand.</param>
    private Quaternion Grip(Body.Leg arm, Vector3 handle)
    {
        Vector3 along = Unit(body.At(arm.End) - body.At(_bones.Parents[arm.End]));
        Vector3 open = Unit(Vector3.UnitZ - along * along.Z); // the fist is modelled round a handle in this direction
        Vector3 across = handle - along * Vector3.Dot(handle, along);
        float turn = MathF.Atan2(Vector3.Dot(Vector3.Cross(open, across), along), Vector3.Dot(open, across));
        turn -= MathF.Abs(turn) > MathF.PI / 2 ? MathF.Sign(turn) * MathF.PI : 0;
        return Quaternion.CreateFromAxisAngle(along, turn * Noise.Step(0.15f, 0.6f, across.Length()));
    }

    /// <summary>Turns the elbow just far enough away from its natural place to keep the arm out of the body.</summary>
    private Vector3 Swing(Body.Leg arm, Vector3 wanted, Vector3 elbow, Vector3[] places, Quaternion[] turns)
    {
        const float Most = 1.4f, Step = 0.1f, Stays = 0.15f;
        Vector3 way = Unit(wanted - places[arm.Upper]);
        if (_swings != null)
        {
            return Swung(_swings[arm.Key][_frame]);
        }
        (float best, float least) = (0, float.MaxValue);
        for (float swing = -Most; swing <= Most; swing += Step)
        {
            (Vector3 joint, Vector3 end, _) = Reach(arm, wanted, Swung(swing), places);
            float cost = _trunk.Depth(places[arm.Upper], joint, end, places, turns) + Stays * swing * swing;
            (best, least) = cost < least ? (swing, cost) : (best, least);
        }
        if (!_found.TryGetValue(arm.Key, out List<float>? swings))
        {
            _found[arm.Key] = swings = [];
        }
        swings.Add(best);
        return Swung(best);

        Vector3 Swung(float swing) => Vector3.Transform(elbow, Quaternion.CreateFromAxisAngle(way, swing));
    }

    /// <summary>A direction in degrees: outwards from straight ahead, then upwards, then the rotation around itself.</summary>
    private static Quaternion Pointing(float outwards, float upwards, float round, float side, Quaternion body) =>
        body * Quaternion.CreateFromYawPitchRoll(Radians(outwards * side), -Radians(upwards), Radians(round * side));

    /// <summary>Finds the joint of a limb that has to end at a given place; the two halves of the limb and the way there form a triangle.</summary>
    private (Vector3 Joint, Vector3 End, Vector3 Bend) Reach(Body.Leg limb, Vector3 wanted, Vector3 towards, Vector3[] places)
    {
        Vector3 root = places[limb.Upper];
        float one = Vector3.Distance(body.At(limb.Middle), body.At(limb.Upper));
        float two = Vector3.Distance(body.At(limb.End), body.At(limb.Middle));
        float reach = Math.Clamp(Vector3.Distance(wanted, root), MathF.Abs(one - two) + 0.01f, (one + two) * 0.998f);
        Vector3 way = Unit(wanted - root);
        Vector3 bend = Unit(towards - way * Vector3.Dot(towards, way));
        float along = (one * one + reach * reach - two * two) / (2 * reach);
        return (root + way * along + bend * MathF.Sqrt(MathF.Max(0, one * one - along * along)), root + way * reach, bend);
    }

    /// <summary>Bends a limb so that it ends at a place. Returns the rotation of its lower half.</summary>
    private Quaternion Bend(Body.Leg limb, Vector3 wanted, Vector3 towards, BonePose[] pose, Vector3[] places, Quaternion[] turns)
    {
        (Vector3 joint, Vector3 end, Vector3 bend) = Reach(limb, wanted, towards, places);
        var rest = new Vector3(0, 0, limb.Bend);
        Quaternion high = Frame(joint - places[limb.Upper], bend)
            * Quaternion.Inverse(Frame(body.At(limb.Middle) - body.At(limb.Upper), rest));
        Quaternion low = Frame(end - joint, bend) * Quaternion.Inverse(Frame(body.At(limb.End) - body.At(limb.Middle), rest));
        pose[limb.Upper].Rotation = Quaternion.Normalize(Quaternion.Inverse(turns[_bones.Parents[limb.Upper]]) * high);
        pose[limb.Middle].Rotation = Quaternion.Normalize(Quaternion.Inverse(high) * low);
        return low;
    }

    private static Quaternion Frame(Vector3 up, Vector3 front)
    {
        Vector3 y = Unit(up);
        Vector3 z = Unit(front - y * Vector3.Dot(front, y));
        Vector3 x = Vector3.Cross(y, z);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }
}
