namespace Tiv.Engine;

public enum InputKind
{
    TouchDown,
    TouchMove,
    TouchUp,

    /// <summary>The system took the touch away.</summary>
    TouchLost,
    KeyDown,
    KeyUp,
    Wheel,

    /// <summary>Finished text.</summary>
    Text,

    /// <summary>Text still being composed by an input method; empty when it ends.</summary>
    Composition,

    /// <summary>The mouse left the window.</summary>
    MouseGone,

    /// <summary>The player turned to another window.</summary>
    Away,
}

/// <summary>
/// One thing that the player did. Positions are pixels of the window from the lower left. The mouse is touch 0.
/// </summary>
public readonly record struct InputEvent(InputKind Kind)
{
    public int Id { get; init; }
    public Vector2 Position { get; init; }

    /// <summary>How often the mouse was pressed here in quick succession.</summary>
    public int Clicks { get; init; }

    /// <summary>Steps of the wheel, away from the player above 0.</summary>
    public Vector2 Wheel { get; init; }
    public Key Key { get; init; }

    /// <summary>What the key writes on this keyboard, for shortcuts by letter; <see cref="Key"/> names its place.</summary>
    public Key Letter { get => field == Key.None ? Key : field; init; }
    public bool Shift { get; init; }

    /// <summary>Held for a shortcut; on a Mac it is the command key.</summary>
    public bool Control { get; init; }

    /// <summary>The key is held and repeats itself.</summary>
    public bool Repeat { get; init; }
    public string? Text { get; init; }

    /// <summary>Caret inside a composition.</summary>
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
