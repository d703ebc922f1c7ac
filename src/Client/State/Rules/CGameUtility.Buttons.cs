namespace Tiv;

/// <summary>Buttons that wait for something, and touches.</summary>
internal static partial class CGameUtility
{
    /// <summary>What is left of a caption's colour while its button is off.</summary>
    private static readonly Color s_offCaption = new(0.444f, 0.444f, 0.444f);

    /// <summary>Can be pressed or not; its caption, or its sign, shows it too.</summary>
    public static void SetButtonActive(Control? button, bool active, bool withText = true)
    {
        if (button == null)
        {
            return;
        }
        button.Interactable = active;
        if (withText && (button.Node.GetBelow<Label>(inactiveToo: true)?.Node ?? button.Node.Find("Icon")) is { } caption)
        {
            caption.AllBelow<Graphic>(inactiveToo: true).ForEach(graphic => graphic.Tint = active ? Color.White : s_offCaption);
        }
    }

    /// <summary>Some seconds later, unless the button has gone or was switched meanwhile.</summary>
    public static void SetButtonActive(Control? button, bool active, float delay, bool withText = true)
    {
        if (button != null && button.Node.Active)
        {
            button.StartRoutine(Later());
        }

        System.Collections.IEnumerator Later()
        {
            yield return Wait.Seconds(delay);
            if (button.Interactable != active)
            {
                SetButtonActive(button, active, withText);
            }
        }
    }

    /// <summary>A touch or a press begins in this frame.</summary>
    public static bool GetMouseDownOrTouch()
    {
        foreach (Touch touch in Input.Touches)
        {
            if (touch.Phase == TouchPhase.Began)
            {
                return true;
            }
        }
        return false;
    }
}
