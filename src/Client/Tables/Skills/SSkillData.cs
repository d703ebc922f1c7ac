/*
 * Describes one player skill: the public fields take the table cells, and most of them have a
 * read-only property under the plain name. The methods answer questions about the row: its type,
 * the targets it may be used on and the effects it brings. The effect test reaches beyond the row,
 * first into EffectData for the skill's own effects and then into BuffData for the buff it
 * applies, so both tables must be loaded for a full answer.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>
    /// As a class, a row is shared by reference: writing to a field changes it for everyone who
    /// holds the same row. The starting values of the text and array fields keep them from being
    /// null in a row that hasn't been filled.
    /// </summary>
    internal sealed class SSkillData
    {
        [Cell] public uint m_Index;
        [Cell(Names = true)] public ESkillType m_Skill_Type;
        [Cell(Names = true)] public EUseClass m_Use_Class;
        [Cell(Names = true)] public ESkillAttackSeries m_Skill_Atk_Series;
        /// <summary>
        /// A set of bit flags, not a single type. IsInSkill_ApplayTarget_Type tests it, so
        /// comparing it for equality would miss skills that allow several kinds of targets.
        /// </summary>
        [Cell] public uint m_Skill_ApplayTarget_Type;
        [Cell(LocalName = true)] public string m_Name = "";
        [Cell(LocalName = true)] public string m_Description = "";
        [Cell] public string m_Ani_Name = "";
        [Cell] public float m_Ani_Speed;
        [Cell] public int m_Use_Level;
        [Cell] public int m_Use_MP;
        [Cell] public int m_Use_HP;
        [Cell] public uint m_Use_Item_ID;
        [Cell] public int m_Use_Item_amount;
        [Cell] public bool m_Auto_Type;
        [Cell(Names = true)] public ESkillTargetType m_Target_Type;
        [Cell] public bool m_Use_Safety_Zone;
        [Cell] public bool m_Target_Attack_Change;
        [Cell] public bool m_Target_Select_Cancel;
        [Cell(Names = true)] public ESkillTargetRange m_Target_Range_Type;
        [Cell] public float m_Attack_Range;
        [Cell] public int m_Target_Limit;
        [Cell] public float m_Target_Range_Dist;
        [Cell] public uint m_Cool_Time_Group;
        [Cell(Scale = true)] public float m_Cool_Time;
        [Cell] public string m_Icon = "";
        [Cell] public string m_IconChange = "";
        [Cell] public ESkillDamageType m_Skill_Damage_Type;
        [Cell] public int m_Damage_Value;
        /// <summary>
        /// Up to five ids into EffectData. Zeros and ids without a row are skipped when
        /// IsInEffectType searches them.
        /// </summary>
        [Cell(Count = 5)] public uint[] m_Effect_ID = [];
        [Cell] public string m_Target_Effect_Path = "";
        [Cell] public string m_Skill_Use_Target_Effect_Path = "";
        [Cell] public string m_Effect_Rate_Effect_Path = "";
        /// <summary>
        /// IsInEffectType looks this id up only if the skill's own effects don't match. TryGet lets
        /// an id without a row in BuffData count as no match.
        /// </summary>
        [Cell] public uint m_Buff_ID;
        [Cell(Scale = true)] public float m_Buff_Apply_Rate;
        [Cell] public int m_Condition_Group;
        [Cell] public int m_Save_Cooltime;
        [Cell] public int m_SkillKind;
        [Cell] public uint m_UseCondition;
        [Cell] public int m_ExtraSkillDamageCondition;
        [Cell] public int m_ExtraSkillDamageRate;
        [Cell] public string m_PetTransform_PrefabName = "";
        [Cell(Count = 4)] public string[] m_PetTransform_MeshName = [];
        [Cell] public ESkillRootCategory m_RootCategory;

        /// <summary>
        /// These properties compute nothing and store nothing; they read the field at each call, so
        /// a field changed later shows through them.
        /// </summary>
        public uint Index => m_Index;
        public ESkillType Skill_Type => m_Skill_Type;
        public EUseClass Use_Class => m_Use_Class;
        public ESkillAttackSeries Skill_Atk_Series => m_Skill_Atk_Series;
        public string Name => m_Name;
        public string Description => m_Description;
        public string Ani_Name => m_Ani_Name;
        public float Ani_Speed => m_Ani_Speed;
        public int Use_Level => m_Use_Level;
        public int Use_MP => m_Use_MP;
        public ESkillTargetType Target_Type => m_Target_Type;
        public ESkillTargetRange Target_Range_Type => m_Target_Range_Type;
        public float Attack_Range => m_Attack_Range;
        public int Target_Limit => m_Target_Limit;
        public float Target_Range_Dist => m_Target_Range_Dist;
        public uint Cool_Time_Group => m_Cool_Time_Group;
        public float Cool_Time => m_Cool_Time;
        public string Icon => m_Icon;
        public ESkillDamageType Skill_Damage_Type => m_Skill_Damage_Type;
        public int Damage_Value => m_Damage_Value;
        /// <summary>
        /// Hands out the row's own array, not a copy, so callers must treat it as read-only or they
        /// change the skill for everyone.
        /// </summary>
        public uint[] Effect_ID => m_Effect_ID;
        public string Target_Effect_Path => m_Target_Effect_Path;
        public string Skill_Use_Target_Effect_Path => m_Skill_Use_Target_Effect_Path;
        public uint Buff_ID => m_Buff_ID;
        public int Condition_Group => m_Condition_Group;
        public ESkillRootCategory RootCategory => m_RootCategory;

        /// <summary>
        /// Only the skill type decides; a skill that moves the player through one of its effects
        /// doesn't count.
        /// </summary>
        public bool IsDashSkill() => m_Skill_Type == ESkillType.ST_Dash;

        public bool IsGrabSkill() => m_Skill_Type == ESkillType.ST_Grab;

        /// <summary>Whether the skill can be used on all of these kinds of targets.</summary>
        public bool IsInSkill_ApplayTarget_Type(ESkillApplayTargetType _eSkillApplayTargetType) =>
            IsInSkill_ApplayTarget_Type(m_Skill_ApplayTarget_Type, _eSkillApplayTargetType);

        /// <summary>
        /// The test looks for requested bits that the skill lacks. For a skill with mask 5, asking
        /// for 4 leaves 0 and is true, while asking for 6 leaves bit 2 and is false. A request
        /// without any bits is always true. This static form serves callers that have only the
        /// mask.
        /// </summary>
        public static bool IsInSkill_ApplayTarget_Type(uint _nSkillApplayTarget, ESkillApplayTargetType _eSkillApplayTargetType) =>
            ((uint)_eSkillApplayTargetType & ~_nSkillApplayTarget) == 0;

        /// <summary>Whether the skill itself or its buff has an effect of the option type.</summary>
        public bool IsInEffectType(EEffectOptionType eEffectOptionType) =>
            EffectData.HasOption(m_Effect_ID, eEffectOptionType)
            || (BuffData.TryGet(m_Buff_ID, out var row) && row.IsInEffectType(eEffectOptionType));

        /// <summary>
        /// One of the two types is enough. The second search, through the effects and the buff
        /// again, runs only if the first finds nothing.
        /// </summary>
        public bool IsInEffectType(EEffectOptionType eEffectOptionType1, EEffectOptionType eEffectOptionType2) =>
            IsInEffectType(eEffectOptionType1) || IsInEffectType(eEffectOptionType2);
    }
}
