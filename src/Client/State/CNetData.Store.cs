namespace Tiv;

/// <summary>What the server tells of the store.</summary>
internal sealed partial class CNetData
{
    public Dictionary<uint, CStoreItemCountInfo> m_dicStoreItemCountInfo { get; } = [];

    /// <summary>How often an offer was bought.</summary>
    public sealed class CStoreItemCountInfo : IWireRecord
    {
        public uint nStoreIndex;
        public int nCount;

        public void Fields(Wire wire)
        {
            wire.Field(ref nStoreIndex);
            wire.Field(ref nCount);
        }
    }
}
