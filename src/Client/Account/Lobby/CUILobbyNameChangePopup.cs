/*
 * Guides a rename through two requests: the button first asks the server to check the name, and
 * after the player confirms, the rename itself is sent. CurCharData carries the character from
 * OpenPopup to that second request. After Ok the popup stays open until CUILobbySelect closes it,
 * on the answer or on a new list that shows the renaming as done.
 */
namespace Tiv;

/// <summary>Lets the player rename a character whose name is no longer allowed. It can't play before.</summary>
internal sealed class CUILobbyNameChangePopup : CUIBase
{
    private UIButton m_btnNameCheck = null!;
    private TextInput m_inpName = null!;

    public CNetData.CPlayerLoginData? CurCharData { get; private set; }

    private static CNetHandler Net => CNetHandler.s_Instance;

    public void OpenPopup(CNetData.CPlayerLoginData character)
    {
        if (character.m_byNickNameAlterFlag != 0)
        {
            CurCharData = character;
            m_inpName.Value = "";
            ACTIVE = true;
        }
    }

    public void ClosePopup()
    {
        CurCharData = null;
        ACTIVE = false;
    }

    protected override void OnCreate()
    {
        m_btnNameCheck.Clicked.Add(() =>
        {
            string name = m_inpName.Value.Trim();
            if (LobbyHelper.IsAllowNickname(name, m_inpName))
            {
                Net.cs_user_player_name_change_check_req(name);
            }
        });
        this.Hear(Net.NewNameChecked, ResNameCheckSuccess);
    }

    /// <summary>The name is free. Asks the player to confirm it, as it can't be changed again.</summary>
    private void ResNameCheckSuccess(string name)
    {
        // The answer may arrive after ClosePopup has cleared the character, and is then dropped.
        // The local variable keeps the rename on this character even if CurCharData changes while
        // the question is open.
        if (name.Length == 0 || CurCharData is not { } character)
        {
            return;
        }
        CMessageBox.ShowTwoButton(CLocalization.Format("msg_confirm_char_name_change", name),
            CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.OkButton),
            CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.CancelButton), answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Net.cs_user_player_name_change_req(character.m_nPlayerUID, name);
                }
                else
                {
                    // Anything but Ok, including closing the box, gives up the whole rename.
                    ClosePopup();
                }
            });
    }
}
