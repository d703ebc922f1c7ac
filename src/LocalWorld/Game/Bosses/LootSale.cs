/*
 * Sells the loot item by item, driven by Tick once Begin has been called. After a pause Next opens
 * an item, each accepted bid goes through Raise, and Sold closes the item and starts the next
 * pause, until Next finds no more items and calls _over. The nBidTime of the item at _index tells
 * the phase: a time while bids are open, 0 once it is sold.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The auction of the Moon's Cousin's loot, one item after another, among the players who are still there.</summary>
internal sealed class LootSale
{
    private const int StartPrice = 10, OthersRaise = 2;
    private const double OthersThinkFor = 6;

    private readonly Zone _zone;
    private readonly CGameTable.CWorldBossConfig _rules;
    private readonly Action _over;
    private readonly List<CNetData.CCrossWorldBossAuctionData> _things;
    private readonly WarClock _clock = new();
    private readonly WarClock _others = new();
    /// <summary>
    /// Starts before the first item, because Next counts up before it looks.
    /// </summary>
    private int _index = -1;
    private int _raises;
    /// <summary>
    /// Null if nobody has bid or the highest bid came from another world; then Sold charges nobody.
    /// </summary>
    private Hero? _highest;

    public LootSale(Zone zone, CGameTable.CWorldBossConfig rules, Action over)
    {
        _zone = zone;
        _rules = rules;
        _over = over;
        int[] items =
        [
            rules.CWBoss_WorldAuction_Item_01, rules.CWBoss_WorldAuction_Item_02, rules.CWBoss_WorldAuction_Item_03,
            rules.CWBoss_WorldAuction_Item_04, rules.CWBoss_WorldAuction_Item_05,
        ];
        // Empty entries are left out, so indexes count what remains: items 7, 0 and 9 become
        // things 0 and 1.
        _things = [.. items
            .Where(static item => item != 0)
            .Select(static item => new CNetData.CCrossWorldBossAuctionData
            {
                nItemIndex = (int)item,
                nItemCount = 1,
                nBidMinStartPrice = StartPrice,
            })];
    }

    /// <summary>Time of the last bid, or of the auction's start. Clients count the remaining time from here, and leave when it is over.</summary>
    public long Since { get; private set; } = ServerClock.Now;

    public void Begin()
    {
        foreach (Hero hero in _zone.Present)
        {
            Welcome(hero);
        }
        _clock.Run(_rules.CWBoss_WorldAuction_WaitTime, Next);
    }

    public void Tick(double seconds)
    {
        // This clock goes first: if it sells the item, Sold stops the other one before a late
        // raise.
        _clock.Tick(seconds);
        _others.Tick(seconds);
    }

    public void Hurry() => _clock.Hurry();

    /// <summary>Tells a player that the auction is on. The client then asks for the list.</summary>
    public void Welcome(Hero hero)
    {
        hero.Send(Answers.SC_CROSS_WORLD_BOSS_AUCTION_START_NOTI(_things.ConvertAll(thing => thing.nItemIndex)));
    }

    /// <summary>
    /// With _index at 1, the count sent is 1 while bids are open and 2 after Sold has set nBidTime
    /// to 0.
    /// </summary>
    public void TellList(Hero hero)
    {
        // items before this one are shown as sold
        int present = _index >= 0 && _index < _things.Count && _things[_index].nBidTime == 0 ? _index + 1 : Math.Max(0, _index);
        hero.Send(Answers.SC_CROSS_WORLD_BOSS_AUCTION_LIST_ACK(present, _things));
    }

    public Protocol.ErrorCode Bid(Hero hero, int index, int bid)
    {
        // The clock also runs in the pause between items, so nBidTime has to tell that bids are
        // closed then. A negative index is refused first, since -1 would equal the initial _index.
        if (index < 0 || index != _index || !_clock.IsRunning || _things[index].nBidTime == 0)
        {
            return ERR_GUILD_AUCTION_BID_OVERTIME;
        }
        if (bid < StartPrice || bid <= _things[index].nBidCost || bid > hero.Account.Diamonds)
        {
            return ERR_GUILD_AUCTION_BID_CASH;
        }
        Raise(hero, bid);
        return ERR_SUCCESS;
    }

    private void Next()
    {
        if (++_index >= _things.Count)
        {
            _over();
            return;
        }
        CNetData.CCrossWorldBossAuctionData thing = _things[_index];
        (thing.nBidTime, _highest, _raises) = (Since = ServerClock.Now, null, 0);
        foreach (Hero hero in _zone.Present)
        {
            hero.Send(Answers.SC_CROSS_WORLD_BOSS_AUCTION_BID_START_NOTI(_index,
                thing.nItemIndex, thing.nItemCount, thing.nBidCost, thing.nBidTime));
        }
        _clock.Run(_rules.CWBoss_WorldAuction_Time, Sold);
        _others.Run(OthersThinkFor, RaiseByOthers);
    }

    /// <summary>Lets a bidder from another world raise the price, a few times for each item.</summary>
    private void RaiseByOthers()
    {
        // The first two calls for an item raise, even if the highest bid is already from another
        // world. The third does nothing and doesn't start the clock again.
        if (_raises++ < OthersRaise && _clock.IsRunning)
        {
            Raise(null, LootBid.AtOnce(StartPrice, _things[_index].nBidCost));
        }
    }

    private void Raise(Hero? by, int bid)
    {
        CNetData.CCrossWorldBossAuctionData thing = _things[_index];
        (_highest, thing.nBidCost, thing.nBidTime) = (by, bid, Since = ServerClock.Now);
        foreach (Hero hero in _zone.Present)
        {
            hero.Send(Answers.SC_CROSS_WORLD_BOSS_AUCTION_BID_ACK(0, _index, 0, bid));
        }
        // Each bid starts the full time anew, so an item is sold only after that long without
        // another.
        _clock.Run(_rules.CWBoss_WorldAuction_Time, Sold);
        _others.Run(OthersThinkFor, RaiseByOthers);
    }

    private void Sold()
    {
        _others.Stop();
        CNetData.CCrossWorldBossAuctionData thing = _things[_index];
        // Bids reserve no diamonds, so the winner may have spent them since. Then nothing is
        // charged or sent, and the item doesn't pass to another bidder.
        if (_highest is { } winner && winner.Account.Diamonds >= thing.nBidCost)
        {
            winner.Account.Diamonds -= thing.nBidCost;
            _zone.World.Get<PostRequests>().Send(winner.Id,
                Letter.Present("post_boss_auction", CNetData.EPostAttachType.PAT_ITEM, (uint)thing.nItemIndex, thing.nItemCount));
        }
        thing.nBidTime = 0;
        foreach (Hero hero in _zone.Present)
        {
            hero.Send(Answers.SC_CROSS_WORLD_BOSS_AUCTION_BID_END_NOTI(_index, thing.nBidCost));
        }
        _clock.Run(_rules.CWBoss_WorldAuction_WaitTime, Next);
    }
}
