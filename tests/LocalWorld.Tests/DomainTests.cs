/*
 * Plays the fight for a domain from the first bid to the way home, partly through client messages
 * and partly through commands such as "domain next". Each test builds its own TestWorld, enters
 * players, and compares the answers with the state of heroes, guilds and castles. The order
 * matters: "domain start" opens the bids, one "domain next" closes them, a second lets the boats
 * row, and a third ends the fight. BeginFight takes the first two of these steps for tests that
 * begin on the water. The helpers at the end send one request and unpack its answer field by
 * field, so they depend on the order of the fields.
 */
using Tiv.LocalWorld.Game;
using static Tiv.CNetData.CDomainInfo;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Eel Rights: the bids, their return, the participants, and the end of a fight.</summary>
public sealed class DomainTests
{
    /// <summary>
    /// Serves both as the number of the domain in bids and as the number of the map on which its
    /// fight takes place.
    /// </summary>
    private const uint Bend = 10111;
    /// <summary>
    /// Shares its name with the type Castle. Where a type is expected the compiler takes the type,
    /// and in an argument it takes this number.
    /// </summary>
    private const uint Castle = 10199;
    /// <summary>
    /// A bid of 499 is refused as too low.
    /// </summary>
    private const int Opening = 500;

    /// <summary>
    /// Follows the fund of the guild through one whole round of bids, which ends with a lost place
    /// and the gold returned.
    /// </summary>
    [Fact]
    public void ABidIsPaidOnceAndComesBackWhenOthersBidMore()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        // The amount would do, but the upkeep is unpaid, and that is what the answer names. The
        // same guild can bid after "domain start".
        Assert.Equal(ERR_GUILD_UNPAID_UPKEEPGOLD, Bid(player, Opening).Result);
        world.Answers.Run("domain start");
        // Read before the first bid is accepted, because the later amounts are compared with it.
        long fund = Bidding(player).Fund;
        Assert.Equal(ERR_NO_MIN_BID_GOLD, Bid(player, Opening - 1).Result);
        // One gold more than the guild owns, so the bid fails for want of gold and not for being
        // too low.
        Assert.Equal(ERR_NO_GOLD, Bid(player, fund + 1).Result);
        // The gold leaves the fund when the bid is made, not when the bids close.
        Assert.Equal((ERR_SUCCESS, fund - 700), Bid(player, 700));
        // Equalling the own bid isn't enough, it has to be exceeded.
        Assert.Equal(ERR_NO_MIN_BID_GOLD, Bid(player, 700).Result);
        // A raise costs the difference. After 700 and then 900 the fund is short of 900, not of
        // 1600.
        Assert.Equal((ERR_SUCCESS, fund - 900), Bid(player, 900));

        world.Answers.Run("domain outbid");
        CNetData.CDomainInfo outbid = Domain(player);
        // The number of places comes from the game's data, so the test still holds if that table
        // changes.
        int boats = world.World.Data!.Wars.Domains.GetValue(Bend).DomainGuildCount;
        // one place belongs to the holder, and the lowest of the others has to be exceeded
        Assert.Equal((boats - 1, true), (outbid.m_listDomainBattleRanking.Count, outbid.m_nCnt > boats));
        // Closes the bids. The guild is now among the losers, and its 900 are back in the fund
        // without a further request.
        world.Answers.Run("domain next");
        CNetData.CDomainInfo lost = Domain(player);
        Assert.Equal((EBidState.E_BidFail, E_DOMAIN_STATUS.DOMAIN_BID_END), (lost.m_eMyBidState, lost.m_eDomainBattleState));
        Assert.Equal(fund, Bidding(player).Fund);
        world.Answers.Run("domain next");
        // Rowing has begun for others, so the refusal names the lost bid and not the time.
        Assert.Equal(ERR_DOMAIN_WAR_ENTER_BID_LOSE, AskToRow(player));
    }

    /// <summary>The bid of a second player's guild made neighbours exceed the first one, twice each.</summary>
    [Fact]
    public void TwoGuildsOfPlayersBothRow()
    {
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        GuildBook guilds = world.World.Guilds;
        // Both players would otherwise share one guild, and there would be a single bidder. The
        // friend has to leave before a guild can be founded for them.
        guilds.Leave(friend.Hero.Guild!, friend.Uid);
        guilds.Found("Friends", 1, friend.Hero);
        using var player = new LocalWorldPlayer(world).Enter();
        // Guild 0 stands for nobody. Without a holder no place is taken beforehand, and both
        // guilds have to win theirs with a bid.
        guilds.HandOver(Bend, 0);
        // The two bids lie far apart, so that neighbours may settle between them without pushing
        // the lower one out.
        foreach ((LocalWorldPlayer bidder, long gold) in new[] { (player, 1000L), (friend, 5000L) })
        {
            Guild guild = bidder.Hero.Guild!;
            guild.Level = 10;
            guild.Fund = 9000;
            // Marks the upkeep of this week as paid. "domain start" isn't used here, and with
            // unpaid upkeep the bid would be refused.
            guild.PaidWeek = GuildBook.Week;
            Assert.Equal(ERR_SUCCESS, Bid(bidder, gold).Result);
        }
        // Gives the neighbours time to bid before the bids are closed.
        world.World.Pass(10);
        Assert.InRange(Domain(player).m_nCnt, 6, 20); // guilds of neighbours have bid as well
        world.Answers.Run("domain next");
        // Both have to win in the same round, the lower bid of 1000 as well as the one of 5000.
        Assert.All([player, friend], static bidder => Assert.Equal(EBidState.E_BidSuccess, Domain(bidder).m_eMyBidState));
    }

    /// <summary>Other players weren't told about bids for half a minute.</summary>
    [Fact]
    public void EverybodyHearsOfEachBid()
    {
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var player = new LocalWorldPlayer(world).Enter(); // becomes the guild's master
        world.Answers.Run("domain start");
        // The second round is a raise by the same guild, which has to be announced just like a
        // first bid.
        foreach (long bid in (long[])[700, 900])
        {
            Assert.Equal(ERR_SUCCESS, Bid(player, bid).Result);
            // The friend sends nothing here, so this message can't be the answer to a request of
            // their own.
            Assert.Equal(Bend, friend.Expect(Protocol.SC_DOMAIN_BID_EXTENDTIME_ACK).GetUint());
        }
    }

    /// <summary>The guild that holds a domain gets an effect, as the window for bids promises.</summary>
    [Fact]
    public void WhoeverHoldsADomainIsBetterOff()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        // Taken from the rules, so the test doesn't depend on the number of the effect.
        uint favour = (uint)world.World.Data!.Wars.Rules.DomainBuff;
        // The guild holds the domain from the beginning in this world, which is why the effect is
        // there before anything is handed over.
        Assert.Contains(favour, player.Hero.Effects.Buffs);
        world.World.Guilds.HandOver(Bend, 0);
        // The effect ends within HandOver. No time passes in the world between the two lines.
        Assert.DoesNotContain(favour, player.Hero.Effects.Buffs);
        world.World.Guilds.HandOver(Bend, player.Hero.Guild!.Uid);
        Assert.Contains(favour, player.Hero.Effects.Buffs);
    }

    /// <summary>When a guild lost its domain, the tax that wasn't shared out was lost.</summary>
    [Fact]
    public void TheTaxOfWhatAGuildLosesReachesItsMembers()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild guild = player.Hero.Guild!;
        // Has to be read before the domain is handed over, because the expected letters are worked
        // out from it.
        long eels = guild.TaxGold;
        Castle castle = world.World.Guilds.Castle(Castle)!;
        // The castle needs the guild as its holder, and its gold is read after Count, as this is
        // the amount to be shared at the end.
        castle.Take(guild.Uid);
        castle.Count(0, 0);
        long tolls = castle.Gold;
        world.World.Guilds.HandOver(Bend, 0);
        // The condition passes over other news about the guild until one says that it holds domain
        // 0, which is none.
        Assert.Equal(0u,
            player.Expect(Protocol.SC_GUILD_MYINFO_ACK,
                static msg => (msg.GetInt(), msg.Get<CNetData.CGuildMyInfo>()) is (0, { m_nDomainID: 0 })).GetUint());
        // Ends the matter of the castle with nobody as the winner, so the guild loses it.
        world.World.Get<Castles>().End(Castle, 0);
        // Whole numbers are divided, so a remainder is dropped from the expected share: 100 gold
        // for seven members would be 14 in a letter.
        Assert.Equal(eels / guild.Members.Count, Posted(player.Hero, "post_domain_lost"));
        Assert.Equal(tolls / guild.Members.Count, Posted(player.Hero, "post_castle"));
    }

    /// <summary>When a guild was disbanded, the tax that wasn't shared out was lost.</summary>
    [Fact]
    public void WhoeverDisbandsAGuildGetsTheTaxThatWasLeft()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        (Hero hero, Guild guild) = (player.Hero, player.Hero.Guild!);
        // With the player as the last member nothing has to be divided, and the letters must hold
        // the full amounts.
        guild.Members.RemoveAll(member => member.Uid != player.Uid);
        Castle castle = world.World.Guilds.Castle(Castle)!;
        castle.Take(guild.Uid);
        castle.Count(0, 0);
        (long eels, long tolls) = (guild.TaxGold, castle.Gold);
        player.Send(Protocol.CS_GUILD_DISBAND_REQ);
        Assert.Equal(0, player.Expect(Protocol.SC_GUILD_DISBAND_ACK).GetInt());
        // Without this check the next one could hold for nothing, because Posted gives 0 when
        // there are no letters.
        Assert.True(eels > 0 && tolls > 0);
        Assert.Equal((eels, tolls), (Posted(hero, "post_domain_lost"), Posted(hero, "post_castle")));
    }

    [Fact]
    public void ABidComesBackWhenTheBoatsNeverCastOff()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("domain start");
        // Taken after "domain start" and before the bid, so it is the sum to which the fund has to
        // return.
        long fund = Bidding(player).Fund;
        Assert.Equal(ERR_SUCCESS, Bid(player, 90_000).Result);
        world.World.Pass(10);
        // neighbours only bid what their guild has
        Assert.All(world.World.Guilds.All, static guild => Assert.InRange(guild.Fund, 0, long.MaxValue));
        // The hero is kept in a variable because the field forgets them next, while the guild is
        // still reached through them.
        Hero gone = player.Hero;
        world.World.Get<Field>().Forget(gone);
        // Calls the step directly with the hero, who is no longer on the field.
        world.World.Get<Domains>().Happen(gone, ["next"]);
        // The full 90_000 are back, as if no bid had been made.
        Assert.Equal(fund, gone.Guild!.Fund);
    }

    /// <summary>
    /// Goes through each stage of a fight and asks for a boat at each of them, so a stage that
    /// opens too early or too late shows up.
    /// </summary>
    [Fact]
    public void TheBestStoneWinsAndEverybodyGoesHome()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("domain start");
        Assert.Equal(ERR_DOMAIN_WAR_NO_OPEN_TIME, AskToRow(player));
        Assert.Equal(ERR_SUCCESS, Bid(player, 700).Result);
        world.Answers.Run("domain next");
        Assert.Equal(Bend, (uint)player.Expect(Protocol.SC_ZONE_DOMAIN_WAR_START_NOTI).Get<CNetData.CDomainJoinInfo>().m_nMapIndex[0]);
        // The call to the fight has come, but the boats may not row yet. That takes one more step.
        Assert.Equal(ERR_DOMAIN_WAR_NO_OPEN_TIME, AskToRow(player));
        world.Answers.Run("domain next");
        Assert.Equal(ERR_SUCCESS, AskToRow(player));
        player.GoTo(Bend, 0);

        // An entity knows just the row of its placement. Whether it is a catapult is written in
        // the table of operables.
        Operable catapult = player.Hero.Zone.Entities.OfType<Operable>()
            .First(thing => world.World.Data!.Operables[thing.Placement.Row].InteractionType == EInteractionEventType.E_CATAPULT);
        Target stone = player.Hero.Zone.Entities.OfType<Target>().First(stone => stone.Team != player.Hero.Team);
        stone.Effects.Add(Known.Pinched);
        Assert.Empty(stone.Effects.Buffs); // pets use their skills on whatever their owner attacks, but stones have no effects
        // Puts the hero at the catapult, so that distance is no reason to refuse the shot.
        player.Hero.Stand(catapult.Position);
        player.Send(Protocol.CS_ZONE_CATAPULT_INTERACTION_REQ, msg =>
        {
            // The catapult is named by the number of its entity, but the stone by the index of its
            // placement.
            msg.Add(catapult.Id);
            msg.Add(stone.Placement.Index);
        });
        Assert.Equal(player.Hero.Id, player.Expect(Protocol.SC_ZONE_INTERACTION_DOMAIN).GetUint());
        // A fired catapult has to rest, and a second shot at this moment is refused.
        Assert.False(catapult.IsReady);

        world.Answers.Run("domain next");
        CNetMsg result = player.Expect(Protocol.SC_DOMAIN_SCORE_NOTI);
        int team = result.GetInt();
        Assert.InRange(team, 5, 10);
        // The fields are the reason, the map and then a number for the arrival. The last one is
        // read as late as the call of GoTo.
        CNetMsg home = player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        Assert.Equal((int)ERR_END_DOMAIN_WAR, home.GetInt());
        uint town = home.GetUint();
        // tells everybody who holds the domain now
        Assert.Contains(player.Seen, static msg => msg.MsgID == Protocol.SC_ZONE_SIEGEWARFARE_END_ACK);
        player.GoTo(town, home.GetInt());
        Assert.Equal(ERR_DOMAIN_WAR_ALREDY_END, AskToRow(player));
    }

    /// <summary>If a guild of neighbours won, nobody held the domain, and after a draw, the news said the same of every domain.</summary>
    [Fact]
    public void WhoeverWinsHoldsTheDomain()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("domain start");
        // CastOff is run twice, because the second fight has to show what happens to a domain that
        // is already held.
        List<Rival> crews = CastOff();
        // Guilds of neighbours aren't found by Find, but Known still gives their name. This picks
        // a winner without players.
        Rival winner = crews.First(rival => world.World.Guilds.Find(rival.Guild) == null);
        // Fells the stones of the other teams. The command wants a letter: the first team is A,
        // and the team two numbers higher is C.
        foreach (byte team in crews.Select(static rival => rival.Team).Distinct().Where(team => team != winner.Team))
        {
            world.Answers.Run($"domain fell {(char)('A' + team - DomainBattle.FirstTeam)}");
        }
        // No "domain next" is needed here. With one team left, the fight ends as soon as a little
        // time passes.
        world.World.Pass(1);
        string name = world.World.Guilds.Known(winner.Guild).Name;
        Assert.Equal((name, true), Winner());
        Assert.Equal(name, Domain(player).m_chOwnerGuildName);

        // Leads from the end of the first fight to the next round, so that CastOff can bid again.
        world.Answers.Run("domain next");
        Assert.Contains(CastOff(), rival => rival.Guild == winner.Guild);
        world.Answers.Run("domain next"); // all stones have the same health
        // After a draw the holder stays, so the name is the same and the news says that nothing
        // has changed.
        Assert.Equal((name, false), Winner());

        // Takes a round from open bids to boats on the water. The list is a copy, so it stays as
        // it was when entities leave the map.
        List<Rival> CastOff()
        {
            Assert.Equal(ERR_SUCCESS, Bid(player, 700).Result);
            world.World.Pass(10); // guilds of neighbours bid as well
            world.Answers.Run("domain next");
            world.Answers.Run("domain next");
            world.World.Pass(1);
            return [.. world.World.Get<Field>().Zone(Bend)!.Entities.OfType<Rival>()];
        }

        (string Name, bool Changed) Winner()
        {
            // The name follows after a uint, a long and seven ints. These have to be read to reach
            // it, even though their values aren't used.
            CNetMsg news = player.Expect(Protocol.SC_ZONE_SIEGEWARFARE_END_ACK);
            news.GetUint();
            news.GetLong();
            for (int number = 0; number < 7; number++)
            {
                news.GetInt();
            }
            return (news.GetText(CNetData.MAX_GUILD_NAME_SIZE), news.GetInt() != 0);
        }
    }

    /// <summary>All players had the number 000, so nobody knew who had beaten them.</summary>
    [Fact]
    public void EverybodyInTheBoatsHasANumberOfTheirOwn()
    {
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var player = new LocalWorldPlayer(world).Enter();
        BeginFight(world, player);
        player.GoTo(Bend, 0);
        friend.GoTo(Bend, 0);
        // Uses the records that clients get, and keeps those of persons, so the numbers are
        // compared as players see them.
        int[] numbers = [.. player.Hero.Zone.Entities.Select(static entity => entity.Record()).OfType<CNetData.CPlayerData>()
            .Select(static person => person.m_nNonameNum)];
        // More than the two players have to be there, otherwise the numbers of neighbours wouldn't
        // be tested.
        Assert.True(numbers.Length > 2);
        Assert.Distinct(numbers);
        Assert.DoesNotContain(0, numbers);
    }

    /// <summary>If two players fired the same catapult, the second one wasn't told why nothing happened.</summary>
    [Fact]
    public void OfTwoWhoFireOneCatapultTheSecondHearsWhy()
    {
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var player = new LocalWorldPlayer(world).Enter();
        BeginFight(world, player);
        // Runs in the order of the array. The player fires first, so it is the friend who meets a
        // catapult that rests.
        Array.ForEach([player, friend], Fire);
        Assert.Equal(ERR_COOLTIME, (Protocol.ErrorCode)friend.Expect(Protocol.SC_ZONE_INTERACTION_NOTI).GetInt());

        void Fire(LocalWorldPlayer one)
        {
            // Has to come first, because the catapult and the stone are looked up in the zone
            // where the hero is.
            one.GoTo(Bend, 0);
            Operable catapult = one.Hero.Zone.Entities.OfType<Operable>()
                .First(thing => world.World.Data!.Operables[thing.Placement.Row].InteractionType == EInteractionEventType.E_CATAPULT);
            one.Hero.Stand(catapult.Position);
            one.Send(Protocol.CS_ZONE_CATAPULT_INTERACTION_REQ, msg =>
            {
                msg.Add(catapult.Id);
                msg.Add(one.Hero.Zone.Entities.OfType<Target>().First(one.Hero.IsEnemyOf).Placement.Index);
            });
        }
    }

    /// <summary>After a lost connection, players saw no victories, and didn't hear of new ones.</summary>
    [Fact]
    public void WhoeverComesBackOnBoardHearsWhatTheyHaveDone()
    {
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        // The end of this block cuts the connection, and the same player enters again below while
        // the friend stays.
        using (LocalWorldPlayer before = new LocalWorldPlayer(world).Enter())
        {
            BeginFight(world, before);
            before.GoTo(Bend, 0);
            Rival first = Beat(before.Hero);
            // The first argument gets the victory, the second is the one who fell.
            world.World.Get<Domains>().Fell(before.Hero, first);
        }
        using var player = new LocalWorldPlayer(world).Enter();
        player.GoTo(Bend, 0);
        // Nothing has been done since the return, so the one victory must come from before the
        // connection was lost.
        Assert.Equal((1, 0), Deeds());
        Rival second = Beat(player.Hero);
        // The rival counts as their own conqueror here. The player had struck them before, and
        // gets an assist instead of a victory.
        world.World.Get<Domains>().Fell(second, second);
        Assert.Equal((1, 1), Deeds());

        Rival Beat(Hero hero)
        {
            Rival rival = hero.Zone.Entities.OfType<Rival>().First(hero.IsEnemyOf);
            // One point of damage is enough to be remembered for an assist.
            world.World.Get<Domains>().Struck(hero, rival, 1);
            return rival;
        }

        (int Kills, int Assists) Deeds()
        {
            // Three numbers are told. The middle one is read to get past it, and isn't compared.
            CNetMsg told = player.Expect(Protocol.SC_ZONE_DOMAIN_WAR_CONTRIBUTE_NOTI);
            (int kills, _, int assists) = (told.GetInt(), told.GetInt(), told.GetInt());
            return (kills, assists);
        }
    }

    [Fact]
    public void WhoeverRowedIsPaidAlsoAfterALostConnection()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        BeginFight(world, player);
        player.GoTo(Bend, 0);
        Hero hero = player.Hero;
        // Makes sure that the hero has done something in the fight before the connection is played
        // as lost.
        world.World.Get<Domains>().Struck(hero, hero.Zone.Entities.OfType<Target>().First(hero.IsEnemyOf), 1000);
        // Plays a return after a lost connection: the client asks for its old place on the map,
        // and then says that it has loaded another one, the home map.
        player.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, Bend, -1));
        player.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, static msg => { msg.Add(WarMaps.Home); msg.Add(0L); });
        world.Answers.Run("domain next");
        world.World.Pass(1);
        // Single also fails for two letters, so nobody may be paid twice for coming back.
        Assert.Single(hero.Character.Letters!, static letter => letter.Memo == "post_eels");

        const int ForThoseWhoCame = 4;
        Guild guild = hero.Guild!;
        // Makes sure that the guild holds the domain, whoever won the fight before.
        guild.Hold(Bend);
        long tax = guild.TaxGold;
        player.Send(Protocol.CS_GUILD_WEALTH_DISTRIBUTE_REQ, static msg =>
        {
            msg.Add(0);
            msg.Add(ForThoseWhoCame);
        });
        // The share goes to those who came. That was this hero alone, so the whole tax is in the
        // letters and not a part for each member.
        Assert.Equal(tax, Posted(hero, "post_domain"));
    }

    /// <summary>40 diamonds for seven members were 5 for each, and the other 5 were gone.</summary>
    [Fact]
    public void WhatCannotBeDividedStaysForTheNextTime()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild guild = player.Hero.Guild!;
        guild.Hold(Bend);
        (guild.TaxGold, guild.TaxDiamonds) = (12_000, 40);
        player.Send(Protocol.CS_GUILD_WEALTH_DISTRIBUTE_REQ, static msg =>
        {
            msg.Add(0);
            msg.Add((int)SharedBy.Heads);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_GUILD_WEALTH_DISTRIBUTE_ACK).GetInt());
        // What stays with the guild and what its members were given must add up to the amounts
        // from before.
        Assert.Equal((12_000, 40), (guild.TaxGold + guild.Members.Sum(static member => member.SharedGold),
            guild.TaxDiamonds + guild.Members.Sum(static member => member.SharedDiamonds)));
        // The sum above would also be right if nothing had been shared. This demands that just the
        // remainder stays.
        Assert.Equal(40 % guild.Members.Count, guild.TaxDiamonds);
    }

    /// <summary>Players with too low a level were called to the fight, and then refused.</summary>
    [Fact]
    public void WhoeverIsTooYoungIsCalledOnceTheyAreOldEnough()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("domain start");
        Assert.Equal(ERR_SUCCESS, Bid(player, 700).Result);
        // Lowered after the bid, so the guild has its place and the level alone keeps the player
        // out.
        player.Hero.Character.Level = 9;
        player.Hero.Refresh();
        world.Answers.Run("domain next");
        // The message comes all the same, but a start time of 0 means that there is no fight for
        // this player.
        Assert.Equal(0, Start());
        // One point of experience is enough to raise the level again, since the test lowered the
        // level and left the experience alone.
        player.Hero.Earn(1, 0, ExpMoneyAddType.ET_SVR);
        Assert.NotEqual(0, Start());

        long Start() => player.Expect(Protocol.SC_ZONE_DOMAIN_WAR_START_NOTI).Get<CNetData.CDomainJoinInfo>().m_tDomainStartTime;
    }

    /// <summary>If the connection was lost at the end of a fight, the display still counted down to it.</summary>
    [Fact]
    public void WhoeverComesBackHearsThatNoFightIsOn()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        // The condition reads two numbers and looks at the second, which has to say that no boss
        // is there.
        player.Expect(Protocol.SC_CROSS_WORLD_BOSS_STATE_NOTI,
            static msg => (msg.GetInt(), msg.GetInt()) is (_, (int)ECWBossState.CBS_NONE));
        player.Expect(Protocol.SC_WORLD_BOSS_CLOSE_NOTI);
        Assert.Equal(0, player.Expect(Protocol.SC_ZONE_DOMAIN_WAR_START_NOTI).Get<CNetData.CDomainJoinInfo>().m_tDomainStartTime);
        long ended = player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_TIME_ACK).Get<CNetData.CSiegeWarJoinInfo>().m_nSiegeWarEndTime;
        // An end that lies in the past, or 0, leaves the display nothing to count down to.
        Assert.InRange(ended, 0, ServerClock.Now);
    }

    /// <summary>
    /// Sums the gold in the letters with this memo. Letters with other contents don't count, and
    /// without a match the result is 0.
    /// </summary>
    private static long Posted(Hero hero, string memo) =>
        hero.Character.Letters!.Where(letter => letter.Memo == memo && letter.Kind == CNetData.EPostAttachType.PAT_GOLD)
            .Sum(static letter => letter.Value);

    /// <summary>Begins a fight in which the player's guild has won a place.</summary>
    private static void BeginFight(TestWorld world, LocalWorldPlayer player)
    {
        world.Answers.Run("domain start");
        Assert.Equal(ERR_SUCCESS, Bid(player, 700).Result);
        world.Answers.Run("domain next");
        world.Answers.Run("domain next");
    }

    /// <summary>
    /// The answer holds a number, the result, another number and the fund. The fund is read after a
    /// refusal too, so callers may compare both.
    /// </summary>
    private static (Protocol.ErrorCode Result, long Fund) Bid(LocalWorldPlayer player, long gold)
    {
        player.Send(Protocol.CS_DOMAIN_WAR_BID_REQ, msg =>
        {
            msg.Add((int)Bend);
            msg.Add(gold);
        });
        CNetMsg answer = player.Expect(Protocol.SC_DOMAIN_WAR_BID_ACK);
        answer.GetInt();
        var result = (Protocol.ErrorCode)answer.GetInt();
        answer.GetLong();
        return (result, answer.GetLong());
    }

    /// <summary>
    /// The own bid and the fund are the second and the fourth field. The ones between have to be
    /// read as well, because a message is read in order.
    /// </summary>
    private static (long Mine, long Fund) Bidding(LocalWorldPlayer player)
    {
        player.Send(Protocol.CS_DOMAIN_BID_CUR_INFO_REQ, static msg => msg.Add((int)Bend));
        CNetMsg answer = player.Expect(Protocol.SC_DOMAIN_BID_CUR_INFO_ACK);
        answer.GetInt();
        long mine = answer.GetLong();
        answer.GetLong();
        return (mine, answer.GetLong());
    }

    /// <summary>
    /// The request names the castle, and the answer lists its domains. Single makes the test fail
    /// if there isn't exactly one.
    /// </summary>
    private static CNetData.CDomainInfo Domain(LocalWorldPlayer player)
    {
        player.Send(Protocol.CS_DOMAIN_LIST_REQ, static msg => msg.Add(Castle));
        CNetMsg answer = player.Expect(Protocol.SC_DOMAIN_LIST_ACK);
        List<CNetData.CDomainInfo> domains = [];
        int count = answer.GetInt();
        answer.GetInt();
        answer.GetRecords(count, domains);
        return domains.Single();
    }

    /// <summary>
    /// Reads the result alone. A success doesn't move the hero, so tests call GoTo afterwards.
    /// </summary>
    private static Protocol.ErrorCode AskToRow(LocalWorldPlayer player)
    {
        player.Send(Protocol.CS_DOMAINWAR_MAP_ENTER_REQ);
        return (Protocol.ErrorCode)player.Expect(Protocol.SC_DOMAINWAR_MAP_ENTER_ACK).GetInt();
    }
}
