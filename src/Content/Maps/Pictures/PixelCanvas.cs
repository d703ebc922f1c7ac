using System.Runtime.InteropServices;

namespace Tiv.Content.Maps.Pictures;

/// <summary>Draws triangles without a graphics card; each pixel keeps the nearest.</summary>
internal sealed class PixelCanvas
{
    /// <summary>Drawn finer by this, and evened out in the picture.</summary>
    private const int Fine = 2;

    private readonly int _width;
    private readonly int _height;
    private readonly Matrix4x4 _view;
    private readonly Vector3[] _colors;
    private readonly float[] _near;

    public PixelCanvas(int width, int height, Matrix4x4 view, Vector3 background)
    {
        (_width, _height, _view) = (width * Fine, height * Fine, view);
        _colors = new Vector3[_width * _height];
        _near = new float[_colors.Length];
        Array.Fill(_near, float.MaxValue);
        Array.Fill(_colors, background);
    }

    /// <summary>Lets the background turn into another colour towards the upper edge, like a sky.</summary>
    public void ShadeSky(Vector3 top)
    {
        for (int pixel = 0; pixel < _colors.Length / 2; pixel++)
        {
            _colors[pixel] = Vector3.Lerp(top, _colors[pixel], 2f * (pixel / _width) / _height);
        }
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

    /// <summary>Nothing drawn so far hides the point.</summary>
    public bool Sees(Vector3 world)
    {
        const float Margin = 0.002f;
        return Place(world) is not { } at || at.X < 0 || at.Y < 0 || at.X >= _width || at.Y >= _height || at.Z - Margin < _near[(int)at.Y * _width + (int)at.X];
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 colorA, Vector3 colorB, Vector3 colorC)
    {
        float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        int left = Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X)));
        int right = Math.Min(_width - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)));
        int top = Math.Max(0, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y)));
        int bottom = Math.Min(_height - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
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
                int pixel = row * _width + column;
                if (distance < _near[pixel])
                {
                    _near[pixel] = distance;
                    _colors[pixel] = colorA + (colorB - colorA) * shareB + (colorC - colorA) * shareC;
                }
            }
        }
    }

    public byte[] ToFile()
    {
        int width = _width / Fine;
        int height = _height / Fine;
        var pixels = new byte[width * height * 4];
        for (int row = 0; row < height; row++)
        {
            for (int column = 0; column < width; column++)
            {
                int at = row * Fine * _width + column * Fine;
                Vector3 color = (_colors[at] + _colors[at + 1] + _colors[at + _width] + _colors[at + _width + 1]) / 4;
                MemoryMarshal.Write(pixels.AsSpan((row * width + column) * 4), new Color(color.X, color.Y, color.Z).Packed);
            }
        }
        return Texture.WriteJpeg(width, height, pixels);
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
        int at = y * _width + x;
        if (_near[at] < float.MaxValue)
        {
            return new Vector4(_colors[at], 1);
        }
        for (int row = Math.Max(0, y - Edge); row <= Math.Min(_height - 1, y + Edge); row++)
        {
            for (int column = Math.Max(0, x - Edge); column <= Math.Min(_width - 1, x + Edge); column++)
            {
                if (_near[row * _width + column] < float.MaxValue && (row - y) * (row - y) + (column - x) * (column - x) <= Edge * Edge)
                {
                    return new Vector4(.08f, .06f, .075f, 1);
                }
            }
        }
        return background ? new Vector4(_colors[at], 1) : Vector4.Zero;
    }
}
