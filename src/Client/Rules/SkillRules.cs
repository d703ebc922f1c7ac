namespace Tiv;

internal static class SkillRules
{
    /// <summary>Whether the skill window lists a skill. Basic attacks, and skills given by a map or a pet's shape, aren't listed.</summary>
    public static bool Lists(CGameTable.SSkillData skill) =>
        skill is { m_Skill_Atk_Series: ESkillAttackSeries.SAS_SPELL_SKILL, m_Use_Level: not 0, m_SkillKind: not 2 };
}
