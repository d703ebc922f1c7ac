namespace Tiv.Engine;

/// <summary>A camera that looks along the z axis of its node.</summary>
public sealed class Camera : Component
{
    internal static readonly List<Camera> All = [];
    private float _aspect;

    /// <summary>The camera through which the player sees the world.</summary>
    public static Camera? Main => All.Find(static camera => camera is { Target: null, FlatSize: 0, ClearColor: not null });

    static Camera() => Loop.Restarted += All.Clear;

    /// <summary>The layers that the camera shows, one bit for each.</summary>
    public int Layers { get; set; } = ~0;

    public bool Shows(Node node) => (Layers & (1 << node.Layer)) != 0;

    /// <summary>Cameras with a higher order draw later.</summary>
    public float Order { get; set; }

    /// <summary>The vertical angle of view in degrees.</summary>
    public float FieldOfView { get; set; } = 30;

    /// <summary>For a picture without perspective: half the visible height in world units. With 0 the camera uses perspective.</summary>
    public float FlatSize { get; set; }

    /// <summary>Width divided by height. Taken from the size of the picture unless it is set.</summary>
    public float Aspect { get => _aspect > 0 ? _aspect : Size.X / Math.Max(1, Size.Y); set => _aspect = value; }
    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 160;

    /// <summary>The colour that fills the picture first. With null the earlier picture stays, and only its depth is cleared.</summary>
    public Color? ClearColor { get; set; } = Color.Black;

    /// <summary>Whether the sky is drawn behind everything.</summary>
    public bool Sky { get; set; }

    /// <summary>The distance from the camera to the character that the player follows; 0 outside play.</summary>
    public float Focus { get; set; }

    /// <summary>Anything nearer to the camera would fill the picture, so great creatures nearly vanish there.</summary>
    public float TooNear => 0.62f * Focus;

    /// <summary>Characters between these two places must stay visible: scenery and great creatures in front of them become transparent.</summary>
    public (Vector3 From, Vector3 To) Uncovered { get; set; }

    /// <summary>How far the things in front of them vanish: from 0, where much of them stays visible, to 1, where hardly anything does.</summary>
    public float OpensWhole { get; set; }

    public RenderTexture? Target { get; set; }

    /// <summary>The light for what this camera shows; null for the light of the present map.</summary>
    public Sunlight? Light { get; set; }

    /// <summary>If set, the camera shows the world as reflected in this plane, and nothing that lies behind the plane.</summary>
    public Plane? Mirror { get; set; }

    /// <summary>Raised before the cameras draw, when all of them stand in their final places.</summary>
    public static Signal AboutToDraw { get; } = new();

    public Vector2 Size => Target == null ? App.Resolution : new Vector2(Target.Width, Target.Height);

    /// <summary>Converts world coordinates to those of the picture, whose edges are at -1 and 1.</summary>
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
                return new Matrix4x4(
                    1 / (FlatSize * aspect), 0, 0, 0,
                    0, 1 / FlatSize, 0, 0,
                    0, 0, 2 / (Far - Near), 0,
                    0, 0, -(Far + Near) / (Far - Near), 1);
            }
            float scale = 1 / MathF.Tan(FieldOfView * MathF.PI / 360);
            return new Matrix4x4(
                scale / aspect, 0, 0, 0,
                0, scale, 0, 0,
                0, 0, (Far + Near) / (Far - Near), 1,
                0, 0, -2 * Far * Near / (Far - Near), 0);
        }
    }

    /// <summary>The place from which the picture seems to be seen; for a mirror image it lies behind the mirror.</summary>
    internal Vector3 Eye => Mirror is { } mirror ? Vector3.Transform(Node.Position, Matrix4x4.CreateReflection(mirror)) : Node.Position;

    /// <summary>A projection whose near plane is the mirror, so that nothing behind the mirror is drawn.</summary>
    private Matrix4x4 CutAt(Plane mirror, Matrix4x4 view)
    {
        // seen from the camera, the reflected world lies behind the plane
        Plane plane = Plane.Transform(new Plane(-mirror.Normal, -mirror.D), view);
        Matrix4x4 cut = Projection;
        Matrix4x4.Invert(cut, out Matrix4x4 back);
        var near = new Vector4(plane.Normal, plane.D);
        Vector4 corner = Vector4.Transform(new Vector4(MathF.Sign(near.X), MathF.Sign(near.Y), 1, 1), back);
        near *= 2 / Vector4.Dot(near, corner);
        cut.M13 = near.X - cut.M14;
        cut.M23 = near.Y - cut.M24;
        cut.M33 = near.Z - cut.M34;
        cut.M43 = near.W - cut.M44;
        return cut;
    }

    /// <summary>The distance at which something one unit high covers that many pixels.</summary>
    internal float DistanceAt(float pixels) => PixelsAt(1) / pixels;

    /// <summary>How many pixels something one unit high covers at that distance.</summary>
    internal float PixelsAt(float distance) => Size.Y / 2 / MathF.Tan(FieldOfView * MathF.PI / 360) / distance;

    /// <summary>Converts a place in the world to pixels from the lower left. z is the distance, negative behind the camera.</summary>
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
