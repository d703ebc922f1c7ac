namespace Tiv;

/// <summary>
/// The map's cells: squares with sides of one metre, stored row by row along x. They hold the ground's height, whether one can walk
/// there, and obstacles.
/// </summary>
internal sealed partial class CMapManager
{
    public MapSize m_vMapSize;

    /// <summary>0 or less means that there is no ground.</summary>
    public List<float> m_listHeightMap = [];
    public List<bool> m_listMovable = [];

    /// <summary>The kind of ground in each cell, for the sound of footsteps.</summary>
    public List<int> m_listCellMaterialMask = [];

    /// <summary>The numbers of the objects that block a cell.</summary>
    private readonly Dictionary<int, List<uint>> m_dicObstacleCell = [];

    public IReadOnlyList<int> ListCellMaterial => m_listCellMaterialMask;

    /// <summary>
    /// The number of the cell at a position. A cell reaches half a metre around its middle; positions outside the map belong to the
    /// nearest cell at its edge.
    /// </summary>
    public int GetCellIndex(Vector3 position)
    {
        float x = Math.Clamp(position.X, 0, m_vMapSize.X - 1);
        float z = Math.Clamp(position.Z, 0, m_vMapSize.Z - 1);
        return m_vMapSize.X * (int)MathF.Round(z, MidpointRounding.ToEven) + (int)MathF.Round(x, MidpointRounding.ToEven);
    }

    public float GetCellHeight(Vector3 position) =>
        m_listHeightMap.TryGetElementAt(GetCellIndex(position), out float height) ? height : position.Y;

    /// <summary>The height of the cell, or of the first neighbour that has ground; 0 if none has.</summary>
    public float GetCellNearHeight(Vector3 position)
    {
        int cell = GetCellIndex(position);
        int column = m_vMapSize.X == 0 ? 0 : cell % m_vMapSize.X;
        foreach ((int x, int z) in (ReadOnlySpan<(int, int)>)[(0, 0), (0, -1), (0, 1), (-1, 0), (-1, -1), (-1, 1), (1, 0), (1, -1), (1, 1)])
        {
            if (column + x >= 0 && column + x < m_vMapSize.X
                && m_listHeightMap.TryGetElementAt(cell + x + z * m_vMapSize.X, out float height) && height > 0)
            {
                return height;
            }
        }
        return 0;
    }

    /// <param name="cell">The cell's number.</param>
    /// <param name="onlyMap">True to ignore objects that block the cell.</param>
    /// <param name="portal">True if cells with a portal always count as walkable.</param>
    public bool GetCellMovable(int cell, bool onlyMap, bool portal) =>
        m_listMovable.TryGetElementAt(cell, out bool movable)
        && (onlyMap || !m_dicObstacleCell.ContainsKey(cell))
        && (movable || (portal && m_listPortalData.TryGetElementAt(cell, out uint id) && id != 0));

    public bool GetCellMovable(Vector3 position, bool onlyMap, bool portal) => GetCellMovable(GetCellIndex(position), onlyMap, portal);

    public void AddObstacleCell(int cell, uint id) => m_dicObstacleCell.GetOrCreateValue(cell).AddNotOverlap(id);

    public void RemoveObstacleCell(int cell, uint id)
    {
        if (m_dicObstacleCell.TryGetValue(cell, out List<uint>? blockers) && blockers.Remove(id) && blockers.Count == 0)
        {
            m_dicObstacleCell.Remove(cell);
        }
    }

    /// <summary>Removes the object from all cells that it blocked.</summary>
    public void RemoveObstacleCell(uint id)
    {
        foreach (int cell in m_dicObstacleCell.Keys)
        {
            RemoveObstacleCell(cell, id);
        }
    }

    /// <summary>Builds the grid for finding paths. It shares its lists with the cells, so both always agree.</summary>
    private void LayGround()
    {
        int cells = m_vMapSize.X * m_vMapSize.Z;
        if (cells > 0 && m_listMovable.Count >= cells && m_listHeightMap.Count >= cells)
        {
            var ground = new NavGrid(m_vMapSize.X, m_vMapSize.Z, m_listMovable, m_listHeightMap);
            foreach (MapFile.Scenery things in Chart?.File.Things ?? [])
            {
                things.Copies.ForEach(place => things.Traits.Shun(ground, place));
            }
            Navigation.Ground = ground;
        }
    }
}
