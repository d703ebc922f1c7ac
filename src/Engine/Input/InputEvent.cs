namespace Tiv.Engine;

public enum InputKind
{
    TouchDown,
    TouchMove,
    TouchUp,

    /// <summary>The system has ended the touch, for example for a gesture of its own.</summary>
    TouchLost,
    KeyDown,
    KeyUp,
    Wheel,

    /// <summary>Text that the player has entered.</summary>
    Text,

    /// <summary>Text that an input method is still composing; empty when it ends.</summary>
    Composition,

    /// <summary>The mouse has left the window.</summary>
    MouseGone,

    /// <summary>The player has switched to another window.</summary>
    Away,
}

/// <summary>One input of the player. Places are in pixels from the lower left of the window; the mouse is touch 0.</summary>
public readonly record struct InputEvent(InputKind Kind)
{
    public int Id { get; init; }
    public Vector2 Position { get; init; }

    /// <summary>How many times the mouse was clicked here in quick succession.</summary>
    public int Clicks { get; init; }

    /// <summary>How far the wheel was turned, in steps; positive away from the player.</summary>
    public Vector2 Wheel { get; init; }
    public Key Key { get; init; }

    /// <summary>The letter that the key writes on this keyboard, for shortcuts; <see cref="Key"/> tells the key's place on the keyboard.</summary>
    public Key Letter { get => field == Key.None ? Key : field; init; }
    public bool Shift { get; init; }

    /// <summary>Whether the key for shortcuts is held: Control, or Command on a Mac.</summary>
    public bool Control { get; init; }

    /// <summary>Whether the event is a repetition because the key is being held.</summary>
    public bool Repeat { get; init; }
    public string? Text { get; init; }

    /// <summary>The position of the caret in the text that is being composed.</summary>
    public int Caret { get; init; }
}

public enum TouchPhase
{
    Began,
    Moved,
    Still,
    Ended,
    Lost,
}

public readonly record struct Touch(int Id, Vector2 Position, Vector2 Moved, TouchPhase Phase, bool OverUI);
