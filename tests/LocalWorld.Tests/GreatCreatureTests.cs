using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Great creatures: their blows on whole places, and how long they are gone after a fight.</summary>
public sealed class GreatCreatureTests : WorldTests
{
    private const uint Shallows = 1;

    /// <summary>Removing the marks of an area attack may not remove anything else from the map.</summary>
    [Fact]
    public void AfterASlamEverythingIsStillThere()
    {
        Zone zone = World.World.Get<Field>().Zone(Shallows)!;
        Entity[] things = [.. zone.Entities.Where(static thing => thing is Person or Operable)];
        Assert.Contains(things, static thing => thing is Operable);
        Monster turtle = zone.Entities.OfType<Monster>().First(monster => zone.Data.Slams.ContainsKey(monster.Row));
        zone.Strike(turtle, zone.Data.Slams[turtle.Row], [turtle.Position], 1, static fighter => fighter is Hero);
        Sign sign = Assert.Single(zone.Entities.OfType<Sign>());
        World.World.Pass(5);
        Assert.Null(zone.Find(sign.Id));
        Assert.All(things, thing => Assert.Same(thing, zone.Find(thing.Id)));
    }

    /// <summary>With potions, new players survived in the marked area for minutes.</summary>
    [Fact]
    public void WhoeverStaysInTheRingPaysMoreEachTime()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        hero.Zone.Clear();
        hero.Zone.Call(Known.OldToll, new Vector3(50, 1, 18)); // outside of the town, because nobody is attacked there
        Monster turtle = hero.Zone.Entities.OfType<Monster>().Single();
        Vector3 inside = turtle.Position, outside = inside + 2 * turtle.Radius * Vector3.UnitX;
        Slam slam = hero.Zone.Data.Slams[Known.OldToll];
        int first = Pays(), second = Pays();
        Assert.InRange(second, first + 1, 2 * first);
        Strike(outside); // the area is now here
        hero.Stand(inside); // the player steps aside to the old place
        World.World.Pass(slam.After + 0.1);
        Assert.Equal(first, Pays());
        turtle.Struck(hero, 1);
        turtle.Lose(hero); // after a fall, revived players fell at the creature's first attack
        Assert.Equal(first, Pays());

        int Pays()
        {
            Strike(inside);
            return Hit(player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Skill(msg) == slam.Attack)).Damage;
        }

        void Strike(Vector3 where)
        {
            hero.Stand(where);
            hero.GetUp();
            hero.Zone.Strike(turtle, slam, [where], 50, static fighter => fighter is Hero);
        }

        static uint Skill(CNetMsg msg)
        {
            msg.Get(new byte[10]);
            return msg.GetUint();
        }
    }

    /// <summary>The great creature was back after twenty seconds, and its loot lay below it before it had fallen.</summary>
    [Theory]
    [InlineData(0, 290, 320)]
    [InlineData(1000035, 20, 50)]
    public void AGreatCreatureIsGoneForMinutesUnlessAQuestNeedsIt(uint quest, int goneAfter, int backAfter)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.GoTo(Shallows, 0);
        Zone zone = player.Hero.Zone;
        Monster lamp = Lamp()!;
        lamp.Struck(player.Hero, 1);
        lamp.Health = 0;
        lamp.Fall(player.Hero);
        player.Hero.Character.Quests.Add(new Quest { Index = quest, State = EQuestState.QS_ING });
        Pass(1);
        Assert.DoesNotContain(zone.Entities, static thing => thing is Drop);
        Pass(3);
        player.Expect(Protocol.SC_ZONE_MONSTER_DESPAWN_NOTI);
        Assert.Equal(10,
            zone.Entities.OfType<Drop>().Where(static drop => drop.Goods.Index == Known.LanternResin).Sum(static drop => drop.Goods.Count));
        Pass(goneAfter - 4);
        Assert.Null(Lamp());
        Pass(backAfter - goneAfter);
        Assert.NotNull(Lamp());
        player.Expect(Protocol.SC_ZONE_MONSTER_GEN_NOTI);

        Monster? Lamp() => zone.Entities.OfType<Monster>().FirstOrDefault(static monster => monster.Row == Known.TenthLamp);

        void Pass(int seconds)
        {
            for (int i = 0; i < 2 * seconds; i++)
            {
                World.World.Pass(0.5f);
            }
        }
    }

    /// <summary>When a player left the marked area and came near a character of the world, the great creature gave up and healed completely.</summary>
    [Fact]
    public void AGreatCreatureForgetsNobodyBetweenTwoBlows()
    {
        const uint Shallows = 1;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {Known.TheRedOne}");
        player.GoTo(Shallows, 0);
        Hero hero = player.Hero;
        hero.Stand(hero.Zone.Map.OnGround(new Vector2(43, 36))); // beside a character of the world
        hero.Zone.Call(Known.TenthLamp, hero.Position + new Vector3(4, 0, 0));
        Monster lamp = hero.Zone.Entities.OfType<Monster>().Where(static monster => monster.Row == Known.TenthLamp).MinBy(hero.DistanceTo)!;
        hero.Strikes();
        lamp.Health -= 50;
        lamp.Struck(hero, 50);
        World.World.Pass(6);
        Assert.Equal((true, hero.Id), (hero.IsAtPeace, ((CNetData.CMonsterData)lamp.Record()).m_nTargetOID));
        hero.Effects.Add(Known.InTheFog);
        World.World.Pass(4);
        Assert.True(lamp.Health < lamp.MaxHealth);
        World.World.Pass(30); // after this time, the player counts as a visitor
        Assert.Equal(lamp.MaxHealth, lamp.Health);
    }

    /// <summary>Great creatures were too weak: with a potion now and then, players could stand still.</summary>
    [Theory]
    [InlineData(Known.TenthLamp, 5, 100)]
    [InlineData(1026u, 13, 100)]
    [InlineData(1027u, 18, 300)]
    [InlineData(1028u, 20, 300)]
    [InlineData(1029u, 12, 100)]
    [InlineData(1030u, 17, 300)]
    [InlineData(1031u, 25, 300)]
    [InlineData(1032u, 28, 300)]
    [InlineData(1033u, 28, 300)]
    [InlineData(Known.OldToll, 30, 300)]
    public void WhoeverStaysWhereAGreatOneStrikesFallsAndWhoeverStepsAsideDoesNot(uint creature, byte level, int draught)
    {
        const float Tenth = 0.1f, Aside = 1;
        const int Fight = 700, DrinksEvery = 20;
        using var player = new LocalWorldPlayer(World).Enter();
        player.GoTo(Shallows, 0);
        Hero hero = player.Hero;
        hero.Character.Level = level;
        hero.Refresh();
        Assert.Equal((true, false), (Falls(stays: true), Falls(stays: false)));

        bool Falls(bool stays)
        {
            hero.GetUp();
            hero.Zone.Clear();
            hero.Stand(hero.Zone.Map.OnGround(new Vector2(40, 30)));
            hero.Zone.Call(creature, hero.Position);
            Monster great = hero.Zone.Entities.OfType<Monster>().Single(one => one.Row == creature);
            hero.Stand(great.Position + new Vector3(great.Radius + 1, 0, 0));
            hero.Strikes();
            great.Struck(hero, 1);
            for (int step = 1; step <= Fight && hero.IsAlive; step++)
            {
                if (!stays && hero.Zone.Entities.OfType<Sign>()
                    .Where(sign => hero.DistanceTo(sign) < sign.Radius + Aside)
                    .MinBy(hero.DistanceTo) is { } sign)
                {
                    hero.Stand(sign.Position + new Vector3(sign.Radius + Aside, 0, 0));
                }
                World.World.Pass(Tenth);
                hero.Health = step % DrinksEvery == 0 && hero.IsAlive ? Math.Min(hero.MaxHealth, hero.Health + draught) : hero.Health;
            }
            return !hero.IsAlive;
        }
    }

    /// <summary>A whole herd of hares joined the fight with a great creature near them, and there was no room to step aside.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyWhomThePlayerHasStruckJoinsTheFightWithAGreatOne(bool struck)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = AloneOnTheMeadow(player);
        hero.Strikes();
        Monster hare = Call(Known.WildHare), great = Call(Known.BigBroom);
        World.World.Pass(1);
        Assert.Equal(hero.Id, TargetOf(hare));
        great.Struck(hero, 1);
        if (struck)
        {
            hare.Struck(hero, 1);
        }
        World.World.Pass(1);
        Assert.Equal((struck ? hero.Id : 0, hero.Id), (TargetOf(hare), TargetOf(great)));

        Monster Call(uint creature)
        {
            hero.Zone.Call(creature, hero.Position + new Vector3(4, 0, 0));
            return hero.Zone.Entities.OfType<Monster>().Single(one => one.Row == creature);
        }

        static uint TargetOf(Monster creature) => ((CNetData.CMonsterData)creature.Record()).m_nTargetOID;
    }

    /// <summary>The great creature had moved below an arch, which hid the marks of its attacks.</summary>
    [Fact]
    public void AGreatOneStaysForWhoeverStepsOutOfItsPlaces()
    {
        const float Tenth = 0.1f, Beside = 2, Aside = 6;
        const int Fight = 600, Waits = 10;
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = AloneOnTheMeadow(player);
        hero.Zone.Call(1027, hero.Position);
        Monster great = hero.Zone.Entities.OfType<Monster>().Single();
        Vector3 home = great.Position;
        great.Struck(hero, 1);
        for (int step = 0, waits = 0; step < Fight; step++, waits--)
        {
            waits = hero.Zone.Entities.OfType<Sign>().Any() ? Waits : waits;
            hero.Stand(home + new Vector3(great.Radius + (waits > 0 ? Aside : Beside), 0, 0));
            hero.Health = hero.MaxHealth;
            World.World.Pass(Tenth);
        }
        Assert.InRange(great.DistanceTo(home), 0, 1);
    }

    /// <summary>A player strong enough for great creatures, with nobody else around.</summary>
    private static Hero AloneOnTheMeadow(LocalWorldPlayer player)
    {
        player.GoTo(Shallows, 0);
        Hero hero = player.Hero;
        hero.Character.Level = 18;
        hero.Refresh();
        hero.Zone.Clear();
        hero.Stand(hero.Zone.Map.OnGround(new Vector2(40, 30)));
        return hero;
    }
}
