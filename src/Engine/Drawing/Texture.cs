using SkiaSharp;

namespace Tiv.Engine;

/// <summary>A picture on surfaces or in windows.</summary>
public class Texture : EngineObject
{
    private byte[]? _file;
    private byte[]? _pixels;
    private GpuTexture? _texture;
    private int _generation = -1;

    /// <summary>Takes four bytes for each pixel, beginning with the top row.</summary>
    public Texture(int width, int height, byte[]? pixels) => (Width, Height, _pixels) = (width, height, pixels);

    public int Width { get; protected set; }
    public int Height { get; protected set; }

    internal virtual uint Handle
    {
        get
        {
            if (_generation != Gpu.Generation)
            {
                _generation = Gpu.Generation;
                _texture = Upload();
            }
            return _texture!.Handle;
        }
    }

    private protected virtual GpuTexture Upload()
    {
        byte[]? pixels = _pixels ?? (_file == null ? null : Decode(_file).Pixels); // the screen has changed, so the file is decoded again
        if (_file != null)
        {
            _pixels = null; // the graphics device has the pixels now, and the file is much smaller
        }
        return GpuTexture.Colour(Width, Height, pixels, steps: true);
    }

    /// <summary>Reads a PNG, JPEG or WebP file.</summary>
    public static Texture Read(byte[] file)
    {
        (SKImageInfo size, byte[] pixels) = Decode(file);
        return new Texture(size.Width, size.Height, pixels) { _file = file };
    }

    private static unsafe (SKImageInfo Size, byte[] Pixels) Decode(byte[] file)
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec codec = SKCodec.Create(data) ?? throw new InvalidDataException("It is no picture.");
        var size = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        byte[] pixels = new byte[size.BytesSize];
        fixed (byte* place = pixels)
        {
            if (codec.GetPixels(size, (nint)place) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
            {
                throw new InvalidDataException("It is a broken picture.");
            }
        }
        return (size, pixels);
    }

    /// <summary>Makes a JPEG file from four bytes for each pixel, beginning with the top row.</summary>
    public static byte[] WriteJpeg(int width, int height, byte[] pixels)
    {
        using SKImage image = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), pixels);
        using SKData file = image.Encode(SKEncodedImageFormat.Jpeg, 88);
        return file.ToArray();
    }

    /// <summary>
    /// Makes a PNG file from four bytes for each pixel, beginning with the top row. Colours must be multiplied by their
    /// opacity already.
    /// </summary>
    public static byte[] WritePng(int width, int height, byte[] pixels)
    {
        using SKImage image = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), pixels);
        using SKData file = image.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    protected override void OnReleased()
    {
        _texture?.Dispose();
        _pixels = null;
    }
}

/// <summary>A picture that a camera draws into instead of the window.</summary>
public sealed class RenderTexture : Texture
{
    private GpuTarget? _target;
    private int _generation = -1;

    public RenderTexture(int width, int height) : base(width, height, null) { }

    internal GpuTarget Target
    {
        get
        {
            if (_generation != Gpu.Generation)
            {
                _generation = Gpu.Generation;
                _target = new GpuTarget(GpuTexture.Colour(Width, Height), GpuTexture.Depth(Width, Height));
            }
            return _target!;
        }
    }

    internal override uint Handle => Target.Colour!.Handle;

    protected override void OnReleased()
    {
        _target?.Dispose();
        _target = null;
    }
}
