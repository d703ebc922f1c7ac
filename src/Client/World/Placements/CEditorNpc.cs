/*
 * Describes NPCs placed on a map, with one class for ordinary people and one for fighters. Both
 * EnterObject methods hand the name, table row and resource name of the placement to CResManager,
 * then the base class keeps the id for DeleteObject.
 */
namespace Tiv;

internal sealed class CEditorNpc : CEditorObjectBase
{
    /// <summary>In metres. The distance between a seller and their customers, with room for a counter.</summary>
    private const float Counter = 2.2f;

    public CNpcProperties m_npcProperties = new();

    /// <summary>Where customers stand.</summary>
    public Vector3 CustomersPlace
    {
        get
        {
            // Goes 2.2 m along the direction the NPC faces: without a rotation, (10, 0, 5) becomes
            // (10, 0, 7.2). If navigation finds no free place near that point, the point itself is
            // returned.
            Vector3 before = GetPosition() + Counter * Vector3.Transform(Vector3.UnitZ, Node.Rotation);
            return Navigation.Nearest(before, Counter, out Vector3 free) ? free : before;
        }
    }

    public override void EnterObject(uint id, Vector3 position, float yaw)
    {
        CResManager.s_Instance.EnterNpcNormal(id, LocalName, position, yaw,
            m_npcProperties.m_nDBIndex, m_baseProperties.m_strResourceName, isBatchRes: true, null);
        base.EnterObject(id, position, yaw);
    }
}

/// <summary>An NPC that takes part in fights.</summary>
internal sealed class CEditorNpcAction : CEditorObjectBase
{
    public CNpcActionProperties m_npcProperties = new();

    public override void EnterObject(uint id, Vector3 position, float yaw)
    {
        CResManager.s_Instance.EnterNpcAction(id, LocalName, position, yaw,
            m_npcProperties.m_nDBIndex, m_baseProperties.m_strResourceName, isBatchRes: true, null);
        base.EnterObject(id, position, yaw);
    }
}
