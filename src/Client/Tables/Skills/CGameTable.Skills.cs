/*
 * Declares the skill tables, one for each kind of user (player, item, object, monster, NPC
 * action), and a table that ties maps to skills. The row types are separate and share no base
 * type, though many member names agree, so code for one kind of row doesn't accept another. Only
 * the map table has logic, a search by skill id.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CSkillData PlayerSkill { get; } = new();
    public static CItemSkillData ItemSkill { get; } = new();
    public static CObjectSkillData ObjectSkill { get; } = new();
    public static CMonsterSkillData MonsterSkill { get; } = new();
    public static CNpcActionSkillData NpcActionSkill { get; } = new();
    public static CSkillMap SkillMapData { get; } = new();

    /// <summary>
    /// The value type is a nullable class, unlike the struct rows of the other skill tables, so
    /// callers have to handle null.
    /// </summary>
    internal sealed class CSkillData : TableNodeDictionary<uint, SSkillData?>
    {
    }

    internal sealed class CNpcActionSkillData : TableNodeDictionary<uint, SNpcActionSkillData>;

    internal struct SNpcActionSkillData
    {
        [Cell] public uint Index;
        [Cell] public ESkillType Skill_Type;
        [Cell] public string Ani_Name;
        [Cell] public float Ani_Speed;
        [Cell] public int Damage_Value;
        [Cell] public string Target_Effect_Path;
        [Cell] public string Skill_Use_Target_Effect_Path;
    }

    internal sealed class CMonsterSkillData : TableNodeDictionary<uint, SMonsterSkillData>;

    internal struct SMonsterSkillData
    {
        [Cell] public uint Index;
        [Cell] public ESkillType Skill_Type;
        [Cell] public string Ani_Name;
        [Cell] public float Ani_Speed;
        [Cell] public int Damage_Value;
        [Cell] public string Target_Effect_Path;
        [Cell] public string Skill_Use_Target_Effect_Path;
        [Cell] public uint Talk_Id;
    }

    internal sealed class CObjectSkillData : TableNodeDictionary<uint, SObjectSkillData>;

    internal struct SObjectSkillData
    {
        [Cell] public uint Index;
        [Cell] public ESkillType Skill_Type;
        [Cell] public int Damage_Value;
        [Cell] public string Target_Effect_Path;

        /// <summary>
        /// This and Skill_Use_Target_Effect_Path below have no cell to fill them and return an
        /// empty text. They give object skills the same member names as monster and NPC skills.
        /// </summary>
        public readonly string Ani_Name => "";

        public readonly string Skill_Use_Target_Effect_Path => "";
    }

    internal sealed class CItemSkillData : TableNodeDictionary<uint, SItemSkillData>;

    internal struct SItemSkillData
    {
        [Cell] public uint Index;
        [Cell] public ESkillType Skill_Type;
        [Cell(LocalName = true)] public string Name;
        [Cell] public int Damage_Value;
        [Cell] public string Target_Effect_Path;
    }

    internal sealed class CSkillMap : TableNodeDictionary<uint, SSkillMapData>
    {
        /// <summary>
        /// The table isn't keyed by skill, so rows are read one after another until one matches; a
        /// miss costs a pass over the whole table. SkillID is an int and the argument a uint, so
        /// both are compared as long and a SkillID of -1 matches nothing.
        /// </summary>
        public bool IsMapSkillID(uint _nSkillID) => m_dicSrcPosition.Keys.Any(map => GetValue(map).SkillID == _nSkillID);
    }

    internal struct SSkillMapData
    {
        [Cell] public uint MapID;
        [Cell] public int SkillID;
    }
}
