namespace Tiv;

/// <summary>A turning ring on the ground around a selected object.</summary>
internal sealed class SelectionRing : Component
{
    private const float Smallest = 0.6f;

    public Color Color { get; set; }
    public float Radius { get; set; }

    protected override void OnLateFrame()
    {
        if (Camera.Main?.Shows(Node) == true)
        {
            EffectShapes.Frame.OnGround(Node.Position, Math.Max(Smallest, Radius), EffectShape.SelectionRing, Color);
        }
    }
}
