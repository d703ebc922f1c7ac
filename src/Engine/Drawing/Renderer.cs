namespace Tiv.Engine;

/// <summary>Draws a mesh at the place of its node, or on the bones of a figure.</summary>
public sealed class Renderer : Component
{
    internal static readonly List<Renderer> All = [];

    /// <summary>All renderers that never move, also those too far away to be shown; so shadows needn't be measured again when one appears.</summary>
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

    /// <summary>This renderer's own copies of its materials, made when first read. Changing them affects no other renderer.</summary>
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

    /// <summary>Set for things that never move: their shadows are worked out only once.</summary>
    public bool Still
    {
        get => _still;
        set
        {
            _still = value;
            _ = value ? AllStill.Add(this) : AllStill.Remove(this);
        }
    }

    /// <summary>Whether a thin dark outline is drawn, which shows players what they can touch.</summary>
    public bool Outlined { get; set; } = true;

    /// <summary>Whether the figure shines through whatever hides it, so that players always find their character.</summary>
    public bool ShinesThrough { get; set; }

    /// <summary>Whether the figure becomes transparent in front of the player's character, as scenery does; for creatures that are tall enough to hide it.</summary>
    public bool Opens { get; set; }

    /// <summary>How far it has faded: 0 is solid, 1 is gone.</summary>
    public float Fade => SharedMaterials is [{ } material, ..] ? material.Look.Look.Z : 0;

    /// <summary>Whether any camera drew it in the last frame.</summary>
    public bool Seen { get; internal set; }

    internal Animator? Bones { get; private set; }

    /// <summary>A sphere around the mesh in world coordinates: its middle and, as the last number, its radius. Kept until the mesh moves.</summary>
    internal Vector4 Ball
    {
        get
        {
            Node place = Bones?.Node ?? Node;
            if (_measuredAt != place.PlacementVersion || !ReferenceEquals(_measured, Mesh))
            {
                Matrix4x4 world = place.ToWorld;
                float scale = MathF.Max(new Vector3(world.M11, world.M12, world.M13).Length(),
                    new Vector3(world.M21, world.M22, world.M23).Length());
                _ball = new Vector4(world.Translation, Mesh!.Radius * scale);
                (_measured, _measuredAt) = (Mesh, place.PlacementVersion);
            }
            return _ball;
        }
    }

    /// <summary>For each bone of the mesh the number of that bone in the figure; null if both use the same numbers.</summary>
    internal int[]? BoneMap { get; private set; }

    /// <summary>Attaches the mesh to the figure at, above or below a node. Bones are matched by name.</summary>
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
        // the order doesn't matter, so the last renderer moves to the free place
        Renderer last = All[^1];
        All[_ownOrder] = last;
        last._ownOrder = _ownOrder;
        All.RemoveAt(All.Count - 1);
        Seen = false;
    }
}
