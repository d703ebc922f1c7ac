using System.Text;

namespace Tiv.Content;

/// <summary>Splits lines and values of the sources. Quotes and formulas are never split.</summary>
internal static class SourceText
{
    /// <summary>Splits a text at each separator that isn't in quotes or a formula. Several spaces in a row count as one.</summary>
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

    /// <summary>Removes a comment from a line. A comment begins with # at the start of the line or after a space, but not inside quotes.</summary>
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
        (IsQuoted(text) ? text[1..^1] : text)
            .Replace("\\\"", "\"", StringComparison.Ordinal)
            .Replace("\\n", "\n", StringComparison.Ordinal);
}
