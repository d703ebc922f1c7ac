using System.Diagnostics;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// Paints glyphs into the atlas. Each size is painted separately, so that small text is sharp, and at each quarter of a
/// pixel, so that the distances between letters are right.
/// </summary>
internal static class Glyphs
{
    private const int Shifts = 4;

    private static readonly Dictionary<Key, Glyph> s_known = [];
    private static readonly List<Label> s_waiting = [];
    private static readonly List<GlyphStrip> s_strips = []; // only the last one has room left
    private static int s_version = -1;
    private static bool s_paints;
    private static bool s_isNewShown;
    private static TimeSpan s_spent;

    static Glyphs() => Loop.Join(FramePhase.Layout, static () => s_spent = TimeSpan.Zero);

    /// <summary>How long painting new glyphs may take in each frame. Texts that aren't finished wait for the next frame.</summary>
    public static TimeSpan TimeEachFrame { get; set; } = TimeSpan.MaxValue;

    private readonly record struct Key(Fonts.FontFace Face, ushort Id, int Size, int Outline, int Shift)
    {
        public Key(Fonts.FontFace face, ushort id, float pixels, float outline, int shift)
            : this(face, id, (int)MathF.Round(pixels * 4), (int)MathF.Round(outline * 4), shift) { }
    }

    /// <summary>A painted glyph, and the distance from the writing position to its lower left corner in pixels. A space has no part.</summary>
    public readonly record struct Glyph(AtlasPart? Part, Vector2 Corner);

    /// <summary>Finds a glyph. Null if it still has to be painted; the text then shows nothing and has to <see cref="Await"/> it.</summary>
    public static Glyph? Get(Fonts.FontFace face, ushort id, float pixels, float outline, int shift)
    {
        var key = new Key(face, id, pixels, outline, shift);
        if (!IsKnown(key, out Glyph glyph))
        {
            if (!s_paints)
            {
                return null;
            }
            glyph = Paint(key);
        }
        foreach (GlyphStrip strip in s_strips)
        {
            s_isNewShown |= strip.Holds(glyph.Part);
        }
        return glyph;
    }

    public static void Await(Label text) => s_waiting.Add(text);

    /// <summary>
    /// Paints the glyphs for which the texts of a canvas wait, front texts first. True if any were painted, so that the
    /// canvas has to be drawn again.
    /// </summary>
    public static bool PaintAwaited()
    {
        int left = s_waiting.Count;
        long start = Stopwatch.GetTimestamp();
        TimeSpan before = s_spent;
        s_paints = true;
        while (left > 0 && s_spent <= TimeEachFrame)
        {
            s_waiting[--left].DrawAgain();
            s_spent = before + Stopwatch.GetElapsedTime(start);
        }
        s_paints = false;
        bool painted = left < s_waiting.Count;
        while (left > 0)
        {
            s_waiting[--left].Refit();
        }
        s_waiting.Clear();
        return painted;
    }

    /// <summary>Paints a glyph before any text needs it, for all positions between two pixels.</summary>
    public static void Prepare(Fonts.FontFace face, ushort id, float pixels, float outline)
    {
        for (int shift = 0; shift < Shifts; shift++)
        {
            var key = new Key(face, id, pixels, outline, shift);
            if (!IsKnown(key, out _))
            {
                Paint(key);
            }
        }
    }

    /// <summary>Sends all new glyphs to the graphics device, as soon as a text uses any of them.</summary>
    public static void HandOver()
    {
        if (s_isNewShown)
        {
            s_isNewShown = false;
            s_strips.ForEach(static strip => strip.HandOver());
            Forget(Math.Max(0, s_strips.Count - 1)); // removes none if the atlas was emptied meanwhile
        }
    }

    private static bool IsKnown(in Key key, out Glyph glyph)
    {
        if (s_version != Atlas.Version)
        {
            s_known.Clear();
            Forget(s_strips.Count);
            s_version = Atlas.Version;
        }
        return s_known.TryGetValue(key, out glyph);
    }

    private static void Forget(int strips)
    {
        s_strips.GetRange(0, strips).ForEach(static strip => strip.Dispose());
        s_strips.RemoveRange(0, strips);
    }

    private static Glyph Paint(in Key key)
    {
        Glyph glyph = Paint(key.Face, key.Id, key.Size / 4f, key.Outline / 4f, key.Shift / (float)Shifts);
        if (s_version == Atlas.Version) // if not, the atlas was full and has been emptied, and all visible texts will ask again
        {
            s_known[key] = glyph;
        }
        return glyph;
    }

    private static Glyph Paint(Fonts.FontFace face, ushort id, float pixels, float outline, float shift)
    {
        using var font = new SKFont(face.Typeface, pixels)
        {
            Edging = SKFontEdging.Antialias, Subpixel = true, Hinting = SKFontHinting.Slight,
        };
        font.GetGlyphWidths([id], out SKRect[] bounds);
        SKRect box = bounds[0];
        if (box.IsEmpty)
        {
            return default;
        }
        box.Inflate(outline / 2 + 1, outline / 2 + 1);
        box.Right += shift;
        int left = (int)MathF.Floor(box.Left);
        int top = (int)MathF.Floor(box.Top);
        int width = Math.Min((int)MathF.Ceiling(box.Right) - left, AtlasPage.Largest);
        int height = Math.Min((int)MathF.Ceiling(box.Bottom) - top, AtlasPage.Largest);
        AtlasPart? part;
        while ((part = s_strips.Count == 0 ? null : s_strips[^1].Add(width, height, Draw)) == null)
        {
            s_strips.Add(new GlyphStrip(height));
        }
        return new Glyph(part, new Vector2(left, -(top + height)));

        void Draw(SKCanvas canvas)
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            if (outline > 0)
            {
                paint.Style = SKPaintStyle.StrokeAndFill;
                paint.StrokeWidth = outline;
                paint.StrokeJoin = SKStrokeJoin.Round;
            }
            using var builder = new SKTextBlobBuilder();
            builder.AddRun([id], font, SKPoint.Empty);
            using SKTextBlob blob = builder.Build()!;
            canvas.DrawText(blob, shift - left, -top, paint);
        }
    }
}
