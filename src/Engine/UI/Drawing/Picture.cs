namespace Tiv.Engine;

/// <summary>Shows a sprite. If it was never given one, it is a plain coloured area; if the sprite is missing, it shows nothing.</summary>
[Authored]
public class Picture : Graphic
{
    private Sprite? _sprite;
    private bool _plain = true;
    private float _fill = 1;

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (_plain || !ReferenceEquals(_sprite, value))
            {
                (_sprite, _plain) = (value, false);
                Rebuild();
                Node?.Canvas?.Relayout();
            }
        }
    }

    /// <summary>True if the picture was never given a sprite.</summary>
    internal bool IsPlain => _plain;

    /// <summary>How much of the picture is shown, from 0 to 1.</summary>
    public float Fill
    {
        get => _fill;
        set
        {
            if (_fill != value)
            {
                _fill = Math.Clamp(value, 0, 1);
                Rebuild();
            }
        }
    }

    public FillKind FillKind { get; set; }

    /// <summary>The colour of a thin line at the end of a bar that isn't full.</summary>
    public Color EndColor { get; set; } = Color.Clear;

    /// <summary>Touches pass through where the opacity of the sprite is lower than this.</summary>
    public float HitAlpha
    {
        get;
        set => Canvas.SetReach(this, ref field, value);
    }

    /// <summary>Keeps the proportions of the sprite inside the box.</summary>
    public bool KeepShape { get; set; }

    /// <summary>Keeps the proportions, too, but fills the whole box. What has no room at two of the sides is left out.</summary>
    public bool Covers { get; set; }

    internal override float PreferredWidth => _sprite is { Border.IsEmpty: true } ? _sprite.Size.X : 0;
    internal override float PreferredHeight(float width) => _sprite is { Border.IsEmpty: true } ? _sprite.Size.Y : 0;

    protected internal override bool Hits(Vector2 local) =>
        HitAlpha <= 0 || _sprite == null || _sprite.Opacity((local - Box.Min) / Box.Size) >= HitAlpha;

    protected override void Draw(DrawList list)
    {
        UIBox box = Box;
        Color color = Color * Tint;
        if (color.A <= 0 || _fill <= 0)
        {
            return;
        }
        (Vector2 min, Vector2 max) = (box.Min, box.Max);
        if (_sprite == null)
        {
            if (_plain)
            {
                list.Fill(min, Cut(min, max), color);
            }
            return;
        }
        if (!_sprite.Border.IsEmpty)
        {
            Vector2 end = Cut(min, max);
            NineParts(list, _sprite.At(list.Scale), _sprite, min, end, color);
            if (EndColor.A > 0 && FillKind == FillKind.Right && _fill < 1 && end.X - min.X > 4)
            {
                list.Fill(new Vector2(end.X - 2.5f, min.Y + 2), new Vector2(end.X - 1, end.Y - 2),
                    EndColor with { A = EndColor.A * color.A });
            }
            return;
        }
        if (Covers)
        {
            Cover(list, _sprite, min, max, color);
            return;
        }
        float scale = 1;
        if (KeepShape)
        {
            scale = Math.Min(box.Size.X / _sprite.Size.X, box.Size.Y / _sprite.Size.Y);
            Vector2 middle = (min + max) / 2;
            (min, max) = (middle - _sprite.Size * scale / 2, middle + _sprite.Size * scale / 2);
        }
        AtlasPart part = _sprite.At(list.Scale * Math.Max(1, scale)); // drawn at its real size, so that it is always sharp
        Vector2 stretch = (max - min) / _sprite.Size;
        min -= _sprite.Overhang.Min * stretch;
        max += _sprite.Overhang.Max * stretch;
        if (_fill >= 1)
        {
            list.Add(part, min, max, color);
        }
        else if (FillKind == FillKind.Clock)
        {
            Clock(list, part, min, max, color);
        }
        else
        {
            Vector2 cut = Cut(min, max);
            Vector2 share = (cut - min) / (max - min);
            float cutX = part.UvMin.X + (part.UvMax.X - part.UvMin.X) * share.X;
            float cutY = part.UvMax.Y - (part.UvMax.Y - part.UvMin.Y) * share.Y;
            list.Quads.Add(new UIQuad(part.Page, min, cut, new Vector2(part.UvMin.X, part.UvMax.Y), new Vector2(cutX, cutY), color));
        }
    }

    private static void Cover(DrawList list, Sprite sprite, Vector2 min, Vector2 max, Color color)
    {
        Vector2 size = (max - min) / sprite.Size;
        float scale = Math.Max(size.X, size.Y);
        AtlasPart part = sprite.At(list.Scale * Math.Max(1, scale));
        Vector2 leftOut = (Vector2.One - size / scale) / 2 * (part.UvMax - part.UvMin);
        (Vector2 from, Vector2 to) = (part.UvMin + leftOut, part.UvMax - leftOut);
        list.Quads.Add(new UIQuad(part.Page, min, max, new Vector2(from.X, to.Y), new Vector2(to.X, from.Y), color));
    }

    private Vector2 Cut(Vector2 min, Vector2 max) => FillKind switch
    {
        FillKind.Right => max with { X = min.X + (max.X - min.X) * _fill },
        FillKind.Up => max with { Y = min.Y + (max.Y - min.Y) * _fill },
        _ => max,
    };

    private static void NineParts(DrawList list, AtlasPart part, Sprite sprite, Vector2 min, Vector2 max, Color color)
    {
        Vector2 whole = sprite.Size + sprite.Overhang.Sum;
        Vector2 low = sprite.Border.Min + sprite.Overhang.Min;
        Vector2 high = sprite.Border.Max + sprite.Overhang.Max;
        min -= sprite.Overhang.Min;
        max += sprite.Overhang.Max;
        Vector2 size = max - min;
        // the corners shrink if the box is too small for them
        Vector2 shrink = Vector2.Min(Vector2.One, size / Vector2.Max(low + high, Vector2.One));
        Span<float> x = [min.X, min.X + low.X * shrink.X, max.X - high.X * shrink.X, max.X];
        Span<float> y = [min.Y, min.Y + low.Y * shrink.Y, max.Y - high.Y * shrink.Y, max.Y];
        Vector2 uv = part.UvMax - part.UvMin;
        Span<float> u = [part.UvMin.X, part.UvMin.X + uv.X * low.X / whole.X, part.UvMax.X - uv.X * high.X / whole.X, part.UvMax.X];
        Span<float> v = [part.UvMax.Y, part.UvMax.Y - uv.Y * low.Y / whole.Y, part.UvMin.Y + uv.Y * high.Y / whole.Y, part.UvMin.Y];
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                if (x[column + 1] > x[column] && y[row + 1] > y[row])
                {
                    list.Quads.Add(new UIQuad(part.Page, new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]),
                        new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1]), color));
                }
            }
        }
    }

    /// <summary>Fills the picture like a clock: from the top counter-clockwise, in eight parts whose outer edges are straight.</summary>
    private void Clock(DrawList list, AtlasPart part, Vector2 min, Vector2 max, Color color)
    {
        const int Parts = 8;
        for (int i = 0; i < Parts && i < _fill * Parts; i++)
        {
            Vector2 from = Edge(i / (float)Parts);
            Vector2 to = Edge(Math.Min(_fill, (i + 1) / (float)Parts));
            list.Quads.Add(new UIQuad(part.Page, min, max, new Vector2(part.UvMin.X, part.UvMax.Y),
                new Vector2(part.UvMax.X, part.UvMin.Y), color)
            {
                Corners = [new Vector2(0.5f), from, to, to],
            });
        }

        static Vector2 Edge(float share)
        {
            float angle = share * MathF.Tau;
            Vector2 direction = new(-MathF.Sin(angle), MathF.Cos(angle));
            return new Vector2(0.5f) + direction * 0.5f / Math.Max(Math.Abs(direction.X), Math.Abs(direction.Y));
        }
    }
}

public enum FillKind
{
    Whole,
    Right,
    Up,

    /// <summary>Around the middle, from the top counter-clockwise.</summary>
    Clock,
}

/// <summary>Shows a texture, such as the picture of a camera or a film.</summary>
public class TexturePicture : Graphic
{
    private Texture? _texture;
    private (Vector2 Corner, Vector2 Size) _part = (Vector2.Zero, Vector2.One);

    public Texture? Texture
    {
        get => _texture;
        set
        {
            _texture = value;
            Rebuild();
        }
    }

    /// <summary>The visible part of the texture: its upper left corner and its size, as shares of the whole.</summary>
    public (Vector2 Corner, Vector2 Size) Part
    {
        get => _part;
        set
        {
            _part = value;
            Rebuild();
        }
    }

    /// <summary>Fills the box without distorting the texture; what doesn't fit is cut off evenly on both sides.</summary>
    public bool Cuts { get; set; }

    /// <summary>The size of the visible part in pixels.</summary>
    public Vector2 Shape => _texture == null ? Vector2.Zero : new Vector2(_texture.Width, _texture.Height) * Vector2.Abs(_part.Size);

    protected override void Draw(DrawList list)
    {
        if (_texture != null && Box.Size is { X: > 0, Y: > 0 })
        {
            Vector2 seen = Cuts ? Box.Size / Shape : Vector2.One;
            seen /= Math.Max(seen.X, seen.Y);
            Vector2 corner = _part.Corner + _part.Size * (Vector2.One - seen) / 2;
            Vector2 part = _part.Size * seen;
            Vector2 from = new(corner.X, corner.Y + part.Y);
            Vector2 to = new(corner.X + part.X, corner.Y);
            (Vector2 min, Vector2 max) = (Box.Min, Box.Max);
            if (_texture is RenderTexture living)
            {
                // pictures drawn by the graphics device are stored upside down
                from.Y = 1 - from.Y;
                to.Y = 1 - to.Y;
                Vector2 size = new Vector2(living.Width, living.Height) * Math.Min(Box.Size.X / living.Width, Box.Size.Y / living.Height);
                min.X += (Box.Size.X - size.X) / 2; // keeps its proportions and stands at the bottom of the box
                max = min + size;
            }
            list.Quads.Add(new UIQuad(_texture, min, max, from, to, Color * Tint));
        }
    }
}
