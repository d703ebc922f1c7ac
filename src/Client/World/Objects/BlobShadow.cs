namespace Tiv;

/// <summary>A soft dark spot under somebody, where real shadows cost too much. It fades with the body, and goes when that can't be seen.</summary>
internal sealed class BlobShadow : Component
{
    private const float Darkness = 0.45f;

    public float Radius { get; set; } = 0.66f;

    /// <summary>Whose shadow it is; empty while the model is on its way.</summary>
    public IReadOnlyList<Renderer> Body { get; set; } = [];

    protected override void OnLateFrame()
    {
        if (Body.Count > 0 && Body[0] is { Enabled: true, Fade: < 1 and var fade })
        {
            EffectShapes.Frame.OnGround(Node.Position, Radius, EffectShape.Shadow, Color.Black.WithAlpha(Darkness * (1 - fade)), parts: 2);
        }
    }
}
