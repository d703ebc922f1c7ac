namespace Tiv;

/// <summary>A living figure for windows. It stands far below the world, before a camera that draws it into a picture.</summary>
internal sealed class CUIModelCtrl : CUIBase
{
    private const float Distance = 4.6f;
    private const float Middle = 0.98f;
    private const int Wide = 640;
    private const int High = 1040;
    private static readonly Vector3 Apart = new(0, -500, 0);

    private CActorPlayer m_actorPlayer = null!;

    /// <summary>Dressed by whoever shows it.</summary>
    public CActorPlayer ActorPlayer => m_actorPlayer;
    public RenderTexture Picture { get; } = new(Wide, High);

    public static CUIModelCtrl Create() => new Node("FigureForWindows") { LocalPosition = Apart }.Add<CUIModelCtrl>();

    protected override void OnCreate()
    {
        m_actorPlayer = new Node("Figure", Node).Add<CActorPlayer>();
        var eye = new Node("Camera", Node) { LocalPosition = new Vector3(0, Middle, Distance), LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI) };
        Camera camera = eye.Add<Camera>();
        (camera.Target, camera.ClearColor, camera.Far) = (Picture, Color.Black.WithAlpha(0), 2 * Distance);
    }

    protected override void OnDestroyed() => Destroy(Picture);
}
