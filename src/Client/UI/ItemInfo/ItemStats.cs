namespace Tiv;

/// <summary>The options of an item, in the order in which they are shown.</summary>
internal sealed class ItemStats : List<CUIItemInfo.CItemInfoStat>
{
    /// <summary>Adds the item's own effects. Two effects of the same kind stay two lines.</summary>
    public void Append(IEnumerable<uint>? effects) => AddRange(Counting(effects).Select(static effect => Of(effect)));

    public void AppendBuff(IEnumerable<uint> effects)
    {
        foreach (CGameTable.SEffectData effect in Counting(effects))
        {
            CUIItemInfo.CItemInfoStat stat = Of(effect);
            if (effect is { Index: CGameTable.SEffectData.EXCEP_MAP_DEBUFF_ID, Option_Type: EEffectOptionType.EOT_Buff_Kind_ONE_Immune })
            {
                stat.value = 0;
            }
            Add(stat);
        }
    }

    /// <summary>Adds the effects of a soul stone: first its own with the part from its level, then the random ones.</summary>
    public void AppendStone(uint index, int level, IEnumerable<uint> drawn)
    {
        foreach (IGrouping<EEffectOptionType, CGameTable.SEffectData> option in CSoulStoneHelper.GetNormalOptionEffectDatas(index, level)
            .GroupBy(static effect => effect.Option_Type))
        {
            CUIItemInfo.CItemInfoStat stat = Of(option.First());
            if (option.Count() > 1)
            {
                stat.enchantValue = option.Last().Option_Value;
                stat.enchantRatio = option.Last().Option_Rate;
            }
            Add(stat);
        }
        AddRange(CSoulStoneHelper.GetEffectDatas(drawn).Select(static effect => Of(effect)));
    }

    public void MergeEnchant(uint group, int level) => Merge(Enchant(group, level), static (stat, effect) =>
    {
        stat.enchantValue = effect.Option_Value;
        stat.enchantRatio = effect.Option_Rate;
    });

    /// <summary>Adds the effects of the worn item, for comparison. Runes don't count on either side.</summary>
    public void MergeWorn(IEnumerable<uint>? effects) => Merge(effects, static (stat, effect) =>
    {
        stat.equipedValue += effect.Option_Value;
        stat.equipedRatio += effect.Option_Rate;
    });

    public void MergeWornEnchant(uint group, int level) => Merge(Enchant(group, level), static (stat, effect) =>
    {
        stat.equipedEnchantValue = effect.Option_Value;
        stat.equipedEnchantRatio = effect.Option_Rate;
    });

    private static uint[]? Enchant(uint group, int level) => CGameTable.ItemEnchantData.GetValue(group, level)?.EffectID;

    private static IEnumerable<CGameTable.SEffectData> Counting(IEnumerable<uint>? effects) =>
        CGameUtility.EffectRows(effects).Where(CGameUtility.HasEffect);

    private static CUIItemInfo.CItemInfoStat Of(CGameTable.SEffectData effect) =>
        new() { type = effect.Option_Type, value = effect.Option_Value, ratio = effect.Option_Rate, percent = effect.IsShowPercent };

    private void Merge(IEnumerable<uint>? effects, Action<CUIItemInfo.CItemInfoStat, CGameTable.SEffectData> put)
    {
        foreach (CGameTable.SEffectData effect in Counting(effects))
        {
            CUIItemInfo.CItemInfoStat? stat = Find(stat => stat.type == effect.Option_Type);
            if (stat == null)
            {
                Add(stat = new CUIItemInfo.CItemInfoStat { type = effect.Option_Type, percent = effect.IsShowPercent });
            }
            put(stat, effect);
        }
    }
}
