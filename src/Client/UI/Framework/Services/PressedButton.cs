namespace Tiv;

/// <summary>Names the last button that was pressed in a window, so that the player can be told later what came of it.</summary>
internal static class PressedButton
{
    /// <summary>Empty if nothing has been pressed in a window yet.</summary>
    [Lasts(Life.Program)] public static string Name { get; private set; } = "";

    /// <summary>Called before the button acts, because its words may change or vanish then.</summary>
    public static void Note(Tap tap)
    {
        if (tap.End == TapEnd.Taken && tap.On.GetAbove<CUIWindow>() is not (null or CUIMainHUD))
        {
            Name = Words(tap.On, static _ => true)
                ?? (tap.On.Get<Control>()?.Hint is { Length: > 0 } hint ? CLocalization.GetValue(hint) : WordsAround(tap.On));
        }
    }

    /// <summary>
    /// What a button without words belongs to: the nearest text that isn't another button's. Empty if there is none before the
    /// whole page, whose first text may be about anything.
    /// </summary>
    private static string WordsAround(Node button)
    {
        for (Node? around = button.Parent; around != null && around.Get<CUIWindow>() == null; around = around.Parent)
        {
            if (Words(around, static label => label.Node.GetAbove<Control>() == null) is { } words)
            {
                return words;
            }
        }
        return "";
    }

    /// <summary>The first text with letters, because a price or an amount says nothing by itself.</summary>
    private static string? Words(Node shown, Predicate<Label> counts) =>
        shown.ActiveBelow<Label>().Find(label => label.Plain.Any(char.IsLetter) && counts(label))?.Plain;
}
