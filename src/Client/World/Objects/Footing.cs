namespace Tiv;

/// <summary>What is drawn around a character's feet: a soft shadow if real ones are too slow, and rings on water. Both fade with the body.</summary>
internal sealed class Footing : Component
{
    private const float Darkness = 0.5f;

    /// <summary>In metres. Shallower water shows no rings.</summary>
    private const float Wet = 0.05f;

    /// <summary>In metres. Bodies with a larger radius show no rings, as those would fill a pond; they swim or hover anyway.</summary>
    private const float Broad = 1.2f;

    public float Radius { get; set; } = 0.66f;

    /// <summary>Half the shadow's width and length.</summary>
    public Vector2 Sides { get; set; } = new(0.66f);
    public float Height { get; set; } = 1.8f;
    public bool HasShadow { get; set; }

    /// <summary>Whether feet need a shadow of this kind: the options ask for it, or real shadows would be too slow or wouldn't move.</summary>
    /// <param name="moves">The body has bones.</param>
    public static bool NeedsShadow(bool moves) => COption.GraphicShadow == COption.EGraphicOption.MIDDLE
        || (COption.GraphicShadow > COption.EGraphicOption.MIDDLE && (Quality.Cheap || !moves));

    /// <summary>The visible parts of the character; empty while its model is loading.</summary>
    public IReadOnlyList<Renderer> Body { get; set; } = [];

    protected override void OnLateFrame()
    {
        if (Body.Count == 0 || Body[0] is not { Enabled: true, Fade: < 1 and var fade } || Camera.Main is not { } camera || !camera.Shows(Body[0].Node))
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
            EffectShapes.Frame.Shadow(Node.Position, Sides.X * new Vector2(world.M11, world.M13),
                Sides.Y * new Vector2(world.M31, world.M33), Height, Darkness * (1 - fade));
        }
    }
}
