namespace Tiv.Content;

/// <summary>A value as it stands in the sources.</summary>
internal readonly record struct SourceValue(string Text, int Line);

/// <summary>A row of the sources with the values of its block's defaults.</summary>
internal sealed record SourceRow(string File, int Line, string[] Keys, string? Label, Dictionary<string, SourceValue> Values)
{
    /// <summary>The number that formulas call n.</summary>
    public string LastKey => Keys.Length == 0 ? "0" : Keys[^1];

    /// <summary>Empty where nothing is written.</summary>
    public string this[string column] => Values.TryGetValue(column, out SourceValue value) ? value.Text : "";

    /// <summary>What can't be read is told with its line.</summary>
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
