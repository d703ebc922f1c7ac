namespace Tiv.Engine;

/// <summary>Draws a mesh where its node stands, or on the bones of a figure.</summary>
public sealed class Renderer : Component
{
    internal static readonly List<Renderer> All = [];

    /// <summary>Everything that stands still, also what is too far away to be shown: its shadow needn't be measured anew when it appears.</summary>
    internal static readonly HashSet<Renderer> AllStill = [];
    private Material[]? _own;
    private Material[] _shared = [];
    private int _ownOrder = -1;
    private Vector4 _ball;
    [NotCopied] private Mesh? _measured;
    private int _measuredAt;
    [NotCopied] private bool _still;

    static Renderer()
    {
        Loop.Restarted += All.Clear;
        Loop.Restarted += AllStill.Clear;
    }

    public Mesh? Mesh { get; set; }

    /// <summary>This renderer's own copies, made on first reading: changing them changes nobody else.</summary>
    public Material[] Materials
    {
        get => _own ??= [.. _shared.Select(static material => material.Copy())];
        set => _own = value;
    }

    public Material[] SharedMaterials
    {
        get => _own ?? _shared;
        set => (_shared, _own) = (value, null);
    }

    public bool CastsShadow { get; set; } = true;

    /// <summary>Never moves: its light is worked out once and it leaves the moving shadows alone.</summary>
    public bool Still
    {
        get => _still;
        set
        {
            _still = value;
            _ = value ? AllStill.Add(this) : AllStill.Remove(this);
        }
    }

    /// <summary>A thin dark line, by which players see what can be touched.</summary>
    public bool Outlined { get; set; } = true;

    /// <summary>Shines through what hides it, so that players never lose themselves.</summary>
    public bool ShinesThrough { get; set; }

    /// <summary>A figure so large that it opens before the player, as scenery does.</summary>
    public bool Opens { get; set; }

    /// <summary>How far it has dissolved: 0 is solid, 1 is gone.</summary>
    public float Fade => SharedMaterials is [{ } material, ..] ? material.Look.Look.Z : 0;

    /// <summary>By any camera in the last frame.</summary>
    public bool Seen { get; internal set; }

    internal Animator? Bones { get; private set; }

    /// <summary>The ball that it stays in, in the world: its middle and, as the last number, its radius. Most things never move.</summary>
    internal Vector4 Ball
    {
        get
        {
            Node place = Bones?.Node ?? Node;
            if (_measuredAt != place.PlacementVersion || !ReferenceEquals(_measured, Mesh))
            {
                Matrix4x4 world = place.ToWorld;
                float scale = MathF.Max(new Vector3(world.M11, world.M12, world.M13).Length(), new Vector3(world.M21, world.M22, world.M23).Length());
                _ball = new Vector4(world.Translation, Mesh!.Radius * scale);
                (_measured, _measuredAt) = (Mesh, place.PlacementVersion);
            }
            return _ball;
        }
    }

    /// <summary>Which bone of the figure each bone of the mesh is; null when they are the same.</summary>
    internal int[]? BoneMap { get; private set; }

    /// <summary>Hangs the mesh on the figure below or at a node; bones are found by name.</summary>
    public void BindBones(Node root)
    {
        Bones = root.GetAbove<Animator>() ?? root.GetBelow<Animator>();
        BoneMap = null;
        if (Bones?.Skeleton is { } figure && Mesh?.Skeleton is { } own && !ReferenceEquals(figure, own))
        {
            BoneMap = [.. own.Names.Select(name => Math.Max(0, figure.IndexOf(name)))];
        }
    }

    protected override void OnShown()
    {
        _ownOrder = All.Count;
        All.Add(this);
    }

    protected override void OnDestroyed() => Still = false;

    protected override void OnHidden()
    {
        // order doesn't matter here, so the last one takes the free place
        Renderer last = All[^1];
        All[_ownOrder] = last;
        last._ownOrder = _ownOrder;
        All.RemoveAt(All.Count - 1);
        Seen = false;
    }
}
