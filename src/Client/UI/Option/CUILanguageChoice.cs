/*
 * Fills a dropdown with the languages that have a name and lets the player pick one where the
 * server type allows it. A pick leads to Ask, which requests confirmation: Ok stores the language,
 * saves the options and quits with the restart flag set, while any other answer puts the list back
 * on the present language.
 */
namespace Tiv;

/// <summary>The choice of the language. The game has to restart, because all texts are loaded anew.</summary>
internal sealed class CUILanguageChoice : CUIBase
{
    /// <summary>
    /// Maps a place in the dropdown to its language. Unnamed languages are skipped, so a place may
    /// differ from the enum value; both lists must be filled together.
    /// </summary>
    private readonly List<CLocalization.ELanguage> _offered = [];

    [Widget] private UIButton m_btnOpen = null!;
    [Widget] private Label m_Language = null!;
    [Widget] private CUIDropdownList m_LanguageDropdown = null!;

    /// <summary>
    /// Elsewhere the present language is still shown, but the button can't be used.
    /// </summary>
    private static bool MayChoose => ProjectSetting.IsDevServer() || (ProjectSetting.IsQAServer() && ProjectSetting.IsTaiwanServer());

    protected override void OnCreate()
    {
        m_LanguageDropdown.Initialize();
        for (CLocalization.ELanguage language = 0; language < CLocalization.ELanguage.MAX; language++)
        {
            if (CLocalization.GetLanguageText(language) is { Length: > 0 } name)
            {
                _offered.Add(language);
                m_LanguageDropdown.AddItem(name);
            }
        }
        m_LanguageDropdown.OnDropdownListItemChanged(at => Ask(_offered[at]));
        m_LanguageDropdown.OpenFrom(m_btnOpen);
        m_btnOpen.Interactable = MayChoose;
        m_Language.Text = CLocalization.GetLanguageText(CLocalization.LanguageIndex);
        ShowPresent();
    }

    private void ShowPresent()
    {
        m_LanguageDropdown.SelectItem(_offered.IndexOf(CLocalization.LanguageIndex));
        m_LanguageDropdown.Close();
    }

    private void Ask(CLocalization.ELanguage language)
    {
        // Picking the present language needs neither a question nor a restart.
        if (language == CLocalization.LanguageIndex)
        {
            m_LanguageDropdown.Close();
            return;
        }
        string question = CLocalization.GetMsgLanguageSelect(language);
        CMessageBox.ShowTwoButton(question, In(CLocalization.SYS_KEY_TYPE.YesButton), In(CLocalization.SYS_KEY_TYPE.NoButton), answer =>
        {
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                ShowPresent();
                return;
            }
            // The language is set before saving, and the flag before quitting, so that both are in
            // place when the game ends.
            CLocalization.LanguageIndex = language;
            COption.Save();
            App.StartsAgain = true;
            GameState.ApplicationQuit();
        }, In(CLocalization.SYS_KEY_TYPE.MessageBoxTitle));

        // the question is asked in the new language, since the player may not understand the present one
        string In(CLocalization.SYS_KEY_TYPE key) => CLocalization.GetSysValue(key, language);
    }
}
