namespace Tiv.Engine;

/// <summary>A graphic that a canvas shows at the moment. Places are in units of the canvas, from the lower left of the window.</summary>
/// <param name="Graphic">The graphic itself. For a text only the area of its letters counts; everything else fills its box.</param>
/// <param name="From">The lower left corner.</param>
/// <param name="To">The upper right corner.</param>
/// <param name="ClipFrom">The lower left corner of the area in which it is visible.</param>
/// <param name="ClipTo">The upper right corner of that area.</param>
/// <param name="Alpha">Its opacity, from 0 to 1.</param>
public readonly record struct Drawn(Graphic Graphic, Vector2 From, Vector2 To, Vector2 ClipFrom, Vector2 ClipTo, float Alpha)
{
    /// <summary>The visible part.</summary>
    public (Vector2 From, Vector2 To) Seen => (Vector2.Max(From, ClipFrom), Vector2.Min(To, ClipTo));

    /// <summary>Lists everything on all canvases, from back to front, whether or not it has been painted yet.</summary>
    /// <param name="found">Receives the graphics.</param>
    /// <param name="except">These nodes and everything below them are left out.</param>
    public static void ReadAll(List<Drawn> found, params ReadOnlySpan<Node?> except)
    {
        foreach (Canvas canvas in Canvas.All)
        {
            Add(canvas, canvas.Node, 1, Vector2.Zero, canvas.Size, found, except);
            foreach (Unrolled list in canvas.Unrolled)
            {
                Add(canvas, list.Node, 1, Vector2.Zero, canvas.Size, found, except, hanging: true);
            }
        }
    }

    /// <summary>The area of each line of a text, because there is free space beside a short line.</summary>
    public IEnumerable<(Vector2 From, Vector2 To)> Lines()
    {
        if (Graphic is not Label label)
        {
            yield break;
        }
        for (int line = 0; line < label.Shown.Lines.Count; line++)
        {
            (Vector2 min, Vector2 max) = label.Ink(line);
            yield return Place(Graphic.Node.Canvas!, Graphic.Node, min, max);
        }
    }

    private static void Add(Canvas canvas, Node node, float alpha, Vector2 clipFrom, Vector2 clipTo,
        List<Drawn> found, ReadOnlySpan<Node?> except, bool hanging = false)
    {
        foreach (Node? other in except)
        {
            if (ReferenceEquals(node, other))
            {
                return;
            }
        }
        Graphic? graphic = null;
        UIBox? box = null;
        Mask? mask = null;
        foreach (Component component in node.ComponentList)
        {
            switch (component)
            {
                case UIBox part: box = part; break;
                case UIGroup group: alpha *= group.Alpha; break;
                case Mask { Enabled: true } part: mask = part; break;
                case Graphic { Running: true } part: graphic = part; break;
            }
        }
        if (alpha <= 0.002f || clipTo.X <= clipFrom.X || clipTo.Y <= clipFrom.Y || (box is { Hangs: true } && !hanging))
        {
            return;
        }
        if (mask != null && box != null)
        {
            (float low, float high) = mask.Edges(box);
            (Vector2 from, Vector2 to) = Place(canvas, node,
                new Vector2(box.Min.X - mask.Rim, low), new Vector2(box.Max.X + mask.Rim, high));
            (clipFrom, clipTo) = (Vector2.Max(clipFrom, from), Vector2.Min(clipTo, to));
        }
        if (graphic != null
            && box != null
            && alpha * graphic.Color.A * graphic.Tint.A is > 0.002f and var seen
            && graphic is not Label { Text.Length: 0 }
            && !(graphic is Picture { Sprite: null, IsPlain: false }))
        {
            (Vector2 min, Vector2 max) = graphic is Label text ? text.Ink() : (box.Min, box.Max);
            (Vector2 from, Vector2 to) = Place(canvas, node, min, max);
            found.Add(new Drawn(graphic, from, to, clipFrom, clipTo, seen));
        }
        for (int i = 0; i < node.ChildCount; i++)
        {
            if (node.Child(i) is { ActiveSelf: true } child)
            {
                Add(canvas, child, alpha, clipFrom, clipTo, found, except);
            }
        }
    }

    /// <summary>The rectangle around an area of a node, which may be turned, as the map beside the display is.</summary>
    private static (Vector2 From, Vector2 To) Place(Canvas canvas, Node node, Vector2 min, Vector2 max)
    {
        Matrix4x4 place = node.ToWorld;
        Vector2 middle = Vector2.Transform((min + max) / 2, place) + canvas.Size / 2, half = (max - min) / 2;
        Vector2 reach = Vector2.Abs(Vector2.TransformNormal(new Vector2(half.X, 0), place))
            + Vector2.Abs(Vector2.TransformNormal(new Vector2(0, half.Y), place));
        return (middle - reach, middle + reach);
    }
}
