namespace Tiv;

/// <summary>Calculates how much mana the automatically used skills cost.</summary>
internal sealed partial class CUIQuickSlotManager
{
    private const float PER_10_SECOND = 10;

    public double ManaPer10Second() =>
        ManaPer10Second(m_aQuickSlotButton.Take(MAX_QUICK_SLOT_COUNT)
            .Where(static button => button.AutoUse)
            .Select(static button => button.Skill)
            .OfType<CGameTable.SSkillData>());

    /// <summary>Mana used in ten seconds. Of skills with a common cooldown only the first one counts, but buffs always do. A buff is used again when it has run out.</summary>
    public static double ManaPer10Second(IEnumerable<CGameTable.SSkillData> skills)
    {
        double sum = 0;
        foreach (IGrouping<uint, CGameTable.SSkillData> group in skills
            .DistinctBy(static skill => skill.m_Index)
            .GroupBy(static skill => skill.m_Cool_Time_Group))
        {
            foreach (CGameTable.SSkillData skill in group.Where((skill, place) => place == 0 || skill.m_Skill_Type == ESkillType.ST_Buff))
            {
                float lasts = skill.m_Skill_Type == ESkillType.ST_Buff && CGameTable.BuffData.TryGet(skill.m_Buff_ID, out var row)
                    ? row.Buff_Time
                    : 0;
                float period = Math.Max(skill.m_Cool_Time, lasts);
                sum += period > 0 ? skill.m_Use_MP * PER_10_SECOND / period : 0;
            }
        }
        return Math.Round(sum, 1);
    }
}
