/*
 * Drives a TestWorld through the messages of signed-in players, and checks journeys between maps,
 * visits to the Raft with their waves and scores, and the character rankings. Each test builds its
 * own world, so nothing but the constants is shared. A test usually sends a request or runs a
 * command through Answers, then takes the reply with Expect and reads its fields in the order they
 * were written. World time is moved on with Pass, one second a call. Two tests have no player and
 * only check the price tables.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Journeys, the Raft and its ranking.</summary>
public sealed class TravelTests
{
    /// <summary>
    /// Guides, ways and maps are numbered separately: ToTheRaft is a way, as the warp requests name
    /// it, while Raft is the map where that way ends.
    /// </summary>
    private const uint Ganwol = 421, Quince = 422, ToTheBeach = 12, ToTheRaft = 41, Raft = 213;

    [Fact]
    public void OnlyWhoKnowsAWayTakesOneThere()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // The character is moved first, and the acknowledgement is taken before any question is
        // asked, so all four questions come from the same place.
        world.Answers.Run("teleport 45,43");
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        // Each refusal has one half right: first the way with another guide, then the guide with
        // another way. Both halves are granted together two lines below, so it is the pairing that
        // is refused.
        Assert.Equal((int)ERR_NO_WARP_INDEX, Ask(Quince, ToTheBeach));
        Assert.Equal((int)ERR_NO_WARP_INDEX, Ask(Ganwol, ToTheRaft));
        Assert.Equal(0, Ask(Ganwol, ToTheBeach));
        // The gold is read after the first granted journey, so the comparison below covers the
        // repeated request alone.
        long left = player.Hero.Character.Gold;
        Assert.Equal(0, Ask(Ganwol, ToTheBeach));
        Assert.Equal(left, player.Hero.Character.Gold); // a journey is only paid once, because the answer may have been lost

        // The way is written before the guide, the reverse of the parameters. The result is the
        // first number of the answer, 0 when the journey is granted and an error code otherwise.
        int Ask(uint guide, uint way)
        {
            player.Send(Protocol.CS_ZONE_FREE_WARP_COST_REQ, msg =>
            {
                msg.Add(way);
                msg.Add(guide);
            });
            return player.Expect(Protocol.SC_ZONE_FREE_WARP_COST_ACK).GetInt();
        }
    }

    /// <summary>Players can travel there with the map, but the hunting plan needs a pass, so it has to be cheap enough.</summary>
    [Fact]
    public void APassCostsNoMoreThanAFewJourneys()
    {
        using var world = new TestWorld();
        GameData data = world.World.Data!;
        CGameTable.SHuntSchedule[] grounds = [.. data.Hunts.Where(static ground => ground.Warp_Cost_Type == EPropertType.ITEM)];
        // Assert.All passes on an empty list, so without this line the test would prove nothing if
        // no ground took an item as its price.
        Assert.NotEmpty(grounds);
        // Takes the cheapest offer of the pass in any store. Min throws on an empty sequence, so a
        // pass that no store sells fails as well. If a journey costs 100, the pass may cost from 1
        // to 300.
        Assert.All(grounds, ground =>
            Assert.InRange(data.StoreGoods.Values.SelectMany(static goods => goods)
                .Where(goods => goods.Item_Id == ground.Warp_Cost_Item01)
                .Min(static goods => goods.Money_Value),
            1, 3 * data.Warps[ground.Warp_Id].CostValue));
    }

    /// <summary>If the connection was lost during a dash, the character was three times as fast afterwards.</summary>
    [Fact]
    public void ALeapEndsOnTheWay()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        float speed = player.Hero.Speed;
        // With double.MaxValue as its end the leap can't run out by itself, so the speed below is
        // only right if changing the map ends it.
        player.Hero.Leap = (3 * speed, double.MaxValue);
        player.GoTo(1, 0);
        Assert.Equal(speed, player.Hero.Speed);
    }

    [Fact]
    public void NoWayCostsDiamondsWhereGoldLeadsToo()
    {
        using var world = new TestWorld();
        ILookup<uint, CGameTable.SWarpData> ways = world.World.Data!.Warps.Values.ToLookup(static way => way.MapID);
        // A map with one way paid in gold and another in diamonds would give two distinct cost
        // types, and Assert.Single would fail.
        Assert.All(ways, static map => Assert.Single(map.Select(static way => way.CostType).Distinct()));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(90)] // the character has left the world by then
    [InlineData(600)] // the visit is over, and the others were sent home
    public void TheRaftCountsThroughALostLineAndEndsOnce(double secondsLost)
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("raft open");
        player.Expect(Protocol.SC_COLOSSEUM_OPEN_NOTI);
        player.Send(Protocol.CS_ZONE_COLOSSEUM_WARP_COST_REQ, static msg => msg.Add(ToTheRaft));
        Assert.Equal(0, player.Expect(Protocol.SC_ZONE_COLOSSEUM_WARP_COST_ACK).GetInt());
        player.GoTo(Raft, 0);
        player.Expect(Protocol.SC_COLOSSEUM_CLOSE_NOTI);
        // The strike is reported directly instead of being fought out. It is the source of the 180
        // points expected after the line was lost.
        world.World.Get<RaftRequests>().Struck(player.Hero, player.Hero.Zone.Entities.OfType<Monster>().First(), 1209);

        // The session has to be read before the player is disposed, because the new connection
        // signs in with it.
        int session = player.Hero.Account.Session;
        player.Dispose();
        for (double second = 0; second < secondsLost; second++)
        {
            world.World.Pass(1);
        }
        // This player isn't brought in by Enter. It has to log in with the old session, recover
        // its place and report that it has entered, in that order, as a client does after a lost
        // line.
        using var again = new LocalWorldPlayer(world);
        again.Send(Protocol.CS_USER_SESSION_LOGIN_REQ, msg =>
        {
            msg.Add(again.User, CNetData.MAX_ACCOUNT_SIZE);
            msg.Add(session);
        });
        again.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, Raft, -1));
        Assert.Equal(0, again.Expect(Protocol.SC_ZONE_RECOVER_ACK).GetInt());
        again.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, static msg => { msg.Add(Raft); msg.Add(0L); });
        Assert.Equal(0, again.Expect(Protocol.SC_ZONE_ENTER_COMPLETE_ACK).GetInt());
        world.Answers.Run("raft end");
        // The second command must change nothing. Its effect would show as another result message,
        // which is looked for further down.
        world.Answers.Run("raft end");
        CNetMsg result = again.Expect(Protocol.SC_COLOSSEUM_RESULT_NOTI);
        Assert.Equal((Raft, 180), (result.GetUint(), result.GetInt()));
        again.Expect(Protocol.SC_DUNGEON_CLEAR_SHOP_OPEN_NOTI);
        again.Send(Protocol.CS_NPC_SHOP_BUY_LIST_REQ, static msg =>
        {
            foreach (int field in (int[])[0, 99917, 1, 99917001, 1])
            {
                msg.Add(field);
            }
        });
        // the shop is open, and only the coins are missing
        Assert.Equal((int)ERR_NO_ITEM_COUNT, again.Expect(Protocol.SC_NPC_SHOP_BUY_LIST_ACK).GetInt());
        again.Send(Protocol.CS_COLOSSEUM_RANK_GET_REQ);
        CNetMsg ranks = again.Expect(Protocol.SC_COLOSSEUM_RANK_GET_ACK);
        // The player's own entry comes before the list in the message, so it has to be read first.
        Assert.Equal(180, ranks.Get<CNetData.CColosseumRank>().m_nScore);
        List<CNetData.CColosseumRank> all = ranks.GetList<CNetData.CColosseumRank>();
        // OrderByDescending is stable, so players with equal scores keep their order and a tie
        // can't fail the comparison.
        Assert.Equal(all.OrderByDescending(static rank => rank.m_nScore).Select(static rank => rank.m_nPlayerUID),
            all.Select(static rank => rank.m_nPlayerUID));
        // Expect has already taken the one result out of Seen, so any left here would come from
        // ending the Raft twice.
        Assert.DoesNotContain(again.Seen, static msg => msg.MsgID == Protocol.SC_COLOSSEUM_RESULT_NOTI);
        again.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        Field field = world.World.Get<Field>();
        // Single throws if the lost connection left a second hero behind. The 180 points make one
        // coin, as the other 80 are no full hundred.
        Hero visitor = field.Heroes.Single();
        // one coin for each hundred points, because the shop takes no other currency
        Assert.Equal(1, visitor.Purse[EPropertType.HONOR_COIN]);
        field.Forget(visitor);
        Assert.Equal(WarMaps.Home, visitor.Character.Map); // signing out ends the visit
    }

    /// <summary>Players didn't notice the waves, and those who did nothing could come first.</summary>
    [Fact]
    public void TheRaftSendsEverGreaterWavesAndWhoeverFallsInHasFewerPoints()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("raft open");
        player.GoTo(Raft, 0);
        Hero hero = player.Hero;
        // Creatures that are there on arrival are noted, so that they aren't counted as part of a
        // wave.
        HashSet<Monster> known = [.. hero.Zone.Entities.OfType<Monster>()];
        (int Count, int Level) last = default;
        // The number of waves is only known from the first message. Starting with 1 lets the loop
        // run once, and the message then sets the real end.
        for (int wave = 1, of = 1; wave <= of; wave++)
        {
            CNetMsg news = player.Expect(Protocol.SC_WAVE_START_NOTI);
            Assert.True(world.World.Data!.SummonGroups.ContainsKey(news.GetUint()));
            of = news.GetInt();
            Assert.Equal(wave, news.GetInt());
            // Wave creatures have herd 0. The herd is checked before Add, so only they are
            // recorded, and Add is false for those of earlier waves.
            Monster[] risen = [.. hero.Zone.Entities.OfType<Monster>().Where(creature => creature.Herd.Index == 0 && known.Add(creature))];
            // The last wave starts as (0, 0), so the first needs at least one creature above level
            // 0. The length is compared first, which keeps risen[0] from being read on an empty
            // array.
            Assert.True(risen.Length > last.Count && risen[0].Level > last.Level);
            last = (risen.Length, risen[0].Level);
            for (int second = 0; second < 50; second++)
            {
                hero.GetUp();
                world.World.Pass(1);
            }
        }
        Assert.True(hero.Health < hero.MaxHealth); // the creatures attack automatically
        // The same strike is worth 180 points in the test of the lost line. Here a fall follows
        // it, and 120 are left.
        world.World.Get<RaftRequests>().Struck(hero, known.First(), 1209);
        hero.Zone.Fell(hero);
        world.Answers.Run("raft end");
        CNetMsg result = player.Expect(Protocol.SC_COLOSSEUM_RESULT_NOTI);
        Assert.Equal((Raft, 120), (result.GetUint(), result.GetInt()));
        Assert.DoesNotContain(hero.Zone.Entities, entity => entity is Monster { Herd.Index: 0 });
    }

    /// <summary>The third of several friends was set down on the exit and asked whether to leave, and each brought the same two neighbours.</summary>
    [Fact]
    public void FriendsOnTheRaftStandClearOfTheExitAndMeetNobodyTwice()
    {
        using var world = new TestWorld("porter");
        // Each friend needs a name of their own to be a separate player in the same world.
        LocalWorldPlayer[] friends = [.. Enumerable.Range(1, Party.Most).Select(number => new LocalWorldPlayer(world, $"friend{number}").Enter())];
        world.Answers.Run("raft open");
        foreach (LocalWorldPlayer friend in friends)
        {
            friend.GoTo(Raft, 0);
            // Checked after each arrival, because where a friend is set down may depend on those
            // already there.
            Assert.False(friend.Hero.Zone.Map.IsWayOut(friend.Hero.Position));
        }
        string[] mates = [.. friends[0].Hero.Zone.Entities.OfType<Rival>().Select(static mate => mate.Name)];
        // Two rivals are expected for each friend, all with different names: four friends would
        // meet eight rivals and eight names.
        Assert.Equal((2 * friends.Length, 2 * friends.Length), (mates.Length, mates.Distinct().Count()));
        // The friends are in an array and not under using, so they are disposed here, before the
        // world is.
        Array.ForEach(friends, static friend => friend.Dispose());
    }

    /// <summary>The map where the player was last may be closed when they sign in.</summary>
    [Fact]
    public void WhoeverSignsInAfterALostLineStandsWhereTheyWere()
    {
        const uint SaltBar = 203;
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Hero.OpenWay(SaltBar);
        player.GoTo(SaltBar, 0);
        // The character is kept while on the salt bar and then goes home, so a sign-in that relied
        // on this older record would end on the wrong map.
        player.Hero.Keep();
        player.GoTo(WarMaps.Home, 0);
        // Disposed by hand so that the first connection is gone before the second enters. The
        // using disposes it once more at the end, so Dispose has to bear a second call.
        player.Dispose();
        using LocalWorldPlayer again = new LocalWorldPlayer(world).Enter();
        Assert.Equal(WarMaps.Home, again.Hero.Zone.Map.Id);
    }

    [Fact]
    public void ASecondVisitToTheRaftLastsAsLongAsTheFirst()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("raft open");
        player.GoTo(Raft, 0);
        player.Expect(Protocol.SC_COLOSSEUM_CLOSE_NOTI);
        world.Answers.Run("raft end");
        player.Expect(Protocol.SC_COLOSSEUM_RESULT_NOTI);
        player.GoTo(WarMaps.Home, 0);
        player.GoTo(Raft, 0);
        // No further end is commanded, yet the second visit has to bring a result of its own.
        player.Expect(Protocol.SC_COLOSSEUM_RESULT_NOTI);
        Assert.DoesNotContain(player.Seen, static msg => msg.MsgID == Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
    }

    [Theory]
    [InlineData("porter", false)]
    [InlineData("captain", true)]
    public void WhoeverIsAmongTheFirstHasWhatTheRankingPromises(string character, bool first)
    {
        using var world = new TestWorld(character);
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // The effect is looked for only after this request has been sent.
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        Assert.Equal(first, player.Hero.Effects.Running.Any(static effect => effect.Buff == Known.AmongTheFirst));
    }

    [Fact]
    public void ARankingOfAClassHasNobodyElse()
    {
        // The number of the filter in the request. The entries name their class by EPlayerClass,
        // and a filter of 0 asks for all classes.
        const int Archers = 2;
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        List<CNetData.CCharRankData> all = Ask(0);
        Assert.Contains(all, rank => rank.nPlayerUID == player.Uid);
        // Ranks have to run from 1 without gaps or ties, so three characters are ranked 1, 2 and
        // 3.
        Assert.Equal(Enumerable.Range(1, all.Count), all.Select(static rank => (int)rank.nRank));
        // The class ranking has to be the full one with the others left out, in the same order.
        // Its rank numbers aren't compared.
        Assert.Equal([.. all.Where(static rank => rank.nClass == (int)EPlayerClass.PC_ARCHER).Select(static rank => rank.nPlayerUID)],
            Ask(Archers).Select(static rank => rank.nPlayerUID));

        List<CNetData.CCharRankData> Ask(int filter)
        {
            player.Send(Protocol.CS_PLAYER_CHARACTER_RANK_LIST_REQ, msg =>
            {
                msg.Add(player.Uid);
                msg.Add(filter);
            });
            CNetMsg answer = player.Expect(Protocol.SC_PLAYER_CHARACTER_RANK_LIST_ACK);
            // These two fields aren't checked, but they have to be read to reach the filter and
            // the number behind them.
            answer.GetUint();
            answer.GetLong();
            Assert.Equal((filter, 1), (answer.GetInt(), answer.GetInt()));
            return answer.GetList<CNetData.CCharRankData>();
        }
    }
}
