namespace Tiv;

/// <summary>A marked area on the map. It doesn't block the way.</summary>
internal sealed class CObjectArea : CMapObjectBase
{
    /// <summary>How far (in metres) and how long (in seconds) a newly placed area drifts. Warnings of attacks don't drift.</summary>
    private const float Way = 4;
    private const float Takes = 12;

    private CGameTable.SObjectDataArea m_sObjectDataArea;
    private Vector3 _rest;
    private float _drifts;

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

    protected override bool HasFooting => false;

    public void InitArea(string id, string name, bool isLocal)
    {
        m_blEnableNavObstacle = false;
        m_sObjectDataArea = CGameTable.ObjectDataArea.GetValue(m_nTableIndex);
        m_fLocalScale = m_sObjectDataArea.ModelSizeRatio > 0 ? m_sObjectDataArea.ModelSizeRatio : m_fLocalScale;
        InitObject(id, name, EObjectKind.OK_AREA, EObjectBaseType.OT_OBJECT_AREA, isLocal);
        _rest = Node.Position;
        _drifts = !m_sObjectDataArea.IsSign && EnterArea?.AreaData is { m_bAppearType: not EAppearType.AT_None } ? Takes : 0;
        if (_drifts > 0)
        {
            CResManager.s_Instance.AddFX("Effects/Place/afloat", Takes, Node, isImmediately: true); // marks the player's own among others
        }
    }

    /// <summary>Lets the area drift to its final place, slower and slower.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (_drifts > 0)
        {
            _drifts = MathF.Max(0, _drifts - Clock.Delta);
            float left = _drifts / Takes;
            SetPosition(_rest - Vector3.Transform(Vector3.UnitZ, Node.Rotation) * Way * left * left);
        }
    }
}
