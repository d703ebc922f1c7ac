using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What a player is told and can do on the local world's maps.</summary>
public sealed class FieldTests : IDisposable
{
    private const uint Shallows = 1, UncleBelow = 1007, BroomHare = 1022, FishboneEarring = 10033;

    private TestWorld? _made;

    private TestWorld World => _made ??= new TestWorld();

    public void Dispose() => _made?.Dispose();

    [Fact]
    public void ANewCharacterArrivesWithWhatItOwnsAndSeesWhoIsThere()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        // without the forces, because their first options are random
        Assert.Equal((4u, player.Me.m_Ability.m_nMaxHP, player.Me.m_Ability.m_nMax_MP, 1000L),
            (player.Me.m_nMapID, player.Me.m_nHP, player.Me.m_nMP, player.Me.m_lGold));
        Assert.Equal(new Vector3(32, 1, 32), player.Me.m_ZonePos.m_vPos);
        Assert.Equal(10002u, player.Me.GetEquipItem(player.Me.EquipItemList[0])!.m_item_index);

        List<CNetData.CWorldObjData> seen = LocalWorldPlayer.Objects(player.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK));
        Assert.Contains(seen, static thing => thing is CNetData.CMonsterData { m_nIndex: Known.MudDumpling, m_nMaxHP: 100 });
        Assert.Contains(seen, static thing => thing is CNetData.CNpcNormalData { m_nIndex: 2002 });
        Assert.Contains(seen, static thing => thing is CNetData.CPlayerData { m_strPlayerName: "Yarrow" });
        Assert.True(Speed(player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == player.Uid)) > 4);
    }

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

    [Fact]
    public void ACreatureFallsAndLeavesThings()
    {
        _made = new TestWorld("first");
        using var player = new LocalWorldPlayer(World).Enter();
        uint creature = Approach(player);
        int health = 100;
        for (int blow = 0; health > 0; blow++)
        {
            Attack(player, (uint)(1 + blow % 2), creature);
            CNetMsg begun = player.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_ACK, msg => Attacker(msg) == player.Uid);
            Assert.Equal(1f, Pace(begun));
            (int left, int damage) = Hit(player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == creature));
            Assert.Equal(health - damage, left);
            Assert.True(blow < 20);
            health = left;
        }
        CNetMsg totals = player.Expect(Protocol.SC_PLAYER_MY_EXP_INFO_ACK);
        Assert.Equal(((int)ExpMoneyAddType.ET_MONSTER_DEAD, 12L, 1012L), (totals.GetInt(), totals.GetLong(), totals.GetLong()));

        CNetData.CMapItemData sword = Drop(player, 10001);
        Assert.Equal(player.Uid, sword.m_nOwnerOID);
        player.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(sword.m_nOID));
        CNetMsg taken = player.Expect(Protocol.SC_ITEM_PICKUP_ACK);
        Assert.Equal((sword.m_nOID, 0), (taken.GetUint(), taken.GetInt()));
        CNetData.CItemData mine = Added(player.Expect(Protocol.SC_ITEM_ADD_ACK));
        Assert.Equal(10001u, mine.m_item_index);

        player.Send(Protocol.CS_ITEM_EQUIP_REQ, msg =>
        {
            msg.Add((int)EItemEquipSlot.IES_WEAPON);
            msg.Add(mine.m_item_uid);
        });
        Assert.Equal(0, Result(player.Expect(Protocol.SC_ITEM_EQUIP_ACK)));
        CNetData.CAbilityValueData ability = player.Expect(Protocol.SC_PLAYER_MY_ABILITY_ACK).Get<CNetData.CAbilityValueData>();
        Assert.Equal(player.Me.m_Ability.m_nAttack_Power + 4, ability.m_nAttack_Power);
        // the body of the beaten creature
        player.Expect(Protocol.SC_ZONE_OBJ_REMOVE_ACK, msg => msg.GetInt() > 0 && msg.GetUint() == creature);
        // the creature that takes its place
        player.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK,
            msg => LocalWorldPlayer.Objects(msg).Exists(thing => thing is CNetData.CMonsterData && thing.m_nOID != creature));
    }

    [Fact]
    public void CreaturesLeaveGearOnlyForWhoeverHasSouls()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        Monster dumpling = hero.Zone.Entities.OfType<Monster>().First(static monster => monster.Row == Known.MudDumpling);
        Assert.Equal((false, true), (FindsGear(souls: 0), FindsGear(souls: 1)));

        bool FindsGear(int souls)
        {
            for (int creature = 0; creature < 500; creature++)
            {
                hero.Character.Coins[EPropertType.NORMAL_SOUL] = souls;
                hero.Zone.Defeated(dumpling, hero);
            }
            return hero.Zone.Entities.OfType<Drop>().Any(static drop => drop.Goods.Index == FishboneEarring);
        }
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 1)] // otherwise the ground would be full after an hour
    public void WhatAFullBagLeavesLiesInOneHeap(bool isFull, int heaps)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        hero.Character.BagSize = (byte)(hero.Character.Bag.Count + (isFull ? 0 : 1));
        for (int creature = 0; creature < 3; creature++)
        {
            hero.Zone.LayFinds(Known.MudDumpling, hero.Position, hero, withGear: false);
        }
        int[] clay = [.. hero.Zone.Entities.OfType<Drop>()
            .Where(static drop => drop.Goods.Index == Known.RiverClay)
            .Select(static drop => drop.Goods.Count)];
        Assert.Equal((heaps, 3), (clay.Length, clay.Sum()));
    }

    /// <summary>Creatures dropped the same equipment that the next quests gave as a reward.</summary>
    [Fact]
    public void GearThatAQuestPaysSoonIsntFoundBefore()
    {
        const uint MarshBoots = 10026;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run("level"); // the map of these creatures is reached at level 2
        Assert.Equal((false, true), (FindsBoots(), FindsBoots(Known.BarleyCounts)));

        bool FindsBoots(params uint[] done)
        {
            player.Hero.Character.Quests.AddRange(done.Select(static quest => new Quest { Index = quest, State = EQuestState.QS_DONE }));
            for (int creature = 0; creature < 200; creature++)
            {
                player.Hero.Zone.LayFinds(Known.LanternStag, player.Hero.Position, player.Hero);
            }
            return player.Hero.Zone.Entities.OfType<Drop>().Any(static drop => drop.Goods.Index == MarshBoots);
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

    /// <summary>Neighbours walked through other characters, and stopped inside them.</summary>
    [Fact]
    public void PassersByWalkRoundPeople()
    {
        const float Step = 0.1f, Body = 0.95f, Moment = 1.5f;
        const int Stays = 70;
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        Neighbour[] passers = [.. hero.Zone.Entities.OfType<Neighbour>()];
        Entity[] all = [.. hero.Zone.Entities.Where(static entity => entity is Person { StandsInTheWay: true } or Hero or Neighbour)];
        Dictionary<(uint, uint), float> inside = [];
        float walked = 0;
        for (int step = 0; step < 9000; step++)
        {
            if (step % Stays == 0) // in the way of a neighbour, or exactly at their place
            {
                Neighbour one = passers[step / Stays % passers.Length];
                UseRequests.Teleport(hero, one.Way.IsPath ? Vector3.Lerp(one.Position, one.Way.Corners[0], 0.5f) : one.Position);
            }
            Vector3[] before = [.. passers.Select(static passer => passer.Position)];
            World.World.Pass(Step);
            walked += passers.Zip(before, static (passer, from) => Vector3.Distance(passer.Position, from)).Sum();
            foreach (Neighbour passer in passers)
            {
                foreach (Entity other in all.Where(other => other != passer))
                {
                    float time = inside[(passer.Id, other.Id)] = passer.DistanceTo(other) < Body
                        ? inside.GetValueOrDefault((passer.Id, other.Id)) + Step
                        : 0;
                    Assert.True(time < (other is Person ? Step : Moment),
                        $"{passer.Row.Name} {other.GetType().Name} {passer.DistanceTo(other)} {step}");
                }
            }
        }
        Assert.True(walked > 100);
    }

    /// <summary>Soul stones don't stack, and players can't carry a hundred potions, so heaps have to stay small enough.</summary>
    [Fact]
    public void EachHeapCanBePickedUpAndNothingOfItIsLost()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        hero.Character.Bag.Clear();
        hero.Character.BagSize = 0;
        for (int creature = 0; creature < 1000; creature++)
        {
            hero.Zone.LayFinds(Known.BellowsFrog, hero.Position, hero, withGear: false);
        }
        hero.Character.BagSize = 1;
        ILookup<uint, Goods> heaps = hero.Zone.Entities.OfType<Drop>()
            .Select(static drop => drop.Goods)
            .ToLookup(static goods => goods.Index);
        Assert.Equal(2000, heaps[Known.RiverClay].Sum(static goods => goods.Count));
        Assert.True(heaps[Known.SandRuby].Count() > 1);
        Assert.All(heaps[Known.RedDraught],
            goods => Assert.True(hero.Bag.MayCarry(World.World.Data!.Items[Known.RedDraught], goods.Count)));
    }

    /// <summary>Automatic fighting takes the nearest creature, and so went from weak creatures to strong ones.</summary>
    [Fact]
    public void HuntersStayWithTheirOwnKindInTheShallows()
    {
        const double Falls = 1.5, Lies = 4; // seconds that a strong player needs for a creature, and for which its body remains
        GameData data = World.World.Data!;
        // herds with fewer creatures are rare ones
        List<Herd> herds = data.Field(Shallows)!.Herds.FindAll(static herd => herd.Cells.Count > 2);
        Assert.Equal(7, herds.Count);
        Assert.All(herds, herd =>
        {
            float toOwn = herd.Cells.Max(one => herd.Cells.Max(other => Vector2.Distance(one, other)));
            IEnumerable<Vector2> stronger = data.Field(Shallows)!.Herds
                .Where(other => data.Monsters[other.Row].Level > data.Monsters[herd.Row].Level)
                .SelectMany(static other => other.Cells);
            Assert.All(stronger,
                cell => Assert.True(herd.Cells.TrueForAll(own => Vector2.Distance(own, cell) > toOwn), $"{herd.Row} {cell}"));
            // both creatures may have strolled towards each other
            Assert.All(herd.Cells,
                own => Assert.True(Nearest(own, herd.Cells) + 2 * Monster.StrollsWithin < Nearest(own, stronger), $"{herd.Row} {own}"));
            // there is always one left, but after aggressive ones there is time to leave
            Assert.True(Lies + herd.Respawn < herd.Cells.Count * Falls || data.Monsters[herd.Row].Tendency, $"{herd.Row}");
        });
        IEnumerable<Vector2> toll = data.Field(Shallows)!.Herds.Find(static herd => herd.Row == Known.OldToll)!.Cells;
        Assert.All(data.Field(Shallows)!.Herds.Where(static herd => herd.Row != Known.OldToll), herd => Assert.All(herd.Cells, own =>
        {
            float next = Nearest(own, herds.SelectMany(static other => other.Cells));
            // otherwise he would be the next target when both herons have fallen
            Assert.True(next + 2 * Monster.StrollsWithin < Nearest(own, toll), $"{herd.Row} {own}");
        }));

        static float Nearest(Vector2 from, IEnumerable<Vector2> cells) =>
            cells.Where(cell => cell != from).Select(cell => Vector2.Distance(from, cell)).DefaultIfEmpty(float.MaxValue).Min();
    }

    /// <summary>Automatic fighting prefers the creatures of the guild's mission. Strong players spent hours with weak creatures.</summary>
    [Fact]
    public void AGuildSendsItsMembersWhereTheyWouldHuntAnyway()
    {
        const int Weakest = 4, Highest = 60;
        GameData data = World.World.Data!;
        uint[] grounds = [.. data.Field(Shallows)!.Herds
            .Where(static herd => herd.Cells.Count > 2)
            .Select(static herd => herd.Row)
            .OrderBy(row => data.Monsters[row].Level)];
        for (int level = 1; level <= Highest; level++)
        {
            EventMission sent = Assert.Single(data.EventMissions,
                mission => mission is { Kind: EMIssionType.MI_TYPE_GUILD, Type: EQuestMissionType.QMT_KILL } && mission.Suits(level));
            Assert.Equal(grounds.Last(row => data.Monsters[row].Level <= Math.Max(level, Weakest)), sent.Target);
        }
    }

    /// <summary>
    /// After a level up, automatic fighting stayed with creatures that no longer counted for the guild's mission, because clients
    /// weren't told the new ones.
    /// </summary>
    [Fact]
    public void WhoeverRisesHearsWhatTheGuildAsksForNow()
    {
        const int Guild = (int)EMIssionType.MI_TYPE_GUILD;
        const uint Hares = 2005, Carps = 2006;
        _made = new TestWorld("smith");
        using var player = new LocalWorldPlayer(World).Enter();
        player.Send(Protocol.CS_MISSION_LIST_REQ, static msg => msg.Add(Guild));
        Assert.Contains(Hares, Told());
        Hero hero = player.Hero;
        uint least = hero.Zone.Data.EventMissions.Find(static mission => mission.Index == Carps)!.Levels.Least;
        hero.Earn(hero.Zone.Data.Level(hero.Character.Class, (int)least).Exp - hero.Character.Exp, 0, ExpMoneyAddType.ET_CHEAT_KEY);
        uint[] now = Told();
        Assert.Contains(Carps, now);
        Assert.DoesNotContain(Hares, now);

        uint[] Told()
        {
            CNetMsg list = player.Expect(Protocol.SC_MISSION_LIST_ACK, static msg => msg.GetInt() == Guild);
            list.GetInt();
            return [.. list.GetList<CNetData.CMissionData>().Select(static mission => mission.m_nIdx)];
        }
    }

    [Fact]
    public void WhoLeavesNothingStillTeaches()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Zone zone = player.Hero.Zone;
        zone.Call(UncleBelow, player.Hero.Position);
        zone.Defeated(zone.Entities.OfType<Monster>().Single(static monster => monster.Row == UncleBelow), player.Hero);
        CNetMsg totals = player.Expect(Protocol.SC_PLAYER_MY_EXP_INFO_ACK);
        Assert.Equal(((int)ExpMoneyAddType.ET_MONSTER_DEAD, true, 1000L), (totals.GetInt(), totals.GetLong() > 0, totals.GetLong()));
    }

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

    /// <summary>When a player left the marked area and came near a character of the world, the great creature gave up and healed completely.</summary>
    [Fact]
    public void AGreatCreatureForgetsNobodyBetweenTwoBlows()
    {
        const uint Shallows = 1, TheRedOne = 1000005;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {TheRedOne}");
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

    /// <summary>The great creature had moved below an arch, which hid the marks of its attacks.</summary>
    [Fact]
    public void AGreatOneStaysForWhoeverStepsOutOfItsPlaces()
    {
        const float Tenth = 0.1f, Beside = 2, Aside = 6;
        const int Fight = 600, Waits = 10;
        using var player = new LocalWorldPlayer(World).Enter();
        player.GoTo(Shallows, 0);
        Hero hero = player.Hero;
        hero.Character.Level = 18;
        hero.Refresh();
        hero.Zone.Clear();
        hero.Stand(hero.Zone.Map.OnGround(new Vector2(40, 30)));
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

    /// <summary>After a journey on the same map, the creature followed, and automatic fighting went back to it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the first hit was still on its way
    public void NobodyFollowsATravellerToAnotherPartOfTheMap(bool isHurt)
    {
        const uint ToLateferry = 1;
        using var player = new LocalWorldPlayer(World).Enter();
        var creature = (Monster)player.Hero.Zone.Find(Approach(player))!;
        Attack(player, 1, creature.Id);
        if (isHurt)
        {
            player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == creature.Id);
            Assert.Equal(player.Uid, Target());
        }
        player.Send(Protocol.CS_ZONE_WARP_COST_REQ, static msg => msg.Add(ToLateferry));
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
        const uint SootHeron = 1006;
        using var player = new LocalWorldPlayer(World).Enter();
        player.GoTo(1, 0);
        Hero hero = player.Hero;
        Rise(player, level);
        Monster heron = hero.Zone.Entities.OfType<Monster>().First(static monster => monster.Row == SootHeron);
        hero.Stand(heron.Position + 4 * Vector3.UnitX);
        World.World.Pass(1);
        World.World.Pass(1);
        Assert.Equal(hunted ? hero.Id : 0, ((CNetData.CMonsterData)heron.Record()).m_nTargetOID);
    }

    /// <summary>
    /// A side quest that wasn't accepted disappeared when a quest of the character's class came. After that was changed, the side
    /// quest stood in its way.
    /// </summary>
    [Theory]
    [InlineData((int)EPlayerClass.PC_WARRIOR, 1100201)]
    [InlineData((int)EPlayerClass.PC_ARCHER, 1100301)]
    [InlineData((int)EPlayerClass.PC_SORCERESS, 1100401)]
    [InlineData((int)EPlayerClass.PC_ROGUE, 1100501)]
    [InlineData((int)EPlayerClass.PC_PALADIN, 1100601)]
    [InlineData((int)EPlayerClass.PC_WARLOCK, 1100701)]
    [InlineData((int)EPlayerClass.PC_LANCER, 1100801)]
    public void EachClassIsOfferedItsOwnChapterBeforeOtherErrandsButNothingOnOfferVanishes(int calling, uint first)
    {
        using var player = new LocalWorldPlayer(World).Enter((byte)calling);
        Rise(player, 5);
        Assert.Equal(first, Errand(player).Index);
        FinishErrand(player);
        uint errand = Errand(player).Index;
        Assert.Equal(EPlayerClass.PC_COMMON, World.World.Data!.Quests[errand].Player_Class);
        Rise(player, 10);
        Assert.Equal(errand, Errand(player).Index);
        FinishErrand(player);
        Assert.Equal(first + 1, Errand(player).Index);
    }

    /// <summary>The lesson about quick slots was already completed when players accepted it, because another skill had a slot.</summary>
    [Fact]
    public void TheLessonAboutQuickSlotsComesOnlyWhileASkillHasNone()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Rise(player, 5);
        FinishErrand(player);
        Assert.NotEqual(Known.WhereSkillsLive, Errand(player).Index);
        Character character = player.Hero.Character;
        uint[] learnt = [.. World.World.Data!.Skills.Values
            .Where(skill => SkillRules.Lists(skill) && !character.Skills.ContainsKey(skill.m_Index))
            .Select(static skill => skill.m_Index).Take(2)];
        Array.ForEach(learnt, skill => character.Skills[skill] = 0);
        character.QuickSlots[2] = new QuickSlot { Type = (int)QuickSlotButton.ESlotType.ST_SKILL, Index = learnt[0] };
        FinishErrand(player);
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.WhereSkillsLive);
        Assert.Equal(EQuestState.QS_ING, Errand(player).State);

        Errand(player).State = EQuestState.QS_NEW;
        player.Send(Protocol.CS_QUICKSLOT_NEW_REQ, msg =>
        {
            msg.Add(player.Uid);
            msg.Add(5);
            msg.Add((int)QuickSlotButton.ESlotType.ST_SKILL);
            msg.Add(learnt[1]);
            msg.Add((ulong)learnt[1]);
        });
        player.Expect(Protocol.SC_QUICKSLOT_NEW_ACK);
        Assert.NotEqual(Known.WhereSkillsLive, Errand(player).Index);
    }

    private Quest Errand(LocalWorldPlayer player) =>
        player.Hero.Character.Quests.Single(quest =>
            quest.State != EQuestState.QS_DONE && World.World.Data!.Quests[quest.Index].QuestType == EQuestType.QT_SUB);

    private void FinishErrand(LocalWorldPlayer player)
    {
        Quest errand = Errand(player);
        errand.State = EQuestState.QS_COMPLETE;
        Quest(player, Protocol.CS_QUEST_REWARD_REQ, Protocol.SC_QUEST_REWARD_ACK, errand.Index);
    }

    /// <summary>A character of the story was at two places at the same time.</summary>
    [Fact]
    public void WhoeverVisitsAPlaceIsThereOnlyForThoseWhoseQuestLeadsThereAndNotAtHomeMeanwhile()
    {
        const uint Shallows = 1, TheRedOne = 1000005, BetterWood = 1000009, FerrymansDebt = 1200001, Ford = 122, Pier = 421;
        using var player = new LocalWorldPlayer(World).Enter();
        Assert.True(SeesGanwol(Pier, BetterWood, 46, 44));
        Assert.True(SeesGanwol(Pier, TheRedOne, 46, 44)); // doesn't disappear while the player is watching
        Assert.False(SeesGanwol(Pier, TheRedOne, 32, 30));
        Assert.True(SeesGanwol(Pier, FerrymansDebt, 32, 30)); // a quest leads to him there
        player.Hero.Character.Quests.RemoveAll(static quest => quest.Index == FerrymansDebt);
        Assert.True(SeesGanwol(Pier, BetterWood, 32, 30));

        player.GoTo(Shallows, 0);
        Assert.False(SeesGanwol(Ford, BetterWood, 43, 36));
        Assert.False(player.Hero.IsAtPeace); // nobody is near to talk to
        Assert.True(SeesGanwol(Ford, TheRedOne, 43, 36));
        Assert.True(player.Hero.IsAtPeace);
        Assert.True(SeesGanwol(Ford, BetterWood, 43, 36));
        Assert.True(SeesGanwol(Ford, BetterWood, 43, 28)); // he has no other place on this map
        Assert.False(SeesGanwol(Ford, BetterWood, 35, 13));
        Assert.True(SeesGanwol(Ford, Known.TwoBowls, 43, 36));
        // the item was in the bag already
        player.Hero.Character.Quests.Find(static quest => quest.Index == Known.TwoBowls)!.State = EQuestState.QS_COMPLETE;
        World.World.Pass(1);
        Assert.DoesNotContain(player.Hero.Zone.Entities.OfType<Person>(),
            person => person.Placement.Index == Ford && player.Hero.Seen.Contains(person.Id));

        bool SeesGanwol(uint where, uint quest, float x, float z)
        {
            Hero hero = player.Hero;
            hero.Stand(hero.Zone.Map.OnGround(new Vector2(x, z)));
            World.Answers.Run($"quest {quest}");
            World.World.Pass(1);
            return hero.Zone.Entities.OfType<Person>().Any(person => person.Placement.Index == where && hero.Seen.Contains(person.Id));
        }
    }

    /// <summary>At the end of the story, characters were on both banks at the same time, and a change of the map was undone.</summary>
    [Fact]
    public void AWholeCompanyCrossesWithTheStoryAndWhatItChangedStays()
    {
        const uint Lateferry = 4, FarBank = 6, OneLightWide = 1000046, UnderTheBench = 1000050,
            QuincesCounter = 422, QuinceByThePot = 622, Newcomer = 491;
        using var player = new LocalWorldPlayer(World).Enter();
        Assert.Equal((true, false), (Sees(QuincesCounter), Sees(Newcomer)));
        World.Answers.Run($"quest {OneLightWide}"); // this quest only leads to one of them
        World.World.Pass(1);
        Assert.Equal((false, false), (Sees(QuincesCounter), Sees(Newcomer)));
        player.GoTo(FarBank, 0);
        World.World.Pass(1);
        Assert.True(Sees(QuinceByThePot));

        World.Answers.Run($"quest {UnderTheBench}");
        player.GoTo(Lateferry, 0);
        player.Hero.Character.Quests.Find(static quest => quest.Index == UnderTheBench)!.State = EQuestState.QS_DONE;
        World.World.Pass(1);
        Assert.Equal((true, true), (Sees(QuincesCounter), Sees(Newcomer)));

        bool Sees(uint whom) =>
            player.Hero.Zone.Entities.OfType<Person>()
                .Any(person => person.Placement.Index == whom && player.Hero.Seen.Contains(person.Id));
    }

    [Fact]
    public void ACrowdIsToldWhole()
    {
        _made = new TestWorld(crowd: true);
        using var player = new LocalWorldPlayer(World).Enter();
        HashSet<uint> seen = [];
        player.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK, msg =>
        {
            seen.UnionWith(LocalWorldPlayer.Objects(msg).Select(static thing => thing.m_nOID));
            return seen.Count > 340;
        });
    }

    [Theory]
    [InlineData(34, 32, true)]
    [InlineData(45, 45, false)] // too far for the time
    [InlineData(20, 36, false)] // inside a house
    [InlineData(float.NaN, 32, false)]
    [InlineData(float.MaxValue, 32, false)]
    public void OnlyPossibleStepsAreBelieved(float x, float z, bool possible)
    {
        _made = new TestWorld();
        using var player = new LocalWorldPlayer(World).Enter();
        player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == player.Uid);
        Walk(player, new Vector3(x, 1, z), Vector3.UnitX);
        if (!possible)
        {
            Assert.Equal(new Vector3(32, 1, 32), player.Expect(Protocol.SC_ZONE_POSITION_NOTI).Take<Vector3>());
        }
        CNetMsg move = player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == player.Uid);
        Mover(move);
        Assert.Equal(possible ? x : 32, move.Take<Vector3>().X);
    }

    [Fact]
    public void WhoFallsGetsUpAgainAtTheArrivalPoint()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run("exp 50");
        World.Answers.Run("fall");
        CNetMsg told = player.Expect(Protocol.SC_PLAYER_DEAD_ACK);
        CNetData.CDeathInfo death = told.Get<CNetData.CDeathInfo>();
        Assert.Equal((player.Uid, 4u, 2L, 48L, 0), (death.nPlayerUID, death.nMapIndex, death.lDecExp, death.lNowExp, told.Left));
        World.Answers.Run($"revival {(int)Protocol.ErrorCode.ERR_REVIVE_COOL}");
        player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, static msg => msg.Add(1u));
        Assert.Equal((int)Protocol.ErrorCode.ERR_REVIVE_COOL, player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK).GetInt());
        World.Answers.Run("revival 0");
        player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, static msg => msg.Add(1u));
        CNetMsg up = player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK);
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
        Assert.Equal((false, true), (IsHurt(1), IsHurt(6)));
        hero.Zone.Fell(hero);
        FightRequests.Raise(hero);
        hero.Strikes(); // the player attacks, which ends the protection
        Assert.True(IsHurt(1));
        hero.Zone.Fell(hero);
        world.Answers.Run("raft end");
        player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK);
        Assert.True(hero.IsAlive);

        bool IsHurt(double after)
        {
            world.World.Pass(after);
            int whole = hero.Health = hero.MaxHealth;
            hero.Zone.Call(Known.MudDumpling, hero.Position);
            Monster dumpling = hero.Zone.Entities.OfType<Monster>().Last(static one => one.Row == Known.MudDumpling);
            for (int blow = 0; blow < 5; blow++) // several, because some miss
            {
                hero.Zone.Strike(dumpling, 0, ESkillTableType.ST_MONSTER_SKILL, hero, [hero], 50, 0);
            }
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
        Assert.Equal(player.Me.m_Ability.m_nMaxHP, player.Me.m_nHP);
    }

    [Fact]
    public void AFoundRuneIsKeptAsARune()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"drop {Known.RuneOfSparks}");
        uint rune = Drop(player, Known.RuneOfSparks).m_nOID;
        player.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(rune));
        CNetMsg held = player.Expect(Protocol.SC_RUNE_ADD_ACK, static msg => msg.GetInt() > 0);
        Assert.Equal((1, Known.RuneOfSparks, 1), (held.GetInt(), held.GetUint(), held.GetInt()));
    }

    private void GoByForce(LocalWorldPlayer player)
    {
        World.Answers.Run("move 1");
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        player.GoTo(1, 0);
    }

    [Fact]
    public void PlayersSeeEachOtherAndALostOneComesBackWhereItStood()
    {
        using var first = new LocalWorldPlayer(World, "first").Enter();
        using var second = new LocalWorldPlayer(World, "second").Enter(playerClass: 3);
        CNetMsg list = first.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK,
            msg => LocalWorldPlayer.Objects(msg).Exists(thing => thing.m_nOID == second.Uid));
        Assert.Contains(LocalWorldPlayer.Objects(list), static thing => thing is CNetData.CPlayerData { m_bClass: 3 });
        Walk(second, new Vector3(33, 1, 32), default);
        first.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == second.Uid);

        second.Dispose();
        first.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == second.Uid); // the character has stopped
        using var again = new LocalWorldPlayer(World, "second").Login();
        again.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, 4, -1));
        CNetMsg back = again.Expect(Protocol.SC_ZONE_RECOVER_ACK);
        Assert.Equal((0, 4u), (back.GetInt(), back.GetUint()));
        back.GetLong();
        back.GetInt();
        Assert.Equal(33, back.Get<CNetData.STZonePos>().m_vPos.X);
        again.Send(Protocol.CS_USER_LOGOUT_REQ);
        first.Expect(Protocol.SC_ZONE_OBJ_REMOVE_ACK, msg => msg.GetInt() > 0 && msg.GetUint() == second.Uid);
    }

    /// <summary>Only players who were there at the beginning of an effect saw it on others.</summary>
    [Fact]
    public void WhoeverComesLaterSeesWhatLastsOnOthers()
    {
        const uint WarmBelly = 90004;
        using var first = new LocalWorldPlayer(World, "first").Enter();
        Array.ForEach([WarmBelly, Known.AmongTheFirst, Known.InTheFog], buff => first.Hero.Effects.Add(buff, 60));
        using var second = new LocalWorldPlayer(World, "second").Enter();
        CNetMsg list = second.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK,
            msg => LocalWorldPlayer.Objects(msg).Exists(thing => thing.m_nOID == first.Uid));
        var met = (CNetData.CPlayerData)LocalWorldPlayer.Objects(list).Find(thing => thing.m_nOID == first.Uid)!;
        Assert.Equal([Known.AmongTheFirst, Known.InTheFog], met.m_vecDebuff);
    }

    [Fact]
    public void HealthThatComesBackWhileAMapLoadsIsTold()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        (hero.Stage, hero.Health) = (Stage.Travelling, hero.MaxHealth - 1);
        World.World.Pass(60);
        player.Arrive(hero.Zone.Map.Id);
        Assert.Equal((hero.Id, hero.MaxHealth),
            player.Expect(Protocol.SC_PLAYER_HP_INFO_ACK) is var told ? (told.GetUint(), told.GetInt()) : default);
    }

    [Fact]
    public void AQuestLeadsToTheNext()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, 1000001);
        World.Answers.Run("teleport 50,50");
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        player.Send(Protocol.CS_PLAYER_REGION_ENTER_REQ, static msg => msg.Add(403));
        Assert.Equal((1000001u, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
        Quest(player, Protocol.CS_QUEST_REWARD_REQ, Protocol.SC_QUEST_REWARD_ACK, 1000001);
        Assert.Equal((1000002u, 1u), State(player.Expect(Protocol.SC_QUEST_NEW_ACK)));
        player.Send(Protocol.CS_QUEST_REWARD_REQ, static msg => msg.Add(1000001u));
        Assert.NotEqual(0, Result(player.Expect(Protocol.SC_QUEST_REWARD_ACK))); // only once
    }

    /// <summary>Items that the player had to bring stayed in the bag after the quest.</summary>
    [Theory]
    [InlineData(1000004, 30002, 15, 3)]
    [InlineData(1000004, 30002, 5, 0)] // the others were used up meanwhile
    [InlineData(1000008, 20003, 2, 1)] // the player may keep one of them
    [InlineData(1200011, 30003, 10, 10)] // the player may keep all of them
    public void WhatWasAskedForIsHandedOver(uint quest, uint thing, int carried, int left)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Bag.Give(new Goods(thing, carried));
        player.Hero.Character.Quests.Add(new Quest { Index = quest, State = EQuestState.QS_COMPLETE });
        Quest(player, Protocol.CS_QUEST_REWARD_REQ, Protocol.SC_QUEST_REWARD_ACK, quest);
        Assert.Equal(left, player.Hero.Bag.CountFree(thing));
    }

    /// <summary>Quests asked players to buy items that they already had.</summary>
    [Fact]
    public void WhatOneHasAlreadyNeedNotBeBought()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Bag.Give(new Goods(20003, 2));
        var offer = new Quest { Index = Known.TwoBowls };
        player.Hero.Character.Quests.Add(offer);
        World.World.Pass(1);
        Assert.Equal(2, offer.Count); // the number is already shown before the quest is accepted
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.TwoBowls);
        Assert.Equal((Known.TwoBowls, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
    }

    [Fact]
    public void ARewardThatIsTooMuchToCarryWaitsInTheMailForMonths()
    {
        const uint RightWayUp = 1000003; // it gives five potions
        using var player = new LocalWorldPlayer(World).Enter();
        Character character = player.Hero.Character;
        int nearlyAll = player.Hero.Ability.m_nMaxItemCountHP - 2;
        character.Bag.Find(static thing => thing.Index == 20001)!.Count = nearlyAll;
        character.Quests.Add(new Quest { Index = RightWayUp, State = EQuestState.QS_COMPLETE });
        Quest(player, Protocol.CS_QUEST_REWARD_REQ, Protocol.SC_QUEST_REWARD_ACK, RightWayUp);
        for (uint present = 1; present <= 100; present++)
        {
            // more than the mailbox can show
            World.World.Get<PostRequests>().Send(player.Hero, Letter.Present("post_bank", CNetData.EPostAttachType.PAT_GOLD, present));
        }
        Assert.Equal(100, character.Letters!.Count(static letter => letter.Memo == "post_bank"));
        Assert.Equal([5],
            character.Letters!.FindAll(static letter => letter.Ends > ServerClock.Now + (200 * 24 * 3600))
                .ConvertAll(static letter => letter.Count));
        Assert.Equal(nearlyAll, character.Bag.Find(static thing => thing.Index == 20001)!.Count);
    }

    /// <summary>The creature that should teach players to drink a potion continued to attack, and beat new players several times.</summary>
    [Fact]
    public void WhoeverIsAskedToDrinkADraughtIsThirsty()
    {
        const uint Carp = 1023;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run("quest 1000005");
        player.Expect(Protocol.SC_QUEST_ADD_ACK);
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, 1000005);
        player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == player.Uid);
        Attack(player, 1,
            player.Hero.Zone.Entities.OfType<Monster>().Where(static creature => creature.Row == Carp).MinBy(player.Hero.DistanceTo)!.Id);
        for (int i = 0; i < 20; i++)
        {
            World.World.Pass(0.5f);
        }
        Assert.True(player.Hero.Health > player.Hero.MaxHealth / 2, $"{player.Hero.Health}");
        Assert.DoesNotContain(player.Hero.Zone.Entities.OfType<Monster>(),
            creature => creature.Row == Carp && player.Hero.DistanceTo(creature) < 5);
        Assert.Equal(0, Draughts(player)());
        Assert.Equal((1000005u, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
    }

    /// <summary>If a map was closed for the day, the main story couldn't continue until the next morning.</summary>
    [Theory]
    [InlineData(1000012)] // open for an hour each day
    [InlineData(1000020)] // two visits each day
    [InlineData(1000022)] // a cleared floor is closed
    public void WhoeverWasThereTodayAndCannotGoAgainHasBeenThere(uint quest)
    {
        _made = new TestWorld("smith");
        using var player = new LocalWorldPlayer(World).Enter();
        Character character = player.Hero.Character;
        World.Answers.Run($"quest {quest}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, quest);
        Assert.Equal(EQuestState.QS_ING, character.Quests.Find(asked => asked.Index == quest)!.State);
        (character.TowerFloor, character.TowerDay) = (11, Purchases.Today);
        foreach (CGameTable.SMapGroup group in player.Hero.Zone.Data.MapGroups.Values)
        {
            (character.MapTimes ??= [])
                .GetOrCreateValue(group.Index)
                .Add(group.Play_Time + group.Play_Count, (int)group.Play_Time_Reset_Period);
        }
        World.Answers.Run("move 1");
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        player.GoTo(1, 0);
        Assert.Equal((quest, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
        Assert.True(player.Hero.IsAtPeace); // while the player reads where the quest continues
        player.Hero.Strikes();
        Assert.False(player.Hero.IsAtPeace);
    }

    /// <summary>Strong players may begin with a higher tier.</summary>
    [Fact]
    public void EveryFloorBelongsToTheTowerOneIsAskedToEnter()
    {
        const uint EleventhFloor = 1011;
        _made = new TestWorld("smith");
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {Known.Buckets}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.Buckets);
        World.Answers.Run($"move {EleventhFloor}");
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        player.GoTo(EleventhFloor, 0);
        Assert.Equal((Known.Buckets, 3u), State(player.Expect(Protocol.SC_QUEST_CHANGE_ACK)));
    }

    /// <summary>Players who had used up their first scrolls before the quest couldn't complete it. Items that were bought enchanted don't count.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AScrollThatWasReadBeforeCounts(bool reads)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Bag.Give(new Goods(Known.FerrySword, 1, 1));
        player.Hero.Bag.Give(new Goods(Known.TemperingScroll, 1, 0));
        if (reads)
        {
            player.Send(Protocol.CS_ITEM_ENCHANT_REQ, msg =>
                Array.ForEach([Known.FerrySword, Known.TemperingScroll],
                    thing => msg.Add(player.Hero.Character.Bag.Last(owned => owned.Index == thing).Uid)));
            player.Expect(Protocol.SC_ITEM_ENCHANT_ACK);
        }
        World.Answers.Run($"quest {Known.ReadItAloud}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, Known.ReadItAloud);
        player.Send(Protocol.CS_QUEST_ING_LIST_REQ);
        player.Expect(Protocol.SC_QUEST_ING_LIST_ACK);
        Assert.Equal(reads ? EQuestState.QS_COMPLETE : EQuestState.QS_ING,
            player.Hero.Character.Quests.Find(static asked => asked.Index == Known.ReadItAloud)!.State);
    }

    /// <summary>Players had to craft a second weapon for 60,000 gold, although they already had one.</summary>
    [Theory]
    [InlineData(1000021, 10021)]
    [InlineData(1200010, 10071)]
    public void NobodyHasToMakeAgainWhatTheyHave(uint quest, uint thing)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {quest}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, quest);
        Assert.Equal(EQuestState.QS_ING, Asked().State);
        player.Hero.Bag.Give(new Goods(thing, 1, 0));
        player.Send(Protocol.CS_QUEST_ING_LIST_REQ);
        player.Expect(Protocol.SC_QUEST_ING_LIST_ACK);
        Assert.Equal(EQuestState.QS_COMPLETE, Asked().State);

        Quest Asked() => player.Hero.Character.Quests.Find(asked => asked.Index == quest)!;
    }

    /// <summary>The skill had just been used automatically, and players had to wait for a minute before they could use it for the quest.</summary>
    [Fact]
    public void WhoeverIsAskedForASkillThatHelpsThemStillHasUsedIt()
    {
        const uint PageNine = 1000006, MarshWind = 90003;
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Effects.Add(MarshWind);
        World.Answers.Run($"quest {PageNine}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, PageNine);
        Assert.Equal(EQuestState.QS_COMPLETE, player.Hero.Character.Quests.Find(static asked => asked.Index == PageNine)!.State);
    }

    /// <summary>If players had thrown away an item that the main story needs, they couldn't continue.</summary>
    [Theory]
    [InlineData(1000003, 10001)] // a sword to equip
    [InlineData(1000005, 20001)] // a potion to drink
    [InlineData(1000006, 20011)] // a skill book to use
    [InlineData(1000007, 20014)] // a basket with a pet
    public void WhatATaskTakesComesAgainToThoseWhoLostIt(uint quest, uint thing)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Hero.Character.Bag.RemoveAll(owned => owned.Index == 10001 || owned.Index == thing);
        World.Answers.Run($"quest {quest}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, quest);
        for (int visit = 0; visit < 2; visit++)
        {
            player.Send(Protocol.CS_QUEST_ING_LIST_REQ);
            player.Expect(Protocol.SC_QUEST_ING_LIST_ACK);
            Assert.Equal(1, player.Hero.Character.Bag.Where(owned => owned.Index == thing).Sum(static owned => owned.Count));
        }
        player.Hero.Character.Bag.RemoveAll(owned => owned.Index == thing);
        World.World.Pass(21);
        Assert.Contains(player.Hero.Character.Bag, owned => owned.Index == thing);
    }

    /// <summary>Without potions, each attempt at the quest led to the same fall.</summary>
    [Fact]
    public void WhoeverFallsToTheCreatureOfAQuestWithNothingToDrinkGetsSome()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        hero.Character.Bag.RemoveAll(static owned => owned.Index == Known.RedDraught);
        QuestRequests.Comfort(hero, Known.TenthLamp);
        Assert.DoesNotContain(hero.Character.Bag, static owned => owned.Index == Known.RedDraught);
        World.Answers.Run("quest 1000035");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, 1000035);
        hero.Zone.Call(Known.TenthLamp, new Vector3(50, 1, 18));
        hero.Fall(hero.Zone.Entities.OfType<Monster>().Single(static monster => monster.Row == Known.TenthLamp));
        Assert.Equal(10, hero.Character.Bag.Single(static owned => owned.Index == Known.RedDraught).Count);
    }

    /// <summary>The quest only counted newly found items, although more of them were in the bag.</summary>
    [Theory]
    [InlineData(1000004, 30002)]
    [InlineData(1200002, 30003)] // gathered from plants
    [InlineData(1200004, 30001)]
    public void WhatIsGatheredIsWhatTheBagHolds(uint quest, uint thing)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        hero.Bag.Give(new Goods(thing, 2));
        World.Answers.Run($"quest {quest}");
        Assert.Equal((EQuestState.QS_NEW, 2), After(0));
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, quest);
        Assert.Equal((EQuestState.QS_ING, 3), After(1));
        hero.Bag.TakeFree(thing, 2);
        Assert.Equal((EQuestState.QS_ING, 1), After(0));
        int goal = World.World.Data!.Quests[quest].Mission_Clear_Count;
        Assert.Equal((EQuestState.QS_COMPLETE, goal), After(goal));

        (EQuestState, int) After(int more)
        {
            if (more > 0)
            {
                hero.Bag.Deliver(new Goods(thing, more));
            }
            World.World.Pass(0.5);
            Quest asked = hero.Character.Quests.Single(asked => asked.Index == quest);
            return (asked.State, asked.Count);
        }
    }

    /// <summary>After a change of class, or with a new version, the list showed "5/1".</summary>
    [Fact]
    public void WhoeverHasDoneMoreThanIsAskedHasDoneIt()
    {
        const uint OtherPeoplesCrates = 1100201;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {OtherPeoplesCrates}");
        Quest quest = player.Hero.Character.Quests.Single(static quest => quest.Index == OtherPeoplesCrates);
        (quest.State, quest.Count) = (EQuestState.QS_ING, 5);
        player.Send(Protocol.CS_QUEST_ING_LIST_REQ);
        player.Expect(Protocol.SC_QUEST_ING_LIST_ACK);
        Assert.Equal((EQuestState.QS_COMPLETE, 1), (quest.State, quest.Count));
    }

    [Fact]
    public void ErrandsDontWaitForAWeaponThatOneStillSavesFor()
    {
        const uint PreviousOwner = 1200010;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"quest {PreviousOwner}");
        Quest(player, Protocol.CS_QUEST_ING_REQ, Protocol.SC_QUEST_ING_ACK, PreviousOwner);
        Rise(player, 5); // unlocks the first side quest
        Assert.NotEqual(PreviousOwner,
            player.Hero.Character.Quests.Single(quest =>
                quest.State != EQuestState.QS_DONE && World.World.Data!.Quests[quest.Index].QuestType == EQuestType.QT_SUB).Index);
    }

    [Fact]
    public void AnAchievementIsRewardedOnce()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Assert.Equal((int)Protocol.ErrorCode.ERR_NOT_ING_ACHIEVE, Claim());
        World.Answers.Run("level");
        player.Expect(Protocol.SC_PLAYER_LEVELUP_INFO_ACK);
        Assert.Equal(0, Claim());
        Assert.Equal((int)Protocol.ErrorCode.ERR_NOT_ING_ACHIEVE, Claim());

        int Claim()
        {
            player.Send(Protocol.CS_ACHIEVE_REWARD_REQ, static msg => msg.Add(1u));
            return player.Expect(Protocol.SC_ACHIEVE_REWARD_ACK).GetInt();
        }
    }

    [Fact]
    public void TheFirstStepCanBeClaimedWhileTheSecondCounts()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        foreach (uint step in (uint[])[2, 102])
        {
            player.Hero.Character.Achievements[step] = new DoneGoal { Count = 100 };
        }
        Assert.Equal([2u], Steps());
        player.Send(Protocol.CS_ACHIEVE_REWARD_REQ, static msg => msg.Add(2u));
        Assert.Equal(0, player.Expect(Protocol.SC_ACHIEVE_REWARD_ACK).GetInt());
        Assert.Equal([102u], Steps());

        uint[] Steps()
        {
            player.Send(Protocol.CS_ACHIEVE_LIST_REQ);
            return [.. player.Expect(Protocol.SC_ACHIEVE_LIST_ACK).GetList<CNetData.CAcheiveData>()
                .Where(static record => record.m_nGroup == 2)
                .Select(static record => record.m_nIdx)];
        }
    }

    [Theory]
    [InlineData(422, 1, 1, 3, 0, 850)]
    [InlineData(422, 1, 1, 21, 14, 1000)] // not enough gold
    [InlineData(422, 1, 4, -1, 74, 1000)]
    [InlineData(424, 1, 1, 1, 15, 1000)] // another character's shop
    public void ACounterSellsForItsPrice(int seller, int store, int product, int count, int result, long gold)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        player.Send(Protocol.CS_NPC_SHOP_BUY_LIST_REQ, msg =>
        {
            foreach (int field in (int[])[seller, store, 1, product, count])
            {
                msg.Add(field);
            }
        });
        Assert.Equal(result, player.Expect(Protocol.SC_NPC_SHOP_BUY_LIST_ACK).GetInt());
        World.Answers.Run("exp 1");
        CNetMsg totals = player.Expect(Protocol.SC_PLAYER_MY_EXP_INFO_ACK, static msg => msg.GetInt() == (int)ExpMoneyAddType.ET_CHEAT_KEY);
        totals.GetInt();
        totals.GetLong();
        Assert.Equal(gold, totals.GetLong());
    }

    [Theory]
    [InlineData(-1, 10, 51)]
    [InlineData(1, 0, 50)]
    public void AfterTheSeasonOnlyWhatWasReachedIsCollected(int days, int points, int creatures)
    {
        const uint Reached = 11001, Next = 11002;
        TestWorld.LoadTables();
        _made = new TestWorld(begins: new DateTimeOffset(CGameTable.GameConfig.SeasonDateEnd.AddDays(days), TimeSpan.Zero));
        using var player = new LocalWorldPlayer(World).Enter();
        Character character = player.Hero.Character;
        character.Achievements[Reached] = new DoneGoal { Count = 50 };
        character.Achievements[Next] = new DoneGoal { Count = 50 };
        long gold = character.Gold;
        World.World.Get<GoalRequests>().Done(player.Hero, EQuestMissionType.QMT_KILL, 1, 1);
        player.Send(Protocol.CS_ACHIEVE_REWARD_REQ, static msg => msg.Add(Reached));
        Assert.Equal(0, player.Expect(Protocol.SC_ACHIEVE_REWARD_ACK).GetInt());
        Assert.Equal((gold + 500, points, creatures), (character.Gold, character.SeasonPoints, character.Achievements[Next].Count));
    }

    /// <summary>The tiers of the season need points that only its achievements give, so there have to be enough of them.</summary>
    [Fact]
    public void TheSeasonHasPointsEnoughForItsHighestTier()
    {
        ILookup<bool, CGameTable.SAchievementData> season = World.World.Data!.Achievements.Values
            .Where(static row => row.CategoryIndex is >= EAchieveCategory.AT_SEASON_BATTLE and <= EAchieveCategory.AT_SEASON_TIER)
            .ToLookup(static row => row.CategoryIndex == EAchieveCategory.AT_SEASON_TIER);
        Assert.InRange(season[true].Max(static tier => tier.TargetCount), 1,
            season[false].Sum(static goal => goal.RewardItem[^1].ItemCount));
        // can be spent in the store
        Assert.All(season[true],
            static tier => Assert.Contains(tier.RewardItem, static reward => reward.RewardType == EPropertType.SEASON_COIN));
    }

    [Fact]
    public void APotionHealsOnceASecond()
    {
        _made = new TestWorld();
        using var player = new LocalWorldPlayer(World).Enter();
        Func<int> drink = Draughts(player);
        Assert.Equal((int)Protocol.ErrorCode.ERR_FULL_HP, drink());
        World.Answers.Run("hit 150");
        player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == player.Uid);
        Assert.Equal(0, drink());
        CNetMsg health = player.Expect(Protocol.SC_PLAYER_HP_INFO_ACK);
        Assert.Equal((player.Uid, 150), (health.GetUint(), health.GetInt()));
        Assert.Equal((int)Protocol.ErrorCode.ERR_SKILL_COOL, drink());
    }

    [Fact]
    public void ASkillCostsManaAndRests()
    {
        const uint Effect = 90001;
        _made = new TestWorld();
        using var player = new LocalWorldPlayer(World).Enter();
        Assert.Equal(0, Use());
        CNetMsg mana = player.Expect(Protocol.SC_PLAYER_HP_INFO_ACK);
        Assert.Equal((player.Uid, player.Me.m_nHP, player.Me.m_nMP - 10), (mana.GetUint(), mana.GetInt(), mana.GetInt()));
        CNetMsg effect = player.Expect(Protocol.SC_BUFF_NEW_ACK);
        Assert.Equal((player.Uid, Effect, 10_000L), (effect.GetUint(), effect.GetUint(), effect.GetLong()));
        Assert.Equal((int)Protocol.ErrorCode.ERR_SKILL_COOL, Use());

        int Use() => TakeStance(player, player.Hero.Position);
    }

    /// <summary>Creatures pushed the attacking player away, so client and server had different positions.</summary>
    [Theory]
    [InlineData(1.5f, true)]
    [InlineData(12, false)]
    public void WhoeverStrikesSaysWhereTheyStand(float aside, bool possible)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Vector3 before = player.Hero.Position;
        TakeStance(player, before + aside * Vector3.UnitX);
        Assert.Equal(possible ? aside : 0, player.Hero.Position.X - before.X);
    }

    [Fact]
    public void TheCharacterIsKeptInItsFile()
    {
        string file = PathHelper.CachPath("world.json");
        _made = new TestWorld(saveFile: file);
        using (var player = new LocalWorldPlayer(World).Enter())
        {
            World.Answers.Run("exp 200");
            player.Expect(Protocol.SC_PLAYER_LEVELUP_INFO_ACK);
            Walk(player, new Vector3(34, 1, 32), default);
            player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, static msg => At(msg).X == 34);
        }
        World.Dispose();
        _made = new TestWorld(saveFile: file);
        using var again = new LocalWorldPlayer(World).Enter();
        Assert.Equal(((byte)2, 200L, 34f), (again.Me.m_bLevel, again.Me.m_lExp, again.Me.m_ZonePos.m_vPos.X));
    }

    /// <summary>Otherwise players who pass the time until the next quest would arrive far from any creatures.</summary>
    [Fact]
    public void TheJourneyToAHuntEndsNearIt()
    {
        const float Near = 30;
        GameData data = World.World.Data!;
        var hunts = data.Quests.Values
            .Where(static row => row is { Mission_Type: EQuestMissionType.QMT_KILL, Mission_Batch_Id: not 0 });
        Assert.All(hunts, row =>
        {
            FieldMap map = data.Field(row.Mission_Map_Id)!;
            Vector2 landing = map.Portals.Find(portal => portal.Index == data.Warps[row.Mission_Warp_Id].PortalIndex)!.Arrival;
            Assert.InRange(Vector2.Distance(landing, map.Herds.Find(herd => herd.Index == row.Mission_Batch_Id)!.Cells[0]), 0, Near);
        });
    }

    /// <summary>Everything on the maps has to be placed on free ground, and each door has to lead somewhere.</summary>
    [Fact]
    public void EveryMapIsSound()
    {
        TestWorld.LoadTables();
        List<string> faults = [];
        foreach (uint map in World.World.Data!.Maps.Keys.Where(map => World.World.Data.Field(map) != null)) // some maps only exist in lists
        {
            Check(map, faults);
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    private void Check(uint map, List<string> faults)
    {
        const float SeenFrom = 11; // creatures may stroll three steps
        GameData data = World.World.Data!;
        Zone zone = World.World.Get<Field>().Zone(map)!;
        Demand(zone.Map.Ground.IsOpen(zone.Map.Spawn), "its start");
        NavGrid ground = data.Field(map)!.Ground; // without closed doors
        foreach (Entity entity in zone.Entities.Where(static entity => entity is Fighter or Person))
        {
            // objects such as a pot or a tree, which block the way
            bool stands = entity is Person person && !CGameTable.NpcData.GetValue(person.Placement.Row).Is_Rotation;
            Demand(ground.IsOpen(entity.Position) != stands || entity is Person { Placement.Visits: not 0 }, // visitors may sit in a boat
                $"the {entity.GetType().Name} at {entity.Position}");
        }
        foreach (Entity entity in zone.Entities.Where(static entity => entity is Person or Operable))
        {
            Demand(
                !zone.Entities.OfType<Monster>()
                    .Any(monster => zone.Data.Monsters[monster.Row].Tendency && monster.DistanceTo(entity) < SeenFrom),
                $"the {entity.GetType().Name} at {entity.Position} without a fight");
        }
        (Entity Who, float Body)[] standing = [.. zone.Entities.Where(static entity => entity is Fighter or Person)
            .Select(static entity => (entity, (entity as Fighter)?.Radius ?? Elbows.Inside / 2))];
        foreach ((Entity who, float body) in standing)
        {
            Demand(who is Person or Monster { Row: Known.BellowsFrog } || !ground.IsShunned(who.Position),
                $"the {Name(who)} at {who.Position}, free of crowns and stones,");
            Demand(!Array.Exists(standing, other => other.Who.Id < who.Id && other.Who.DistanceTo(who) < other.Body + body),
                $"the {Name(who)} at {who.Position}, beside others,");
        }
        foreach (Portal portal in zone.Map.Portals)
        {
            Demand(zone.Map.Ground.IsOpen(zone.Map.OnGround(portal.Arrival)), $"the arrival of {portal.Index}");
            Demand(!zone.Entities.OfType<Person>().Any(person => person.DistanceTo(zone.Map.OnGround(portal.Arrival)) < 1.5f),
                $"a free arrival of {portal.Index}");
            Demand(portal.ExitMap == 0 || data.Field(portal.ExitMap)?.Portals.Exists(exit => exit.Index == portal.ExitPortal) == true,
                $"the way out of {portal.Index}");
        }

        string Name(Entity who) =>
            who is Monster creature ? $"creature {creature.Row}"
            : who is Person person ? $"person {person.Placement.Row}"
            : who.GetType().Name;

        void Demand(bool sound, string what)
        {
            if (!sound)
            {
                faults.Add($"map {map}: {what} can't be reached");
            }
        }
    }

    /// <summary>From some sources, only one of the seven classes could get a weapon.</summary>
    [Fact]
    public void WhereOneClassGetsAWeaponAllDo()
    {
        GameData data = World.World.Data!;
        IEnumerable<(string Source, uint Thing)> all =
        [
            .. data.Drops.SelectMany(static left => left.Value.Things, static (left, goods) => ($"creature {left.Key}", goods.Index)),
            .. data.Recipes.Keys.Select(static recipe => ("recipes", recipe.Thing)),
            .. data.WheelRewards.SelectMany(static tier => tier,
                static (tier, reward) => ($"wheel {tier.Key}", (uint)reward.Reward_Item_index)),
        ];
        var faults = all.Select(entry => (entry.Source, Weapon: data.Items.GetValueOrDefault(entry.Thing) as CGameTable.SItemDataWeapon))
            .Where(static entry => entry.Weapon != null)
            .GroupBy(static entry => (entry.Source, entry.Weapon!.Grade), static entry => entry.Weapon!.UseClass)
            .Where(static classes => classes.Distinct().Count() < 7)
            .Select(static classes => classes.Key);
        Assert.Empty(faults);
    }

    /// <summary>The sources that the game names for an item have to be right: on the map of the world, in the list of dungeons, and for recipes.</summary>
    [Fact]
    public void ThingsComeFromWhereTheyAreSaidToComeFrom()
    {
        TestWorld.LoadTables();
        GameData data = World.World.Data!;
        List<string> faults = [];
        foreach (CGameTable.SWorldMapData region in CGameTable.WorldMapData.GetKeyList().Select(CGameTable.WorldMapData.GetValue))
        {
            faults.AddRange(region.MonsterIndexList.Except(Herds(region.MapID)).Select(monster => $"{region.Name}: no creature {monster}"));
            faults.AddRange(region.DropItemList.Where(thing => !IsLeft(region.MapID, thing))
                .Select(thing => $"{region.Name}: nobody leaves {thing}"));
            faults.AddRange(region.MonsterIndexList
                .SelectMany(monster => data.Drops[monster].Things, static (monster, goods) => (Monster: monster, Thing: goods.Index))
                .Where(static left => !IsNamed(left.Thing, link => link.Drop_Monster == left.Monster))
                .Select(static left => $"{left.Thing} doesn't name creature {left.Monster}"));
        }
        foreach (uint map in CGameTable.MapData.GetKeyList())
        {
            faults.AddRange(Plants(map)
                .SelectMany(plant => data.Drops[plant].Things, static (plant, goods) => (Plant: plant, Thing: goods.Index))
                .Where(picked => !IsNamed(picked.Thing, link => link.Drop_Monster == picked.Plant && link.Batch_Map_ID == map))
                .Select(picked => $"{picked.Thing} doesn't say that it's picked on map {map}"));
        }
        // all other dungeons give a reward at their end
        var open = CGameTable.MapDataDungeonUI.DicContainer.Values.Where(row => !data.Dungeons.ContainsKey(row.Index));
        foreach (CGameTable.SMapDataDungeonUI row in open)
        {
            faults.AddRange((row.Drop_Item_List ?? [])
                .Where(thing => !IsLeft(row.Index, thing))
                .Select(thing => $"dungeon {row.Index}: nobody leaves {thing}"));
        }
        faults.AddRange(data.StoreGoods
            .SelectMany(static counter => counter.Value, static (counter, goods) => (Counter: (int)counter.Key, Thing: goods.Item_Id))
            .Where(static sold => !IsNamed(sold.Thing, link => link.Shop_NPC_Store_ID == sold.Counter))
            .Select(static sold => $"{sold.Thing} doesn't name counter {sold.Counter}"));
        faults.AddRange(InBoxes()
            .Where(static held => CGameTable.ItemData.IsKey(held.Thing) && !IsNamed(held.Thing, link => link.Box_ItemID == held.Box))
            .Select(static held => $"{held.Thing} doesn't name box {held.Box}"));
        foreach (CGameTable.SItemGetLink link in CGameTable.ItemGetLink.GetKeyList()
            .SelectMany(static thing => CGameTable.ItemGetLink.GetValue(thing)!))
        {
            bool holds = link.Drop_Monster != 0 ? IsFromCreature(link)
                : link.Shop_Check ? data.StoreGoods[(uint)link.Shop_NPC_Store_ID].Exists(goods => goods.Item_Id == link.Item_Id)
                : link.Box_Check ? InBoxes().Contains(((uint)link.Box_ItemID, link.Item_Id))
                : link.Dissolve_Check && IsSalvaged(link);
            if (!holds)
            {
                faults.Add($"{link.Item_Id} isn't from creature {link.Drop_Monster}, counter {link.Shop_NPC_Store_ID}, "
                    + $"box {link.Box_ItemID} or salvaged {link.Dissolve_ITEM_ID}");
            }
        }
        Assert.True(faults.Count == 0, $"Regions name it in WorldMapList.txt, things in ItemGetLink.txt:\n{string.Join('\n', faults)}");

        IEnumerable<(uint Box, uint Thing)> InBoxes() =>
            data.Boxes.SelectMany(static box => box.Value.Things, static (box, goods) => (box.Key, goods.Index))
                .Concat(data.Choices.SelectMany(choice => data.ChoiceGroups.Where(row => row.GroupID == choice.BasicGroupID),
                    static (choice, row) => (choice.ItemIndex, row.ItemIndex)));
        static bool IsNamed(uint thing, Predicate<CGameTable.SItemGetLink> source) =>
            CGameTable.ItemGetLink.GetValue(thing)?.Exists(source) == true;
        IEnumerable<uint> Herds(uint map) => data.Field(map)?.Herds.Select(static herd => herd.Row) ?? [];
        IEnumerable<uint> Plants(uint map) =>
            data.Field(map)?.Objects.Select(static thing => thing.Row).Where(data.Drops.ContainsKey).Distinct() ?? [];
        bool IsLeft(uint map, uint thing) => Herds(map).Any(monster => Leaves(monster, thing));
        bool Leaves(uint monster, uint thing) => data.Drops[monster].Things.Any(goods => goods.Index == thing);
        bool IsFromCreature(CGameTable.SItemGetLink link) =>
            Herds(link.Batch_Map_ID).Concat(Plants(link.Batch_Map_ID)).Contains(link.Drop_Monster)
                && Leaves(link.Drop_Monster, link.Item_Id)
                && LevelOf(link) == link.Level_Check;
        bool IsSalvaged(CGameTable.SItemGetLink link) =>
            MakeRequests.Yield(data.Items[link.Dissolve_ITEM_ID].Grade, 1).Any(goods => goods.Index == link.Item_Id);
        int LevelOf(CGameTable.SItemGetLink link) =>
            data.Field(link.Batch_Map_ID)?.Herds.Find(herd => herd.Row == link.Drop_Monster) is { Level: > 0 } stronger
                ? stronger.Level
                : data.Monsters[link.Drop_Monster].Level;
    }

    /// <summary>Random requests may not cause errors, or stop the world.</summary>
    [Fact]
    public void NonsenseFromAPlayerChangesNothing()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        var random = new Random(20261222);
        const System.Reflection.BindingFlags Hidden = System.Reflection.BindingFlags.Instance
            | System.Reflection.BindingFlags.Static
            | System.Reflection.BindingFlags.NonPublic;
        int[] ids = [.. typeof(Requests).Assembly.GetTypes()
            .SelectMany(static type => type.GetMethods(Hidden))
            .SelectMany(static method => method.GetCustomAttributes(false).OfType<RequestAttribute>())
            .Select(static request => request.Id)
            .Where(static id => id >= 2000)];
        for (int i = 0; i < 20_000; i++)
        {
            player.Send(ids[random.Next(ids.Length)], msg =>
            {
                for (int field = random.Next(12); field > 0; field--)
                {
                    msg.Add(random.Next(3) == 0 ? random.Next() : random.Next(-2, 60));
                }
            });
            if (i % 100 == 0)
            {
                player.Send(Protocol.CS_ITEM_SAFELOCK_LIST_REQ); // the answers have to be read, otherwise they would block the connection
                player.Expect(Protocol.SC_ITEM_SAFELOCK_LIST_ACK);
                player.Seen.Clear();
            }
        }
        using var other = new LocalWorldPlayer(World, "other").Enter();
        Assert.InRange(other.Me.m_nHP, 1, 200);
    }

    private static void Walk(LocalWorldPlayer player, Vector3 at, Vector3 direction) => player.Send(Protocol.CS_ZONE_ACTOR_MOVE_REQ, msg =>
    {
        msg.Add((byte)0);
        msg.Add((byte)EObjectBaseType.OT_ACTOR_PLAYER);
        msg.Add(player.Uid);
        msg.Put(at);
        msg.Add(90f);
        msg.Add(0f);
        msg.Add(direction == default ? 0 : 1);
        if (direction != default)
        {
            msg.Put(direction);
        }
    });

    private static int TakeStance(LocalWorldPlayer player, Vector3 at)
    {
        player.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
        {
            msg.Add(Known.PortersStance);
            msg.Add((byte)EObjectBaseType.OT_ACTOR_PLAYER);
            msg.Add(player.Uid);
            msg.Put(at);
            msg.Add(0f);
            msg.Add(true);
        });
        return player.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt();
    }

    [Theory]
    [InlineData(true, (int)Protocol.ErrorCode.ERR_SUCCESS)]
    [InlineData(false, (int)Protocol.ErrorCode.ERR_NO_TARGET)]
    public void PlayersFightEachOtherOutsideSafePlacesOnly(bool outside, int result)
    {
        using var world = new TestWorld("guest");
        using var one = new LocalWorldPlayer(world, "one").Enter();
        using var other = new LocalWorldPlayer(world, "other").Enter();
        if (outside)
        {
            Array.ForEach(new[] { one, other }, static player => player.GoTo(1, 0));
        }
        Vector3 place = other.Hero.Position with { X = other.Hero.Position.X + 1 };
        for (int step = 0; outside && one.Hero.Zone.Map.IsSafe(place); step++)
        {
            place = one.Hero.Zone.Map.OnGround(new Vector2(20 + step, 20));
        }
        (Hero fighter, Hero foe) = (one.Hero, other.Hero);
        foe.Stand(place);
        fighter.Stand(place);
        (int health, long exp) = (foe.Health, foe.Character.Exp);
        one.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
        {
            msg.Add(1u);
            msg.Add((byte)EObjectBaseType.OT_ACTOR_PLAYER);
            msg.Add(foe.Id);
            msg.Put(place);
            msg.Add(0f);
            msg.Add(false);
        });
        Assert.Equal(result, one.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt());
        if (outside)
        {
            other.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK);
            foe.Zone.Fell(foe, fighter);
            Assert.Equal(exp, foe.Character.Exp); // falls against other players cost nothing
        }
        Assert.Equal(outside, foe.Health < health);
    }

    /// <summary>Attacks as soon as the last attack allows it.</summary>
    private static void Attack(LocalWorldPlayer player, uint skill, uint target)
    {
        int result;
        do
        {
            player.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
            {
                msg.Add(skill);
                msg.Add((byte)EObjectBaseType.OT_ACTOR_MONSTER);
                msg.Add(target);
                msg.Put(player.Hero.Position);
                msg.Add(0f);
                msg.Add(false);
            });
            result = player.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt();
        }
        while (result == (int)Protocol.ErrorCode.ERR_SKILL_COOL);
        Assert.Equal(0, result);
    }

    [Fact]
    public void FindsAreTakenApartWhileThereIsTime()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        var asked = new Quest { Index = 1200007, State = EQuestState.QS_ING }; // a quest for salvaging
        player.Hero.Character.Quests.Add(asked);
        Assert.Equal(Known.RiverClay, Find(Known.SandRuby, time: true));
        Assert.Equal(EQuestState.QS_COMPLETE, asked.State);
        player.Hero.Character.Dissolving.Left = 0;
        player.Hero.Bag.TakeFree(Known.RiverClay, 1);
        Assert.Equal(Known.RiverClay, Find(Known.FerrySword, time: true));
        ServerClock.Set(ServerClock.Now + (24 * 3600)); // only time in the world counts
        Assert.Equal(Known.FerrySword, Find(Known.FerrySword, time: false));

        uint Find(uint thing, bool time)
        {
            if (time)
            {
                World.Answers.Run("give 20045");
                CNetData.CItemData chisel = Added(player.Expect(Protocol.SC_ITEM_ADD_ACK));
                player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
                {
                    msg.Add(chisel.m_item_uid);
                    msg.Add(1);
                });
                Assert.Equal(0, player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt());
            }
            var option = new CNetData.CAutoDissolveOption();
            option.SetOptionValue(time, false, true, false, true, false, false);
            player.Send(Protocol.CS_AUTO_DISSOLVE_OPTION_CHANGE_REQ, option.Add);
            CNetMsg answer = player.Expect(Protocol.SC_AUTO_DISSOLVE_OPTION_ACK,
                msg => new CNetMsg(msg).Get<CNetData.CAutoDissolveOption>().m_bAutoOn == time);
            var told = answer.Get<CNetData.CAutoDissolveOption>();
            Assert.InRange(told.RemainTime, 3590, 3600);
            player.Seen.Clear();
            World.Answers.Run($"drop {thing}");
            CNetData.CMapItemData found = Drop(player, thing);
            Character character = player.Hero.Character;
            (byte places, long gold) = (character.BagSize, character.Gold);
            character.BagSize = (byte)character.Bag.Count;
            player.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(found.m_nOID));
            player.Expect(Protocol.SC_ITEM_PICKUP_ACK);
            Assert.Equal(gold, character.Gold); // nothing is paid for items that stay on the ground
            character.BagSize = places;
            player.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(found.m_nOID));
            return Added(player.Expect(Protocol.SC_ITEM_ADD_ACK)).m_item_index;
        }
    }

    /// <summary>Moves the player to a creature.</summary>
    private uint Approach(LocalWorldPlayer player)
    {
        World.Answers.Run("teleport 50,22");
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        return LocalWorldPlayer.Objects(player.Seen.First(static msg => msg.MsgID == Protocol.SC_ZONE_OBJECT_LIST_ACK))
            .OfType<CNetData.CMonsterData>()
            .MinBy(static monster => Vector3.Distance(monster.m_zPos.m_vPos, new Vector3(50, 1, 22)))!.m_nOID;
    }

    private CNetData.CMapItemData Drop(LocalWorldPlayer player, uint item)
    {
        CNetData.CMapItemData? Found(CNetMsg msg) =>
            LocalWorldPlayer.Objects(new CNetMsg(msg)).OfType<CNetData.CMapItemData>().FirstOrDefault(drop => drop.m_nItemIndex == item);
        return Found(player.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK, msg => Found(msg) != null))!;
    }

    /// <summary>Returns a function that drinks one of a new character's potions, and returns the result.</summary>
    private static Func<int> Draughts(LocalWorldPlayer player)
    {
        CNetMsg bag = player.Seen.Last(static msg => msg.MsgID == Protocol.SC_ITEM_INVEN_LIST_ACK);
        bag.GetLong();
        ulong draughts = bag.GetList<CNetData.CItemData>().Find(static thing => thing.m_item_index == Known.RedDraught)!.m_item_uid;
        return () =>
        {
            player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
            {
                msg.Add(draughts);
                msg.Add(1);
            });
            return player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt();
        };
    }

    private void Rise(LocalWorldPlayer player, int to)
    {
        for (int level = player.Hero.Level; level < to; level++)
        {
            World.Answers.Run("level");
        }
    }

    private static void Quest(LocalWorldPlayer player, int request, int answer, uint quest)
    {
        player.Send(request, msg => msg.Add(quest));
        Assert.Equal(0, Result(player.Expect(answer)));
    }

    private static int Result(CNetMsg msg)
    {
        msg.GetUint();
        return msg.GetInt();
    }

    private static (uint Quest, uint State) State(CNetMsg msg)
    {
        msg.GetInt();
        msg.GetLong();
        return (msg.GetUint(), msg.GetUint());
    }

    private static CNetData.CItemData Added(CNetMsg msg)
    {
        msg.GetInt();
        msg.GetLong();
        return msg.Get<CNetData.CItemData>();
    }

    private static uint Attacker(CNetMsg msg)
    {
        msg.GetByte();
        return msg.GetUint();
    }

    private static uint Struck(CNetMsg msg) => Attacker(msg);

    private static float Pace(CNetMsg msg)
    {
        msg.Get(new byte[30]);
        return msg.GetFloat();
    }

    private static (int Health, int Damage) Hit(CNetMsg msg)
    {
        msg.Get(new byte[18]);
        return (msg.GetInt(), msg.GetInt());
    }

    private static Vector3 At(CNetMsg msg)
    {
        Mover(msg);
        return msg.Take<Vector3>();
    }

    private static uint Mover(CNetMsg msg)
    {
        msg.GetInt();
        msg.GetByte();
        msg.GetByte();
        return msg.GetUint();
    }

    private static float Speed(CNetMsg msg)
    {
        Mover(msg);
        msg.Take<Vector3>();
        msg.GetFloat();
        return msg.GetFloat();
    }
}
