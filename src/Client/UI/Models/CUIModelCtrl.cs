namespace Tiv;

/// <summary>The character that windows show.</summary>
internal sealed class CUIModelCtrl : FigureRig<CActorPlayer>
{
    private const float Distance = 5.2f;
    private const float Middle = 1.15f;

    private CHeadLookController? _look;

    /// <summary>Dressed by whoever shows it.</summary>
    public CActorPlayer ActorPlayer => Actor;

    /// <summary>Staffs and hammers stand out at the side.</summary>
    protected override float Wide => 750;
    protected override Vector3 Apart => new(0, -500, 0);

    public static CUIModelCtrl Create() => new Node("FigureForWindows").Add<CUIModelCtrl>();

    /// <summary>Back to its place, whatever the last window did with it.</summary>
    public void SetCameraForClass() => Actor.Node.LocalPosition = Vector3.Zero;

    /// <summary>A figure that has just been dressed looks at the player.</summary>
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
