namespace Tiv;

/// <summary>Domains: who holds them, who bids, what they earn.</summary>
internal sealed partial class CNetData
{
    public sealed class CDomainInfo : IWireRecord
    {
        public int m_nDomainIndex;
        public int m_nCastleIndex;
        public int m_nOwnerGuildMark;
        public int m_nOwnerGuildLevel;
        public EBidState m_eMyBidState;
        public int m_nMyBidGuildRanking;
        public int m_nMyBidGuildCount;
        public E_DOMAIN_STATUS m_eDomainBattleState;
        public bool m_bExtensionBidTime;
        public long m_lMyGuildBidGold;
        public long m_LastWeekTaxGold;
        public long m_LastWeekTaxCash;
        public long m_lLastWeekRewardGold;
        public long m_lStartBidTime;
        public long m_lEndBidTime;
        public long m_lBattleStartTime;
        public string m_chOwnerGuildName = "";
        public int m_nCnt;

        public readonly List<SDomainBidRanking> m_listDomainBattleRanking = [];

        public enum EBidState
        {
            E_BidNone,
            E_BidOnGoing,
            E_BidSuccess,
            E_BidFail,
        }

        public enum E_DOMAIN_STATUS
        {
            DOMAIN_WAR_END,
            DOMAIN_BID_START,
            DOMAIN_BID_END,
            DOMAIN_WAR_START,
        }

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nDomainIndex);
            wire.Field(ref m_nCastleIndex);
            wire.Field(ref m_nOwnerGuildMark);
            wire.Field(ref m_nOwnerGuildLevel);
            wire.Field(ref m_eMyBidState);
            wire.Field(ref m_nMyBidGuildRanking);
            wire.Field(ref m_nMyBidGuildCount);
            wire.Field(ref m_eDomainBattleState);
            wire.Field(ref m_bExtensionBidTime);
            wire.Field(ref m_lMyGuildBidGold);
            wire.Field(ref m_LastWeekTaxGold);
            wire.Field(ref m_LastWeekTaxCash);
            wire.Field(ref m_lLastWeekRewardGold);
            wire.Field(ref m_lStartBidTime);
            wire.Field(ref m_lEndBidTime);
            wire.Field(ref m_lBattleStartTime);
            wire.Text(ref m_chOwnerGuildName, MAX_GUILD_NAME_SIZE);
            wire.List(m_listDomainBattleRanking);
            wire.Field(ref m_nCnt);
        }
    }

    public sealed class SDomainBidRanking : IWireRecord
    {
        public int m_nRanking;
        public long m_lBidMoney;
        public string m_strGuildName = "";

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nRanking);
            wire.Field(ref m_lBidMoney);
            wire.Text(ref m_strGuildName, MAX_GUILD_NAME_SIZE);
        }
    }

    /// <summary>A domain on the world map.</summary>
    public sealed class CDomainMapInfo : IWireRecord
    {
        public int m_nDomainIndex;
        public int m_nOwnerGuildUID;
        public int m_nOwnerGuildMark;
        public long m_lLastWeekTaxGold;
        public long m_lLastWeekTaxCash;
        public long m_lThisWeekTaxGold;
        public long m_lThisWeekTaxCash;
        public long m_lBidGold;
        public string m_strOwnerGuildName = "";
        public int m_nStatus;
        public int m_nCnt;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nDomainIndex);
            wire.Field(ref m_nOwnerGuildUID);
            wire.Field(ref m_nOwnerGuildMark);
            wire.Field(ref m_lLastWeekTaxGold);
            wire.Field(ref m_lLastWeekTaxCash);
            wire.Field(ref m_lThisWeekTaxGold);
            wire.Field(ref m_lThisWeekTaxCash);
            wire.Field(ref m_lBidGold);
            wire.Text(ref m_strOwnerGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_nStatus);
            wire.Field(ref m_nCnt);
        }
    }

    public sealed class DomainPayMentInfo : IWireRecord
    {
        public int m_nDomainMapIndex;
        public int m_nTaxRate;
        public long m_lLastweekDomainTaxCashincomePerDomain;
        public long m_lLastweekDomainTaxGoldincomePerDomain;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nDomainMapIndex);
            wire.Field(ref m_nTaxRate);
            wire.Field(ref m_lLastweekDomainTaxCashincomePerDomain);
            wire.Field(ref m_lLastweekDomainTaxGoldincomePerDomain);
        }
    }
}
