namespace Tiv;

/// <summary>What the server tells of the store.</summary>
internal sealed partial class CNetData
{
    public Dictionary<uint, CStoreItemCountInfo> m_dicStoreItemCountInfo { get; } = [];
    public CWorldMoveCountInfo m_cWorldMoveInfo { get; set; } = new();

    /// <summary>Goods that the server takes off the shelves, or puts there.</summary>
    public Dictionary<uint, CSaledProductOfServer> m_dicSaledProductOfServer { get; } = [];

    // Goods bought last that draw a pet or an emblem; 0 for none.
    public uint m_nStoreIndexForPetPick { get; set; }
    public uint m_nStoreIndexForEmblemPick { get; set; }

    /// <summary>How often an offer was bought.</summary>
    public sealed partial class CStoreItemCountInfo
    {
        [Sent] public uint nStoreIndex;
        [Sent] public int nCount;
    }

    /// <summary>Something that was paid for and waits to be taken.</summary>
    public sealed partial class CStoreStorageData : CBaseScrollItem
    {
        [Sent] public int m_nSafeBoxUID;
        [Sent] public uint m_nStoreIndex;
        [Sent] public long m_lCreate;
    }

    /// <summary>How often the character may still move to another world.</summary>
    public sealed partial class CWorldMoveCountInfo
    {
        [Sent] public int nMoveRet;
        [Sent] public int nWorldMoveLimitCnt;
        [Sent] public int nWorldMoveCnt;
    }

    public partial struct CSaledProductOfServer
    {
        [Sent] public uint nOnSaleIndex;
        [Sent] public bool bIsSaleAtDB;
    }

    /// <summary>How often things of an equipment slot were changed for others.</summary>
    public partial struct CItemChangeCountInfo
    {
        [Sent] public int nEquipSlot;
        [Sent] public int nChaneCount;
    }
}
