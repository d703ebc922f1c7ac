namespace Tiv;

/// <summary>What the server tells of the store.</summary>
internal sealed partial class CNetData
{
    public Dictionary<uint, CStoreItemCountInfo> m_dicStoreItemCountInfo { get; } = [];
    public CWorldMoveCountInfo m_cWorldMoveInfo { get; } = new();

    /// <summary>Goods that the server takes off the shelves, or puts there.</summary>
    public Dictionary<uint, CSaledProductOfServer> m_dicSaledProductOfServer { get; } = [];

    // Goods bought last that draw a pet or an emblem; 0 for none.
    public uint m_nStoreIndexForPetPick { get; set; }
    public uint m_nStoreIndexForEmblemPick { get; set; }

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

    /// <summary>Something that was paid for and waits to be taken.</summary>
    public sealed class CStoreStorageData : CBaseScrollItem, IWireRecord
    {
        public int m_nSafeBoxUID;
        public uint m_nStoreIndex;
        public long m_lCreate;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nSafeBoxUID);
            wire.Field(ref m_nStoreIndex);
            wire.Field(ref m_lCreate);
        }
    }

    /// <summary>How often the character may still move to another world.</summary>
    public sealed class CWorldMoveCountInfo : IWireRecord
    {
        public int nMoveRet;
        public int nWorldMoveLimitCnt;
        public int nWorldMoveCnt;

        public void Fields(Wire wire)
        {
            wire.Field(ref nMoveRet);
            wire.Field(ref nWorldMoveLimitCnt);
            wire.Field(ref nWorldMoveCnt);
        }
    }

    public struct CSaledProductOfServer : IWireRecord
    {
        public uint nOnSaleIndex;
        public bool bIsSaleAtDB;

        public void Fields(Wire wire)
        {
            wire.Field(ref nOnSaleIndex);
            wire.Field(ref bIsSaleAtDB);
        }
    }

    /// <summary>How often things of an equipment slot were changed for others.</summary>
    public struct CItemChangeCountInfo : IWireRecord
    {
        public int nEquipSlot;
        public int nChaneCount;

        public void Fields(Wire wire)
        {
            wire.Field(ref nEquipSlot);
            wire.Field(ref nChaneCount);
        }
    }
}
