using System.Globalization;

namespace Tiv;

/// <summary>A primary stat and the values that depend on it. They show what the points that are being tried out would change.</summary>
internal sealed class CUIStatViewerSlot : CUIBase
{
    private const float MagicLimit = 100;

    [Widget] private CUIStatViewerSlotElement m_First = null!;
    [Widget] private CUIListView m_trContent = null!;
    private readonly List<(EEffectOptionType Option, CUIStatViewerSlotElement Line)> _lines = [];
    private EUI_Stat _stat;

    public void SetSlot(EUI_Stat stat, List<EEffectOptionType> options)
    {
        _stat = stat;
        _lines.Clear();
        m_trContent.ReleaseAllObject();
        foreach (EEffectOptionType option in options)
        {
            _lines.Add((option, m_trContent.AddObject<CUIStatViewerSlotElement>()));
        }
    }

    public void SetStatChangeInfo(EPlayerClass playerClass, int[] invested, int[] more)
    {
        Write(m_First, (EEffectOptionType)((int)_stat + 1), more[(int)_stat]);
        foreach ((EEffectOptionType option, CUIStatViewerSlotElement line) in _lines)
        {
            Write(line, option, StatPreview.Gain(playerClass, option, invested, more));
        }
    }

    private static void Write(CUIStatViewerSlotElement line, EEffectOptionType option, float gain)
    {
        CUIStatInfoPanel.GetCharOptionValue(option, null, out float now, _blUseBattlePower: false);
        float then = MathF.Round(now + gain, 3);
        then = option == EEffectOptionType.EOT_Min_Magic_Atk_Rate ? Math.Min(then, MagicLimit) : then;
        line.SetData(option, now, then);
        line.SetPassing(StatPreview.Passing(option), StatPreview.IsPercent(option));
    }
}

internal sealed class CUIStatViewerSlotElement : CUIBase
{
    private const float Least = 0.05f;

    [Widget] private Label m_txtStatName = null!;
    [Widget] private Label m_txtStatData = null!;
    [Widget] private Label m_txtAddedData = null!;
    [Widget] private Label _passing = null!;

    /// <summary>Shows a value and its change. Values that aren't percentages are rounded down to whole numbers before they are compared.</summary>
    public void SetData(EEffectOptionType option, float now, float then)
    {
        bool percent = StatPreview.IsPercent(option);
        float change = percent ? then - now : MathF.Truncate(then) - MathF.Truncate(now);
        m_txtStatName.Text = CLocalization.GetValue(option);
        string meaning = $"Hint_{option}";
        Node.Get<HintArea>()?.Hint = CLocalization.IsExist(meaning) ? meaning : "";
        m_txtStatData.Text = Text(then, percent);
        m_txtAddedData.Text = Math.Abs(change) < Least ? "" : (change > 0 ? "▲" : "▼") + Text(Math.Abs(change), percent);
        m_txtAddedData.Color = Theme.Current.Color(change > 0 ? "good" : "bad");
    }

    /// <summary>Shows the part that comes from temporary effects, such as "+40.0% for now". Otherwise its end would look like a loss of points.</summary>
    public void SetPassing(float gain, bool percent) => _passing.Text = Math.Abs(gain) < (percent ? Least : 1) ? ""
        : CLocalization.Format("text_ci_passing", (gain > 0 ? "+" : "") + Text(gain, percent));

    /// <summary>For example "Health +4"; empty if the gain is too small to be seen.</summary>
    public static string Gain(EEffectOptionType option, float gain) => gain < Least
        ? ""
        : $"{CLocalization.GetValue(option)} +{Text(gain, StatPreview.IsPercent(option))}";

    private static string Text(float value, bool percent) =>
        percent
            ? string.Create(CultureInfo.CurrentCulture, $"{value:0.0}%")
            : StringHelper.GroupSeparator((long)value);
}
