namespace Tiv;

/// <summary>Long ways follow points that are set on the map. Each character walks slightly beside them, so that not all walk in one line.</summary>
internal abstract partial class CActorBase
{
    private const float ShortestLongWay = 20;
    private const float StraightAngle = 5;

    /// <summary>True if the way is straight enough for a dash. <paramref name="point"/> is its first bend, or its end.</summary>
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
        if (Vector3.Distance(Node.Position, target) < ShortestLongWay
            || CMapManager.s_Instance.DetailContainer.PlayerPath is not { Count: > 0 } points)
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
        List<Vector3> corners = [Node.Position, .. route];
        LongRoute.StepAside(corners, aside);
        LongRoute.Straighten(corners);
        corners.Add(target);
        corners.Reverse();
        LongRoute.Straighten(corners);
        corners.Reverse();
        return [.. corners];
    }
}
