namespace Tiv;

/// <summary>A short list whose rows are found by a key.</summary>
internal sealed class CUIDictionaryView : CUIRowsView
{
    private readonly OrderedDictionary<uint, Node> m_Dictionary = [];

    public OrderedDictionary<uint, Node> Dictionary => m_Dictionary;
    public int ListCount => m_Dictionary.Count;

    /// <summary>Returns the row of the key, or adds one at the end.</summary>
    public Node AddObject(uint _index)
    {
        if (!m_Dictionary.TryGetValue(_index, out Node? row))
        {
            m_Dictionary.Add(_index, row = TakeRow(first: false));
        }
        return row;
    }

    public Node AddObjectFirst(uint _index)
    {
        Node row = AddObject(_index);
        Move(row, first: true);
        return row;
    }

    public bool IsObject(uint _index) => m_Dictionary.ContainsKey(_index);
    public Node? GetObject(uint _index) => m_Dictionary.GetValueOrDefault(_index);

    /// <summary>Finds a row by its position; null if there is none.</summary>
    public Node? GetObject(int _index) => _index >= 0 && _index < ListCount ? m_Dictionary.GetAt(_index).Value : null;

    public bool ReleaseObject(uint _index)
    {
        if (!m_Dictionary.Remove(_index, out Node? row))
        {
            return false;
        }
        GiveBack(row);
        return true;
    }

    public void ReleaseAllObject()
    {
        foreach (Node row in m_Dictionary.Values)
        {
            GiveBack(row);
        }
        m_Dictionary.Clear();
    }
}
