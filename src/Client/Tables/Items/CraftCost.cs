namespace Tiv;

/// <summary>The price in gold of making items and runes, which a stat of the player lowers.</summary>
internal static class CraftCost
{
    /// <summary>The player's own value of a stat, in percent; the character sheet knows it.</summary>
    public static Func<EEffectOptionType, float> OwnStat { get; set; } = static _ => 0;

    public static int Reduced(int gold, EEffectOptionType stat)
    {
        float percent = OwnStat(stat);
        return percent > 0 ? gold - (int)Math.Round(gold * (decimal)Math.Min(percent, 100) * 0.01m, 2) : gold;
    }
}
