/*
 * Switches a tab's background and the colour of its name between selected and unselected, starting
 * as unselected; the marker for new items is switched separately and may be absent from the
 * layout.
 */
namespace Tiv;

/// <summary>The look of a tab of the bag, selected or not.</summary>
internal sealed class CUIInvenTabCtrl : CUIBase
{
    [Widget] private Label m_txtName = null!;
    [Widget] private Picture m_imgBack = null!;
    [Widget(Optional = true)] private Node? m_goNew = null;

    public void ShowNew(bool shown)
    {
        if (m_goNew != null)
        {
            m_goNew.ActiveSelf = shown;
        }
    }

    public void UpdateState(bool _blActive)
    {
        m_imgBack.Node.ActiveSelf = _blActive;
        m_txtName.Color = Theme.Current.Color(_blActive ? "text.strong" : "text.soft");
    }

    protected override void OnCreate() => UpdateState(false);
}
