using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>
/// A column of a table. The order of the declarations is the order of the cells; those of a base class come first.
/// On a property that can only be set, the text of the cell is taken apart there.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
internal sealed class CellAttribute([CallerLineNumber] int line = 0) : Attribute
{
    public int Line { get; } = line;

    /// <summary>Cells, or groups of cells, of a list.</summary>
    public int Count { get; set; }

    /// <summary>The member that tells the count; it stands before the list or in the configuration.</summary>
    public string? CountOf { get; set; }

    /// <summary>Entries of 0 are left out of the list.</summary>
    public bool NonZero { get; set; }

    /// <summary>The cell holds the key of a name.</summary>
    public bool LocalName { get; set; }

    /// <summary>Whole thousandths.</summary>
    public bool Scale { get; set; }

    /// <summary>Members of the enumeration are named.</summary>
    public bool Names { get; set; }

    /// <summary>Unused cells before this one.</summary>
    public int Skip { get; set; }

    /// <summary>Older rows end before this cell.</summary>
    public bool Optional { get; set; }
}
