namespace Tiv.Engine;

public enum ControlState
{
    Normal,
    Hover,
    Pressed,
    Off,
}

/// <summary>The factors by which a control multiplies the colour of its picture in each state.</summary>
public sealed record ControlColors(Color Normal, Color Hover, Color Pressed, Color Off) : ICopied
{
    public object CopyFor(Func<EngineObject, EngineObject> inCopy) => this;
}

/// <summary>The pictures of a control for its states. If one is missing, the normal one is shown.</summary>
public sealed record ControlFaces(Sprite? Normal, Sprite? Hover, Sprite? Pressed, Sprite? Off) : ICopied
{
    public object CopyFor(Func<EngineObject, EngineObject> inCopy) => this;
}

/// <summary>The base of everything in a window that can be pressed.</summary>
public abstract class Control : Component, IPointer, IHinted
{
    [Authored] private bool _interactable = true;
    private bool _pressed;
    private bool _over;

    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable != value)
            {
                _interactable = value;
                Refresh(instant: false);
            }
        }
    }

    /// <summary>
    /// Why the control is switched off, which is told to players who press it. Null while it is on; setting a reason
    /// switches it off.
    /// </summary>
    public string? WhyOff
    {
        get => _interactable ? null : field;
        set => (field, Interactable) = (value, value == null);
    }

    public virtual bool Quick { get; set; }
    public bool Free { get; set; }
    public long StandsFor { get; set; }

    public string? Hint { get; set; }

    /// <summary>
    /// In seconds: how long after the control has vanished by itself a press on its place is still taken for a press on
    /// it, and not for one on the world below.
    /// </summary>
    public double Missed { get; set; } = Sight.Glance;

    /// <summary>The graphic that shows the state; if not set, the one on the same node.</summary>
    public Graphic? Target { get; set; }
    public ControlColors? Colors { get; set; }
    public ControlFaces? Faces { get; set; }

    /// <summary>The pictures that fit what the control shows at the moment.</summary>
    protected virtual ControlFaces? ShownFaces => Faces;
    public ControlState State { get; private set; }

    /// <summary>If set, the control is shown in this state, for pictures of a template.</summary>
    [field: Authored]
    internal ControlState? Sample { get; set; }

    /// <summary>Whether the control itself is switched on, and no group around it is switched off.</summary>
    public bool Usable
    {
        get
        {
            for (Node? node = Node; node != null; node = node.Parent)
            {
                if (node.Get<UIGroup>() is { Interactable: false })
                {
                    return false;
                }
            }
            return _interactable;
        }
    }

    public virtual void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        switch (kind)
        {
            case PointerKind.Down: _pressed = true; break;
            case PointerKind.Up: _pressed = false; break;
            case PointerKind.Enter: _over = true; break;
            case PointerKind.Exit: _over = false; break;
            case PointerKind.Click: Tap(); break;
            default: pointer.Passed = true; return;
        }
        Refresh(instant: false);
    }

    /// <summary>Does what a tap does. Also called for a key with the same meaning.</summary>
    public void Tap()
    {
        if (Usable)
        {
            OnClick();
        }
        else
        {
            OnClickWhileOff();
        }
    }

    protected virtual void OnClick() { }
    protected virtual void OnClickWhileOff() { }

    protected virtual void ShowState(ControlState state, bool instant)
    {
        Graphic? target = Target.Alive() ?? Node.Get<Graphic>();
        if (target != null && Colors is { } colors)
        {
            target.Tint = state switch
            {
                ControlState.Hover => colors.Hover,
                ControlState.Pressed => colors.Pressed,
                ControlState.Off => colors.Off,
                _ => colors.Normal,
            };
        }
        if (target is Picture picture && ShownFaces is { } faces)
        {
            picture.Sprite = state switch
            {
                ControlState.Hover => faces.Hover,
                ControlState.Pressed => faces.Pressed,
                ControlState.Off => faces.Off,
                _ => null,
            } ?? faces.Normal;
        }
    }

    protected void Refresh(bool instant)
    {
        ControlState state = Sample ??
            (!_interactable ? ControlState.Off
            : _pressed ? ControlState.Pressed
            : _over ? ControlState.Hover
            : ControlState.Normal);
        State = state;
        ShowState(state, instant);
    }

    protected override void OnShown() => Refresh(instant: true);

    protected override void OnHidden()
    {
        _pressed = _over = false;
        State = _interactable ? ControlState.Normal : ControlState.Off;
        Sight.NoteGone(this);
    }
}

public class Button : Control
{
    public Signal Clicked { get; } = new();

    protected override void OnClick() => Clicked.Raise();
}
