/*
 * Plays through messages about wars and guilds and checks what the client's data hold afterwards.
 * Long lists come in several messages with a mark on the last one, and the tests below pin down
 * when such a list replaces the old one, when it grows and when the rest of the game hears of it.
 * Small local functions write one kind of message each, so their lines have to keep the order of
 * the fields on the wire. State that belongs to a guild or an office must go when the player loses
 * it.
 */
using System.Reflection;
using static Tiv.CNetData;
using static Tiv.ETeamBattleState;

namespace Tiv;

/// <summary>Answers about wars, bosses and guilds.</summary>
public partial class AnswerTests
{
    /// <summary>
    /// Fields are found by their position alone. If a record grew or shrank by a single byte,
    /// everything behind it in a message would be misread.
    /// </summary>
    [Theory]
    [InlineData(nameof(DomainWarContributeInfo), 80)]
    [InlineData(nameof(SiegeWarContributeInfo), 96)]
    [InlineData(nameof(stMonarchWarTeamInfo), 78)]
    [InlineData(nameof(stMonarchWarDataInfo), 188)]
    [InlineData(nameof(stMonarchWarMember), 61)]
    [InlineData(nameof(stOccupyWarMember), 101)]
    [InlineData(nameof(stOccupyWarManagerMember), 64)]
    [InlineData(nameof(stOccupyWarData), 60)]
    [InlineData(nameof(stOccupyWarTotalResult), 296)]
    [InlineData(nameof(CWorldSiegeWarTeamInfo), 70)]
    [InlineData(nameof(CGuildRaceRankInfo), 42)]
    [InlineData(nameof(CGuildRaceMemberRank), 49)]
    [InlineData(nameof(CSiegeWarMercenaryApplicant), 13)]
    [InlineData(nameof(CSiegeWarMercenaryEmployment), 17)]
    public void ARecordHasItsSizeOnTheWire(string name, int size)
    {
        // The number of the message doesn't matter here, as only the length is looked at.
        var msg = new CNetMsg(1);
        // Records are named by text and looked up as nested types, public or not. Each needs a
        // constructor without parameters.
        Type record = typeof(CNetData).GetNestedType(name, BindingFlags.Public | BindingFlags.NonPublic)!;
        ((IWireRecord)Activator.CreateInstance(record)!).Add(msg);
        msg.GetBuffer(out ushort length);
        // The length includes the header, which isn't part of the record.
        Assert.Equal(size, length - PGNG.PACKET_HEADER_LENGTH);
    }

    /// <summary>
    /// Late joining is open up to and including second 300; from 301 on the state is DELAY unless
    /// the map allows joining later. The two wars differ at second 0, where the domain war still
    /// waits and the siege already plays. Second 1000 belongs neither to the play nor to the end.
    /// </summary>
    [Theory]
    [InlineData(-1, false, E_TEAM_BATTLE_WAIT, E_TEAM_BATTLE_WAIT)]
    [InlineData(0, false, E_TEAM_BATTLE_WAIT, E_TEAM_BATTLE_PLAY)]
    [InlineData(300, false, E_TEAM_BATTLE_PLAY, E_TEAM_BATTLE_PLAY)]
    [InlineData(301, false, E_TEAM_BATTLE_DELAY, E_TEAM_BATTLE_DELAY)]
    [InlineData(301, true, E_TEAM_BATTLE_PLAY, E_TEAM_BATTLE_PLAY)]
    [InlineData(1000, true, E_TEAM_BATTLE_NONE, E_TEAM_BATTLE_NONE)]
    [InlineData(1001, true, E_TEAM_BATTLE_END, E_TEAM_BATTLE_END)]
    public void AWarIsAsFarAsTheClockSays(int sinceStart, bool late, object domain, object siege)
    {
        const long Start = 1_000_000;
        GameTimer.SetServerTime(Start + sinceStart);
        // Without a map and times there is no war, whatever the clock says.
        Assert.Equal(E_TEAM_BATTLE_NONE, Data.DomainManager.ETeamBattleState);
        Data.DomainManager.m_nMapindex = Data.SiegeWarManager.m_nMapindex = 7;
        Data.SiegeWarManager.m_lSiegeChangeAtkDefStartTime = Start;
        // The start of play is the start time plus the wait: Start - 60 + 60, the same moment at
        // which the siege begins.
        Data.m_domainJoinInfo.Value = new CDomainJoinInfo
        {
            m_tDomainStartTime = Start - 60, m_nDomainWaitTime = 60, m_nDomainPlayTime = 1000, m_bDomainMapDelayJoin = late,
        };
        Data.m_SiegeWarJoinInfo.Value = new CSiegeWarJoinInfo
        {
            m_nSiegeWarStartTime = Start, m_nSiegeWarEndTime = Start + 1000, m_bSiegeWarMapDelayJoin = late,
        };
        Assert.Equal((domain, siege), (Data.DomainManager.ETeamBattleState, Data.SiegeWarManager.ETeamBattleState));
    }

    [Fact]
    public void RoundsAreToldOnceEverybodyWhoFightsIsKnown()
    {
        const int Red = 22;
        const int Blue = 21;
        int told = 0;
        // Counts news about rounds and ignores other news of this war.
        CNetHandler.s_Instance.MonarchWarTold.Add(news => told += news == CNetHandler.EMonarchWarNews.Rounds ? 1 : 0);
        Say(Protocol.SC_MONARCH_WAR_ROUND_INFO_ACK, static msg =>
        {
            msg.Add(1);
            msg.Add(1); // number of rounds
            msg.Add(3);
            msg.Add(1); // number of matches
            foreach (int number in (int[])[5, 19602, 3, 0, 0, 0, 0, 0]) // the time takes up two of these numbers
            {
                msg.Add(number);
            }
            new stMonarchWarTeamInfo { m_nTeamID = Red, m_nGuildID = 70 }.Add(msg);
            new stMonarchWarTeamInfo { m_nTeamID = Blue, m_nGuildID = 71 }.Add(msg);
        });
        // The first page of Red has one member and isn't the last, so the list is still open.
        Page(Red, last: false, new stMonarchWarMember { m_nPlayerID = 1, m_nKillCount = 2 });
        // Player 1 comes again and must not be listed twice. Both have two kills, so the damage
        // decides the order, and 4,000,000,000 is more than an int can hold.
        Page(Red, last: true, new stMonarchWarMember { m_nPlayerID = 2, m_nKillCount = 2, m_nDamagePoint = 4_000_000_000 },
            new stMonarchWarMember { m_nPlayerID = 1, m_nKillCount = 2, m_nDamagePoint = 5 });
        // Red is complete, but nothing is known about Blue yet.
        Assert.Equal(0, told);
        // A page without members still counts as the last one and completes the match.
        Page(Blue, last: true);
        Assert.Equal(1, told);
        Assert.Equal([2, 1], Data.MonarchWar.FindMatch(3, 5)!.m_TeamInfo_Red!.m_listMember.Select(static member => member.m_nPlayerID));
        // Guild 0 stands for no guild and must not be found among those that take part.
        Assert.Equal((3, 2, true, false),
            (Data.MonarchWar.GetLastRound(), Data.MonarchWar.GetRoundGuildCount(3),
                Data.MonarchWar.GetEntryGuildCheck(71), Data.MonarchWar.GetEntryGuildCheck(0)));

        // Writes the result, round 3, match 5, the team and the mark of the last page. Round and
        // match have to be the ones announced above, or the members would have no match to go to.
        void Page(int team, bool last, params stMonarchWarMember[] members) => Say(Protocol.SC_MONARCH_WAR_ROUND_MEMBER_INFO_ACK, msg =>
        {
            foreach (int number in (int[])[0, 3, 5, team, last ? 1 : 0])
            {
                msg.Add(number);
            }
            AddList(msg, members);
        });
    }

    /// <summary>If a list of guilds came in several messages, only the last one counted, and guilds from the others were told that their bid had failed.</summary>
    [Theory]
    [InlineData(7, true)]
    [InlineData(8, false)]
    public void GuildsWithAPlaceAreNamedInSeveralMessages(uint mine, bool hasPlace)
    {
        CWorldSiegeWar war = Data.WorldSiegeWar;
        State(EWorldSiegeWarState.BID);
        (Data.m_MyPlayer.m_nGuildUID, war.m_blSuccessBid) = (mine, true);
        Guilds(5, 6);
        Guilds(7);
        Assert.Equal([5, 6, 7], war.m_listEntryGuildInfo.Select(static guild => guild.m_UID));
        // While bids are still open, a guild that isn't in the list so far keeps its success,
        // since another message may name it.
        Assert.True(war.m_blSuccessBid);
        State(EWorldSiegeWarState.READY);
        // The change to READY is the moment of judgement: guild 7 is in the collected list and
        // keeps its place, guild 8 isn't and loses it.
        Assert.Equal((hasPlace, hasPlace), (war.HasPlace, war.m_blSuccessBid));

        void Guilds(params uint[] guilds) => Say(Protocol.SC_WORLD_SIEGE_WAR_WORLD_GUILD_INFO_NOTI, msg =>
        {
            msg.Add(0);
            AddList(msg, guilds.Select(static guild => new stWorldSiegeWarGuild { m_UID = guild }));
        });

        void State(EWorldSiegeWarState state) => Say(Protocol.SC_WORLD_SIEGE_WAR_STATE_NOTI, msg =>
        {
            msg.Add((int)state);
            msg.Add(0L);
            msg.Add(1);
            msg.Add(0);
        });
    }

    [Fact]
    public void TwoQuickQuestionsDontDoubleAList()
    {
        for (int answer = 0; answer < 2; answer++)
        {
            Page(last: false, 1, 2);
            Page(last: true, 3);
        }
        // The first page after a finished list starts a new one. Without that, the second answer
        // would make it 1, 2, 3, 1, 2, 3.
        Assert.Equal([1, 2, 3], Data.OccupyWar.m_listAllJoinedMember.Select(static member => member.m_nPlayerID));

        void Page(bool last, params int[] players) => Say(Protocol.SC_OCCUPY_WAR_MEMBER_LIST_ACK, msg =>
        {
            msg.Add(last ? 1 : 0);
            AddList(msg, players.Select(static player => new stOccupyWarReqInfo { m_nPlayerID = player }));
        });
    }

    [Fact]
    public void WhoeverLeavesAGuildTakesNothingOfItAlong()
    {
        Data.m_MyPlayer.m_nPlayerUID = 1;
        Say(Protocol.SC_GUILD_MYINFO_ACK, static msg =>
        {
            msg.Add(0);
            new CGuildMyInfo { m_nGuildUID = 70, m_strGuildName = "SlowBoat", m_byGuildUserPosition = 1 }.Add(msg);
        });
        // The second number marks a complete list. With 0, as in the next message, the members are
        // kept back.
        Say(Protocol.SC_GUILD_MEMBER_LIST_ACK, static msg =>
        {
            msg.Add(0);
            msg.Add(1);
            AddList(msg, [new CGuildMember { m_nPlayerUID = 1 }, new CGuildMember { m_nPlayerUID = 2 }]);
        });
        Assert.Equal((true, "SlowBoat", 2), (Data.IsGuildMaster(), Data.GetGuildName(), Data.m_dicGuildMember.Count));
        Say(Protocol.SC_GUILD_MEMBER_LIST_ACK, static msg =>
        {
            msg.Add(0);
            msg.Add(0);
            AddList(msg, [new CGuildMember { m_nPlayerUID = 3 }]);
        });
        // more messages follow, and an open list has to stay complete until then
        Assert.Equal([1, 2], Data.m_dicGuildMember.Keys.Select(static uid => (int)uid));

        (Data.m_nGuildJoin, Data.m_nGuild_Alliancejoin) = (1, 1);
        // These dots and the two counters above come from different sources, and leaving the guild
        // has to clear them all.
        UISignal.SetSignal(UISignal.ESignalType.Sub_GuildRevenge, true);
        UISignal.SetSignal(UISignal.ESignalType.Tap_GuildAuctionRecord, true);
        Data.m_listGuildMissionData[1004] = new CMissionProcessAuto(2003, EQuestMissionType.QMT_KILL, 1004);
        // An empty message breaks off at its first field. The guild has to be untouched then, so
        // nothing may be cleared before the whole message is read.
        Assert.Throws<CutOff>(() => Say(Protocol.SC_GUILD_LEAVE_ACK, static _ => { }));
        Assert.True(Data.IsGuild());
        // The result, the guild that was left and a time-sized number, all of which have to be
        // there.
        Say(Protocol.SC_GUILD_LEAVE_ACK, static msg => { msg.Add(0); msg.Add(70u); msg.Add(99L); });
        Assert.Equal((false, "", 0), (Data.IsGuild(), Data.GetGuildName(), Data.m_dicGuildMember.Count));
        Assert.Empty(Lit());
        Assert.Empty(Data.m_listGuildMissionData); // otherwise automatic fighting would continue with these missions
    }

    /// <summary>A former guild master was still asked about applicants and allies.</summary>
    [Fact]
    public void WhoeverHandsTheGuildOverIsAskedNoMore()
    {
        (Data.m_MyPlayer.m_nPlayerUID, Data.m_GuildMyData.m_nGuildMasterUIID) = (1, 1);
        (Data.m_nGuildJoin, Data.m_nGuild_Alliancejoin) = (1, 1);
        // The office passes from player 1 to player 2. The player is still a member, so the dots
        // have to go because of the lost office alone.
        Say(Protocol.SC_GUILD_MASTER_CHANGE_ACK, static msg =>
        {
            msg.Add(0);
            msg.Add(2u);
        });
        Assert.Empty(Lit());
    }

    /// <summary>A red dot that is set for several reasons has to disappear with the last one.</summary>
    [Fact]
    public void NothingShinesOnceABountyIsCollected()
    {
        // The message is sent twice with different amounts, so the second has to take back
        // whatever the first one lit.
        Owe(10);
        Assert.Contains(UISignal.ESignalType.Btn_PVP, Lit());
        Owe(0);
        Assert.Empty(Lit());

        void Owe(int diamonds) =>
            Say(Protocol.SC_PLAYER_WANTED_MY_INFO_ACK, msg => new CMyPkWantedData { nMyComplWantedCash = diamonds }.Add(msg));
    }
}
