/*
 * Plays through the life of a room: it is created and filled, its members are called to the fight,
 * the boss falls or the time runs out, each player gets a card, and they are sent home. The
 * helpers at the end wrap the single requests, and the order they keep is the one the server
 * needs: create, wait for the call, then go to the map. Commands such as room win and room end
 * stand in for the fight itself. Several tests cut the connection at some step and sign in again
 * with ComeBack, to see that the messages which matter are sent once more.
 */
using Tiv.LocalWorld.Game;
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Rooms, fights against their bosses, and the choice of cards.</summary>
public sealed class RoomTests
{
    /// <summary>
    /// Indexes of two maps. The tests fight on the first; the second serves for a room that is
    /// refused.
    /// </summary>
    private const uint UnderTheHull = 1501, DryDock = 1503;

    [Fact]
    public void APartyGathersFightsAndEverybodyGetsOneCard()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Assert.Equal(ERR_NO_ROOM, Choose(player, UnderTheHull)); // a room is needed to enter
        STWaitRoomData room = Create(player, UnderTheHull, 2);
        // The room just made is sent back as the wish for a new one, so the refusal can't come
        // from bad data.
        Assert.Equal(ERR_ALREADY_ROOM, Ask(player, Protocol.CS_WAITROOM_CREATE_REQ, Protocol.SC_WAITROOM_CREATE_ACK, room.Add));
        Assert.Equal(ERR_NO_PLAYER_COUNT, Start(player, room)); // not possible alone
        // Somebody else has entered now, which is why the same start succeeds on the next line.
        player.Expect(Protocol.SC_WAITROOM_ENTER_NOTI);
        Assert.Equal(ERR_SUCCESS, Start(player, room));
        player.GoTo(UnderTheHull, 0);

        world.Answers.Run("room win");
        Assert.Equal(ERR_SUCCESS, (Protocol.ErrorCode)player.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt());
        Assert.Equal(ERR_WRONG_PARAMETER, Pick(player, 6).Result); // there are only five cards, and the player may choose again
        Assert.Equal((ERR_SUCCESS, 3, true), Pick(player, 3));
        // Taken after the first card has been paid, so that the second pick and the end of the
        // room can be shown to add nothing.
        int held = Held(world);
        Assert.Equal((ERR_SUCCESS, 3, true), Pick(player, 2)); // the first choice counts
        world.Answers.Run("room end");
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK); // players who stay are sent home
        // Whoever has chosen must not be given another card at the end, neither as a message nor,
        // as the next line checks, in the bag.
        Assert.DoesNotContain(player.Seen, static msg => msg.MsgID == Protocol.SC_CHOICE_REWARD_PICK_ACK);
        Assert.Equal(held, Held(world));
        player.GoTo(Known.Lateferry, 411);
        // The way to the fight closes behind the player: going back needs a new room.
        Assert.Equal(ERR_NO_ROOM, Choose(player, UnderTheHull));
    }

    [Fact]
    public void WhoeverComesBackAfterALostLineSeesTheCardsAndGetsOneAllTheSame()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        STWaitRoomData room = Create(player, UnderTheHull, 2);
        player.Expect(Protocol.SC_WAITROOM_WARP_NOTI); // the wanted number of members is reached
        player.GoTo(UnderTheHull, 0);
        world.Answers.Run("room win");
        // The line is cut before a card is chosen. The using disposes of the player again at the
        // end, so Dispose has to bear a second call.
        player.Dispose();
        using LocalWorldPlayer again = ComeBack(world);
        Assert.Equal(ERR_SUCCESS, (Protocol.ErrorCode)again.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt());
        // This player never asked for a card, so the message comes from the server's own choice.
        CNetMsg given = again.Expect(Protocol.SC_CHOICE_REWARD_PICK_ACK);
        (_, int card, int result, _, uint home, _) = (given.GetInt(), given.GetInt(),
            given.GetInt(), given.GetUint(), given.GetUint(), given.GetInt());
        // Which card it is can't be known, just that it is one of the five. The last byte is 0
        // because the player didn't choose it; Pick reads the same byte as Mine.
        Assert.Equal((true, 0, Known.Lateferry, 0), (card is >= 1 and <= 5, result, home, given.GetByte()));
    }

    /// <summary>Members of a room without a common guild or party could attack each other.</summary>
    [Fact]
    public void CompanionsCannotHurtEachOther()
    {
        using var world = new TestWorld("captain");
        using var first = new LocalWorldPlayer(world, "first").Enter();
        using var second = new LocalWorldPlayer(world, "second").Enter();
        // Without a guild the two have nothing in common but the room, so the refusal must come
        // from that.
        second.Hero.Guild = null;
        STWaitRoomData room = Create(first, UnderTheHull, 2);
        Assert.Equal(ERR_SUCCESS, Enter(second, UnderTheHull, room.m_nRoomID));
        foreach (LocalWorldPlayer player in (LocalWorldPlayer[])[first, second])
        {
            player.Expect(Protocol.SC_WAITROOM_WARP_NOTI);
            player.GoTo(UnderTheHull, 0);
        }
        // The request is a proper attack with a skill the hero has, from where the hero stands, so
        // that the target is the one thing left to refuse.
        Assert.Equal(ERR_NO_TARGET, Ask(first, Protocol.CS_ZONE_ACTOR_ATTACK_REQ, Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK, msg =>
        {
            msg.Add(first.Hero.Character.Skills.Keys.Min());
            msg.Add((byte)EObjectBaseType.OT_ACTOR_PLAYER);
            msg.Add(second.Uid);
            msg.Put(first.Hero.Position);
            msg.Add(0f);
            msg.Add(false);
        }));
    }

    /// <summary>If the connection was lost during the choice of cards, further choices weren't answered.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(30)] // the time for choosing is over
    public void WhoeverLosesTheLineWhileChoosingSeesWhatTheyGot(double awayFor)
    {
        const int Chosen = 3;
        using var world = new TestWorld("captain");
        // The block ends the connection right after the pick is sent and before its answer is
        // read, so the result has to be told again later.
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            GoUnderTheHull(player);
            world.Answers.Run("room win");
            player.Expect(Protocol.SC_ZONE_CLEAR_ACK);
            Ask(player, Chosen);
        }
        world.World.Pass(awayFor);
        using LocalWorldPlayer again = ComeBack(world);
        CNetMsg given = again.Expect(Protocol.SC_CHOICE_REWARD_PICK_ACK);
        Assert.Equal((0, Chosen, 0), (given.GetInt(), given.GetInt(), given.GetInt()));
        // Time in the world moves on while a message is awaited. The span between the result and
        // the move home is measured with it, and has to be longer than the configured delay.
        double told = world.World.Get<Field>().Time;
        again.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        // otherwise players couldn't read the result
        Assert.True(world.World.Get<Field>().Time - told > world.World.Data!.Config.CHOICE_REWARD_AFTER_DELAY_TIME);
    }

    /// <summary>Players whose connection was lost when the fight began weren't called again.</summary>
    [Fact]
    public void WhoeverLosesTheLineAsTheyAreCalledIsCalledAgain()
    {
        using var world = new TestWorld("captain");
        using (LocalWorldPlayer player = new LocalWorldPlayer(world).Enter())
        {
            // The call to the fight is received but not followed, and the line is lost at that
            // point.
            Create(player, UnderTheHull, 2);
            player.Expect(Protocol.SC_WAITROOM_WARP_NOTI);
        }
        using LocalWorldPlayer again = ComeBack(world, Known.Lateferry);
        // The call names the map first. Choose then succeeds, which shows that the room outlived
        // the lost connection.
        Assert.Equal(UnderTheHull, again.Expect(Protocol.SC_WAITROOM_WARP_NOTI).GetUint());
        Assert.Equal(ERR_SUCCESS, Choose(again, UnderTheHull));
    }

    [Fact]
    public void FriendsGoThereTogether()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer first = new LocalWorldPlayer(world, "first").Enter(), second = new LocalWorldPlayer(world, "second").Enter();
        LocalWorldPlayer[] both = [first, second];
        STWaitRoomData room = Create(first, UnderTheHull, 2);
        Assert.Equal(ERR_SUCCESS, Enter(second, UnderTheHull, room.m_nRoomID));
        foreach (LocalWorldPlayer player in both)
        {
            player.Expect(Protocol.SC_WAITROOM_WARP_NOTI);
            player.GoTo(UnderTheHull, 0);
        }
        // ToList copies the bosses first, so that felling them may change the zone's entities
        // without breaking the search.
        first.Hero.Zone.Entities.OfType<Monster>().Where(static monster => monster.IsBoss).ToList().ForEach(boss => boss.Zone.Fell(boss));
        // Both take card 3 and both get it as their own: one player's choice doesn't use up a card
        // for the other.
        Assert.All(both, static player => Assert.Equal((ERR_SUCCESS, 3, true), Pick(player, 3)));
    }

    /// <summary>
    /// If another fighter made the last hit, players got no loot. After that was changed, the loot was covered by the cards until
    /// everybody was sent home.
    /// </summary>
    [Fact]
    public void WhoeverHasGotUpAgainStillHasTheirShareOfTheBoss()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        GoUnderTheHull(player);
        Zone zone = player.Hero.Zone;
        Rival other = zone.Entities.OfType<Rival>().Single();
        Monster boss = zone.Entities.OfType<Monster>().Single(static monster => monster.IsBoss);
        // Both have a part in the boss before it falls. The rival makes the last hit further down,
        // so the player's claim rests on this throw alone.
        Array.ForEach<Fighter>([player.Hero, other], fighter => zone.Throw(fighter, fighter, boss, 1));
        // The player falls and gets up elsewhere while the boss still stands, which must not wipe
        // out that claim.
        zone.Fell(player.Hero);
        player.Send(Protocol.CS_ZONE_PLAYER_REVIVAL_REQ, static msg => msg.Add(1u));
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        zone.Fell(boss, other);
        // The loot isn't there at once: it is looked for one second after the time that the boss
        // lies down.
        world.World.Pass(boss.End!.Down + 1);
        Drop find = zone.Entities.OfType<Drop>().First(drop => drop.Finder == player.Uid);
        int held = Held();
        Pick(player, 3);
        // The pick has to gather up the player's loot too, since the cards cover it. It must be
        // gone from the ground and, as the next line checks, be in the bag.
        Assert.DoesNotContain(zone.Entities.OfType<Drop>(), drop => drop.Finder == player.Uid);
        Assert.True(Held() > held);

        // Counts just the kind of thing that was found. It uses find, so it can't be called before
        // that is set.
        int Held() => player.Hero.Character.Bag.Where(thing => thing.Index == find.Goods.Index).Sum(static thing => thing.Count);
    }

    [Fact]
    public void WhoeverSignsOutBeforeChoosingGetsACardToo()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        GoUnderTheHull(player);
        world.Answers.Run("room win");
        player.Expect(Protocol.SC_ZONE_CLEAR_ACK);
        int held = Held(world);
        // Signing out has to pay the card before the hero is let go. Held reads the stored account
        // and so still works afterwards.
        world.World.Get<Field>().Forget(player.Hero);
        Assert.True(Held(world) > held);
    }

    [Fact]
    public void WithTheTimeTheWayEnds()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // This room is refused for want of time and leaves none behind, so the next one can be
        // made.
        Assert.Equal(ERR_NO_STYLE_DUNGEON_TIME,
            Ask(player, Protocol.CS_WAITROOM_CREATE_REQ, Protocol.SC_WAITROOM_CREATE_ACK,
                new STWaitRoomData { m_nMapIndex = DryDock, m_nAutoPlayerCount = 2 }.Add));
        GoUnderTheHull(player);
        // The end comes without a win before it, so the clearing message carries the overtime
        // error and not success.
        world.Answers.Run("room end");
        Assert.Equal(ERR_GUILDRACE_DUNGEON_OVERTIME, (Protocol.ErrorCode)player.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt());
        player.Dispose();
        using LocalWorldPlayer again = ComeBack(world); // the player may not have heard of it
        Assert.Equal(ERR_GUILDRACE_DUNGEON_OVERTIME, (Protocol.ErrorCode)again.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt());
        again.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
    }

    [Fact]
    public void ABossDoesNotWaitForSomebodyWhoWasCalledAndNeverCame()
    {
        const int AMoment = 60;
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Create(player, UnderTheHull, 2);
        player.Expect(Protocol.SC_WAITROOM_WARP_NOTI);
        // The player was called but stays away for a minute. The second Create asserts success, so
        // the first room must no longer hold the player by then.
        world.World.Pass(AMoment);
        double before = world.World.Get<Field>().Time;
        Create(player, UnderTheHull, 2);
        player.Expect(Protocol.SC_WAITROOM_WARP_NOTI);
        // If the boss still waited for the first call to be followed, the second call would take
        // longer than this minute.
        Assert.InRange(world.World.Get<Field>().Time - before, 0, AMoment);
    }

    [Fact]
    public void ClosedRoomsAreForThoseWhoWereInvited()
    {
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_WAITROOM_LIST_REQ, static msg => msg.Add(UnderTheHull));
        CNetMsg list = player.Expect(Protocol.SC_WAITROOM_LIST_ACK);
        (_, _) = (list.GetUint(), list.GetInt());
        // Single also fails if the world offers no closed room or more than one, so the test
        // depends on there being exactly one in the list.
        STWaitRoomData closed = list.GetList<STWaitRoomData>().Single(static room => !room.m_bOpen);
        Assert.Equal(ERR_NO_PERMISSION, Enter(player, closed.m_nMapIndex, closed.m_nRoomID));
        world.Answers.Run("room invite");
        CNetMsg invitation = player.Expect(Protocol.SC_WAITROOM_INVITE_NOTI);
        // The name of whoever invites comes first and has to be read to reach the map and the
        // room, which are then read in that order.
        invitation.GetText(MAX_PLAYER_NAME_SIZE);
        Assert.Equal(ERR_SUCCESS, Enter(player, invitation.GetUint(), invitation.GetInt()));
    }

    /// <summary>The fight began with a neighbour while the invited friend was still reading the invitation.</summary>
    [Fact]
    public void ARoomWaitsForTheFriendWhoWasAsked()
    {
        // The seconds that the friend takes to read, and the least that must pass before a
        // stranger joins.
        const double ReadsFor = 9, AMoment = 25;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world, "first").Enter();
        using var friend = new LocalWorldPlayer(world, "second").Enter();
        STWaitRoomData room = Create(player, UnderTheHull, 2);
        double before = world.World.Get<Field>().Time;
        player.Expect(Protocol.SC_WAITROOM_ENTER_NOTI);
        // Strangers must not fill the room too soon, or there would be no time to invite anybody.
        Assert.True(world.World.Get<Field>().Time - before > AMoment);
        player.Send(Protocol.CS_WAITROOM_INVITE_REQ, msg =>
        {
            msg.Add(UnderTheHull);
            msg.Add(room.m_nRoomID);
            // The number of invited players, followed by that many of them.
            msg.Add(1);
            msg.Add(friend.Uid);
        });
        friend.Expect(Protocol.SC_WAITROOM_INVITE_NOTI);
        // The wanted two are already together, so the friend can enter after these 9 seconds just
        // because the room holds back the call.
        world.World.Pass(ReadsFor);
        Assert.Equal(ERR_SUCCESS, Enter(friend, UnderTheHull, room.m_nRoomID));
        player.Expect(Protocol.SC_WAITROOM_WARP_NOTI);
    }

    private static Protocol.ErrorCode Enter(LocalWorldPlayer player, uint map, int room) =>
        Ask(player, Protocol.CS_WAITROOM_ENTER_REQ, Protocol.SC_WAITROOM_ENTER_ACK, msg =>
        {
            msg.Add(map);
            msg.Add(room);
            msg.Add(true); // not used by the server
        });

    /// <summary>
    /// Signs in again and takes the place in the given map back up. The recovery has to be
    /// acknowledged before the client says that it has entered. Messages sent again after that are
    /// left for the caller to expect. The map is that of the fight unless the player was still in
    /// town.
    /// </summary>
    private static LocalWorldPlayer ComeBack(TestWorld world, uint map = UnderTheHull)
    {
        LocalWorldPlayer player = new LocalWorldPlayer(world).Login();
        player.Send(Protocol.CS_ZONE_RECOVER_REQ, msg => LocalWorldPlayer.Wish(msg, map, -1));
        player.Expect(Protocol.SC_ZONE_RECOVER_ACK);
        player.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, msg => { msg.Add(map); msg.Add(0L); });
        return player;
    }

    private static void GoUnderTheHull(LocalWorldPlayer player)
    {
        Create(player, UnderTheHull, 2);
        player.Expect(Protocol.SC_WAITROOM_WARP_NOTI);
        player.GoTo(UnderTheHull, 0);
    }

    /// <summary>
    /// Asks for an open room that strangers may join until the wanted number is reached. The result
    /// stands before the room in the answer and has to be 0. Tests that want a refusal therefore
    /// call Ask themselves.
    /// </summary>
    private static STWaitRoomData Create(LocalWorldPlayer player, uint map, int wanted)
    {
        player.Send(Protocol.CS_WAITROOM_CREATE_REQ,
            new STWaitRoomData { m_nMapIndex = map, m_bOpen = true, m_nAutoPlayerCount = wanted }.Add);
        CNetMsg answer = player.Expect(Protocol.SC_WAITROOM_CREATE_ACK);
        Assert.Equal(0, answer.GetInt());
        return answer.Get<STWaitRoomData>();
    }

    private static Protocol.ErrorCode Start(LocalWorldPlayer player, STWaitRoomData room) =>
        Ask(player, Protocol.CS_WAITROOM_START_REQ, Protocol.SC_WAITROOM_START_ACK, msg =>
        {
            msg.Add(room.m_nMapIndex);
            msg.Add(room.m_nRoomID);
        });

    /// <summary>
    /// Asks whether the player may go to the map, which is how the tests see if a room still gives
    /// the right to enter.
    /// </summary>
    private static Protocol.ErrorCode Choose(LocalWorldPlayer player, uint map) =>
        Ask(player, Protocol.CS_ZONE_SELECT_REQ, Protocol.SC_ZONE_SELECT_ACK, msg =>
        {
            msg.Add(map);
            msg.Add(0L);
        });

    /// <summary>
    /// Sends the choice and doesn't wait, so that a test can cut the line before the answer.
    /// </summary>
    private static void Ask(LocalWorldPlayer player, int card) => player.Send(Protocol.CS_CHOICE_REWARD_PICK_REQ, msg =>
    {
        msg.Add(Known.FiveCards);
        msg.Add(card);
    });

    /// <summary>
    /// Chooses a card and reads the whole answer. The card is the one the server gives, which
    /// differs from the wish if there was an earlier choice: 2 after 3 still returns 3. The three
    /// fields between the result and the last byte aren't needed, but have to be read to get there.
    /// </summary>
    private static (Protocol.ErrorCode Result, int Card, bool Mine) Pick(LocalWorldPlayer player, int card)
    {
        Ask(player, card);
        CNetMsg answer = player.Expect(Protocol.SC_CHOICE_REWARD_PICK_ACK);
        (_, int given, int result) = (answer.GetInt(), answer.GetInt(), answer.GetInt());
        (_, _, _) = (answer.GetUint(), answer.GetUint(), answer.GetInt());
        return ((Protocol.ErrorCode)result, given, answer.GetByte() != 0);
    }

    /// <summary>
    /// Looks at the first character of the first account, so it suits tests with a single player.
    /// It counts things in the bag and leaves out gold and other amounts.
    /// </summary>
    private static int Held(TestWorld world) => world.World.Accounts.Accounts[0].Characters[0].Bag.Sum(static thing => thing.Count);

    /// <summary>
    /// Reads just the first number of the answer, so it fits answers that begin with their error
    /// code. The rest is dropped, and whoever needs it has to use Send and Expect.
    /// </summary>
    private static Protocol.ErrorCode Ask(LocalWorldPlayer player, int request, int answer, Action<CNetMsg> fill)
    {
        player.Send(request, fill);
        return (Protocol.ErrorCode)player.Expect(answer).GetInt();
    }
}
