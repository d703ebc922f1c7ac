using SkiaSharp;

namespace Tiv.Engine;

/// <summary>Widths for the four sides: left, bottom, right and top.</summary>
public readonly record struct Sides(float Left, float Bottom, float Right, float Top)
{
    public Sides(float all) : this(all, all, all, all) { }

    public Vector2 Min => new(Left, Bottom);
    public Vector2 Max => new(Right, Top);
    public Vector2 Sum => Min + Max;
    public bool IsEmpty => this == default;
}

/// <summary>
/// A drawing for windows, painted at the size at which it is shown, so that it is always sharp. If it has a border, its
/// corners keep their size and only the middle stretches.
/// </summary>
public sealed class Sprite(string name, Vector2 size, Action<SKCanvas> paint) : EngineObject
{
    private readonly Dictionary<int, AtlasPart> _parts = [];
    private int _version = -1;

    public string Name { get; } = name;
    public Vector2 Size { get; } = size;
    public Sides Border { get; init; }

    /// <summary>Space around the shape for things that belong to it, such as its shadow.</summary>
    public Sides Overhang { get; init; }

    /// <summary>Makes a sprite from a picture file. <paramref name="length"/> is its longer side in units.</summary>
    public static Sprite Read(string name, byte[] file, float length)
    {
        SKImage image = SKImage.FromEncodedData(file) ?? throw new InvalidDataException("It is no picture.");
        Vector2 size = new Vector2(image.Width, image.Height) * length / Math.Max(image.Width, image.Height);
        return new Sprite(name, size, canvas =>
            canvas.DrawImage(image, SKRect.Create(size.X, size.Y), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)));
    }

    /// <summary>The drawing at a scale. The scale is rounded up to eighths, so that there are few copies.</summary>
    internal AtlasPart At(float scale)
    {
        if (_version != Atlas.Version)
        {
            _parts.Clear();
            _version = Atlas.Version;
        }
        Vector2 full = Size + Overhang.Sum;
        int most = Math.Clamp((int)(AtlasPage.Largest * 8 / Math.Max(full.X, full.Y)), 1, 64); // larger ones would be cut off
        int step = Math.Clamp((int)MathF.Ceiling(scale * 8), 1, most);
        if (!_parts.TryGetValue(step, out AtlasPart? part))
        {
            float factor = step / 8f;
            Vector2 whole = full * factor;
            part = Atlas.Draw((int)MathF.Ceiling(whole.X), (int)MathF.Ceiling(whole.Y), canvas =>
            {
                canvas.Scale(factor);
                canvas.Translate(Overhang.Left, Overhang.Top);
                paint(canvas);
            });
            _parts[step] = part;
            _version = Atlas.Version;
        }
        return part;
    }

    /// <summary>The opacity at a point, given from 0 to 1 in both directions from the lower left.</summary>
    public float Opacity(Vector2 at)
    {
        _shape ??= Paint(1);
        int x = Math.Clamp((int)(at.X * _shape.Width), 0, _shape.Width - 1);
        int y = Math.Clamp((int)((1 - at.Y) * _shape.Height), 0, _shape.Height - 1);
        return _shape.GetPixel(x, y).Alpha / 255f;
    }

    private SKBitmap? _shape;

    internal SKBitmap Paint(float scale)
    {
        var bitmap = new SKBitmap(Math.Max(1, (int)(Size.X * scale)),
            Math.Max(1, (int)(Size.Y * scale)), SKColorType.Bgra8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(scale);
        paint(canvas);
        return bitmap;
    }
}

/// <summary>All sprites by name, letter case ignored.</summary>
public static class Sprites
{
    private static readonly Dictionary<string, Sprite?> s_known = new(StringComparer.OrdinalIgnoreCase);
    private static readonly Sprite s_whiteSprite = new("white", new Vector2(4, 4), static canvas => canvas.Clear(SKColors.White));

    internal static AtlasPart White => s_whiteSprite.At(1);

    public static void Add(Sprite sprite) => s_known[sprite.Name] = sprite;

    /// <summary>Adds another name for a sprite.</summary>
    public static void Add(string name, string drawing) => s_known[name] = Get(drawing);

    public static bool Has(string name) => s_known.GetValueOrDefault(name) != null;

    /// <summary>Makes sprites from their names, for names that weren't added.</summary>
    public static Func<string, Sprite?>? Finder { get; set; }

    /// <summary>Finds a sprite by its name. Null if there is none; that is logged once.</summary>
    public static Sprite? Get(string? name)
    {
        if (string.IsNullOrEmpty(name))
        {
            return null;
        }
        if (!s_known.TryGetValue(name, out Sprite? sprite))
        {
            sprite = Finder?.Invoke(name);
            s_known[name] = sprite;
            if (sprite == null)
            {
                EngineLog.Warn($"There is no drawing \"{name}\".");
            }
        }
        return sprite;
    }
}
