using System.Diagnostics;
using System.Text;

namespace Tiv.Engine;

/// <summary>Paints digits, signs and Latin letters in the sizes of the theme ahead of time, so that most texts need no new glyphs.</summary>
internal static class UsualGlyphs
{
    private const string Digits = "0123456789,.:/%+-";
    private const string Letters = "etaoinsrhldcumfpgwybvkxjqz'!?()ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    private static readonly TimeSpan TimeEachFrame = TimeSpan.FromMilliseconds(2);

    private static IEnumerator<Rune>? _left;
    private static (float Scale, int Version) _for;

    public static void Paint(float scale)
    {
        if (_for != (scale, Atlas.Version))
        {
            _for = (scale, Atlas.Version);
            _left = PaintAll(scale).GetEnumerator();
        }
        long start = Stopwatch.GetTimestamp();
        while (_left != null && Stopwatch.GetElapsedTime(start) < TimeEachFrame)
        {
            _left = _left.MoveNext() ? _left : null;
        }
    }

    private static IEnumerable<Rune> PaintAll(float scale)
    {
        TextStyle[] styles = [.. Theme.Current.Texts.DistinctBy(static style => (style.Size, style.Font, style.Bold))];
        foreach (Rune character in (Digits + Letters).EnumerateRunes())
        {
            foreach (TextStyle style in styles)
            {
                Fonts.FontFace face = Fonts.For(Fonts.Face(style.Font, style.Bold), character, style.Bold);
                Glyphs.Prepare(face, face.Glyph(character), style.Size * scale, 0);
                if (Digits.Contains((char)character.Value))
                {
                    // with an outline, as on top of pictures
                    Glyphs.Prepare(face, face.Glyph(character), style.Size * scale, Label.UsualOutline * scale);
                }
                yield return character;
            }
        }
    }
}
