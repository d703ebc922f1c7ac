/*
 * Plays through fights, bounties, revenge, taunts and booty by sending requests as a player and
 * checking the answers that come back. A test lets one or more players enter a TestWorld, sends a
 * CS_ message, waits with Expect for the matching SC_ message and reads its values in the order
 * they were written. Tests with a single player use the shared "porter" world and rely on the
 * fights already recorded there, while those about guilds or several players build their own
 * "captain" world. Where a request can't bring about the needed state, a test changes the Hero,
 * Zone or Guild directly and then goes back to messages.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Fights between players, and the reactions to them, each of which is only possible once.</summary>
public sealed class RecordTests : IDisposable
{
    /// <summary>
    /// Keys of fights in the "porter" world. Of these only Lost accepts a bounty; the others, like
    /// the unknown key 99, are answered with TooLate.
    /// </summary>
    private const long Lost = 1, Won = 2, Hidden = 3, LongAgo = 7;
    /// <summary>
    /// Kept as int constants because attribute arguments must be constant and answers are compared
    /// as numbers.
    /// </summary>
    private const int Refused = (int)Protocol.ErrorCode.ERR_WRONG_PARAMETER,
        TooLate = (int)Protocol.ErrorCode.ERR_TIME_EXPIRED, SetBefore = (int)Protocol.ErrorCode.ERR_ALREADY_REGISTERED;

    /// <summary>
    /// xUnit creates the class anew for each test and each row of data, so a bounty set in one row
    /// can't turn another row's first attempt into SetBefore.
    /// </summary>
    private readonly TestWorld _world = new("porter");

    public void Dispose() => _world.Dispose();

    [Fact]
    public void HiddenPeopleStayUnknown()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_PLAYER_MY_PK_LOG_REQ, msg => msg.Add(player.Uid));
        CNetMsg list = player.Expect(Protocol.SC_PLAYER_MY_PK_LOG_ACK);
        // Reading moves forward through the message, so the leading long has to be taken before
        // the list.
        list.GetLong();
        List<CNetData.CPKLogInfo> fights = list.GetList<CNetData.CPKLogInfo>();
        CNetData.CPKLogInfo hidden = fights.Single(static fight => fight.eShowPlayerInfo == CNetData.E_ShowPlayerInfo.e_Hide);
        // A hidden opponent keeps the fight's key, but name, guild name and guild number must come
        // back blank.
        Assert.Equal((Hidden, "", "", 0), (hidden.lPkLogKey, hidden.PlayerName, hidden.strGuildName, hidden.nKilledPlayerGuildUID));
        Assert.Equal("Marrow", fights[0].PlayerName);
    }

    [Theory]
    [InlineData(Lost, 50, 0)]
    [InlineData(Lost, 9, Refused)] // too little
    [InlineData(Lost, 1001, Refused)] // too much
    [InlineData(Won, 50, TooLate)]
    [InlineData(Hidden, 50, TooLate)]
    [InlineData(LongAgo, 50, TooLate)]
    [InlineData(99, 50, TooLate)]
    public void BountiesAreSetOnceAndPaid(long fight, int diamonds, int result)
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal(result, Set());
        // Only an accepted bounty changes the second answer: 50 diamonds on Lost gives 0 and then
        // SetBefore, while 9 diamonds gives Refused both times.
        Assert.Equal(result == 0 ? SetBefore : result, Set());
        player.Send(Protocol.CS_PLAYER_WANTED_MY_INFO_REQ, msg => msg.Add(player.Uid));
        CNetData.CMyPkWantedData mine = player.Expect(Protocol.SC_PLAYER_WANTED_MY_INFO_ACK).Get<CNetData.CMyPkWantedData>();
        int set = result == 0 ? 1 : 0;
        Assert.Equal((set, set, 0), (mine.nMyInCnt, mine.nMyTodayCnt, mine.nMyComplWantedCash));
        // Set has run twice by now, so a count of 1 shows that the repeated attempt brought no
        // second message; a refused bounty must bring none.
        Assert.Equal(set, player.Seen.Count(static msg => msg.MsgID == Protocol.SC_PLAYER_MY_EXP_INFO_ACK));
        if (set > 0)
        {
            player.Expect(Protocol.SC_PLAYER_WANTED_DEAD_ACK);
            player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ); // sent again, as after a lost connection
            player.Expect(Protocol.SC_PLAYER_WANTED_DEAD_ACK);
        }

        int Set()
        {
            // The order is player, fight, diamonds. The key goes in as a long and the diamonds as
            // an int, so changing a parameter's type could change what is written.
            player.Send(Protocol.CS_PLAYER_PK_WANTED_REQ, msg =>
            {
                msg.Add(player.Uid);
                msg.Add(fight);
                msg.Add(diamonds);
            });
            return (int)player.Expect(Protocol.SC_PLAYER_PK_WANTED_ACK).Get<CNetData.CPkWantedRegisterInfo>().nRet;
        }
    }

    [Fact]
    public void DiamondsThatNobodyEarnedWaitWithADot()
    {
        // Constants, because the pattern below can only compare with constant values.
        const int Wanted = 11, Many = 40;
        using var player = new LocalWorldPlayer(_world).Enter();
        // The bounties are put straight into the character. The mark has to count bounties and not
        // their diamonds: 40, not 40 × 50 = 2000.
        player.Hero.Character.Bounties.AddRange(Enumerable.Range(0, Many).Select(static _ => new Bounty { On = 1107, Diamonds = 50 }));
        player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        player.Expect(Protocol.SC_PLAYER_RED_BULLET_MARK_ACK,
            static msg => msg.GetList<CNetData.CRedBullet>()[0] is { nMenuType: Wanted, nCount: Many });
    }

    [Fact]
    public void EverybodyBeginsAnewWhenTheRankingIsReset()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        player.Send(Protocol.CS_PLAYER_MY_PK_RANK_REQ, msg => msg.Add(player.Uid));
        CNetData.CPkMyRankInfo mine = player.Expect(Protocol.SC_PLAYER_MY_PK_RANK_ACK).Get<CNetData.CPkMyRankInfo>();
        Assert.Equal((3, 4), (mine.nWin, mine.nLoss));
        (Hero hero, long now) = (player.Hero, ServerClock.Now);
        try
        {
            // Select is lazy, so the clock is moved while Assert.Equal goes through the results,
            // which still happens inside the try. One tick before lResetTime the hero has a place;
            // at exactly lResetTime the place is gone.
            Assert.Equal([true, false], new[] { mine.lResetTime - 1, mine.lResetTime }.Select(time =>
            {
                ServerClock.Set(time);
                return _world.World.Get<RecordRequests>().PlaceOf(hero) > 0;
            }));
        }
        finally
        {
            // The clock is static and would keep the moved time after this test, so it is put back
            // even when the assertion fails.
            ServerClock.Set(now);
        }
    }

    [Fact]
    public void WhoeverIsMetInAWarIsRememberedWithoutAName()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        var other = new Rival(1, hero.Zone.Data, 10, 2, hero.Position);
        hero.Zone.Add(other);
        // The first argument is the one who falls, the second the one who wins: this call is a
        // defeat for the hero and the next one a victory.
        hero.Zone.Fell(hero, other);
        hero.Zone.Fell(other, hero);
        player.Send(Protocol.CS_PLAYER_MY_PK_LOG_REQ, msg => msg.Add(player.Uid));
        CNetMsg list = player.Expect(Protocol.SC_PLAYER_MY_PK_LOG_ACK);
        list.GetLong();
        // The newest fight comes first, so the victory (type 0) precedes the defeat (type 1). The
        // name is empty, but the class is still given.
        Assert.Equal([(0, "", other.Class), (1, "", other.Class)],
            list.GetList<CNetData.CPKLogInfo>()
                .Take(2)
                .Select(static fight => ((int)fight.nType, fight.PlayerName, (byte)fight.nKilledPlayerClass)));
        player.Send(Protocol.CS_PLAYER_MY_PK_RANK_REQ, msg => msg.Add(player.Uid));
        CNetData.CPkMyRankInfo mine = player.Expect(Protocol.SC_PLAYER_MY_PK_RANK_ACK).Get<CNetData.CPkMyRankInfo>();
        // The character starts with 3 wins and 4 losses, and the two fights above add one to each.
        Assert.Equal((4, 5), (mine.nWin, mine.nLoss));
    }

    [Fact]
    public void PlayersWhoBeatEachOtherAreNamedAndCanBeSought()
    {
        using var world = new TestWorld("captain");
        using var loser = new LocalWorldPlayer(world).Enter();
        using var winner = new LocalWorldPlayer(world, "second").Enter();
        // Members of one guild can't take revenge on each other, so the winner has to leave before
        // the request below can give 0 twice.
        world.World.Guilds.Leave(winner.Hero.Guild!, winner.Uid);
        loser.Hero.Zone.Fell(loser.Hero, winner.Hero);
        loser.Send(Protocol.CS_PLAYER_MY_PK_LOG_REQ, msg => msg.Add(loser.Uid));
        CNetMsg list = loser.Expect(Protocol.SC_PLAYER_MY_PK_LOG_ACK);
        list.GetLong();
        CNetData.CPKLogInfo defeat = list.GetList<CNetData.CPKLogInfo>()[0];
        Assert.Equal((1, winner.Hero.Character.Name), ((int)defeat.nType, defeat.PlayerName));
        loser.Send(Protocol.CS_PLAYER_PK_WANTED_REQ, msg =>
        {
            msg.Add(loser.Uid);
            msg.Add(defeat.lPkLogKey);
            msg.Add(50);
        });
        Assert.Equal(Protocol.ErrorCode.ERR_SUCCESS,
            loser.Expect(Protocol.SC_PLAYER_PK_WANTED_ACK).Get<CNetData.CPkWantedRegisterInfo>().nRet);
        loser.Send(Protocol.CS_GUILD_REVENGE_REQUEST_REQ, msg => msg.Add(defeat.lPkLogKey));
        CNetMsg asked = loser.Expect(Protocol.SC_GUILD_REVENGE_REQUEST_ACK);
        // Tuple elements are evaluated from left to right, so these are the first and second int
        // of the answer.
        Assert.Equal((0, 0), (asked.GetInt(), asked.GetInt()));
        winner.Expect(Protocol.SC_ZONE_PLAYER_WANTED_GRADE_CHANGE_ACK);
        // The loser has been down since the first fight and has to stand again to beat the winner
        // further below.
        loser.Hero.GetUp();
        using var hunter = new LocalWorldPlayer(world, "third").Enter();
        loser.Hero.Zone.Fell(winner.Hero, hunter.Hero);
        loser.Expect(Protocol.SC_PLAYER_WANTED_DEAD_ACK);
        // Order matters here: whoever set the bounty gets nothing, the hunter gets the 50
        // diamonds, and asking again yields 0.
        Assert.Equal((0, 50, 0), (Collect(loser), Collect(hunter), Collect(hunter)));
        // This time the loser beats the winner in person, which is what brings the guild's notice
        // of revenge.
        loser.Hero.Zone.Fell(winner.Hero, loser.Hero);
        loser.Expect(Protocol.SC_CHAT_GUILD_REVENGE_NOTI);

        static int Collect(LocalWorldPlayer player)
        {
            player.Send(Protocol.CS_PLAYER_WANTED_CASHBACK_REQ, msg => msg.Add(player.Uid));
            CNetMsg paid = player.Expect(Protocol.SC_PLAYER_WANTED_CASHBACK_ACK);
            // The first int is skipped; the amount paid is the second.
            paid.GetInt();
            return paid.GetInt();
        }
    }

    /// <summary>Players paid for a journey to an opponent who couldn't be attacked there.</summary>
    [Fact]
    public void RevengeIsPaidOnceAndOnlyWhereItCanBeHad()
    {
        const int CantBeFought = (int)Protocol.ErrorCode.ERR_NOT_POSSIBLE_MOVE, Price = 10;
        using var world = new TestWorld("captain");
        using var loser = new LocalWorldPlayer(world).Enter();
        using var winner = new LocalWorldPlayer(world, "second").Enter();
        (Hero hero, Hero killer) = (loser.Hero, winner.Hero);
        hero.Zone.Fell(hero, killer);
        hero.GetUp();
        long defeat = hero.Character.Fights![0].Key;
        // Added by hand under key 99, the key GoForTheGuild sends, because the request below is
        // refused for the guild and can't supply a grudge to travel for.
        hero.Guild!.Grudges.Add(new GuildGrudge(99, killer.Id, hero.Id, ServerClock.Now + 1000));
        // Taken before any request, so the later comparisons also cover what the refused ones
        // might cost.
        int diamonds = hero.Account.Diamonds;
        loser.Send(Protocol.CS_GUILD_REVENGE_REQUEST_REQ, msg => msg.Add(defeat));
        CNetMsg asked = loser.Expect(Protocol.SC_GUILD_REVENGE_REQUEST_ACK);
        Assert.Equal((0, CantBeFought), (asked.GetInt(), asked.GetInt())); // both are members of the same guild
        world.World.Guilds.Leave(killer.Guild!, killer.Id);
        // Leaving the guild isn't enough while the killer stands where fighting isn't possible.
        // The diamonds are read last, after both refusals, and must be untouched.
        Assert.Equal((CantBeFought, CantBeFought, diamonds), (Go(), GoForTheGuild(), hero.Account.Diamonds));
        Array.ForEach([loser, winner], static player => player.GoTo(1, 0));
        // Searches a 30 by 30 square row by row: cell 0 is (10, 0, 10), cell 31 is (11, 0, 11) and
        // cell 899 is (39, 0, 39). First throws if no cell is both open and outside the safe area.
        Vector3 unsafePlace = Enumerable.Range(0, 900)
            .Select(static cell => new Vector3(10 + cell % 30, 0, 10 + cell / 30))
            .First(place => killer.Zone.Map.Ground.IsOpen(place) && !killer.Zone.Map.IsSafe(place));
        killer.Stand(killer.Zone.Map.Ground.OnGround(unsafePlace));
        // The journey for the guild leaves the hero's own one unused, so Go still succeeds once
        // and only its repetition is too late.
        Assert.Equal((0, 0, TooLate), (GoForTheGuild(), Go(), Go()));
        // Two journeys succeeded but the price was taken once, so the one for the guild cost no
        // diamonds.
        Assert.Equal(diamonds - Price, hero.Account.Diamonds);
        Assert.InRange(hero.DistanceTo(killer), .5f, 3); // not inside each other, because they couldn't be selected then

        int Go()
        {
            loser.Send(Protocol.CS_PLAYER_PK_MOVEMAP_REQ, msg =>
            {
                msg.Add(loser.Uid);
                msg.Add(defeat);
            });
            return Result(loser.Expect(Protocol.SC_PLAYER_PK_MOVEMAP_ACK));
        }

        int GoForTheGuild()
        {
            loser.Send(Protocol.CS_GUILD_REVENGE_PK_MOVEMAP_REQ, static msg => msg.Add(99L));
            return Result(loser.Expect(Protocol.SC_GUILD_REVENGE_PK_MOVEMAP_ACK));
        }

        int Result(CNetMsg answer)
        {
            // An int and a long precede the result. The map, written once as uint and once as
            // long, and the position are checked only after a success.
            answer.GetInt();
            answer.GetLong();
            int result = answer.GetInt();
            if (result == 0)
            {
                Assert.Equal((hero.Zone.Map.Id, hero.Zone.Map.Id), (answer.GetUint(), answer.GetLong()));
                Assert.Equal(hero.Position, answer.Take<Vector3>()); // otherwise the next step would lead back
            }
            return result;
        }
    }

    /// <summary>Players paid for a request for revenge, but the guild wasn't told.</summary>
    [Fact]
    public void TheGuildHearsWhoAsksForRevenge()
    {
        const int Revenges = 21;
        using var world = new TestWorld("captain");
        using var asks = new LocalWorldPlayer(world).Enter();
        using var mate = new LocalWorldPlayer(world, "second").Enter();
        asks.Hero.Guild!.Grudges.Add(new GuildGrudge(1, 1104, asks.Hero.Id, ServerClock.Now + 1000));
        // The mate has sent no request of their own: the mark must reach them because the grudge
        // was added to the guild.
        mate.Expect(Protocol.SC_PLAYER_RED_BULLET_MARK_ACK,
            static msg => msg.GetList<CNetData.CRedBullet>()[0] is { nMenuType: Revenges, nCount: 1 });
    }

    /// <summary>Players paid for a taunt that its receiver couldn't read.</summary>
    [Fact]
    public void NobodyPaysForATauntThatIsntHeard()
    {
        const long Defeat = 100;
        using var world = new TestWorld("captain");
        using var winner = new LocalWorldPlayer(world).Enter();
        using var loser = new LocalWorldPlayer(world, "second").Enter();
        Character character = winner.Hero.Character;
        // Replaces the whole list, so the taunt below can only refer to this victory over the
        // second player.
        character.Fights = [new Fight { Key = Defeat, Class = 1, Other = loser.Uid, At = ServerClock.Now, Won = true }];
        // The opponent has to be gone before the taunt is sent. The using disposes the same player
        // again at the end, so Dispose must bear a second call.
        loser.Dispose();
        long gold = character.Gold;
        winner.Send(Protocol.CS_PLAYER_PK_PROVOKE_BY_LOG_REQ, msg =>
        {
            msg.Add(winner.Uid);
            msg.Add(Defeat);
            msg.Add(1);
        });
        Assert.Equal(Protocol.ErrorCode.ERR_NO_PLAYER,
            winner.Expect(Protocol.SC_PLAYER_PK_PROVOKE_BY_LOG_ACK).Get<CNetData.CProvokeLogData>().nRet);
        Assert.Equal(gold, character.Gold);
    }

    [Fact]
    public void BootyIsHadOnce()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Assert.Equal((1900, 5, 2), Collect());
        // Asking again isn't answered with silence: the same message comes back with zeros and an
        // empty list.
        Assert.Equal((0, 0, 0), Collect());

        (int, int, int) Collect()
        {
            player.Send(Protocol.CS_PLAYER_PK_BOOTY_GET_REQ, msg => msg.Add(player.Uid));
            CNetMsg answer = player.Expect(Protocol.SC_PLAYER_PK_BOOTY_GET_ACK);
            // The first int is skipped; the next two and the size of the list make up the booty,
            // read in that order.
            answer.GetInt();
            return (answer.GetInt(), answer.GetInt(), answer.GetList<CNetData.CItemData>().Count);
        }
    }
}
