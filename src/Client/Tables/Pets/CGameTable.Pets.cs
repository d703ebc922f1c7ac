/*
 * Holds the main pet tables: pets, level costs, skills and groups of skills. Pet and skill names
 * are stored plain and wrapped in a color tag for the grade when asked for. Speech texts and skill
 * values are given per range of levels; the speech text is chosen here by GetBallonData, while the
 * skill ranges are only stored.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CPetData PetData { get; } = new();
    public static CPetLevel PetLevel { get; } = new();
    public static CPetSkillGroup PetSkillGroup { get; } = new();
    public static CPetSkill PetSkill { get; } = new();

    internal sealed class CPetData : TableNodeDictionary<uint, SPetData>;

    internal struct SPetData
    {
        [Cell] public uint Index;
        [Cell] public EPatGrade Grade;
        /// <summary>
        /// The plain name. Use it for comparing or searching, as Name adds the color markup.
        /// </summary>
        [Cell(LocalName = true)] public string m_Name;

        /// <summary>
        /// Built anew at each access from the grade's color and m_Name, so the text contains tags
        /// and is longer than what is shown.
        /// </summary>
        public readonly string Name => $"<color=#{CGameUtility.GetPetGradeColor_String(Grade)}>{m_Name}</color>";
        [Cell] public string ResPatch;
        [Cell] public string ResPatchHP;
        [Cell] public string Pet_Image;
        [Cell] public uint BuffID;
        [Cell(Count = 3)] public List<SPetBallonData> ListBallonData;
        [Cell] public bool EventType;
        [Cell] public uint PetBaseSkillID;
        [Cell] public bool Pet_RepickCheck;
        [Cell(Count = 3)] public List<uint> Pet_TranscendBuff;
        [Cell(Count = 3)] public List<uint> Pet_SuperTranscendBuff;

        /// <summary>What the pet says at a level. If ranges overlap, the later text counts.</summary>
        public readonly string GetBallonData(int _PetLevel) =>
            ListBallonData?.FindLast(balloon => balloon.MinLevel <= _PetLevel && _PetLevel <= balloon.MaxLevel).strBallonText ?? "";
    }

    internal struct SPetBallonData
    {
        [Cell] public uint MinLevel;
        [Cell] public uint MaxLevel;
        [Cell(LocalName = true)] public string strBallonText;
    }

    internal sealed class CPetLevel : TableNodeDictionary<int, SPetLevel>
    {
    }

    internal struct SPetLevel
    {
        [Cell] public int Level;
        /// <summary>
        /// Unsigned, like Lv_Up_Need_Exp, so subtracting a larger amount wraps round to a huge
        /// number in unchecked code.
        /// </summary>
        [Cell] public uint Exp;
        [Cell] public uint Lv_Up_Need_Exp;
        [Cell] public int Money_Type;
        [Cell] public uint Money_Value;
    }

    internal sealed class CPetSkill : TableNodeDictionary<uint, SPetSkill>;

    internal struct SPetSkill
    {
        [Cell] public uint Index;
        [Cell] public EPatGrade Grade;
        [Cell(LocalName = true)] public string strSkillName;
        [Cell(LocalName = true)] public string strSkillDesc;
        [Cell] public uint SkillCondition;
        /// <summary>
        /// Each entry holds for its own range of levels. Nothing here picks one or checks for gaps
        /// and overlaps.
        /// </summary>
        [Cell(Count = 5)] public List<SPetSkillData> SkillData;
        [Cell] public uint PetEffectId;
        [Cell] public uint PetBuffId;
        [Cell] public uint PetTargetLimit;

        public readonly string GetPetSkillName() => $"<color=#{CGameUtility.GetPetGradeColor_String(Grade)}>{strSkillName}</color>";
    }

    internal struct SPetSkillData
    {
        [Cell] public int PetSkillMinLevel;
        [Cell] public int PetSkillMaxLevel;
        [Cell] public uint PetSkillRate;
        [Cell] public uint PetSkillCoolTime;
    }

    internal sealed class CPetSkillGroup : TableNodeDictionary<uint, SPetSkillGroup>;

    internal struct SPetSkillGroup
    {
        [Cell] public uint Index;
        [Cell] public EPatGrade Grade;
        /// <summary>
        /// NonZero isn't set, unlike on other lists, so be ready for unused slots with skill id 0.
        /// </summary>
        [Cell(Count = 10)] public List<SPetSkillGroupData> SkillData;
    }

    internal struct SPetSkillGroupData
    {
        [Cell] public uint PetSkillID;
        [Cell] public uint PetSkillRate;
    }
}
