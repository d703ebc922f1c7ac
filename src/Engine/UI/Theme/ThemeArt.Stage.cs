/*
 * Paints the scene behind figures, a river at sunset with boards in front, in three shapes. Stages
 * adds one sprite per shape, whose painter passes the same width and height to Stage; the scene is
 * laid out from these, not stretched. Stage works from back to front: sky, sun, hills, water,
 * boards, reeds and at last the dark edge. Its colours are fixed through Hex, except for that
 * edge, which takes the theme's panel colour through C.
 */
using System.Globalization;
using SkiaSharp;

namespace Tiv.Engine;

internal sealed partial class ThemeArt
{
    /// <summary>The background for figures in windows: boards by a river at sunset. Its edges are darker, because slots may lie there.</summary>
    private void Stages()
    {
        Add("stage", 442, 404, 0, canvas => Stage(canvas, 442, 404));
        Add("stage.square", 320, 320, 0, canvas => Stage(canvas, 320, 320));
        Add("stage.tall", 280, 456, 0, canvas => Stage(canvas, 280, 456));
    }

    private void Stage(SKCanvas canvas, float width, float height)
    {
        // At a height of 404 the water begins at 234 and the boards at 299. The gradients of water
        // and boards repeat 0.58 and 0.74 as their first stops, so change them together.
        float middle = width / 2, bank = height * 0.58f, near = height * 0.74f, sun = height * 0.19f;
        SKPath all = Ink.Round(0, 0, width, height, 8);
        canvas.Save();
        // The fills of sky and water have square corners; the clip rounds them until Restore.
        canvas.ClipPath(all, antialias: true);
        using SKShader sky = Ink.Down(bank, (0, Hex("#2A2030")), (0.45f, Hex("#5A3A44")), (1, Hex("#C87A50")));
        canvas.Fill(Ink.Round(0, 0, width, bank, 0), sky);
        using SKShader glow = SKShader.CreateRadialGradient(new SKPoint(middle, height * 0.46f), sun * 2.3f,
            [Hex("#FFC98A", 0.6f), Hex("#FFC98A", 0)], SKShaderTileMode.Clamp);
        canvas.Fill(Ink.Round(0, 0, width, bank, 0), glow);
        using SKShader disc = Ink.Down(height * 0.65f, (0.42f, Hex("#F6E0AE")), (1, Hex("#F0B078")));
        canvas.Fill(Ink.Circle(middle, height * 0.46f, sun), disc);
        canvas.Fill(Ink.Lens(middle - sun * 1.5f, height * 0.43f, sun * 1.5f, 4), Hex("#B8705A", 0.55f));
        canvas.Fill(Ink.Lens(middle - sun * 0.1f, height * 0.50f, sun * 1.7f, 5), Hex("#A8624F", 0.5f));
        SKPath hills = SKPath.ParseSvgPathData(string.Create(CultureInfo.InvariantCulture,
            $"M0 {bank}V{bank - 34}Q{middle * 0.3f} {bank - 52} {middle * 0.6f} {bank - 22}"
            + $"T{middle * 1.2f} {bank - 14}T{middle * 1.65f} {bank - 36}T{width} {bank - 30}V{bank}Z"));
        canvas.Fill(hills, Hex("#43303C"));

        using SKShader water = Ink.Down(height,
            (0.58f, Hex("#B87C58")), (0.64f, Hex("#5F5568")), (0.8f, Hex("#2C4458")), (1, Hex("#1C2C3C")));
        canvas.Fill(Ink.Round(0, bank, width, height - bank, 0), water);
        for (int i = 0; i < 9; i++) // sunlight on the waves
        {
            // The remainders make the streaks uneven, yet the same at each painting: i * 5 % 3
            // goes 0, 2, 1, so the last factor goes 0.6, 1.4, 1.
            float wide = sun * (1.1f - 0.08f * i) * (0.6f + 0.4f * (i * 5 % 3)), down = bank + 4 + i * (near - bank) / 8;
            canvas.Fill(Ink.Lens(middle - wide / 2 + (i * 7 % 5 - 2) * 5, down, wide, 1.8f), Hex("#FFD9A0", 0.5f));
        }

        // Half the width of the boards at their far end, bound by the shorter side so that the
        // near end fits too: 280 by 456 gives 75.6, and 132.3 in front, within the half width of
        // 140.
        float far = MathF.Min(width * 0.27f, height * 0.27f), wideEnd = far * 1.75f;
        SKPath boards = Path($"M{middle - far} {near}H{middle + far}L{middle + wideEnd} {height}H{middle - wideEnd}Z");
        using SKShader wood = Ink.Down(height, (0.74f, Hex("#A8704A")), (1, Hex("#5E4032")));
        canvas.Fill(boards, wood);
        const int Boards = 7;
        for (int i = 0; i <= Boards; i++)
        {
            // Runs from -1 to 1, which makes eight lines for seven boards. Using the same share at
            // both ends spreads the lines towards the viewer.
            float share = i * 2f / Boards - 1;
            canvas.Line(Path($"M{middle + far * share} {near}L{middle + wideEnd * share} {height}"), Hex("#3A2620", 0.8f), 1.4f);
        }
        canvas.Line(Path($"M{middle - far} {near}H{middle + far}"), Hex("#D9A070"), 1.6f);
        // Stretches a circle of radius 1 into a flat ellipse. Beyond it the gradient is
        // transparent, so filling the whole scene darkens only the ellipse.
        SKMatrix onBoards = SKMatrix.CreateScaleTranslation(far * 1.1f, height * 0.035f, middle, height * 0.9f);
        using SKShader shadow = SKShader.CreateRadialGradient(new SKPoint(0, 0), 1,
            [Hex("#1C1210", 0.75f), Hex("#1C1210", 0)], [0, 1], SKShaderTileMode.Clamp, onBoards);
        canvas.Fill(all, shadow);

        foreach ((float x, float top) in ((float, float)[])
        [
            (0.06f, 0.52f), (0.17f, 0.36f), (0.22f, 0.5f), (0.8f, 0.48f), (0.87f, 0.34f), (0.95f, 0.55f),
        ])
        {
            (float root, float head) = (width * x, height * top);
            // Leans the reeds away from the middle: 0.06 gives about -5.3 and 0.95 gives 5.4.
            float lean = (x - 0.5f) * 12;
            canvas.Line(Path($"M{root} {height}Q{root} {height * 0.7f} {root + lean} {head}"), Hex("#2E2430"), 2.2f);
            canvas.Line(Path($"M{root + lean} {head}V{head + height * 0.065f}"), Hex("#2A1E24"), 7);
        }
        SKColor dark = C("lacquer.panel");
        using SKShader edge = SKShader.CreateRadialGradient(new SKPoint(0, 0), 1,
            [dark.WithAlpha(0), dark.WithAlpha(0), dark.WithAlpha(110), dark.WithAlpha(170)], [0, 0.45f, 0.92f, 1],
            SKShaderTileMode.Clamp, SKMatrix.CreateScaleTranslation(width * 0.62f, height * 0.66f, middle, height * 0.54f));
        canvas.Fill(all, edge);
        canvas.Restore();
    }
}
