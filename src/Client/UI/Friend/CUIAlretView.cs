/*
 * Lists the watched players and lets the player add, annotate and release them. Show sorts the
 * entries and hands each to a CUIAlretSlot through SetData. The slot attaches its handlers once,
 * in OnCreate, and they read the entry that the row holds when they run. Adding goes through the
 * name dialog of CUIFriend; edits and releases are sent as requests to the server.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Players whom the player watches, each with a note.</summary>
internal sealed class CUIAlretView : PeopleView
{
    [Widget] private UIButton m_btnRegister = null!;
    [Widget] private Label m_txtAlretCount = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnRegister.Clicked.Add(() =>
        {
            // Tested at the press, so that a player with a full list is refused before typing a
            // name.
            if (Known.listAlertFriendInfo.Count >= CUIFriend.FRIEND_ALRET_MAX)
            {
                CNotice.Refuse(GetValue("Text_Cant_RegisterFriendFullMe"));
            }
            else
            {
                CUIFriend.OpenRequestFriendPopup(CUIFriend.EFriendAddType.e_FriendAddAlret);
            }
        });
    }

    protected override void Show()
    {
        // InOrder reverses the online entries and sorts the others by time. If A and B are online
        // and were added in this order, and C and D left at 500 and 900, the rows are B, A, D, C.
        Show<CUIAlretSlot, CNetData.SAlertFriendInfo>([.. InOrder(Known.listAlertFriendInfo)],
            static entry => entry.m_nTargetID, static (row, entry) => row.SetData(entry));
        m_txtAlretCount.Text = Format("Text_AlretCount", Known.listAlertFriendInfo.Count, CUIFriend.FRIEND_ALRET_MAX);
    }

    /// <summary>First those who are online, the latest entries first, then the others by the time they were last online.</summary>
    internal static IEnumerable<CNetData.SAlertFriendInfo> InOrder(IReadOnlyCollection<CNetData.SAlertFriendInfo> entries) =>
    [
        .. entries.Where(static entry => entry.m_lLastLogOffTime == 0).Reverse(),
        .. entries.Where(static entry => entry.m_lLastLogOffTime != 0).OrderByDescending(static entry => entry.m_lLastLogOffTime),
    ];
}

internal sealed class CUIAlretSlot : CUIBase
{
    private const int c_nMaxMemo = 16;

    [Widget] private Picture m_imgClass = null!;
    [Widget] private Label m_txtCharacterName = null!;
    [Widget] private Node m_imgLogOn = null!;
    [Widget] private Label m_txtLogOnOffState = null!;
    [Widget] private TextInput m_inputFieldMemo = null!;
    [Widget] private UIButton m_btnRelease = null!;
    private CNetData.SAlertFriendInfo _entry = new();

    public void SetData(CNetData.SAlertFriendInfo entry)
    {
        _entry = entry;
        m_imgClass.Sprite = CGameUtility.GetClassFaceSprite((EPlayerClass)entry.m_nPlayerClass);
        m_txtCharacterName.Text = entry.m_strTargetName;
        // A log-off time of 0 stands for somebody who is online.
        m_imgLogOn.ActiveSelf = entry.m_lLastLogOffTime == 0;
        m_txtLogOnOffState.Text = PeopleView.Seen(entry.m_lLastLogOffTime);
        // The list can be shown again while the player is typing; the stored memo must not
        // overwrite the unfinished text.
        if (!m_inputFieldMemo.Focused)
        {
            m_inputFieldMemo.Value = entry.m_strMemo;
        }
    }

    protected override void OnCreate()
    {
        m_inputFieldMemo.Limit = c_nMaxMemo;
        m_inputFieldMemo.Ended.Add(memo =>
        {
            (int player, string before) = (_entry.m_nTargetID, _entry.m_strMemo);
            if (memo != before)
            {
                // Player and old memo were copied into locals, because the row may hold another
                // entry by the time the unsent callback puts the old memo back.
                CNetHandler.s_Instance.AskWithWords(() => CNetHandler.s_Instance.cs_alert_friend_edit_req(player, memo), memo,
                    unsent: () => CNetData.s_Instance.m_FriendData.SetAlertMemo(player, before));
            }
        });
        m_inputFieldMemo.Submitted.Add(_ => m_inputFieldMemo.Leave());
        m_btnRelease.Clicked.Add(() => CNetHandler.s_Instance.cs_alert_friend_del_req(_entry.m_nTargetID));
    }
}
