namespace Tiv;

/// <summary>Opens pages of help, rules and the community in the player's own browser, where signing in is safe.</summary>
internal static class CUIWebViewPopup
{
    public static void Show(string title, string address)
    {
        if (App.OpenLink(address))
        {
            CNotice.Show(CLocalization.GetValue("msg_page_opened")); // says so, because the browser may have opened behind the game
        }
        else
        {
            CMessageBox.Show(CLocalization.Format("msg_page_not_opened", address), title);
        }
    }
}
