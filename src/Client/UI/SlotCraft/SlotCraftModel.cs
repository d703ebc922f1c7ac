/*
 * Turns the craft tables into text for the window. InitializeEffectDescriptions reads the group
 * table once into two lookups, one from effect to grade and one from option group to its list of
 * effects and chances; until then both lookups are empty. The static Format methods don't need
 * them and also serve the effects a slot already has. The view data carries the finished strings
 * to the scroll slot, which just copies them into its labels.
 */
using System.Globalization;

namespace Tiv;

/// <summary>The effects that can be crafted onto equipment slots, and their grades.</summary>
internal sealed class SlotCraftModel
{
    /// <summary>Chances and percentages are written in hundred-thousandths.</summary>
    private const double Share = 1e-5;

    private readonly Dictionary<int, int> _dicOptionGrade = [];
    private readonly Dictionary<int, List<SlotCraftOptionInfoViewData>> _dicEffectDesc = [];

    public void InitializeEffectDescriptions()
    {
        _dicOptionGrade.Clear();
        _dicEffectDesc.Clear();
        foreach (CGameTable.SSlotCraftGroup row in CGameTable.SlotCraftGroup.GetKeyList().Select(CGameTable.SlotCraftGroup.GetValue))
        {
            // An effect may stand in several groups. The indexer overwrites instead of throwing,
            // so the row read last decides the grade.
            _dicOptionGrade[row.EffectID] = row.Option_Grade;
            var option = new SlotCraftOptionInfoViewData(FormatEffectText(row.EffectID), FormatProbabilityText(row.Option_Prob));
            _dicEffectDesc.GetOrCreateValue(row.SlotCraft_OptionGroup_ID).Add(option);
        }
    }

    /// <summary>
    /// Hands out the stored list itself, so callers must not change it. An unknown group gives a
    /// new empty list.
    /// </summary>
    public List<SlotCraftOptionInfoViewData> GetEffectDescriptions(int group) => _dicEffectDesc.GetValueOrDefault(group) ?? [];

    /// <summary>The grade of an effect, from 1; 0 if it can't be crafted.</summary>
    public int GetOptionGrade(int effect) => _dicOptionGrade.GetValueOrDefault(effect);

    public static string FormatEffectText(int effect) =>
        CGameTable.EffectData.TryGet((uint)effect, out var row) ? FormatEffectText(row) : "";

    public static string FormatEffectText(in CGameTable.SEffectData row)
    {
        // The two speed types print Option_Rate with one decimal and without scaling. Other types
        // print Option_Value, scaled if it is a percentage: 1500 * 1e-5 * 100 gives 1.5, shown as
        // "+1.5%". Rounding to five places removes the noise of floating point.
        bool percent = row.ShowPercent == 1;
        string value = row.Option_Type is EEffectOptionType.EOT_Attack_Speed_Rate or EEffectOptionType.EOT_Run_Speed_Rate
            ? row.Option_Rate.ToString("0.0", CultureInfo.CurrentCulture)
            : (percent ? Math.Round(row.Option_Value * Share * 100, 5) : row.Option_Value).ToString(CultureInfo.CurrentCulture);
        return $"{CLocalization.GetValue(row.Option_Type)} +{value}{(percent ? "%" : "")}";
    }

    /// <summary>
    /// A chance of 12345 becomes "12.345%" and 100000 becomes "100.000%", with the separator of the
    /// current culture.
    /// </summary>
    public static string FormatProbabilityText(int chance) => string.Create(CultureInfo.CurrentCulture, $"{chance * Share * 100:F3}%");
}

internal sealed class SlotCraftOptionInfoViewData(string effectName, string probability) : CBaseScrollItem
{
    public string EffectName { get; } = effectName;
    public string Probability { get; } = probability;
}

internal sealed class CUISlotCraftEffectOptionSlot : CUIScrollSlotBase
{
    [Widget] private Label textEffectOption = null!;
    [Widget] private Label textCraftRate = null!;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is SlotCraftOptionInfoViewData option)
        {
            (textEffectOption.Text, textCraftRate.Text) = (option.EffectName, option.Probability);
        }
    }
}
