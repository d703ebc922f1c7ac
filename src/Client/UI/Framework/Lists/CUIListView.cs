namespace Tiv;

/// <summary>A short list in which every entry has a row of its own, also outside the visible part.</summary>
internal sealed class CUIListView : CUIRowsView
{
    private readonly List<Node> m_List = [];

    public IReadOnlyList<Node> List => m_List;
    public int ListCount => m_List.Count;

    public T AddObject<T>() where T : Component => AddObject().Get<T>()!;

    public Node AddObject()
    {
        m_List.Add(TakeRow(first: false));
        return m_List[^1];
    }

    public Node AddObjectFirst()
    {
        m_List.Insert(0, TakeRow(first: true));
        return m_List[0];
    }

    public void ReleaseObject(Node row)
    {
        if (m_List.Remove(row))
        {
            GiveBack(row);
        }
    }

    public void ReleaseObject(int _index)
    {
        if (_index >= 0 && _index < m_List.Count)
        {
            ReleaseObject(m_List[_index]);
        }
    }

    public void ReleaseObjectFirst() => ReleaseObject(0);

    public void ReleaseAllObject()
    {
        m_List.ForEach(GiveBack);
        m_List.Clear();
    }

    /// <summary>Scrolls until the row is visible, or to the first row if there is no such row.</summary>
    public void ScrollToRow(int row) => SetPosition(row > 0 && m_List.Count > 1 ? 1 - ((float)row / (m_List.Count - 1)) : 1);
}
