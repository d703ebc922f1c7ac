namespace Tiv;

/// <summary>Finds the outline of a pier. Diagonal sides, which are stairs of cells, become straight lines.</summary>
internal sealed partial class GroundPiers
{
    /// <summary>How far, in cells, the outline may deviate from the cells' edges.</summary>
    private const float Straight = 0.28f;

    /// <summary>Divides the cells into connected parts.</summary>
    private static IEnumerable<HashSet<(int X, int Z)>> Parts(HashSet<(int X, int Z)> cells)
    {
        HashSet<(int X, int Z)> left = [.. cells];
        while (left.Count > 0)
        {
            HashSet<(int X, int Z)> part = [];
            Stack<(int X, int Z)> next = new([left.First()]);
            while (next.TryPop(out (int X, int Z) cell))
            {
                if (left.Remove(cell))
                {
                    part.Add(cell);
                    Array.ForEach(s_sides, side => next.Push((cell.X + side.X, cell.Z + side.Z)));
                }
            }
            yield return part;
        }
    }

    private static readonly (int X, int Z)[] s_sides = [(1, 0), (0, 1), (-1, 0), (0, -1)];

    /// <summary>The outlines of the cells and of the holes in them, with the cells always on the left.</summary>
    private static IEnumerable<Vector2[]> Outlines(HashSet<(int X, int Z)> cells)
    {
        HashSet<(int X, int Z, int Way)> edges = []; // each by the corner where it begins
        foreach ((int x, int z) in cells)
        {
            for (int way = 0; way < s_sides.Length; way++)
            {
                (int X, int Z) right = s_sides[(way + 3) % 4];
                if (!cells.Contains((x + right.X, z + right.Z)))
                {
                    edges.Add((way is 1 or 2 ? x + 1 : x, way is 2 or 3 ? z + 1 : z, way));
                }
            }
        }
        while (edges.Count > 0)
        {
            List<(int X, int Z, int Way)> round = [];
            (int X, int Z, int Way) edge = edges.MinBy(static edge => (edge.X + edge.Z, edge.X, edge.Way));
            while (edges.Remove(edge))
            {
                round.Add(edge);
                (int x, int z) = (edge.X + s_sides[edge.Way].X, edge.Z + s_sides[edge.Way].Z);
                edge = new[] { 1, 0, 3 }.Select(turn => (x, z, (edge.Way + turn) % 4)).FirstOrDefault(edges.Contains, (0, 0, -1));
            }
            yield return Straightened(Points(round));
        }
    }

    /// <summary>The points of an outline: the middle of each edge, and the corners between longer sides. Stairs have no corners.</summary>
    private static List<Vector2> Points(List<(int X, int Z, int Way)> round)
    {
        const int Least = 2, Together = 5;
        int Way(int i) => round[(i + round.Count) % round.Count].Way;
        int Side(int i, int step)
        {
            int length = 1;
            while (length < Together && Way(i + length * step) == Way(i))
            {
                length++;
            }
            return length;
        }
        List<Vector2> points = [];
        for (int i = 0; i < round.Count; i++)
        {
            var corner = new Vector2(round[i].X - 0.5f, round[i].Z - 0.5f);
            if (Way(i) != Way(i - 1) && Side(i, 1) is >= Least and var after
                && Side(i - 1, -1) is >= Least and var before && before + after >= Together)
            {
                points.Add(corner);
            }
            points.Add(corner + new Vector2(s_sides[Way(i)].X, s_sides[Way(i)].Z) / 2);
        }
        return points;
    }

    /// <summary>Removes points that lie almost on a straight line.</summary>
    private static Vector2[] Straightened(List<Vector2> points)
    {
        int far = Enumerable.Range(0, points.Count).MaxBy(i => Vector2.DistanceSquared(points[0], points[i]));
        points.Add(points[0]);
        return [.. Between(0, far), .. Between(far, points.Count - 1)];

        IEnumerable<Vector2> Between(int from, int to)
        {
            Vector2 way = Vector2.Normalize(points[to] - points[from]);
            float Off(int i) => MathF.Abs((points[i] - points[from]).X * way.Y - (points[i] - points[from]).Y * way.X);
            int most = Enumerable.Range(from, to - from).MaxBy(Off);
            return Off(most) > Straight ? Between(from, most).Concat(Between(most, to)) : [points[from]];
        }
    }
}
