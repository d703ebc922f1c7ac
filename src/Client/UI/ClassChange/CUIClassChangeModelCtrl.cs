namespace Tiv;

/// <summary>The figure that shows what the character could become.</summary>
internal sealed class CUIClassChangeModelCtrl : FigureRig<CActorPlayer>
{
    private const float Distance = 5.2f;
    private const float Middle = 1.15f;
    private const float RadiansPerUnit = 0.3f * MathF.PI / 180;

    public PresetFigure Figure { get; private set; } = null!;

    /// <summary>Leaves room for staffs and hammers, which stand out at the side.</summary>
    protected override float Wide => 750;
    protected override Vector3 Apart => new(0, -700, 0);

    public static CUIClassChangeModelCtrl Create() => new Node("FigureForClassChange").Add<CUIClassChangeModelCtrl>();

    public void Turn(float moved) => Actor.Node.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, -moved * RadiansPerUnit);

    protected override void OnCreate()
    {
        base.OnCreate();
        Look(Middle, Distance);
        Figure = new PresetFigure(Actor);
    }
}
