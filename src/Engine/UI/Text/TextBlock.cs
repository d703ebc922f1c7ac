using System.Globalization;
using System.Text;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Tiv.Engine;

/// <summary>A text broken into lines. It is measured in units of the canvas, whatever the scale.</summary>
internal sealed class TextBlock
{
    /// <summary>How many times as long as the line above the last line may become when it takes over a word from it.</summary>
    private const float Stump = 1.5f;

    private readonly List<(int From, TextLook Look)> _looks = [];

    internal readonly record struct Placed(Fonts.FontFace Face, ushort Glyph,
        float Size, float X, int Line, Color? Color, int Index, bool Leftwards = false);

    /// <summary>A line of text. Its baseline is measured downwards from the top of the text.</summary>
    internal readonly record struct Line(float Width, float Baseline, int Start, int End);

    public List<Placed> Glyphs { get; } = [];
    public List<Line> Lines { get; } = [];
    public Vector2 Size { get; private set; }
    public string Plain { get; private set; } = "";

    /// <summary>
    /// The width of the longest word; a narrower text would have to split it. Only valid if the text hasn't been broken
    /// into lines.
    /// </summary>
    public float LongestWord
    {
        get
        {
            float longest = 0;
            foreach (Line line in Lines)
            {
                int word = line.Start;
                for (int at = word + 1; at < line.End; at++)
                {
                    if (at == line.End - 1 || MayBreak(Glyphs[at - 1].Index, Glyphs[at].Index))
                    {
                        longest = Math.Max(longest, Width(word, at));
                        word = at;
                    }
                }
            }
            return longest;
        }
    }

    public void Set(string text, string family, TextLook look, float maxWidth, float lineHeight, bool rich)
    {
        Glyphs.Clear();
        Lines.Clear();
        _looks.Clear();
        _looks.Add((0, look));
        Plain = rich ? RichText.Parse(text, look, _looks) : RichText.Unquote(text);
        float top = 0;
        float widest = 0;
        int start = 0;
        while (start <= Plain.Length)
        {
            int end = Plain.IndexOf('\n', start);
            end = end < 0 ? Plain.Length : end;
            Paragraph(family, start, end, maxWidth, lineHeight, rich, ref top, ref widest);
            start = end + 1;
        }
        Size = new Vector2(widest, top);
    }

    private void Paragraph(string family, int start, int end, float maxWidth, float lineHeight, bool even, ref float top, ref float widest)
    {
        int firstGlyph = Glyphs.Count;
        Shape(family, start, end);
        int lineStart = firstGlyph;
        do
        {
            int next = Break(lineStart, maxWidth);
            // not in fields where the player types, because words would jump between the lines
            next = even ? Accompany(lineStart, next, maxWidth) : next;
            float width = Width(lineStart, next);
            TurnLeftwards(lineStart, next);
            float left = lineStart < Glyphs.Count ? Glyphs[lineStart].X : 0;
            float size = _looks[0].Look.Size;
            float ascent = 0;
            float descent = 0;
            for (int i = lineStart; i < next; i++)
            {
                Placed glyph = Glyphs[i];
                size = Math.Max(size, glyph.Size);
                ascent = Math.Max(ascent, glyph.Face.Ascent * glyph.Size);
                descent = Math.Max(descent, glyph.Face.Descent * glyph.Size);
                Glyphs[i] = glyph with { X = glyph.X - left, Line = Lines.Count };
            }
            if (ascent == 0)
            {
                Fonts.FontFace face = Fonts.Face(family, _looks[0].Look.Bold);
                (ascent, descent) = (face.Ascent * size, face.Descent * size);
            }
            float height = size * lineHeight;
            Lines.Add(new Line(width, top + (height - ascent - descent) / 2 + ascent, lineStart, next));
            top += height;
            widest = Math.Max(widest, width);
            lineStart = next;
        }
        while (lineStart < Glyphs.Count);
    }

    /// <summary>Places all letters of a paragraph on one line, before it is broken.</summary>
    private void Shape(string family, int start, int end)
    {
        float x = 0;
        for (int at = start; at < end;)
        {
            TextLook look = LookAt(at);
            if (IsJoined(Plain[at]))
            {
                at = ShapeJoined(family, at, end, look, ref x);
                continue;
            }
            Rune.DecodeFromUtf16(Plain.AsSpan(at, end - at), out Rune character, out int length);
            Fonts.FontFace face = Fonts.For(Fonts.Face(family, look.Bold), character, look.Bold);
            ushort glyph = face.Glyph(character);
            float width = IsInvisible(character) ? 0 : face.Width(glyph) * look.Size;
            Glyphs.Add(new Placed(face, glyph, look.Size, x, 0, look.Color, at));
            x += width;
            at += length;
        }
        Glyphs.Add(new Placed(Fonts.Face(family, false), 0, 0, x, 0, null, end)); // marks the end of the paragraph
    }

    /// <summary>Places letters of scripts in which letters are joined or stacked, so that adding up widths isn't enough.</summary>
    private int ShapeJoined(string family, int start, int end, TextLook look, ref float x)
    {
        Rune.DecodeFromUtf16(Plain.AsSpan(start, end - start), out Rune first, out _);
        Fonts.FontFace face = Fonts.For(Fonts.Face(family, look.Bold), first, look.Bold);
        int stop = start;
        for (int at = start; at < end && LookAt(at) == look && Belongs(Plain[at]); at++)
        {
            stop = IsJoined(Plain[at]) || at == end - 1 ? at + 1 : stop;
        }
        using var shaper = new SKShaper(face.Typeface);
        using var font = new SKFont(face.Typeface, look.Size) { LinearMetrics = true, Subpixel = true };
        using var letters = new HarfBuzzSharp.Buffer();
        letters.AddUtf16(Plain.AsSpan(start, stop - start)); // positions then count as in the text
        letters.GuessSegmentProperties();
        SKShaper.Result shaped = shaper.Shape(letters, font);
        bool leftwards = letters.Direction == HarfBuzzSharp.Direction.RightToLeft;
        int count = shaped.Codepoints.Length;
        for (int i = 0; i < count; i++)
        {
            int from = leftwards ? count - 1 - i : i;
            float at = !leftwards ? shaped.Points[from].X : i == 0 ? 0 : shaped.Width - shaped.Points[from + 1].X;
            Glyphs.Add(new Placed(face, (ushort)shaped.Codepoints[from], look.Size, x + at, 0, look.Color,
                start + (int)shaped.Clusters[from], leftwards));
        }
        x += shaped.Width;
        return stop;

        bool Belongs(char c) => IsJoined(c) || (IsBetween(c) && face.Glyph(new Rune(c)) != 0);
    }

    /// <summary>Reverses the parts of a line that are read from right to left. Lines are broken before that, in the order of reading.</summary>
    private void TurnLeftwards(int from, int end)
    {
        while (end > from && Glyphs[end - 1].Leftwards && Plain[Glyphs[end - 1].Index] == ' ')
        {
            end--; // spaces at the end of a line stay where they are
        }
        for (int start = from; start < end; start++)
        {
            int stop = start;
            while (stop < end && Glyphs[stop].Leftwards)
            {
                stop++;
            }
            if (stop > start)
            {
                float sum = Glyphs[start].X + Glyphs[stop].X;
                Placed[] turned = [.. Enumerable.Range(start, stop - start).Select(i => Glyphs[i] with { X = sum - Right(i) }).Reverse()];
                turned.CopyTo(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Glyphs)[start..]);
                start = stop;
            }
        }
    }

    /// <summary>Finds the first letter of the next line.</summary>
    private int Break(int from, float maxWidth)
    {
        float left = Glyphs[from].X;
        int last = Glyphs.Count - 1; // the mark for the end of the paragraph
        if (Glyphs[last].X - left <= maxWidth + 0.01f)
        {
            return Glyphs.Count;
        }
        int good = -1;
        int at = from + 1;
        for (; at < last && Right(at - 1) - left <= maxWidth + 0.01f; at++)
        {
            if (MayBreak(Glyphs[at - 1].Index, Glyphs[at].Index))
            {
                good = at;
            }
        }
        return good > from ? good : Math.Max(from + 1, at - 1);
    }

    /// <summary>Moves a word to the last line if that would hold only a single one, unless the line above became too short by it.</summary>
    private int Accompany(int from, int next, float maxWidth)
    {
        int last = Glyphs.Count - 1;
        if (next >= last || Enumerable.Range(next + 1, last - next - 1).Any(at => MayBreak(Glyphs[at - 1].Index, Glyphs[at].Index)))
        {
            return next;
        }
        int word = next - 1;
        while (word > from && !MayBreak(Glyphs[word - 1].Index, Glyphs[word].Index))
        {
            word--;
        }
        float joined = Glyphs[last].X - Glyphs[word].X;
        return joined <= maxWidth && joined <= Stump * (Glyphs[word].X - Glyphs[from].X) ? word : next;
    }

    /// <summary>The width of a line without the spaces at its end.</summary>
    private float Width(int from, int next)
    {
        int visible = Math.Min(next, Glyphs.Count - 1);
        while (next < Glyphs.Count && visible > from + 1 && Plain[Glyphs[visible - 1].Index] == ' ')
        {
            visible--;
        }
        return Glyphs[visible].X - Glyphs[from].X;
    }

    private float Right(int glyph) => Glyphs[glyph + 1].X;

    private bool MayBreak(int before, int after)
    {
        char a = Plain[before];
        char b = Plain[after];
        return a is ' ' or '-' && b != ' '
            || a == '/' && b != ' ' && !char.IsAsciiDigit(b)
            || IsIdeograph(a) && !IsClosing(b)
            || IsIdeograph(b) && a != ' ' && !IsOpening(a);
    }

    private TextLook LookAt(int index)
    {
        int at = _looks.Count - 1;
        while (at > 0 && _looks[at].From > index)
        {
            at--;
        }
        return _looks[at].Look;
    }

    private static bool IsInvisible(Rune character) =>
        Rune.GetUnicodeCategory(character) is UnicodeCategory.Control or UnicodeCategory.Format;
    private static bool IsIdeograph(char c) => c is >= '\u3040' and <= '\u30FF' or >= '\u3400' and <= '\u9FFF';
    private static bool IsBetween(char c) => c == ' ' || char.IsPunctuation(c);
    private static bool IsClosing(char c) => "、。，．）」』】！？,.!?)]".Contains(c);
    private static bool IsOpening(char c) => "（「『【([".Contains(c);

    /// <summary>Whether letters of this script are joined or stacked: Arabic, Hebrew, the scripts of India and of Southeast Asia.</summary>
    private static bool IsJoined(char c) =>
        c is >= '\u0590' and <= '\u109F'
            or >= '\u1780' and <= '\u17FF'
            or >= '\uFB1D' and <= '\uFDFF'
            or >= '\uFE70' and <= '\uFEFE';
}
