/*
 * Collects triangles from meshes and sorts them into a tree of boxes, so that a ray is tested
 * against few of them. Add comes first, for one or more meshes, then Build, then Cast; triangles
 * added later count only after another Build. Split reorders _order so that each box owns one
 * unbroken run of it, and _triangles is then laid out in that order. Cast walks the boxes with its
 * own stack and narrows its reach with each nearer hit.
 */
namespace Tiv.Content.Models;

/// <summary>Finds quickly how far a ray goes before it hits one of many triangles.</summary>
internal sealed class TriangleTree
{
    /// <summary>
    /// Three corners in a row make a triangle, so triangle i starts at i * 3.
    /// </summary>
    private readonly List<Vector3> _corners = [];
    private int[] _order = [];
    private Triangle[] _triangles = [];
    private Box[] _boxes = [];
    private int _count;

    private struct Box
    {
        public Vector3 Low;
        public Vector3 High;

        /// <summary>The number of the first triangle if <see cref="Count"/> is above 0; otherwise that of the first child.</summary>
        public int First;
        public int Count;

        /// <summary>The axis along which the first child lies before the second.</summary>
        public int Axis;
    }

    private readonly record struct Triangle(Vector3 Corner, Vector3 One, Vector3 Two);

    public void Add(MeshData mesh)
    {
        foreach (uint index in mesh.Indices)
        {
            // Indices are resolved here, so several meshes need no offsets. Each must bring a
            // multiple of three, or the triangles after it would be shifted.
            _corners.Add(mesh.Vertices[index].Position);
        }
    }

    public void Build()
    {
        int triangles = _corners.Count / 3;
        _order = [.. Enumerable.Range(0, triangles)];
        // A tree with n leaves has 2n - 1 boxes and no leaf here shares a triangle, so two for
        // each triangle are enough.
        _boxes = new Box[Math.Max(1, triangles * 2)];
        _count = 1;
        // Indexed by triangle number, not by position in _order, so it stays right while Split
        // sorts.
        Vector3[] middles = [.. _order.Select(i => (_corners[i * 3] + _corners[i * 3 + 1] + _corners[i * 3 + 2]) / 3)];
        Split(0, 0, triangles, middles);
        // Must follow Split, because the runs stored in the leaves refer to the final order.
        _triangles = [.. _order.Select(i =>
            new Triangle(_corners[i * 3], _corners[i * 3 + 1] - _corners[i * 3], _corners[i * 3 + 2] - _corners[i * 3]))];
    }

    /// <summary>The distance to the first triangle that the ray hits; at most <paramref name="longest"/>.</summary>
    public float Cast(Vector3 from, Vector3 direction, float longest)
    {
        // Each level leaves at most one more box waiting, and halving an int count ends after
        // about 30 levels, so 64 places suffice.
        Span<int> open = stackalloc int[64];
        int depth = 0;
        open[depth++] = 0;
        Vector3 inverse = Vector3.One / direction;
        // Distances are in lengths of direction, so it needs length 1 for world units. If nothing
        // nearer is hit, longest itself is returned.
        float best = longest;
        while (depth > 0)
        {
            ref readonly Box box = ref _boxes[open[--depth]];
            Vector3 one = (box.Low - from) * inverse;
            Vector3 two = (box.High - from) * inverse;
            Vector3 near = Vector3.Min(one, two);
            Vector3 far = Vector3.Max(one, two);
            float enter = MathF.Max(0, MathF.Max(near.X, MathF.Max(near.Y, near.Z)));
            // Capping at best also skips boxes that start behind the nearest hit so far.
            float leave = MathF.Min(best, MathF.Min(far.X, MathF.Min(far.Y, far.Z)));
            if (!(enter <= leave))
            {
                continue;
            }
            if (box.Count == 0)
            {
                // With a positive direction, last is 1: the second child goes on the stack first
                // and the first child is taken off next.
                int last = direction[box.Axis] > 0 ? 1 : 0;
                open[depth++] = box.First + last;
                // the nearer child is searched first, because a hit there often makes the other one unnecessary
                open[depth++] = box.First + 1 - last;
                continue;
            }
            for (int i = box.First; i < box.First + box.Count; i++)
            {
                float distance = Cast(in _triangles[i], from, direction);
                best = distance < best ? distance : best;
            }
        }
        return best;
    }

    /// <summary>
    /// Finds the hit from the shares u and v along the two edges. For edges X and Y at the origin,
    /// a ray from (0.25, 0.25, 1) towards -Z gives area 1, u and v 0.25 and distance 1. The sign of
    /// area is not tested, so both sides of a triangle count.
    /// </summary>
    private static float Cast(in Triangle triangle, Vector3 from, Vector3 direction)
    {
        Vector3 across = Vector3.Cross(direction, triangle.Two);
        float area = Vector3.Dot(triangle.One, across);
        Vector3 to = from - triangle.Corner;
        float u = Vector3.Dot(to, across) / area;
        if (MathF.Abs(area) < 1e-12f || u < 0 || u > 1)
        {
            return float.MaxValue;
        }
        Vector3 up = Vector3.Cross(to, triangle.One);
        float v = Vector3.Dot(direction, up) / area;
        float distance = Vector3.Dot(triangle.Two, up) / area;
        // Hits at 0.0001 or less are dropped, so a ray that starts on a triangle does not hit it
        // at once.
        return v < 0 || u + v > 1 || distance <= 1e-4f ? float.MaxValue : distance;
    }

    private void Split(int at, int start, int count, Vector3[] middles)
    {
        var low = new Vector3(float.MaxValue);
        var high = new Vector3(float.MinValue);
        Vector3 lowMiddle = low;
        Vector3 highMiddle = high;
        for (int i = start; i < start + count; i++)
        {
            for (int corner = 0; corner < 3; corner++)
            {
                Vector3 place = _corners[_order[i] * 3 + corner];
                (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
            }
            Vector3 middle = middles[_order[i]];
            lowMiddle = Vector3.Min(lowMiddle, middle);
            highMiddle = Vector3.Max(highMiddle, middle);
        }
        if (count <= 4)
        {
            _boxes[at] = new Box { Low = low, High = high, First = start, Count = count };
            return;
        }
        Vector3 size = highMiddle - lowMiddle;
        int axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        // Sorting by middles and cutting at half the count always shrinks both parts, even if all
        // middles coincide: 10 becomes 5 and 5, then 2 and 3 each.
        Array.Sort(_order, start, count, Comparer<int>.Create((a, b) => middles[a][axis].CompareTo(middles[b][axis])));
        // Both children are reserved before the recursion, so they lie side by side and First
        // alone finds the pair.
        int first = _count;
        _count += 2;
        _boxes[at] = new Box { Low = low, High = high, First = first, Axis = axis };
        Split(first, start, count / 2, middles);
        Split(first + 1, start + count / 2, count - count / 2, middles);
    }
}
