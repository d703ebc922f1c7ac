namespace Tiv;

/// <summary>A hit, as the server announces it.</summary>
internal readonly record struct SHit(
    EObjectBaseType AttackerType,
    uint AttackerID,
    ESkillTableType SkillTable,
    uint SkillID,
    float AttackSpeed,
    int CurHP,
    int Damage,
    EReactType ReactType,
    EDamageType DamageType,
    bool Effected)
{
    /// <summary>True for hits that are shown more strongly.</summary>
    public bool IsHeavy => DamageType is EDamageType.DT_CRITICAL or EDamageType.DT_EXCELLENT || CurHP == 0 || IsSkill;

    /// <summary>True for a player's skills, without basic attacks.</summary>
    private bool IsSkill => AttackerType == EObjectBaseType.OT_ACTOR_PLAYER && SkillTable == ESkillTableType.ST_PLAYER_SKILL
        && CGameTable.PlayerSkill.GetValue(SkillID) is { m_Skill_Atk_Series: not ESkillAttackSeries.SAS_BASE_SKILL };

    /// <summary>The attacker; null if it isn't known here.</summary>
    public CObjectBase? Attacker =>
        AttackerType is EObjectBaseType.OT_ACTOR_NPC_NORMAL or EObjectBaseType.OT_ACTOR_PET or EObjectBaseType.OT_DROP_ITEM
            ? null
            : CResManager.s_Instance.FindObject(AttackerType, AttackerID);
}
