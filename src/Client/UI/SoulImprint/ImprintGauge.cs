using System.Globalization;

namespace Tiv;

/// <summary>The state of an imprint: how many steps were taken, the highest value that they could have given, and the value that they have given.</summary>
internal sealed class ImprintGauge
{
    private readonly CGameTable.SPointConsumptionData[] _steps;
    private readonly bool _percent;

    public ImprintGauge(CGameTable.SSoulImprintData row)
    {
        Row = row;
        _steps = StepsOf(row.PointConsumption);
        _percent = IsPercent(row.Option_Type);
        CNetData.CSoulImprintInfo? known = CNetData.s_Instance.m_mySoulImprintInfoData.Find(entry => entry.m_nIndex == row.Index);
        Count = known?.m_nImprintCount ?? 0;
        Value = known?.m_nImprintValue ?? 0;
        Points = known?.m_nUsedPoint ?? 0;
        IsLocked = known?.isLock ?? false;
    }

    public CGameTable.SSoulImprintData Row { get; }

    /// <summary>The tracks of the animal that the imprint belongs to.</summary>
    public CGameTable.SItemData? Track => CGameTable.ItemData.GetKeyList()
        .Select(CGameTable.ItemData.GetValue)
        .FirstOrDefault(item => (int)(item?.ItemSubType ?? 0) == Row.ItemSub_Type);
    public int Count { get; }
    public int Value { get; }
    public int Points { get; }
    public bool IsLocked { get; }

    /// <summary>The highest value that all steps together can give.</summary>
    public int Total => Reached(int.MaxValue);
    public bool IsFull => Value >= Total;
    public bool IsWorn => Count >= Row.Max_Count;
    public string Name => CLocalization.GetValue(Row.Status_Name_Local);

    /// <summary>The next step; null after the last one.</summary>
    public CGameTable.SPointConsumptionData? Next => Array.Find(_steps, step => step.Count == Count + 1);
    public CGameTable.SPointConsumptionData? Last => Array.Find(_steps, step => step.Count == Count);
    public float Share => Value < 1 ? 0 : (float)Value / Total;

    public static CGameTable.SPointConsumptionData[] StepsOf(int group) =>
        [.. CGameTable.PointConsumptionData.GetKeyList()
            .Select(CGameTable.PointConsumptionData.GetValue)
            .OfType<CGameTable.SPointConsumptionData>()
            .Where(step => step.Group == group)];

    /// <summary>The highest value that this number of steps can give.</summary>
    public int Reached(int count) => _steps.Where(step => step.Count <= count).Sum(static step => step.Status_Max);
    public float ReachedShare(int count) => (float)Reached(count) / Total;

    public string Text(int value) => _percent
        ? string.Create(CultureInfo.CurrentCulture, $"{value * 0.001f:F1}%")
        : StringHelper.GroupSeparator(value);
    public string MostText(int count) => _percent
        ? CLocalization.Format("SoulImprint_MAX_Value_Per", Reached(count) * 0.001f)
        : CLocalization.Format("SoulImprint_MAX_Value", StringHelper.GroupSeparator(Reached(count)));

    private static bool IsPercent(EEffectOptionType type) =>
        CGameTable.EffectData.GetKeyList()
            .Select(CGameTable.EffectData.GetValue)
            .FirstOrDefault(effect => effect.Option_Type == type).ShowPercent != 0;
}
