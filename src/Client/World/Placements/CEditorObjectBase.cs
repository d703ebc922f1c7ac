namespace Tiv;

/// <summary>Something placed on a map. Its values are loaded with the scene.</summary>
internal abstract class CEditorObjectBase : Component
{
    public CObjectBaseProperties m_baseProperties = new();

    /// <summary>The model, shared by all placements with the same resource name.</summary>
    public Node? m_objPrefab;

    /// <summary>The object that the client places here by itself, without the server; 0 if none.</summary>
    public uint m_nLocalID { get; protected set; }

    public virtual Vector3 GetPosition() => m_baseProperties.m_vPosition;

    public virtual void EnterObject(uint id, Vector3 position, float yaw) => m_nLocalID = id;

    public void DeleteObject()
    {
        if (m_nLocalID != 0 && CResManager.HasInstance)
        {
            CResManager.s_Instance.DeleteObject(m_nLocalID, teleport: false);
        }
        m_nLocalID = 0;
    }

    protected override void OnCreate()
    {
        if (m_objPrefab != null && m_baseProperties.m_strResourceName.Length > 0)
        {
            CResManager.s_Instance.AddBatchResource(this);
        }
    }

    protected string LocalName => CGameTable.LocalName.GetValue(m_baseProperties.m_strBatchName);
}
