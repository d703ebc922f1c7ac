namespace Tiv;

/// <summary>The price in gold for crafting items and fusing runes. Some of the player's values lower it.</summary>
internal static class CraftCost
{
    private static CNetData.CPlayerGameData? Me => CNetData.HasInstance ? CNetData.s_Instance.m_MyPlayer : null;

    public static int OfItems(int gold) => Reduced(gold, EEffectOptionType.EOT_Make_Cost_Reduce, Me?.m_Ability.m_nMake_Cost_Reduce ?? 0);

    public static int OfRunes(int gold) =>
        Reduced(gold, EEffectOptionType.EOT_Rune_Compose_Cost_Reduce, Me?.m_Ability.m_nRune_Compose_Cost_Reduce ?? 0);

    private static int Reduced(int gold, EEffectOptionType option, float stat)
    {
        float percent = Percent(option, stat);
        return percent > 0 ? gold - (int)Math.Round(gold * (decimal)Math.Min(percent, 100) * 0.01m, 2) : gold;
    }

    /// <summary>Converts a value to percent. The server sends some in thousandths and some as a share of 1.</summary>
    private static float Percent(EEffectOptionType option, float stat) => !CGameTable.BattlePowerData.IsKey((int)option) ? stat
        : CGameTable.BattlePowerData.GetValue((int)option).Variant_Type switch
        {
            CGameTable.EVariantType.Prob => stat * CGameTable.FLOAT_CONVERT,
            CGameTable.EVariantType.Rate => stat * 100,
            _ => stat,
        };
}
