namespace Tiv;

/// <summary>The 3D character that is shown in windows.</summary>
internal sealed class CUIModelCtrl : FigureRig<CActorPlayer>
{
    private const float Distance = 5.2f;
    private const float Middle = 1.15f;

    private CHeadLookController? _look;

    /// <summary>The character. The window that shows it also dresses it.</summary>
    public CActorPlayer ActorPlayer => Actor;

    /// <summary>Wider than usual, because staffs and hammers reach out at the side.</summary>
    protected override float Wide => 750;
    protected override Vector3 Apart => new(0, -500, 0);

    public static CUIModelCtrl Create() => new Node("FigureForWindows").Add<CUIModelCtrl>();

    /// <summary>Moves the character back to its usual place, in case the last window has moved it.</summary>
    public void SetCameraForClass() => Actor.Node.LocalPosition = Vector3.Zero;

    /// <summary>Makes the character look at the player. Needed after it was dressed.</summary>
    public void LookAtCamera()
    {
        _look ??= Actor.Node.Add<CHeadLookController>();
        _look.SetHeadLookController(Actor.m_Resource, Eye, "Bip01 Head", 0);
        _look.AddApplyAnimation("Stand");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Look(Middle, Distance);
    }
}
