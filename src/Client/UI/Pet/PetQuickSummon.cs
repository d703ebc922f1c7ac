namespace Tiv;

/// <summary>The button with the paw on the main screen. It also opens the cards of pets that were drawn.</summary>
internal sealed class PetQuickSummon : CUIBase
{
    [Widget] private UIButton m_PetQuickSummon = null!;

    protected override void OnCreate()
    {
        m_PetQuickSummon.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.PetQuickHUD));
        this.Hear(CNetHandler.s_Instance.PetsDrawn, ShowCards);
    }

    private static void ShowCards(CNetHandler.PetDraw draw)
    {
        if (!CUIManager.s_Instance.IsVisible(UI_UID.RestorePetPopup))
        {
            CUIManager.s_Instance.OpenWindow<CUIPetFusionResultPopup>()?.SetPetFusionResultData(draw);
        }
    }
}
