/*
 * Plays the wars that are fought in rounds, mostly the one at the Oar and the one on the Bridges,
 * by sending client requests and moving each war on with commands. A war is started once; after
 * that, each next leads to the following phase: entering, fighting, result, and then entering for
 * the next round. The Bridges have bidding before the first round, which takes one more step.
 * Fight covers the usual way into a running fight, MayEnter shows from outside which phase has
 * been reached, and Rounds reads the results. The tests depend on the exact number of steps, so a
 * phase that is added or removed shifts nearly all of them.
 */
using Tiv.LocalWorld.Game;
using static Tiv.EWorldSiegeWarState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The wars that are fought in rounds.</summary>
public sealed class LeagueTests
{
    private const uint Town = 4, Oar = 19602, Bridges = 3001;
    /// <summary>
    /// The guild in which the captain begins, and under which its matches are looked up.
    /// </summary>
    private const int SlowBoat = 702;

    /// <summary>
    /// Wins three rounds in a row. The refusals before the first one tell apart a war that hasn't
    /// begun and one that waits for its first round.
    /// </summary>
    [Fact]
    public void WhoeverWinsAllRoundsAtTheOarGetsThePrizeOnce()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Assert.Equal(ERR_MONARCH_WAR_NOT_STARTED_LEAGUE, MayEnter(player, Oar));
        world.Answers.Run("oar start");
        Assert.Equal(ERR_MONARCH_WAR_NOT_STARTED_ROUND, MayEnter(player, Oar));
        // Each pass is one round: next opens the map, the second next begins the fight, and win
        // ends it, so that the next pass can open the map again.
        for (int round = 1; round <= 3; round++)
        {
            world.Answers.Run("oar next");
            Assert.Equal(ERR_SUCCESS, MayEnter(player, Oar));
            player.GoTo(Oar, 0);
            Assert.Equal((byte)EMonarchWarTeam.MONARCH_TEAM_RED, player.Hero.Team);
            world.Answers.Run("oar next");
            world.Answers.Run("oar win");
            CNetMsg result = player.Expect(Protocol.SC_MONARCH_WAR_ROUND_TEAM_DATA_RESULT_NOTI);
            result.GetInt();
            var match = result.Get<CNetData.stMonarchWarTeamDataUpd>();
            Assert.Equal(SlowBoat, match.m_nWinGuildUID);
            // The player was on the red side, so the losing guild must be the blue one.
            Assert.Equal(match.m_TeamInfo_Blue!.m_nGuildID, match.m_nLoseGuildUID);
            // Leaves the map, so that the next round is entered from outside like the first.
            player.GoTo(Town, 0);
        }
        // Goes on for two steps after the last victory. The prize has to be there by then, and a
        // second step must not send another letter.
        world.Answers.Run("oar next");
        world.Answers.Run("oar next");
        Assert.Equal([20u],
            player.Hero.Character.Letters!.FindAll(static letter => letter.Memo == "post_oar").ConvertAll(static letter => letter.Value));
        player.Send(Protocol.CS_MONARCH_WAR_REWARD_RESULT_INFO_REQ);
        CNetMsg rewards = player.Expect(Protocol.SC_MONARCH_WAR_REWARD_RESULT_INFO_ACK);
        rewards.GetInt();
        // Comes to 160. The 20 is the value that the player's own letter had above.
        Assert.Equal(4 * (20 + 10 + 5 + 5), rewards.GetLong()); // each of the four members gets the full prize
    }

    [Fact]
    public void FriendsOfTwoGuildsFightEachOtherAndReadTheSameResult()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer friend = new LocalWorldPlayer(world, "friend").Enter();
        // Has to happen before the war starts. Otherwise both would belong to the same guild and
        // stand on the same side.
        NewGuild(world, friend.Hero);
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("oar start");
        world.Answers.Run("oar next");
        player.GoTo(Oar, 0);
        friend.GoTo(Oar, 0);
        world.Answers.Run("oar next");
        // Two guilds could each have been given a match of their own, so the zone is compared
        // first. Enmity is checked in both directions because each hero answers for himself.
        Assert.True(player.Hero.Zone == friend.Hero.Zone && player.Hero.IsEnemyOf(friend.Hero) && friend.Hero.IsEnemyOf(player.Hero));
        friend.GoTo(Town, 0); // players who have fallen too often go home before the end
        world.Answers.Run("oar win");
        (int winner, int loser) = Result(player);
        // The friend is in town by now and must still receive the result of the same match.
        Assert.Equal((winner, loser), Result(friend));
        // Either side may have won. False sorts before true, so the player's guild comes first in
        // both cases: with 702 for the player and 900 for the friend, 900, 702 becomes 702, 900.
        Assert.Equal([player.Hero.Guild!.Uid, friend.Hero.Guild!.Uid],
            new[] { (uint)winner, (uint)loser }.OrderBy(uid => uid != player.Hero.Guild.Uid));

        // Skips the leading number, behind which the record of the match begins.
        static (int Winner, int Loser) Result(LocalWorldPlayer player)
        {
            CNetMsg told = player.Expect(Protocol.SC_MONARCH_WAR_ROUND_TEAM_DATA_RESULT_NOTI);
            told.GetInt();
            var match = told.Get<CNetData.stMonarchWarTeamDataUpd>();
            return (match.m_nWinGuildUID, match.m_nLoseGuildUID);
        }
    }

    /// <summary>Three friends of one guild were six against four.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the second one comes when the fight has begun
    public void BothSidesHaveEquallyManyFighters(bool inTime)
    {
        // Both characters stay in the guild they begin with, so here they are fellows.
        using var world = new TestWorld("captain");
        using LocalWorldPlayer friend = new LocalWorldPlayer(world, "friend").Enter();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("oar start");
        world.Answers.Run("oar next");
        player.GoTo(Oar, 0);
        if (inTime)
        {
            friend.GoTo(Oar, 0);
        }
        world.Answers.Run("oar next");
        if (!inTime)
        {
            friend.GoTo(Oar, 0);
        }
        // Counts players and their computer-driven rivals per team, leaving out other fighters.
        // Exactly two teams of four are allowed, so a side with two players has two rivals beside
        // them. In the late case, the friend has to take a place instead of becoming a fifth.
        Assert.Equal([4, 4], player.Hero.Zone.Entities
            .OfType<Fighter>()
            .Where(static fighter => fighter is Hero or Rival)
            .CountBy(static fighter => fighter.Team)
            .Select(static side => side.Value));
    }

    /// <summary>Two members of a guild started at the same place, inside each other.</summary>
    [Fact]
    public void FellowsBeginBesideEachOther()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer friend = new LocalWorldPlayer(world, "friend").Enter();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("oar start");
        world.Answers.Run("oar next");
        player.GoTo(Oar, 0);
        friend.GoTo(Oar, 0);
        // The lower bound means that they don't overlap, the upper one that they still stand side
        // by side.
        Assert.InRange(player.Hero.DistanceTo(friend.Hero), Elbows.Inside, 2 * Elbows.Arrival);
        // Moves the friend three arrival distances away, beyond the upper bound of two. The check
        // below therefore passes only if the beginning of the fight places both anew.
        friend.Hero.Stand(player.Hero.Position + 3 * Elbows.Arrival * Vector3.UnitX);
        world.Answers.Run("oar next");
        Assert.InRange(player.Hero.DistanceTo(friend.Hero), Elbows.Inside, 2 * Elbows.Arrival);
    }

    /// <summary>If the connection was lost on the way to the fight, players were told that the round was over, although they could still enter.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // only the answer was lost
    public void WhoeverLosesTheLineOnTheWayToTheOarGetsThere(bool letIn)
    {
        using var world = new TestWorld("captain");
        uint uid;
        // The end of this block is the loss of the connection. The uid is kept outside, because
        // the next connection has to choose the same character.
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            uid = player.Uid;
            world.Answers.Run("oar start");
            world.Answers.Run("oar next");
            if (letIn)
            {
                // The answer is left unread, so the server has let the player in while the client
                // doesn't know it.
                player.Send(Protocol.CS_ZONE_ENTER_REQ, static msg => LocalWorldPlayer.Wish(msg, Oar, 0));
            }
        }
        using LocalWorldPlayer again = new LocalWorldPlayer(world).Login();
        // Choosing the character must not use up the right to enter: the map is asked for and
        // entered afterwards as if nothing had happened.
        again.Send(Protocol.CS_USER_PLAYER_SELECT_REQ, msg => msg.Add(uid));
        Assert.Equal(ERR_SUCCESS, MayEnter(again, Oar));
        again.Send(Protocol.CS_ZONE_ENTER_REQ, static msg => LocalWorldPlayer.Wish(msg, Oar, 0));
        Assert.Equal(0, again.Expect(Protocol.SC_ZONE_ENTER_ACK).GetInt());
    }

    /// <summary>If the connection was lost during the fight, players were refused and ended up on another map.</summary>
    [Theory]
    [InlineData(0, Oar)]
    [InlineData(1, Oar)] // the answer about their arrival was lost
    [InlineData(2, Town)] // the fight has continued without them
    public void WhoeverLosesTheLineWhileTheOarIsLoadedGetsThere(int steps, uint expected)
    {
        using var world = new TestWorld("captain");
        // Leaves the world at one of three points on the way into the map, depending on the number
        // of steps.
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            world.Answers.Run("oar start");
            world.Answers.Run("oar next");
            player.Send(Protocol.CS_ZONE_ENTER_REQ, static msg => LocalWorldPlayer.Wish(msg, Oar, 0));
            // Sends the first requests of the list: none for 0, the one that reports the arrival
            // for 1, and also the one that follows it for 2. From that last one the server can
            // tell that the client got its answer.
            Array.ForEach(new[] { Protocol.CS_ZONE_ENTER_COMPLETE_REQ, Protocol.CS_ZONE_PLAYER_WANTED_GRADE_CHANGE_REQ }[..steps],
                step => player.Send(step, static msg => { msg.Add(Oar); msg.Add(0L); }));
        }
        using LocalWorldPlayer again = new LocalWorldPlayer(world).Login();
        // A client that lost its connection while loading asks to recover the place, still naming
        // the Oar.
        again.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, Oar, -1));
        CNetMsg back = again.Expect(Protocol.SC_ZONE_RECOVER_ACK);
        // Recovery succeeds in all three cases, but after two steps it leads to town.
        Assert.Equal((0, expected), (back.GetInt(), back.GetUint()));
        again.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, static msg => { msg.Add(Oar); msg.Add(0L); }); // this request is sent again as well
        CNetMsg stands = again.Expect(Protocol.SC_ZONE_ENTER_COMPLETE_ACK);
        // With two steps the repeated arrival must be refused and still name the Oar, not the town
        // where the player now is. In the other cases it is accepted.
        Assert.Equal((expected == Oar, Oar), (stands.GetInt() == 0, stands.GetUint())); // clients leave the map that the answer names
    }

    /// <summary>Players who were removed from their guild continued to fight for it, and got its result.</summary>
    [Theory]
    [InlineData("oar", Oar)]
    [InlineData("domain", 10111)]
    public void WhoeverIsPutOutOfTheGuildGoesHomeFromItsFight(string war, uint map)
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // The domain war has no start command here; a first next takes its place. The second next
        // then opens the map in both wars.
        world.Answers.Run(war == "domain" ? "domain next" : $"{war} start");
        world.Answers.Run($"{war} next");
        player.GoTo(map, 0);
        // Makes sure that the player really has a side, as the check for team 0 below would
        // otherwise prove nothing.
        Assert.NotEqual(0, player.Hero.Team);
        world.Answers.Run("guild banish");
        CNetMsg home = player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        // The team is gone as soon as the player is told to leave, before the client has moved to
        // town.
        Assert.Equal((0, Town, 0), (home.GetInt(), home.GetUint(), player.Hero.Team));
        player.GoTo(Town, 0);
        // Two more steps carry the war through its fight to the result that the former member must
        // not hear about.
        world.Answers.Run($"{war} next");
        world.Answers.Run($"{war} next");
        // Serves as a marker: once this later request is answered, earlier messages have been
        // received too, and their absence can be checked.
        player.Send(Protocol.CS_GUILD_MEMBER_LIST_REQ);
        player.Expect(Protocol.SC_GUILD_MEMBER_LIST_ACK);
        Assert.DoesNotContain(player.Seen,
            static msg => msg.MsgID is Protocol.SC_MONARCH_WAR_ROUND_TEAM_DATA_RESULT_NOTI or Protocol.SC_DOMAIN_SCORE_NOTI);
    }

    /// <summary>
    /// One revival is granted per round here, and the second is refused. The refusal also sends the
    /// player home and closes the map to him for this round.
    /// </summary>
    [Fact]
    public void WhoFallsTooOftenIsOutOfTheRound()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Fight(world, player, "oar", Oar);
        Assert.Equal([ERR_SUCCESS, ERR_MONARCH_WAR_RESURRECTION_COUNT], Enumerable.Range(0, 2).Select(_ => GetUp()));
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK); // players who are out don't have to wait for the end of the round
        player.GoTo(Town, 0);
        Assert.Equal(ERR_MONARCH_WAR_RESURRECTION_COUNT, MayEnter(player, Oar));

        // Lets the hero fall and asks for revival until the answer is something other than the
        // waiting time. Without the repetition, the test would see that waiting time instead of
        // the decision about the count.
        Protocol.ErrorCode GetUp()
        {
            world.Answers.Run("fall");
            player.Expect(Protocol.SC_PLAYER_DEAD_ACK);
            Protocol.ErrorCode result;
            do
            {
                player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, static msg => msg.Add(0u));
                result = (Protocol.ErrorCode)player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK).GetInt();
            }
            while (result == ERR_REVIVE_COOL);
            return result;
        }
    }

    /// <summary>The list of rounds showed only zeros until the end of the round.</summary>
    [Fact]
    public void TheRoundsTellHowAFightStands()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Fight(world, player, "oar", Oar);
        world.Answers.Run("fall");
        // One fall is reported as 1 by both requests. If the running numbers were added to stored
        // ones at each request, the second would show 2.
        Assert.Equal([1, 1], Enumerable.Range(0, 2).Select(_ => Fallen())); // the numbers don't grow with repeated requests

        int Fallen()
        {
            var rounds = Rounds<CNetData.stMonarchWarDataInfo>(player,
                Protocol.CS_MONARCH_WAR_ROUND_INFO_REQ, Protocol.SC_MONARCH_WAR_ROUND_INFO_ACK);
            // TeamOf gives null for matches without this guild, and OfType drops those. The two
            // calls of Single also check that there is one round so far and that the guild has one
            // match in it.
            var teams = rounds.Single().Matches.Select(static match => match.TeamOf(SlowBoat)).OfType<CNetData.LeagueTeam>();
            return teams.Single().m_nDeathCount;
        }
    }

    /// <summary>In matches whose result was drawn, victories and falls didn't fit together, and losers could be better than winners.</summary>
    [Fact]
    public void MatchesThatNobodyPlaysEndAsIfSomebodyHad()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("oar start");
        // Nine steps are three rounds of three phases, the same length as three times next, next,
        // win.
        for (int phases = 0; phases < 9; phases++)
        {
            world.Answers.Run("oar next");
        }
        var rounds = Rounds<CNetData.stMonarchWarDataInfo>(player,
            Protocol.CS_MONARCH_WAR_ROUND_INFO_REQ, Protocol.SC_MONARCH_WAR_ROUND_INFO_ACK);
        // Leaves out the matches of the player's own guild and keeps those between other guilds.
        CNetData.stMonarchWarDataInfo[] drawn =
            [.. rounds.SelectMany(static round => round.Matches).Where(static match => match.TeamOf(SlowBoat) == null)];
        // Also keeps the checks below from passing on an empty list.
        Assert.InRange(drawn.Length, 4, 6);
        Assert.All(drawn, static match =>
        {
            var winner = (CNetData.stMonarchWarTeamInfo)match.TeamOf((uint)match.m_nWinGuildUID)!;
            CNetData.stMonarchWarTeamInfo loser = match.Teams.OfType<CNetData.stMonarchWarTeamInfo>().Single(team => team != winner);
            // Between two teams, each fall is a victory of the other side: a winner with 7
            // victories and 3 falls needs a loser with 3 and 7.
            Assert.Equal((winner.m_nKillCount, loser.m_nKillCount), (loser.m_nDeathCount, winner.m_nDeathCount));
            Assert.True(winner.m_nKillCount > loser.m_nKillCount && winner.m_nSurvivorCount >= loser.m_nSurvivorCount);
        });
    }

    /// <summary>
    /// Follows two guilds through the bidding: one offers all it has, the other can no longer pay
    /// when the places are given.
    /// </summary>
    [Fact]
    public void AGuildCanBidItsWholeFundAndPaysOnlyForAPlace()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer late = new LocalWorldPlayer(world, "late").Enter();
        // Gives the second player a guild with a fund of 3000, so that the two don't bid for the
        // same one.
        NewGuild(world, late.Hero);
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter(); // both ready-made characters begin as master of the same guild
        Assert.Equal(ERR_WORLD_SIEGE_WAR_NOT_WAR_TIME, Bid(player, 5000).Result);
        world.Answers.Run("bridges start");
        long fund = player.Hero.Guild!.Fund;
        // The least bid is 1000: 999 is refused here, and 1000 is accepted below.
        Assert.Equal(ERR_NO_MIN_BID_GOLD, Bid(player, 999).Result);
        // The fund in the answer is unchanged, because a bid is only a promise until the places
        // are given.
        Assert.Equal((ERR_SUCCESS, fund - 1, fund), Bid(player, fund - 1));
        // A guild has to go above its own last bid; repeating it counts as too low.
        Assert.Equal(ERR_NO_MIN_BID_GOLD, Bid(player, fund - 1).Result);
        Assert.Equal((ERR_SUCCESS, fund, fund), Bid(player, fund));
        // One more than the guild owns gets a different error from a bid that is too low.
        Assert.Equal(ERR_NO_GOLD, Bid(player, fund + 1).Result);
        Assert.Equal((ERR_SUCCESS, 1000, 3000), Bid(late, 1000));
        // Now the fund is below the bid of 1000, so the guild can't pay for a place when the
        // bidding closes.
        late.Hero.Guild!.Fund = 900; // the guild has spent gold meanwhile
        world.Answers.Run("bridges next");
        // sent without a request of a window
        Assert.All([player, late], static bidder => bidder.Expect(Protocol.SC_WORLD_SIEGE_WAR_WORLD_GUILD_INFO_NOTI));
        // The first guild pays its whole bid. The other gets no place and keeps its 900.
        Assert.Equal((0, 900), (player.Hero.Guild!.Fund, late.Hero.Guild!.Fund));
        world.Answers.Run("bridges next");
        // The guild without a place is told that it isn't part of the war, not that the round
        // hasn't begun.
        Assert.Equal((ERR_SUCCESS, ERR_WORLD_SIEGE_WAR_GUILD_NOT_FOUND), (MayEnter(player, Bridges), MayEnter(late, Bridges)));
        Assert.Equal(fund, player.Hero.Guild!.BridgeBid); // kept, so that it can be returned if the world is stopped now
        world.Answers.Run("bridges next");
        // The fight has begun, so there is nothing left to return.
        Assert.Equal(0, player.Hero.Guild!.BridgeBid);
    }

    /// <summary>Guilds of neighbours took the place of the second player's guild.</summary>
    [Fact]
    public void TwoGuildsOfPlayersBothComeToTheBridges()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer friend = new LocalWorldPlayer(world, "friend").Enter();
        NewGuild(world, friend.Hero);
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("bridges start");
        LocalWorldPlayer[] both = [player, friend];
        // Both offer the same amount, so neither can owe its place to a higher bid.
        Assert.All(both, static bidder => Assert.Equal(ERR_SUCCESS, Bid(bidder, 1000).Result)); // the bid that the window suggests
        world.Answers.Run("bridges next");
        // The first step gives out the places, the second opens the map.
        world.Answers.Run("bridges next");
        Assert.All(both, static bidder => Assert.Equal(ERR_SUCCESS, MayEnter(bidder, Bridges)));
    }

    /// <summary>Only three guilds fit into a fight. The fourth player's guild wasn't told to come, and its result was drawn.</summary>
    [Fact]
    public void FourGuildsOfPlayersAllFightOnTheBridges()
    {
        using var world = new TestWorld("smith");
        // All four enter before new guilds are founded, and each then leaves the common guild for
        // one of his own.
        LocalWorldPlayer[] friends = [.. Enumerable.Range(0, 4).Select(friend => new LocalWorldPlayer(world, $"friend{friend}").Enter())];
        Array.ForEach(friends, friend => NewGuild(world, friend.Hero));
        world.Answers.Run("bridges start");
        Assert.All(friends, static friend => Assert.Equal(ERR_SUCCESS, Bid(friend, 1000).Result));
        world.Answers.Run("bridges next");
        world.Answers.Run("bridges next");
        // Sorted from the latest phase to the earliest, because it doesn't matter which of the
        // four has to wait.
        Assert.Equal([ENTER, ENTER, ENTER, READY], friends.Select(Phase).Order().Reverse());
        LocalWorldPlayer last = friends.Single(static friend => Phase(friend) == READY);
        Assert.Equal(ERR_WORLD_SIEGE_WAR_NOT_STARTED_ROUND, MayEnter(last, Bridges));
        // The three steps are the fight, its result and the opening of the second round. The guild
        // that waited may then enter, while the others still see their result.
        for (int phases = 0; phases < 3; phases++)
        {
            world.Answers.Run("bridges next");
        }
        Assert.Equal([RESULT, RESULT, RESULT, ENTER], friends.Select(Phase).Order().Reverse());
        Assert.Equal(ERR_SUCCESS, MayEnter(last, Bridges));
        last.GoTo(Bridges, 0);
        world.Answers.Run("bridges next");
        // No other player comes to this fight, so the opponents have to be computer-driven.
        Assert.Contains(last.Hero.Zone.Entities.OfType<Rival>(), rival => rival.IsEnemyOf(last.Hero));
        world.Answers.Run("bridges next");
        world.Answers.Run("bridges next");
        var rounds = Rounds<CNetData.CWorldSiegeWarDataInfo>(last,
            Protocol.CS_WORLD_SIEGE_WAR_ROUND_INFO_REQ, Protocol.SC_WORLD_SIEGE_WAR_ROUND_INFO_ACK);
        // The waiting guild sees both rounds, including the one it didn't fight in.
        Assert.Equal([1, 2], rounds.Select(static round => round.nRound));
        // The array isn't covered by a using declaration. The players have to go before the world,
        // which is disposed at the end of the method.
        Array.ForEach(friends, static friend => friend.Dispose());

        // Asks for the state and then for the bid, whose answer is waited for as a marker. After
        // it, the last state in the list of seen messages is the current one; older ones from
        // earlier phases stand before it.
        static EWorldSiegeWarState Phase(LocalWorldPlayer player)
        {
            player.Send(Protocol.CS_WORLD_SIEGE_WAR_STATE_REQ);
            player.Send(Protocol.CS_WORLD_SIEGE_WAR_MY_BID_INFO_REQ);
            player.Expect(Protocol.SC_WORLD_SIEGE_WAR_MY_BID_INFO_ACK);
            CNetMsg told = player.Seen.Last(static msg => msg.MsgID == Protocol.SC_WORLD_SIEGE_WAR_STATE_NOTI);
            return (EWorldSiegeWarState)new CNetMsg(told).GetInt();
        }
    }

    /// <summary>
    /// A fallen tower first changes its owner, which is announced at once, and then brings points
    /// as time goes by.
    /// </summary>
    [Fact]
    public void ATowerBelongsToWhoeverFelledItAndBringsPoints()
    {
        using var world = new TestWorld("smith");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("bridges start");
        Bid(player, 1000); // the bid that the window suggests wins a place
        world.Answers.Run("bridges next");
        // The war is already running because of the bidding, so null keeps Fight from starting it
        // again.
        Fight(world, player, null, Bridges);
        Target tower = player.Hero.Zone.Entities.OfType<Target>().First();
        // Reports the fall directly to the war, without a fight against the tower.
        world.World.Get<ThreeBridges>().Fell(player.Hero, tower);
        CNetMsg taken = player.Expect(Protocol.SC_WORLD_SIEGE_WAR_SITUATION_DATA_NOTI);
        Assert.Equal((tower.Placement.Index, (int)EWorldSiegeWarTeam.BLUE_A), (taken.GetUint(), taken.GetInt()));
        int points = 0;
        // Passes over reports from before the first point. With 0, 0, 1 the loop ends at the
        // third, and a first value of 2 would fail the check below.
        while (points == 0)
        {
            points = player.Expect(Protocol.SC_WORLD_SIEGE_WAR_SITUATION_DATA_EX_NOTI)
                .Get<CNetData.CWorldSiegeWarSituationDataCLI>().m_teamDataCLI[0].m_nOccupyPoint;
        }
        Assert.Equal(1, points);
    }

    /// <summary>
    /// Takes no part in the war, so the results come from guilds that nobody plays.
    /// </summary>
    [Fact]
    public void MostPointsWinABridge()
    {
        using var world = new TestWorld("hand");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("bridges start");
        // Four steps: places, entering, fight and result of the first round.
        for (int steps = 0; steps < 4; steps++)
        {
            world.Answers.Run("bridges next");
        }
        var rounds = Rounds<CNetData.CWorldSiegeWarDataInfo>(player,
            Protocol.CS_WORLD_SIEGE_WAR_ROUND_INFO_REQ, Protocol.SC_WORLD_SIEGE_WAR_ROUND_INFO_ACK);
        // A match without a winner has 0 here and isn't decided yet.
        CNetData.CWorldSiegeWarDataInfo[] fought =
            [.. rounds.SelectMany(static round => round.Matches).Where(static match => match.m_nWinGuildUID != 0)];
        Assert.NotEmpty(fought);
        // With three guilds, falls can't be matched between pairs, but the sums must agree: falls
        // of 5, 3 and 1 need 9 victories in all.
        Assert.All(fought, static match =>
            Assert.Equal(match.Teams.Sum(static team => team.m_nDeathCount), match.Teams.Sum(static team => team.m_nKillCount)));
        // Compares points and not guilds, so a tie for the most points is accepted as long as the
        // winner is among those who have them.
        Assert.All(fought, static match =>
            Assert.Equal(match.m_listWarGuildTeamInfo.Max(static team => team.m_nOccupyPoint),
                match.m_listWarGuildTeamInfo.First(team => team.m_nGuildID == match.m_nWinGuildUID).m_nOccupyPoint));
    }

    [Fact]
    public void WhoeverSignsInLateFindsTheRoundOfHisGuild()
    {
        using var world = new TestWorld("captain");
        // Disposed by hand in the middle of the test, as the world has to go on without this
        // player.
        LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("oar start");
        Hero gone = player.Hero;
        player.Dispose();
        // Signing out alone may leave the hero in the field, so he is removed explicitly before
        // the round is drawn.
        world.World.Get<Field>().Forget(gone);
        // Goes directly to the war, with the hero who has left, because the command is meant to
        // take effect with nobody present.
        world.World.Get<LongOar>().Happen(gone, ["next"]); // the round is drawn while no player is in the world
        using LocalWorldPlayer late = new LocalWorldPlayer(world).Enter();
        // Sent by the newcomer before asking for the map. His guild must be found in the round
        // that was drawn without him.
        late.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        Assert.Equal(ERR_SUCCESS, MayEnter(late, Oar));
        late.GoTo(Oar, 0);
        Assert.Contains(late.Hero.Zone.Entities.OfType<Rival>(), rival => rival.IsEnemyOf(late.Hero));
    }

    /// <summary>
    /// Checks when an appointment comes due and that it does so once for each period, by setting
    /// the clock to chosen moments.
    /// </summary>
    [Fact]
    public void WhatBeginsByItselfDoesSoOnceAtItsTime()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // The clock is shared by everything that reads it, so it is put back in the finally block
        // even if a check fails.
        long now = ServerClock.Now;
        try
        {
            // The first value is the offset within the period, the second its length: a quarter
            // past each hour, and nine in the evening each day.
            var quarter = new Appointment(TimeSpan.FromMinutes(15), TimeSpan.FromHours(1));
            var evening = new Appointment(TimeSpan.FromHours(21), TimeSpan.FromDays(1));
            long next = quarter.Next;
            DateTime atNine = GameTimer.ServerTimeToDateTime(evening.Next);
            Assert.Equal((15, 21, 0), (GameTimer.ServerTimeToDateTime(next).Minute, atNine.Hour, atNine.Minute));
            // The next time lies at least one second ahead and at most one full period.
            Assert.InRange(next - now, 1, 3600);
            // One second early is too soon. At the exact time it is due, but asking again at the
            // same moment must say no, as must the last second before the following hour; 3600
            // seconds later it is due again.
            long[] times = [now, next - 1, next, next, next + 3599, next + 3600];
            // Order matters: each question may change what the appointment answers next, and the
            // times are worked through one after the other.
            Assert.Equal([false, false, true, false, false, true], times.Select(time =>
            {
                ServerClock.Set(time);
                return quarter.HasCome();
            }));
        }
        finally
        {
            ServerClock.Set(now);
        }
    }

    /// <summary>Requests the rounds, and reads them from the answer.</summary>
    private static List<CNetData.LeagueRound<T>> Rounds<T>(LocalWorldPlayer player, int ask, int told)
        where T : CNetData.LeagueMatch, IWireRecord, new()
    {
        player.Send(ask);
        CNetMsg answer = player.Expect(told);
        // Skips the number in front of the list. The two message numbers must belong together, and
        // the type must be the match type of that war.
        answer.GetInt();
        return answer.GetList<CNetData.LeagueRound<T>>();
    }

    /// <summary>
    /// Brings the player into a fight that has begun: one step opens the map, he enters, and the
    /// next step starts the fight. Entering has to come between the steps. Null for start means the
    /// Bridges, whose bidding must be over already.
    /// </summary>
    private static void Fight(TestWorld world, LocalWorldPlayer player, string? start, uint map)
    {
        string war = start ?? "bridges";
        if (start != null)
        {
            world.Answers.Run($"{war} start");
        }
        world.Answers.Run($"{war} next");
        player.GoTo(map, 0);
        world.Answers.Run($"{war} next");
    }

    /// <summary>
    /// Returns the server's decision without entering. The tests use it to see which phase a war is
    /// in and whether a guild takes part.
    /// </summary>
    private static Protocol.ErrorCode MayEnter(LocalWorldPlayer player, uint map)
    {
        player.Send(Protocol.CS_ZONE_SELECT_REQ, msg =>
        {
            msg.Add(map);
            msg.Add(0L);
        });
        return (Protocol.ErrorCode)player.Expect(Protocol.SC_ZONE_SELECT_ACK).GetInt();
    }

    /// <summary>
    /// Skips the first number and returns the result, the guild's current bid and its fund. The
    /// tuple is filled from left to right, which has to match the order in the message.
    /// </summary>
    private static (Protocol.ErrorCode Result, long Bid, long Fund) Bid(LocalWorldPlayer player, long gold)
    {
        player.Send(Protocol.CS_WORLD_SIEGE_WAR_BID_REQ, msg => msg.Add(gold));
        CNetMsg answer = player.Expect(Protocol.SC_WORLD_SIEGE_WAR_BID_ACK);
        answer.GetInt();
        return ((Protocol.ErrorCode)answer.GetInt(), answer.GetLong(), answer.GetLong());
    }

    /// <summary>
    /// The master must be in a guild, which he leaves before founding the new one. The fund of 3000
    /// is enough for the least bid on the Bridges. Repeated calls use the same name, so such guilds
    /// have to be told apart by their Uid.
    /// </summary>
    private static Guild NewGuild(TestWorld world, Hero master)
    {
        world.World.Guilds.Leave(master.Guild!, master.Id);
        Guild guild = world.World.Guilds.Found("DryBoots", 1, master);
        guild.Fund = 3000;
        return guild;
    }
}
