/*
 * Shows one skill as a row in the list of CUISkill, which adds the slots anew at each draw and
 * fills them through Init. A tap is passed back to the window, which remembers the skill's index
 * and not the slot, so the selection outlives the rebuilt rows. The info button opens CUISkillInfo
 * for the same index.
 */
namespace Tiv;

/// <summary>A skill in the list, and what is needed to learn it.</summary>
internal sealed class CUISkillSlot : CUIBase
{
    private const int TalentSkill = 1;

    [Widget] private UIButton m_SelectButton = null!;
    [Widget] private Picture m_SkillIcon = null!;
    [Widget] private Label m_SkillNameText = null!;
    [Widget] private Label m_SkillTypeText = null!;
    [Widget] private Label m_SkillLevelText = null!;
    [Widget] private Node m_DisabledFX = null!;
    [Widget] private Node m_SelectFX = null!;
    [Widget] private UIButton m_InfoButton = null!;
    [Widget] private Node m_NewFX = null!;
    [Widget] private Node m_Auto_Use = null!;
    private CUISkill _window = null!;

    public uint SkillIndex { get; private set; }

    /// <summary>True if the skill is learnt and isn't passive.</summary>
    public bool IsChoosable => m_SelectButton.Interactable;

    /// <param name="teacher">What is needed to learn the skill besides the level; null for nothing.</param>
    public void Init(CUISkill window, CGameTable.SSkillData skill, string? teacher, bool chosen)
    {
        // For a skill that isn't learnt, state is the default value, so the mark for new skills
        // stays off.
        bool learnt = CNetData.s_Instance.m_dicSkillList.TryGetValue(skill.m_Index, out CNetData.stSKillCooltime state);
        bool passive = skill.m_Skill_Type == ESkillType.ST_Passive;
        _window = window;
        SkillIndex = skill.m_Index;
        m_SelectFX.ActiveSelf = chosen;
        NAME = $"Skill{skill.m_Index}";
        m_DisabledFX.ActiveSelf = !learnt;
        m_NewFX.ActiveSelf = state.IsNew;
        m_Auto_Use.ActiveSelf = skill.m_Auto_Type && !passive;
        // The first unmet need is the reason given: a passive skill that isn't learnt reports
        // ERR_NO_SKILL. This has to precede the check below, which reads Interactable.
        m_SelectButton.WhyOff = Needs.That(learnt, "ERR_NO_SKILL") ?? Needs.That(!passive, "Need_ActiveSkill");
        // the guide points at skills that are on no quick slot yet
        bool isUnplaced = m_SelectButton.Interactable
            && !CNetData.s_Instance.QuickSlots.Values.Any(slot => slot.m_nIndex == skill.m_Index);
        m_SelectButton.Node.Name = isUnplaced ? "Unplaced" : "Placed";
        m_SkillIcon.Sprite = CSpriteAtlas.GetSkillSprite(skill.m_Icon);
        m_SkillNameText.Text = skill.m_Name;
        m_SkillTypeText.Text = CLocalization.Pair("Text_Skill_Type", CLocalization.GetValue(skill.m_Skill_Type));
        // A talent shows its level in a text of its own, without the teacher. Other skills name
        // the teacher after the level, but only until they are learnt.
        m_SkillLevelText.Text = skill.m_SkillKind == TalentSkill
            ? CLocalization.Format("Text_Skill_Use_Talent", skill.m_Use_Level)
            : CLocalization.Pair("Text_Skill_Use_Level",
                StringHelper.Level(skill.m_Use_Level) + (learnt || teacher == null ? "" : $", {teacher}"));
    }

    protected override void OnCreate()
    {
        // The window is read at the click and not here, so Init may run after OnCreate.
        m_SelectButton.Clicked.Add(() => _window.OnSelectSlot(this));
        m_InfoButton.Clicked.Add(() => CUISkillInfo.Show(SkillIndex));
    }
}
