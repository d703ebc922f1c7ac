namespace Tiv;

/// <summary>A living figure for windows. It stands far below the world, before a camera that draws it into a picture.</summary>
internal sealed class CUIModelCtrl : CUIBase
{
    private const float Distance = 5.2f;
    private const float Middle = 1.12f;
    private const int Wide = 640;
    private const int High = 1040;
    private static readonly Vector3 Apart = new(0, -500, 0);

    private CActorPlayer m_actorPlayer = null!;
    private Camera _camera = null!;
    private CHeadLookController? _look;

    /// <summary>Dressed by whoever shows it.</summary>
    public CActorPlayer ActorPlayer => m_actorPlayer;
    public RenderTexture Picture { get; } = new(Wide, High);

    public static CUIModelCtrl Create() => new Node("FigureForWindows") { LocalPosition = Apart }.Add<CUIModelCtrl>();

    /// <summary>Back to its place, whatever the last window did with it.</summary>
    public void SetCameraForClass() => m_actorPlayer.Node.LocalPosition = Vector3.Zero;

    /// <summary>A figure that has just been dressed looks at the player.</summary>
    public void LookAtCamera()
    {
        _look ??= m_actorPlayer.Node.Add<CHeadLookController>();
        _look.SetHeadLookController(m_actorPlayer.m_Resource, _camera, "Bip01 Head", 0);
        _look.AddApplyAnimation("Stand");
    }

    protected override void OnCreate()
    {
        m_actorPlayer = new Node("Figure", Node).Add<CActorPlayer>();
        var eye = new Node("Camera", Node) { LocalPosition = new Vector3(0, Middle, Distance), LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI) };
        _camera = eye.Add<Camera>();
        (_camera.Target, _camera.ClearColor, _camera.Far) = (Picture, Color.Black.WithAlpha(0), 2 * Distance);
    }

    protected override void OnDestroyed() => Destroy(Picture);
}
