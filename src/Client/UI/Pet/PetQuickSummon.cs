namespace Tiv;

/// <summary>The paw of the display. It also shows the cards of pets that were drawn.</summary>
internal sealed class PetQuickSummon : CUIBase
{
    [Widget] private UIButton m_PetQuickSummon = null!;

    protected override void OnCreate()
    {
        m_PetQuickSummon.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.PetQuickHUD));
        CNetHandler.s_Instance.PetsDrawn.Add(ShowCards);
    }

    protected override void OnDestroyed() => CNetHandler.s_Instance.PetsDrawn.Remove(ShowCards);

    private static void ShowCards(CNetHandler.PetDraw draw)
    {
        if (!CUIManager.s_Instance.IsVisible(UI_UID.RestorePetPopup))
        {
            CUIManager.s_Instance.OpenWindow<CUIPetFusionResultPopup>()?.SetPetFusionResultData(draw);
        }
    }
}
