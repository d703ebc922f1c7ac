using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>What guilds bid for a domain. Its holder has a place without a bid; the others go to those who bid most.</summary>
internal sealed class DomainBids(CGameTable.SDomainBattle domain, CGameTable.CGuildWar rules)
{
    private readonly List<Bid> _bids = [];

    internal sealed class Bid(uint guild, string name)
    {
        public uint Guild { get; } = guild;
        public string Name { get; } = name;
        public long Gold { get; set; }

        /// <summary>How often it was raised in the last moment; there is an end to that.</summary>
        public int Late { get; set; }
    }

    /// <summary>The highest first, and of equal ones the older.</summary>
    public IReadOnlyList<Bid> Ranking => [.. _bids.OrderByDescending(static bid => bid.Gold)];

    /// <summary>Those who would row if the time were up.</summary>
    public IEnumerable<Bid> Winning(bool held) => Ranking.Take(domain.DomainGuildCount - (held ? 1 : 0));

    public Bid? Of(uint guild) => _bids.Find(bid => bid.Guild == guild);

    /// <summary>The least that a guild has to bid next.</summary>
    public long Least(uint guild) => Math.Max(domain.DomainMinBidCount, (Of(guild)?.Gold ?? 0) + 1);

    /// <param name="guild">Who bids.</param>
    /// <param name="gold">All of it, with what was bid before.</param>
    /// <param name="fund">What the guild has left.</param>
    /// <param name="late">In the last moment, when each bid buys everybody more time.</param>
    public Protocol.ErrorCode Judge(uint guild, long gold, long fund, bool late) =>
        late && Of(guild)?.Late >= rules.ExtensionCount ? ERR_DOMIAN_INVALID_BID_CNT
        : gold < Least(guild) || gold > rules.Domain_BidMoneyMax ? ERR_NO_MIN_BID_GOLD
        : gold - (Of(guild)?.Gold ?? 0) > fund ? ERR_NO_GOLD : ERR_SUCCESS;

    /// <summary>Gives back what the guild has to pay now.</summary>
    public long Place(uint guild, string name, long gold, bool late)
    {
        Bid bid = Of(guild) ?? new Bid(guild, name);
        _bids.Remove(bid); // a raised bid is a new one
        _bids.Add(bid);
        long more = gold - bid.Gold;
        (bid.Gold, bid.Late) = (gold, bid.Late + (late ? 1 : 0));
        return more;
    }

    /// <summary>Who may row, and who gets the gold back.</summary>
    public (List<Bid> Won, List<Bid> Lost) Close(bool held)
    {
        List<Bid> won = [.. Winning(held)];
        return (won, [.. Ranking.Skip(won.Count)]);
    }
}
