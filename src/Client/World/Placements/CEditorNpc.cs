namespace Tiv;

internal sealed class CEditorNpc : CEditorObjectBase
{
    /// <summary>So far before somebody there is room for a counter and a bow.</summary>
    private const float Counter = 2.2f;

    public CNpcProperties m_npcProperties = new();

    /// <summary>Where those stand who buy.</summary>
    public Vector3 CustomersPlace
    {
        get
        {
            Vector3 before = GetPosition() + Counter * Vector3.Transform(Vector3.UnitZ, Node.Rotation);
            return Navigation.Nearest(before, Counter, out Vector3 free) ? free : before;
        }
    }

    public override void EnterObject(uint id, Vector3 position, float yaw)
    {
        CResManager.s_Instance.EnterNpcNormal(id, LocalName, position, yaw, m_npcProperties.m_nDBIndex, m_baseProperties.m_strResourceName, isBatchRes: true, null);
        base.EnterObject(id, position, yaw);
    }
}

/// <summary>Somebody who takes part in a fight.</summary>
internal sealed class CEditorNpcAction : CEditorObjectBase
{
    public CNpcActionProperties m_npcProperties = new();

    public override void EnterObject(uint id, Vector3 position, float yaw)
    {
        CResManager.s_Instance.EnterNpcAction(id, LocalName, position, yaw, m_npcProperties.m_nDBIndex, m_baseProperties.m_strResourceName, isBatchRes: true, null);
        base.EnterObject(id, position, yaw);
    }
}
