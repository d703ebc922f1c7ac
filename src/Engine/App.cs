using System.Diagnostics;

namespace Tiv.Engine;

/// <summary>The running program: its pace, its window's size, and the ways out of it.</summary>
public static class App
{
    public static Signal Quitting { get; } = new();
    public static Signal LowMemory { get; } = new();

    /// <summary>Frames a second: 15, 30 or 60.</summary>
    public static int TargetRate { get; set; } = 60;

    /// <summary>Size of the picture in pixels.</summary>
    public static Vector2 Resolution
    {
        get => _resolution;
        set
        {
            if (_resolution != value)
            {
                _resolution = value;
                ResolutionChanged.Raise(value);
            }
        }
    }

    private static Vector2 _resolution = new(1280, 720);

    public static Signal<Vector2> ResolutionChanged { get; } = new();

    /// <summary>Size of the whole display in pixels; nothing without one.</summary>
    public static Vector2 Display { get; internal set; }

    public static float DisplayDpi { get; internal set; }

    /// <summary>What draws; nothing without a screen.</summary>
    public static (string Name, string Version) Graphics { get; internal set; } = ("", "");

    /// <summary>Whether each frame is drawn. Otherwise only pictures are that somebody asks for, and what they need is made then.</summary>
    public static bool DrawsFrames { get; set; }

    /// <summary>How often the picture of the ground is halved.</summary>
    public static int TextureLimit { get; set; }

    public static string Clipboard
    {
        get => ReadClipboard?.Invoke() ?? _clipboard;
        set
        {
            _clipboard = value;
            WriteClipboard?.Invoke(value);
        }
    }

    private static string _clipboard = "";

    internal static Func<string>? ReadClipboard { get; set; }
    internal static Action<string>? WriteClipboard { get; set; }

    /// <summary>The program begins anew once it has ended.</summary>
    public static bool StartsAgain { get; set; }

    internal static bool QuitAsked { get; private set; }

    /// <summary>Ends the loop after this frame.</summary>
    public static void Quit() => QuitAsked = true;

    /// <summary>Opens a page in the system's browser. Anything but http and https is refused: it could start a program.</summary>
    public static bool OpenLink(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? link) || (link.Scheme != Uri.UriSchemeHttp && link.Scheme != Uri.UriSchemeHttps))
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
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            EngineLog.Warn($"No browser opened the page: {error.Message}");
            return false;
        }
    }

    /// <summary>Replaces the system's browser where there is none.</summary>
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
