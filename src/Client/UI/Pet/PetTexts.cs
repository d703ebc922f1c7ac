/*
 * Turns table rows and the player's own data into lines of text about a pet. Gifts joins four
 * sources in a fixed order: the base skill, the pet's buff, its orbs and its transcendences, and a
 * source with nothing to say adds no line. The class keeps no state: levels and transcendence come
 * from the pet passed in, while the orb effects are read from CNetData.
 */
namespace Tiv;

/// <summary>Describes the effects of a pet, one in each line.</summary>
internal static class PetTexts
{
    private const string OrbColour = "ecc76dff";
    /// <summary>
    /// Percent divides whole numbers by this and drops the remainder, so a rate of 1250 becomes 12.
    /// </summary>
    private const int Hundredths = 100;

    public static List<string> Gifts(CUIPetListView.PetData pet) =>
        [.. BaseSkill(pet), .. Effects(pet.m_PetTable.BuffID), .. Orbs(pet.m_nIndex), .. Beyond(pet)];

    /// <summary>
    /// Both ends belong to a band: with bands 1 to 10 and 11 to 20, level 10 finds the first and
    /// level 11 the second. If no band contains the level, Find returns the default value.
    /// </summary>
    public static CGameTable.SPetSkillData Band(in CGameTable.SPetSkill skill, int level) =>
        skill.SkillData.Find(band => band.PetSkillMinLevel <= level && level <= band.PetSkillMaxLevel);

    public static string Coloured(EPatGrade grade, string text) => $"<color=#{CGameUtility.GetPetGradeColor_String(grade)}>{text}</color>";

    /// <summary>The tables have chances in hundredths of a percent.</summary>
    public static int Percent(uint rate) => (int)(rate / Hundredths);

    /// <summary>The tables have pauses in milliseconds.</summary>
    public static int Seconds(uint pause) => (int)(pause / 1000);

    /// <summary>
    /// Only a pet with a count above 0 gets its level and the colour of its grade. Others get the
    /// plain name.
    /// </summary>
    public static string Named(CUIPetListView.PetData pet) =>
        pet.m_NetPetData is { m_nCnt: > 0 } mine
            ? Coloured(pet.m_PetTable.Grade, $"{CLocalization.Format("Text_RankingGuildLevel", mine.m_nLevel)} {pet.m_PetTable.m_Name}")
            : pet.m_PetTable.Name;

    /// <summary>
    /// An unknown buff gives no lines, and effects without a row are skipped, so there can be fewer
    /// lines than the buff has effects. The texts are built only when the caller enumerates the
    /// result.
    /// </summary>
    public static IEnumerable<string> Effects(uint buff)
    {
        if (!CGameTable.BuffData.IsKey(buff))
        {
            return [];
        }
        return CGameTable.BuffData.GetValue(buff).Effect_Id
            .Where(CGameTable.EffectData.IsKey)
            .Select(static effect => CGameTable.EffectData.GetValue(effect).GetEffectDisc());
    }

    private static IEnumerable<string> BaseSkill(CUIPetListView.PetData pet)
    {
        if (!CGameTable.PetSkill.TryGet(pet.m_PetTable.PetBaseSkillID, out var skill))
        {
            yield break;
        }
        // The rate is 0 for an unowned pet, and the line then ends after the skill's name. A rate
        // of 1250 adds +12%.
        uint rate = Rate(skill, pet);
        string line = CLocalization.Pair("PetSkillRate", skill.GetPetSkillName());
        yield return Coloured(pet.m_PetTable.Grade, rate == 0 ? line : $"{line} +{Percent(rate)}%");
    }

    /// <summary>Describes the pet's own skill: its effects, its target, and how often it is used.</summary>
    public static string BaseSkillHint(CUIPetListView.PetData pet)
    {
        // Needs both the skill and its buff, since the buff's type chooses the label below. If
        // either is missing, the hint is empty.
        if (!CGameTable.PetSkill.TryGet(pet.m_PetTable.PetBaseSkillID, out var skill)
            || !CGameTable.BuffData.TryGet(skill.PetBuffId, out var buff))
        {
            return "";
        }
        string effects = CLocalization.Pair(buff.Buff_Type == EBuffType.BT_BUFF ? "Text_Effect" : "Text_Skill_Target_String",
            string.Join(", ", Effects(skill.PetBuffId)));
        // Puts the rate on a line of its own above the effects, but only when it is above 0.
        return Rate(skill, pet) is > 0 and var rate ? $"{CLocalization.Pair("Text_SkillRate", $"{Percent(rate)}%")}\n{effects}" : effects;
    }

    /// <summary>0 for a pet that the player doesn't own.</summary>
    private static uint Rate(in CGameTable.SPetSkill skill, CUIPetListView.PetData pet) =>
        pet.m_NetPetData is { } mine ? Band(skill, mine.m_nLevel).PetSkillRate : 0;

    /// <summary>
    /// The heading is tied to GetPetItemBuff, so a pet for which that is false gets no heading
    /// without effects under it.
    /// </summary>
    private static string[] Orbs(uint pet) => !CNetData.s_Instance.GetPetItemBuff(pet) ? []
        : [$"<color=#{OrbColour}>{CLocalization.GetValue("PetOrbEffect")}</color>",
            .. CGameUtility.GetEffectDescriptionsFromEffectIds(CNetData.s_Instance.GetPetItemBuffList(pet), floatConvert: false)];

    /// <summary>
    /// Goes through the steps in order and skips those at EPTS_NONE. Of the rest,
    /// EPTS_SUPER_TRANSCEND reads the super list and any other state the normal one.
    /// </summary>
    private static IEnumerable<string> Beyond(CUIPetListView.PetData pet) =>
        from step in Enumerable.Range(0, CNetData.CPetDataNet.Steps)
        let state = pet.IsTranscendState(step)
        where state != EPetTranscendState.EPTS_NONE
        from line in Beyond(pet.m_PetTable, step, state == EPetTranscendState.EPTS_SUPER_TRANSCEND)
        select line;

    /// <summary>The name and the effects of one transcendence.</summary>
    public static List<string> Beyond(in CGameTable.SPetData row, int step, bool super)
    {
        // Steps count from 0 and index the list directly. A list of two buffs has nothing for step
        // 2, which gives no lines instead of an exception.
        List<uint> buffs = super ? row.Pet_SuperTranscendBuff : row.Pet_TranscendBuff;
        return step < buffs.Count ? CGameUtility.GetPetTranscendAddBuffDesc(buffs[step], super, step) : [];
    }
}
