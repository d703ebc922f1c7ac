namespace Tiv.Engine;

/// <summary>
/// A drop-down list as wide as the box to which it belongs, on top of everything else in its canvas. It opens below the
/// box, or above it if there isn't enough room.
/// </summary>
public sealed class Unrolled : Component
{
    private const float Gap = 4;

    public UIBox? From { get; set; }

    protected override void OnShown()
    {
        Node.Get<UIBox>()!.Hangs = true;
        Node.Canvas?.Unrolled.Add(this);
    }

    protected override void OnHidden() => Node.Canvas?.Unrolled.Remove(this);

    /// <summary>Places the list. Called when all other boxes have their places.</summary>
    internal void Place(Vector2 canvas)
    {
        if (From.Alive() is not { } from || Node.Get<UIBox>() is not { } box)
        {
            return;
        }
        Vector3 above = Node.Parent!.ToWorld.Translation;
        var place = new Vector2(from.Node.ToWorld.M41, from.Node.ToWorld.M42);
        float height = LayoutPass.Free(box, place.X + from.Min.X - above.X, from.Size.X);
        float top = place.Y + from.Min.Y - Gap;
        if (top - height < -canvas.Y / 2)
        {
            top = Math.Min(place.Y + from.Max.Y + Gap + height, canvas.Y / 2);
        }
        LayoutPass.Free(box, top - height - above.Y);
    }
}
