/*
 * Presents a reserved character with its world, class and name, and connects to that world on OK.
 * Open keeps the world for the button and shows the window only if both the world and the
 * PreeCharData of the search exist. Cancelling discards that data, whereas Close alone keeps it.
 */
using static Tiv.PreemptCharHelper;

namespace Tiv;

/// <summary>Shows a reserved character and leads to its world.</summary>
internal sealed class CUIPreemptInfoPopup : CUIBase
{
    private Label m_txtServerName = null!;
    private Label m_txtCharClass = null!;
    private Label m_txtCharName = null!;
    private UIButton m_btnOk = null!;
    private CUILogin m_uiLogin = null!;
    private CServerObject? _world;

    public void Initialize(CUILogin login) => m_uiLogin = login;

    public void Open(CPreeCharInfo character)
    {
        _world = m_uiLogin.GetServerObject(character.serverID);
        // The window isn't activated in this case; once the message is answered, the reservation
        // data is cleared.
        if (_world == null || CNetData.s_Instance.PreeCharData is not { } data)
        {
            Logger.Warning($"No world {character.serverID} is on the list.");
            CMessageBox.Show(CLocalization.GetValue("msg_preeinfo_no_world"), CMessageBox.EButtonType.OK, _ => CancelPreeCharCreate());
            return;
        }
        // From here on IsPreemptCharacterMode is true, provided that the character's result is
        // SUCCESS.
        data.preeCharInfo = character;
        m_txtServerName.Text = _world.Name;
        m_txtCharClass.Text = CGameUtility.GetClassName(character.characterClass);
        m_txtCharName.Text = character.characterName;
        ACTIVE = true;
    }

    public void Close() => ACTIVE = false;

    public void CancelPreeCharCreate()
    {
        ClearPreeCharData();
        Close();
    }

    protected override void OnCreate() => m_btnOk.Clicked.Add(CreatePreeCharacter);

    /// <summary>Called from the window's template.</summary>
    private void OnCloseButton() => CancelPreeCharCreate();

    private void CreatePreeCharacter()
    {
        if (_world != null)
        {
            m_uiLogin.ConnectTo(_world);
        }
    }
}
