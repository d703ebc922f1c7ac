/*
 * Builds the title sprites and the program's icon from letters that are described as bare pen
 * paths. Use reads the lines of the text; Cut turns each letter's path into outlines with a width,
 * and Write lines up copies of them as a word and notes where the lamp goes. The sprites' actions
 * hold the finished words, which Paint or PaintIcon draws. The letters have to be read before a
 * word is written, so Use collects the names first. Words are measured in units of the letters,
 * and Place scales them to the canvas.
 */
using System.Globalization;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// The game's name, drawn from strokes like letters cut in wood. In its first round letter hangs the lamp that has to be
/// carried over the river.
/// </summary>
public sealed class GameSign
{
    /// <summary>The sprites' names begin with this; the language follows.</summary>
    public const string Sprite = "title.";

    private const float Wide = 760, High = 250;

    /// <summary>Widths of a stroke that runs down and of one that runs across, and how much wider it is at its ends.</summary>
    private const float Down = 20, Across = 12, Flare = 7;

    /// <summary>The length over which the ends of a stroke grow wider.</summary>
    private const float FlareLength = 24;

    private const float Step = 1.5f;
    private const float Space = 40;

    private static readonly SKColor s_rim = new(0x3A, 0x1E, 0x30), s_cream = new(0xFF, 0xF7, 0xE0),
        s_straw = new(0xFF, 0xDF, 0xA6), s_clay = new(0xE8, 0x8A, 0x52), s_flame = new(0xFF, 0xC8, 0x5A);

    private readonly Dictionary<char, Letter> _letters = [];

    /// <param name="Round">The middle of a round letter.</param>
    private sealed record Letter(float Width, List<SKPath> Strokes, SKPoint? Round);

    private sealed record Word(float Width, List<SKPath> Strokes, SKPoint Lamp);

    /// <summary>Reads the names and their letters, and makes them available as sprites.</summary>
    public static void Use(string text)
    {
        var sign = new GameSign();
        List<string[]> names = [];
        foreach (string line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries).Where(static line => line[0] != '#'))
        {
            if (line.Split(" = ") is [var language, var words])
            {
                // The parts are the words above, in the middle and below. One may be empty, as in
                // "en = | NAME |", but both bars are needed because three parts are read later.
                names.Add([language, .. words.Split('|', StringSplitOptions.TrimEntries)]);
            }
            else
            {
                string[] parts = line.Split(' ', 3);
                using SKPath lines = SKPath.ParseSvgPathData(parts[2]);
                sign._letters[line[0]] = Cut(float.Parse(parts[1], CultureInfo.InvariantCulture), lines);
            }
        }
        foreach (string[] name in names)
        {
            (Word above, Word middle, Word below) = (sign.Write(name[1]), sign.Write(name[2]), sign.Write(name[3]));
            Sprites.Add(new Sprite(Sprite + name[0], new Vector2(Wide, High), canvas => Paint(canvas, above, middle, below)));
        }
        // The text has to define an O, as Write fails on a sign without a letter. Its stroke has
        // to be closed, since only then does it have a middle for the lamp and the icon.
        Word round = sign.Write("O");
        Sprites.Add(new Sprite("program", new Vector2(64), canvas => PaintIcon(canvas, round)));
    }

    /// <summary>Gives each line the width of a pen.</summary>
    private static Letter Cut(float width, SKPath lines)
    {
        List<SKPath> strokes = [];
        SKPoint? round = null;
        using var measure = new SKPathMeasure(lines, forceClosed: false, resScale: 4);
        do
        {
            float length = measure.Length;
            // Rounding up keeps the samples at most 1.5 apart and puts the first and the last
            // exactly on the ends of the stroke.
            int steps = (int)MathF.Ceiling(length / Step);
            var left = new SKPoint[steps + 1];
            var right = new SKPoint[steps + 1];
            for (int i = 0; i <= steps; i++)
            {
                float at = length * i / steps;
                measure.GetPositionAndTangent(at, out SKPoint place, out SKPoint way);
                // This is 1 at the very end of an open stroke, 0.5 at 12 units from it and 0 from
                // 24 units on. A closed stroke has no ends to widen.
                float end = measure.IsClosed ? 0 : 1 - Math.Min(1, Math.Min(at, length - at) / FlareLength);
                // The direction has length 1, so the square of its Y is 1 on the way down, 0
                // across and 0.5 on an even diagonal: widths of 20, 12 and 16. With the flare, a
                // stroke that runs down is 27 wide at its end.
                float half = (Across + (Down - Across) * way.Y * way.Y + Flare * end * end) / 2;
                var aside = new SKPoint(way.Y * half, -way.X * half);
                (left[i], right[i]) = (place + aside, place - aside);
            }
            using var builder = new SKPathBuilder();
            if (measure.IsClosed)
            {
                // The two sides form a ring, and even-odd filling leaves its middle open, whatever
                // direction the sides run in.
                builder.FillType = SKPathFillType.EvenOdd;
                builder.AddPoly(left, close: true);
                builder.AddPoly(right, close: true);
                round = new SKPoint((left.Min(static at => at.X) + left.Max(static at => at.X)) / 2,
                    (left.Min(static at => at.Y) + left.Max(static at => at.Y)) / 2);
            }
            else
            {
                builder.AddPoly([.. left, .. right.Reverse()], close: true);
            }
            strokes.Add(builder.Detach());
        }
        while (measure.NextContour());
        return new Letter(width, strokes, round);
    }

    private Word Write(string text)
    {
        float x = 0;
        List<SKPath> strokes = [];
        SKPoint? lamp = null;
        foreach (char sign in text)
        {
            if (sign == ' ')
            {
                x += Space;
                continue;
            }
            Letter letter = _letters[sign];
            foreach (SKPath stroke in letter.Strokes)
            {
                // A copy is moved, because the same letter may stand in several places and its own
                // strokes must stay where they are.
                var placed = new SKPath();
                stroke.Transform(SKMatrix.CreateTranslation(x, 0), placed);
                strokes.Add(placed);
            }
            // Only the first round letter counts; a word without one gets (0, 0).
            lamp ??= letter.Round is { } round ? new SKPoint(round.X + x, round.Y) : null;
            x += letter.Width;
        }
        return new Word(x, strokes, lamp ?? default);
    }

    private static void Paint(SKCanvas canvas, Word above, Word name, Word other)
    {
        (float top, float scale) = above.Width > 0 ? (48, 0.95f) : (32, 1.1f);
        Place(canvas, above, 10, 0.26f, static (canvas, word) => Letters(canvas, word, 14));
        // Painted from back to front, so that the letters cover the lamp's glow where they
        // overlap.
        Place(canvas, name, top, scale, static (canvas, word) =>
        {
            Reflection(canvas, word);
            Lamp(canvas, word.Lamp);
            Letters(canvas, word, 9);
        });
        Place(canvas, other, 205, 0.27f, static (canvas, word) => Letters(canvas, word, 16));
        // The factor has to match the scale at which the word was placed; the currents then begin
        // 22 units from its edges.
        float half = other.Width * 0.27f / 2 + 22;
        Current(canvas, Wide / 2 + half, 1);
        Current(canvas, Wide / 2 - half, -1);
    }

    private static void Place(SKCanvas canvas, Word word, float top, float scale, Action<SKCanvas, Word> paint)
    {
        canvas.Save();
        canvas.Translate((Wide - word.Width * scale) / 2, top);
        canvas.Scale(scale);
        paint(canvas, word);
        canvas.Restore();
    }

    private static void Letters(SKCanvas canvas, Word word, float rim)
    {
        using SKImageFilter shadow = SKImageFilter.CreateDropShadow(0, 5, 5, 5, s_rim.WithAlpha(150));
        using var layer = new SKPaint { ImageFilter = shadow };
        // The layer gets its shadow as a whole when it is restored; otherwise each stroke would
        // cast one on the strokes before it.
        canvas.SaveLayer(layer);
        word.Strokes.ForEach(stroke => canvas.Line(stroke, s_rim, rim));
        // This layer holds the letters without their rim. SrcATop colours only what is already
        // painted in it, so the wood, which is shifted down, can't spill over the lower edges.
        canvas.SaveLayer();
        word.Strokes.ForEach(stroke => canvas.Fill(stroke, s_cream));
        using SKShader light = Ink.Down(110, (0, s_cream), (0.35f, s_straw), (1, s_clay));
        using var wood = new SKPaint { Shader = light, IsAntialias = true, BlendMode = SKBlendMode.SrcATop };
        canvas.Translate(0, 2.5f); // leaves a bright edge above
        word.Strokes.ForEach(stroke => canvas.DrawPath(stroke, wood));
        canvas.Restore();
        canvas.Restore();
    }

    /// <summary>The name again, upside down in a few strips of water.</summary>
    private static void Reflection(SKCanvas canvas, Word word)
    {
        canvas.Save();
        using var strips = new SKPathBuilder();
        for (int i = 0; i < 6; i++)
        {
            strips.AddRect(SKRect.Create(-20, 116 + i * 6, word.Width + 40, 4 - i * 0.5f));
        }
        using SKPath water = strips.Detach();
        // The clip is set before the canvas is flipped, so the strips keep their places. The flip
        // maps y to 216 - y, so the strips between 116 and 147.5 show parts of the letters between
        // 100 and 68.5.
        canvas.ClipPath(water, antialias: true);
        using var layer = new SKPaint { Color = SKColors.White.WithAlpha(70) };
        // Fading the layer as a whole keeps overlapping strokes from becoming brighter where they
        // meet.
        canvas.SaveLayer(layer);
        canvas.Translate(0, 216);
        canvas.Scale(1, -1);
        word.Strokes.ForEach(stroke => canvas.Fill(stroke, s_cream));
        canvas.Restore();
        canvas.Restore();
    }

    private static void Lamp(SKCanvas canvas, SKPoint middle)
    {
        canvas.Save();
        canvas.Translate(middle);
        using SKShader glow = SKShader.CreateRadialGradient(new SKPoint(0, 6), 42,
            [s_flame, s_flame.WithAlpha(150), s_flame.WithAlpha(0)], SKShaderTileMode.Clamp);
        canvas.Fill(Ink.Circle(0, 6, 42), glow);
        canvas.Line(SKPath.ParseSvgPathData("M0 -44V-20"), s_rim, 3.5f);
        canvas.Fill(SKPath.ParseSvgPathData("M-17 -9L-6 -22H6L17 -9Z"), s_rim);
        canvas.Fill(Ink.Round(-13, -10, 26, 36, 3), s_rim);
        using SKShader glass = SKShader.CreateRadialGradient(new SKPoint(0, 10), 19, [s_cream, s_flame], SKShaderTileMode.Clamp);
        canvas.Fill(Ink.Round(-9, -6, 18, 27, 2.5f), glass);
        canvas.Fill(Ink.Round(-17, 22, 34, 6, 2.5f), s_rim);
        canvas.Restore();
    }

    /// <summary>Water that runs away from the middle.</summary>
    private static void Current(SKCanvas canvas, float from, float way)
    {
        canvas.Save();
        canvas.Translate(from, 219);
        // With -1 the water is mirrored and runs to the left.
        canvas.Scale(way, 1);
        foreach (string line in (string[])["M0 -3C22 -13 44 -9 62 -3S104 3 126 -5", "M12 5C34 -3 52 1 70 6S92 9 104 4"])
        {
            using SKPath path = SKPath.ParseSvgPathData(line);
            canvas.Line(path, s_rim, 5);
            canvas.Line(path, s_cream, 2);
        }
        canvas.Restore();
    }

    private static void PaintIcon(SKCanvas canvas, Word round)
    {
        using SKShader evening = Ink.Down(64, (0, new(0x5A, 0x3A, 0x5C)), (0.7f, new(0xC8, 0x6E, 0x50)), (1, new(0x2C, 0x4E, 0x78)));
        canvas.Fill(Ink.Round(0, 0, 64, 64, 14), evening);
        // These steps act on a point in reverse order: the middle of the letter moves to the
        // origin, is scaled there and lands in the centre of the icon at (32, 32).
        canvas.Translate(32, 32);
        canvas.Scale(0.44f);
        canvas.Translate(-round.Lamp.X, -round.Lamp.Y);
        Lamp(canvas, round.Lamp);
        Letters(canvas, round, 9);
    }
}
