/*
 * Keeps one answer from a row of buttons and shows only the mark whose index equals it.
 */
namespace Tiv;

/// <summary>A question with two answers: 0 or 1; -1 until it is answered.</summary>
internal sealed class CUIExperienceMoveChoice : CUIBase
{
    [Widget] private List<Button> m_Buttons = [];
    [Widget] private List<Node> m_Selects = [];

    public int Value { get; private set; } = -1;

    public void Choose(int value)
    {
        Value = value;
        Mark();
    }

    protected override void OnCreate()
    {
        for (int i = 0; i < m_Buttons.Count; i++)
        {
            // The handler needs its own copy, because the loop shares one i, which has reached
            // m_Buttons.Count by the time of a click.
            int value = i;
            m_Buttons[i].Clicked.Add(() => Choose(value));
        }
        Mark();
    }

    private void Mark()
    {
        for (int i = 0; i < m_Selects.Count; i++)
        {
            m_Selects[i].ActiveSelf = i == Value;
        }
    }
}
