namespace Tiv;

/// <summary>A list of any length, which has rows only for its visible part. A row asks for its entry by position or, if the list has keys, by key.</summary>
internal abstract class CUIScrollViewBase<T> : RecycledList<CBaseScrollParams, RowView> where T : notnull
{
    protected ScrollKeys<T>? m_KeyList { get; private set; }

    public Func<int, CBaseScrollItem?>? OnGetItem { get; set; }
    public Func<T, CBaseScrollItem?>? OnGetItemByKey { get; set; }

    /// <summary>Returns the height of an entry's row; 0 for the usual height.</summary>
    public Func<T, float>? OnGetItemHeightByKey { get; set; }

    /// <summary>Rows may have different heights.</summary>
    public bool _bChangeSize { get; set; }

    /// <summary>Fills the list and scrolls to the first row. If the window is only being redrawn, the list stays where the player has scrolled to.</summary>
    public void SetListItems(int _nCount)
    {
        if (Redraw.IsDrawing)
        {
            Refill(_nCount);
            return;
        }
        Reset(0);
        Insert(0, _nCount);
    }

    public void AddListItems(int _nCount) => Insert(Count, _nCount);
    public void InsertListItems(int _nIndex, int _nCount) => Insert(_nIndex, _nCount);
    public void RemoveListItems(int _nCount) => Remove(Count - _nCount, _nCount);

    /// <summary>Updates a row if it is visible. Other rows ask for their entry when they come into view.</summary>
    public void UpdateView(int _nIndex, CBaseScrollItem? _item) => CUIScrollSlotBase.Update(VisibleRow(_nIndex), _item);

    /// <summary>Without a reset only new keys are added, at the end of the list.</summary>
    public void SetDicItems<V>(IReadOnlyDictionary<T, V> _dic, bool reset)
    {
        m_KeyList ??= new ScrollKeys<T>();
        if (reset && Redraw.IsDrawing)
        {
            m_KeyList.Clear();
            Refill(m_KeyList.Add(_dic.Keys));
            return;
        }
        if (reset)
        {
            m_KeyList.Clear();
            Reset(0);
        }
        Insert(Count, m_KeyList.Add(_dic.Keys));
    }

    public void AddDicItemKey(T _nKey)
    {
        m_KeyList ??= new ScrollKeys<T>();
        if (m_KeyList.Insert(m_KeyList.Count, _nKey))
        {
            Insert(Count, 1);
        }
    }

    public void InsertDIcItemKey(int _nIndex, T _nKey)
    {
        if (m_KeyList != null && _nIndex >= 0 && _nIndex < m_KeyList.Count && m_KeyList.Insert(_nIndex, _nKey))
        {
            Insert(_nIndex, 1);
        }
    }

    public void RemoveDicItemKey(T _nKey)
    {
        if (GetDicIndex(_nKey) is >= 0 and var at)
        {
            m_KeyList!.RemoveAt(at);
            Remove(at, 1);
        }
    }

    public int GetDicIndex(T _nKey) => m_KeyList?.IndexOf(_nKey) ?? -1;
    public RowView? GetItemViewHolderIfVisibleByKey(T _nKey) => VisibleRow(GetDicIndex(_nKey));

    /// <summary>The player has scrolled to the end, so the next page of entries should be loaded.</summary>
    public bool IsEndofScrollView() => ContentLength > ViewLength && (Axis == 1 ? Place.Y : 1 - Place.X) <= 1.0 / Count;

    /// <summary>Changes the height of a visible row. False if the row isn't visible.</summary>
    public bool ChangeRowSize(Node row, float size)
    {
        for (int at = 0; at < Count; at++)
        {
            if (VisibleRow(at) is { } view && ReferenceEquals(view.Root, row))
            {
                ResizeRow(at, size, Settings.freezeItemEndEdgeWhenResizing && IsInUpperHalf(at)); // what is being read doesn't move
                return true;
            }
        }
        return false;
    }

    protected override RowView MakeRow(int at) => new() { Root = CopyRow() };

    protected override void BindRow(RowView row) => CUIScrollSlotBase.Update(row,
        m_KeyList == null ? OnGetItem?.Invoke(row.At)
        : row.At < m_KeyList.Count ? OnGetItemByKey?.Invoke(m_KeyList[row.At])
        : null);
}

internal sealed class CUIScrollViewBaseUint : CUIScrollViewBase<uint>
{
    protected override void CollectSizes(Span<float> sizes)
    {
        if (OnGetItemHeightByKey == null || !_bChangeSize || m_KeyList == null)
        {
            return;
        }
        for (int row = 0; row < Math.Min(sizes.Length, m_KeyList.Count); row++)
        {
            float height = OnGetItemHeightByKey(m_KeyList[row]);
            sizes[row] = height > 0 ? height : sizes[row];
        }
    }
}

internal sealed class CUIScrollViewBaseUlong : CUIScrollViewBase<ulong>;
