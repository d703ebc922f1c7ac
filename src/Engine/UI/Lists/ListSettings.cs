namespace Tiv.Engine;

/// <summary>What a template sets for a recycling list or grid.</summary>
public class ListSettings : ICopied
{
    /// <summary>Hidden; every row is a copy of it.</summary>
    public Node? Row { get; set; }
    public float Gap { get; set; }
    public Sides Padding { get; set; }

    /// <summary>Cells side by side in a grid; 0 for as many as fit.</summary>
    public int Columns { get; set; }

    public object CopyFor(Func<EngineObject, EngineObject> inCopy)
    {
        var copy = (ListSettings)MemberwiseClone();
        copy.Row = Row is null ? null : (Node)inCopy(Row);
        return copy;
    }
}

/// <summary>One visible row or cell; used again for another position when it scrolls out.</summary>
public class RowView
{
    public required Node Root { get; init; }
    public int At { get; internal set; }
}
