/*
 * Describes portals, placed objects and dropped items as records built on CWorldObjData. The two
 * special kinds of placed object extend the base record by overriding Fields.
 */
namespace Tiv;

/// <summary>Records of objects in the world that aren't characters.</summary>
internal sealed partial class CNetData
{
    public sealed partial class CPortalData : CWorldObjData
    {
        [Sent] public uint m_nIndex;
        [Sent] public byte m_bAvailable;
    }

    /// <summary>An object that is placed on the map.</summary>
    public partial class CObjectData : CWorldObjData
    {
        [Sent] public uint m_nIndex;
        [Sent] public uint m_nBatchIdx;

        /// <summary>
        /// Not marked as sent, so a plain CObjectData stays available unless code changes it. The
        /// two classes below carry the flag in their own records.
        /// </summary>
        public bool m_bAvailable = true;
    }

    public sealed class CObjectAreaData : CObjectData
    {
        public override void Fields(Wire wire)
        {
            // The base part comes first in the record, so it must be handled before the flag.
            base.Fields(wire);
            wire.Field(ref m_bAvailable);
        }
    }

    public sealed class CObjectInteractionData : CObjectData
    {
        public long m_LastInteractionTime;
        public bool m_bOn;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            // The flag, the time and the switch follow the base part in exactly this order.
            wire.Field(ref m_bAvailable);
            wire.Field(ref m_LastInteractionTime);
            wire.Field(ref m_bOn);
        }
    }

    /// <summary>An item on the ground.</summary>
    public sealed partial class CMapItemData : CWorldObjData
    {
        [Sent] public uint m_nItemIndex;
        [Sent] public int m_nItemCount;
        [Sent] public byte m_byRootType;
        [Sent] public uint m_nOwnerOID;
        [Sent] public long m_nDropTime;
    }
}
