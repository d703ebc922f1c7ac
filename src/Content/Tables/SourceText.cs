using System.Text;

namespace Tiv.Content;

/// <summary>Takes lines and values of the sources apart. Quotes and formulas hold together what stands in them.</summary>
internal static class SourceText
{
    /// <summary>Cuts at each separator that stands free; a blank also parts at several in a row.</summary>
    public static List<string> Split(string text, char separator)
    {
        List<string> parts = [];
        var part = new StringBuilder();
        bool quoted = false;
        int braces = 0;
        for (int at = 0; at < text.Length; at++)
        {
            char letter = text[at];
            if (letter == '\\' && at + 1 < text.Length)
            {
                part.Append(letter).Append(text[++at]);
                continue;
            }
            quoted ^= letter == '"';
            braces += quoted ? 0 : letter == '{' ? 1 : letter == '}' ? -1 : 0;
            if (letter == separator && !quoted && braces == 0)
            {
                parts.Add(part.ToString().Trim());
                part.Clear();
            }
            else
            {
                part.Append(letter);
            }
        }
        parts.Add(part.ToString().Trim());
        if (separator == ' ')
        {
            parts.RemoveAll(static empty => empty.Length == 0);
        }
        return parts;
    }

    /// <summary>A comment begins at the start of the line or after a blank, never inside quotes.</summary>
    public static string WithoutComment(string line)
    {
        bool quoted = false;
        for (int at = 0; at < line.Length; at++)
        {
            if (line[at] == '\\')
            {
                at++;
            }
            else if (line[at] == '"')
            {
                quoted = !quoted;
            }
            else if (line[at] == '#' && !quoted && (at == 0 || char.IsWhiteSpace(line[at - 1])))
            {
                return line[..at].TrimEnd();
            }
        }
        return line.TrimEnd();
    }

    public static bool IsQuoted(string text) => text.Length >= 2 && text[0] == '"' && text[^1] == '"';

    public static string Plain(string text) =>
        (IsQuoted(text) ? text[1..^1] : text).Replace("\\\"", "\"", StringComparison.Ordinal).Replace("\\n", "\n", StringComparison.Ordinal);
}
