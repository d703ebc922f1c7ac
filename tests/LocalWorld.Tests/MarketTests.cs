/*
 * Plays the auction and the bank through a player's messages to a test world, and compares the
 * answers with the state on the server. Offers, Register and Ask at the end send a request and
 * read its answer, where a first number of 0 means success. Fields of a message have no names, so
 * they have to be written and read in a fixed order. Some tests need no player and check tables or
 * calculations alone.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>The auction and the bank: nothing may be sold twice, and no gold may be lost.</summary>
public sealed class MarketTests : IDisposable
{
    /// <summary>
    /// The test framework creates a new object of this class for each test, so each gets its own
    /// world, and purchases or deposits don't carry over. The tables of the game are shared
    /// nevertheless.
    /// </summary>
    private readonly TestWorld _world = new("guest");

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AnOfferIsBoughtOnce()
    {
        const uint BuySomething = 1303;
        using var player = new LocalWorldPlayer(_world).Enter();
        // Offers searches for tempering scrolls if nothing else is named, and the first entry of
        // the list is bought.
        CNetData.CAuctionData cheapest = Offers(player)[0];
        Assert.Equal(Known.TemperingScroll, cheapest.nItemIndex);
        Assert.Equal(0, Ask(player, Protocol.CS_AUCTION_BUY_REQ, Protocol.SC_AUCTION_BUY_ACK, cheapest.lAuctionUID));
        // The bought item may come as a new one or as a change of a stack that the player already
        // has.
        Assert.Contains(player.Seen, static msg => msg.MsgID is Protocol.SC_ITEM_ADD_ACK or Protocol.SC_ITEM_CHANGE_ACK);
        Assert.Equal((int)Protocol.ErrorCode.ERR_AUCTION_COMPLETED_OR_CANCELED,
            Ask(player, Protocol.CS_AUCTION_BUY_REQ, Protocol.SC_AUCTION_BUY_ACK, cheapest.lAuctionUID));
        Assert.DoesNotContain(Offers(player), offer => offer.lAuctionUID == cheapest.lAuctionUID);
        // Buying also completes an event mission, whose reward has to be given at once.
        Assert.True(player.Hero.Character.EventMissions.GetValueOrDefault(BuySomething) is { Rewarded: true });
    }

    [Fact]
    public void NobodyBuysMoreThanTheirLevelAllows()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        CGameTable.SAuctionLevel first = player.Hero.Zone.Data.AuctionLevels[0];
        int most = first.BuyMaxCount;
        try
        {
            // With a limit of one, the first purchase succeeds and the second is refused. The
            // requests are sent while Assert.Equal goes through the list, which is still inside
            // the try block, before the limit is set back.
            first.BuyMaxCount = 1;
            Assert.Equal([0, (int)Protocol.ErrorCode.ERR_ACUTION_BUY_OVER_COUNT],
                Offers(player)
                    .Take(2)
                    .Select(offer => Ask(player, Protocol.CS_AUCTION_BUY_REQ, Protocol.SC_AUCTION_BUY_ACK, offer.lAuctionUID)));
        }
        finally
        {
            first.BuyMaxCount = most; // set back, because all tests share this table
        }
    }

    [Fact]
    public void WhatIsTakenBackComesOnce()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // The largest stack is taken, because 10 pieces are offered below.
        CNetData.CItemData clay = player.Bag().MaxBy(static item => item.m_cCnt)!;
        // More than the player has is refused, and so is a price of 0. Neither attempt may use up
        // the stack, or the valid offer after them would fail.
        Assert.NotEqual(0, Register(player, clay.m_item_uid, clay.m_cCnt + 1, 5));
        Assert.NotEqual(0, Register(player, clay.m_item_uid, 10, 0));
        Assert.Equal(0, Register(player, clay.m_item_uid, 10, 5));
        // The answer to the registration only tells the result. The number of the offer, needed to
        // cancel it, comes with this notice.
        CNetData.CMyAuctionData mine = player.Expect(Protocol.SC_AUCTION_NEW_NOTI).Get<CNetData.CMyAuctionData>();
        Assert.Equal((clay.m_item_index, (ushort)10, 5), (mine.nItemIndex, mine.wCount, mine.nPrice));
        Assert.Equal(0, Ask(player, Protocol.CS_AUCTION_CANCEL_REQ, Protocol.SC_AUCTION_CANCEL_ACK, mine.lAuctionUID));
        // The same offer can't be cancelled again, or the goods would be returned twice.
        Assert.NotEqual(0, Ask(player, Protocol.CS_AUCTION_CANCEL_REQ, Protocol.SC_AUCTION_CANCEL_ACK, mine.lAuctionUID));
    }

    /// <summary>Armour was offered for the lowest price, because there was no other offer to compare it with.</summary>
    [Fact]
    public void WhatNobodyElseOffersHasAPriceToo()
    {
        const int NobodysLevel = 20;
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_AUCTION_MARKET_PRICE_REQ, static msg =>
        {
            msg.Add(Known.WillowBow);
            msg.Add(NobodysLevel);
        });
        CNetMsg told = player.Expect(Protocol.SC_AUCTION_MARKET_PRICE_ACK);
        // The values of the tuple are read from left to right, which is the order of the fields in
        // the message: two numbers, then the price.
        Assert.Equal((0, 0, true), (told.GetInt(), told.GetInt(), told.GetFloat() > 1));
    }

    /// <summary>
    /// Neighbours also buy while the world is stopped, but only a few of the same item, and none that shops sell. Other players
    /// in the world may buy first.
    /// </summary>
    [Theory]
    [InlineData(Known.RiverClay, 1, 25 * 3600, 1)]
    [InlineData(Known.RiverClay, 5, 100, 3)]
    [InlineData(Known.TemperingScroll, 1, 100, 0)]
    [InlineData(Known.RiverClay, 1, 100, 0, true)]
    [InlineData(Known.RiverClay, 1, 600, 1, true)]
    public void CheapOffersAreSold(uint thing, int offers, int seconds, int expected, bool inCompany = false)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        using LocalWorldPlayer? friend = inCompany ? new LocalWorldPlayer(_world, "friend").Enter() : null;
        ulong uid = player.Bag().Find(item => item.m_item_index == thing)!.m_item_uid;
        // Each offer is a single piece for the price of 1, taken from the same stack, which
        // therefore has to be large enough for all offers.
        for (int i = 0; i < offers; i++)
        {
            Assert.Equal(0, Register(player, uid, 1, 1));
        }
        // The clock is set ahead without running the world for that time, and the auction gets one
        // short tick after each jump. Two turns of 100 seconds sell three of five offers; with a
        // friend present, 100 isn't enough to sell one, but 600 is.
        for (int turn = 0; turn < 2; turn++)
        {
            ServerClock.Set(ServerClock.Now + seconds);
            _world.World.Get<AuctionRequests>().Tick(1);
        }
        player.Send(Protocol.CS_AUCTION_CHECK_COUNT_REQ);
        CNetMsg sold = player.Expect(Protocol.SC_AUCTION_CHECK_COUNT_ACK);
        Assert.Equal((0, expected), (sold.GetInt(), sold.GetInt()));
    }

    [Fact]
    public void WhateverMayBeOfferedCanBeLookedFor()
    {
        TestWorld.LoadTables();
        // Players find things by the names in this table, so an item that can be offered but isn't
        // named there couldn't be looked for.
        HashSet<uint> named = [.. CGameTable.AuctionAutoCompleteData.GetAutoCompleteType(EAutoComplete.AUCTIONTYPE)!
            .Select(static row => row.ItemIndex)];
        Assert.Empty(_world.World.Data!.Items.Values.Where(item => item.Auction_Check && !named.Contains(item.Index))
            .Select(static item => $"AuctionAutoCompleteData.txt doesn't name {item.Index}"));
    }

    [Fact]
    public void TheCollectionsSearchNamesWhatTheyTake()
    {
        TestWorld.LoadTables();
        IEnumerable<uint> taken = CGameTable.ItemCollection.GetKeyList()
            .SelectMany(static row => CGameTable.ItemCollection.GetValue(row).ListCollectData)
            .SelectMany(static place => place.listData);
        // Empty places hold 0 and are left out. Several collections may take the same item, hence
        // Distinct. The table isn't made distinct, so an item named twice in it fails as well as
        // one too few or too many.
        Assert.Equal(taken.Where(static item => item != 0).Distinct().Order(),
            CGameTable.AuctionAutoCompleteData.GetAutoCompleteType(EAutoComplete.ITEMCOLLECTTYPE)!
                .Select(static row => row.ItemIndex).Order());
    }

    /// <summary>A search by name didn't find weapons of other classes.</summary>
    [Theory]
    [InlineData(Known.WillowBow)] // by its name
    [InlineData(0)] // by a favourite
    public void OneThingIsFoundWhoeverCanUseIt(uint named)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // The filter asks for things of a warrior, although the item is a bow. It has to be found
        // all the same, whether the filter names it or holds 0 and only the request does.
        Assert.NotEmpty(Offers(player, Known.WillowBow,
            new CNetData.StAuctionListOption
            {
                nItemIndex = named, byGrade = (byte)EItemGrade.IG_MAX - 1,
                byJobType = (byte)EPlayerClass.PC_WARRIOR, byEnchantMaxLevel = 20,
            }));
    }

    [Fact]
    public void TheBankTakesOnlyTheFeeThatItNames()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // 50,000 is the most that can be deposited here, one more is refused. Afterwards one more
        // than was deposited can't be withdrawn either.
        Assert.NotEqual(0, Ask(player, Protocol.CS_USER_BANK_DEPOSIT_REQ, Protocol.SC_USER_BANK_DEPOSIT_ACK, 50_001));
        Assert.Equal(0, Ask(player, Protocol.CS_USER_BANK_DEPOSIT_REQ, Protocol.SC_USER_BANK_DEPOSIT_ACK, 50_000));
        Assert.NotEqual(0, Ask(player, Protocol.CS_USER_BANK_WITHDRAW_REQ, Protocol.SC_USER_BANK_WITHDRAW_ACK, 50_001));
        // A small withdrawal is free, a larger one costs 200 of 10,000, which is two percent.
        foreach ((long gold, long fee) in ((long, long)[])[(1_000, 0), (10_000, 200)])
        {
            long before = player.Hero.Character.Gold + player.Hero.Account.Deposit;
            player.Send(Protocol.CS_USER_BANK_WITHDRAW_REQ, msg => msg.Add(gold));
            CNetMsg answer = player.Expect(Protocol.SC_USER_BANK_WITHDRAW_ACK);
            Assert.Equal((0, gold, fee), (answer.GetInt(), answer.GetLong(), answer.GetLong()));
            // Gold and deposit are added up, so moving gold between them changes nothing. Only the
            // named fee may be gone from the sum.
            Assert.Equal(before - fee, player.Hero.Character.Gold + player.Hero.Account.Deposit);
        }
    }

    /// <summary>All changes of currencies have to be sent automatically, once, and before the answer.</summary>
    [Fact]
    public void AmountsAreToldByThemselvesOnceAndBeforeTheAnswer()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal(0, Ask(player, Protocol.CS_USER_BANK_DEPOSIT_REQ, Protocol.SC_USER_BANK_DEPOSIT_ACK, 100));
        // Single fails if the amounts weren't told, and also if they were told twice.
        Assert.Single(player.Seen, static msg => msg.MsgID == Protocol.SC_PLAYER_MY_EXP_INFO_ACK);
        // Changed directly on the account, without a request, so the server has to notice the
        // difference by itself.
        player.Hero.Account.Diamonds += 7;
        // Three fields are read and dropped to get to the diamonds behind them.
        CNetMsg totals = player.Expect(Protocol.SC_PLAYER_MY_EXP_INFO_ACK);
        (_, _, _) = (totals.GetInt(), totals.GetLong(), totals.GetLong());
        Assert.Equal(player.Hero.Account.Diamonds, totals.GetInt());
    }

    [Fact]
    public void TheBankSendsItsPresentOnceADay()
    {
        // The first player leaves at the end of this block. The deposit stays with the account in
        // the world, so the later visits find it.
        using (var player = new LocalWorldPlayer(_world).Enter())
        {
            Assert.Equal(0, Ask(player, Protocol.CS_USER_BANK_DEPOSIT_REQ, Protocol.SC_USER_BANK_DEPOSIT_ACK, 50_000));
        }
        for (int visit = 0; visit < 2; visit++)
        {
            using var player = new LocalWorldPlayer(_world).Enter();
            player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ, msg => msg.Add(player.Uid));
            // The letter has to be there after the first visit and must not be doubled by the
            // second.
            Assert.Single(player.Hero.Character.Letters!, static letter => letter.Memo == "post_bank");
        }
    }

    /// <summary>The bank's daily gift was better if it was collected with a character of a lower level first.</summary>
    [Fact]
    public void TheBanksPresentIsAsGoodForALowerCharacter()
    {
        using (var player = new LocalWorldPlayer(_world).Enter())
        {
            Assert.Equal(0, Ask(player, Protocol.CS_USER_BANK_DEPOSIT_REQ, Protocol.SC_USER_BANK_DEPOSIT_ACK, 50_000));
            // With the list turned round, the next player enters with another character. The check
            // of the level below makes sure that it is a lower one.
            player.Hero.Account.Characters.Reverse();
        }
        using var low = new LocalWorldPlayer(_world).Enter();
        low.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ, msg => msg.Add(low.Uid));
        CGameTable.CBankData bank = low.Hero.Zone.Data.Bank;
        CGameTable.SBankData reached = bank.GetValue(bank.GetReachedStep(low.Hero.Account.Deposit));
        // Proves that the test means something: the character is below the level that belongs to
        // the step reached by the deposit, and still gets the reward of that step.
        Assert.InRange(low.Hero.Character.Level, 1, reached.BankCharLevel - 1);
        Assert.Equal(reached.RewardItem[0].ItemIndex,
            Assert.Single(low.Hero.Character.Letters!, static letter => letter.Memo == "post_bank").Value);
    }

    [Theory]
    [InlineData(5, 1, 1)] // at least one
    [InlineData(1000, 1, 10)]
    [InlineData(1000, 100_000, 1_000_000)]
    [InlineData(150, 3, 4)]
    public void AnOfferCostsItsShare(int rate, int price, int fee)
    {
        // Only the rate matters for the fee, which is a percentage: 150 percent of 3 is 4.5 and
        // becomes 4. For 5 percent of 1 the result would be 0, but 1 is charged.
        var rules = new CGameTable.AuctionRules(
            FeeRate: rate, OpenLevel: 0, SellerLevel: 0, Places: 0, Period: 0, SaleRate: 0, LeastPrice: 0, MostPrice: 0);
        Assert.Equal(fee, rules.Fee(price));
    }

    [Theory]
    [InlineData(10, 20)]
    [InlineData(315, 90)]
    [InlineData(50, 4)] // narrower than the margins
    public void AWheelRestsInsideItsSection(int middle, int width)
    {
        // The fixed seed gives the same 200 angles in each run, so a failure can be repeated.
        var luck = new Random(1);
        // Half the width to each side is allowed: for a middle of 315 and a width of 90, the wheel
        // may rest from 270 to 360.
        Assert.All(Enumerable.Range(0, 200),
            _ => Assert.InRange(RouletteWheel.RestingAngle(middle, width, luck), middle - (width / 2), middle + (width / 2)));
    }

    /// <summary>
    /// Searches the auction for one item and returns the offers found. If no filter is given, one
    /// is used that takes in the highest grade and isn't bound to a class.
    /// </summary>
    private static List<CNetData.CAuctionData> Offers(LocalWorldPlayer player,
        uint thing = Known.TemperingScroll, CNetData.StAuctionListOption? filter = null)
    {
        filter ??= new CNetData.StAuctionListOption
        {
            byGrade = (byte)EItemGrade.IG_MAX, byJobType = (byte)EPlayerClass.PC_COMMON, byEnchantMaxLevel = 20,
        };
        player.Send(Protocol.CS_AUCTION_LIST_REQ, msg =>
        {
            // The five numbers have to come in this order and before the filter, which adds its
            // own fields behind them.
            foreach (int field in (int[])[(int)CNetData.EAuctionListType.ALT_LIST, 0, 0, (int)thing, -1])
            {
                msg.Add(field);
            }
            filter.Add(msg);
        });
        CNetMsg list = player.Expect(Protocol.SC_AUCTION_LIST_ACK);
        Assert.Equal((0, (int)CNetData.EAuctionListType.ALT_LIST), (list.GetInt(), list.GetInt()));
        // This number isn't compared, but it has to be read to get to the next field.
        list.GetFloat();
        Assert.Equal(1, list.GetInt());
        return list.GetList<CNetData.CAuctionData>();
    }

    /// <summary>
    /// Offers a number of pieces of one stack and returns the result. On success the server also
    /// sends a notice about the new offer, which callers read themselves if they need its number.
    /// </summary>
    private static int Register(LocalWorldPlayer player, ulong thing, int count, int price)
    {
        player.Send(Protocol.CS_AUCTION_REGISTER_REQ, msg =>
        {
            msg.Add(thing);
            msg.Add(count);
            msg.Add(price);
        });
        return player.Expect(Protocol.SC_AUCTION_REGISTER_ACK).GetInt();
    }

    /// <summary>
    /// For requests that consist of one long value, such as an amount of gold or the number of an
    /// offer. Only the first field of the answer is read, so tests that need more of it send and
    /// read by themselves.
    /// </summary>
    private static int Ask(LocalWorldPlayer player, int request, int answer, long value)
    {
        player.Send(request, msg => msg.Add(value));
        return player.Expect(answer).GetInt();
    }
}
