/*
 * Plays conversations, parties and shared fights between signed-in players and the neighbours,
 * characters whom the world itself moves and lets speak. A typical test forms a party with Invite
 * and Accept, waits for it with Members, acts, and then reads notices or looks directly at heroes,
 * zones and PartyRequests. Say and Line do the same for the chat. The helpers read messages field
 * by field, so they depend on the layout of each packet. World.Pass moves time on where answers,
 * recovery or the removal of absent members need it.
 */
using Tiv.LocalWorld.Game;
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>Neighbours: what they say, and parties with them.</summary>
public sealed class CompanyTests : IDisposable
{
    /// <summary>
    /// Neighbours are known by ids that stand in the same fields as a player's uid, both as the
    /// talker of a line and as a member of a party.
    /// </summary>
    private const uint Yarrow = 1101, Marrow = 1102;
    /// <summary>
    /// xUnit makes a new object, and thus a new world, for every test case. Tests that need a guild
    /// make a world with "captain" instead of using this one.
    /// </summary>
    private readonly TestWorld _world = new("guest");

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData("Yarrow", "hello", "I am near the pier. Bring soup.")]
    [InlineData("Yarrow", "안녕", "선창 근처야. 국밥 부탁해.")]
    [InlineData("Nobody", "hello", null)]
    public void NeighboursWhisperBackInTheSameLanguage(string to, string text, string? reply)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Say(player, CT_WHISPER, text, to);
        if (reply == null)
        {
            player.Expect(Protocol.SC_CHAT_WHISPER_FAIL_NOTI);
            return;
        }
        // The speaker's own whisper comes back first. Both lines carry the name of the neighbour,
        // so only the talker's id tells the question from the reply.
        Assert.Equal((player.Uid, to, text), Line(player));
        Assert.Equal((Yarrow, to, reply), Line(player));
    }

    [Fact]
    public void WhoeverTalksTooMuchIsHeardNoMore()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        for (int line = 0; line < 20; line++)
        {
            Say(player, CT_DEFAULT, "soup");
        }
        player.Expect(Protocol.SC_CHAT_BLOCK_NOTI);
        // Twenty lines were sent. At least one has to be heard before the block, and at most ten,
        // so that the block stops at least half of them.
        Assert.InRange(player.Seen.Count(msg => msg.MsgID == Protocol.SC_CHAT_NOTI), 1, 10);
    }

    [Theory]
    [InlineData((int)CT_COMBAT, null)]
    [InlineData((int)CT_MAPTYPE, 50901u)]
    public void WhereOnlyOneChannelIsOpenItIsHeard(int channel, uint? map)
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        // Without a map the player stays at the starting place. With one, the channel is tried
        // after travelling there.
        if (map is { } abroad)
        {
            player.GoTo(abroad, 0);
        }
        Say(player, (CUIChatting.EChatType)channel, "Hold the pier");
        Assert.Equal((player.Uid, player.Hero.Character.Name, "Hold the pier"), Line(player));
    }

    [Fact]
    public void AllAnswerInTheChatThatTheirGuildsShare()
    {
        const uint Tidewatch = 701;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        // The alliance is written into the guild directly, because the test is about the shared
        // chat and not about how guilds become allies.
        player.Hero.Guild!.Allies.Add(Tidewatch);
        player.Send(Protocol.CS_GAC_INVITE_REQ, static msg => msg.Add(Tidewatch));
        player.Expect(Protocol.SC_GAC_ACCEPT_NOTI);
        Say(player, CT_UNIONCHAT, "hello");
        // The player's own line comes first and the neighbour's answer second, so the order of
        // these two reads matters.
        Assert.Equal(player.Uid, Line(player).Talker);
        Assert.Equal(Marrow, Line(player).Talker);
    }

    /// <summary>In a public channel, only the player who had asked got the neighbour's answer.</summary>
    [Fact]
    public void WhoeverHearsAQuestionHearsTheAnswer()
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var friend = new LocalWorldPlayer(_world, "friend").Enter();
        Invite(first, friend.Uid, "");
        Accept(friend, first.Uid);
        Invite(first, 0, "Yarrow");
        // The friend gets one update for joining and another when Yarrow joins. Reading both makes
        // sure that she is in the party before the question is asked.
        Members(friend);
        Members(friend);
        Say(first, CT_PARTY, "hello");
        Assert.Equal(first.Uid, Line(friend).Talker);
        Assert.Equal(Yarrow, Line(friend).Talker);
    }

    [Fact]
    public void WhoeverSaysYesTooLateHearsWhy()
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        Invite(first, second.Uid, "");
        second.Expect(Protocol.SC_PARTY_INVITE_REQ);
        // The second player founds a party with Yarrow while the first player's invitation is
        // still open. Accepting it afterwards must fail, and both the one who accepts and the one
        // who invited are told.
        Invite(second, 0, "Yarrow");
        Members(second);
        Accept(second, first.Uid);
        Assert.Equal(Protocol.ErrorCode.ERR_ALREADY_PARTY, (Protocol.ErrorCode)second.Expect(Protocol.SC_PARTY_INVITE_ACK_ACK).GetInt());
        Assert.Equal(Protocol.ErrorCode.ERR_ALREADY_PARTY, (Protocol.ErrorCode)first.Expect(Protocol.SC_PARTY_INVITE_ACK).GetInt());
        Accept(second, first.Uid); // the invitation is no longer open
        Assert.Equal(Protocol.ErrorCode.ERR_TIME_EXPIRED, (Protocol.ErrorCode)second.Expect(Protocol.SC_PARTY_INVITE_ACK_ACK).GetInt());
    }

    /// <summary>After inviting each other, both players were refused because they were already in a party, namely that of the other.</summary>
    [Fact]
    public void TwoWhoAskedEachOtherMayBothAccept()
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        Invite(first, second.Uid, "");
        Invite(second, first.Uid, "");
        // The first acceptance already brings both into one party. The second one then finds the
        // two together and still has to answer 0, without adding anybody, so that the party has
        // two members in the end.
        foreach ((LocalWorldPlayer player, uint inviter) in new[] { (first, second.Uid), (second, first.Uid) })
        {
            Accept(player, inviter);
            Assert.Equal(0, player.Expect(Protocol.SC_PARTY_INVITE_ACK_ACK).GetInt());
        }
        Assert.Equal(2, _world.World.Get<PartyRequests>().Find(first.Hero)!.Members.Count);
    }

    /// <summary>If a player signed out before a neighbour's answer, the world had an error.</summary>
    [Fact]
    public void NobodyJoinsWhoeverHasSignedOut()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // Yarrow agrees after a delay. The player signs out within it, and the five seconds below
        // give her time to answer an invitation whose sender is gone.
        Invite(player, 0, "Yarrow");
        player.Send(Protocol.CS_USER_LOGOUT_REQ);
        player.Expect(Protocol.SC_USER_LOGOUT_ACK);
        _world.World.Pass(5);
        Assert.Null(_world.World.Get<PartyRequests>().Find(_world.World.Get<Field>().Neighbour("Yarrow")!));
    }

    [Fact]
    public void PlayersAndNeighboursMakeAParty()
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        Invite(first, 0, "Yarrow");
        // Members come in the order in which they joined, with the leader in front. The
        // comparisons in this class depend on that order.
        Assert.Equal([first.Uid, Yarrow], Members(first));

        Invite(first, second.Uid, "");
        second.Expect(Protocol.SC_PARTY_INVITE_REQ);
        Accept(second, first.Uid);
        Assert.Equal([first.Uid, Yarrow, second.Uid], Members(second));

        second.Send(Protocol.CS_PARTY_KICK_REQ, static msg => msg.Add(Yarrow)); // only the leader can remove members
        Assert.NotEqual(0, second.Expect(Protocol.SC_PARTY_KICK_ACK).GetInt());
        first.Send(Protocol.CS_PARTY_AUTHORITY_REQ, static msg => msg.Add(Yarrow)); // neighbours can't lead a party
        Assert.NotEqual(0, first.Expect(Protocol.SC_PARTY_AUTHORITY_ACK).GetInt());
        first.Send(Protocol.CS_PARTY_LEAVE_REQ);
        CNetMsg master = second.Expect(Protocol.SC_PARTY_AUTHORITY_NOTI);
        // Yarrow joined before the second player but is passed over, because a neighbour can't
        // lead. The lead goes to the second player.
        Assert.Equal((1u, second.Uid), (master.GetUint(), master.GetUint()));
        first.Send(Protocol.CS_PARTY_TARGET_CLEAR_REQ); // sent by a former leader after a lost connection
        Assert.Equal(0, first.Expect(Protocol.SC_PARTY_TARGET_CLEAR_ACK).GetInt());
        second.Send(Protocol.CS_PARTY_LEAVE_REQ);
        Assert.Equal(0, second.Expect(Protocol.SC_PARTY_LEAVE_ACK).GetInt());
        Assert.Null(_world.World.Get<Field>().Neighbour("Yarrow")!.Follows); // the neighbour followed the player for ever
    }

    /// <summary>After restarting the game, players had to form their party again.</summary>
    [Fact]
    public void WhoeverSignsInAnewFindsTheirParty()
    {
        using var friend = new LocalWorldPlayer(_world, "friend").Enter();
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        Invite(first, friend.Uid, "");
        Accept(friend, first.Uid);
        Members(friend);
        first.Hero.Effects.Add(Known.BuffPortersStance);
        Assert.Equal([Known.BuffPortersStance], Effects(friend));
        // The using declaration disposes this player once more at the end of the test, so Dispose
        // has to bear a second call. The same holds for the other players that are disposed early.
        first.Dispose();
        // The same user name leads back to the same character and uid, which is why first.Uid can
        // still be compared below although its object has been disposed.
        using var again = new LocalWorldPlayer(_world, "first").Enter();
        // Another effect than before is added to the new hero. If the party still held the old
        // object, the friend would be told of the old effect.
        again.Hero.Effects.Add(Known.PaddedShoulders);
        again.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        Assert.Equal([first.Uid, friend.Uid], Members(again));
        Assert.Equal([Known.PaddedShoulders], Effects(friend)); // the others still saw the effects of the old object
        again.Send(Protocol.CS_PARTY_ROOT_SET_REQ, static msg =>
        {
            msg.Add(1u);
            msg.Add((byte)1);
        });
        Assert.Equal(0, again.Expect(Protocol.SC_PARTY_ROOT_SET_ACK).GetInt()); // the player still leads the party
        again.Dispose();
        friend.Expect(Protocol.SC_PARTY_KICKED); // absent members are removed after a while
    }

    /// <summary>Players who had closed the game stayed in the party for two minutes, and their character remained in the world for one.</summary>
    [Fact]
    public void WhoeverHasGoneIsSeenElsewhereAndLeavesTheParty()
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var friend = new LocalWorldPlayer(_world, "friend").Enter();
        Invite(first, friend.Uid, "");
        Accept(friend, first.Uid);
        Members(friend);
        friend.Dispose();
        // The condition reads the message itself: the first field is skipped, then the list of
        // states is searched. A member who has gone is shown with map 0.
        first.Expect(Protocol.SC_PARTY_MEMBER_STATUS_NOTI, msg =>
        {
            msg.GetUint();
            return msg.GetList<CNetData.CPartyMemberStatus>().Exists(status => status.m_nPlayerUID == friend.Uid && status.m_MapIndex == 0);
        });
        // Tuples are evaluated from left to right, so the int is taken from the message before the
        // uid.
        first.Expect(Protocol.SC_ZONE_OBJ_REMOVE_ACK, msg => (msg.GetInt(), msg.GetUint()) == (1, friend.Uid));
        Assert.Contains(_world.World.Get<Field>().Heroes, hero => hero.Id == friend.Uid); // they may still come back to the same place
        // Once the time for which absent heroes are kept is over, the friend is removed. One
        // member alone is no party, so the first player has none either.
        _world.World.Pass(Field.KeptFor + 10);
        Assert.Null(_world.World.Get<PartyRequests>().Find(first.Hero));
    }

    /// <summary>Two members of a party were on different sides in a war, and couldn't attack each other.</summary>
    [Theory]
    [InlineData(21, 1)] // on the same side, both stay in the party
    [InlineData(22, 0)]
    public void WhoeverComesToAWarOnTheOtherSideLeavesTheParty(byte side, int parties)
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var friend = new LocalWorldPlayer(_world, "friend").Enter();
        Invite(first, friend.Uid, "");
        Accept(friend, first.Uid);
        Members(friend);
        const uint Oar = 19602;
        Field field = _world.World.Get<Field>();
        // The heroes are moved between zones by hand, and both get their side before Tell reports
        // the arrival. The comparison of sides that the test expects needs both values to be there
        // by then.
        foreach ((Hero hero, byte team) in new[] { (first.Hero, (byte)21), (friend.Hero, side) })
        {
            hero.Zone.Remove(hero, EDisappearType.ED_Teleport);
            field.Zone(Oar)!.Add(hero);
            hero.Team = team;
        }
        field.Tell(friend.Hero, EQuestMissionType.QMT_ENTER_SCENE, Oar);
        // Two players in the same party give one distinct object. OfType drops those without a
        // party, so the result is 0 when the friend's leaving has ended the party of two.
        Assert.Equal(parties,
            new[] { first, friend }
                .Select(player => _world.World.Get<PartyRequests>().Find(player.Hero)).OfType<Party>().Distinct().Count());
    }

    /// <summary>Players couldn't ask to join a friend's party.</summary>
    [Theory]
    [InlineData("Yarrow")] // the leader decides, whichever member is asked
    [InlineData(null)]
    public void WhoeverHasNoPartyCanAskToJoinOne(string? asked)
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        Invite(first, 0, "Yarrow");
        Members(first);
        // A name is sent with uid 0, otherwise the uid with an empty name. In both cases the
        // request below has to reach the first player, who leads, even if Yarrow was asked.
        Invite(second, asked == null ? first.Uid : 0, asked ?? "");
        Assert.Equal(second.Uid, first.Expect(Protocol.SC_PARTY_INVITE_REQ).GetUint());
        // Here the leader accepts the newcomer, the reverse of an invitation, but the message is
        // the same and carries the uid of whoever asked.
        Accept(first, second.Uid);
        Assert.Equal([first.Uid, Yarrow, second.Uid], Members(second));
    }

    /// <summary>Members who joined later didn't see the target that the leader had marked.</summary>
    [Fact]
    public void WhoeverComesLaterSeesWhomThePartyFights()
    {
        const uint Target = 7;
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        Invite(first, 0, "Yarrow");
        Members(first);
        // The target is marked before the second player is invited, so the notice below can only
        // come from joining.
        first.Send(Protocol.CS_PARTY_TARGET_SET_REQ, new CNetData.CPartyTarget { m_nTargetUID = Target }.Add);
        Invite(first, second.Uid, "");
        Accept(second, first.Uid);
        CNetMsg news = second.Expect(Protocol.SC_PARTY_TARGET_SET_NOTI);
        news.GetUint();
        Assert.Equal(Target, news.Get<CNetData.CPartyTarget>().m_nTargetUID);
    }

    [Fact]
    public void FriendsHuntTogether()
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        Invite(first, second.Uid, "");
        Accept(second, first.Uid);
        Members(second);
        (Hero stronger, Hero weaker) = (first.Hero, second.Hero);
        (long most, long least) = Hunt();
        // Both fought the creature, but the stronger one gave more blows. The other gets half,
        // give or take one for rounding: with 100 for the first, 49 to 51 are accepted.
        Assert.InRange(least, most / 2 - 1, most / 2 + 1);

        weaker.Stand(weaker.Zone.Map.OnGround(new Vector2(50, 17))); // outside of the town, because creatures don't attack players there
        Monster creature = Wounded();
        // The creature fells the one it fights. Wounded took one point of its health, and a
        // creature that gives up and goes home recovers, so missing health shows that it has
        // turned to the other player.
        stronger.Zone.Fell(stronger, creature);
        _world.World.Pass(5);
        Assert.True(creature.Health < creature.MaxHealth, "It went home instead of turning to the other.");

        // The stronger player must be alive again to travel, and Wounded uses this hero's zone, so
        // the creature is called before the journey to map 1.
        stronger.GetUp();
        creature = Wounded();
        first.GoTo(1, 0);
        long before = weaker.Character.Exp;
        weaker.Zone.Fell(creature);
        // With the partner on another map nothing is shared, and the weaker player gets what the
        // stronger one got before, although the blows were fewer.
        Assert.InRange(weaker.Character.Exp - before, most - 1, most + 1);

        (long, long) Hunt()
        {
            (long Stronger, long Weaker) before = (stronger.Character.Exp, weaker.Character.Exp);
            stronger.Zone.Fell(Wounded());
            return (stronger.Character.Exp - before.Stronger, weaker.Character.Exp - before.Weaker);
        }

        // The creature appears where the weaker player stands. Taking the last living monster
        // relies on a newly called one being at the end of the zone's list. Blows of 2 and 1 make
        // the caller the stronger fighter.
        Monster Wounded()
        {
            stronger.Zone.Call(Known.MudDumpling, weaker.Position);
            Monster creature = stronger.Zone.Entities.OfType<Monster>().Last(static monster => monster.IsAlive);
            creature.Health--;
            creature.Struck(stronger, 2);
            creature.Struck(weaker, 1);
            return creature;
        }
    }

    /// <summary>The option for sharing the party's loot had no effect, and items on the ground belonged to nobody when the party ended.</summary>
    [Fact]
    public void SharedThingsAreForAllAndGoToTheFinderWhenThePartyEnds()
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        Invite(first, second.Uid, "");
        Accept(second, first.Uid);
        Members(second);
        // Two things are laid for the second player while the party lasts. One is picked up by the
        // first player to show that sharing works, and the other stays on the ground to show what
        // happens when the party ends.
        Drop find = Lay();
        uint taken = Lay().Id;
        first.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(taken));
        second.Expect(Protocol.SC_PARTY_BRIEF_NOTI);
        Assert.NotEqual(second.Uid, find.Owner);
        first.Send(Protocol.CS_PARTY_LEAVE_REQ);
        // The change of owner comes with the next step of the world and not with the leaving
        // itself, so time has to pass before the check.
        _world.World.Pass(1);
        Assert.Equal((second.Uid, false), (find.Owner, find.IsShared));

        Drop Lay() =>
            first.Hero.Zone.Lay(new Goods(Known.HeronBasket), first.Hero.Position, second.Uid,
                _world.World.Get<PartyRequests>().Find(first.Hero));
    }

    [Fact]
    public void WhoeverFallsToAPlayerReadsWhoItWas()
    {
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        // The one who falls is the first argument and the one who wins the second. Both heroes
        // then have an entry about this fight at the front of their lists, lost for one and won
        // for the other.
        first.Hero.Zone.Fell(first.Hero, second.Hero);
        CNetData.CDeathInfo fall = first.Expect(Protocol.SC_PLAYER_DEAD_ACK).Get<CNetData.CDeathInfo>();
        Assert.Equal((second.Uid, 1u), (fall.nKillerPlayerUID, fall.nPkType)); // the new entry is marked in the list of fights
        Assert.Equal((false, true), (first.Hero.Character.Fights![0].Won, second.Hero.Character.Fights![0].Won));
    }

    [Fact]
    public void OnTheWideRaftEveryFallCountsAndTheResultIsPaid()
    {
        const uint WideRaft = 232;
        using var first = new LocalWorldPlayer(_world, "first").Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        first.GoTo(WideRaft, 0);
        second.GoTo(WideRaft, 0);
        WideRaftRequests raft = _world.World.Get<WideRaftRequests>();
        Invite(first, second.Uid, "");
        Accept(second, first.Uid);
        // Both are on the raft and stand at the same point, so before the start it is the state of
        // the match that leaves the attacker without a target.
        Assert.Equal(Protocol.ErrorCode.ERR_NO_TARGET, Strike());
        Turn(ESColosseumState.SCOLOSSEO_START);
        Assert.Equal(Protocol.ErrorCode.ERR_SUCCESS, Strike()); // also friends
        // The count is read before each fall. With 3 lives left it is (0, 0, 3), then (0, 1, 2),
        // (0, 2, 1) and (0, 3, 0). The fourth fall finds no life left and brings the end notice
        // with four deaths.
        for (int lives = 3; lives >= 0; lives--)
        {
            Assert.Equal((0, 3 - lives, lives), Deeds(second, Protocol.SC_STRUGGLE_COLOSSEO_KILL_DEATH_REVIVE_COUNT_NOTI));
            second.Hero.Zone.Fell(second.Hero, first.Hero);
            second.Hero.GetUp();
        }
        Assert.Equal((0, 4, 0), Deeds(second, Protocol.SC_STRUGGLE_COLOSSEO_END_NOTI));
        long before = first.Hero.Character.Gold;
        Turn(ESColosseumState.SCOLOSSEO_RESULT);
        Assert.Equal((4, 0, 4), Deeds(first, Protocol.SC_STRUGGLE_COLOSSEO_END_NOTI));
        long paid = first.Hero.Character.Gold - before;
        Assert.True(paid > 0);
        // Turning to the result a second time must not pay again, so the gold has to stay at the
        // amount after the first payment.
        Turn(ESColosseumState.SCOLOSSEO_RESULT);
        Assert.Equal(before + paid, first.Hero.Character.Gold);

        // Both players are told of the new state, one after the other, because the raft keeps it
        // for each hero who is passed in.
        void Turn(ESColosseumState state)
        {
            raft.Turn(first.Hero, state);
            raft.Turn(second.Hero, state);
        }

        Protocol.ErrorCode Strike()
        {
            // Standing on the target's position rules out the distance as a reason for a refusal.
            first.Hero.Stand(second.Hero.Position);
            first.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
            {
                msg.Add(first.Hero.Calling.Normal_Skill[0]);
                msg.Add((byte)EObjectBaseType.OT_ACTOR_PLAYER);
                msg.Add(second.Uid);
                msg.Put(first.Hero.Position);
                msg.Add(0f);
                msg.Add(true);
            });
            return (Protocol.ErrorCode)first.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt();
        }

        // The var pattern matches whatever Expect returns and serves to name the message within
        // one expression. The three numbers are then read from left to right.
        static (int, int, int) Deeds(LocalWorldPlayer player, int id) =>
            player.Expect(id) is var msg ? (msg.GetInt(), msg.GetInt(), msg.GetInt()) : default;
    }

    [Theory]
    [InlineData(501)]
    [InlineData(503)]
    public void APaladinHelpsTheWholeParty(uint skill)
    {
        const byte Paladin = 6;
        using var world = new TestWorld();
        using var paladin = new LocalWorldPlayer(world, "paladin").Enter(Paladin);
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        Invite(paladin, friend.Uid, "");
        Accept(friend, paladin.Uid);
        Members(friend);
        // With a health of 1 a healing skill must show. One of the skills may give an effect
        // instead of health, so the last check accepts either.
        friend.Hero.Health = 1;
        // The skill is put into the character directly, because a new paladin needn't have learned
        // it yet.
        paladin.Hero.Character.Skills[skill] = 0;
        paladin.Send(Protocol.CS_ZONE_ACTOR_ATTACK_REQ, msg =>
        {
            msg.Add(skill);
            msg.Add((byte)EObjectBaseType.OT_ACTOR_PLAYER);
            // The paladin aims at himself and not at the friend, so what reaches the friend comes
            // from the skill's effect on the party.
            msg.Add(paladin.Uid);
            msg.Put(paladin.Hero.Position);
            msg.Add(0f);
            msg.Add(true);
        });
        Assert.Equal(0, paladin.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_MY_ACK).GetInt());
        Assert.True(friend.Hero.Health > 1 || friend.Hero.Effects.Buffs.Any());
    }

    /// <summary>Paladins had no skill for attacking until a side quest taught one.</summary>
    [Fact]
    public void EveryTradeStrikesWithASkillFromTheBeginning()
    {
        for (byte trade = 2; trade <= 8; trade++)
        {
            // The name differs for each class, so that a new character is made every time instead
            // of finding the one from the round before.
            using var player = new LocalWorldPlayer(_world, $"trade{trade}").Enter(trade);
            // One skill is enough, but it has to be an attack, usable from level 1, and not the
            // plain blow.
            Assert.Contains(player.Hero.Character.Skills.Keys, skill =>
                player.Hero.Zone.Data.Skills[skill] is { Skill_Type: ESkillType.ST_Attack, m_Use_Level: 1 } row
                    && !FightRequests.IsPlain(row));
        }
    }

    /// <summary>The neighbour reacted to the word "party" in a whisper only, although she had told it to everybody.</summary>
    [Theory]
    [InlineData((int)CT_WHISPER)]
    [InlineData((int)CT_DEFAULT)]
    public void MarrowAsksWhoeverAsksHimAndFollows(int channel)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // Words in the open channel are heard by those nearby, so the player stands where Marrow
        // is. The whisper doesn't need this.
        player.Hero.Stand(player.Hero.Zone.Entities.Single(static other => other.Id == Marrow).Position);
        Say(player, (CUIChatting.EChatType)channel, "Party?", "Marrow");
        Assert.Equal(Marrow, player.Expect(Protocol.SC_PARTY_INVITE_REQ).GetUint());
        Accept(player, Marrow);
        CNetMsg party = player.Expect(Protocol.SC_PARTY_UPDATE_NOTI);
        // Marrow sent the invitation, yet the player leads the new party, because neighbours
        // can't.
        Assert.Equal((1u, player.Uid), (party.GetUint(), party.GetUint()));
        Neighbour marrow = _world.World.Get<Field>().Neighbour("Marrow")!;
        marrow.Health = 1;
        _world.World.Pass(1);
        Assert.Equal(marrow.MaxHealth, marrow.Health); // healed after the fight
        Person ferryman = player.Hero.Zone.Entities.OfType<Person>().MinBy(player.Hero.DistanceTo)!;
        // The player is 2 away from the ferryman, and Marrow is then put 1.2 away from him, closer
        // than the 1.7 that must be kept. Following has to end at a place that is free of persons
        // and heroes.
        player.Hero.Stand(ferryman.Position + new Vector3(2, 0, 0));
        Wait();
        marrow.Position = ferryman.Position + new Vector3(0, 0, 1.2f); // she stood inside another character there
        Wait();
        // The pattern "Person or Hero" binds before the &&, so the distance is checked for both
        // kinds.
        Assert.DoesNotContain(player.Hero.Zone.Entities, other => other is Person or Hero && marrow.DistanceTo(other) < 1.7f);

        // Four seconds pass in eight steps of half a second, which gives a follower several turns
        // to move instead of one.
        void Wait()
        {
            for (int step = 0; step < 8; step++)
            {
                _world.World.Pass(0.5f);
            }
        }
    }

    /// <summary>After a neighbour had told a player to answer, the answer went to another neighbour who was closer.</summary>
    [Theory]
    [InlineData("Bram")]
    [InlineData("Yarrow")]
    public void WhoeverHasAnsweredIsMeantByTheNextWords(string nearer)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // The greeting is meant for Marrow, who is the closest there. Afterwards another neighbour
        // is closer, but the conversation goes on with the one who has answered.
        player.Hero.Stand(_world.World.Get<Field>().Neighbour("Marrow")!.Position);
        Say(player, CT_DEFAULT, "Good evening!");
        player.Hero.Stand(_world.World.Get<Field>().Neighbour(nearer)!.Position);
        Say(player, CT_DEFAULT, "party");
        Assert.Equal(Marrow, player.Expect(Protocol.SC_PARTY_INVITE_REQ).GetUint());
    }

    [Fact]
    public void CompanionsHelpInAFightAndLeaveItsRewardToThePlayer()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Invite(player, 0, "Yarrow");
        Members(player);
        Monster creature = player.Hero.Zone.Entities.OfType<Monster>().MinBy(player.Hero.DistanceTo)!;
        player.Hero.Stand(creature.Position);
        creature.Struck(player.Hero, 1);
        // The player gives one blow and then does nothing, so the companion has to finish the
        // fight. The loop ends with the creature's fall or after 60 seconds, so a companion who
        // doesn't help makes the test fail instead of hanging.
        for (int i = 0; i < 60 && creature.IsAlive; i++)
        {
            _world.World.Pass(1);
        }
        Assert.False(creature.IsAlive);
        Assert.True(player.Hero.Character.Exp > 0);
    }

    /// <summary>A companion never fell, so that a newcomer could let her beat a great creature that is twenty levels above them.</summary>
    [Fact]
    public void ACompanionFallsAndIsBackBesideThePlayerAMinuteLater()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Invite(player, 0, "Yarrow");
        Members(player);
        Neighbour yarrow = _world.World.Get<Field>().Neighbour("Yarrow")!;
        _world.World.Pass(1);
        int health = yarrow.MaxHealth;
        // A companion has three times the health that the table gives her class at the player's
        // level, not at one of her own. A step of the world is needed after joining before this is
        // so.
        Assert.Equal(3 * player.Hero.Zone.Data.Level(yarrow.Row.Class, player.Hero.Level).Max_HP, health);
        Monster dumpling = yarrow.Zone.Entities.OfType<Monster>().First();
        // A blow for half of her health leaves her alive. Two seconds later she must still be
        // below the maximum, unlike Marrow in the other test, who has no fight and is healed
        // within a second.
        yarrow.Zone.Strike(dumpling, 0, ESkillTableType.ST_MONSTER_SKILL, yarrow, [yarrow], health / 2f, 0);
        _world.World.Pass(2);
        Assert.InRange(yarrow.Health, 1, health - 1); // she doesn't recover under blows
        yarrow.Zone.Fell(yarrow);
        // After 30 seconds she still lies there. The 32 seconds below make 62 together, just over
        // the minute after which she is back with full health beside the player.
        _world.World.Pass(30);
        Assert.False(yarrow.IsAlive);
        player.Hero.Stand(player.Hero.Position + new Vector3(1, 0, 0));
        _world.World.Pass(32);
        Assert.Equal((true, health), (yarrow.IsAlive, yarrow.Health));
        Assert.InRange(yarrow.DistanceTo(player.Hero), 0, 5);
        // She falls once more, and this time leaving the party brings her back within a second
        // instead of a minute.
        yarrow.Zone.Fell(yarrow);
        player.Send(Protocol.CS_PARTY_LEAVE_REQ);
        _world.World.Pass(1);
        Assert.True(yarrow.IsAlive);
    }

    /// <summary>The neighbour joined the party but stayed in the town.</summary>
    [Fact]
    public void MarrowComesAlongIntoTheOpenAndLivesInTown()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Neighbour marrow = _world.World.Get<Field>().Neighbour("Marrow")!;
        // The town is remembered now, because marrow.Zone changes as soon as Marrow follows the
        // player to another map.
        Zone town = marrow.Zone;
        player.GoTo(1, 0); // whispers reach her from every map
        Say(player, CT_WHISPER, "Party?", "Marrow");
        player.Expect(Protocol.SC_PARTY_INVITE_REQ);
        Accept(player, Marrow);
        Members(player);
        // Marrow comes along to these maps except 1001, where the player goes alone while the
        // neighbour waits in town. The last entry shows that Marrow joins the player again
        // afterwards.
        foreach ((uint map, bool comes) in ((uint, bool)[])[(1, true), (281, true), (50901, true), (1001, false), (1, true)])
        {
            if (player.Hero.Zone.Map.Id != map)
            {
                player.GoTo(map, 0);
            }
            // Being in the right zone isn't enough: the zone must also find Marrow by id, at a
            // distance between 1 and 5 from the player. For 1001 the zone is the town and this
            // combined condition has to be false.
            Assert.Equal((comes ? player.Hero.Zone : town, comes),
                (marrow.Zone, marrow.Zone.Find(Marrow) == marrow && marrow.DistanceTo(player.Hero) is > 1 and < 5));
        }
        // Travelling must move the same object, since the test and the party hold on to it.
        Assert.Same(marrow, _world.World.Get<Field>().Neighbour("Marrow"));
        player.Send(Protocol.CS_PARTY_LEAVE_REQ);
        Assert.Equal((town, true), (marrow.Zone, marrow.DistanceTo(marrow.Home) < 3));
    }

    /// <summary>After a restart of the world, neighbours had left the party without a word.</summary>
    [Fact]
    public void WhoeverWentAlongLastComesAgain()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Invite(player, 0, "Yarrow");
        Members(player);
        player.Dispose();
        // The time for which an absent hero is kept has to run out first, so that the old party is
        // gone and Yarrow is free. The party seen below is therefore a new one.
        _world.World.Pass(Field.KeptFor + 10);
        Assert.Null(_world.World.Get<Field>().Neighbour("Yarrow")!.Follows);
        using var again = new LocalWorldPlayer(_world).Enter();
        again.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        Assert.Equal([again.Uid, Yarrow], Members(again));
        // Leaving on purpose must be remembered as well: when the player loads again, Yarrow
        // doesn't return.
        again.Send(Protocol.CS_PARTY_LEAVE_REQ);
        again.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        again.Expect(Protocol.SC_PARTY_LEAVE_ACK);
        Assert.Null(_world.World.Get<PartyRequests>().Find(again.Hero));
    }

    /// <summary>After a restart of the world, friends were no longer in the same party.</summary>
    [Fact]
    public void FriendsWhoWentTogetherDoSoOnTheNextEvening()
    {
        // The second name is the one who invites and leads. On the next evening that player signs
        // in after the friend, so the check of Master shows that the lead isn't given to whoever
        // comes first.
        string[] names = ["friend", "first"];
        LocalWorldPlayer[] players = [.. names.Select(name => new LocalWorldPlayer(_world, name).Enter())];
        Invite(players[1], players[0].Uid, "");
        Accept(players[0], players[1].Uid);
        Members(players[0]);
        Array.ForEach(players, static player => player.Dispose());
        _world.World.Pass(Field.KeptFor + 10);
        players = [.. names.Select(name => new LocalWorldPlayer(_world, name).Enter())];
        Array.ForEach(players, static player => player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ));
        Party party = _world.World.Get<PartyRequests>().Find(players[0].Hero)!;
        Assert.Equal((2, players[1].Hero), (party.Members.Count, party.Master));
        Assert.All(players, player => Assert.Equal([players[1].Uid, players[0].Uid], Members(player)));
        // The players are in an array without a using declaration, so they have to be disposed by
        // hand, both those of the first evening and these.
        Array.ForEach(players, static player => player.Dispose());
    }

    /// <summary>Players who were already in a party with this neighbour, or with another one, were still told to say "party".</summary>
    [Fact]
    public void MarrowJoinsAPartyThatThereIsAndKnowsIt()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Invite(player, 0, "Yarrow");
        Members(player);
        Say(player, CT_WHISPER, "Party?", "Marrow");
        Assert.Equal(Marrow, player.Expect(Protocol.SC_PARTY_INVITE_REQ).GetUint());
        Accept(player, Marrow);
        Assert.Equal([player.Uid, Yarrow, Marrow], Members(player));
        // The same words get another answer now that Marrow is in the party: after the echo of the
        // player's own whisper comes a line of chat in place of an invitation.
        Say(player, CT_WHISPER, "Party?", "Marrow");
        Assert.Equal(player.Uid, Line(player).Talker);
        Assert.Equal((Marrow, "Marrow", "Lead on! I hit what you hit."), Line(player));
    }

    [Fact]
    public void FeelingsMustBeOwnedToBeShown()
    {
        const int Otter = 102, Moon = 103;
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal((int)Protocol.ErrorCode.ERR_CANNOT_EMOTICON, Emote());
        // One can't be bought, the other can be bought once, and a second purchase is refused.
        // Select is lazy and calls Buy in this order while the results are compared.
        Assert.Equal([(int)Protocol.ErrorCode.ERR_NOT_SALE, 0, (int)Protocol.ErrorCode.ERR_NOT_SALE],
            new[] { Moon, Otter, Otter }.Select(Buy));
        Assert.Equal(0, Emote());

        int Buy(int emote)
        {
            player.Send(Protocol.CS_BUY_EMOTICON_REQ, msg => msg.Add(emote));
            return player.Expect(Protocol.SC_BUY_EMOTICON_ACK).GetInt();
        }

        int Emote()
        {
            player.Send(Protocol.CS_ZONE_PLAYER_ACTION_REQ, static msg =>
            {
                msg.Add((int)CActorBase.EActionType.AT_SOCIAL);
                msg.Add((uint)Otter);
                default(CNetData.STZonePos).Add(msg);
            });
            return player.Expect(Protocol.SC_ZONE_PLAYER_ACTION_ACK).GetInt();
        }
    }

    /// <summary>One stands beside the speaker. The others are on another map: a stranger, one of the guild, and one of the party.</summary>
    [Theory]
    [InlineData((int)CT_DEFAULT, "near")]
    [InlineData((int)CT_GUILD, "mate")]
    [InlineData((int)CT_PARTY, "companion")]
    [InlineData((int)CT_WHISPER, "far")]
    [InlineData((int)CT_WORLD, "near far mate companion")]
    public void OnlyThoseHearItForWhomItIsMeant(int channel, string hearers)
    {
        const uint Shallows = 1;
        using var world = new TestWorld("captain");
        using var speaker = new LocalWorldPlayer(world).Enter();
        List<string> heard = [];
        LocalWorldPlayer[] others =
            [.. new[] { "near", "far", "mate", "companion" }.Select(name => new LocalWorldPlayer(world, name).Enter())];
        foreach (LocalWorldPlayer other in others)
        {
            // The name is set to the user's name, because the whisper below is addressed to "far"
            // by name.
            other.Hero.Character.Name = other.User;
            if (other.User != "mate")
            {
                // In this world the players begin in a guild. Those other than "mate" leave it, so
                // that the guild channel reaches one listener.
                world.World.Guilds.Leave(other.Hero.Guild!, other.Uid);
            }
        }
        Invite(speaker, others[^1].Uid, "");
        Accept(others[^1], speaker.Uid);
        // The slice leaves out "near", who stays beside the speaker. The other three go to another
        // map, where words in the open channel don't reach them.
        Array.ForEach(others[1..], static other => other.GoTo(Shallows, 0));
        Say(speaker, (CUIChatting.EChatType)channel, "Soup?", "far");
        foreach (LocalWorldPlayer other in others)
        {
            // The post box serves as a marker. When its answer has arrived, a line that was sent
            // to this player before it is already in Seen, so its absence means that it wasn't
            // heard.
            other.Send(Protocol.CS_POST_BOX_LIST_REQ);
            other.Expect(Protocol.SC_POST_BOX_LIST_ACK);
            if (other.Seen.Exists(static msg => msg.MsgID == Protocol.SC_CHAT_NOTI && IsSoup(new CNetMsg(msg))))
            {
                heard.Add(other.User);
            }
            other.Dispose();
        }
        // The names are joined in the order of the array above, so the expected text must list
        // them in that order too.
        Assert.Equal(hearers, string.Join(' ', heard));

        // The fields before the text have to be read to get to it. Comparing the text keeps other
        // lines, such as a neighbour's answer, from being counted.
        static bool IsSoup(CNetMsg line)
        {
            (_, _, _) = (line.GetShort(), line.GetInt(), line.GetText(CNetData.MAX_PLAYER_NAME_SIZE));
            return line.GetText(50) == "Soup?";
        }
    }

    /// <summary>
    /// The addressee's name is a field of whispers alone. In other channels the text follows the
    /// channel directly, and the name passed in isn't sent.
    /// </summary>
    private static void Say(LocalWorldPlayer player, CUIChatting.EChatType channel, string text, string to = "") =>
        player.Send(Protocol.CS_CHAT_NOTI, msg =>
        {
            msg.Add((byte)channel);
            if (channel == CT_WHISPER)
            {
                msg.Add(to, CNetData.MAX_PLAYER_NAME_SIZE);
            }
            msg.Add(text, 50);
        });

    /// <summary>
    /// Reads the next line of chat, skipping the short in front. The names and texts have fixed
    /// sizes, which must be the same as those that the world writes.
    /// </summary>
    private static (uint Talker, string Name, string Text) Line(LocalWorldPlayer player)
    {
        CNetMsg line = player.Expect(Protocol.SC_CHAT_NOTI);
        line.GetShort();
        return ((uint)line.GetInt(), line.GetText(CNetData.MAX_PLAYER_NAME_SIZE), line.GetText(50));
    }

    /// <summary>
    /// A uid of 0 means that the player is invited by name, and the flag in front says so. The
    /// check proves that the request was taken, not that the other has agreed.
    /// </summary>
    private static void Invite(LocalWorldPlayer player, uint uid, string name)
    {
        player.Send(Protocol.CS_PARTY_INVITE_REQ, msg =>
        {
            msg.Add(uid == 0);
            msg.Add(uid);
            msg.Add(name, CNetData.MAX_PLAYER_NAME_SIZE);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_PARTY_INVITE_REQ_ACK).GetInt());
    }

    /// <summary>
    /// The answer isn't read here, because some tests expect an error in it and others wait for the
    /// update of the party instead.
    /// </summary>
    private static void Accept(LocalWorldPlayer player, uint inviter) => player.Send(Protocol.CS_PARTY_INVITE_ACK, msg =>
    {
        msg.Add(inviter);
        msg.Add("", CNetData.MAX_PLAYER_NAME_SIZE);
        msg.Add(true);
    });

    /// <summary>
    /// The two leading fields are skipped, so the result doesn't tell whose effects these are.
    /// Tests have to know whose change they are waiting for.
    /// </summary>
    private static IEnumerable<uint> Effects(LocalWorldPlayer player)
    {
        CNetMsg news = player.Expect(Protocol.SC_PARTY_MEMBER_BUFF_NOTI);
        news.GetUint();
        news.GetUint();
        return news.GetList<CNetData.CPartyBuff>().Select(static effect => effect.m_nBuffIndex);
    }

    /// <summary>
    /// Waits for an update of the party and skips two numbers and a byte to reach the list. One
    /// call stands for one update, so after two changes it has to be called twice to see the later
    /// state.
    /// </summary>
    private static IEnumerable<uint> Members(LocalWorldPlayer player)
    {
        CNetMsg party = player.Expect(Protocol.SC_PARTY_UPDATE_NOTI);
        party.GetUint();
        party.GetUint();
        party.GetByte();
        return party.GetList<CNetData.CPartyMember>().Select(static member => member.m_nPlayerUID);
    }
}
