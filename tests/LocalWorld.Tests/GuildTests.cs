/*
 * Plays the life of a guild through messages: founding, applications, missions, auctions, raids,
 * races and wars. A test builds a TestWorld, often with a ready-made character who already belongs
 * to a guild, lets one or more players enter and sends requests through the helpers at the end,
 * which return the error code of the answer. What other members should notice is awaited on their
 * own connection, and the rest is read from the guild objects of the world. Time passes through
 * World.Pass or a moved clock, and words given to Answers.Run start wars, races and raids. Many
 * steps depend on those before them, so their order can't be changed freely.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Guilds: members, their rights, and money.</summary>
public sealed class GuildTests
{
    /// <summary>
    /// Follows one guild from its founding to the first member who leaves. Each refusal is checked
    /// at the point where only the rule in question can cause it.
    /// </summary>
    [Fact]
    public void WhoeverFoundsAGuildDecidesWhoComesIn()
    {
        using var world = new TestWorld("ashore");
        using var master = new LocalWorldPlayer(world, "master").Enter();
        using var guest = new LocalWorldPlayer(world, "guest").Enter();
        // The space makes the name invalid. The same name without it is accepted in the next line.
        Assert.Equal(ERR_INVALID_FILTER_CREATE_NAME, Found(master, "Dry Boots"));
        Assert.Equal(ERR_SUCCESS, Found(master, "DryBoots"));
        // The guest has no guild yet, so the refusal is about the name that is already taken.
        Assert.Equal(ERR_ALREADY_GUILD, Found(guest, "DryBoots"));
        uint guild = Mine(master);

        Assert.Equal(ERR_SUCCESS, Apply(guest, guild));
        // The first application is still waiting for an answer, so a second one isn't accepted.
        Assert.Equal(ERR_ALREADY_GUILD_SUBSCRIBE, Apply(guest, guild));
        // Turning somebody away is a successful request, too. It also removes the application,
        // which is why the guest can apply again below.
        Assert.Equal(ERR_SUCCESS, Admit(master, guild, guest.Uid, yes: false));
        // otherwise the application would stay in the player's list
        Assert.Equal(0, guest.Expect(Protocol.SC_GUILD_SUBSCRIBE_BY_PLAYER_ACK).GetInt());
        Assert.Equal(ERR_SUCCESS, Apply(guest, guild));
        Assert.Equal(ERR_SUCCESS, Admit(master, guild, guest.Uid));
        Assert.Equal(guild, Mine(guest));
        // players nearby see the new guild
        Assert.Contains(master.Seen,
            msg => msg.MsgID == Protocol.SC_ZONE_OBJECT_INFO_NOTI && new CNetMsg(msg).Get<CNetData.CPlayerData>().m_nGuildUID == guild);
        // The guest is an ordinary member now and may not send anybody away, least of all the
        // master.
        Assert.Equal(ERR_NO_PERMISSION, Ban(guest, guild, master.Uid));
        // A master can't leave while there are other members. The guest goes in the next line
        // without hindrance.
        Assert.Equal(ERR_HAS_GUILD_MEMBER, Ask(master, Protocol.CS_GUILD_LEAVE_REQ, Protocol.SC_GUILD_LEAVE_ACK));
        Assert.Equal(ERR_SUCCESS, Ask(guest, Protocol.CS_GUILD_LEAVE_REQ, Protocol.SC_GUILD_LEAVE_ACK));
        // Whoever has left has to wait before applying anywhere. The test with the guild of a
        // neighbour moves LeftGuild back to get past this delay.
        Assert.Equal(ERR_DELAY_TIME, Apply(guest, guild));
    }

    [Fact]
    public void TheListOfCharactersNamesTheGuildOfAReadyMadeOne()
    {
        // The player only logs in and doesn't enter, because the list of characters comes before
        // the choice of one.
        using var world = new TestWorld("captain");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Login();
        player.Send(Protocol.CS_USER_PLAYER_LIST_REQ, static msg => msg.Add(82));
        CNetMsg list = player.Expect(Protocol.SC_USER_PLAYER_LIST_ACK);
        // The list begins after this number, so it has to be read although it isn't used.
        list.GetInt();
        Assert.Equal("SlowBoat", list.GetList<CNetData.CPlayerLoginData>().First().m_chGuildName);
    }

    /// <summary>The ranking of all worlds showed neighbours under wrong worlds.</summary>
    [Fact]
    public void TheRankingOfAllWorldsKnowsWhoLivesHere()
    {
        // Compares each person in the ranking with the acquaintances of this world: whoever is
        // known here has to be shown under world 1, and nobody else may be.
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_WORLD_CHARACTER_RANK_LIST_REQ, static msg =>
        {
            msg.Add(0u);
            msg.Add(0);
        });
        CNetMsg answer = player.Expect(Protocol.SC_WORLD_CHARACTER_RANK_LIST_ACK);
        // Skips the four values before the list. Their types matter, because each one moves the
        // position by its own width.
        _ = (answer.GetUint(), answer.GetLong(), answer.GetInt(), answer.GetInt());
        CNetData.CCharWorldRankData[] people = [.. answer.GetList<CNetData.CCharWorldRankData>()];
        Assert.All(people, person => Assert.Equal(world.World.Get<Acquaintances>().Find(person.nPlayerUID) != null, person.nWorldID == 1));
        // This also rules out an empty ranking, with which the assertion above would pass. The
        // worlds are sorted because people are not listed by world.
        Assert.Equal([1, 2, 3, 4], people.Select(static person => person.nWorldID).Distinct().Order());
    }

    /// <summary>After a change of the game's language, guilds of neighbours kept their old names and settings.</summary>
    [Fact]
    public void GuildsOfNeighboursAreAsTheyAreWrittenToday()
    {
        const uint LateBoat = 704;
        // Both worlds of this test use the same file, so the second one begins with what the first
        // one has saved.
        string file = PathHelper.CachPath("late.json");
        // The block has to end before the second world starts. The player is disposed first and
        // the world after them.
        using (var world = new TestWorld(saveFile: file))
        using (new LocalWorldPlayer(world).Enter())
        {
            // These changes stand for a save with other texts and settings. The guild is changed
            // directly, without any request.
            Guild before = world.World.Guilds.Find(LateBoat)!;
            before.Name = "늦은배";
            before.Introduction = "곧 갑니다.";
            before.Joining = EGuildJoinType.NO_JOIN;
        }
        using var today = new TestWorld(saveFile: file);
        Guild guild = today.World.Guilds.Find(LateBoat)!;
        // None of the saved values may survive: name, introduction and way of joining have to be
        // those written in the game's data.
        Assert.Equal(("LateBoat", "On our way.", EGuildJoinType.MANUAL_JOIN), (guild.Name, guild.Introduction, guild.Joining));
    }

    /// <summary>If its master was deleted, a guild could never be led or disbanded again.</summary>
    [Theory]
    [InlineData("captain", true)]
    [InlineData("hand", false)]
    public void WhoeverBelongsToAGuildIsNotDeleted(string character, bool leads)
    {
        // The captain leads the guild and the hand is only a member. Both are refused, but with
        // different reasons.
        using var world = new TestWorld(character);
        using var player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_USER_PLAYER_DELETE_ABLE_REQ, Mine);
        Assert.Equal(leads ? ERR_INVALID_PLAYER_DELETE_GUILDMASTER : ERR_PLAYER_DELETE_GUILD,
            (Protocol.ErrorCode)player.Expect(Protocol.SC_USER_PLAYER_DELETE_ABLE_ACK).GetInt());
        // Deletes without regard to the answer above. A client that skips the first question must
        // not succeed either.
        player.Send(Protocol.CS_USER_PLAYER_DELETE_REQ, Mine);
        Assert.NotEqual(ERR_SUCCESS, (Protocol.ErrorCode)player.Expect(Protocol.SC_USER_PLAYER_DELETE_ACK).GetInt());
        Assert.NotEqual(ERR_SUCCESS, Ask(player, Protocol.CS_USER_DROP_REQUEST_REQ, Protocol.SC_USER_DROP_REQUEST_ACK));

        // Within this test, the local function hides the helper of the same name that asks for the
        // guild's number.
        void Mine(CNetMsg msg)
        {
            msg.Add(player.Uid);
            msg.Add(false);
        }
    }

    /// <summary>When something changed in the guild, members with an open window still saw the old state.</summary>
    [Fact]
    public void MembersHearOfWhateverChangesTheirGuild()
    {
        // Nothing is requested in this test. The guild's fields are changed directly, and the
        // messages about it have to arrive by themselves.
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        world.World.Pass(1);
        // The assignment gives back the new sum, so fund already contains the added gold.
        long fund = player.Hero.Guild!.Fund += 22_500;
        Assert.Equal(fund, Told().m_GuildGold);
        player.Hero.Guild.Notice = "Soup at six.";
        Assert.Equal("Soup at six.", Told().m_GuildNotice);
        // Only the player stays, so the list that is sent has to contain a single member.
        player.Hero.Guild.Members.RemoveAll(member => member.Uid != player.Hero.Id);
        CNetMsg members = player.Expect(Protocol.SC_GUILD_MEMBER_LIST_ACK);
        _ = (members.GetInt(), members.GetInt());
        Assert.Single(members.GetList<CNetData.CGuildMember>());

        // Waits for the next details of the guild and skips the number before the record.
        CNetData.CGuildMyData Told()
        {
            CNetMsg answer = player.Expect(Protocol.SC_GUILD_DETAIL_INFO_ACK);
            answer.GetInt();
            return answer.Get<CNetData.CGuildMyData>();
        }
    }

    /// <summary>Members with an open window didn't see a mission or a price that another member had chosen.</summary>
    [Fact]
    public void AllMembersSeeWhatOneOfThemDecides()
    {
        const int First = 0, MudPatrol = 3001, Price = 900;
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var player = new LocalWorldPlayer(world).Enter(); // becomes the guild's master
        // Both players belong to the same guild object. Otherwise the friend would have no reason
        // to hear anything.
        Assert.Same(player.Hero.Guild, friend.Hero.Guild);
        Assert.Equal(ERR_SUCCESS,
            OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_ADD_REQ, Protocol.SC_GUILD_SHAREMISSION_ADD_ACK, First, MudPatrol));
        // The friend hasn't asked for this list. It has to come because of what the player
        // decided.
        CNetMsg missions = friend.Expect(Protocol.SC_GUILD_SHAREMISSION_LIST_ACK);
        missions.GetInt();
        Assert.Contains(missions.GetList<CNetData.CGuildShareMission>(),
            static task => task is { m_nSlot: First, m_nShareMissionIdx: MudPatrol });
        CGameTable.SGuildShareMission patrol = world.World.Guilds.Tables.Missions[MudPatrol];
        // Reports one step of the mission directly to the field, which saves a fight.
        world.World.Get<Field>().Tell(player.Hero, patrol.MissionType, patrol.TargetId);
        friend.Expect(Protocol.SC_GUILD_SHAREMISSION_CHANGE_ACK); // the mission has progressed, and clients ask for the list
        // A lot in this state still waits for its price, which the master sets next.
        GuildLot lot = player.Hero.Guild!.Lots.First(static lot => lot.State == CNetData.E_GuildAuctionState.e_GuildAuctionState_Ready);
        player.Send(Protocol.CS_GUILDAUCTION_BID_SET_STARCASH_REQ, msg =>
        {
            msg.Add(lot.Uid);
            msg.Add(Price);
        });
        Assert.Equal(lot.Uid, friend.Expect(Protocol.SC_GUILDAUCTION_READY_ACK).GetLong()); // this message makes clients ask for the list
    }

    /// <summary>Only the master saw the way to the raid. Other members didn't see the guild's applications, bids and hostilities.</summary>
    [Fact]
    public void WhateverTheMasterDoesChangesTheWindowsOfAllMembers()
    {
        // Goes through hall, raid, race, castle and hostility. After each request of the master,
        // the friend has to receive a message that shows the new state.
        const int Committee = 60801, SoupClub = 703, Weir = 10199, Bid = 5000;
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var master = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("race start");
        master.Hero.Guild!.PaidWeek = GuildBook.Week;
        world.World.Pass(1);
        // Remembered for the end of the test, where all the news must have come within five
        // seconds, so that a slow regular update can't pass for an immediate one.
        long began = ServerClock.Now;

        // The hall comes first, because no raid can be opened without it.
        Assert.Equal(ERR_SUCCESS, OfGuild(master, Protocol.CS_GUILD_AGIT_BUY_REQ, Protocol.SC_GUILD_AGIT_BUY_ACK, 0));
        Hears(Protocol.SC_GUILD_DETAIL_INFO_ACK, static msg => msg.Get<CNetData.CGuildMyData>().m_nAgitMapID != 0);
        Assert.Equal(ERR_SUCCESS, OfGuild(master, Protocol.CS_GUILD_RAID_TIER_OPEN_REQ, Protocol.SC_GUILD_RAID_TIER_OPEN_ACK, Committee));
        Hears(Protocol.SC_GUILD_RAID_LIST_ACK, static msg =>
            msg.GetList<CNetData.SGuildRaidStateInfo>()
                .Exists(static raid => raid.m_eGuildRaidStateType == CNetData.EGuildRaidStateType.RST_Proceeding));
        Assert.Equal(ERR_SUCCESS, Ask(master, Protocol.CS_GUILD_RACE_APPLY_REQ, Protocol.SC_GUILD_RACE_APPLY_ACK));
        Hears(Protocol.SC_GUILD_RACE_INFO_ACK, static msg => msg.Get<CNetData.CGuildRaceInfo>().bMyGuildRaceApply);
        // The bid of the guild appears in every member's list of castles as their own guild's
        // gold, so the friend looks for the same 5000.
        Assert.Equal(ERR_SUCCESS,
            OfGuild(master, Protocol.CS_GUILD_SIEGEWARFARE_BID_REQ, Protocol.SC_GUILD_SIEGEWARFARE_BID_ACK, Weir, Bid, 0));
        Hears(Protocol.SC_GUILD_SIEGEWARFARE_LIST_ACK,
            static msg => msg.GetList<CNetData.SiegeWarfareInfo>().Exists(static castle => castle.m_lMyGuildBidGold == Bid));
        master.Send(Protocol.CS_GUILD_ENEMEY_ADDDEL_REQ, static msg =>
        {
            // The number of the other guild is followed by three zeros and an empty name of fixed
            // size, because the guild is named by its number.
            Array.ForEach([SoupClub, 0, 0, 0], msg.Add);
            msg.Add("", CNetData.MAX_GUILD_NAME_SIZE);
        });
        Hears(Protocol.SC_GUILD_ALLIANCEENEMEY_LIST_RESET_ACK, static _ => true); // this message makes clients ask for the complete list
        Assert.InRange(ServerClock.Now - began, 0, 5);

        // Waits until a message of this kind says what is expected, and passes over others. The
        // condition reads a copy, so a message that doesn't fit stays unread, and it skips the
        // first number for all of them.
        void Hears(int news, Func<CNetMsg, bool> says) => friend.Expect(news, msg =>
        {
            var read = new CNetMsg(msg);
            read.GetInt();
            return says(read);
        });
    }

    /// <summary>Creatures that two members beat together were counted twice for the guild.</summary>
    [Fact]
    public void WhatMembersDoTogetherCountsOnceForTheGuild()
    {
        // Two members form a party and beat one creature of the guild's mission. The mission may
        // advance by one only, although both took part.
        const int First = 0, MudPatrol = 3001;
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var player = new LocalWorldPlayer(world).Enter();
        Assert.Equal(ERR_SUCCESS,
            OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_ADD_REQ, Protocol.SC_GUILD_SHAREMISSION_ADD_ACK, First, MudPatrol));
        // The invitation names the friend by number and leaves the name empty. The friend's answer
        // is built the same way and ends with the consent.
        player.Send(Protocol.CS_PARTY_INVITE_REQ, msg =>
        {
            msg.Add(false);
            msg.Add(friend.Uid);
            msg.Add("", CNetData.MAX_PLAYER_NAME_SIZE);
        });
        friend.Send(Protocol.CS_PARTY_INVITE_ACK, msg =>
        {
            msg.Add(player.Uid);
            msg.Add("", CNetData.MAX_PLAYER_NAME_SIZE);
            msg.Add(true);
        });
        (Hero hero, Zone zone) = (player.Hero, player.Hero.Zone);
        zone.Call(world.World.Guilds.Tables.Missions[MudPatrol].TargetId, hero.Position);
        // The called creature is expected at the end of the entities. Only living ones are
        // considered, because a fallen one can't be beaten again.
        zone.Fell(zone.Entities.OfType<Monster>().Last(static monster => monster.IsAlive), hero);
        // Without this check, the count of one could also come from a party that was never formed.
        Assert.Equal(2, world.World.Get<PartyRequests>().Find(hero)!.Members.Count);
        Assert.Equal(1, hero.Guild!.Tasks[First].Count);
    }

    /// <summary>If a guild pays for advertising, somebody has to apply.</summary>
    [Fact]
    public void TheNoticeBoardBringsAMember()
    {
        // The guild is new and has no members but its master, so whoever applies has come through
        // the advertising.
        using var world = new TestWorld("porter");
        using var master = new LocalWorldPlayer(world).Enter();
        Assert.Equal(ERR_SUCCESS, Found(master, "DryBoots"));
        Assert.Equal(ERR_SUCCESS, Advertise());
        master.Expect(Protocol.SC_GUILD_JOIN_ASK_NEW_ACK);
        Guild guild = master.Hero.Guild!;
        // Single also checks that one payment brings no more than one applicant.
        uint guest = guild.Applicants.Single().Uid;
        Assert.Equal(ERR_SUCCESS, Admit(master, guild.Uid, guest));
        // The neighbour may belong to this guild only, and must have left no trace in another.
        Assert.Equal([guild], world.World.Guilds.All.FindAll(other => other.Find(guest) != null));

        // Admits one neighbour after another until an attempt brings nobody. It ends because each
        // round takes one away from those who could still come.
        for (Attract(); guild.Applicants.Count > 0; Attract())
        {
            Admit(master, guild.Uid, guild.Applicants[0].Uid);
        }
        // Ends the advertising that is still running, so that the refusal below can only be due to
        // the lack of neighbours.
        guild.PromotedUntil = 0;
        Assert.Equal(ERR_GUILD_RECOMMEND_RESERVE_FULL, Advertise()); // no neighbour is left who could join
        // Whoever is sent away is free again and becomes the only one who can be attracted.
        Assert.Equal(ERR_SUCCESS, Ban(master, guild.Uid, guest));
        Attract();
        Assert.Equal(guest, guild.Applicants.Single().Uid); // otherwise the advertising would have no effect from now on

        void Attract() => world.World.Get<GuildRequests>().Attract(guild);
        Protocol.ErrorCode Advertise() =>
            Ask(master, Protocol.CS_GUILD_RECOMMEND_REGIST_REQ, Protocol.SC_GUILD_RECOMMEND_REGIST_ACK, static msg => msg.Add(1));
    }

    /// <summary>A neighbour joined a second guild while leading the first, which was left without a master.</summary>
    [Fact]
    public void ANeighbourWhoHasJoinedAsksNobodyElse()
    {
        // The same neighbour applies to two guilds. Once the first has admitted them, their
        // application to the second must be gone.
        using var world = new TestWorld("porter");
        using var first = new LocalWorldPlayer(world, "first").Enter();
        using var second = new LocalWorldPlayer(world, "second").Enter();
        Assert.Equal([ERR_SUCCESS, ERR_SUCCESS], [Found(first, "DryBoots"), Found(second, "WetBoots")]);
        Guild[] guilds = [first.Hero.Guild!, second.Hero.Guild!];
        Array.ForEach(guilds, world.World.Get<GuildRequests>().Attract);
        uint guest = guilds[0].Applicants.Single().Uid;
        // Both guilds have to be waiting for the same person, otherwise the results below would
        // prove nothing.
        Assert.Equal(guest, guilds[1].Applicants.Single().Uid);
        // The elements are evaluated in order, so the first guild admits the guest before the
        // second one tries.
        Assert.Equal([ERR_SUCCESS, ERR_NO_GUILD_SUBSCRIBE], [Admit(first, guilds[0].Uid, guest), Admit(second, guilds[1].Uid, guest)]);
    }

    /// <summary>When a neighbour becomes master, they have to take care of wars and applications.</summary>
    [Fact]
    public void AGuildThatWasHandedToANeighbourGoesOn()
    {
        // After the change of master, no player decides for this guild any more. What happens from
        // then on has to be done by the neighbour who leads it.
        const uint Weir = 10199, Bend = 10111;
        using var world = new TestWorld("porter");
        using var player = new LocalWorldPlayer(world).Enter();
        Assert.Equal(ERR_SUCCESS, Found(player, "DryBoots"));
        Guild guild = player.Hero.Guild!;
        world.World.Get<GuildRequests>().Attract(guild);
        uint next = guild.Applicants.Single().Uid;
        Assert.Equal(ERR_SUCCESS, Admit(player, guild.Uid, next));
        // The new master must be a member already, which is why the neighbour is admitted before.
        Assert.Equal(ERR_SUCCESS,
            Ask(player, Protocol.CS_GUILD_MASTER_CHANGE_REQ, Protocol.SC_GUILD_MASTER_CHANGE_ACK, msg => msg.Add(next)));
        foreach (string word in (string[])["guild level 3", "castle war", "castle close", "domain next", "domain next"])
        {
            // Each word has to be understood, and then a second passes in which the neighbour can
            // act. The order follows the course of the wars.
            Assert.True(world.Answers.Run(word));
            world.World.Pass(1);
        }
        // No player has bid for the castle, so the guild can only be among its attackers through
        // its new master.
        Assert.Contains(guild.Uid, world.World.Get<Castles>().Attackers(Weir));
        player.GoTo(Bend, 0);

        Assert.Equal(ERR_SUCCESS, Ask(player, Protocol.CS_GUILD_LEAVE_REQ, Protocol.SC_GUILD_LEAVE_ACK));
        // Moves the time of leaving back by the whole delay, so the player can apply at once
        // without the clock being changed for everybody.
        player.Hero.Character.LeftGuild -= world.World.Guilds.Tables.Rules.ReJoin_delay;
        Assert.Equal(ERR_SUCCESS, Apply(player, guild.Uid));
        // This time, nobody sends an answer to the application by hand. The message comes when the
        // neighbour has admitted the player.
        player.Expect(Protocol.SC_GUILD_MYINFO_ACK);
        Assert.Same(guild, player.Hero.Guild);
    }

    /// <summary>Two guilds that had asked each other for an alliance both had to answer as well.</summary>
    [Fact]
    public void GuildsThatAskEachOtherAreAllies()
    {
        // The other guild has already asked for an alliance when the world begins. The player's
        // own question therefore has to count as an answer.
        const uint SoupGuild = 703;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild other = world.World.Guilds.Find(SoupGuild)!;
        Assert.Contains(player.Hero.Guild!.Uid, other.Asked);
        player.Send(Protocol.CS_GUILD_ALLIANCE_ASKDEL_REQ, static msg =>
        {
            msg.Add(SoupGuild);
            msg.Add(0);
            msg.Add(0);
            msg.Add(0);
            msg.Add("", CNetData.MAX_GUILD_NAME_SIZE);
        });
        // Only the player's guild has sent a request here, and yet the alliance exists at once.
        Assert.Contains(SoupGuild, player.Hero.Guild.Allies);
        // The question is settled and must not wait in the list any longer.
        Assert.Empty(other.Asked);
    }

    /// <summary>Two guilds that had invited each other to a common chat were both waiting for an answer.</summary>
    [Fact]
    public void GuildsThatInviteEachOtherToChatDoSo()
    {
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var player = new LocalWorldPlayer(world).Enter();
        // Both players begin in the same guild, so the friend has to leave and found one before
        // there are two guilds to invite each other.
        world.World.Guilds.Leave(friend.Hero.Guild!, friend.Hero.Id);
        world.World.Guilds.Found("Trio", 1, friend.Hero);
        (Guild mine, Guild theirs) = (player.Hero.Guild!, friend.Hero.Guild!);
        // An alliance is entered on both sides. It is written directly, because this test is only
        // about the chat.
        mine.Allies.Add(theirs.Uid);
        theirs.Allies.Add(mine.Uid);
        player.Send(Protocol.CS_GAC_INVITE_REQ, msg => msg.Add(theirs.Uid));
        // The second invitation crosses the first one and has to be taken as consent to it.
        friend.Send(Protocol.CS_GAC_INVITE_REQ, msg => msg.Add(mine.Uid));
        player.Expect(Protocol.SC_GAC_ACCEPT_NOTI);
        // The guild that invited first is the host, also for the other one.
        Assert.Equal((int)mine.Uid, world.World.Get<GuildChatRequests>().HostOf(theirs));
    }

    [Fact]
    public void ThreeGiftsADayAreEnough()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        // Sends four gifts, numbered from 0 to 3. The first three are accepted and the last is one
        // too many.
        for (int gift = 0; gift <= 3; gift++)
        {
            player.Send(Protocol.CS_GUILD_DONATION_REQ, static msg => msg.Add(0));
            CNetMsg answer = player.Expect(Protocol.SC_GUILD_DONATION_ACK);
            (_, _) = (answer.GetInt(), answer.GetInt());
            // The result is the third number of this answer, so neither Ask nor OfGuild can read
            // it.
            Assert.Equal(gift < 3 ? ERR_SUCCESS : ERR_GUILD_MAX_DONATION_CNT, (Protocol.ErrorCode)answer.GetInt());
        }
    }

    /// <summary>The server keeps the diamonds of a bid, so a higher one only costs the difference.</summary>
    [Fact]
    public void AHigherBidCostsTheDifference()
    {
        // The player begins with 5000 diamonds. A bid of 100 leaves 4900, and raising it to 300
        // only takes the missing 200, which leaves 4700 and not 4600.
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_GUILDAUCTION_LIST_REQ);
        CNetData.GuildAuctionInfo lot = player.Expect(Protocol.SC_GUILDAUCTION_LIST_ACK).GetList<CNetData.GuildAuctionInfo>()
            .First(static lot => lot.m_byState == (byte)CNetData.E_GuildAuctionState.e_GuildAuctionState_Start);
        Assert.Equal(ERR_SUCCESS, Bid(player, lot, 100));
        Assert.Equal(4900, Diamonds(player));
        // The same amount again isn't a higher bid and is refused.
        Assert.Equal(ERR_GUILD_AUCTION_BID_CASH, Bid(player, lot, 100));
        Assert.Equal(ERR_SUCCESS, Bid(player, lot, 300));
        Assert.Equal(4700, Diamonds(player));
    }

    /// <summary>If two players had the same ready-made character, the guild's auction contained each item twice.</summary>
    [Fact]
    public void AGuildBeginsOnlyOnce()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild guild = player.Hero.Guild!;
        (guild.Fund, int lots, int grudges) = (7, guild.Lots.Count, guild.Grudges.Count);
        // The second player has the same ready-made character and comes into a guild that has
        // already begun.
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        // The fund was set to 7 as a mark: if the guild were set up again, it would be
        // overwritten. The numbers of lots and grudges would show additions.
        Assert.Equal((guild, 7, lots, grudges), (friend.Hero.Guild, guild.Fund, guild.Lots.Count, guild.Grudges.Count));
    }

    /// <summary>If a member leaves the guild, their bids have to be removed. Otherwise the others would have to exceed them.</summary>
    [Fact]
    public void WhoeverLeavesTakesTheirBidsAlong()
    {
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var player = new LocalWorldPlayer(world).Enter();
        player.Send(Protocol.CS_GUILDAUCTION_LIST_REQ);
        CNetData.GuildAuctionInfo lot = player.Expect(Protocol.SC_GUILDAUCTION_LIST_ACK).GetList<CNetData.GuildAuctionInfo>()
            .First(static lot => lot.m_byState == (byte)CNetData.E_GuildAuctionState.e_GuildAuctionState_Start);
        // Read before the bid, so the test can tell whether leaving brings back the whole amount.
        int diamonds = friend.Hero.Account.Diamonds;
        Assert.Equal(ERR_SUCCESS, Bid(player, lot, 100));
        // The friend now leads with 400. After they leave, the player's 100 has to be the highest
        // bid again.
        Assert.Equal(ERR_SUCCESS, Bid(friend, lot, 400));
        Assert.Equal(ERR_SUCCESS, Ask(friend, Protocol.CS_GUILD_LEAVE_REQ, Protocol.SC_GUILD_LEAVE_ACK));
        Assert.Equal(diamonds, friend.Hero.Account.Diamonds);
        // The player must hear of it, because the price in an open window has fallen.
        player.Expect(Protocol.SC_GUILDAUCTION_READY_ACK);
        // 101 is only enough if the 400 have been removed.
        Assert.Equal(ERR_SUCCESS, Bid(player, lot, 101));
    }

    /// <summary>When a guild was disbanded, its master got the diamonds back, although hired helpers were still paid.</summary>
    [Fact]
    public void AGuildThatOwesItsHelpersCantBeDisbanded()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild guild = player.Hero.Guild!;
        // The other members are removed, so they can't be a reason to refuse the disbanding.
        guild.Members.RemoveAll(member => member.Uid != player.Uid);
        // Diamonds held for helpers block the disbanding. Once the amount is zero, the same
        // request succeeds, which shows that nothing else was in the way.
        guild.HeldForHelpers = 50;
        Assert.Equal(ERR_IS_ING_SIEGEWARFARE, Ask(player, Protocol.CS_GUILD_DISBAND_REQ, Protocol.SC_GUILD_DISBAND_ACK));
        guild.HeldForHelpers = 0;
        Assert.Equal(ERR_SUCCESS, Ask(player, Protocol.CS_GUILD_DISBAND_REQ, Protocol.SC_GUILD_DISBAND_ACK));
    }

    /// <summary>In a guild led by a neighbour, members never got the gifts for paid upkeep, because they couldn't pay it themselves.</summary>
    [Fact]
    public void TheUpkeepOfANeighboursGuildEarnsItsMembersGifts()
    {
        // The hand belongs to a guild that a neighbour leads. The player sends no payment in this
        // test, so a letter can only come from what the neighbour paid.
        using var world = new TestWorld("hand");
        using var player = new LocalWorldPlayer(world).Enter();
        for (int week = 0; week < 3; week++)
        {
            // Moves the clock on by 604,800 seconds, which is one week, and lets the guild
            // services look at the new time once.
            ServerClock.Set(ServerClock.Now + (7 * 24 * 3600));
            world.World.Get<GuildServiceRequests>().Tick(0);
        }
        Assert.Contains(player.Hero.Character.Letters!, static letter => letter.Memo == "post_guild_upkeep");
    }

    /// <summary>Absent players have to get what they have won or paid for.</summary>
    [Fact]
    public void WhatWasPaidForWaitsForWhoeverIsAway()
    {
        // The player pays for upkeep, two lamps and a bid, and then leaves. The auction ends
        // during the absence, and the rest is checked through the old hero and a new connection.
        using var world = new TestWorld("captain");
        Hero hero;
        using (var player = new LocalWorldPlayer(world).Enter())
        {
            // Kept beyond the block, because the letter is looked for in this character while no
            // player is connected.
            hero = player.Hero;
            // The upkeep is paid before the lamps are bought. The second purchase has the number
            // 2, and the same places of the table are checked at the end.
            Assert.Equal(ERR_SUCCESS, Ask(player, Protocol.CS_GUILD_UPKEEPGOLD_PAY_REQ, Protocol.SC_GUILD_UPKEEPGOLD_PAY_ACK));
            Assert.Equal(ERR_SUCCESS,
                OfGuild(player, Protocol.CS_GUILD_PREMIUMBUFF_BUY_REQ, Protocol.SC_GUILD_PREMIUMBUFF_BUY_ACK, 0, 0, 0));
            Assert.Equal(ERR_SUCCESS,
                OfGuild(player, Protocol.CS_GUILD_PREMIUMBUFF_BUY_REQ, Protocol.SC_GUILD_PREMIUMBUFF_BUY_ACK, 2, 0, 0));
            player.Send(Protocol.CS_GUILDAUCTION_LIST_REQ);
            CNetData.GuildAuctionInfo lot = player.Expect(Protocol.SC_GUILDAUCTION_LIST_ACK).GetList<CNetData.GuildAuctionInfo>()
                .First(static lot => lot.m_byState == (byte)CNetData.E_GuildAuctionState.e_GuildAuctionState_Start);
            Assert.Equal(ERR_SUCCESS, Bid(player, lot, 100));
            player.Expect(Protocol.SC_GUILDAUCTION_BID_ACK); // another member bids more, once
            Assert.Equal(ERR_SUCCESS, Bid(player, lot, 300));
        }
        // 200 single seconds, so that everything that happens at intervals has its turn before the
        // auction is looked at.
        for (int second = 0; second < 200; second++)
        {
            world.World.Pass(1);
        }
        // The letter has to last for more than a week, so that somebody who is away for some days
        // still finds it.
        Assert.Contains(hero.Character.Letters!,
            static letter => letter.Memo == "post_guild_auction" && letter.Ends > ServerClock.Now + Letter.Week);
        using var again = new LocalWorldPlayer(world).Enter();
        again.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ);
        // The player has a new hero object. The lamps below therefore had to be put on it anew and
        // were not just left over.
        Assert.NotSame(hero, again.Hero);
        List<(uint Buff, int Level)> lamps = world.World.Guilds.Tables.Lamps;
        // the lamps have been burning during the absence
        Assert.All([lamps[0].Buff, lamps[2].Buff], buff =>
            Assert.InRange(again.Hero.Effects.Told.Single(lamp => lamp.m_nBuffIdx == buff).m_RemainTime - ServerClock.Now, 3000, 3600));
    }

    /// <summary>Players who were outbid while they were away got their diamonds back without an explanation.</summary>
    [Fact]
    public void ABidThatLostComesBackWithALetter()
    {
        // The friend bids 100 and leaves, and then the player bids more. The friend's diamonds
        // have to come back by letter, with the amount in it.
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        CNetData.GuildAuctionInfo lot;
        Character away;
        using (var friend = new LocalWorldPlayer(world, "friend").Enter())
        {
            friend.Send(Protocol.CS_GUILDAUCTION_LIST_REQ);
            lot = friend.Expect(Protocol.SC_GUILDAUCTION_LIST_ACK).GetList<CNetData.GuildAuctionInfo>()
                .First(static lot => lot.m_byState == (byte)CNetData.E_GuildAuctionState.e_GuildAuctionState_Start);
            Assert.Equal(ERR_SUCCESS, Bid(friend, lot, 100));
            // The hero goes with the connection, but the character is still needed to read its
            // letters.
            away = friend.Hero.Character;
        }
        Assert.Equal(ERR_SUCCESS, Bid(player, lot, 4000));
        // Lets the auction run to its end while the friend is away.
        for (int second = 0; second < 200; second++)
        {
            world.World.Pass(1);
        }
        Assert.Contains(away.Letters!,
            static letter => letter is { Memo: "post_bid_back", Kind: CNetData.EPostAttachType.PAT_CASH, Value: 100 });
    }

    /// <summary>The master changes each of the guild's settings; the same request of a member changes nothing.</summary>
    [Fact]
    public void AGuildIsArrangedByItsMasterOnly()
    {
        // One row for each setting: the request, what is written into it, and a function that
        // reads the present value from the guild.
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild guild = player.Hero.Guild!;
        // Without this mark, the guild would have no cause to change its name, and the last row
        // below couldn't be checked.
        guild.NeedsName = true;
        (int Request, Action<CNetMsg> Fill, Func<object> Set)[] settings =
        [
            (Protocol.CS_GUILD_INTRO_UPDATE_REQ,
                static msg => msg.Add("Soup", CNetData.MAX_GUILD_GREETING_SIZE), () => guild.Introduction),
            (Protocol.CS_GUILD_NOTICE_UPDATE_REQ, static msg => msg.Add("More", CNetData.MAX_GUILD_NOTICE_SIZE), () => guild.Notice),
            (Protocol.CS_GUILD_MARK_UPDATE_REQ, static msg => msg.Add((short)1), () => guild.Mark),
            (Protocol.CS_GUILD_JOINTYPE_REQ, msg => msg.Add((byte)EGuildJoinType.AUTO_JOIN), () => guild.Joining),
            (Protocol.CS_GUILD_NAME_CHANGE_REQ, static msg => msg.Add("Ladles", CNetData.MAX_GUILD_NAME_SIZE), () => guild.Name),
        ];
        Assert.All(settings, setting =>
        {
            // Read before the first request. Both requests are compared with this value.
            object before = setting.Set();
            // The member has to come first. After the master's change, the value would differ from
            // the old one also for a member who was refused.
            foreach (EGuildUserPosition position in (EGuildUserPosition[])[EGuildUserPosition.GUP_MEMBER, EGuildUserPosition.GUP_MASTER])
            {
                bool may = position == EGuildUserPosition.GUP_MASTER;
                // The same player plays both parts, and only their position in the guild is
                // changed.
                guild.Find(player.Uid)!.Position = position;
                player.Send(setting.Request, setting.Fill);
                bool granted = player.Expect(OpenRequests.AnswerTo(setting.Request)).GetInt() == 0;
                // The answer and the guild itself must agree: for a member refused and unchanged,
                // for the master granted and changed.
                Assert.Equal((may, may), (granted, !setting.Set().Equals(before)));
            }
        });
    }

    /// <summary>Gifts come by mail, because items in the bag don't show who they are from.</summary>
    [Fact]
    public void PresentsAreForThoseWhoHelped()
    {
        // The friend has given something to the guild and the player hasn't. A present for both
        // may only reach the friend, and only that one may be paid for.
        using var world = new TestWorld("captain");
        using var friend = new LocalWorldPlayer(world, "friend").Enter();
        using var player = new LocalWorldPlayer(world).Enter();
        friend.Send(Protocol.CS_GUILD_DONATION_REQ, static msg => msg.Add(0));
        player.Send(Protocol.CS_GUILD_PRESENT_LIST_REQ);
        CNetMsg list = player.Expect(Protocol.SC_GUILD_PRESENT_LIST_ACK);
        (_, _, uint goods) = (list.GetInt(), list.GetInt(), list.GetUint());
        long fund = player.Hero.Guild!.Fund;
        player.Send(Protocol.CS_GUILD_PRESENT_BUY_REQ, msg =>
        {
            msg.Add(goods);
            msg.Add(2);
            msg.Add(player.Uid); // this member did nothing for the guild this week
            msg.Add(friend.Uid);
        });
        CNetMsg answer = player.Expect(Protocol.SC_GUILD_PRESENT_BUY_ACK);
        // Two successful results, and then the number of presents that were really sent: one of
        // two.
        Assert.Equal((0, 0, 1), (answer.GetInt(), answer.GetInt(), answer.GetInt()));
        Assert.Equal("post_guild_present", friend.Expect(Protocol.SC_POST_BOX_ADD_NOTI).Get<CNetData.CPostBoxData>().m_chMemo);
        // The price comes from the shop's row for this article. Single demands that there is just
        // one such row.
        int price = player.Hero.Zone.Data.StoreGoods.Values
            .SelectMany(static rows => rows)
            .Single(row => row.Store_Item_ID == goods).Money_Value;
        Assert.Equal(fund - price, player.Hero.Guild!.Fund);
    }

    /// <summary>A raid has to be possible at the same time each day, and not only a day after the end of the last one.</summary>
    [Fact]
    public void ARaidCanBeCalledAgainOnTheNextDay()
    {
        // The beginning of the present day: if 14 of its 24 hours are left, this is 10 hours ago.
        long morning = ServerClock.Now + Purchases.SecondsLeftToday - GuildBook.Day;
        // Both raids ended less than about a day ago. The one that ended a minute before the day
        // began no longer rests, the one that ended a minute after it does.
        Assert.Equal([false, true], new[] { morning - 60, morning + 60 }.Select(static end => new GuildRaid(0, end, Cleared: true).Rests));
    }

    /// <summary>From the rented hall to the reward of a raid, which is given once. Players with a lost connection have to be told the result.</summary>
    [Theory]
    [InlineData("win", 0)]
    [InlineData("end", (int)ERR_GUILDRAID_FAIL_OVERTIME)]
    public void ThroughTheHallToTheRaid(string end, int result)
    {
        // Runs once for a won raid and once for one whose time is over. Up to the return after the
        // lost connection both are alike, and only a victory goes on to the reward.
        const uint Hall = 60101, Committee = 60801;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        // Without a rented hall, neither the hall nor a raid is open to the player.
        Assert.Equal(ERR_NO_GUILD_AGIT, Choose(Hall));
        Assert.Equal(ERR_NO_GUILD_AGIT, Open());
        Assert.Equal(ERR_SUCCESS, OfGuild(player, Protocol.CS_GUILD_AGIT_BUY_REQ, Protocol.SC_GUILD_AGIT_BUY_ACK, 0));
        // With the hall rented, the error changes: what is missing now is a raid that has been
        // opened.
        Assert.Equal(ERR_GUILD_RAID_NOT_EXIST, Choose(Committee));
        Assert.Equal(ERR_SUCCESS, Open());
        // The way to the raid leads through the hall, so both moves are needed, in this order.
        player.GoTo(Hall, 0);
        player.GoTo(Committee, 0);
        world.Answers.Run($"raid {end}");
        Assert.Equal(result, player.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt());
        // the connection was lost at this moment
        player.Send(Protocol.CS_ZONE_RECOVER_REQ, static msg => LocalWorldPlayer.Wish(msg, Committee, -1));
        player.Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, static msg => { msg.Add(Committee); msg.Add(0L); });
        // The result has already been told once. It must come again, because the client may have
        // lost it together with the connection.
        Assert.Equal(result, player.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt());
        if (result != 0)
        {
            return;
        }
        // Winning a second time must have no effect: no new raid can be opened, and no further
        // result is sent.
        world.Answers.Run("raid win");
        Assert.Equal(ERR_GUILD_RAID_NOT_EXIST, Open());
        // Holds only because the two results awaited above are no longer among the seen messages.
        Assert.DoesNotContain(player.Seen, static msg => msg.MsgID == Protocol.SC_ZONE_CLEAR_ACK);
        // The player is disposed here to end the connection, and once more by the using
        // declaration at the end.
        player.Dispose();
        using LocalWorldPlayer anew = new LocalWorldPlayer(world).Enter();
        Assert.Equal(result, anew.Expect(Protocol.SC_ZONE_CLEAR_ACK).GetInt()); // the player had closed the game at the end

        // OfGuild takes int values, so the number of the map has to be cast.
        Protocol.ErrorCode Open() =>
            OfGuild(player, Protocol.CS_GUILD_RAID_TIER_OPEN_REQ, Protocol.SC_GUILD_RAID_TIER_OPEN_ACK, (int)Committee);
        Protocol.ErrorCode Choose(uint map) => Ask(player, Protocol.CS_ZONE_SELECT_REQ, Protocol.SC_ZONE_SELECT_ACK, msg =>
        {
            msg.Add(map);
            msg.Add(0L);
        });
    }

    /// <summary>In the last raid, creatures were much too strong even for players of the highest level.</summary>
    [Fact]
    public void NoRaidIsHopelessForTheHighestLevel()
    {
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        int highest = player.Hero.Level;
        // Odds gets the creature's level minus the player's, so it is positive for creatures above
        // the highest level. Even those have to leave the player the full value of 1.
        Assert.All(world.World.Guilds.Tables.Raids.Keys.SelectMany(map => world.World.Get<Field>().Zone(map)!.Map.Herds),
            herd => Assert.Equal(1, Blows.Odds(herd.Level - highest)));
    }

    /// <summary>In a guild led by a neighbour, the neighbour does what only a master can do: bidding, renting the hall, opening raids and sharing the tax.</summary>
    [Fact]
    public void MembersOfANeighboursGuildMissNothing()
    {
        // The player is an ordinary member and sends no request that only a master may send. The
        // hall, the raid, the castle and the race must be there all the same.
        const uint Hall = 60101, Committee = 60801, Weir = 10199, Bend = 10111, Bridges = 3001;
        using var world = new TestWorld("hand");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild guild = player.Hero.Guild!;
        foreach (string word in (string[])
        [
            "guild age 2", "guild level 10", "race start", "castle war", "castle close",
            "domain next", "domain next", "bridges start", "bridges next", "bridges next",
        ])
        {
            // The second after each word lets the neighbour react before the next stage begins.
            // Without it, a stage could be over before the guild has taken part.
            Assert.True(world.Answers.Run(word));
            world.World.Pass(1);
        }
        Assert.Contains(guild.Uid, world.World.Get<Castles>().Attackers(Weir));
        Assert.Equal(ERR_SUCCESS, Ask(player, Protocol.CS_DOMAINWAR_MAP_ENTER_REQ, Protocol.SC_DOMAINWAR_MAP_ENTER_ACK));
        Assert.Equal(ERR_SUCCESS, Ask(player, Protocol.CS_ZONE_SELECT_REQ, Protocol.SC_ZONE_SELECT_ACK, static msg =>
        {
            msg.Add(Bridges);
            msg.Add(0L);
        }));
        Assert.True(guild.Races);

        // Gives the guild a domain directly, so that there is a tax to share whatever the wars
        // have brought.
        guild.Hold(Bend);
        // A whole division: 1000 gold for 30 members would be 33 each. The tax is read before it
        // is shared out, because it is still needed below.
        long tax = guild.TaxGold, share = tax / guild.Members.Count;
        // Wake is called by hand for the player, and the share arrives as a letter.
        world.World.Get<GuildFundRequests>().Wake(player.Hero);
        Assert.Contains(player.Hero.Character.Letters!, letter => letter.Memo == "post_domain" && letter.Value == share);
        player.Send(Protocol.CS_DOMAIN_WORLDMAP_INFO_REQ);
        CNetData.CDomainMapInfo[] domains = [.. player.Expect(Protocol.SC_DOMAIN_WORLDMAP_INFO_ACK).GetList<CNetData.CDomainMapInfo>()];
        // the window shows last week's tax, even after it was shared out
        Assert.Equal(tax, Assert.Single(domains, static domain => domain.m_nDomainIndex == Bend).m_lLastWeekTaxGold);
        world.World.Guilds.Castle(Weir)!.Take(guild.Uid);
        world.World.Get<Castles>().Wake(player.Hero);
        Assert.Contains(player.Hero.Character.Letters!, static letter => letter.Memo == "post_castle");

        // Both moves only work if the neighbour has rented the hall and opened the raid.
        player.GoTo(Hall, 0);
        player.GoTo(Committee, 0);
    }

    [Fact]
    public void AClosedPlaceForMissionsIsOpenedBeforeItIsFilled()
    {
        // Places are counted from zero, so the fifth has the number 4.
        const int Fifth = 4, OneMoreFare = 3007;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        // The same request succeeds at the end, so the place, and not the mission, is the reason
        // for this refusal.
        Assert.Equal(ERR_WRONG_PARAMETER,
            OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_ADD_REQ, Protocol.SC_GUILD_SHAREMISSION_ADD_ACK, Fifth, OneMoreFare));
        Assert.Equal(ERR_SUCCESS,
            OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_SLOT_OPEN_REQ, Protocol.SC_GUILD_SHAREMISSION_SLOT_OPEN_ACK, Fifth));
        // a place is only paid for once
        Assert.Equal(ERR_WRONG_PARAMETER,
            OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_SLOT_OPEN_REQ, Protocol.SC_GUILD_SHAREMISSION_SLOT_OPEN_ACK, Fifth));
        Assert.Equal(ERR_SUCCESS,
            OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_ADD_REQ, Protocol.SC_GUILD_SHAREMISSION_ADD_ACK, Fifth, OneMoreFare));
    }

    /// <summary>
    /// The reward depends on the member's place and on the guild's place and tier. It is given once, also if the week ends before
    /// the player has collected it.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheRacePaysByPlace(bool fetches)
    {
        // Adds up to 140 coins: 20 for the member's place, 50 for the guild's, 50 for the flame
        // and 20 for the mission. The sum is the same whether the player collects it or gets it by
        // mail.
        const int First = 0, MudPatrol = 3001, SeventhPlace = 20, ThirdGuild = 50, Flame = 50, MissionPays = 20, MissionScores = 10;
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        world.Answers.Run("race start");
        Assert.Equal(ERR_SUCCESS, Ask(player, Protocol.CS_GUILD_RACE_APPLY_REQ, Protocol.SC_GUILD_RACE_APPLY_ACK));
        Assert.Equal(ERR_SUCCESS,
            OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_ADD_REQ, Protocol.SC_GUILD_SHAREMISSION_ADD_ACK, First, MudPatrol));
        world.Answers.Run("guild missions");
        player.Expect(Protocol.SC_GUILD_RACE_POINT_ACK);
        // The reward can't be collected while the race is still running.
        Assert.Equal(ERR_GUILD_RACE_INVALID_STATE, Collect());
        world.Answers.Run("race end");
        // The race is over, but the player has done nothing for the guild. The donation in the
        // next line changes that.
        Assert.Equal(ERR_GUILD_RACE_REWARD_MIN_CONTRIBUTEPOINT, Collect());
        player.Send(Protocol.CS_GUILD_DONATION_REQ, static msg => msg.Add(0));
        Purse purse = player.Hero.Purse;
        // Read after the donation, so that only the rewards lie between this amount and the one at
        // the end.
        long coins = purse[EPropertType.GUILD_COIN];
        if (fetches)
        {
            Assert.Equal(ERR_SUCCESS, Collect());
            // no further message is shown for this reward
            Assert.DoesNotContain(player.Seen,
                static msg => msg.MsgID == Protocol.SC_PLAYER_MY_EXP_INFO_ACK && new CNetMsg(msg).GetInt() == (int)ExpMoneyAddType.ET_SVR);
            // The reward is given once, and asking again gets a different error.
            Assert.Equal(ERR_GUILD_RACE_REWARD_TAKE, Collect());
            Assert.Equal(ERR_SUCCESS,
                OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_REWARD_REQ, Protocol.SC_GUILD_SHAREMISSION_REWARD_ACK, First));
        }
        // Sets the stored weeks to a past one for all guilds, so that the week counts as over
        // without the clock being moved.
        world.World.Guilds.All.ForEach(static guild => (guild.RaceWeek, guild.TaskWeek) = (0, 0));
        // The next request that looks at the missions notices the new week and sends what hasn't
        // been collected: two letters, one for the race and one for the mission.
        OfGuild(player, Protocol.CS_GUILD_SHAREMISSION_LIST_REQ, Protocol.SC_GUILD_SHAREMISSION_LIST_ACK);
        // sent by mail, because coins without an explanation weren't understood
        Assert.Equal(fetches ? 0 : 2, (player.Hero.Character.Letters ?? []).Count(static letter => letter.Memo == "post_left"));
        // Sent in both cases. If everything was collected before, the box is empty and the coins
        // must stay as they are.
        player.Send(Protocol.CS_POST_BOX_RECEIVE_ALL_REQ, static _ => { });
        player.Expect(Protocol.SC_POST_BOX_RECEIVE_ALL_ACK);
        // all in the currency that the guild's shop takes
        Assert.Equal(coins + SeventhPlace + ThirdGuild + Flame + MissionPays, purse[EPropertType.GUILD_COIN]);
        // The record is built anew from the member, so it shows the points after the change of
        // week.
        CNetData.CGuildMember me = GuildRecords.Member(player.Hero.Guild!.Find(player.Uid)!, null);
        // the week's points begin again, but not the total
        Assert.Equal((MissionScores, 0), (me.m_lContentPointTotal, me.m_lContentPointThisWeek));

        Protocol.ErrorCode Collect() => Ask(player, Protocol.CS_GUILD_RACE_REWARD_REQ, Protocol.SC_GUILD_RACE_REWARD_ACK);
    }

    /// <summary>Fights against players of hostile guilds count for the guild, because some gifts require them.</summary>
    [Fact]
    public void AFoeBeatenIsAServiceToTheGuild()
    {
        // The player beats one rival from each other guild, but only the first of these guilds is
        // an enemy. The points may rise by 10 once.
        using var world = new TestWorld("captain");
        using var player = new LocalWorldPlayer(world).Enter();
        Guild guild = player.Hero.Guild!;
        uint[] others = [.. world.World.Guilds.All.Where(other => other != guild).Select(static other => other.Uid)];
        (guild.Enemies, long before) = ([others[0]], Me().m_nContributePoint);
        foreach (uint other in others)
        {
            world.World.Get<GuildRelationRequests>()
                .Fell(player.Hero, new Rival(1, player.Hero.Zone.Data, 10, 2, player.Hero.Position) { Guild = other });
        }
        Assert.Equal((10, before + 10), (Me().m_lContributePointEnemyGuildPKThisweek, Me().m_nContributePoint));

        // Builds the record again at each call, so the values before and after the fights can be
        // compared.
        CNetData.CGuildMember Me() => GuildRecords.Member(guild.Find(player.Uid)!, null);
    }

    /// <summary>There have to be enough missions for all places, because the same one can't run twice.</summary>
    [Fact]
    public void EveryPlaceForAMissionCanBeFilled()
    {
        using var world = new TestWorld("captain");
        GuildTables tables = world.World.Guilds.Tables;
        // Counts the places in each group and compares them with the missions for that group: five
        // places need at least five missions.
        Assert.All(tables.Slots.Values.CountBy(static slot => slot.GroupId),
            group => Assert.InRange(group.Value, 1, tables.Missions.Values.Count(mission => mission.SlotGroup == group.Key)));
    }

    /// <summary>Sends a request that begins with the player's number, and reads an answer with the result as its second value.</summary>
    private static Protocol.ErrorCode OfGuild(LocalWorldPlayer player, int request, int answer, params int[] numbers)
    {
        // The numbers are written as int values after the player's number and a zero. An answer
        // with its result in another position can't be read with this helper.
        player.Send(request, msg =>
        {
            msg.Add(player.Uid);
            msg.Add(0u);
            Array.ForEach(numbers, msg.Add);
        });
        CNetMsg told = player.Expect(answer);
        told.GetInt();
        return (Protocol.ErrorCode)told.GetInt();
    }

    /// <summary>
    /// For answers that begin with the result. Without a fill, the request is sent empty.
    /// </summary>
    private static Protocol.ErrorCode Ask(LocalWorldPlayer player, int request, int answer, Action<CNetMsg>? fill = null)
    {
        player.Send(request, fill);
        return (Protocol.ErrorCode)player.Expect(answer).GetInt();
    }

    private static Protocol.ErrorCode Found(LocalWorldPlayer player, string name) =>
        Ask(player, Protocol.CS_GUILD_CREATE_REQ, Protocol.SC_GUILD_CREATE_ACK, msg =>
        {
            msg.Add(name, CNetData.MAX_GUILD_NAME_SIZE);
            // The cast decides how wide the value is in the message. A plain 1 would be written as
            // an int.
            msg.Add((short)1);
        });

    /// <summary>
    /// Success only means that the application has arrived. Membership follows when a master admits
    /// the player.
    /// </summary>
    private static Protocol.ErrorCode Apply(LocalWorldPlayer player, uint guild) =>
        Ask(player, Protocol.CS_GUILD_SUBSCRIBE_ADD_REQ, Protocol.SC_GUILD_SUBSCRIBE_ADD_ACK, msg =>
        {
            msg.Add(guild);
            msg.Add("I have boots.", CNetData.MAX_GUILD_GREETING_SIZE);
        });

    /// <summary>
    /// Answers an application, which has to exist: otherwise the result is ERR_NO_GUILD_SUBSCRIBE.
    /// Success is also the result if the guest is turned away.
    /// </summary>
    private static Protocol.ErrorCode Admit(LocalWorldPlayer player, uint guild, uint guest, bool yes = true) =>
        Ask(player, Protocol.CS_GUILD_SUBSCRIBE_ANSWER_REQ, Protocol.SC_GUILD_SUBSCRIBE_ANSWER_ACK, msg =>
        {
            msg.Add(guild);
            msg.Add(guest);
            msg.Add(yes);
        });

    private static Protocol.ErrorCode Ban(LocalWorldPlayer player, uint guild, uint member) =>
        Ask(player, Protocol.CS_GUILD_MEMBER_BAN_REQ, Protocol.SC_GUILD_MEMBER_BAN_ACK, msg =>
        {
            msg.Add(guild);
            msg.Add(member);
        });

    /// <summary>
    /// The amount is the whole bid, and not what is added to an earlier one.
    /// </summary>
    private static Protocol.ErrorCode Bid(LocalWorldPlayer player, CNetData.GuildAuctionInfo lot, int diamonds) =>
        Ask(player, Protocol.CS_GUILDAUCTION_BID_REQ, Protocol.SC_GUILDAUCTION_BID_ACK, msg =>
        {
            msg.Add(diamonds);
            msg.Add(lot.m_lAuctionUID);
        });

    private static int Diamonds(LocalWorldPlayer player)
    {
        // Takes the newest totals the player was sent and reads a copy, so that the message itself
        // stays unread for later calls. There has to be at least one, otherwise Last throws.
        var totals = new CNetMsg(player.Seen.Last(static msg => msg.MsgID == Protocol.SC_PLAYER_MY_EXP_INFO_ACK));
        (_, _, _) = (totals.GetInt(), totals.GetLong(), totals.GetLong());
        return totals.GetInt();
    }

    /// <summary>
    /// Asks the server for the player's guild and returns its number, which is the second value
    /// after the result.
    /// </summary>
    private static uint Mine(LocalWorldPlayer player)
    {
        player.Send(Protocol.CS_GUILD_MYINFO_REQ);
        CNetMsg answer = player.Expect(Protocol.SC_GUILD_MYINFO_ACK);
        answer.GetInt();
        return answer.GetUint();
    }
}
