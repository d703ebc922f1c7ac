namespace Tiv;

/// <summary>Finds the collections that take a thing, and opens the choice of what is shown.</summary>
internal sealed class CUIItemCollectSearch : CUIBase
{
    [Widget] private UIButton m_Search = null!;
    [Widget] private UIButton m_InitSearch = null!;
    [Widget] private UIButton m_Sort = null!;
    [Widget] private Label m_SearchText = null!;

    /// <summary>Lies round the filter's button while something is left out.</summary>
    [Widget] private Node m_Narrowed = null!;
    [Widget] private CUIItemCollectSort m_ItemSortPopup = null!;
    [Widget] private CUIMonsterCollectSort m_MonsterSortPopup = null!;
    private bool _cards;
    private uint _item;

    public CUIMonsterCollectSort MonsterSort => m_MonsterSortPopup;
    private CollectSort Sort => _cards ? m_MonsterSortPopup : m_ItemSortPopup;
    private CUIItemCollect Window => Node.GetAbove<CUIItemCollect>()!;

    /// <summary>Cards are not searched by name.</summary>
    public void SearchTextClear(bool cards)
    {
        _cards = cards;
        m_Search.Node.ActiveSelf = !cards;
        OfferFilter(true);
        Forget();
    }

    /// <summary>The list shows everything again.</summary>
    public void Forget()
    {
        _item = 0;
        ShowSearch("");
    }

    /// <summary>Not where there is no list.</summary>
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
        m_ItemSortPopup.Changed.Add(ShowList);
    }

    protected override void OnDraw() => m_Narrowed.ActiveSelf = m_Sort.Node.ActiveSelf && (Sort.Narrows || Window.IsNarrowed);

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
        _item = item;
        ShowSearch(name);
        ShowList();
    }

    private void ShowSearch(string name)
    {
        m_InitSearch.Node.ActiveSelf = name.Length > 0;
        m_SearchText.Text = name.Length > 0 ? name : CLocalization.GetValue("Text_Search");
    }

    private void ShowList() => Window.SetItemCollectionSort(m_ItemSortPopup, _item);
}
