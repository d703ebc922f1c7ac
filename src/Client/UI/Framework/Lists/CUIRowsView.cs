namespace Tiv;

/// <summary>Rows copied from one template. Those that are given back wait to be used again.</summary>
internal abstract class CUIRowsView : CUIBase, IRowSource
{
    private readonly Queue<Node> m_quePool = [];

    private Node m_Content = null!;
    private Node m_Slot = null!;
    private bool m_blSpares;

    public void UseRow(Node row)
    {
        m_Slot = row;
        m_Content = row.Parent!;
    }

    /// <summary>1 is the top, or the right end.</summary>
    public void SetPosition(float fPos)
    {
        if (Node.Get<ScrollArea>() is { } area)
        {
            area.Place = new Vector2(fPos);
        }
    }

    protected Node TakeRow(bool first)
    {
        if (!m_quePool.TryDequeue(out Node? row) || row == null)
        {
            row = m_Slot.Copy(m_Content);
        }
        row.ActiveSelf = true;
        Move(row, first);
        return row;
    }

    protected void Move(Node row, bool first) => row.Index = first ? 0 : m_Content.ChildCount - 1;

    protected void GiveBack(Node row)
    {
        if (!ReferenceEquals(row.Parent, m_Content))
        {
            row.SetParent(m_Content, keepWorld: true); // a window took it elsewhere
        }
        m_quePool.Enqueue(row);
        if (!News.IsDrawing)
        {
            row.ActiveSelf = false;
        }
        else if (!m_blSpares)
        {
            m_blSpares = true; // most are taken again at once: what moves on them goes on
            News.AfterDrawing(HideSpares);
        }
    }

    private void HideSpares()
    {
        m_blSpares = false;
        foreach (Node row in m_quePool)
        {
            row.ActiveSelf = false;
        }
    }
}
