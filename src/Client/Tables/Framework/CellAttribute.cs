using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>
/// Marks a column of a table. Cells are read in the order of the declarations, those of the base class first. A property with only
/// a setter converts the cell's content.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
internal sealed class CellAttribute([CallerLineNumber] int line = 0) : Attribute
{
    public int Line { get; } = line;

    /// <summary>The number of entries in a list, each with its own cells.</summary>
    public int Count { get; set; }

    /// <summary>The member with the number of entries. It is read before the list, or is part of the configuration.</summary>
    public string? CountOf { get; set; }

    /// <summary>True to leave out entries that are 0.</summary>
    public bool NonZero { get; set; }

    /// <summary>True if the cell has the key of a name.</summary>
    public bool LocalName { get; set; }

    /// <summary>True if the number is in thousandths.</summary>
    public bool Scale { get; set; }

    /// <summary>True if the cell has the name of an enumeration's member.</summary>
    public bool Names { get; set; }

    /// <summary>The number of unused cells before this one.</summary>
    public int Skip { get; set; }

    /// <summary>True if the cell may be missing at the end of older rows.</summary>
    public bool Optional { get; set; }
}
