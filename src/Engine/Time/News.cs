namespace Tiv.Engine;

/// <summary>
/// Remembers whether anything may have changed: a message has come, something was tapped. All visible components then
/// draw themselves again before the next picture, so no code has to know what a component depends on.
/// </summary>
public static class News
{
    private static readonly List<Action> Afterwards = [];

    private static bool _any;

    /// <summary>True while components draw themselves. During that time they must change no state and ask the server nothing.</summary>
    public static bool IsDrawing { get; private set; }

    /// <summary>Set while frequent messages such as steps are handled. They cause no drawing of their own and are shown within a second.</summary>
    public static bool IsQuiet { get; set; }

    public static void Tell() => _any |= !IsQuiet && !IsDrawing;

    /// <summary>Runs an action after all components have drawn themselves and before the picture is drawn.</summary>
    public static void AfterDrawing(Action tidy) => Afterwards.Add(tidy);

    internal static void Draw(HookLists hooks)
    {
        bool any = _any;
        _any = false;
        IsDrawing = true;
        hooks.Draw(any);
        for (int i = 0; i < Afterwards.Count; i++)
        {
            Afterwards[i]();
        }
        Afterwards.Clear();
        IsDrawing = false;
    }
}
