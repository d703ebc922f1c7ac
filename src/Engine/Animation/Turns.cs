using System.Runtime.CompilerServices;

namespace Tiv.Engine;

/// <summary>The rotations of several bones, worked out at once.</summary>
internal readonly unsafe struct Turns(Vector<float> x, Vector<float> y, Vector<float> z, Vector<float> w)
{
    private readonly Vector<float> _x = x;
    private readonly Vector<float> _y = y;
    private readonly Vector<float> _z = z;
    private readonly Vector<float> _w = w;

    /// <summary>Reads four rows of numbers; <paramref name="width"/> is the length of a row.</summary>
    public Turns(float* from, int width)
        : this(Vector.Load(from), Vector.Load(from + width), Vector.Load(from + 2 * width), Vector.Load(from + 3 * width)) { }

    public void Store(float* to, int width)
    {
        _x.Store(to);
        _y.Store(to + width);
        _z.Store(to + 2 * width);
        _w.Store(to + 3 * width);
    }

    /// <summary>Blends two rotations the short way: mixes their numbers, then brings the result back to length 1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Turns Near(in Turns a, in Turns b, Vector<float> share)
    {
        Vector<float> alike = a._x * b._x + a._y * b._y + a._z * b._z + a._w * b._w;
        // reversed if the two rotations point to opposite sides, so that the blend takes the short way
        Vector<float> other = share ^ (alike & new Vector<float>(-0f));
        Vector<float> own = Vector<float>.One - share;
        Vector<float> x = a._x * own + b._x * other;
        Vector<float> y = a._y * own + b._y * other;
        Vector<float> z = a._z * own + b._z * other;
        Vector<float> w = a._w * own + b._w * other;
        Vector<float> stretch = Vector<float>.One / Vector.SquareRoot(x * x + y * y + z * z + w * w);
        return new Turns(x * stretch, y * stretch, z * stretch, w * stretch);
    }

    /// <summary>Writes nine rows: the directions of the three axes.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void StoreAxes(float* to, int width)
    {
        (Vector<float> x, Vector<float> y, Vector<float> z) = (_x + _x, _y + _y, _z + _z);
        Vector<float> xx = _x * x;
        Vector<float> yy = _y * y;
        Vector<float> zz = _z * z;
        Vector<float> xy = _x * y;
        Vector<float> xz = _x * z;
        Vector<float> yz = _y * z;
        Vector<float> wx = _w * x;
        Vector<float> wy = _w * y;
        Vector<float> wz = _w * z;
        (Vector<float>.One - yy - zz).Store(to);
        (xy + wz).Store(to + width);
        (xz - wy).Store(to + 2 * width);
        (xy - wz).Store(to + 3 * width);
        (Vector<float>.One - xx - zz).Store(to + 4 * width);
        (yz + wx).Store(to + 5 * width);
        (xz + wy).Store(to + 6 * width);
        (yz - wx).Store(to + 7 * width);
        (Vector<float>.One - xx - yy).Store(to + 8 * width);
    }
}
