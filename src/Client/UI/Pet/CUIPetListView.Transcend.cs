namespace Tiv;

/// <summary>Transcendence: three grades of pets, and the achievements for each.</summary>
internal sealed partial class CUIPetListView
{
    [Widget] private CUIPetTranscendInfo m_UITranscendInfo = null!;
    [Widget] private CUIPetTranscendAchieve m_UITranscendAchieve = null!;

    public void ClearMaterial() => m_UITranscendInfo.ClearMaterial();

    private void ShowBeyond(int category)
    {
        const int Pages = 3;
        bool achievements = category >= (int)EPetTranscendCategory.EPTC_PRIMORDIAL_ACHIEVE;
        EPatGrade grade = EPatGrade.EP_PRIMORDIAL - (category - (int)EPetTranscendCategory.EPTC_PRIMORDIAL) % Pages;
        m_UITranscendAchieve.ACTIVE = achievements;
        m_UITranscendInfo.ACTIVE = m_UIMainTitle.ACTIVE = !achievements; // achievements belong to a whole grade, not to one pet
        m_UITranscendInfo.ClosePopup();
        m_eSelectPetCategory = grade;
        if (achievements)
        {
            m_UITranscendAchieve.SetData(grade);
        }
    }

    /// <summary>While a pet waits to transcend, a tap on another one of its grade chooses that as the material. Returns true in this case.</summary>
    private bool OfferMaterial(PetData pet)
    {
        bool taken = m_UITranscendInfo.SetMaterial(pet);
        if (taken)
        {
            ShowPage();
        }
        return taken;
    }
}
