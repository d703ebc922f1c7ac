/*
 * Plays through sieges of one castle as a member of an attacking guild. Console commands move the
 * war along: "siege start" lets players gather, "siege next" goes on to the fight and then to the
 * end, and "siege fell" brings down a placed object. Begin and Gather bring a test to the stage it
 * needs, after which it reads the server's messages with Expect. Fields of a message must be read
 * in the order in which they were written, so many reads only skip a value. When the keepers'
 * lantern falls for the first time, the sides change, and players must go to town and back before
 * they fight as keepers.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The war for a castle.</summary>
public sealed class SiegeTests
{
    /// <summary>
    /// Castle and Town are zones for GoTo. The other three are placement indices, which "siege
    /// fell" takes and by which targets are found in the zone.
    /// </summary>
    private const uint Castle = 10199, Town = 4, KeepersLantern = 1019921, MyLantern = 1019922, Door = 1019925;
    /// <summary>
    /// Team number of whoever holds the castle at the moment. It belongs to the role and not to a
    /// guild, so the player's guild gets it after the change.
    /// </summary>
    private const int Keepers = 1;

    [Fact]
    public void SidesChangeOnceThenTheWarEndsAndEverybodyGoesHome()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // The war hasn't been started yet, and entering is refused with the same code as after its
        // end.
        Assert.Equal((int)ERR_SIEGEWARFARE_ALREDY_END, MayEnter(player));
        Begin(world, player);
        Assert.NotEqual(Keepers, player.Hero.Team);

        Fell(world, KeepersLantern);
        CNetMsg change = player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_CHANGE_DEFATK_ACK);
        // Skips the first number; the second is the player's new team.
        change.GetInt();
        Assert.Equal(Keepers, change.GetInt());
        Assert.Equal((ERR_CHANGE_RESET_SIEGEWARFARE, Town), WayHome(player));

        // The new side shows only after a trip through the town: MayEnter must allow the return,
        // and the hero then stands in the castle as a keeper.
        player.GoTo(Town, 0);
        Assert.Equal(0, MayEnter(player));
        player.GoTo(Castle, 0);
        Assert.Equal(Keepers, player.Hero.Team);
        world.Answers.Run("siege next");
        CNetMsg result = player.Expect(Protocol.SC_ZONE_SIEGEWARFARE_RESULT_ACK);
        Assert.Equal(Keepers, result.GetInt());
        result.GetLong();
        // comrades were listed as enemies, because their scores went to the guild that had taken their side
        CNetData.SiegeWarContributeInfo[] crew =
            [.. result.GetList<CNetData.SiegeWarContributeInfo>().Where(row => row.m_nGuildUID == player.Hero.Guild!.Uid)];
        Assert.Contains(crew, row => row.PlayerID == player.Uid);
        // Assert.All passes on an empty list, and with the player alone it would say nothing about
        // comrades.
        Assert.True(crew.Length > 1);
        Assert.All(crew, static row => Assert.Equal(Keepers, row.m_nTeam));
        Assert.Equal((ERR_RESULT_SIEGEWARFARE, Town), WayHome(player));
        player.Expect(Protocol.SC_ZONE_SIEGEWARFARE_END_ACK); // players who fought get this message as well
    }

    /// <summary>Players who had walked ahead started at the defenders' gate.</summary>
    [Fact]
    public void WhoeverHasWalkedAheadBeginsWithTheOthers()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // Only Gather, not Begin: the fight must not have started when the player walks ahead.
        Gather(world, player);
        Vector3 start = player.Hero.Position;
        player.Hero.Stand(player.Hero.Zone.Entities.OfType<Target>().First(static target => target.Placement.Index == Door).Position);
        // Starts the fight, which has to bring the player back from the door to the place where
        // they came in.
        world.Answers.Run("siege next");
        CNetMsg back = player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        // The message holds only X and Z, so the hero's whole position is compared as well. The
        // tuple is evaluated from left to right, which keeps the two reads in order.
        Assert.Equal((start.X, start.Z, start), (back.GetFloat(), back.GetFloat(), player.Hero.Position));
    }

    /// <summary>Players without a guild were expected to come back when the sides changed.</summary>
    [Fact]
    public void WhoeverHasLeftTheGuildGoesHomeWhenTheSidesChange()
    {
        using var world = new TestWorld("hand");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        // Leaves in the middle of the fight, so the hero is still in the castle without a guild
        // when the lantern falls.
        world.World.Guilds.Leave(player.Hero.Guild!, player.Uid);
        Fell(world, KeepersLantern);
        Assert.Equal((ERR_SUCCESS, Town), WayHome(player));
        // WayHome has waited for the move by now, so a message about the change sent ahead of it
        // would be in Seen.
        Assert.DoesNotContain(player.Seen, static msg => msg.MsgID == Protocol.SC_GUILD_SIEGEWARFARE_CHANGE_DEFATK_ACK);
    }

    /// <summary>
    /// The same lantern is felled twice. The first time the player's guild takes the castle, the
    /// second time it loses it as keeper, and this ends the war instead of changing the sides
    /// again.
    /// </summary>
    [Fact]
    public void KeepersWhoLoseTheLanternAfterTheChangeHaveLostTheCastle()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        Fell(world, KeepersLantern);
        player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_CHANGE_DEFATK_ACK);
        player.GoTo(Town, 0);
        player.GoTo(Castle, 0);
        Fell(world, KeepersLantern);
        // The result names the winning team, which now can't be the player's.
        Assert.NotEqual(Keepers, player.Expect(Protocol.SC_ZONE_SIEGEWARFARE_RESULT_ACK).GetInt());
        Assert.Equal((ERR_LOSE_SIEGEWARFARE, Town), WayHome(player));
    }

    [Fact]
    public void ACrewWithoutItsLanternIsOut()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        // The lantern of the player's own guild, not that of the castle. Its fall puts out this
        // guild only, and the war goes on.
        Fell(world, MyLantern);
        Assert.Equal(0, player.Expect(Protocol.SC_ZONE_SIEGEWARFARE_RESULT_ACK).GetInt());
        Assert.Equal((ERR_LOSE_SIEGEWARFARE, Town), WayHome(player));
        Assert.Equal((int)ERR_SIEGEWARFARE_ALREDY_END, MayEnter(player)); // otherwise the player would be invited as a helper
        world.Answers.Run("siege next");
        // The answer itself doesn't matter. The round trip makes sure that whatever the end of the
        // war has sent is there before Seen is searched.
        MayEnter(player);
        // the reward isn't given again at the end
        Assert.DoesNotContain(player.Seen, static msg => msg.MsgID == Protocol.SC_ZONE_SIEGEWARFARE_RESULT_ACK);
    }

    [Fact]
    public void WhoFallsLosesNothingAndGetsUpAtOnceOnlyForDiamondsAndNotTooOften()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        long exp = player.Hero.Character.Exp;
        int diamonds = player.Hero.Account.Diamonds;
        // The sequence is lazy, so the four falls and revivals happen while this line compares
        // them, before exp and diamonds are checked below. Three revivals succeed and the fourth
        // is refused.
        Assert.Equal([0, 0, 0, (int)ERR_MAX_REVIVE_COUNT], Enumerable.Range(0, 4).Select(_ => GetUp(0)));
        // The three revivals cost 15 diamonds together, and the refused one costs nothing.
        Assert.Equal((exp, diamonds - 15), (player.Hero.Character.Exp, player.Hero.Account.Diamonds));
        player.GoTo(Town, 0);
        player.GoTo(Castle, 0);
        // otherwise players who left and came back could pay for more revivals than others
        Assert.Equal((int)ERR_MAX_REVIVE_COUNT, GetUp(0));

        // Lets the hero fall, waits for the death and asks for a revival. Returns the error code,
        // where 0 means that the hero is up again.
        int GetUp(uint type)
        {
            world.Answers.Run("fall");
            player.Expect(Protocol.SC_PLAYER_DEAD_ACK);
            player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, msg => msg.Add(type));
            return player.Expect(Protocol.SC_ZONE_PLAYER_REVIVAL_ACK).GetInt();
        }
    }

    [Fact]
    public void ADoorClosesItsWayUntilItFallsAndOnlyKeepersMendIt()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        Assert.False(IsOpen());
        // The player is still an attacker here, and this is the answer that attackers get.
        Assert.Equal((int)ERR_NO_TARGET, Mend());
        // Makes the player a keeper, since the sides change and the way through the town follows.
        Fell(world, KeepersLantern);
        player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_CHANGE_DEFATK_ACK);
        player.GoTo(Town, 0);
        player.GoTo(Castle, 0);
        // A door that still stands can't be mended.
        Assert.Equal((int)ERR_SIEGE_OBJ_ALREADY_REGEN, Mend());
        Fell(world, Door);
        Assert.True(IsOpen());
        Assert.Equal(0, Mend());
        Assert.False(IsOpen());
        Fell(world, Door);
        // No time has passed since the last mending, so the second one is refused even though the
        // door is down again.
        Assert.Equal((int)ERR_SIEGE_OBJ_REGEN_COOLTIME, Mend());

        // A spot in the doorway, which is closed ground as long as the door stands.
        bool IsOpen() => player.Hero.Zone.Map.Ground.IsOpen(32, 37);

        // Asks for the door to be set up again and returns the error code, which is the last of
        // six fields in the answer.
        int Mend()
        {
            player.Send(Protocol.CS_GUILD_SIEGEWARFARE_OBJ_REGEN_REQ, msg =>
            {
                msg.Add(player.Uid);
                msg.Add((int)EObjectBaseType.OT_OBJECT_DESTROY);
                msg.Add(Door);
            });
            CNetMsg answer = player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_OBJ_REGEN_ACK);
            answer.GetUint();
            answer.GetLong();
            answer.GetLong();
            answer.GetInt();
            answer.GetInt();
            return answer.GetInt();
        }
    }

    /// <summary>The defenders' passages didn't work, so they couldn't leave the castle until its gate had fallen.</summary>
    [Fact]
    public void PassagesLeadKeepersOutAndBackWhileTheyStand()
    {
        const uint LeftPassage = 1019927;
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        // Puts the player right beside the person who offers this way, so distance plays no part
        // in the refusal.
        player.Hero.Stand(Warden(Known.ToKeepersPassage).Position);
        Assert.Equal(ERR_NO_PERMISSION, Pass(Known.ToKeepersPassage));
        Fell(world, KeepersLantern);
        player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_CHANGE_DEFATK_ACK);
        player.GoTo(Town, 0);
        player.GoTo(Castle, 0);
        Assert.Equal(ERR_SUCCESS, Pass(Known.ToLeftPassage));
        // The passage leads out: from there no path reaches the lantern while the door stands. The
        // way back has to open it again.
        Assert.False(LeadsToTheLantern());
        Assert.Equal(ERR_SUCCESS, Pass(Known.ToKeepersPassage));
        Assert.True(LeadsToTheLantern());
        // With the passage itself destroyed, its way is refused even to keepers.
        Fell(world, LeftPassage);
        Assert.Equal(ERR_DEAD_POTAL, Pass(Known.ToLeftPassage));

        Person Warden(uint way) => player.Hero.Zone.Entities.OfType<Person>().First(person => person.Placement.Ways.Contains(way));

        // The path may be missing or may end elsewhere. Only one whose last point has the Z of the
        // goal counts as reaching it.
        bool LeadsToTheLantern() => player.Hero.Zone.Path(player.Hero.Position, new Vector3(32, 0, 50)) is { } way && way[^1].Z == 50;

        Protocol.ErrorCode Pass(uint way)
        {
            player.Send(Protocol.CS_ZONE_SIEGEWARFARE_WARP_COST_REQ, msg => msg.Add(way));
            return (Protocol.ErrorCode)player.Expect(Protocol.SC_ZONE_SIEGEWARFARE_WARP_COST_ACK).GetInt();
        }
    }

    /// <summary>Fighters of the guild were silent, and the one call that was too long for the chat never arrived.</summary>
    [Fact]
    public void FellowsAnswerTheMasterAndCallBeforeTheStorm()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        Rival keeper = player.Hero.Zone.Entities.OfType<Rival>().First(static rival => rival.Team == Keepers);
        // The player sends this message, although its name begins with SC.
        player.Send(Protocol.SC_ZONE_GUILD_TARGET_REQ, msg =>
        {
            msg.Add((byte)keeper.Kind);
            msg.Add((int)keeper.Id);
        });
        Assert.Equal("order", Heard());
        Assert.Same(keeper, world.World.Get<Siege>().Marked(player.Hero.Guild!.Uid));
        // The mark has to go with its target, or the guild would keep being sent after a fallen
        // one.
        keeper.Zone.Fell(keeper);
        Assert.Null(world.World.Get<Siege>().Marked(player.Hero.Guild!.Uid));
        // Skips other calls that come before the one for the storm. The body is empty because
        // Heard itself takes the next message.
        while (Heard() != "storm")
        {
        }

        // Takes the next chat line and returns the key of the call with exactly this text. A call
        // cut off by the 50 characters of the field would match none, and First would throw.
        string Heard()
        {
            CNetMsg line = player.Expect(Protocol.SC_CHAT_NOTI);
            line.GetByte();
            line.GetByte();
            line.GetInt();
            line.GetText(CNetData.MAX_PLAYER_NAME_SIZE);
            string text = line.GetText(50);
            return world.World.Data!.Wars.Calls.First(call => call.Value == text).Key;
        }
    }

    /// <summary>Burning took a share of a lantern's health each second, which was more than the attacks themselves.</summary>
    [Fact]
    public void StoneDoesNotBurn()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        Zone ground = player.Hero.Zone;
        Target lantern = ground.Entities.OfType<Target>().First(target => target.Placement.Index == KeepersLantern);
        int whole = lantern.Health;
        // Strikes with the burning effect attached, so both the blow and any burning would lower
        // the lantern's health.
        ground.Strike(player.Hero, 0, ESkillTableType.ST_PLAYER_SKILL, lantern, [lantern], 1, Known.HotCollar);
        world.World.Pass(5);
        // At least 1 shows that the blow landed. The upper limit is two per cent, so 200 of
        // 10,000, while the same effect takes eight per cent from a hero.
        Assert.InRange(whole - lantern.Health, 1, lantern.MaxHealth / 50);
    }

    [Fact]
    public void ALostConnectionEndsInTown()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        // Asks to return to the castle after the connection was lost; the answer must name the
        // town instead.
        player.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, Castle, -1));
        CNetMsg answer = player.Expect(Protocol.SC_ZONE_RECOVER_ACK);
        Assert.Equal((0, Town), (answer.GetInt(), answer.GetUint()));
        Assert.Equal(0, player.Hero.Team);
    }

    [Fact]
    public void WhoeverFoughtIsPaidOnceAlsoAfterALostConnection()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Begin(world, player);
        Hero hero = player.Hero;
        // Gives the hero a share in the fight by felling an enemy target in their name.
        hero.Zone.Fell(hero.Zone.Entities.OfType<Target>().First(hero.IsEnemyOf), hero);
        // Noted after the felling, so that only what is paid later counts.
        long before = hero.Character.Gold;
        player.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, Castle, -1));
        // Completes the arrival in town, so the war ends while the hero is elsewhere.
        player.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, static msg => { msg.Add(Town); msg.Add(0L); });
        world.Answers.Run("siege next");
        player.Expect(Protocol.SC_ZONE_SIEGEWARFARE_END_ACK);
        // Compares the exact amount, so a missing payment fails the test just like a second one.
        Assert.Equal(5000, hero.Character.Gold - before);
    }

    /// <summary>
    /// Goes on from gathering to the fight. Both stages announce themselves with the same message,
    /// and Gather has already taken the first, so this waits for the second.
    /// </summary>
    private static void Begin(TestWorld world, LocalWorldPlayer player)
    {
        Gather(world, player);
        world.Answers.Run("siege next");
        player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_TIME_ACK);
    }

    /// <summary>
    /// Starts the war and brings the player into the castle before the fighting begins.
    /// </summary>
    private static void Gather(TestWorld world, LocalWorldPlayer player)
    {
        world.Answers.Run("siege start");
        player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_TIME_ACK);
        Assert.Equal(0, MayEnter(player));
        player.GoTo(Castle, 0);
    }

    /// <summary>
    /// Asks whether the player may enter the siege. The code is the fourth number of the answer,
    /// and 0 means yes.
    /// </summary>
    private static int MayEnter(LocalWorldPlayer player)
    {
        player.Send(Protocol.CS_GUILD_SIEGEWARFARE_CAN_ENTER_REQ, msg =>
        {
            msg.Add(player.Uid);
            msg.Add(0);
        });
        CNetMsg answer = player.Expect(Protocol.SC_GUILD_SIEGEWARFARE_CAN_ENTER_ACK);
        answer.GetInt();
        answer.GetInt();
        answer.GetInt();
        return answer.GetInt();
    }

    /// <summary>
    /// Waits until the player is forced to move and returns the reason and the zone, in the order
    /// in which the message holds them.
    /// </summary>
    private static (Protocol.ErrorCode, uint) WayHome(LocalWorldPlayer player)
    {
        CNetMsg way = player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        return ((Protocol.ErrorCode)way.GetInt(), way.GetUint());
    }

    private static void Fell(TestWorld world, uint placement) => world.Answers.Run($"siege fell {placement}");
}
