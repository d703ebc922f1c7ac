/*
 * Builds the pictures for the play display from circles, rounded boxes and short path texts.
 * Display registers them, using Ring for the round switches in both positions and Attack for the
 * four states of the attack button. Drawings are layered from the ground upwards, with nacre lines
 * and signs on top. Steps that move, scale or turn the canvas come last or are wrapped in Save and
 * Restore, because they affect everything drawn after them.
 */
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>Draws what is shown over the world during play: the stick, the buttons for fighting, the portrait and the marks of quick slots.</summary>
internal sealed partial class ThemeArt
{
    private void Display()
    {
        foreach (string state in (string[])["normal", "hover", "press", "off"])
        {
            Add($"attack.{state}", 96, 96, 0, canvas => Attack(canvas, state), new Sides(3));
        }
        // Each call registers six pictures, on and off in three states. Of these three calls only
        // "lock" passes a sign.
        Ring("ring", 52, "");
        Ring("ring-s", 40, "");
        Ring("lock", 34, "M6 11H18V20H6ZM8.5 11V8A3.5 3.5 0 0 1 15.5 8V11");
        Add("dock", 60, 60, 14, canvas => canvas.Fill(Ink.Round(0, 0, 60, 60, 12), C("lacquer.base", 0.62f)));
        Add("slot.shade-clock", 72, 72, 0, canvas => canvas.Fill(Ink.Round(0, 0, 72, 72, 8), C("lacquer.ink", 0.8f)));
        Add("danger", 320, 180, 0, canvas =>
        {
            // The gradient is a circle around (160, 160), and the matrix flattens it to an
            // ellipse: 160 * 180 / 320 = 90, the middle of the height. It is clear up to 0.6 of
            // the radius, reaches an alpha of about 0.4 at the middle of each edge and the full
            // 0.8 in the corners.
            SKMatrix wide = SKMatrix.CreateScale(1, 180 / 320f); // the same distance from each edge
            using SKShader edge = SKShader.CreateRadialGradient(new SKPoint(160, 160), 200,
                [C("rose.line", 0), C("rose.line", 0), C("rose.line", 0.8f)], [0, 0.6f, 1], SKShaderTileMode.Clamp, wide);
            canvas.Fill(Ink.Round(0, 0, 320, 180, 0), edge);
        });
        Add("stick.base", 116, 116, 0, canvas =>
        {
            canvas.Fill(Ink.Circle(58, 58, 56), C("lacquer.base", 0.3f));
            canvas.Line(Ink.Circle(58, 58, 56), s_white.Sk(0.4f), 1.4f);
            // The letters stand at the top, left, bottom and right of the circle, in this order.
            foreach (string key in (string[])["M53 9L55.5 19L58 12L60.5 19L63 9", "M9.5 63L14 53L18.5 63M11.2 59.5H16.8",
                "M62 98.8C61 97 54 96.2 54 99.4C54 102.6 62 101.4 62 104.6C62 107.8 54.5 107.3 53.7 105",
                "M98.5 53V63H101.5C107.5 63 107.5 53 101.5 53Z"])
            {
                canvas.Line(SKPath.ParseSvgPathData(key), s_white.Sk(0.75f), 1.8f); // W, A, S, D: the keys that move the character
            }
        });
        Add("stick.knob", 46, 46, 0, canvas =>
        {
            canvas.Fill(Ink.Circle(23, 23, 22), s_white.Sk(0.34f));
            canvas.Line(Ink.Circle(23, 23, 22), s_white.Sk(0.5f), 1.2f);
        });
        Add("portrait", 76, 76, 0, canvas =>
        {
            using SKShader ground = Ink.Down(76, (0, C("jade.row.top")), (1, C("lacquer.base")));
            using SKShader shell = Nacre(76, 76);
            // The dark disc is 3 units larger than the ground above it. The nacre line covers 34.2
            // to 35.8 and so runs inside the dark ring that remains.
            canvas.Fill(Ink.Circle(38, 38, 37), C("lacquer.ink", 0.9f));
            canvas.Fill(Ink.Circle(38, 38, 34), ground);
            canvas.Line(Ink.Circle(38, 38, 35), shell, 1.6f);
        });
        Add("level", 44, 24, 11.5f, canvas =>
        {
            using SKShader shell = Nacre(44, 24);
            canvas.Fill(Ink.Round(0, 0, 44, 24, 12), C("lacquer.ink"));
            canvas.Fill(Ink.Round(1.5f, 1.5f, 41, 21, 10.5f), C("jade.deep"));
            canvas.Line(Ink.Round(1.5f, 1.5f, 41, 21, 10.5f), shell, 1);
        });
        // The line covers radius 34 to 38: it ends at the picture's edge and is wide enough to
        // cover the portrait's nacre line.
        Add("portrait.shield", 76, 76, 0, canvas => canvas.Line(Ink.Circle(38, 38, 36), C("bar.frost"), 4));
        Add("edge", 64, 5, 2, canvas => canvas.Clear(C("lacquer.well", 0.85f)));
    }

    /// <summary>A round switch. Most of them have a sign on top.</summary>
    private void Ring(string name, float size, string sign)
    {
        foreach (bool on in (bool[])[false, true])
        {
            foreach (string state in (string[])["", ".hover", ".disabled"])
            {
                float half = size / 2;
                // The factor is multiplied into the other alphas, so a disabled ring that is off
                // has a ground of 0.72 * 0.5 = 0.36.
                float alpha = state == ".disabled" ? 0.5f : 1;
                Add($"{name}.{(on ? "on" : "off")}{state}", size, size, 0, canvas =>
                {
                    canvas.Fill(Ink.Circle(half, half, half - 1), on ? C("jade.deep", 0.92f * alpha) : C("lacquer.base", 0.72f * alpha));
                    using SKShader shell = Nacre(size, size);
                    if (on || state == ".hover")
                    {
                        canvas.Line(Ink.Circle(half, half, half - 3.5f), shell, on ? 2 : 1.5f, alpha);
                    }
                    else
                    {
                        canvas.Line(Ink.Circle(half, half, half - 3.5f), s_white.Sk(0.28f * alpha), 1.3f);
                    }
                    if (sign.Length > 0)
                    {
                        // At a scale of 0.75 a 24-unit sign is 18 wide, so starting 9 before the
                        // middle centres it. For "lock", with half at 17, the point (12, 12) lands
                        // on 17.
                        canvas.Translate(half - 9, half - 9);
                        canvas.Scale(0.75f);
                        canvas.Line(SKPath.ParseSvgPathData(sign), on ? C("jade.light") : C("text.soft"), 2);
                    }
                });
            }
        }
    }

    /// <summary>The attack button: rose lacquer with eight petals round its edge.</summary>
    private void Attack(SKCanvas canvas, string state)
    {
        (string top, string bottom) = state switch
        {
            "hover" => ("#A5414D", "#752D37"),
            "press" => ("#521D25", "#6E2933"),
            "off" => ("#262024", "#1E181C"),
            _ => ("#8F3540", "#57202A"),
        };
        using SKShader ground = Ink.Down(96, (0, Engine.Color.Parse(top).Sk()), (1, Engine.Color.Parse(bottom).Sk()));
        using SKShader shell = Nacre(96, 96);
        // With a radius of 49 this disc reaches one unit beyond the 96-unit box and shows as a
        // dark border round the ground.
        canvas.Fill(Ink.Circle(48, 48, 49), C("lacquer.ink", 0.6f));
        // When pressed, the ground runs from dark at the top to lighter at the bottom, the reverse
        // of the other states.
        canvas.Fill(Ink.Circle(48, 48, 46), ground);
        canvas.Line(Ink.Circle(48, 48, 42), shell, 1.6f, state == "off" ? 0.25f : 0.85f);
        for (int petal = 0; petal < 8; petal++)
        {
            // Without Save and Restore each turn would add to the one before.
            canvas.Save();
            // The turn comes before the shift, so the petal's origin travels round the centre at
            // radius 42, on the nacre line: petal 0 sits at (48, 6) and petal 2 at (90, 48).
            canvas.RotateDegrees(petal * 45, 48, 48);
            canvas.Translate(48, 6);
            // The shader moves and turns with the canvas, so each petal shows the same part of the
            // nacre.
            canvas.Fill(SKPath.ParseSvgPathData(theme.Shape("petal")), shell, state == "off" ? 0.3f : 1);
            canvas.Restore();
        }
    }
}
