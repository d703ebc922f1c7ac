/*
 * Hands things to storage, shop, auctions and parcels through the client's requests, and checks
 * that neither things nor money are lost on the way. One test gives a thing and takes it back, the
 * other sells it to a second player and collects the payment after a month. Give, TakeBack and
 * Kept turn the name of a keeper into the right message or list, and "market of all worlds" is the
 * case that falls through to the default. Time passes through Wait, which moves the clock and then
 * lets the auctions and parcels work.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What a player gives away comes back as it was, and what one pays, the other gets.</summary>
public sealed class FairTradeTests : IDisposable
{
    /// <summary>
    /// The price is odd on purpose of the checks below: it is paid to the last diamond. The month
    /// is given in seconds, 2,678,400 of them.
    /// </summary>
    private const int Price = 999, Month = 31 * 24 * 3600;
    private const uint Storekeeper = 424;

    /// <summary>
    /// The test framework makes a new object of this class for each case, so no offers or parcels
    /// are left from another keeper.
    /// </summary>
    private readonly TestWorld _world = new("owner");

    public void Dispose() => _world.Dispose();

    public static TheoryData<string> Keepers => ["storage", "shop", "market", "market of all worlds", "parcel"];

    /// <summary>
    /// Each keeper gets all things that it takes, plain ones and well-grown ones. Nothing but the named fee may be missing afterwards.
    /// </summary>
    [Theory]
    [MemberData(nameof(Keepers))]
    public void WhatIsTakenBackIsAsItWasGiven(string keeper)
    {
        // Has to exist for the parcel, which is addressed to this player. The other keepers ignore
        // the number.
        using var other = new LocalWorldPlayer(_world, "other").Enter();
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        GameData data = hero.Zone.Data;
        hero.Character.BagSize = byte.MaxValue;
        // False chooses the rules of the market of this world, true those of the other one.
        // Storage, shop and parcel don't use them.
        CGameTable.AuctionRules market = data.Auction.Rules(keeper != "market");
        int kept = 0;
        // One thing of each pair of type and subtype is enough. Stamps are left out, because the
        // bag already has some.
        foreach (CGameTable.SItemData row in data.Items.Values.Where(row => row.Index != Stamp(data))
            .DistinctBy(static row => (row.Item_Type, row.ItemSubType)))
        {
            // Things that can be stacked are tried plain, others also with level 3. So a
            // sword-like row gives two rounds and a potion-like row one.
            foreach (int level in row.Stack_Count > 1 ? [0] : new[] { 0, 3 })
            {
                // The bag is filled anew in each round, so a refused thing can't disturb the next
                // one. The stamps are there for the parcel.
                hero.Character.Bag = [new Belonging { Uid = 1, Index = Stamp(data), Count = 5 }, Thing(row, level)];
                // Text is kept instead of the objects, because those could change while the keeper
                // has them.
                string[] before = Bag(hero);
                (long gold, long coins) = (hero.Purse[EPropertType.GOLD], hero.Purse[EPropertType.HONOR_COIN]);
                (long, long) fee = keeper switch
                {
                    "storage" => (data.Config.Warehouse_Charge_Gold, 0),
                    "market" => (market.Fee(Price), 0),
                    "market of all worlds" => (0, market.Fee(Price)),
                    _ => (0, 0),
                };
                // A refusal is no failure, as not each keeper takes each thing. Those rounds are
                // just not counted.
                if (Give(player, other.Uid, keeper, hero.Character.Bag[1]))
                {
                    TakeBack(player, keeper);
                    // The index is on both sides so that a failure shows which thing it was. The
                    // five stamps are compared as well, so the one spent on a parcel must return.
                    Assert.Equal((row.Index, string.Join('\n', before)), (row.Index, string.Join('\n', Bag(hero))));
                    Assert.Equal(fee, (gold - hero.Purse[EPropertType.GOLD], coins - hero.Purse[EPropertType.HONOR_COIN]));
                    kept++;
                }
            }
        }
        // Without this a keeper that refuses everything would pass.
        Assert.True(kept > 5, $"{kept} things were taken.");
    }

    /// <summary>The seller only comes back after a month.</summary>
    [Theory]
    [InlineData("market")]
    [InlineData("market of all worlds")]
    [InlineData("parcel")]
    public void WhatOnePaysTheOtherGets(string keeper)
    {
        using var buyer = new LocalWorldPlayer(_world, "buyer").Enter();
        GameData data = buyer.Hero.Zone.Data;
        // The thing must be allowed with all three keepers, and it must be stackable, so that the
        // count is tested too.
        CGameTable.SItemData row = data.Items.Values.First(static row => row is
        {
            Auction_Check: true, World_Auction_Check: true, m_Personal_Trade_Check: true, Stack_Count: > 1,
        });
        int had;
        using (var seller = new LocalWorldPlayer(_world).Enter())
        {
            had = seller.Hero.Account.Diamonds;
            seller.Hero.Character.Bag = [new Belonging { Uid = 1, Index = Stamp(data), Count = 5 }, Thing(row, 0)];
            Assert.True(Give(seller, buyer.Uid, keeper, seller.Hero.Character.Bag[1]));
        }
        // A parcel can't be bought before its delay is over.
        Wait(data.Parcels.SendDealy);
        buyer.Hero.Character.Bag.Clear();
        // Exactly the price, so the buyer must end with 0 diamonds and can't have been charged a
        // fee.
        buyer.Hero.Account.Diamonds = Price;
        (int Buy, int Collect) = keeper switch
        {
            "market" => (Protocol.CS_AUCTION_BUY_REQ, Protocol.CS_AUCTION_CALCULATE_REQ),
            "parcel" => (Protocol.CS_PARCEL_PURCHASE_REQ, Protocol.CS_PARCEL_RECEIVE_PAYMENT_REQ),
            _ => (Protocol.CS_WORLDAUCTION_BUY_REQ, Protocol.CS_WORLDAUCTION_CALCULATE_REQ),
        };
        // The last entry in the list is the one just made, since nobody has offered anything after
        // the seller.
        long sale = Kept(keeper);
        buyer.Send(Buy, msg => msg.Add(sale));
        // The number of an answer is the number of its request plus one.
        Assert.Equal(0, buyer.Expect(Buy + 1).GetInt());
        Belonging bought = Assert.Single(buyer.Hero.Character.Bag);
        Assert.Equal((0, row.Index, 9), (buyer.Hero.Account.Diamonds, bought.Index, bought.Count));
        Wait(Month);
        using var back = new LocalWorldPlayer(_world).Enter();
        // The fee is noted before the payment is collected, while the entry can still be found in
        // the list.
        int named = keeper == "parcel" ? _world.World.Accounts.Parcels.Single(parcel => parcel.Id == (ulong)sale).Fee
            : _world.World.Accounts.Offers.Single(offer => offer.Uid == sale).Kept;
        back.Send(Collect, msg => msg.Add(sale));
        Assert.Equal(0, back.Expect(Collect + 1).GetInt());
        // The seller gets the price without the fee. With a fee of 99 that would be 900 diamonds
        // more than before.
        Assert.Equal(had + Price - named, back.Hero.Account.Diamonds);
        // Half of 999 is 499 in whole numbers. A fee above that would make the check before it
        // worthless.
        Assert.InRange(named, 0, Price / 2);
    }

    /// <summary>
    /// Level 0 makes a plain thing, a higher one also sets soul, drawn options and redraws. The
    /// count is kept from 1 to 9: a stack size of 0 gives 1, and 99 gives 9.
    /// </summary>
    private static Belonging Thing(CGameTable.SItemData row, int level) => new()
    {
        Uid = 2, Index = row.Index, Count = Math.Clamp(row.Stack_Count, 1, 9), Enchant = level, Soul = (byte)(level > 0 ? 2 : 0),
        Drawn = level > 0 ? [1, 2, 3] : [], Redraws = (short)level,
    };

    private static uint Stamp(GameData data) =>
        data.Items.Values.First(static row => row.ItemSubType == EItemSubType.ICT_PARCEL_STAMP).Index;

    /// <summary>
    /// Leaves out the Uid and sorts the lines, so a thing may return with another number or in
    /// another place, but not with other qualities.
    /// </summary>
    private static string[] Bag(Hero hero) => [.. hero.Character.Bag
        .Select(static thing =>
            $"{thing.Index} x{thing.Count} +{thing.Enchant} {thing.Soul} {thing.Redraws} {string.Join('/', thing.Drawn)}")
        .Order()];

    /// <summary>Lets the keepers do what they do after a time.</summary>
    private void Wait(int seconds)
    {
        // The clock has to be moved first, because the two ticks compare their entries with it.
        ServerClock.Set(ServerClock.Now + seconds);
        _world.World.Get<AuctionRequests>().Tick(1);
        _world.World.Get<ParcelRequests>().Tick(1);
    }

    /// <summary>The number of the last parcel or offer.</summary>
    private long Kept(string keeper) =>
        keeper == "parcel" ? (long)_world.World.Accounts.Parcels[^1].Id : _world.World.Accounts.Offers[^1].Uid;

    /// <summary>
    /// Tells whether the keeper took the thing. A refusal gives false, and the caller decides what
    /// that means.
    /// </summary>
    private static bool Give(LocalWorldPlayer player, uint other, string keeper, Belonging thing)
    {
        int request = keeper switch
        {
            "storage" => Protocol.CS_WAREHOUSE_DEPOSIT_REQ,
            "shop" => Protocol.CS_NPC_SHOP_SELL_LIST_REQ,
            "market" => Protocol.CS_AUCTION_REGISTER_REQ,
            "parcel" => Protocol.CS_PARCEL_ADD_REQ,
            _ => Protocol.CS_WORLDAUCTION_REGISTER_REQ,
        };
        player.Send(request, msg =>
        {
            switch (keeper)
            {
                case "storage" or "shop":
                    // The shop is asked with 1 and the storage with its keeper's number. The
                    // fields after it are the same for both.
                    msg.Add(keeper == "shop" ? 1 : Storekeeper);
                    msg.Add(1);
                    msg.Add(thing.Uid);
                    msg.Add(thing.Count);
                    break;
                case "parcel":
                    msg.Add(other);
                    msg.Add(thing.Uid);
                    msg.Add(1ul); // the stamps
                    msg.Add(thing.Count);
                    msg.Add(Price);
                    break;
                default:
                    msg.Add(thing.Uid);
                    msg.Add(thing.Count);
                    msg.Add(Price);
                    break;
            }
        });
        return player.Expect(request + 1).GetInt() == 0;
    }

    /// <summary>
    /// Takes back the thing given last, and fails the test itself if the keeper refuses, unlike
    /// Give.
    /// </summary>
    private void TakeBack(LocalWorldPlayer player, string keeper)
    {
        int request = keeper switch
        {
            "storage" => Protocol.CS_WAREHOUSE_WITHDRAW_REQ,
            "shop" => Protocol.CS_NPC_SHOP_REBUY_REQ,
            "market" => Protocol.CS_AUCTION_CANCEL_REQ,
            "parcel" => Protocol.CS_PARCEL_CANCEL_WAIT_REQ,
            _ => Protocol.CS_WORLDAUCTION_CANCEL_REQ,
        };
        player.Send(request, msg =>
        {
            switch (keeper)
            {
                case "storage":
                    // The last thing on the shelves is the one just stored, and it is asked for
                    // with the number it has there.
                    Belonging stored = player.Hero.Account.Shelves[^1];
                    msg.Add(Storekeeper);
                    msg.Add(1);
                    msg.Add(stored.Uid);
                    msg.Add(stored.Count);
                    break;
                case "shop":
                    msg.Add(1);
                    msg.Add(1);
                    msg.Add(player.Hero.Character.Sold[^1].Uid);
                    break;
                default:
                    msg.Add(Kept(keeper));
                    break;
            }
        });
        Assert.Equal(0, player.Expect(request + 1).GetInt());
    }
}
