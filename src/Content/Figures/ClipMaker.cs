using static Tiv.Content.Models.ShapeBuilder;

namespace Tiv.Content.Figures;

/// <summary>
/// Works out clips from short texts. The first line names the clip, its length in seconds and whether it loops; each other
/// line leads a bone through keys of "share of the time, then numbers": turns in degrees, with '@' shifts, with '%' sizes,
/// and with '!' the place of a foot, its pitch and which way its knee points. A star leads both sides.
/// </summary>
internal sealed class ClipMaker
{
    private const int FramesASecond = 30;

    private readonly Body _body;
    private readonly string _name;
    private readonly float _length;
    private readonly bool _loops;
    private readonly Dictionary<string, Track> _tracks = [];

    private ClipMaker(Body body, string text)
    {
        _body = body;
        string[] lines = text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        string[] head = lines[0].Split(' ');
        (_name, _length, _loops) = (head[0], Numbers.One(head[1]), head[2] == "loop");
        foreach (string line in lines[1..])
        {
            int colon = line.IndexOf(':', StringComparison.Ordinal);
            var track = new Track(line[(colon + 1)..], _length, _loops);
            foreach (string side in line[..colon].Contains('*', StringComparison.Ordinal) ? ["L", "R"] : new[] { "" })
            {
                _tracks[line[..colon].Replace("*", side, StringComparison.Ordinal)] = track;
            }
        }
    }

    public static ClipData Make(Body body, string text, params ClipEvent[] events) => new ClipMaker(body, text).Make(events);

    private ClipData Make(ClipEvent[] events)
    {
        int frames = (int)MathF.Round(_length * FramesASecond) + 1;
        var poses = new BonePose[frames][];
        for (int frame = 0; frame < frames; frame++)
        {
            float time = (_loops ? frame % (frames - 1) : frame) * _length / (frames - 1);
            poses[frame] = Pose(time);
        }
        return new ClipData(_name, _length, _loops, poses, [.. events.Select(moment => moment with { Time = moment.Time * _length })]);
    }

    private BonePose[] Pose(float time)
    {
        Skeleton bones = _body.Skeleton;
        var pose = new BonePose[bones.Names.Length];
        for (int i = 0; i < pose.Length; i++)
        {
            string name = bones.Names[i];
            float side = name.Contains(" L ", StringComparison.Ordinal) ? -1 : 1;
            Vector3 turn = At(name, time) ?? Vector3.Zero;
            pose[i] = new BonePose(bones.Bind[i].Position + (At("@" + name, time) ?? Vector3.Zero),
                Quaternion.CreateFromYawPitchRoll(Radians(turn.Y * side), Radians(turn.X), Radians(turn.Z * side)), At("%" + name, time) ?? Vector3.One);
        }
        (Vector3[] places, Quaternion[] turns) = Standing(pose);
        foreach (Body.Leg leg in _body.Legs)
        {
            if (_tracks.TryGetValue("!" + leg.Key, out Track? track))
            {
                PutFoot(leg, track.At(time), pose, places, turns);
            }
        }
        return pose;
    }

    private Vector3? At(string track, float time) =>
        _tracks.TryGetValue(track, out Track? known) && known.At(time) is { } values ? new Vector3(values[0], values[1], values[2]) : null;

    private (Vector3[] Places, Quaternion[] Turns) Standing(BonePose[] pose)
    {
        var places = new Vector3[pose.Length];
        var turns = new Quaternion[pose.Length];
        for (int i = 0; i < pose.Length; i++)
        {
            int parent = _body.Skeleton.Parents[i];
            (places[i], turns[i]) = parent < 0
                ? (pose[i].Position, pose[i].Rotation)
                : (places[parent] + Vector3.Transform(pose[i].Position, turns[parent]), turns[parent] * pose[i].Rotation);
        }
        return (places, turns);
    }

    /// <summary>Bends thigh and knee so that the foot stands at its place: two sides of a triangle.</summary>
    private void PutFoot(Body.Leg leg, float[] key, BonePose[] pose, Vector3[] places, Quaternion[] turns)
    {
        Vector3 upper = _body.At(leg.Upper);
        Vector3 middle = _body.At(leg.Middle);
        Vector3 end = _body.At(leg.End);
        float side = MathF.Sign(end.X);
        Vector3 wanted = end + new Vector3(key[0] * side, key[1], key[2]);
        if (leg.Key.Length == 1)
        {
            float pitch = Radians(key[3]); // soles don't sink into the ground
            wanted.Y = MathF.Max(wanted.Y, 0.115f * MathF.Cos(pitch) + (pitch > 0 ? 0.235f : 0.10f) * MathF.Abs(MathF.Sin(pitch)));
        }
        Vector3 hip = places[leg.Upper];
        float thigh = Vector3.Distance(middle, upper);
        float shin = Vector3.Distance(end, middle);
        float reach = Math.Clamp(Vector3.Distance(wanted, hip), MathF.Abs(thigh - shin) + 0.01f, (thigh + shin) * 0.998f);
        Vector3 way = Unit(wanted - hip);
        Quaternion trunk = turns[_body.Skeleton.Parents[leg.Upper]];
        Vector3 forward = Vector3.Transform(new Vector3((key.Length > 4 ? key[4] : 0.12f) * side, 0, leg.Bend), trunk);
        Vector3 knee = Unit(forward - way * Vector3.Dot(forward, way));
        float along = (thigh * thigh + reach * reach - shin * shin) / (2 * reach);
        Vector3 joint = hip + way * along + knee * MathF.Sqrt(MathF.Max(0, thigh * thigh - along * along));
        Vector3 foot = hip + way * reach;

        var rest = new Vector3(0, 0, leg.Bend);
        Quaternion one = Frame(joint - hip, knee) * Quaternion.Inverse(Frame(middle - upper, rest));
        Quaternion two = Frame(foot - joint, knee) * Quaternion.Inverse(Frame(end - middle, rest));
        Quaternion sole = Quaternion.CreateFromYawPitchRoll(key.Length > 5 ? Radians(key[5] * side) : 0, Radians(key[3]), 0);
        pose[leg.Upper].Rotation = Quaternion.Normalize(Quaternion.Inverse(trunk) * one);
        pose[leg.Middle].Rotation = Quaternion.Normalize(Quaternion.Inverse(one) * two);
        pose[leg.End].Rotation = Quaternion.Normalize(Quaternion.Inverse(two) * sole);
    }

    private static Quaternion Frame(Vector3 up, Vector3 front)
    {
        Vector3 y = Unit(up);
        Vector3 z = Unit(front - y * Vector3.Dot(front, y));
        Vector3 x = Vector3.Cross(y, z);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>Values that pass softly through their keys and never beyond them.</summary>
    private sealed class Track
    {
        private readonly (float Time, float[] Values)[] _keys;
        private readonly float _length;
        private readonly bool _loops;

        public Track(string text, float length, bool loops)
        {
            (_length, _loops) = (length, loops);
            _keys = [.. text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(key =>
            {
                int space = key.IndexOf(' ', StringComparison.Ordinal);
                return (Numbers.One(key[..space]) * length, Numbers.Many(key[space..]));
            })];
        }

        public float[] At(float time)
        {
            if (_keys.Length == 1)
            {
                return _keys[0].Values;
            }
            while (_loops && time < _keys[0].Time)
            {
                time += _length;
            }
            int at = Array.FindLastIndex(_keys, key => key.Time <= time + 1e-5f);
            if (!_loops && (at < 0 || at + 1 >= _keys.Length))
            {
                return _keys[at < 0 ? 0 : ^1].Values;
            }
            ((float, float[]) before, (float Time, float[] Values) from, (float Time, float[] Values) to, (float, float[]) after) = (Key(at - 1), Key(at), Key(at + 1), Key(at + 2));
            float span = MathF.Max(1e-5f, to.Time - from.Time);
            float u = (time - from.Time) / span;
            var values = new float[_keys.Min(static key => key.Values.Length)];
            for (int i = 0; i < values.Length; i++)
            {
                float slope = Slope(before, from, to, i) * span;
                float next = Slope(from, to, after, i) * span;
                values[i] = (2 * u * u * u - 3 * u * u + 1) * from.Values[i] + (u * u * u - 2 * u * u + u) * slope
                    + (3 * u * u - 2 * u * u * u) * to.Values[i] + (u * u * u - u * u) * next;
            }
            return values;
        }

        /// <summary>Keys of other rounds follow before and after those of this one.</summary>
        private (float Time, float[] Values) Key(int at)
        {
            if (!_loops)
            {
                return _keys[Math.Clamp(at, 0, _keys.Length - 1)];
            }
            int round = (int)MathF.Floor(at / (float)_keys.Length);
            (float time, float[] values) = _keys[at - round * _keys.Length];
            return (time + round * _length, values);
        }

        private static float Slope((float Time, float[] Values) before, (float Time, float[] Values) at, (float Time, float[] Values) after, int i)
        {
            bool turns = (after.Values[i] - at.Values[i]) * (at.Values[i] - before.Values[i]) <= 0;
            return turns ? 0 : (after.Values[i] - before.Values[i]) / MathF.Max(1e-5f, after.Time - before.Time);
        }
    }
}
