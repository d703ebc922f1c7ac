namespace Tiv;

/// <summary>What the server tells of things in a zone.</summary>
internal sealed partial class CNetData
{
    public sealed class CPortalData : CWorldObjData
    {
        public uint m_nIndex;
        public byte m_bAvailable;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_nIndex);
            wire.Field(ref m_bAvailable);
        }
    }

    /// <summary>A thing that the map places.</summary>
    public class CObjectData : CWorldObjData
    {
        public uint m_nIndex;
        public uint m_nBatchIdx;

        public bool m_bAvailable = true;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_nIndex);
            wire.Field(ref m_nBatchIdx);
        }
    }

    public sealed class CObjectAreaData : CObjectData
    {
        public override void Fields(Wire wire)
        {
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
            wire.Field(ref m_bAvailable);
            wire.Field(ref m_LastInteractionTime);
            wire.Field(ref m_bOn);
        }
    }

    /// <summary>Something that lies on the ground.</summary>
    public sealed class CMapItemData : CWorldObjData
    {
        public uint m_nItemIndex;
        public int m_nItemCount;
        public byte m_byRootType;
        public uint m_nOwnerOID;
        public long m_nDropTime;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_nItemIndex);
            wire.Field(ref m_nItemCount);
            wire.Field(ref m_byRootType);
            wire.Field(ref m_nOwnerOID);
            wire.Field(ref m_nDropTime);
        }
    }
}
