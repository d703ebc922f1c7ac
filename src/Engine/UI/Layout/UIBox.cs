namespace Tiv.Engine;

/// <summary>How long a box is along one axis.</summary>
public readonly record struct Length(LengthKind Kind, float Value = 0)
{
    /// <summary>The length follows from the anchors and <see cref="UIBox.ExtraSize"/>.</summary>
    public static readonly Length Own = default;
    public static readonly Length Content = new(LengthKind.Content);

    /// <summary>An equal share of the space that is left.</summary>
    public static readonly Length Fill = new(LengthKind.Fill);

    public static Length Of(float units) => new(LengthKind.Fixed, units);

    /// <summary>The given length, or more if the content needs it.</summary>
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
/// A rectangle on a canvas, with y upwards. Its anchors are places in the parent from 0 to 1; in a row, column or grid
/// the parent places it instead.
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

    /// <summary>The distance from the anchors to the pivot.</summary>
    public Vector2 Offset { get => _offset; set => Set(ref _offset, value); }

    /// <summary>The size in addition to the distance between the anchors.</summary>
    public Vector2 ExtraSize { get => _extraSize; set => Set(ref _extraSize, value); }

    public Length Wide { get => _wide; set => Set(ref _wide, value); }
    public Length High { get => _high; set => Set(ref _high, value); }

    /// <summary>Free space around the box.</summary>
    public Sides Margin { get => _margin; set => Set(ref _margin, value); }

    public Vector2 Size { get; private set; }

    /// <summary>The lower left corner, measured from the pivot.</summary>
    public Vector2 Min => -_pivot * Size;
    public Vector2 Max => Min + Size;

    /// <summary>Whether the size of the box is independent of its content.</summary>
    internal bool SizeIsGiven => Given(_wide, _extraSize.X) && Given(_high, _extraSize.Y);

    private static bool Given(Length length, float extra) =>
        length.Kind == LengthKind.Fixed || (length.Kind == LengthKind.Own && extra > 0);

    /// <summary>Whether the box belongs to an open drop-down list, see <see cref="Unrolled"/>. It is then left out of the layout around it.</summary>
    internal bool Hangs { get; set; }

    internal int MeasuredAt { get; set; } = -1;
    internal Vector2 Measured { get; set; }

    public void SetAnchors(Vector2 min, Vector2 max) => (AnchorMin, AnchorMax) = (min, max);

    /// <summary>Makes the box fill its parent.</summary>
    public void Stretch()
    {
        SetAnchors(Vector2.Zero, Vector2.One);
        (Offset, ExtraSize) = (Vector2.Zero, Vector2.Zero);
    }

    /// <summary>
    /// Moves a box that isn't in a row, column or grid. No other box depends on its place, so this is cheap enough for
    /// every frame.
    /// </summary>
    public void Slide(Vector2 offset)
    {
        Node.LocalPosition += new Vector3(offset - _offset, 0);
        _offset = offset;
    }

    /// <summary>Works out the layout of the canvas now and not at the end of the frame.</summary>
    public void LayoutNow() => Node.Canvas.Alive()?.LayoutNow();

    /// <summary>Converts a point of the window to the units of this box, measured from its pivot.</summary>
    public bool ToLocal(Vector2 screen, out Vector2 local)
    {
        local = default;
        return Node.Canvas.Alive() is { } canvas && FromCanvas(canvas.FromScreen(screen), out local);
    }

    /// <summary>Converts a point of this box, measured from its pivot, to a point of the window.</summary>
    public Vector2 ToScreen(Vector2 local)
    {
        Vector3 point = Vector3.Transform(new Vector3(local, 0), Node.ToWorld);
        return Node.Canvas?.ToScreen(new Vector2(point.X, point.Y)) ?? default;
    }

    /// <summary>The middle of the box, as a point of the window.</summary>
    public Vector2 ScreenMiddle => ToScreen((Min + Max) / 2);

    /// <summary>Whether a point of the window lies inside the box.</summary>
    public bool Covers(Vector2 screen) => Node.Canvas.Alive() is { } canvas && Covers(canvas.FromScreen(screen), out _);

    /// <summary>Whether a point of the canvas lies inside the box; also returns that point measured from the pivot.</summary>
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
