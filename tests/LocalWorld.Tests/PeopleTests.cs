/*
 * Plays players against a TestWorld and checks what the server answers about letters, parcels,
 * friends, names, red dots and titles. Most tests call Enter, which signs a player in and waits
 * until the first load has been answered, then send a request and read the fields of the answer in
 * the order in which they were written. Ask and Send build the requests for friendship and for
 * parcels. Many tests also read or change the hero's Character directly, to prepare a state or to
 * see what a request left behind. Tests that need another saved character make a TestWorld of
 * their own.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Mail, parcels, friends and titles.</summary>
public sealed class PeopleTests : IDisposable
{
    /// <summary>
    /// Uids of two neighbours. Yarrow buys three pieces for 3, while Sorrel sends the same parcel
    /// back.
    /// </summary>
    private const uint Yarrow = 1101, Sorrel = 1104;
    private readonly TestWorld _world = new("talker");

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The character starts with five waiting letters. One is taken alone, a second try with the
    /// same id is refused, and taking all then yields the other four.
    /// </summary>
    [Fact]
    public void LettersAreTakenOnce()
    {
        const int Post = 12;
        using LocalWorldPlayer player = Enter();
        // The dots arrive while Enter is still running, so they are looked up in Seen and no
        // request is sent for them. Menu 12 has to show a count of 5.
        Assert.Contains((Post, 5),
            player.Seen.Where(static msg => msg.MsgID == Protocol.SC_PLAYER_RED_BULLET_MARK_ACK)
                .SelectMany(static msg => new CNetMsg(msg).GetList<CNetData.CRedBullet>())
                .Select(static dot => (dot.nMenuType, dot.nCount)));
        player.Send(Protocol.CS_POST_BOX_LIST_REQ);
        CNetMsg list = player.Expect(Protocol.SC_POST_BOX_LIST_ACK);
        // Fields are read one after the other, so the number before the list has to be taken out
        // first, or the list would be read from the wrong place.
        list.GetLong();
        ulong first = list.GetList<CNetData.CPostBoxData>()[0].m_lPostID;
        // Sends the same id twice: the first round has to succeed, the second to end with
        // ERR_TIME_EXPIRED, since the letter has gone.
        foreach (Protocol.ErrorCode result in (Protocol.ErrorCode[])[ERR_SUCCESS, ERR_TIME_EXPIRED])
        {
            player.Send(Protocol.CS_POST_BOX_RECEIVE_REQ, msg => msg.Add(first));
            Assert.Equal((int)result, player.Expect(Protocol.SC_POST_BOX_RECEIVE_ACK).GetInt());
        }
        player.Send(Protocol.CS_POST_BOX_RECEIVE_ALL_REQ);
        CNetMsg all = player.Expect(Protocol.SC_POST_BOX_RECEIVE_ALL_ACK);
        // The first number is the result, the second the count: 5 letters less the one taken above
        // makes 4.
        Assert.Equal((0, 4), (all.GetInt(), all.GetInt()));
    }

    /// <summary>Neighbours carried the first weapon at every level.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(30)]
    public void WhomTheWorldPlaysCarriesTheWeaponOfTheirClassAndLevel(int level)
    {
        GameData data = _world.World.Data!;
        // Dresses one player of each class from 2 to 8 and looks up the weapon in the item table
        // by the index that Outfit.Dress put into the weapon slot.
        for (byte playerClass = 2; playerClass <= 8; playerClass++)
        {
            CNetData.CPlayerData dressed = Outfit.Dress(new CNetData.CPlayerData { m_bClass = playerClass }, data, level);
            uint weapon = dressed.m_PartItem[(int)EItemEquipSlot.IES_WEAPON].m_item_index;
            Assert.True(CGameUtility.IsUseClassPrivate((EPlayerClass)playerClass, data.Items[weapon].UseClass));
            // Comparing two truths checks both directions: at level 1 the weapon has to be of
            // grade IG_GOOD, and at level 30 it must not be.
            Assert.Equal(level == 1, data.Items[weapon].Grade == EItemGrade.IG_GOOD);
        }
    }

    /// <summary>A letter that ended soon was below those that last for a year, and disappeared before the player had seen it.</summary>
    [Fact]
    public void TheLetterThatEndsFirstLiesOnTop()
    {
        using LocalWorldPlayer player = Enter();
        // Takes the letter at the end of the saved list and lets it end before the others, so it
        // can only come first in the answer if the server sorts by the end and not by the saved
        // order.
        Letter last = player.Hero.Character.Letters![^1];
        last.Ends = ServerClock.Now + 60;
        player.Send(Protocol.CS_POST_BOX_LIST_REQ);
        CNetMsg list = player.Expect(Protocol.SC_POST_BOX_LIST_ACK);
        list.GetLong();
        Assert.Equal(last.Id, list.GetList<CNetData.CPostBoxData>()[0].m_lPostID);
    }

    /// <summary>
    /// The player sends nothing after the letter has run out. The server has to notice by itself
    /// and send a new dot, whose count falls from 5 to 4.
    /// </summary>
    [Fact]
    public void ALetterThatNobodyFetchedWaitsNoLonger()
    {
        using LocalWorldPlayer player = Enter();
        player.Hero.Character.Letters![0].Ends = 1;
        player.Expect(Protocol.SC_PLAYER_RED_BULLET_MARK_ACK,
            static msg => msg.GetList<CNetData.CRedBullet>()[0] is { nMenuType: 12, nCount: 4 });
    }

    /// <summary>
    /// One neighbour buys a few items at a fair price, and the player can collect the money without the fee. Too many or too
    /// expensive ones come back. Another neighbour refuses everything.
    /// </summary>
    [Theory]
    [InlineData(Yarrow, 3, 3, true)]
    [InlineData(Yarrow, 3, 100, false)]
    [InlineData(Yarrow, 10, 10, false)]
    [InlineData(Sorrel, 3, 3, false)]
    public void AParcelIsPaidForOrComesBack(uint to, int count, int price, bool paid)
    {
        using LocalWorldPlayer player = Enter();
        List<CNetData.CItemData> bag = player.Bag();
        // The biggest pile in the bag, so that there is enough of it for the parcels of ten below.
        CNetData.CItemData clay = bag.MaxBy(static thing => thing.m_cCnt)!;
        CNetData.CItemData stamps = bag.Find(static thing => thing.m_item_index == Known.FerryStamp)!;
        // Four orders that have to be refused before the real one. Ten pieces for 1 are too cheap,
        // though ten for 10 are accepted in the third case. Clay can't pay for the sending in
        // place of stamps, and nobody can send to themselves. The refusals must leave the bag as
        // it is, because the last order uses the same piles.
        Assert.Equal((int)ERR_WRONG_COUNT, Send(player, to, clay, stamps, 10, 1));
        Assert.Equal((int)ERR_NO_ITEM_COUNT, Send(player, to, clay, clay, 10, 100));
        Assert.Equal((int)ERR_NO_ITEM_COUNT, Send(player, to, stamps, stamps, 5, 100)); // one stamp is needed for the parcel itself
        Assert.Equal((int)ERR_NOT_EXIST_TARGET_PLAYER, Send(player, player.Uid, clay, stamps, 10, 100));
        Assert.Equal(0, Send(player, to, clay, stamps, count, price));
        CNetMsg news = player.Expect(Protocol.SC_PARCEL_NEW_NOTI);
        news.GetInt();
        CNetData.CParcelBoxData parcel = news.Get<CNetData.CParcelBoxData>();
        // The fee is a twentieth of the price in whole numbers: 5 for a price of 100, but 0 for 3
        // or 10.
        Assert.Equal((price, price / 20), (parcel.m_nPayment, parcel.m_nCharge));
        // The outcome decides which request fetches what is left: the payment if the neighbour
        // bought, or the thing itself if it was refused.
        CNetData.EParcelState end = paid ? CNetData.EParcelState.PARCEL_STATE_PURCHASE : CNetData.EParcelState.PARCEL_STATE_RETURN_REFUSE;
        (int fetch, int fetched) = paid
            ? (Protocol.CS_PARCEL_RECEIVE_PAYMENT_REQ, Protocol.SC_PARCEL_RECEIVE_PAYMENT_ACK)
            : (Protocol.CS_PARCEL_WITHDRAW_REQ, Protocol.SC_PARCEL_WITHDRAW_ACK);
        // The id is read before the state, as they lie in the message. Checking both keeps news of
        // other parcels from being taken for this one.
        player.Expect(Protocol.SC_PARCEL_CHANGE_STATE_NOTI, msg => msg.GetUlong() == parcel.m_lParcelID && msg.GetInt() == (int)end);
        // Fetching works once. The second try meets a parcel whose state has moved on, so neither
        // money nor things can be had twice.
        foreach (Protocol.ErrorCode result in (Protocol.ErrorCode[])[ERR_SUCCESS, ERR_PARCEL_INVALID_STATE])
        {
            player.Send(fetch, msg => msg.Add(parcel.m_lParcelID));
            Assert.Equal((int)result, player.Expect(fetched).GetInt());
        }
    }

    /// <summary>
    /// Here the stamps are both the goods and the postage. Sending all but one leaves exactly the
    /// one that the parcel costs, so the bag must hold none afterwards and the parcel one fewer
    /// than there were.
    /// </summary>
    [Fact]
    public void StampsTravelByStamp()
    {
        using LocalWorldPlayer player = Enter();
        CNetData.CItemData stamps = player.Bag().Find(static thing => thing.m_item_index == Known.FerryStamp)!;
        Assert.Equal(0, Send(player, Yarrow, stamps, stamps, stamps.m_cCnt - 1, 100));
        Assert.DoesNotContain(player.Hero.Character.Bag, static thing => thing.Index == Known.FerryStamp);
        Assert.Equal(stamps.m_cCnt - 1, Assert.Single(_world.World.Accounts.Parcels, parcel => parcel.From == player.Uid).Thing.Count);
    }

    /// <summary>The window shows up to 100 parcels, but the server refused the 81st.</summary>
    [Fact]
    public void AHundredParcelsFitTheBox()
    {
        using LocalWorldPlayer player = Enter();
        List<Parcel> parcels = _world.World.Accounts.Parcels;
        // The saved world has to hold a parcel for this player, which serves as the pattern for
        // the others.
        Parcel one = parcels.Find(parcel => parcel.To == player.Uid)!;
        // Adds 99 to the one that is there, which makes 100. The ids start 10,000 above that of
        // the pattern, and each is one higher than the last, so that no two of the added ones are
        // the same.
        parcels.AddRange(Enumerable.Range(0, 99)
            .Select(at => new Parcel
            {
                Id = one.Id + 10_000 + (ulong)at, From = one.From, To = player.Uid, Thing = one.Thing, State = one.State, Time = one.Time,
            }));
        player.Send(Protocol.CS_PARCEL_LIST_REQ, static msg => msg.Add(0));
        CNetMsg list = player.Expect(Protocol.SC_PARCEL_LIST_ACK);
        list.GetInt();
        // The second number of the answer tells how many parcels came with the list. The rest have
        // to follow one by one: if the list brought 80, twenty notices are awaited.
        for (int left = 100 - list.GetInt(); left > 0; left--)
        {
            player.Expect(Protocol.SC_PARCEL_NEW_NOTI);
        }
    }

    /// <summary>New players got a parcel from a stranger who asked for diamonds.</summary>
    [Fact]
    public void StrangersSendNothingToNewcomers()
    {
        // Needs a character below level 10, so it doesn't use the shared world.
        using var world = new TestWorld("new");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // Looks before each step up, so the world is checked at each level that the loop meets
        // below 10. A parcel that comes with level 10 itself is seen only after the loop.
        while (player.Hero.Level < 10)
        {
            Assert.Empty(world.World.Accounts.Parcels);
            world.Answers.Run("level");
        }
        // Assert.Single demands exactly one such parcel, so both none and a second one fail.
        Assert.Single(world.World.Accounts.Parcels, parcel => parcel.To == player.Uid);
    }

    /// <summary>The effects of a soul stone have to be visible before the receiver pays for the parcel.</summary>
    [Fact]
    public void AParcelShowsWhatAStoneDrew()
    {
        uint[] drawn = [6100, 9100, 0, 0, 0];
        using LocalWorldPlayer player = Enter();
        // Puts a stone with known effects and two redraws into the bag. The notice about the
        // parcel has to show the same five numbers in the same order, and the 2 again as
        // m_nRegrant.
        Assert.Equal(ERR_SUCCESS, player.Hero.Bag.Give(new Goods(Known.SandRuby, 1, Drawn: drawn, Redraws: 2)));
        Assert.Equal(0, Send(player, Yarrow, Held(Known.SandRuby), Held(Known.FerryStamp), 1, 100));
        CNetMsg news = player.Expect(Protocol.SC_PARCEL_NEW_NOTI);
        news.GetInt();
        CNetData.CParcelBoxData parcel = news.Get<CNetData.CParcelBoxData>();
        Assert.Equal(drawn, parcel.m_nEffectIDX);
        Assert.Equal(2, parcel.m_nRegrant);

        // Looks in the bag at the moment of the call, because the stone gets there only through
        // Give, and the request needs the uid under which it lies there.
        CNetData.CItemData Held(uint index) => player.Hero.Character.Bag.First(thing => thing.Index == index).Entry();
    }

    /// <summary>
    /// Yarrow agrees without further help, so the reply comes right after the question. Asking
    /// again is then refused because they are friends already, and a name that nobody has gets an
    /// error of its own.
    /// </summary>
    [Fact]
    public void FriendsAskAndAnswer()
    {
        using LocalWorldPlayer player = Enter();
        Ask(player, "Yarrow");
        CNetMsg answer = player.Expect(Protocol.SC_REPLY_TO_BE_FRIEND_ACK);
        Assert.Equal((0, 0, Yarrow), (answer.GetInt(), answer.GetInt(), answer.GetUint()));
        Ask(player, "Yarrow");
        // The filter passes over answers with 0, such as one to the first question, which would
        // otherwise be taken for the answer to the second.
        Assert.Equal((int)ERR_REL_FRIEND, player.Expect(Protocol.SC_ASK_TO_BE_FRIEND_ACK, static msg => msg.GetInt() != 0).GetInt());
        Ask(player, "Nobody");
        Assert.Equal((int)ERR_NO_FRIEND_NAME, player.Expect(Protocol.SC_ASK_TO_BE_FRIEND_ACK, static msg => msg.GetInt() != 0).GetInt());
    }

    /// <summary>New players were told that a friend is online, although they had none.</summary>
    [Fact]
    public void WhoeverIsNewHasNoFriendsUntilSomebodyAsks()
    {
        // A world without a named character gives a player who has just begun.
        using var world = new TestWorld();
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        player.Expect(Protocol.SC_FRIEND_RELATION_LIST_ACK);
        // Has to be checked before the question from Marrow is awaited. That question comes
        // without any request for it, and being asked must not have made a friend beforehand.
        Assert.Empty(player.Hero.Character.Friends);
        player.Expect(Protocol.SC_ASK_TO_BE_FRIEND_ACK,
            static msg => (msg.GetInt(), msg.Get<CNetData.CFriendInfo>()) is (0, { m_strTargetName: "Marrow" }));
    }

    /// <summary>Half of the neighbours had names that the player couldn't read.</summary>
    [Theory]
    [InlineData("neighbours.txt")]
    [InlineData("crews.txt")]
    [InlineData("guilds.txt")]
    public void PeopleAreCalledAsThePlayerReads(string file)
    {
        string content = Content.ContentFolder.Find();
        // In English each letter of each name has to be ASCII, so an accented letter fails as well
        // as a Korean one.
        Assert.All(Names(CLocalization.ELanguage.English),
            static name => Assert.All(name, static letter => Assert.True(char.IsAscii(letter))));
        // The range from 가 to 힣 holds the complete Korean syllables. Latin letters, digits, spaces
        // and single Korean letters lie outside it and fail.
        Assert.All(Names(CLocalization.ELanguage.Korean),
            static name => Assert.All(name, static letter => Assert.InRange(letter, '가', '힣')));

        // Reads the column Name of one table, with the labels of the wanted language put in by
        // WorldText.
        string[] Names(CLocalization.ELanguage language) =>
            [.. new WorldText(Path.Combine(content, "world"), Content.TableBuilder.ReadLabels(content), language)
                .Rows(file, "Name")
                .Select(static row => row["Name"])];
    }

    /// <summary>Several characters had the same name, so a shopkeeper appeared in a ranking, and a neighbour seemed to lead two guilds.</summary>
    [Fact]
    public void ANameMeansOnePerson()
    {
        GameData data = _world.World.Data!;
        string[] neighbours = [.. data.Neighbours.Select(static neighbour => neighbour.Name)], crews = [.. data.Wars.Crews];
        // some of them are at several places
        string[] townspeople = [.. data.People.Values.Select(static person => person.Name).Distinct()];
        // Only the townspeople were reduced to distinct names, so a name that occurs twice among
        // neighbours or crews counts as a clash too. What is left are the clashing names
        // themselves, which a failure then shows.
        Assert.Empty(townspeople.Concat(neighbours)
            .Concat(crews)
            .GroupBy(static name => name)
            .Where(static same => same.Count() > 1)
            .Select(static same => same.Key));
    }

    /// <summary>
    /// The one who is blocked gets the same 0 as after a successful question and so can't tell,
    /// while the other player's list stays without an entry.
    /// </summary>
    [Fact]
    public void WhoeverIsBlockedAsksInVain()
    {
        using LocalWorldPlayer player = Enter();
        using var pest = new LocalWorldPlayer(_world, "pest").Enter();
        player.Send(Protocol.CS_BAN_ADD_REQ, msg => msg.Add(pest.Uid));
        Ask(pest, "", player.Uid);
        Assert.Equal(0, pest.Expect(Protocol.SC_ASK_TO_BE_FRIEND_ACK).GetInt());
        Assert.DoesNotContain(pest.Uid, player.Hero.Character.Friends);

        // The pest's question still stands, so asking back makes them friends at once. Neither of
        // them sends CS_REPLY_TO_BE_FRIEND_REQ in this test.
        Ask(player, "", pest.Uid); // both players were waiting for the other's answer
        player.Expect(Protocol.SC_ASK_TO_BE_FRIEND_ACK,
            static msg => (msg.GetInt(), msg.Get<CNetData.CFriendInfo>().m_shRelation) == (0, CNetData.CFriendInfo.Asked));
        Assert.Equal(0, pest.Expect(Protocol.SC_REPLY_TO_BE_FRIEND_ACK).GetInt());
        Assert.Equal((Relation.Friend, Relation.Friend),
            (player.Hero.Character.Friends[pest.Uid], pest.Hero.Character.Friends[player.Uid]));
    }

    /// <summary>Lists took more friends than they have places, and deleted characters kept theirs. Players who asked each other at the same time were refused.</summary>
    [Fact]
    public void AFullListTakesAFriendOnceThereIsRoom()
    {
        // The first of a row of uids for friends who have no character in this world.
        const uint Gone = 999_999;
        using LocalWorldPlayer first = Enter();
        using var second = new LocalWorldPlayer(_world, "second").Enter();
        Dictionary<uint, Relation> friends = second.Hero.Character.Friends;
        // Only entries with Relation.Friend take up a place; open questions don't. With 3 friends
        // and a limit of 50, the loop would add 47.
        int room = second.Hero.Zone.Data.Config.Friend_Max_Count - friends.Values.Count(static relation => relation == Relation.Friend);
        for (uint friend = 0; friend < room; friend++)
        {
            friends[Gone + friend] = Relation.Friend;
        }
        Ask(first, "", second.Uid);
        // Accepting fails while the list is full, but the question must survive it: the first
        // player still has IAsked and can be accepted later.
        Assert.Equal((int)ERR_MAX_FRIEND_COUNT, Accept());
        Assert.Equal(Relation.IAsked, first.Hero.Character.Friends[second.Uid]);

        // Between the refusal and the success below only this call can make room, so it is here
        // that friends without a character have to be dropped.
        second.Hero.Zone.World.Get<FriendRequests>().Begin(second.Hero);
        Ask(second, "", first.Uid); // the same as accepting
        Assert.Equal((Relation.Friend, Relation.Friend), (first.Hero.Character.Friends[second.Uid], friends[first.Uid]));

        // Accepts the first player's question. The answer holds two numbers before the uid, and
        // the second is the result, so the first is read and passed over.
        int Accept()
        {
            second.Send(Protocol.CS_REPLY_TO_BE_FRIEND_REQ, msg =>
            {
                msg.Add(first.Uid);
                msg.Add(0);
            });
            CNetMsg answer = second.Expect(Protocol.SC_REPLY_TO_BE_FRIEND_ACK);
            answer.GetInt();
            return answer.GetInt();
        }
    }

    /// <summary>If a friendship or a request had just been ended by the other player, there was no answer, and the client waited for ten seconds.</summary>
    [Theory]
    [InlineData(Protocol.CS_DELETE_FRIEND_REQ, Protocol.SC_DELETE_FRIEND_ACK, new[] { 0 })]
    [InlineData(Protocol.CS_ASK_TO_BE_FRIEND_CANCEL_REQ, Protocol.SC_ASK_TO_BE_FRIEND_CANCEL_ACK, new[] { 0 })]
    [InlineData(Protocol.CS_REPLY_TO_BE_FRIEND_REQ, Protocol.SC_REPLY_TO_BE_FRIEND_ACK, new[] { 0, (int)ERR_NO_OBJ })]
    public void WhoeverEndsWhatHasJustEndedIsAnswered(int request, int answer, int[] told)
    {
        using LocalWorldPlayer player = Enter();
        // An entry that is neither a friendship nor an open question, as if the other side had
        // just ended it.
        player.Hero.Character.Friends[Yarrow] = Relation.Refused;
        player.Send(request, msg =>
        {
            msg.Add(Yarrow);
            // Only this request has a second field, in which 0 means yes.
            if (request == Protocol.CS_REPLY_TO_BE_FRIEND_REQ)
            {
                msg.Add(0);
            }
        });
        CNetMsg heard = player.Expect(answer);
        // Reads as many numbers as are expected, one for each entry of told. The reply has two, a
        // 0 and then the error, the other answers only one.
        Assert.Equal(told, told.Select(_ => heard.GetInt()));
    }

    /// <summary>Requests, whispers and news were lost for players who were loading a map, and friends saw them as absent.</summary>
    [Fact]
    public void WhoeverIsOnTheWayToAnotherMapHearsTheOthers()
    {
        const uint Shallows = 1;
        using LocalWorldPlayer player = Enter();
        using var friend = new LocalWorldPlayer(_world, "friend").Enter();
        // Ask and the whisper below find the friend by this name, so it has to be set before them.
        friend.Hero.Character.Name = "friend";
        // The friend asks for another map and is let in, but sends nothing more, and so stays on
        // the way for the rest of the test.
        friend.Send(Protocol.CS_ZONE_ENTER_REQ, static msg => LocalWorldPlayer.Wish(msg, Shallows, 0));
        Assert.Equal(0, friend.Expect(Protocol.SC_ZONE_ENTER_ACK).GetInt());

        Ask(player, "friend");
        // A last log-off time of 0 shows the friend as present, although no map holds them at this
        // moment.
        Assert.Equal(0,
            player.Expect(Protocol.SC_ASK_TO_BE_FRIEND_ACK, msg =>
                (msg.GetInt(), msg.Get<CNetData.CFriendInfo>()) is (0, { m_strTargetName: "friend", m_lLastLogOffTime: 0 })).GetInt());
        friend.Expect(Protocol.SC_ASK_TO_BE_FRIEND_ACK);
        player.Send(Protocol.CS_CHAT_NOTI, static msg =>
        {
            msg.Add((byte)CUIChatting.EChatType.CT_WHISPER);
            msg.Add("friend", CNetData.MAX_PLAYER_NAME_SIZE);
            msg.Add("soup?", 50);
        });
        friend.Expect(Protocol.SC_CHAT_NOTI);
        _world.Answers.Run("boss start");
        friend.Expect(Protocol.SC_WORLD_BOSS_OPEN_NOTI);
        // The notice goes to those who have the leaving player in their own list, so the entry is
        // made on the side that is to hear it.
        friend.Hero.Character.Friends[player.Uid] = Relation.Friend;
        // Leaves early so that the friend can hear of it. The using declaration disposes of the
        // player once more at the end, so Dispose has to bear a second call.
        player.Dispose();
        friend.Expect(Protocol.SC_FRIEND_LOG_ON_OFF_NOTI,
            msg => (msg.GetUint(), msg.GetInt()) == (player.Uid, (int)CNetData.ELogOnOff.E_LOG_OFF));
    }

    /// <summary>
    /// Signing out and then losing the connection are two events that could each cause a notice.
    /// Without signing out there is only the second. In both cases the friend has to be told
    /// exactly once.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FriendsHearOnceThatSomebodyHasGone(bool signsOut)
    {
        using LocalWorldPlayer player = Enter();
        using LocalWorldPlayer friend = new LocalWorldPlayer(_world, "friend").Enter();
        player.Hero.Character.Friends[friend.Uid] = Relation.Friend;
        if (signsOut)
        {
            friend.Send(Protocol.CS_USER_LOGOUT_REQ);
        }
        friend.Dispose();
        player.Expect(Protocol.SC_FRIEND_LOG_ON_OFF_NOTI,
            msg => (msg.GetUint(), msg.GetInt()) == (friend.Uid, (int)CNetData.ELogOnOff.E_LOG_OFF));
        // Forgets the first notice, so that whatever is found below must be another one.
        player.Seen.Clear();
        // Lets time pass in the world, so that a late second notice would be sent by now. The
        // question to Nobody comes after it, and its answer shows that the server has got that
        // far.
        _world.World.Pass(100);
        Ask(player, "Nobody");
        player.Expect(Protocol.SC_ASK_TO_BE_FRIEND_ACK);
        Assert.DoesNotContain(player.Seen,
            msg => msg.MsgID == Protocol.SC_FRIEND_LOG_ON_OFF_NOTI && new CNetMsg(msg).GetUint() == friend.Uid);
    }

    /// <summary>Numbers of the red dots: achievements 1, missions 2, the guild's attendance 6, requests for an alliance 8.</summary>
    [Theory]
    [InlineData("walker", new[] { 1, 2 }, new[] { 6, 8 })]
    [InlineData("captain", new[] { 6, 8 }, new[] { 2 })]
    public void WhoeverComesIsRemindedOfWhatWaits(string character, int[] waiting, int[] nothing)
    {
        using var world = new TestWorld(character);
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        player.Send(Protocol.CS_CONTENT_BLOCK_LIST_REQ);
        // Serves as a mark: once this later request is answered, the dots for the first call are
        // expected to be in Seen.
        player.Expect(Protocol.SC_CONTENT_BLOCK_LIST_ACK);
        int[] menus = [.. player.Seen.Where(static msg => msg.MsgID == Protocol.SC_PLAYER_RED_BULLET_MARK_ACK)
            .SelectMany(static msg => new CNetMsg(msg).GetList<CNetData.CRedBullet>())
            .Where(static dot => dot.nCount > 0)
            .Select(static dot => dot.nMenuType)];
        // Further menus may have dots as well. For the walker, 1, 2 and 5 would pass, 1 alone
        // would lack 2, and 1, 2 and 6 would fail at the next check.
        Assert.Empty(waiting.Except(menus));
        Assert.Empty(nothing.Intersect(menus));
    }

    /// <summary>
    /// The saved character owns title 9 but not 12. The refusal carries the player's uid before the
    /// result just as the success does.
    /// </summary>
    [Fact]
    public void OnlyTitlesOfOnesOwnAreWorn()
    {
        using LocalWorldPlayer player = Enter();
        foreach ((uint title, Protocol.ErrorCode result) in ((uint, Protocol.ErrorCode)[])[(9, ERR_SUCCESS), (12, ERR_INVALID_TITLE)])
        {
            player.Send(Protocol.CS_TITLE_EQUIP_REQ, msg => msg.Add(title));
            CNetMsg answer = player.Expect(Protocol.SC_TITLE_EQUIP_ACK);
            Assert.Equal((player.Uid, (int)result), (answer.GetUint(), answer.GetInt()));
        }
    }

    [Fact]
    public void WhoeverHasDoneEverythingHasEveryTitle()
    {
        using LocalWorldPlayer player = Enter();
        GameData data = player.Hero.Zone.Data;
        // Marks each quest as done and sets each achievement to exactly its target, but leaves the
        // titles alone. They have to come from the server while the world passes on.
        player.Hero.Character.Quests = [.. data.Quests.Keys.Select(static index =>
            new Quest { Index = index, State = EQuestState.QS_DONE })];
        player.Hero.Character.Achievements = data.Achievements.ToDictionary(static row => row.Key,
            static row => new DoneGoal { Count = row.Value.TargetCount });
        _world.World.Pass(2);
        // Takes the titles owned from those in the table. Nothing may be left, so a title that
        // can't be earned by quests or achievements would show up here.
        Assert.Empty(data.Titles.Keys.Except(player.Hero.Character.Titles!));
        Assert.Equal(player.Hero.MaxHealth, player.Hero.Health); // the health from titles is there from the beginning
    }

    /// <summary>
    /// Asks either by name, with uid 0, or by uid, with an empty name. It doesn't wait for an
    /// answer, because callers look for different messages, sometimes at the other player.
    /// </summary>
    private static void Ask(LocalWorldPlayer player, string name, uint uid = 0) => player.Send(Protocol.CS_ASK_TO_BE_FRIEND_REQ, msg =>
    {
        msg.Add(uid);
        msg.Add(name, CNetData.MAX_PLAYER_NAME_SIZE);
    });

    /// <summary>
    /// Orders a parcel and returns the result, 0 for success. The fields have to be added in just
    /// this order, with the uids of the piles and not their item indexes. Notices about the new
    /// parcel are left for the caller to await.
    /// </summary>
    private static int Send(LocalWorldPlayer player, uint to, CNetData.CItemData thing, CNetData.CItemData stamps, int count, int price)
    {
        player.Send(Protocol.CS_PARCEL_ADD_REQ, msg =>
        {
            msg.Add(to);
            msg.Add(thing.m_item_uid);
            msg.Add(stamps.m_item_uid);
            msg.Add(count);
            msg.Add(price);
        });
        return player.Expect(Protocol.SC_PARCEL_ADD_ACK).GetInt();
    }

    /// <summary>
    /// The answer about parcels marks the end of the first load, so that dots and lists from it
    /// have come before a test goes on. The caller owns the player and has to dispose of it.
    /// </summary>
    private LocalWorldPlayer Enter()
    {
        LocalWorldPlayer player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        player.Expect(Protocol.SC_PARCEL_CHECK_ACK);
        return player;
    }
}
