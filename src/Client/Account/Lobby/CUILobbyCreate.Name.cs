namespace Tiv;

/// <summary>The name of a new character. The server checks whether it is free, then creates the character.</summary>
internal sealed partial class CUILobbyCreate
{
    private TextInput m_inpNickname = null!;
    private UIButton m_btnCreate = null!;
    private AnswerWait _wait = null!;

    /// <summary>The name that the server was asked about; empty once it has answered.</summary>
    private string m_strName = "";

    private static CNetHandler Net => CNetHandler.s_Instance;

    private void BindName()
    {
        _wait = new AnswerWait(this);
        m_btnCreate.Clicked.Add(OnCreateButton);
        this.Hear(Net.CharactersListed, OnListed);
        this.Hear(Net.NameChecked, OnNameChecked);
        this.Hear(Net.CharacterCreated, OnCreated);
    }

    /// <summary>Fills the name field. A reserved name can't be changed.</summary>
    private void ShowName()
    {
        m_inpNickname.Value = Promised?.characterName ?? "";
        m_inpNickname.Interactable = !IsPromised;
        m_strName = "";
        m_btnCreate.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(IsPromised ? "btn_preelogin_create_character" : "Text_create_ok");
    }

    /// <summary>Checks the name. Guests then read what may happen to a guest's characters.</summary>
    private void OnCreateButton()
    {
        m_strName = m_inpNickname.Value.Trim();
        if (!IsPromised && !LobbyHelper.IsAllowNickname(m_strName, m_inpNickname))
        {
            return;
        }
        if (!AuthManager.IsAtRisk)
        {
            CheckName();
            return;
        }
        CMessageBox.ShowTwoButton(CLocalization.GetValue("msg_login_guest_create"),
            CLocalization.GetValue("Text_create_ok"), CLocalization.GetValue("Text_create_cancel"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                GuestTold = true;
                CheckName();
            }
            else if (answer != CMessageBox.EButtonResult.Close) // closing the box only cancels
            {
                Remember();
                m_UILobby.MovePreScenes(); // to sign in with a permanent account
            }
        });
    }

    private void CheckName()
    {
        _wait.Begin();
        Net.cs_user_player_name_check_req(m_strName);
    }

    private void OnNameChecked(Protocol.ErrorCode result)
    {
        if (result == 0)
        {
            Net.cs_user_player_create_req(m_strName, (int)SelectClass, m_nSelectHair, IsPromised);
        }
        else
        {
            Refuse(result);
        }
    }

    private void OnCreated(CharacterAnswer answer)
    {
        _wait.End();
        if (answer.Result == 0)
        {
            m_strName = "";
            PreemptCharHelper.ClearPreeCharData();
            if (CNetData.s_Instance.m_MyPlayerList is [var only])
            {
                m_UILobby.Play(only);
            }
            else
            {
                m_UILobby.MoveToCharacterSelect(answer.PlayerUID);
            }
        }
        else
        {
            Refuse(answer.Result);
        }
    }

    /// <summary>After a lost connection: if the new list holds the character, the server has created it, though its answer was lost.</summary>
    private void OnListed()
    {
        if (CNetData.s_Instance.m_MyPlayerList.Find(player => player.m_strPlayerName == m_strName) is { } made)
        {
            OnCreated(new CharacterAnswer(0, made.m_nPlayerUID));
        }
    }

    private void Refuse(Protocol.ErrorCode code)
    {
        _wait.End();
        m_strName = "";
        CMessageBox.Show(CNetHandler.GetServerErrorLocalText(code), result: _ =>
        {
            if (IsPromised && this != null)
            {
                m_UILobby.MovePreScenes(); // the reserved name can't be changed, so there is nothing else to do here
            }
        });
    }
}
