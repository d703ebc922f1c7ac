namespace Tiv.Engine;

public enum PointerKind
{
    Down,
    Up,

    /// <summary>The touch was released over the node that was pressed, and nothing was dragged meanwhile.</summary>
    Click,
    Enter,
    Exit,
    DragBegin,
    DragStep,
    DragEnd,

    /// <summary>Something was dragged here and released; <see cref="PointerEvent.Dragged"/> tells what.</summary>
    Drop,
    Wheel,
}

/// <summary>What a finger or the mouse does. Places are in pixels of the window.</summary>
public sealed class PointerEvent
{
    public int Id { get; internal init; }
    public Vector2 Position { get; internal set; }
    public Vector2 Moved { get; internal set; }
    public Vector2 PressedAt { get; internal set; }
    public Vector2 Wheel { get; internal set; }
    public Node? Pressed { get; internal set; }
    public Node? Dragged { get; internal set; }
    public Node? Over { get; internal set; }

    /// <summary>True if the window or the device has ended the touch, not the player.</summary>
    public bool Lost { get; internal set; }

    /// <summary>A hash of what the pressed button showed when it was pressed.</summary>
    internal int Said { get; set; }

    /// <summary>Set by the receiver to pass the event on to the nodes above it.</summary>
    public bool Passed { get; set; }
}

public interface IPointer
{
    /// <summary>False for components that only watch, scroll or are dragged. A tap then goes to the next node above.</summary>
    bool TakesTaps => true;

    /// <summary>True for buttons made for quick tapping: they take taps before the player can have read what they show.</summary>
    bool Quick => false;

    /// <summary>True for buttons that can't do harm: players who keep tapping reach them as soon as they can have been read.</summary>
    bool Free => false;

    /// <summary>A number that tells what a tap is about, if the button's text and pictures don't.</summary>
    long StandsFor => 0;

    void OnPointer(PointerKind kind, PointerEvent pointer);
}

/// <summary>What has happened to a tap.</summary>
public enum TapEnd
{
    Taken,

    /// <summary>The button is switched off.</summary>
    Off,

    /// <summary>The button has changed so recently that the player can't have read it.</summary>
    Unread,

    /// <summary>Something lies there that takes no taps.</summary>
    Covered,
}

public readonly record struct Tap(Node On, TapEnd End);

/// <summary>Sends touches to the topmost part of the UI that handles them.</summary>
public static class UIPointers
{
    private static readonly List<PointerEvent> s_active = [];
    private static readonly PointerEvent s_mouse = new() { Id = 0 };

    /// <summary>How many pixels a press has to move to become a drag, at a scale of 1.</summary>
    public static float DragDistance { get; set; } = 20;

    /// <summary>Raised before the tapped button acts, so that listeners can tell what is caused by the tap.</summary>
    public static Signal<Tap> Tapped { get; } = new();

    /// <summary>The node under the mouse that handles pointer events, if any.</summary>
    public static Node? Hovered => s_mouse.Over;

    /// <summary>The tapped button while its action runs; null otherwise.</summary>
    public static Node? Acting { get; private set; }

    /// <summary>Raised when a finger or a mouse button goes down. It brings the topmost node at that point, or null for the world.</summary>
    public static Signal<Node?> Pressed { get; } = new();

    internal static void Start()
    {
        Loop.Join(FramePhase.Pointers, Update);
        Loop.Join(FramePhase.Pointers, TextInput.HearAll);
        Loop.Restarted += s_active.Clear;
        Loop.Restarted += Pressed.Clear;
        Loop.Restarted += Sight.Reset;
        Loop.Restarted += static () => s_mouse.Over = null;
        Gesture.IsUnder = static (node, at) => node.Get<UIBox>() is not { } box || (box.Covers(at) && IsOnTop(node, at));
    }

    /// <summary>The topmost graphic under a point of the window.</summary>
    public static Node? TopAt(Vector2 screen)
    {
        for (int i = Canvas.All.Count - 1; i >= 0; i--)
        {
            if (Canvas.All[i].TopAt(screen) is { } top)
            {
                return top;
            }
        }
        return null;
    }

    /// <summary>Sends an event to a node and, until one takes it, to the nodes above it. Returns the node that took it.</summary>
    public static Node? Send(Node? from, PointerKind kind, PointerEvent pointer)
    {
        for (Node? node = from; node != null; node = node.Parent)
        {
            for (int i = 0; i < node.Components.Count; i++)
            {
                if (node.Components[i] is not { Running: true } component || component is not IPointer receiver)
                {
                    continue;
                }
                pointer.Passed = false;
                try
                {
                    receiver.OnPointer(kind, pointer);
                }
                catch (Exception error)
                {
                    EngineLog.Error($"{component}, {kind}", error);
                }
                if (!pointer.Passed)
                {
                    return node;
                }
            }
        }
        return null;
    }

    public static bool IsOnTop(Node area, Vector2 at)
    {
        for (Node? top = TopAt(at); top != null; top = top.Parent)
        {
            if (ReferenceEquals(top, area))
            {
                return true;
            }
        }
        return TopAt(at) == null;
    }

    /// <summary>The component of a node that takes taps; null if there is none.</summary>
    public static IPointer? Taker(Node node)
    {
        foreach (Component component in node.ComponentList)
        {
            if (component is IPointer { TakesTaps: true } taker && component.Running)
            {
                return taker;
            }
        }
        return null;
    }

    /// <summary>The node that receives a tap on the given one: itself or the nearest one above it that takes taps.</summary>
    public static Node? TakerOf(Node? node)
    {
        while (node != null && Taker(node) == null)
        {
            node = node.Parent;
        }
        return node;
    }

    /// <summary>Whether the button under the pointer has been shown long enough to be read.</summary>
    public static bool TakesTap(Node top) =>
        TakerOf(top) is not { } button || (Sight.IsWritten(button) && (!Sight.IsUnread || Taker(button)!.Quick));

    private static void Update()
    {
        if (Canvas.All.Count == 0)
        {
            return;
        }
        IReadOnlyList<Touch> touches = Input.Touches;
        for (int i = 0; i < touches.Count; i++)
        {
            Follow(touches[i]);
        }
        Hover();
        if (Input.Wheel != default && TopAt(Input.Pointer) is { } under)
        {
            // a visible background hides the world, so the wheel doesn't reach it, even if nothing here uses the wheel
            Input.WheelTaken = s_mouse.Over != null || under.Get<Graphic>() is { Color.A: > 0 };
            if (s_mouse.Over != null)
            {
                s_mouse.Wheel = Input.Wheel;
                Send(s_mouse.Over, PointerKind.Wheel, s_mouse);
                Sight.NoteWheel();
            }
        }
    }

    private static void Follow(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Began)
        {
            Begin(touch);
            return;
        }
        int at = Index(touch.Id);
        if (at < 0)
        {
            return;
        }
        PointerEvent pointer = s_active[at];
        pointer.Position = touch.Position;
        pointer.Moved = touch.Moved;
        if (touch.Moved != default)
        {
            Drag(pointer);
        }
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Lost)
        {
            s_active.RemoveAt(at);
            pointer.Lost = touch.Phase == TouchPhase.Lost;
            End(pointer);
        }
    }

    private static void Begin(in Touch touch)
    {
        Node? top = TopAt(touch.Position);
        TextInput.PressedOutside(top);
        Pressed.Raise(top);
        if (top == null)
        {
            // the press was meant for a button that has just vanished here, not for the world below
            if (Sight.TappedNear(touch.Position) || Sight.HasGone(touch.Position))
            {
                Input.TakeForUI(touch.Id);
                Sight.NoteTap(touch.Position);
            }
            return;
        }
        Input.TakeForUI(touch.Id);
        var pointer = new PointerEvent { Id = touch.Id, Position = touch.Position, PressedAt = touch.Position, Over = top };
        s_active.Add(pointer);
        Sight.Look(touch.Position);
        Sight.NoteTap(touch.Position);
        if (!TakesTap(top))
        {
            top.GetAbove<ScrollArea>()?.StopMoving();
            Node unread = TakerOf(top)!;
            if (!Taker(unread)!.Free)
            {
                Sight.Wait();
            }
            Tapped.Raise(new Tap(unread, TapEnd.Unread));
            return;
        }
        pointer.Pressed = Send(top, PointerKind.Down, pointer);
        pointer.Said = pointer.Pressed == null ? 0 : Sight.Meaning(pointer.Pressed, pictures: false);
        if (pointer.Pressed == null)
        {
            Tapped.Raise(new Tap(top, TapEnd.Covered));
        }
    }

    private static void Drag(PointerEvent pointer)
    {
        if (pointer.Dragged != null)
        {
            Send(pointer.Dragged, PointerKind.DragStep, pointer);
            return;
        }
        float scale = pointer.Over?.Canvas.Alive()?.Scale ?? 1;
        if (Vector2.Distance(pointer.Position, pointer.PressedAt) > DragDistance * scale)
        {
            pointer.Dragged = Send(pointer.Over, PointerKind.DragBegin, pointer);
            if (pointer.Dragged != null && !ReferenceEquals(pointer.Dragged, pointer.Pressed))
            {
                Send(pointer.Pressed, PointerKind.Up, pointer); // the drag belongs to a list now, so the button is released
                pointer.Pressed = null;
            }
        }
    }

    private static void End(PointerEvent pointer)
    {
        Node? under = pointer.Lost ? null : TopAt(pointer.Position);
        if (pointer.Dragged != null)
        {
            if (under != null)
            {
                Send(under, PointerKind.Drop, pointer);
            }
            Send(pointer.Dragged, PointerKind.DragEnd, pointer);
        }
        if (pointer.Pressed == null)
        {
            return;
        }
        Send(pointer.Pressed, PointerKind.Up, pointer);
        if (!pointer.Lost && IsReleasedOn(pointer, under))
        {
            Click(pointer.Pressed, pointer);
        }
    }

    /// <summary>Whether the touch ended on the pressed button. It also counts if the button has moved away from a resting finger.</summary>
    private static bool IsReleasedOn(PointerEvent pointer, Node? under)
    {
        if (pointer.Pressed is not { Active: true } pressed)
        {
            return false;
        }
        for (Node? node = under; node != null; node = node.Parent)
        {
            if (ReferenceEquals(node, pressed))
            {
                return true;
            }
        }
        return pointer.Dragged == null && Vector2.Distance(pointer.Position, pointer.PressedAt) <= TapGesture.Jitter;
    }

    private static void Click(Node button, PointerEvent pointer)
    {
        TapEnd end = button.Get<Control>() is { Usable: false } ? TapEnd.Off
            : Taker(button) is { Quick: false } && Sight.Meaning(button, pictures: false) != pointer.Said ? TapEnd.Unread
            : TapEnd.Taken;
        Tapped.Raise(new Tap(button, end));
        if (end != TapEnd.Unread)
        {
            Acting = button;
            Send(button, PointerKind.Click, pointer);
            Acting = null;
        }
    }

    private static void Hover()
    {
        if (s_mouse.Position == Input.Pointer)
        {
            Sight.LookAgain();
        }
        else
        {
            Sight.Look(Input.Pointer);
        }
        s_mouse.Position = Input.Pointer;
        // lets elements light up that could take what is being dragged
        s_mouse.Dragged = Index(0) is >= 0 and var held ? s_active[held].Dragged : null;
        Node? over = Owner(TopAt(Input.Pointer));
        if (ReferenceEquals(over, s_mouse.Over))
        {
            return;
        }
        if (s_mouse.Over != null)
        {
            Send(s_mouse.Over, PointerKind.Exit, s_mouse);
        }
        s_mouse.Over = over;
        if (over != null)
        {
            Send(over, PointerKind.Enter, s_mouse);
        }
    }

    private static Node? Owner(Node? node)
    {
        while (node != null && node.Get<IPointer>() == null)
        {
            node = node.Parent;
        }
        return node;
    }

    private static int Index(int id)
    {
        for (int i = 0; i < s_active.Count; i++)
        {
            if (s_active[i].Id == id)
            {
                return i;
            }
        }
        return -1;
    }
}
