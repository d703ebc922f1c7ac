namespace Tiv;

/// <summary>What a stone gives now and after its next step.</summary>
internal static class StoneGrowth
{
    /// <param name="next">The stone's effects after the next step; null if it can't grow any more.</param>
    public static (string Name, string Now, string Next) Texts(CNetData.CItemData stone, List<uint>? next)
    {
        List<uint> effects = CSoulStoneHelper.GetNormalOptionEffectIds(stone.m_item_index, stone.m_cPower);
        List<SAbilityInfo> now = AbilityUtil.GetAllEffectValue(effects);
        List<SAbilityInfo> then = AbilityUtil.GetAllEffectValue(next ?? []);
        if (now is not [var first, ..])
        {
            return ("", "", "");
        }
        string gain = AbilityUtil.GetCompareEffectValue(now, then)[0] is { DiffValue: > 0 } more
            ? $" (+{more.GetDiffValueTextDefault()})"
            : "";
        string after = then is [var later, ..] ? $"{later.GetValueTextDefault()}{gain}" : CLocalization.GetValue("Text_Max");
        return (first.GetOptionTypeLocalText(), first.GetValueTextDefault(), after);
    }
}
