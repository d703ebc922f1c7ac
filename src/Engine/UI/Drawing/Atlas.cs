using Silk.NET.OpenGL;
using SkiaSharp;

namespace Tiv.Engine;

/// <summary>A part of an atlas page. The page is null without a screen; the size is right all the same.</summary>
internal sealed record AtlasPart(AtlasPage? Page, int X, int Y, int Width, int Height)
{
    public Vector2 UvMin => new Vector2(X, Y) / AtlasPage.Size;
    public Vector2 UvMax => new Vector2(X + Width, Y + Height) / AtlasPage.Size;
}

/// <summary>A large picture that holds many glyphs and sprites. It is filled row by row.</summary>
internal sealed unsafe class AtlasPage : Texture
{
    public const int Size = 2048;
    public const int Largest = Size - Gap;
    private const int Gap = 1;

    private int _shelfTop;
    private int _shelfHeight;
    private int _nextX;

    public AtlasPage() : base(Size, Size, null) { }

    public AtlasPart? Add(int width, int height)
    {
        if (_nextX + width + Gap > Size)
        {
            _shelfTop += _shelfHeight;
            _nextX = 0;
            _shelfHeight = 0;
        }
        if (_shelfTop + height + Gap > Size)
        {
            return null;
        }
        var part = new AtlasPart(this, _nextX, _shelfTop, width, height);
        _nextX += width + Gap;
        _shelfHeight = Math.Max(_shelfHeight, height + Gap);
        return part;
    }

    public void Upload(AtlasPart part, nint pixels, int rowBytes)
    {
        Gpu.GL.BindTexture(TextureTarget.Texture2D, Handle);
        Gpu.GL.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gpu.GL.PixelStore(PixelStoreParameter.UnpackRowLength, rowBytes / 4);
        Gpu.GL.TexSubImage2D(TextureTarget.Texture2D, 0, part.X, part.Y, (uint)part.Width, (uint)part.Height,
            PixelFormat.Rgba, PixelType.UnsignedByte, (void*)pixels);
        Gpu.GL.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
    }

    private protected override GpuTexture Upload() => GpuTexture.Colour(Size, Size, new byte[Size * Size * 4]);
}

/// <summary>Keeps all glyphs and sprites on pages for the graphics device.</summary>
internal static class Atlas
{
    private const int MaxPages = 8;
    private static readonly List<AtlasPage> s_pages = [];
    private static int s_generation;

    /// <summary>Changes when the atlas was emptied. Everything then has to be drawn into it again.</summary>
    public static int Version { get; private set; }

    /// <summary>Draws something of the given size in pixels into a free place.</summary>
    public static AtlasPart Draw(int width, int height, Action<SKCanvas> paint)
    {
        AtlasPart part = Room(width, height);
        if (part.Page == null)
        {
            return part;
        }
        using var bitmap = new SKBitmap(part.Width, part.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            paint(canvas);
        }
        part.Page.Upload(part, bitmap.GetPixels(), bitmap.RowBytes);
        return part;
    }

    /// <summary>Called before each frame. After a change of the screen all pages are lost and made anew.</summary>
    public static void CheckDevice()
    {
        if (s_generation != Gpu.Generation)
        {
            s_generation = Gpu.Generation;
            Empty();
        }
    }

    /// <summary>Reserves a free place, which the caller has to fill.</summary>
    public static AtlasPart Room(int width, int height)
    {
        width = Math.Clamp(width, 1, AtlasPage.Largest);
        height = Math.Clamp(height, 1, AtlasPage.Largest);
        if (!Gpu.Ready)
        {
            return new AtlasPart(null, 0, 0, width, height);
        }
        foreach (AtlasPage page in s_pages)
        {
            if (page.Add(width, height) is { } part)
            {
                return part;
            }
        }
        if (s_pages.Count == MaxPages)
        {
            Empty(); // everything that is still shown is drawn again in the next frame
        }
        var fresh = new AtlasPage();
        s_pages.Add(fresh);
        return fresh.Add(width, height)!;
    }

    private static void Empty()
    {
        s_pages.ForEach(EngineObject.DestroyNow);
        s_pages.Clear();
        Version++;
    }
}
