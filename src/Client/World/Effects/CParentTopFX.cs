namespace Tiv;

/// <summary>Places an effect above the head or in front of its owner.</summary>
internal sealed class CParentTopFX : Component
{
    public Vector3 m_vOffSet;
    public bool m_bTop = true;
    public bool m_bRadius;

    /// <summary>True if the effect stays where it is when its owner moves on.</summary>
    public bool m_bDetach;

    public void SetParent(Node parent)
    {
        if (parent.GetAbove<CObjectBase>() is { } owner)
        {
            Vector3 offset = m_vOffSet + new Vector3(0, m_bTop ? owner.m_fBBoxHeight : 0, m_bRadius ? owner.m_fBBoxRadius : 0);
            if (Node.Parent == parent)
            {
                Node.LocalPosition = offset;
            }
            else
            {
                Node.Position = parent.Position + offset;
            }
        }
        if (m_bDetach)
        {
            Node.SetParent(null, keepWorld: true);
        }
    }
}
