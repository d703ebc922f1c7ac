namespace Tiv.Engine;

/// <summary>Where all bones of a skeleton stand against their parents. Starts as the pose in which the figure was modelled.</summary>
public sealed class Pose(Skeleton skeleton)
{
    public Skeleton Skeleton { get; } = skeleton;
    public Vector3[] Positions { get; } = [.. skeleton.Bind.Select(static bone => bone.Position)];
    public Quaternion[] Rotations { get; } = [.. skeleton.Bind.Select(static bone => bone.Rotation)];
    public Vector3[] Scales { get; } = [.. skeleton.Bind.Select(static bone => bone.Scale)];

    public void Reset()
    {
        BonePose[] bind = Skeleton.Bind;
        for (int i = 0; i < bind.Length; i++)
        {
            (Positions[i], Rotations[i], Scales[i]) = (bind[i].Position, bind[i].Rotation, bind[i].Scale);
        }
    }

    /// <summary>Moves towards the clip's pose by a share.</summary>
    public void Blend(Clip clip, float time, float share)
    {
        BonePose[][] poses = clip.Poses;
        float at = clip.Length > 0 ? Math.Clamp(time / clip.Length, 0, 1) * (poses.Length - 1) : 0;
        int first = Math.Min((int)at, Math.Max(0, poses.Length - 2));
        float between = at - first;
        BonePose[] one = poses[first];
        BonePose[] two = poses[Math.Min(first + 1, poses.Length - 1)];
        int count = Math.Min(one.Length, Positions.Length);
        for (int i = 0; i < count; i++)
        {
            ref readonly BonePose a = ref one[i];
            ref readonly BonePose b = ref two[i];
            Vector3 position = Vector3.Lerp(a.Position, b.Position, between);
            Quaternion rotation = Near(a.Rotation, b.Rotation, between);
            Vector3 scale = Vector3.Lerp(a.Scale, b.Scale, between);
            if (share >= 1)
            {
                (Positions[i], Rotations[i], Scales[i]) = (position, rotation, scale);
            }
            else
            {
                Positions[i] = Vector3.Lerp(Positions[i], position, share);
                Rotations[i] = Near(Rotations[i], rotation, share);
                Scales[i] = Vector3.Lerp(Scales[i], scale, share);
            }
        }
    }

    /// <summary>Moves towards another pose of the same figure by a share.</summary>
    public void Blend(Pose other, float share)
    {
        for (int i = 0; i < Positions.Length; i++)
        {
            Positions[i] = Vector3.Lerp(Positions[i], other.Positions[i], share);
            Rotations[i] = Near(Rotations[i], other.Rotations[i], share);
            Scales[i] = Vector3.Lerp(Scales[i], other.Scales[i], share);
        }
    }

    /// <summary>The short way between two rotations, straight and then stretched back to length 1.</summary>
    internal static Quaternion Near(Quaternion a, Quaternion b, float share)
    {
        float other = Quaternion.Dot(a, b) < 0 ? -share : share;
        return Quaternion.Normalize(a * (1 - share) + b * other);
    }
}

/// <summary>Fills the pose of an animator instead of its clips. May run on another thread: only the pose and own data.</summary>
public interface IPoseSource
{
    void Evaluate(Pose pose);
}
