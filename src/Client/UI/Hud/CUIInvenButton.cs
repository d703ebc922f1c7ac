/*
 * Compares the bag's counts with the last ones shown in each frame, and redraws bar, percentage
 * and colour only when they differ.
 */
using System.Globalization;

namespace Tiv;

/// <summary>The button of the bag, which shows how full the bag is.</summary>
internal sealed class CUIInvenButton : CUIBase
{
    private const float Heavy = 0.7f;

    [Widget] private Picture m_imgBar = null!;
    [Widget] private Label m_txtRatio = null!;
    /// <summary>
    /// Starts with counts that no bag has, so the first frame draws even an empty one.
    /// </summary>
    private (int Held, int Places) _shown = (-1, -1);

    protected override void OnFrame()
    {
        (int Held, int Places) now = (CNetData.s_Instance.InventoryCurCount, CNetData.s_Instance.InventoryMaxCount);
        if (now != _shown)
        {
            _shown = now;
            InvenCountCheck();
        }
    }

    private void InvenCountCheck()
    {
        // 45 of 60 gives 0.75, shown as 75% in amber. 66 of 60 gives 110% in the badge colour with
        // the bar held at full. A bag without places counts as empty.
        float ratio = _shown.Places > 0 ? (float)_shown.Held / _shown.Places : 0;
        m_imgBar.Fill = Math.Min(1, ratio);
        m_txtRatio.Text = ratio.ToString("0%", CultureInfo.CurrentCulture);
        m_imgBar.Color = m_txtRatio.Color = Theme.Current.Color(ratio >= 1 ? "badge" : ratio >= Heavy ? "amber" : "text.value");
    }
}
