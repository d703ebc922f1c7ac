using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>The effects of a skill, from the table that belongs to its user.</summary>
/// <param name="Use">Shown when the skill begins.</param>
/// <param name="Hit">Shown on a hit.</param>
/// <param name="Rate">Shown instead of the hit if the skill's special effect works.</param>
/// <param name="Harmless">True if the skill never does damage, so that 0 doesn't mean a miss.</param>
internal readonly record struct SkillEffects(string Use, string Hit, string Rate, bool Harmless)
{
    private const uint FirstSpecialSkill = 66;

    public static SkillEffects Of(EObjectBaseType user, uint skill, ESkillTableType table = ESkillTableType.ST_NONE) => user switch
    {
        OT_ACTOR_PLAYER when table == ESkillTableType.ST_ITEM_SKILL && CGameTable.ItemSkill.IsKey(skill) =>
            Of(CGameTable.ItemSkill.GetValue(skill)),
        OT_ACTOR_PLAYER when CGameTable.PlayerSkill.GetValue(skill) is { } row =>
            new(row.m_Skill_Use_Target_Effect_Path, row.m_Target_Effect_Path, row.m_Effect_Rate_Effect_Path, row.m_Damage_Value == 0),
        OT_ACTOR_MONSTER when CGameTable.MonsterSkill.IsKey(skill) => Of(CGameTable.MonsterSkill.GetValue(skill)),
        OT_ACTOR_NPC_ACTION when CGameTable.NpcActionSkill.IsKey(skill) => Of(CGameTable.NpcActionSkill.GetValue(skill)),
        OT_OBJECT_AREA or OT_OBJECT_INTERACTION or OT_OBJECT_DESTROY when CGameTable.ObjectSkill.IsKey(skill) =>
            Of(CGameTable.ObjectSkill.GetValue(skill)),
        _ => new("", "", "", false),
    };

    /// <summary>The kind of the effect. Players can switch each kind off.</summary>
    public static EOptionScreenOutputEffect Category(EObjectBaseType user, uint skill, ESkillTableType table) => user switch
    {
        OT_ACTOR_PET => EOptionScreenOutputEffect.PET_SKILL,
        OT_ACTOR_PLAYER when table == ESkillTableType.ST_ITEM_SKILL && CGameTable.ItemSkill.IsKey(skill) =>
            EOptionScreenOutputEffect.EQUIPMENT_SKILL,
        OT_ACTOR_PLAYER when skill >= FirstSpecialSkill && CGameTable.PlayerSkill.IsKey(skill) => EOptionScreenOutputEffect.PLAYER_SKILL,
        _ => EOptionScreenOutputEffect.NONE,
    };

    /// <summary>True if the player hasn't switched this kind off.</summary>
    public static bool IsShown(EOptionScreenOutputEffect category) => (category & ~COption.OptionScreenOutputEffect) == 0;

    private static SkillEffects Of(CGameTable.SItemSkillData row) => new("", row.Target_Effect_Path, "", row.Damage_Value == 0);
    private static SkillEffects Of(CGameTable.SMonsterSkillData row) =>
        new(row.Skill_Use_Target_Effect_Path, row.Target_Effect_Path, "", row.Damage_Value == 0);
    private static SkillEffects Of(CGameTable.SNpcActionSkillData row) =>
        new(row.Skill_Use_Target_Effect_Path, row.Target_Effect_Path, "", row.Damage_Value == 0);
    private static SkillEffects Of(CGameTable.SObjectSkillData row) =>
        new(row.Target_Effect_Path, row.Target_Effect_Path, "", row.Damage_Value == 0);
}
