namespace Tiv;

/// <summary>How something works, above the window it belongs to, whose template says what there is to tell.</summary>
internal sealed class CUIHelpPopup : CUIPopup
{
    public CUIHelpPopup() => (m_nUID, m_blCloseDestroy) = (UI_UID.HelpPopup, false);

    protected override void UIInitial()
    {
        base.UIInitial();
        SetVisible(false);
    }
}
