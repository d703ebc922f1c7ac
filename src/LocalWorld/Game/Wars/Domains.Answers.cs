/*
 * Answers the client's requests about domains, and takes a guild's bid from the check to the
 * payment. A bid passes Judge, is placed in Bids and paid through Stake, may move the closing time
 * through EndBidsIn, and is announced by TellBid. A guild's first bid also makes rivals answer
 * after a delay. The answers are built from _phase, _ends, _boats and _battle, which the steps of
 * the fight change, so they hold just for the moment of the request.
 */
using static Tiv.CNetData.CDomainInfo;
using static Tiv.CNetData.CDomainInfo.E_DOMAIN_STATUS;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Requests of the windows about domains, and the bids of players.</summary>
internal sealed partial class Domains
{
    /// <summary>
    /// Bounds in seconds of a rival's random delay: a draw of 0.5 gives 3 + 0.5 * 5 = 5.5.
    /// </summary>
    private const int RivalsThinkFrom = 3, RivalsThinkTo = 8;

    [Request(Protocol.CS_DOMAIN_TAX_RATE_LIST_REQ)]
    private void Taxes(Hero hero)
    {
        // Domain_Continent has to name a castle that Book knows, as a missing one isn't handled.
        int TaxOf(uint domain) => Book.Castle(Rows.GetValue(domain).Domain_Continent)!.Payment(domain);
        hero.Send(Answers.SC_DOMAIN_TAX_RATE_LIST_ACK([.. Rows.GetKeyList().Select(domain => (domain, TaxOf(domain)))]));
    }

    [Request(Protocol.CS_DOMAIN_LIST_REQ)]
    private void List(Hero hero, uint castle)
    {
        List<uint> domains = [.. Rows.GetKeyList().Where(key => Rows.GetValue(key).Domain_Continent == castle)];
        // Without a guild, 0 is looked up. Bids stays in place until TakeBids replaces it, so a
        // guild is still told of its bid after the closing.
        int bidFor = Bids.Of(hero.Guild?.Uid ?? 0) != null ? (int)Domain : 0;
        hero.Send(Answers.SC_DOMAIN_LIST_ACK(domains.Count, bidFor, domains.ConvertAll(domain => Record(hero, domain, castle))));
    }

    [Request(Protocol.CS_DOMAIN_WORLDMAP_INFO_REQ)]
    private void ForTheMap(Hero hero)
    {
        List<uint> domains = [.. Rows.GetKeyList()];
        List<CNetData.CDomainMapInfo> told = [];
        foreach (uint domain in domains)
        {
            (uint holder, bool open) = (Book.Holder(domain), domain == Domain);
            ((string name, short mark, _, _), (int gold, int diamonds)) = (Book.Known(holder), Guild.LastWeeksTax(holder != 0));
            // Bid, status and count are filled for the domain of the fight alone; other domains
            // get zeros there.
            told.Add(new CNetData.CDomainMapInfo
            {
                m_nDomainIndex = (int)domain, m_nOwnerGuildUID = (int)holder, m_nOwnerGuildMark = mark, m_strOwnerGuildName = name,
                m_lLastWeekTaxGold = gold, m_lLastWeekTaxCash = diamonds, m_lThisWeekTaxGold = TaxOfNobody,
                m_lBidGold = open ? Bids.Of(hero.Guild?.Uid ?? 0)?.Gold ?? 0 : 0,
                m_nStatus = open ? (int)_phase : 0, m_nCnt = open ? Bids.Ranking.Count : 0,
            });
        }
        hero.Send(Answers.SC_DOMAIN_WORLDMAP_INFO_ACK(told));
    }

    [Request(Protocol.CS_DOMAIN_BID_CUR_INFO_REQ)]
    private void Bidding(Hero hero, int domain)
    {
        (uint guild, bool open) = (hero.Guild?.Uid ?? 0, domain == Domain);
        List<CNetData.SDomainBidRanking> ranking = open ? Ranking() : [];
        long bid = open ? Bids.Of(guild)?.Gold ?? 0 : 0;
        // Counts all bids, while the ranking lists just the winning ones: with three places, a
        // holder and five bids, two are listed and 5 is sent.
        int guilds = open ? Bids.Ranking.Count : 0;
        hero.Send(Answers.SC_DOMAIN_BID_CUR_INFO_ACK(domain, bid, Bids.Least(guild), hero.Guild?.Fund ?? 0,
            open ? _ends : 0, Bids.Of(guild)?.Late ?? 0, ranking, guilds));
    }

    [Request(Protocol.CS_DOMAIN_WAR_BID_REQ)]
    private void Bid(Hero hero, int domain, long gold)
    {
        // Success also means that the player has a guild, on which the steps below rely.
        Protocol.ErrorCode result = Judge(hero, domain, gold);
        if (result == ERR_SUCCESS)
        {
            // Has to be read before Place, which adds the guild's bid.
            bool first = Bids.Of(hero.Guild!.Uid) == null;
            // Place returns just the difference, so raising 500 to 700 takes 200 from the fund.
            Stake(hero.Guild, Bids.Place(hero.Guild.Uid, hero.Guild.Name, gold, IsLate));
            if (IsLate)
            {
                _extended = true;
                // EndBidsIn counts from now, so the time left is passed along with the extension:
                // 20 seconds left and an ExtensionTime of 30 give 50.
                EndBidsIn(_ends - ServerClock.Now + War.ExtensionTime);
            }
            else if (_ends - ServerClock.Now > BidsAfterPlayer)
            {
                // This can only shorten the time: 400 seconds left become 60, but 45 stay 45.
                EndBidsIn(BidsAfterPlayer);
            }
            // Has to follow EndBidsIn, because the message carries _ends.
            TellBid();
            if (first)
            {
                WakeRivals(hero.Zone);
            }
        }
        // Also sent after a refusal. The values are read after the bid, so the client gets the
        // reduced fund and the next least amount.
        hero.Send(Answers.SC_DOMAIN_WAR_BID_ACK(domain, result, Bids.Least(hero.Guild?.Uid ?? 0), hero.Guild?.Fund ?? 0, _ends, _extended));
    }

    /// <summary>Sends the domain for which the player's guild has won a place; 0 if it hasn't.</summary>
    [Request(Protocol.CS_DOMAINWAR_GET_BID_SUCC_REQ)]
    private void Won(Hero hero)
    {
        // The holder is in _boats too, so its players get the domain without a bid. During the
        // bids the list is empty, and the answer is 0.
        bool hasWon = hero.Guild is { } guild && _boats.Contains(guild.Uid);
        hero.Send(Answers.SC_DOMAINWAR_GET_BID_SUCC_ACK(hasWon ? Domain : 0));
    }

    [Request(Protocol.CS_DOMAINWAR_MAP_ENTER_REQ)]
    private void AskToRow(Hero hero) => hero.Send(Answers.SC_DOMAINWAR_MAP_ENTER_ACK(MayRow(hero), Domain));

    /// <summary>
    /// A dead player, or one outside the zone of a running battle, gets no answer.
    /// </summary>
    [Request(Protocol.CS_ZONE_CATAPULT_INTERACTION_REQ)]
    private void Fire(Hero hero, uint catapult, uint stone)
    {
        if (_battle?.Zone == hero.Zone && hero.IsAlive)
        {
            _battle.Fire(hero, catapult, stone);
            TellDeeds(hero);
        }
    }

    /// <summary>
    /// The first failing test decides. Permission comes first because the later tests use the guild
    /// without a null check, so May has to refuse players who have none.
    /// </summary>
    private Protocol.ErrorCode Judge(Hero hero, int domain, long gold) =>
        !May(hero, Rules.Domain_Declare) ? ERR_NO_PERMISSION
        : !Book.IsPaid(hero.Guild!) ? ERR_GUILD_UNPAID_UPKEEPGOLD
        : hero.Guild!.Level < War.MinGuildLv ? ERR_NO_GUILD_LEVEL
        : hero.Guild.Domain != 0 ? ERR_ALREADY_DOMAIN_OWN
        : domain != Domain || _phase != DOMAIN_BID_START ? ERR_INVALID_DOMAIN_BID_START_TIME
        : Bids.Judge(hero.Guild.Uid, gold, hero.Guild.Fund, IsLate);

    /// <summary>
    /// Once the bids are closed, a guild in _boats still gets ERR_DOMAIN_WAR_NO_OPEN_TIME until
    /// CastOff creates the battle. A guild outside _boats is told that it lost if it had bid,
    /// otherwise that it doesn't take part.
    /// </summary>
    private Protocol.ErrorCode MayRow(Hero hero) =>
        _phase == DOMAIN_WAR_END ? ERR_DOMAIN_WAR_ALREDY_END
        : _phase == DOMAIN_BID_START ? ERR_DOMAIN_WAR_NO_OPEN_TIME
        : hero.Guild is not { } guild ? ERR_DOMAIN_WAR_NO_JOIN_GUILD
        : !_boats.Contains(guild.Uid) ? Bids.Of(guild.Uid) != null ? ERR_DOMAIN_WAR_ENTER_BID_LOSE : ERR_DOMAIN_WAR_NO_JOIN_GUILD
        : _battle == null ? ERR_DOMAIN_WAR_NO_OPEN_TIME
        : _battle.IsOut(guild.Uid) ? ERR_DOMAIN_WAR_ENTER_LOSE : ERR_SUCCESS;

    /// <summary>Lets guilds of neighbours bid, once each, and less than every guild of players.</summary>
    private void WakeRivals(Zone zone)
    {
        // Kept for the delayed step, which compares it with Bids to notice that a new round has
        // begun.
        DomainBids bids = Bids;
        Entrant[] rivals = [.. Rivals];
        foreach (Entrant row in rivals)
        {
            zone.After(RivalsThinkFrom + zone.Luck.NextDouble() * (RivalsThinkTo - RivalsThinkFrom), () =>
            {
                // The lowest bid from outside the rivals. Min throws on an empty sequence, so such
                // a bid has to be placed before the rivals are woken.
                long gold = bids.Ranking.Where(bid => !Array.Exists(rivals, rival => rival.Uid == bid.Guild)).Min(static bid => bid.Gold);
                // Next excludes its upper bound, so a bid of 1000 is answered with 600 to 940, or
                // with the least allowed amount if that is higher.
                long less = Math.Max(bids.Least(row.Uid), gold * zone.Luck.Next(60, 95) / 100);
                // Tested after the delay, as the bids may have closed meanwhile, or another
                // guild's first bid may have woken the same rival. An equal amount may pass,
                // because the older bid ranks first.
                if (bids == Bids && _phase == DOMAIN_BID_START && bids.Of(row.Uid) == null && less <= gold)
                {
                    bids.Place(row.Uid, row.Name, less, late: false); // the bids of neighbours aren't paid from a fund
                    TellBid();
                }
            });
        }
    }

    private CNetData.CDomainInfo Record(Hero hero, uint domain, uint castle)
    {
        (uint holder, uint guild) = (Book.Holder(domain), hero.Guild?.Uid ?? 0);
        ((string name, short mark, int level, _), (int gold, int diamonds)) = (Book.Known(holder), Guild.LastWeeksTax(holder != 0));
        var record = new CNetData.CDomainInfo
        {
            m_nDomainIndex = (int)domain, m_nCastleIndex = (int)castle,
            m_nOwnerGuildMark = mark, m_nOwnerGuildLevel = level, m_chOwnerGuildName = name,
            m_LastWeekTaxGold = gold, m_LastWeekTaxCash = diamonds, m_lLastWeekRewardGold = holder != 0 ? WinnersGold : 0,
        };
        // Other domains keep the defaults of these fields.
        if (domain == Domain)
        {
            DomainBids.Bid? mine = Bids.Of(guild);
            record.m_eDomainBattleState = _phase;
            record.m_bExtensionBidTime = _extended;
            record.m_lStartBidTime = _began;
            record.m_lEndBidTime = _ends;
            // During the bids and after a fight, _castsOff holds no coming start, so the start is
            // derived from the end of the bids. GoAshore has by then set _ends for the next round.
            record.m_lBattleStartTime = _phase is DOMAIN_BID_START or DOMAIN_WAR_END ? _ends + CastsOffAfter : _castsOff;
            record.m_lMyGuildBidGold = mine?.Gold ?? 0;
            record.m_nMyBidGuildCount = mine?.Late ?? 0;
            // The phase is tested before _boats, which is empty during the bids and would make
            // each bidder a loser.
            record.m_eMyBidState =
                mine == null ? EBidState.E_BidNone
                : _phase == DOMAIN_BID_START ? EBidState.E_BidOnGoing
                : _boats.Contains(guild) ? EBidState.E_BidSuccess
                : EBidState.E_BidFail;
            record.m_listDomainBattleRanking.AddRange(Ranking());
            // FindIndex gives -1 for a guild that isn't among the winning bids, which becomes rank
            // 0.
            record.m_nMyBidGuildRanking = record.m_listDomainBattleRanking.FindIndex(bid => bid.m_strGuildName == hero.Guild?.Name) + 1;
            record.m_nCnt = Bids.Ranking.Count;
        }
        return record;
    }

    /// <summary>The bids that would win a place now. The last of them is the one to exceed.</summary>
    private List<CNetData.SDomainBidRanking> Ranking() =>
        [.. Bids.Winning(Holder != 0).Select(static (bid, place) => new CNetData.SDomainBidRanking
        {
            m_nRanking = place + 1,
            m_lBidMoney = bid.Gold,
            m_strGuildName = bid.Name,
        })];
}
