namespace Tiv.Engine;

/// <summary>
/// Something was told, tapped or has changed: whatever is shown draws itself anew before the next picture, so that
/// nothing has to know what it depends on.
/// </summary>
public static class News
{
    private static readonly List<Action> Afterwards = [];

    private static bool _any;

    /// <summary>Components are drawing themselves. Whoever draws changes nothing and asks nobody.</summary>
    public static bool IsDrawing { get; private set; }

    /// <summary>What comes many times a second, such as steps, is shown with the next second at the latest.</summary>
    public static bool IsQuiet { get; set; }

    public static void Tell() => _any |= !IsQuiet && !IsDrawing;

    /// <summary>Once all have drawn themselves, before the picture.</summary>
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
