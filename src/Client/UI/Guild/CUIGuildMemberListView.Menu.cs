/*
 * Handles the menu that opens when a member's row is tapped. A tap reaches OnSelectChanged, which
 * stores the member's UID, and ShowMenu then marks the row and picks the buttons by rank and
 * rights. InitMenu binds each button once to its question and its request. The rest of the class
 * clears the selection when the list is sorted, filtered or closed, and calls ShowMenu after it
 * has rebuilt the rows.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>What the player may do with the member that was tapped.</summary>
internal sealed partial class CUIGuildMemberListView
{
    private const int LongestGreeting = 20;

    [Widget] private Node m_ButtonsPopup = null!;
    [Widget] private UIButton m_Button_Authority = null!;
    [Widget] private UIButton m_Button_SubRegister = null!;
    [Widget] private UIButton m_Button_SubUnregister = null!;
    [Widget] private UIButton m_Button_Kick = null!;
    [Widget] private UIButton m_Button_Greeting = null!;
    /// <summary>
    /// The UID of the selected member, 0 for none. A UID outlives the rows, which OnDraw releases
    /// and builds anew.
    /// </summary>
    private uint _chosen;

    public void OnSelectChanged(CUIGuildMemberSlot slot)
    {
        // A second tap on the same member ends the selection.
        _chosen = slot.Member.m_nPlayerUID == _chosen ? 0 : slot.Member.m_nPlayerUID;
        ShowMenu();
    }

    public void UnSelect()
    {
        _chosen = 0;
        ShowMenu();
    }

    public override bool Escape()
    {
        // Must be read before UnSelect sets it to 0. The first press only closes the menu and
        // counts as handled; with nothing selected, the press goes on to the base class.
        bool open = _chosen != 0;
        UnSelect();
        return open || base.Escape();
    }

    private static bool MayDo(int right) => Data.IsGuildPosition((EGuildUserPosition)right);
    private static bool IsBusy => Data.WorldSiegeWar.m_blSuccessBid || CMapManager.IsWorldSiegeWarMap;

    private void ShowMenu()
    {
        foreach ((uint player, Node row) in m_UIListView.Dictionary)
        {
            row.Get<CUIGuildMemberSlot>()!.SetSelected(player == _chosen);
        }
        // Null if nobody is selected or the member has left the guild. The three flags below are
        // then false, and the whole menu is hidden.
        CNetData.CGuildMember? member = Data.m_dicGuildMember.GetValueOrDefault(_chosen);
        bool mine = member != null && _chosen == Data.MyPlayerID;
        bool deputy = member?.m_byGuildUserPosition == (byte)EGuildUserPosition.GUP_SUBMASTER;
        // A greater number is a lower rank. A deputy may thus act on an ordinary member, but not
        // on another deputy or the master. A comparison with null is false.
        bool below = !mine && member?.m_byGuildUserPosition > Mine.m_byGuildUserPosition;
        (UIButton Button, bool Shown)[] menu =
        [
            (m_Button_Authority, below && Data.IsGuildMaster()),
            (m_Button_SubRegister, below && !deputy && MayDo(Rules.Submater_Check)),
            (m_Button_SubUnregister, below && deputy && MayDo(Rules.Submater_Check)),
            (m_Button_Kick, below && MayDo(Rules.User_Expel)),
            (m_Button_Greeting, mine),
        ];
        Array.ForEach(menu, static entry => entry.Button.Node.ActiveSelf = entry.Shown);
        // If no button applies, as when an ordinary member taps the master, the row is marked but
        // no empty popup appears.
        m_ButtonsPopup.ActiveSelf = menu.Any(static entry => entry.Shown);
    }

    private void InitMenu()
    {
        // Each call adds handlers to the buttons, so this must run only once or a tap would ask
        // twice.
        Ask(m_Button_Authority, "msg_guild_player_authority_ask", Net.cs_guild_master_change_req, peaceful: true);
        Ask(m_Button_SubRegister, "msg_guild_player_sub_register_ask",
            static uid => Net.cs_guild_member_kind_update_req(uid, EGuildUserPosition.GUP_SUBMASTER));
        Ask(m_Button_SubUnregister, "msg_guild_player_sub_unregister_ask",
            static uid => Net.cs_guild_member_kind_update_req(uid, EGuildUserPosition.GUP_MEMBER));
        Ask(m_Button_Kick, "msg_guild_player_kick_ask", static uid => Net.cs_guild_member_ban_req(uid), peaceful: true);
        m_Button_Greeting.Clicked.Add(() =>
        {
            CSearchMessageBox.Show(GetValue("Text_Guild_Greeting_Button"), GetValue("msg_guild_greeting_input_msg"),
                LongestGreeting, GetValue("msg_guild_greeting_input_box"), "", multiLine: true, (answer, text) =>
                {
                    if (answer == CSearchMessageBox.EButtonResult.Ok)
                    {
                        UnSelect();
                        Net.cs_guild_my_intro_update_req(text);
                    }
                });
        });
    }

    /// <param name="peaceful">True if this isn't possible while the guild takes part in a cross-world siege.</param>
    private void Ask(UIButton button, string question, Action<uint> send, bool peaceful = false) => button.Clicked.Add(() =>
    {
        // Tested at the tap and not when the button is bound, because the siege may begin or end
        // in between.
        if (peaceful && IsBusy)
        {
            CNotice.Refuse(CNetHandler.GetServerErrorLocalText(Protocol.ErrorCode.ERR_IN_WORLD_SIEGE_WAR));
            return;
        }
        // The member found here is kept for the answer. Clearing or changing the selection while
        // the question is open therefore doesn't alter whom the request concerns.
        if (Data.m_dicGuildMember.GetValueOrDefault(_chosen) is { } member)
        {
            CMessageBox.Show(Format(question, member.m_strPlayerName), GetValue("Text_Guild"), CMessageBox.EButtonType.YesNo, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    UnSelect();
                    send(member.m_nPlayerUID);
                }
            });
        }
    });
}
