/*
 * Keeps the player's friends, friend requests, watched players and blocked chat senders in memory.
 * CFriendData holds the first three in separate lists that don't affect each other, and searches
 * them by UID or by name; an entry whose UID is already in its list isn't added again. Logins and
 * logouts change only entries that are already listed, through one shared rule for the logoff
 * time. CChatBanList stands apart from this: it finds its entries by name and has a fixed limit.
 */
namespace Tiv;

/// <summary>Friends, watched players and blocked players.</summary>
internal sealed partial class CNetData
{
    public const uint MAX_FRIEND_MEMO_SIZE = 36;
    public const int MAX_BAN_SIZE = 50;

    public CFriendData m_FriendData { get; } = new();
    public int m_nFriendCancelPlayerUID { get; set; }
    public CChatBanList m_ChatBanList { get; } = new();

    public enum ELogOnOff
    {
        E_LOG_ON,
        E_LOG_OFF,
    }

    /// <summary>A friend, or a player who has asked to be one.</summary>
    public sealed partial class CFriendInfo : CBaseScrollItem
    {
        public const short Asked = 2;
        public const short Friend = 3;

        [Sent] public int m_nTargetID;
        /// <summary>
        /// Tells the two directions of a request apart: Asked marks one that the player has
        /// received, and any other value in the request list counts as one that the player has
        /// sent.
        /// </summary>
        [Sent] public short m_shRelation;
        [Sent] public int m_nTargetClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strTargetName = "";

        /// <summary>0 while the player is online.</summary>
        [Sent] public long m_lLastLogOffTime;
    }

    /// <summary>A watched player, whose logins and logouts are announced.</summary>
    public sealed partial class SAlertFriendInfo : CBaseScrollItem
    {
        [Sent] public int m_nTargetID;
        [Sent] public int m_nPlayerClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strTargetName = "";
        [Sent(MAX_FRIEND_MEMO_SIZE)] public string m_strMemo = "";

        /// <summary>0 while the player is online.</summary>
        [Sent] public long m_lLastLogOffTime;
    }

    public sealed class CFriendData
    {
        public List<CFriendInfo> listFriendInfo { get; } = [];
        public List<CFriendInfo> listFriendRequestInfo { get; } = [];
        public List<SAlertFriendInfo> listAlertFriendInfo { get; } = [];

        /// <summary>
        /// Leaves the watched players alone; ClearAlertFriendData empties those, so either side can
        /// be reloaded without losing the other.
        /// </summary>
        public void ClearFriendData()
        {
            listFriendInfo.Clear();
            listFriendRequestInfo.Clear();
        }

        public void ClearAlertFriendData() => listAlertFriendInfo.Clear();

        /// <summary>
        /// Gives an empty string, not null, if no friend has this UID.
        /// </summary>
        public string FriendName(int uid) => listFriendInfo.Find(friend => friend.m_nTargetID == uid)?.m_strTargetName ?? "";
        public bool IsAlreadyFriend(string name) => listFriendInfo.Exists(friend => friend.m_strTargetName == name);
        public void AddFriend(CFriendInfo friend) => AddOnce(listFriendInfo, friend);
        public void RemoveFriend(int uid) => listFriendInfo.RemoveAll(friend => friend.m_nTargetID == uid);

        /// <summary>
        /// A UID that isn't in the list is ignored, so the friend must be added before a login or
        /// logout can be recorded.
        /// </summary>
        public void LogOnOffChangeTimeFriend(int uid, ELogOnOff state)
        {
            if (listFriendInfo.Find(friend => friend.m_nTargetID == uid) is { } found)
            {
                found.m_lLastLogOffTime = LogOffTime(state);
            }
        }

        public void AddFriendRequestInfo(CFriendInfo request) => AddOnce(listFriendRequestInfo, request);
        public void RemoveFriendRequestInfo(int uid) => listFriendRequestInfo.RemoveAll(request => request.m_nTargetID == uid);
        /// <summary>
        /// Looks only for received requests. A list that holds nothing but requests the player has
        /// sent therefore still counts as empty.
        /// </summary>
        public bool IsRecvFriendRequestEmpty() => !listFriendRequestInfo.Exists(request => request.m_shRelation == CFriendInfo.Asked);

        /// <summary>True if the player has already asked this one. Being asked doesn't count: asking back accepts the request.</summary>
        public bool IsAlreadyFriendRequest(string name) =>
            listFriendRequestInfo.Exists(request => request.m_shRelation != CFriendInfo.Asked && request.m_strTargetName == name);

        public bool IsAlreadyAlertFriend(string name) => listAlertFriendInfo.Exists(entry => entry.m_strTargetName == name);
        /// <summary>
        /// The cast lets callers with an unsigned UID share the search over m_nTargetID, which is
        /// signed.
        /// </summary>
        public bool IsAlreadyAlertFriend(uint uid) => Watched((int)uid) != null;
        public string AlertFriendName(int uid) => Watched(uid)?.m_strTargetName ?? "";
        public void RemoveAlretFriendInfo(int uid) => listAlertFriendInfo.RemoveAll(entry => entry.m_nTargetID == uid);

        /// <summary>
        /// The first entry for a UID wins, so adding a player again keeps the memo and the logoff
        /// time already stored.
        /// </summary>
        public void AddAlertFriendInfo(SAlertFriendInfo entry)
        {
            if (Watched(entry.m_nTargetID) == null)
            {
                listAlertFriendInfo.Add(entry);
            }
        }

        public void SetAlertMemo(int uid, string memo)
        {
            if (Watched(uid) is { } entry)
            {
                entry.m_strMemo = memo;
            }
        }

        public void LogOnOffChangeTimeAlertFriend(int uid, ELogOnOff state)
        {
            if (Watched(uid) is { } entry)
            {
                entry.m_lLastLogOffTime = LogOffTime(state);
            }
        }

        /// <summary>
        /// Gives 0 for a login, which is how the records mark a player as online, and otherwise the
        /// server time at the moment of the call. A logout handled at server time 5000 stores 5000,
        /// and the next login sets it back to 0.
        /// </summary>
        private static long LogOffTime(ELogOnOff state) => state == ELogOnOff.E_LOG_ON ? 0 : GameTimer.GetServerTime();

        /// <summary>
        /// Compares UIDs only. If UID 7 is listed and another entry with UID 7 arrives under a new
        /// name, the new entry is dropped and the old name stays; to replace an entry, remove it
        /// first.
        /// </summary>
        private static void AddOnce(List<CFriendInfo> list, CFriendInfo entry)
        {
            if (!list.Exists(other => other.m_nTargetID == entry.m_nTargetID))
            {
                list.Add(entry);
            }
        }

        private SAlertFriendInfo? Watched(int uid) => listAlertFriendInfo.Find(entry => entry.m_nTargetID == uid);
    }

    /// <summary>Players whose chat messages are hidden, by name.</summary>
    public sealed partial class CChatBanList
    {
        /// <summary>
        /// Each key is the m_strBanUserName of its value. The comparison is exact, including upper
        /// and lower case.
        /// </summary>
        public Dictionary<string, SBanInfo> DicBanUserName { get; } = [];

        /// <summary>
        /// With 50 entries, a further ban is dropped without notice, and a name already present
        /// keeps its earlier entry. The name must not be null, as it is the key; a default SBanInfo
        /// has a null name.
        /// </summary>
        public void AddBanUser(SBanInfo ban)
        {
            if (DicBanUserName.Count < MAX_BAN_SIZE)
            {
                DicBanUserName.TryAdd(ban.m_strBanUserName, ban);
            }
        }

        public void RemoveBanUser(string name) => DicBanUserName.Remove(name);

        public partial record struct SBanInfo
        {
            [Sent] public int m_nBanUserUID;
            [Sent(1)] public EPlayerClass m_ePlayerClass;
            [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strBanUserName;
        }
    }
}
