/*
 * Shows received and sent friend requests in one list, told apart by m_shRelation. Show fills a
 * CUIFriendRequestSlot for each request and sets the count of each direction against its limit. A
 * row shows the buttons that suit its direction and sends the answer or the withdrawal with the id
 * that SetData stored last.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Friend requests that the player has received and sent.</summary>
internal sealed class CUIFriendRequestView : PeopleView
{
    [Widget] private UIButton m_btnRequestFriend = null!;
    [Widget] private Label m_txtReceiveFriendRequest = null!;
    [Widget] private Label m_txtSendFriendRequest = null!;

    /// <summary>
    /// Count compares these values with m_shRelation as numbers, so their order must stay: 1 is
    /// sent, 2 is received.
    /// </summary>
    public enum EFriendRequestType { e_None, e_RequestSend, e_RequestReceive }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnRequestFriend.Clicked.Add(() =>
        {
            // Counts the friends already made, not the open requests, and refuses before a name is
            // asked for.
            if (Known.listFriendInfo.Count >= CUIFriend.FRIEND_COUNT_MAX)
            {
                CNotice.Refuse(GetValue("Text_CantRequestFriendMax"));
            }
            else
            {
                CUIFriend.OpenRequestFriendPopup(CUIFriend.EFriendAddType.e_FriendAddFriend);
            }
        });
    }

    protected override void Show()
    {
        Show<CUIFriendRequestSlot, CNetData.CFriendInfo>(Known.listFriendRequestInfo,
            static request => request.m_nTargetID, static (row, request) => row.SetData(request));
        m_txtReceiveFriendRequest.Text = Count("Text_ReceiveGuildAlliance", EFriendRequestType.e_RequestReceive,
            CUIFriend.FRIEND_REQUESTRECEIVE_MAX);
        m_txtSendFriendRequest.Text = Count("Text_SendGuildAlliance", EFriendRequestType.e_RequestSend, CUIFriend.FRIEND_REQUESTSEND_MAX);
    }

    private static string Count(string key, EFriendRequestType type, int most)
    {
        string colour = CGameUtility.ColorToHexString(Theme.Current.Color("text.value"));
        // Both directions share the list, so each call counts only its own: with 3 sent and 2
        // received requests, e_RequestSend gives 3.
        int count = Known.listFriendRequestInfo.Count(request => request.m_shRelation == (short)type);
        return $"{GetValue(key)} <color={colour}>{count}/{most}</color>";
    }
}

internal sealed class CUIFriendRequestSlot : CUIBase
{
    /// <summary>
    /// Codes for the second argument of cs_reply_to_be_friend_req. Accepting is 0, the reverse of
    /// what one would expect of a truth value.
    /// </summary>
    private const int Accepts = 0, Refuses = 1;

    [Widget] private Picture m_imgClass = null!;
    [Widget] private Label m_txtUserName = null!;
    [Widget] private Node m_imgReceive = null!;
    [Widget] private Label m_txtRequest = null!;
    [Widget] private UIButton m_btnAccept = null!;
    [Widget] private UIButton m_btnRefuse = null!;
    [Widget] private UIButton m_btnCancel = null!;

    public int PlayerUID { get; private set; }

    public void SetData(CNetData.CFriendInfo request)
    {
        PlayerUID = request.m_nTargetID;
        bool received = request.m_shRelation == CNetData.CFriendInfo.Asked;
        // The two sets of buttons exclude each other: a received request can be accepted or
        // refused, and one with any other relation can only be cancelled.
        m_imgReceive.ActiveSelf = m_btnAccept.Node.ActiveSelf = m_btnRefuse.Node.ActiveSelf = received;
        m_btnCancel.Node.ActiveSelf = !received;
        m_txtRequest.Text = GetValue(received ? "Text_FriendAsks" : "Text_FriendAsked");
        m_imgClass.Sprite = CGameUtility.GetClassFaceSprite((EPlayerClass)request.m_nTargetClass);
        m_txtUserName.Text = request.m_strTargetName;
    }

    protected override void OnCreate()
    {
        // The handlers are attached once and read PlayerUID at the press, so they act on the
        // request that the row shows then.
        m_btnAccept.Clicked.Add(() => CNetHandler.s_Instance.cs_reply_to_be_friend_req(PlayerUID, Accepts));
        m_btnRefuse.Clicked.Add(() => CNetHandler.s_Instance.cs_reply_to_be_friend_req(PlayerUID, Refuses));
        m_btnCancel.Clicked.Add(() => CNetHandler.s_Instance.cs_ask_to_be_friend_cancel_req(PlayerUID));
    }
}
