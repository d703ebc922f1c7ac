using System.Runtime.InteropServices;

namespace Tiv.Content.Maps.Pictures;

/// <summary>Draws triangles without a graphics card. Each pixel keeps the nearest one.</summary>
internal sealed class PixelCanvas : IDisposable
{
    /// <summary>The picture is drawn this many times larger in both directions and then reduced, which smooths its edges.</summary>
    private const int Fine = 2;

    private readonly int _width;
    private readonly int _height;

    /// <summary>The first and the last row of the strip that is drawn. Places are always measured from the upper left of the whole picture.</summary>
    private readonly int _from, _to;
    private readonly Matrix4x4 _view;

    // taken from earlier pictures, and therefore often longer than needed
    private readonly Vector3[] _colors;
    private readonly Vector3[] _sun;
    private readonly float[] _near;

    /// <param name="background">Null if only distances are needed.</param>
    /// <param name="sunlit">Whether the light of the sun is stored separately until <see cref="Develop"/> is called.</param>
    /// <param name="strip">The rows to draw; null for all.</param>
    public PixelCanvas(int width, int height, Matrix4x4 view, Vector3? background, bool sunlit = false, (int From, int To)? strip = null)
    {
        _width = width * Fine;
        _height = height * Fine;
        _view = view;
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

    /// <summary>Where a place in the world is in the picture, in fine pixels from the upper left, with its depth. Null behind the camera.</summary>
    public Vector3? Place(Vector3 world)
    {
        Vector4 at = Vector4.Transform(new Vector4(world, 1), _view);
        return at.W <= 0.1f ? null : new Vector3((at.X / at.W * 0.5f + 0.5f) * _width, (0.5f - at.Y / at.W * 0.5f) * _height, at.Z / at.W);
    }

    /// <summary>The same, but also null if the place is so far outside that nothing small there can reach into the picture.</summary>
    public Vector3? PlaceInSight(Vector3 world) => Place(world) is { } at && IsInSight(at) ? at : null;

    public bool IsInSight(Vector3? place)
    {
        float around = _width / 4f;
        return place is { } at && at.X > -around && at.Y > -around && at.X < _width + around && at.Y < _height + around;
    }

    /// <summary>Whether the strip contains any row between these two heights of the picture.</summary>
    public bool Reaches(float top, float low) => low >= _from && top < _to;

    /// <summary>The longest side of a small area in fine pixels; 0 if none of it is visible.</summary>
    public float Across(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        if (Place(a) is not { } atA || Place(b) is not { } atB || Place(c) is not { } atC || Place(d) is not { } atD)
        {
            return Place(a) == null && Place(b) == null && Place(c) == null && Place(d) == null ? 0 : float.MaxValue;
        }
        Vector3 from = Vector3.Min(Vector3.Min(atA, atB), Vector3.Min(atC, atD));
        Vector3 to = Vector3.Max(Vector3.Max(atA, atB), Vector3.Max(atC, atD));
        float across = MathF.Sqrt(MathF.Max(MathF.Max(Far(atA, atB), Far(atC, atD)), MathF.Max(Far(atA, atC), Far(atB, atD))));
        return to.X < 0 || to.Y < 0 || from.X >= _width || from.Y >= _height || !Reaches(from.Y - across, to.Y + across) ? 0 : across;

        static float Far(Vector3 one, Vector3 other) => Vector2.DistanceSquared(new Vector2(one.X, one.Y), new Vector2(other.X, other.Y));
    }

    /// <summary>How much of a place is visible, from 0 to 1. Edges of what hides it are soft.</summary>
    /// <param name="margin">Things that are nearer by less than this belong to the place itself and don't hide it.</param>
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

    /// <summary>
    /// Gives each pixel its final colour, depending on its place in the world. Pixels in which nothing was drawn get
    /// the colour of the sky, if given.
    /// </summary>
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
                    Vector3 color = Color(column + Fine / 2f, row + Fine / 2f, near,
                        (LitAt(at) + LitAt(at + 1) + LitAt(at + _width) + LitAt(at + _width + 1)) * .25f);
                    _colors[at] = color;
                    _colors[at + 1] = color;
                    _colors[at + _width] = color;
                    _colors[at + _width + 1] = color;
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

    /// <summary>Whether all fine pixels of a pixel show the same surface, so that their light is worked out only once.</summary>
    private bool IsOne(int at)
    {
        const float Same = 0.02f;
        float near = MathF.Min(MathF.Min(_near[at], _near[at + 1]), MathF.Min(_near[at + _width], _near[at + _width + 1]));
        float far = MathF.Max(MathF.Max(_near[at], _near[at + 1]), MathF.Max(_near[at + _width], _near[at + _width + 1]));
        return near == far || far - near < (1 - near) * Same;
    }

    /// <summary>Draws a glow around a point, except where something hides it.</summary>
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

    /// <summary>Copies the strip into the whole picture.</summary>
    /// <param name="depths">
    /// If given, receives the depth of each pixel at its farthest point. Where nothing was drawn, this is the largest
    /// number.
    /// </param>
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

    /// <summary>A picture of the drawn shape. Without a background it is cut out and gets a dark edge, so that it stands out everywhere.</summary>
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

    /// <summary>Colour and opacity of a fine pixel; the colour is multiplied by the opacity.</summary>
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
