namespace Tiv;

/// <summary>Objects as obstacles: characters walk around them, and the map cells below them are closed.</summary>
internal abstract partial class CObjectBase
{
    /// <summary>True if the object blocks the way, according to its table.</summary>
    protected bool m_blEnableNavObstacle;
    private NavObstacle? m_NavObstacle;

    /// <summary>True for a box, false for a cylinder.</summary>
    public bool IsBox { get; protected set; }

    public bool NavObstacle
    {
        get => m_NavObstacle is { Enabled: true };
        protected set
        {
            if (m_NavObstacle != null && m_NavObstacle.Enabled != (value && m_blEnableNavObstacle))
            {
                m_NavObstacle.Enabled = value && m_blEnableNavObstacle;
                UpdateObstacleCell(m_NavObstacle.Enabled);
            }
        }
    }

    protected void InitNavObstacle()
    {
        if (!m_blEnableNavObstacle)
        {
            DestroyNow(m_NavObstacle);
            m_NavObstacle = null;
            return;
        }
        m_NavObstacle ??= Node.Add<NavObstacle>();
        SizeObstacle();
        UpdateObstacleCell(enable: true);
    }

    /// <summary>Closes the map cells for the object's present place and size.</summary>
    public void RefreshNavObstacle()
    {
        SizeObstacle();
        UpdateObstacleCell(NavObstacle);
    }

    private void SizeObstacle()
    {
        if (m_NavObstacle != null)
        {
            m_NavObstacle.Round = !IsBox;
            m_NavObstacle.Passes = m_eObjectKind == EObjectKind.OK_ACTOR;
            m_NavObstacle.Size = IsBox ? m_vBBoxSize : new Vector3(m_fBBoxRadius, m_fBBoxHeight, m_fBBoxRadius);
            m_NavObstacle.Center = new Vector3(0, m_fBBoxHeight / 2, 0);
            m_NavObstacle.Refresh();
        }
    }

    private void UpdateObstacleCell(bool enable)
    {
        if (m_NavObstacle == null || !CMapManager.HasInstance)
        {
            return;
        }
        CMapManager map = CMapManager.s_Instance;
        map.RemoveObstacleCell(m_nID);
        if (enable)
        {
            foreach (Vector3 offset in ObstacleCells.Under(IsBox, m_NavObstacle.Size))
            {
                map.AddObstacleCell(map.GetCellIndex(Node.Position + Vector3.Transform(offset, Node.Rotation)), m_nID);
            }
        }
        if (m_eObjectKind != EObjectKind.OK_ACTOR && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsTargetMoving)
        {
            CActorMyPlayer.s_Instance.UpdateMoveTargetPosition = true;
        }
    }
}

/// <summary>The points below an object by which its closed cells are found, one metre apart.</summary>
internal static class ObstacleCells
{
    /// <summary>The points for a size; for a round object that is its diameter. Objects as small as people close no cell.</summary>
    public static IEnumerable<Vector3> Under(bool box, Vector3 size)
    {
        (float halfX, float halfZ) = (size.X / 2, size.Z / 2);
        for (float z = -halfZ; z < halfZ + 1; z++)
        {
            for (float x = -halfX; x < halfX + 1; x++)
            {
                var point = new Vector3(Math.Min(x, halfX), 0, Math.Min(z, halfZ));
                if (box || point.Length() <= halfX)
                {
                    yield return point;
                }
            }
        }
    }
}
