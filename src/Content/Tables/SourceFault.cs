namespace Tiv.Content;

/// <summary>An error in the sources, with its file, its line and the reason.</summary>
internal sealed class SourceFault : Exception
{
    /// <param name="line">0 if the error concerns the whole file.</param>
    public SourceFault(string file, int line, string reason) : base(line > 0 ? $"{file}:{line}: {reason}" : $"{file}: {reason}") { }

    /// <summary>Joins several errors, so that all can be corrected at once.</summary>
    public SourceFault(IEnumerable<SourceFault> faults)
        : base(string.Join('\n', faults.Select(static fault => fault.Message).Distinct())) { }
}
