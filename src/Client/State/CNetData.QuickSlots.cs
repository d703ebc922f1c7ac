namespace Tiv;

/// <summary>Quick slots.</summary>
internal sealed partial class CNetData
{
    /// <summary>What lies on a quick slot: a skill or an item.</summary>
    public sealed partial class CQuickslotData
    {
        [Sent] public long m_lUID;
        [Sent] public int m_nSlot;
        [Sent] public int m_nType;
        [Sent] public uint m_nIndex;
        [Sent] public ulong m_lItemUID;
        [Sent] public int m_nAuto;
    }
}
