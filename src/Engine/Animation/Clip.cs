namespace Tiv.Engine;

/// <summary>A movement: poses evenly spaced in time, and the events that happen during it.</summary>
public sealed class Clip : EngineObject
{
    public Clip(ClipData data)
    {
        Name = data.Name;
        Length = data.Length;
        Loops = data.Loops;
        Events = [.. data.Events];
        Bones = data.Poses is [{ } pose, ..] ? pose.Length : 0;
        Scaled = data.Poses.Any(static bones => bones.Any(static bone => bone.Scale != Vector3.One));
        Poses = [.. data.Poses.Select(bones => BoneRows.Of(bones, Scaled))];
    }

    public string Name { get; }
    public float Length { get; }
    public bool Loops { get; }

    /// <summary>Code may add and change events before the clip is first used.</summary>
    public List<ClipEvent> Events { get; }

    internal int Bones { get; }
    internal float[][] Poses { get; }

    /// <summary>Whether the clip changes the size of any bone. Few do; the others store no sizes.</summary>
    internal bool Scaled { get; }
}

/// <summary>The state of a clip that is played by an animator.</summary>
public sealed class ClipState(string name, Clip clip) : ICopied
{
    public string Name { get; } = name;
    public Clip Clip { get; } = clip;
    public float Time { get; set; }

    /// <summary>Below 0 the clip runs backwards.</summary>
    public float Speed { get; set; } = 1;
    public float Weight { get; set; }
    public bool Loops { get; set; } = clip.Loops;
    public float Length => Clip.Length;

    internal bool Playing { get; set; }

    /// <summary>How much the weight changes in a second.</summary>
    internal float Fade { get; set; }

    /// <summary>The copy of a figure plays its clips from the start, independently of the original.</summary>
    public object CopyFor(Func<EngineObject, EngineObject> inCopy) => new ClipState(Name, Clip);
}
