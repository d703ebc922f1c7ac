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
    /// <summary>Null when nobody here knows them.</summary>
    public CObjectBase? Attacker => AttackerType is EObjectBaseType.OT_ACTOR_NPC_NORMAL or EObjectBaseType.OT_ACTOR_PET or EObjectBaseType.OT_DROP_ITEM
        ? null
        : CResManager.s_Instance.FindObject(AttackerType, AttackerID);
}
