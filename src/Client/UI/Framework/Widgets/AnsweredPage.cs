namespace Tiv;

/// <summary>
/// A page that asks the server as it opens can say nothing true before the answers have come: until then it is neither
/// seen nor pressed. Every window's frame and every tab's page has one.
/// </summary>
internal sealed class AnsweredPage : Component
{
    [Lasts(Life.Program)] private static int s_awaited;

    private UIGroup _group = null!;
    private int _opened;
    private bool _waits;

    /// <summary>Some page waits; the player sees the sign for it.</summary>
    public static bool IsAwaited => Clock.Frame - s_awaited is 0 or 1;

    protected override void OnCreate() => _group = Node.Get<UIGroup>() ?? Node.Add<UIGroup>();

    protected override void OnShown()
    {
        _opened = Clock.Frame;
        Look();
    }

    protected override void OnLateFrame() => LookAgain();

    /// <summary>A window made in this frame has had no other hook since it asked.</summary>
    protected override void OnDraw() => LookAgain();

    private void LookAgain()
    {
        if (_waits || Clock.Frame - _opened <= 1) // what opens it may ask a moment later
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
