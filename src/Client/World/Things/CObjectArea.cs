namespace Tiv;

/// <summary>A marked place on the map. It blocks no way.</summary>
internal sealed class CObjectArea : CMapObjectBase
{
    private CGameTable.SObjectDataArea m_sObjectDataArea;

    public CGameTable.SObjectDataArea ObjectDataArea => m_sObjectDataArea;
    public CEnterArea? EnterArea => EnterObject as CEnterArea;
    public override uint BatchIndex => EnterArea?.AreaData?.m_nBatchIdx ?? 0;

    public override bool Available
    {
        get => EnterArea?.AreaData is { m_bAvailable: true };
        set
        {
            if (EnterArea?.AreaData is { } data)
            {
                data.m_bAvailable = value;
            }
        }
    }

    public void InitArea(string id, string name, bool isLocal)
    {
        m_blEnableNavObstacle = false;
        m_sObjectDataArea = CGameTable.ObjectDataArea.GetValue(m_nTableIndex);
        m_fLocalScale = m_sObjectDataArea.ModelSizeRatio > 0 ? m_sObjectDataArea.ModelSizeRatio : m_fLocalScale;
        InitObject(id, name, EObjectKind.OK_AREA, EObjectBaseType.OT_OBJECT_AREA, isLocal);
    }
}
