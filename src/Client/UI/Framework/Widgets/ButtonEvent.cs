/*
 * Turns Down, Up and Exit into the Press state, whose setter raises a signal only on a change, so
 * an Exit after an Up reports nothing more.
 */
namespace Tiv;

/// <summary>Reports when a finger goes down on an element and when it leaves it.</summary>
internal sealed class ButtonEvent : CUIBase, IPointer
{
    private bool m_blPress;

    public Signal onButtonDown { get; } = new();
    public Signal onButtonUp { get; } = new();

    public bool Press
    {
        get => m_blPress;
        set
        {
            if (m_blPress != value)
            {
                // Stored before the signal is raised, so a listener that reads Press sees the new
                // state.
                m_blPress = value;
                (value ? onButtonDown : onButtonUp).Raise();
            }
        }
    }

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        if (kind is PointerKind.Down or PointerKind.Up or PointerKind.Exit)
        {
            Press = kind == PointerKind.Down;
        }
    }

    protected override void OnHidden() => Press = false;
}
