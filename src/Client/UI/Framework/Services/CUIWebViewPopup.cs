namespace Tiv;

/// <summary>Pages of help, rules and the community. They open in the player's own browser, where signing in is safe.</summary>
internal static class CUIWebViewPopup
{
    public static void Show(string title, string address)
    {
        if (!App.OpenLink(address))
        {
            CMessageBox.Show(CLocalization.Format("msg_page_not_opened", address), title);
        }
    }
}
