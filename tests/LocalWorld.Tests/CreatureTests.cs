using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>How creatures choose their prey, follow it and stand round it.</summary>
public sealed class CreatureTests : WorldTests
{
    private const uint BroomHare = 1022;

    [Fact]
    public void ACreatureChasesWhoHurtItAndGivesUp()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        uint creature = Approach(player);
        Attack(player, 1, creature);
        player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == creature);
        Run(43, 22);
        Assert.True(Speed(player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == creature)) > 3);
        player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == player.Uid);
        Run(15, 43);
        // the new health has to come with a hit, because clients only take the position from the data of a creature
        player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(new CNetMsg(msg)) == creature && Hit(msg) == (100, 0));
        player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == creature);
        // this message would make players lose their target, and the skill that they have pressed
        Assert.DoesNotContain(player.Seen, static msg => msg.MsgID == Protocol.SC_ZONE_OBJECT_INFO_NOTI);
        player.Send(Protocol.CS_ZONE_ACTOR_INFO_REQ, msg => msg.Add(creature));
        CNetData.CMonsterData home = player.Expect(Protocol.SC_ZONE_OBJECT_INFO_NOTI).Get<CNetData.CMonsterData>();
        Assert.Equal((100, 0u), (home.m_nCurHP, home.m_nTargetOID));

        void Run(float x, float z) => player.Hero.Stand(player.Hero.Zone.Map.OnGround(new Vector2(x, z)));
    }

    /// <summary>After a journey on the same map, the creature followed, and automatic fighting went back to it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the first hit was still on its way
    public void NobodyFollowsATravellerToAnotherPartOfTheMap(bool isHurt)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        var creature = (Monster)player.Hero.Zone.Find(Approach(player))!;
        Attack(player, 1, creature.Id);
        if (isHurt)
        {
            player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == creature.Id);
            Assert.Equal(player.Uid, Target());
        }
        player.Send(Protocol.CS_ZONE_WARP_COST_REQ, static msg => msg.Add(Known.ToLateferry));
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        World.World.Pass(0.4);
        // a creature that was already hit follows if the new place is near
        Assert.Equal((0u, isHurt), (Target(), creature.Health < creature.MaxHealth));

        uint Target() => ((CNetData.CMonsterData)creature.Record()).m_nTargetOID;
    }

    /// <summary>With automatic fighting, players were told to move closer again and again, because the creature had moved on in the meantime.</summary>
    [Fact]
    public void WhatWalksAwayIsStruckWhereTheScreenStillShowsIt()
    {
        const float Reach = 3, Behind = 2.2f;
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        Monster dumpling = hero.Zone.Entities.OfType<Monster>().First(static monster => monster.Row == Known.MudDumpling);
        hero.Stand(dumpling.Position + new Vector3(Reach + Behind, 0, 0));
        Attack(player, 1, dumpling.Id);
    }

    [Fact]
    public void CreaturesStandAroundTheirPreyAndNotInEachOther()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.GoTo(1, 0);
        Hero hero = player.Hero;
        hero.Stand(hero.Zone.Map.OnGround(new Vector2(48, 33)));
        for (int more = 0; more < 3; more++)
        {
            hero.Zone.Call(Known.LanternStag, hero.Position);
        }
        Monster[] stags = [.. hero.Zone.Entities.OfType<Monster>().Where(static monster => monster.Row == Known.LanternStag)];
        float body = stags[0].Radius;
        World.World.Pass(6);
        Assert.All(stags, stag => Assert.True(stag.DistanceTo(hero) >= body + hero.Radius)); // also without a fight
        StandApart();
        Array.ForEach(stags, stag => stag.Struck(hero, 1));
        for (int second = 0; second < 10; second++)
        {
            World.World.Pass(1);
            hero.Health = hero.MaxHealth;
        }
        Assert.True(stags.Count(stag => stag.DistanceTo(hero) <= body + hero.Radius + stag.Reach) > 4); // the others wait behind them
        StandApart();
        hero.Stand(stags[0].Position); // the player picks something up and attacks from there
        World.World.Pass(2);
        Assert.All(stags, stag => Assert.True(stag.DistanceTo(hero) >= body + hero.Radius));

        void StandApart() =>
            Assert.All(stags, stag =>
                Assert.All(stags.Where(other => other != stag && !other.Way.Moves && !stag.Way.Moves),
                    other => Assert.True(stag.DistanceTo(other) >= 2 * body - 0.01f)));
    }

    /// <summary>Creatures chose a new place again and again, and moved back and forth around the player.</summary>
    [Theory]
    [InlineData(50, 31, 7, 4, 4)]
    [InlineData(12, 44, 15, 8, 7)]
    public void AHerdThatComesFromOneSideFindsItsPlacesAtOnce(int x, int y, int count, int seconds, float within)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.GoTo(1, 0);
        Hero hero = player.Hero;
        hero.Stand(hero.Zone.Map.OnGround(new Vector2(x, y)));
        // the creatures that live here would take the best places
        Array.ForEach([.. hero.Zone.Entities.OfType<Monster>()], other => hero.Zone.Remove(other, EDisappearType.ED_Normal));
        for (int stag = 0; stag < count; stag++)
        {
            hero.Zone.Call(Known.LanternStag, hero.Zone.Map.OnGround(new Vector2(x + 6, y)));
        }
        Monster[] herd = [.. hero.Zone.Entities.OfType<Monster>().TakeLast(count)];
        Array.ForEach(herd, stag => stag.Struck(hero, 1));
        for (int step = 0; step < seconds * 10; step++)
        {
            World.World.Pass(0.1);
            hero.Health = hero.MaxHealth;
            // each creature chooses its place once
            Assert.All(herd, stag => Assert.True(step < seconds * 10 - 5 || (stag.DistanceTo(hero) < within && !stag.Way.Moves)));
        }
    }

    /// <summary>New players could beat creatures of up to level 28.</summary>
    [Fact]
    public void WhoeverFightsARedNameFalls()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        for (int level = 1; level < 5; level++)
        {
            World.Answers.Run("level");
        }
        player.GoTo(1, 0);
        Hero hero = player.Hero;
        Monster hare = hero.Zone.Entities.OfType<Monster>().First(static monster => monster.Row == BroomHare);
        hero.Stand(hare.Position + 2 * Vector3.UnitX);
        for (int second = 0; second < 30 && hero.IsAlive; second++)
        {
            Attack(player, 1, hare.Id);
            World.World.Pass(1);
        }
        Assert.False(hero.IsAlive);
        Assert.True(hare.Health > hare.MaxHealth / 2);
    }

    /// <summary>Beside the road for new players, herons attacked and beat them at once.</summary>
    [Theory]
    [InlineData(15, false)]
    [InlineData(16, true)]
    public void WhoeverReadsItsNameInRedIsLeftAlone(int level, bool hunted)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.GoTo(1, 0);
        Hero hero = player.Hero;
        Rise(player, level);
        Monster heron = hero.Zone.Entities.OfType<Monster>().First(static monster => monster.Row == Known.SootHeron);
        hero.Stand(heron.Position + 4 * Vector3.UnitX);
        World.World.Pass(1);
        World.World.Pass(1);
        Assert.Equal(hunted ? hero.Id : 0, ((CNetData.CMonsterData)heron.Record()).m_nTargetOID);
    }
}
