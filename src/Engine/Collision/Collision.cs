namespace Tiv.Engine;

/// <summary>Finds the shapes in the world that a ray hits. There are no physical forces.</summary>
public static class Collision
{
    private static readonly List<Collider> s_shapes = [];

    static Collision() => Loop.Restarted += s_shapes.Clear;

    /// <summary>
    /// Writes all hits along a ray into the given list, nearest first. Each bit of <paramref name="layers"/> stands for
    /// a layer to search.
    /// </summary>
    public static int Cast(Ray ray, float length, int layers, List<Hit> hits)
    {
        hits.Clear();
        foreach (Collider shape in s_shapes)
        {
            if ((layers & (1 << shape.Node.Layer)) == 0)
            {
                continue;
            }
            (Vector3 center, float radius) = shape.Bounds;
            Vector3 to = center - ray.Origin;
            float along = Math.Clamp(Vector3.Dot(to, ray.Direction), 0, length);
            if ((to - ray.Direction * along).LengthSquared() <= radius * radius && shape.Cast(ray, length) is { } distance)
            {
                hits.Add(new Hit(shape, ray.At(distance), distance));
            }
        }
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        return hits.Count;
    }

    internal static void Enter(Collider shape) => s_shapes.Add(shape);
    internal static void Leave(Collider shape) => s_shapes.Remove(shape);
}
