namespace Tiv;

/// <summary>How something works, above the window it belongs to, whose template says what there is to tell.</summary>
[Window(UI_UID.HelpPopup)]
internal sealed class CUIHelpPopup : CUIPopup
{
    public CUIHelpPopup() => m_blCloseDestroy = false;

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }

    /// <summary>With the page it lies in: as long as it counts as open, the game's own display stays away.</summary>
    protected override void OnHidden() => Close();
}
