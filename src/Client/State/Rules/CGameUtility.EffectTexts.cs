/*
 * Turns effects into lines for tooltips and lists. GetEffectTextValue formats a single option with
 * its sign and unit; the methods for lists group their effects first, by option, by effect or by
 * buff group, and join one line per group with the caller's line end. Unlike the sums for items,
 * rates here are scaled with FLOAT_CONVERT, unless the caller says that speeds are already
 * converted.
 */
using System.Globalization;
using static Tiv.EEffectOptionType;

namespace Tiv;

/// <summary>Texts that describe effects.</summary>
internal static partial class CGameUtility
{
    /// <summary>An option's name and its value with a sign.</summary>
    public static string GetEffectTextValue(EEffectOptionType type, float value, bool percent, bool floatConvert, bool withLabel)
    {
        // Without a label the text still begins with the space that stands before the sign.
        string label = withLabel ? CLocalization.GetValue(type) : "";
        // Here the label is the whole text, so the result is empty if no label was wanted.
        if (value == 0 || !percent && type == EOT_Recall_Normal)
        {
            return label;
        }
        // The sign is written separately, so that gains show a plus; the number itself is then
        // used without its sign.
        char sign = value > 0 ? '+' : '-';
        float amount = Math.Abs(value);
        // IsRate makes some options a percentage even if the caller didn't ask for it. It compares
        // ranges of the enum, so a member inserted within such a range becomes a rate too.
        if (percent || IsRate(type))
        {
            // Without floatConvert, the two speed rates are taken as percentages already; every
            // other rate is still multiplied.
            bool converted = percent && !floatConvert && type is (EOT_Attack_Speed_Rate or EOT_Run_Speed_Rate);
            float rate = converted ? amount : amount * CGameTable.FLOAT_CONVERT;
            // Keeps at most one decimal and rounds halves to the even digit: 2.25 is shown as 2.2,
            // and 5.0 as 5.
            return string.Create(CultureInfo.CurrentCulture, $"{label} {sign}{MathF.Round(rate, 1, MidpointRounding.ToEven):0.#}%");
        }
        // This option is a number of times, so it has its own wording and no sign.
        return type == EOT_Invincible_Number
            ? $"{label} {CLocalization.Format("Text_Buff_Number", amount)}"
            : string.Create(CultureInfo.CurrentCulture, $"{label} {sign}{amount}");
    }

    /// <summary>One line for each option, with the sum of all its effects.</summary>
    public static List<string> GetEffectDescriptionsFromEffectIds(List<uint> effects, bool floatConvert) =>
    [
        .. from effect in EffectRows(effects)
           group effect by effect.Option_Type into option
           orderby option.Key
           let sum = option.Sum(effect => effect.Option_Value >= 1 ? effect.Option_Value : effect.Option_Rate)
           select GetEffectTextValue(option.Key, sum,
               option.Any(effect => effect.Option_Value < 1 || effect.IsShowPercent), floatConvert, withLabel: true),
    ];

    /// <summary>
    /// In each sum an effect counts with its Option_Value if that is at least 1, otherwise with its
    /// Option_Rate. One effect of the second kind is enough to show the whole option in percent.
    /// </summary>
    public static string AddEffectOptionListtoString(List<uint> effects, string lineEnd, bool floatConvert) =>
        string.Join(lineEnd, GetEffectDescriptionsFromEffectIds(effects, floatConvert));

    /// <summary>One line for each effect, multiplied if it occurs several times.</summary>
    public static string EffectListtoString(List<uint> effects, string lineEnd) => string.Join(lineEnd,
        effects.Where(CGameTable.EffectData.IsKey).Order()
            .CountBy(effect => effect)
            .Select(entry => CGameTable.EffectData.GetValue(entry.Key).GetEffectTextValue(entry.Value)));

    /// <summary>The best monster buff of each group, in the colour of its grade.</summary>
    public static string AddMonBuffEffectOptionListtoString(List<uint> buffs, string lineEnd) => string.Join(lineEnd,
        from buff in buffs.Select(CGameTable.MonsBuff.GetValue)
        group buff by buff.MonBuff_Group_ID into buffGroup
        let best = buffGroup.MaxBy(buff => buff.MonBuff_Grade)
        orderby best.MonBuff_Index descending
        let effect = CGameTable.EffectData.GetValue(best.Effect_Id)
        let text = GetEffectTextValue((EEffectOptionType)best.MonBuff_Type,
            effect.Option_Value, effect.IsShowPercent, floatConvert: true, withLabel: true)
        select $"<color=#{GetMonsterBuffNameColorByGrade(best.MonBuff_Grade)}>{text}</color>");

    /// <summary>True for options that are always shown in percent.</summary>
    private static bool IsRate(EEffectOptionType type) => type
        is EOT_Recovery_HP or EOT_Recovery_MP or (>= EOT_Critical_Hit_Rate and <= EOT_CrReduce_Damage_Rate) or EOT_SkillEffect_Hit_Rate
        or (>= EOT_Attack_Speed_Rate and <= EOT_Reward_Gold) or EOT_Defence_Damage_Rate or EOT_Attack_Damage_Rate;
}
