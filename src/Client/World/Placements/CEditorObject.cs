/*
 * Passes a placed object to the CResManager method for its type, then has the base class keep the
 * id, which DeleteObject needs later.
 */
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>An object: an area, something to use or something to destroy.</summary>
internal sealed class CEditorObject : CEditorObjectBase
{
    public CObjectProperties m_objectProperties = new();

    public override void EnterObject(uint id, Vector3 position, float yaw)
    {
        // A type without a case here enters nothing, but its id is still kept below.
        switch (m_objectProperties.m_objectType)
        {
            case OT_OBJECT_INTERACTION:
                // EnterInteractionObject returns false without a record, so one is made from the
                // placement. Its m_nIndex has to be a row of ObjectDataInteraction.
                CResManager.s_Instance.EnterInteractionObject(id, position, yaw, new CNetData.CObjectInteractionData
                {
                    m_nOID = id,
                    m_bType = OT_OBJECT_INTERACTION,
                    m_zPos = new CNetData.STZonePos { m_vPos = Node.Position },
                    m_nIndex = m_objectProperties.m_nDBIndex,
                    m_nBatchIdx = m_objectProperties.m_nBatchIndex,
                });
                break;
            case OT_OBJECT_AREA:
                CResManager.s_Instance.EnterAreaObject(id, position, yaw, null);
                break;
            case OT_OBJECT_DESTROY:
                CResManager.s_Instance.EnterDestroyObject(id, position, yaw, null);
                break;
        }
        base.EnterObject(id, position, yaw);
    }
}
