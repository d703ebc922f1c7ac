namespace Tiv.Content;

/// <summary>A value as it is written in the sources.</summary>
internal readonly record struct SourceValue(string Text, int Line);

/// <summary>A row of the sources. Values that it lacks are taken from the defaults of its block.</summary>
internal sealed record SourceRow(string File, int Line, string[] Keys, string? Label, Dictionary<string, SourceValue> Values)
{
    /// <summary>The number that formulas call n: the last key of the row.</summary>
    public string LastKey => Keys.Length == 0 ? "0" : Keys[^1];

    /// <summary>The text of a column; empty if there is none.</summary>
    public string this[string column] => Values.TryGetValue(column, out SourceValue value) ? value.Text : "";

    /// <summary>Converts the text of a column. If that fails, the error names the line.</summary>
    public T Read<T>(string column, Func<string, T> read)
    {
        try
        {
            return read(this[column]);
        }
        catch (Exception fault) when (fault is FormatException or IndexOutOfRangeException)
        {
            throw Fault(Line, $"column {column}: {fault.Message}");
        }
    }

    public SourceFault Fault(int line, string reason) => new(File, line, reason);
}
