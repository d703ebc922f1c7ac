/*
 * Keeps a list of windows that follow this one: they open before it, close before it, and get the
 * back key first.
 */
namespace Tiv;

/// <summary>A window that opens and closes other windows together with itself.</summary>
internal class CUIDockWindow : CUIWindow
{
    protected readonly List<CUIWindow> m_listWindow = [];

    public void AddWindow(CUIWindow window) => m_listWindow.Add(window);
    public void RemoveWindow(CUIWindow window) => m_listWindow.Remove(window);

    public override void Open()
    {
        m_listWindow.ForEach(static window => window.Open());
        base.Open();
    }

    public override void Close()
    {
        // ToArray fixes the selection before the first Close, so a window may leave the list while
        // the loop runs.
        foreach (CUIWindow window in m_listWindow.Where(static window => window.IsVisible).ToArray())
        {
            window.Close();
        }
        base.Close();
    }

    public override bool Escape() => m_listWindow.Exists(static window => window.Escape()) || base.Escape();
}
