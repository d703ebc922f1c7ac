/*
 * Translates grades, ranks, alignments and zones into colours, either as a Color for drawing or as
 * hex digits for rich text. Most grades are looked up in two tables with the same order, through a
 * helper that returns a fallback for an index outside the table. The enums don't all count alike:
 * item grades begin with 0, pets, emblems and raid tiers with 1, and monster types leave out a
 * grade, so each method shifts its value before the lookup.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Colours of grades and ranks. Those returned as text are for the colour tag of a rich text, without "#".</summary>
internal static partial class CGameUtility
{
    private const string White = "ffffffff";
    private const string PaidItem = "ff5f00";

    /// <summary>
    /// Has the same order as s_grades, by grade from 0 to 7. The first seven entries are the same
    /// colours, so change both tables together; the last is a different shade in each.
    /// </summary>
    private static readonly string[] s_gradeNames =
        ["e6e6e6ff", "3cb36fff", "5195d9ff", "9574d8ff", "ecc76dff", "ff6400ff", "da4545ff", "fc4cff"];

    private static readonly Color[] s_grades =
    [
        RGBToColor(230, 230, 230), RGBToColor(60, 179, 111), RGBToColor(81, 149, 217), RGBToColor(149, 116, 216),
        RGBToColor(236, 199, 109), RGBToColor(255, 100, 0), RGBToColor(218, 69, 69), RGBToColor(237, 15, 227),
    ];

    /// <summary>
    /// Expects parts from 0 to 255 and doesn't clamp them; the colour is opaque.
    /// </summary>
    public static Color RGBToColor(int r, int g, int b) => new(r / 255f, g / 255f, b / 255f);

    /// <summary>"#RRGGBB", opaque.</summary>
    public static string ColorToHexString(Color color) =>
        string.Create(CultureInfo.InvariantCulture, $"#{Part(color.R):X2}{Part(color.G):X2}{Part(color.B):X2}");

    /// <summary>"rrggbbaa", for the colour tag of a rich text.</summary>
    public static string Color32ToHex(Color color) =>
        string.Create(CultureInfo.InvariantCulture, $"{Part(color.R):x2}{Part(color.G):x2}{Part(color.B):x2}{Part(color.A):x2}");

    /// <summary>"#RRGGBBAA".</summary>
    public static string HexConverter(Color color) => "#" + Color32ToHex(color).ToUpperInvariant();

    public static Color GetItemGradeColor(EItemGrade grade) => Of(s_grades, (int)grade, Color.White);
    public static string GetItemGradeNameColorByGrade(EItemGrade grade) => Of(s_gradeNames, (int)grade, White);

    /// <summary>Accessories that are sold for real money have their own colour.</summary>
    public static string GetItemGradeNameColor(EItemType type, EItemGrade grade, EItemEquipSlot slot) =>
        type != EItemType.IT_SOUL_STONE && IsCashAccessary(slot) ? PaidItem : GetItemGradeNameColorByGrade(grade);

    public static string GetMonsterBuffNameColorByGrade(EItemGrade grade) => GetItemGradeNameColorByGrade(grade);
    /// <summary>
    /// Reads the table without a check, so IG_RARE must stay within 0 to 7.
    /// </summary>
    public static string GetStoreEtcItemNameColor() => s_gradeNames[(int)EItemGrade.IG_RARE];
    /// <summary>
    /// Tier 1 has the first colour. Tier 0 and unknown tiers get that one too, not white as with
    /// the other grades.
    /// </summary>
    public static Color GetGuildRaidTierColor(EGuildRaidTierType tier) => Of(s_grades, (int)tier - 1, s_grades[0]);
    /// <summary>
    /// Grades from 5 on are white, although the table has colours for 5 to 7.
    /// </summary>
    public static Color GetEffectGradeTextColor(MONSTERREGISTER_GRADE grade) =>
        (int)grade < 5 ? Of(s_grades, (int)grade, Color.White) : Color.White;
    public static Color GetForceEffectGradeTextColor(EForceEffectGradeType grade) => Of(s_grades, (int)grade, Color.White);

    /// <summary>
    /// The types 0 to 3 become the grades 0, 2, 3 and 4: type 1 is drawn in the blue of grade 2.
    /// The range is checked first, because the table is then read directly.
    /// </summary>
    public static Color GetMonsterGradeColor(EMonsterType type) => (int)type is >= 0 and < 4 ? s_grades[MonsterGrade(type)] : Color.White;
    public static string GetMonsterGradeNameColor(EMonsterType type) =>
        (int)type is >= 0 and < 4 ? s_gradeNames[MonsterGrade(type)] : White;

    /// <summary>
    /// Applies to grades 1 to 3; grade 0 and those above 3 aren't protected.
    /// </summary>
    public static bool UseMonsterCollectProtection(MONSTERREGISTER_GRADE grade) => (int)grade is >= 1 and <= 3;

    public static string GetPetGradeColor_String(EPatGrade grade) => Of(s_gradeNames, (int)grade - 1, White);

    /// <summary>The grades of pets and emblems begin with 1, which has the same colour as an item's grade 0.</summary>
    public static Color GetPetGradeColor(EPatGrade grade) => Of(s_grades, (int)grade - 1, Color.White);
    /// <summary>
    /// Grade 1 reads entry 0 and grade 6 reads entry 5. Grade 0 and those above 6 are white,
    /// although the table goes on.
    /// </summary>
    public static string GetEmblemGradeColor_String(EEmblemGrade grade) =>
        (int)grade <= 6 ? Of(s_gradeNames, (int)grade - 1, White) : White;
    public static Color GetEmblemGradeColor(EEmblemGrade grade) =>
        (int)grade <= 6 ? Of(s_grades, (int)grade - 1, Color.White) : Color.White;
    public static string GetPetTranscendColor(bool super) => super ? "ff29d3" : "51f39c";

    /// <summary>
    /// The last case covers every rank after 50, but also 0 and negative numbers.
    /// </summary>
    public static string GetWorldBossRankColor_String(int rank) => rank switch
    {
        1 => "bb9a0fff",
        2 => "b5b5b6ff",
        3 => "d5a06aff",
        >= 4 and <= 20 => "5fddd2ff",
        >= 21 and <= 40 => "3e6826ff",
        >= 41 and <= 50 => "87888bff",
        _ => "fb1414ff",
    };

    /// <summary>
    /// The number 3 has no colour of its own and is white, like unknown values.
    /// </summary>
    public static Color GetPlayerAlignmentColor(EPlayerAlignment alignment) => (int)alignment switch
    {
        1 => RGBToColor(16, 167, 255),
        2 => RGBToColor(149, 218, 75),
        4 => RGBToColor(255, 126, 0),
        5 => RGBToColor(255, 74, 74),
        _ => Color.White,
    };

    public static Color ZoneTypeColor(EZoneType type) => (int)type switch
    {
        1 => RGBToColor(150, 175, 47),
        2 => RGBToColor(47, 152, 175),
        3 => RGBToColor(190, 82, 65),
        4 => RGBToColor(175, 47, 167),
        _ => Color.White,
    };

    /// <summary>Translates a monster's type into a grade. Monsters don't have the second grade.</summary>
    private static int MonsterGrade(EMonsterType type) => type == 0 ? 0 : (int)type + 1;

    /// <summary>
    /// Clamps first, so that the result fits two hex digits, then cuts off the fraction: 0.5 gives
    /// 127.
    /// </summary>
    private static int Part(float value) => (int)(Math.Clamp(value, 0, 1) * 255);
    /// <summary>
    /// The cast turns a negative index into a huge number, so one comparison covers both ends: -1
    /// becomes 4294967295 and returns the fallback.
    /// </summary>
    private static T Of<T>(T[] values, int index, T otherwise) => (uint)index < (uint)values.Length ? values[index] : otherwise;
}
