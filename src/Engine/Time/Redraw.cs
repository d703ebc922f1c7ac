namespace Tiv.Engine;

/// <summary>
/// Remembers whether anything may have changed: a message has come, something was tapped. All visible components then
/// draw themselves again before the next picture, so no code has to know what a component depends on.
/// </summary>
public static class Redraw
{
    private static readonly List<Action> s_afterwards = [];

    private static bool s_any;

    /// <summary>True while components draw themselves. During that time they must change no state and ask the server nothing.</summary>
    public static bool IsDrawing { get; private set; }

    /// <summary>Set while frequent messages such as steps are handled. They cause no drawing of their own and are shown within a second.</summary>
    public static bool IsQuiet { get; set; }

    public static void Ask() => s_any |= !IsQuiet && !IsDrawing;

    /// <summary>Runs an action after all components have drawn themselves and before the picture is drawn.</summary>
    public static void AfterDrawing(Action tidy) => s_afterwards.Add(tidy);

    internal static void Draw(HookLists hooks)
    {
        bool any = s_any;
        s_any = false;
        IsDrawing = true;
        hooks.Draw(any);
        for (int i = 0; i < s_afterwards.Count; i++)
        {
            s_afterwards[i]();
        }
        s_afterwards.Clear();
        IsDrawing = false;
    }
}
