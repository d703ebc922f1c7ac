namespace Tiv;

/// <summary>Hides a page, and ignores presses on it, until the server has answered what the page asked for as it opened. Every window's frame and every tab's page has one.</summary>
internal sealed class AnsweredPage : Component
{
    [Lasts(Life.Program)] private static int s_awaited;

    private UIGroup _group = null!;
    private int _opened;
    private bool _waits;

    /// <summary>A page is waiting for an answer, so the waiting sign is shown.</summary>
    public static bool IsAwaited => Clock.Frame - s_awaited is 0 or 1;

    protected override void OnCreate()
    {
        _group = Node.Get<UIGroup>() ?? Node.Add<UIGroup>();
        if (CNetHandler.HasInstance)
        {
            this.HearMissedNews(() => CNetHandler.s_Instance.AskAgain(_opened));
        }
    }

    protected override void OnShown()
    {
        _opened = Clock.Frame;
        Look();
    }

    protected override void OnLateFrame() => LookAgain();

    /// <summary>Checks here, too: a window made in this frame isn't called by <see cref="OnLateFrame"/> before its first picture.</summary>
    protected override void OnDraw() => LookAgain();

    private void LookAgain()
    {
        if (_waits || Clock.Frame - _opened <= 1) // the code that opened the page may send its request a frame later
        {
            Look();
        }
    }

    private void Look()
    {
        _waits = CNetHandler.HasInstance && CNetHandler.s_Instance.IsAwaitingSince(_opened) && Node.GetAbove<CUIWindow>() != null;
        _group.Alpha = _waits ? 0 : 1;
        if (_waits)
        {
            s_awaited = Clock.Frame;
        }
    }
}
