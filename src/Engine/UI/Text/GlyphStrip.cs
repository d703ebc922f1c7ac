using SkiaSharp;

namespace Tiv.Engine;

/// <summary>
/// A strip of the atlas that is filled with glyphs. They are painted in ordinary memory and sent to the graphics device
/// together, because each transfer can make it wait for a whole picture.
/// </summary>
internal sealed class GlyphStrip : IDisposable
{
    private const int UsualHeight = 128;
    private const int Gap = 1;

    private readonly AtlasPart _place;
    private readonly SKBitmap? _bitmap;
    private readonly SKCanvas? _canvas;
    private int _x;
    private int _y;
    private int _rowHeight;
    private int? _newFrom;

    /// <param name="height">The height of the first glyph.</param>
    public GlyphStrip(int height)
    {
        _place = Atlas.Room(AtlasPage.Largest, Math.Max(UsualHeight, height));
        if (_place.Page != null)
        {
            _bitmap = new SKBitmap(_place.Width, _place.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
            _bitmap.Erase(SKColors.Transparent);
            _canvas = new SKCanvas(_bitmap);
        }
    }

    /// <summary>Paints a glyph into the strip. Null if there is no room left.</summary>
    public AtlasPart? Add(int width, int height, Action<SKCanvas> paint)
    {
        if (_x + width > _place.Width)
        {
            _x = 0;
            _y += _rowHeight;
            _rowHeight = 0;
        }
        if (_y + height > _place.Height)
        {
            return null;
        }
        if (_canvas != null)
        {
            using var restore = new SKAutoCanvasRestore(_canvas);
            _canvas.Translate(_x, _y);
            paint(_canvas);
        }
        _newFrom ??= _y;
        var part = new AtlasPart(_place.Page, _place.X + _x, _place.Y + _y, width, height);
        _x += width + Gap;
        _rowHeight = Math.Max(_rowHeight, height + Gap);
        return part;
    }

    /// <summary>Whether this part of the atlas still has to be sent to the graphics device.</summary>
    public bool Holds(AtlasPart? part) =>
        _newFrom is { } top
            && part != null
            && ReferenceEquals(part.Page, _place.Page)
            && part.Y >= _place.Y + top
            && part.Y < _place.Y + _place.Height;

    public void HandOver()
    {
        if (_bitmap != null && _newFrom is { } top)
        {
            AtlasPart rows = _place with { Y = _place.Y + top, Height = Math.Min(_y + _rowHeight, _place.Height) - top };
            _place.Page!.Upload(rows, _bitmap.GetPixels() + top * _bitmap.RowBytes, _bitmap.RowBytes);
        }
        _newFrom = null;
    }

    public void Dispose()
    {
        _canvas?.Dispose();
        _bitmap?.Dispose();
    }
}
