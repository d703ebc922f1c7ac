/*
 * Runs a smooth cubic through the given points, taking the slope at each from its neighbours. At
 * finds the two points around a share and blends between them, while Handles samples its curve
 * into such points first. The points must be ordered by rising X.
 */
namespace Tiv.Engine;

/// <summary>How a change progresses from 0 to 1 over time, given by points.</summary>
public sealed class Curve(params Vector2[] points) : ICopied
{
    /// <summary>Makes a curve between two corners from two handles, as drawing programs do.</summary>
    public static Curve Handles(float x1, float y1, float x2, float y2)
    {
        const int Steps = 32;
        var points = new Vector2[Steps + 1];
        for (int i = 0; i <= Steps; i++)
        {
            float t = i / (float)Steps;
            float s = 1 - t;
            points[i] = 3 * s * s * t * new Vector2(x1, y1) + 3 * s * t * t * new Vector2(x2, y2) + t * t * t * Vector2.One;
        }
        return new Curve(points);
    }

    public float At(float share)
    {
        if (points.Length == 0)
        {
            return share;
        }
        int next = 0;
        while (next < points.Length && points[next].X < share)
        {
            next++;
        }
        // Up to the first point and beyond the last, the height of that end holds.
        if (next == 0 || next == points.Length)
        {
            return points[Math.Min(next, points.Length - 1)].Y;
        }
        (Vector2 from, Vector2 to) = (points[next - 1], points[next]);
        float between = (share - from.X) / (to.X - from.X);
        // Slopes are scaled by the gap's width because between runs from 0 to 1 across it.
        float slopeFrom = Slope(next - 1) * (to.X - from.X);
        float slopeTo = Slope(next) * (to.X - from.X);
        float b2 = between * between;
        float b3 = b2 * between;
        return (2 * b3 - 3 * b2 + 1) * from.Y + (b3 - 2 * b2 + between) * slopeFrom + (3 * b2 - 2 * b3) * to.Y + (b3 - b2) * slopeTo;
    }

    /// <summary>
    /// Copies share this instance, as nothing here changes the points.
    /// </summary>
    public object CopyFor(Func<EngineObject, EngineObject> inCopy) => this;

    private float Slope(int at)
    {
        // An end point stands in for its missing neighbour, so its slope comes from one side.
        Vector2 before = points[Math.Max(0, at - 1)];
        Vector2 after = points[Math.Min(points.Length - 1, at + 1)];
        return after.X > before.X ? (after.Y - before.Y) / (after.X - before.X) : 0;
    }
}
