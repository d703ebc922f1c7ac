namespace Tiv;

internal sealed class CEditorNpc : CEditorObjectBase
{
    public CNpcProperties m_npcProperties = new();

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
