/*
 * Shows the view of the toggle that is on and hides the others, beginning with the first.
 */
namespace Tiv;

/// <summary>Tabs inside a page.</summary>
internal sealed class CUIOptionViewTab : CUIBase
{
    [Widget] private UIToggle[] m_aryToggle = [];

    public void OnActiveTapView(int _nViewIdx)
    {
        // A number outside the list changes nothing.
        if (_nViewIdx >= 0 && _nViewIdx < m_aryToggle.Length)
        {
            m_aryToggle[_nViewIdx].SetQuietly(true);
            // The toggle was set quietly, so the views are updated here.
            Array.ForEach(m_aryToggle, Follow);
        }
    }

    protected override void OnCreate()
    {
        foreach (UIToggle toggle in m_aryToggle)
        {
            toggle.Changed.Add(_ => Follow(toggle));
        }
        OnActiveTapView(0);
    }

    private static void Follow(UIToggle toggle) => toggle.m_GroupView!.SetVisible(toggle.On);
}
