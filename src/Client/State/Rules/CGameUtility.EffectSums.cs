/*
 * Collects the effects of items, enchantments and soul stones in a dictionary with one sum per
 * option. The methods that fill it add to what it already holds, so a caller can pass the same
 * dictionary for several items to get a total, and must start with an empty one for a single item.
 * All of them end in CalcEffect, which defines the unit of the sums; ItemGains reads them back and
 * turns them into text. The table of stat options converts between stats and options by position.
 */
namespace Tiv;

/// <summary>Adds up the options of everything that gives them.</summary>
internal static partial class CGameUtility
{
    /// <summary>In the order of <see cref="EStatType"/>.</summary>
    private static readonly EEffectOptionType[] s_statOptions =
    [
        EEffectOptionType.EOT_NONE, EEffectOptionType.EOT_Attack, EEffectOptionType.EOT_Defence, EEffectOptionType.EOT_Spell_Power,
        EEffectOptionType.EOT_Reduce_SP, EEffectOptionType.EOT_BagicAvoidance, EEffectOptionType.EOT_Long_Avoidance,
        EEffectOptionType.EOT_Accuracy, EEffectOptionType.EOT_SkillEffect_Hit_Rate, EEffectOptionType.EOT_MaxHP,
        EEffectOptionType.EOT_Regen_HP, EEffectOptionType.EOT_Max_MP, EEffectOptionType.EOT_Regen_MP,
        EEffectOptionType.EOT_MagicCritical_Hit_Rate, EEffectOptionType.EOT_MagicCritical_Reduce_Rate,
        EEffectOptionType.EOT_Reduce_SP_minus, EEffectOptionType.EOT_Min_Magic_Atk_Rate,
    ];

    /// <summary>The sum of an option; in thousandths if it is shown in percent.</summary>
    public sealed class CEffectShowType
    {
        public float m_fValue;
        public bool m_blPercent;
    }

    /// <summary>
    /// An option that isn't in the table gives index -1, which is raised to 0, the place of
    /// EOT_NONE.
    /// </summary>
    public static EStatType GetEStatTypeByEEffectOptionType(EEffectOptionType option) =>
        (EStatType)Math.Max(0, Array.IndexOf(s_statOptions, option));
    public static EEffectOptionType GetEEffectOptionTypeByEStatType(EStatType stat) =>
        Of(s_statOptions, (int)stat, EEffectOptionType.EOT_NONE);

    public static void GetItemEffectOptions(uint index, int enchant, Dictionary<EEffectOptionType, CEffectShowType> sums)
    {
        // An item without a row or without its own effects adds nothing, not even those of its
        // enchantment.
        if (Row(index) is { m_Efffect_Id: { } own } row)
        {
            CalcEffect(own, sums);
            // Only equipment and accessories have an enchant group; other items search with group
            // 0.
            uint group = (row as CGameTable.SItemDataEquip)?.Enchant_Data_Group_Id
                ?? (row as CGameTable.SItemDataAccessory)?.Enchant_Data_Group_Id ?? 0;
            // A group without a row for this level leads to null instead of a list of effects.
            CalcEffect(CGameTable.ItemEnchantData.GetValue(group, enchant)?.EffectID, sums);
        }
    }

    /// <summary>What an item gives, as a text: "Attack +12, Accuracy +5%".</summary>
    /// <param name="rolled">The effects drawn for a soul stone, if they are known.</param>
    public static string ItemGains(uint item, int enchant, uint[] rolled)
    {
        Dictionary<EEffectOptionType, CEffectShowType> sums = [];
        if (IsSoulStone(item))
        {
            // A soul stone counts with its drawn effects alone; the enchant level and the effects
            // in its row are ignored.
            GetSoulStoneEffectOptions(rolled, sums);
        }
        else
        {
            GetItemEffectOptions(item, enchant, sums);
        }
        IEnumerable<string> parts = sums.Select(static sum => $"{CLocalization.GetValue(sum.Key)} +{Amount(sum.Value)}");
        // A weapon's attack power is a column of its row, not an effect, so it is missing from the
        // sums and is put in front here.
        return string.Join(", ", Row(item) is CGameTable.SItemDataWeapon weapon
            ? parts.Prepend($"{CLocalization.GetValue("Text_WeaponAtk")} +{StringHelper.GroupSeparator((long)weapon.m_Weapon_AtkPower)}")
            : parts);

        // Undoes the scale of CalcEffect for percentages: 5000 is shown as 5 percent. Other sums
        // lose their fraction: 12.9 is shown as 12.
        static string Amount(CEffectShowType sum) => sum.m_blPercent
            ? StringHelper.DecimalPlace(sum.m_fValue * 0.001f) + "%"
            : StringHelper.GroupSeparator((long)sum.m_fValue);
    }

    public static void GetSoulStoneEffectOptions(uint[] effects, Dictionary<EEffectOptionType, CEffectShowType> sums) =>
        CalcEffect(effects, sums);

    /// <summary>A title, and a line for each effect of a transcended pet's step.</summary>
    public static List<string> GetPetTranscendAddBuffDesc(uint buff, bool super, int step)
    {
        // Steps count from 0 but are shown from 1.
        string title = CLocalization.Format("Pet_Transcend", step + 1) + (super ? CLocalization.GetValue("Pet_SuperTranscend") : "");
        IEnumerable<uint>? effects = CGameTable.BuffData.TryGet(buff, out var row) ? row.Effect_Id : null;
        return [$"<color=#{GetPetTranscendColor(super)}>{title}</color>",
            .. EffectRows(effects).Select(static effect => effect.GetEffectDisc())];
    }

    private static void CalcEffect(IEnumerable<uint>? effects, Dictionary<EEffectOptionType, CEffectShowType> sums)
    {
        foreach (CGameTable.SEffectData effect in EffectRows(effects))
        {
            if (!sums.TryGetValue(effect.Option_Type, out CEffectShowType? sum))
            {
                // The first effect of an option decides whether its sum is shown in percent; later
                // ones just add to the value.
                sums[effect.Option_Type] = sum = new CEffectShowType { m_blPercent = effect.IsShowPercent };
            }
            // Brings both columns to thousandths, so that they can share a sum: a rate of 2 and a
            // value of 500 give 2500.
            sum.m_fValue += effect.Option_Rate * 1000 + effect.Option_Value;
        }
    }
}
