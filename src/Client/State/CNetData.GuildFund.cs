namespace Tiv;

/// <summary>What a guild gives its members: shares of the taxes, and presents.</summary>
internal sealed partial class CNetData
{
    /// <summary>The presents given so far.</summary>
    public List<CGuildPresentLog> m_listGuildPresentLog { get; } = [];

    /// <summary>A member's share of the taxes.</summary>
    public sealed partial class CGuildDistributeMemberInfo : CBaseScrollItem
    {
        [Sent] public uint m_nPlayerOID;
        [Sent] public byte m_ByKind;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_nName = "";
        [Sent] public long m_lContributePointThisweek;
        [Sent] public long m_lGold;
        [Sent] public long m_lCash;
        [Sent] public long m_lTotalGold;
        [Sent] public long m_lTotalCash;
        [Sent] public long m_lWarPoint;
    }

    /// <summary>An entry of the history: the taxes have been divided.</summary>
    public sealed partial class CGuildDistributeLog : CBaseScrollItem
    {
        [Sent] public int m_nDistributeType;
        [Sent] public long m_tDateTime;
        [Sent] public long m_lTotalGold;
        [Sent] public long m_lTotalCash;
        [Sent] public uint m_nMasterUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_chMasterName = "";
    }

    /// <summary>How often the guild has recently bought a present.</summary>
    public partial struct CGuildPresentItem
    {
        [Sent] public int m_nItemIdx;
        [Sent] public int m_nBuyCnt;
    }

    public sealed partial class CGuildPresentLog : CBaseScrollItem
    {
        [Sent] public int m_nItemIdx;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_CharName = "";
        [Sent] public long m_lItemPrice;
        [Sent] public long m_tDate;
    }
}
