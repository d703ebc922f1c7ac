using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;

namespace Tiv.Generator;

/// <summary>
/// What <c>messages.txt</c> says: the number and the fields of every message, and the records in them. The code is compared with it, so
/// that a method can't expect other fields than servers send, even if the local world makes the same mistake.
/// </summary>
internal sealed class MessageList
{
    private static readonly Regex s_line = new(@"^(?:(?<id>\d+) (?<message>\w+)|record (?<record>\w+))(?<known> =\s*(?<fields>.*))?$");

    private static readonly DiagnosticDescriptor s_fault = new("TIV001", "Messages as servers send them", "{0}", "Messages",
        DiagnosticSeverity.Error, isEnabledByDefault: true);

    /// <summary>The messages by name. The fields are null if nobody knows them.</summary>
    public SortedDictionary<string, (int Id, string? Fields)> Messages { get; } = new(StringComparer.Ordinal);

    private readonly Dictionary<string, string> _records = [];
    private readonly List<string> _faults = [];

    public static IncrementalValueProvider<MessageList> Of(IncrementalGeneratorInitializationContext context) =>
        context.AdditionalTextsProvider
            .Where(static file => Path.GetFileName(file.Path) == "messages.txt")
            .Collect()
            .Select(static (files, stop) => new MessageList(string.Concat(files.Select(file => file.GetText(stop)))));

    private MessageList(string text)
    {
        text = Regex.Replace(text, "#.*", "");
        text = Regex.Replace(text, @"\s*\n +(?=\S)", " "); // an indented line continues the one before it
        foreach (string line in text.Split('\n').Select(static line => line.TrimEnd()).Where(static line => line.Length > 0))
        {
            Match parts = s_line.Match(line);
            string fields = parts.Groups["fields"].Value;
            if (!parts.Success)
            {
                _faults.Add($"messages.txt: this line isn't understood: {line}");
            }
            else if (parts.Groups["record"].Success)
            {
                _records[parts.Groups["record"].Value] = fields;
            }
            else
            {
                Messages[parts.Groups["message"].Value] =
                    (int.Parse(parts.Groups["id"].Value), parts.Groups["known"].Success ? fields : null);
            }
        }
    }

    public void TellFaults(SourceProductionContext output) => _faults.ForEach(fault => Tell(output, null, fault));

    /// <summary>
    /// Compares the parameters of a method with the message that it reads. Whoever needs none of the fields takes none, and fields that may
    /// be missing can be left out.
    /// </summary>
    public void Compare(SourceProductionContext output, Location? place, string message, string taken)
    {
        if (Messages.TryGetValue(message, out (int Id, string? Fields) known) && taken.Length > 0
            && taken != known.Fields && known.Fields?.StartsWith(taken + ", [") != true)
        {
            Tell(output, place, $"{message} has other fields in messages.txt. There: {known.Fields ?? "none"}. Here: {taken}.");
        }
    }

    public void CompareRecord(SourceProductionContext output, Location? place, string record, string fields)
    {
        if (!_records.TryGetValue(record, out string? known) || known != fields)
        {
            Tell(output, place, $"{record} has other fields in messages.txt. There: {known ?? "no such record"}. Here: {fields}.");
        }
    }

    private static void Tell(SourceProductionContext output, Location? place, string fault) =>
        output.ReportDiagnostic(Diagnostic.Create(s_fault, place, fault));
}
