using System.Globalization;
using System.Text;

namespace Tiv.Engine;

/// <summary>The size, weight and colour of a part of a text.</summary>
internal readonly record struct TextLook(float Size, bool Bold, Color? Color);

/// <summary>
/// Removes the marks from a text: color (a name, or six or eight digits), size and b. Everything else in angle brackets
/// stays as it is.
/// </summary>
public static class RichText
{
    private const char Less = '\uE03C';

    private static readonly Dictionary<string, Color> s_names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White, ["black"] = Color.Black, ["red"] = new(1, 0, 0),
        ["green"] = new(0, 0.5f, 0), ["blue"] = new(0, 0, 1), ["yellow"] = new(1, 0.92f, 0.016f),
        ["orange"] = new(1, 0.65f, 0), ["cyan"] = new(0, 1, 1), ["aqua"] = new(0, 1, 1),
        ["lime"] = new(0, 1, 0), ["grey"] = new(0.5f, 0.5f, 0.5f), ["silver"] = new(0.75f, 0.75f, 0.75f),
    };

    /// <summary>Protects text from outside the game: marks in it have no effect and are shown as they were written.</summary>
    public static string Quote(string words) => words.Replace('<', Less);

    /// <summary>Turns protected text back into what was written, for uses other than labels.</summary>
    public static string Unquote(string text) => text.Replace(Less, '<');

    /// <summary>Returns the text without marks, and adds to the list where each new look begins.</summary>
    internal static string Parse(string text, TextLook look, List<(int From, TextLook Look)> looks)
    {
        looks.Clear();
        looks.Add((0, look));
        if (!text.Contains('<'))
        {
            return Unquote(text);
        }
        var plain = new StringBuilder(text.Length);
        var open = new Stack<(string Mark, TextLook Before)>();
        for (int i = 0; i < text.Length; i++)
        {
            int end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end < 0 || !Take(text.AsSpan(i + 1, end - i - 1), ref look, open))
            {
                plain.Append(text[i]);
                continue;
            }
            i = end;
            if (looks[^1].From == plain.Length)
            {
                looks[^1] = (plain.Length, look);
            }
            else
            {
                looks.Add((plain.Length, look));
            }
        }
        return Unquote(plain.ToString());
    }

    private static bool Take(ReadOnlySpan<char> mark, ref TextLook look, Stack<(string, TextLook)> open)
    {
        if (mark is "b")
        {
            open.Push(("b", look));
            look = look with { Bold = true };
            return true;
        }
        if (mark.StartsWith("color=") && TryColor(mark[6..].Trim('"'), out Color color))
        {
            open.Push(("color", look));
            look = look with { Color = color };
            return true;
        }
        if (mark.StartsWith("size=")
            && float.TryParse(mark[5..].Trim('"'), NumberStyles.Float, CultureInfo.InvariantCulture, out float size)
            && size is > 0 and < 200)
        {
            open.Push(("size", look));
            look = look with { Size = size };
            return true;
        }
        if (mark is "/b" or "/color" or "/size")
        {
            if (open.TryPeek(out (string Mark, TextLook Before) last) && mark[1..].SequenceEqual(last.Mark))
            {
                look = open.Pop().Item2;
            }
            return true;
        }
        return false;
    }

    private static bool TryColor(ReadOnlySpan<char> text, out Color color) =>
        Color.TryParse(text, out color) || s_names.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color);
}
