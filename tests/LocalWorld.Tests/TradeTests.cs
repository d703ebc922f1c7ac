/*
 * Tests whatever changes hands: store offers, shop counters, the storage, attendance boards,
 * exchanges and payments. Tests with a player enter the "guest" world, send the request that a
 * client would send, and compare the answer with the purse, bag or account on the server's side.
 * Others read the game data alone and check that its prices fit together. Where something has to
 * last, two worlds are opened one after the other on the same save file. Where a new day matters,
 * the test moves ServerClock on and then calls Tick on StoreRequests, in that order.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Shops, the store and the storage.</summary>
public sealed class TradeTests : IDisposable
{
    /// <summary>
    /// xUnit builds the class anew for each test and each row of a theory, so purchase limits and
    /// stocks start fresh every time.
    /// </summary>
    private readonly TestWorld _world = new("guest");

    public void Dispose() => _world.Dispose();

    [Fact]
    public void PackagesWaitUntilTheyAreTaken()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal((0, 1), Buy(player, 16101, 1));
        // The second number is how many have been bought so far. It stays 1 after this refusal,
        // and is 0 for the two offers below that couldn't be bought at all.
        Assert.Equal(((int)Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT, 1), Buy(player, 16101, 1));
        Assert.Equal(((int)Protocol.ErrorCode.ERR_SHOP_CANT_BUY_STEP, 0), Buy(player, 16902, 1));
        Assert.Equal(((int)Protocol.ErrorCode.ERR_NO_LEVEL, 0), Buy(player, 16301, 1));
        player.Send(Protocol.CS_SAFEBOX_LIST_REQ);
        CNetMsg list = player.Expect(Protocol.SC_SAFEBOX_LIST_ACK);
        Assert.Equal((0, 1), (list.GetInt(), list.GetInt()));
        // Single also shows that the three refused purchases left nothing in the box.
        CNetData.CStoreStorageData kept = Assert.Single(list.GetList<CNetData.CStoreStorageData>());
        // The same package is asked for twice: the first request takes it out, so the second no
        // longer finds it.
        foreach (int result in (int[])[0, (int)Protocol.ErrorCode.ERR_NOT_EXIST_SAFEBOXUID])
        {
            player.Send(Protocol.CS_SAFEBOX_GET_REQ, msg => msg.Add(kept.m_nSafeBoxUID));
            Assert.Equal(result, player.Expect(Protocol.SC_SAFEBOX_GET_ACK).GetInt());
        }
        Assert.Contains(player.Seen, static msg => msg.MsgID == Protocol.SC_ITEM_ADD_ACK);
    }

    /// <summary>The Lamp Pass and the season pass can't be bought again while one is running, because that would have no effect.</summary>
    [Theory]
    [InlineData(15103)]
    [InlineData(16111)]
    public void APassIsSoldOnce(uint pass)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal(0, Buy(player, pass, 1).Result);
        // Noted after the first purchase, so that the comparison shows whether the refused one
        // took diamonds.
        int diamonds = player.Hero.Account.Diamonds;
        Assert.Equal(((int)Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT, diamonds),
            (Buy(player, pass, 1).Result, player.Hero.Account.Diamonds));
    }

    /// <summary>Each store offer has to take its price and give everything that its details name.</summary>
    [Fact]
    public void OffersAreWhatTheySay()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        EPropertType[] money = [EPropertType.GOLD, EPropertType.DIA, EPropertType.MILEAGE, EPropertType.SEASON_COIN];
        IEnumerable<CGameTable.SStoreBase> offers = hero.Zone.Data.Store.Values.Where(static goods => goods.rewardData.Count > 0);
        // One hero buys the offers in turn, so the bag and level are set again for each, and the
        // money is compared with what was there just before.
        Assert.All(offers.OrderBy(static goods => goods.Index), goods =>
        {
            // With an empty bag, what lies in it afterwards is exactly what the offer gave.
            hero.Character.Bag.Clear();
            // Uses the highest level that the offer allows. Where Max_Level is 0, the hero gets
            // level 1.
            hero.Character.Level = (byte)Math.Max(1, goods.Max_Level);
            long[] before = Held();
            // Offers for real money have their own request, which carries no count. Adding one
            // there would change the message.
            bool paid = goods is CGameTable.SStoreDataKRW;
            player.Send(paid ? Protocol.CS_STORE_BUY_PAID_REQ : Protocol.CS_STORE_BUY_REQ, msg =>
            {
                msg.Add(goods.Index);
                if (!paid)
                {
                    msg.Add(1);
                }
            });
            Assert.Equal(0, player.Expect(paid ? Protocol.SC_STORE_BUY_PAID_ACK : Protocol.SC_STORE_BUY_ACK).GetInt());
            // Such goods wait in the box first, so they have to be fetched before the purse and
            // bag are compared. Single fails if an earlier package was left behind.
            if (GoodsRules.IsKept(goods))
            {
                player.Send(Protocol.CS_SAFEBOX_GET_REQ, msg => msg.Add(hero.Character.Kept.Single().Row));
                Assert.Equal(0, player.Expect(Protocol.SC_SAFEBOX_GET_ACK).GetInt());
            }
            // Both sides follow the order of the money array, so the amounts line up by position.
            Assert.Equal(money.Select(type => Gain(goods, type)), Held().Zip(before, static (now, then) => now - then));
            CGameTable.CStoreRewardData[] things =
                [.. goods.rewardData.Where(static reward => reward.Give_Reward_Type == (int)EPropertType.ITEM)];
            Assert.Equal(things.Select(static thing => (thing.Give_Reward_ID, (int)thing.Give_Reward_Value)),
                hero.Character.Bag.Select(static thing => (thing.Index, thing.Count)));
            // A box has to hold the same things, in the same order and number, as the offer's
            // details list for it.
            Assert.All(things.Where(thing => hero.Zone.Data.Boxes.ContainsKey(thing.Give_Reward_ID)), thing =>
                Assert.Equal(hero.Zone.Data.Boxes[thing.Give_Reward_ID].Things.Select(static held => (held.Index, held.Count)),
                    thing.m_fixedItemIndexList.Select(static held => (held.m_nItemIndex, held.m_nMinCount))));
        });

        long[] Held() => [.. money.Select(type => hero.Purse[type])];

        // Works out how much the purse should change for one kind of money. An offer that costs
        // 300 diamonds and gives 1,000 gold and 3 mileage yields +1,000 for gold, -300 for
        // diamonds, +3 for mileage and 0 for season coins. Money that is both price and reward is
        // set off against itself.
        static long Gain(CGameTable.SStoreBase goods, EPropertType type)
        {
            long given = goods.rewardData.Where(reward => reward.Give_Reward_Type == (int)type)
                .Sum(static reward => (long)reward.Give_Reward_Value);
            long mileage = type == EPropertType.MILEAGE ? goods.Get_Mileage : 0;
            long price = type == goods.Use_Money_Type ? goods.Use_Money_Amount : 0;
            return given + mileage - price;
        }
    }

    /// <summary>The best field of the wheel of fortune was as wide as one in eighteen, but was only drawn once in a hundred times.</summary>
    [Fact]
    public void TheWheelIsAsLuckyAsItLooks()
    {
        const int Purchases = 200, Spins = 10;
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        // Enough diamonds for the whole run, so that no purchase fails for lack of money.
        hero.Account.Diamonds = 1_000_000;
        var spins = (CGameTable.SStoreDataInMoney)hero.Zone.Data.Store[Known.TenSpins];
        CGameTable.SRouletteData wheel = hero.Zone.Data.Wheels[spins.Roulette_ID];
        // The answer names a reward by its index, while a section of the wheel belongs to a tier,
        // so this leads from one to the other. ToDictionary throws if two rewards share an index.
        Dictionary<int, int> tiers = hero.Zone.Data.WheelRewards.SelectMany(static rewards => rewards)
            .ToDictionary(static reward => reward.index, static reward => reward.Tier);
        int[] came = new int[wheel.Sections.Length];
        for (int bought = 0; bought < Purchases; bought++)
        {
            // Emptied before each purchase, so that the prizes of 2,000 spins don't pile up.
            hero.Character.Bag.Clear();
            player.Send(Protocol.CS_STORE_BUY_REQ, static msg =>
            {
                msg.Add(Known.TenSpins);
                msg.Add(1);
            });
            CNetMsg won = player.Expect(Protocol.SC_ROULETTE_TURN_ACK);
            Assert.Equal((wheel.Index, 0, Spins), (won.GetInt(), won.GetInt(), won.GetInt()));
            for (int spin = 0; spin < Spins; spin++)
            {
                // Tiers count from 1 and the array from 0. Each spin takes three numbers in the
                // answer, so the other two have to be read as well, or the next spin would start
                // at the wrong place.
                came[tiers[won.GetInt()] - 1]++;
                (int _, int _) = (won.GetInt(), won.GetInt());
            }
        }
        // The widths have to fill the full circle, because the next check divides each by 360 to
        // get its chance.
        Assert.Equal(360, wheel.Sections.Sum(static section => section.Width));
        // The share of spins that a section won may differ from its share of the circle by 0.05. A
        // section 90 wide should get a quarter, or 500 of 2,000 spins, and 400 to 600 are
        // accepted.
        Assert.All(came.Index(),
            tier => Assert.InRange((float)tier.Item / (Purchases * Spins) - wheel.Sections[tier.Index].Width / 360f, -0.05f, 0.05f));
    }

    [Theory]
    [InlineData(163, 463, 16303, 3, 0)]
    [InlineData(163, 463, 16303, 6, (int)Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT)] // five per day
    [InlineData(163, 463, 16301, 41, (int)Protocol.ErrorCode.ERR_NO_ITEM_COUNT)] // the player has 40 stalks of silvergrass
    [InlineData(162, 462, 16202, 5, 0)]
    [InlineData(162, 462, 16202, 6, (int)Protocol.ErrorCode.ERR_NO_ITEM_COUNT)] // the player has 100 red gems
    public void EveryCounterTakesItsOwnMoney(uint store, uint seller, uint product, int count, int result)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // The purchase is sent only after the teleport was answered, so that the player is already
        // at the new place by then.
        _world.Answers.Run("teleport 41,42");
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        player.Send(Protocol.CS_NPC_SHOP_BUY_LIST_REQ, msg =>
        {
            msg.Add(seller);
            msg.Add(store);
            msg.Add(1);
            msg.Add(product);
            msg.Add(count);
        });
        Assert.Equal(result, player.Expect(Protocol.SC_NPC_SHOP_BUY_LIST_ACK).GetInt());
    }

    [Fact]
    public void TheStorekeeperGivesBackWhatWasLeft()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // The largest stack is chosen, because 30 pieces have to be split from it.
        CNetData.CItemData clay = player.Bag().MaxBy(static item => item.m_cCnt)!;
        Assert.Equal(0, Move(player, Protocol.CS_WAREHOUSE_DEPOSIT_REQ, Protocol.SC_WAREHOUSE_DEPOSIT_ACK, clay.m_item_uid, 30));
        CNetMsg added = player.Seen.Last(static msg => msg.MsgID == Protocol.SC_WAREHOUSE_ADD_ACK);
        Assert.Equal((1, player.Uid, 0), (added.GetInt(), added.GetUint(), added.GetInt()));
        // The storage's own message supplies the uid that the withdrawals have to name.
        CNetData.CItemData stored = added.Get<CNetData.CItemData>();
        Assert.Equal((clay.m_item_index, (short)30), (stored.m_item_index, stored.m_cCnt));
        // One more than was stored is refused. The 30 that follow still succeed, so the refusal
        // took nothing from the shelf.
        Assert.NotEqual(0, Move(player, Protocol.CS_WAREHOUSE_WITHDRAW_REQ, Protocol.SC_WAREHOUSE_WITHDRAW_ACK, stored.m_item_uid, 31));
        Assert.Equal(0, Move(player, Protocol.CS_WAREHOUSE_WITHDRAW_REQ, Protocol.SC_WAREHOUSE_WITHDRAW_ACK, stored.m_item_uid, 30));
    }

    /// <summary>There is room on the stacks for each of the two, but not for both.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(0, (int)Protocol.ErrorCode.ERR_WAREHOUSE_NO_SPACE)]
    public void FullShelvesTakeOnlyWhatFitsOnStacks(int free, int result)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        uint clay = player.Bag().MaxBy(static item => item.m_cCnt)!.m_item_index;
        int most = player.Hero.Zone.Data.Items[clay].Stack_Count;
        // With a stack size of 100, the shelf holds 50 and two more lots of 50 are brought. The
        // first would fill the stack, and the second needs a place of its own. An odd stack size
        // is rounded down, so one lot still fits.
        Belonging[] halves = [.. new[] { 1ul, 2ul }.Select(uid => new Goods(clay, most / 2).Made(uid))];
        player.Hero.Character.Bag.AddRange(halves);
        player.Hero.Account.Shelves = [new Goods(clay, most / 2).Made(3)];
        player.Hero.Account.ShelfPlaces = 1 + free;
        player.Send(Protocol.CS_WAREHOUSE_DEPOSIT_REQ, msg =>
        {
            msg.Add(424u);
            msg.Add(halves.Length);
            foreach (Belonging half in halves)
            {
                msg.Add(half.Uid);
                msg.Add(half.Count);
            }
        });
        Assert.Equal(result, player.Expect(Protocol.SC_WAREHOUSE_DEPOSIT_ACK).GetInt());
        // With a free place there are two stacks afterwards. Without one the deposit is refused
        // and the single stack remains.
        Assert.Equal(1 + free, player.Hero.Account.Shelves.Count);
    }

    [Fact]
    public void WhatEachCharacterHadOnItsOwnShelvesIsNowTheAccounts()
    {
        string path = Path.Combine(PathHelper.DataFolder, "accounts.json");
        // Writes a save file in which each character has its own Shelves and ShelfPlaces, which
        // Read has to move to the account.
        File.WriteAllText(path, """
            { "Accounts": [{ "Characters": [
                { "Shelves": [{ "Uid": 7, "Index": 20003, "Count": 5 }], "ShelfPlaces": 60 },
                { "Shelves": [{ "Uid": 8, "Index": 20003, "Count": 1 }], "ShelfPlaces": 55 }] }] }
            """);
        AccountFile file = AccountFile.Read(path);
        file.Save();
        // Checks the account as it was read and once more after saving and reading again, so that
        // the second reading doesn't add the places or things a second time.
        foreach (Account account in (Account[])[Assert.Single(file.Accounts), Assert.Single(AccountFile.Read(path).Accounts)])
        {
            Assert.Equal([(7ul, 5), (8ul, 1)], account.Shelves.Select(static thing => (thing.Uid, thing.Count)));
            // A shelf has 50 places to begin with, so 60 and 55 contain 10 and 5 extra ones. These
            // are added to a single 50, which makes 65, and not 115.
            Assert.Equal(65, account.ShelfPlaces); // 15 further places were paid for
        }
    }

    [Fact]
    public void AfterTenGiftsThePotHasEnoughForToday()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // Runs eleven times: gifts 0 to 9 are accepted, and gift 10 is refused.
        for (int gift = 0; gift <= 10; gift++)
        {
            player.Send(Protocol.CS_NPC_EVENT_ACTION_REQ, static msg =>
            {
                msg.Add(466);
                msg.Add((int)ERewardNpcSubType.RNST_DONATION_POT);
            });
            Assert.Equal(gift < 10 ? 0 : (int)Protocol.ErrorCode.ERR_NO_USE_TODAY,
                player.Expect(Protocol.SC_NPC_EVENT_ACTION_ACK).GetInt());
        }
        GameData data = player.Hero.Zone.Data;
        // otherwise the effect would end at once
        Assert.All(data.GiftRewards.Values, thanks => Assert.True(data.Buffs[thanks.Reward_Buff].Buff_Time > 0));
    }

    [Fact]
    public void EachMorningBringsStampsAndNewcomersGetTheirsOnce()
    {
        const int Newbie = (int)EAttendanceType.NEWBIE, Event = (int)EAttendanceType.EVENT;
        using var player = new LocalWorldPlayer(_world).Enter();
        foreach ((int board, int days) in ((int, int)[])[(Newbie, 3), (Event, 5)])
        {
            // LastDay is today, so neither board has a stamp to collect yet, and both are told
            // with 0.
            player.Hero.Character.Attendance[board] = new Board { Type = board, Group = board, Days = days, LastDay = Purchases.Today };
        }
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ, msg => msg.Add(player.Uid));
        Assert.Equal([(Newbie, 0), (Event, 0)], Boards());
        ServerClock.Set(ServerClock.Now + (24 * 3600));
        // Tick makes the server notice that the day has changed. After that the event board can be
        // stamped, and the newcomers' board, whose rewards are used up, is no longer told.
        _world.World.Get<StoreRequests>().Tick(0);
        Assert.Equal([(Event, 1)], Boards());

        (int, int)[] Boards() =>
            [.. player.Expect(Protocol.SC_PLAYER_ATTENDANCE_DATA_NOTI).GetList<CNetData.StAttendanceInfo>()
                .Select(static board => (board.m_nAttendanceType, board.m_nCheckAble))];
    }

    /// <summary>New attendance boards only appeared at the next login after a level up.</summary>
    [Fact]
    public void ALevelBeginsTheBoardsThatWaitedForIt()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        CGameTable.SAttendanceGroupSet board = player.Hero.Zone.Data.Boards.Values.First(static group =>
            group.Attendance_Type == (int)EAttendanceType.EVENT);
        // Adds up the experience of the levels from 1 to the one that the board asks for, so for
        // level 3 that of 1, 2 and 3. It is given in one go and without a new login, so the level
        // up itself has to announce the board.
        player.Hero.Earn(
            Enumerable.Range(1, board.Attendance_Level)
                .Sum(level => (long)player.Hero.Zone.Data.Level(player.Hero.Character.Class, level).Exp),
            0, ExpMoneyAddType.ET_SVR);
        Assert.Contains(player.Expect(Protocol.SC_PLAYER_ATTENDANCE_DATA_NOTI).GetList<CNetData.StAttendanceInfo>(),
            told => told.m_nAttendanceGroupIndex == board.Group_Index);
    }

    /// <summary>Players with a board of last year's event got none this year, and missed all later messages of the login.</summary>
    [Fact]
    public void TheBoardOfAPastEventMakesRoomForTheNext()
    {
        const int Event = (int)EAttendanceType.EVENT, Newbie = (int)EAttendanceType.NEWBIE, Gone = 99;
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Hero.Character.Level = 10;
        foreach (int type in (int[])[Event, Newbie])
        {
            // Both boards point to a group that is gone. The login has to cope with the two of
            // them and still send its notification.
            player.Hero.Character.Attendance[type] = new Board { Type = type, Group = Gone, Days = 3 };
        }
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ, msg => msg.Add(player.Uid));
        List<CNetData.StAttendanceInfo> boards = player.Expect(Protocol.SC_PLAYER_ATTENDANCE_DATA_NOTI)
            .GetList<CNetData.StAttendanceInfo>();
        // The old board had 3 days. Day 0 shows that a new one took its place, and Single that the
        // old one isn't told beside it.
        Assert.Equal(0, boards.Single(static board => board.m_nAttendanceType == Event).m_nAttendanceDayIndex);
    }

    /// <summary>Pages that were open overnight still showed the state of yesterday, or of last week.</summary>
    [Theory]
    [InlineData(Protocol.SC_PLAYER_DICE_EVENT_INFO_ACK)]
    [InlineData(Protocol.SC_BINGO_DATA_ACK)]
    [InlineData(Protocol.SC_USER_BANK_INFO_ACK)]
    [InlineData(Protocol.SC_GUILD_RACE_INFO_ACK)]
    [InlineData(Protocol.SC_PLAYER_MY_PK_RANK_ACK)]
    public void TheMorningTellsWhatBeginsAnew(int told)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ, msg => msg.Add(player.Uid));
        // The login has to be over before the clock moves, so that the day changes for a player
        // who is already in the world.
        player.Expect(Protocol.SC_PLAYER_ATTENDANCE_DATA_NOTI);
        ServerClock.Set(ServerClock.Now + (24 * 3600));
        _world.World.Get<StoreRequests>().Tick(0);
        player.Expect(told);
    }

    /// <summary>After a missed day, the count of days in a row ended with its board, so players never got the reward for three days in a row.</summary>
    [Theory]
    [InlineData(7, 2, 1, 1, 3)]
    [InlineData(7, 7, 1, 1, 1)] // all rewards were given
    [InlineData(3, 3, 2, 4, 1)]
    public void DaysInARowGoOnFromOneBoardIntoTheNext(int days, int inARow, int daysAgo, int daysThen, int inARowThen)
    {
        const int Daily = (int)EAttendanceType.DAILY;
        using var player = new LocalWorldPlayer(_world).Enter();
        // A daily board has 7 days. In the first row it is full after 2 days in a row, and the
        // stamp was yesterday: the next board begins at day 1, and the row grows to 3. In the last
        // row a day was missed: the board goes on from 3 to 4, but the row begins again at 1.
        player.Hero.Character.Attendance[Daily] = new Board
        {
            Type = Daily, Group = 1, Days = days, InARow = inARow, LastDay = Purchases.Today - daysAgo,
        };
        player.Send(Protocol.CS_PLAYER_ATTENDANCE_CHECK_REQ, static msg => msg.Add(1));
        CNetMsg answer = player.Expect(Protocol.SC_PLAYER_ATTENDANCE_CHECK_ACK);
        Assert.Equal(0, answer.GetInt());
        CNetData.StAttendanceInfo board = answer.Get<CNetData.StAttendanceInfo>();
        Assert.Equal((daysThen, inARowThen), (board.m_nAttendanceDayIndex, board.m_nAttendanceSeqDayIndex));
    }

    /// <summary>Players who change their class need a way to reset their stat points.</summary>
    [Fact]
    public void WhatTakesStatPointsBackIsSoldForGold()
    {
        GameData data = _world.World.Data!;
        // Both conditions have to hold for the same goods: a price in gold, and an item that
        // resets stat points.
        Assert.Contains(data.StoreGoods.Values.SelectMany(static goods => goods),
            goods => goods.Money_Type == EPropertType.GOLD && data.Items[goods.Item_Id].ItemSubType == EItemSubType.ICT_RESET_AP);
    }

    /// <summary>Players aren't asked before a sale, so they can still buy the item back the next day.</summary>
    [Fact]
    public void WhatWasSoldCanBeHadBackTheNextDay()
    {
        string file = PathHelper.CachPath("sold.json");
        // Player and world are closed at the end of this block, before the second world opens the
        // same file.
        using (var world = new TestWorld(saveFile: file))
        using (var player = new LocalWorldPlayer(world).Enter())
        {
            player.Hero.Bag.Give([new Goods(Known.RiverClay, 30), new Goods(Known.FerrySword)]);
            // The two things just given are the last in the bag: first the stack of clay, then the
            // sword.
            ulong[] things = [.. player.Hero.Character.Bag.TakeLast(2).Select(static thing => thing.Uid)];
            // Clay is sold 30 times, one piece at a time, and the sword last. These are 31 sales,
            // so the sword has to be among those that are remembered even if the list is cut.
            foreach (ulong thing in Enumerable.Repeat(things[0], 30).Append(things[1])) // only the oldest are forgotten
            {
                player.Send(Protocol.CS_NPC_SHOP_SELL_LIST_REQ, msg =>
                {
                    msg.Add(Known.TurnipsOldThings);
                    msg.Add(1);
                    msg.Add(thing);
                    msg.Add(1);
                });
                Assert.Equal(0, player.Expect(Protocol.SC_NPC_SHOP_SELL_LIST_ACK).GetInt());
            }
        }
        using var nextDay = new TestWorld(saveFile: file);
        using var back = new LocalWorldPlayer(nextDay).Enter();
        back.Send(Protocol.CS_NPC_SHOP_REBUY_ITEM_LIST_REQ);
        CNetMsg list = back.Expect(Protocol.SC_NPC_SHOP_REBUY_ITEM_LIST_ACK);
        Assert.Equal(0, list.GetInt());
        // The sword is looked up by its item number, and its uid is taken from the list, because
        // the repurchase names the sold thing by that uid.
        CNetData.CItemData sold = list.GetList<CNetData.CItemData>().Single(static thing => thing.m_item_index == Known.FerrySword);
        back.Send(Protocol.CS_NPC_SHOP_REBUY_REQ, msg =>
        {
            msg.Add(Known.TurnipsOldThings);
            msg.Add(1);
            msg.Add(sold.m_item_uid);
        });
        Assert.Equal(0, back.Expect(Protocol.SC_NPC_SHOP_REBUY_ACK).GetInt());
        Assert.Contains(back.Hero.Character.Bag, static thing => thing.Index == Known.FerrySword);
    }

    [Fact]
    public void WhatWasSaidAboutAThingStandsThereTheNextDay()
    {
        string file = PathHelper.CachPath("said.json");
        using (var world = new TestWorld(saveFile: file))
        using (var player = new LocalWorldPlayer(world).Enter())
        {
            // The newest comment that was there before the player wrote one. It gets the vote, and
            // its place in the list changes later.
            CNetData.CBoardCommentCLI latest = Latest(player)[0];
            player.Send(Protocol.CS_PLAYER_BOARD_VOTE_CHANGE_REQ, msg =>
            {
                msg.Add(latest.m_nCommentID);
                msg.Add((int)CNetData.EVoteType.VOTE_LIKE);
            });
            player.Send(Protocol.CS_PLAYER_BOARD_COMMENT_ADD_REQ, static msg =>
            {
                msg.Add(Known.FerrySword);
                msg.Add((byte)2);
                msg.Add("Mm", 2);
            });
            Assert.Equal(0, player.Expect(Protocol.SC_PLAYER_BOARD_COMMENT_ADD_ACK).GetInt());
        }
        using var nextDay = new TestWorld(saveFile: file);
        using var back = new LocalWorldPlayer(nextDay).Enter();
        List<CNetData.CBoardCommentCLI> there = Latest(back);
        // The newest comment comes first, so the player's own one is at 0 and has pushed the one
        // with the vote to 1.
        Assert.Equal(("Mm", CNetData.EVoteType.VOTE_LIKE), (there[0].m_chComment, there[1].m_byVote));

        static List<CNetData.CBoardCommentCLI> Latest(LocalWorldPlayer player)
        {
            player.Send(Protocol.CS_PLAYER_BOARD_COMMENT_LIST_REQ, static msg =>
            {
                msg.Add(Known.FerrySword);
                msg.Add((int)CNetData.ECommentSortType.CST_RECENT);
                msg.Add(0);
            });
            CNetMsg list = player.Expect(Protocol.SC_PLAYER_BOARD_COMMENT_LIST_ACK);
            // Two numbers stand before the list. They have to be read past, or GetList would start
            // at the wrong place.
            list.GetUint();
            list.GetInt();
            return list.GetList<CNetData.CBoardCommentCLI>();
        }
    }

    /// <summary>A character of the story says so, and sends all players there.</summary>
    [Fact]
    public void SesameBuysEveryStoneForRedGems()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        CGameTable.SItemData[] stones = [.. _world.World.Data!.Items.Values.Where(static item =>
            item.Item_Type == EItemType.IT_SOUL_STONE)];
        // Give has to report success for the whole lot, since a stone that didn't fit would be
        // missing from the sale.
        Assert.Equal(0, (int)player.Hero.Bag.Give([.. stones.Select(static stone => new Goods(stone.Index, 1))]));
        // Last picks the stone just given, in case the character already had one of the same kind.
        ulong[] things = [.. stones.Select(stone => player.Hero.Character.Bag.Last(thing => thing.Index == stone.Index).Uid)];
        long gems = player.Hero.Purse[EPropertType.REDGEM];
        player.Send(Protocol.CS_NPC_SHOP_SELL_LIST_REQ, msg =>
        {
            msg.Add(Known.TheRedDrawer);
            msg.Add(things.Length);
            Array.ForEach(things, thing =>
            {
                msg.Add(thing);
                msg.Add(1);
            });
        });
        Assert.Equal(0, player.Expect(Protocol.SC_NPC_SHOP_SELL_LIST_ACK).GetInt());
        // Each stone should bring 1 to 10 gems on average, so 20 stones have to bring between 20
        // and 200.
        Assert.InRange(player.Hero.Purse[EPropertType.REDGEM] - gems, things.Length, things.Length * 10);
    }

    /// <summary>Each subject checked and took the parts of a price by itself. Two equal parts passed if there was enough for one.</summary>
    [Theory]
    [InlineData(50, 3, 3, ERR_SUCCESS, ERR_SUCCESS)]
    [InlineData(50, 3, 3, ERR_INVEN_NO_SPACE, ERR_INVEN_NO_SPACE)]
    [InlineData(101, 3, 3, ERR_SUCCESS, ERR_NO_GOLD)]
    [InlineData(50, 4, 3, ERR_SUCCESS, ERR_NO_ITEM_COUNT)]
    internal void APriceOfSeveralPartsIsPaidWholeOrNotAtAll(
        int gold, int clay, int moreClay, Protocol.ErrorCode purchase, Protocol.ErrorCode result)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        hero.Character.Gold = 100;
        // Takes away the clay that the character starts with, so that exactly 6 pieces remain
        // after the gift.
        hero.Bag.TakeFree(Known.RiverClay, hero.Bag.CountFree(Known.RiverClay));
        hero.Bag.Give(new Goods(Known.RiverClay, 6));
        // The clay is named in two parts on purpose. 3 and 3 use up the 6 pieces, while 4 and 3
        // need 7, although each part alone could be paid.
        Cost[] price = [new(Known.RiverClay, clay), new(EPropertType.GOLD, gold), new(Known.RiverClay, moreClay)];
        // The callback stands for the purchase itself. If it reports an error, Pay has to return
        // that error and leave the price with the hero.
        Assert.Equal(result, hero.Pay(price, () => purchase));
        // There are two possible ends: 50 gold and no clay are left, or the 100 gold and 6 pieces
        // are untouched.
        Assert.Equal(result == ERR_SUCCESS ? (50, 0) : (100, 6), (hero.Character.Gold, hero.Bag.CountFree(Known.RiverClay)));
    }

    /// <summary>Neither the rewards of the season pass nor exchanged items may be sold for more than they cost.</summary>
    [Fact]
    public void NothingThatCostsDiamondsSellsForMore()
    {
        const uint Pass = Known.PassForLateBoats, Purse = Known.PurseOfGold;
        GameData data = _world.World.Data!;
        CGameTable.SStoreBase purse = data.Store[Purse];
        // No single reward of the season pass may be worth more diamonds than the whole pass
        // costs.
        Assert.All(data.Planks, plank => Assert.InRange(Worth(plank.RewardItem.ItemIndex), 0, data.Store[Pass].Use_Money_Amount));
        // Pairs the things that can be given with those that can be wanted in the same group, at
        // each enchant level in the data. Level 0 is added, and Distinct removes it if it was
        // there already.
        var changes = from given in data.ExchangeGroups.Given
                      from wanted in data.ExchangeGroups.Wanted
                      where given.Value == wanted.Value
                      from level in data.Enchants.Keys.Select(static step => step.Item2).Append(0).Distinct()
                      select (Given: given.Key, Wanted: wanted.Key, Group: given.Value, Level: level);
        Assert.All(changes, change =>
        {
            bool isRune = data.Runes.Contains(change.Given);
            int price = ExchangeRules.Price(data.ExchangeCosts, change.Group, change.Level, soul: false, isRune);
            // What an exchange gains in worth may not exceed its price in diamonds. A loss of
            // whatever size is fine, so the range has no lower end.
            Assert.InRange(Worth(change.Wanted) - Worth(change.Given), int.MinValue, price);
        });

        // Gives the worth in diamonds, by the better of two ways: the auction or a sale for gold.
        // Gold is converted at the rate of the purse: if 10,000 gold cost 100 diamonds, a thing
        // that sells for 5,000 is worth 50. Things that are unknown or can't be sold for gold
        // count as 0 in the second way.
        int Worth(uint thing) =>
            Math.Max(AuctionRequests.Worth(data, thing),
                data.Items.GetValueOrDefault(thing) is { Sell_Check: true, Sell_Moeny_Type: EPropertType.GOLD } row
                    ? row.Sell_Price * purse.Use_Money_Amount / purse.rewardData[0].Give_Reward_Value
                    : 0);
    }

    /// <summary>Players save gold for this weapon until level 19, so it mustn't be much cheaper with the diamonds that everybody has.</summary>
    [Fact]
    public void WhatGoldIsSavedForCostsAsManyDiamondsAsItsLikeAtTheMarket()
    {
        const uint Purse = Known.PurseOfGold;
        const int Market = 300;
        GameData data = _world.World.Data!;
        CGameTable.SStoreBase purse = data.Store[Purse];
        // Divides before it multiplies, so only full purses count: 25,000 gold at 10,000 for 100
        // diamonds make 200, not 250. Rounding down makes the check stricter, since the result has
        // to reach the market price.
        long diamonds =
            data.Recipes[(Known.LamplightersSword, 0)]!.MoneyValue / purse.rewardData[0].Give_Reward_Value * purse.Use_Money_Amount;
        Assert.InRange(diamonds, Market, int.MaxValue);
    }

    /// <summary>
    /// The local world accepts every payment, and diamonds belong to the whole account. So each offer for real money needs a
    /// limit that new characters don't reset.
    /// </summary>
    [Fact]
    public void WhatCostsRealMoneyIsntHadWithoutEnd()
    {
        uint[] paid = [.. _world.World.Data!.Store.Values.OfType<CGameTable.SStoreDataKRW>().Select(static goods => goods.Index)];
        // Without offers, the checks below would pass without having bought anything.
        Assert.NotEmpty(paid);
        using (var first = new LocalWorldPlayer(_world).Enter())
        {
            Assert.All(paid, goods => Assert.Equal((0, 1), Pay(first, goods)));
            // The offers are bought again in a second round. The count has to stay at 1, so a
            // refused payment isn't recorded as a purchase.
            Assert.All(paid, goods => Assert.Equal(((int)Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT, 1), Pay(first, goods)));
            // Without its characters the account has to start with a new one at the next login,
            // while the purchases stay with the account.
            first.Hero.Account.Characters.Clear();
        }
        using var next = new LocalWorldPlayer(_world).Enter();
        Assert.All(paid, goods => Assert.Equal(((int)Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT, 1), Pay(next, goods)));
        next.Send(Protocol.CS_STORE_BUY_COUNT_LIST_REQ);
        CNetMsg counts = next.Expect(Protocol.SC_STORE_BUY_COUNT_LIST_ACK);
        Assert.Equal(0, counts.GetInt());
        // The new character is told about the earlier purchases as well. Both sides are sorted,
        // because the order of the list doesn't matter.
        Assert.Equal(paid.Order(), counts.GetList<CNetData.CStoreItemCountInfo>().Select(static goods => goods.nStoreIndex).Order());

        static (int, int) Pay(LocalWorldPlayer player, uint goods)
        {
            player.Send(Protocol.CS_STORE_BUY_PAID_REQ, msg => msg.Add(goods));
            CNetMsg answer = player.Expect(Protocol.SC_STORE_BUY_PAID_ACK);
            return (answer.GetInt(), answer.GetInt());
        }
    }

    /// <summary>
    /// Returns the result and the number bought so far. The answer carries both even after a
    /// refusal, so tests can compare them as a pair.
    /// </summary>
    private static (int Result, int Bought) Buy(LocalWorldPlayer player, uint goods, int count)
    {
        player.Send(Protocol.CS_STORE_BUY_REQ, msg =>
        {
            msg.Add(goods);
            msg.Add(count);
        });
        CNetMsg answer = player.Expect(Protocol.SC_STORE_BUY_ACK);
        return (answer.GetInt(), answer.GetInt());
    }

    /// <summary>
    /// Moves one lot to or from the storage. Deposit and withdrawal have the same layout, so the
    /// caller chooses the direction by the pair of request and answer.
    /// </summary>
    private static int Move(LocalWorldPlayer player, int request, int answer, ulong thing, int count)
    {
        player.Send(request, msg =>
        {
            msg.Add(424u);
            msg.Add(1);
            msg.Add(thing);
            msg.Add(count);
        });
        return player.Expect(answer).GetInt();
    }
}
