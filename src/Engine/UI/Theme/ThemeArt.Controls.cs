/*
 * Registers the pictures for sliders, bars, item slots, notices and glows. Each method passes Add
 * a name, a size and a drawing that works in units of that size, with the origin at the top left.
 * Colours come from the theme, except for pictures in white or grey, which leave the colour to be
 * multiplied in later. Within a drawing the order matters, as later shapes cover earlier ones.
 */
using SkiaSharp;

namespace Tiv.Engine;

internal sealed partial class ThemeArt
{
    private void Sliders()
    {
        Add("slider.track", 24, 6, 3, canvas => canvas.Fill(Ink.Round(0, 0, 24, 6, 3), C("lacquer.well")));
        Add("slider.bar", 24, 6, 3, canvas => canvas.Fill(Ink.Round(0, 0, 24, 6, 3), C("jade.line")));
        Add("slider.bar.off", 24, 6, 3, canvas => canvas.Fill(Ink.Round(0, 0, 24, 6, 3), C("lacquer.line")));
        foreach (string state in (string[])["normal", "hover", "off"])
        {
            Add($"slider.knob.{state}", 18, 22, 0, canvas =>
            {
                SKPath lozenge = SKPath.ParseSvgPathData("M9 1L17 11L9 21L1 11Z");
                canvas.Fill(lozenge, state == "off" ? C("text.off") : C("text.strong"));
                canvas.Line(lozenge, C("lacquer.ink"), 1.5f);
                if (state == "hover")
                {
                    using SKShader shell = Nacre(18, 22);
                    // This larger lozenge lies outside the 18 by 22 box: its path runs from -2 to
                    // 20 across and from -3 to 25 down. Keep its reach in step with the Sides
                    // value below.
                    canvas.Line(SKPath.ParseSvgPathData("M9 -3L20 11L9 25L-2 11Z"), shell, 1.5f);
                }
            }, new Sides(4));
        }
        Add("scroll.thumb", 6, 18, 3, canvas => canvas.Fill(Ink.Round(0, 0, 6, 18, 3), C("lacquer.thumb")));
        // Clear fills the whole surface, so no path is needed.
        Add("caret", 2, 20, 0, canvas => canvas.Clear(C("nacre.1")));
    }

    private void Bars()
    {
        Add("bar.well", 24, 16, 5, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 24, 16, 4), C("lacquer.well", 0.9f));
            // A line of width 1 centred on 0.5 covers exactly the outermost unit. The fill of the
            // bar starts at 1 and so leaves this line visible.
            canvas.Line(Ink.Round(0.5f, 0.5f, 23, 15, 3.5f), C("lacquer.ink"), 1);
        });
        // Drawn in white, because it is multiplied by the colour of the bar.
        Add("bar.fill", 24, 16, 5, canvas =>
        {
            // The grey is laid over the full height first and stays visible only in the lower
            // half, where it darkens the bar's colour to 82 percent.
            canvas.Fill(Ink.Round(1, 1, 22, 14, 3.5f), new Color(0.82f, 0.82f, 0.82f).Sk());
            canvas.Save();
            // The clip limits the white to the upper 8 units, which keep the bar's full colour.
            // Restore has to follow, or the clip would stay in force.
            canvas.ClipRect(SKRect.Create(0, 0, 24, 8));
            canvas.Fill(Ink.Round(1, 1, 22, 14, 3.5f), s_white.Sk());
            canvas.Restore();
        });
    }

    private void Slots()
    {
        Add("slot.empty", 72, 72, 10, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 72, 72, 8), C("lacquer.well"));
            canvas.Line(Ink.Round(0.5f, 0.5f, 71, 71, 7.5f), C("lacquer.line"), 1);
        });
        // Both slots share one shape and differ only in the colour of the line.
        foreach ((string name, string line) in ((string, string)[])[("slot.bare", "text.soft"), ("slot.paid", "gold")])
        {
            Add(name, 72, 72, 10, canvas => // the evening behind the character shines through
            {
                canvas.Fill(Ink.Round(0, 0, 72, 72, 8), C("lacquer.base", 0.42f));
                canvas.Line(Ink.Round(0.75f, 0.75f, 70.5f, 70.5f, 7.5f), C(line, 0.5f), 1.5f);
            });
        }
        Add("slot.open", 72, 72, 10, canvas => // nearly transparent, because it lies directly over the world
        {
            canvas.Fill(Ink.Round(0, 0, 72, 72, 8), C("lacquer.ink", 0.22f));
            canvas.Line(Ink.Round(0.75f, 0.75f, 70.5f, 70.5f, 7.5f), C("text.strong", 0.34f), 1.5f);
        });
        // Drawn in grey, because it is multiplied by the colour of the item's grade.
        Add("slot.ground", 72, 72, 0, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 72, 72, 8), C("lacquer.well"));
            using SKShader light = SKShader.CreateRadialGradient(new SKPoint(20, 14), 76,
                [s_white.Sk(0.48f), s_white.Sk(0.1f)], SKShaderTileMode.Clamp);
            // The light starts near the upper left corner at 0.48 and falls to 0.1 at a distance
            // of 76. The lower right corner is about 78 away, so it has the weakest light.
            canvas.Fill(Ink.Round(0, 0, 72, 72, 8), light);
        });
        Add("slot.frame", 72, 72, 10, canvas => canvas.Line(Ink.Round(1, 1, 70, 70, 7.5f), s_white.Sk(0.55f), 2));
        Add("slot.bright", 72, 72, 10, canvas => canvas.Line(Ink.Round(1, 1, 70, 70, 7.5f), s_white.Sk(), 2));
        Add("slot.selected", 72, 72, 12, canvas =>
        {
            using SKShader shell = Nacre(72, 72);
            // The path lies one unit outside the slot. With a width of 3 the line covers -2.5 to
            // 0.5, mostly around the slot and hardly over its content.
            canvas.Line(Ink.Round(-1, -1, 74, 74, 9.5f), shell, 3);
        }, new Sides(4));
        // For pictures, which have square corners.
        Add("picture.frame", 16, 16, 4, canvas => canvas.Line(Ink.Round(1, 1, 14, 14, 0), s_white.Sk(), 2));
        Add("slot.shade", 72, 72, 10, canvas => canvas.Fill(Ink.Round(0, 0, 72, 72, 8), C("lacquer.ink", 0.66f)));
        Add("seed", 8, 10, 0, canvas =>
        {
            // The seed's own origin is moved to the middle of the 8 by 10 picture before scaling,
            // so it grows from there. Shape has no fallback: a theme without "seed" makes this
            // drawing throw.
            canvas.Translate(4, 5);
            canvas.Scale(1.35f);
            canvas.Fill(SKPath.ParseSvgPathData(theme.Shape("seed")), s_white.Sk());
        });
    }

    private void Notices()
    {
        Add("notice", 410, 38, 0, canvas =>
        {
            using SKShader band = Ink.Across(410, (0, C("lacquer.ink", 0)), (0.1f, C("lacquer.ink", 0.85f)),
                (0.9f, C("lacquer.ink", 0.85f)), (1, C("lacquer.ink", 0)));
            // The band fades in over the first 41 units, holds 0.85 up to 369 and fades out again,
            // so no side edge shows.
            canvas.Fill(Ink.Round(0, 1, 410, 36, 0), band);
            using SKShader shell = Nacre(410, 4);
            // A curve reaches only half way to its control point, so each lens is 1.2 thick in the
            // middle, not 2.4. Both sit 1.4 from their edge of the 38 units.
            canvas.Fill(Ink.Lens(16, 1.4f, 378, 1.2f), shell);
            canvas.Fill(Ink.Lens(16, 36.6f, 378, 1.2f), shell);
        });
        Add("bubble", 40, 30, 13, canvas => canvas.Fill(Ink.Round(0, 0, 40, 30, 12), C("lacquer.base", 0.9f)));
        // The tip has the same colour and alpha as the bubble, so that the two pieces match.
        Add("bubble.tip", 14, 7, 0, canvas => canvas.Fill(SKPath.ParseSvgPathData("M0 0H14L7 7Z"), C("lacquer.base", 0.9f)));
        // The radius stops one unit short of the edge, which leaves room for smoothing.
        Add("disc", 256, 256, 0, canvas => canvas.Fill(Ink.Circle(128, 128, 127), s_white.Sk()));
        Add("glow.ring", 64, 64, 0, canvas => canvas.Line(Ink.Circle(32, 32, 28), s_white.Sk(0.9f), 3));
        Add("glow.circle", 340, 340, 0, canvas => canvas.Line(Ink.Circle(170, 170, 165), s_white.Sk(0.9f), 3));
        // The control points lie close to the centre, which pulls the sides in and leaves four
        // sharp points.
        Add("glow.star", 64, 64, 0,
            canvas => canvas.Fill(SKPath.ParseSvgPathData("M32 0Q34 30 64 32Q34 34 32 64Q30 34 0 32Q30 30 32 0Z"), s_white.Sk()));
        Add("soft", 64, 64, 0, canvas =>
        {
            using SKShader light = SKShader.CreateRadialGradient(new SKPoint(32, 32), 32,
                [s_white.Sk(), s_white.Sk(0)], SKShaderTileMode.Clamp);
            // The light reaches zero exactly at the circle's radius, so the circle shows no edge.
            canvas.Fill(Ink.Circle(32, 32, 32), light);
        });
    }
}
