using System.Reflection;

namespace Tiv;

/// <summary>
/// Makes a class a window. All that others have to know of it stands here; they open it by its class:
/// <code>CUIManager.s_Instance.OpenWindow&lt;CUIFriend&gt;()</code>
/// Without a template the window is a part of another one.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
internal sealed class WindowAttribute(UI_UID uid, string template = "", Layer layer = Layer.None) : Attribute
{
    public UI_UID Uid { get; } = uid;
    public string Template { get; } = template;
    public Layer Layer { get; } = layer;

    /// <summary>The button of the main menu that leads there.</summary>
    public string Button { get; init; } = "";

    /// <summary>From this level on that button is there. Servers let everybody in, but a newcomer has nothing for most windows yet, and forty names hide the few that matter.</summary>
    public int Level { get; init; }

    /// <summary>Where that button is off.</summary>
    public Places NotIn { get; init; }

    /// <summary>What the server can switch off: an open window closes then. The first of them also closes the menu's way there.</summary>
    public ContentDefine[] Content { get; init; } = [];

    /// <summary>It closes all others and hides the game's own display. Whatever lies on <see cref="Layer.Full"/> does; others say so.</summary>
    public bool FillsScreen { get => field || Layer == Layer.Full; init; }

    /// <summary>The game has no way there.</summary>
    public bool ByNumberOnly { get; init; }
}

/// <summary>What a window lies on, from the lowest to the highest.</summary>
internal enum Layer
{
    None,
    Display,

    /// <summary>Notices that pass by themselves: small ones together at the edge, the name of a place at the top, and there great news before all others.</summary>
    EdgeNotice,
    TopNotice,
    GreatNotice,
    Full,
    Popup,
    TopPopup,
    Effect,
    Highest,

    /// <summary>Outside the game's own display, which may be off.</summary>
    Screen,
    Sleep,
}

/// <summary>Maps on which not everything can be done.</summary>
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
                    throw new InvalidOperationException($"{type.Name} and {s_numbers.First(other => other.Value == window.Uid).Key.Name} have the same number in UI_UID, {(int)window.Uid}.");
                }
                s_numbers.Add(type, window.Uid);
            }
        }
    }

    public static IEnumerable<WindowAttribute> All => s_byNumber.Values;

    /// <summary>Those that aren't parts of others, and so can be opened.</summary>
    public static IEnumerable<UI_UID> Opened => s_byNumber.Where(static window => window.Value.Layer != Layer.None).Select(static window => window.Key);

    public static WindowAttribute? Find(UI_UID uid) => s_byNumber.GetValueOrDefault(uid);

    public static bool FillsScreen(UI_UID uid) => Find(uid) is { FillsScreen: true };

    /// <summary>None for parts of windows.</summary>
    public static UI_UID NumberOf(Type window) => s_numbers.GetValueOrDefault(window);
}
