namespace Tiv;

/// <summary>Six categories of things to collect, and the book of creature cards.</summary>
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

    /// <summary>What lies on top goes first.</summary>
    public override bool Escape() => m_CollectPopup.IsEscape() || m_ItemCollectSearch.IsEscape() || base.Escape();

    /// <summary>From the bag, with a card in hand.</summary>
    public void CardOpenView(uint card, ulong uid)
    {
        OpenView(Cards);
        m_MonsterCollect.SelectInvenItem(card, uid);
    }

    /// <summary>Whoever searches for a thing needn't know which page takes it.</summary>
    public void OpenPageOf(uint item)
    {
        if (m_ItemCollectView.PageOf(item) is var page && page != 0 && page != SelectViewID)
        {
            OpenView(page);
        }
    }

    /// <summary>The list follows what the player searches and chooses.</summary>
    public void ShowList() => m_ItemCollectView.ShowList();
}
