/*
 * Registers the theme's drawn sprites: Register calls one method per group, and these hand names,
 * sizes and painters to Add, which puts them into the shared Sprites. Painters ask C for theme
 * colours and Nacre for the shell gradient as they run, while the lists of buttons and grades and
 * the faces of the buttons are read during registration. Later strokes cover earlier ones, so the
 * order inside a painter matters. Plate, Well and Row hold the drawing that several sprites share
 * and vary it by their arguments.
 */
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// Draws panels, buttons, fields and marks in the colours of the theme: dark lacquer with thin lines of shell. Most of
/// them can be stretched between their corners.
/// </summary>
internal sealed partial class ThemeArt(Theme theme)
{
    private static readonly Color s_white = Engine.Color.White;
    /// <summary>
    /// Taken from the theme once, when the object is made, whereas C asks the theme at each call.
    /// </summary>
    private readonly (float At, Color Color)[] _nacre = theme.Nacre;

    /// <summary>
    /// The theme needs its buttons and grades before this runs, because a sprite is added here for
    /// each name found in them. A button added to the theme later would have no sprites.
    /// </summary>
    public void Register()
    {
        Plates();
        foreach (string button in theme.Buttons)
        {
            Buttons(button);
        }
        RoundButtons();
        Tabs();
        Fields();
        Rows();
        Choices();
        Sliders();
        Bars();
        BarPatterns();
        Slots();
        Stages();
        SlotMarks();
        Grades();
        Badges();
        Notices();
        Display();
    }

    private SKColor C(string name, float alpha = 1) => theme.Color(name).Sk(alpha);

    /// <summary>
    /// For colours that stay the same whatever the theme says; those that should follow the theme
    /// go through C.
    /// </summary>
    private static SKColor Hex(string color, float alpha = 1) => Engine.Color.Parse(color).Sk(alpha);

    /// <summary>The colours of shell, running over a shape from its upper left to its lower right.</summary>
    private SKShader Nacre(float width, float height) => SKShader.CreateLinearGradient(SKPoint.Empty, new SKPoint(width, height),
        [.. _nacre.Select(static stop => stop.Color.Sk())], [.. _nacre.Select(static stop => stop.At)], SKShaderTileMode.Clamp);

    /// <summary>
    /// Painters draw from 0,0 to the given width and height and may go outside by the overhang. The
    /// border is the same on the four sides and isn't stretched, so twice the border has to fit
    /// into the size: the plate of 80 with a border of 22 keeps 36 in the middle.
    /// </summary>
    private static void Add(string name, float width, float height, float border, Action<SKCanvas> paint, Sides overhang = default) =>
        Sprites.Add(new Sprite(name, new Vector2(width, height), paint) { Border = new Sides(border), Overhang = overhang });

    private void Plates()
    {
        // The overhang gives the shadow room outside the square. Card has the same one because its
        // shadow is drawn with the same numbers.
        Add("plate", 80, 80, 22, canvas => Plate(canvas, 80, 12, shadow: true, inlay: true), new Sides(26, 34, 26, 20));
        Add("card", 60, 60, 14, canvas => Plate(canvas, 60, 8, shadow: true, inlay: false), new Sides(26, 34, 26, 20));
        Add("panel", 40, 40, 10, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 40, 40, 8), C("lacquer.panel"));
            // A stroke lies half on either side of its path. The inset of 0.5 therefore puts a
            // line of width 1 exactly on the outermost unit of the panel, where a path at 0 would
            // lose half of it. The radius shrinks by the same 0.5 to stay parallel to the edge.
            canvas.Line(Ink.Round(0.5f, 0.5f, 39, 39, 7.5f), C("lacquer.ink"), 1);
        });
        // Shelf and dusk are one picture; only the veil over it differs.
        Add("shelf", 400, 280, 10, canvas => Evening(canvas, 0));
        Add("dusk", 400, 280, 10, canvas => Evening(canvas, 0.55f));
        Add("frame.map", 60, 60, 16, canvas =>
        {
            using SKShader shell = Nacre(60, 60);
            SKPath opening = Ink.Scooped(3.5f, 3.5f, 53, 53, 8);
            // Cuts the opening out of the square, so only the rim is filled and what lies below
            // the frame stays visible in the middle.
            canvas.Fill(Ink.Round(0, 0, 60, 60, 8).Op(opening, SKPathOp.Difference), C("lacquer.base"));
            canvas.Line(opening, shell, 1.4f, 0.85f);
            // The dots sit in the scooped corners and reach at most 5.5 + 1.7 = 7.2 inwards. That
            // is within the border of 16, so stretching the frame doesn't distort them.
            foreach ((float x, float y) in ((float, float)[])[(5.5f, 5.5f), (54.5f, 5.5f), (5.5f, 54.5f), (54.5f, 54.5f)])
            {
                canvas.Fill(Ink.Circle(x, y, 1.7f), shell, 0.85f);
            }
        });
        Add("card.light", 16, 120, 8, canvas =>
        {
            using SKShader shader = Ink.Down(120, (0, SKColors.White.WithAlpha(64)), (1, SKColors.White.WithAlpha(0)));
            canvas.Fill(Ink.Round(0, 0, 16, 120, 7), shader);
        });
        // Clear sets the pixels instead of blending with them, so the sprite holds exactly this
        // half-transparent colour.
        Add("cover", 4, 4, 1, canvas => canvas.Clear(C("lacquer.ink", 0.52f)));
        // The colours change only from top to bottom, so 16 units are wide enough for any width it
        // is stretched to.
        Add("ground", 16, 720, 2, canvas =>
        {
            using SKShader shader = Ink.Down(720, (0, Engine.Color.Parse("#46322E").Sk()),
                (0.35f, Engine.Color.Parse("#2C2022").Sk()), (1, Engine.Color.Parse("#1C1517").Sk()));
            canvas.Fill(Ink.Round(0, 0, 16, 720, 0), shader);
        });
        Add("mist", 64, 64, 24, canvas =>
        {
            using var paint = new SKPaint
            {
                Color = C("lacquer.mist", 0.72f), IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9),
            };
            // The rectangle keeps 18 from the edges, twice the blur's 9, so the mist has faded
            // almost fully before the sprite ends. Making the blur larger without more distance
            // would show a hard edge.
            canvas.DrawRect(SKRect.Create(18, 18, 28, 28), paint);
        });
        Add("shade", 40, 40, 12, canvas => canvas.Fill(Ink.Round(0, 0, 40, 40, 10), C("lacquer.mist", 0.46f)));
        Add("ornament", 24, 24, 0, canvas =>
        {
            using SKShader shell = Nacre(24, 24);
            // The theme's ornament has to be drawn around 0,0, since the origin moves to the
            // centre first. After the scale of 1.1 it may reach about 10.9 from there before it
            // leaves the sprite.
            canvas.Translate(12, 12);
            canvas.Scale(1.1f);
            canvas.Fill(SKPath.ParseSvgPathData(theme.Shape("ornament")), shell);
        });
        Add("marsh", 480, 280, 0, Marsh);
        Add("lens", 400, 4, 0, canvas =>
        {
            using SKShader shell = Nacre(400, 4);
            canvas.Fill(Ink.Lens(0, 2, 400, 2.2f), shell, 0.6f);
        });
    }

    /// <summary>
    /// An evening over a river, behind lists and pages. It is stretched to any shape, so nothing in it is round, and its sky is dark
    /// enough for texts.
    /// </summary>
    /// <param name="veil">How much darkness lies over it: more where much is written.</param>
    private void Evening(SKCanvas canvas, float veil)
    {
        // Bank is the height at which the sky ends and the water begins. The numbers written into
        // the paths below belong to a picture of 400 by 280 and don't follow these constants.
        const float Width = 400, Height = 280, Bank = 207;
        SKPath whole = Ink.Round(0, 0, Width, Height, 8);
        canvas.Save();
        canvas.ClipPath(whole, antialias: true);
        using SKShader sky = Ink.Down(Bank, (0, Hex("#241A22")), (0.4f, Hex("#38262D")), (0.72f, Hex("#5E3D38")), (1, Hex("#8A5A42")));
        canvas.Fill(Ink.Round(0, 0, Width, Bank, 0), sky);
        // Turns a circle of radius 1 into an ellipse of 190 by 105 around a point just above the
        // bank. Its 262 is also the middle of the light on the waves below; move both together, or
        // the reflection leaves the glow.
        SKMatrix low = SKMatrix.CreateScaleTranslation(190, 105, 262, Bank - 12);
        using SKShader glow = SKShader.CreateRadialGradient(SKPoint.Empty, 1,
            [Hex("#E0A064", 0.5f), Hex("#E0A064", 0.2f), Hex("#E0A064", 0)], [0, 0.45f, 1], SKShaderTileMode.Clamp, low);
        canvas.Fill(Ink.Round(0, 0, Width, Bank, 0), glow);
        foreach ((float x, float y, float wide, float thick) in ((float, float, float, float)[])
        [
            (28, 151, 138, 2.2f), (212, 140, 122, 2.6f), (150, 169, 170, 2), (316, 158, 70, 1.4f),
        ])
        {
            canvas.Fill(Ink.Lens(x, y, wide, thick), Hex("#D08C68", 0.34f));
        }
        // The far hills come first and are lighter; the nearer, darker ones cover their feet.
        canvas.Fill(Path($"M0 {Bank}V174C34 164 62 170 96 179S158 190 196 180S262 167 300 178S366 188 400 172V{Bank}Z"), Hex("#5B3C42"));
        canvas.Fill(Path($"M0 {Bank}V190C44 178 84 186 128 196S206 201 244 195S330 186 400 197V{Bank}Z"), Hex("#3A2733"));

        using SKShader water = SKShader.CreateLinearGradient(new SKPoint(0, Bank), new SKPoint(0, Height),
            [Hex("#80564A"), Hex("#54404A"), Hex("#332C3A"), Hex("#221D28")], [0, 0.22f, 0.62f, 1], SKShaderTileMode.Clamp);
        canvas.Fill(Ink.Round(0, Bank, Width, Height - Bank, 0), water);
        for (int i = 0; i < 15; i++) // light on the waves, widest and faintest near the viewer
        {
            // Share goes from 0 at the bank to 1 at the front, and the remainder adds 0 to 36 so
            // that the widths don't grow evenly. The first streak is 26 wide, the second about
            // 48.6 and the last 26 + 64 + 27 = 117.
            float share = i / 14f, wide = 26 + 64 * share + i * 7 % 5 * 9;
            canvas.Fill(Ink.Lens(262 - wide / 2 + (i * 5 % 7 - 3) * (5 + 13 * share), Bank + 3 + 58 * share, wide, 1.1f),
                Hex("#F0B47C", 0.5f - 0.34f * share));
        }
        canvas.Fill(Path($"M0 {Height}V270C60 264 116 273 176 274S300 268 400 273V{Height}Z"), Hex("#150E13"));
        // Comes after the landscape and inside the clip, so it darkens the whole picture up to its
        // round corners. The outline follows after Restore and isn't dimmed by it.
        if (veil > 0)
        {
            canvas.Fill(whole, C("lacquer.base", veil));
        }
        canvas.Restore();
        canvas.Line(Ink.Round(0.5f, 0.5f, Width - 1, Height - 1, 7.5f), C("lacquer.ink", 0.8f), 1);
    }

    /// <summary>A heron between reeds, dark before the evening of <see cref="Evening"/>.</summary>
    private static void Marsh(SKCanvas canvas)
    {
        SKColor dark = Hex("#150E13", 0.92f);
        canvas.Fill(SKPath.ParseSvgPathData(
            "M206 174C220 150 262 146 296 182C280 180 270 184 262 190C240 200 214 194 206 174Z"
            + "M208 176C184 156 216 132 202 108C198 100 188 100 184 106L152 116L186 114C200 124 178 152 200 180Z"), dark);
        canvas.Line(SKPath.ParseSvgPathData("M190 104Q206 98 222 106M236 194V266M246 192L254 222L244 236"), dark, 2);
        canvas.Fill(Ink.Lens(196, 266, 84, 1.6f), Hex("#E8B080", 0.3f)); // where it stands in the water
        // The feet stand at 34 to 118 and at 336 to 452, which leaves the middle to the heron.
        // Heights are measured upwards from the lower edge at 280.
        foreach ((float foot, float lean, float height) in (ReadOnlySpan<(float, float, float)>)
        [
            (34, -14, 96), (48, -22, 150), (58, 4, 118), (70, 10, 206), (84, -8, 172), (92, 28, 158), (106, 16, 88), (118, 40, 112),
            (336, -26, 84), (352, -12, 132), (372, -30, 116), (386, 6, 176), (396, -12, 196), (412, 16, 232), (426, 8, 142), (438, 30, 164),
            (452, 12, 104),
        ])
        {
            (float x, float y) = (foot + lean, 280 - height);
            // The control point is straight above the foot, so the stalk rises upright and bends
            // only towards its top.
            canvas.Line(Path($"M{foot} 280Q{foot} {280 - height * 0.6f} {x} {y}"), dark, 2);
            canvas.Fill(Ink.Round(x - 3.5f, y - 6, 7, 18 + height * 0.08f, 3.5f), dark);
            // The sign picks the side and the size the reach. For the reed at 48 with a lean of
            // -22 and a height of 150, 1.4 puts the tip at 78.8 and 184, against the lean, and
            // -0.9 puts it at 28.2 and 218.5, along with it.
            foreach (float side in (ReadOnlySpan<float>)[1.4f, -0.9f]) // two leaves, which bend to either side
            {
                (float tipX, float tipY) = (foot - lean * side, 280 - height * (0.5f + 0.1f * side));
                (float upX, float upY) = (foot - lean * side * 0.3f, 280 - height * 0.42f);
                (float downX, float downY) = (foot - lean * side * 0.1f, 280 - height * 0.28f);
                // Goes up along one curve and back along a lower one, which makes a leaf 5 wide at
                // the foot and pointed at the tip.
                canvas.Fill(Path($"M{foot - 2} 280Q{upX} {upY} {tipX} {tipY}Q{downX} {downY} {foot + 3} 280Z"), dark);
            }
        }
    }

    /// <summary>
    /// Paints the square ground of plate and card, from the shadow at the bottom to the inlay on
    /// top. The size has to match the one given to Add, because the edge and the dots are placed
    /// from it.
    /// </summary>
    private void Plate(SKCanvas canvas, float size, float radius, bool shadow, bool inlay)
    {
        SKPath shape = Ink.Round(0, 0, size, size, radius);
        if (shadow)
        {
            canvas.Shadow(Ink.Round(2, 0, size - 4, size, radius), 8, 9, 0.55f);
        }
        // opaque, because bright text of the window below would shine through
        using SKShader ground = Ink.Down(size, (0, C("lacquer.top")), (0.35f, Engine.Color.Parse("#1D161B").Sk()), (1, C("lacquer.base")));
        canvas.Fill(shape, ground);
        canvas.Line(Ink.Round(0.5f, 0.5f, size - 1, size - 1, radius - 0.5f), C("lacquer.ink", 0.9f), 1);
        // A lens of almost no height serves as a line of light below the upper edge. It spans only
        // the straight part between the round corners: from 12 to 68 on the plate.
        canvas.Line(Ink.Lens(radius, 1.5f, size - 2 * radius, 0.1f), s_white.Sk(0.1f), 1);
        if (!inlay)
        {
            return;
        }
        using SKShader shell = Nacre(size, size);
        canvas.Line(Ink.Scooped(5.5f, 5.5f, size - 11, size - 11, 8), shell, 1.1f, 0.6f);
        foreach ((float x, float y) in ((float, float)[])
        [
            (7.5f, 7.5f), (size - 7.5f, 7.5f), (7.5f, size - 7.5f), (size - 7.5f, size - 7.5f),
        ])
        {
            canvas.Fill(Ink.Circle(x, y, 1.7f), shell, 0.85f);
        }
    }

    /// <summary>
    /// Adds four sprites for a kind, named like button.plain.hover. They share size, border and
    /// overhang, so changing the state doesn't move or resize the button.
    /// </summary>
    private void Buttons(string kind)
    {
        foreach (string state in (string[])["normal", "hover", "press", "off"])
        {
            // Looked up during registration and captured by the painter, unlike the colours from
            // C, which are looked up while painting.
            Face face = theme.Face(kind, state);
            Add($"button.{kind}.{state}", 56, 40, 14, canvas =>
            {
                SKPath shape = Ink.Round(0, 0, 56, 40, 8);
                // A pressed button casts no shadow and so seems to lie flat on the ground.
                if (state != "press")
                {
                    canvas.Shadow(shape, 2, 0, 0.45f);
                }
                using SKShader colours = Ink.Down(40, (0, face.Top.Sk()), (1, face.Bottom.Sk()));
                canvas.Fill(shape, colours);
                canvas.Line(Ink.Round(0.5f, 0.5f, 55, 39, 7.5f), C("lacquer.ink"), 1);
                // A button that is off ends here, with its shadow, face and edge but without the
                // light and the shell that mark the others as usable.
                if (state == "off")
                {
                    return;
                }
                canvas.Fill(Ink.Round(8, 1, 40, 1, 0.5f), s_white.Sk(0.22f));
                using SKShader shell = Nacre(56, 40);
                canvas.Line(Ink.Scooped(4.5f, 4.5f, 47, 31, 5), shell, 1, kind == "plain" ? 0.16f : 0.5f);
                if (state == "hover")
                {
                    // Lies outside the button: 2.5 plus half the stroke makes 3.25, within the
                    // overhang of 4.
                    canvas.Line(Ink.Round(-2.5f, -2.5f, 61, 45, 10), shell, 1.5f);
                }
            }, new Sides(4, 4, 4, 4));
        }
    }

    private void RoundButtons()
    {
        foreach (string state in (string[])["normal", "hover", "press", "on", "off"])
        {
            Add($"round.{state}", 44, 44, 0, canvas =>
            {
                using SKShader shell = Nacre(44, 44);
                // On and press share the jade ground. Only the ring below tells them apart: on
                // gets shell, press the same pale line as normal.
                canvas.Fill(Ink.Circle(22, 22, 21),
                    state is "on" or "press" ? C("jade.deep", 0.9f) : C("lacquer.base", state == "off" ? 0.4f : 0.72f));
                SKPath ring = Ink.Circle(22, 22, 18.5f);
                if (state is "on" or "hover")
                {
                    canvas.Line(ring, shell, 1.5f);
                }
                else
                {
                    canvas.Line(ring, s_white.Sk(state == "off" ? 0.12f : 0.28f), 1.2f);
                }
            });
        }
    }

    private void Tabs()
    {
        // Draws nothing, for places that need a sprite's name but no picture.
        Add("blank", 4, 4, 1, static _ => { });
        // The glow starts as the same jade with an alpha of 0, so it fades in without passing
        // through another colour. The shell line lies at 36.4, as in tab.hover, and so keeps its
        // height when a hovered tab is chosen.
        Add("tab.on", 120, 38, 2, canvas =>
        {
            using SKShader glow = Ink.Down(38, (0, C("jade.line", 0)), (1, C("jade.line", 0.26f)));
            canvas.Fill(Ink.Round(0, 0, 120, 37, 6), glow);
            using SKShader shell = Nacre(120, 4);
            canvas.Fill(Ink.Lens(4, 36.4f, 112, 1.7f), shell);
        });
        Add("tab.hover", 120, 38, 2, canvas => canvas.Fill(Ink.Lens(14, 36.4f, 92, 1), C("lacquer.thumb")));
        Add("part.on", 40, 34, 12, canvas =>
        {
            using SKShader shell = Nacre(40, 34);
            canvas.Fill(Ink.Round(1, 1, 38, 32, 7), C("lacquer.raised"));
            canvas.Line(Ink.Round(1.2f, 1.2f, 37.6f, 31.6f, 7), shell, 1.5f);
        });
    }

    /// <summary>
    /// The fields for the different states have one size and border, so a field can change its
    /// state without its content moving. Well draws those that differ only in line and opacity;
    /// focus and open have their own painters.
    /// </summary>
    private void Fields()
    {
        // A width of 0 leaves out the line, so the colour named here isn't used.
        Well("well", "lacquer.line", 0, 0.9f);
        Well("inset", "lacquer.well", 1, 0.6f);
        Well("field.normal", "lacquer.line", 1, 1);
        Well("field.hover", "lacquer.thumb", 1, 1);
        Well("field.press", "text.link", 1, 1);
        Well("field.off", "lacquer.lifted", 1, 0.5f);
        Well("field.wrong", "rose.line", 1.5f, 1);
        Add("field.focus", 40, 38, 10, canvas =>
        {
            using SKShader shell = Nacre(40, 38);
            canvas.Fill(Ink.Round(0, 0, 40, 38, 7), C("lacquer.well"));
            canvas.Line(Ink.Round(1, 1, 38, 36, 6.5f), shell, 2);
        });
        Add("field.open", 40, 38, 10, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 40, 38, 7), C("lacquer.well", 0.85f));
            canvas.Line(Ink.Round(0.75f, 0.75f, 38.5f, 36.5f, 6.3f), C("jade.light"), 1);
        });
        Add("list", 40, 40, 10, canvas =>
        {
            canvas.Shadow(Ink.Round(0, 0, 40, 40, 8), 0, 5, 0.5f);
            canvas.Fill(Ink.Round(0, 0, 40, 40, 8), C("lacquer.panel"));
            canvas.Line(Ink.Round(0.5f, 0.5f, 39, 39, 7.5f), C("lacquer.line"), 1);
        }, new Sides(12));
        Add("list.chosen", 24, 28, 6, canvas => canvas.Fill(Ink.Round(0, 0, 24, 28, 5), C("lacquer.lifted")));
        // Borders of 14.5 leave 11 of the width but only 1 of the height to stretch, which keeps
        // the ends round when the pill gets longer.
        Add("pill", 40, 30, 14.5f, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 40, 30, 15), C("lacquer.well", 0.78f));
            canvas.Line(Ink.Round(0.5f, 0.5f, 39, 29, 14.5f), C("lacquer.line", 0.7f), 1);
        });
    }

    /// <summary>
    /// Width is that of the line, not of the sprite, and alpha applies to the fill alone: field.off
    /// has a fainter ground but a full line.
    /// </summary>
    private void Well(string name, string line, float width, float alpha) => Add(name, 40, 38, 10, canvas =>
    {
        canvas.Fill(Ink.Round(0, 0, 40, 38, 7), C("lacquer.well", alpha));
        if (width > 0)
        {
            canvas.Line(Ink.Round(0.5f, 0.5f, 39, 37, 6.5f), C(line), width);
        }
    });

    private void Rows()
    {
        Row("row.normal", "#2F262C", "#251D22", "lacquer.lifted");
        Row("row.hover", "#41353C", "#33282E", "lacquer.thumb");
        // The darker colour is on top here, the reverse of the other rows, which makes the row
        // look pressed in.
        Row("row.press", "#1E181C", "#251D22", "lacquer.thumb");
        Row("row.off", "#231C20", "#1E181C", "lacquer.raised");
        Add("row.on", 48, 56, 10, canvas =>
        {
            using SKShader ground = Ink.Down(56, (0, C("jade.row.top")), (1, C("jade.row.bottom")));
            using SKShader shell = Nacre(48, 56);
            canvas.Fill(Ink.Round(0, 0, 48, 56, 8), ground);
            canvas.Line(Ink.Round(1, 1, 46, 54, 7.5f), shell, 2);
        });
    }

    /// <summary>
    /// Top and bottom are fixed hex colours, but line is the name of a theme colour; the two can't
    /// be swapped, since one goes to Parse and the other to C.
    /// </summary>
    private void Row(string name, string top, string bottom, string line) => Add(name, 48, 56, 10, canvas =>
    {
        using SKShader ground = Ink.Down(56, (0, Engine.Color.Parse(top).Sk()), (1, Engine.Color.Parse(bottom).Sk()));
        canvas.Fill(Ink.Round(0, 0, 48, 56, 8), ground);
        canvas.Line(Ink.Round(0.5f, 0.5f, 47, 55, 7.5f), C(line), 1);
    });
}
