/*
 * Fills the fusion from the spare pets, either all at once or by one tapped card at a time. The
 * choice is held by Materials in the popup, and Counted subtracts it from the spare copies, so the
 * cards show what is left. After a change the popup is redrawn and ShowPage draws the cards with
 * the new counts.
 */
namespace Tiv;

/// <summary>Moves spare pets from the cards into the fusion, and back.</summary>
internal sealed partial class CUIPetListView
{
    /// <summary>The text for pets of the highest grade, which can't be fused.</summary>
    private const string NeverFused = "ERR_INVALID_PETCOMPOSE_CARD";

    public void SetFusionSlotAuto()
    {
        if (!m_UIPetPopup.Materials.Fill(m_eSelectPetCategory))
        {
            bool neverFused = m_eSelectPetCategory != EPatGrade.EP_MAX && FusionMaterials.SetOf(m_eSelectPetCategory) == 0;
            CNotice.Refuse(CLocalization.GetValue(neverFused ? NeverFused : "Text_Pet_Fusion_NotCount"));
            return;
        }
        // The grade is read back from Materials, as it may differ from the category that was
        // selected, such as EP_MAX for all grades.
        m_eSelectPetCategory = m_UIPetPopup.Materials.Grade;
        m_nCurPage = 1;
        // CategoryClick would be wrong here, since it calls ClearFusionData in this tab.
        Array.ForEach(m_UICategoryView, slot => slot.Select((int)m_eSelectPetCategory));
        m_UIPetPopup.ShowFusion(m_eSelectPetCategory);
        ShowPage();
    }

    /// <summary>How many spare copies aren't in use yet.</summary>
    private int Counted(PetData pet) => View switch
    {
        EPViewList.EP_FUSIONVIEW => pet.Spare - m_UIPetPopup.Materials.CountOf(pet.m_nIndex),
        EPViewList.EP_TRANSCEND when pet.m_nIndex == m_UITranscendInfo.Material => pet.Spare - 1,
        _ => pet.Spare,
    };

    private void AddToFusion(CUIPetListMainSlot slot)
    {
        (PetData pet, FusionMaterials materials) = (slot.GetSlotPetData, m_UIPetPopup.Materials);
        int spare = Counted(pet);
        if (spare > 0 && materials.Add(pet.m_nIndex))
        {
            m_UIPetPopup.ShowFusion();
            ShowPage();
            slot.Flash();
            return;
        }
        int set = FusionMaterials.SetOf(pet.m_PetTable.Grade);
        // The checks run from the grade itself to the present choice, so the limit is named only
        // when nothing else explains the refusal.
        CNotice.Refuse(set == 0 ? CLocalization.GetValue(NeverFused)
            : materials.Total > 0 && materials.Grade != pet.m_PetTable.Grade ? CLocalization.GetValue("ERR_INVALID_PETCOMPOSE_CONDITION")
            : spare < 1 ? CLocalization.GetValue("Text_Fusion_NoneLeft")
            : CLocalization.Format("Text_Fusion_Most", set * FusionMaterials.MostSets, FusionMaterials.MostKinds));
    }
}
