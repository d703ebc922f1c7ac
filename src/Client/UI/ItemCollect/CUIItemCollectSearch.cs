namespace Tiv;

/// <summary>
/// Searches for the collections that take an item, and opens the filter. The list, the ring around the filter's button and the
/// text of the search all follow from these two.
/// </summary>
internal sealed class CUIItemCollectSearch : CUIBase
{
    [Widget] private UIButton m_Search = null!;
    [Widget] private UIButton m_InitSearch = null!;
    [Widget] private UIButton m_Sort = null!;
    [Widget] private Label m_SearchText = null!;

    /// <summary>A ring around the filter's button, shown while the filter hides something.</summary>
    [Widget] private Node m_Narrowed = null!;
    [Widget] private CUIItemCollectSort m_ItemSortPopup = null!;
    [Widget] private CUIMonsterCollectSort m_MonsterSortPopup = null!;
    private bool _cards;
    private string _name = "";

    /// <summary>The item searched for: only collections that take it are listed; 0 lists all.</summary>
    public uint Item { get; private set; }

    public CUIItemCollectSort ItemSort => m_ItemSortPopup;
    public CUIMonsterCollectSort MonsterSort => m_MonsterSortPopup;
    private CollectSort Sort => _cards ? m_MonsterSortPopup : m_ItemSortPopup;
    private CUIItemCollect Window => Node.GetAbove<CUIItemCollect>()!;

    /// <summary>Clears the search when another page opens. Creature cards can't be searched.</summary>
    public void SearchTextClear(bool cards)
    {
        _cards = cards;
        Item = 0;
        _name = "";
        m_Search.Node.ActiveSelf = !cards;
        OfferFilter(true);
    }

    /// <summary>When the window opens anew, the filter by progress is cleared.</summary>
    public void Forget()
    {
        m_ItemSortPopup.Forget();
        m_MonsterSortPopup.Forget();
    }

    /// <summary>Shows or hides the filter's button, which is only needed beside a list.</summary>
    public void OfferFilter(bool offered)
    {
        m_Sort.Node.ActiveSelf = offered;
        m_ItemSortPopup.Close();
        m_MonsterSortPopup.Close();
    }

    public bool IsEscape()
    {
        bool shown = m_ItemSortPopup.ACTIVE || m_MonsterSortPopup.ACTIVE;
        m_ItemSortPopup.Close();
        m_MonsterSortPopup.Close();
        return shown;
    }

    protected override void OnCreate()
    {
        m_Search.Clicked.Add(Search);
        m_InitSearch.Clicked.Add(() => SetSearchButtonText(0, ""));
        m_Sort.Clicked.Add(() => Sort.Open());
        m_ItemSortPopup.Changed.Add(() => Window.ShowList());
    }

    protected override void OnDraw()
    {
        m_Narrowed.ActiveSelf = m_Sort.Node.ActiveSelf && Sort.Narrows;
        m_InitSearch.Node.ActiveSelf = Item != 0;
        m_SearchText.Text = Item != 0 ? _name : CLocalization.GetValue("Text_Search");
    }

    protected override void OnHidden()
    {
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.GetWindow<CUIAutoComboBox>()?.CloseBomboBox();
        }
    }

    private void Search() => CUIManager.s_Instance.GetCreateWindow<CUIAutoComboBox>()?.SetDropBox((item, name) =>
    {
        SetSearchButtonText(item, name);
        CUIManager.s_Instance.GetWindow<CUIAutoComboBox>()?.CloseBomboBox();
    }, static () => (CGameTable.AuctionAutoCompleteData.GetAutoCompleteType(EAutoComplete.ITEMCOLLECTTYPE) ?? [])
        .Select(static row => new CUIAutoComboBox.ItemProps(row.ItemIndex, row.ItemName)), EAutoComplete.ITEMCOLLECTTYPE);

    private void SetSearchButtonText(uint item, string name)
    {
        Window.OpenPageOf(item);
        (Item, _name) = (item, name);
        Window.ShowList();
    }
}
