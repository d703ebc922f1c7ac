/*
 * Groups the records for the ownership of domains, the guilds' bids and the tax income.
 * CDomainInfo describes one domain in detail and contains its bid ranking as SDomainBidRanking
 * entries, while CDomainMapInfo and DomainPayMentInfo are flat records without lists. They are
 * plain data, and the enums for the state of a bid and of the war are nested in CDomainInfo.
 */
namespace Tiv;

/// <summary>Domains: their owners, bids and taxes.</summary>
internal sealed partial class CNetData
{
    public sealed partial class CDomainInfo
    {
        [Sent] public int m_nDomainIndex;
        [Sent] public int m_nCastleIndex;
        [Sent] public int m_nOwnerGuildMark;
        [Sent] public int m_nOwnerGuildLevel;
        [Sent] public EBidState m_eMyBidState;
        [Sent] public int m_nMyBidGuildRanking;
        [Sent] public int m_nMyBidGuildCount;
        [Sent] public E_DOMAIN_STATUS m_eDomainBattleState;
        [Sent] public bool m_bExtensionBidTime;
        [Sent] public long m_lMyGuildBidGold;
        [Sent] public long m_LastWeekTaxGold;
        [Sent] public long m_LastWeekTaxCash;
        [Sent] public long m_lLastWeekRewardGold;
        [Sent] public long m_lStartBidTime;
        [Sent] public long m_lEndBidTime;
        [Sent] public long m_lBattleStartTime;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_chOwnerGuildName = "";
        [Sent] public readonly List<SDomainBidRanking> m_listDomainBattleRanking = [];
        /// <summary>
        /// A field of its own: nothing here ties it to the Count of the ranking list.
        /// </summary>
        [Sent] public int m_nCnt;

        public enum EBidState
        {
            E_BidNone,
            E_BidOnGoing,
            E_BidSuccess,
            E_BidFail,
        }

        /// <summary>
        /// Numbered from 0 in this order, and a Sent field has this type, so moving or inserting a
        /// member changes what a received number means: DOMAIN_WAR_START is 3.
        /// </summary>
        public enum E_DOMAIN_STATUS
        {
            DOMAIN_WAR_END,
            DOMAIN_BID_START,
            DOMAIN_BID_END,
            DOMAIN_WAR_START,
        }
    }

    public sealed partial class SDomainBidRanking
    {
        [Sent] public int m_nRanking;
        [Sent] public long m_lBidMoney;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strGuildName = "";
    }

    /// <summary>A domain on the world map.</summary>
    public sealed partial class CDomainMapInfo
    {
        [Sent] public int m_nDomainIndex;
        [Sent] public int m_nOwnerGuildUID;
        [Sent] public int m_nOwnerGuildMark;
        [Sent] public long m_lLastWeekTaxGold;
        [Sent] public long m_lLastWeekTaxCash;
        [Sent] public long m_lThisWeekTaxGold;
        [Sent] public long m_lThisWeekTaxCash;
        [Sent] public long m_lBidGold;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strOwnerGuildName = "";
        /// <summary>
        /// A plain int, not an E_DOMAIN_STATUS, so the compiler doesn't check what it is compared
        /// with.
        /// </summary>
        [Sent] public int m_nStatus;
        [Sent] public int m_nCnt;
    }

    public sealed partial class DomainPayMentInfo
    {
        [Sent] public int m_nDomainMapIndex;
        [Sent] public int m_nTaxRate;
        /// <summary>
        /// Cash stands before gold here, the reverse of CDomainInfo and CDomainMapInfo. Both are
        /// long, so the compiler wouldn't notice a swap.
        /// </summary>
        [Sent] public long m_lLastweekDomainTaxCashincomePerDomain;
        [Sent] public long m_lLastweekDomainTaxGoldincomePerDomain;
    }
}
