namespace Tiv;

internal sealed partial class CUIItemInfo
{
    /// <summary>
    /// One option of an item, with the part that comes from its enchant level, and the same values of the item that is worn now.
    /// Values are whole numbers or thousandths of a percent, ratios are percents.
    /// </summary>
    public sealed class CItemInfoStat
    {
        private const string Lost = "646464";

        public EEffectOptionType type;
        public int value;
        public float ratio;
        public int enchantValue;
        public float enchantRatio;
        public int equipedValue;
        public float equipedRatio;
        public int equipedEnchantValue;
        public float equipedEnchantRatio;
        public bool percent;

        private bool IsMissing => (value, ratio, enchantValue, enchantRatio) == (0, 0, 0, 0);
        private bool IsWorn => (equipedValue, equipedRatio, equipedEnchantValue, equipedEnchantRatio) != (0, 0, 0, 0);

        /// <summary>The text of the option and its change compared with the worn item. Null if neither item has the option.</summary>
        public (string Text, string Change)? Line(bool comparing) =>
            !IsMissing ? (Text, comparing ? Change : "")
            : IsWorn ? ($"<color=#{Lost}>{WornText}</color>", Coloured(m_strLower, "Text_Delete"))
            : null;

        /// <summary>The text of the option. The part from the enchant level is written in gold behind the sum.</summary>
        public string Text => this switch
        {
            { enchantValue: not 0 } => Named("+" + Sum(value, enchantValue, Amount, gold: true)),
            { enchantRatio: not 0 } => Named("+" + Sum(ratio, enchantRatio, Percents, gold: true)),
            { value: not 0 } => Named("+" + Amount(value)),
            _ => Named(Percents(ratio)),
        };

        private string WornText => Named("+" + this switch
        {
            { equipedValue: not 0, equipedEnchantValue: not 0 } => Sum(equipedValue, equipedEnchantValue, Amount, gold: false),
            { equipedRatio: not 0, equipedEnchantRatio: not 0 } => Sum(equipedRatio, equipedEnchantRatio, Percents, gold: true),
            { equipedValue: not 0 } => Amount(equipedValue),
            { equipedRatio: not 0 } => Percents(equipedRatio),
            { equipedEnchantValue: not 0 } => Amount(equipedEnchantValue),
            _ => Percents(equipedEnchantRatio),
        });

        private string Named(string amount) => CLocalization.Format("Text_Pair", CLocalization.GetValue(type), amount);

        private string Change
        {
            get
            {
                int flat = value + enchantValue;
                float mine = flat != 0 ? flat : ratio + enchantRatio;
                float worn = equipedValue + equipedEnchantValue is not 0 and var wornFlat ? wornFlat : equipedRatio + equipedEnchantRatio;
                float more = mine - worn;
                return more == 0 ? ""
                    : worn == 0 ? Coloured(m_strUpper, "Text_New")
                    : flat == 0 ? Difference(more, Percents(Math.Abs(more)))
                    : percent ? Difference(more, Percents(Math.Abs(more) * CGameTable.FLOAT_CONVERT))
                    : Difference(more, StringHelper.GroupSeparator((long)Math.Abs(more)));
            }
        }

        public static string Percents(float value) => StringHelper.GroupSeparatorByItemInfo(value) + "%";

        private static string Coloured(string colour, string key) => $"<color=#{colour}>{CLocalization.GetValue(key)}</color>";

        private static string Sum(float own, float added, Func<float, string> format, bool gold)
        {
            string more = "+" + format(added);
            return $"{format(own + added)} ({format(own)}{(gold ? $"<color=#{m_strEnchant}>{more}</color>" : more)})";
        }

        private string Amount(float amount) =>
            percent ? Percents(amount * CGameTable.FLOAT_CONVERT) : StringHelper.GroupSeparatorByItemInfo(amount);
    }
}
