namespace Tiv.Engine;

/// <summary>
/// The player's input in this frame. If a click is shorter than a frame, its press and its release are reported in two
/// frames, so that neither is missed.
/// </summary>
public static class Input
{
    private static readonly Queue<InputEvent> s_waiting = new();
    private static readonly List<InputEvent> s_present = [];
    private static readonly List<Touch> s_now = [];
    private static readonly HashSet<Key> s_down = [];
    private static readonly HashSet<Key> s_justDown = [];
    private static readonly HashSet<Key> s_justUp = [];
    private static bool s_written;
    private static bool s_pressed;

    static Input() => Loop.Restarted += Clear;

    public static IReadOnlyList<Touch> Touches => s_now;

    /// <summary>True if the last press came from a finger on the screen, not from the mouse.</summary>
    public static bool ByFinger { get; private set; }

    /// <summary>All events of this frame in order, for example for text fields.</summary>
    public static IReadOnlyList<InputEvent> Events => s_present;

    /// <summary>Where the mouse pointer is, whether or not a button is pressed.</summary>
    public static Vector2 Pointer { get; private set; }

    public static Vector2 Wheel { get; private set; }

    /// <summary>When the player last did anything, in seconds of the real clock; minus infinity before the first input.</summary>
    public static double LastUsed { get; private set; } = double.NegativeInfinity;

    /// <summary>Whether the UI has used the mouse wheel in this frame. The world then ignores it.</summary>
    internal static bool WheelTaken { get; set; }

    public static bool Pressed(Key key) => s_justDown.Contains(key);
    public static bool Held(Key key) => s_down.Contains(key);
    public static bool Released(Key key) => s_justUp.Contains(key);

    /// <summary>Adds an event. Called by the window, or when recorded input is played.</summary>
    public static void Post(in InputEvent happened) => s_waiting.Enqueue(happened);

    /// <summary>Marks a touch as used by the UI, so that the world ignores it.</summary>
    internal static void TakeForUI(int id)
    {
        int at = s_now.FindIndex(touch => touch.Id == id);
        if (at >= 0)
        {
            s_now[at] = s_now[at] with { OverUI = true };
        }
    }

    /// <summary>Marks a key as used by a text field. No other code is told that it was pressed or released.</summary>
    internal static void TakeForText(Key key)
    {
        s_down.Remove(key);
        s_justDown.Remove(key);
        s_justUp.Remove(key);
    }

    /// <summary>Forgets all keys that were pressed before this frame, as if they had been released.</summary>
    internal static void LetGo() => s_down.IntersectWith(s_justDown);

    internal static void BeginFrame()
    {
        s_present.Clear();
        s_written = s_pressed = false;
        s_justDown.Clear();
        s_justUp.Clear();
        Wheel = default;
        WheelTaken = false;
        s_now.RemoveAll(static touch => touch.Phase is TouchPhase.Ended or TouchPhase.Lost);
        for (int i = 0; i < s_now.Count; i++)
        {
            s_now[i] = s_now[i] with { Phase = TouchPhase.Still, Moved = default };
        }
        while (s_waiting.TryPeek(out InputEvent next) && InTurn(next) && Take(next))
        {
            s_present.Add(s_waiting.Dequeue());
            LastUsed = Clock.RealNow;
        }
    }

    /// <summary>
    /// Whether the event may still belong to this frame. Typing and clicking never share a frame, so that text goes to
    /// the field that was clicked before it.
    /// </summary>
    private static bool InTurn(in InputEvent next)
    {
        s_written |= next.Kind is InputKind.KeyDown or InputKind.Text or InputKind.Composition;
        s_pressed |= next.Kind == InputKind.TouchDown;
        return !(s_written && s_pressed);
    }

    /// <summary>Applies an event. False if it has to wait for the next frame.</summary>
    private static bool Take(in InputEvent next)
    {
        switch (next.Kind)
        {
            case InputKind.TouchDown or InputKind.TouchMove or InputKind.TouchUp or InputKind.TouchLost:
                return TakeTouch(next);
            case InputKind.KeyDown when !next.Repeat:
                if (s_down.Add(next.Key))
                {
                    s_justDown.Add(next.Key);
                }
                break;
            case InputKind.KeyUp when s_down.Remove(next.Key):
                s_justUp.Add(next.Key);
                break;
            case InputKind.MouseGone when IndexOf(0) < 0: // while a button is pressed, the mouse is followed outside the window, too
                Pointer = -Vector2.One;
                break;
            case InputKind.Wheel:
                Wheel += next.Wheel;
                break;
        }
        return true;
    }

    private static bool TakeTouch(in InputEvent next)
    {
        int at = IndexOf(next.Id);
        if (at >= 0 && s_now[at].Phase is TouchPhase.Began or TouchPhase.Ended or TouchPhase.Lost)
        {
            return false; // each touch can have only one place in a frame, so the next event waits
        }
        if (next.Id == 0)
        {
            Pointer = next.Position;
        }
        if (next.Kind == InputKind.TouchDown)
        {
            if (at >= 0)
            {
                s_now[at] = s_now[at] with { Phase = TouchPhase.Lost }; // the release of this touch was never reported
                return false;
            }
            ByFinger = next.Id > 0;
            s_now.Add(new Touch(next.Id, next.Position, default, TouchPhase.Began, OverUI: false));
            return true;
        }
        if (at < 0)
        {
            return true; // the mouse moves without a pressed button
        }
        Touch touch = s_now[at];
        if (next.Kind == InputKind.TouchMove)
        {
            s_now[at] = touch with
            {
                Position = next.Position,
                Moved = touch.Moved + next.Position - touch.Position,
                Phase = TouchPhase.Moved,
            };
            return true;
        }
        s_now[at] = touch with
        {
            Position = next.Position,
            Moved = touch.Moved + next.Position - touch.Position,
            Phase = next.Kind == InputKind.TouchUp ? TouchPhase.Ended : TouchPhase.Lost,
        };
        return true;
    }

    private static int IndexOf(int id)
    {
        for (int i = 0; i < s_now.Count; i++)
        {
            if (s_now[i].Id == id)
            {
                return i;
            }
        }
        return -1;
    }

    private static void Clear()
    {
        LastUsed = double.NegativeInfinity;
        ByFinger = false;
        s_waiting.Clear();
        s_present.Clear();
        s_now.Clear();
        s_down.Clear();
        s_justDown.Clear();
        s_justUp.Clear();
    }
}
