namespace Tiv;

/// <summary>The collections: six categories of items, and the book of creature cards.</summary>
[Window(UI_UID.ItemCollection, "UI/CollectionWindow", Layer.Full, Button = "Btn_Collection", Content = [ContentDefine.CONTENT_COLLECTION])]
internal sealed class CUIItemCollect : CUIGroupWindow
{
    public const int Cards = 7;

    [Widget] private CUIItemCollectView m_ItemCollectView = null!;
    [Widget] private CUIMonsterCollectView m_MonsterCollect = null!;
    [Widget] private CUIItemCollectPopup m_CollectPopup = null!;
    [Widget] private CUIItemCollectSearch m_ItemCollectSearch = null!;

    public CUIItemCollectPopup CollectPopup => m_CollectPopup;
    public CUIItemCollectSearch Search => m_ItemCollectSearch;

    public override void OpenView(int viewID)
    {
        m_ItemCollectSearch.SearchTextClear(viewID == Cards);
        base.OpenView(viewID);
        m_CollectPopup.InitPopup();
    }

    public override void Close()
    {
        UISignal.SetSignal(UISignal.ESignalType.Tap_ItemCollectEffect, false);
        m_ItemCollectSearch.Forget();
        base.Close();
    }

    /// <summary>Closes the topmost popup first.</summary>
    public override bool Escape() => m_CollectPopup.IsEscape() || m_ItemCollectSearch.IsEscape() || base.Escape();

    /// <summary>Called from the bag to register a creature card.</summary>
    public void CardOpenView(uint card, ulong uid)
    {
        OpenView(Cards);
        m_MonsterCollect.SelectInvenItem(card, uid);
    }

    /// <summary>Opens the page whose collections take the item, so that the player needn't know which one it is.</summary>
    public void OpenPageOf(uint item)
    {
        if (m_ItemCollectView.PageOf(item) is var page && page != 0 && page != SelectViewID)
        {
            OpenView(page);
        }
    }

    /// <summary>Lists the collections anew after the player has changed the search or the filter.</summary>
    public void ShowList() => m_ItemCollectView.ShowList();
}
