namespace Tiv;

/// <summary>A group of points, which are its children. The player's path has the points for long ways.</summary>
internal sealed class CEditorPath : CEditorObjectBase
{
    public EPathType m_ePathType;
}

/// <summary>A point of the player's path, with the points that can be reached from it.</summary>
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
