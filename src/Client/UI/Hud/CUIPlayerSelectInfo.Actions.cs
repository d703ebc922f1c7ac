/*
 * Turns a tap on a button of the player menu into a request to the server, a notice or another
 * window. UIInitial passes in the name of the button's node, so the strings here must match the
 * node names in the layout. OnActiveButtonClick first checks the feature switch, then hands the
 * selected ID and name to Act, and finally closes the menu.
 */
using static Tiv.CLocalization;

namespace Tiv;

internal sealed partial class CUIPlayerSelectInfo
{
    /// <summary>Carries out a button of the menu and closes the menu. If the feature is switched off, the player is told so and the menu stays open.</summary>
    private void OnActiveButtonClick(string btnName)
    {
        (uint id, string name) = (m_nSelectPlayerID, m_strSelectPlayerName);
        // Null means that no feature switch is checked here: Btn_Report and the two hostility
        // buttons go straight on to Act.
        ContentDefine? content = btnName switch
        {
            "Btn_Friend_Add" or "Btn_Friend_Del" => ContentDefine.CONTENT_FRIEND,
            "Btn_Party_Add" or "Btn_Party_Del" => ContentDefine.CONTENT_PARTY,
            "Btn_Guild_Add" => ContentDefine.CONTENT_GUILD,
            "Btn_Parcel" => ContentDefine.CONTENT_PARCEL,
            "Btn_Whisper" or "Btn_Block_Add" or "Btn_Block_Del" => ContentDefine.CONTENT_CHATTING,
            _ => null,
        };
        if (content is { } needed && !ProjectSetting.IsOnContentDefine(needed, showMsg: true))
        {
            return;
        }
        // Without a selected player nothing is sent, but the menu still closes.
        if (id != 0 && name.Length > 0)
        {
            Act(btnName, id, name);
        }
        // Must come after Act, because Close resets the selected ID to 0 and the name to empty. It
        // also runs when Act refused the request.
        Close();
    }

    /// <summary>
    /// Cases are tried from the top, so the guarded refusals must stand above the plain case of the
    /// same button, which sends the request. An unknown name does nothing.
    /// </summary>
    private static void Act(string action, uint id, string name)
    {
        CNetHandler net = CNetHandler.s_Instance;
        switch (action)
        {
            case "Btn_Friend_Add" when Data.m_FriendData.IsAlreadyFriend(name):
                CNotice.Refuse(GetValue("Text_CantRegisterFriendAlreadyFriend"));
                break;
            case "Btn_Friend_Add" when Data.m_FriendData.IsAlreadyFriendRequest(name):
                CNotice.Refuse(GetValue("Text_CantRegisterRequestFriendAlreadyRequestFriend"));
                break;
            case "Btn_Friend_Add": net.cs_ask_to_be_friend_req((int)id, ""); break;
            case "Btn_Friend_Del": net.cs_delete_friend_req((int)id); break;
            // If there is no main HUD the pattern fails, and the next two cases decide.
            case "Btn_Party_Add" when CUIManager.s_Instance.m_UIMainHUD is { UIPartyHUD: var party } && party.IsInvited(id):
                CNotice.Refuse(GetValue("Text_AlreadyInviteParty"));
                break;
            case "Btn_Party_Add" when Data.Party.IsPartyMember(id): CNotice.Refuse(GetValue("Text_AlreadyParty")); break;
            case "Btn_Party_Add": net.cs_party_invite_req(id, name); break;
            case "Btn_Party_Del": net.cs_party_kick_req(id); break;
            // There is no plain case for this button: for anyone but a guild master nothing is
            // sent. The two block buttons likewise do nothing if the player is already in the
            // wanted state.
            case "Btn_Guild_Add" when Data.IsGuildMaster():
                net.cs_chat_noti(0, (byte)Data.GetMyPlayerClass(), Format("msg_guild_invite_ask", Data.GetGuildName()), name);
                break;
            case "Btn_Whisper": CUIManager.s_Instance.OpenWindow<CUIChatting>()?.SetOpenWhisperMode(name); break;
            case "Btn_Block_Add" when !Data.CheckBanUser(name): net.cs_ban_add_req((int)id); break;
            case "Btn_Block_Del" when Data.CheckBanUser(name): net.cs_ban_del_req((int)id); break;
            case "Btn_Hostility_Add": net.cs_alert_friend_add_req(name); break;
            case "Btn_Hostility_Del": net.cs_alert_friend_del_req((int)id); break;
            case "Btn_Parcel": CUIPostWindow.OpenParcels()?.OpenSendWindow(id, name); break;
            case "Btn_Report": net.cs_player_report_last_time_req(id, name); break;
        }
    }
}
