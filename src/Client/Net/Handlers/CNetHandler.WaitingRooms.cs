/*
 * Keeps Rooms, the client's copy of the waiting rooms, in step with the server. Requests only
 * send; the answers and the server's own notices then change Rooms and raise signals for the
 * windows. Where a handler raises WaitRoomAnswered, it does so before it reads the result, so
 * listeners must wait for WaitRoomNews or WaitRoomsListed to find new data. The player's own room
 * is MyRoomInfo with ListMyRoomMember, and a room ID of 0 means none. The choice of a reward is
 * handled here as well, and its answer can start a delayed departure from the map.
 */
using System.Collections;

namespace Tiv;

/// <summary>Rooms where parties gather before a boss, and the reward that each player chooses afterwards.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised after every answer about a room, whether it succeeded or not.</summary>
    public Signal WaitRoomAnswered { get; } = new();

    /// <summary>Raised with what an open window has to show. The state has already been updated.</summary>
    public Signal<EWaitRoomNews> WaitRoomNews { get; } = new();

    /// <summary>Raised when the party is called from a room into a dungeon.</summary>
    public Signal<(uint Map, int Room)> DungeonCalls { get; } = new();
    public Signal WaitRoomsListed { get; } = new();

    /// <summary>Raised with the reward, and whether the player has chosen it.</summary>
    public Signal<(int Reward, bool Chosen)> ChoiceRewardGiven { get; } = new();

    public enum EWaitRoomNews
    {
        Joined,

        /// <summary>There is no room; the player can open one.</summary>
        NoRoom,

        /// <summary>The dungeon is closed at this time.</summary>
        NoTime,
        Refused, Counted,

        /// <summary>The player is still in a room, but its details aren't known.</summary>
        Reminded,
    }

    public void cs_waitroom_create_req(CNetData.STWaitRoomData room) => Send(CS_WAITROOM_CREATE_REQ(room));
    public void cs_waitroom_list_req(uint map) => Ask(CS_WAITROOM_LIST_REQ(map));
    public void cs_waitroom_leave_req(uint map, int room) => Send(CS_WAITROOM_LEAVE_REQ(map, room));

    /// <summary>Asks about the player's room, if they are in one.</summary>
    public void cs_waitroom_info_req()
    {
        // Without a room nothing is sent, so no answer will follow and callers mustn't wait for
        // one.
        if (Rooms.MyRoomInfo is { m_nRoomID: not 0 } room)
        {
            Ask(CS_WAITROOM_INFO_REQ(room.m_nMapIndex, room.m_nRoomID));
        }
    }

    public void cs_waitroom_count_req(uint map) => Ask(CS_WAITROOM_COUNT_REQ(map));
    public void cs_waitroom_quick_enter_req(uint map) => Send(CS_WAITROOM_QUICK_ENTER_REQ(map));
    public void cs_waitroom_start_req(uint map, int room) => Send(CS_WAITROOM_START_REQ(map, room));
    public void cs_waitroom_enter_req(uint map, int room, bool invited) => Send(CS_WAITROOM_ENTER_REQ(map, room, invited));
    public void cs_waitroom_open_change_req(uint map, int room, bool open) => Send(CS_WAITROOM_OPEN_CHANGE_REQ(map, room, open));

    public void cs_waitroom_auto_count_change_req(uint map, int room, int count) =>
        Send(CS_WAITROOM_AUTO_COUNT_CHANGE_REQ(map, room, count));

    public void cs_waitroom_invite_req(uint map, int room, List<uint> players)
    {
        if (players.Count > 0)
        {
            // The time is set for each player before the server has answered, so it holds even if
            // the invitation is then refused. An empty list sets and sends nothing.
            players.ForEach(StyleDgInviteManager.SetInviteTime);
            Send(CS_WAITROOM_INVITE_REQ(map, room, players));
        }
    }

    public void cs_choice_reward_pick_req(int reward, int choice) => Send(CS_CHOICE_REWARD_PICK_REQ(reward, choice));

    private CNetData.CStyleDungeonData Rooms => NetData.StyleDungeonData;

    [Answer(Protocol.SC_WAITROOM_CREATE_ACK)]
    [Answer(Protocol.SC_WAITROOM_ENTER_ACK)]
    private void sc_waitroom_create_ack(Protocol.ErrorCode result, CNetData.STWaitRoomData room,
        [Sent(Count = "room.m_nCurPlayerCount")] List<CNetData.STWaitRoomMemberData> members)
    {
        WaitRoomAnswered.Raise();
        Join(result, room, members, quick: false);
    }

    [Answer(Protocol.SC_WAITROOM_QUICK_ENTER_ACK)]
    private void sc_waitroom_quick_enter_ack(Protocol.ErrorCode result, CNetData.STWaitRoomData room,
        [Sent(Count = "room.m_nCurPlayerCount")] List<CNetData.STWaitRoomMemberData> members)
    {
        WaitRoomAnswered.Raise();
        Join(result, room, members, quick: true);
    }

    private void Join(Protocol.ErrorCode result, CNetData.STWaitRoomData room, List<CNetData.STWaitRoomMemberData> members, bool quick)
    {
        // The room that comes with a failure is not stored, so a refused entry leaves the player's
        // present room as it was.
        if (result == 0)
        {
            Rooms.SetRoom(room, members);
        }
        // ERR_NO_ROOM is ordinary news only for a quick entry, where the player can open a room
        // instead. For a room picked by hand the same code falls through to Refused, and the error
        // is shown below.
        EWaitRoomNews news = result switch
        {
            Protocol.ErrorCode.ERR_SUCCESS => EWaitRoomNews.Joined,
            Protocol.ErrorCode.ERR_NO_STYLE_DUNGEON_TIME => EWaitRoomNews.NoTime,
            Protocol.ErrorCode.ERR_NO_ROOM when quick => EWaitRoomNews.NoRoom,
            _ => EWaitRoomNews.Refused,
        };
        WaitRoomNews.Raise(news);
        // NoTime and NoRoom are left to the listeners of WaitRoomNews; only a refusal without news
        // of its own is shown as an error.
        if (news == EWaitRoomNews.Refused)
        {
            ServerErrorCode(result);
        }
    }

    [Answer(Protocol.SC_WAITROOM_LIST_ACK)]
    private void sc_waitroom_list_ack(uint map, Protocol.ErrorCode result, List<CNetData.STWaitRoomData> rooms)
    {
        WaitRoomAnswered.Raise();
        if (result == Protocol.ErrorCode.ERR_NO_STYLE_DUNGEON_TIME)
        {
            WaitRoomNews.Raise(EWaitRoomNews.NoTime);
        }
        else if (result != 0)
        {
            ServerErrorCode(result);
        }
        else
        {
            // The list also gives the count, so a list of 4 rooms renews the count for its map
            // without a count request. Counts are kept for each map, but ListedRooms holds just
            // the latest list. Both are set before the signal, as its listeners read them.
            Rooms.RoomCountData[map] = new CNetData.STWaitRoomCountData(map, rooms.Count, Clock.Now);
            Rooms.ListedRooms = (map, rooms);
            WaitRoomsListed.Raise();
        }
    }

    [Answer(Protocol.SC_WAITROOM_COUNT_ACK)]
    private void sc_waitroom_count_ack(uint map, int roomCount)
    {
        // This answer has no result code and doesn't raise WaitRoomAnswered; Counted is its only
        // signal.
        Rooms.RoomCountData[map] = new CNetData.STWaitRoomCountData(map, roomCount, Clock.Now);
        WaitRoomNews.Raise(EWaitRoomNews.Counted);
    }

    [Answer(Protocol.SC_WAITROOM_LEAVE_ACK)]
    private void sc_waitroom_leave_ack(Protocol.ErrorCode result)
    {
        WaitRoomAnswered.Raise();
        // If the room is gone, the player is out of it all the same, so this counts as success and
        // shows no error. Other failures keep the room.
        if (result is 0 or Protocol.ErrorCode.ERR_NO_ROOM)
        {
            Rooms.ClearRoomInfo();
        }
        else
        {
            ServerErrorCode(result);
        }
    }

    /// <summary>Reads the player's room. If it no longer exists, it is removed here, too.</summary>
    [Answer(Protocol.SC_WAITROOM_INFO_ACK)]
    private void sc_waitroom_info_ack(Protocol.ErrorCode result, CNetData.STWaitRoomData room,
        [Sent(Count = "room.m_nCurPlayerCount")] List<CNetData.STWaitRoomMemberData> members)
    {
        if (result == 0)
        {
            Rooms.SetRoom(room, members);
            return;
        }
        // Unlike on leaving, ERR_NO_ROOM is shown to the player before the room is cleared.
        ServerErrorCode(result);
        if (result == Protocol.ErrorCode.ERR_NO_ROOM)
        {
            Rooms.ClearRoomInfo();
        }
    }

    [Answer(Protocol.SC_WAITROOM_OPEN_CHANGE_ACK)]
    private void sc_waitroom_open_change_ack(Protocol.ErrorCode result, CNetData.STWaitRoomData room)
    {
        WaitRoomAnswered.Raise();
        if (!TellFailure(result))
        {
            Rooms.SetRoom(room);
        }
    }

    /// <summary>
    /// Moves nobody by itself; the listeners of DungeonCalls have to act on the map and room.
    /// </summary>
    [Answer(Protocol.SC_WAITROOM_WARP_NOTI)]
    private void sc_waitroom_warp_noti(uint map, int room) => DungeonCalls.Raise((map, room));

    [Answer(Protocol.SC_WAITROOM_START_ACK)]
    private void sc_waitroom_start_ack(Protocol.ErrorCode result, int unused, int unused2)
    {
        WaitRoomAnswered.Raise();
        TellFailure(result);
    }

    [Answer(Protocol.SC_WAITROOM_AUTO_COUNT_CHANGE_ACK)]
    private void sc_waitroom_auto_count_change_ack(Protocol.ErrorCode result, int unused, int unused2)
    {
        WaitRoomAnswered.Raise();
        // A success stores nothing here. The new number arrives with
        // sc_waitroom_auto_count_change_noti.
        TellFailure(result);
    }

    [Answer(Protocol.SC_WAITROOM_AUTO_COUNT_CHANGE_NOTI)]
    private void sc_waitroom_auto_count_change_noti(uint map, int room, int autoPlayerCount)
    {
        if (Rooms.MyRoomInfo.m_nMapIndex == map)
        {
            // SetRoom takes a whole room, so the present one is copied with a single field
            // changed.
            Rooms.SetRoom(Rooms.MyRoomInfo with { m_nAutoPlayerCount = autoPlayerCount });
        }
    }

    /// <summary>The room has a new leader, whose name is taken from the list of members.</summary>
    [Answer(Protocol.SC_WAITROOM_MASTER_CHANGE_NOTI)]
    private void sc_waitroom_master_change_noti(uint master, uint map, int room)
    {
        string? name = Rooms.ListMyRoomMember.Find(member => member.m_nCharUID == master).m_chCharName;
        // If the search gives no name, the previous one is kept, though the ID changes.
        Rooms.SetRoom(Rooms.MyRoomInfo with { m_nMasterOID = master, m_chMasterName = name ?? Rooms.MyRoomInfo.m_chMasterName });
    }

    [Answer(Protocol.SC_WAITROOM_INVITE_NOTI)]
    private void sc_waitroom_invite_noti([Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string who, uint map, int room)
    {
        // An invitation that comes inside a style dungeon is dropped, not kept for later.
        if (!CMapManager.On(EMapType.MT_STYLE_DUNGEON))
        {
            Rooms.Invite(new CNetData.STWaitInviteData(map, room, Clock.RealNow, who));
        }
    }

    [Answer(Protocol.SC_WAITROOM_NOTI)]
    private void sc_waitroom_noti(uint map, int room)
    {
        // The notice has only the two IDs, so storing it over the same room would wipe the leader
        // and the other details. For room 3 on map 12, a notice of (12, 3) changes nothing, while
        // (12, 4) stores a bare room. That is enough for cs_waitroom_info_req to fetch the rest.
        if ((Rooms.MyRoomInfo.m_nMapIndex, Rooms.MyRoomInfo.m_nRoomID) != (map, room))
        {
            Rooms.SetRoom(new CNetData.STWaitRoomData { m_nMapIndex = map, m_nRoomID = room });
        }
        WaitRoomNews.Raise(EWaitRoomNews.Reminded);
    }

    /// <summary>A player has entered the room. Ignored until the list of members is known.</summary>
    [Answer(Protocol.SC_WAITROOM_ENTER_NOTI)]
    private void sc_waitroom_enter_noti(uint map, int room, CNetData.STWaitRoomMemberData member)
    {
        // An empty list means that the members aren't loaded yet; adding to it would make a list
        // of one look complete. A player already listed isn't added twice: with 5 and 8 present, a
        // notice for 8 does nothing and one for 9 adds them.
        if (room == Rooms.MyRoomInfo.m_nRoomID && Rooms.ListMyRoomMember.Count > 0
            && Rooms.ListMyRoomMember.TrueForAll(other => other.m_nCharUID != member.m_nCharUID))
        {
            Rooms.ListMyRoomMember.Add(member);
            // The list is changed in place without SetRoom, so the signal has to be raised here.
            Rooms.RoomChanged.Raise();
        }
    }

    [Answer(Protocol.SC_WAITROOM_LEAVE_NOTI)]
    private void sc_waitroom_leave_noti(uint map, int room, uint player)
    {
        // RemoveAll returns how many entries it removed, so a notice about a player who isn't
        // listed raises no signal.
        if (room == Rooms.MyRoomInfo.m_nRoomID && Rooms.ListMyRoomMember.RemoveAll(member => member.m_nCharUID == player) > 0)
        {
            Rooms.RoomChanged.Raise();
        }
    }

    [Answer(Protocol.SC_CHOICE_REWARD_PICK_ACK)]
    private void sc_choice_reward_pick_ack(int unused, int reward, Protocol.ErrorCode result, uint map, uint exit, int portal, bool last)
    {
        if (TellFailure(result))
        {
            return;
        }
        ChoiceRewardGiven.Raise((reward, last));
        // The departure is only planned if the player is still on the map where the reward was
        // given.
        if (map == MapID)
        {
            StartRoutine(Leave(map, exit, portal));
        }
    }

    private IEnumerator Leave(uint from, uint exit, int portal)
    {
        yield return Wait.Seconds(CGameTable.GameConfig.CHOICE_REWARD_AFTER_DELAY_TIME);
        // Checked again, as the player may have changed maps during the wait and would otherwise
        // be pulled away from the new one.
        if (MapID == from)
        {
            EnterZone(Travel.Order, exit, portal);
        }
    }
}
