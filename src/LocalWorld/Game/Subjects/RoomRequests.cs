/*
 * Gathers players and world-controlled Rivals in waiting rooms and hands a room over to
 * BossRunRequests when its fight begins. Requests create, enter, change or leave the rooms in
 * _rooms, and nearly all arrivals go through Come, which tells the members and sets the room's
 * countdown. Tick runs the countdowns and, when one ends, either starts the fight or adds a
 * neighbour. The first member of a room is its host, and the checks, invitations and neighbour
 * logic rely on that order. Once Start succeeds, the room leaves _rooms and can no longer be found
 * here.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Rooms in which parties gather before a boss. Neighbours have rooms of their own, and join open ones until there are enough
/// members. Then the fight starts automatically.
/// </summary>
internal sealed partial class RoomRequests(World world) : Requests(world)
{
    /// <summary>
    /// Seconds until the next neighbour comes, until an invited one comes, until a full room
    /// starts, and for which an invited player holds up the room.
    /// </summary>
    private const double ComesAfter = 3, InvitedAfter = 2, StartsAfter = 6, AnswersWithin = 11;

    /// <summary>Seconds for which neighbours leave the places of a room to other players in the world.</summary>
    private const double FriendsComeWithin = 30;
    private const int FirstPerson = 100;

    private readonly List<WaitingRoom> _rooms = [];
    private int _lastRoom = 10;
    private int _lastPerson = FirstPerson;
    private bool _quiet;

    private Field Field => World.Get<Field>();

    public override void Tick(double seconds)
    {
        // Remove and Start change _rooms during the loop, so it runs over a copy.
        foreach (WaitingRoom room in _rooms.ToArray())
        {
            foreach (Hero gone in room.Heroes.Where(hero => !Field.Heroes.Contains(hero)).ToArray())
            {
                Remove(room, gone);
            }
            room.Awaits -= seconds;
            // The order matters: a room without players stops at the first test, so its Waits
            // stands still until somebody enters. Waits goes on falling while an invited player is
            // awaited, so the room may act in the first tick after Awaits runs out.
            if (!room.Heroes.Any() || (room.Waits -= seconds) > 0 || room.Awaits > 0)
            {
                continue;
            }
            // Set before the attempt, so that a start refused because another party is fighting is
            // tried again after 6 seconds. If a neighbour comes instead, Come sets its own time.
            room.Waits = StartsAfter;
            if (room.IsFull)
            {
                Start(room);
            }
            else if (room.IsOpen || room.Members[0] is Rival)
            {
                Come(room, Person(room.Map));
            }
        }
    }

    /// <summary>Updates a player's room after a lost connection, because its members may have changed.</summary>
    public override void Receive(Hero hero, Zone zone)
    {
        if (RoomOf(hero) is { } room)
        {
            zone.After(1, () => TellAgain(room, hero));
        }
    }

    public override string Word => "room";

    /// <summary>For tests: "invite" to a neighbours' room, "start" the own one, "quiet" to switch off the neighbours' rooms, or "win" or "end" the fight.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        switch (words.FirstOrDefault())
        {
            case "invite":
                Invite(hero);
                break;
            // Skips the checks of the request, so the player needn't be the host and the number of
            // members doesn't matter.
            case "start" when RoomOf(hero) is { } room:
                Start(room);
                break;
            case "quiet":
                _quiet = !_quiet;
                // Rooms without players go at either switch. When the neighbours are on again, the
                // next call of Rooms founds new ones.
                _rooms.RemoveAll(static room => !room.Heroes.Any());
                break;
            case "win":
                hero.Zone.Entities
                    .OfType<Monster>()
                    .Where(static monster => monster is { IsBoss: true, IsAlive: true })
                    .ToList()
                    .ForEach(boss => hero.Zone.Fell(boss));
                break;
            case "end":
                World.Get<BossRunRequests>().Hurry(hero.Zone.Map.Id);
                break;
        }
    }

    [Request(Protocol.CS_WAITROOM_COUNT_REQ)]
    private void Count(Hero hero, uint map)
    {
        // Rooms may found the neighbours' rooms first, so even a mere count can create them.
        hero.Send(Answers.SC_WAITROOM_COUNT_ACK(map, Rooms(map).Count));
    }

    [Request(Protocol.CS_WAITROOM_LIST_REQ)]
    private void List(Hero hero, uint map)
    {
        Protocol.ErrorCode result = Closed(map);
        CNetMsg answer = Answers.SC_WAITROOM_LIST_ACK(map, result);
        if (result == ERR_SUCCESS)
        {
            List<WaitingRoom> rooms = Rooms(map);
            answer = Answers.SC_WAITROOM_LIST_ACK(map, result, rooms.ConvertAll(room => room.Record()));
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_WAITROOM_CREATE_REQ)]
    private void Create(Hero hero, CNetData.STWaitRoomData wish)
    {
        Protocol.ErrorCode result = MayGather(hero, wish.m_nMapIndex);
        // IsPossible looks the map up among the dungeons, so it is asked only after MayGather has
        // accepted the map.
        result = result != ERR_SUCCESS || IsPossible(wish.m_nMapIndex, wish.m_nAutoPlayerCount) ? result : ERR_WRONG_PARAMETER;
        WaitingRoom? room = null;
        if (result == ERR_SUCCESS)
        {
            room = new WaitingRoom(++_lastRoom, wish.m_nMapIndex, wish.m_nAutoPlayerCount, wish.m_bOpen);
            room.Members.Add(hero);
            // The host must be a member by now. Otherwise UntilStrangersCome would take them for
            // another player in the world and give 30 seconds instead of 3.
            room.Waits = UntilStrangersCome(room);
            _rooms.Add(room);
        }
        // The same name is passed twice, but the parameter types pick two overloads: one with just
        // the result, for a refusal, and one with the room and its members.
        Answer(hero, Answers.SC_WAITROOM_CREATE_ACK, Answers.SC_WAITROOM_CREATE_ACK, result, room);
    }

    [Request(Protocol.CS_WAITROOM_ENTER_REQ)]
    private void Enter(Hero hero, uint map, int id, bool unused)
    {
        WaitingRoom? room = Find(map, id);
        Protocol.ErrorCode result = room == null ? ERR_NO_ROOM : MayGather(hero, room.Map);
        result =
            result != ERR_SUCCESS ? result
            : room!.Members.Count >= Most(room.Map) ? ERR_FULL_PARTY
            : room.IsOpen || room.Invited.Contains(hero.Id) ? ERR_SUCCESS
            : ERR_NO_PERMISSION;
        Join(hero, Answers.SC_WAITROOM_ENTER_ACK, Answers.SC_WAITROOM_ENTER_ACK, result, room);
    }

    [Request(Protocol.CS_WAITROOM_QUICK_ENTER_REQ)]
    private void EnterAny(Hero hero, uint map)
    {
        Protocol.ErrorCode result = MayGather(hero, map);
        // Takes the first open room with a place left, in the order of founding. Rooms founds the
        // neighbours' rooms before the search if they are missing.
        WaitingRoom? room = result == ERR_SUCCESS ? Rooms(map).Find(static room => room is { IsOpen: true, IsFull: false }) : null;
        Join(hero, Answers.SC_WAITROOM_QUICK_ENTER_ACK, Answers.SC_WAITROOM_QUICK_ENTER_ACK,
            result == ERR_SUCCESS && room == null ? ERR_NO_ROOM : result, room);
    }

    [Request(Protocol.CS_WAITROOM_INFO_REQ)]
    private void Info(Hero hero, uint map, int id)
    {
        WaitingRoom? room = Find(map, id);
        // Players who aren't members get the same answer as for a room that doesn't exist. A
        // missing room also gives false here, so Answer gets a room whenever the result is a
        // success.
        bool mine = room?.Members.Contains(hero) == true;
        Answer(hero, Answers.SC_WAITROOM_INFO_ACK, Answers.SC_WAITROOM_INFO_ACK, mine ? ERR_SUCCESS : ERR_NO_ROOM, room);
    }

    /// <summary>Leaves a room, even one whose fight is about to start.</summary>
    [Request(Protocol.CS_WAITROOM_LEAVE_REQ)]
    private void Leave(Hero hero)
    {
        if (RoomOf(hero) is { } room)
        {
            Remove(room, hero);
        }
        // A room whose fight has begun is no longer in _rooms, so RoomOf can't find it and the
        // boss run has to be told separately.
        World.Get<BossRunRequests>().Withdraw(hero);
        hero.Send(Answers.SC_WAITROOM_LEAVE_ACK(ERR_SUCCESS));
    }

    [Request(Protocol.CS_WAITROOM_OPEN_CHANGE_REQ)]
    private void SetOpen(Hero hero, uint map, int id, bool open)
    {
        WaitingRoom? room = Find(map, id);
        Protocol.ErrorCode result = MayRule(hero, room);
        CNetMsg answer = Answers.SC_WAITROOM_OPEN_CHANGE_ACK(result);
        if (result == ERR_SUCCESS)
        {
            room!.IsOpen = open;
            answer = Answers.SC_WAITROOM_OPEN_CHANGE_ACK(result, room.Record());
            // The host gets the new state in the answer; the other players are pointed to the room
            // again.
            room.Heroes.Where(other => other != hero).ToList().ForEach(other => TellAgain(room, other));
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_WAITROOM_AUTO_COUNT_CHANGE_REQ)]
    private void SetWanted(Hero hero, uint map, int id, int wanted)
    {
        WaitingRoom? room = Find(map, id);
        Protocol.ErrorCode result = MayRule(hero, room);
        result = result != ERR_SUCCESS || IsPossible(room!.Map, wanted) ? result : ERR_WRONG_PARAMETER;
        // The answer to the host goes out before the news, which reaches the host as well. The
        // countdown begins anew, so a changed number leads to a start or a new neighbour after 6
        // seconds at the earliest.
        hero.Send(Answers.SC_WAITROOM_AUTO_COUNT_CHANGE_ACK(result, 0, 0));
        if (result == ERR_SUCCESS)
        {
            (room!.Wanted, room.Waits) = (wanted, StartsAfter);
            Tell(room, Answers.SC_WAITROOM_AUTO_COUNT_CHANGE_NOTI(room.Map, room.Id, wanted));
        }
    }

    /// <summary>Invites players and neighbours. Neighbours always come, after a moment.</summary>
    [Request(Protocol.CS_WAITROOM_INVITE_REQ)]
    private void Invite(Hero hero, uint map, int id, List<uint> players)
    {
        WaitingRoom? room = Find(map, id);
        if (MayRule(hero, room) != ERR_SUCCESS)
        {
            return;
        }
        // No more names are handled than the map has places. Each one is noted in Invited, which
        // Enter checks, even if nobody with that number is found.
        foreach (uint uid in players.Take(Most(room!.Map)))
        {
            room.Invited.Add(uid);
            if (Field.Heroes.FirstOrDefault(other => other.Id == uid && other.IsHere) is { } player)
            {
                // Holds back both neighbours and the automatic start for up to 11 seconds, so that
                // the place isn't taken before the player can answer. Come ends the wait as soon
                // as a player enters.
                room.Awaits = AnswersWithin;
                TellInvited(player, room);
            }
            else if (Field.Data.Neighbour(uid) is { } neighbour)
            {
                // The room may have started, closed or filled up in these 2 seconds; Come checks
                // that and then does nothing.
                hero.Zone.After(InvitedAfter, () =>
                {
                    // a second invitation may come after the neighbour has joined
                    if (!room.Members.Exists(member => member is Rival rival && rival.Name == neighbour.Name))
                    {
                        Come(room, Person(room.Map, neighbour));
                    }
                });
            }
        }
    }

    [Request(Protocol.CS_WAITROOM_START_REQ)]
    private void Start(Hero hero, uint map, int id)
    {
        WaitingRoom? room = Find(map, id);
        Protocol.ErrorCode result = MayRule(hero, room);
        // The host may start with fewer members than wanted, from DungeonStart_Count on. The last
        // branch is reached only if the others don't apply, so a refused request starts nothing.
        result =
            result != ERR_SUCCESS ? result
            : room!.Members.Count < Field.Data.Dungeons[room.Map].DungeonStart_Count ? ERR_NO_PLAYER_COUNT
            : Start(room);
        hero.Send(Answers.SC_WAITROOM_START_ACK(result, 0, 0));
    }

    /// <summary>Starts the fight of a room. It has to wait while another party is there.</summary>
    private Protocol.ErrorCode Start(WaitingRoom room)
    {
        // The room is removed only after Begin has accepted it. A refused one stays, and Tick
        // tries again if it is full.
        if (!World.Get<BossRunRequests>().Begin(room))
        {
            return ERR_NOW_ING;
        }
        _rooms.Remove(room);
        return ERR_SUCCESS;
    }

    private void Join(Hero hero, Func<Protocol.ErrorCode, CNetMsg> refuse,
        Func<Protocol.ErrorCode, CNetData.STWaitRoomData, List<CNetData.STWaitRoomMemberData>, CNetMsg> agree,
        Protocol.ErrorCode result, WaitingRoom? room)
    {
        if (result == ERR_SUCCESS)
        {
            // The player comes in before the answer is built, so the list of members in it
            // includes them.
            Come(room!, hero);
        }
        Answer(hero, refuse, agree, result, room);
    }

    private void Come(WaitingRoom room, Fighter who)
    {
        if (!_rooms.Contains(room) || room.Members.Count >= Most(room.Map))
        {
            return;
        }
        // Sent before the newcomer is added, so they don't get the news of their own arrival.
        Tell(room, Answers.SC_WAITROOM_ENTER_NOTI(room.Map, room.Id, WaitingRoom.Member(who)));
        room.Members.Add(who);
        room.Awaits = who is Hero ? 0 : room.Awaits; // the invited player has come
        // A full room gets 6 seconds before the fight. Otherwise the next neighbour comes 3
        // seconds after a neighbour, and 3 or 30 after a player, depending on whether others could
        // still join.
        room.Waits = room.IsFull ? StartsAfter : who is Hero ? UntilStrangersCome(room) : ComesAfter;
    }

    private double UntilStrangersCome(WaitingRoom room) =>
        Field.Heroes.Any(other => other.IsHere && !room.Members.Contains(other)) ? FriendsComeWithin : ComesAfter;

    /// <summary>Removes a player from a room. If they were the host, the next player is. A host's room without other players is closed.</summary>
    private void Remove(WaitingRoom room, Hero hero)
    {
        bool master = room.Members[0] == hero;
        room.Members.Remove(hero);
        // Neighbours alone don't keep a player's room open. A room with a neighbour as host stays,
        // even when its last player leaves.
        if (master && !room.Heroes.Any())
        {
            _rooms.Remove(room);
            return;
        }
        Tell(room, Answers.SC_WAITROOM_LEAVE_NOTI(room.Map, room.Id, hero.Id));
        if (master)
        {
            Hero next = room.Heroes.First();
            // The new host has to stand first, since Members[0] is the host everywhere. If A
            // leaves a room of A, a neighbour and B, the order becomes B, neighbour.
            room.Members.Remove(next);
            room.Members.Insert(0, next);
            Tell(room, Answers.SC_WAITROOM_MASTER_CHANGE_NOTI(next.Id, 0, 0));
        }
    }

    private void Invite(Hero hero)
    {
        // Takes the lowest map number where the player may gather. FirstOrDefault gives 0 if there
        // is none, so 0 counts as no dungeon and nothing happens.
        if (Field.Data.Dungeons.Keys.Order().FirstOrDefault(map => MayGather(hero, map) == ERR_SUCCESS) is not 0 and var map)
        {
            _rooms.RemoveAll(static room => !room.Heroes.Any());
            WaitingRoom room = Found(map, open: false);
            room.Invited.Add(hero.Id);
            TellInvited(hero, room);
        }
    }

    private static void TellInvited(Hero hero, WaitingRoom room)
    {
        hero.Send(Answers.SC_WAITROOM_INVITE_NOTI(WaitingRoom.Member(room.Members[0]).m_chCharName, room.Map, room.Id));
    }

    private static void TellAgain(WaitingRoom room, Hero hero)
    {
        hero.Send(Answers.SC_WAITROOM_NOTI(room.Map, room.Id));
    }

    /// <summary>All rooms of a dungeon. There are always two of neighbours, one of which needs an invitation.</summary>
    private List<WaitingRoom> Rooms(uint map)
    {
        // Looks for the open room of the pair only. After it has started its fight and left the
        // list, the next call founds a new pair. None are founded while the neighbours are quiet
        // or the dungeon is closed.
        if (!_quiet && Closed(map) == ERR_SUCCESS && !_rooms.Exists(room => room.Map == map && room.IsOpen && room.Members[0] is Rival))
        {
            Found(map, open: true);
            Found(map, open: false);
        }
        return _rooms.FindAll(room => room.Map == map);
    }

    private WaitingRoom Found(uint map, bool open)
    {
        var room = new WaitingRoom(++_lastRoom, map, Most(map), open) { Waits = ComesAfter };
        room.Members.Add(Person(map));
        room.Members.Add(Person(map));
        _rooms.Add(room);
        return room;
    }

    /// <summary>Creates a fighter who is controlled by the world, for the room and the fight.</summary>
    private Rival Person(uint map, NeighbourRow? neighbour = null)
    {
        Zone zone = Field.Zone(map)!;
        // Numbers run from 101 to 200, then start over at 100, so one comes back after 101
        // fighters.
        _lastPerson = _lastPerson < 2 * FirstPerson ? _lastPerson + 1 : FirstPerson;
        // Without a neighbour's own level, the map's lowest level counts, but at least 20: a map
        // from 35 gives 35, one from 12 gives 20.
        byte level = neighbour?.Level ?? (byte)Math.Max(zone.Data.Maps[map].Level_Min, 20);
        return new Rival(_lastPerson, zone.Data, level, BossRun.Side, zone.Map.Spawn, neighbour)
        {
            Aim = () =>
                zone.Heroes.Exists(static hero => hero.IsInField)
                    ? zone.Entities.OfType<Monster>().FirstOrDefault(static monster => monster.IsAlive)
                    : null,
        };
    }

    private WaitingRoom? RoomOf(Hero hero) => _rooms.Find(room => room.Members.Contains(hero));

    private WaitingRoom? Find(uint map, int id) => _rooms.Find(room => room.Map == map && room.Id == id);

    private int Most(uint map) => Field.Data.Maps[map].Player_Max;

    private bool IsPossible(uint map, int wanted)
    {
        CGameTable.SMapDataDungeon row = Field.Data.Dungeons[map];
        // Three sizes are allowed: with counts of 1, 3 and a limit of 5, 3 passes and 4 doesn't.
        // The first test keeps a count of 0 in the table from allowing an empty party.
        return wanted > 0 && (wanted == row.DungeonStart_Count || wanted == row.DungeonMid_Count || wanted == Most(map));
    }

    /// <summary>
    /// ERR_SUCCESS means that the dungeon is open. The type is checked first, because the row in
    /// Dungeons is read only for maps of that type.
    /// </summary>
    private Protocol.ErrorCode Closed(uint map)
    {
        CGameTable.SMapData row = Field.Data.Maps.GetValueOrDefault(map);
        return row.MapType != EMapType.MT_STYLE_DUNGEON ? ERR_WRONG_MAP_TYPE
            : row.Use_Check && DayRules.IsOpenDay(Field.Data.Dungeons[map].Open_Day, ServerClock.Now) ? ERR_SUCCESS
            : ERR_NO_STYLE_DUNGEON_TIME;
    }

    /// <summary>
    /// The first reason that applies is the answer. Later tests rely on Closed having accepted the
    /// map.
    /// </summary>
    private Protocol.ErrorCode MayGather(Hero hero, uint map) => Closed(map) is not ERR_SUCCESS and var closed ? closed
        : RoomOf(hero) != null ? ERR_ALREADY_ROOM
        : hero.Zone.Data.Maps[hero.Zone.Map.Id].MapType == EMapType.MT_STYLE_DUNGEON ? ERR_WRONG_MAP_TYPE
        : hero.Level < Field.Data.Maps[map].Level_Min ? ERR_NO_LEVEL
        : MapTimeRequests.IsUsedUp(hero, map) ? ERR_NO_ZONE_TIME : ERR_SUCCESS;

    /// <summary>
    /// Success implies that the room exists, which is why callers use it without another null
    /// check.
    /// </summary>
    private static Protocol.ErrorCode MayRule(Hero hero, WaitingRoom? room) =>
        room == null ? ERR_NO_ROOM : room.Members[0] == hero ? ERR_SUCCESS : ERR_NO_PERMISSION;

    private static void Tell(WaitingRoom room, CNetMsg news) => room.Heroes.ToList().ForEach(hero => hero.Send(news));

    /// <summary>Answers a request. A successful answer contains the room and its members.</summary>
    private static void Answer(Hero hero, Func<Protocol.ErrorCode, CNetMsg> refuse,
        Func<Protocol.ErrorCode, CNetData.STWaitRoomData, List<CNetData.STWaitRoomMemberData>, CNetMsg> agree,
        Protocol.ErrorCode result, WaitingRoom? room) =>
        hero.Send(result == ERR_SUCCESS ? agree(result, room!.Record(), room.Members.ConvertAll(WaitingRoom.Member)) : refuse(result));
}
