/*
 * Handles bids, taxes and ownership of castles by filling shared lists in NetData from the
 * server's answers and then raising CastlesTold. The signal carries just the kind of news, so a
 * handler stores its data first and listeners read it from NetData afterwards. Changed tax rates
 * are written into the stored entries once the server has accepted them, while a bid leads to a
 * new request for the whole castle list. That list also settles which bids have ended and how.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Castles between two wars: bids, owners and taxes.</summary>
internal sealed partial class CNetHandler
{
    public Signal<ECastleNews> CastlesTold { get; } = new();

    public enum ECastleNews
    {
        Castles,

        /// <summary>The bid was accepted.</summary>
        Bid,
        /// <summary>
        /// The bid failed and the player has been told why; a fresh castle list is on its way, as
        /// after an accepted bid.
        /// </summary>
        BidRefused,

        /// <summary>How the taxes of the guild's castle are divided.</summary>
        Shares,

        /// <summary>The taxes have been paid out.</summary>
        Paid,

        /// <summary>The domains that belong to the guild's castle.</summary>
        Domains,

        /// <summary>The castles and domains on the world map.</summary>
        WorldMap,

        /// <summary>The guild has given up the castle.</summary>
        GivenUp,
    }

    /// <summary>The tax on sales, for windows that show prices.</summary>
    public Signal<float> CastleTaxTold { get; } = new();

    public void cs_guild_siegewarfare_list_req() =>
        Ask(CS_GUILD_SIEGEWARFARE_LIST_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), NetData.m_GuildMyData.m_nGuildLevel));
    public void cs_guild_siegewarfare_tax_info_req(int castle) =>
        Ask(CS_GUILD_SIEGEWARFARE_TAX_INFO_REQ((uint)castle, (int)NetData.MyPlayerID));
    public void cs_guild_siegewarfare_tax_req() => Ask(CS_GUILD_SIEGEWARFARE_TAX_REQ());
    public void cs_guild_siegewarfare_my_castle_req(int castle, int way) =>
        Ask(CS_GUILD_SIEGEWARFARE_MY_CASTLE_REQ(NetData.MyPlayerID, castle, way));
    public void cs_guild_siegewarfare_my_castle_tax_change_req(int castle, int rate) =>
        Send(CS_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_CHANGE_REQ(NetData.MyPlayerID, (uint)castle, rate));
    public void cs_guild_siegewarfare_my_castle_domaintax_change_req(int castle, int domain, int rate) =>
        Send(CS_GUILD_SIEGEWARFARE_MY_CASTLE_DOMAINTAX_CHANGE_REQ(NetData.MyPlayerID, (uint)castle, (uint)domain, rate));
    /// <summary>
    /// Takes the way before the castle, although the message has them the other way round. Both are
    /// plain numbers, so the compiler won't notice swapped arguments.
    /// </summary>
    public void cs_guild_siegewarfare_my_castle_tax_share_req(int way, int castle) =>
        Send(CS_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_SHARE_REQ(NetData.MyPlayerID, (uint)castle, way));
    public void cs_guild_siegewarfare_my_castle_give_up_ownership_req() =>
        Send(CS_GUILD_SIEGEWARFARE_MY_CASTLE_GIVE_UP_OWNERSHIP_REQ((uint)MyCastle));
    public void cs_siegewarfare_domain_list_req() => Ask(CS_SIEGEWARFARE_DOMAIN_LIST_REQ(NetData.MyPlayerID, (uint)MyCastle));

    /// <summary>
    /// Comes from the guild data, not from the castle list; nMyCastlendex is the counterpart that
    /// is worked out from the list.
    /// </summary>
    private int MyCastle => NetData.m_GuildMyData.m_nHaveCastleId;

    /// <summary>
    /// Sends nothing if the server has switched bidding off; MayUse has then told the player.
    /// </summary>
    public void cs_guild_siegewarfare_bid_req(int castle, long gold)
    {
        if (MayUse(ContentDefine.CONTENT_SIEGEWARFARE_BID))
        {
            Send(CS_GUILD_SIEGEWARFARE_BID_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), (uint)castle, gold));
        }
    }

    public void cs_siegewarfare_worldmap_info_req(uint player) => Ask(CS_SIEGEWARFARE_WORLDMAP_INFO_REQ(player));

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_LIST_ACK)]
    private void sc_guild_siegewarfare_list_ack(int unused, List<SiegeWarfareInfo> siegeWarfares)
    {
        // Copied into an array before the list is replaced and EndBid is called, because the loop
        // below must know which bids were open when the answer arrived.
        int[] open = [.. OpenCastleBids.Select(static castle => castle.m_nMapID)];
        NetData.ListSiegeWarfareInfo.Clear();
        NetData.ListSiegeWarfareInfo.AddRange(siegeWarfares);
        int guild = (int)NetData.GetGuildUID();
        // The order of the conditions matters: EndBid is called for each castle whose bidding is
        // no longer in process, even if the player has no guild. The guild test comes last and
        // merely keeps such a player from being told a result.
        foreach (SiegeWarfareInfo castle in NetData.ListSiegeWarfareInfo.Where(castle =>
            castle.m_eMyGuildBidState != EMyGuildBidState.e_State_Process && EndBid(castle.m_nMapID) && guild != 0))
        {
            // some castles go to the highest bidder at once
            bool? won = castle.m_eMyGuildBidState is EMyGuildBidState.e_State_In3rd or EMyGuildBidState.e_State_Owner ? true
                : castle.m_eMyGuildBidState != EMyGuildBidState.e_State_No_Bid || open.Contains(castle.m_nMapID) ? false : null;
            // The result is true for a winning state. It is false for another state that shows a
            // bid, and also for e_State_No_Bid if a bid on this castle was open before. It is null
            // if there was no bid at all: with open bids on maps 3 and 5, e_State_No_Bid gives
            // false for map 5 and null for map 7.
            TellBid(won, "Text_SiegeWarfareSuccessWinning", "Text_SiegeWarfareBidFail", castle.m_nMapID);
        }
        AwaitBids();
        // Both fields hold a map id despite their names, and 0 if no castle fits. If several fit,
        // the last one in the server's order counts.
        NetData.nMyBidSiegeWarfarIndex = Last(castle => castle.m_listBidCountInfo.Exists(bid => bid.m_nBidGuildUID == guild));
        NetData.nMyCastlendex = Last(castle => castle.m_nGuildUID == guild);
        CastlesTold.Raise(ECastleNews.Castles);

        // A castle without an owner has guild 0, like players without a guild; it must not count as theirs.
        int Last(Predicate<SiegeWarfareInfo> mine) => guild == 0 ? 0 : NetData.ListSiegeWarfareInfo.FindLast(mine)?.m_nMapID ?? 0;
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_TAX_INFO_ACK)]
    private void sc_guild_siegewarfare_tax_info_ack(int unused, int unused2, List<DomainPayMentInfo> payments)
    {
        NetData.m_listDomainPayMentInfo.Clear();
        NetData.m_listDomainPayMentInfo.AddRange(payments);
        CastlesTold.Raise(ECastleNews.Domains);
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_BID_ACK)]
    private void sc_guild_siegewarfare_bid_ack(int unused, int unused2, int map, long bid, long fund, Protocol.ErrorCode result)
    {
        // TellFailure shows the error and also decides which news is raised. The list is asked for
        // after a refusal, too, so that the bids shown are the server's current ones.
        CastlesTold.Raise(TellFailure(result) ? ECastleNews.BidRefused : ECastleNews.Bid);
        cs_guild_siegewarfare_list_req();
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_TAX_ACK)]
    private void sc_guild_siegewarfare_tax_ack(float tax, float unused) => CastleTaxTold.Raise(tax);

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_MY_CASTLE_ACK)]
    private void sc_guild_siegewarfare_my_castle_ack(SiegeWarfareTaxDistributionInfo shares)
    {
        NetData.m_siegeWarfareTaxDistributionIfo = shares;
        CastlesTold.Raise(ECastleNews.Shares);
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_CHANGE_ACK, Done = "Done_Tax")]
    private void sc_guild_siegewarfare_my_castle_tax_change_ack(int unused, int map, int rate, Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            // The rate is kept twice, in the share info and in the castle list, and both must
            // change together. A castle missing from the list is skipped.
            NetData.m_siegeWarfareTaxDistributionIfo.m_nTaxRate = rate;
            if (NetData.ListSiegeWarfareInfo.Find(castle => castle.m_nMapID == map) is { } listed)
            {
                listed.m_nTaxRate = rate;
            }
        }
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_MY_CASTLE_DOMAINTAX_CHANGE_ACK, Done = "Done_Tax")]
    private void sc_guild_siegewarfare_my_castle_domaintax_change_ack(int unused, int map, int domain, int rate, Protocol.ErrorCode result)
    {
        // Looks in the list filled by sc_siegewarfare_domain_list_ack. If the domain isn't there,
        // nothing changes and no news is raised.
        if (!TellFailure(result) && NetData.m_listWarfarePrizeOfInfo.Find(entry => entry.m_nDomainMapId == domain) is { } changed)
        {
            changed.m_nTaxRate = rate;
            CastlesTold.Raise(ECastleNews.Domains);
        }
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_SHARE_ACK)]
    private void sc_guild_siegewarfare_my_castle_tax_share_ack(int unused, int map, int way, Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            CastlesTold.Raise(ECastleNews.Paid);
        }
    }

    [Answer(Protocol.SC_GUILD_SIEGEWARFARE_MY_CASTLE_GIVE_UP_OWNERSHIP_ACK)]
    private void sc_guild_siegewarfare_my_castle_give_up_ownership_ack(int unused, Protocol.ErrorCode result)
    {
        // MyCastle still has to name the castle that was given up, since its name is needed for
        // the notice. That is why the guild details are asked for again at the very end. The key
        // test guards the lookup of the map.
        if (!TellFailure(result) && CGameTable.MapData.IsKey((uint)MyCastle))
        {
            string key = NetData.IsGuildMaster() ? "msg_Seige_Castle_Giveup_Success" : "POST_SEIGE_CASTLE_GIVEUP_GUILDMASTER";
            CNotice.Show(CLocalization.Format(key, CGameTable.MapData.GetValue((uint)MyCastle).Name));
            CastlesTold.Raise(ECastleNews.GivenUp);
            cs_guild_detail_info_req();
        }
    }

    [Answer(Protocol.SC_SIEGEWARFARE_DOMAIN_LIST_ACK)]
    private void sc_siegewarfare_domain_list_ack(int unused, int castle,
        List<SiegeWarfareDomainPrizeMoneyInfo> siegeWarfareDomainPrizeMoneies)
    {
        NetData.m_listWarfarePrizeOfInfo.Clear();
        NetData.m_listWarfarePrizeOfInfo.AddRange(siegeWarfareDomainPrizeMoneies);
        // The message names the castle once for the whole list, so its id is copied into each
        // entry.
        NetData.m_listWarfarePrizeOfInfo.ForEach(domain => domain.m_nCastleId = castle);
        CastlesTold.Raise(ECastleNews.Domains);
    }

    [Answer(Protocol.SC_SIEGEWARFARE_WORLDMAP_INFO_ACK)]
    private void sc_siegewarfare_worldmap_info_ack(int unused, List<CSiegeMapInfo> castles)
    {
        NetData.dicSiegeMapInfo.Clear();
        // Assigning by key lets a later entry with the same map index replace an earlier one,
        // where Add would throw.
        castles.ForEach(castle => NetData.dicSiegeMapInfo[castle.m_nMapIndex] = castle);
        CastlesTold.Raise(ECastleNews.WorldMap);
    }

    /// <summary>True if the server hasn't switched the feature off; otherwise the player is told.</summary>
    private static bool MayUse(ContentDefine content, string otherwise = "Msg_ComingSoon_Common")
    {
        bool open = ProjectSetting.IsOnContentDefine(content);
        if (!open)
        {
            // The argument is a localization key, not the text itself.
            CNotice.Refuse(CLocalization.GetValue(otherwise));
        }
        return open;
    }
}
