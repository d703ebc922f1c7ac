/*
 * Holds the player's guild record, the lists that belong to the guild, and the domains and castles
 * with the guild's bids. The record is filled from two sides: SetGuildMyData writes the
 * membership's values into the present object, while SetGuildRecord puts a new object in its place
 * and carries membership values over. Whether the player is in a guild depends only on
 * m_MyPlayer.m_nGuildUID, so the rank checks test that before they read the record. LeaveGuild
 * resets both, together with guild data kept elsewhere in this class.
 */
namespace Tiv;

/// <summary>The player's guild, and the domains and castles that guilds fight for.</summary>
internal sealed partial class CNetData
{
    /// <summary>The number of applications to the guild that wait for an answer.</summary>
    public int m_nGuildJoin { get; set; }

    /// <summary>The number of guilds that have asked for an alliance.</summary>
    public int m_nGuild_Alliancejoin { get; set; }
    /// <summary>
    /// SetGuildRecord and Clear_Guild replace this object, so read it afresh each time; a stored
    /// reference would go on showing the old guild.
    /// </summary>
    public CGuildMyData m_GuildMyData { get; private set; } = new();
    public Dictionary<uint, CGuildMember> m_dicGuildMember { get; } = [];
    public Dictionary<int, EGuildRaidStateType> m_dicGuildRaidState { get; } = [];
    public Dictionary<int, long> m_dicProcessingGuildRaidRemainTime { get; } = [];
    public List<CGuildRankData> m_ListRankingData { get; } = [];
    public long m_GuildRankResetTime { get; set; }
    public CGuildRevenge GuildRevengeData { get; } = new();

    // Domains and castles by map, with their taxes and the guild's bids.
    public Dictionary<uint, List<CDomainInfo>> dicDomainInfo { get; } = [];
    public int nMyBidDomainIndex { get; set; }
    public Dictionary<int, CSiegeMapInfo> dicSiegeMapInfo { get; } = [];
    public Dictionary<int, CDomainMapInfo> dicDomainMapInfo { get; } = [];
    public Dictionary<uint, int> dicCastleTax { get; } = [];
    public Dictionary<uint, int> dicDomainTax { get; } = [];
    public List<SiegeWarfareInfo> ListSiegeWarfareInfo { get; } = [];
    public List<SiegeWarfareDomainPrizeMoneyInfo> m_listWarfarePrizeOfInfo { get; } = [];
    public int nMyBidSiegeWarfarIndex { get; set; }
    public int nMyCastlendex { get; set; }
    public List<DomainPayMentInfo> m_listDomainPayMentInfo { get; } = [];
    public SiegeWarfareTaxDistributionInfo m_siegeWarfareTaxDistributionIfo { get; set; } = new();

    /// <summary>
    /// Changes the present record in place, so values not listed here stay as they are. It doesn't
    /// set m_MyPlayer.m_nGuildUID, which IsGuild reads; that has to be set separately.
    /// </summary>
    public void SetGuildMyData(CGuildPlayerInfo info, int domain, byte haveCastle, int unionChatHost, bool upkeepPaid)
    {
        m_GuildMyData.m_nGuildUID = info.m_nGuildUID;
        m_GuildMyData.m_GuildName = info.m_strGuildName;
        m_GuildMyData.m_nGuildMark = info.m_sGuildMark;
        m_GuildMyData.m_nGuildLevel = info.m_nGuildLevel;
        m_GuildMyData.m_byGuildUserPosition = info.m_byGuildUserPosition;
        m_GuildMyData.m_nDomainID = domain;
        m_GuildMyData.m_byHaveCastle = haveCastle;
        m_GuildMyData.m_nUnionChatHost = unionChatHost;
        m_GuildMyData.m_bIsPaidUpkeepGold = upkeepPaid;
    }

    /// <summary>Replaces the guild's record. Values that only the membership contains are kept.</summary>
    public void SetGuildRecord(CGuildMyData record)
    {
        // The old record's values overwrite whatever the new one contains. This must happen before
        // m_GuildMyData is reassigned, as the old object can't be reached through it afterwards.
        record.m_byGuildUserPosition = m_GuildMyData.m_byGuildUserPosition;
        record.m_nDomainID = m_GuildMyData.m_nDomainID;
        record.m_byHaveCastle = m_GuildMyData.m_byHaveCastle;
        record.m_nUnionChatHost = m_GuildMyData.m_nUnionChatHost;
        // Adds the known alliance requests after any that the record already has. The record must
        // therefore be a different object from the present one, or its requests would be added to
        // themselves.
        record.ApplyGuildAlliance.AddRange(m_GuildMyData.ApplyGuildAlliance);
        m_GuildMyData = record;
    }

    /// <summary>
    /// Empties only the record. IsGuild stays true until m_MyPlayer.m_nGuildUID is 0 as well, which
    /// LeaveGuild takes care of.
    /// </summary>
    public void Clear_Guild() => m_GuildMyData = new CGuildMyData();

    /// <summary>Forgets everything about the guild, so that none of it appears in the next one.</summary>
    public void LeaveGuild()
    {
        Clear_Guild();
        m_MyPlayer.m_nGuildUID = 0;
        (m_nGuildJoin, m_nGuild_Alliancejoin) = (0, 0);
        // A dot belongs to the guild if its text contains "Guild", spelled with a capital G. A new
        // guild dot needs that word in its name to be forgotten here.
        ToldDots.RemoveWhere(static dot => $"{dot}".Contains("Guild", StringComparison.Ordinal));
        m_dicGuildMember.Clear();
        m_listGuildAuctionInfo.Clear();
        m_listGuildAuctionLog.Clear();
        m_listGuildAuctionLogTemp.Clear();
        m_listGuildPresentLog.Clear();
        m_listGuildMissionData.Clear();
        m_PropertyData.GuildFund = 0;
        WorldSiegeWar.m_blSuccessBid = false;
        nMyBidDomainIndex = nMyBidSiegeWarfarIndex = nMyCastlendex = 0;
        // The domains stay listed and lose only the mark of the guild's own bid. SelectMany joins
        // the separate lists into one, and ToList is there because ForEach is a method of List.
        dicDomainInfo.Values.SelectMany(static domains => domains).ToList()
            .ForEach(static domain => domain.m_eMyBidState = CDomainInfo.EBidState.E_BidNone);
        ListSiegeWarfareInfo.ForEach(static castle => castle.m_eMyGuildBidState = EMyGuildBidState.e_State_No_Bid);
    }

    public uint GetGuildUID() => m_MyPlayer.m_nGuildUID;
    public string GetGuildName() => m_GuildMyData.m_GuildName;
    public int GetGuildLevel() => m_GuildMyData.m_nGuildLevel;
    public short GetGuildMark() => m_GuildMyData.m_nGuildMark;
    public bool IsGuild() => m_MyPlayer.m_nGuildUID != 0;
    public bool IsGuildMaster() => IsGuild() && m_GuildMyData.m_byGuildUserPosition == (byte)EGuildUserPosition.GUP_MASTER;

    /// <summary>
    /// The "or" is part of the pattern, so IsGuild() is required for both ranks, not just for the
    /// first.
    /// </summary>
    public bool IsGuildMasterSubmaster() =>
        IsGuild() && m_GuildMyData.m_byGuildUserPosition is (byte)EGuildUserPosition.GUP_MASTER or (byte)EGuildUserPosition.GUP_SUBMASTER;

    /// <summary>True if the player has at least this rank. Higher ranks have lower numbers.</summary>
    public bool IsGuildPosition(EGuildUserPosition position) =>
        position > 0 && IsGuild() && m_GuildMyData.m_byGuildUserPosition <= (byte)position;

    public void ClearGuildRankData()
    {
        m_ListRankingData.Clear();
        m_GuildRankResetTime = 0;
    }
}
