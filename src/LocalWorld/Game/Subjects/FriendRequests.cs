/*
 * Keeps three lists for each character: friends with their relation, watched characters with a
 * memo, and characters whose messages are hidden. A friend request is stored on both sides, as
 * IAsked and AskedMe, and Decide, Answer and Part move both sides on together. Neighbours from the
 * game data have no list of their own, so their requests and answers are actions queued in _later,
 * which Tick runs when they are due. Changes are made to the stored characters, also while their
 * player is away, and messages go out only if Acquaintances knows a Player for them. The code
 * counts on a missing relation reading as Refused.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Friends, the watch list, and players whose messages are hidden.</summary>
internal sealed partial class FriendRequests(World world) : Requests(world)
{
    /// <summary>
    /// Tells the client which of its lists a log on or log off notice belongs to.
    /// </summary>
    private const int OfFriends = 0, OfWatched = 1;
    private const int MostMemo = 16, MostUnheard = 50;

    /// <summary>
    /// Ordered by due time, measured in Field.Time. Actions due at the same time may run in any
    /// order.
    /// </summary>
    private readonly PriorityQueue<Action, double> _later = new();

    private Field Field => World.Get<Field>();
    private CGameTable.CGameConfig Rules => Field.Data.Config;

    public void Begin(Hero hero)
    {
        ForgetDeleted(hero.Character);
        Dictionary<uint, Relation> friends = hero.Character.Friends;
        // TryAdd keeps a relation that is already stored. A neighbour whose friendship was ended
        // stays Refused and does not return at the next sign-in.
        if (hero.Character.MadeFrom != "new")
        {
            Field.Data.Neighbours
                .FindAll(static row => row.Friend.What == "friend")
                .ForEach(row => friends.TryAdd(row.Uid, Relation.Friend));
        }
        // Only neighbours without any stored relation will ask. With After 30 at time 100, the
        // request comes in the first Tick at 130 or later.
        foreach (NeighbourRow row in Field.Data.Neighbours.Where(row => row.Friend.What == "asks" && !friends.ContainsKey(row.Uid)))
        {
            _later.Enqueue(() =>
            {
                // Everything is checked again, because the player may have hidden this neighbour
                // or asked it first while the action waited. The relation is stored before the
                // player is looked up, so the request is kept even if nobody is there to be told.
                // A second action from another sign-in finds the entry and does nothing.
                if (!hero.Character.Unheard.Contains(row.Uid) && friends.TryAdd(row.Uid, Relation.AskedMe)
                    && World.Get<Acquaintances>().Find(hero.Id)?.Player is { } player) // the player may have signed in again meanwhile
                {
                    TellAsked(player, row.Uid);
                }
            }, Field.Time + row.Friend.After);
        }
        ListFriends(hero);
        ListWatched(hero);
        TellComing(hero.Id, here: true);
    }

    /// <summary>Removes deleted characters, who would use up places in the lists without being shown.</summary>
    private void ForgetDeleted(Character character)
    {
        Acquaintances known = World.Get<Acquaintances>();
        // The ids are collected in an array first, so that the lists are not changed while they
        // are being read.
        uint[] deleted = [.. character.Friends.Keys
            .Concat(character.Watched.Keys)
            .Concat(character.Unheard)
            .Where(uid => known.Find(uid) == null)];
        foreach (uint gone in deleted)
        {
            character.Friends.Remove(gone);
            character.Watched.Remove(gone);
            character.Unheard.Remove(gone);
        }
    }

    [Request(Protocol.CS_FRIEND_RELATION_LIST_REQ)]
    private void ListFriends(Hero hero)
    {
        Dictionary<uint, Relation> friends = hero.Character.Friends;
        // Refused entries stay stored but are not shown. Record gives null for an unknown
        // character, and OfType drops it.
        List<CNetData.CFriendInfo> known = [.. friends
            .Where(static friend => friend.Value != Relation.Refused)
            .Select(friend => Record(hero, friend.Key))
            .OfType<CNetData.CFriendInfo>()];
        hero.Send(Answers.SC_FRIEND_RELATION_LIST_ACK(0, known));
    }

    [Request(Protocol.CS_ALERT_FRIEND_LIST_REQ)]
    private void ListWatched(Hero hero)
    {
        List<CNetData.SAlertFriendInfo> watched = [.. hero.Character.Watched.Keys
            .Select(uid => Watched(hero, uid))
            .OfType<CNetData.SAlertFriendInfo>()];
        hero.Send(Answers.SC_ALERT_FRIEND_LIST_ACK(0, watched));
    }

    public override void Tick(double seconds)
    {
        while (_later.TryPeek(out _, out double due) && due <= Field.Time)
        {
            // The action leaves the queue before it runs, so one that throws is not run again.
            _later.Dequeue()();
        }
    }

    public override void Leave(Session session)
    {
        if (session.Hero is { } hero)
        {
            TellComing(hero.Id, here: false);
        }
    }

    /// <summary>Tells friends, watching players and the guild that somebody has entered or left the world.</summary>
    public void TellComing(uint who, bool here)
    {
        Guild? guild = World.Guilds.Of(who);
        foreach (Hero hero in Field.Heroes.Where(hero => hero.IsHere && hero.Id != who).ToArray())
        {
            // A friend gets the friend notice instead of the guild notice. Watching is checked
            // separately, so a guild member who is both friend and watcher gets two notices:
            // friend and watched.
            if (hero.Character.Friends.GetValueOrDefault(who) == Relation.Friend)
            {
                Tell(hero, OfFriends);
            }
            else if (guild != null && hero.Guild == guild)
            {
                hero.Send(Answers.SC_GUILD_LOG_ON_OFF_NOTI(guild.Find(who)!.Name, here ? 0 : 1));
            }
            if (hero.Character.Watched.ContainsKey(who))
            {
                Tell(hero, OfWatched);
            }
        }

        void Tell(Hero hero, int list) =>
            hero.Send(Answers.SC_FRIEND_LOG_ON_OFF_NOTI((int)who, here ? CNetData.ELogOnOff.E_LOG_ON : CNetData.ELogOnOff.E_LOG_OFF, list));
    }

    [Request(Protocol.CS_ASK_TO_BE_FRIEND_REQ)]
    private void Ask(Hero hero, int uid, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name)
    {
        // An id of 0 means that the player typed a name.
        Somebody? other = uid != 0 ? World.Get<Acquaintances>().Find((uint)uid) : World.Get<Acquaintances>().Find(name);
        Dictionary<uint, Relation> friends = hero.Character.Friends;
        if (other != null)
        {
            if (friends.GetValueOrDefault(other.Uid) == Relation.Refused && FriendsOf(other)?.GetValueOrDefault(hero.Id) == Relation.IAsked)
            {
                // the other player asked first, but the request was dropped because their messages were hidden
                friends[other.Uid] = Relation.AskedMe;
            }
            if (friends.GetValueOrDefault(other.Uid) == Relation.AskedMe)
            {
                TellAsked(hero, other.Uid);
                // Decide can still refuse because a list is full. The relation then stays AskedMe
                // and can be accepted later.
                Decide(hero, other.Uid, yes: true); // both have asked each other, so they are friends at once
                return;
            }
        }
        // The first test must come first, since the others read the character found. The count of
        // waiting requests is null for neighbours, and a comparison with null is false, so that
        // limit does not hold for them.
        Protocol.ErrorCode result = other == null ? ERR_NO_FRIEND_NAME
            : other.Account == hero.Account.Uid ? ERR_ACCOUNT_PLAYERS_FRIEND_NAME
            : friends.GetValueOrDefault(other.Uid) != Relation.Refused ? ERR_REL_FRIEND
            : IsFull(friends) ? ERR_MAX_FRIEND_COUNT
            : friends.Values.Count(static relation => relation == Relation.IAsked) >= Rules.Friend_Request_Max
                ? ERR_FULL_FRIEND_SEND_SUGGEST
            : FriendsOf(other)?.Values.Count(static relation => relation == Relation.AskedMe) >= Rules.Friend_Stand_Limit
                ? ERR_FULL_FRIEND_RECV_SUGGEST
            : ERR_SUCCESS;
        if (result != ERR_SUCCESS)
        {
            hero.Send(Answers.SC_ASK_TO_BE_FRIEND_ACK(result, new CNetData.CFriendInfo()));
            return;
        }
        // The relation must be stored before TellAsked, which reads it from the list for the
        // record it sends.
        friends[other!.Uid] = Relation.IAsked;
        TellAsked(hero, other.Uid);
        if (Character(other) is { } asked)
        {
            // The asker keeps IAsked and is not told that the request went unseen. It comes to
            // light only if the other player asks in turn, through the check at the top.
            if (asked.Unheard.Contains(hero.Id))
            {
                return; // friend requests are hidden, too
            }
            asked.Friends[hero.Id] = Relation.AskedMe;
            if (other.Player is { } player)
            {
                TellAsked(player, hero.Id);
            }
        }
        else if (other.Neighbour?.Friend is ("accept" or "friend" or "decline", _) and var (what, after))
        {
            // Only "decline" means no. The action holds the character, not the hero, and Answer
            // looks up the player when it runs. If the request was taken back before that, Answer
            // does nothing.
            _later.Enqueue(() => Answer(hero.Character, other.Uid, what != "decline"), Field.Time + after);
        }
    }

    [Request(Protocol.CS_REPLY_TO_BE_FRIEND_REQ)]
    private void Reply(Hero hero, uint uid, int answer)
    {
        bool yes = answer == 0;
        if (hero.Character.Friends.GetValueOrDefault(uid) == Relation.AskedMe)
        {
            Decide(hero, uid, yes);
        }
        else // the request was withdrawn at the same moment
        {
            // Refusing a request that is gone counts as done; only accepting it is an error.
            hero.Send(Answers.SC_REPLY_TO_BE_FRIEND_ACK(yes ? 0 : 1, yes ? ERR_NO_OBJ : ERR_SUCCESS, (int)uid));
        }
    }

    /// <summary>Answers a friend request. If one of the lists is full, it stays open, so that the player can accept it later.</summary>
    private void Decide(Hero hero, uint uid, bool yes)
    {
        // Null for neighbours, who have no list that could be full or need a change.
        Character? other = World.Get<Acquaintances>().Find(uid) is { } who ? Character(who) : null;
        // Room is needed only for a yes, so a player with a full list can still decline.
        if (yes && (IsFull(hero.Character.Friends) || (other != null && IsFull(other.Friends))))
        {
            hero.Send(Answers.SC_REPLY_TO_BE_FRIEND_ACK(0, ERR_MAX_FRIEND_COUNT, (int)uid));
            return;
        }
        hero.Character.Friends[uid] = yes ? Relation.Friend : Relation.Refused;
        TellAnswered(hero, uid, yes);
        if (other != null)
        {
            Answer(other, hero.Id, yes);
        }
    }

    /// <summary>
    /// Only real friends count. Open requests and Refused entries take up no room.
    /// </summary>
    private bool IsFull(Dictionary<uint, Relation> friends) =>
        friends.Values.Count(static relation => relation == Relation.Friend) >= Rules.Friend_Max_Count;

    /// <summary>
    /// Part is given the relation that must exist, so this cannot end a friendship, and Delete
    /// cannot withdraw a request.
    /// </summary>
    [Request(Protocol.CS_ASK_TO_BE_FRIEND_CANCEL_REQ)]
    private void TakeBack(Hero hero, uint uid) => Part(hero, uid, Relation.IAsked, Answers.SC_ASK_TO_BE_FRIEND_CANCEL_ACK);

    [Request(Protocol.CS_DELETE_FRIEND_REQ)]
    private void Delete(Hero hero, uint uid) => Part(hero, uid, Relation.Friend, Answers.SC_DELETE_FRIEND_ACK);

    [Request(Protocol.CS_ALERT_FRIEND_ADD_REQ)]
    private void Watch(Hero hero, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name)
    {
        Somebody? other = World.Get<Acquaintances>().Find(name);
        Protocol.ErrorCode result = other == null ? ERR_NO_ALERT_FRIEND_NAME
            : other.Account == hero.Account.Uid ? ERR_ACCOUNT_PLAYERS_ALERT_FRIEND_NAME
            : hero.Character.Watched.Count >= Rules.FriendAlert_Max_Count ? ERR_MAX_ALERT_FRIEND_COUNT
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            // Keeps the memo of a character who is already on the list.
            hero.Character.Watched.TryAdd(other!.Uid, "");
        }
        CNetData.SAlertFriendInfo watched = result == ERR_SUCCESS ? Watched(hero, other!.Uid)! : new CNetData.SAlertFriendInfo();
        hero.Send(Answers.SC_ALERT_FRIEND_ADD_ACK(result, watched));
    }

    [Request(Protocol.CS_ALERT_FRIEND_DEL_REQ)]
    private void Unwatch(Hero hero, uint uid)
    {
        hero.Character.Watched.Remove(uid);
        hero.Send(Answers.SC_ALERT_FRIEND_DEL_ACK((int)uid));
    }

    [Request(Protocol.CS_ALERT_FRIEND_EDIT_REQ)]
    private void Note(Hero hero, uint uid, [Sent(CNetData.MAX_FRIEND_MEMO_SIZE)] string memo)
    {
        // A memo that is too long is refused, not cut, and the old one stays.
        bool may = memo.Length <= MostMemo && hero.Character.Watched.ContainsKey(uid);
        if (may)
        {
            hero.Character.Watched[uid] = memo;
        }
        hero.Send(Answers.SC_ALERT_FRIEND_EDIT_ACK((int)uid, may ? ERR_SUCCESS : ERR_WRONG_PARAMETER));
    }

    [Request(Protocol.CS_BAN_LIST_REQ)]
    private void ListUnheard(Hero hero)
    {
        hero.Send(Answers.SC_BAN_LIST_ACK([.. hero.Character.Unheard
            .Select(World.Get<Acquaintances>().Find)
            .OfType<Somebody>()
            .Select(Unheard)]));
    }

    [Request(Protocol.CS_BAN_ADD_REQ)]
    private void Silence(Hero hero, uint uid)
    {
        Somebody? other = World.Get<Acquaintances>().Find(uid);
        // Hiding somebody leaves the friend list as it is; a friend stays a friend.
        bool may = other != null && other.Uid != hero.Id && hero.Character.Unheard.Count < MostUnheard;
        if (may)
        {
            hero.Character.Unheard.Add(other!.Uid);
        }
        hero.Send(may ? Answers.SC_BAN_ADD_ACK(0, Unheard(other!)) : Answers.SC_BAN_ADD_ACK(ERR_NOT_EXIST_TARGET_PLAYER));
    }

    [Request(Protocol.CS_BAN_DEL_REQ)]
    private void Hear(Hero hero, uint uid)
    {
        // Requests that were dropped while the sender was hidden are not delivered now.
        hero.Character.Unheard.Remove(uid);
        hero.Send(Answers.SC_BAN_DEL_ACK(0, (int)uid));
    }

    private static CNetData.CChatBanList.SBanInfo Unheard(Somebody who) =>
        new() { m_nBanUserUID = (int)who.Uid, m_ePlayerClass = (EPlayerClass)who.Class, m_strBanUserName = who.Name };

    /// <summary>
    /// Searches the stored accounts, so it also finds characters whose player is away. Neighbours
    /// give null, which is how the callers tell them from players.
    /// </summary>
    private Character? Character(Somebody who) =>
        World.Accounts.Accounts.Find(account => account.Uid == who.Account)?.Characters.Find(character => character.Uid == who.Uid);

    /// <summary>The friends of a player; null for neighbours, who have no list.</summary>
    private Dictionary<uint, Relation>? FriendsOf(Somebody who) => Character(who)?.Friends;

    /// <summary>Tells a player the answer to their friend request.</summary>
    private void Answer(Character asked, uint by, bool yes)
    {
        // Only an open request can be answered. One that was taken back or settled in the meantime
        // is left as it is, which matters for answers that waited in _later.
        if (asked.Friends.GetValueOrDefault(by) != Relation.IAsked)
        {
            return;
        }
        asked.Friends[by] = yes ? Relation.Friend : Relation.Refused;
        if (World.Get<Acquaintances>().Find(asked.Uid)?.Player is { } player)
        {
            TellAnswered(player, by, yes);
        }
    }

    /// <summary>Ends a friendship or a request for both players.</summary>
    private void Part(Hero hero, uint uid, Relation relation, Func<int, CNetMsg> say)
    {
        if (hero.Character.Friends.GetValueOrDefault(uid) != relation)
        {
            hero.Send(say(0)); // the other player has already ended it
            return;
        }
        // The entry is set to Refused instead of being removed, so that Begin does not add a
        // neighbour again.
        hero.Character.Friends[uid] = Relation.Refused;
        hero.Send(say((int)uid));
        // Neighbours have no list and are skipped. For a player the other side is changed even
        // when away, and the message is sent only if they are here.
        if (World.Get<Acquaintances>().Find(uid) is { } other && FriendsOf(other) is { } theirs)
        {
            theirs[hero.Id] = Relation.Refused;
            other.Player?.Send(say((int)hero.Id));
        }
    }

    /// <summary>
    /// The character must be known to Acquaintances, because Record gives null otherwise.
    /// </summary>
    private void TellAsked(Hero hero, uint other)
    {
        hero.Send(Answers.SC_ASK_TO_BE_FRIEND_ACK(0, Record(hero, other)!));
    }

    /// <summary>
    /// The first number is 0 for yes and 1 for no, as in the client's own reply. A yes also carries
    /// the time of the last log off, or 0 if the character is not found.
    /// </summary>
    private void TellAnswered(Hero hero, uint other, bool yes)
    {
        hero.Send(yes
            ? Answers.SC_REPLY_TO_BE_FRIEND_ACK(0, 0, (int)other, World.Get<Acquaintances>().Find(other)?.Left ?? 0)
            : Answers.SC_REPLY_TO_BE_FRIEND_ACK(1, 0, (int)other));
    }

    /// <summary>
    /// The relation is the one seen from this hero's side: for the same request one player gets
    /// IAsked and the other AskedMe.
    /// </summary>
    private CNetData.CFriendInfo? Record(Hero hero, uint other)
    {
        if (World.Get<Acquaintances>().Find(other) is not { } who)
        {
            return null;
        }
        return new CNetData.CFriendInfo
        {
            m_nTargetID = (int)other,
            m_shRelation = (short)hero.Character.Friends.GetValueOrDefault(other),
            m_nTargetClass = who.Class,
            m_strTargetName = who.Name,
            m_lLastLogOffTime = who.Left,
        };
    }

    /// <summary>
    /// Null if the character is not known. Watch can rule that out because it has just found the
    /// character, while ListWatched drops the nulls.
    /// </summary>
    private CNetData.SAlertFriendInfo? Watched(Hero hero, uint other)
    {
        if (World.Get<Acquaintances>().Find(other) is not { } who)
        {
            return null;
        }
        return new CNetData.SAlertFriendInfo
        {
            m_nTargetID = (int)other,
            m_nPlayerClass = who.Class,
            m_strTargetName = who.Name,
            m_strMemo = hero.Character.Watched.GetValueOrDefault(other, ""),
            m_lLastLogOffTime = who.Left,
        };
    }
}
