namespace Tiv;

/// <summary>Rows copied from one template. Those that are given back wait to be used again.</summary>
internal abstract class CUIRowsView : CUIBase, IRowSource
{
    private readonly Queue<Node> m_quePool = [];

    /// <summary>Given back while drawing and still in their places: most are taken again at once, so that a press on them goes on.</summary>
    private readonly Queue<Node> _kept = [];

    private Node m_Content = null!;
    private Node m_Slot = null!;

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
        if ((!_kept.TryDequeue(out Node? row) && !m_quePool.TryDequeue(out row)) || row == null)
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
        if (!News.IsDrawing)
        {
            Rest(row);
            return;
        }
        if (_kept.Count == 0)
        {
            News.AfterDrawing(HideSpares);
        }
        _kept.Enqueue(row);
    }

    private void HideSpares()
    {
        while (_kept.TryDequeue(out Node? row))
        {
            Rest(row);
        }
    }

    private void Rest(Node row)
    {
        row.ActiveSelf = false;
        m_quePool.Enqueue(row);
    }
}
