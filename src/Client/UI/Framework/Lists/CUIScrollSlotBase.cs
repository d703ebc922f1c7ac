namespace Tiv;

/// <summary>A row of a long list. It is reused for other entries as the player scrolls.</summary>
internal abstract class CUIScrollSlotBase : Base
{
    /// <summary>Shows an entry in this row; null if there is no entry for it.</summary>
    public abstract void OnUpdateViews(CBaseScrollItem? _item);

    public static void Update(RowView? row, CBaseScrollItem? item) => row?.Root.Get<CUIScrollSlotBase>()?.OnUpdateViews(item);
}

internal sealed class CBaseScrollParams : ListSettings
{
    /// <summary>If true, a row that changes its height keeps its lower edge in place.</summary>
    public bool freezeItemEndEdgeWhenResizing { get; set; }
}

internal sealed class CBaseGridParams : ListSettings;
