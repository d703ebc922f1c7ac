using System.Runtime.InteropServices;

namespace Tiv.Content.Maps.Pictures;

/// <summary>Draws triangles without a graphics card; each pixel keeps the nearest.</summary>
internal sealed class PixelCanvas : IDisposable
{
    /// <summary>Drawn finer by this, and evened out in the picture.</summary>
    private const int Fine = 2;

    private readonly int _width;
    private readonly int _height;

    /// <summary>The rows that are drawn; places count from the whole picture's upper left.</summary>
    private readonly int _from, _to;
    private readonly Matrix4x4 _view;

    // used again, and so often longer than what is drawn
    private readonly Vector3[] _colors;
    private readonly Vector3[] _sun;
    private readonly float[] _near;

    /// <param name="background">Null where only distances are asked for.</param>
    /// <param name="sunlit">What the sun adds is kept apart until <see cref="Develop"/>.</param>
    /// <param name="strip">The rows that are drawn, unless it's all.</param>
    public PixelCanvas(int width, int height, Matrix4x4 view, Vector3? background, bool sunlit = false, (int From, int To)? strip = null)
    {
        (_width, _height, _view) = (width * Fine, height * Fine, view);
        (_from, _to) = strip is { } rows ? (rows.From * Fine, rows.To * Fine) : (0, _height);
        int size = _width * (_to - _from);
        _near = Spare<float>.Take(size);
        _colors = background == null ? [] : Spare<Vector3>.Take(size);
        _sun = sunlit ? Spare<Vector3>.Take(size) : [];
        Array.Fill(_near, float.MaxValue);
        Array.Fill(_colors, background ?? default);
        Array.Clear(_sun);
    }

    public void Dispose()
    {
        Spare<float>.Return(_near);
        Spare<Vector3>.Return(_colors);
        Spare<Vector3>.Return(_sun);
    }

    /// <summary>Pixels from the upper left, and the distance; null behind the eye.</summary>
    public Vector3? Place(Vector3 world)
    {
        Vector4 at = Vector4.Transform(new Vector4(world, 1), _view);
        return at.W <= 0.1f ? null : new Vector3((at.X / at.W * 0.5f + 0.5f) * _width, (0.5f - at.Y / at.W * 0.5f) * _height, at.Z / at.W);
    }

    /// <summary>Null also where nothing that small can reach into the picture.</summary>
    public Vector3? PlaceInSight(Vector3 world) => Place(world) is { } at && IsInSight(at) ? at : null;

    public bool IsInSight(Vector3? place)
    {
        float around = _width / 4f;
        return place is { } at && at.X > -around && at.Y > -around && at.X < _width + around && at.Y < _height + around;
    }

    /// <summary>Whether anything between these heights of the picture is drawn.</summary>
    public bool Reaches(float top, float low) => low >= _from && top < _to;

    /// <summary>The longest side of a small area, in fine pixels; 0 where nothing of it can be seen.</summary>
    public float Across(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        if (Place(a) is not { } atA || Place(b) is not { } atB || Place(c) is not { } atC || Place(d) is not { } atD)
        {
            return Place(a) == null && Place(b) == null && Place(c) == null && Place(d) == null ? 0 : float.MaxValue;
        }
        (Vector3 from, Vector3 to) = (Vector3.Min(Vector3.Min(atA, atB), Vector3.Min(atC, atD)), Vector3.Max(Vector3.Max(atA, atB), Vector3.Max(atC, atD)));
        float across = MathF.Sqrt(MathF.Max(MathF.Max(Far(atA, atB), Far(atC, atD)), MathF.Max(Far(atA, atC), Far(atB, atD))));
        return to.X < 0 || to.Y < 0 || from.X >= _width || from.Y >= _height || !Reaches(from.Y - across, to.Y + across) ? 0 : across;

        static float Far(Vector3 one, Vector3 other) => Vector2.DistanceSquared(new Vector2(one.X, one.Y), new Vector2(other.X, other.Y));
    }

    /// <summary>How much of a place nothing hides that was drawn so far: 0 to 1, soft at the edges.</summary>
    /// <param name="margin">What lies so little nearer, in the depth of the view, is the place itself.</param>
    public float Open(Vector3 world, float margin)
    {
        const int Around = 2;
        if (Place(world) is not { } at || at.X < Around || at.Y < Around || at.X >= _width - Around || at.Y >= _height - Around)
        {
            return 1;
        }
        int left = (int)(at.X - .5f);
        int top = (int)(at.Y - .5f);
        (float right, float low) = (at.X - .5f - left, at.Y - .5f - top);
        float open = 0;
        for (int row = -1; row <= 2; row++)
        {
            for (int column = -1; column <= 2; column++)
            {
                open += at.Z - margin < _near[At(top + row, left + column)] ? Share(row, low) * Share(column, right) : 0;
            }
        }
        return open / 9;

        static float Share(int pixel, float past) => pixel switch { -1 => 1 - past, 2 => past, _ => 1 };
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Lit colorA, Lit colorB, Lit colorC)
    {
        float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        int left = Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X)));
        int right = Math.Min(_width - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)));
        int top = Math.Max(_from, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y)));
        int bottom = Math.Min(_to - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
        if (MathF.Abs(area) < 1e-6f)
        {
            return;
        }
        for (int row = top; row <= bottom; row++)
        {
            for (int column = left; column <= right; column++)
            {
                float x = column + 0.5f - a.X;
                float y = row + 0.5f - a.Y;
                float shareB = (x * (c.Y - a.Y) - y * (c.X - a.X)) / area;
                float shareC = ((b.X - a.X) * y - (b.Y - a.Y) * x) / area;
                if (shareB < 0 || shareC < 0 || shareB + shareC > 1)
                {
                    continue;
                }
                float distance = a.Z + (b.Z - a.Z) * shareB + (c.Z - a.Z) * shareC;
                int pixel = At(row, column);
                if (distance < _near[pixel])
                {
                    _near[pixel] = distance;
                    if (_colors.Length > 0)
                    {
                        _colors[pixel] = Mix(colorA.Shade, colorB.Shade, colorC.Shade);
                    }
                    if (_sun.Length > 0)
                    {
                        _sun[pixel] = Mix(colorA.Sun, colorB.Sun, colorC.Sun);
                    }
                    Vector3 Mix(Vector3 a, Vector3 b, Vector3 c) => a + (b - a) * shareB + (c - a) * shareC;
                }
            }
        }
    }

    /// <summary>Gives each pixel its last colour, by where in the world it lies; far away where nothing was drawn.</summary>
    public void Develop(Func<Vector3, Lit, Vector3> thing, Func<Vector3, Vector3>? sky)
    {
        Matrix4x4.Invert(_view, out Matrix4x4 back);
        for (int row = _from; row < _to; row += Fine)
        {
            for (int column = 0; column < _width; column += Fine)
            {
                int at = At(row, column);
                if (IsOne(at))
                {
                    float near = (_near[at] + _near[at + 1] + _near[at + _width] + _near[at + _width + 1]) / 4;
                    Vector3 color = Color(column + Fine / 2f, row + Fine / 2f, near, (LitAt(at) + LitAt(at + 1) + LitAt(at + _width) + LitAt(at + _width + 1)) * .25f);
                    (_colors[at], _colors[at + 1], _colors[at + _width], _colors[at + _width + 1]) = (color, color, color, color);
                    continue;
                }
                for (int fine = 0; fine < Fine * Fine; fine++)
                {
                    (int x, int y) = (column + fine % Fine, row + fine / Fine);
                    _colors[At(y, x)] = Color(x + .5f, y + .5f, _near[At(y, x)], LitAt(At(y, x)));
                }
            }
        }

        Lit LitAt(int pixel) => new(_colors[pixel], _sun[pixel]);

        Vector3 Color(float x, float y, float near, Lit lit)
        {
            bool drawn = near < float.MaxValue;
            if (!drawn && sky == null)
            {
                return lit.Shade;
            }
            Vector4 at = Vector4.Transform(new Vector4(x / _width * 2 - 1, 1 - y / _height * 2, drawn ? near : 1, 1), back);
            Vector3 world = new Vector3(at.X, at.Y, at.Z) / at.W;
            return drawn ? thing(world, lit) : sky!(world);
        }
    }

    /// <summary>The fine pixels of one in the picture show the same surface, so that they take the same light.</summary>
    private bool IsOne(int at)
    {
        const float Same = 0.02f;
        float near = MathF.Min(MathF.Min(_near[at], _near[at + 1]), MathF.Min(_near[at + _width], _near[at + _width + 1]));
        float far = MathF.Max(MathF.Max(_near[at], _near[at + 1]), MathF.Max(_near[at + _width], _near[at + _width + 1]));
        return near == far || far - near < (1 - near) * Same;
    }

    /// <summary>Lets the air shine round a point, unless something hides it.</summary>
    public void Glow(Vector3 world, Vector3 nearer, float radius, Vector3 color)
    {
        if (Place(world) is not { } middle || Place(nearer) is not { } front || Place(world + Vector3.UnitY * radius) is not { } top)
        {
            return;
        }
        float across = Vector2.Distance(new Vector2(middle.X, middle.Y), new Vector2(top.X, top.Y));
        for (int row = Math.Max(_from, (int)(middle.Y - across)); row < Math.Min(_to, middle.Y + across); row++)
        {
            for (int column = Math.Max(0, (int)(middle.X - across)); column < Math.Min(_width, middle.X + across); column++)
            {
                float inner = 1 - new Vector2(column - middle.X, row - middle.Y).Length() / across;
                if (inner > 0 && front.Z <= _near[At(row, column)])
                {
                    _colors[At(row, column)] += color * inner * inner;
                }
            }
        }
    }

    /// <summary>Writes its rows into the whole picture.</summary>
    /// <param name="depths">Hears how deep in the view each pixel lies, at its farthest; the largest number where nothing was drawn. Not everybody asks.</param>
    public void Print(Span<byte> picture, Span<float> depths = default)
    {
        for (int row = _from; row < _to; row += Fine)
        {
            for (int column = 0; column < _width; column += Fine)
            {
                int at = At(row, column);
                int pixel = row / Fine * (_width / Fine) + column / Fine;
                Vector3 color = (_colors[at] + _colors[at + 1] + _colors[at + _width] + _colors[at + _width + 1]) / 4;
                MemoryMarshal.Write(picture[(pixel * 4)..], new Color(color.X, color.Y, color.Z).Packed);
                if (!depths.IsEmpty)
                {
                    depths[pixel] = IsOne(at) ? (_near[at] + _near[at + 1] + _near[at + _width] + _near[at + _width + 1]) / 4
                        : MathF.Max(MathF.Max(_near[at], _near[at + 1]), MathF.Max(_near[at + _width], _near[at + _width + 1]));
                }
            }
        }
    }

    /// <summary>The shape alone with a dark edge round it, so that it stands out on any ground; or on its background.</summary>
    public byte[] ToCutOut(bool background)
    {
        int width = _width / Fine;
        int height = _height / Fine;
        var pixels = new byte[width * height * 4];
        for (int row = 0; row < height; row++)
        {
            for (int column = 0; column < width; column++)
            {
                Vector4 sum = Vector4.Zero;
                for (int fine = 0; fine < Fine * Fine; fine++)
                {
                    sum += Point(column * Fine + fine % Fine, row * Fine + fine / Fine, background);
                }
                sum /= Fine * Fine;
                MemoryMarshal.Write(pixels.AsSpan((row * width + column) * 4), new Color(sum.X, sum.Y, sum.Z, sum.W).Packed);
            }
        }
        return Texture.WritePng(width, height, pixels);
    }

    /// <summary>Colour and opacity, the one times the other.</summary>
    private Vector4 Point(int x, int y, bool background)
    {
        const int Edge = 2 * Fine;
        int at = At(y, x);
        if (_near[at] < float.MaxValue)
        {
            return new Vector4(_colors[at], 1);
        }
        for (int row = Math.Max(0, y - Edge); row <= Math.Min(_height - 1, y + Edge); row++)
        {
            for (int column = Math.Max(0, x - Edge); column <= Math.Min(_width - 1, x + Edge); column++)
            {
                if (_near[At(row, column)] < float.MaxValue && (row - y) * (row - y) + (column - x) * (column - x) <= Edge * Edge)
                {
                    return new Vector4(.08f, .06f, .075f, 1);
                }
            }
        }
        return background ? new Vector4(_colors[at], 1) : Vector4.Zero;
    }

    private int At(int row, int column) => (row - _from) * _width + column;
}
