/*
 * Keeps the domains in NetData.dicDomainInfo, one list per castle, and updates those records as
 * bids come in. A list answer replaces a castle's list and tells the outcome of bids that have
 * ended; later bid messages find their records through Known and change them in place. An accepted
 * bid asks for the current numbers at once, and these arrive separately through DomainBidsTold.
 * Rankings are sorted and then cut to the places available. For the war itself, the answer to the
 * request to enter leads to MayEnterDomain, which decides by the battle's state.
 */
using static Tiv.CNetData;
using static Tiv.ETeamBattleState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Domains: their taxes, the bids for them, and the way to their wars.</summary>
internal sealed partial class CNetHandler
{
    public Signal<EDomainNews> DomainsTold { get; } = new();

    public enum EDomainNews
    {
        /// <summary>The domains that belong to a castle.</summary>
        Domains,

        /// <summary>The bid was accepted.</summary>
        Bid,

        /// <summary>A bid has postponed the end.</summary>
        End,

        /// <summary>For the world map.</summary>
        WorldMap,

        /// <summary>The player may enter later than others; a box counts down.</summary>
        LateEntry,
    }

    /// <summary>The bids for a domain.</summary>
    public Signal<DomainBids> DomainBidsTold { get; } = new();

    public readonly record struct DomainBids(int Domain, long Mine, long Lowest, long GuildGold, long End, int Guilds);

    public void cs_domain_tax_rate_list_req() => Ask(CS_DOMAIN_TAX_RATE_LIST_REQ());
    public void cs_domain_list_req(uint castle) => Ask(CS_DOMAIN_LIST_REQ(castle));
    public void cs_domain_bid_cur_info_req(int domain) => Ask(CS_DOMAIN_BID_CUR_INFO_REQ(domain));
    public void cs_domainwar_get_bid_succ_req() => Ask(CS_DOMAINWAR_GET_BID_SUCC_REQ());
    public void cs_domainwar_map_enter_req() => Send(CS_DOMAINWAR_MAP_ENTER_REQ());

    public void cs_domain_worldmap_info_req() => Ask(CS_DOMAIN_WORLDMAP_INFO_REQ());

    public void cs_domain_war_bid_req(int domain, long gold)
    {
        if (MayUse(ContentDefine.CONTENT_DOMAIN_BID))
        {
            Send(CS_DOMAIN_WAR_BID_REQ(domain, gold));
        }
    }

    [Answer(Protocol.SC_DOMAIN_TAX_RATE_LIST_ACK)]
    private void sc_domain_tax_rate_list_ack(List<(uint Domain, int Rate)> rates)
    {
        // Entries are merged: domains that aren't in the message keep the rate they had.
        rates.ForEach(entry => NetData.dicDomainTax[entry.Domain] = entry.Rate);
    }

    [Answer(Protocol.SC_DOMAIN_TAX_RATE_CHANGE_NOTI_ACK)]
    private void sc_domain_tax_rate_change_noti_ack(uint domain, int rate)
    {
        NetData.dicDomainTax[domain] = rate;
    }

    [Answer(Protocol.SC_DOMAIN_LIST_ACK)]
    private void sc_domain_list_ack(int count, int bidFor, [Sent(Count = nameof(count))] List<CDomainInfo> domains)
    {
        // Stored before the check for an empty list, so the player's own bid is up to date even if
        // no domain remains.
        NetData.nMyBidDomainIndex = bidFor;
        domains.RemoveAll(static domain => !CGameTable.m_mapDataDomain.IsKey((uint)domain.m_nDomainIndex));
        if (domains.Count == 0)
        {
            return;
        }
        foreach (CDomainInfo domain in domains)
        {
            // Sorting has to come first, as Shorten cuts from the end and would otherwise remove
            // better ranks.
            domain.m_listDomainBattleRanking.Sort(ByRank);
            Shorten(domain.m_listDomainBattleRanking, domain.m_nDomainIndex);
        }
        // The whole list is filed under the castle of its last entry, so a message is taken to
        // cover a single castle. An empty list has returned above and leaves the earlier records
        // in place.
        NetData.dicDomainInfo[(uint)domains[^1].m_nCastleIndex] = domains;
        // The order of the conditions matters: EndBid is not called for a bid that is still going
        // on, but it is called for players without a guild, who merely aren't told.
        foreach (CDomainInfo domain in domains.Where(domain =>
            domain.m_eMyBidState != CDomainInfo.EBidState.E_BidOnGoing && EndBid(domain.m_nDomainIndex) && NetData.IsGuild()))
        {
            // Three outcomes: null if the guild made no bid, true if it won, and false for the
            // other states.
            bool? won = domain.m_eMyBidState == CDomainInfo.EBidState.E_BidNone
                ? null
                : domain.m_eMyBidState == CDomainInfo.EBidState.E_BidSuccess;
            TellBid(won, "Text_DomainSuccessWinning", "Text_DomainFailWinningBidGuideMsg", domain.m_nDomainIndex);
        }
        AwaitBids();
        DomainsTold.Raise(EDomainNews.Domains);
    }

    [Answer(Protocol.SC_DOMAIN_WAR_BID_ACK)]
    private void sc_domain_war_bid_ack(int domain, Protocol.ErrorCode result, long least, long fund, long end, bool extended)
    {
        if (TellFailure(result))
        {
            return;
        }
        NetData.nMyBidDomainIndex = domain;
        foreach (CDomainInfo known in Known(domain))
        {
            known.m_eMyBidState = CDomainInfo.EBidState.E_BidOnGoing;
            known.m_lEndBidTime = end;
            known.m_bExtensionBidTime = extended;
        }
        // Comes after the new end times have been written to the records.
        AwaitBids();
        DomainsTold.Raise(EDomainNews.Bid);
        cs_domain_bid_cur_info_req(domain);
    }

    [Answer(Protocol.SC_DOMAIN_BID_CUR_INFO_ACK)]
    private void sc_domain_bid_cur_info_ack(int domain, long mine, long lowest,
        long gold, long end, int myBids, List<SDomainBidRanking> ranking, int guilds)
    {
        ranking.Sort(ByRank);
        Shorten(ranking, domain);
        foreach (CDomainInfo known in Known(domain))
        {
            known.m_lEndBidTime = end;
            known.m_lMyGuildBidGold = mine;
            known.m_nMyBidGuildCount = myBids;
            known.m_nCnt = guilds;
            // The position counts from 0: a guild in third place gets 2, and one that isn't in the
            // shortened ranking gets -1. An empty ranking gives 0.
            known.m_nMyBidGuildRanking = ranking.Count == 0 ? 0 : ranking.FindIndex(bid => bid.m_strGuildName == NetData.GetGuildName());
            // The entries are copied into the record's own list, so the record doesn't hold on to
            // the received one.
            known.m_listDomainBattleRanking.Clear();
            known.m_listDomainBattleRanking.AddRange(ranking);
        }
        DomainBidsTold.Raise(new DomainBids(domain, mine, lowest, gold, end, guilds));
    }

    [Answer(Protocol.SC_DOMAIN_BID_EXTENDTIME_ACK)]
    private void sc_domain_bid_extendtime_ack(int domain, long end)
    {
        foreach (CDomainInfo known in Known(domain))
        {
            known.m_lEndBidTime = end;
        }
        AwaitBids();
        DomainsTold.Raise(EDomainNews.End);
    }

    [Answer(Protocol.SC_DOMAIN_WORLDMAP_INFO_ACK)]
    private void sc_domain_worldmap_info_ack(List<CDomainMapInfo> domains)
    {
        NetData.dicDomainMapInfo.Clear();
        domains.ForEach(domain => NetData.dicDomainMapInfo[domain.m_nDomainIndex] = domain);
        DomainsTold.Raise(EDomainNews.WorldMap);
    }

    [Answer(Protocol.SC_DOMAINWAR_GET_BID_SUCC_ACK)]
    private void sc_domainwar_get_bid_succ_ack(uint mapindex) => NetData.DomainManager.m_nMapindex = mapindex;

    [Answer(Protocol.SC_DOMAINWAR_MAP_ENTER_ACK)]
    private void sc_domainwar_map_enter_ack(Protocol.ErrorCode result, uint domain)
    {
        // Two refusals share one text, and the excess of members has its own. For other results
        // null is passed, so no special text is given.
        string? refusal = result switch
        {
            ERR_DOMAIN_WAR_NO_JOIN_GUILD or ERR_DOMAIN_WAR_ENTER_BID_LOSE => nameof(ERR_DOMAIN_WAR_NO_JOIN_GUILD),
            ERR_DOMAIN_WAR_OVER_GUILD_MEMBER_COUNT => "Text_DomainBattle_People_Excess",
            _ => null,
        };
        if (!TellFailure(result, refusal == null ? null : CLocalization.GetValue(refusal)))
        {
            MayEnterDomain(domain);
        }
    }

    private bool DomainWarGoesOn() => NetData.DomainManager.IsStillOn;

    private void MayEnterDomain(uint domain)
    {
        // Only PLAY and DELAY put a question to the player; NONE and WAIT refuse with a notice.
        // After a yes, PLAY joins the battle, while DELAY just marks the plan and raises
        // LateEntry.
        switch (NetData.DomainManager.ETeamBattleState)
        {
            case E_TEAM_BATTLE_NONE:
                CNotice.Refuse(CLocalization.GetValue("Text_DomainNotParticipationGuild"));
                break;
            case E_TEAM_BATTLE_WAIT:
                CNotice.Refuse(CLocalization.GetValue(nameof(ERR_DOMAIN_WAR_NO_OPEN_TIME)));
                break;
            case E_TEAM_BATTLE_PLAY:
                AskPlayer(Leaving.Tell(CLocalization.GetValue("Text_DomainAskMoveDomainBattle"), to: 0),
                    DomainWarGoesOn, () => JoinTeamBattle(domain, CGameTable.m_mapDataDomain.IsKey(domain)));
                break;
            case E_TEAM_BATTLE_DELAY:
                AskPlayer(Leaving.Tell(CLocalization.GetValue("Text_DomainAskMoveDomainBattle"), to: 0), DomainWarGoesOn, () =>
                {
                    // Read when the player agrees and not when the question is asked; if there is
                    // no plan by then, nothing happens.
                    if (NetData.m_domainJoinInfo.Value is { } plan)
                    {
                        plan.m_bDomainMapDelayJoin = true;
                        DomainsTold.Raise(EDomainNews.LateEntry);
                    }
                });
                break;
        }
    }

    /// <summary>
    /// Searches the lists of all castles. The results are the stored records themselves, so changes
    /// made by callers last; for an unknown domain the callers' loops simply don't run.
    /// </summary>
    private IEnumerable<CDomainInfo> Known(int domain) =>
        NetData.dicDomainInfo.Values.SelectMany(static domains => domains).Where(entry => entry.m_nDomainIndex == domain);

    /// <summary>
    /// Ascending, so rank 1 comes first.
    /// </summary>
    private static int ByRank(SDomainBidRanking a, SDomainBidRanking b) => a.m_nRanking.CompareTo(b.m_nRanking);

    /// <summary>Shortens the ranking to the number of guilds that can fight for the domain.</summary>
    private static void Shorten(List<SDomainBidRanking> ranking, int domain)
    {
        if (CGameTable.m_mapDataDomain.IsKey((uint)domain))
        {
            // With 2 places and 5 guilds, RemoveRange(2, 3) leaves the first two; with 2 places
            // and 1 guild it is RemoveRange(1, 0), which removes nothing. The limits keep both
            // arguments valid even for a negative count in the table. A domain that the table
            // doesn't know keeps its full ranking.
            int places = Math.Max(0, CGameTable.m_mapDataDomain.GetValue((uint)domain).DomainGuildCount);
            ranking.RemoveRange(Math.Min(places, ranking.Count), Math.Max(0, ranking.Count - places));
        }
    }
}
