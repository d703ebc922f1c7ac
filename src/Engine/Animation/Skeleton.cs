namespace Tiv.Engine;

/// <summary>Where a bone stands against its parent.</summary>
public record struct BonePose(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    /// <summary>As it was modelled.</summary>
    public BonePose(Vector3 place) : this(place, Quaternion.Identity, Vector3.One) { }
}

/// <summary>The bones that a model's parts and clips share. A parent stands before its children.</summary>
public sealed class Skeleton(string[] names, int[] parents, Vector3[] places)
{
    public string[] Names { get; } = names;
    public int[] Parents { get; } = parents;

    /// <summary>Against the parents, in the pose in which the parts were modelled. There no bone is turned.</summary>
    public Vector3[] Places { get; } = places;

    /// <summary>The same, seen from the figure.</summary>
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

/// <summary>Calls a method of the animated object's components when the clip passes a moment.</summary>
public record struct ClipEvent(float Time, string Method, string Text);

/// <summary>
/// A model as the content builder writes it: separate parts over one skeleton, found by name.
/// Things without bones have one bone.
/// </summary>
public sealed record ModelData(Skeleton Skeleton, MeshData[] Parts, ClipData[] Clips)
{
    /// <summary>The room it takes, where that isn't the usual of a person.</summary>
    public Vector3 Size { get; init; }
}
