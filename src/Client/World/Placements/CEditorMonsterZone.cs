namespace Tiv;

internal sealed class CEditorMonsterZone : CEditorObjectBase
{
    public bool m_blRect;

    /// <summary>For a circle, its diameter; for a rectangle, the distances from its middle to its sides.</summary>
    public Vector2 m_vSize = new(10, 10);

    public List<Vector3> GetSubPositions() => m_baseProperties.m_listSubPositions;

    /// <summary>True if the position is inside the zone; heights are ignored.</summary>
    public bool Contains(Vector3 position)
    {
        float x = Node.Position.X - position.X;
        float z = Node.Position.Z - position.Z;
        return m_blRect ? MathF.Abs(x) <= m_vSize.X && MathF.Abs(z) <= m_vSize.Y : MathF.Sqrt(x * x + z * z) <= m_vSize.X / 2;
    }
}
