namespace Tiv;

/// <summary>
/// The window with the options. Each row saves its choice at once; those that the server needs are sent when the window closes.
/// The login screen has a smaller window without the pages that need a character.
/// </summary>
[Window(UI_UID.Option, "UI/OptionWindow", Layer.Full, Button = "Btn_Option", Content = [ContentDefine.CONTENT_OPTION])]
internal sealed partial class CUIOption : CUIGroupWindow
{
    public CUIOption() => m_blCloseDestroy = false;

    public override void Open()
    {
        SelectViewID = (int)EOptionTap.Hunting;
        base.Open();
        ShowPart(EOptionTap.Hunting, 0);
        SetTabButtonVisible((int)EOptionTap.EventMeeting, !ProjectSetting.IsHere); // it asks for a telephone number
    }

    public override void Close()
    {
        COption.SetPushAlarm();
        base.Close();
    }

    public void OpenLogin()
    {
        Open();
        SetTabButtonVisible((int)EOptionTap.GameInfo, false);
        SetTabButtonVisible((int)EOptionTap.EventMeeting, false);
        OpenView((int)EOptionTap.Environment); // begins with this page, because the pages about hunting mean nothing before the game
    }

    public void ShowDirectViewTab(EOptionTap _eTap, ESubTap _eSubTap)
    {
        OpenView((int)_eTap);
        int first = (int)_eSubTap / 50 * 50 + 1; // the numbers of each page begin at a multiple of fifty plus one, which is the page itself
        if ((int)_eSubTap >= first)
        {
            ShowPart(_eTap, (int)_eSubTap - first);
        }
    }

    public void OnLogOutButton() => Leaving.AskFor("msg_goto_login", static () =>
    {
        CNetHandler.s_Instance.cs_user_logout_req();
        CGameManager.s_Instance.BackToLogin();
    });

    public void OnCharSelectButton() => Leaving.AskFor("msg_goto_lobby", static () => CNetHandler.s_Instance.cs_user_goto_loginsvr_req());

    private void ShowPart(EOptionTap page, int part) => GetView((int)page)?.Node.GetBelow<CUIOptionViewTab>()?.OnActiveTapView(part);
}
