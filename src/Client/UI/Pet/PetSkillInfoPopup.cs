/*
 * Shows the name, rate, effects and cooldown of a pet's base skill, with the texts built by
 * PetTexts. A pet whose skill isn't in the table doesn't open the popup.
 */
namespace Tiv;

/// <summary>Describes the pet's own skill.</summary>
internal sealed class PetSkillInfoPopup : PetLayer
{
    [Widget] private Label textTitle = null!;
    [Widget] private Label scrollView = null!;

    public void SetData(CUIPetListView.PetData pet)
    {
        if (!CGameTable.PetSkill.TryGet(pet.m_PetTable.PetBaseSkillID, out var skill))
        {
            return;
        }
        // Rate and cooldown depend on the pet's level, and an unowned pet is looked up at level 0.
        // A rate of 0 leaves the percentage out of the title.
        CGameTable.SPetSkillData band = PetTexts.Band(skill, pet.m_NetPetData?.m_nLevel ?? 0);
        textTitle.Text = PetTexts.Coloured(pet.m_PetTable.Grade,
            band.PetSkillRate == 0 ? skill.strSkillName : $"{skill.strSkillName} +{PetTexts.Percent(band.PetSkillRate)}%");
        scrollView.Text = string.Join('\n',
        [
            CLocalization.GetValue("Text_PetSkill_Effect"), .. PetTexts.Effects(skill.PetBuffId), "",
            CLocalization.GetValue("Text_PetSkill_CoolTime"),
            $"{PetTexts.Seconds(band.PetSkillCoolTime)}{CLocalization.GetValue("sys_second")}",
        ]);
        ACTIVE = true;
    }
}
