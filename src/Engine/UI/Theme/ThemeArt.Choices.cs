/*
 * Registers the pictures of the controls that are either on or off. Choices works out the flags
 * for each combination and hands Add a drawing that captures them. The drawings share Box for the
 * body of check boxes and radio buttons, and both Box and Switch end in Rim, which picks a plain
 * or a nacre outline. Marks go on last, because they move and scale the canvas.
 */
using SkiaSharp;

namespace Tiv.Engine;

internal sealed partial class ThemeArt
{
    private const string Tick = "M5 12.5L10 17.5L19 7";

    /// <summary>
    /// Draws switches, check boxes and radio buttons. Each is drawn on and off, in three states: resting, under the
    /// pointer and switched off.
    /// </summary>
    private void Choices()
    {
        foreach (bool on in (bool[])[false, true])
        {
            foreach (string state in (string[])["", ".hover", ".disabled"])
            {
                string name = (on ? "on" : "off") + state;
                bool disabled = state == ".disabled";
                // Nacre marks a control that is on or under the pointer, but not one that is
                // switched off.
                bool shell = !disabled && (on || state == ".hover");
                Add($"switch.{name}", 44, 24, 0, canvas => Switch(canvas, on, shell, disabled));
                Add($"check.{name}", 22, 22, 0, canvas =>
                {
                    Box(canvas, 5, on, shell, disabled);
                    if (on)
                    {
                        // The middle of the tick's 24-unit grid lands at 12 * 0.667 + 3 = 11, the
                        // centre of the box. The line shrinks too, from 3.6 to 2.4.
                        canvas.Translate(3, 3);
                        canvas.Scale(0.667f);
                        canvas.Line(SKPath.ParseSvgPathData(Tick), C(disabled ? "text.off" : "text.strong"), 3.6f);
                    }
                });
                Add($"radio.{name}", 22, 22, 0, canvas =>
                {
                    Box(canvas, 11, on, shell, disabled);
                    if (on)
                    {
                        canvas.Fill(Ink.Circle(11, 11, 4.6f), C(disabled ? "text.off" : "text.strong"));
                    }
                });
            }
        }
    }

    private void Switch(SKCanvas canvas, bool on, bool shell, bool disabled)
    {
        canvas.Fill(Ink.Round(0, 0, 44, 24, 12), C(on ? "jade.on" : "lacquer.well", disabled ? 0.5f : 1));
        // A disabled switch that is on still gets the nacre rim, at half strength, because "on" is
        // tested here again.
        Rim(canvas, Ink.Round(0.5f, 0.5f, 43, 23, 11.5f), 44, 24, shell || on, "lacquer.line", 1, disabled ? 0.5f : 1);
        float knob = on ? 32 : 12;
        canvas.Fill(Ink.Circle(knob, 12, 8.5f), C(disabled ? "text.off" : "text.strong"));
        // 12 * 0.458 is about 5.5, so this shift puts the middle of the sign on the centre of the
        // knob.
        canvas.Translate(knob - 5.5f, 6.5f);
        canvas.Scale(0.458f);
        canvas.Line(SKPath.ParseSvgPathData(on ? Tick : "M5.5 12H18.5"), C(on ? "jade.on" : "lacquer.line"), 4.4f);
    }

    private void Box(SKCanvas canvas, float radius, bool on, bool shell, bool disabled)
    {
        canvas.Fill(Ink.Round(0, 0, 22, 22, radius), C(on && !disabled ? "jade.on" : "lacquer.well"));
        // The inset is half the line's thickness, which keeps the whole stroke inside the 22
        // units.
        Rim(canvas, Ink.Round(0.75f, 0.75f, 20.5f, 20.5f, radius - 0.75f), 22, 22, shell, disabled ? "text.off" : "lacquer.thumb", 1.5f, 1);
    }

    private void Rim(SKCanvas canvas, SKPath shape, float width, float height, bool shell, string colour, float thick, float alpha)
    {
        if (!shell)
        {
            canvas.Line(shape, C(colour, alpha), thick);
            return;
        }
        using SKShader nacre = Nacre(width, height);
        canvas.Line(shape, nacre, thick, alpha);
    }
}
