/*
 * Turns the effect tables into display lines that compare an item at two enchant levels. Of
 * collects the item's own effects, those of its present level and those of a range of other levels
 * into one CEnchantStat per option type, and Lines formats the ones that enchanting touches.
 * SkillLine and Expected read the tables directly for the weapon skill and for effects of later
 * levels. The Effects overloads treat missing rows and unknown ids as no effects, so callers
 * needn't check whether a level exists.
 */
namespace Tiv;

/// <summary>One effect that enchanting changes.</summary>
internal readonly record struct EnchantStatLine(bool IsNew, string Name, string Current, string Next, string Change);

/// <summary>Adds up the effects of an item at its present and at another enchant level.</summary>
internal sealed class EnchantStats
{
    private const float Thousandth = 0.001f;

    /// <summary>
    /// Keeps the order of insertion, which becomes the order of the lines: the item's own effects
    /// first, then those new at the present level, then those of the other levels.
    /// </summary>
    private readonly OrderedDictionary<EEffectOptionType, CEnchantStat> _stats = [];

    private EnchantStats() { }

    /// <summary>The amounts of one effect. They are rates if there is no flat amount.</summary>
    internal sealed class CEnchantStat
    {
        public EEffectOptionType OptionType;
        public int Value;
        public float Ratio;
        public int EnchantValue;
        public float EnchantRatio;
        public int NextEnchantValue;
        public float NextEnchantRatio;
        public bool Percent;

        /// <summary>
        /// One flat amount in any of the three makes the whole effect flat, and its ratios are then
        /// ignored. With Value 100, EnchantValue 20 and NextEnchantValue 35, Current is 120, Next
        /// 135 and Change 15.
        /// </summary>
        public bool IsRate => Value + EnchantValue + NextEnchantValue < 1;
        public float Current => IsRate ? Ratio + EnchantRatio : Value + EnchantValue;
        public float Next => IsRate ? Ratio + NextEnchantRatio : Value + NextEnchantValue;
        public float Change => IsRate ? NextEnchantRatio - EnchantRatio : NextEnchantValue - EnchantValue;
        public bool IsNew => Current == 0 && Next != 0;
        public bool IsEnchanted => EnchantValue > 0 || NextEnchantValue > 0 || EnchantRatio > 0 || NextEnchantRatio > 0 || Change != 0;
    }

    /// <summary>Reads all levels from <paramref name="first"/> to <paramref name="last"/>. If several give the same effect, the last one counts.</summary>
    public static EnchantStats Of(CGameTable.SItemData item, int level, int first, int last)
    {
        var stats = new EnchantStats();
        uint group = EnchantRules.Groups(item).Data;
        foreach (CGameTable.SEffectData effect in Effects(item.Efffect_Id))
        {
            // Among the item's own effects the first one with an amount counts; a later one of the
            // same type is ignored.
            if (stats.Stat(effect) is { Value: 0, Ratio: 0 } stat)
            {
                (stat.Value, stat.Ratio) = (effect.Option_Value, effect.Option_Rate);
            }
        }
        foreach (CGameTable.SEffectData effect in Effects(group, level))
        {
            CEnchantStat stat = stats.Stat(effect);
            (stat.EnchantValue, stat.EnchantRatio) = (effect.Option_Value, effect.Option_Rate);
        }
        // Higher levels overwrite lower ones instead of adding to them. If first is greater than
        // last, the next amounts stay 0 and the present enchantment shows up as a loss.
        for (int next = first; next <= last; next++)
        {
            foreach (CGameTable.SEffectData effect in Effects(group, next))
            {
                CEnchantStat stat = stats.Stat(effect);
                stat.NextEnchantValue = effect.Option_Value;
                stat.NextEnchantRatio = effect.Option_Rate;
            }
        }
        return stats;
    }

    /// <summary>Effects that the item gains only after its next level.</summary>
    public static IEnumerable<(int Level, EEffectOptionType Option)> Expected(CGameTable.SItemData item, int level)
    {
        uint group = EnchantRules.Groups(item).Data;
        // Add is false for a type already seen, so each effect is reported once, at its earliest
        // level. From level 3, the effects of 4 are known from the start, and one found at both 6
        // and 7 yields only 6.
        HashSet<EEffectOptionType> known = [.. Effects(group, level + 1).Select(static effect => effect.Option_Type)];
        for (int later = level + 2; later <= EnchantRules.MostLevels; later++)
        {
            foreach (CGameTable.SEffectData effect in Effects(group, later).Where(effect => known.Add(effect.Option_Type)))
            {
                yield return (later, effect.Option_Type);
            }
        }
    }

    /// <summary>Effects that don't come from enchanting never change, so they are left out.</summary>
    public IEnumerable<EnchantStatLine> Lines(bool falling) => _stats.Values.Where(static stat => stat.IsEnchanted).Select(stat =>
    {
        // Flat percentages are held in thousandths, so 1500 becomes 1.5%, while rates are already
        // in percent. Plain amounts lose their fraction in the cast.
        Func<float, string> text = stat.Percent
            ? amount => Percent(amount * (stat.IsRate ? 1 : Thousandth))
            : static amount => StringHelper.GroupSeparator((long)amount);
        return Line(stat.IsNew, CLocalization.GetValue(stat.OptionType), text(stat.Current), text(stat.Next), text(stat.Change), falling);
    });

    /// <summary>How often the weapon triggers its own skill; null if it has none.</summary>
    public static EnchantStatLine? SkillLine(CGameTable.SItemData item, int level, int next)
    {
        if (item is not CGameTable.SItemDataEquip worn || !CGameTable.ItemSkill.IsKey(worn.m_Skill_Id))
        {
            return null;
        }
        float now = Chance(level);
        float then = Chance(next);
        string name = CLocalization.Pair("Text_UI_ActionSkill", CGameTable.ItemSkill.GetValue(worn.m_Skill_Id)!.Name);
        // The weapon's own probability is part of both totals but cancels out in the change: with
        // 2 of its own and 1 rising to 1.5, the line reads 3%, 3.5% and +0.5%. The small limit
        // allows for rounding in the float sum.
        return Line(now + worn.m_Skill_Prob < 0.000001f, name, Percent(now + worn.m_Skill_Prob),
            Percent(then + worn.m_Skill_Prob), Percent(then - now), next < level);

        // A level without a row adds no chance.
        float Chance(int at) => CGameTable.ItemEnchantData.GetValue(worn.m_Enchant_Data_Group_Id, at)?.Skill_Probit ?? 0;
    }

    /// <summary>An effect's amount with its unit.</summary>
    public static string ValueText(CGameTable.SEffectData effect) => effect.Option_Value == 0 ? Percent(effect.Option_Rate)
        : effect.IsShowPercent ? Percent(effect.Option_Value * Thousandth) : StringHelper.GroupSeparatorByItemInfo(effect.Option_Value);

    /// <summary>
    /// Ids missing from the table are dropped before the lookup, and null gives an empty sequence.
    /// </summary>
    public static IEnumerable<CGameTable.SEffectData> Effects(IEnumerable<uint>? ids) =>
        (ids ?? []).Where(CGameTable.EffectData.IsKey).Select(CGameTable.EffectData.GetValue);

    private static IEnumerable<CGameTable.SEffectData> Effects(uint group, int level) =>
        Effects(CGameTable.ItemEnchantData.GetValue(group, level)?.EffectID);

    private static string Percent(float amount) => StringHelper.GroupSeparatorByItemInfo(amount) + "%";

    /// <summary>
    /// A falling change is a negative amount, so it gets no plus in front.
    /// </summary>
    private static EnchantStatLine Line(bool isNew, string name, string current, string next, string change, bool falling) =>
        new(isNew, name, current, next, falling ? change : "+" + change);

    private CEnchantStat Stat(CGameTable.SEffectData effect)
    {
        if (!_stats.TryGetValue(effect.Option_Type, out CEnchantStat? stat))
        {
            // Percent is settled by the first effect of this type. The stat is a class, so callers
            // change the stored entry through the returned reference.
            _stats.Add(effect.Option_Type, stat = new CEnchantStat { OptionType = effect.Option_Type, Percent = effect.IsShowPercent });
        }
        return stat;
    }
}
