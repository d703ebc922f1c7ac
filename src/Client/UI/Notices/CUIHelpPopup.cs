namespace Tiv;

/// <summary>Explains how something works. It lies above the window it belongs to, whose template contains the text.</summary>
[Window(UI_UID.HelpPopup)]
internal sealed class CUIHelpPopup : CUIPopup
{
    public CUIHelpPopup() => m_blCloseDestroy = false;

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }

    /// <summary>Closes together with the page that contains it. If it still counted as open, the game's display would stay hidden.</summary>
    protected override void OnHidden() => Close();
}
