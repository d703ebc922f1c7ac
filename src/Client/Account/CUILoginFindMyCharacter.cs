/*
 * Fetches the characters of the account from the web service each time the window opens, and shows
 * a row for each. The button of a row hands its character to the login screen, which connects to
 * that world and preselects the character.
 */
using System.Collections;

namespace Tiv;

/// <summary>Lists the player's characters in all worlds, for players who forgot which world they played in.</summary>
internal sealed class CUILoginFindMyCharacter : CUIBase
{
    private CUIListView m_scrollRect = null!;
    private Node m_TxtNoChar = null!;
    private CUILogin m_uiLogin = null!;

    public void Open(CUILogin login)
    {
        m_uiLogin = login;
        ACTIVE = true;
        m_TxtNoChar.ActiveSelf = false;
        // Rows of an earlier search go before the request starts; otherwise they would stay
        // visible while it runs and the new ones would be added below them.
        m_scrollRect.ReleaseAllObject();
        StartRoutine(Search());
    }

    /// <summary>Called from the window's template.</summary>
    private void OnCloseButton() => ACTIVE = false;

    private IEnumerator Search()
    {
        // Stays null if the request fails, which differs from an answer with an empty list: null
        // closes the window, an empty list shows the text for no characters.
        CCharServer? found = null;
        yield return WorldListRequest.GetMyCharList(answer => found = answer);
        if (found == null)
        {
            ACTIVE = false; // the request has told the player why
            yield break;
        }
        m_TxtNoChar.ActiveSelf = found.ServerList.Count == 0;
        foreach (CCharList character in found.ServerList)
        {
            m_scrollRect.AddObject<CUILoginFindMyCharacterSlot>().SetSlotData(character, m_uiLogin);
        }
    }
}

internal sealed class CUILoginFindMyCharacterSlot : CUIBase
{
    private Label m_txtServerName = null!;
    private Label m_txtState = null!;
    private Label m_txtClass = null!;
    private Label m_txtNickname = null!;
    private UIButton m_btnConnect = null!;
    private CCharList _character = null!;
    private CUILogin m_uiLogin = null!;

    public void SetSlotData(CCharList character, CUILogin login)
    {
        (_character, m_uiLogin) = (character, login);
        m_txtServerName.Text = character.Name;
        ServerState.Show(character.serverStatus, m_txtState);
        m_txtClass.Text = $"{StringHelper.Level(character.charLevel)} {CGameUtility.GetClassName((EPlayerClass)character.charClass)}";
        m_txtNickname.Text = character.charName;
    }

    /// <summary>
    /// The character is read at the touch and not when the handler is added, so SetSlotData may
    /// fill the row later.
    /// </summary>
    protected override void OnCreate() => m_btnConnect.Clicked.Add(() => m_uiLogin.ConnectTo(_character));
}
