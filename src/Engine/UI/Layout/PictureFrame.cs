namespace Tiv.Engine;

/// <summary>
/// Gives its box the proportions of the picture in it, as large as the space allows. So things that lie on the picture
/// keep their place on it.
/// </summary>
internal sealed class PictureFrame : Component
{
    /// <summary>Smaller differences are ignored; rounding would otherwise change the layout in every frame.</summary>
    private const float Exact = 0.5f;

    /// <summary>
    /// Up to this factor the picture is stretched to fill the space. Nobody notices that, but a narrow gap beside the
    /// picture looks like a fault.
    /// </summary>
    private const float Slack = 1.12f;

    private TexturePicture? _picture;

    protected override void OnLateFrame()
    {
        _picture ??= Node.GetBelow<TexturePicture>();
        UIBox box = Node.Get<UIBox>()!;
        Vector2 room = box.Size - box.ExtraSize;
        if (_picture is { Texture: not null } && room.X > 0 && room.Y > 0)
        {
            Vector2 shape = _picture.Shape;
            Vector2 extra = Vector2.Min(Vector2.Zero, Slack * shape * Math.Min(room.X / shape.X, room.Y / shape.Y) - room);
            box.ExtraSize = Vector2.Distance(extra, box.ExtraSize) > Exact ? extra : box.ExtraSize;
        }
    }
}
