using R3;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Tells the player about trouble with the connection, and offers what they can do.</summary>
internal static class ConnectionBoxes
{
    /// <summary>Number of the question "Reconnect?" while it is open; otherwise null.</summary>
    [Lasts(Life.Program)] private static uint? s_question;

    public static void Attach(CNetHandler net)
    {
        net.Disconnected.Subscribe(ShowLoss);
        net.Troubled.Add(Show);
        net.Boxed.Add(Show);
    }

    /// <summary>Shows a question of the server, unless the same question is still open.</summary>
    private static void Show(ServerBox box)
    {
        if (CMessageBox.IsAsked(box.Text))
        {
            return;
        }
        uint asked = CMessageBox.Show(box.Text, box.Title, box.Buttons switch
        {
            EServerBox.Ok => CMessageBox.EButtonType.OK,
            EServerBox.OkCancel => CMessageBox.EButtonType.OkCancel,
            _ => CMessageBox.EButtonType.Close,
        }, answer => box.Answered?.Invoke(answer == CMessageBox.EButtonResult.Ok));
        if (box.Reason is { } reason)
        {
            CMessageBox.KeepWhile(asked, reason);
        }
    }

    /// <summary>Called when the connection is lost or comes back. No answers will come any more; a player who was travelling sees the old map meanwhile.</summary>
    private static void ShowLoss(bool lost)
    {
        CUIResources.s_Instance.Disconnect = lost;
        if (s_question is { } open)
        {
            s_question = null;
            CMessageBox.ClosePopupIndex(open); // the connection came back by itself
        }
        CLoading.EndWaits();
        if (lost && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.OnLineLost();
        }
        if (lost && !CSceneLoadManager.s_blLoading && !CLoading.Background)
        {
            CGameManager.s_Instance.FadeNone();
        }
    }

    private static void Show(NetTrouble trouble)
    {
        CUIResources.s_Instance.Disconnect = false; // the box below says what has happened
        if (trouble.Kind == ENetTrouble.GaveUp)
        {
            CUIResources.s_Instance.MessageBox.CleanUp(); // open questions are pointless now
            s_question = CMessageBox.ShowTwoButton(GetValue("sys_disconnect_server_reconnect"),
                GetSysValue(SYS_KEY_TYPE.OkButton), GetSysValue(SYS_KEY_TYPE.QuitButton), Reconnect);
            return;
        }
        if (trouble.Kind == ENetTrouble.Parted)
        {
            GameState.s_Instance.GameQuitMsg(Code(trouble.Code), GetSysValue(SYS_KEY_TYPE.QuitButton), "", CMessageBox.EButtonResult.Close);
            return;
        }
        CLoading.Reset();
        CGameManager.s_Instance.FadeNone(); // the message can't be read on a black screen
        switch (trouble.Kind)
        {
            case ENetTrouble.Unreachable
                when CGameManager.s_Instance.GetGameStepObject<CUILogin>(CGameManager.EGameStep.GS_LOGIN)?.LookAgain() == true:
                break;
            case ENetTrouble.Unreachable: CMessageBox.Show(GetSysValue(SYS_KEY_TYPE.MsgNotConnectServer), result: BackToLogin); break;
            case ENetTrouble.NewVersion: ProjectVersion.ShowNewUpdateMessageBox(); break;
            case ENetTrouble.Refused or ENetTrouble.BeginsAnew: CMessageBox.Show(Code(trouble.Code), result: SignInAgain); break;
            case ENetTrouble.LoginRefused:
                string refusal = trouble.Code == Protocol.ErrorCode.ERR_NO_ACCOUNT ? GetValue("msg_login_error") : Code(trouble.Code);
                CMessageBox.Show(refusal, result: SignInAgain);
                break;
            case ENetTrouble.NoCharacter: CMessageBox.Show(GetValue("ERR_CANNOT_CON_SVR_NO_CHAR"), result: SignInAgain); break;
            case ENetTrouble.NoAccount: CMessageBox.Show(GetValue("msg_login_fail"), result: SignInAgain); break;
            case ENetTrouble.DuplicateLogin: CMessageBox.Show(GetValue("msg_login_dupl"), result: SignInAgain); break;
            case ENetTrouble.WaitedTooLong: CGameManager.s_Instance.SignOutAbsent(); break;
            case ENetTrouble.ServerChangeFailed:
                CMessageBox.Show(GetValue("sys_disconnect_server_reconnect"), CMessageBox.EButtonType.OkCancel,
                    static answer => CNetHandler.s_Instance.ReturnToServer(tryAgain: answer == CMessageBox.EButtonResult.Ok));
                break;
            default: CMessageBox.Show(GetSysValue(SYS_KEY_TYPE.MsgServerDisconnected), result: BackToLogin); break;
        }
    }

    private static string Code(Protocol.ErrorCode code) => CNetHandler.GetServerErrorLocalText(code);

    /// <summary>Tries to reconnect. If the player chose to quit, asks once more: that is also what the back key chooses, which is often pressed by accident here.</summary>
    private static void Reconnect(CMessageBox.EButtonResult answer)
    {
        s_question = null;
        CUIResources.s_Instance.Disconnect = true;
        CNetHandler.s_Instance.KeepTrying();
        if (answer == CMessageBox.EButtonResult.Cancel)
        {
            GameState.s_Instance.AskToQuit();
        }
    }

    private static void BackToLogin(CMessageBox.EButtonResult _) => CGameManager.s_Instance.BackToLogin();

    /// <summary>Goes back to the login. The key of the old session is no longer valid.</summary>
    private static void SignInAgain(CMessageBox.EButtonResult _)
    {
        AuthManager.SessionPW = 0;
        CGameManager.s_Instance.BackToLogin();
    }
}
