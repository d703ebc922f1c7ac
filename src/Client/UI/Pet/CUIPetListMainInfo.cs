/*
 * Shows one of four pages about the selected pet, each behind its own toggle. SetInit stores the
 * pet, returns to the first page if it is another one, and hides the tabs that its grade or kind
 * doesn't have. It then calls ShowInfoView, as does a toggle that is switched on, and only the
 * page in view is filled.
 */
namespace Tiv;

/// <summary>The details of the selected pet: its effects, orbs, awakening and level.</summary>
internal sealed class CUIPetListMainInfo : CUIBase
{
    [Widget] private CUIPetMainInfo m_UIPetMainInfo = null!;
    [Widget] private CUIPetAubeInfo m_UIPetAubeInfo = null!;
    [Widget] private CUIPetAwakeningInfo m_UIPetAwakeningInfo = null!;
    [Widget] private CUIPetLevelUpInfo m_UIPetLevelUpInfo = null!;
    [Widget] private PetOrbSets m_OrbSets = null!;
    [Widget] private UIToggle m_PetMainInfoToggle = null!;
    [Widget] private UIToggle m_PetAubeToggle = null!;
    [Widget] private UIToggle m_PetAwakeningToggle = null!;
    [Widget] private UIToggle m_PetLevelUpToggle = null!;
    private CUIPetListView.PetData? m_PetInfoData;

    /// <summary>Another pet is shown from its first page. If only the data of the same pet have changed, the page stays.</summary>
    public void SetInit(CUIPetListView.PetData? pet)
    {
        // No pet counts as null here, so going from none to a pet also starts at the first page.
        bool another = m_PetInfoData?.m_nIndex != pet?.m_nIndex;
        // Stored before the toggle is set below, because the toggle's handler draws the page from
        // this field.
        m_PetInfoData = pet;
        ACTIVE = pet != null;
        if (pet == null)
        {
            return;
        }
        if (another)
        {
            m_PetMainInfoToggle.On = true; // must come before tabs are hidden: a hidden tab would stay selected as well
        }
        // Both conditions depend only on the kind of pet, so new data for the same pet don't hide
        // the tab that is open.
        bool orbs = pet.m_PetTable.Grade >= EPatGrade.EP_HERO;
        m_OrbSets.ACTIVE = m_PetAubeToggle.Node.ActiveSelf = orbs;
        m_PetAwakeningToggle.Node.ActiveSelf = orbs && CGameUtility.IsExistPetUniqueAbilityData(pet.m_nIndex);
        if (orbs)
        {
            m_OrbSets.Show(pet);
        }
        ShowInfoView();
    }

    protected override void OnCreate()
    {
        foreach (UIToggle tab in (UIToggle[])[m_PetMainInfoToggle, m_PetAubeToggle, m_PetAwakeningToggle, m_PetLevelUpToggle])
        {
            tab.Changed.Add(on =>
            {
                if (on && m_PetInfoData != null)
                {
                    CUIPet.CloseItemInfo();
                    ShowInfoView();
                }
            });
        }
    }

    private void ShowInfoView()
    {
        m_UIPetMainInfo.ACTIVE = m_PetMainInfoToggle.On;
        m_UIPetAubeInfo.ACTIVE = m_PetAubeToggle.On;
        m_UIPetAwakeningInfo.ACTIVE = m_PetAwakeningToggle.On;
        m_UIPetLevelUpInfo.ACTIVE = m_PetLevelUpToggle.On;
        // Hidden pages keep their old content until their toggle is switched on, which leads here
        // again.
        if (m_PetMainInfoToggle.On)
        {
            m_UIPetMainInfo.SetInit(m_PetInfoData!);
        }
        else if (m_PetAubeToggle.On)
        {
            m_UIPetAubeInfo.SetInit(m_PetInfoData!);
        }
        else if (m_PetAwakeningToggle.On)
        {
            m_UIPetAwakeningInfo.SetUI(m_PetInfoData!);
        }
        else
        {
            m_UIPetLevelUpInfo.SetView(m_PetInfoData!);
        }
    }
}
