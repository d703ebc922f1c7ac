namespace Tiv;

/// <summary>A list whose rows are copies of one template. Rows that are no longer needed are kept and used again.</summary>
internal abstract class CUIRowsView : CUIBase, IRowSource
{
    private readonly Queue<Node> m_quePool = [];

    /// <summary>Rows released during the present drawing. Most are needed again at once for the same content, so their animations and presses go on.</summary>
    private readonly Queue<Node> _released = [];

    private Node m_Content = null!;
    private Node m_Slot = null!;

    public void UseRow(Node row)
    {
        m_Slot = row;
        m_Content = row.Parent!;
    }

    /// <summary>Number of columns if the rows lie in a grid.</summary>
    public int Columns { set => m_Content.Get<LayoutGroup>()!.Columns = value; }

    /// <summary>Scrolls to a position: 1 is the top, or the right end of a horizontal list.</summary>
    public void SetPosition(float fPos)
    {
        if (Node.Get<ScrollArea>() is { } area)
        {
            area.Place = new Vector2(fPos);
        }
    }

    protected Node TakeRow(bool first)
    {
        if ((!_released.TryDequeue(out Node? row) && !m_quePool.TryDequeue(out row)) || row == null)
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
            row.SetParent(m_Content, keepWorld: true); // a window had moved the row to another parent
        }
        if (!Redraw.IsDrawing)
        {
            PutAway(row);
            return;
        }
        if (_released.Count == 0)
        {
            Redraw.AfterDrawing(PutAwayReleased);
        }
        _released.Enqueue(row);
    }

    private void PutAwayReleased()
    {
        while (_released.TryDequeue(out Node? row))
        {
            PutAway(row);
        }
    }

    private void PutAway(Node row)
    {
        row.ActiveSelf = false;
        m_quePool.Enqueue(row);
    }
}
