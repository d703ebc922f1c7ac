using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The bids for a domain. Its holder has a place without bidding. The other places go to the highest bids.</summary>
internal sealed class DomainBids(CGameTable.SDomainBattle domain, CGameTable.CGuildWar rules)
{
    private readonly List<Bid> _bids = [];

    internal sealed class Bid(uint guild, string name)
    {
        public uint Guild { get; } = guild;
        public string Name { get; } = name;
        public long Gold { get; set; }

        /// <summary>Number of times that this bid was raised in the last moments. That is limited.</summary>
        public int Late { get; set; }
    }

    /// <summary>All bids, the highest first. Of equal ones, the older comes first.</summary>
    public IReadOnlyList<Bid> Ranking => [.. _bids.OrderByDescending(static bid => bid.Gold)];

    /// <summary>The bids that would win a place now.</summary>
    public IEnumerable<Bid> Winning(bool held) => Ranking.Take(domain.DomainGuildCount - (held ? 1 : 0));

    public Bid? Of(uint guild) => _bids.Find(bid => bid.Guild == guild);

    /// <summary>The lowest amount that a guild may bid next.</summary>
    public long Least(uint guild) => Math.Max(domain.DomainMinBidCount, (Of(guild)?.Gold ?? 0) + 1);

    /// <param name="guild">The bidding guild.</param>
    /// <param name="gold">The new bid, including what was bid before.</param>
    /// <param name="fund">Gold that the guild has left.</param>
    /// <param name="late">Whether it is one of the last moments, in which each bid extends the time.</param>
    public Protocol.ErrorCode Judge(uint guild, long gold, long fund, bool late) =>
        late && Of(guild)?.Late >= rules.ExtensionCount ? ERR_DOMIAN_INVALID_BID_CNT
        : gold < Least(guild) || gold > rules.Domain_BidMoneyMax ? ERR_NO_MIN_BID_GOLD
        : gold - (Of(guild)?.Gold ?? 0) > fund ? ERR_NO_GOLD : ERR_SUCCESS;

    /// <summary>Places a bid, and returns the amount that the guild has to pay for it.</summary>
    public long Place(uint guild, string name, long gold, bool late)
    {
        Bid bid = Of(guild) ?? new Bid(guild, name);
        _bids.Remove(bid); // a raised bid counts as a new one
        _bids.Add(bid);
        long more = gold - bid.Gold;
        (bid.Gold, bid.Late) = (gold, bid.Late + (late ? 1 : 0));
        return more;
    }

    /// <summary>Closes the bids, and returns those that have won a place and those that haven't.</summary>
    public (List<Bid> Won, List<Bid> Lost) Close(bool held)
    {
        List<Bid> won = [.. Winning(held)];
        return (won, [.. Ranking.Skip(won.Count)]);
    }
}
