namespace Tiv;

/// <summary>Like <see cref="CUIScrollViewBase{T}"/>, with several cells in each line. Every change updates all visible cells.</summary>
internal abstract class CUIScrollViewGridBase<T> : RecycledGrid<CBaseGridParams, RowView> where T : notnull
{
    private ScrollKeys<T>? m_KeyList;

    public Func<int, CBaseScrollItem?>? OnGetItem { get; set; }
    public Func<T, CBaseScrollItem?>? OnGetItemByKey { get; set; }

    public void SetListItems(int _nCount) => Fill(_nCount);
    public void AddListItems(int _nCount) => Insert(Count, _nCount);
    public void InsertListItems(int _nIndex, int _nCount) => Insert(_nIndex, _nCount);
    public void RemoveListItems(int _nCount) => Remove(Count - _nCount, _nCount);
    public void Refresh() => Rebind();

    public void UpdateView(int _nIndex, CBaseScrollItem? _item) => CUIScrollSlotBase.Update(VisibleRow(_nIndex), _item);

    /// <summary>Without a reset only new keys are added, at the end of the grid.</summary>
    public void SetDicItems<V>(IReadOnlyDictionary<T, V> _dic, bool reset)
    {
        m_KeyList ??= new ScrollKeys<T>();
        if (reset)
        {
            m_KeyList.Clear();
        }
        m_KeyList.Add(_dic.Keys);
        Fill(m_KeyList.Count);
    }

    public void AddDicItemKey(T _nKey)
    {
        m_KeyList ??= new ScrollKeys<T>();
        if (m_KeyList.Insert(m_KeyList.Count, _nKey))
        {
            Reset(m_KeyList.Count);
        }
    }

    public void InsertDIcItemKey(int _nIndex, T _nKey)
    {
        if (m_KeyList != null && _nIndex >= 0 && _nIndex < m_KeyList.Count && m_KeyList.Insert(_nIndex, _nKey))
        {
            Reset(m_KeyList.Count);
        }
    }

    public void RemoveDicItemKey(T _nKey)
    {
        if (GetDicIndex(_nKey) is >= 0 and var at)
        {
            m_KeyList!.RemoveAt(at);
            Reset(m_KeyList.Count);
        }
    }

    public int GetDicIndex(T _nKey) => m_KeyList?.IndexOf(_nKey) ?? -1;
    public RowView? GetItemViewHolderIfVisibleByKey(T _nKey) => VisibleRow(GetDicIndex(_nKey));

    /// <summary>The player has scrolled to the end, so the next page of entries should be loaded.</summary>
    public bool IsEndofScrollView() => ContentLength > ViewLength && (Axis == 1 ? Place.Y : 1 - Place.X) <= 1.0 / Count;

    private void Fill(int count)
    {
        if (Redraw.IsDrawing)
        {
            Refill(count);
        }
        else
        {
            Reset(count);
        }
    }

    protected override RowView MakeRow(int at) => new() { Root = CopyRow() };

    protected override void BindRow(RowView row) => CUIScrollSlotBase.Update(row,
        m_KeyList == null ? OnGetItem?.Invoke(row.At)
        : row.At < m_KeyList.Count ? OnGetItemByKey?.Invoke(m_KeyList[row.At])
        : null);
}

internal sealed class CUIScrollViewGridBaseUint : CUIScrollViewGridBase<uint>
{
    /// <summary>Number of cells in a line; -1 before the grid has been set up.</summary>
    public int GetCurrentNumCellsPerGroup() => Ready ? CellsPerLine : -1;
}

internal sealed class CUIScrollViewGridBaseUlong : CUIScrollViewGridBase<ulong>;
