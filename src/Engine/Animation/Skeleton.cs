namespace Tiv.Engine;

/// <summary>Where a bone stands relative to its parent.</summary>
public record struct BonePose(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    /// <summary>A bone that is neither turned nor resized.</summary>
    public BonePose(Vector3 place) : this(place, Quaternion.Identity, Vector3.One) { }
}

/// <summary>The bones that a model's parts and clips share. Parents come before their children.</summary>
public sealed class Skeleton(string[] names, int[] parents, Vector3[] places)
{
    public string[] Names { get; } = names;
    public int[] Parents { get; } = parents;

    /// <summary>Where each bone stands relative to its parent in the pose in which the figure was modelled. No bone is turned in it.</summary>
    public Vector3[] Places { get; } = places;

    /// <summary>The same places, measured from the figure's own place.</summary>
    public Vector3[] Standing { get; } = Stand(parents, places);

    internal float[] Rows { get; } = BoneRows.Of([.. places.Select(static place => new BonePose(place))], scaled: true);

    public int IndexOf(string name) => Array.IndexOf(Names, name);

    private static Vector3[] Stand(int[] parents, Vector3[] places)
    {
        var standing = new Vector3[places.Length];
        for (int i = 0; i < places.Length; i++)
        {
            standing[i] = places[i] + (parents[i] < 0 ? Vector3.Zero : standing[parents[i]]);
        }
        return standing;
    }
}

/// <summary>The poses of a clip, evenly spaced in time; a looping clip ends with its first pose.</summary>
public sealed record ClipData(string Name, float Length, bool Loops, BonePose[][] Poses, ClipEvent[] Events);

/// <summary>Calls a method on the components of the animated object when the clip passes a moment.</summary>
public record struct ClipEvent(float Time, string Method, string Text);

/// <summary>
/// A model as the content builder writes it: separate parts, found by name, that share one skeleton. A thing without
/// bones has one bone.
/// </summary>
public sealed record ModelData(Skeleton Skeleton, MeshData[] Parts, ClipData[] Clips)
{
    /// <summary>The space that the model takes up; zero if it is that of an ordinary person.</summary>
    public Vector3 Size { get; init; }
}
