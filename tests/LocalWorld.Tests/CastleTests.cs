/*
 * Plays a local game world through client requests and checks the rules for castles: bidding,
 * income and tax, gate repair, the ruler's crown, and the hiring of helpers for a war. Except for
 * the week count, which works on a bare Castle under a set clock, each test builds its own
 * TestWorld and enters one or two players. Commands run through world.Answers jump to a state such
 * as a castle taken or the bids closed, and World.Pass moves the world on. The private helpers at
 * the end write a request's values in order, take the matching answer and skip to the value
 * wanted, so they depend on the exact layout of each message.
 */
using Tiv.LocalWorld.Game;
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Castles: bids, tax, and hired helpers for their wars.</summary>
public sealed class CastleTests
{
    /// <summary>
    /// Map ids of three castles. The list entries are matched to them by m_nMapID, and the same
    /// numbers go into requests and into commands such as "castle take".
    /// </summary>
    private const int Weir = 10199, Rope = 10399, Salt = 10499;

    /// <summary>
    /// Follows one guild's gold through a series of bids. A raised bid costs the difference to the
    /// former one, not the whole sum again.
    /// </summary>
    [Fact]
    public void AGuildBidsForOneCastleAndPaysTheDifference()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        // An otherwise valid bid is refused while the week's upkeep is unpaid, so the payment has
        // to come before the table of bids.
        Assert.Equal(ERR_GUILD_UNPAID_UPKEEPGOLD, Bid(player, Weir, 3000));
        player.Send(Protocol.CS_GUILD_UPKEEPGOLD_PAY_REQ);
        player.Expect(Protocol.SC_GUILD_UPKEEPGOLD_PAY_ACK);
        // Read after the upkeep is paid, so that the bids alone explain the later difference.
        long before = Castle(player, Weir).m_lMyGuildGold;
        (int Castle, long Gold, Protocol.ErrorCode Result)[] bids =
        [
            (Salt, 3000, ERR_NO_BID_TIME), (Weir, 999, ERR_NO_MIN_BID_GOLD), (Weir, 9_000_000, ERR_NO_GOLD), (Weir, 3000, ERR_SUCCESS),
            (Weir, 3000, ERR_NO_MIN_BID_GOLD), (Rope, 3000, ERR_NO_DUPL_BID), (Weir, 4000, ERR_SUCCESS),
        ];
        // The order of the bids matters, because each result depends on those before it. 3000
        // succeeds at Weir once, the same 3000 is then too low, Rope is refused because the guild
        // already bids at Weir, and 4000 succeeds as a raise.
        Assert.All(bids, bid => Assert.Equal(bid.Result, Bid(player, bid.Castle, bid.Gold)));
        SiegeWarfareInfo castle = Castle(player, Weir);
        // Two bids succeeded, 3000 and then 4000, but the guild has paid 4000 in total and not
        // 7000: the raise took just 1000 more.
        Assert.Equal((4000, before - 4000, EMyGuildBidState.e_State_Process),
            (castle.m_lMyGuildBidGold, castle.m_lMyGuildGold, castle.m_eMyGuildBidState));
        Assert.All(castle.m_listBidCountInfo, bid => Assert.Equal("SlowBoat", bid.m_strGuildName)); // the bids of others are secret

        // The start arrives as a server time, while the castle list holds a day number and a clock
        // number. DayOfWeek counts from Sunday as 0, so one is added, and 20:30 would become 20 *
        // 100 + 30 = 2030.
        DateTime begins = GameTimer.ServerTimeToDateTime(player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_TIME_ACK)
            .Get<CSiegeWarJoinInfo>().m_nSiegeWarStartTime);
        // the same time as in the window
        Assert.Equal(((int)begins.DayOfWeek + 1, begins.Hour * 100 + begins.Minute), (castle.m_nStartDay, castle.m_nStartTime));
    }

    /// <summary>
    /// With two guilds of players, the bids closed ten seconds after the first one, although the window showed more than an hour.
    /// Guilds of neighbours also took the place of the lower bid.
    /// </summary>
    [Fact]
    public void AnotherPlayersGuildHasTimeToBidAsWell()
    {
        const int WindowsAskAfter = 30;
        using var world = new TestWorld("captain");
        using var rival = new LocalWorldPlayer(world, "rival").Enter();
        // The rival has to leave the present guild first, since the test needs two guilds that are
        // each led by a player.
        world.World.Guilds.Leave(rival.Hero.Guild!, rival.Uid);
        Guild theirs = world.World.Guilds.Found("Rivals", 1, rival.Hero);
        theirs.Level = 10;
        theirs.Fund = 9000;
        // Marks the upkeep of the current week as paid directly in the guild, where the other
        // player sends a request for it.
        theirs.PaidWeek = GuildBook.Week;
        theirs.Members[0].ThisWeek.Add(500, (int)ENpcShopResetType.NSRT_WEEKLY);
        using var player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_GUILD_UPKEEPGOLD_PAY_REQ);
        Assert.Equal(ERR_SUCCESS, Bid(player, Weir, 3000));
        // A bid below another guild's 3000 is accepted: a bid has to beat the guild's own former
        // bid, not those of its rivals.
        Assert.Equal(ERR_SUCCESS, Bid(rival, Weir, 1500));
        world.World.Pass(WindowsAskAfter);
        // After the first 30 the bidding must still be open, and after the second 30, at 60 in
        // total, it must be closed. Together the two checks fix the closing time between these
        // points.
        Assert.Equal(ESiegeWarfareProcessState.e_Bid_Going, Castle(rival, Weir).m_eSiegeWarfareProcessState);
        world.World.Pass(WindowsAskAfter);
        Castles castles = world.World.Get<Castles>();
        Assert.NotEqual(ESiegeWarfareProcessState.e_Bid_Going, castles.Phase(Weir));
        // The attackers are ordered by their bids, 3000 before 1500. Take(2) leaves out whoever
        // follows, so the test says nothing about further places.
        Assert.Equal([player.Hero.Guild!.Uid, theirs.Uid], castles.Attackers(Weir).Take(2));
    }

    /// <summary>The gold also has to come back if the world is stopped before the end of the war.</summary>
    [Fact]
    public void AnOutbidGuildHasItsGoldBackOnce()
    {
        const uint Outbid = 702;
        string file = PathHelper.CachPath("world.json");
        long fund = 0;
        // Both rounds use the same save file. The first places the bids and closes them, and the
        // second opens the saved world and closes again, which would show a second refund.
        for (int day = 0; day < 2; day++)
        {
            using var world = new TestWorld(saveFile: file);
            Guild guild = world.World.Guilds.Find(Outbid)!;
            if (day == 0)
            {
                // The bid is put straight into the castle's list without charging the guild, so
                // its return raises the fund by 3000. The sum is worked out in the first round
                // only, because the second must end with the same fund.
                fund = guild.Fund + 3000;
                // Three guilds bid more than 3000, by 1, 2 and 3 gold, which leaves the guild
                // under test in fourth place and out of the war.
                world.World.Guilds.Castle(Weir)!.Bids
                    .AddRange(new (uint Guild, long Gold)[] { (Outbid, 3000), (705, 3001), (706, 3002), (707, 3003) }
                        .Select(static bid => new CastleBid { Guild = bid.Guild, Gold = bid.Gold }));
            }
            using var player = new LocalWorldPlayer(world).Enter();
            player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
            Assert.True(world.Answers.Run("castle close"));
            Assert.NotEqual(ESiegeWarfareProcessState.e_Bid_Going, Castle(player, Weir).m_eSiegeWarfareProcessState);
            Assert.Equal(fund, guild.Fund);
        }
    }

    /// <summary>For a castle without a battlefield, only the highest bid counts. If its guild has been disbanded, nobody holds the castle.</summary>
    [Fact]
    public void ACastleWithoutGroundGoesToTheHighestBid()
    {
        const uint SlowBoat = 702, Gone = 899;
        using var world = new TestWorld("porter");
        using var player = new LocalWorldPlayer(world).Enter();
        Castle castle = world.World.Guilds.Castle(Rope)!;
        // The highest bid, 3001, belongs to a guild id that no longer exists, and the living guild
        // is just below it with 3000. The castle must not pass to the second bidder instead.
        castle.Bids.AddRange([new CastleBid { Guild = Gone, Gold = 3001 }, new CastleBid { Guild = SlowBoat, Gold = 3000 }]);
        long fund = world.World.Guilds.Find(SlowBoat)!.Fund;
        world.World.Get<Castles>().Greet(player.Hero);
        Assert.True(world.Answers.Run("castle close"));
        world.World.Pass(1);
        // Keeper 0 means that nobody holds the castle. The losing 3000 was never taken from the
        // fund, as the bid was added directly, so its return shows as a gain of 3000.
        Assert.Equal((0u, fund + 3000), (castle.Keeper, world.World.Guilds.Find(SlowBoat)!.Fund));
    }

    /// <summary>The bonus for a further week was paid for each war, and not at all for a week without one.</summary>
    [Fact]
    public void EachWeekOfAStreakPaysOnce()
    {
        const int EachWeek = 500;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild guild = player.Hero.Guild!;
        long fund = guild.Fund;
        world.Answers.Run($"castle take {Rope}");
        world.World.Pass(1);
        world.Answers.Run($"castle take {Rope}"); // defended against others
        world.World.Pass(1);
        // The castle was taken twice, but both times fall into the same week of holding, so the
        // bonus of 500 is there once.
        Assert.Equal(fund + EachWeek, guild.Fund);
        // Moving the start back by seven days makes this the second week in a row without another
        // war. That week pays 2 * 500, so the fund has grown by 500 + 1000 = 1500 in all.
        world.World.Guilds.Castle(Rope)!.KeptSince -= 7;
        world.World.Pass(1);
        Assert.Equal(fund + EachWeek + 2 * EachWeek, guild.Fund);
    }

    /// <summary>The tax of domains was shown as income, but never paid.</summary>
    [Fact]
    public void WhatDomainsPayComesIn()
    {
        const int Rate = 9;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run($"castle take {Rope}");
        Castle castle = world.World.Guilds.Castle(Rope)!;
        // Takes the first domain that belongs to Rope's continent. The list answer is later read
        // at its first entry, so both have to mean the same domain; the check of the tax rate
        // would show a mismatch.
        uint domain = world.World.Data!.Wars.Domains.GetKeyList()
            .First(key => world.World.Data.Wars.Domains.GetValue(key).Domain_Continent == Rope);
        Ask(Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_DOMAINTAX_CHANGE_REQ, 0, (int)Rope, (int)domain, Rate);
        CNetMsg changed = player.Expect(Protocol.SC_DOMAIN_TAX_RATE_CHANGE_NOTI_ACK);
        Assert.Equal((domain, Rate), (changed.GetUint(), changed.GetInt())); // the domain's own window shows the same tax
        Ask(Protocol.CS_SIEGEWARFARE_DOMAIN_LIST_REQ, 0, (int)Rope);
        CNetMsg list = player.Expect(Protocol.SC_SIEGEWARFARE_DOMAIN_LIST_ACK);
        (_, _, _) = (list.GetInt(), list.GetInt(), list.GetInt());
        // Three numbers stand before the entries and were skipped above. The next step remembers
        // the castle's gold and moves its last counted day back by one, so that exactly one day of
        // income is due.
        CNetData.SiegeWarfareDomainPrizeMoneyInfo told = list.Get<CNetData.SiegeWarfareDomainPrizeMoneyInfo>();
        (long gold, castle.CountedOn) = (castle.Gold, castle.CountedOn - 1);
        // Asking for the castle's window makes it count the day that is due, so the gold is
        // compared after this request.
        Ask(Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_REQ, 0, (int)Rope, 0);
        Assert.Equal(Rate, told.m_nTaxRate);
        // The day's income is the castle's own gold plus what the list announced for the domain,
        // so the amount shown and the amount paid must agree.
        Assert.Equal(gold + castle.GoldADay + told.m_lGoldComeToday, castle.Gold);

        // Within this test the local function hides the class's Ask. It sends without reading an
        // answer, because the answers here are read in different ways.
        void Ask(int request, params int[] numbers) => player.Send(request, msg => Array.ForEach(numbers, msg.Add));
    }

    /// <summary>
    /// The tax can be set and shared by the guild that holds the castle, and a second sharing on
    /// the same day is refused.
    /// </summary>
    [Fact]
    public void TheTaxOfACastleIsSharedOnceADay()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        // The same rate of 7 is accepted further down, so the refusal here comes from not holding
        // the castle and not from the value.
        Assert.Equal(ERR_NO_PERMISSION, SetTax(player, 7));
        Assert.True(world.Answers.Run($"castle take {Rope}"));
        player.Expect(Protocol.SC_GUILD_MYINFO_ACK);
        // A rate of 21 is above what is allowed. It is tried once the castle is held, as the
        // missing permission would otherwise hide this result.
        Assert.Equal(ERR_WRONG_PARAMETER, SetTax(player, 21));
        Assert.Equal(ERR_SUCCESS, SetTax(player, 7));
        Assert.Equal(ERR_SUCCESS, ShareOut(player));
        Assert.Equal(ERR_SIEGE_TAX_SHARE_ONEDAY_ONETIME, ShareOut(player));
        // The share is announced through the post box. Seen is searched because this message comes
        // besides the answers that were asked for.
        Assert.Contains(player.Seen, static msg => msg.MsgID == Protocol.SC_POST_BOX_ADD_NOTI);
    }

    /// <summary>
    /// Income that is counted late must be split at the turn of the week instead of going wholly to
    /// the week in which it is counted.
    /// </summary>
    [Fact]
    public void WhatCameInWhileNobodyPlayedBelongsToTheWeekOfItsDays()
    {
        try
        {
            var wednesday = new DateTimeOffset(2027, 1, 6, 18, 0, 0, TimeSpan.Zero);
            ServerClock.Set(wednesday.ToUnixTimeSeconds());
            var castle = new Castle();
            castle.Take(702);
            // The first count covers the Wednesday on which the castle was taken. The next one, a
            // week later, has to make up for seven days at once.
            castle.Count(0, 0);
            ServerClock.Set(wednesday.AddDays(7).ToUnixTimeSeconds());
            castle.Count(0, 0);
            // Eight days are counted, from one Wednesday to the next, both included. Wednesday to
            // Sunday gives 5 days for last week, and Monday to Wednesday gives 3 for this one.
            // Dividing by GoldADay turns the gold back into days.
            Assert.Equal((8, 3, 5), (castle.Gold / castle.GoldADay, castle.WeeksGold.Now / castle.GoldADay, castle.DaysLastWeek));
        }
        finally
        {
            // The clock is shared by the whole process, so it is reset even when a check fails;
            // other tests would otherwise run at the time set here.
            ServerClock.Set(0);
        }
    }

    /// <summary>
    /// A fallen gate counts as open, so a request to move it changes nothing, and it takes a paid
    /// repair to bring it back.
    /// </summary>
    [Fact]
    public void ARuinedGateIsMendedForGoldOnly()
    {
        const uint Yard = 10198;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Assert.True(world.Answers.Run("castle take"));
        player.GoTo(Yard, 0);
        Assert.True(world.Answers.Run("yard fell"));
        player.Send(Protocol.CS_ZONE_CASTLE_NORMAL_WALL_OPEN_REQ, msg => Add(msg, (int)player.Uid, 1));
        CNetMsg moved = player.Expect(Protocol.SC_ZONE_CASTLE_NORMAL_WALL_OPEN_ACK);
        Assert.Equal((0, 0, ERR_CASTLE_NORMAL_ALAEDY_OPEN), (moved.GetInt(), moved.GetInt(), (Protocol.ErrorCode)moved.GetInt()));
        // Read just before the repair, so the 500 gold below are the price of the repair alone.
        long gold = player.Hero.Purse[EPropertType.GOLD];
        player.Send(Protocol.CS_ZONE_CASTLE_NORMAL_OBJ_REGEN_REQ, msg => Add(msg, (int)player.Uid, 0, 0));
        player.Expect(Protocol.SC_ZONE_CASTLE_NORMAL_OBJ_REGEN_ACK);
        Assert.Equal(gold - 500, player.Hero.Purse[EPropertType.GOLD]);
    }

    /// <summary>Players see who rules a castle, and the crown changes at once with its holder.</summary>
    [Fact]
    public void TheCrownGoesWithTheCastle()
    {
        const uint Marrow = 1102;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Neighbour lord = player.Hero.Zone.Entities.OfType<Neighbour>().First(static neighbour => neighbour.Id == Marrow);
        // At the start the neighbour wears the crown, which proves that the later change is a real
        // handover and not a first award.
        Assert.Equal((1, 0), (Crown(lord), Crown(player.Hero)));
        Assert.True(world.Answers.Run($"castle take {Weir}"));
        // Two messages are expected in this order: the old holder loses the crown (0), then the
        // new one gets it (1). Each Expect takes the next one, so swapping them on the server
        // would fail here.
        Assert.Equal([(Marrow, 0), (player.Uid, 1)],
            Enumerable.Range(0, 2)
                .Select(_ => player.Expect(Protocol.SC_ZONE_PLAYER_CASTLE_MASTER_CHANGE_ACK))
                .Select(static news => (news.GetUint(), (int)news.GetByte())));
        Assert.Equal((0, 1), (Crown(lord), Crown(player.Hero)));

        // Reads the crown from the record made for a fighter, which works for players and
        // neighbours alike.
        static int Crown(Fighter who) => ((CPlayerData)who.Record()).m_byHaveCastleMaster;
    }

    /// <summary>Players without a side can be hired by one guild, and only by one.</summary>
    [Fact]
    public void AHelperIsHiredByOneSide()
    {
        using var world = new TestWorld("porter");
        using var player = new LocalWorldPlayer(world).Enter();
        Assert.True(world.Answers.Run("castle war"));
        Assert.True(world.Answers.Run("castle close"));
        CSiegeWarMercenaryRecruitmentInfo sides = Sides(player);
        // Asks until the war has begun, as the sides and their states are compared from then on.
        while (sides.m_eSiegeWarState != CSiegeWarMercenaryRecruitmentInfo.E_SiegeWarBidState.e_Start)
        {
            sides = Sides(player);
        }
        // At least two sides are needed, because the test applies to the first and to the second
        // entry.
        Assert.InRange(sides.m_listSiegeWarRecruitment.Count, 2, 3);
        uint guild = sides.m_listSiegeWarRecruitment[0].m_nGuildUID;
        Assert.Equal(ERR_SUCCESS, Apply(player, guild));
        Assert.Equal(ERR_ALREADY_MERCENARY_APPLICANT, Apply(player, guild));
        uint other = sides.m_listSiegeWarRecruitment[1].m_nGuildUID;
        // An application alone doesn't bind the player: a second guild can be asked while the
        // first hasn't answered. Once the approval has arrived, the same request ends in
        // ERR_ALREADY_MERCENARY.
        Assert.Equal(ERR_SUCCESS, Apply(player, other));
        player.Expect(Protocol.SC_SIEGE_MERCENARY_APPROVE_NOTI);
        Assert.Equal(CSiegeWarRecruitment.E_ApplyState.e_Request_Mercenary_Already,
            Sides(player).m_listSiegeWarRecruitment[1].m_byApplyState);
        Assert.Equal(ERR_ALREADY_MERCENARY, Apply(player, other));

        // Signs out before the player enters again. The using above disposes the same object once
        // more at the end, so Dispose has to bear a second call.
        player.Dispose();
        using LocalWorldPlayer back = new LocalWorldPlayer(world).Enter();
        back.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        CNetMsg contract = back.Expect(Protocol.SC_SIEGE_MERCENARY_APPROVE_NOTI); // the contract is valid until the end of the war
        Assert.Equal((0, Weir, guild), (contract.GetInt(), contract.GetInt(), contract.GetUint()));
    }

    /// <summary>With automatic fighting, the character attacked the lantern of a guild that hadn't come, and lost time.</summary>
    [Fact]
    public void NobodyLightsTheLanternOfACrewThatNeverCame()
    {
        using var world = new TestWorld("smith");
        using var player = new LocalWorldPlayer(world).Enter();
        Assert.Equal(ERR_SUCCESS, Bid(player, Weir, 1000)); // the bid is so low that others can't bid less
        Assert.True(world.Answers.Run("castle close"));
        while (Sides(player).m_eSiegeWarState != CSiegeWarMercenaryRecruitmentInfo.E_SiegeWarBidState.e_Start)
        {
            world.World.Pass(1);
        }
        // The field has stones for more teams than came. Just teams 1 and 2 may have a living one,
        // and the numbers are sorted because the order of the entities doesn't matter.
        Assert.Equal([1, 2], world.World.Get<Field>().Zone(Weir)!.Entities.OfType<Target>()
            .Where(static target => target is { Sort: EDestroyObjectType.E_SIEWAR_PROTECT_STONE, IsAlive: true })
            .Select(static target => (int)target.Team).Order());
    }

    /// <summary>A guild that was out of the war still hired players, who were then told that it was over.</summary>
    [Fact]
    public void ACrewWithoutItsLanternHiresNobody()
    {
        using var world = new TestWorld("porter");
        using var player = new LocalWorldPlayer(world).Enter();
        Assert.True(world.Answers.Run("siege start"));
        // Kept before the guild falls, because the same guild is asked again afterwards.
        uint first = Sides(player).m_listSiegeWarRecruitment[0].m_nGuildUID;
        Assert.Equal(ERR_SUCCESS, Apply(player, first));
        Assert.True(world.Answers.Run("siege next"));
        Assert.True(world.Answers.Run("siege fell 1019922"));
        // The open application is turned down as soon as the guild's stone falls, without the
        // player asking.
        player.Expect(Protocol.SC_SIEGE_MERCENARY_REJECT_NOTI);
        // The first guild stops recruiting, while the other two go on and keep their places in the
        // list.
        Assert.Equal([false, true, true], Sides(player).m_listSiegeWarRecruitment.Select(static guild => guild.m_blRecruit));
        Assert.Equal(ERR_MERC_RECRUIT_END, Apply(player, first));
    }

    /// <summary>
    /// Diamonds set aside for helpers leave the master's account when recruiting starts, and come
    /// back in full if nobody is hired.
    /// </summary>
    [Fact]
    public void DiamondsThatNoHelperEarnedComeBackAfterTheWar()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer master = new LocalWorldPlayer(world).Enter();
        int diamonds = master.Hero.Account.Diamonds;
        Assert.True(world.Answers.Run("siege start"));
        Recruit(master, CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType.e_OnlyAllianceGuild);
        Assert.NotEqual(diamonds, master.Hero.Account.Diamonds);
        // HeldForHelpers stays above zero until the war has settled its account, so the loop moves
        // the siege on until nothing is held.
        while (master.Hero.Guild!.HeldForHelpers > 0)
        {
            world.Answers.Run("siege next");
            world.World.Pass(1);
        }
        Assert.Equal(diamonds, master.Hero.Account.Diamonds);
    }

    /// <summary>Players who were hired while they were away never heard of it, although they had been paid for.</summary>
    [Fact]
    public void WhoeverIsHiredWhileAwayHearsOfItLater()
    {
        const uint SlowBoat = 702;
        using var world = new TestWorld("captain");
        // Declared without using, because this player is signed out and disposed in the middle of
        // the test.
        LocalWorldPlayer helper = new LocalWorldPlayer(world, "helper").Enter();
        using LocalWorldPlayer master = new LocalWorldPlayer(world).Enter();
        uint uid = helper.Uid;
        // The helper has to be without a guild: the first recruitment then refuses the
        // application, and the second, which admits players without a guild, accepts it.
        world.World.Guilds.Leave(master.Hero.Guild!, uid);
        Assert.True(world.Answers.Run("siege start"));
        Recruit(master, CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType.e_OnlyAllianceGuild);
        Assert.Equal(ERR_WRONG_RECRUIT_TYPE, Apply(helper, SlowBoat));
        Recruit(master, CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType.e_AlianceGuildWithNoGuildUser);
        Assert.Equal(ERR_SUCCESS, Apply(helper, SlowBoat));
        // Taken out of the field before the master approves, so the approval can't reach the
        // helper directly and has to wait for the next sign-in.
        world.World.Get<Field>().Forget(helper.Hero); // signed out
        helper.Dispose();
        Assert.Equal(ERR_SUCCESS,
            Ask(master, Protocol.CS_SIEGE_MERCENARY_APPORVAL_REQ, Protocol.SC_SIEGE_MERCENARY_APPORVAL_ACK, 1, Weir, (int)uid));

        using LocalWorldPlayer back = new LocalWorldPlayer(world, "helper").Enter();
        back.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        CNetMsg contract = back.Expect(Protocol.SC_SIEGE_MERCENARY_APPROVE_NOTI);
        Assert.Equal((0, Weir, SlowBoat), (contract.GetInt(), contract.GetInt(), contract.GetUint()));
        back.GoTo(Weir, 0);
        // the guild's master only knows this number
        Assert.Equal(world.World.Get<Mercenaries>().Of(Weir, SlowBoat)[0].Number, back.Hero.Number);
    }

    /// <summary>
    /// Starts or changes the recruitment of the master's guild for Weir. The casts to byte and the
    /// bool choose the overload of Add, so they decide how each value is written, and the order
    /// must stay as it is.
    /// </summary>
    private static void Recruit(LocalWorldPlayer master, CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType whom)
    {
        master.Send(Protocol.CS_SIEGE_MERCENARY_RECRUIT_REQ, msg =>
        {
            msg.Add(Weir);
            msg.Add(false);
            msg.Add((byte)1);
            msg.Add((byte)whom);
            Add(msg, 10, 50);
        });
        master.Expect(Protocol.SC_SIEGE_MERCENARY_RECRUIT_ACK);
    }

    /// <summary>
    /// Returns the result of a bid. It doesn't use Ask, since the gold is a long and the answer
    /// mixes ints and longs before its result.
    /// </summary>
    private static Protocol.ErrorCode Bid(LocalWorldPlayer player, int castle, long gold)
    {
        player.Send(Protocol.CS_GUILD_SIEGEWARFARE_BID_REQ, msg =>
        {
            msg.Add(player.Uid);
            // Sent for each bidder, even for the rival whose guild is a different one. That bid
            // still counts for the rival's guild, so the sender decides whose bid it is.
            msg.Add(702);
            msg.Add(castle);
            msg.Add(gold);
        });
        CNetMsg answer = player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_BID_ACK);
        (_, _, _, _, _) = (answer.GetInt(), answer.GetInt(), answer.GetInt(), answer.GetLong(), answer.GetLong());
        return (Protocol.ErrorCode)answer.GetInt();
    }

    /// <summary>
    /// Fetches the castle list anew at each call, so the entry shows the state at that moment. A
    /// castle that isn't in the list makes First throw and the test fail.
    /// </summary>
    private static SiegeWarfareInfo Castle(LocalWorldPlayer player, int castle)
    {
        player.Send(Protocol.CS_GUILD_SIEGEWARFARE_LIST_REQ, msg => Add(msg, (int)player.Uid, 702, 12));
        CNetMsg answer = player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_LIST_ACK);
        answer.GetInt();
        return answer.GetList<SiegeWarfareInfo>().First(entry => entry.m_nMapID == castle);
    }

    /// <summary>
    /// Asks for the war at Weir, whichever guild the player belongs to. The tests read the entries
    /// by index and so rely on the same order in each answer.
    /// </summary>
    private static CSiegeWarMercenaryRecruitmentInfo Sides(LocalWorldPlayer player)
    {
        player.Send(Protocol.CS_SIEGE_MERCENARY_RECRUIT_LIST_REQ, static msg => msg.Add(Weir));
        return player.Expect(Protocol.SC_SIEGE_MERCENARY_RECRUIT_LIST_ACK).Get<CSiegeWarMercenaryRecruitmentInfo>();
    }

    private static Protocol.ErrorCode SetTax(LocalWorldPlayer player, int rate) =>
        Ask(player, Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_CHANGE_REQ,
            Protocol.SC_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_CHANGE_ACK, 3, (int)player.Uid, Rope, rate);
    private static Protocol.ErrorCode ShareOut(LocalWorldPlayer player) =>
        Ask(player, Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_SHARE_REQ,
            Protocol.SC_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_SHARE_ACK, 3, (int)player.Uid, Rope, 1);
    private static Protocol.ErrorCode Apply(LocalWorldPlayer player, uint guild) =>
        Ask(player, Protocol.CS_SIEGE_MERCENARY_APPLY_REQ, Protocol.SC_SIEGE_MERCENARY_APPLY_ACK, 1, Weir, (int)guild);

    /// <param name="before">Number of values before the result.</param>
    private static Protocol.ErrorCode Ask(LocalWorldPlayer player, int request, int answer, int before, params int[] values)
    {
        // Fits requests made up of ints alone; Bid and Recruit write their own because they need
        // other types.
        player.Send(request, msg => Add(msg, values));
        CNetMsg told = player.Expect(answer);
        // Skips the values before the result. With before = 3, as for the tax, three ints are
        // dropped and the fourth is the error code; a wrong count would read another field as the
        // result.
        for (int i = 0; i < before; i++)
        {
            told.GetInt();
        }
        return (Protocol.ErrorCode)told.GetInt();
    }

    /// <summary>
    /// Writes the values as ints in the order given, which is why callers cast their unsigned ids.
    /// </summary>
    private static void Add(CNetMsg msg, params int[] values) => Array.ForEach(values, value => msg.Add(value));
}
