using System.Diagnostics;

namespace Tiv.Engine;

/// <summary>The running program: its frame rate, the size of its picture, and how it ends.</summary>
public static class App
{
    public static Signal Quitting { get; } = new();
    public static Signal LowMemory { get; } = new();

    /// <summary>Frames per second: 15, 30 or 60.</summary>
    public static int TargetRate { get; set; } = 60;

    /// <summary>Size of the picture in pixels.</summary>
    public static Vector2 Resolution
    {
        get => s_resolution;
        set
        {
            if (s_resolution != value)
            {
                s_resolution = value;
                ResolutionChanged.Raise(value);
            }
        }
    }

    private static Vector2 s_resolution = new(1280, 720);

    public static Signal<Vector2> ResolutionChanged { get; } = new();

    /// <summary>Size of the whole display in pixels; zero if there is no display.</summary>
    public static Vector2 Display { get; internal set; }

    public static float DisplayDpi { get; internal set; }

    /// <summary>Name and version of the graphics driver; empty without a screen.</summary>
    public static (string Name, string Version) Graphics { get; internal set; } = ("", "");

    /// <summary>Whether each frame is drawn. If not, pictures are drawn only on request, and their textures and meshes are made only then.</summary>
    public static bool DrawsFrames { get; set; }

    /// <summary>How many times the texture of the ground is halved in size, to save memory.</summary>
    public static int TextureLimit { get; set; }

    public static string Clipboard
    {
        get => ReadClipboard?.Invoke() ?? s_clipboard;
        set
        {
            s_clipboard = value;
            WriteClipboard?.Invoke(value);
        }
    }

    private static string s_clipboard = "";

    internal static Func<string>? ReadClipboard { get; set; }
    internal static Action<string>? WriteClipboard { get; set; }

    /// <summary>Whether the program starts again after it has ended.</summary>
    public static bool StartsAgain { get; set; }

    internal static bool QuitAsked { get; private set; }

    /// <summary>Ends the loop after this frame.</summary>
    public static void Quit() => QuitAsked = true;

    /// <summary>Opens a page in the system's browser. Only http and https are allowed, because other links could start a program.</summary>
    public static bool OpenLink(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? link)
            || (link.Scheme != Uri.UriSchemeHttp && link.Scheme != Uri.UriSchemeHttps))
        {
            EngineLog.Warn("A link that is neither http nor https was not opened.");
            return false;
        }
        if (LinkOpener != null)
        {
            return LinkOpener(link);
        }
        try
        {
            using Process? browser = Process.Start(new ProcessStartInfo(link.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Exception error)
            when (error is System.ComponentModel.Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            EngineLog.Warn($"No browser opened the page: {error.Message}");
            return false;
        }
    }

    /// <summary>Opens links in place of the system's browser, where there is none.</summary>
    public static Func<Uri, bool>? LinkOpener { get; set; }

    internal static void RaiseQuitting() => Quitting.Raise();

    internal static void Reset()
    {
        QuitAsked = false;
        Quitting.Clear();
        LowMemory.Clear();
        ResolutionChanged.Clear();
        TargetRate = 60;
    }

    static App() => Loop.Restarted += Reset;
}
