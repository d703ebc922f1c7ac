namespace Tiv.Engine;

/// <summary>A long list; each row may have a size of its own.</summary>
public abstract class RecycledList<S, R> : RecycledArea<S, R> where S : ListSettings, new() where R : RowView
{
    /// <summary>Later rows move on; what is in view keeps its place.</summary>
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

    /// <summary>Called after a change of the count with the sizes of all rows; what is left alone stays.</summary>
    protected virtual void CollectSizes(Span<float> sizes) { }

    private protected override void CollectAll() => CollectSizes(Sizes);
}

/// <summary>Cells side by side. Every change fills all visible cells anew, because each one moves.</summary>
public abstract class RecycledGrid<S, R> : RecycledArea<S, R> where S : ListSettings, new() where R : RowView
{
    /// <summary>Cells side by side, as the present size of the view allows.</summary>
    public int CellsPerLine => Lanes;

    public override void Insert(int at, int count) => Reset(Count + Math.Max(0, count));

    public override void Remove(int at, int count) => Reset(Count - Math.Max(0, count));

    private protected override int LanesFor(float room, float cell) =>
        Settings.Columns > 0 ? Settings.Columns : (int)((room + Settings.Gap) / (Math.Max(1, cell) + Settings.Gap));
}
