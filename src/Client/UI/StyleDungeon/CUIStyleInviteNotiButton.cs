/*
 * Turns a pending party invitation into a timed button, a notice and a question with two answers.
 * LeftTime is worked out anew from the stored invitation at each use, and the phase, the notice
 * and the question all depend on it. When Rooms.Invited is raised, Tell shows the notice; a click
 * leads to Ask. Accepting sends the request to enter, and either answer clears the stored
 * invitation.
 */
namespace Tiv;

/// <summary>An invitation to a party for a dungeon with a boss. It ends after a few seconds.</summary>
internal sealed class CUIStyleInviteNotiButton : ContentButton
{
    private const double INVITE_CONFIRM_SECOND = 10;
    private bool _asks;
    private string _told = "";

    /// <summary>
    /// Rounded up to whole seconds, so 6.2 seconds left end the phase 7 after the server time. Null
    /// means no phase: the time is up, or the player is already in such a dungeon.
    /// </summary>
    protected override long? PhaseEnd => LeftTime > 0 && !CMapManager.On(EMapType.MT_STYLE_DUNGEON)
        ? GameTimer.GetServerTime() + (long)Math.Ceiling(LeftTime)
        : null;

    private static CNetData.CStyleDungeonData Rooms => Data.StyleDungeonData;
    /// <summary>
    /// Invited at 100 with the clock at 104 gives 100 + 10 - 104 = 6; from 110 on it stays 0. A
    /// room number of 0 counts as no invitation.
    /// </summary>
    private static double LeftTime => Rooms.InviteMeData is { m_nRoomID: > 0 } invitation
        ? Math.Max(0, invitation.m_fInvitedTime + INVITE_CONFIRM_SECOND - Clock.RealNow)
        : 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Hear(Rooms.Invited, Tell);
    }

    protected override string Step => CLocalization.GetValue("Text_StyleDunInvite");

    protected override void OnFrame()
    {
        // Math.Max stops LeftTime at exactly 0, so the comparison with == is reliable.
        if (LeftTime == 0)
        {
            Rooms.Invite(default);
        }
    }

    private void Tell()
    {
        // The old notice is found by its text, so _told has to hold exactly what was shown.
        CNotice.TakeBack(_told);
        if (PhaseEnd != null)
        {
            string dungeon = new SStyleDungeonUIInfo(Rooms.InviteMeData.m_nMapIndex).strDunName;
            _told = CLocalization.Format("Text_StyleDunInvited", Rooms.InviteMeData.m_strRequestorName, dungeon);
            CNotice.Show(_told, stillTrue: () => PhaseEnd != null && !_asks);
        }
    }

    protected override void OnClick()
    {
        if (MenuEntries.Refusal(UI_UID.StyleDungeon) is { } refusal)
        {
            CNotice.Refuse(refusal);
        }
        else if (LeftTime > 0 && !_asks && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_DUNGEONSTYLE))
        {
            Ask(Rooms.InviteMeData);
        }
    }

    private void Ask(CNetData.STWaitInviteData invitation)
    {
        string dungeon = new SStyleDungeonUIInfo(invitation.m_nMapIndex).strDunName;
        string text = CLocalization.Format("Msg_StyleDunInviteNotiPopup", invitation.m_strRequestorName, dungeon);
        // Set before the box opens, so that another click can't ask twice and the notice's
        // condition turns false.
        _asks = true;
        string accept = CLocalization.GetValue("Btn_StyleDunEnterAccept");
        string cancel = CLocalization.GetValue("Btn_StyleDunEnterCancel");
        uint asked = CMessageBox.ShowTwoButton(text, accept, cancel, answer =>
        {
            _asks = false;
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_waitroom_enter_req(invitation.m_nMapIndex, invitation.m_nRoomID, invited: true);
            }
            Rooms.Invite(default);
        });
        CMessageBox.KeepWhile(asked, static () => LeftTime > 0);
    }
}

/// <summary>Leads back to the player's waiting room.</summary>
internal sealed class CUIStyleRoomShortCut : CUIBase
{
    [Widget] private UIButton m_btn = null!;

    protected override void OnCreate() => m_btn.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.StyleDungeon));
}
