namespace Tiv.Engine;

/// <summary>Has the shape of the picture in it, and is as large as its place allows: what lies on the picture keeps its place there.</summary>
internal sealed class PictureFrame : Component
{
    /// <summary>Roundings would lay it out anew for ever.</summary>
    private const float Exact = 0.5f;

    /// <summary>Nobody sees so little stretching, and a narrow edge beside the picture looks like a fault.</summary>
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
