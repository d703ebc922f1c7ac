namespace Tiv;

/// <summary>The panel beside the cards: slots for favourites, or the pets chosen for fusion.</summary>
internal sealed class CUIPetPopup : CUIBase
{
    [Widget] private CUIPetQuickPopup m_QuickPopup = null!;
    [Widget] private CUIPetFusionPopup m_FusionPopup = null!;

    public FusionMaterials Materials => m_FusionPopup.Materials;

    public void SetPopupSlot(EPViewList view)
    {
        m_FusionPopup.ACTIVE = view == EPViewList.EP_FUSIONVIEW;
        m_QuickPopup.ACTIVE = view == EPViewList.EP_BOOKMARKVIEW;
        Refresh();
    }

    public void Refresh()
    {
        if (m_QuickPopup.ACTIVE)
        {
            m_QuickPopup.SetPetData();
        }
        if (m_FusionPopup.ACTIVE)
        {
            m_FusionPopup.SetComposeConfirm();
            m_FusionPopup.ShowMaterials();
        }
    }

    public void SelectFavoriteClear() => m_QuickPopup.ClearClick();

    /// <summary>Called when another grade is selected, which clears the choice.</summary>
    public void ClearFusionData(EPatGrade grade) => m_FusionPopup.SetFusionPopupData(grade);

    public void ShowFusion() => m_FusionPopup.ShowMaterials();
    public void ShowFusion(EPatGrade grade) => m_FusionPopup.ShowGrade(grade);
}
