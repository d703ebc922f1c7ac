/*
 * Wraps an OpenGL framebuffer, made either around given textures or with multisampled buffers of
 * its own. Those buffers can't be read as textures, so such a picture has to go through CopyTo
 * into a textured target before a shader can use it. Use directs drawing here, and CopyToWindow
 * ends by directing it back to the window. A GpuHold frees the handles.
 */
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>A picture on the graphics device that can be drawn into instead of the window.</summary>
internal sealed class GpuTarget : IDisposable
{
    private readonly uint _frame;
    private readonly GpuHold _hold;

    /// <summary>
    /// At least one texture is needed, because the size comes from the colour texture or else from
    /// the depth one. The target takes both over and disposes of them with itself.
    /// </summary>
    public GpuTarget(GpuTexture? colour, GpuTexture? depth)
    {
        GL gl = Gpu.GL;
        (Colour, Depth) = (colour, depth);
        (Width, Height) = ((colour ?? depth)!.Width, (colour ?? depth)!.Height);
        // The lambda below captures this local number; naming the field there would capture the
        // whole target.
        uint frame = _frame = gl.GenFramebuffer();
        _hold = new GpuHold(device => device.DeleteFramebuffer(frame));
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        if (colour != null)
        {
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer,
                FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, colour.Handle, 0);
        }
        else
        {
            // Without a colour texture, drawing and reading of colour must be off, or OpenGL 3.3
            // may treat the framebuffer as incomplete.
            gl.DrawBuffer(DrawBufferMode.None);
            gl.ReadBuffer(ReadBufferMode.None);
        }
        if (depth != null)
        {
            // Beside colour, the depth texture needs a stencil part, as GpuTexture.Depth has;
            // alone it may be pure depth, as from GpuTexture.Shadow.
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer,
                colour == null ? FramebufferAttachment.DepthAttachment : FramebufferAttachment.DepthStencilAttachment,
                TextureTarget.Texture2D, depth.Handle, 0);
        }
    }

    /// <summary>Creates a target with several samples for each pixel, which smooth edges.</summary>
    public GpuTarget(int width, int height, int samples)
    {
        GL gl = Gpu.GL;
        (Width, Height) = (width, height);
        uint frame = _frame = gl.GenFramebuffer();
        // Must be bound before Buffer runs, which attaches to the bound framebuffer.
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        uint[] buffers = [Buffer(InternalFormat.Rgba16f, FramebufferAttachment.ColorAttachment0),
            Buffer(InternalFormat.Depth24Stencil8, FramebufferAttachment.DepthStencilAttachment)];
        _hold = new GpuHold(device =>
        {
            device.DeleteFramebuffer(frame);
            device.DeleteRenderbuffers(buffers);
        });

        uint Buffer(InternalFormat format, FramebufferAttachment place)
        {
            uint buffer = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, format, (uint)width, (uint)height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
            return buffer;
        }
    }

    public GpuTexture? Colour { get; }
    public GpuTexture? Depth { get; }
    public int Width { get; }
    public int Height { get; }

    public void Use()
    {
        Gpu.GL.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        // The viewport isn't part of a framebuffer, so it is set at each switch.
        Gpu.GL.Viewport(0, 0, (uint)Width, (uint)Height);
    }

    public void CopyTo(GpuTarget other)
    {
        GL gl = Gpu.GL;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _frame);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, other._frame);
        // Copies colour but not depth. With a multisampled source both sizes must match, and the
        // samples of each pixel become one. Reading and drawing stay bound to different targets
        // afterwards.
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, other.Width, other.Height,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    /// <summary>Copies the picture to the window and stretches it to the window's size.</summary>
    public void CopyToWindow()
    {
        GL gl = Gpu.GL;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _frame);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, (int)App.Resolution.X, (int)App.Resolution.Y,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.Viewport(0, 0, (uint)App.Resolution.X, (uint)App.Resolution.Y);
    }

    public void Dispose()
    {
        // This only queues the deletion, which Gpu.CollectReleased carries out later.
        _hold.Dispose();
        Colour?.Dispose();
        Depth?.Dispose();
    }
}
