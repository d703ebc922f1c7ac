/*
 * Turns theme colours, shapes and gradients into Skia calls and keeps no state of its own. The
 * extension methods on the canvas make a paint for a single draw and dispose it before they
 * return, while the paths and shaders passed in stay with the caller. The path and gradient
 * builders supply those arguments, measured in the canvas's current units.
 */
using System.Globalization;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>Short methods to draw the shapes of the theme.</summary>
internal static class Ink
{
    /// <summary>
    /// The cast cuts off the fraction, so 0.5 is added first to round: a channel of 0.5 gives 128
    /// and not 127. Channels must lie between 0 and 1 to fit a byte. The parameter multiplies the
    /// colour's own alpha and does not replace it.
    /// </summary>
    public static SKColor Sk(this Color color, float alpha = 1) =>
        new((byte)(color.R * 255 + 0.5f), (byte)(color.G * 255 + 0.5f), (byte)(color.B * 255 + 0.5f), (byte)(color.A * alpha * 255 + 0.5f));

    /// <summary>
    /// The shader supplies the colours, so only the alpha of the white paint has an effect.
    /// </summary>
    public static void Fill(this SKCanvas canvas, SKPath path, SKShader shader, float alpha = 1)
    {
        using var paint = new SKPaint { Shader = shader, IsAntialias = true, Color = SKColors.White.WithAlpha((byte)(alpha * 255)) };
        canvas.DrawPath(path, paint);
    }

    public static void Fill(this SKCanvas canvas, SKPath path, SKColor color)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        canvas.DrawPath(path, paint);
    }

    public static void Line(this SKCanvas canvas, SKPath path, SKColor color, float width)
    {
        using var paint = new SKPaint
        {
            Color = color, IsAntialias = true, Style = SKPaintStyle.Stroke,
            StrokeWidth = width, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
        };
        canvas.DrawPath(path, paint);
    }

    public static void Line(this SKCanvas canvas, SKPath path, SKShader shader, float width, float alpha = 1)
    {
        using var paint = new SKPaint
        {
            Shader = shader, IsAntialias = true, Style = SKPaintStyle.Stroke,
            StrokeWidth = width, Color = SKColors.White.WithAlpha((byte)(alpha * 255)),
        };
        canvas.DrawPath(path, paint);
    }

    public static void Shadow(this SKCanvas canvas, SKPath path, float down, float blur, float alpha)
    {
        using var paint = new SKPaint { Color = SKColors.Black.WithAlpha((byte)(alpha * 255)), IsAntialias = true };
        using SKMaskFilter? soft = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
        // Without a blur the filter is null and the shadow keeps a hard edge.
        paint.MaskFilter = soft;
        // Save and Restore keep the downward shift from moving whatever is drawn next.
        canvas.Save();
        canvas.Translate(0, down);
        canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    public static SKPath Round(float x, float y, float width, float height, float radius)
    {
        using var builder = new SKPathBuilder();
        builder.AddRoundRect(new SKRoundRect(SKRect.Create(x, y, width, height), radius));
        return builder.Detach();
    }

    /// <summary>
    /// A square whose corner radius is half its side is a circle.
    /// </summary>
    public static SKPath Circle(float x, float y, float radius) => Round(x - radius, y - radius, radius * 2, radius * 2, radius);

    /// <summary>A rectangle with concave corners.</summary>
    public static SKPath Scooped(float x, float y, float width, float height, float scoop)
    {
        (float right, float bottom) = (x + width, y + height);
        // The invariant culture guarantees a decimal point, since a decimal comma would garble the
        // path text. Sweep flag 0 bends each arc inwards; 1 would give ordinary rounded corners.
        return SKPath.ParseSvgPathData(string.Create(CultureInfo.InvariantCulture,
            $"M{x + scoop} {y}H{right - scoop}A{scoop} {scoop} 0 0 0 {right} {y + scoop}"
            + $"V{bottom - scoop}A{scoop} {scoop} 0 0 0 {right - scoop} {bottom}"
            + $"H{x + scoop}A{scoop} {scoop} 0 0 0 {x} {bottom - scoop}"
            + $"V{y + scoop}A{scoop} {scoop} 0 0 0 {x + scoop} {y}Z"));
    }

    /// <summary>A shape of two curves that meet in points at both ends.</summary>
    public static SKPath Lens(float x, float y, float width, float thick) => SKPath.ParseSvgPathData(FormattableString.Invariant(
        $"M{x} {y}Q{x + width / 2} {y - thick} {x + width} {y}Q{x + width / 2} {y + thick} {x} {y}Z"));

    /// <summary>
    /// Stops run from 0 to 1, measured from the canvas origin: with a height of 76, a stop at 0.5
    /// lies at y 38.
    /// </summary>
    public static SKShader Down(float height, params (float At, SKColor Color)[] stops) =>
        SKShader.CreateLinearGradient(SKPoint.Empty, new SKPoint(0, height), [.. stops.Select(static stop => stop.Color)],
            [.. stops.Select(static stop => stop.At)], SKShaderTileMode.Clamp);

    public static SKShader Across(float width, params (float At, SKColor Color)[] stops) =>
        SKShader.CreateLinearGradient(SKPoint.Empty, new SKPoint(width, 0), [.. stops.Select(static stop => stop.Color)],
            [.. stops.Select(static stop => stop.At)], SKShaderTileMode.Clamp);
}
