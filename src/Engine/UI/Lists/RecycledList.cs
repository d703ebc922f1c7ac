namespace Tiv.Engine;

/// <summary>A long list whose rows may differ in size.</summary>
public abstract class RecycledList<S, R> : RecycledArea<S, R> where S : ListSettings, new() where R : RowView
{
    /// <summary>Inserts rows. Later rows move on, but what is in view keeps its place.</summary>
    public override void Insert(int at, int count)
    {
        if (count > 0)
        {
            Change(Math.Clamp(at, 0, Count), count);
        }
    }

    public override void Remove(int at, int count)
    {
        count = Math.Min(count, Count - at);
        if (at >= 0 && count > 0)
        {
            Change(at, -count);
        }
    }

    public void ResizeRow(int at, float size, bool keepEnd)
    {
        if (at >= 0 && at < Count)
        {
            Resize(at, size, keepEnd);
        }
    }

    /// <summary>Called when the number of rows has changed, to set their sizes. Sizes that aren't set stay as they are.</summary>
    protected virtual void CollectSizes(Span<float> sizes) { }

    private protected override void CollectAll() => CollectSizes(Sizes);
}

/// <summary>A long grid. After every change all visible cells are filled again, because each of them moves.</summary>
public abstract class RecycledGrid<S, R> : RecycledArea<S, R> where S : ListSettings, new() where R : RowView
{
    /// <summary>The number of cells side by side at the present size of the view.</summary>
    public int CellsPerLine => Lanes;

    public override void Insert(int at, int count) => Reset(Count + Math.Max(0, count));

    public override void Remove(int at, int count) => Reset(Count - Math.Max(0, count));

    private protected override int LanesFor(float room, float cell) =>
        Settings.Columns > 0 ? Settings.Columns : (int)((room + Settings.Gap) / (Math.Max(1, cell) + Settings.Gap));
}
