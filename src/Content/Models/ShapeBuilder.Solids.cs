/*
 * Turns short descriptions of boxes, tubes, strands, spots and balls into points and triangles of
 * the mesh being built. A public method hands its arguments to the Far builder through AlsoFar, or
 * calls another that does, and then adds points with Point, triangles with Face, and ends with
 * Finish. Point numbers continue from the present length of _points, which Finish empties, so one
 * solid must be finished before the next begins. Finish can only turn all faces of a solid
 * together, so the faces made here must already agree with each other in direction.
 */
namespace Tiv.Content.Models;

internal sealed partial class ShapeBuilder
{
    /// <summary>
    /// Entry n is divided n times and has 20 * 4^n triangles: 20, 80, 320, 1280 and 5120. All
    /// builders read these same arrays, so they must not be changed.
    /// </summary>
    private static readonly (Vector3[] Points, int[] Faces)[] s_spheres = [.. Enumerable.Range(0, 5).Select(MakeSphere)];

    private bool Coarse => Detail < 1;

    public void Box(Vector3 center, Vector3 half, Vector3 color, float bevel = 0, float crease = 30, Paint? paint = null)
    {
        // Far gets the arguments unchanged and decides about the bevel from its own Detail.
        AlsoFar(far => far.Box(center, half, color, bevel, crease, paint));
        if (bevel > 0 && !Coarse)
        {
            BeveledBox(center, half, color, bevel);
        }
        else
        {
            int first = _points.Count;
            for (int i = 0; i < 8; i++)
            {
                Point(center + half * Corner(i), color);
            }
            // Each row walks round one side of the box, and all six turn the same way seen from
            // outside. The first, 0, 2, 3, 1, is the side at -Z.
            foreach ((int a, int b, int c, int d) in (ReadOnlySpan<(int, int, int, int)>)
            [
                (0, 2, 3, 1), (4, 5, 7, 6), (0, 4, 6, 2), (1, 3, 7, 5), (0, 1, 5, 4), (2, 6, 7, 3),
            ])
            {
                Face(first + a, first + b, first + c, first + d);
            }
        }
        // Sides meet at 90 degrees and bevel strips lean 45 degrees from them, so the default
        // crease of 30 keeps both sharp. Only a crease above 45 blends the strips into the sides.
        Finish(crease, paint: paint);
    }

    public void Box(Vector3 center, Vector3 half, string color, float bevel = 0, float crease = 30) =>
        Box(center, half, Rgb(color), bevel, crease);

    /// <summary>A tube through several rings. It is closed at both ends unless told otherwise.</summary>
    public void Tube(int sides, IReadOnlyList<Ring> rings, float crease = 50, bool closed = true, Paint? paint = null, float phase = 0)
    {
        AlsoFar(far => far.Tube(sides, rings, crease, closed, paint, phase));
        Wrap(sides, rings, crease, closed, paint, phase);
    }

    /// <summary>
    /// Adds the tube to this builder alone; the callers have already told Far, and doing it here
    /// too would give Far the solid twice.
    /// </summary>
    private void Wrap(int sides, IReadOnlyList<Ring> rings, float crease, bool closed, Paint? paint, float phase = 0)
    {
        // Three is the fewest sides that enclose a space. At Detail 0.6, 8 sides give 4.8 and so
        // 5, while 4 give 2.4, which is raised to 3.
        int around = Math.Max(3, (int)MathF.Round(sides * Detail));
        int first = _points.Count;
        foreach (Ring ring in rings)
        {
            // A Power of 2 gives the exponent 1, a plain ellipse. A Power of 4 gives 0.5, which
            // lifts the 0.71 at 45 degrees to 0.84 and so pushes the corner outwards.
            float power = 2 / ring.Power;
            for (int i = 0; i < around; i++)
            {
                (float sin, float cos) = MathF.SinCos((i + phase) * MathF.Tau / around);
                // A negative number raised to a fractional exponent is NaN, so the size is raised
                // alone and the sign is put back.
                float x = ring.RadiusX * MathF.Sign(cos) * MathF.Pow(MathF.Abs(cos), power);
                float z = ring.RadiusZ * MathF.Sign(sin) * MathF.Pow(MathF.Abs(sin), power);
                Point(ring.Center + (ring.SideX * x + ring.SideZ * z) * (1 + i % 2 * ring.Pleats), ring.Color);
            }
        }
        // Ring k starts at first + k * around, and next wraps to 0 so that the last side joins the
        // first.
        for (int k = 0; k + 1 < rings.Count; k++)
        {
            for (int i = 0; i < around; i++)
            {
                int next = (i + 1) % around;
                int low = first + k * around;
                Face(low + i, low + next, low + around + next, low + around + i);
            }
        }
        // Each cap is a fan round an extra point in the middle of an end ring, so at least one
        // ring is needed. The caps run along the ring edges against the side faces, which gives
        // the whole surface the one direction that the volume test in Finish relies on.
        if (closed)
        {
            int start = Point(rings[0].Center, rings[0].Color);
            int end = Point(rings[^1].Center, rings[^1].Color);
            int last = first + (rings.Count - 1) * around;
            for (int i = 0; i < around; i++)
            {
                int next = (i + 1) % around;
                Face(start, first + next, first + i);
                Face(end, last + i, last + next);
            }
        }
        Finish(crease, closed, paint);
    }

    /// <summary>An upright tube. For each ring: height, half width, half depth, and how far it is moved to the front.</summary>
    public void Upright(int sides, string color, float crease, params ReadOnlySpan<float> rings)
    {
        List<Ring> made = [];
        // Four numbers make one ring, and an incomplete group at the end is dropped. One full
        // group is the least, because the closed tube reads its first ring.
        for (int i = 0; i + 3 < rings.Length; i += 4)
        {
            made.Add(new Ring(new Vector3(0, rings[i], rings[i + 3]), Vector3.UnitX,
                Vector3.UnitZ, rings[i + 1], rings[i + 2], Rgb(color), 2.3f));
        }
        Tube(sides, made, crease);
    }

    /// <summary>A tube along a line. For each ring: its place along the line, half its width and half its depth.</summary>
    public void Limb(int sides, Vector3 from, Vector3 to, string color, float crease, float power, params ReadOnlySpan<float> rings)
    {
        Vector3 along = Unit(to - from);
        // If front were nearly parallel to the limb, too little of it would be left in z for a
        // steady direction, so a limb along Z starts from Y.
        Vector3 front = MathF.Abs(along.Z) > 0.9f ? Vector3.UnitY : Vector3.UnitZ;
        // Removing the part along the limb leaves z at a right angle to it. For a limb straight
        // up, z is (0, 0, 1) and x is (-1, 0, 0).
        Vector3 z = Unit(front - along * Vector3.Dot(front, along));
        Vector3 x = Vector3.Cross(z, along);
        List<Ring> made = [];
        for (int i = 0; i + 2 < rings.Length; i += 3)
        {
            // Lerp does not clamp, so a place below 0 or above 1 puts the ring beyond the end of
            // the line.
            made.Add(new Ring(Vector3.Lerp(from, to, rings[i]), x, z, rings[i + 1], rings[i + 2], Rgb(color), power));
        }
        Tube(sides, made, crease);
    }

    /// <summary>A smooth tube along a curve, such as a lock of hair or a finger. Seen from afar it has fewer bends.</summary>
    /// <param name="outwards">For a place on the curve, the direction away from what the tube lies on.</param>
    /// <param name="rings">For each ring: its middle, half its width, and half its thickness outwards.</param>
    public void Strand(int sides, Vector3 color, Func<Vector3, Vector3> outwards,
        IReadOnlyList<(Vector3 Middle, float Width, float Thick)> rings, Paint? paint = null)
    {
        AlsoFar(far => far.Strand(sides, color, outwards, rings, paint));
        // A coarse builder keeps the even rings and the last one, so the strand keeps its full
        // length: of 6 rings, 0, 2, 4 and 5 remain.
        Wrap(sides, [.. Enumerable.Range(0, rings.Count).Where(at => !Coarse || at % 2 == 0 || at == rings.Count - 1).Select(Cut)], 80,
            true, paint);

        Ring Cut(int at)
        {
            (Vector3 middle, float width, float thick) = rings[at];
            // The direction runs from the ring before to the ring after, or uses the ring itself
            // at an end. It is read from the full list, so a kept ring tilts the same in a coarse
            // mesh.
            Vector3 along = Unit(rings[Math.Min(at + 1, rings.Count - 1)].Middle - rings[Math.Max(at - 1, 0)].Middle);
            Vector3 away = outwards(middle);
            // The answer of outwards need not be at a right angle to the curve, since the part
            // along it is removed here. If nothing is left, Unit returns Y.
            Vector3 z = Unit(away - along * Vector3.Dot(away, along));
            return new Ring(middle, Vector3.Cross(z, along), z, width, thick, color);
        }
    }

    /// <summary>A round spot that lies on a surface, such as an eye.</summary>
    /// <param name="surface">For a place in the spot, whose edge is 1 away from its middle, the place in the world.</param>
    /// <param name="color">For the same place, its colour.</param>
    public void Spot(int sides, Func<Vector2, Vector3> surface, Func<Vector2, Vector3> color)
    {
        AlsoFar(far => far.Spot(sides, surface, color));
        int around = Math.Max(5, (int)MathF.Round(sides * Detail));
        float[] circles = Coarse ? [1] : [0.6f, 1];
        int middle = Point(surface(Vector2.Zero), color(Vector2.Zero));
        foreach (float circle in circles)
        {
            for (int i = 0; i < around; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * MathF.Tau / around);
                Point(surface(new Vector2(cos, sin) * circle), color(new Vector2(cos, sin) * circle));
            }
        }
        // The first circle starts at middle + 1 and the second at middle + 1 + around. A coarse
        // spot has only the edge circle, so the fan alone covers it.
        for (int i = 0; i < around; i++)
        {
            int next = (i + 1) % around;
            Face(middle, middle + 1 + i, middle + 1 + next);
            if (!Coarse)
            {
                Face(middle + 1 + i, middle + 1 + around + i, middle + 1 + around + next, middle + 1 + next);
            }
        }
        // A spot encloses no volume, so surface decides which way it faces: one that maps (x, y)
        // to (x, y, 0) faces +Z. Finish turns it only if Place mirrors.
        Finish(80, closed: false);
    }

    /// <summary>A ball whose surface can be pushed in and out by a function of the direction.</summary>
    public void Ball(Vector3 center, Vector3 radius, int steps, Func<Vector3, Vector3> color,
        Func<Vector3, float>? push = null, float crease = 60, Paint? paint = null)
    {
        // Here steps is an index into s_spheres, from 0 to 4 at full detail. Far gets it unchanged
        // and takes off its own step, but does not go below 0.
        AlsoFar(far => far.Ball(center, radius, steps, color, push, crease, paint));
        (Vector3[] points, int[] faces) = s_spheres[Coarse ? Math.Max(0, steps - 1) : steps];
        int first = _points.Count;
        foreach (Vector3 direction in points)
        {
            // The direction has length 1, so the radius stretches it into an ellipsoid, and a push
            // of 1.1 moves the surface out by a tenth.
            Point(center + direction * radius * (push?.Invoke(direction) ?? 1), color(direction));
        }
        for (int i = 0; i < faces.Length; i += 3)
        {
            Face(first + faces[i], first + faces[i + 1], first + faces[i + 2]);
        }
        Finish(crease, paint: paint);
    }

    public void Ball(Vector3 center, Vector3 radius, int steps, string color)
    {
        Vector3 one = Rgb(color);
        Ball(center, radius, steps, _ => one);
    }

    /// <summary>
    /// Bits 0, 1 and 2 stand for X, Y and Z, and a set bit means the positive side: 5 gives (1, -1,
    /// 1).
    /// </summary>
    private static Vector3 Corner(int i) => new((i & 1) != 0 ? 1 : -1, (i & 2) != 0 ? 1 : -1, (i & 4) != 0 ? 1 : -1);

    /// <summary>
    /// Makes 6 sides, 12 edge strips and 8 corner triangles from 24 points. The bevel must stay
    /// below the smallest half size, or inner turns negative and corners change sides.
    /// </summary>
    private void BeveledBox(Vector3 center, Vector3 half, Vector3 color, float bevel)
    {
        int[,] points = new int[3, 8]; // three points for each corner, one on each face that meets there
        for (int axis = 0; axis < 3; axis++)
        {
            for (int i = 0; i < 8; i++)
            {
                Vector3 inner = half - new Vector3(bevel);
                // With half (1, 1, 1) and bevel 0.1, corner 7 gets (1, 0.9, 0.9), (0.9, 1, 0.9)
                // and (0.9, 0.9, 1).
                inner[axis] = half[axis];
                points[axis, i] = Point(center + Corner(i) * inner, color);
            }
        }
        for (int axis = 0; axis < 3; axis++)
        {
            // These are the bits of Corner for this axis and the other two. Setting u, then both,
            // then v alone walks round a side without crossing it.
            int own = 1 << axis;
            int u = 1 << ((axis + 1) % 3);
            int v = 1 << ((axis + 2) % 3);
            for (int side = 0; side < 2; side++)
            {
                int start = side * own;
                Outwards(center, points[axis, start], points[axis, start | u], points[axis, start | u | v], points[axis, start | v]);
            }
            int one = (axis + 1) % 3;
            int two = (axis + 2) % 3;
            // Four edges run along this axis, one for each mix of u and v. A strip joins the
            // edge's two points on one side to its two on the other.
            for (int i = 0; i < 4; i++)
            {
                int start = ((i & 1) != 0 ? u : 0) | ((i & 2) != 0 ? v : 0);
                Outwards(center, points[one, start], points[one, start | own], points[two, start | own], points[two, start]);
            }
        }
        for (int i = 0; i < 8; i++)
        {
            // The order 0, 1, 2 turns one way at some corners and the other way at the rest, so
            // Outwards has to settle it.
            Outwards(center, points[0, i], points[1, i], points[2, i]);
        }
    }

    /// <summary>
    /// Adds a triangle or a quad facing away from the center, which works because the box is convex
    /// around it. Reversing keeps the corners in order round the edge, so the split into two
    /// triangles stays valid.
    /// </summary>
    private void Outwards(Vector3 center, params Span<int> corners)
    {
        Vector3 middle = Vector3.Zero;
        foreach (int corner in corners)
        {
            middle += _points[corner] / corners.Length;
        }
        Vector3 normal = Vector3.Cross(_points[corners[1]] - _points[corners[0]], _points[corners[2]] - _points[corners[0]]);
        if (Vector3.Dot(normal, middle - center) < 0)
        {
            corners.Reverse();
        }
        Face(corners[0], corners[1], corners[2]);
        if (corners.Length > 3)
        {
            Face(corners[0], corners[2], corners[3]);
        }
    }

    /// <summary>A sphere made from an icosahedron whose triangles are divided into four again and again.</summary>
    private static (Vector3[], int[]) MakeSphere(int steps)
    {
        const float Golden = 1.618034f;
        List<Vector3> points = [.. new Vector3[]
        {
            new(-1, Golden, 0), new(1, Golden, 0), new(-1, -Golden, 0), new(1, -Golden, 0), new(0, -1, Golden), new(0, 1, Golden),
            new(0, -1, -Golden), new(0, 1, -Golden), new(Golden, 0, -1), new(Golden, 0, 1), new(-Golden, 0, -1), new(-Golden, 0, 1),
        }.Select(Vector3.Normalize)];
        int[] faces =
        [
            0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
            3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
        ];
        for (int step = 0; step < steps; step++)
        {
            // Lets the two triangles at an edge share one new point. Finish smooths only between
            // faces with a common point number, so doubled points would show as seams.
            var middles = new Dictionary<(int, int), int>();
            List<int> finer = [];
            for (int i = 0; i < faces.Length; i += 3)
            {
                (int a, int b, int c) = (faces[i], faces[i + 1], faces[i + 2]);
                int ab = Middle(a, b);
                int bc = Middle(b, c);
                int ca = Middle(c, a);
                // Three corner triangles and the middle one, all turning the same way as the
                // triangle they replace.
                finer.AddRange([a, ab, ca, b, bc, ab, c, ca, bc, ab, bc, ca]);
            }
            faces = [.. finer];

            // Neighbours run along their shared edge in opposite directions, so the smaller number
            // goes first in the key. New points are only appended, which keeps older numbers
            // valid.
            int Middle(int a, int b)
            {
                (int, int) edge = a < b ? (a, b) : (b, a);
                if (!middles.TryGetValue(edge, out int at))
                {
                    middles.Add(edge, at = points.Count);
                    points.Add(Vector3.Normalize(points[a] + points[b]));
                }
                return at;
            }
        }
        return ([.. points], faces);
    }
}
