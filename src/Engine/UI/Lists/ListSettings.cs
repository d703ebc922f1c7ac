namespace Tiv.Engine;

/// <summary>The settings that a template gives to a list or grid.</summary>
public class ListSettings : ICopied
{
    /// <summary>The hidden node from which all rows are copied.</summary>
    public Node? Row { get; set; }
    public float Gap { get; set; }
    public Sides Padding { get; set; }

    /// <summary>The number of cells side by side in a grid; 0 means as many as fit.</summary>
    public int Columns { get; set; }

    public object CopyFor(Func<EngineObject, EngineObject> inCopy)
    {
        var copy = (ListSettings)MemberwiseClone();
        copy.Row = Row is null ? null : (Node)inCopy(Row);
        return copy;
    }
}

/// <summary>A visible row or cell. When it is scrolled out of view, it is used again for another position.</summary>
public class RowView
{
    public required Node Root { get; init; }
    public int At { get; internal set; }
}
