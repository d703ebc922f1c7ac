using System.Text;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>The system's fonts. Each family is a list of names, of which the first that is installed counts; what it can't write comes from any font that can.</summary>
public static class Fonts
{
    private const float Em = 64;

    private static readonly Dictionary<string, string[]> Families = new() { ["sans"] = ["Noto Sans CJK KR", "Noto Sans KR", "Malgun Gothic", "Apple SD Gothic Neo", "DejaVu Sans"] };
    private static readonly Dictionary<(string, bool), FontFace> Faces = [];
    private static readonly Dictionary<(Rune, bool), FontFace?> Others = [];
    private static readonly HashSet<int> Missing = [];

    public static void Use(string family, params string[] names)
    {
        Families[family] = names;
        Faces.Clear();
    }

    internal static FontFace Face(string family, bool bold)
    {
        if (!Faces.TryGetValue((family, bold), out FontFace? face))
        {
            SKFontStyle style = bold ? SKFontStyle.Bold : SKFontStyle.Normal;
            SKTypeface? found = null;
            foreach (string name in Families.GetValueOrDefault(family, []))
            {
                found = SKFontManager.Default.MatchFamily(name, style);
                if (found != null)
                {
                    break;
                }
            }
            found ??= SKFontManager.Default.MatchFamily(null, style) ?? SKTypeface.Default;
            if (found.GlyphCount == 0)
            {
                EngineLog.Warn("This computer has no fonts. Please install one, on Linux the package fonts-noto-cjk.");
            }
            Faces[(family, bold)] = face = new FontFace(found);
        }
        return face;
    }

    /// <summary>The face that can write a character: the wanted one, or any other.</summary>
    internal static FontFace For(FontFace wanted, Rune character, bool bold)
    {
        if (wanted.Glyph(character) != 0 || Rune.IsControl(character))
        {
            return wanted;
        }
        if (!Others.TryGetValue((character, bold), out FontFace? other))
        {
            SKTypeface? found = SKFontManager.Default.MatchCharacter(null, bold ? SKFontStyle.Bold : SKFontStyle.Normal, null, character.Value);
            other = found == null ? null : new FontFace(found);
            Others[(character, bold)] = other;
            if (other == null && Missing.Add(character.Value >> 8))
            {
                EngineLog.Warn($"No font on this computer can write \"{character}\". Please install one for that script.");
            }
        }
        return other ?? wanted;
    }

    /// <summary>One typeface with the widths of its glyphs.</summary>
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

        // For a size of 1.
        public float Ascent { get; }
        public float Descent { get; }

        public ushort Glyph(Rune character)
        {
            if (!_glyphs.TryGetValue(character, out ushort glyph))
            {
                _glyphs[character] = glyph = _measure.GetGlyph(character.Value);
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
