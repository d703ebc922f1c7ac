namespace Tiv;

/// <summary>What a guild gives its members: shares of the tax, and presents.</summary>
internal sealed partial class CNetData
{
    /// <summary>Presents that were given.</summary>
    public List<CGuildPresentLog> m_listGuildPresentLog { get; } = [];

    /// <summary>A member's share of the tax.</summary>
    public sealed class CGuildDistributeMemberInfo : CBaseScrollItem, IWireRecord
    {
        public uint m_nPlayerOID;
        public byte m_ByKind;
        public string m_nName = "";
        public long m_lContributePointThisweek;
        public long m_lGold;
        public long m_lCash;
        public long m_lTotalGold;
        public long m_lTotalCash;
        public long m_lWarPoint;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerOID);
            wire.Field(ref m_ByKind);
            wire.Text(ref m_nName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_lContributePointThisweek);
            wire.Field(ref m_lGold);
            wire.Field(ref m_lCash);
            wire.Field(ref m_lTotalGold);
            wire.Field(ref m_lTotalCash);
            wire.Field(ref m_lWarPoint);
        }
    }

    /// <summary>The tax was shared out.</summary>
    public sealed class CGuildDistributeLog : CBaseScrollItem, IWireRecord
    {
        public int m_nDistributeType;
        public long m_tDateTime;
        public long m_lTotalGold;
        public long m_lTotalCash;
        public uint m_nMasterUID;
        public string m_chMasterName = "";

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nDistributeType);
            wire.Field(ref m_tDateTime);
            wire.Field(ref m_lTotalGold);
            wire.Field(ref m_lTotalCash);
            wire.Field(ref m_nMasterUID);
            wire.Text(ref m_chMasterName, MAX_PLAYER_NAME_SIZE);
        }
    }

    /// <summary>How often the guild has bought a present lately.</summary>
    public struct CGuildPresentItem : IWireRecord
    {
        public int m_nItemIdx;
        public int m_nBuyCnt;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nItemIdx);
            wire.Field(ref m_nBuyCnt);
        }
    }

    public sealed class CGuildPresentLog : CBaseScrollItem, IWireRecord
    {
        public int m_nItemIdx;
        public string m_CharName = "";
        public long m_lItemPrice;
        public long m_tDate;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nItemIdx);
            wire.Text(ref m_CharName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_lItemPrice);
            wire.Field(ref m_tDate);
        }
    }
}
