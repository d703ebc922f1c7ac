namespace Tiv;

/// <summary>
/// What is seen round the feet of somebody: a soft shadow where real shadows cost too much, and on water rings instead. It
/// fades with the body, and goes when that can't be seen.
/// </summary>
internal sealed class Footing : Component
{
    private const float Darkness = 0.5f;

    /// <summary>In less water nobody makes rings.</summary>
    private const float Wet = 0.05f;

    /// <summary>Whoever is broader swims or hovers rather than wades, and rings round them would fill a pond.</summary>
    private const float Broad = 1.2f;

    public float Radius { get; set; } = 0.66f;

    /// <summary>As far as its shadow reaches to the side and ahead.</summary>
    public Vector2 Sides { get; set; } = new(0.66f);
    public float Height { get; set; } = 1.8f;
    public bool HasShadow { get; set; }

    /// <summary>Who stands there; empty while the model is on its way.</summary>
    public IReadOnlyList<Renderer> Body { get; set; } = [];

    protected override void OnLateFrame()
    {
        if (Body.Count == 0 || Body[0] is not { Enabled: true, Fade: < 1 and var fade })
        {
            return;
        }
        if (Radius < Broad && Ground.DepthOf(Node.Position) > Wet)
        {
            EffectShapes.Frame.Ripples(Node.Position, Radius, 1 - fade);
        }
        else if (HasShadow)
        {
            Matrix4x4 world = Node.ToWorld;
            EffectShapes.Frame.Shadow(Node.Position, Sides.X * new Vector2(world.M11, world.M13), Sides.Y * new Vector2(world.M31, world.M33), Height, Darkness * (1 - fade));
        }
    }
}
