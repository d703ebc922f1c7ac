/*
 * Describes the pet's own effects and, below them, the rate, cool time and effect of its learnt
 * skill, with dashes if there is none. SetInit fills the page and keeps the pet for the skill
 * button, so it must run before that button is tapped.
 */
namespace Tiv;

/// <summary>The effects of the pet, and the skill that it has learnt from a book.</summary>
internal sealed class CUIPetMainInfo : CUIBase
{
    [Widget] private Label m_scrollViewSkill = null!;
    [Widget] private HintArea m_Gifts = null!;
    [Widget] private Label m_Skill = null!;
    [Widget] private Label m_scrollViewGrid = null!;
    [Widget] private UIButton m_SkillButton = null!;
    [Widget] private CUIPetSkillPopup m_SkillPopup = null!;
    private CUIPetListView.PetData? m_PetData;

    public void SetInit(CUIPetListView.PetData pet)
    {
        m_PetData = pet;
        CNetData.CPetDataNet? mine = pet.m_NetPetData;
        m_scrollViewSkill.Text = string.Join('\n', PetTexts.Gifts(pet));
        m_Gifts.Hint = PetTexts.BaseSkillHint(pet);
        // A pet that isn't owned is looked up with 0, as is one whose skill number is 0. The table
        // must have no such key, since the next steps read mine whenever a skill is found.
        bool learnt = CGameTable.PetSkill.TryGet((uint)(mine?.m_nSkillID ?? 0), out var skill);
        m_Skill.Text = learnt
            ? skill.GetPetSkillName()
            : CLocalization.Format("Text_PetSkill_LearnLevel", CGameTable.GameConfig.Pet_Skill_Learn_Level);
        // The default band is never shown, as each row checks learnt before reading it.
        CGameTable.SPetSkillData band = learnt ? PetTexts.Band(skill, mine!.m_nLevel) : default;
        m_scrollViewGrid.Text = string.Join('\n',
        [
            Row("Text_SkillRate", learnt ? $"{PetTexts.Percent(band.PetSkillRate)}%" : "-"),
            Row("Text_Skill_Text_Cool_Time",
                learnt ? $"{PetTexts.Seconds(band.PetSkillCoolTime)}{CLocalization.GetValue("sys_second")}" : "-"),
            Row("Text_Effect", learnt ? string.Join(", ", PetTexts.Effects(skill.PetBuffId)) : "-"),
        ]);
        // The second need is evaluated only when the first is met, so mine isn't null where its
        // level is read.
        CGameUtility.SetButtonActive(m_SkillButton,
            Needs.That(mine != null, "ERR_NO_PET")
                ?? Needs.That(mine!.m_nLevel >= CGameTable.GameConfig.Pet_Skill_Learn_Level, "ERR_INVALID_PETLEVEL_LEARNSKILL"));
    }

    protected override void OnCreate() => m_SkillButton.Clicked.Add(() =>
    {
        CUIPet.CloseItemInfo();
        m_SkillPopup.SetSkillInven(m_PetData!);
    });

    private static string Row(string title, string value) => CLocalization.Pair(title, value);
}
