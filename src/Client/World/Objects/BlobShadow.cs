namespace Tiv;

/// <summary>A soft dark spot under somebody, where real shadows cost too much.</summary>
internal sealed class BlobShadow : Component
{
    private const float Darkness = 0.45f;

    public float Radius { get; set; } = 0.66f;

    protected override void OnLateFrame() => EffectShapes.Frame.OnGround(Node.Position, Radius, EffectShape.Shadow, Color.Black.WithAlpha(Darkness), parts: 2);
}
