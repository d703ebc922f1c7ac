namespace Tiv.Engine;

/// <summary>Looks along its node's z axis.</summary>
public sealed class Camera : Component
{
    internal static readonly List<Camera> All = [];
    private float _aspect;

    /// <summary>The one through which the player sees the world.</summary>
    public static Camera? Main => All.Find(static camera => camera is { Target: null, FlatSize: 0, ClearColor: not null });

    static Camera() => Loop.Restarted += All.Clear;

    /// <summary>A bit for each layer it sees.</summary>
    public int Layers { get; set; } = ~0;

    /// <summary>Higher ones draw later.</summary>
    public float Order { get; set; }

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView { get; set; } = 30;

    /// <summary>Half the height in world units instead of a field of view; 0 sees in perspective.</summary>
    public float FlatSize { get; set; }

    /// <summary>Width by height; that of its picture unless it is set.</summary>
    public float Aspect { get => _aspect > 0 ? _aspect : Size.X / Math.Max(1, Size.Y); set => _aspect = value; }
    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 160;

    /// <summary>Null keeps what was drawn before, and clears only the depth.</summary>
    public Color? ClearColor { get; set; } = Color.Black;

    /// <summary>Draws the sky behind everything.</summary>
    public bool Sky { get; set; }

    /// <summary>How far away whom the player follows stands; 0 outside play.</summary>
    public float Focus { get; set; }

    /// <summary>What is nearer would fill the picture: hardly anything is left there of a great creature.</summary>
    public float TooNear => 0.62f * Focus;

    /// <summary>Whoever stands between these two places is seen: scenery and great creatures give way before them.</summary>
    public (Vector3 From, Vector3 To) Uncovered { get; set; }

    /// <summary>From 0 to 1: hardly anything is left of what stands before them.</summary>
    public float OpensWhole { get; set; }

    public RenderTexture? Target { get; set; }

    /// <summary>What it sees stands in a light of its own, not in that of the present map.</summary>
    public Sunlight? Light { get; set; }

    /// <summary>Sees the world as this plane shows it, and nothing behind the plane.</summary>
    public Plane? Mirror { get; set; }

    /// <summary>Before the cameras draw; each stands where it will draw from.</summary>
    public static Signal AboutToDraw { get; } = new();

    public Vector2 Size => Target == null ? App.Resolution : new Vector2(Target.Width, Target.Height);

    /// <summary>From the world to the picture, whose edges are at -1 and 1.</summary>
    public Matrix4x4 ViewProjection
    {
        get
        {
            Matrix4x4 world = Node.ToWorld;
            Vector3 eye = world.Translation;
            Vector3 forward = Vector3.TransformNormal(Vector3.UnitZ, world);
            Vector3 up = Vector3.TransformNormal(Vector3.UnitY, world);
            Matrix4x4 view = Matrix4x4.CreateLookAtLeftHanded(eye, eye + forward, up);
            return Mirror is { } mirror ? Matrix4x4.CreateReflection(mirror) * view * CutAt(mirror, view) : view * Projection;
        }
    }

    private Matrix4x4 Projection
    {
        get
        {
            float aspect = Aspect;
            if (FlatSize > 0)
            {
                return new Matrix4x4(1 / (FlatSize * aspect), 0, 0, 0, 0, 1 / FlatSize, 0, 0, 0, 0, 2 / (Far - Near), 0, 0, 0, -(Far + Near) / (Far - Near), 1);
            }
            float scale = 1 / MathF.Tan(FieldOfView * MathF.PI / 360);
            return new Matrix4x4(scale / aspect, 0, 0, 0, 0, scale, 0, 0, 0, 0, (Far + Near) / (Far - Near), 1, 0, 0, -2 * Far * Near / (Far - Near), 0);
        }
    }

    /// <summary>Where light that reaches the camera seems to end.</summary>
    internal Vector3 Eye => Mirror is { } mirror ? Vector3.Transform(Node.Position, Matrix4x4.CreateReflection(mirror)) : Node.Position;

    /// <summary>The projection with its near side laid into the mirror, so that what stands behind it isn't drawn.</summary>
    private Matrix4x4 CutAt(Plane mirror, Matrix4x4 view)
    {
        // the reflected world lies behind the plane as the camera sees it
        Plane plane = Plane.Transform(new Plane(-mirror.Normal, -mirror.D), view);
        Matrix4x4 cut = Projection;
        Matrix4x4.Invert(cut, out Matrix4x4 back);
        var near = new Vector4(plane.Normal, plane.D);
        Vector4 corner = Vector4.Transform(new Vector4(MathF.Sign(near.X), MathF.Sign(near.Y), 1, 1), back);
        near *= 2 / Vector4.Dot(near, corner);
        (cut.M13, cut.M23, cut.M33, cut.M43) = (near.X - cut.M14, near.Y - cut.M24, near.Z - cut.M34, near.W - cut.M44);
        return cut;
    }

    /// <summary>How far away something one unit high covers so many pixels.</summary>
    internal float DistanceAt(float pixels) => PixelsAt(1) / pixels;

    /// <summary>How many pixels something one unit high covers that far away.</summary>
    internal float PixelsAt(float distance) => Size.Y / 2 / MathF.Tan(FieldOfView * MathF.PI / 360) / distance;

    /// <summary>Pixels from the lower left; z is the distance, negative behind the camera.</summary>
    public Vector3 ToScreen(Vector3 world)
    {
        Vector4 clip = Vector4.Transform(new Vector4(world, 1), ViewProjection);
        float distance = Vector3.Dot(world - Node.Position, Vector3.TransformNormal(Vector3.UnitZ, Node.ToWorld));
        float w = MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector3((clip.X / w * 0.5f + 0.5f) * Size.X, (clip.Y / w * 0.5f + 0.5f) * Size.Y, distance);
    }

    public Ray ScreenRay(Vector2 screen)
    {
        Matrix4x4.Invert(ViewProjection, out Matrix4x4 back);
        Vector2 at = screen / Size * 2 - Vector2.One;
        Vector3 near = Point(-1);
        Vector3 far = Point(1);
        return new Ray(near, Vector3.Normalize(far - near));

        Vector3 Point(float z)
        {
            Vector4 point = Vector4.Transform(new Vector4(at.X, at.Y, z, 1), back);
            return new Vector3(point.X, point.Y, point.Z) / point.W;
        }
    }

    protected override void OnShown() => All.Add(this);
    protected override void OnHidden() => All.Remove(this);
}
