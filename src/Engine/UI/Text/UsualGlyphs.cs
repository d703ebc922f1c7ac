/*
 * Spreads the painting of expected glyphs over many calls: Paint keeps an enumerator over PaintAll
 * and moves it on for about two milliseconds each time, until it runs out, or starts it over when
 * the scale or the atlas version has changed.
 */
using System.Diagnostics;
using System.Text;

namespace Tiv.Engine;

/// <summary>Paints digits, signs and Latin letters in the sizes of the theme ahead of time, so that most texts need no new glyphs.</summary>
internal static class UsualGlyphs
{
    private const string Digits = "0123456789,.:/%+-";
    private const string Letters = "etaoinsrhldcumfpgwybvkxjqz'!?()ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    private static readonly TimeSpan s_timeEachFrame = TimeSpan.FromMilliseconds(2);

    private static IEnumerator<Rune>? s_left;
    private static (float Scale, int Version) s_for;

    public static void Paint(float scale)
    {
        if (s_for != (scale, Atlas.Version))
        {
            s_for = (scale, Atlas.Version);
            s_left = PaintAll(scale).GetEnumerator();
        }
        long start = Stopwatch.GetTimestamp();
        // The time is checked only between steps, so a step that has begun may overrun the limit.
        // Null means finished until s_for changes.
        while (s_left != null && Stopwatch.GetElapsedTime(start) < s_timeEachFrame)
        {
            s_left = s_left.MoveNext() ? s_left : null;
        }
    }

    private static IEnumerable<Rune> PaintAll(float scale)
    {
        // The painted glyphs depend on these three, so styles that differ in other ways would only
        // repeat the same work.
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
