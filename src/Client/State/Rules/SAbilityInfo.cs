/*
 * Turns effect rows into option values that can be shown to players, and compares two sets of
 * them. FromTable converts one row, while GetAllEffectValue adds up the rows of each option. Two
 * lists of such values go into GetCompareEffectValue, whose entries carry the difference and the
 * mark that GetDiffWithCompare writes. Percentages stay in thousandths throughout and are divided
 * only when the text is made.
 */
using System.Globalization;

namespace Tiv;

internal enum EAbilityCompareType { NORMAL, NEW, DELETE, UP, DOWN }

/// <summary>The value of an option, as shown to players. After a comparison it also has the difference.</summary>
/// <param name="Value">In thousandths for percentages.</param>
internal readonly record struct SAbilityInfo(EEffectOptionType OptionType, float Value,
    bool IsPercent, float DiffValue = 0, EAbilityCompareType CompareType = EAbilityCompareType.NORMAL)
{
    /// <summary>
    /// A positive Option_Value wins; otherwise the rate is used, times 1000 to match the unit of
    /// Value. A rate of 2.5 becomes 2500, which is shown as "2.5%" if ShowPercent is 1.
    /// </summary>
    public static SAbilityInfo FromTable(CGameTable.SEffectData effect) =>
        new(effect.Option_Type, effect.Option_Value > 0 ? effect.Option_Value : effect.Option_Rate * 1000, effect.ShowPercent == 1);

    public string GetOptionTypeLocalText() => CLocalization.GetValue(OptionType);
    public string GetValueTextDefault() => AbilityUtil.GetValueTextDefault(Value, IsPercent);
    /// <summary>
    /// Drops the sign, because the arrow in GetDiffWithCompare already tells the direction.
    /// </summary>
    public string GetDiffValueTextDefault() => DiffValue == 0 ? "" : AbilityUtil.GetValueTextDefault(Math.Abs(DiffValue), IsPercent);

    public string GetDiffWithCompare() => CompareType switch
    {
        EAbilityCompareType.NEW => $"<color=#00FF00>{CLocalization.GetValue("Text_New")}</color>",
        EAbilityCompareType.DELETE => $"<color=#FF0000>{CLocalization.GetValue("Text_Delete")}</color>",
        EAbilityCompareType.UP => $"<color=#00FF00>▲{GetDiffValueTextDefault()}</color>",
        EAbilityCompareType.DOWN => $"<color=#FF0000>▼{GetDiffValueTextDefault()}</color>",
        _ => "",
    };
}

internal static class AbilityUtil
{
    public static string GetValueTextDefault(float value, bool isPercent) =>
        isPercent ? string.Create(CultureInfo.CurrentCulture, $"{value / 1000}%") : value.ToString(CultureInfo.CurrentCulture);

    /// <summary>One entry for each option, with the sum of all its effects.</summary>
    public static List<SAbilityInfo> GetAllEffectValue(IEnumerable<uint> effects) =>
    [
        .. CSoulStoneHelper.GetEffectDatas(effects).GroupBy(static effect => effect.Option_Type).Select(static option =>
            new SAbilityInfo(option.Key,
                Math.Max(option.Sum(static effect => effect.Option_Value), option.Sum(static effect => effect.Option_Rate) * 1000),
                option.First().ShowPercent == 1)),
    ];

    /// <summary>Compares two lists: the difference is the second minus the first, and the marks rate the first against the second.</summary>
    public static List<SAbilityInfo> GetCompareEffectValue(List<SAbilityInfo> first, List<SAbilityInfo> second) =>
    [
        .. first.Concat(second).GroupBy(static ability => ability.OptionType).Select(option =>
        {
            (float one, float other) = (Sum(first, option.Key), Sum(second, option.Key));
            // Presence is tested before size, since Sum gives 0 both for a missing option and for
            // a total of 0. With 300 in the first list and 200 in the second the mark is UP,
            // though the stored difference is -100.
            EAbilityCompareType compared = !Has(second, option.Key) ? EAbilityCompareType.NEW
                : !Has(first, option.Key) ? EAbilityCompareType.DELETE
                : one > other ? EAbilityCompareType.UP
                : one < other ? EAbilityCompareType.DOWN : EAbilityCompareType.NORMAL;
            // A deleted option exists only in the second list, so its value has to come from
            // there.
            return new SAbilityInfo(option.Key, compared == EAbilityCompareType.DELETE ? other : one,
                option.First().IsPercent, other - one, compared);
        }),
    ];

    private static bool Has(List<SAbilityInfo> abilities, EEffectOptionType option) =>
        abilities.Exists(ability => ability.OptionType == option);
    private static float Sum(List<SAbilityInfo> abilities, EEffectOptionType option) =>
        abilities.Where(ability => ability.OptionType == option).Sum(static ability => ability.Value);
}
