namespace Tiv;

/// <summary>A hit as the server announces it.</summary>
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
    /// <summary>More than a plain blow.</summary>
    public bool IsHeavy => DamageType is EDamageType.DT_CRITICAL or EDamageType.DT_EXCELLENT || CurHP == 0 || IsSkill;

    /// <summary>Of a player, and none of the plain blows that follow each other.</summary>
    private bool IsSkill => AttackerType == EObjectBaseType.OT_ACTOR_PLAYER && SkillTable == ESkillTableType.ST_PLAYER_SKILL
        && CGameTable.PlayerSkill.GetValue(SkillID) is { m_Skill_Atk_Series: not ESkillAttackSeries.SAS_BASE_SKILL };

    /// <summary>Null when nobody here knows them.</summary>
    public CObjectBase? Attacker => AttackerType is EObjectBaseType.OT_ACTOR_NPC_NORMAL or EObjectBaseType.OT_ACTOR_PET or EObjectBaseType.OT_DROP_ITEM
        ? null
        : CResManager.s_Instance.FindObject(AttackerType, AttackerID);
}
