/*
 * Builds the description of an item as lines of text joined by newlines. ItemInfoToString looks up
 * the table row, and Stats adds up the row's effects and those of its enchant level per option
 * type. Line then turns each total into text, with the enchant part in colour. Soul or spirit
 * effects follow after a blank line, and the description of a consumable's buff comes last. The
 * code keeps no state: the result depends on the arguments, the game tables and the localized
 * texts.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>What an item does, as plain text for lists and letters.</summary>
internal static partial class CGameUtility
{
    private const string EnchantColour = "#ffd700";

    /// <summary>An option as the item has it, and what its enchant level adds. Values are whole numbers or thousandths of a percent, rates are percents.</summary>
    private record struct ItemStat(float Value, float Rate, float EnchantValue, float EnchantRate, bool Percent);

    /// <summary>
    /// The rolled effect ids count only for soul stones; for other kinds they are ignored. An index
    /// without a row gives no stat lines, because Stats then finds neither effects nor an enchant
    /// group.
    /// </summary>
    public static string ItemInfoToString(uint index, int enchant, uint[] rolled, byte soulGrade)
    {
        CGameTable.SItemData? row = Row(index);
        List<string> lines = [];
        if (IsEquipment(index))
        {
            lines.Add(GetValue("Text_ItemInfo_Stats"));
        }
        if (row is CGameTable.SItemDataWeapon weapon)
        {
            lines.Add($"{GetValue("Text_WeaponAtk")} : {weapon.Weapon_AtkPower}");
        }
        OrderedDictionary<EEffectOptionType, ItemStat> stats = Stats(row, enchant, rolled);
        if (row is CGameTable.SItemDataConsumptionBuff && stats.Count > 0)
        {
            lines.Add(GetValue("Text_ItemInfo_Effect"));
        }
        // The name of the enum member is the localization key, so renaming a member of
        // EEffectOptionType would lose its label.
        lines.AddRange(stats.Select(stat => Line(GetValue(stat.Key.ToString()), stat.Value)));
        string text = string.Join('\n', lines);
        if (soulGrade != 0)
        {
            text += "\n\n" + SoulText(index, soulGrade);
        }
        if (row is CGameTable.SItemDataConsumptionBuff { Buff_Id: var buff } && CGameTable.s_BuffData.IsKey(buff))
        {
            string does = CGameTable.s_BuffData.GetValue(buff).Buff_Disc;
            // A buff item without stat lines or soul text shows the bare description; the heading
            // is only needed to set it apart from text above.
            return text.Length == 0 ? does : $"{text}\n{GetValue("Text_ItemInfo_Description")}\n{does}";
        }
        return text;
    }

    /// <summary>
    /// Options keep the order in which they first appear, the item's own before those that only the
    /// enchant adds. The group stays 0 for soul stones and potions, whose effects come entirely
    /// from the first list.
    /// </summary>
    private static OrderedDictionary<EEffectOptionType, ItemStat> Stats(CGameTable.SItemData? row, int enchant, uint[] rolled)
    {
        OrderedDictionary<EEffectOptionType, ItemStat> stats = [];
        (IEnumerable<uint>? own, uint group) = row switch
        {
            CGameTable.SItemDataEquip equip => (equip.m_Efffect_Id, equip.Enchant_Data_Group_Id),
            CGameTable.SItemDataAccessory accessory => (accessory.m_Efffect_Id, accessory.Enchant_Data_Group_Id),
            CGameTable.SItemDataSoulStone stone => (SoulStoneEffects(stone, enchant, rolled), 0u),
            CGameTable.SItemDataConsumptionBuff potion => (potion.m_Efffect_Id, 0u),
            _ => (null, 0u),
        };
        foreach (CGameTable.SEffectData effect in Rows(own).Where(HasEffect))
        {
            // The first effect of an option type decides whether its values are percents; later
            // effects of that type only add to the sums.
            ItemStat stat = stats.GetValueOrDefault(effect.Option_Type, new ItemStat { Percent = effect.IsShowPercent });
            stats[effect.Option_Type] = stat with { Value = stat.Value + effect.Option_Value, Rate = stat.Rate + effect.Option_Rate };
        }
        // These sums go into separate fields so that Line can show the enchant's share. An option
        // the item lacks gets a new entry whose own part is 0.
        foreach (CGameTable.SEffectData effect in Rows(CGameTable.s_ItemEnchantData.GetValue(group, enchant)?.EffectID).Where(HasEffect))
        {
            ItemStat stat = stats.GetValueOrDefault(effect.Option_Type, new ItemStat { Percent = effect.IsShowPercent });
            stats[effect.Option_Type] = stat with { EnchantValue = stat.EnchantValue + effect.Option_Value, EnchantRate = stat.EnchantRate + effect.Option_Rate };
        }
        return stats;
    }

    /// <summary>A stone's own option, that of its level, and those it was given by chance.</summary>
    private static IEnumerable<uint> SoulStoneEffects(CGameTable.SItemDataSoulStone stone, int enchant, uint[] rolled)
    {
        // The level's effect is looked up only above enchant 0; a missing row gives id 0.
        uint level = enchant > 0 ? CGameTable.s_ItemEnchantSoulStone.GetValue(stone.m_SoulStoneEnchantGroupID, enchant)?.Effect_Id ?? 0 : 0;
        return [stone.m_EffectID, level, .. rolled];
    }

    /// <summary>
    /// The first matching case wins, so values go before rates and enchanted options before plain
    /// ones. With Value 100 and EnchantValue 20, the line reads +120 (100+20), the last +20 in
    /// colour.
    /// </summary>
    private static string Line(string label, ItemStat stat) => stat switch
    {
        { EnchantValue: not 0 } => $"{label} : +{Sum(stat.Value, stat.EnchantValue, stat.Percent ? Thousandths : Number)}",
        { EnchantRate: not 0 } => $"{label} : +{Sum(stat.Rate, stat.EnchantRate, Percents)}",
        { Value: not 0 } => $"{label} : +{(stat.Percent ? Thousandths(stat.Value) : Number(stat.Value))}",
        _ => $"{label} : {Percents(stat.Rate)}",
    };

    private static string Sum(float own, float added, Func<float, string> format) =>
        $"{format(own + added)} ({format(own)}<color={EnchantColour}>+{format(added)}</color>)";

    /// <summary>
    /// A soul row for the item's group and grade goes before a spirit row, which is found by the
    /// item index alone, whatever the grade.
    /// </summary>
    private static string SoulText(uint index, byte grade)
    {
        uint group = Row(index)?.SoulEnchant_GroupID ?? 0;
        (string? title, List<uint>? effects) = CGameTable.s_SoulEnchantData.IsKey(group, grade) ? ("Text_ItemInfo_Soul", CGameTable.s_SoulEnchantData.GetValue(group, grade).EffectIDs)
            : CGameTable.s_SpiritEnchantData.IsKey(index) ? ("Text_ItemInfo_Spirit", CGameTable.s_SpiritEnchantData.GetValue(index).EffectIDs)
            : (null, null);
        return title == null ? "" : string.Join('\n', Rows(effects).Select(SoulLine).Prepend(GetValue(title)));
    }

    private static string SoulLine(CGameTable.SEffectData effect) =>
        $"{GetValue(effect.Option_Type.ToString())} : +{(effect.Option_Value == 0 ? Percents(effect.Option_Rate) : effect.IsShowPercent ? Thousandths(effect.Option_Value) : Number(effect.Option_Value))}";

    /// <summary>
    /// Without this filter, an effect with neither value nor rate would still create an entry and a
    /// line showing zero.
    /// </summary>
    private static bool HasEffect(CGameTable.SEffectData effect) => effect.Option_Value != 0 || effect.Option_Rate != 0;
    private static string Number(float value) => StringHelper.GroupSeparatorByItemInfo(value);
    private static string Percents(float value) => StringHelper.GroupSeparatorByItemInfo(value) + "%";
    private static string Thousandths(float value) => Percents(value * CGameTable.FLOAT_CONVERT);
}
