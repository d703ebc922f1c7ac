/*
 * Builds the text in a fixed order: a heading for equipment, a weapon's attack, the summed options
 * from Stats, the soul or spirit effects, and a potion's description. Stats and SoulText both turn
 * effect ids into rows with EffectRows, but Stats merges effects of one kind while SoulText writes
 * a line for each through OptionLine. A number shown with OptionLine is the flat value, or the
 * rate if that value is 0.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Describes an item's effects as plain text, for lists and letters.</summary>
internal static partial class CGameUtility
{
    /// <summary>
    /// The rolled effects only count for soul stones, and a soulGrade of 0 means that there is no
    /// soul text.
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
            // Taken straight from the item's row, so the enchant level doesn't change it.
            lines.Add(Pair("Text_WeaponAtk", weapon.Weapon_AtkPower));
        }
        // Worked out before the heading is added, because a potion without options gets no
        // heading.
        List<CUIItemInfo.CItemInfoStat> stats = Stats(row, enchant, rolled);
        if (row is CGameTable.SItemDataConsumptionBuff && stats.Count > 0)
        {
            lines.Add(GetValue("Text_ItemInfo_Effect"));
        }
        lines.AddRange(stats.Select(static stat => stat.Text));
        string text = string.Join('\n', lines);
        if (soulGrade != 0)
        {
            text += "\n\n" + SoulText(index, soulGrade);
        }
        if (row is CGameTable.SItemDataConsumptionBuff { Buff_Id: var buff } && CGameTable.BuffData.IsKey(buff))
        {
            string does = CGameTable.BuffData.GetValue(buff).Buff_Disc;
            // The description needs its own heading only if other text stands above it.
            return text.Length == 0 ? does : $"{text}\n{GetValue("Text_ItemInfo_Description")}\n{does}";
        }
        return text;
    }

    /// <summary>The item's options, with all effects of the same kind added up.</summary>
    private static List<CUIItemInfo.CItemInfoStat> Stats(CGameTable.SItemData? row, int enchant, uint[] rolled)
    {
        // Only equipment and accessories have an enchant group. A soul stone's level is already
        // among its own effects, so its group is 0.
        List<CUIItemInfo.CItemInfoStat> stats = [];
        (IEnumerable<uint>? own, uint group) = row switch
        {
            CGameTable.SItemDataEquip equip => (equip.m_Efffect_Id, equip.Enchant_Data_Group_Id),
            CGameTable.SItemDataAccessory accessory => (accessory.m_Efffect_Id, accessory.Enchant_Data_Group_Id),
            CGameTable.SItemDataSoulStone stone => (SoulStoneEffects(stone, enchant, rolled), 0u),
            CGameTable.SItemDataConsumptionBuff potion => (potion.m_Efffect_Id, 0u),
            _ => (null, 0u),
        };
        // Effects with neither value nor rate are left out, or they would create an entry with
        // nothing to show.
        foreach (CGameTable.SEffectData effect in EffectRows(own).Where(HasEffect))
        {
            CUIItemInfo.CItemInfoStat stat = Of(effect);
            stat.value += effect.Option_Value;
            stat.ratio += effect.Option_Rate;
        }
        // Enchant effects go into separate fields of the same entry. Own effects of 5 and 3 and an
        // enchant effect of 2, all of one type, give value 8 and enchantValue 2.
        foreach (CGameTable.SEffectData effect in EffectRows(CGameTable.ItemEnchantData.GetValue(group, enchant)?.EffectID)
            .Where(HasEffect))
        {
            CUIItemInfo.CItemInfoStat stat = Of(effect);
            stat.enchantValue += effect.Option_Value;
            stat.enchantRatio += effect.Option_Rate;
        }
        return stats;

        // Finds the entry for the effect's type or appends one, so entries keep the order in which
        // types first appear. The callers add to the returned object, which only works while
        // CItemInfoStat is a class. The percent flag comes from the first effect of a type.
        CUIItemInfo.CItemInfoStat Of(CGameTable.SEffectData effect)
        {
            if (stats.Find(stat => stat.type == effect.Option_Type) is { } known)
            {
                return known;
            }
            stats.Add(new CUIItemInfo.CItemInfoStat { type = effect.Option_Type, percent = effect.IsShowPercent });
            return stats[^1];
        }
    }

    /// <summary>All effects of a soul stone: its own, that of its level, and those it was given at random.</summary>
    private static IEnumerable<uint> SoulStoneEffects(CGameTable.SItemDataSoulStone stone, int enchant, uint[] rolled)
    {
        // Gives 0 for a stone without levels or a level without a row; that 0 stays in the
        // returned list. A stone with effect 10, no level and rolled effects 7 and 8 gives 10, 0,
        // 7, 8.
        uint level = enchant > 0 ? CGameTable.ItemEnchantSoulStone.GetValue(stone.m_SoulStoneEnchantGroupID, enchant)?.Effect_Id ?? 0 : 0;
        return [stone.m_EffectID, level, .. rolled];
    }

    private static string SoulText(uint index, byte grade)
    {
        // The soul table is tried first, by group and grade. The spirit table is searched by item
        // index alone, so there the grade has no influence.
        uint group = Row(index)?.SoulEnchant_GroupID ?? 0;
        (string? title, List<uint>? effects) = CGameTable.SoulEnchantData.TryGet(group, grade, out var row)
            ? ("Text_ItemInfo_Soul", row.EffectIDs)
            : CGameTable.SpiritEnchantData.TryGet(index, out var known) ? ("Text_ItemInfo_Spirit", known.EffectIDs)
            : (null, null);
        // With no entry in either table the text is empty; otherwise the title comes first.
        return title == null ? "" : string.Join('\n', EffectRows(effects).Select(OptionLine).Prepend(GetValue(title)));
    }

    /// <summary>The text of one effect, such as "Strength +5".</summary>
    public static string OptionLine(CGameTable.SEffectData effect) => Format("Text_Pair", GetValue(effect.Option_Type), "+" + effect switch
    {
        { Option_Value: 0 } => CUIItemInfo.CItemInfoStat.Percents(effect.Option_Rate),
        { IsShowPercent: true } => CUIItemInfo.CItemInfoStat.Percents(effect.Option_Value * CGameTable.FLOAT_CONVERT),
        _ => StringHelper.GroupSeparatorByItemInfo(effect.Option_Value),
    });

    public static bool HasEffect(CGameTable.SEffectData effect) => effect.Option_Value != 0 || effect.Option_Rate != 0;
}
