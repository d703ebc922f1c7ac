namespace Tiv;

internal static class SkillRules
{
    /// <summary>Blows, and skills that come with a map or a pet's shape, stand elsewhere.</summary>
    public static bool Lists(CGameTable.SSkillData skill) => skill is { m_Skill_Atk_Series: ESkillAttackSeries.SAS_SPELL_SKILL, m_Use_Level: not 0, m_SkillKind: not 2 };
}
