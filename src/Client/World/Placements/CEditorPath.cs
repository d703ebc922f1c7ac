namespace Tiv;

/// <summary>Points that belong together, as children. Those of the player's path are where long walks lead through.</summary>
internal sealed class CEditorPath : CEditorObjectBase
{
    public EPathType m_ePathType;
}

/// <summary>A point of the player's path and those that can be reached from it.</summary>
internal sealed class CEditorSubPath : Component
{
    public List<CEditorSubPath> m_listNextTransform = [];

    public List<CEditorSubPath> ListNextTransform => m_listNextTransform;

    protected override void OnStart()
    {
        if (CGameUtility.SamplePosition(Node.Position, out Vector3 ground, sampleAllowed: true))
        {
            Node.Position = ground;
        }
    }
}
