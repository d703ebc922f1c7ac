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
    private CUIGuildMemberSlot? m_SelectSlot;

    public void OnSelectChanged(CUIGuildMemberSlot slot)
    {
        if (slot == m_SelectSlot)
        {
            UnSelect();
            return;
        }
        m_SelectSlot.Alive()?.SetSelected(false);
        m_SelectSlot = slot;
        slot.SetSelected(true);
        bool deputy = slot.Member.m_byGuildUserPosition == (byte)EGuildUserPosition.GUP_SUBMASTER;
        bool below = !slot.IsMy && slot.Member.m_byGuildUserPosition > Mine.m_byGuildUserPosition;
        Show(m_Button_Authority, below && Data.IsGuildMaster());
        Show(m_Button_SubRegister, below && !deputy && MayDo(Rules.Submater_Check));
        Show(m_Button_SubUnregister, below && deputy && MayDo(Rules.Submater_Check));
        Show(m_Button_Kick, below && MayDo(Rules.User_Expel));
        Show(m_Button_Greeting, slot.IsMy);
        m_ButtonsPopup.ActiveSelf = slot.IsMy || m_Button_Authority.Node.ActiveSelf || m_Button_SubRegister.Node.ActiveSelf || m_Button_SubUnregister.Node.ActiveSelf || m_Button_Kick.Node.ActiveSelf;

        static void Show(UIButton button, bool shown) => button.Node.ActiveSelf = shown;
    }

    public void UnSelect()
    {
        m_SelectSlot.Alive()?.SetSelected(false);
        m_SelectSlot = null;
        m_ButtonsPopup.ActiveSelf = false;
    }

    public override bool Escape()
    {
        bool open = m_SelectSlot != null;
        UnSelect();
        return open || base.Escape();
    }

    private static bool MayDo(int right) => Data.IsGuildPosition((EGuildUserPosition)right);
    private static bool IsBusy => Data.WorldSiegeWar.m_blSuccessBid || CMapManager.IsWorldSiegeWarMap;

    private void InitMenu()
    {
        Ask(m_Button_Authority, "msg_guild_player_authority_ask", Net.cs_guild_master_change_req, peaceful: true);
        Ask(m_Button_SubRegister, "msg_guild_player_sub_register_ask", static uid => Net.cs_guild_member_kind_update_req(uid, EGuildUserPosition.GUP_SUBMASTER));
        Ask(m_Button_SubUnregister, "msg_guild_player_sub_unregister_ask", static uid => Net.cs_guild_member_kind_update_req(uid, EGuildUserPosition.GUP_MEMBER));
        Ask(m_Button_Kick, "msg_guild_player_kick_ask", static uid => Net.cs_guild_member_ban_req(uid), peaceful: true);
        m_Button_Greeting.Clicked.Add(() =>
        {
            UnSelect();
            CSearchMessageBox.Show(GetValue("Text_Guild_Greeting_Button"), GetValue("msg_guild_greeting_input_msg"), LongestGreeting, GetValue("msg_guild_greeting_input_box"), "", multiLine: true, static (answer, text) =>
            {
                if (answer == CSearchMessageBox.EButtonResult.Ok)
                {
                    Net.cs_guild_my_intro_update_req(text);
                }
            });
        });
    }

    /// <param name="peaceful">Not while the guild fights other worlds.</param>
    private void Ask(UIButton button, string question, Action<uint> send, bool peaceful = false) => button.Clicked.Add(() =>
    {
        if (peaceful && IsBusy)
        {
            CNotice.Refuse(CNetHandler.GetServerErrorLocalText((int)Protocol.ErrorCode.ERR_IN_WORLD_SIEGE_WAR));
            return;
        }
        if (m_SelectSlot is { Member: { m_nPlayerUID: not 0 } member })
        {
            CMessageBox.Show(Format(question, member.m_strPlayerName), GetValue("Text_Guild"), CMessageBox.EButtonType.YesNo, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    send(member.m_nPlayerUID);
                }
            });
        }
        UnSelect();
    });
}
