/*
 * Shows one place of a collection and leads on from there to registering or buying the item.
 * SetItemData fills the panel and keeps the collection and the place, which both button handlers
 * read later, so it has to be called before they can work. Registering continues in the
 * replacement popup of the CUIItemCollect above this node.
 */
namespace Tiv;

/// <summary>Shows the item that a collection needs, at the enchant level that it needs.</summary>
internal sealed class CUIItemCollectItemInfo : CUIBase
{
    [Widget] private CUIItemInfo m_ItemInfo = null!;
    [Widget] private Label _ownClass = null!;
    [Widget] private UIButton m_ItemRegistration = null!;
    [Widget] private Button m_ItemAuction = null!;
    private CUIItemCollectViewItemData _collection = null!;
    private int m_SlotIndex;

    public void SetItemData(CUIItemCollectViewItemData collection, int place)
    {
        (_collection, m_SlotIndex) = (collection, place);
        CGameTable.SItemCollectData wanted = collection.CollectionData.ListCollectData[place];
        ACTIVE = true;
        m_ItemInfo.SetItemInfo(CGameTable.ItemData.GetValue(wanted.GetBaseRegistrationItem()), wanted.ItemEnchant, 0, false, 1);
        // A place can accept several items. This finds the first one that the player's class can
        // use, or 0.
        uint own = wanted.listData.Find(static item => CGameTable.ItemData.GetValue(item) is { } row && row.IsUseClass());
        // The hint is left out if the item shown above is already the one for the player's class.
        _ownClass.Node.ActiveSelf = own != 0 && own != wanted.GetBaseRegistrationItem();
        _ownClass.Text = CLocalization.Format("Text_ItemCollect_OwnClass", CGameTable.ItemData.GetValue(own)?.Name ?? "");
        CGameUtility.SetButtonActive(m_ItemRegistration, Needs.That(!collection.IsRegistered(place), "ERR_ALREADY_REGISTERED"));
        // Also false if the table has no row for the item.
        bool isSold = CGameTable.ItemData.GetValue(wanted.GetBaseRegistrationItem()) is { Auction_Check: true };
        CGameUtility.SetButtonActive(m_ItemAuction, Needs.That(isSold, "Text_ItemInfo_Auction_Disable"));
    }

    public void OnClickClose() => ACTIVE = false;

    protected override void OnCreate()
    {
        m_ItemInfo.FuncClose = OnClickClose;
        m_ItemRegistration.Clicked.Add(OnClickItemRegistration);
        m_ItemAuction.Clicked.Add(OnClickItemAuction);
    }

    private void OnClickItemAuction() =>
        CUIAuctionWindow.Search(_collection.CollectionData.ListCollectData[m_SlotIndex].GetBaseRegistrationItem());

    private void OnClickItemRegistration() =>
        Node.GetAbove<CUIItemCollect>()!.CollectPopup.SetItemCollectReplacement(_collection, m_SlotIndex);
}
