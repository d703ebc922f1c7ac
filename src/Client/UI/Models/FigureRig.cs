namespace Tiv;

/// <summary>An animated figure for windows. It stands far below the world, in front of a camera that draws it into a picture.</summary>
internal abstract class FigureRig<T> : CUIBase where T : CActorBase, new()
{
    protected const float High = 1040;

    protected T Actor { get; private set; } = null!;
    protected Camera Eye { get; private set; } = null!;
    public RenderTexture Picture { get; private set; } = null!;

    /// <summary>Width of the picture; its height is <see cref="High"/>.</summary>
    protected virtual float Wide => 640;

    /// <summary>Place of the figure, away from all others.</summary>
    protected abstract Vector3 Apart { get; }

    /// <summary>Places the camera at this height and distance.</summary>
    protected void Look(float height, float distance)
    {
        Eye.Node.LocalPosition = new Vector3(0, height, distance);
        Eye.Far = 2 * distance;
    }

    protected override void OnCreate()
    {
        Node.LocalPosition = Apart;
        Picture = new RenderTexture((int)Wide, (int)High);
        Actor = new Node("Figure", Node).Add<T>();
        Eye = new Node("Camera", Node) { LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI) }.Add<Camera>();
        Eye.Target = Picture;
        Eye.ClearColor = Color.Black.WithAlpha(0);
        Eye.Light = Sunlight.Portrait;
    }

    protected override void OnDestroyed() => Destroy(Picture);
}
