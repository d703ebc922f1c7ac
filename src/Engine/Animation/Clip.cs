namespace Tiv.Engine;

/// <summary>A movement: poses evenly spaced in time, and what happens on the way.</summary>
public sealed class Clip(ClipData data) : EngineObject
{
    public string Name => data.Name;
    public float Length => data.Length;
    public bool Loops => data.Loops;

    /// <summary>Code may add to and change them before the clip is used.</summary>
    public List<ClipEvent> Events { get; } = [.. data.Events];

    internal BonePose[][] Poses => data.Poses;
}

/// <summary>A clip as one animator plays it.</summary>
public sealed class ClipState(string name, Clip clip) : ICopied
{
    public string Name { get; } = name;
    public Clip Clip { get; } = clip;
    public float Time { get; set; }

    /// <summary>Below 0 it runs backwards.</summary>
    public float Speed { get; set; } = 1;
    public float Weight { get; set; }
    public bool Loops { get; set; } = clip.Loops;
    public float Length => Clip.Length;

    internal bool Playing { get; set; }

    /// <summary>Weight won or lost a second.</summary>
    internal float Fade { get; set; }

    /// <summary>A copied figure moves by itself, from the start.</summary>
    public object CopyFor(Func<EngineObject, EngineObject> inCopy) => new ClipState(Name, Clip);
}
