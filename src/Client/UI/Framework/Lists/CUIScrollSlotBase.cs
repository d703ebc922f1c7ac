namespace Tiv;

/// <summary>A row of a long list. It is used for one thing after another.</summary>
internal abstract class CUIScrollSlotBase : Base
{
    /// <summary>Null when there is nothing for the row.</summary>
    public abstract void OnUpdateViews(CBaseScrollItem? _item);

    public static void Update(RowView? row, CBaseScrollItem? item) => row?.Root.Get<CUIScrollSlotBase>()?.OnUpdateViews(item);
}

internal sealed class CBaseScrollParams : ListSettings
{
    /// <summary>A row that grows does so upwards.</summary>
    public bool freezeItemEndEdgeWhenResizing { get; set; }
}

internal sealed class CBaseGridParams : ListSettings;
