namespace Tiv;

/// <summary>Quick slots.</summary>
internal sealed partial class CNetData
{
    /// <summary>What lies on a quick slot: a skill or an item.</summary>
    public sealed class CQuickslotData : IWireRecord
    {
        public long m_lUID;
        public int m_nSlot;
        public int m_nType;
        public uint m_nIndex;
        public ulong m_lItemUID;
        public int m_nAuto;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_lUID);
            wire.Field(ref m_nSlot);
            wire.Field(ref m_nType);
            wire.Field(ref m_nIndex);
            wire.Field(ref m_lItemUID);
            wire.Field(ref m_nAuto);
        }
    }
}
