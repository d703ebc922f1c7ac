/*
 * Plays the war for the islets from sign-up to rewards and checks what a client is told at each
 * stage. Every test makes its own world with a ready-made character. Begin moves the war on by a
 * command and waits until the new state is announced, while Sign, Select and Deeds each send one
 * request and read its answer. The states have to follow in the order request, ready, started,
 * end, because the commands say just start or next and don't name a state.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The war for the islets.</summary>
public sealed class IsletTests
{
    /// <summary>
    /// The landing opens when the war is ready, the Ladle when it has started. Town is where
    /// players are put when it ends.
    /// </summary>
    private const uint Landing = 30003, Ladle = 30004, Town = 4;
    private const uint Draught = Known.BlueDraught;

    /// <summary>
    /// Walks through the whole war once. Each stage also tries what is still too early, so the
    /// error code shows which state the server believes it is in.
    /// </summary>
    [Fact]
    public void FromTheSignUpToTheRewards()
    {
        // Declared before the player, so that at the end of the test the player is disposed first
        // and the world after it.
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Assert.Equal(ERR_NO_OCCUPY_WAR_REQUEST_TIME, Sign(player));
        Begin(world, player, EOccupyWarState.STATE_WAR_REQUEST, "start");
        Assert.Equal(ERR_SUCCESS, Sign(player));
        // The first sign-up still stands, so a second one is refused instead of being counted
        // again.
        Assert.Equal(ERR_OCCUPY_WAR_REQUEST_STATE, Sign(player));
        Assert.Equal(ERR_NO_USE_OCCUPY_WAR_TIME, Select(player, Landing));

        Begin(world, player, EOccupyWarState.STATE_WAR_READY, "next");
        // Being ready opens the landing but not yet the fight itself.
        Assert.Equal(ERR_NO_OCCUPY_WAR_START_TIME, Select(player, Ladle));
        player.GoTo(Landing, 0);
        Begin(world, player, EOccupyWarState.STATE_WAR_STARTED, "next");
        // players who stayed at the landing were told that they hadn't signed up
        Assert.Equal(player.Hero.Character.Name, Deeds(player, player.Hero.Account.Uid).m_chPlayerName);
        player.GoTo(Ladle, 0);
        Assert.Equal((byte)EOccupyTeam.OCCUPY_TEAM_A, player.Hero.Team);
        Hero hero = player.Hero;
        Monster boss = hero.Zone.Entities.OfType<Monster>().First(static monster => monster.IsBoss);
        // The damage is far beyond any creature's health. A quarter of the largest float leaves
        // room for factors below four before the value becomes infinite.
        hero.Zone.Strike(hero, 0, ESkillTableType.ST_PLAYER_SKILL, boss, [boss], float.MaxValue / 4, 0);
        // The boss has to be dead before the war ends, because the kill count of 1 below rests on
        // it.
        player.Expect(Protocol.SC_ZONE_ACTOR_DEAD__NOTI);

        Begin(world, player, EOccupyWarState.STATE_WAR_END, "next");
        CNetMsg way = player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        Assert.Equal((ERR_OCCUPY_WAR_TIME_END, Town), ((Protocol.ErrorCode)way.GetInt(), way.GetUint()));
        CNetData.stOccupyWarTotalResult mine = Deeds(player, player.Hero.Account.Uid);
        CNetData.stOccupyWarResult ladle = mine.m_WarResult.Single(static map => map.m_nMapIndex == Ladle);
        Assert.Equal((1, 1, 1), (ladle.m_nBossMonKillCount, ladle.m_nRank, ladle.m_nWinWorldID));
        // The total has to be the sum of its parts: with 10 points for the war and one map with 5
        // points and 3 for its rank, it would be 18.
        Assert.Equal(mine.m_lOccupyScore + mine.m_WarResult.Sum(static map => map.m_lScore + map.m_nRankScore), mine.m_lGlobalScore);
        Assert.InRange(mine.m_nGlobalGrade, 1, 15);
        uint[] things = player.Hero.Character.Letters!.Where(static letter => letter.Memo == "post_islets")
            .Select(static letter => letter.Value).ToArray();
        // The first set is the one that must be contained in the second, so further rewards are
        // allowed.
        Assert.Superset(new HashSet<uint> { Known.LanternResin, Known.FerrySoup, Known.TemperingScroll, Draught }, things.ToHashSet());
        // Fails if a reward was sent twice: the letters a, b, a would be compared with a, b.
        Assert.Equal(things.Distinct(), things);
    }

    /// <summary>
    /// Cancelling has to undo the sign-up completely: neither the landing nor the fight lets the
    /// player in, and the end of the war doesn't move somebody who stayed in town.
    /// </summary>
    [Fact]
    public void OnlyThoseWhoSignedUpAreRowedOver()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player, EOccupyWarState.STATE_WAR_REQUEST, "start");
        Assert.Equal(ERR_SUCCESS, Sign(player));
        player.Send(Protocol.CS_OCCUPY_WAR_REQ_CANCEL_REQ);
        Assert.Equal(0, player.Expect(Protocol.SC_OCCUPY_WAR_REQ_CANCEL_ACK).GetInt());
        Begin(world, player, EOccupyWarState.STATE_WAR_READY, "next");
        Assert.Equal(ERR_NO_OCCUPY_WAR_MEMBER, Select(player, Landing));
        Begin(world, player, EOccupyWarState.STATE_WAR_STARTED, "next");
        Assert.Equal(ERR_NO_OCCUPY_WAR_MEMBER, Select(player, Ladle));
        Begin(world, player, EOccupyWarState.STATE_WAR_END, "next");
        Assert.DoesNotContain(player.Seen, static msg => msg.MsgID == Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
    }

    [Fact]
    public void WhoeverSignsOutAtALandingThatClosesComesBackAtHome()
    {
        using var world = new TestWorld("captain");
        // The block ends the connection while the character still stands at the landing.
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            Begin(world, player, EOccupyWarState.STATE_WAR_REQUEST, "start");
            Assert.Equal(ERR_SUCCESS, Sign(player));
            Begin(world, player, EOccupyWarState.STATE_WAR_READY, "next");
            player.GoTo(Landing, 0);
        }
        // Two hours in seconds, during which the player is away.
        world.World.Pass(2 * 3600);
        using LocalWorldPlayer back = new LocalWorldPlayer(world).Enter();
        Assert.Equal(Town, back.Hero.Zone.Map.Id);
    }

    /// <summary>After the war, everybody still saw the mark over a player's name.</summary>
    [Fact]
    public void NobodyIsWantedElsewhere()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Hero.IsWanted = true;
        player.GoTo(Town, 0);
        Assert.False(player.Hero.IsWanted);
        // Single also fails if the players are told twice. The flag on the hero alone isn't
        // enough, since clients draw the mark from this message.
        CNetMsg told = player.Seen.Single(static msg => msg.MsgID == Protocol.SC_ZONE_OCCUPY_WANTED_NOTI);
        Assert.Equal((player.Uid, false), (told.GetUint(), told.GetBool()));
    }

    /// <summary>
    /// Waits for the announcement of exactly this state, so a word that leads to another one
    /// doesn't pass unnoticed.
    /// </summary>
    private static void Begin(TestWorld world, LocalWorldPlayer player, EOccupyWarState state, string word)
    {
        world.Answers.Run("islets " + word);
        player.Expect(Protocol.SC_OCCUPY_WAR_STATE_NOTI, msg => msg.GetInt() == (int)state);
    }

    private static Protocol.ErrorCode Sign(LocalWorldPlayer player)
    {
        player.Send(Protocol.CS_OCCUPY_WAR_REQ_REQ);
        return (Protocol.ErrorCode)player.Expect(Protocol.SC_OCCUPY_WAR_REQ_ACK).GetInt();
    }

    /// <summary>
    /// Asks whether the map may be entered, without going there; GoTo does that.
    /// </summary>
    private static Protocol.ErrorCode Select(LocalWorldPlayer player, uint map)
    {
        player.Send(Protocol.CS_ZONE_SELECT_REQ, msg =>
        {
            msg.Add(map);
            msg.Add(0L);
        });
        return (Protocol.ErrorCode)player.Expect(Protocol.SC_ZONE_SELECT_ACK).GetInt();
    }

    /// <summary>
    /// Requests one member's results. The three leading numbers must be read first, since the
    /// record follows them in the message.
    /// </summary>
    private static CNetData.stOccupyWarTotalResult Deeds(LocalWorldPlayer player, uint account)
    {
        player.Send(Protocol.CS_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_REQ, msg =>
        {
            msg.Add(1);
            msg.Add(account);
        });
        CNetMsg answer = player.Expect(Protocol.SC_OCCUPY_WAR_SITUATION_DETAIL_MEMBER_INFO_ACK);
        Assert.Equal((1, 0, 0), (answer.GetInt(), answer.GetInt(), answer.GetInt()));
        return answer.Get<CNetData.stOccupyWarTotalResult>();
    }
}
