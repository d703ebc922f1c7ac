/*
 * Adds the sprites for patterns on health bars, marks on slots, grades of items and badges.
 * BarPatterns, SlotMarks, Grades and Badges are called from Register and hand a name, a size and a
 * painter to Add; Pattern, Set and Badge hold the drawing that several sprites share. Painters
 * take theme colours through C and fixed ones through Color.Parse. Path turns coordinates computed
 * while painting into a shape. The names that Grades adds follow from the theme's list of grades.
 */
using System.Globalization;
using SkiaSharp;

namespace Tiv.Engine;

internal sealed partial class ThemeArt
{
    /// <summary>Patterns over a health bar that show what the character suffers from, for players who can't tell the colours apart.</summary>
    private void BarPatterns()
    {
        // The number is the distance between two copies. 198 / 22 gives nine whole copies, while
        // the 26 of bleed gives eight, the last of which starts at 182 and is cut off at the end
        // of the bar.
        Pattern("poison", 22, (canvas, x) =>
        {
            canvas.Fill(Ink.Circle(x + 7, 10, 2.4f), s_white.Sk(0.45f));
            canvas.Fill(Ink.Circle(x + 18, 5, 2.4f), s_white.Sk(0.45f));
        });
        Pattern("bleed", 26, (canvas, x) =>
            canvas.Fill(Path($"M{x} 0H{x + 8}L{x + 4} 8ZM{x + 13} 0H{x + 21}L{x + 17} 12Z"), Engine.Color.Parse("#3A0A14").Sk(0.6f)));
        Pattern("burn", 12, (canvas, x) =>
            canvas.Fill(Path($"M{x} 15Q{x + 6} 10.5 {x + 6} 2Q{x + 10} 9 {x + 12} 15Z"), Engine.Color.Parse("#FFE3A0").Sk(0.6f)));
        Pattern("stone", 22, (canvas, x) => canvas.Line(Path($"M{x + 4} 0L{x + 10} 7.5L{x + 6} 15"), SKColors.Black.WithAlpha(102), 1.6f));
        Pattern("pollution", 16, (canvas, x) => canvas.Line(Path($"M{x} 0L{x + 8} 15L{x + 16} 0"), s_white.Sk(0.4f), 1.4f));
        Pattern("frost", 15, (canvas, x) => canvas.Line(Path($"M{x + 7} 3V12M{x + 2} 7.5H{x + 12}"), s_white.Sk(0.8f), 1.6f));
        // Draws at x + 49.5 and not at x, so the lines fall on 49.5, 99 and 148.5; a fourth lies
        // on the right edge, where the clip leaves half of it. The step is a quarter of the width
        // and has to change with it.
        Pattern("quarters", 49.5f, (canvas, x) => canvas.Line(Path($"M{x + 49.5f} 1V14"), C("lacquer.ink", 0.45f), 1));

        static void Pattern(string name, float step, Action<SKCanvas, float> draw) => Add($"bar.{name}", 198, 15, 0, canvas =>
        {
            // A copy only has to start below 198 and may reach past the bar; the clip cuts what
            // sticks out.
            canvas.ClipRect(SKRect.Create(0, 0, 198, 15));
            for (float x = 0; x < 198; x += step)
            {
                draw(canvas, x);
            }
        });
    }

    /// <summary>
    /// Writes the numbers with a point in any culture. With a comma, 49.5 would become 49,5, which
    /// path data reads as two numbers. The interpolated string has to be passed directly, because a
    /// finished string doesn't convert to FormattableString.
    /// </summary>
    private static SKPath Path(FormattableString data) => SKPath.ParseSvgPathData(data.ToString(CultureInfo.InvariantCulture));

    private void SlotMarks()
    {
        // The stroke reaches 1.5 + 0.75 = 2.25 outside the slot, which the overhang of 4 has room
        // for.
        Add("slot.hover", 72, 72, 12,
            canvas => canvas.Line(Ink.Round(-1.5f, -1.5f, 75, 75, 9.5f), C("text.strong", 0.9f), 1.5f), new Sides(4));
        // Marks the target of a lesson. It shines like a lamp, because a frame of shell already marks selected things and those under the pointer.
        Add("lesson", 72, 72, 16, canvas =>
        {
            SKPath ring = Ink.Round(-1, -1, 74, 74, 9.5f);
            using var halo = new SKPaint
            {
                Color = C("amber", 0.95f), IsAntialias = true, Style = SKPaintStyle.Stroke,
                StrokeWidth = 9, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 5),
            };
            // The blurred stroke goes under the sharp one. It reaches 1 + 4.5 = 5.5 outside the
            // slot even before the blur spreads it, hence an overhang of 18 where the other frames
            // have 4.
            canvas.DrawPath(ring, halo);
            canvas.Line(ring, C("plus"), 2.5f);
        }, new Sides(18));
        Add("slot.auto", 72, 72, 0, canvas =>
        {
            using SKShader shell = Nacre(72, 72);
            // Four separate corners, open between 16 and 56 on each side. The stroke covers from
            // 2.5 outside the slot to 0.5 inside it.
            canvas.Line(Path($"M-1 16V8Q-1 -1 8 -1H16M56 -1H64Q73 -1 73 8V16M73 56V64Q73 73 64 73H56M16 73H8Q-1 73 -1 64V56"), shell, 3);
        }, new Sides(4));
        Add("slot.edit", 72, 72, 0, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 72, 72, 8), C("lacquer.well"));
            using var dashes = SKPathEffect.CreateDash([6, 4], 0);
            using var paint = new SKPaint
            {
                Color = C("text.link"), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 1.5f, PathEffect = dashes,
            };
            canvas.DrawPath(Ink.Round(1, 1, 70, 70, 7), paint);
        });
        // Has no fill, unlike slot.edit, so what lies below shows between the dashes.
        Add("slot.closed", 72, 72, 0, canvas =>
        {
            using var dashes = SKPathEffect.CreateDash([6, 4], 0);
            using var paint = new SKPaint
            {
                Color = C("lacquer.line", 0.6f), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 1.5f, PathEffect = dashes,
            };
            canvas.DrawPath(Ink.Round(1, 1, 70, 70, 7), paint);
        });
        Add("slot.new", 18, 18, 0, canvas =>
        {
            canvas.Fill(Path($"M0 0H12Q18 0 18 6V18Z"), C("badge"));
            canvas.Fill(Ink.Circle(12.2f, 5.8f, 2.2f), s_white.Sk());
        });
        Add("slot.action", 56, 20, 0, canvas => canvas.Fill(Ink.Round(0, 0, 56, 20, 0), C("lacquer.ink", 0.82f)));
        // Letters on equipment: worn now, or part of the set that isn't worn.
        Set("slot.worn", () => C("jade.on"), "M11.5 5H6.5V13H11.5M6.5 9H10.5");
        Set("slot.worn.a", static () => Engine.Color.Parse("#4A5FA8").Sk(), "M5.5 13.5L9 4.5L12.5 13.5M6.7 10.5H11.3");
        Set("slot.worn.b", static () => Engine.Color.Parse("#4A5FA8").Sk(), "M6.5 5H9.5A2 2 0 0 1 9.5 9H6.5M9.8 9A2 2 0 0 1 9.8 13H6.5V5");

        // The colour is a function, so the theme is asked when the painter runs and not when the
        // sprite is added. The letters hold no computed numbers and therefore don't need Path.
        void Set(string name, Func<SKColor> colour, string letter) => Add(name, 18, 18, 0, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 18, 18, 5), C("lacquer.ink"));
            canvas.Fill(Ink.Round(1, 1, 16, 16, 4), colour());
            canvas.Line(SKPath.ParseSvgPathData(letter), C("jade.light"), 1.8f);
        });
    }

    /// <summary>The mark of an item's grade. A seed counts one, a bar five; a ring stands for items that were bought with money.</summary>
    private void Grades()
    {
        foreach ((string grade, Color frame, string mark) in theme.Grades)
        {
            // Made anew for each grade, because the painter below captures the list and reads it
            // whenever it runs. A list shared by the loop would show the signs of another grade.
            List<char> signs = [];
            foreach (string part in mark.Split(", "))
            {
                // A leading digit is the count, so it can't exceed 9; without one the part counts
                // once. The mark "bar, 2 seeds" gives b, s, s, and "none" gives nothing. A part
                // must not be empty, since its first character is read.
                int count = char.IsDigit(part[0]) ? part[0] - '0' : 1;
                signs.AddRange(Enumerable.Repeat(part.Contains("seed", StringComparison.Ordinal) ? 's' : part[0],
                    part == "none" ? 0 : count));
            }
            if (signs.Count == 0)
            {
                // A grade without signs still gets a sprite, an empty one, so its name exists like
                // the others.
                Add($"grade.{grade}", 4, 4, 0, static _ => { });
                continue;
            }
            // 6.25 is twice the margin of 3.125 at which x starts below. One seed makes 6.25 +
            // 8.75 = 15, a bar with two seeds 6.25 + 14 + 17.5 = 37.75.
            float width = 6.25f + signs.Sum(Width);
            Add($"grade.{grade}", width, 11.5f, 0, canvas =>
            {
                canvas.Fill(Ink.Round(0, 0, width, 11.5f, 5.75f), C("lacquer.ink"));
                canvas.Fill(Ink.Round(1, 1, width - 2, 9.5f, 4.75f), Engine.Color.Lerp(theme.Color("lacquer.ink"), frame, 0.28f).Sk());
                SKColor light = Engine.Color.Lerp(frame, s_white, 0.25f).Sk();
                float x = 3.125f;
                foreach (char sign in signs)
                {
                    float middle = x + Width(sign) / 2;
                    switch (sign)
                    {
                        case 's': canvas.Fill(Path($"M{middle} 1.7L{middle + 3} 5.75L{middle} 9.8L{middle - 3} 5.75Z"), light); break;
                        case 'b': canvas.Fill(Ink.Round(middle - 5.5f, 4.1f, 11, 3.3f, 1.65f), light); break;
                        default: canvas.Line(Ink.Circle(middle, 5.75f, 2.5f), light, 1.5f); break;
                    }
                    x += Width(sign);
                }
            });
        }

        // Gives both the width of the sprite and the steps between the signs, so the last sign
        // ends exactly at the right margin.
        static float Width(char sign) => sign == 'b' ? 14 : 8.75f;
    }

    private void Badges()
    {
        Add("badge", 15, 15, 0, canvas => Badge(canvas, 15));
        // Borders of 10 leave a strip of 1 in the middle to stretch, so the round ends keep their
        // shape.
        Add("badge.count", 21, 21, 10, canvas => Badge(canvas, 21)); // stretches with its number
        Add("chip", 24, 18, 9, canvas => canvas.Fill(Ink.Round(0, 0, 24, 18, 9), s_white.Sk()));
        Add("dot", 8, 8, 0, canvas => canvas.Fill(Ink.Circle(4, 4, 2.6f), C("lacquer.thumb")));
        Add("dot.on", 8, 8, 0, canvas => canvas.Fill(Ink.Circle(4, 4, 4), C("text.value")));
        Add("task", 48, 48, 10, canvas =>
        {
            using SKShader shell = Nacre(48, 48);
            canvas.Fill(Ink.Round(0, 0, 48, 48, 8), C("jade.line", 0.2f));
            canvas.Line(Ink.Round(0.5f, 0.5f, 47, 47, 7.5f), shell, 1, 0.8f);
        });
    }

    /// <summary>
    /// The coloured disc is inset by 1.5 and its radius is smaller by as much, which leaves a dark
    /// rim of even width: at size 15 the disc is 12 across with a radius of 6.
    /// </summary>
    private void Badge(SKCanvas canvas, float size)
    {
        canvas.Fill(Ink.Round(0, 0, size, size, size / 2), C("lacquer.ink"));
        canvas.Fill(Ink.Round(1.5f, 1.5f, size - 3, size - 3, size / 2 - 1.5f), C("badge"));
        canvas.Line(Path($"M{size / 2 - 2} 3.6H{size / 2 + 2}"), s_white.Sk(0.45f), 1);
    }
}
