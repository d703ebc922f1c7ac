/*
 * Shows one journey as a row and passes it to a handler when tapped. Show stores both the journey
 * and the handler, which the click subscribed in OnCreate reads later, so a row can be shown again
 * without subscribing twice.
 */
using System.Globalization;

namespace Tiv;

/// <summary>A journey in a list, with its number and an icon of its kind.</summary>
internal sealed class CUIWorldMapLocalSlot : CUIBase
{
    [Widget] private UIButton m_btnShowMap = null!;
    [Widget] private Picture m_imgCover = null!;
    [Widget] private Node m_imgSelect = null!;
    [Widget] private Label m_txtName = null!;
    /// <summary>
    /// Does nothing until Show sets a handler, so an early tap needs no null check.
    /// </summary>
    private Action<CGameTable.SWarpData> _touched = static _ => { };

    public CGameTable.SWarpData WarpData { get; private set; } = null!;

    public bool Select
    {
        set => m_imgSelect.ActiveSelf = value;
    }

    /// <summary>Text that replaces number and name.</summary>
    public string Text
    {
        set => m_txtName.Text = value;
    }

    public void Show(CGameTable.SWarpData warp, Action<CGameTable.SWarpData> touched)
    {
        WarpData = warp;
        _touched = touched;
        Select = false;
        NAME = $"Way{warp.Index}";
        // The journey must be numbered before this, as the text is not renewed later. Number 7
        // gives "07.", and 123 keeps its three digits.
        m_txtName.Text = string.Create(CultureInfo.CurrentCulture, $"{warp.m_nNumber:00}. {warp.Name}");
        m_imgCover.Sprite = CUIWorldMapWarpIcon.Sign(warp.WorldMapType);
    }

    protected override void OnCreate() => m_btnShowMap.Clicked.Add(() => _touched(WarpData));
}
