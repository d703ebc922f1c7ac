/*
 * Shows a force's name, level and two bars: the experience it has, and what it would have with the
 * chosen items. Share turns each amount into a part of the level, and PercentText writes the
 * second one as text. With 50 of 200 and 30 extra, the bars stand at 0.25 and 0.4 and the text
 * reads 40%.
 */
using System.Globalization;

namespace Tiv;

/// <summary>The experience of a force, and what it will be after feeding.</summary>
internal sealed class CUIForceExp : CUIBase
{
    [Widget] private Label nameLevelText = null!;
    [Widget] private Label expText = null!;
    [Widget] private Picture currentExpProgressBar = null!;
    [Widget] private Picture nextExpProgressBar = null!;

    public static string LevelText(int level) => CLocalization.Format("Force_Lv", level);

    /// <param name="extraExp">The experience of the items that are chosen for feeding.</param>
    public void UpdateExp(EForceType kind, int extraExp = 0)
    {
        CNetData.ForceContainer forces = CNetData.s_Instance.Forces;
        int level = forces.GetForceLevel(kind);
        string name = CNetData.ForceContainer.NameOf(kind);
        // A force at level 0 is shown by its name alone.
        nameLevelText.Text = level == 0 ? name : $"{name} {LevelText(level)}";
        // At the highest level both bars are full, whatever experience is stored.
        bool highest = level == CGameTable.ForceLevelTable.GetMaxLevel((int)kind);
        float full = CGameTable.ForceLevelTable.GetData(kind, level)?.LevelUpExp ?? 0;
        float now = highest ? 1 : Share(forces.GetForceExp(kind), full);
        float then = highest ? 1 : Share(forces.GetForceExp(kind) + extraExp, full);
        (currentExpProgressBar.Fill, nextExpProgressBar.Fill) = (now, then);
        expText.Text = PercentText(then);
    }

    internal static string PercentText(float share) => share <= 0 ? "0%"
        : share >= 1 ? "100%"
        : string.Create(CultureInfo.CurrentCulture, $"{share * 100:0.####}%");

    /// <summary>
    /// Experience beyond the level is cut off at 1, and a level without a requirement gives 0
    /// instead of a division by zero.
    /// </summary>
    private static float Share(int exp, float full) => full > 0 ? Math.Min(1, exp / full) : 0;
}
