namespace Tiv;

/// <summary>Opens the help page with its number. The button is hidden if there is no such page.</summary>
internal sealed class UIHelpButton : CUIBase
{
    [Authored] private int m_nNaverHelpNum = 0;
    [Authored] private string m_TitleLocalizationKey = "Text_Help";

    protected override void OnCreate()
    {
        if (Node.GetBelow<Button>() is not { } button)
        {
            return;
        }
        string? address = CGameTable.HelpUrlData.TryGet(m_nNaverHelpNum, out var row) ? row.Help_URL : null;
        button.Node.ActiveSelf = address != null;
        button.Clicked.Add(() =>
        {
            if (!string.IsNullOrEmpty(address))
            {
                CUIWebViewPopup.Show(CLocalization.GetValue(m_TitleLocalizationKey), address);
            }
        });
    }
}
