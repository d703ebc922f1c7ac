namespace Tiv;

internal static partial class ChattingHelper
{
    private const float MembersArrive = 0.5f;
    private const float BetweenRefusals = 0.2f;

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>Refuses all other invitations after the guild has joined a shared chat, because it can only be in one. Only done for the guild's master.</summary>
    public static void AutoRefuseReceiveUnionChat(int host)
    {
        if (Data.m_GuildMyData.m_nUnionChatHost == Data.m_GuildMyData.m_nGuildUID
            || Data.m_GuildMyData.m_byGuildUserPosition != (byte)EGuildUserPosition.GUP_MASTER)
        {
            return;
        }
        foreach (long invitation in Data.m_unionChatInfos.UnionGuildData
            .Where(guild => guild.m_nGuildID != host
                && guild is { m_lInviteUID: not 0, m_eUnionChatState: CNetData.EUnionChatState.e_UNIONCHAT_INVITING })
            .Select(static guild => guild.m_lInviteUID))
        {
            CNetHandler.s_Instance.CallAfter(BetweenRefusals, () => CNetHandler.s_Instance.cs_gac_refuse_req(invitation));
        }
    }

    /// <summary>Announces a guild that has joined the shared chat. The list of members is requested first, because only it contains the names of guilds that aren't allies.</summary>
    public static void NotiMessgeJoinUnionChat(int host, int guest)
    {
        CNetHandler.s_Instance.cs_gac_guild_list_req();
        CNetHandler.s_Instance.CallAfter(MembersArrive, () => TellJoin(host, guest));
    }

    public static void NotiMessgeCloseUnionChat(int host, int guest)
    {
        bool mine = guest == Data.m_MyPlayer.m_nGuildUID;
        if (mine)
        {
            Data.m_GuildMyData.m_nUnionChatHost = 0;
        }
        string? name = mine
            ? Data.GetGuildName()
            : Data.m_cUnionChatRoomGuildInfos.ListGuest.Find(entry => entry.m_nGuildUID == guest)?.m_strGuildName;
        SystemChat(CUIChatting.EChatType.CT_ALLFILTERSKIP, CLocalization.Format("Text_UnionChatNotiExit", name ?? ""));
    }

    private static void TellJoin(int host, int guest)
    {
        CNetData.UnionChatRooomGuildInfos room = Data.m_cUnionChatRoomGuildInfos;
        string name = host == Data.m_MyPlayer.m_nGuildUID
            ? Data.m_GuildMyData.FindAllianceGuildName((uint)guest)
            : room.ListGuest.Find(entry => entry.m_nGuildUID == guest)?.m_strGuildName ?? room.Host.m_strGuildName;
        SystemChat(CUIChatting.EChatType.CT_ALLFILTERSKIP, CLocalization.Format("Text_UnionChatNotiJoin", name));
    }
}
