namespace Tiv;

/// <summary>The name of a new character. The server says whether it is free, and makes the character then.</summary>
internal sealed partial class CUILobbyCreate
{
    private TextInput m_inpNickname = null!;
    private UIButton m_btnCreate = null!;
    private AnswerWait _wait = null!;

    /// <summary>Asked for; empty once the server has spoken.</summary>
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

    /// <summary>A promised name can't be changed any more.</summary>
    private void ShowName()
    {
        m_inpNickname.Value = Promised?.characterName ?? "";
        m_inpNickname.Interactable = !IsPromised;
        m_strName = "";
        m_btnCreate.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(IsPromised ? "btn_preelogin_create_character" : "Text_create_ok");
    }

    /// <summary>A good name first; then guests hear what a guest's character is.</summary>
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
        CMessageBox.ShowTwoButton(CLocalization.GetValue("msg_login_guest_create"), CLocalization.GetValue("Text_create_ok"), CLocalization.GetValue("Text_create_cancel"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                GuestTold = true;
                CheckName();
            }
            else if (answer != CMessageBox.EButtonResult.Close) // that only leaves the question
            {
                Remember();
                m_UILobby.MovePreScenes(); // to sign in with an account that lasts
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

    /// <summary>The line broke after the character was made: nobody heard of it but the list.</summary>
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
                m_UILobby.MovePreScenes(); // its name can't be changed, and there is no other way out
            }
        });
    }
}
