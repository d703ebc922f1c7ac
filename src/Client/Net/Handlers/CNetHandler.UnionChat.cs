/*
 * Sends the player's requests about a chat shared by guilds and turns the server's answers into
 * stored state, system chat lines and the dot of Tap_GuildAllianceInfo. The notices don't edit
 * NetData.m_unionChatInfos themselves: they ask for it again, and sc_gac_invite_info_ack replaces
 * it whole. Until that answer comes, a handler has only the IDs in its notice and the older copy
 * to work with. Windows follow UnionChatChanged, which may be raised once by the notice and again
 * when the fresh data is stored.
 */
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>The shared chat of allied guilds. One guild hosts it and invites the others.</summary>
internal sealed partial class CNetHandler
{
    public Signal UnionChatChanged { get; } = new();

    public void cs_gac_invite_info_req() => Ask(CS_GAC_INVITE_INFO_REQ());
    public void cs_gac_guild_list_req() => Ask(CS_GAC_GUILD_LIST_REQ());
    public void cs_gac_invite_req(int _nGuestGuildID)
    {
        // Set before the server has answered, so it names the guild last asked, which need not
        // have been invited.
        NetData.m_nUnionChatRequestGuildUID = _nGuestGuildID;
        Send(CS_GAC_INVITE_REQ((uint)_nGuestGuildID));
    }

    public void cs_gac_accept_req(long _lInviteUID) => Send(CS_GAC_ACCEPT_REQ(_lInviteUID));
    public void cs_gac_refuse_req(long _lInviteUID) => Send(CS_GAC_REFUSE_REQ(_lInviteUID));
    public void cs_gac_cancel_req(long _lInviteUID) => Send(CS_GAC_CANCEL_REQ(_lInviteUID));
    public void cs_gac_close_req(long _lInviteUID) => Send(CS_GAC_CLOSE_REQ(_lInviteUID));

    [Answer(Protocol.SC_GAC_INVITE_INFO_ACK)]
    private void sc_gac_invite_info_ack(CNetData.UnionChatInfos infos)
    {
        NetData.m_unionChatInfos = infos;
        // A host of 0 stands for no chat. While one is in progress the host is left alone here, as
        // sc_gac_accept_noti sets it.
        if (!infos.IsProgressUnionChat())
        {
            NetData.m_GuildMyData.m_nUnionChatHost = 0;
        }
        // The dot may stay only for a guild that isn't the host and has an open invitation. If
        // MyGuild and HostGuildUID are both 7, it goes off whatever the list holds.
        LeaveDotOn(infos.HostGuildUID != MyGuild
            && infos.UnionGuildData.Exists(static guild =>
                guild is { m_nGuildID: not 0, m_lInviteUID: not 0, m_eUnionChatState: CNetData.EUnionChatState.e_UNIONCHAT_INVITING }));
        UnionChatChanged.Raise();
    }

    [Answer(Protocol.SC_GAC_INVITE_ACK)]
    private void sc_gac_invite_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_GAC_CANCEL_ACK)]
    private void sc_gac_cancel_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_GAC_CLOSE_ACK)]
    private void sc_gac_close_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_GAC_INVITE_NOTI)]
    private void sc_gac_invite_noti(int host, int guest)
    {
        cs_gac_invite_info_req();
        if (host == MyGuild)
        {
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_ALLFILTERSKIP,
                CLocalization.Format("Text_UnionChatNotiRequest", NetData.m_GuildMyData.FindAllianceGuildName((uint)guest)));
            // The host gets no dot and no signal here. Its windows are refreshed when the answer
            // to the request above arrives.
            return;
        }
        UISignal.SetSignal(Tap_GuildAllianceInfo, true);
        if (guest == MyGuild)
        {
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_ALLFILTERSKIP,
                CLocalization.Format("Text_UnionChatNotiReceive", NetData.m_GuildMyData.FindAllianceGuildName((uint)host)));
        }
        UnionChatChanged.Raise();
    }

    [Answer(Protocol.SC_GAC_ACCEPT_ACK)]
    private void sc_gac_accept_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            UnionChatChanged.Raise();
        }
    }

    [Answer(Protocol.SC_GAC_ACCEPT_NOTI)]
    private void sc_gac_accept_noti(int host, int guest)
    {
        cs_gac_invite_info_req();
        UISignal.SetSignal(Tap_GuildAllianceInfo, false);
        // Taken from the notice, because sc_gac_invite_info_ack can only reset the host, not set
        // it.
        NetData.m_GuildMyData.m_nUnionChatHost = host;
        ChattingHelper.NotiMessgeJoinUnionChat(host, guest);
        UnionChatChanged.Raise();
    }

    [Answer(Protocol.SC_GAC_REFUSE_ACK)]
    private void sc_gac_refuse_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            UnionChatChanged.Raise();
        }
    }

    [Answer(Protocol.SC_GAC_REFUSE_NOTI)]
    private void sc_gac_refuse_notI(int host, int guest) => cs_gac_invite_info_req();

    [Answer(Protocol.SC_GAC_CANCEL_NOTI)]
    private void sc_gac_cancel_notI(int host, int guest)
    {
        cs_gac_invite_info_req();
        if (host != MyGuild)
        {
            // The data asked for above hasn't arrived, so the stored list can still hold the
            // cancelled invitation; the host is therefore left out. With 3 and 5 both inviting, a
            // cancel by 3 keeps the dot because of 5. With 3 alone it goes off.
            LeaveDotOn(NetData.m_unionChatInfos.UnionGuildData.Exists(guild =>
                guild.m_nGuildID != 0 && guild.m_nGuildID != host
                && guild.m_eUnionChatState == CNetData.EUnionChatState.e_UNIONCHAT_INVITING));
        }
        UnionChatChanged.Raise();
    }

    [Answer(Protocol.SC_GAC_CLOSE_NOTI)]
    private void sc_gac_close_noti(int host, int guest)
    {
        UISignal.SetSignal(Tap_GuildAllianceInfo, false);
        cs_gac_invite_info_req();
        ChattingHelper.NotiMessgeCloseUnionChat(host, guest);
        // No signal is raised here, as the answers to both requests raise it once their data is
        // stored.
        cs_gac_guild_list_req();
    }

    [Answer(Protocol.SC_GAC_GUILD_LIST_ACK)]
    private void sc_gac_guild_list_ack(Protocol.ErrorCode result, CNetData.UnionChatRooomGuildInfos guilds)
    {
        if (result == 0) // a refusal isn't shown, as the player didn't ask for this
        {
            NetData.m_cUnionChatRoomGuildInfos = guilds;
            UnionChatChanged.Raise();
        }
    }

    private int MyGuild => (int)NetData.m_MyPlayer.m_nGuildUID;

    /// <summary>Switches the red dot off if nothing is pending. It is never switched on here.</summary>
    private static void LeaveDotOn(bool pending)
    {
        if (!pending)
        {
            UISignal.SetSignal(Tap_GuildAllianceInfo, false);
        }
    }
}
