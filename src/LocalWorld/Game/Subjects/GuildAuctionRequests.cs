/*
 * Runs the auctions of guild loot as a small state machine for each lot. Offer adds a lot as
 * ready; a member or Tick starts it, End either delivers it to the highest bidder or leaves it
 * unsold, and an unsold lot can be bought until Turn deletes it. Lot.Since holds the time of the
 * last change of state, and the time limits are measured from it. Lot.Bids holds each bidder's
 * whole bid, which Withdraw, CallOff and End pay back through GiveBack. Clients are kept up to
 * date by messages to the whole guild.
 */
using static Tiv.CNetData.E_GuildAuctionState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The auction of items that a guild has won, among its members. The server keeps the diamonds of all bidders until an item's
/// auction ends, so a higher bid only costs the difference.
/// </summary>
internal sealed partial class GuildAuctionRequests(World world) : GuildSubject(world)
{
    private const int HistoryRests = 60, MostSales = 100;
    private const double TurnsEvery = 1, OutbidsAfter = 3;
    /// <summary>
    /// Time of each hero's last answered question about the history, used for the wait between two
    /// questions.
    /// </summary>
    private readonly Dictionary<Hero, long> _askedHistory = [];
    private double _untilTurn = TurnsEvery;

    [Request(Protocol.CS_GUILDAUCTION_LIST_REQ)]
    private void List(Hero hero)
    {
        List<GuildLot> lots = hero.Guild?.Lots ?? [];
        List<CNetData.GuildAuctionInfo> guildAuctions = [];
        foreach (GuildLot lot in lots)
        {
            // Without a bidder this is null, and the entry below goes out with class 0 and an
            // empty name.
            GuildMember? bidder = hero.Guild!.Find(lot.Bidder);
            guildAuctions.Add(new CNetData.GuildAuctionInfo
            {
                m_lAuctionUID = lot.Uid, m_tRegistTime = lot.Since, m_nPlayerID = (int)lot.Bidder,
                m_nBidMAX_PlayerClass = bidder?.Class ?? 0, m_nBidMAX_Cash = Top(lot), m_nMyBidCash = lot.Bids.GetValueOrDefault(hero.Id),
                m_nStartBidCash = lot.StartPrice, m_nItemIdx = (int)lot.Item, m_nItemCnt = lot.Count,
                m_nRaidMemberCnt = lot.People, m_byState = (byte)lot.State, m_strBidMAX_PlayerName = bidder?.Name ?? "",
            });
        }
        hero.Send(Answers.SC_GUILDAUCTION_LIST_ACK(guildAuctions));
    }

    [Request(Protocol.CS_GUILDAUCTION_ING_REQ)]
    private void IsRunning(Hero hero)
    {
        hero.Send(Answers.SC_GUILDAUCTION_ING_ACK(hero.Guild != null && Running(hero.Guild) != null));
    }

    [Request(Protocol.CS_GUILDAUCTION_LOG_LIST_REQ)]
    private void History(Hero hero, byte whose)
    {
        bool mine = whose == (byte)CNetHandler.E_GuildAuctionLog.e_GuildAuctionLog_Search_My;
        // A hero who hasn't asked yet has time 0 and gets through. After an answer at 1000,
        // questions are refused up to 1059 and answered again from 1060. A refused question
        // doesn't prolong the wait.
        if (ServerClock.Now < _askedHistory.GetValueOrDefault(hero) + HistoryRests)
        {
            hero.Send(Answers.SC_GUILDAUCTION_LOG_LIST_ACK(ERR_GUILD_AUCTION_LOG_COOL));
            return;
        }
        _askedHistory[hero] = ServerClock.Now;
        List<GuildSale> sales = hero.Guild?.Sales.FindAll(sale => !mine || sale.Buyer == hero.Id) ?? [];
        hero.Send(Answers.SC_GUILDAUCTION_LOG_LIST_ACK(0, [.. sales.Select(sale => new CNetData.GuildAuctionLog
            {
                m_nPlayerID = (int)sale.Buyer, m_nItemIdx = (int)sale.Item, m_nClass = sale.Class, m_nCash = sale.Price,
                m_strPlayerName = sale.Name, m_eventTime = sale.When, m_byState = (byte)sale.Outcome,
            })]));
    }

    [Request(Protocol.CS_GUILDAUCTION_BID_SET_STARCASH_REQ)]
    private void SetPrice(Hero hero, long uid, int price)
    {
        GuildLot? lot = Find(hero, uid);
        // A lot that wasn't found fails the test of the state, so the price test after it can rely
        // on the lot. The lowest price grows with the raid: a basic price of 10 and 5 people make
        // 15.
        Protocol.ErrorCode result = !May(hero, Rules.Auction_Start_Check) ? ERR_GUILD_AUCTION_GUILD_GRADE
            : lot is not { State: e_GuildAuctionState_Ready } ? ERR_GUILD_AUCTION_INVALID_STATE
            : price < Rules.Auction_Basic_Bidding_Price + lot.People
                || price > Rules.Auction_Max_Bidding_Price ? ERR_GUILD_AUCTION_INVALID_BID_CASH
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            lot!.StartPrice = price;
            // this message makes the other members' clients ask for the list
            Book.Tell(hero.Guild!, Answers.SC_GUILDAUCTION_READY_ACK(uid), but: hero);
        }
        hero.Send(Answers.SC_GUILDAUCTION_BID_SET_STARCASH_ACK(result, price, uid));
    }

    [Request(Protocol.CS_GUILDAUCTION_BID_START_REQ)]
    private void Start(Hero hero, long uid)
    {
        GuildLot? lot = Find(hero, uid);
        // A guild runs one auction at a time, so a second lot can't start while another is
        // running. The guild is known to exist at that test, because a lot was found in it.
        Protocol.ErrorCode result = !May(hero, Rules.Auction_Start_Check) ? ERR_GUILD_AUCTION_GUILD_GRADE
            : lot is not { State: e_GuildAuctionState_Ready } || Running(hero.Guild!) != null ? ERR_GUILD_AUCTION_INVALID_STATE
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            Start(hero.Guild!, lot!);
        }
        else
        {
            // Only a refusal is answered here. On success the message that Start sends to the
            // guild takes the place of the answer.
            hero.Send(Answers.SC_GUILDAUCTION_BID_START_ACK(result));
        }
    }

    [Request(Protocol.CS_GUILDAUCTION_BID_REQ)]
    private void Bid(Hero hero, int bid, long uid)
    {
        GuildLot? lot = Find(hero, uid);
        // The diamonds of an earlier bid are already held, so only the rest is paid below.
        int before = lot?.Bids.GetValueOrDefault(hero.Id) ?? 0;
        // A bid must reach the start price and beat the highest bid by at least 1. With a start
        // price of 100 and a highest bid of 150, the least is 151, and a hero who has already bid
        // 120 pays 31 more. The payment comes last, so a refused bid costs nothing.
        Protocol.ErrorCode result = lot == null ? ERR_GUILD_AUCTION_INVALID
            : lot.State != e_GuildAuctionState_Start ? ERR_GUILD_AUCTION_BID_OVERTIME
            : IsNew(hero) ? ERR_GUILD_JOIN24HOUR
            : bid < Math.Max(lot.StartPrice, Top(lot) + 1) || bid > Rules.Auction_Max_Bidding_Price ? ERR_GUILD_AUCTION_BID_CASH
            : hero.Pay(EPropertType.DIA, bid - before);
        if (result != ERR_SUCCESS)
        {
            hero.Send(Answers.SC_GUILDAUCTION_BID_ACK(result));
            return;
        }
        Guild guild = hero.Guild!;
        Take(guild, lot!, Me(hero, guild), bid);
        // The rival must be a member without a bid on this lot for whom World.Data has a neighbour
        // on map 0. It only steps in while all bidders so far can be found as heroes and the
        // raised bid would stay within the highest price allowed.
        if (guild.Members.Find(member => !lot!.Bids.ContainsKey(member.Uid) && World.Data!.Neighbour(member.Uid) is { Map: 0 }) is { } rival
            && lot!.Bids.Keys.All(uid => Book.Hero(uid) != null) && bid + lot.People <= Rules.Auction_Max_Bidding_Price)
        {
            hero.Zone.After(OutbidsAfter, () =>
            {
                // Things may have changed during the delay, so the lot must still be running and
                // this hero still lead. The rival then bids the highest bid plus the number of
                // people: 200 with 5 people becomes 205.
                if (lot.State == e_GuildAuctionState_Start && lot.Bidder == hero.Id)
                {
                    Take(guild, lot, rival, Top(lot) + lot.People);
                }
            });
        }
    }

    /// <summary>Buys an item without bids at the start price. The first member gets it.</summary>
    [Request(Protocol.CS_GUILDAUCTION_TAKE_PASSIN_ITEM_REQ)]
    private void TakeUnsold(Hero hero, long uid)
    {
        Guild? guild = hero.Guild;
        GuildLot? lot = Find(hero, uid);
        // A lot that is gone, or that is in another state, is refused before any payment. Buying
        // here obeys the same rule for new members as bidding does.
        Protocol.ErrorCode result = lot is not { State: e_GuildAuctionState_Passin } ? ERR_GUILD_AUCTION_INVALID_STATE
            : IsNew(hero) ? ERR_GUILD_JOIN24HOUR
            : hero.Pay(EPropertType.DIA, lot.StartPrice, () => hero.Bag.Give(new Goods(lot.Item, lot.Count)));
        if (result == ERR_SUCCESS)
        {
            // The lot leaves the list at once, so a later request for the same uid no longer finds
            // it.
            guild!.Lots.Remove(lot!);
            Note(guild, lot!, Me(hero, guild), lot!.StartPrice, e_GuildAuctionState_Passin);
        }
        hero.Send(Answers.SC_GUILDAUCTION_TAKE_PASSIN_ITEM_ACK(result, 0, uid));
        if (result == ERR_SUCCESS)
        {
            Book.Tell(guild!, Answers.SC_GUILDAUCTION_DELETE_ACK(uid), but: hero);
        }
    }

    /// <summary>Puts the loot of a raid up for auction.</summary>
    public void Offer(Guild guild, uint raid, int people, Random luck)
    {
        (List<Goods> things, int price) = Book.Tables.Loot[raid];
        Goods thing = things[luck.Next(things.Count)];
        // The start price is raised to the lowest one that SetPrice would accept, in case the
        // price in the loot table is below it.
        guild.Lots.Add(new GuildLot
        {
            Uid = (long)World.Accounts.NextThing(), Item = thing.Index, Count = thing.Count, State = e_GuildAuctionState_Ready,
            Since = ServerClock.Now, People = people, StartPrice = Math.Max(price, Rules.Auction_Basic_Bidding_Price + people),
        });
        Book.Tell(guild, Answers.SC_GUILDAUCTION_REGIST_ITEM_ACK(0, (int)thing.Index));
        Book.Tell(guild, Answers.SC_GUILDAUCTION_READY_ACK(guild.Lots[^1].Uid));
    }

    /// <summary>Removes the bids of a player who has left the guild, and returns their diamonds.</summary>
    public void Withdraw(Guild guild, uint player)
    {
        foreach (GuildLot lot in guild.Lots.Where(lot => lot.Bids.ContainsKey(player)))
        {
            // The amount has to be read and returned before the bid is removed from the lot.
            GiveBack(player, lot.Bids[player]);
            lot.Bids.Remove(player);
            // The highest remaining bidder takes the lead. If the bids were 300, 250 and 200 and
            // the first one leaves, the member with 250 leads; without bids the bidder is 0, for
            // nobody.
            lot.Bidder = lot.Bids.Count == 0 ? 0 : lot.Bids.MaxBy(static bid => bid.Value).Key;
            Book.Tell(guild, Answers.SC_GUILDAUCTION_READY_ACK(lot.Uid)); // this message makes clients ask for the list
        }
    }

    /// <summary>Ends all auctions of a guild that is disbanded, and returns all diamonds.</summary>
    public void CallOff(Guild guild) => guild.Lots.ForEach(lot => GiveBack(lot));

    public override void Tick(double seconds)
    {
        if ((_untilTurn -= seconds) > 0)
        {
            return;
        }
        _untilTurn = TurnsEvery;
        foreach (Guild guild in World.Accounts.Guilds)
        {
            // The loop goes over a copy because Turn can remove lots from the list.
            foreach (GuildLot lot in guild.Lots.ToArray())
            {
                Turn(guild, lot, ServerClock.Now - lot.Since);
            }
        }
    }

    private static int Top(GuildLot lot) => lot.Bids.Count == 0 ? 0 : lot.Bids.Values.Max();
    private static GuildLot? Running(Guild guild) => guild.Lots.Find(static lot => lot.State == e_GuildAuctionState_Start);
    private static GuildLot? Find(Hero hero, long uid) => hero.Guild?.Lots.Find(lot => lot.Uid == uid);

    /// <summary>
    /// The age counts from the last change of state, not from the raid. A ready lot that is overdue
    /// waits while another one is running, and starts in a later turn.
    /// </summary>
    private void Turn(Guild guild, GuildLot lot, long age)
    {
        switch (lot.State)
        {
            case e_GuildAuctionState_Ready when age > Rules.Auction_Auto_Start_Time && Running(guild) == null:
                Start(guild, lot);
                break;
            case e_GuildAuctionState_Start when age > Rules.Auction_Bid_Time:
                End(guild, lot);
                break;
            case e_GuildAuctionState_Passin when age > Rules.Auction_First_Served_Time:
                guild.Lots.Remove(lot);
                Note(guild, lot, null, 0, e_GuildAuctionState_Delete);
                break;
        }
    }

    private void Start(Guild guild, GuildLot lot)
    {
        (lot.State, lot.Since) = (e_GuildAuctionState_Start, ServerClock.Now);
        Book.Tell(guild, Answers.SC_GUILDAUCTION_BID_START_ACK(0, lot.Uid, lot.Since, lot.StartPrice, (byte)lot.State));
    }

    /// <summary>
    /// The bid is the member's whole bid and replaces the earlier one. Taking the hero's diamonds
    /// is up to the caller.
    /// </summary>
    private void Take(Guild guild, GuildLot lot, GuildMember member, int bid)
    {
        (lot.Bidder, lot.Bids[member.Uid]) = (member.Uid, bid);
        Book.Tell(guild, Answers.SC_GUILDAUCTION_BID_ACK(0, (int)member.Uid, member.Class, member.Name, bid, lot.Uid));
    }

    private void GiveBack(GuildLot lot, GuildMember? but = null)
    {
        // If but is null, the comparison holds for every bid, so all bidders are paid back.
        foreach ((uint uid, int bid) in lot.Bids.Where(bid => bid.Key != but?.Uid))
        {
            GiveBack(uid, bid);
        }
    }

    /// <summary>Returns diamonds to a player. Absent players get them by mail, with the reason.</summary>
    private void GiveBack(uint player, int diamonds)
    {
        if (Book.Hero(player) is { } hero)
        {
            hero.Purse.Add(EPropertType.DIA, diamonds);
        }
        else
        {
            World.Get<PostRequests>().Send(player,
                Letter.Present("post_bid_back", CNetData.EPostAttachType.PAT_CASH, (uint)diamonds));
        }
    }

    /// <summary>Ends an auction. If the winner is away or has a full bag, the item comes by mail.</summary>
    private void End(Guild guild, GuildLot lot)
    {
        // This is null if nobody has bid, and also if the bidder is no longer found in the guild.
        GuildMember? winner = guild.Find(lot.Bidder);
        // The winner's bid is kept as the price. Without a winner, all bids are returned.
        GiveBack(lot, but: winner);
        if (winner == null)
        {
            lot.State = e_GuildAuctionState_Passin;
            lot.Since = ServerClock.Now;
            lot.Bidder = 0;
            // The bids have just been returned. If they stayed in the lot, CallOff would pay them
            // back once more while it is unsold.
            lot.Bids.Clear();
            Book.Tell(guild, Answers.SC_GUILDAUCTION_PASSIN_ACK(lot.Uid));
            return;
        }
        World.Get<PostRequests>().Deliver(winner.Uid, new Goods(lot.Item, lot.Count), "post_guild_auction");
        guild.Lots.Remove(lot);
        Note(guild, lot, winner, Top(lot), e_GuildAuctionState_End);
        Book.Tell(guild,
            Answers.SC_GUILDAUCTION_BID_END_ACK(lot.Uid, (int)lot.Item, 0, (int)lot.Bidder, 0, Top(lot), (byte)0, winner.Name));
    }

    private static void Note(Guild guild, GuildLot lot, GuildMember? buyer, int price, CNetData.E_GuildAuctionState outcome)
    {
        guild.Sales.Insert(0,
            new GuildSale(buyer?.Uid ?? 0, buyer?.Name ?? "", buyer?.Class ?? 0, lot.Item, price, ServerClock.Now, outcome));
        if (guild.Sales.Count > MostSales)
        {
            // New sales are put in front, so the entry at index 100 is the oldest one, and the
            // list stays at 100.
            guild.Sales.RemoveAt(MostSales);
        }
    }
}
