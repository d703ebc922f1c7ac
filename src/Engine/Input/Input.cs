namespace Tiv.Engine;

/// <summary>
/// What the player does in this frame. A click shorter than a frame is spread over two,
/// so that nobody who looks once a frame misses it.
/// </summary>
public static class Input
{
    private static readonly Queue<InputEvent> Waiting = new();
    private static readonly List<InputEvent> Present = [];
    private static readonly List<Touch> Now = [];
    private static readonly HashSet<Key> Down = [];
    private static readonly HashSet<Key> JustDown = [];
    private static readonly HashSet<Key> JustUp = [];
    private static bool _written;
    private static bool _pressed;

    static Input() => Loop.Restarted += Clear;

    public static IReadOnlyList<Touch> Touches => Now;

    /// <summary>The player touches the screen; else a mouse was pressed last, or nothing yet.</summary>
    public static bool ByFinger { get; private set; }

    /// <summary>All events of this frame in order, for text fields and the like.</summary>
    public static IReadOnlyList<InputEvent> Events => Present;

    /// <summary>Where the mouse stands, pressed or not.</summary>
    public static Vector2 Pointer { get; private set; }

    public static Vector2 Wheel { get; private set; }

    /// <summary>When the player last did anything, by the real clock; never yet is long ago.</summary>
    public static double LastUsed { get; private set; } = double.NegativeInfinity;

    /// <summary>It turned over a part of the UI in this frame; the world leaves it alone.</summary>
    internal static bool WheelTaken { get; set; }

    public static bool Pressed(Key key) => JustDown.Contains(key);
    public static bool Held(Key key) => Down.Contains(key);
    public static bool Released(Key key) => JustUp.Contains(key);

    /// <summary>Called by the window, or by whoever plays recorded input.</summary>
    public static void Post(in InputEvent happened) => Waiting.Enqueue(happened);

    /// <summary>The UI took the touch; the world leaves it alone.</summary>
    internal static void TakeForUI(int id)
    {
        int at = Now.FindIndex(touch => touch.Id == id);
        if (at >= 0)
        {
            Now[at] = Now[at] with { OverUI = true };
        }
    }

    /// <summary>A text field used the key; nobody else hears of it, nor of its release.</summary>
    internal static void TakeForText(Key key)
    {
        Down.Remove(key);
        JustDown.Remove(key);
        JustUp.Remove(key);
    }

    /// <summary>Whatever was pressed before means nothing any more. Those of this frame do.</summary>
    internal static void LetGo() => Down.IntersectWith(JustDown);

    internal static void BeginFrame()
    {
        Present.Clear();
        _written = _pressed = false;
        JustDown.Clear();
        JustUp.Clear();
        Wheel = default;
        WheelTaken = false;
        Now.RemoveAll(static touch => touch.Phase is TouchPhase.Ended or TouchPhase.Lost);
        for (int i = 0; i < Now.Count; i++)
        {
            Now[i] = Now[i] with { Phase = TouchPhase.Still, Moved = default };
        }
        while (Waiting.TryPeek(out InputEvent next) && InTurn(next) && Take(next))
        {
            Present.Add(Waiting.Dequeue());
            LastUsed = Clock.RealNow;
        }
    }

    /// <summary>What is written belongs to what was pressed before it, however long the frame; so they don't share one.</summary>
    private static bool InTurn(in InputEvent next)
    {
        _written |= next.Kind is InputKind.KeyDown or InputKind.Text or InputKind.Composition;
        _pressed |= next.Kind == InputKind.TouchDown;
        return !(_written && _pressed);
    }

    /// <summary>False when the event has to wait for the next frame.</summary>
    private static bool Take(in InputEvent next)
    {
        switch (next.Kind)
        {
            case InputKind.TouchDown or InputKind.TouchMove or InputKind.TouchUp or InputKind.TouchLost:
                return TakeTouch(next);
            case InputKind.KeyDown when !next.Repeat:
                if (Down.Add(next.Key))
                {
                    JustDown.Add(next.Key);
                }
                break;
            case InputKind.KeyUp when Down.Remove(next.Key):
                JustUp.Add(next.Key);
                break;
            case InputKind.MouseGone when IndexOf(0) < 0: // a pressed one is followed everywhere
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
        if (at >= 0 && Now[at].Phase is TouchPhase.Began or TouchPhase.Ended or TouchPhase.Lost)
        {
            return false; // a frame knows one place of a touch: that of the press, or that of the release
        }
        if (next.Id == 0)
        {
            Pointer = next.Position;
        }
        if (next.Kind == InputKind.TouchDown)
        {
            if (at >= 0)
            {
                Now[at] = Now[at] with { Phase = TouchPhase.Lost }; // nobody told of its release
                return false;
            }
            ByFinger = next.Id > 0;
            Now.Add(new Touch(next.Id, next.Position, default, TouchPhase.Began, OverUI: false));
            return true;
        }
        if (at < 0)
        {
            return true; // the mouse moves without a button
        }
        Touch touch = Now[at];
        if (next.Kind == InputKind.TouchMove)
        {
            Now[at] = touch with
            {
                Position = next.Position,
                Moved = touch.Moved + next.Position - touch.Position,
                Phase = TouchPhase.Moved,
            };
            return true;
        }
        Now[at] = touch with
        {
            Position = next.Position,
            Moved = touch.Moved + next.Position - touch.Position,
            Phase = next.Kind == InputKind.TouchUp ? TouchPhase.Ended : TouchPhase.Lost,
        };
        return true;
    }

    private static int IndexOf(int id)
    {
        for (int i = 0; i < Now.Count; i++)
        {
            if (Now[i].Id == id)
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
        Waiting.Clear();
        Present.Clear();
        Now.Clear();
        Down.Clear();
        JustDown.Clear();
        JustUp.Clear();
    }
}
