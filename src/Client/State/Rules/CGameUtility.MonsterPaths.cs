namespace Tiv;

/// <summary>Calculates the paths of monsters for servers that ask for them.</summary>
internal static partial class CGameUtility
{
    private static readonly (int X, int Z)[] s_neighbours = [(-1, 1), (0, 1), (1, 1), (-1, 0), (1, 0), (-1, -1), (0, -1), (1, -1)];

    /// <summary>The path from the monster to the player; null if it can't get close.</summary>
    public static List<Vector3>? CalculateNavPathArrage(Vector3 monster, Vector3 player)
    {
        player = GetBarrierInPos(player, monster);
        monster = GetBarrierInPos(monster, player);
        return CalculatePath(player, monster) is { Length: > 0 } corners ? GetNavPathArrage(corners, monster, player) : null;
    }

    /// <summary>The point itself if it is free, otherwise the free neighbouring cell that is farthest from the other point.</summary>
    public static Vector3 GetBarrierInPos(Vector3 position, Vector3 from) =>
        Walkable(Rounded(position)) ? position : GetCheckNavInPos(position, from);

    public static Vector3 GetCheckNavInPos(Vector3 position, Vector3 from)
    {
        Vector3 middle = Rounded(position);
        return s_neighbours.Select(side => middle + new Vector3(side.X, 0, side.Z)).Where(Walkable)
            .DefaultIfEmpty(position).MaxBy(cell => Vector3.DistanceSquared(cell, from));
    }

    /// <summary>Removes points that are in the same cell as the one before.</summary>
    public static List<Vector3> CheckCompareMoveCell(IEnumerable<Vector3> points)
    {
        List<Vector3> kept = [];
        Vector3 last = Vector3.Zero;
        foreach (Vector3 point in points)
        {
            if (MathF.Floor(point.X) != MathF.Floor(last.X) || point.Y != last.Y || MathF.Floor(point.Z) != MathF.Floor(last.Z))
            {
                kept.Add(last = point);
            }
        }
        return kept;
    }

    /// <summary>Makes the path end one step in front of the player.</summary>
    private static List<Vector3>? GetNavPathArrage(Vector3[] corners, Vector3 monster, Vector3 player)
    {
        if (corners.Length >= 3)
        {
            corners[0] = GetBarrierInPos(corners[1] + FlatDirection(corners[2], corners[1]), player);
        }
        else if (!Walkable(corners[0]))
        {
            corners = [corners[0], corners[0] + FlatDirection(monster, corners[0])];
        }
        List<Vector3> way = CheckCompareMoveCell(corners.Reverse());
        return way.Count > 0 && Vector3.Distance(way[0], monster) <= c_fNavPathMovePossibleDist ? way : null;
    }

    private static Vector3 Rounded(Vector3 position) =>
        new(MathF.Round(position.X, MidpointRounding.ToEven), position.Y, MathF.Round(position.Z, MidpointRounding.ToEven));

    private static bool Walkable(Vector3 position) =>
        CMapManager.HasInstance && CMapManager.s_Instance.GetCellMovable(position, onlyMap: false, portal: false);
}
