namespace Tiv;

/// <summary>Long walks lead over the points that the map's makers have set, a little beside them so that nobody walks in single file.</summary>
internal abstract partial class CActorBase
{
    private const float ShortestLongWay = 20;
    private const float StraightAngle = 5;

    /// <summary>The long way under way, from where it began.</summary>
    private readonly List<Vector3> m_listCorners = [];

    /// <summary>The way is straight enough for a dash; the point is where it bends, or its end.</summary>
    public bool CheckPathingAngle(Vector3 target, ref Vector3 point)
    {
        Vector3[]? route = GetMapPath(target) is { Length: > 1 } known ? known : CGameUtility.CalculatePath(Node.Position, target);
        if (route is not { Length: > 1 })
        {
            return false;
        }
        for (int i = 2; i < route.Length; i++)
        {
            point = route[i - 1];
            Vector3 before = CGameUtility.Direction(route[i - 1] - route[i - 2]);
            Vector3 after = CGameUtility.Direction(route[i] - route[i - 1]);
            if (MathF.Acos(Math.Clamp(Vector3.Dot(before, after), -1, 1)) * 180 / MathF.PI > StraightAngle + 0.01f)
            {
                return false;
            }
            point = route[i];
        }
        return true;
    }

    private Vector3[]? GetMapPath(Vector3 target)
    {
        if (!CMapManager.On(EMapType.MT_FIELD) && !CMapManager.On(EMapType.MT_TOWN))
        {
            return null;
        }
        if (m_listCorners.Count > 0)
        {
            return [.. m_listCorners];
        }
        if (Vector3.Distance(Node.Position, target) < ShortestLongWay || CMapManager.s_Instance.DetailContainer.PlayerPath is not { Count: > 0 } points)
        {
            return null;
        }
        MapSize size = CMapManager.s_Instance.m_vMapSize;
        float mapLength = MathF.Sqrt(size.X * size.X + size.Z * size.Z);
        if (LongRoute.Find(points, Node.Position, target, mapLength) is not { } route)
        {
            return null;
        }
        float aside = m_fBBoxRadius * (1 + 2 * Luck.Any.NextSingle());
        m_listCorners.Add(Node.Position);
        m_listCorners.AddRange(route);
        LongRoute.StepAside(m_listCorners, aside);
        LongRoute.Straighten(m_listCorners);
        m_listCorners.Add(target);
        m_listCorners.Reverse();
        LongRoute.Straighten(m_listCorners);
        m_listCorners.Reverse();
        return [.. m_listCorners];
    }

    private void PassCorner()
    {
        if (m_listCorners.Count > 0 && CGameUtility.Flat(m_listCorners[0] - Node.Position).Length() < 2 * m_fBBoxRadius)
        {
            m_listCorners.RemoveAt(0);
        }
    }
}
