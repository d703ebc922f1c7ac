using System.Text;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// The program's own fonts, if it has any, and those of the system. For each family, the first installed font of a list
/// is used; characters that it lacks come from any other font.
/// </summary>
public static class Fonts
{
    private const float Em = 64;
    private const int Won = 0x20A9;

    private static readonly Rune s_wideWon = new(0xFFE6); // prices use this sign, but few fonts have it

    private static readonly Dictionary<string, string[]> s_families = new()
    {
        ["sans"] = ["Noto Sans CJK KR", "Noto Sans KR", "Malgun Gothic", "Apple SD Gothic Neo", "DejaVu Sans"],
    };
    private static readonly Dictionary<(string, bool), FontFace> s_faces = [];
    private static readonly Dictionary<(Rune, bool), FontFace?> s_others = [];
    private static readonly HashSet<int> s_missing = [];

    /// <summary>Reads the program's own fonts by their file names; null if there is no such file.</summary>
    public static Func<string, ReadOnlyMemory<byte>?> Own { get; set; } = static _ => null;

    /// <summary>False if there is no font at all, so that no text can be shown.</summary>
    public static bool CanWrite => Face("sans", false).Glyph(new Rune('A')) != 0;

    public static void Use(string family, params string[] names)
    {
        s_families[family] = names;
        s_faces.Clear();
        s_others.Clear();
    }

    public static string FileName(string family, bool bold) => $"fonts/{family}-{(bold ? "bold" : "regular")}.otf";

    internal static FontFace Face(string family, bool bold)
    {
        if (!s_faces.TryGetValue((family, bold), out FontFace? face))
        {
            face = new FontFace(OwnFace(family, bold) ?? InstalledFace(family, bold ? SKFontStyle.Bold : SKFontStyle.Normal));
            s_faces[(family, bold)] = face;
        }
        return face;
    }

    private static SKTypeface? OwnFace(string family, bool bold)
    {
        if (Own(FileName(family, bold)) is not { } file)
        {
            return null;
        }
        using SKData data = SKData.CreateCopy(file.Span);
        return SKTypeface.FromData(data);
    }

    private static SKTypeface InstalledFace(string family, SKFontStyle style) =>
        s_families.GetValueOrDefault(family, [])
            .Select(name => SKFontManager.Default.MatchFamily(name, style))
            .FirstOrDefault(static found => found != null)
        ?? SKFontManager.Default.MatchCharacter(null, style, null, 'A') ?? SKTypeface.Default;

    /// <summary>The font to use for a character: the wanted one if it has that character, else any other.</summary>
    internal static FontFace For(FontFace wanted, Rune character, bool bold)
    {
        if (wanted.Glyph(character) != 0 || Rune.IsControl(character))
        {
            return wanted;
        }
        if (!s_others.TryGetValue((character, bold), out FontFace? other))
        {
            FontFace usual = Face("sans", bold);
            if (usual.Glyph(character) != 0)
            {
                other = usual;
            }
            else
            {
                SKFontStyle style = bold ? SKFontStyle.Bold : SKFontStyle.Normal;
                SKTypeface? found = SKFontManager.Default.MatchCharacter(null, style, null, character.Value);
                other = found != null ? new FontFace(found) : null;
            }
            s_others[(character, bold)] = other;
            if (other == null && s_missing.Add(character.Value >> 8))
            {
                EngineLog.Warn($"No font on this computer can write \"{character}\". Please install one for that script.");
            }
        }
        return other ?? wanted;
    }

    /// <summary>A font with the widths of its glyphs.</summary>
    internal sealed class FontFace
    {
        private readonly Dictionary<Rune, ushort> _glyphs = [];
        private readonly Dictionary<ushort, float> _widths = [];
        private readonly SKFont _measure;

        public FontFace(SKTypeface typeface)
        {
            Typeface = typeface;
            _measure = new SKFont(typeface, Em) { LinearMetrics = true, Subpixel = true, Hinting = SKFontHinting.None };
            (Ascent, Descent) = (-_measure.Metrics.Ascent / Em, _measure.Metrics.Descent / Em);
        }

        public SKTypeface Typeface { get; }

        // Measured for text of size 1.
        public float Ascent { get; }
        public float Descent { get; }

        public ushort Glyph(Rune character)
        {
            if (!_glyphs.TryGetValue(character, out ushort glyph))
            {
                _glyphs[character] = glyph = _measure.GetGlyph(character == s_wideWon ? Won : character.Value);
            }
            return glyph;
        }

        public float Width(ushort glyph)
        {
            if (!_widths.TryGetValue(glyph, out float width))
            {
                _widths[glyph] = width = _measure.GetGlyphWidths([glyph])[0] / Em;
            }
            return width;
        }
    }
}
