/*
 * Turns one effect row into the text a player reads. GetEffectDisc handles the option types with
 * their own wording first, then lets ValueText describe a nonzero Option_Value or RateText
 * describe the rate. GetEffectTextValue is a simpler path for several equal effects and skips most
 * of those special wordings. Both build on the helpers at the end, which choose the sign, the
 * decimals and the percent mark. Numbers follow the current culture, while names and sentences
 * come from CLocalization.
 */
using System.Globalization;

namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>An effect: a change of a stat or a special action. All windows get its description from here.</summary>
    internal struct SEffectData
    {
        /// <summary>The only row of its kind whose text shows the rate.</summary>
        public const int EXCEP_MAP_DEBUFF_ID = 199001;
        /// <summary>
        /// Values of Option_Param that GetEffectDisc knows for EOT_Guard_All.
        /// </summary>
        private const int Physical = 1;
        private const int Magical = 3;

        [Cell] public uint Index;
        [Cell] public EEffectOptionType Option_Type;
        [Cell] public int Option_Param;
        [Cell] public int Option_Value;
        [Cell(Scale = true)] public float Option_Rate;
        [Cell] public int ShowPercent;

        /// <summary>
        /// True for exactly 1, whereas IsPercent accepts any nonzero ShowPercent. A row with 2 gets
        /// a percent mark in the general case but not in the EOT_Revind or EOT_SoulBreaker texts.
        /// </summary>
        public readonly bool IsShowPercent => ShowPercent == 1;

        private readonly string OptionName => CLocalization.GetValue(Option_Type);

        /// <summary>
        /// The option type's own name is the key of a sentence with placeholders, so the text
        /// decides where the values stand. Elsewhere the value is simply put after OptionName.
        /// </summary>
        private readonly string Filled(params object[] values) => CLocalization.Format(Option_Type.ToString(), values);

        /// <summary>
        /// This matters only for texts made from Option_Value; a text made from Option_Rate doesn't
        /// ask it.
        /// </summary>
        private readonly bool IsPercent => ShowPercent != 0 || AlwaysPercent(Option_Type);

        /// <summary>The effect's text for lists. For an active buff, the server may send a different value.</summary>
        public readonly string GetEffectDisc(int _nExtraValue = 0)
        {
            switch (Option_Type)
            {
                case EEffectOptionType.EOT_NONE:
                    return "";
                case EEffectOptionType.EOT_Debuff_Target:
                case EEffectOptionType.EOT_Critical_Hit_By_SAS_NORMAL:
                case EEffectOptionType.EOT_Critical_Hit_By_SAS_ALL:
                case EEffectOptionType.EOT_Heal_Reverse:
                    return OptionName;
                case EEffectOptionType.EOT_HealSkill_Recover_Reduced_Rate:
                    // Percent drops the sign, so the reduction is shown as a bare amount.
                    return $"{OptionName} {Percent(Option_Value * FLOAT_CONVERT)}";
                // The condition covers all three types. Without an extra value of at least 1 the
                // case doesn't match, and the text is made from the row's own value or rate after
                // the switch.
                case EEffectOptionType.EOT_Reduce_Heal_Rate or EEffectOptionType.EOT_Dot_Damage
                    or EEffectOptionType.EOT_Dot_Damage_Burn_Magic when _nExtraValue >= 1:
                    return $"{OptionName} +{Text(_nExtraValue)}";
                // Option_Param picks the word put into the sentence: 1 gives the text of
                // EOT_Physics, 3 that of EOT_Magic, and any other number looks up an empty key.
                case EEffectOptionType.EOT_Guard_All:
                    return Filled(CLocalization.GetValue(Option_Param switch
                    {
                        Physical => "EOT_Physics",
                        Magical => "EOT_Magic",
                        _ => "",
                    }));
            }
            // The value takes precedence: a row with both a value and a rate is described by
            // ValueText, and the rate appears only in the few cases there that read it.
            return Option_Value != 0 ? ValueText() : RateText();
        }

        /// <summary>The name and value of several equal effects together.</summary>
        public readonly string GetEffectTextValue(int _Cnt)
        {
            // With Option_Value 5 and a count of 3, an option that isn't a percentage reads as its
            // name and +15.
            int value = Option_Value * _Cnt;
            if (Option_Value == 0)
            {
                // The rate is already in percent and isn't converted: 2.5 for two effects gives
                // +5%.
                return Option_Rate == 0 ? OptionName : $"{OptionName} {SignedPercent(Option_Rate * _Cnt)}";
            }
            // EOT_Recall_Normal shows its name alone, because its value isn't meant as an amount
            // in this text.
            return Option_Type == EEffectOptionType.EOT_Recall_Normal ? OptionName
                : $"{OptionName} {(IsPercent ? SignedPercent(value * FLOAT_CONVERT) : Signed(value))}";
        }

        private readonly string ValueText()
        {
            // Kinds 1 to 4 of a buff type and 1 to 8 of a buff series have a full sentence of
            // their own. This check must come before the switch, whose cases for the same types
            // would print the bare number: kind 5 of a type has no key and becomes the name and
            // +5.
            if (KindKey(Option_Type, Option_Value) is { } key)
            {
                return CLocalization.GetValue(key);
            }
            switch (Option_Type)
            {
                case EEffectOptionType.EOT_Buff_Type_All_Delete:
                case EEffectOptionType.EOT_Buff_Type_All_Immune:
                case EEffectOptionType.EOT_Buff_Series_All_Delete:
                case EEffectOptionType.EOT_Buff_Series_All_Immune:
                    return $"{OptionName} {Signed(Option_Value)}";
                case EEffectOptionType.EOT_Invincible_Number:
                    return $"{OptionName} {CLocalization.Format("Text_Buff_Number", Math.Abs((long)Option_Value))}";
                case EEffectOptionType.EOT_Revind:
                    // In the percent form the sign comes from Option_Value but the number from
                    // Option_Rate; otherwise Option_Value supplies both.
                    return Filled(IsShowPercent ? $"{Sign(Option_Value)}{Text(Option_Rate * FLOAT_CONVERT)}%" : Signed(Option_Value));
                case EEffectOptionType.EOT_GroupHill:
                    // The sentence takes two values. Option_Value 50 and Option_Rate 0.5 give +50
                    // and +500; the cast cuts off any fraction after the multiplication.
                    return Filled("+" + Text(Option_Value), "+" + Text((int)(Option_Rate * 1000)));
                // Both conditions must hold, or the row takes the default text. Here the rate is
                // shown without sign and as a whole number; Math.Round takes halves to the even
                // neighbor, so 2.5 becomes 2.
                case EEffectOptionType.EOT_Buff_Kind_ONE_Immune when ShowPercent == 0 && Index == EXCEP_MAP_DEBUFF_ID:
                    return CLocalization.Format("Text_Pair", OptionName,
                        CLocalization.Format("Text_Percent", Math.Round(Math.Abs(Option_Rate))));
                default:
                    return $"{OptionName} {(IsPercent ? SignedPercent(Option_Value * FLOAT_CONVERT) : Signed(Option_Value))}";
            }
        }

        private readonly string RateText()
        {
            // GetEffectDisc comes here only when Option_Value is 0, so a rate of 0 leaves nothing
            // but the name to show.
            if (Option_Rate == 0)
            {
                return OptionName;
            }
            // The minus is written out, not derived from the rate. Unless ShowPercent is 1, the
            // sentence gets a fixed -0 and the rate is left out.
            return Option_Type == EEffectOptionType.EOT_SoulBreaker
                ? Filled(IsShowPercent ? $"-{Text(Option_Rate)}%" : "-0")
                : $"{OptionName} {SignedPercent(Option_Rate)}";
        }

        /// <summary>
        /// These types count as percentages even where the row's ShowPercent is 0. A new option
        /// type that should do so has to be added here, or its value is printed as a plain number.
        /// </summary>
        private static bool AlwaysPercent(EEffectOptionType type) =>
            type is EEffectOptionType.EOT_Recovery_HP or EEffectOptionType.EOT_Recovery_MP
            or EEffectOptionType.EOT_Critical_Hit_Rate or EEffectOptionType.EOT_Critical_Reduce_Rate
            or EEffectOptionType.EOT_CrHit_Damage_Rate or EEffectOptionType.EOT_CrReduce_Damage_Rate
            or EEffectOptionType.EOT_SkillEffect_Hit_Rate or EEffectOptionType.EOT_Attack_Speed_Rate or EEffectOptionType.EOT_Run_Speed_Rate
            or EEffectOptionType.EOT_Reward_Exp or EEffectOptionType.EOT_Reward_Gold
            or EEffectOptionType.EOT_Defence_Damage_Rate or EEffectOptionType.EOT_Attack_Damage_Rate;

        /// <summary>The key of the text for removing a kind of buff, or being immune to it.</summary>
        private static string? KindKey(EEffectOptionType type, int kind) => (type, kind) switch
        {
            (EEffectOptionType.EOT_Buff_Type_All_Delete, 1) => "EOT_Buff_Type_All_Delete_Buff",
            (EEffectOptionType.EOT_Buff_Type_All_Delete, 2) => "EOT_Buff_Type_All_Delete_Debuff",
            (EEffectOptionType.EOT_Buff_Type_All_Delete, 3) => "EOT_Buff_Type_All_Delete_DOT",
            (EEffectOptionType.EOT_Buff_Type_All_Delete, 4) => "EOT_Buff_Type_All_Delete_Abnormal",
            (EEffectOptionType.EOT_Buff_Type_All_Immune, 1) => "EOT_Buff_Type_All_Immune_Buff",
            (EEffectOptionType.EOT_Buff_Type_All_Immune, 2) => "EOT_Buff_Type_All_Immune_Debuff",
            (EEffectOptionType.EOT_Buff_Type_All_Immune, 3) => "EOT_Buff_Type_All_Immune_DOT",
            (EEffectOptionType.EOT_Buff_Type_All_Immune, 4) => "EOT_Buff_Type_All_Immune_Abnormal",
            (EEffectOptionType.EOT_Buff_Series_All_Delete, 1) => "EOT_Buff_Series_All_Delete_Poison",
            (EEffectOptionType.EOT_Buff_Series_All_Delete, 2) => "EOT_Buff_Series_All_Delete_Bleed",
            (EEffectOptionType.EOT_Buff_Series_All_Delete, 3) => "EOT_Buff_Series_All_Delete_Burn",
            (EEffectOptionType.EOT_Buff_Series_All_Delete, 4) => "EOT_Buff_Series_All_Delete_Stun",
            (EEffectOptionType.EOT_Buff_Series_All_Delete, 5) => "EOT_Buff_Series_All_Delete_Sleep",
            (EEffectOptionType.EOT_Buff_Series_All_Delete, 6) => "EOT_Buff_Series_All_Delete_Hold",
            (EEffectOptionType.EOT_Buff_Series_All_Delete, 7) => "EOT_Buff_Series_All_Delete_Petrification",
            (EEffectOptionType.EOT_Buff_Series_All_Delete, 8) => "EOT_Buff_Series_All_Delete_Silence",
            (EEffectOptionType.EOT_Buff_Series_All_Immune, 1) => "EOT_Buff_Series_All_Immune_Poison",
            (EEffectOptionType.EOT_Buff_Series_All_Immune, 2) => "EOT_Buff_Series_All_Immune_Bleed",
            (EEffectOptionType.EOT_Buff_Series_All_Immune, 3) => "EOT_Buff_Series_All_Immune_Burn",
            (EEffectOptionType.EOT_Buff_Series_All_Immune, 4) => "EOT_Buff_Series_All_Immune_Stun",
            (EEffectOptionType.EOT_Buff_Series_All_Immune, 5) => "EOT_Buff_Series_All_Immune_Sleep",
            (EEffectOptionType.EOT_Buff_Series_All_Immune, 6) => "EOT_Buff_Series_All_Immune_Hold",
            (EEffectOptionType.EOT_Buff_Series_All_Immune, 7) => "EOT_Buff_Series_All_Immune_Petrification",
            (EEffectOptionType.EOT_Buff_Series_All_Immune, 8) => "EOT_Buff_Series_All_Immune_Silence",
            _ => null,
        };

        /// <summary>
        /// Zero gets a minus. GetEffectDisc tests value and rate for zero before a sign is needed,
        /// and a new caller should do the same.
        /// </summary>
        private static string Sign(float value) => value > 0 ? "+" : "-";

        /// <summary>
        /// The cast to long comes before Abs because Math.Abs throws for the smallest int.
        /// </summary>
        private static string Signed(int value) => Sign(value) + Text(Math.Abs((long)value));

        private static string SignedPercent(float percent) => Sign(percent) + Percent(percent);

        /// <summary>A percentage with one decimal, if that isn't 0.</summary>
        private static string Percent(float percent)
        {
            // Rounding to tenths first decides the format: 12.34 gives 123, whose last digit isn't
            // 0, so 12.3% is shown; 12.04 gives 120 and shows 12%. A negative remainder also
            // differs from 0, so -7.5 keeps its decimal, and the sign is dropped below.
            bool hasDecimal = MathF.Round(percent * 10, MidpointRounding.ToEven) % 10 != 0;
            return Math.Abs(percent).ToString(hasDecimal ? "0.0" : "0", CultureInfo.CurrentCulture) + "%";
        }

        /// <summary>
        /// An int argument picks this overload rather than the float one, so large whole numbers
        /// keep all their digits.
        /// </summary>
        private static string Text(long number) => number.ToString(CultureInfo.CurrentCulture);

        /// <summary>
        /// Shows at most three decimals and no trailing zeros: 0.5 stays 0.5 and 1.23456 becomes
        /// 1.235.
        /// </summary>
        private static string Text(float number) => number.ToString("0.###", CultureInfo.CurrentCulture);
    }
}
