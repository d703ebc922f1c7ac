/*
 * Holds the settings for potions that are used automatically. HpPotionAutoUseSelect is the
 * position that ties them together: it picks the potion from the game's table and also the
 * percentage that belongs to it.
 */
namespace Tiv;

internal static partial class COption
{
    /// <summary>
    /// Positions 0 to 2 have a percentage of their own. One beyond the table's list gives potion 0.
    /// </summary>
    [Option] public static int HpPotionAutoUseSelect { get; set; }
    [Option] public static int HpPotionAutoUsePercent_S { get; set; } = 50;
    [Option] public static int HpPotionAutoUsePercent_M { get; set; } = 50;
    [Option] public static int HpPotionAutoUsePercent_H { get; set; } = 50;
    [Option] public static bool HighPotionAutoUse { get; set; }
    [Option] public static bool MPUseMinimumSetting { get; set; }
    [Option("MPUseMinimumGauge")] public static int MPuseMinimumGauge { get; set; } = 50;

    /// <summary>The potion that is used automatically.</summary>
    public static uint HpPotionAutoUseIndex => CGameTable.GameConfig.HP_POTION_AUTO_INDEX.ElementAtOrDefault(HpPotionAutoUseSelect);

    /// <summary>
    /// Follows the selected potion. With position 1 selected, setting 70 changes only
    /// HpPotionAutoUsePercent_M.
    /// </summary>
    public static int HpPotionAutoUsePercent
    {
        get => GetHpPotionAutoUsePercent(HpPotionAutoUseSelect);
        set => SetHpPotionAutoUsePercent(HpPotionAutoUseSelect, value);
    }

    public static int GetHpPotionAutoUsePercent(int nIndex) => nIndex switch
    {
        0 => HpPotionAutoUsePercent_S,
        1 => HpPotionAutoUsePercent_M,
        2 => HpPotionAutoUsePercent_H,
        _ => 0,
    };

    /// <summary>
    /// Positions other than 0 to 2 are ignored. The value isn't limited here, so callers must pass
    /// a sensible percentage.
    /// </summary>
    public static void SetHpPotionAutoUsePercent(int nIndex, int nValue)
    {
        switch (nIndex)
        {
            case 0: HpPotionAutoUsePercent_S = nValue; break;
            case 1: HpPotionAutoUsePercent_M = nValue; break;
            case 2: HpPotionAutoUsePercent_H = nValue; break;
        }
    }
}
