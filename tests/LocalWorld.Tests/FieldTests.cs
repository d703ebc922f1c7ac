/*
 * Checks on the maps of the local world what a client is told and which of its requests are
 * believed. The tests use World, and helpers such as Mover and Draughts, from the base class. A
 * test that needs a world of its own sets `_made` before it uses World. Most checks send a request
 * and wait with Expect for the answer, while some also look at the hero inside the world. Expect
 * can take a condition that reads the message, and the message is then read again from its
 * beginning.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What a player is told and can do on the local world's maps.</summary>
public sealed class FieldTests : WorldTests
{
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
        // The player's own movement is told as well, and with it the speed, which has to be more
        // than 4.
        Assert.True(Speed(player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == player.Uid)) > 4);
    }

    /// <summary>Neighbours walked through other characters, and stopped inside them.</summary>
    [Fact]
    public void PassersByWalkRoundPeople()
    {
        // Step is the time between two looks, Body the distance below which two characters are
        // inside each other, and Moment how long that may last between moving ones.
        const float Step = 0.1f, Body = 0.95f, Moment = 1.5f;
        // At 0.1 seconds for a step the hero stands in one place for 7 seconds, and the 9000 steps
        // make 15 minutes.
        const int Stays = 70;
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        Neighbour[] passers = [.. hero.Zone.Entities.OfType<Neighbour>()];
        Entity[] all = [.. hero.Zone.Entities.Where(static entity => entity is Person { StandsInTheWay: true } or Hero or Neighbour)];
        // Keeps for each pair how long they have been inside each other without a break.
        Dictionary<(uint, uint), float> inside = [];
        float walked = 0;
        for (int step = 0; step < 9000; step++)
        {
            if (step % Stays == 0) // in the way of a neighbour, or exactly at their place
            {
                // Takes the neighbours in turn: steps 0 to 69 belong to the first, 70 to 139 to
                // the second, and after the last it begins again.
                Neighbour one = passers[step / Stays % passers.Length];
                // Halfway to the next corner puts the hero right in the way. A neighbour without a
                // path gets the hero at their own place instead.
                UseRequests.Teleport(hero, one.Way.IsPath ? Vector3.Lerp(one.Position, one.Way.Corners[0], 0.5f) : one.Position);
            }
            Vector3[] before = [.. passers.Select(static passer => passer.Position)];
            World.World.Pass(Step);
            walked += passers.Zip(before, static (passer, from) => Vector3.Distance(passer.Position, from)).Sum();
            foreach (Neighbour passer in passers)
            {
                foreach (Entity other in all.Where(other => other != passer))
                {
                    // The time grows by one step while the two are too close, and goes back to 0
                    // as soon as they aren't.
                    float time = inside[(passer.Id, other.Id)] = passer.DistanceTo(other) < Body
                        ? inside.GetValueOrDefault((passer.Id, other.Id)) + Step
                        : 0;
                    // A person who stands still may not be entered at all, since the first step
                    // inside already gives 0.1. With others there is time to get out, because the
                    // hero is put right onto them.
                    Assert.True(time < (other is Person ? Step : Moment),
                        $"{passer.Row.Name} {other.GetType().Name} {passer.DistanceTo(other)} {step}");
                }
            }
        }
        // Neighbours who stand still would pass the checks above, so they have to have walked as
        // well.
        Assert.True(walked > 100);
    }

    [Fact]
    public void ACrowdIsToldWhole()
    {
        _made = new TestWorld(crowd: true);
        using var player = new LocalWorldPlayer(World).Enter();
        HashSet<uint> seen = [];
        // The condition gathers numbers from one list after another until there are enough. A set
        // is used, so a character told twice counts once.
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
        // Takes the movement told on arrival out of the way, so that the next one belongs to the
        // step.
        player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == player.Uid);
        Walk(player, new Vector3(x, 1, z), Vector3.UnitX);
        if (!possible)
        {
            // A refused step is answered with the place where the character really is, which is
            // where it arrived.
            Assert.Equal(new Vector3(32, 1, 32), player.Expect(Protocol.SC_ZONE_POSITION_NOTI).Take<Vector3>());
        }
        CNetMsg move = player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == player.Uid);
        // Reads past the beginning of the message, so that the position comes next.
        Mover(move);
        // The movement is told in both cases, but after a refusal it holds the old place. NaN is
        // therefore not compared with itself.
        Assert.Equal(possible ? x : 32, move.Take<Vector3>().X);
    }

    [Fact]
    public void PlayersSeeEachOtherAndALostOneComesBackWhereItStood()
    {
        using var first = new LocalWorldPlayer(World, "first").Enter();
        using var second = new LocalWorldPlayer(World, "second").Enter(playerClass: 3);
        // The second player may not be in the first list, so this waits for one that has them.
        CNetMsg list = first.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK,
            msg => LocalWorldPlayer.Objects(msg).Exists(thing => thing.m_nOID == second.Uid));
        Assert.Contains(LocalWorldPlayer.Objects(list), static thing => thing is CNetData.CPlayerData { m_bClass: 3 });
        Walk(second, new Vector3(34, 1, 32), default);
        first.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == second.Uid);

        // Plays a lost connection. The character stays on the map and is just told to have
        // stopped.
        second.Dispose();
        first.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, msg => Mover(msg) == second.Uid); // the character has stopped
        using var again = new LocalWorldPlayer(World, "second").Login();
        again.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, 4, -1));
        CNetMsg back = again.Expect(Protocol.SC_ZONE_RECOVER_ACK);
        Assert.Equal((0, 4u), (back.GetInt(), back.GetUint()));
        // Two fields lie before the position and have to be read first.
        back.GetLong();
        back.GetInt();
        Assert.Equal(34, back.Get<CNetData.STZonePos>().m_vPos.X);
        // Leaving on purpose is different from a lost connection: now the others are told to
        // remove the character.
        again.Send(Protocol.CS_USER_LOGOUT_REQ);
        first.Expect(Protocol.SC_ZONE_OBJ_REMOVE_ACK, msg => msg.GetInt() > 0 && msg.GetUint() == second.Uid);
    }

    /// <summary>Only players who were there at the beginning of an effect saw it on others.</summary>
    [Fact]
    public void WhoeverComesLaterSeesWhatLastsOnOthers()
    {
        using var first = new LocalWorldPlayer(World, "first").Enter();
        Array.ForEach([Known.WarmBelly, Known.AmongTheFirst, Known.InTheFog], buff => first.Hero.Effects.Add(buff, 60));
        using var second = new LocalWorldPlayer(World, "second").Enter();
        CNetMsg list = second.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK,
            msg => LocalWorldPlayer.Objects(msg).Exists(thing => thing.m_nOID == first.Uid));
        var met = (CNetData.CPlayerData)LocalWorldPlayer.Objects(list).Find(thing => thing.m_nOID == first.Uid)!;
        // Three effects were added, but WarmBelly isn't told to others. The rest comes in the
        // order in which it was added.
        Assert.Equal([Known.AmongTheFirst, Known.InTheFog], met.m_vecDebuff);
    }

    [Fact]
    public void HealthThatComesBackWhileAMapLoadsIsTold()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        (hero.Stage, hero.Health) = (Stage.Travelling, hero.MaxHealth - 1);
        // The missing point of health comes back while the hero is still travelling. The client
        // can't know of it until it arrives.
        World.World.Pass(60);
        player.Arrive(hero.Zone.Map.Id);
        Assert.Equal((hero.Id, hero.MaxHealth),
            player.Expect(Protocol.SC_PLAYER_HP_INFO_ACK) is var told ? (told.GetUint(), told.GetInt()) : default);
    }

    /// <summary>
    /// One piece costs 50, so 3 leave 850 of the 1000 gold, and 21 would cost 1050. After a refusal
    /// the gold is untouched.
    /// </summary>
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
        // The answer to the purchase isn't asked for the gold. A point of experience makes the
        // world tell the totals, which include it.
        World.Answers.Run("exp 1");
        // The kind of the message has to be the cheat, so that totals told for another reason
        // aren't taken for these.
        CNetMsg totals = player.Expect(Protocol.SC_PLAYER_MY_EXP_INFO_ACK, static msg => msg.GetInt() == (int)ExpMoneyAddType.ET_CHEAT_KEY);
        totals.GetInt();
        totals.GetLong();
        Assert.Equal(gold, totals.GetLong());
    }

    [Fact]
    public void APotionHealsOnceASecond()
    {
        _made = new TestWorld();
        using var player = new LocalWorldPlayer(World).Enter();
        Func<int> drink = Draughts(player);
        // At full health the potion is refused, and that doesn't start the second of waiting, as
        // the next draught shows.
        Assert.Equal((int)Protocol.ErrorCode.ERR_FULL_HP, drink());
        World.Answers.Run("hit 150");
        player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == player.Uid);
        Assert.Equal(0, drink());
        CNetMsg health = player.Expect(Protocol.SC_PLAYER_HP_INFO_ACK);
        Assert.Equal((player.Uid, 150), (health.GetUint(), health.GetInt()));
        // No time has been passed in between, so the potion still rests.
        Assert.Equal((int)Protocol.ErrorCode.ERR_SKILL_COOL, drink());
    }

    [Fact]
    public void ASkillCostsManaAndRests()
    {
        const uint Effect = Known.BuffPortersStance;
        _made = new TestWorld();
        using var player = new LocalWorldPlayer(World).Enter();
        Assert.Equal(0, Use());
        CNetMsg mana = player.Expect(Protocol.SC_PLAYER_HP_INFO_ACK);
        // Health has to be unchanged and 10 mana gone. Both come in one message.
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
        // The result of the skill isn't looked at, because here it matters just where the hero
        // stands afterwards.
        TakeStance(player, before + aside * Vector3.UnitX);
        // A distance of 1.5 is taken over from the request, but 12 is too far, and the hero stays
        // in place.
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
            // Waits until the world has handled the step. Otherwise it could be closed before the
            // new place is known.
            player.Expect(Protocol.SC_ZONE_ACTOR_MOVE_ACK, static msg => At(msg).X == 34);
        }
        // The first world has to be closed before the second one reads the same file.
        World.Dispose();
        _made = new TestWorld(saveFile: file);
        using var again = new LocalWorldPlayer(World).Enter();
        Assert.Equal(((byte)2, 200L, 34f), (again.Me.m_bLevel, again.Me.m_lExp, again.Me.m_ZonePos.m_vPos.X));
    }

    /// <summary>Random requests may not cause errors, or stop the world.</summary>
    [Fact]
    public void NonsenseFromAPlayerChangesNothing()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        // A fixed seed gives the same requests in each run, so a failure can be repeated.
        var random = new Random(20261222);
        const System.Reflection.BindingFlags Hidden = System.Reflection.BindingFlags.Instance
            | System.Reflection.BindingFlags.Static
            | System.Reflection.BindingFlags.NonPublic;
        // Collects the numbers from the attributes of the methods that handle requests, so new
        // ones are tested without a change here. Numbers below 2000 are left out.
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
                    // About one field in three is any number from 0 up, the others lie from -2 to
                    // 59, where they are more likely to match something real.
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
        // A new player can still enter, so the world has neither stopped nor been spoiled for
        // others.
        using var other = new LocalWorldPlayer(World, "other").Enter();
        Assert.InRange(other.Me.m_nHP, 1, 200);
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
        // Looks for the first place along a line that isn't safe: x is 20, then 21 and so on.
        // Inside the safe place nothing is searched.
        for (int step = 0; outside && one.Hero.Zone.Map.IsSafe(place); step++)
        {
            place = one.Hero.Zone.Map.OnGround(new Vector2(20 + step, 20));
        }
        (Hero fighter, Hero foe) = (one.Hero, other.Hero);
        // Both stand at the same point, so the distance can't be the reason for a missing target.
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
            // Lets the foe fall directly, without the need to fight until no health is left.
            foe.Zone.Fell(foe, fighter);
            Assert.Equal(exp, foe.Character.Exp); // falls against other players cost nothing
        }
        // In a safe place the health may not have changed, outside it must be less.
        Assert.Equal(outside, foe.Health < health);
    }

    /// <summary>
    /// Without a direction the flag is 0 and no vector follows, which means that the character
    /// stops. Otherwise the flag is 1, and the vector comes last.
    /// </summary>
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

    /// <summary>
    /// Uses the skill on the player's own character, with `at` as the place where the client
    /// believes to stand. Returns the result code.
    /// </summary>
    private static int TakeStance(LocalWorldPlayer player, Vector3 at)
    {
        player.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
        {
            msg.Add(Known.PlayerSkillPortersStance);
            msg.Add((byte)EObjectBaseType.OT_ACTOR_PLAYER);
            msg.Add(player.Uid);
            msg.Put(at);
            msg.Add(0f);
            msg.Add(true);
        });
        return player.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt();
    }

    /// <summary>
    /// The position follows what Mover reads, so that has to be read first even if it isn't used.
    /// </summary>
    private static Vector3 At(CNetMsg msg)
    {
        Mover(msg);
        return msg.Take<Vector3>();
    }
}
