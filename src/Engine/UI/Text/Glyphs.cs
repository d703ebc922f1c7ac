using System.Diagnostics;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// Glyphs in the atlas, each size by itself so that small text is sharp, and in quarters of a pixel across, so that
/// letters keep their distances.
/// </summary>
internal static class Glyphs
{
    private static readonly Dictionary<Key, Glyph> Known = [];
    private static int _version = -1;
    private static TimeSpan _spent;

    static Glyphs() => Loop.Join(FramePhase.Layout, static () => _spent = TimeSpan.Zero);

    /// <summary>New glyphs may take so long a frame; what is left of a text follows in the next ones.</summary>
    public static TimeSpan TimeEachFrame { get; set; } = TimeSpan.MaxValue;

    private readonly record struct Key(int Face, ushort Id, int Size, int Outline, int Shift);

    /// <summary>Offset of the lower left corner from the pen, in pixels; no part for a blank.</summary>
    public readonly record struct Glyph(AtlasPart? Part, Vector2 Corner);

    /// <summary>Null when there is no time for another new one.</summary>
    public static Glyph? Get(Fonts.FontFace face, ushort id, float pixels, float outline, int shift)
    {
        if (_version != Atlas.Version)
        {
            Known.Clear();
            _version = Atlas.Version;
        }
        var key = new Key(face.Id, id, (int)MathF.Round(pixels * 4), (int)MathF.Round(outline * 4), shift);
        if (!Known.TryGetValue(key, out Glyph glyph))
        {
            if (_spent > TimeEachFrame)
            {
                return null;
            }
            long start = Stopwatch.GetTimestamp();
            glyph = Draw(face, id, key.Size / 4f, key.Outline / 4f, shift / 4f);
            _spent += Stopwatch.GetElapsedTime(start);
            Known[key] = glyph;
            _version = Atlas.Version;
        }
        return glyph;
    }

    private static Glyph Draw(Fonts.FontFace face, ushort id, float pixels, float outline, float shift)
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
        int width = (int)MathF.Ceiling(box.Right) - left;
        int height = (int)MathF.Ceiling(box.Bottom) - top;
        AtlasPart part = Atlas.Draw(width, height, canvas =>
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
        });
        return new Glyph(part, new Vector2(left, -(top + height)));
    }
}
