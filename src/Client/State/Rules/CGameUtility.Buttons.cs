namespace Tiv;

/// <summary>Buttons that wait for something, and touches.</summary>
internal static partial class CGameUtility
{
    /// <summary>What is left of the colours on a button while it is off.</summary>
    private static readonly Color s_off = new(0.444f, 0.444f, 0.444f);

    /// <summary>Can be pressed or not; caption and icon show it too.</summary>
    /// <param name="why">Null is on. A text is off, and what a press on it says (<see cref="Needs"/>).</param>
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

    /// <summary>No button leads beyond the first or the last page of a list.</summary>
    public static void SetPageButtons(Control back, Control on, int page, int last)
    {
        SetButtonActive(back, Needs.That(page > 1, "Need_FirstPage"));
        SetButtonActive(on, Needs.That(page < last, "Need_LastPage"));
    }

    /// <summary>Red while there isn't enough for it; tells whether there is.</summary>
    public static bool ShowPrice(Label text, long price, long held)
    {
        text.Text = StringHelper.GroupSeparator(price);
        text.Color = held < price ? TooDear(text) : Theme.Current.Color("text.strong");
        return held >= price;
    }

    /// <summary>Red; on a button, whose ground is green, so light that it can be read.</summary>
    public static Color TooDear(Label price) => Theme.Current.Color(price.Node.GetAbove<UIButton>() != null ? "bad.light" : "bad");

    /// <summary>Beside a button that can fail; what can't says nothing.</summary>
    public static void ShowChance(Label text, float chance)
    {
        text.Text = chance < 1 ? CLocalization.Format("Text_SuccessRate", StringHelper.GroupSeparatorByItemInfo(chance * 100)) : "";
        text.Node.ActiveSelf = chance < 1;
    }

    /// <summary>Off for some seconds, also while its window is closed.</summary>
    public static void Rest(Control button, float seconds)
    {
        SetButtonActive(button, Needs.AMoment);
        button.CallAfter(seconds, () => SetButtonActive(button, null));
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
