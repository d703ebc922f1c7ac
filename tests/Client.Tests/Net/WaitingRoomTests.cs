/*
 * Tests how answers and notices about waiting rooms change the shared CNetData, and which news
 * they raise. Enter, Come and Say build messages by hand and run them through _answers without a
 * connection. Room 7 on map 50 is the player's own room throughout, and member n is called "Nr"
 * and n. A smaller test covers the days on which dungeons open.
 */
using System.Globalization;

namespace Tiv;

public class WaitingRoomTests
{
    private readonly AnswerTable _answers = new(next: false);
    private readonly List<CNetHandler.EWaitRoomNews> _news = [];

    private static CNetData.CStyleDungeonData Rooms => CNetData.s_Instance.StyleDungeonData;

    [Fact]
    public void ARoomIsKeptAsItsMembersComeAndGo()
    {
        CNetHandler.s_Instance.WaitRoomNews.Add(_news.Add);
        Enter(Protocol.SC_WAITROOM_CREATE_ACK, members: [1, 2]);
        Come(room: 7, player: 3);
        // Player 4 enters another room and must not appear among the members.
        Come(room: 8, player: 4);
        Assert.Equal([1u, 2u, 3u], Rooms.ListMyRoomMember.Select(static member => member.m_nCharUID));
        // The message names the new master only by number, so the name has to come from the member
        // list.
        Say(Protocol.SC_WAITROOM_MASTER_CHANGE_NOTI, static msg => { msg.Add(2u); msg.Add(50u); msg.Add(7); });
        Assert.Equal("Nr2", Rooms.MyRoomInfo.m_chMasterName);
        Say(Protocol.SC_WAITROOM_LEAVE_NOTI, static msg => { msg.Add(50u); msg.Add(7); msg.Add(1u); });
        Assert.Equal([2u, 3u], Rooms.ListMyRoomMember.Select(static member => member.m_nCharUID));
        // Even a refused leave empties the room, since the server says that there is none.
        Say(Protocol.SC_WAITROOM_LEAVE_ACK, static msg => msg.Add((int)Protocol.ErrorCode.ERR_NO_ROOM));
        Assert.Equal((0, 0), (Rooms.MyRoomInfo.m_nRoomID, Rooms.ListMyRoomMember.Count));
        // Without a room the stored number is 0, so a notice for room 0 would match it if the
        // numbers were merely compared.
        Come(room: 0, player: 3);
        Assert.Empty(Rooms.ListMyRoomMember);
        Assert.Equal([CNetHandler.EWaitRoomNews.Joined], _news);
    }

    [Fact]
    public void WithoutARoomThePlayerMayMakeOne()
    {
        CNetHandler.s_Instance.WaitRoomNews.Add(_news.Add);
        Say(Protocol.SC_WAITROOM_QUICK_ENTER_ACK, static msg => msg.Add((int)Protocol.ErrorCode.ERR_NO_ROOM));
        Say(Protocol.SC_WAITROOM_ENTER_ACK, static msg => msg.Add((int)Protocol.ErrorCode.ERR_NO_ROOM));
        Say(Protocol.SC_WAITROOM_ENTER_ACK, static msg => msg.Add((int)Protocol.ErrorCode.ERR_NO_STYLE_DUNGEON_TIME));
        // ERR_NO_ROOM has two meanings: after a quick entry it is NoRoom, after entering a certain
        // room it is Refused.
        Assert.Equal([CNetHandler.EWaitRoomNews.NoRoom, CNetHandler.EWaitRoomNews.Refused, CNetHandler.EWaitRoomNews.NoTime], _news);
    }

    /// <summary>
    /// Each day is one bit, from Monday as 1 to Sunday as 64. So 9 is 1 + 8, Monday and Thursday,
    /// and 0 opens on no day.
    /// </summary>
    [Theory]
    [InlineData(1, "2026-12-21", true)] // a Monday
    [InlineData(9, "2026-12-24", true)]
    [InlineData(9, "2026-12-25", false)]
    [InlineData(64, "2026-12-27", true)]
    [InlineData(0, "2026-12-27", false)]
    public void DungeonsOpenOnTheirDays(int days, string date, bool open)
    {
        var noon = new DateTimeOffset(DateTime.Parse(date, CultureInfo.InvariantCulture).AddHours(3), TimeSpan.Zero);
        Assert.Equal(open, DayRules.IsOpenDay(days, noon.ToUnixTimeSeconds()));
    }

    [Fact]
    public void ARoomThatIsGoneIsForgotten()
    {
        Enter(Protocol.SC_WAITROOM_CREATE_ACK, members: [1]);
        Say(Protocol.SC_WAITROOM_INFO_ACK, static msg => msg.Add((int)Protocol.ErrorCode.ERR_NO_ROOM));
        Assert.False(StyleDungeonHelper.InWaitingRoom());
    }

    [Fact]
    public void AFalseCountBringsOnlyWhoIsThere()
    {
        // The message claims int.MaxValue members but holds the bytes of two.
        Enter(Protocol.SC_WAITROOM_INFO_ACK, members: [1, 2], count: int.MaxValue);
        Assert.Equal(2, Rooms.ListMyRoomMember.Count);
    }

    /// <summary>
    /// Writes the result 0, the room and then its members, the order in which the handler reads
    /// them. A given count replaces the true number of members.
    /// </summary>
    private void Enter(int id, uint[] members, int? count = null) => Say(id, msg =>
    {
        msg.Add(0);
        new CNetData.STWaitRoomData
        {
            m_nMapIndex = 50, m_nRoomID = 7, m_nCurPlayerCount = count ?? members.Length, m_nMasterOID = 1, m_chMasterName = "Nr1",
        }.Add(msg);
        foreach (uint member in members)
        {
            Member(member).Add(msg);
        }
    });

    private void Come(int room, uint player) => Say(Protocol.SC_WAITROOM_ENTER_NOTI, msg =>
    {
        msg.Add(50u);
        msg.Add(room);
        Member(player).Add(msg);
    });

    private static CNetData.STWaitRoomMemberData Member(uint player) => new() { m_nCharUID = player, m_chCharName = $"Nr{player}" };

    private void Say(int id, Action<CNetMsg> write)
    {
        var written = new CNetMsg(id);
        write(written);
        byte[] packet = written.GetBuffer(out ushort size);
        CNetMsg received = CNetHandler.s_Instance.FreeRecvMsg(packet.AsSpan(0, size));
        // Run must return true, so a message without a handler fails the test here.
        Assert.True(_answers.Run(CNetHandler.s_Instance, received, inWorld: true));
    }
}
