/*
 * Chooses the first tab and holds what the pages share: the limits from the game's configuration
 * and the dialog that adds somebody by name. OpenRequestFriendPopup checks the name's form, then
 * the reasons in Refusal, and sends a request only if neither objects. It doesn't test the limits
 * on friends or watched players; the pages do that before they call it.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Friends, friend requests in both directions, and watched players.</summary>
[Window(UI_UID.Friend, "UI/FriendWindow", Layer.Full, Button = "Btn_Friend",
    Content = [ContentDefine.CONTENT_FRIEND], NotIn = Places.Tower)]
internal sealed class CUIFriend : CUIGroupWindow
{
    private const int LongestName = 11;

    /// <summary>
    /// Open casts these values to page numbers, so they have to match the GroupViewID of the tabs:
    /// 1 for friends, 2 for requests, 3 for watched players. 0 means that no tab is chosen.
    /// </summary>
    public enum EFriendTap { e_FriendTapNone, e_FriendTapFriend, e_FriendTapFriendRequest, e_FriendTapAlret }
    public enum EFriendAddType { e_FriendAddType, e_FriendAddFriend, e_FriendAddAlret }

    public static int FRIEND_COUNT_MAX => CGameTable.GameConfig.Friend_Max_Count;
    public static int FRIEND_REQUESTRECEIVE_MAX => CGameTable.GameConfig.Friend_Stand_Limit;
    public static int FRIEND_REQUESTSEND_MAX => CGameTable.GameConfig.Friend_Request_Max;
    public static int FRIEND_ALRET_MAX => CGameTable.GameConfig.FriendAlert_Max_Count;

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>Asks for the name of a player to add.</summary>
    public static void OpenRequestFriendPopup(EFriendAddType type)
    {
        // Any other type, e_FriendAddType included, is handled as watching.
        bool friend = type == EFriendAddType.e_FriendAddFriend;
        CSearchMessageBox.Show(GetValue(friend ? "Text_AddFriend" : "Text_WatchSomebody"),
            GetValue(friend ? "Text_InputCharacterNickName" : "Text_InputCharacterNickNameAlert"),
            LongestName, GetValue("Text_InputCahracterName"), (answer, name) =>
            {
                if (answer != CSearchMessageBox.EButtonResult.Ok)
                {
                    return;
                }
                // Both checks give the key of a text, and an empty key means no objection. Refusal
                // is only asked about names that have passed the check of their form.
                string refusal = !StringHelper.IsNameCheck(name) ? "msg_nickname_special" : Refusal(friend, name);
                if (refusal.Length > 0)
                {
                    CNotice.Refuse(GetValue(refusal));
                }
                else if (friend)
                {
                    CNetHandler.s_Instance.cs_ask_to_be_friend_req(0, name);
                }
                else
                {
                    CNetHandler.s_Instance.cs_alert_friend_add_req(name);
                }
            });
    }

    /// <summary>The key of the text that says why this player can't be added; empty if they can.</summary>
    internal static string Refusal(bool friend, string name)
    {
        CNetData.CFriendData known = Data.m_FriendData;
        // Case is ignored, so a player called "Abc" can't add "aBC" either.
        if (name.Equals(Data.GetMyPlayerName(), StringComparison.OrdinalIgnoreCase))
        {
            return friend ? "Text_CantSelfRegisterFriend" : "Text_CantSelfAlertFriend";
        }
        // The first case that applies decides. Friends and requests matter only when adding a
        // friend, and the watch list only when watching, so a friend can still be watched. The
        // account's own characters are refused for both.
        return friend && known.IsAlreadyFriend(name) ? "Text_CantRegisterFriendAlreadyFriend"
            : friend && known.IsAlreadyFriendRequest(name) ? "Text_CantRegisterRequestFriendAlreadyRequestFriend"
            : !friend && known.IsAlreadyAlertFriend(name) ? "Text_CantRegisterAlertAlreadyAlert"
            : Data.m_MyPlayerList.Exists(mine => mine.m_strPlayerName.Equals(name, StringComparison.OrdinalIgnoreCase))
                ? friend ? "Text_CantRegisterFriendAccountCharacter" : "Text_CantRegisterAlretAccountCharacter"
            : "";
    }

    public override void Open()
    {
        // Has to be set before base.Open, which hands the number on to OpenView. Waiting requests
        // bring their own tab to the front.
        SelectViewID = (int)(Data.m_FriendData.IsRecvFriendRequestEmpty()
            ? EFriendTap.e_FriendTapFriend
            : EFriendTap.e_FriendTapFriendRequest);
        base.Open();
    }

    public override void Close()
    {
        // Cleared at every closing, whichever page was open.
        UISignal.SetSignal(UISignal.ESignalType.Tap_Friend_Friend, false);
        base.Close();
    }
}
