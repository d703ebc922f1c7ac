/*
 * Fills one row of an effect list, where an empty next value hides both the arrow and the next
 * label.
 */
namespace Tiv;

/// <summary>An effect: its present value and, if it changes, its next one.</summary>
internal sealed class EnchantStatItem : CUIBase
{
    [Widget] private Label newText = null!;
    [Widget] private Label nameText = null!;
    [Widget] private Label currentStatText = null!;
    [Widget] private Label nextStatText = null!;
    [Widget] private Node arrowObject = null!;

    /// <summary>
    /// The plus is added only here, where a single value stands for a gain; the overload below
    /// shows its texts exactly as the caller formatted them.
    /// </summary>
    public void SetData(bool isNew, string statName, string currentStat) => Show(isNew, statName, "+" + currentStat, "");
    public void SetData(bool isNew, string statName, string currentStat, string nextStat) => Show(isNew, statName, currentStat, nextStat);

    private void Show(bool isNew, string name, string current, string next)
    {
        newText.Node.ActiveSelf = isNew;
        nameText.Text = name;
        currentStatText.Text = current;
        nextStatText.Text = next;
        arrowObject.ActiveSelf = nextStatText.Node.ActiveSelf = next.Length > 0;
    }
}
