/*
 * Keeps the member list, the applicants and the positions in the guild up to date. Handlers change
 * NetData first and then raise GuildTold, so listeners find the new state there. The member list
 * arrives in pages that are gathered in _members until the last one. Changes of position go
 * through SetPosition, which a change of master reaches by way of SetMaster. Where an answer
 * doesn't hold enough to update the cache, the handler requests the data again.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Members of the guild, applicants, and their rights.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Value of kind in the message about a new master; every other value gives the ordinary text.
    /// </summary>
    private const byte Automatic = 1;

    /// <summary>Members received so far. The visible list is replaced after the last page, as it would otherwise be empty for a moment and scroll to its top.</summary>
    private readonly List<CGuildMember> _members = [];

    /// <summary>Players who want to join the guild.</summary>
    public Signal<List<CGuildWaitPlayer>> GuildApplicants { get; } = new();

    public void cs_guild_subscribe_by_guild_req() => Ask(CS_GUILD_SUBSCRIBE_BY_GUILD_REQ());
    public void cs_guild_member_ban_req(uint player) => Send(CS_GUILD_MEMBER_BAN_REQ(NetData.GetGuildUID(), (uint)(int)player));
    public void cs_guild_master_change_req(uint player) => Send(CS_GUILD_MASTER_CHANGE_REQ(player));

    public void cs_guild_member_list_req() => Ask(CS_GUILD_MEMBER_LIST_REQ());

    /// <summary>
    /// Name and decision are kept with the request, since the answer identifies the player only by
    /// number and the notice needs the name.
    /// </summary>
    public void cs_guild_subscribe_answer_req(CNetData.CGuildWaitPlayer player, bool accept) =>
        Send(CS_GUILD_SUBSCRIBE_ANSWER_REQ(NetData.GetGuildUID(), player.m_nPlayerUID, accept),
            about: (player.m_PlayerName, accept));

    public void cs_guild_member_kind_update_req(uint player, EGuildUserPosition position) =>
        Send(CS_GUILD_MEMBER_KIND_UPDATE_REQ(NetData.GetGuildUID(), player, (byte)position));

    [Answer(Protocol.SC_GUILD_MEMBER_LIST_ACK)]
    private void sc_guild_member_list_ack(Protocol.ErrorCode result, int page, List<CGuildMember> guildMembers)
    {
        if (TellFailure(result))
        {
            GuildTold.Raise(EGuildNews.Members); // no further pages will come
            return;
        }
        bool last = page == LastPage;
        _members.AddRange(guildMembers);
        if (last)
        {
            NetData.m_dicGuildMember.Clear();
            // Setting by key lets a player who occurs twice replace the earlier entry, where Add
            // would throw.
            _members.ForEach(member => NetData.m_dicGuildMember[member.m_nPlayerUID] = member);
            // Emptied before listeners are told, so that the next list starts from nothing. The
            // member objects live on in the dictionary.
            _members.Clear();
            GuildTold.Raise(EGuildNews.Members);
        }
    }

    /// <summary>
    /// The length of the list is given by count, which stands before the result in the message;
    /// nameof ties the two together.
    /// </summary>
    [Answer(Protocol.SC_GUILD_SUBSCRIBE_BY_GUILD_ACK)]
    private void sc_guild_subscribe_by_guild_ack(int count, Protocol.ErrorCode result,
        [Sent(Count = nameof(count))] List<CGuildWaitPlayer> players)
    {
        if (!TellFailure(result))
        {
            // Kept in NetData as well, so the number of applicants can be read without the list.
            NetData.m_nGuildJoin = players.Count;
            GuildApplicants.Raise(players);
        }
    }

    [Answer(Protocol.SC_GUILD_JOIN_ASK_NEW_ACK)]
    private void sc_guild_join_ask_new_ack()
    {
        // Members whose position doesn't pass the User_Join setting ignore the message, as they
        // have no say in applications.
        if (NetData.IsGuildPosition((EGuildUserPosition)CGameTable.GuildData.User_Join))
        {
            cs_guild_subscribe_by_guild_req(); // an open window shows their number
        }
    }

    [Answer(Protocol.SC_GUILD_SUBSCRIBE_ANSWER_ACK)]
    private void sc_guild_subscribe_answer_ack(Protocol.ErrorCode result, uint guild, uint player, bool accepted)
    {
        // The failure is told first and remembered, because the list of applicants is requested in
        // either case.
        bool failed = TellFailure(result);
        cs_guild_subscribe_by_guild_req(); // a refusal also means that the list was out of date
        if (!failed)
        {
            // If no name was kept for this answer, the pattern doesn't match and only the notice
            // is left out; the updates below still run.
            if (Asked<(string Name, bool Accepted)>() is { Name: { } name } answer)
            {
                CNotice.Log(CLocalization.Format(answer.Accepted ? "msg_guild_Player_accept_ok" : "msg_guild_Player_accept_cancel", name));
            }
            GuildTold.Raise(EGuildNews.Applicants);
            cs_guild_member_list_req();
            cs_guild_detail_info_req(); // updates the number of members
        }
    }

    [Answer(Protocol.SC_GUILD_MEMBER_BAN_ACK)]
    private void sc_guild_member_ban_ack(Protocol.ErrorCode result, uint guild, uint player)
    {
        if (TellFailure(result))
        {
            return;
        }
        NetData.m_dicGuildMember.Remove(player);
        // The player may not be present in the scene. If so, there is nothing more to clear;
        // otherwise both the data and the display above the character must lose the guild.
        if (CResManager.s_Instance.FindPlayer(player) is { EnterPlayer.PlayerData: { } data } actor)
        {
            data.m_nGuildUID = 0;
            actor.HudUnitManager?.SetGuild(0);
        }
        GuildTold.Raise(EGuildNews.Members);
        cs_guild_detail_info_req(); // updates the number of members
    }

    [Answer(Protocol.SC_GUILD_MEMBER_KIND_UPDATE_ACK)]
    private void sc_guild_member_kind_update_ack(Protocol.ErrorCode result, uint guild, uint player, [Sent(1)] EGuildUserPosition position)
    {
        bool full = result == Protocol.ErrorCode.ERR_OVER_GUILD_MEMBER; // this code means that there are too many deputies, not members
        // Null leaves the choice of text to TellFailure; only the case of too many deputies gets
        // its own.
        if (!TellFailure(result, full ? CLocalization.GetValue("msg_guild_deputies_full") : null))
        {
            SetPosition(player, position);
            GuildTold.Raise(EGuildNews.Members);
        }
    }

    [Answer(Protocol.SC_GUILD_MASTER_CHANGE_ACK)]
    private void sc_guild_master_change_ack(Protocol.ErrorCode result, uint now)
    {
        if (TellFailure(result))
        {
            return;
        }
        // The answer names only the new master, so the former one must be read before SetMaster
        // overwrites it.
        uint before = NetData.m_GuildMyData.m_nGuildMasterUIID;
        SetMaster(before, now);
        // Only the former master gets this text, which states the new rank as an ordinary member.
        // The new master is announced by the handler below.
        if (before == NetData.MyPlayerID)
        {
            ChattingHelper.SystemChat(CLocalization.Format("msg_guild_master_change_noti",
                NetData.GetMyPlayerName(), CLocalization.GetValue("Text_Guild_GuildMember")));
        }
    }

    [Answer(Protocol.SC_GUILD_MASTER_CHANGE_NOTI)]
    private void sc_guild_master_change_noti(uint guild, uint before, uint now,
        [Sent(MAX_PLAYER_NAME_SIZE)] string guildMasterName, byte kind)
    {
        if (!IsMyGuild(guild))
        {
            return;
        }
        SetMaster(before, now);
        string name = NetData.m_GuildMyData.m_GuildMasterName = guildMasterName;
        string text = kind == Automatic
            ? CLocalization.Format("msg_Guild_Master_Auto_Change", name)
            : CLocalization.Format("msg_guild_master_change_noti", name, CLocalization.GetValue("Text_Guild_GuildMaster"));
        ChattingHelper.Announce(text);
    }

    /// <summary>
    /// The former master is demoted first, then the new one promoted. The order matters if both are
    /// the same player: when the cache already holds the new master 9, before and now are both 9,
    /// who becomes a member and then master again. Reversed, 9 would end as a member.
    /// </summary>
    private void SetMaster(uint before, uint now)
    {
        NetData.m_GuildMyData.m_nGuildMasterUIID = now;
        SetPosition(before, EGuildUserPosition.GUP_MEMBER);
        SetPosition(now, EGuildUserPosition.GUP_MASTER);
        GuildTold.Raise(EGuildNews.Members);
    }

    /// <summary>
    /// A position is held in two places, the player's own data and the member list, and both must
    /// agree. A player who isn't in the list is skipped there.
    /// </summary>
    private void SetPosition(uint player, EGuildUserPosition position)
    {
        if (player == NetData.MyPlayerID)
        {
            NetData.m_GuildMyData.m_byGuildUserPosition = (byte)position;
        }
        if (NetData.m_dicGuildMember.TryGetValue(player, out CGuildMember? member))
        {
            member.m_byGuildUserPosition = (byte)position;
        }
    }

    [Answer(Protocol.SC_GUILD_LOG_ON_OFF_NOTI)]
    private void sc_guild_log_on_off_noti([Sent(MAX_PLAYER_NAME_SIZE)] string name, int state)
    {
        // State 0 means that the member has come online and 1 that they have left; other values
        // say nothing.
        if (COption.AlramGuildUserConnect && state is 0 or 1)
        {
            ChattingHelper.SystemChat(CLocalization.Format(state == 0 ? "Text_NoticeAlramFriendOn" : "Text_NoticeAlramFriendOff", name));
        }
    }

    /// <summary>One guild has taunted another. Only these two are told.</summary>
    [Answer(Protocol.SC_GUILD_MEMBER_PROVOKED_NOTI)]
    private void sc_guild_member_provoked_noti(uint first, uint second, long at,
        [Sent(MAX_PLAYER_NAME_SIZE)] string firstName, [Sent(MAX_PLAYER_NAME_SIZE)] string secondName)
    {
        DateTime time = GameTimer.ServerTimeToDateTime(at);
        // If the player's guild is 12, a message with first 5 and second 12 gives the first text,
        // and one with first 12 and second 5 the other. If neither is 12, the key stays null and
        // nothing is said.
        string? key = IsMyGuild(second) ? "msg_guild_provoked_noti" : IsMyGuild(first) ? "msg_guild_provoked_noti2" : null;
        if (key != null && firstName.Length > 0 && secondName.Length > 0)
        {
            // Both texts receive the second name before the first, so their placeholders must
            // follow that order.
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_ALLFILTERSKIP,
                CLocalization.Format(key, secondName, firstName, time.Day, time.Hour));
        }
    }

    /// <summary>
    /// Guild 0 stands for no guild. Without the first test, a player without a guild would match
    /// messages that carry 0.
    /// </summary>
    private bool IsMyGuild(uint guild) => guild != 0 && guild == NetData.GetGuildUID();
}
