/*
 * Shows a portal on the map and opens or closes it by switching its node. OnCreate sets the state
 * from the placement, and CResManager.EnterObject changes it when a portal record arrives.
 */
namespace Tiv;

internal sealed class CEditorPortal : CEditorObjectBase
{
    public CPortalProperties m_portalProperties = new();

    private bool m_blOn = true;

    /// <summary>True if the portal is open. A closed one is invisible and can't be used.</summary>
    public bool On
    {
        get => m_blOn;
        set => Node.ActiveSelf = m_blOn = value;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_objPrefab != null)
        {
            // Works on a copy, because other placements share the prefab and have their own
            // collider values.
            Node model = m_objPrefab.Copy(Node);
            model.LocalPosition = Vector3.Zero;
            model.LocalRotation = Quaternion.Identity;
            model.ActiveSelf = true;
            if (model.Get<BoxCollider>() is { } box)
            {
                box.Center = m_baseProperties.m_vColliderCenter;
                box.Size = m_baseProperties.m_vColliderSize;
            }
        }
        On = m_portalProperties.m_blAvailable;
    }
}
