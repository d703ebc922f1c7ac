/*
 * Turns grades, classes, alignments, zones and guild positions into names for display, and
 * compares two ranks. Most methods convert an enum value to an index into a fixed array of keys.
 * Text then looks the key up among the localized texts, and LocalName in the local name table.
 * Both give an empty string for an index outside the array. The order of each array is therefore
 * tied to the numbers of its enum.
 */
namespace Tiv;

/// <summary>The names of grades, classes, ranks and areas.</summary>
internal static partial class CGameUtility
{
    private static readonly string[] s_petGradeKeys =
        ["Pet_Normal", "Pet_Advanced", "Pet_Rare", "Pet_Hero", "Pet_Legend", "Pet_Myth", "Pet_Ancient", "Pet_Primordial", "Pet_Max"];
    /// <summary>
    /// Shorter than the pet list: grade 7 is Pet_Max here but Pet_Ancient there, so the two arrays
    /// can't be shared.
    /// </summary>
    private static readonly string[] s_emblemGradeKeys =
        ["Pet_Normal", "Pet_Advanced", "Pet_Rare", "Pet_Hero", "Pet_Legend", "Pet_Myth", "Pet_Max"];
    /// <summary>
    /// Entry 0 is the name for all classes. Entry i also belongs to bit i - 1 of EUseClass, so
    /// flags of 5 give entries 1 and 3, PN_Warrior and PN_Sorceress.
    /// </summary>
    private static readonly string[] s_classKeys =
        ["PN_Common", "PN_Warrior", "PN_Archer", "PN_Sorceress", "PN_Rogue", "PN_Paladin", "PN_Warlock", "PN_Lancer"];
    private static readonly string[] s_zoneKeys =
        ["Text_ZoneNameSafty", "Text_ZoneNameNormal", "Text_ZoneNameBattlel", "Text_ZoneNameCaution"];
    private static readonly string[] s_zoneRuleKeys =
        ["Text_SaftyZone_desc", "Text_NormalZone_desc", "Text_BattleZone_desc", "Text_CautionZone_desc"];

    /// <summary>
    /// The headings come first and the effects after them in the same order of grades: category 100
    /// reads entry 0 and category 103 entry 3.
    /// </summary>
    private static readonly string[] s_transcendKeys =
    [
        "Pet_GradePrimordial", "Pet_GradeAncient", "Pet_GradeMyth",
        "Pet_GradePrimordial_Achieve", "Pet_GradeAncient_Achieve", "Pet_GradeMyth_Achieve",
    ];

    private static readonly string[] s_alignmentKeys =
    [
        "Text_CharInfo_Align_LAW_ABIDING", "Text_CharInfo_Align_ORDERLY",
        "Text_CharInfo_Align_NORMAL", "Text_CharInfo_Align_CHAOS", "Text_CharInfo_Align_DECIMATOR",
    ];

    public static string GetItemGradeName(EItemGrade grade) => CLocalization.GetValue(grade);
    public static string GetPetGradeText(EPatGrade grade) => LocalName(s_petGradeKeys, (int)grade - 1);
    public static string GetEmblemGradeText(EEmblemGrade grade) => LocalName(s_emblemGradeKeys, (int)grade - 1);
    public static string GetClassName(EPlayerClass playerClass) => LocalName(s_classKeys, (int)playerClass - 1);

    /// <summary>The names of all classes that can use something.</summary>
    public static string GetClassName(EUseClass classes) => classes == EUseClass.UC_COMMON
        ? LocalName(s_classKeys, 0)
        : string.Join(", ",
            Enumerable.Range(1, s_classKeys.Length - 1)
                .Where(i => ((int)classes & 1 << (i - 1)) != 0)
                .Select(i => LocalName(s_classKeys, i)));

    /// <summary>Lists each name once, with its number: "Ferry Soup × 2".</summary>
    public static IEnumerable<string> Counted(IEnumerable<string> names) => names.CountBy(static name => name)
        .Select(static kind => kind.Value > 1 ? CLocalization.Format("msg_item_buy_notice_2params", kind.Key, kind.Value) : kind.Key);

    /// <summary>
    /// Any other position gives an empty name.
    /// </summary>
    public static string GetGuildClassName(byte position) => position switch
    {
        1 => CLocalization.GetValue("Text_Guild_PlayerGrade_Master"),
        2 => CLocalization.GetValue("Text_Guild_PlayerGrade_SubMaster"),
        3 => CLocalization.GetValue("Text_Guild_PlayerGrade_Member"),
        _ => "",
    };

    public static string GetAlignmentStringShrot(EPlayerAlignment alignment) => Text(s_alignmentKeys, (int)alignment - 1);
    public static string ZoneTypeName(EZoneType type) => Text(s_zoneKeys, (int)type - 1);
    public static string ZoneRule(EZoneType type) => Text(s_zoneRuleKeys, (int)type - 1);

    /// <summary>The headings for transcended pets (100 to 102) and for their effects (103 to 105).</summary>
    public static string GetPetTranscendText(int category) => Text(s_transcendKeys, category - 100);

    /// <summary>
    /// A smaller number is a better rank: from 5 to 3 is up, from 3 to 5 is down. Equality is
    /// tested first, so staying at 0, which means unranked before, isn't reported as new.
    /// </summary>
    public static RankingMask GetRankingMask(uint before, uint now) =>
        before == now ? RankingMask.RANK_NONE
        : before == 0 ? RankingMask.RANK_NEW
        : now < before ? RankingMask.RANK_UP
        : RankingMask.RANK_DOWN;

    /// <summary>
    /// The cast turns a negative index into a very large number, so one comparison covers both
    /// ends. An enum value of 0 becomes index -1 and gives an empty string instead of an exception.
    /// </summary>
    private static string Text(string[] keys, int index) => (uint)index < (uint)keys.Length ? CLocalization.GetValue(keys[index]) : "";
    private static string LocalName(string[] keys, int index) =>
        (uint)index < (uint)keys.Length ? CGameTable.LocalName.GetValue(keys[index]) : "";
}
