using System.Collections;

namespace Tiv;

/// <summary>Rooms in which parties gather before a boss, and the reward that each chooses after it.</summary>
internal sealed partial class CNetHandler
{
    private const int MemberSize = 59;

    /// <summary>Whatever was asked for has its answer, good or bad.</summary>
    public Signal WaitRoomAnswered { get; } = new();

    /// <summary>What an open window has to show; the state is changed already.</summary>
    public Signal<EWaitRoomNews> WaitRoomNews { get; } = new();

    /// <summary>The party is called into this dungeon, out of that room.</summary>
    public Signal<(uint Map, int Room)> DungeonCalls { get; } = new();
    public Signal WaitRoomsListed { get; } = new();

    /// <summary>The reward given, and whether the player chose it.</summary>
    public Signal<(int Reward, bool Chosen)> ChoiceRewardGiven { get; } = new();

    public enum EWaitRoomNews
    {
        Joined,

        /// <summary>No room is open: the player may make one.</summary>
        NoRoom,

        /// <summary>The dungeon is closed at this time.</summary>
        NoTime,
        Refused, Counted,

        /// <summary>The player is still in a room, of which no more is known.</summary>
        Reminded,
    }

    public void cs_waitroom_create_req(CNetData.STWaitRoomData room)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_WAITROOM_CREATE_REQ);
        room.Add(msg);
        Send(msg);
    }

    public void cs_waitroom_list_req(uint map) => Ask(Protocol.CS_WAITROOM_LIST_REQ, map);
    public void cs_waitroom_leave_req(uint map, int room) => Send(RoomRequest(Protocol.CS_WAITROOM_LEAVE_REQ, map, room));
    public void cs_waitroom_info_req(uint map, int room) => Ask(RoomRequest(Protocol.CS_WAITROOM_INFO_REQ, map, room));
    public void cs_waitroom_count_req(uint map) => Ask(Protocol.CS_WAITROOM_COUNT_REQ, map);
    public void cs_waitroom_quick_enter_req(uint map) => Send(Protocol.CS_WAITROOM_QUICK_ENTER_REQ, map);
    public void cs_waitroom_start_req(uint map, int room) => Send(RoomRequest(Protocol.CS_WAITROOM_START_REQ, map, room));

    public void cs_waitroom_enter_req(uint map, int room, bool invited)
    {
        CNetMsg msg = RoomRequest(Protocol.CS_WAITROOM_ENTER_REQ, map, room);
        msg.Add(invited);
        Send(msg);
    }

    public void cs_waitroom_open_change_req(uint map, int room, bool open)
    {
        CNetMsg msg = RoomRequest(Protocol.CS_WAITROOM_OPEN_CHANGE_REQ, map, room);
        msg.Add(open);
        Send(msg);
    }

    public void cs_waitroom_auto_count_change_req(uint map, int room, int count)
    {
        CNetMsg msg = RoomRequest(Protocol.CS_WAITROOM_AUTO_COUNT_CHANGE_REQ, map, room);
        msg.Add(count);
        Send(msg);
    }

    public void cs_waitroom_invite_req(uint map, int room, IReadOnlyCollection<uint> players)
    {
        if (players.Count == 0)
        {
            return;
        }
        CNetMsg msg = RoomRequest(Protocol.CS_WAITROOM_INVITE_REQ, map, room);
        msg.Add(players.Count);
        foreach (uint player in players)
        {
            msg.Add(player);
            StyleDgInviteManager.SetInviteTime(player);
        }
        Send(msg);
    }

    public void cs_choice_reward_pick_req(int reward, int choice) => Send(Pair(Protocol.CS_CHOICE_REWARD_PICK_REQ, reward, choice));

    private CNetData.CStyleDungeonData Rooms => NetData.StyleDungeonData;

    private CNetMsg RoomRequest(int id, uint map, int room)
    {
        CNetMsg msg = FreeSendMsg(id);
        msg.Add(map);
        msg.Add(room);
        return msg;
    }

    [Answer(Protocol.SC_WAITROOM_CREATE_ACK)]
    [Answer(Protocol.SC_WAITROOM_ENTER_ACK)]
    private void sc_waitroom_create_ack(CNetMsg msg)
    {
        WaitRoomAnswered.Raise();
        Join(msg, quick: false);
    }

    [Answer(Protocol.SC_WAITROOM_QUICK_ENTER_ACK)]
    private void sc_waitroom_quick_enter_ack(CNetMsg msg)
    {
        WaitRoomAnswered.Raise();
        Join(msg, quick: true);
    }

    private void Join(CNetMsg msg, bool quick)
    {
        int result = ReadCode(msg);
        if (result == 0)
        {
            TakeRoom(msg);
        }
        EWaitRoomNews news = (Protocol.ErrorCode)result switch
        {
            Protocol.ErrorCode.ERR_SUCCESS => EWaitRoomNews.Joined,
            Protocol.ErrorCode.ERR_NO_STYLE_DUNGEON_TIME => EWaitRoomNews.NoTime,
            Protocol.ErrorCode.ERR_NO_ROOM when quick => EWaitRoomNews.NoRoom,
            _ => EWaitRoomNews.Refused,
        };
        WaitRoomNews.Raise(news);
        if (news == EWaitRoomNews.Refused)
        {
            ServerErrorCode(result);
        }
    }

    private void TakeRoom(CNetMsg msg)
    {
        CNetData.STWaitRoomData room = msg.Get<CNetData.STWaitRoomData>();
        var members = new CNetData.STWaitRoomMemberData[Math.Clamp(room.m_nCurPlayerCount, 0, msg.Left / MemberSize)];
        for (int i = 0; i < members.Length; i++)
        {
            members[i] = msg.Get<CNetData.STWaitRoomMemberData>();
        }
        Rooms.SetRoom(room, members);
    }

    [Answer(Protocol.SC_WAITROOM_LIST_ACK)]
    private void sc_waitroom_list_ack(CNetMsg msg)
    {
        WaitRoomAnswered.Raise();
        uint map = msg.GetUint();
        int result = ReadCode(msg);
        if (result == (int)Protocol.ErrorCode.ERR_NO_STYLE_DUNGEON_TIME)
        {
            WaitRoomNews.Raise(EWaitRoomNews.NoTime);
        }
        else if (result != 0)
        {
            ServerErrorCode(result);
        }
        else
        {
            List<CNetData.STWaitRoomData> rooms = msg.GetList<CNetData.STWaitRoomData>();
            Rooms.RoomCountData[map] = new CNetData.STWaitRoomCountData(map, rooms.Count, Clock.Now);
            Rooms.ListedRooms = (map, rooms);
            WaitRoomsListed.Raise();
        }
    }

    [Answer(Protocol.SC_WAITROOM_COUNT_ACK)]
    private void sc_waitroom_count_ack(CNetMsg msg)
    {
        uint map = msg.GetUint();
        Rooms.RoomCountData[map] = new CNetData.STWaitRoomCountData(map, msg.GetInt(), Clock.Now);
        WaitRoomNews.Raise(EWaitRoomNews.Counted);
    }

    [Answer(Protocol.SC_WAITROOM_LEAVE_ACK)]
    private void sc_waitroom_leave_ack(CNetMsg msg)
    {
        WaitRoomAnswered.Raise();
        int result = ReadCode(msg);
        if (result is 0 or (int)Protocol.ErrorCode.ERR_NO_ROOM)
        {
            Rooms.ClearRoomInfo();
        }
        else
        {
            ServerErrorCode(result);
        }
    }

    /// <summary>A room that is gone, is gone here, too.</summary>
    [Answer(Protocol.SC_WAITROOM_INFO_ACK)]
    private void sc_waitroom_info_ack(CNetMsg msg)
    {
        int result = ReadCode(msg);
        if (result == 0)
        {
            TakeRoom(msg);
            return;
        }
        ServerErrorCode(result);
        if (result == (int)Protocol.ErrorCode.ERR_NO_ROOM)
        {
            Rooms.ClearRoomInfo();
        }
    }

    [Answer(Protocol.SC_WAITROOM_OPEN_CHANGE_ACK)]
    private void sc_waitroom_open_change_ack(CNetMsg msg)
    {
        WaitRoomAnswered.Raise();
        if (!TellFailure(msg))
        {
            Rooms.SetRoom(msg.Get<CNetData.STWaitRoomData>());
        }
    }

    [Answer(Protocol.SC_WAITROOM_WARP_NOTI)]
    private void sc_waitroom_warp_noti(CNetMsg msg) => DungeonCalls.Raise((msg.GetUint(), msg.GetInt()));

    [Answer(Protocol.SC_WAITROOM_START_ACK)]
    private void sc_waitroom_start_ack(CNetMsg msg)
    {
        WaitRoomAnswered.Raise();
        TellFailure(msg);
    }

    [Answer(Protocol.SC_WAITROOM_AUTO_COUNT_CHANGE_ACK)]
    private void sc_waitroom_auto_count_change_ack(CNetMsg msg)
    {
        WaitRoomAnswered.Raise();
        TellFailure(msg);
    }

    [Answer(Protocol.SC_WAITROOM_AUTO_COUNT_CHANGE_NOTI)]
    private void sc_waitroom_auto_count_change_noti(CNetMsg msg)
    {
        uint map = msg.GetUint();
        msg.GetInt();
        if (Rooms.MyRoomInfo.m_nMapIndex == map)
        {
            Rooms.SetRoom(Rooms.MyRoomInfo with { m_nAutoPlayerCount = msg.GetInt() });
        }
    }

    /// <summary>The new master's name is that of a member.</summary>
    [Answer(Protocol.SC_WAITROOM_MASTER_CHANGE_NOTI)]
    private void sc_waitroom_master_change_noti(CNetMsg msg)
    {
        uint master = msg.GetUint();
        string? name = Rooms.ListMyRoomMember.Find(member => member.m_nCharUID == master).m_chCharName;
        Rooms.SetRoom(Rooms.MyRoomInfo with { m_nMasterOID = master, m_chMasterName = name ?? Rooms.MyRoomInfo.m_chMasterName });
    }

    [Answer(Protocol.SC_WAITROOM_INVITE_NOTI)]
    private void sc_waitroom_invite_noti(CNetMsg msg)
    {
        string who = msg.GetText(CNetData.MAX_PLAYER_NAME_SIZE);
        uint map = msg.GetUint();
        int room = msg.GetInt();
        if (!CMapManager.On(EMapType.MT_STYLE_DUNGEON))
        {
            Rooms.Invite(new CNetData.STWaitInviteData(map, room, Clock.RealNow, who));
        }
    }

    [Answer(Protocol.SC_WAITROOM_NOTI)]
    private void sc_waitroom_noti(CNetMsg msg)
    {
        uint map = msg.GetUint();
        int room = msg.GetInt();
        if ((Rooms.MyRoomInfo.m_nMapIndex, Rooms.MyRoomInfo.m_nRoomID) != (map, room))
        {
            Rooms.SetRoom(new CNetData.STWaitRoomData { m_nMapIndex = map, m_nRoomID = room });
        }
        WaitRoomNews.Raise(EWaitRoomNews.Reminded);
    }

    /// <summary>Members count once the whole room is known.</summary>
    [Answer(Protocol.SC_WAITROOM_ENTER_NOTI)]
    private void sc_waitroom_enter_noti(CNetMsg msg)
    {
        msg.GetUint();
        int room = msg.GetInt();
        CNetData.STWaitRoomMemberData member = msg.Get<CNetData.STWaitRoomMemberData>();
        if (room == Rooms.MyRoomInfo.m_nRoomID && Rooms.ListMyRoomMember.Count > 0 && Rooms.ListMyRoomMember.TrueForAll(other => other.m_nCharUID != member.m_nCharUID))
        {
            Rooms.ListMyRoomMember.Add(member);
            Rooms.RoomChanged.Raise();
        }
    }

    [Answer(Protocol.SC_WAITROOM_LEAVE_NOTI)]
    private void sc_waitroom_leave_noti(CNetMsg msg)
    {
        msg.GetUint();
        int room = msg.GetInt();
        uint player = msg.GetUint();
        if (room == Rooms.MyRoomInfo.m_nRoomID && Rooms.ListMyRoomMember.RemoveAll(member => member.m_nCharUID == player) > 0)
        {
            Rooms.RoomChanged.Raise();
        }
    }

    [Answer(Protocol.SC_CHOICE_REWARD_PICK_ACK)]
    private void sc_choice_reward_pick_ack(CNetMsg msg)
    {
        msg.GetInt();
        int reward = msg.GetInt();
        if (TellFailure(msg))
        {
            return;
        }
        uint map = msg.GetUint();
        uint exit = msg.GetUint();
        int portal = msg.GetInt();
        ChoiceRewardGiven.Raise((reward, msg.GetByte() != 0));
        if (map == MapID)
        {
            StartRoutine(Leave(map, exit, portal));
        }
    }

    private IEnumerator Leave(uint from, uint exit, int portal)
    {
        yield return Wait.Seconds(CGameTable.GameConfig.CHOICE_REWARD_AFTER_DELAY_TIME);
        if (MapID == from)
        {
            EnterZone(Travel.Order, exit, portal);
        }
    }
}
