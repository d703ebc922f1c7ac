namespace Tiv.Content;

/// <summary>Says which line of the sources has to be mended, and why.</summary>
internal sealed class SourceFault : Exception
{
    /// <param name="line">0 for a fault of the whole file.</param>
    public SourceFault(string file, int line, string reason) : base(line > 0 ? $"{file}:{line}: {reason}" : $"{file}: {reason}") { }

    /// <summary>Several at once, so that they can be mended together.</summary>
    public SourceFault(IEnumerable<SourceFault> faults) : base(string.Join('\n', faults.Select(static fault => fault.Message).Distinct())) { }
}
