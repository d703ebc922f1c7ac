namespace Tiv;

/// <summary>Finds a long way over the points that are set on a map.</summary>
internal static class LongRoute
{
    private const float Leeway = 1.5f;
    private const float Shortcut = 15;

    /// <summary>The way from the point nearest to the start to the point nearest to the goal; null if there is none of a reasonable length.</summary>
    public static List<Vector3>? Find(IReadOnlyList<Node> points, Vector3 start, Vector3 goal, float mapLength)
    {
        Node from = Nearest(points, start);
        Node to = Nearest(points, goal);
        int limit =
            (int)MathF.Round(Vector3.Distance(from.Position, to.Position) * Leeway / mapLength * points.Count, MidpointRounding.ToEven);
        return from != to && Search(from, to) is { } route && route.Count <= limit ? route : null;
    }

    /// <summary>Moves all corners but the first to the right of the way, where there is ground.</summary>
    public static void StepAside(List<Vector3> corners, float distance)
    {
        for (int i = 1; i < corners.Count; i++)
        {
            Vector3 way = CGameUtility.FlatDirection(corners[i - 1], corners[i]);
            Vector3 aside = corners[i] + new Vector3(way.Z, 0, -way.X) * distance;
            if (CGameUtility.SamplePosition(aside, out Vector3 ground, sampleAllowed: true))
            {
                corners[i] = ground;
            }
        }
    }

    /// <summary>Removes corners near the beginning that aren't needed. If even the first part is blocked, a searched way replaces it.</summary>
    public static void Straighten(List<Vector3> corners)
    {
        while (corners.Count > 2 && Vector3.Distance(corners[0], corners[2]) < Shortcut
            && !CGameUtility.HaveBarrierInPos(corners[0], corners[2]))
        {
            corners.RemoveAt(1);
        }
        if (corners.Count > 1 && CGameUtility.HaveBarrierInPos(corners[0], corners[1])
            && CGameUtility.CalculatePath(corners[0], corners[1]) is { Length: > 1 } way)
        {
            corners.RemoveRange(0, 2);
            corners.InsertRange(0, way);
        }
    }

    private static List<Vector3>? Search(Node from, Node to)
    {
        Dictionary<Node, (float Length, Node? Before)> known = new() { [from] = (0, null) };
        PriorityQueue<Node, float> open = new([(from, 0)]);
        while (open.TryDequeue(out Node? at, out float length) && at != to)
        {
            foreach (CEditorSubPath next in at.Get<CEditorSubPath>()?.ListNextTransform ?? [])
            {
                float way = length + Vector3.Distance(at.Position, next.Node.Position);
                if (!known.TryGetValue(next.Node, out (float Length, Node?) other) || way < other.Length)
                {
                    known[next.Node] = (way, at);
                    open.Enqueue(next.Node, way);
                }
            }
        }
        if (!known.ContainsKey(to))
        {
            return null;
        }
        List<Vector3> route = [];
        for (Node? at = to; at is not null; at = known[at].Before)
        {
            route.Insert(0, at.Position);
        }
        return route;
    }

    private static Node Nearest(IReadOnlyList<Node> points, Vector3 place) =>
        points.MinBy(point => Vector3.DistanceSquared(point.Position, place))!;
}
