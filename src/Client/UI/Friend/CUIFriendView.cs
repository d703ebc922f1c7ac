/*
 * Lists the friends and lets the player invite, whisper to or delete them. Show sorts them and
 * fills a CUIFriendSlot for each, whose buttons depend on the friend's presence, the party and the
 * last invitation. The time of that invitation lies in the shared m_dicPartyInvite, not in the
 * row, so the wait goes on when a row is filled with another friend.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The player's friends: first those who are online, then the others by the time they were last online.</summary>
internal sealed class CUIFriendView : PeopleView
{
    [Widget] private Label m_txtFriendCount = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        // A change that arrives while the page is hidden must not be marked as seen here.
        this.Hear(Net.FriendsChanged, () =>
        {
            if (IsVisible)
            {
                HaveBeenSeen();
            }
        });
    }

    protected override void Show()
    {
        // InOrder ranks a log-off time of 0, which means online, as long.MaxValue: the times 500,
        // 0 and 900 come out as 0, 900, 500.
        Show<CUIFriendSlot, CNetData.CFriendInfo>([.. InOrder(Known.listFriendInfo)],
            static friend => friend.m_nTargetID, static (row, friend) => row.SetData(friend));
        m_txtFriendCount.Text = Format("Text_FriendCount", Known.listFriendInfo.Count, CUIFriend.FRIEND_COUNT_MAX);
    }

    internal static IEnumerable<CNetData.CFriendInfo> InOrder(IEnumerable<CNetData.CFriendInfo> friends) =>
        friends.OrderByDescending(static friend => friend.m_lLastLogOffTime == 0 ? long.MaxValue : friend.m_lLastLogOffTime);
}

internal sealed class CUIFriendSlot : CUIBase
{
    /// <summary>Seconds before the same friend can be asked into the party again.</summary>
    private const int nPartyInviteDelay = 41;

    [Widget] private Picture m_imgClass = null!;
    [Widget] private Label m_txtFriendName = null!;
    [Widget] private Node m_objLogOnOffState = null!;
    [Widget] private Label m_txtLogOnOffState = null!;
    [Widget] private UIButton m_btnInviteParty = null!;
    [Widget] private UIButton m_btnWhisper = null!;
    [Widget] private UIButton m_btnDeleteFriend = null!;
    private CNetData.CFriendInfo _friend = new();

    private static CNetData Data => CNetData.s_Instance;
    private uint Uid => (uint)_friend.m_nTargetID;
    private bool IsHere => _friend.m_lLastLogOffTime == 0;
    /// <summary>
    /// Seconds until the next invitation is allowed; 0 or less means now. Invited at 1000, with the
    /// server at 1015, leaves 1000 + 41 - 1015 = 26. A friend without an entry counts as invited at
    /// 0.
    /// </summary>
    private long Rests => Data.m_dicPartyInvite.GetValueOrDefault(Uid) + nPartyInviteDelay - GameTimer.GetServerTime();

    public void SetData(CNetData.CFriendInfo friend)
    {
        _friend = friend;
        m_imgClass.Sprite = CGameUtility.GetClassFaceSprite((EPlayerClass)friend.m_nTargetClass);
        m_txtFriendName.Text = friend.m_strTargetName;
        m_objLogOnOffState.ActiveSelf = IsHere;
        m_txtLogOnOffState.Text = PeopleView.Seen(friend.m_lLastLogOffTime);
        CGameUtility.SetButtonActive(m_btnWhisper, Needs.That(IsHere, "ERR_NO_PLAYER"));
        PartyInviteBtnEnable();
    }

    protected override void OnCreate()
    {
        m_btnInviteParty.Clicked.Add(Invite);
        m_btnWhisper.Clicked.Add(Whisper);
        m_btnDeleteFriend.Clicked.Add(() =>
        {
            // Copied at the press, because the row may be given another friend while the question
            // is open.
            int uid = _friend.m_nTargetID;
            string question = Format("Text_AskDeleteFriend", _friend.m_strTargetName);
            uint asked = CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    CNetHandler.s_Instance.cs_delete_friend_req(uid);
                }
            });
            // The question only makes sense as long as this player is still on the friend list.
            CMessageBox.KeepWhile(asked, () => Data.m_FriendData.listFriendInfo.Exists(friend => friend.m_nTargetID == uid));
        });
    }

    private void PartyInviteBtnEnable()
    {
        // Drops a call that is still waiting, so that filling the row repeatedly doesn't pile up
        // timers.
        CancelCalls(PartyInviteBtnEnable);
        // The first need that isn't met gives the reason: being offline comes before being in the
        // party, and that before the wait.
        CGameUtility.SetButtonActive(m_btnInviteParty,
            Needs.That(IsHere, "ERR_NO_PLAYER")
            ?? Needs.That(!Data.Party.IsPartyMember(Uid), "Text_AlreadyParty")
            ?? Needs.That(Rests <= 0, "Text_AlreadyInviteParty"));
        if (Rests > 0)
        {
            // Comes back when the wait is over, since nothing else would switch the button on at
            // that moment.
            CallAfter(Rests, PartyInviteBtnEnable);
        }
    }

    private void Invite()
    {
        // Without a main HUD there is no refusal, and the request is tried.
        if (CUIManager.s_Instance.m_UIMainHUD?.UIPartyHUD.InviteRefusal(Uid) is { Length: > 0 } refusal)
        {
            CNotice.Refuse(refusal);
        }
        else if (CNetHandler.s_Instance.cs_party_invite_req(Uid, _friend.m_strTargetName))
        {
            CNotice.Log(Format("Text_CompleteFriendInviteParty", _friend.m_strTargetName));
            // Reached only if the request call returned true. The time has to be stored before the
            // button is renewed, because Rests reads it.
            Data.m_dicPartyInvite[Uid] = GameTimer.GetServerTime();
            PartyInviteBtnEnable();
        }
    }

    private void Whisper()
    {
        // Read before the window closes, since closing can destroy this row along with it.
        string name = _friend.m_strTargetName;
        CUIManager.s_Instance.CloseWindow(UI_UID.Friend);
        // The chat is opened in either case; only the whisper mode is left out in a team battle.
        if (CUIManager.s_Instance.OpenWindow<CUIChatting>() is { } chat && !ChatPlace.Here.IsTeamBattle)
        {
            chat.SetOpenWhisperMode(name);
        }
    }
}
