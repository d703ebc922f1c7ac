using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// Draws panels, buttons, fields and marks in the colours of the theme: dark lacquer with thin lines of shell. Most of
/// them can be stretched between their corners.
/// </summary>
internal sealed partial class ThemeArt(Theme theme)
{
    private static readonly Color s_white = Engine.Color.White;
    private readonly (float At, Color Color)[] _nacre = theme.Nacre;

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

    /// <summary>The colours of shell, running over a shape from its upper left to its lower right.</summary>
    private SKShader Nacre(float width, float height) => SKShader.CreateLinearGradient(SKPoint.Empty, new SKPoint(width, height),
        [.. _nacre.Select(static stop => stop.Color.Sk())], [.. _nacre.Select(static stop => stop.At)], SKShaderTileMode.Clamp);

    private static void Add(string name, float width, float height, float border, Action<SKCanvas> paint, Sides overhang = default) =>
        Sprites.Add(new Sprite(name, new Vector2(width, height), paint) { Border = new Sides(border), Overhang = overhang });

    private void Plates()
    {
        Add("plate", 80, 80, 22, canvas => Plate(canvas, 80, 12, shadow: true, inlay: true), new Sides(26, 34, 26, 20));
        Add("card", 60, 60, 14, canvas => Plate(canvas, 60, 8, shadow: true, inlay: false), new Sides(26, 34, 26, 20));
        Add("panel", 40, 40, 10, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 40, 40, 8), C("lacquer.panel"));
            canvas.Line(Ink.Round(0.5f, 0.5f, 39, 39, 7.5f), C("lacquer.ink"), 1);
        });
        Add("shelf", 400, 280, 10, Boards);
        Add("frame.map", 60, 60, 16, canvas =>
        {
            using SKShader shell = Nacre(60, 60);
            SKPath opening = Ink.Scooped(3.5f, 3.5f, 53, 53, 8);
            canvas.Fill(Ink.Round(0, 0, 60, 60, 8).Op(opening, SKPathOp.Difference), C("lacquer.base"));
            canvas.Line(opening, shell, 1.4f, 0.85f);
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
        Add("cover", 4, 4, 1, canvas => canvas.Clear(C("lacquer.ink", 0.52f)));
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
            canvas.DrawRect(SKRect.Create(18, 18, 28, 28), paint);
        });
        Add("shade", 40, 40, 12, canvas => canvas.Fill(Ink.Round(0, 0, 40, 40, 10), C("lacquer.mist", 0.46f)));
        Add("ornament", 24, 24, 0, canvas =>
        {
            using SKShader shell = Nacre(24, 24);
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

    /// <summary>A wall of walnut boards, lit by a lamp on the upper left.</summary>
    private void Boards(SKCanvas canvas)
    {
        const int Count = 5;
        SKPath whole = Ink.Round(0, 0, 400, 280, 8);
        using SKShader wood = SKShader.CreateRadialGradient(new SKPoint(110, 20), 330,
            [Engine.Color.Parse("#4E3628").Sk(), Engine.Color.Parse("#271C1A").Sk()], SKShaderTileMode.Clamp);
        canvas.Fill(whole, wood);
        for (int i = 1; i < Count; i++)
        {
            float y = i * 280f / Count;
            canvas.Fill(Ink.Round(1, y - 1, 398, 1, 0), SKColors.Black.WithAlpha(56));
            canvas.Fill(Ink.Round(1, y, 398, 1, 0), s_white.Sk(0.035f));
        }
        canvas.Line(Ink.Round(0.5f, 0.5f, 399, 279, 7.5f), C("lacquer.ink", 0.8f), 1);
    }

    /// <summary>A faint pattern in the background of windows: a heron between reeds.</summary>
    private void Marsh(SKCanvas canvas)
    {
        const float Faint = 0.25f;
        using SKShader shell = Nacre(480, 280);
        canvas.Line(SKPath.ParseSvgPathData("M268 60a46 46 0 1 0 92 0a46 46 0 1 0 -92 0"), shell, 1.6f, Faint);
        SKPath heron = SKPath.ParseSvgPathData(
            "M206 174C220 150 262 146 296 182C280 180 270 184 262 190C240 200 214 194 206 174Z"
            + "M208 176C184 156 216 132 202 108C198 100 188 100 184 106L152 116L186 114C200 124 178 152 200 180Z");
        canvas.Fill(heron, shell, Faint);
        canvas.Line(SKPath.ParseSvgPathData("M236 194V262M246 192L254 222L244 236M120 262H360M160 270H228M262 272H330"), shell, 2, Faint);
        foreach ((float foot, float lean, float height) in (ReadOnlySpan<(float, float, float)>)
        [
            (56, -26, 150), (76, 8, 206), (92, 30, 168), (112, 44, 110), (372, -30, 120), (392, -10, 190), (410, 16, 226), (428, 34, 160),
        ])
        {
            (float x, float y) = (foot + lean, 264 - height);
            canvas.Line(Path($"M{foot} 264Q{foot} {264 - height * 0.6f} {x} {y}"), shell, 2, Faint);
            canvas.Fill(Ink.Round(x - 3.5f, y - 6, 7, 34, 3.5f), shell, Faint);
            (float tipX, float tipY) = (foot - lean * 1.4f, 264 - height * 0.62f);
            (float upX, float upY) = (foot - lean * 0.4f, 264 - height * 0.5f);
            (float downX, float downY) = (foot - lean * 0.1f, 264 - height * 0.36f);
            canvas.Fill(Path($"M{foot - 2} 264Q{upX} {upY} {tipX} {tipY}Q{downX} {downY} {foot + 3} 264Z"), shell, Faint);
        }
    }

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

    private void Buttons(string kind)
    {
        foreach (string state in (string[])["normal", "hover", "press", "off"])
        {
            Face face = theme.Face(kind, state);
            Add($"button.{kind}.{state}", 56, 40, 14, canvas =>
            {
                SKPath shape = Ink.Round(0, 0, 56, 40, 8);
                if (state != "press")
                {
                    canvas.Shadow(shape, 2, 0, 0.45f);
                }
                using SKShader colours = Ink.Down(40, (0, face.Top.Sk()), (1, face.Bottom.Sk()));
                canvas.Fill(shape, colours);
                canvas.Line(Ink.Round(0.5f, 0.5f, 55, 39, 7.5f), C("lacquer.ink"), 1);
                if (state == "off")
                {
                    return;
                }
                canvas.Fill(Ink.Round(8, 1, 40, 1, 0.5f), s_white.Sk(0.22f));
                using SKShader shell = Nacre(56, 40);
                canvas.Line(Ink.Scooped(4.5f, 4.5f, 47, 31, 5), shell, 1, kind == "plain" ? 0.16f : 0.5f);
                if (state == "hover")
                {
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
        Add("blank", 4, 4, 1, static _ => { });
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

    private void Fields()
    {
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
        Add("pill", 40, 30, 14.5f, canvas =>
        {
            canvas.Fill(Ink.Round(0, 0, 40, 30, 15), C("lacquer.well", 0.78f));
            canvas.Line(Ink.Round(0.5f, 0.5f, 39, 29, 14.5f), C("lacquer.line", 0.7f), 1);
        });
    }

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

    private void Row(string name, string top, string bottom, string line) => Add(name, 48, 56, 10, canvas =>
    {
        using SKShader ground = Ink.Down(56, (0, Engine.Color.Parse(top).Sk()), (1, Engine.Color.Parse(bottom).Sk()));
        canvas.Fill(Ink.Round(0, 0, 48, 56, 8), ground);
        canvas.Line(Ink.Round(0.5f, 0.5f, 47, 55, 7.5f), C(line), 1);
    });
}
