namespace Tiv.Engine;

/// <summary>Where each bone of a skeleton stands relative to its parent. Starts as the pose in which the figure was modelled.</summary>
public sealed unsafe class Pose(Skeleton skeleton)
{
    private static float[] s_axes = [];

    private readonly float[] _rows = [.. skeleton.Rows];
    private readonly int _width = BoneRows.Width(skeleton.Names.Length);

    /// <summary>Whether any bone has another size than it was modelled with.</summary>
    private bool _scaled;

    public Skeleton Skeleton { get; } = skeleton;

    public void Reset()
    {
        Skeleton.Rows.CopyTo(_rows, 0);
        _scaled = false;
    }

    /// <summary>Moves this pose towards that of the clip; with a share of 1 it takes it over.</summary>
    public void Blend(Clip clip, float time, float share)
    {
        if (clip.Bones != Skeleton.Names.Length)
        {
            return; // the clip was made for another skeleton
        }
        float at = clip.Length > 0 ? Math.Clamp(time / clip.Length, 0, 1) * (clip.Poses.Length - 1) : 0;
        int first = (int)at;
        Blend(clip.Poses[first], clip.Poses[Math.Min(first + 1, clip.Poses.Length - 1)], at - first, share, clip.Scaled);
    }

    /// <summary>Moves this pose towards another one of the same figure; with a share of 1 it takes it over.</summary>
    public void Blend(Pose other, float share) => Blend(other._rows, other._rows, 0, share, other._scaled);

    /// <summary>Works out where each bone stands, measured from the figure's own place. The given turns are added to the movement.</summary>
    internal void Stand(Matrix4x4[] bones, Dictionary<int, Quaternion> turns)
    {
        int width = _width;
        if (s_axes.Length < 9 * width)
        {
            s_axes = new float[9 * width];
        }
        fixed (float* rows = _rows, axes = s_axes)
        {
            for (int i = 0; i < width; i += Vector<float>.Count)
            {
                new Turns(rows + BoneRows.Rotation * width + i, width).StoreAxes(axes + i, width);
            }
            for (int i = 0; _scaled && i < 9 * width; i++)
            {
                axes[i] *= rows[(BoneRows.Scale + i / width / 3) * width + i % width];
            }
            int together = turns.Count == 0 ? bones.Length : 1;
            for (int i = 0; i < bones.Length; i += together)
            {
                Join(bones, i, i + together, rows, axes);
                if (turns.TryGetValue(i, out Quaternion turn))
                {
                    Vector4 place = bones[i].W;
                    bones[i] *= Matrix4x4.CreateFromQuaternion(turn);
                    bones[i].W = place;
                }
            }
        }
    }

    /// <summary>Places bones by their parents. The parent is mostly the bone before, whose values needn't be read again.</summary>
    private void Join(Matrix4x4[] bones, int from, int to, float* places, float* axes)
    {
        int width = _width;
        int[] parents = Skeleton.Parents;
        int before = -2;
        (Vector4 x, Vector4 y, Vector4 z, Vector4 w) = (default, default, default, default);
        for (int i = from; i < to; i++)
        {
            if (parents[i] != before)
            {
                Matrix4x4 parent = parents[i] < 0 ? Matrix4x4.Identity : bones[parents[i]];
                (x, y, z, w) = (parent.X, parent.Y, parent.Z, parent.W);
            }
            (x, y, z, w) = (BoneRows.Mix(axes + i, width, x, y, z), BoneRows.Mix(axes + i + 3 * width, width, x, y, z),
                BoneRows.Mix(axes + i + 6 * width, width, x, y, z), BoneRows.Mix(places + i, width, x, y, z) + w);
            ref Matrix4x4 bone = ref bones[i];
            (bone.X, bone.Y, bone.Z, bone.W) = (x, y, z, w);
            before = i;
        }
    }

    private void Blend(float[] one, float[] two, float between, float share, bool scaled)
    {
        int width = _width;
        fixed (float* own = _rows, a = one, b = two)
        {
            int turns = BoneRows.Rotation * width;
            Blend(own, a, b, turns, between, share);
            for (int i = turns; i < turns + width; i += Vector<float>.Count)
            {
                Turns wanted = Turns.Near(new Turns(a + i, width), new Turns(b + i, width), new Vector<float>(between));
                (share < 1 ? Turns.Near(new Turns(own + i, width), wanted, new Vector<float>(share)) : wanted).Store(own + i, width);
            }
        }
        if (scaled || _scaled)
        {
            _scaled = true;
            int scales = BoneRows.Scale * width;
            fixed (float* own = _rows, a = scaled ? one : Skeleton.Rows, b = scaled ? two : Skeleton.Rows)
            {
                Blend(own + scales, a + scales, b + scales, (BoneRows.All - BoneRows.Scale) * width, between, share);
            }
        }
    }

    private static void Blend(float* own, float* one, float* two, int count, float between, float share)
    {
        for (int i = 0; i < count; i += Vector<float>.Count)
        {
            Vector<float> from = Vector.Load(one + i);
            Vector<float> wanted = from + (Vector.Load(two + i) - from) * between;
            if (share < 1)
            {
                Vector<float> now = Vector.Load(own + i);
                wanted = now + (wanted - now) * share;
            }
            wanted.Store(own + i);
        }
    }
}

/// <summary>Fills the pose of an animator in place of its clips.</summary>
public interface IPoseSource
{
    void Evaluate(Pose pose);
}
