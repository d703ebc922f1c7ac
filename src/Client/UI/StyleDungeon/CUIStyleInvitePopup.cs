/*
 * Shows either friends or guild members who are online, and invites them to the player's waiting
 * room. OnDraw picks the list by the guild toggle and fills it through Show, which leaves out
 * people already in the room. The button for all and the button in each row both go through the
 * static Invite, which drops players whose pause is still running. The back button and Escape lead
 * back to the room, while the loss of the room only closes the list.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Lists friends and guild members who are online and not in the room yet, to invite one of them or all.</summary>
internal sealed class CUIStyleInvitePopup : InnerPopup
{
    [Widget] private UIToggle m_tgFriend = null!;
    [Widget] private UIToggle m_tgGuild = null!;
    [Widget] private CUIListView m_scrollRect = null!;
    [Widget] private UIButton m_btnAllInvite = null!;
    [Widget] private UIButton m_btnBack = null!;
    [Widget] private Label m_TextEmpty = null!;

    private CUIStyleDungeonWindow Window => Node.GetAbove<CUIStyleDungeonWindow>()!;
    /// <summary>
    /// Reads the rows that the last draw has made, so inviting all means the people now listed,
    /// without the members of the room.
    /// </summary>
    private IEnumerable<CUIStyleRoomInviteSlot> Slots => m_scrollRect.List.Select(static row => row.Get<CUIStyleRoomInviteSlot>()!);

    public override void Open()
    {
        base.Open();
        m_tgGuild.SetQuietly(false);
        m_tgFriend.SetQuietly(true);
    }

    /// <summary>Goes back to the waiting room, from which this list was opened.</summary>
    public override bool Escape()
    {
        if (!IsVisible)
        {
            return false;
        }
        OnCloseButton();
        return true;
    }

    public override void OnCloseButton()
    {
        Close();
        // The room may be gone by now, and then there is no room to show.
        if (StyleDungeonHelper.InWaitingRoom())
        {
            Window.OpenRoom();
        }
    }

    /// <returns>False if nobody can be invited at the moment.</returns>
    public static bool Invite(IEnumerable<uint> players)
    {
        // Made into a list first, so that the request and the result speak of the same players. Of
        // three players, one of them still in the 10-second pause, two remain and the result is
        // true. The pause itself is started by StyleDgInviteManager.SetInviteTime, not here.
        List<uint> ready = [.. players.Where(StyleDgInviteManager.CanInvite)];
        CNetData.STWaitRoomData room = Data.StyleDungeonData.MyRoomInfo;
        Net.cs_waitroom_invite_req(room.m_nMapIndex, room.m_nRoomID, ready);
        return ready.Count > 0;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnBack.Clicked.Add(OnCloseButton);
        m_btnAllInvite.Clicked.Add(() =>
        {
            if (Invite(Slots.Select(static slot => slot.Player)))
            {
                CNotice.Log(GetValue("Msg_StyleDunInviteAllSuccess"));
            }
            else
            {
                // Tells an empty list apart from one in which everybody's pause is still running.
                string refusal = m_scrollRect.ListCount == 0 ? "Msg_StyleDunInviteAllFailedNoTarget" : "Text_StyleDunInviteFailedDesc";
                CNotice.Refuse(GetValue(refusal));
            }
        });
        m_tgGuild.Changed.Add(on =>
        {
            if (on && Data.IsGuild())
            {
                Net.cs_guild_member_list_req();
            }
        });
        this.Hear(Data.StyleDungeonData.RoomChanged, () =>
        {
            // Uses Close rather than OnCloseButton, because there is no room left to return to.
            if (IsVisible && !StyleDungeonHelper.InWaitingRoom())
            {
                Close();
            }
        });
    }

    protected override void OnDraw()
    {
        if (m_tgGuild.On)
        {
            ShowGuild();
        }
        else
        {
            ShowFriends();
        }
    }

    /// <summary>
    /// A last logoff time of 0 is what marks a friend as online.
    /// </summary>
    private void ShowFriends() =>
        Show(Data.m_FriendData.listFriendInfo
            .Where(static friend => friend.m_lLastLogOffTime == 0)
            .Select(StyleDungeonHelper.FriendToRoomMember), "Text_BossDungeon_FriendInvite");

    /// <summary>
    /// Guild members have no such mark: they count as online if their last login is later than
    /// their last logout. The player is in this list too and is taken out by ID.
    /// </summary>
    private void ShowGuild() =>
        Show(Data.m_dicGuildMember.Values
            .Where(static member => member.m_LastOffTime < member.m_LastOnTime && member.m_nPlayerUID != Data.MyPlayerID)
            .Select(StyleDungeonHelper.GuildMemberToRoomMember), "Text_BossDungeon_GuildInvite");

    private void Show(IEnumerable<CNetData.STWaitRoomMemberData> people, string nobody)
    {
        m_scrollRect.ReleaseAllObject();
        IEnumerable<string> members = Data.StyleDungeonData.ListMyRoomMember.Select(static member => member.m_chCharName);
        // People are compared by name, not by ID. ExceptBy also yields each name once, so a second
        // person with the same name would not be listed.
        foreach (CNetData.STWaitRoomMemberData somebody in people.ExceptBy(members, static person => person.m_chCharName))
        {
            m_scrollRect.AddObject<CUIStyleRoomInviteSlot>().SetMemberData(somebody);
        }
        m_TextEmpty.Node.ActiveSelf = m_scrollRect.ListCount == 0;
        m_TextEmpty.Text = GetValue(nobody);
    }
}

internal sealed class CUIStyleRoomInviteSlot : CUIStyleRoomMemberSlot
{
    [Widget] private UIButton m_btnInvite = null!;

    /// <summary>
    /// Comes from the data that SetMemberData stored, so a row has to be filled before it is read.
    /// </summary>
    public uint Player => m_sMemberData.m_nCharUID;

    protected override void OnCreate() => m_btnInvite.Clicked.Add(() =>
    {
        // A single player passes the same filter, so false means that this player's pause is still
        // running.
        if (CUIStyleInvitePopup.Invite([Player]))
        {
            CNotice.Log(Format("Text_StyleDunInviteDone", m_sMemberData.m_chCharName));
        }
        else
        {
            CNotice.Refuse(GetValue("Text_StyleDunInviteFailedDesc"));
        }
    });
}
