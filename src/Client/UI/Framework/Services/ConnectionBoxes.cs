using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Tells the player about the connection, and what he can do.</summary>
internal static class ConnectionBoxes
{
    public static void Attach(CNetHandler net)
    {
        net.Troubled.Add(Show);
        net.Noticed.Add(static notice =>
        {
            if (notice.Toast)
            {
                CNotice.Show(notice.Text, now: notice.Now);
            }
            else
            {
                CNotice.Log(notice.Text);
            }
        });
    }

    private static void Show(NetTrouble trouble)
    {
        CLoading.Reset();
        switch (trouble.Kind)
        {
            case ENetTrouble.Unreachable: CMessageBox.Show(GetSysValue(SYS_KEY_TYPE.MsgNotConnectServer), result: BackToLogin); break;
            case ENetTrouble.NewVersion: CMessageBox.Show(GetSysValue(SYS_KEY_TYPE.MsgNewUpdate), result: BackToLogin); break;
            case ENetTrouble.Refused or ENetTrouble.LoginRefused: CMessageBox.Show(Code(trouble.Code), result: BackToLogin); break;
            case ENetTrouble.NoCharacter: CMessageBox.Show(GetValue("ERR_CANNOT_CON_SVR_NO_CHAR")); break;
            case ENetTrouble.NoAccount: CMessageBox.Show(GetValue("ERR_NO_ACCOUNT"), result: BackToLogin); break;
            case ENetTrouble.DuplicateLogin: CMessageBox.Show(GetValue("ERR_DUPL_LOGIN"), result: BackToLogin); break;
            case ENetTrouble.GaveUp: CMessageBox.ShowTwoButton(GetSysValue(SYS_KEY_TYPE.MsgServerReconnect), GetSysValue(SYS_KEY_TYPE.YesButton), GetSysValue(SYS_KEY_TYPE.NoButton), Reconnect); break;
            default: CMessageBox.Show(GetSysValue(SYS_KEY_TYPE.MsgServerDisconnected), result: BackToLogin); break;
        }
    }

    private static string Code(int code) => CNetHandler.GetServerErrorLocalText(code);

    private static void Reconnect(CMessageBox.EButtonResult answer)
    {
        if (answer == CMessageBox.EButtonResult.Ok)
        {
            CNetHandler.s_Instance.KeepTrying();
        }
        else
        {
            BackToLogin(answer);
        }
    }

    private static void BackToLogin(CMessageBox.EButtonResult _) => CGameManager.s_Instance.BackToLogin();
}
