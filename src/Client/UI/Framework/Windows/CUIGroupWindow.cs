/*
 * Links tabs to pages by number. UIInitial collects the toggles and the pages they name; after
 * that, OpenView does the switching, whether it is reached from Open or from a toggle that went
 * on. It sets SelectViewID and SelectView together, closes the other pages and opens the chosen
 * one. A number put into SelectViewID before Open decides which page comes first.
 */
namespace Tiv;

/// <summary>A window with tabs. Each toggle of its group has the number of the page that it opens.</summary>
internal class CUIGroupWindow : CUIWindow
{
    [Authored] protected ToggleGroup? m_ToggleGroup;

    private readonly Dictionary<int, CUIGroupView> m_dicWindow = [];
    private UIToggle[] m_Toggles = [];

    /// <summary>Number of the page that is open or will be opened; 0 for none.</summary>
    public int SelectViewID { get; set; }

    public CUIGroupView? SelectView { get; protected set; }

    public CUIGroupView? GetView(int viewID) => m_dicWindow.GetValueOrDefault(viewID);
    public T? GetView<T>(int viewID) where T : CUIGroupView => GetView(viewID) as T;

    /// <summary>
    /// The page is stored twice because both places are read: OpenView takes it from the toggle,
    /// while GetView and the loop that closes pages use the dictionary.
    /// </summary>
    public void SetView(int viewID, CUIGroupView view)
    {
        if (Tab(viewID) is { } toggle)
        {
            toggle.m_GroupView = view;
        }
        m_dicWindow[viewID] = view;
    }

    /// <summary>Shows or hides a tab together with its red dot.</summary>
    public void SetTabButtonVisible(int viewID, bool visible)
    {
        if (Tab(viewID)?.Node is { } tab)
        {
            tab.ActiveSelf = visible;
            if (m_ToggleGroup != null && tab.Parent?.Parent == m_ToggleGroup.Node)
            {
                tab.Parent!.ActiveSelf = visible;
            }
        }
    }

    public void ViewClear()
    {
        foreach (CUIGroupView view in m_dicWindow.Values)
        {
            view.ViewClear();
        }
    }

    public override void Open()
    {
        base.Open();
        // Without a number set beforehand, the first tab whose node is active decides. If there is
        // none, 0 leaves the window without a page.
        OpenView(SelectViewID != 0 ? SelectViewID : m_Toggles.FirstOrDefault(static toggle => toggle.Node.Active)?.GroupViewID ?? 0);
    }

    public virtual void OpenView(int viewID)
    {
        if (!IsVisible)
        {
            base.Open();
        }
        (SelectViewID, SelectView) = (0, null);
        // While the toggles are set one by one, there can be a moment when none is on, so the
        // group has to allow that until the loop is done.
        if (m_ToggleGroup != null)
        {
            m_ToggleGroup.AllowNone = true;
        }
        foreach (UIToggle toggle in m_Toggles)
        {
            // SelectViewID was set to 0 above, so the first match wins: if two tabs have the
            // number 3, the second is switched off.
            bool chosen = viewID != 0 && toggle.GroupViewID == viewID && SelectViewID == 0;
            if (chosen)
            {
                (SelectViewID, SelectView) = (viewID, toggle.m_GroupView);
            }
            toggle.SetQuietly(chosen);
        }
        // Pages are compared by reference, so a page shared by two tabs stays open when the player
        // changes between them.
        foreach (CUIGroupView view in m_dicWindow.Values.Where(view => view != SelectView && view.ACTIVE))
        {
            view.Close();
        }
        SelectView?.OpenView(viewID);
        if (m_ToggleGroup != null)
        {
            m_ToggleGroup.AllowNone = false;
        }
    }

    public override void Close()
    {
        SelectView?.Close();
        base.Close();
    }

    public override bool Escape() => SelectView?.Escape() == true || base.Escape();

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Toggles = [.. m_ToggleGroup?.Node.AllBelow<UIToggle>() ?? []];
        foreach (UIToggle toggle in m_Toggles)
        {
            toggle.SetQuietly(false);
            if (toggle.m_GroupView is { } view)
            {
                m_dicWindow.TryAdd(toggle.GroupViewID, view);
            }
            toggle.Changed.Add(on =>
            {
                if (on && toggle.GroupViewID != 0 && toggle.GroupViewID != SelectViewID)
                {
                    OpenView(toggle.GroupViewID);
                }
            });
        }
        foreach (CUIGroupView view in m_dicWindow.Values)
        {
            view.SetVisible(false);
        }
    }

    private UIToggle? Tab(int viewID) => Array.Find(m_Toggles, toggle => toggle.GroupViewID == viewID);
}
