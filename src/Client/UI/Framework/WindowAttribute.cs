using System.Reflection;

namespace Tiv;

/// <summary>
/// Declares that a class is a window, and all that others have to know about it. Others open it by its class:
/// <code>CUIManager.s_Instance.OpenWindow&lt;CUIFriend&gt;()</code> A window without a template is a part of another window.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
internal sealed class WindowAttribute(UI_UID uid, string template = "", Layer layer = Layer.None) : Attribute
{
    public UI_UID Uid { get; } = uid;
    public string Template { get; } = template;
    public Layer Layer { get; } = layer;

    /// <summary>Name of the button in the main menu that opens the window.</summary>
    public string Button { get; init; } = "";

    /// <summary>
    /// The character's level at which the button appears. The server lets all players in, but beginners would find nothing in most
    /// windows, and forty buttons would hide the few that matter.
    /// </summary>
    public int Level { get; init; }

    /// <summary>Maps on which the button is off.</summary>
    public Places NotIn { get; init; }

    /// <summary>Features that the server can switch off: the open window is then closed. If the first one is off, the button is, too.</summary>
    public ContentDefine[] Content { get; init; } = [];

    /// <summary>The window closes all others and hides the game's display.</summary>
    public bool FillsScreen => Layer == Layer.Full;

    /// <summary>The world stays visible behind a window that fills the screen.</summary>
    public bool ShowsWorld { get; init; }

    /// <summary>What the back key does while the window is open, if the window has no place in the order of windows.</summary>
    public BackKey BackKey { get; init; }

    /// <summary>Nothing in the game opens the window by its class or name.</summary>
    public bool ByNumberOnly { get; init; }
}

internal enum BackKey
{
    /// <summary>It acts on whatever else is open, and in the end asks whether to leave the game.</summary>
    PassesBy,

    /// <summary>It does nothing, because the window is closed by a touch.</summary>
    Waits,

    /// <summary>It closes the window, which lies open beside a fight.</summary>
    Closes,
}

/// <summary>The layers of windows, from the lowest to the highest.</summary>
internal enum Layer
{
    None,
    Display,

    /// <summary>Layers for notices that disappear by themselves: small ones at the edge, names of places at the top, and large news in front of both.</summary>
    EdgeNotice,
    TopNotice,
    GreatNotice,

    /// <summary>Windows that fill the screen.</summary>
    Full,
    Popup,
    TopPopup,
    Effect,
    Highest,

    /// <summary>Stays visible when the game's display is switched off.</summary>
    Screen,
    Sleep,
}

/// <summary>Kinds of maps on which some buttons of the menu are off.</summary>
[Flags]
internal enum Places
{
    None = 0,
    War = 1,
    OtherWorld = 2,
    Tower = 4,
    Away = OtherWorld | Tower,
    Any = War | Away,
}

/// <summary>All windows, found by their classes.</summary>
internal static class WindowTable
{
    private static readonly Dictionary<UI_UID, WindowAttribute> s_byNumber = [];
    private static readonly Dictionary<Type, UI_UID> s_numbers = [];

    static WindowTable()
    {
        foreach (Type type in typeof(CUIWindow).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(CUIWindow))))
        {
            if (type.GetCustomAttribute<WindowAttribute>(inherit: false) is { } window)
            {
                if (!s_byNumber.TryAdd(window.Uid, window))
                {
                    Type other = s_numbers.First(entry => entry.Value == window.Uid).Key;
                    throw new InvalidOperationException(
                        $"{type.Name} and {other.Name} have the same number in UI_UID, {(int)window.Uid}.");
                }
                s_numbers.Add(type, window.Uid);
            }
        }
    }

    public static IEnumerable<WindowAttribute> All => s_byNumber.Values;

    /// <summary>Windows that can be opened by themselves, because they aren't parts of others.</summary>
    public static IEnumerable<UI_UID> Opened =>
        s_byNumber.Where(static window => window.Value.Layer != Layer.None).Select(static window => window.Key);

    public static WindowAttribute? Find(UI_UID uid) => s_byNumber.GetValueOrDefault(uid);

    public static bool FillsScreen(UI_UID uid) => Find(uid) is { FillsScreen: true };

    /// <summary>The window's number, or None if the class has no <see cref="WindowAttribute"/>.</summary>
    public static UI_UID NumberOf(Type window) => s_numbers.GetValueOrDefault(window);
}
