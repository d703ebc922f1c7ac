/*
 * Checks where, when and with how much health players get up after a fall. The tests steer the
 * world with typed commands such as fall and revival, and then read the messages that the player's
 * client gets, in the order in which they are sent. The raft test goes past the messages and works
 * on the hero and the zone directly, since it has to time blows to the second.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Where and how players get up again after a fall.</summary>
public sealed class RevivalTests : WorldTests
{
    [Fact]
    public void WhoFallsGetsUpAgainAtTheArrivalPoint()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run("exp 50");
        World.Answers.Run("fall");
        CNetMsg told = player.Expect(Protocol.SC_PLAYER_DEAD_ACK);
        CNetData.CDeathInfo death = told.Get<CNetData.CDeathInfo>();
        // Of 50 experience the fall takes 2 and leaves 48. Nothing may be left in the message
        // after the death data, or the client would read it wrongly.
        Assert.Equal((player.Uid, 4u, 2L, 48L, 0), (death.nPlayerUID, death.nMapIndex, death.lDecExp, death.lNowExp, told.Left));
        // The command fixes the result of the next revivals, so the refusal can be seen first. It
        // has to be set back to 0 before the second request.
        World.Answers.Run($"revival {(int)Protocol.ErrorCode.ERR_REVIVE_COOL}");
        player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, static msg => msg.Add(1u));
        Assert.Equal((int)Protocol.ErrorCode.ERR_REVIVE_COOL, player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK).GetInt());
        World.Answers.Run("revival 0");
        player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, static msg => msg.Add(1u));
        CNetMsg up = player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK);
        // Two numbers, the player, the place (32, 32), then 1000 and 200, read in the order in
        // which the message holds them.
        Assert.Equal((0, 1, player.Uid, 32f, 32f, 1000L, 200),
            (up.GetInt(), up.GetInt(), up.GetUint(), up.GetFloat(), up.GetFloat(), up.GetLong(), up.GetInt()));
    }

    /// <summary>New players were revived between creatures that beat them again at once.</summary>
    [Theory]
    [InlineData(9, 33, 39)]
    [InlineData(3, 45, 34)]
    public void WhoFallsAtAHuntingGroundGetsUpBesideItOrWhereNothingIsTooStrong(byte level, float x, float z)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Character.Level = level;
        GoByForce(player);
        World.Answers.Run("teleport 28,38");
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        World.Answers.Run("fall");
        player.Expect(Protocol.SC_PLAYER_DEAD_ACK);
        player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, static msg => msg.Add(1u));
        // The answer is a teleport and not a revival as on the first map, because the player gets
        // up at another place than that of the fall.
        CNetMsg moved = player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        Assert.Equal((x, z), (moved.GetFloat(), moved.GetFloat()));
    }

    /// <summary>
    /// On the Raft, players were revived among the same creatures and fell again at once. After the end of the time, they
    /// couldn't be revived for minutes.
    /// </summary>
    [Fact]
    public void WhoeverGetsUpAmidAFightHasTimeToLookRoundAndItsEndRaisesEverybody()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("raft open");
        player.GoTo(213, 0);
        Hero hero = player.Hero;
        hero.Zone.Fell(hero);
        FightRequests.Raise(hero);
        // The halves run from left to right on one clock. The first blows come 1 second after
        // getting up and must do nothing. The second come after another 1.5 and 6 seconds, when
        // the protection has to be over.
        Assert.Equal((false, true), (IsHurt(1), IsHurt(6)));
        hero.Zone.Fell(hero);
        FightRequests.Raise(hero);
        hero.Strikes(); // the player attacks, which ends the protection
        Assert.True(IsHurt(1));
        // The player lies there and asks for nothing, so the revival below can come just from the
        // end of the raft.
        hero.Zone.Fell(hero);
        world.Answers.Run("raft end");
        player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK);
        Assert.True(hero.IsAlive);

        // Lets the given seconds pass, heals the hero fully, calls a new monster to the same spot
        // and has it strike. Any loss of health then comes from after the healing.
        bool IsHurt(double after)
        {
            world.World.Pass(after);
            int whole = hero.Health = hero.MaxHealth;
            hero.Zone.Call(Known.MudDumpling, hero.Position);
            // The zone still holds the dumplings of earlier calls, so the newest one is taken.
            Monster dumpling = hero.Zone.Entities.OfType<Monster>().Last(static one => one.Row == Known.MudDumpling);
            for (int blow = 0; blow < 5; blow++) // several, because some miss
            {
                hero.Zone.Strike(dumpling, 0, ESkillTableType.ST_MONSTER_SKILL, hero, [hero], 50, 0);
            }
            // Blows don't land at once, and health is compared when they have had time to.
            world.World.Pass(1.5);
            return hero.Health < whole;
        }
    }

    [Fact]
    public void WhoIsSentAwayWhileLyingDownGetsUpThere()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run("fall");
        player.Expect(Protocol.SC_PLAYER_DEAD_ACK);
        GoByForce(player);
        // No revival was asked for: the change of map alone has to bring back full health.
        Assert.Equal(player.Me.m_Ability.m_nMaxHP, player.Me.m_nHP);
    }

    /// <summary>
    /// The command makes the server send the player off, but the move is complete when the client
    /// has followed with GoTo.
    /// </summary>
    private void GoByForce(LocalWorldPlayer player)
    {
        World.Answers.Run("move 1");
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        player.GoTo(1, 0);
    }
}
