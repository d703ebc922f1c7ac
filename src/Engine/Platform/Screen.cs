using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tiv.Engine;

/// <summary>The window and the surface it is drawn on. Also draws without a display.</summary>
public sealed unsafe class Screen : IBackend, IDisposable
{
    private const SDL_WindowFlags Unseen =
        SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_OCCLUDED;

    /// <summary>The size of the surface without a display. It can't grow later, so smaller pictures are drawn in its corner.</summary>
    private static readonly Vector2 s_surface = new(2560, 1440);

    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _context;
    private readonly bool _headless;
    private float _displayScale;
    private long _frameDue;

    public Screen(string title, int width, int height, bool headless = false)
    {
        _headless = headless;
        if (!headless)
        {
            Glyphs.TimeEachFrame = TimeSpan.FromMilliseconds(8);
        }
        bool hidden = headless && !OperatingSystem.IsLinux(); // other systems can draw only into a window, so it is hidden
        if (headless && !hidden)
        {
            SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
        }
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition");
        SystemLetters.Complete();
        SDL_SetAppMetadata(title, null, title.ToLowerInvariant()); // task bars find the program's entry by this name
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            throw new PlatformException(PlatformFault.Display, SDL_GetError() ?? "");
        }
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        // the default of 16 bits is too coarse: near surfaces would show through each other where the world is drawn straight into the window
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        _window = SDL_CreateWindow(title, headless ? (int)s_surface.X : width, headless ? (int)s_surface.Y : height,
            SDL_WindowFlags.SDL_WINDOW_OPENGL
                | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
                | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
                | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        _context = _window == null ? null : SDL_GL_CreateContext(_window);
        if (_context == null)
        {
            throw new PlatformException(PlatformFault.Drawing, $"OpenGL 3.3: {SDL_GetError()}");
        }
        SDL_GL_SetSwapInterval(0); // the game itself waits for the next frame
        SDL_SetWindowMinimumSize(_window, 640, 360);
        if (headless)
        {
            Size = new Vector2(width, height);
        }
        else
        {
            WindowPlace.Restore(_window, new Vector2(width, height));
        }
        if (!hidden)
        {
            SDL_ShowWindow(_window);
        }
        _displayScale = ContentScale;
        Gpu.Start(GL.GetApi(static name => (nint)SDL_GL_GetProcAddress(name)));
        Quality.Start();
        ReadSize();
        ReadDisplay();
        App.DrawsFrames = true;
        App.ReadClipboard = static () => SDL_GetClipboardText() ?? "";
        App.WriteClipboard = static text => SDL_SetClipboardText(text);
        TextEntry.Area = ShowTextArea;
    }

    public bool Closed { get; private set; }

    /// <summary>By what factor the display enlarges things, in the window's own units.</summary>
    private float ContentScale => SDL_GetWindowDisplayScale(_window) / SDL_GetWindowPixelDensity(_window);

    /// <summary>Whether nobody can see the window; the game goes on.</summary>
    private bool OutOfSight => !_headless && (SDL_GetWindowFlags(_window) & Unseen) != 0;

    /// <summary>Raised when the world has been drawn and the windows are to be drawn over it.</summary>
    internal static Signal Drawing { get; } = new();

    public bool FullScreen
    {
        get => (SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set => SDL_SetWindowFullscreen(_window, value);
    }

    /// <summary>The size of the window in its own units.</summary>
    public Vector2 Size
    {
        set
        {
            if (_headless)
            {
                App.Resolution = Vector2.Min(value, s_surface);
            }
            else
            {
                SDL_SetWindowSize(_window, (int)value.X, (int)value.Y);
            }
        }
    }

    /// <summary>The title of the window. The name of the program stays, because task bars find its entry by it.</summary>
    public string Title
    {
        set => SDL_SetWindowTitle(_window, value);
    }

    /// <summary>The icon that represents the program in task bars and lists of windows.</summary>
    public Sprite? Icon
    {
        set
        {
            using SKBitmap? drawn = value?.Paint(4);
            using var straight = drawn == null ? null : new SKBitmap(drawn.Info.WithAlphaType(SKAlphaType.Unpremul));
            if (straight != null && drawn!.PeekPixels().ReadPixels(straight.PeekPixels()))
            {
                SDL_Surface* picture = SDL_CreateSurfaceFrom(straight.Width, straight.Height,
                    SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, straight.GetPixels(), straight.RowBytes);
                SDL_SetWindowIcon(_window, picture);
                SDL_DestroySurface(picture);
            }
        }
    }

    public void ComeForward()
    {
        if ((SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
        {
            SDL_RestoreWindow(_window);
        }
        SDL_RaiseWindow(_window);
    }

    public void ReadInput()
    {
        EffectShapes.Frame.Clear(); // clears the shapes of a frame that was never drawn
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            switch (happened.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    Closed = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                    ReadSize();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MOVED or SDL_EventType.SDL_EVENT_WINDOW_RESIZED
                    or SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN
                    or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN
                    or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED when !_headless:
                    WindowPlace.Remember(_window);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                    FollowScale();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    Input.Post(new InputEvent(InputKind.TouchLost) { Position = Input.Pointer });
                    Input.Post(new InputEvent(InputKind.Away));
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                    Input.Post(new InputEvent(InputKind.MouseGone));
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when AsksForFullScreen(happened.key):
                    FullScreen = !FullScreen;
                    break;
                case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED:
                    SoundDevice.Lose();
                    break;
                case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED:
                    SoundDevice.Start();
                    break;
                case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                    App.LowMemory.Raise();
                    break;
                default:
                    SdlInput.Post(happened, SDL_GetWindowPixelDensity(_window), App.Resolution, SDL_TextInputActive(_window));
                    break;
            }
        }
        SdlInput.ForgetKeys(SDL_TextInputActive(_window));
    }

    public void Draw()
    {
        Gpu.CollectReleased();
        if (App.DrawsFrames && !OutOfSight)
        {
            DrawNow();
        }
    }

    private void DrawNow()
    {
        WorldDrawer.DrawAll();
        Drawing.Raise();
        if (!_headless)
        {
            SDL_GL_SwapWindow(_window);
        }
    }

    /// <summary>
    /// Waits until the next frame is due, counted from when the last one was due, not from when the system woke the
    /// program. Only a little delay is made up for, so that no frame follows directly after a late one.
    /// </summary>
    public void WaitForFrame(int rate)
    {
        const int Unseen = 10;
        const long Second = 1_000_000_000;
        long length = Second / Math.Clamp(rate, 1, OutOfSight ? Unseen : 240);
        long left = _frameDue + length - (long)SDL_GetTicksNS();
        if (left > 0)
        {
            SDL_DelayNS((ulong)left);
        }
        _frameDue = Math.Max(_frameDue + length, (long)SDL_GetTicksNS() - length / 4);
    }

    /// <summary>The present picture as a PNG file, or as a much smaller JPEG file.</summary>
    public byte[] Picture(bool small = false)
    {
        if (!App.DrawsFrames)
        {
            DrawNow();
        }
        int width = (int)App.Resolution.X;
        int height = (int)App.Resolution.Y;
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        byte[] row = new byte[width * 4];
        byte* pixels = (byte*)bitmap.GetPixels();
        Gpu.GL.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        for (int y = 0; y < height; y++)
        {
            fixed (byte* read = row)
            {
                Gpu.GL.ReadPixels(0, height - 1 - y, (uint)width, 1, PixelFormat.Rgba, PixelType.UnsignedByte, read);
            }
            row.CopyTo(new Span<byte>(pixels + y * width * 4, width * 4));
        }
        using SKData file = small ? bitmap.Encode(SKEncodedImageFormat.Jpeg, 88) : bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    public void Dispose()
    {
        SoundDevice.Stop();
        SDL_GL_DestroyContext(_context);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    private void ReadSize()
    {
        int width;
        int height;
        SDL_GetWindowSizeInPixels(_window, &width, &height);
        if (width > 0 && height > 0 && !_headless)
        {
            App.Resolution = new Vector2(width, height);
        }
    }

    /// <summary>Resizes the window when it comes to a display with another scale, so that it looks as large as before.</summary>
    private void FollowScale()
    {
        float scale = ContentScale;
        if (scale > 0 && scale != _displayScale && !WindowPlace.Fills(_window))
        {
            int width, height;
            SDL_GetWindowSize(_window, &width, &height);
            SDL_SetWindowSize(_window, (int)(width * scale / _displayScale), (int)(height * scale / _displayScale));
        }
        _displayScale = scale;
    }

    private static bool AsksForFullScreen(in SDL_KeyboardEvent key) =>
        !key.repeat
            && (key.key == SDL_Keycode.SDLK_F11 || (key.key == SDL_Keycode.SDLK_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0));

    private static void ReadDisplay()
    {
        const float Usual = 96;
        SDL_DisplayID display = SDL_GetPrimaryDisplay();
        SDL_DisplayMode* mode = SDL_GetDesktopDisplayMode(display);
        if (mode != null)
        {
            App.Display = new Vector2(mode->w, mode->h) * mode->pixel_density;
            App.DisplayDpi = SDL_GetDisplayContentScale(display) * Usual;
        }
    }

    /// <summary>Tells the system where the caret is, so that input methods show their suggestions beside it.</summary>
    private void ShowTextArea(Vector2? corner, Vector2 size)
    {
        if (corner is not { } place)
        {
            SDL_StopTextInput(_window);
            return;
        }
        float density = SDL_GetWindowPixelDensity(_window);
        var area = new SDL_Rect
        {
            x = (int)(place.X / density),
            y = (int)((App.Resolution.Y - place.Y - size.Y) / density),
            w = (int)(size.X / density),
            h = (int)(size.Y / density),
        };
        SDL_SetTextInputArea(_window, &area, 0);
        SDL_StartTextInput(_window);
    }
}

/// <summary>What the program needs but doesn't find on this computer.</summary>
public enum PlatformFault
{
    Display,
    Drawing,
    Port,
}

/// <param name="fault">What is missing, so that the player can be told what to do. The message holds the system's own words.</param>
public sealed class PlatformException(PlatformFault fault, string message) : Exception(message)
{
    public PlatformFault Fault { get; } = fault;
}

/// <summary>Tells the window where text is being typed, in pixels from the lower left; null if nowhere.</summary>
internal static class TextEntry
{
    public static Action<Vector2?, Vector2>? Area { get; set; }
}
