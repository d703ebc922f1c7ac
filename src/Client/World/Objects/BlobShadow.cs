namespace Tiv;

/// <summary>A soft shadow of somebody, where real shadows cost too much. It fades with the body, and goes when that can't be seen.</summary>
internal sealed class BlobShadow : Component
{
    private const float Darkness = 0.55f;

    public float Radius { get; set; } = 0.66f;
    public float Height { get; set; } = 1.8f;

    /// <summary>Whose shadow it is; empty while the model is on its way.</summary>
    public IReadOnlyList<Renderer> Body { get; set; } = [];

    protected override void OnLateFrame()
    {
        if (Body.Count > 0 && Body[0] is { Enabled: true, Fade: < 1 and var fade })
        {
            EffectShapes.Frame.Shadow(Node.Position, Radius, Height, Color.Black.WithAlpha(Darkness * (1 - fade)));
        }
    }
}
