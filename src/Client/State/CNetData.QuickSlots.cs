namespace Tiv;

/// <summary>The character's quick slots.</summary>
internal sealed partial class CNetData
{
    /// <summary>A skill or an item on a quick slot.</summary>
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
