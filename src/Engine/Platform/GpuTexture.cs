using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>A picture on the graphics device.</summary>
internal sealed unsafe class GpuTexture : IDisposable
{
    private readonly GpuHold _hold;
    private int _halvings;

    public GpuTexture(int width, int height, InternalFormat format, PixelFormat pixels, PixelType type,
        void* data = null, bool linear = true, bool steps = false, bool compare = false)
    {
        (Width, Height) = (width, height);
        GL gl = Gpu.GL;
        uint handle = Handle = gl.GenTexture();
        _hold = new GpuHold(device => device.DeleteTexture(handle));
        gl.BindTexture(TextureTarget.Texture2D, Handle);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.TexImage2D(TextureTarget.Texture2D, 0, format, (uint)width, (uint)height, 0, pixels, type, data);
        Set(TextureParameterName.TextureMinFilter, steps ? GLEnum.LinearMipmapLinear : linear ? GLEnum.Linear : GLEnum.Nearest);
        Set(TextureParameterName.TextureMagFilter, linear ? GLEnum.Linear : GLEnum.Nearest);
        Set(TextureParameterName.TextureWrapS, GLEnum.ClampToEdge);
        Set(TextureParameterName.TextureWrapT, GLEnum.ClampToEdge);
        if (compare)
        {
            Set(TextureParameterName.TextureCompareMode, GLEnum.CompareRefToTexture);
            Set(TextureParameterName.TextureCompareFunc, GLEnum.Lequal);
        }
        if (steps)
        {
            gl.GenerateMipmap(TextureTarget.Texture2D);
        }
    }

    public uint Handle { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>A texture with eight bits for each of red, green, blue and opacity.</summary>
    public static GpuTexture Colour(int width, int height, ReadOnlySpan<byte> pixels = default, bool steps = false)
    {
        fixed (byte* data = pixels)
        {
            return new GpuTexture(width, height, InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte, data, steps: steps);
        }
    }

    /// <summary>A texture that can hold light brighter than white.</summary>
    public static GpuTexture Light(int width, int height) => new(width, height, InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.Float);

    /// <summary>Distances from the sun, for working out shadows.</summary>
    public static GpuTexture Shadow(int width, int height) =>
        new(width, height, InternalFormat.DepthComponent24, PixelFormat.DepthComponent, PixelType.UnsignedInt, compare: true);

    /// <summary>The distance of each pixel from the camera, and a mark for each pixel.</summary>
    public static GpuTexture Depth(int width, int height) =>
        new(width, height, InternalFormat.Depth24Stencil8, PixelFormat.DepthStencil, PixelType.UnsignedInt248, linear: false);

    /// <summary>Leaves out the largest versions of a texture that was made with smaller versions of itself.</summary>
    public void Halve(int times)
    {
        if (_halvings != times)
        {
            _halvings = times;
            Gpu.GL.BindTexture(TextureTarget.Texture2D, Handle);
            Set(TextureParameterName.TextureBaseLevel, (GLEnum)times);
        }
    }

    public void Dispose() => _hold.Dispose();

    private static void Set(TextureParameterName name, GLEnum value) => Gpu.GL.TexParameter(TextureTarget.Texture2D, name, (int)value);
}
