namespace Tiv;

/// <summary>Buttons that can be switched off, and touches.</summary>
internal static partial class CGameUtility
{
    /// <summary>The tint of everything on a button that is off.</summary>
    private static readonly Color s_off = new(0.444f, 0.444f, 0.444f);

    /// <summary>Switches a button on or off, and shows this on its text and icon.</summary>
    /// <param name="why">Null switches it on. A text switches it off and is shown when the button is pressed (<see cref="Needs"/>).</param>
    public static void SetButtonActive(Control? button, string? why, bool withText = true)
    {
        if (button == null)
        {
            return;
        }
        button.WhyOff = why;
        if (withText)
        {
            foreach (Graphic shown in button.Node.AllBelow<Graphic>().Where(shown => shown.Node != button.Node))
            {
                shown.Tint = why == null ? Color.White : s_off;
            }
        }
    }

    /// <summary>Switches the two buttons of a list with pages: on the first and last page, one of them is off.</summary>
    public static void SetPageButtons(Control back, Control on, int page, int last)
    {
        SetButtonActive(back, Needs.That(page > 1, "Need_FirstPage"));
        SetButtonActive(on, Needs.That(page < last, "Need_LastPage"));
    }

    /// <summary>Shows a price, in red if the player can't pay it. True if they can.</summary>
    public static bool ShowPrice(Label text, long price, long held)
    {
        text.Text = StringHelper.GroupSeparator(price);
        text.Color = held < price ? TooDear(text) : Theme.Current.Color("text.strong");
        return held >= price;
    }

    /// <summary>The red for prices that are too high; lighter on buttons, which are green.</summary>
    public static Color TooDear(Label price) => Theme.Current.Color(price.Node.GetAbove<UIButton>() != null ? "bad.light" : "bad");

    /// <summary>Shows the chance of success; nothing if it is certain.</summary>
    public static void ShowChance(Label text, float chance)
    {
        text.Text = chance < 1 ? CLocalization.Format("Text_SuccessRate", StringHelper.GroupSeparatorByItemInfo(chance * 100)) : "";
        text.Node.ActiveSelf = chance < 1;
    }

    /// <summary>Switches a button off for some seconds, which also pass while its window is closed.</summary>
    public static void Rest(Control button, float seconds)
    {
        SetButtonActive(button, Needs.AMoment);
        button.CallAfter(seconds, () => SetButtonActive(button, null));
    }

    /// <summary>True if a touch or click begins in this frame.</summary>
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
