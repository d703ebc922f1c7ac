/*
 * Lists soul grades one row each: SetScrollView rebuilds the list and marks the present grade, and
 * SoulEnchantStatItem writes the effects and the chance with the formatting of EnchantStats.
 */
namespace Tiv;

/// <summary>The grades that a soul can reach, with their effects and chances.</summary>
internal sealed class SoulEnchantStatScrollView : CUIBase
{
    [Widget] private CUIListView scrollRect = null!;

    /// <param name="present">The grade that the soul has now; 0 for none.</param>
    public void SetScrollView(List<CGameTable.SSoulEnchantData> soulEnchantStats, int present)
    {
        // Rows of an earlier call would otherwise stay above the new ones.
        scrollRect.ReleaseAllObject();
        soulEnchantStats.ForEach(grade => scrollRect.AddObject<SoulEnchantStatItem>().SetData(grade, grade.Grade == present));
    }

    public void Open() => ACTIVE = true;
    public void Close() => ACTIVE = false;
}

internal sealed class SoulEnchantStatItem : CUIBase
{
    private const float Thousandth = 0.001f;

    /// <summary>One label for each effect of a grade.</summary>
    [Widget] private List<Label> statNameTexts = [];
    [Widget] private Label percentText = null!;
    [Widget] private Label _grade = null!;
    [Widget] private Node _present = null!;

    /// <summary>
    /// An id without a table row gives an empty text, because Effects leaves it out.
    /// </summary>
    public static string GetEffectName(uint effectID) => EnchantStats.Effects([effectID]).Select(static effect =>
        $"{CLocalization.GetValue(effect.Option_Type)} +{EnchantStats.ValueText(effect)}").FirstOrDefault("");

    public void SetData(CGameTable.SSoulEnchantData soulEnchantStat, bool present)
    {
        // The number of labels is fixed: those beyond the grade's effects are emptied and hidden,
        // and effects beyond the labels aren't shown.
        for (int line = 0; line < statNameTexts.Count; line++)
        {
            statNameTexts[line].Node.ActiveSelf = line < soulEnchantStat.EffectIDs.Count;
            statNameTexts[line].Text = line < soulEnchantStat.EffectIDs.Count ? GetEffectName(soulEnchantStat.EffectIDs[line]) : "";
        }
        _grade.Text = $"{soulEnchantStat.Grade}";
        _present.ActiveSelf = present;
        // The chance is stored in thousandths of a percent, so 45000 stands for 45%.
        percentText.Text = $"{StringHelper.DecimalPlace(soulEnchantStat.SuccessProb * Thousandth)}%";
    }
}
