using System.Diagnostics;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// Glyphs in the atlas, each size by itself so that small text is sharp, and in quarters of a pixel across, so that
/// letters keep their distances.
/// </summary>
internal static class Glyphs
{
    private const int Shifts = 4;

    private static readonly Dictionary<Key, Glyph> Known = [];
    private static readonly List<Label> Waiting = [];
    private static readonly List<GlyphStrip> Strips = []; // the last one has room left
    private static int _version = -1;
    private static bool _paints;
    private static bool _isNewShown;
    private static TimeSpan _spent;

    static Glyphs() => Loop.Join(FramePhase.Layout, static () => _spent = TimeSpan.Zero);

    /// <summary>Painting new glyphs may take so long a frame; texts that are left wait for the next ones.</summary>
    public static TimeSpan TimeEachFrame { get; set; } = TimeSpan.MaxValue;

    private readonly record struct Key(Fonts.FontFace Face, ushort Id, int Size, int Outline, int Shift)
    {
        public Key(Fonts.FontFace face, ushort id, float pixels, float outline, int shift) : this(face, id, (int)MathF.Round(pixels * 4), (int)MathF.Round(outline * 4), shift) { }
    }

    /// <summary>Offset of the lower left corner from the pen, in pixels; no part for a blank.</summary>
    public readonly record struct Glyph(AtlasPart? Part, Vector2 Corner);

    /// <summary>Null for one that has yet to be painted: a text that misses any shows nothing and has to <see cref="Await"/> it.</summary>
    public static Glyph? Get(Fonts.FontFace face, ushort id, float pixels, float outline, int shift)
    {
        var key = new Key(face, id, pixels, outline, shift);
        if (!IsKnown(key, out Glyph glyph))
        {
            if (!_paints)
            {
                return null;
            }
            glyph = Paint(key);
        }
        foreach (GlyphStrip strip in Strips)
        {
            _isNewShown |= strip.Holds(glyph.Part);
        }
        return glyph;
    }

    public static void Await(Label text) => Waiting.Add(text);

    /// <summary>Paints what the texts of a canvas wait for, those in front first. True when there is more to draw than before.</summary>
    public static bool PaintAwaited()
    {
        int left = Waiting.Count;
        long start = Stopwatch.GetTimestamp();
        TimeSpan before = _spent;
        _paints = true;
        while (left > 0 && _spent <= TimeEachFrame)
        {
            Waiting[--left].DrawAgain();
            _spent = before + Stopwatch.GetElapsedTime(start);
        }
        _paints = false;
        bool painted = left < Waiting.Count;
        while (left > 0)
        {
            Waiting[--left].Refit();
        }
        Waiting.Clear();
        return painted;
    }

    /// <summary>Paints one that no text waits for, wherever it may stand between two pixels.</summary>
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

    /// <summary>Gives the device all that was painted, once a text shows any of it.</summary>
    public static void HandOver()
    {
        if (_isNewShown)
        {
            _isNewShown = false;
            Strips.ForEach(static strip => strip.HandOver());
            Forget(Math.Max(0, Strips.Count - 1)); // none, if the atlas was emptied meanwhile
        }
    }

    private static bool IsKnown(in Key key, out Glyph glyph)
    {
        if (_version != Atlas.Version)
        {
            Known.Clear();
            Forget(Strips.Count);
            _version = Atlas.Version;
        }
        return Known.TryGetValue(key, out glyph);
    }

    private static void Forget(int strips)
    {
        Strips.GetRange(0, strips).ForEach(static strip => strip.Dispose());
        Strips.RemoveRange(0, strips);
    }

    private static Glyph Paint(in Key key)
    {
        Glyph glyph = Paint(key.Face, key.Id, key.Size / 4f, key.Outline / 4f, key.Shift / (float)Shifts);
        if (_version == Atlas.Version) // otherwise the atlas was full, and everything shown is asked for anew
        {
            Known[key] = glyph;
        }
        return glyph;
    }

    private static Glyph Paint(Fonts.FontFace face, ushort id, float pixels, float outline, float shift)
    {
        using var font = new SKFont(face.Typeface, pixels) { Edging = SKFontEdging.Antialias, Subpixel = true, Hinting = SKFontHinting.Slight };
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
        while ((part = Strips.Count == 0 ? null : Strips[^1].Add(width, height, Draw)) == null)
        {
            Strips.Add(new GlyphStrip(height));
        }
        return new Glyph(part, new Vector2(left, -(top + height)));

        void Draw(SKCanvas canvas)
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            if (outline > 0)
            {
                (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.StrokeAndFill, outline, SKStrokeJoin.Round);
            }
            using var builder = new SKTextBlobBuilder();
            builder.AddRun([id], font, SKPoint.Empty);
            using SKTextBlob blob = builder.Build()!;
            canvas.DrawText(blob, shift - left, -top, paint);
        }
    }
}
