/*
 * Runs the life of an offer at the markets, from registering to sale, expiry or return. Add
 * creates it, and Tick moves it on once a second through Turn: it waits, stands, and is then sold
 * or expires. Players' requests act on the same list, World.Accounts.Offers, which is stocked with
 * the neighbours' goods on first use after the world's data is there. Sales to players and to
 * neighbours both end in Sell, which completes the offer and tells the clients. The seller's
 * diamonds are paid only later, in Collect.
 */
using static Tiv.CNetData.EAuctionState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The markets of this world and of all worlds, with the same rules. Neighbours sell there, and also buy items at the usual price
/// of their grade. They only take a few of the same item, and none that shops sell; otherwise players could earn diamonds without
/// end.
/// </summary>
internal sealed partial class AuctionRequests(World world) : Requests(world)
{
    /// <summary>Number of equal items that neighbours buy from one player within a time, in seconds.</summary>
    public const int Enough = 3, EnoughFor = 12 * 3600;

    /// <summary>
    /// Distance between the numbers of the same message at the two markets. It is taken from one
    /// pair of requests but added to every answer, so all pairs have to lie equally far apart.
    /// </summary>
    private const int FurtherIds = Protocol.CS_WORLDAUCTION_CHECK_COUNT_REQ - Protocol.CS_AUCTION_CHECK_COUNT_REQ;
    /// <summary>
    /// The most rows that one message of a list carries.
    /// </summary>
    private const int EachMessage = 157;
    /// <summary>
    /// Seconds, counted from an offer's Since: how long it waits before it stands, and how long it
    /// stands before neighbours may buy it while nobody else is in the world.
    /// </summary>
    private const int StandsAfter = 10, SoldAfter = 60;

    /// <summary>Seconds for which neighbours leave an offer alone while other players are in the world. It may be meant for a friend.</summary>
    private const int LeftToPlayers = 600;
    /// <summary>
    /// Seconds for which collected sales are kept. This has to exceed EnoughFor, or IsWanted would
    /// miss recent sales.
    /// </summary>
    private const long Remembered = 7 * 24 * 3600;
    /// <summary>
    /// Diamonds for each grade, with the grade as the index: grade 0 is worth 1 and grade 3 is
    /// worth 30.
    /// </summary>
    private static readonly int[] s_usualPrices = [1, 2, 10, 30, 100, 300, 1000, 3000];

    /// <summary>
    /// Seconds until the next turn. It starts at 0, so the first tick with data already takes one.
    /// </summary>
    private double _untilTurn;
    private bool _isStocked;

    /// <summary>
    /// Stocks the neighbours' offers before the list is first used, whether by a tick or a request.
    /// Without data it returns the saved offers as they are, and tries again at the next access.
    /// </summary>
    private List<Offer> Offers
    {
        get
        {
            if (!_isStocked && World.Data is { } data)
            {
                Stock(data);
            }
            return World.Accounts.Offers;
        }
    }

    /// <summary>Adds the offers of a ready-made character when it first enters the world.</summary>
    public override void Greet(Hero hero)
    {
        // The mark belongs to the character, so later visits don't add the same offers again.
        if (hero.Character.HadSales)
        {
            return;
        }
        hero.Character.HadSales = true;
        // Each sale is an item's number, a word for its state, and "elsewhere" at the end if it
        // belongs to the market of all worlds. Any state but "sold" makes an expired offer.
        foreach (string[] words in WorldText.List(hero.Written("Sales")).Select(static sale => sale.Split(' ')))
        {
            var thing = new Goods((uint)WorldText.Number(words[0]));
            // Clamped so that a grade outside the table of prices can't break the lookup.
            int grade = Math.Clamp((int)hero.Zone.Data.Items[thing.Index].Grade, 0, s_usualPrices.Length - 1);
            bool ofAllWorlds = words is [.., "elsewhere"];
            // Low grades are raised to 10 diamonds: grade 1 would give 2 and becomes 10, while
            // grade 3 stays at 30.
            Add(hero.Id, thing, Math.Max(10, s_usualPrices[grade]), ofAllWorlds, hero.Zone.Data.Auction.Rules(ofAllWorlds))
                .Turn(words[1] == "sold" ? AUCTION_STATE_COMPLETED : AUCTION_STATE_TIMEOUT);
        }
    }

    public override void Tick(double seconds)
    {
        // The time is counted down even without data, so the first tick after the data arrives
        // takes its turn at once.
        if ((_untilTurn -= seconds) > 0 || World.Data is not { } data)
        {
            return;
        }
        _untilTurn = 1;
        // Works on a copy, because Turn can remove offers from the list.
        foreach (Offer offer in Offers.ToArray())
        {
            Turn(offer, data);
        }
    }

    [Request(Protocol.CS_AUCTION_REGISTER_REQ), Request(Protocol.CS_WORLDAUCTION_REGISTER_REQ)]
    private void Register(Hero hero, CNetMsg msg)
    {
        Belonging? thing = hero.Character.Find(msg.GetUlong());
        int count = msg.GetInt();
        int price = msg.GetInt();
        bool ofAllWorlds = IsOfAllWorlds(msg);
        CGameTable.AuctionRules rules = hero.Zone.Data.Auction.Rules(ofAllWorlds);
        CGameTable.SItemData? row = thing == null ? null : hero.Zone.Data.Items.GetValueOrDefault(thing.Index);
        // The first failing check decides the answer. Pay stands last because it takes the fee, so
        // a request refused by an earlier check costs nothing. Expired offers still fill a place
        // until they are taken back, since only completed ones are left out of the count.
        Protocol.ErrorCode result =
            thing == null || row == null || thing.Locked || hero.Bag.IsWorn(thing)
                || !(ofAllWorlds ? row.World_Auction_Check : row.Auction_Check) ? ERR_INVALID_ITEM
            : thing.Runes.Any(static rune => rune != 0) ? ERR_UNEQUIP_RUNE
            : hero.Character.Level < rules.SellerLevel ? ERR_NO_LEVEL
            : count > thing.Count ? ERR_NO_ITEM_COUNT
            : count < 1 || price < rules.LeastPrice || price > rules.MostPrice ? ERR_WRONG_COUNT
            : Offers.Count(offer => IsOf(offer, hero, ofAllWorlds) && offer.State != AUCTION_STATE_COMPLETED) >= rules.Places
                ? ERR_AUCTION_SLOT_FULL
            : hero.Pay(FeeIn(ofAllWorlds), rules.Fee(price));
        Offer? offer = null;
        if (result == ERR_SUCCESS)
        {
            // The part is made before Take, while the stack in the bag still has its full count.
            offer = Add(hero.Id, thing!.Part(count), price, ofAllWorlds, rules);
            hero.Bag.Take(thing!, count);
        }
        hero.Send(On(ofAllWorlds, Answers.SC_AUCTION_REGISTER_ACK(result)));
        if (offer != null)
        {
            hero.Send(On(offer.OfAllWorlds, Answers.SC_AUCTION_NEW_NOTI(offer.Own())));
        }
    }

    [Request(Protocol.CS_AUCTION_RE_REGISTER_REQ), Request(Protocol.CS_WORLDAUCTION_RE_REGISTER_REQ)]
    private void RegisterAgain(Hero hero, CNetMsg msg)
    {
        (Offer? offer, bool ofAllWorlds) = (Mine(hero, msg), IsOfAllWorlds(msg));
        CGameTable.AuctionRules rules = hero.Zone.Data.Auction.Rules(ofAllWorlds);
        // Only expired offers can be put up again. The price stays the same, and its fee is due
        // once more.
        Protocol.ErrorCode result = offer is not { State: AUCTION_STATE_TIMEOUT } ? ERR_AUCTION_COMPLETED_OR_CANCELED
            : hero.Pay(FeeIn(ofAllWorlds), rules.Fee(offer.Price));
        if (result == ERR_SUCCESS)
        {
            // The new end has to be set before TellState, which sends it to the client.
            offer!.Until = ServerClock.Now + rules.Period;
            offer.Turn(AUCTION_STATE_WAIT);
            TellState(offer);
        }
        hero.Send(On(ofAllWorlds, Answers.SC_AUCTION_RE_REGISTER_ACK(result)));
    }

    /// <summary>
    /// Returns expired offers only; running ones go through Cancel.
    /// </summary>
    [Request(Protocol.CS_AUCTION_INGATHER_REQ), Request(Protocol.CS_WORLDAUCTION_INGATHER_REQ)]
    private void TakeUnsold(Hero hero, CNetMsg msg) =>
        GiveBack(hero, msg, Answers.SC_AUCTION_INGATHER_ACK, static offer => offer.State == AUCTION_STATE_TIMEOUT);

    /// <summary>
    /// Returns offers that are waiting or standing. The fee for registering isn't paid back.
    /// </summary>
    [Request(Protocol.CS_AUCTION_CANCEL_REQ), Request(Protocol.CS_WORLDAUCTION_CANCEL_REQ)]
    private void Cancel(Hero hero, CNetMsg msg) =>
        GiveBack(hero, msg, Answers.SC_AUCTION_CANCEL_ACK, static offer => offer.State is AUCTION_STATE_WAIT or AUCTION_STATE_REGISTERED);

    [Request(Protocol.CS_AUCTION_BUY_REQ), Request(Protocol.CS_WORLDAUCTION_BUY_REQ)]
    private void Buy(Hero hero, CNetMsg msg)
    {
        (long uid, bool ofAllWorlds) = (msg.GetLong(), IsOfAllWorlds(msg));
        // Only standing offers are found, so one that was just sold or cancelled counts as
        // completed.
        Offer? offer = Offers.Find(offer => offer.Uid == uid && offer.OfAllWorlds == ofAllWorlds && offer.IsStanding);
        // A BuyMaxCount of 0 means no limit; otherwise purchases since the level was reached
        // count, for each market by itself. The handing over is passed to Pay, so that payment and
        // goods share one result.
        Protocol.ErrorCode result = offer == null ? ERR_AUCTION_COMPLETED_OR_CANCELED
            : offer.Seller == hero.Id ? ERR_AUCTION_CANT_BUY_MINE
            : Level(hero) is { BuyMaxCount: > 0 and var most } level
                && Bought(hero, level, ofAllWorlds) >= most ? ERR_ACUTION_BUY_OVER_COUNT
            : hero.Pay(EPropertType.DIA, offer.Price, () => hero.Bag.Give(offer.Thing.Part(offer.Thing.Count)));
        if (result == ERR_SUCCESS)
        {
            // This count feeds both Level and Bought, so it may rise only after a successful
            // purchase.
            hero.Character.AuctionPurchases[ofAllWorlds ? 1 : 0]++;
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_BUY, offer!.Thing.Index, offer.Thing.Count);
            Sell(offer);
        }
        hero.Send(On(ofAllWorlds, Answers.SC_AUCTION_BUY_ACK(result)));
    }

    [Request(Protocol.CS_AUCTION_CALCULATE_REQ), Request(Protocol.CS_WORLDAUCTION_CALCULATE_REQ)]
    private void Collect(Hero hero, CNetMsg msg)
    {
        Offer? sale = Mine(hero, msg);
        // Marking the sale as collected keeps a repeated request from paying twice; it is still
        // answered with success. The seller gets the price less the market's share, so a price of
        // 100 with 10 kept pays 90 diamonds.
        if (sale is { WaitsForSeller: true })
        {
            sale.Collected = true;
            hero.Purse.Add(EPropertType.DIA, sale.Price - sale.Kept);
            hero.Send(On(sale.OfAllWorlds, Answers.SC_AUCTION_CALCULATE_DEL_NOTI(sale.Uid)));
        }
        Protocol.ErrorCode result = sale is { Collected: true } ? ERR_SUCCESS : ERR_AUCTION_COMPLETED_OR_CANCELED;
        hero.Send(On(IsOfAllWorlds(msg), Answers.SC_AUCTION_CALCULATE_ACK(result)));
    }

    /// <summary>Whether a seller has a running offer, or money to collect.</summary>
    public bool HasOpen(uint seller) => Offers.Exists(offer => offer.Seller == seller && !offer.Collected);

    /// <summary>
    /// Relies on the count request having the lowest number among those for the market of all
    /// worlds, and on all requests of this world's market lying below it.
    /// </summary>
    private static bool IsOfAllWorlds(CNetMsg msg) => msg.MsgID >= Protocol.CS_WORLDAUCTION_CHECK_COUNT_REQ;
    private static bool IsOf(Offer offer, Hero hero, bool ofAllWorlds) => offer.Seller == hero.Id && offer.OfAllWorlds == ofAllWorlds;

    /// <summary>
    /// Reads the offer's number from the message, so it may be called only once for each request.
    /// Offers of other sellers or of the other market give null, just like unknown numbers.
    /// </summary>
    private Offer? Mine(Hero hero, CNetMsg msg)
    {
        long uid = msg.GetLong();
        return Offers.Find(offer => offer.Uid == uid && IsOf(offer, hero, IsOfAllWorlds(msg)));
    }

    /// <summary>Adds the neighbours' offers anew whenever the world starts.</summary>
    private void Stock(GameData data)
    {
        // Has to be set first: the next line reads Offers, which would otherwise call Stock again
        // without end.
        _isStocked = true;
        // Removes only what still stands, so the neighbours' completed sales remain and go on
        // counting for the market price.
        Offers.RemoveAll(offer => data.Neighbours.Exists(neighbour => neighbour.Uid == offer.Seller) && offer.IsStanding);
        foreach (OfferRow row in data.Offers)
        {
            // Neighbours' offers stand at once, without the wait that players' offers have.
            Add(row.Seller, row.Thing, row.Price, row.OfAllWorlds, data.Auction.Rules(row.OfAllWorlds)).Turn(AUCTION_STATE_REGISTERED);
        }
    }

    /// <summary>
    /// Takes two new numbers, one for the offer and one for the thing in it. The market's share and
    /// the end are fixed here from the rules. The state is left at its default, so callers that
    /// need another one turn the offer themselves.
    /// </summary>
    private Offer Add(uint seller, Goods thing, int price, bool ofAllWorlds, CGameTable.AuctionRules rules)
    {
        var offer = new Offer
        {
            Uid = (long)World.Accounts.NextThing(), Seller = seller, OfAllWorlds = ofAllWorlds, Price = price,
            Kept = rules.Kept(price), Since = ServerClock.Now, Until = ServerClock.Now + rules.Period,
            Thing = thing.Made(World.Accounts.NextThing()),
        };
        Offers.Add(offer);
        return offer;
    }

    /// <summary>
    /// Makes at most one step for each call. The order of the cases matters, because the first that
    /// fits wins.
    /// </summary>
    private void Turn(Offer offer, GameData data)
    {
        long age = ServerClock.Now - offer.Since;
        bool ofNeighbour = data.Neighbours.Exists(neighbour => neighbour.Uid == offer.Seller);
        switch (offer.State)
        {
            case AUCTION_STATE_WAIT when age >= StandsAfter:
                offer.Turn(AUCTION_STATE_REGISTERED);
                TellState(offer);
                break;
            // Stands before the cases for sale and expiry, so neighbours don't buy from each other
            // and their offers don't run out. The end is kept at least an hour ahead.
            case AUCTION_STATE_REGISTERED when ofNeighbour:
                offer.Until = Math.Max(offer.Until, ServerClock.Now + 3600);
                break;
            // Also counts the time for which the world was stopped, as if neighbours had gone on buying.
            case AUCTION_STATE_REGISTERED
                when (age >= (IsSeenByOthers(offer) ? LeftToPlayers : SoldAfter) || ServerClock.Now >= offer.Until)
                    && IsWanted(offer, data):
                Sell(offer);
                break;
            // Reached only if neighbours don't want the offer. One that they do want is sold when
            // its time is up, even while other players are in the world.
            case AUCTION_STATE_REGISTERED when ServerClock.Now >= offer.Until:
                offer.Turn(AUCTION_STATE_TIMEOUT);
                TellState(offer);
                break;
            // Sales that wait for their seller stay, however old they are.
            case AUCTION_STATE_COMPLETED when offer.Collected && age > Remembered:
                Offers.Remove(offer);
                break;
        }
    }

    /// <summary>Whether a shop sells the item, in any currency.</summary>
    public static bool IsAtCounters(GameData data, uint thing) =>
        data.StoreGoods.Values.Any(goods => goods.Exists(row => row.Item_Id == thing));

    /// <summary>The highest price that neighbours pay for an item; 0 if they don't buy it.</summary>
    public static int Worth(GameData data, uint thing) =>
        data.Items.GetValueOrDefault(thing) is { Auction_Check: true } row && !IsAtCounters(data, thing)
            ? s_usualPrices[(int)row.Grade]
            : 0;

    /// <summary>
    /// The price of the whole offer is compared, not that of each piece, and a worth of 0 rules out
    /// any price above it. Sales to players and at the other market count too. After three sales of
    /// an item, the fourth offer has to wait until one of them is 12 hours old.
    /// </summary>
    private bool IsWanted(Offer offer, GameData data)
    {
        bool IsRecentSaleOfTheSame(Offer sale) =>
            sale.State == AUCTION_STATE_COMPLETED
                && sale.Seller == offer.Seller
                && sale.Thing.Index == offer.Thing.Index
                && ServerClock.Now - sale.Since < EnoughFor;
        return offer.Price <= Worth(data, offer.Thing.Index) && Offers.Count(IsRecentSaleOfTheSame) < Enough;
    }

    /// <summary>
    /// Any other player in the world is enough, whether or not they look at the market.
    /// </summary>
    private bool IsSeenByOthers(Offer offer) => World.Get<Field>().Heroes.Any(hero => hero.Id != offer.Seller);

    /// <summary>Completes a sale. Neighbours don't collect their money, so their sales are finished at once.</summary>
    private void Sell(Offer offer)
    {
        // Turned first, so that the offer can't be bought again and the seller is told the new
        // state.
        offer.Turn(AUCTION_STATE_COMPLETED);
        offer.Collected = World.Data!.Neighbours.Exists(neighbour => neighbour.Uid == offer.Seller);
        TellGone(offer);
        if (Seller(offer) is { } seller)
        {
            seller.Send(On(offer.OfAllWorlds, Answers.SC_AUCTION_CALCULATE_NEW_NOTI(offer.Own())));
        }
    }

    /// <summary>Removes an offer from the lists of all players.</summary>
    private void TellGone(Offer offer)
    {
        foreach (Hero hero in World.Get<Field>().Heroes)
        {
            hero.Send(On(offer.OfAllWorlds, Answers.SC_AUCTION_DEL_NOTI(offer.Uid)));
        }
    }

    /// <summary>
    /// The offer is removed only after the bag has taken the goods. If Give fails, it stays as it
    /// was and the player can try again.
    /// </summary>
    private void GiveBack(Hero hero, CNetMsg msg, Func<Protocol.ErrorCode, CNetMsg> say, Predicate<Offer> may)
    {
        Offer? offer = Mine(hero, msg);
        Protocol.ErrorCode result = offer == null || !may(offer)
            ? ERR_AUCTION_COMPLETED_OR_CANCELED
            : hero.Bag.Give(offer.Thing.Part(offer.Thing.Count));
        if (result == ERR_SUCCESS)
        {
            Offers.Remove(offer!);
            TellGone(offer!);
        }
        hero.Send(On(IsOfAllWorlds(msg), say(result)));
    }

    /// <summary>
    /// Only the fee differs between the markets; the offers themselves are paid for in diamonds at
    /// both.
    /// </summary>
    private static EPropertType FeeIn(bool ofAllWorlds) => ofAllWorlds ? EPropertType.HONOR_COIN : EPropertType.GOLD;
}
