using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>What a skill shows on the one it hits, by the table of whoever uses it.</summary>
/// <param name="Use">When the skill begins.</param>
/// <param name="Hit">On a hit.</param>
/// <param name="Rate">In place of the hit's, when the skill's special effect takes hold.</param>
/// <param name="Harmless">It never does damage, so 0 is no miss.</param>
internal readonly record struct SkillEffects(string Use, string Hit, string Rate, bool Harmless)
{
    private const uint FirstSpecialSkill = 66;

    public static SkillEffects Of(EObjectBaseType user, uint skill, ESkillTableType table = ESkillTableType.ST_NONE) => user switch
    {
        OT_ACTOR_PLAYER when table == ESkillTableType.ST_ITEM_SKILL && CGameTable.ItemSkill.IsKey(skill) => Of(CGameTable.ItemSkill.GetValue(skill)),
        OT_ACTOR_PLAYER when CGameTable.PlayerSkill.GetValue(skill) is { } row =>
            new(row.m_Skill_Use_Target_Effect_Path, row.m_Target_Effect_Path, row.m_Effect_Rate_Effect_Path, row.m_Damage_Value == 0),
        OT_ACTOR_MONSTER when CGameTable.MonsterSkill.IsKey(skill) => Of(CGameTable.MonsterSkill.GetValue(skill)),
        OT_ACTOR_NPC_ACTION when CGameTable.NpcActionSkill.IsKey(skill) => Of(CGameTable.NpcActionSkill.GetValue(skill)),
        OT_OBJECT_AREA or OT_OBJECT_INTERACTION or OT_OBJECT_DESTROY when CGameTable.ObjectSkill.IsKey(skill) => Of(CGameTable.ObjectSkill.GetValue(skill)),
        _ => new("", "", "", false),
    };

    /// <summary>The kind of effect, which players can switch off.</summary>
    public static EOptionScreenOutputEffect Category(EObjectBaseType user, uint skill, ESkillTableType table) => user switch
    {
        OT_ACTOR_PET => EOptionScreenOutputEffect.PET_SKILL,
        OT_ACTOR_PLAYER when table == ESkillTableType.ST_ITEM_SKILL && CGameTable.ItemSkill.IsKey(skill) => EOptionScreenOutputEffect.EQUIPMENT_SKILL,
        OT_ACTOR_PLAYER when skill >= FirstSpecialSkill && CGameTable.PlayerSkill.IsKey(skill) => EOptionScreenOutputEffect.PLAYER_SKILL,
        _ => EOptionScreenOutputEffect.NONE,
    };

    /// <summary>The player hasn't switched that kind off.</summary>
    public static bool IsShown(EOptionScreenOutputEffect category) => (category & ~COption.OptionScreenOutputEffect) == 0;

    private static SkillEffects Of(CGameTable.SItemSkillData row) => new("", row.Target_Effect_Path, "", row.Damage_Value == 0);
    private static SkillEffects Of(CGameTable.SMonsterSkillData row) => new(row.Skill_Use_Target_Effect_Path, row.Target_Effect_Path, "", row.Damage_Value == 0);
    private static SkillEffects Of(CGameTable.SNpcActionSkillData row) => new(row.Skill_Use_Target_Effect_Path, row.Target_Effect_Path, "", row.Damage_Value == 0);
    private static SkillEffects Of(CGameTable.SObjectSkillData row) => new(row.Target_Effect_Path, row.Target_Effect_Path, "", row.Damage_Value == 0);
}
