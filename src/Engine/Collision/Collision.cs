namespace Tiv.Engine;

/// <summary>Rays against the shapes of the world, and contacts between them. No forces.</summary>
public static class Collision
{
    private static readonly List<Collider> Shapes = [];
    private static readonly HashSet<(Collider, Collider)> Ignored = [];
    private static HashSet<(Collider, Collider)> _touching = [];
    private static HashSet<(Collider, Collider)> _before = [];

    static Collision() => Loop.Restarted += Clear;

    /// <summary>All hits along a ray on the chosen layers (a bit each), nearest first, into the caller's list.</summary>
    public static int Cast(Ray ray, float length, int layers, List<Hit> hits)
    {
        hits.Clear();
        foreach (Collider shape in Shapes)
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

    /// <summary>The two never notice each other.</summary>
    public static void Ignore(Collider a, Collider b, bool ignore)
    {
        if (ignore)
        {
            Ignored.Add(Pair(a, b));
        }
        else
        {
            Ignored.Remove(Pair(a, b));
        }
    }

    /// <summary>Contacts are found only here: one side has to be a trigger, and both upright capsules or boxes.</summary>
    public static void Step(float delta)
    {
        if (delta <= 0)
        {
            return;
        }
        (_before, _touching) = (_touching, _before);
        _touching.Clear();
        for (int i = 0; i < Shapes.Count; i++)
        {
            for (int k = i + 1; k < Shapes.Count; k++)
            {
                Collider a = Shapes[i];
                Collider b = Shapes[k];
                if ((a.Trigger || b.Trigger) && a is not MeshCollider && b is not MeshCollider && Touch(a, b) && !Ignored.Contains(Pair(a, b)))
                {
                    _touching.Add((a, b));
                }
            }
        }
        foreach ((Collider a, Collider b) in _touching)
        {
            bool first = !_before.Contains((a, b)) && !_before.Contains((b, a));
            Tell(a, b, first);
            Tell(b, a, first);
        }
    }

    internal static void Enter(Collider shape) => Shapes.Add(shape);
    internal static void Leave(Collider shape) => Shapes.Remove(shape);

    private static void Tell(Collider to, Collider other, bool first)
    {
        foreach (Component component in to.Node.Components.ToArray())
        {
            if (component.Running)
            {
                component.RunContact(other, first);
            }
        }
    }

    /// <summary>Actors stand upright, so circles on the ground decide.</summary>
    private static bool Touch(Collider a, Collider b)
    {
        (Vector3 centerA, float radiusA) = Footprint(a);
        (Vector3 centerB, float radiusB) = Footprint(b);
        float x = centerA.X - centerB.X;
        float z = centerA.Z - centerB.Z;
        float reach = radiusA + radiusB;
        (_, float tallA) = a.Bounds;
        (_, float tallB) = b.Bounds;
        return x * x + z * z <= reach * reach && MathF.Abs(centerA.Y - centerB.Y) <= tallA + tallB;
    }

    private static (Vector3 Center, float Radius) Footprint(Collider shape)
    {
        (Vector3 center, float radius) = shape.Bounds;
        return shape switch
        {
            CapsuleCollider capsule => (center, capsule.Radius * (radius / MathF.Max(1e-6f, MathF.Max(capsule.Height / 2, capsule.Radius)))),
            BoxCollider box => (center, MathF.Max(box.Size.X, box.Size.Z) / 2 * (radius / MathF.Max(1e-6f, box.Size.Length() / 2))),
            _ => (center, radius),
        };
    }

    private static (Collider, Collider) Pair(Collider a, Collider b) => a.GetHashCode() <= b.GetHashCode() ? (a, b) : (b, a);

    private static void Clear()
    {
        Shapes.Clear();
        Ignored.Clear();
        _touching.Clear();
        _before.Clear();
    }
}
