using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The way from the start button to the list of characters.</summary>
internal sealed partial class CUILogin
{
    private static readonly HashSet<Protocol.ErrorCode> s_final =
    [
        Protocol.ErrorCode.ERR_DUPL_LOGIN, Protocol.ErrorCode.ERR_USER_BLOCK, Protocol.ErrorCode.ERR_LOGOUT_FOR_GMEDIT,
        Protocol.ErrorCode.ERR_LOGOUT_FOR_DDOS, Protocol.ErrorCode.ERR_LOGOUT_FOR_SPEEDHACK,
        Protocol.ErrorCode.ERR_LOGOUT_FOR_KICK_ALL, Protocol.ErrorCode.ERR_LOGIN_FAILED, Protocol.ErrorCode.ERR_USER_BLOCK_WORLD_MOVE,
    ];

    private static CNetHandler Net => CNetHandler.s_Instance;

    private void ListenToServer()
    {
        this.Hear(Net.ReadyForLogin, Login);
        this.Hear(Net.LoginAnswered, OnLoginAnswer);
        this.Hear(Net.Waiting, OnWaiting);
        this.Hear(Net.LoggedInAgain, AskForPlace);
        this.Hear(Net.CharactersListed, MoveNextScenes);
        this.Hear(Net.DeletionCancelled, OnAccountKept);
        this.Hear(Net.Troubled, _ => m_btnConfirm.Interactable = true); // so that the player can try again
    }

    /// <summary>
    /// Called when no server answers at the remembered addresses: fetches the list of worlds for the present ones. False if that
    /// has been done already.
    /// </summary>
    public bool LookAgain()
    {
        if (_listed)
        {
            return false;
        }
        StartRoutine(FindWorld());
        return true;
    }

    /// <summary>Signs in first if the session number was lost, then connects.</summary>
    private void OnStartButton()
    {
        if (Net.IsConnected)
        {
            return;
        }
        if (AuthManager.SessionPW == 0 && AuthManager.ProviderTypeLoggedIn != Provider.Type.NONE)
        {
            AuthManager.s_Instance.AutoSignin(result =>
            {
                OnLoginFinish(result);
                if (AuthManager.SessionPW != 0)
                {
                    OnStartButton();
                }
            });
            return;
        }
        if (!IsSignedIn())
        {
            return;
        }
        if (m_nSelectServerIndex == 0 || !ConnectToServer())
        {
            StartRoutine(FindWorld());
        }
    }

    /// <summary>False if no address of the world is known.</summary>
    private bool ConnectToServer()
    {
        CServerAddress addresses = CNetData.s_Instance.m_ServerList;
        addresses.Clear();
        m_lastServerHost.m_listHosts.ForEach(host => addresses.Insert(host.server_addr, host.server_port));
        addresses.Shuffle();
        if (addresses.Get() is not { } address)
        {
            return false;
        }
        (Net.m_strWorldName, Net.m_nWorldIndex) = (m_strWorldName, m_nSelectServerIndex);
        StartRoutine(Connect(address));
        return true;
    }

    /// <summary>Longest time for the version check and the connection, in seconds. The version check may take two tries.</summary>
    private const float VersionAndLine = 60;

    private static IEnumerator Connect(CServerAddress.ServerAddr address)
    {
        using IDisposable busy = CLoading.Busy(VersionAndLine);
        yield return ProjectVersion.VersionCheck();
        if (GameState.IsGameQuit)
        {
            yield break;
        }
        int version = CAssetManager.ResourceVersion;
        if (ProjectSetting.IsDownLoadBundleType())
        {
            yield return CAssetManager.LoadBundleVerion();
        }
        if (ProjectSetting.IsDownLoadBundleType() && (CAssetManager.ResourceVersion == 0 || CAssetManager.ResourceVersion != version))
        {
            ProjectVersion.ShowResourcePatchMessageBox();
            yield break;
        }
        Net.Connect(address);
        yield return Wait.Until(static () =>
            Net.NetState is not (CNetHandler.ENetState.Connecting or CNetHandler.ENetState.Connected or CNetHandler.ENetState.Loging));
    }

    private static void Login()
    {
        if (PreemptCharHelper.IsPreemptCharacterMode())
        {
            Net.cs_user_session_login_pree_req(AuthManager.UserID, AuthManager.SessionPW);
        }
        else
        {
            Net.cs_user_session_login_first_req(AuthManager.UserID, AuthManager.SessionPW);
        }
        FBAnalytics.EventSelectServer();
        Net.cs_content_block_list_req();
    }

    private void OnLoginAnswer(LoginAnswer answer)
    {
        if (answer is { Result: Protocol.ErrorCode.ERR_SVR_NEED_AUTHEN, Dormant: false, Deleting: false })
        {
            CloseServerListWindow();
            m_popupPhoneAuth.Open();
        }
        else if (answer.Result is not (0 or Protocol.ErrorCode.ERR_SVR_NEED_AUTHEN))
        {
            CLoading.Reset();
            OnLoginFail((Protocol.ErrorCode)answer.Result);
        }
        else if (answer.Deleting)
        {
            CLoading.Reset();
            CloseServerListWindow();
            m_DeleteAccountProgressPopup.Open(answer.DeletionTime);
        }
        else if (answer.Dormant)
        {
            CLoading.Reset();
            CloseServerListWindow();
            CMessageBox.ShowOneButton(GetValue("msg_dormant_account_popup"), GetSysValue(SYS_KEY_TYPE.OkButton),
                static _ => Net.cs_user_dormant_agree_req(), GetValue("msg_dormant_account_popup_title"));
        }
    }

    private void OnLoginFail(Protocol.ErrorCode reason)
    {
        CloseServerListWindow(); // the list would cover the message with the reason
        AuthManager.SessionPW = 0;
        if (s_final.Contains(reason))
        {
            GameState.s_Instance.GameQuitMsg(GetValue(reason), GetSysValue(SYS_KEY_TYPE.QuitButton), "", CMessageBox.EButtonResult.Close);
        }
        else if (reason == Protocol.ErrorCode.ERR_MIS_PROTOCOL_VER)
        {
            ProjectVersion.ShowNewUpdateMessageBox();
        }
        else if (reason == Protocol.ErrorCode.ERR_NO_EXTERNAL_OPEN)
        {
            ProjectVersion.ShowPatchMessageBox();
        }
        else if (reason == Protocol.ErrorCode.ERR_CANNOT_CON_SVR_NO_CHAR)
        {
            CMessageBox.Show(GetValue(reason), CMessageBox.EButtonType.OK);
        }
        else
        {
            CNotice.Refuse(GetValue("msg_login_fail"));
        }
        Net.Clear();
    }

    /// <summary>The server still treats this connection as the login of an account in deletion, so the player has to log in anew.</summary>
    private static void OnAccountKept()
    {
        Net.Clear();
        CMessageBox.Show(GetValue("Text_Delete_Account_Kept"), CMessageBox.EButtonType.OK);
    }

    /// <summary>Asks for the place in the queue again after a lost connection: the queue has moved on meanwhile.</summary>
    private void AskForPlace()
    {
        if (m_ServerConnectDelay.ACTIVE)
        {
            Net.cs_user_wating_user_cnt_req();
        }
    }

    /// <summary>Shows the place in the queue. Place 0 means that the player may enter.</summary>
    private void OnWaiting(CNetData.CStandByServerConnectData queue)
    {
        if (queue.nMyWatingSeq == 0)
        {
            Net.cs_user_player_list_req();
            return;
        }
        CLoading.Reset();
        CloseServerListWindow();
        m_popupPreeFinder.Close();
        m_popupPreeInfo.Close();
        m_ServerConnectDelay.ACTIVE = true;
        m_ServerConnectDelay.SetData(queue);
    }

    private void MoveNextScenes()
    {
        if (_wanted != 0)
        {
            CNetData.s_Instance.m_nSelectPlayerID = _wanted;
        }
        CLoading.Reset();
        CGameManager.s_Instance.MoveGameStep(CGameManager.EGameStep.GS_LOBBY);
    }
}
