namespace Tiv.Engine;

/// <summary>How much room a box takes along one direction.</summary>
public readonly record struct Length(LengthKind Kind, float Value = 0)
{
    /// <summary>The anchors and <see cref="UIBox.ExtraSize"/> tell.</summary>
    public static readonly Length Own = default;
    public static readonly Length Content = new(LengthKind.Content);

    /// <summary>An equal share of what is left.</summary>
    public static readonly Length Fill = new(LengthKind.Fill);

    public static Length Of(float units) => new(LengthKind.Fixed, units);

    /// <summary>More where what stands in it needs more.</summary>
    public static Length AtLeast(float units) => new(LengthKind.AtLeast, units);
}

public enum LengthKind
{
    Own,
    Content,
    Fill,
    Fixed,
    AtLeast,
}

/// <summary>
/// A rectangle of a canvas; y is up. Anchors are places in the parent from 0 to 1 from the lower left; the box hangs
/// between them by its pivot. In a row, column or grid the parent places it instead.
/// </summary>
[Authored]
public sealed class UIBox : Component
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _offset;
    private Vector2 _extraSize;
    private Length _wide;
    private Length _high;
    private Sides _margin;

    public Vector2 AnchorMin { get => _anchorMin; set => Set(ref _anchorMin, value); }
    public Vector2 AnchorMax { get => _anchorMax; set => Set(ref _anchorMax, value); }
    public Vector2 Pivot { get => _pivot; set => Set(ref _pivot, value); }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 Offset { get => _offset; set => Set(ref _offset, value); }

    /// <summary>Beyond what the anchors give.</summary>
    public Vector2 ExtraSize { get => _extraSize; set => Set(ref _extraSize, value); }

    public Length Wide { get => _wide; set => Set(ref _wide, value); }
    public Length High { get => _high; set => Set(ref _high, value); }

    /// <summary>Room around it that nothing else takes.</summary>
    public Sides Margin { get => _margin; set => Set(ref _margin, value); }

    public Vector2 Size { get; private set; }

    /// <summary>The lower left corner from the pivot.</summary>
    public Vector2 Min => -_pivot * Size;
    public Vector2 Max => Min + Size;

    /// <summary>What it shows has no say in its size.</summary>
    internal bool SizeIsGiven => Given(_wide, _extraSize.X) && Given(_high, _extraSize.Y);

    private static bool Given(Length length, float extra) => length.Kind == LengthKind.Fixed || (length.Kind == LengthKind.Own && extra > 0);

    /// <summary>It stands apart from those around it: <see cref="Unrolled"/>.</summary>
    internal bool Hangs { get; set; }

    internal int MeasuredAt { get; set; } = -1;
    internal Vector2 Measured { get; set; }

    public void SetAnchors(Vector2 min, Vector2 max) => (AnchorMin, AnchorMax) = (min, max);

    /// <summary>Fills the parent.</summary>
    public void Stretch()
    {
        SetAnchors(Vector2.Zero, Vector2.One);
        (Offset, ExtraSize) = (Vector2.Zero, Vector2.Zero);
    }

    /// <summary>Moves a box that stands free, in every frame if need be: nothing else depends on its place, so nothing is laid out anew.</summary>
    public void Slide(Vector2 offset)
    {
        Node.LocalPosition += new Vector3(offset - _offset, 0);
        _offset = offset;
    }

    /// <summary>Lays out the canvas at once instead of at the end of the frame.</summary>
    public void LayoutNow() => Node.Canvas.Alive()?.LayoutNow();

    /// <summary>A point of the window in the units of this box, from its pivot.</summary>
    public bool ToLocal(Vector2 screen, out Vector2 local)
    {
        local = default;
        return Node.Canvas.Alive() is { } canvas && FromCanvas(canvas.FromScreen(screen), out local);
    }

    /// <summary>The other way round.</summary>
    public Vector2 ToScreen(Vector2 local)
    {
        Vector3 point = Vector3.Transform(new Vector3(local, 0), Node.ToWorld);
        return Node.Canvas?.ToScreen(new Vector2(point.X, point.Y)) ?? default;
    }

    /// <summary>The pixel of the window that its middle lies on.</summary>
    public Vector2 ScreenMiddle => ToScreen((Min + Max) / 2);

    /// <summary>Whether a point of the window lies inside.</summary>
    public bool Covers(Vector2 screen) => Node.Canvas.Alive() is { } canvas && Covers(canvas.FromScreen(screen), out _);

    /// <summary>The same for a point of the canvas.</summary>
    internal bool Covers(Vector2 point, out Vector2 local)
    {
        if (!FromCanvas(point, out local))
        {
            return false;
        }
        (Vector2 min, Vector2 max) = (Min, Max);
        return local.X >= min.X && local.Y >= min.Y && local.X <= max.X && local.Y <= max.Y;
    }

    private bool FromCanvas(Vector2 point, out Vector2 local)
    {
        Matrix4x4 place = Node.ToWorld;
        (Vector4 right, Vector4 up) = (place.X, place.Y);
        Vector2 way = point - new Vector2(place.M41, place.M42);
        float area = right.X * up.Y - right.Y * up.X;
        local = new Vector2(way.X * up.Y - way.Y * up.X, way.Y * right.X - way.X * right.Y) / area;
        return area != 0;
    }

    internal void Place(int axis, float at, float length)
    {
        Vector2 size = Size;
        size[axis] = length;
        if (size != Size)
        {
            Size = size;
            foreach (Component component in Node.ComponentList)
            {
                (component as Graphic)?.Refit();
            }
        }
        Vector3 position = Node.LocalPosition;
        position[axis] = at + _pivot[axis] * length;
        Node.LocalPosition = position;
    }

    private void Set<T>(ref T field, T value) where T : struct, IEquatable<T>
    {
        if (!field.Equals(value))
        {
            field = value;
            Node?.Canvas?.Relayout();
        }
    }
}
