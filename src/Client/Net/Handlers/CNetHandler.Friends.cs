/*
 * Keeps three lists in step with the server: friends with their open requests, watched players,
 * and blocked players. The cs_ methods send requests, and the sc_ methods change the lists in
 * NetData when the answer or a notice arrives. Handlers for friends and watched players then raise
 * FriendsChanged, after the data has been changed, so that listeners read the new state. WasAsked
 * separates the answer to the player's own action, which gets a notice, from a change that came
 * unasked. Watch and Unwatch also keep the mark above a watched player's character up to date.
 */
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>Friends, watched players and blocked players.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// The relation of a request that the player has sent. CFriendInfo.Asked stands for one that
    /// came from somebody else.
    /// </summary>
    private const short Suggested = 1;
    /// <summary>
    /// The list meant by sc_friend_log_on_off_noti: 1 is the list of watched players, 0 the list of
    /// friends.
    /// </summary>
    private const int OfWatched = 1;

    /// <summary>Raised when one of the lists has changed.</summary>
    public Signal FriendsChanged { get; } = new();

    public void cs_ban_list_req() => Ask(CS_BAN_LIST_REQ());

    public void cs_ban_add_req(int _nTargetUID)
    {
        // A full list is refused here without asking the server. At exactly MAX_BAN_SIZE entries
        // it counts as full.
        if (NetData.m_ChatBanList.DicBanUserName.Count >= CNetData.MAX_BAN_SIZE)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_BlockListFull"));
            return;
        }
        Send(CS_BAN_ADD_REQ((uint)_nTargetUID));
    }

    public void cs_ban_del_req(int _nBanUserUID) => Send(CS_BAN_DEL_REQ((uint)_nBanUserUID));
    public void cs_alert_friend_del_req(int _nTargetUID) => Send(CS_ALERT_FRIEND_DEL_REQ((uint)_nTargetUID));

    /// <summary>Empties the list of friends and asks for it again.</summary>
    public void cs_friend_relation_list_req()
    {
        // Has to be emptied first, because the answer only adds entries. Without this, friends who
        // are gone would remain in the list.
        NetData.m_FriendData.ClearFriendData();
        Ask(CS_FRIEND_RELATION_LIST_REQ());
    }

    public void cs_alert_friend_list_req()
    {
        // Emptied before asking for the same reason as the friends: sc_alert_friend_list_ack only
        // adds.
        NetData.m_FriendData.ClearAlertFriendData();
        Ask(CS_ALERT_FRIEND_LIST_REQ());
    }

    public void cs_ask_to_be_friend_req(int _nTargetUID, string _strTargetName)
    {
        // The occupy field brings players of several worlds together, and a friendship is possible
        // only within one's own world.
        if (CMapManager.On(EMapType.MT_OCCUPY_FIELD) && !NetData.OccupyWar.IsSameWorldAsMe((uint)_nTargetUID))
        {
            CNotice.Refuse(CLocalization.GetValue("Msg_Follow_Fail_CrossWorld"));
            return;
        }
        Send(CS_ASK_TO_BE_FRIEND_REQ(_nTargetUID, _strTargetName));
    }

    public void cs_ask_to_be_friend_cancel_req(int _nTargetID) => Send(CS_ASK_TO_BE_FRIEND_CANCEL_REQ((uint)_nTargetID));

    /// <param name="_nRequestType">0 accepts, 1 refuses.</param>
    public void cs_reply_to_be_friend_req(int _nTargetID, int _nRequestType) =>
        Send(CS_REPLY_TO_BE_FRIEND_REQ((uint)_nTargetID, _nRequestType));

    public void cs_delete_friend_req(int _nTargetID) => Send(CS_DELETE_FRIEND_REQ((uint)_nTargetID));

    public void cs_alert_friend_add_req(string _strTargetName) =>
        Send(CS_ALERT_FRIEND_ADD_REQ(_strTargetName));

    public void cs_alert_friend_edit_req(int _nTargetID, string _strMemo)
    {
        Send(CS_ALERT_FRIEND_EDIT_REQ((uint)_nTargetID, _strMemo));
        // Stored at once, without waiting for the server. sc_alert_friend_edit_ack only has to act
        // if the memo was refused.
        NetData.m_FriendData.SetAlertMemo(_nTargetID, _strMemo);
    }

    [Answer(Protocol.SC_BAN_LIST_ACK)]
    private void sc_ban_list_ack(List<CNetData.CChatBanList.SBanInfo> bans)
    {
        // The answer holds the whole list. It is cleared here and not when asking, so the old bans
        // stay in force until the new list has come.
        NetData.m_ChatBanList.DicBanUserName.Clear();
        bans.ForEach(NetData.m_ChatBanList.AddBanUser);
    }

    [Answer(Protocol.SC_BAN_ADD_ACK)]
    private void sc_ban_add_ack(Protocol.ErrorCode result, CNetData.CChatBanList.SBanInfo ban)
    {
        if (!TellFailure(result))
        {
            NetData.m_ChatBanList.AddBanUser(ban);
            CNotice.Log(CLocalization.Format("Text_SuccessAddChattingBan", ban.m_strBanUserName));
        }
    }

    [Answer(Protocol.SC_BAN_DEL_ACK)]
    private void sc_ban_del_ack(Protocol.ErrorCode result, int uid)
    {
        if (!TellFailure(result))
        {
            // The answer has only the id, but the entry is removed by name. The name must
            // therefore be found before the removal, and the notice needs it as well.
            string name = NetData.m_ChatBanList.DicBanUserName.Values
                .FirstOrDefault(ban => ban.m_nBanUserUID == uid).m_strBanUserName ?? "";
            NetData.m_ChatBanList.RemoveBanUser(name);
            CNotice.Log(CLocalization.Format("Text_SuccessDelChattingBan", name));
        }
    }

    [Answer(Protocol.SC_FRIEND_RELATION_LIST_ACK)]
    private void sc_friend_relation_list_ack(int unused, List<CNetData.CFriendInfo> friends)
    {
        foreach (CNetData.CFriendInfo friend in friends)
        {
            // Any relation other than Friend is an open request, whether the player has sent or
            // received it.
            if (friend.m_shRelation == CNetData.CFriendInfo.Friend)
            {
                NetData.m_FriendData.AddFriend(friend);
            }
            else
            {
                NetData.m_FriendData.AddFriendRequestInfo(friend);
            }
        }
        FriendsChanged.Raise();
    }

    /// <summary>
    /// Comes for both directions: as the result of the player's own request, and when somebody else
    /// asks. The relation in the record tells which of the two it is and so which notice appears.
    /// </summary>
    [Answer(Protocol.SC_ASK_TO_BE_FRIEND_ACK)]
    private void sc_ask_to_be_friend_ack(Protocol.ErrorCode result, CNetData.CFriendInfo friend)
    {
        if (TellFailure(result))
        {
            return;
        }
        NetData.m_FriendData.AddFriendRequestInfo(friend);
        if (friend.m_shRelation == Suggested)
        {
            CNotice.Log(CLocalization.Format("Text_SucessRequestFriend", friend.m_strTargetName));
        }
        else if (friend.m_shRelation == CNetData.CFriendInfo.Asked)
        {
            // The notice applies only as long as the request is in the list. Accepting, refusing
            // or cancelling removes the request and so ends the notice, too.
            CNotice.Show(CLocalization.Format("msg_friend_asks", friend.m_strTargetName), kind: NewsKind.Request,
                stillTrue: () => NetData.m_FriendData.listFriendRequestInfo.Exists(request => request.m_nTargetID == friend.m_nTargetID));
        }
        FriendsChanged.Raise();
    }

    [Answer(Protocol.SC_ASK_TO_BE_FRIEND_CANCEL_ACK)]
    private void sc_ask_to_be_friend_cancel_ack(int uid)
    {
        NetData.m_FriendData.RemoveFriendRequestInfo(uid);
        // No notice appears if the other side has withdrawn the request, or if the id is 0. The
        // lists are refreshed all the same.
        if (uid != 0 && WasAsked)
        {
            CNotice.Log(CLocalization.GetValue("Text_SucessCancelRequestFriend"));
        }
        FriendsChanged.Raise();
    }

    /// <summary>
    /// The result of accepting or refusing a request. An accepted request turns into a friend, and
    /// a refused one is just removed.
    /// </summary>
    [Answer(Protocol.SC_REPLY_TO_BE_FRIEND_ACK)]
    private void sc_reply_to_be_friend_ack(int reply, Protocol.ErrorCode result, int uid, long logOffTime = 0)
    {
        bool accepted = reply == 0;
        // The code for a full list doesn't say whose list is full. If the player's own has room,
        // it must be the other's: with a limit of 50 and 30 friends here, the text names the other
        // player.
        bool theirs = result == Protocol.ErrorCode.ERR_MAX_FRIEND_COUNT
            && NetData.m_FriendData.listFriendInfo.Count < CGameTable.GameConfig.Friend_Max_Count;
        if (TellFailure(result, theirs ? CLocalization.GetValue("msg_friend_full_theirs") : null))
        {
            return;
        }
        // The request's own record becomes the friend's record, with a new relation and log-off
        // time. It has to be found before the request is removed below.
        if (accepted && NetData.m_FriendData.listFriendRequestInfo.Find(request => request.m_nTargetID == uid) is { } friend)
        {
            friend.m_lLastLogOffTime = logOffTime;
            friend.m_shRelation = CNetData.CFriendInfo.Friend;
            NetData.m_FriendData.AddFriend(friend);
            CNotice.Log(CLocalization.Format("msg_friend_now", friend.m_strTargetName));
        }
        NetData.m_FriendData.RemoveFriendRequestInfo(uid);
        if (accepted)
        {
            // Lights the signal of the friends tab, since there is somebody new in it.
            UISignal.SetSignal(Tap_Friend_Friend, true);
        }
        FriendsChanged.Raise();
    }

    [Answer(Protocol.SC_FRIEND_LOG_ON_OFF_NOTI)]
    private void sc_friend_log_on_off_noti(int uid, CNetData.ELogOnOff state, int list)
    {
        CNetData.CFriendData friends = NetData.m_FriendData;
        // Other states change nothing, so listeners aren't told either.
        if (state is not (CNetData.ELogOnOff.E_LOG_ON or CNetData.ELogOnOff.E_LOG_OFF))
        {
            return;
        }
        if (list == OfWatched)
        {
            friends.LogOnOffChangeTimeAlertFriend(uid, state);
        }
        else if (list == 0)
        {
            // The name is taken from the friends first, then from the watched players.
            string name = friends.FriendName(uid) is { Length: > 0 } known ? known : friends.AlertFriendName(uid);
            // The chat line depends on the player's option and on a known name. The state of the
            // friend is updated below in any case.
            if (COption.AlramFriendConnect && name.Length > 0)
            {
                string key = state == CNetData.ELogOnOff.E_LOG_ON ? "Text_NoticeAlramFriendOn" : "Text_NoticeAlramFriendOff";
                ChattingHelper.SystemChat(CLocalization.Format(key, name));
            }
            friends.LogOnOffChangeTimeFriend(uid, state);
        }
        FriendsChanged.Raise();
    }

    [Answer(Protocol.SC_DELETE_FRIEND_ACK)]
    private void sc_delete_friend_ack(int uid)
    {
        NetData.m_FriendData.RemoveFriend(uid);
        // The notice confirms the player's own deletion; a removal that came unasked only updates
        // the list.
        if (WasAsked)
        {
            CNotice.Log(CLocalization.GetValue("Text_SuccessDeleteFriend"));
        }
        FriendsChanged.Raise();
    }

    /// <summary>The other player has ended the friendship.</summary>
    [Answer(Protocol.SC_BREAK_FRIEND_ACK)]
    private void sc_break_friend_ack(int uid)
    {
        // Clears all traces of the other player: the friendship, an open request and the watch
        // with its mark.
        NetData.m_FriendData.RemoveFriend(uid);
        NetData.m_FriendData.RemoveFriendRequestInfo(uid);
        Unwatch(uid);
        FriendsChanged.Raise();
    }

    [Answer(Protocol.SC_ALERT_FRIEND_LIST_ACK)]
    private void sc_alert_friend_list_ack(int unused, List<CNetData.SAlertFriendInfo> alertFriends)
    {
        alertFriends.ForEach(Watch);
        FriendsChanged.Raise();
    }

    [Answer(Protocol.SC_ALERT_FRIEND_ADD_ACK)]
    private void sc_alert_friend_add_ack(Protocol.ErrorCode result, CNetData.SAlertFriendInfo player)
    {
        // Nothing is added on a failure, so there is no change to raise.
        if (!TellFailure(result))
        {
            Watch(player);
            CNotice.Log(CLocalization.GetValue("Text_SuccessRegisterAlertFriend"));
            FriendsChanged.Raise();
        }
    }

    [Answer(Protocol.SC_ALERT_FRIEND_DEL_ACK)]
    private void sc_alert_friend_del_ack(int player)
    {
        // This answer has no result code and is taken as done.
        Unwatch(player);
        CNotice.Log(CLocalization.GetValue("Text_SuccessReleaseAlertFriend"));
        FriendsChanged.Raise();
    }

    /// <summary>The result of a new memo, which was stored when it was sent.</summary>
    [Answer(Protocol.SC_ALERT_FRIEND_EDIT_ACK)]
    private void sc_alert_friend_edit_ack(int uid, Protocol.ErrorCode result)
    {
        if (result != 0)
        {
            // The refused memo was already stored when it was sent, so it must not stay in the
            // list.
            NetData.m_FriendData.SetAlertMemo(uid, "");
            FriendsChanged.Raise();
        }
    }

    /// <summary>
    /// Adds the player to the list and marks the character if it is nearby. The player's own
    /// character never gets the mark.
    /// </summary>
    private void Watch(CNetData.SAlertFriendInfo player)
    {
        NetData.m_FriendData.AddAlertFriendInfo(player);
        if (CResManager.s_Instance.FindPlayer((uint)player.m_nTargetID) is { IsMyPlayer: false } actor)
        {
            actor.ShowWatched();
        }
    }

    private void Unwatch(int player)
    {
        NetData.m_FriendData.RemoveAlretFriendInfo(player);
        // The character may be out of sight or have no HUD, and then there is no mark to remove.
        CResManager.s_Instance.FindPlayer((uint)player)?.HudUnitManager?.RemoveMark(CHudUnitManager.EHUD_TYPE.HT_ALERTFRIEND);
    }
}
