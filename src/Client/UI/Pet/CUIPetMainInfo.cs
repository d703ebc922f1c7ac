namespace Tiv;

/// <summary>What the pet gives, and the skill that it has learnt from a book.</summary>
internal sealed class CUIPetMainInfo : CUIBase
{
    [Widget] private Label m_scrollViewSkill = null!;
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
        bool learnt = mine != null && CGameTable.PetSkill.IsKey((uint)mine.m_nSkillID);
        m_Skill.Text = learnt ? CGameTable.PetSkill.GetValue((uint)mine!.m_nSkillID).GetPetSkillName()
            : CLocalization.Format("Text_PetSkill_LearnLevel", CGameTable.GameConfig.Pet_Skill_Learn_Level);
        m_scrollViewGrid.Text = learnt ? string.Join('\n', Learnt(CGameTable.PetSkill.GetValue((uint)mine!.m_nSkillID), mine.m_nLevel)) : "-";
        CGameUtility.SetButtonActive(m_SkillButton, mine?.m_nLevel >= CGameTable.GameConfig.Pet_Skill_Learn_Level);
    }

    protected override void OnCreate() => m_SkillButton.Clicked.Add(() =>
    {
        CUIPet.CloseItemInfo();
        m_SkillPopup.SetSkillInven(m_PetData!);
    });

    private static List<string> Learnt(CGameTable.SPetSkill skill, int level)
    {
        CGameTable.SPetSkillData band = PetTexts.Band(skill, level);
        return
        [
            $"{CLocalization.GetValue("Text_SkillRate")}: {PetTexts.Percent(band.PetSkillRate)}%",
            $"{CLocalization.GetValue("Text_Skill_Text_Cool_Time")}: {PetTexts.Seconds(band.PetSkillCoolTime)}{CLocalization.GetValue("sys_second")}",
            .. PetTexts.Effects(skill.PetBuffId),
        ];
    }
}
