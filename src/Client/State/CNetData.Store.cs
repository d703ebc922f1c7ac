namespace Tiv;

/// <summary>Records of the store.</summary>
internal sealed partial class CNetData
{
    public Dictionary<uint, CStoreItemCountInfo> m_dicStoreItemCountInfo { get; } = [];
    public CWorldMoveCountInfo m_cWorldMoveInfo { get; set; } = new();

    /// <summary>Goods that the server has added to the store or removed from it.</summary>
    public Dictionary<uint, CSaledProductOfServer> m_dicSaledProductOfServer { get; } = [];

    // The last bought goods that draw a pet or an emblem; 0 if none.
    public uint m_nStoreIndexForPetPick { get; set; }
    public uint m_nStoreIndexForEmblemPick { get; set; }

    /// <summary>How often an offer has been bought.</summary>
    public sealed partial class CStoreItemCountInfo
    {
        [Sent] public uint nStoreIndex;
        [Sent] public int nCount;
    }

    /// <summary>A purchase that hasn't been collected yet.</summary>
    public sealed partial class CStoreStorageData : CBaseScrollItem
    {
        [Sent] public int m_nSafeBoxUID;
        [Sent] public uint m_nStoreIndex;
        [Sent] public long m_lCreate;
    }

    /// <summary>How often the character can still move to another world.</summary>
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

    /// <summary>How many items of an equipment slot have been exchanged.</summary>
    public partial struct CItemChangeCountInfo
    {
        [Sent] public int nEquipSlot;
        [Sent] public int nChaneCount;
    }
}
