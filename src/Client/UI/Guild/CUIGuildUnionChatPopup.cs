/*
 * Lists the guilds in a shared chat and lets guild masters end or leave it. Opening draws the room
 * data already held and asks the server for the list if the guild has a chat host; SetData can be
 * called again to redraw the popup. Each row works out which invitation ties the player's guild to
 * the other one, and its button sends that invitation's ID to close the link. Closing the popup
 * asks for the invitations again.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The guilds that share a chat, the host first.</summary>
internal sealed class CUIGuildUnionChatPopup : InnerPopup
{
    [Widget] private CUIListView m_listViewUnionSlot = null!;
    [Widget] private Label m_txtEmpty = null!;

    public override void Open()
    {
        base.Open();
        // Must follow base.Open, because SetData does nothing while the popup isn't visible.
        SetData();
        if (Data.m_GuildMyData.m_nUnionChatHost != 0)
        {
            Net.cs_gac_guild_list_req();
        }
    }

    public override void Close()
    {
        Net.cs_gac_invite_info_req();
        base.Close();
    }

    public void SetData()
    {
        if (!IsVisible)
        {
            return;
        }
        UnionChatRooomGuildInfos room = Data.m_cUnionChatRoomGuildInfos;
        m_listViewUnionSlot.ReleaseAllObject();
        // A host without a name means that there is no shared chat.
        m_txtEmpty.Node.ActiveSelf = room.Host.m_strGuildName.Length == 0;
        if (room.Host.m_strGuildName.Length == 0)
        {
            return;
        }
        m_listViewUnionSlot.AddObject<CUIGuildUnionChatSlot>().Set(room.Host, host: true);
        // Guests that lack a guild name or a master name get no row, and the pattern also passes
        // over null entries.
        foreach (UnionChatRooomGuildInfo guest in room.ListGuest
            .Where(static guest => guest is { m_strGuildName.Length: > 0, m_strGuildMasterName.Length: > 0 }))
        {
            m_listViewUnionSlot.AddObject<CUIGuildUnionChatSlot>().Set(guest, host: false);
        }
    }
}

/// <summary>A guild in the shared chat. The host can end the chat with each guest, a guest can only leave it.</summary>
internal sealed class CUIGuildUnionChatSlot : CUIBase
{
    [Widget] private Label m_txtGuildName = null!;
    [Widget] private Label m_txtGuildMasterName = null!;
    [Widget] private Node m_imgHostHuildMark = null!;
    [Widget] private UIButton m_btnUnionChatExit = null!;
    private string _name = "";
    private long m_lInviteUID;

    private static CNetData Data => CNetData.s_Instance;

    public void Set(UnionChatRooomGuildInfo guild, bool host)
    {
        _name = m_txtGuildName.Text = guild.m_strGuildName;
        m_txtGuildMasterName.Text = guild.m_strGuildMasterName;
        m_imgHostHuildMark.ActiveSelf = host;
        int hostGuild = Data.m_GuildMyData.m_nUnionChatHost;
        bool hosting = hostGuild == (int)Data.GetGuildUID();
        // The invitation is listed under the guild at the other end. If guild 7 hosts guild 9,
        // guild 7 looks for 9, found by the row's name, while guild 9 looks for 7 in every row.
        int other = hosting ? (int)Data.m_GuildMyData.FindGuildAllianceUID(guild.m_strGuildName) : hostGuild;
        // Stays 0 if no invitation matches.
        m_lInviteUID = Data.m_unionChatInfos.UnionGuildData.Find(entry => entry.m_nGuildID == other)?.m_lInviteUID ?? 0;
        // The host's row never has the button. The host sees it on each guest, a guest only on its
        // own row.
        m_btnUnionChatExit.Node.ActiveSelf = !host && (hosting || guild.m_strGuildName == Data.GetGuildName());
    }

    protected override void OnCreate() => m_btnUnionChatExit.Clicked.Add(() =>
    {
        CUIGuildUnionChatPopup popup = Node.GetAbove<CUIGuildUnionChatPopup>()!;
        if (!Data.IsGuildMaster())
        {
            CUITextHelper.NotGuildAuthorityMessageShow();
            popup.Close();
            return;
        }
        GuildRelations.Confirm(_name == Data.GetGuildName() ? "Text_GuildUnionChatLeave" : "Text_GuildUnionChatExit", _name, () =>
        {
            // The ID is noted in the shared data before the request goes out, because the argument
            // is evaluated before the call.
            CNetHandler.s_Instance.cs_gac_close_req(Data.m_lUnionChatExitRequest = m_lInviteUID);
            popup.Close();
        });
    });
}
