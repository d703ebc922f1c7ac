namespace Tiv.Engine;

public enum GestureState
{
    Possible = 1,
    Began = 2,
    Executing = 4,
    Ended = 8,
    Failed = 32,
}

/// <summary>
/// Recognises a gesture of one or more fingers. Without an area it follows only touches that don't hit the UI; with
/// one, only touches that begin inside it.
/// </summary>
public abstract class Gesture
{
    private static readonly List<Gesture> s_known = [];
    private readonly List<int> _touches = [];

    static Gesture() => Loop.Restarted += s_known.Clear;

    /// <summary>Tells whether a UI node lies under a point of the screen. Set by the UI.</summary>
    internal static Func<Node, Vector2, bool>? IsUnder { get; set; }

    public GestureState State { get; private set; } = GestureState.Possible;

    /// <summary>The middle between the fingers, in pixels.</summary>
    public Vector2 Focus { get; protected set; }
    public Vector2 StartFocus { get; protected set; }

    /// <summary>How far the focus has moved since the last frame.</summary>
    public Vector2 Moved { get; protected set; }

    /// <summary>For pinches: by what factor the distance between the fingers has changed since the last frame.</summary>
    public float Spread { get; protected set; } = 1;

    /// <summary>How many pixels the fingers have to move before the gesture begins.</summary>
    public float Threshold { get; set; }

    /// <summary>The part of the interface on which the gesture begins. Null stands for the world: touches on the interface then don't count.</summary>
    public Node? Area { get; set; }
    public Signal<Gesture> Updated { get; } = new();

    protected abstract int Fingers { get; }
    protected double StartTime { get; private set; }

    public static void Add(Gesture gesture)
    {
        if (!s_known.Contains(gesture))
        {
            s_known.Add(gesture);
        }
    }

    public static void Remove(Gesture gesture) => s_known.Remove(gesture);

    public void Reset()
    {
        _touches.Clear();
        if (State != GestureState.Possible)
        {
            MoveTo(GestureState.Possible);
        }
    }

    internal static void UpdateAll()
    {
        for (int i = 0; i < s_known.Count; i++)
        {
            s_known[i].Update();
        }
    }

    /// <summary>Called once, when all fingers of the gesture are down.</summary>
    protected virtual void Begin() { }

    /// <summary>Called in each frame while all fingers are down.</summary>
    protected abstract void Follow();

    /// <summary>Called when a finger leaves the screen, or when the system has taken the touch away.</summary>
    protected abstract void Finish(bool lost);

    protected virtual void WithoutFingers() { }

    protected void MoveTo(GestureState state)
    {
        State = state;
        Updated.Raise(this);
    }

    /// <summary>The present touch of one of the gesture's fingers, by its number.</summary>
    protected Touch Finger(int index)
    {
        foreach (Touch touch in Touches())
        {
            if (touch.Id == _touches[index])
            {
                return touch;
            }
        }
        return default;
    }

    private static List<Touch> Touches() => (List<Touch>)Input.Touches;

    private void Update()
    {
        if (State is GestureState.Ended or GestureState.Failed)
        {
            if (_touches.Count == 0)
            {
                MoveTo(GestureState.Possible);
            }
        }
        bool gone = false;
        bool lost = false;
        bool full = _touches.Count == Fingers;
        foreach (Touch touch in Touches())
        {
            if (touch.Phase == TouchPhase.Began && _touches.Count < Fingers && Accepts(touch))
            {
                _touches.Add(touch.Id);
            }
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Lost && _touches.Contains(touch.Id))
            {
                gone = true;
                lost |= touch.Phase == TouchPhase.Lost;
            }
        }
        if (_touches.Count == 0)
        {
            WithoutFingers();
            return;
        }
        if (_touches.Count == Fingers)
        {
            MeasureFocus(first: !full);
            if (!full)
            {
                StartTime = Clock.RealNow;
                Begin();
            }
            Follow();
        }
        if (gone)
        {
            if (full)
            {
                Finish(lost);
            }
            RemoveEnded();
        }
    }

    private bool Accepts(Touch touch) =>
        Area == null ? !touch.OverUI : Area.Active && (IsUnder?.Invoke(Area, touch.Position) ?? true);

    private void MeasureFocus(bool first)
    {
        Vector2 sum = default;
        for (int i = 0; i < _touches.Count; i++)
        {
            sum += Finger(i).Position;
        }
        Vector2 focus = sum / _touches.Count;
        Moved = first ? default : focus - Focus;
        Focus = focus;
        if (first)
        {
            StartFocus = focus;
        }
    }

    private void RemoveEnded()
    {
        foreach (Touch touch in Touches())
        {
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Lost)
            {
                _touches.Remove(touch.Id);
            }
        }
    }
}
