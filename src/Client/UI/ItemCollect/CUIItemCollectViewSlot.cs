/*
 * Draws one collection as a row of the list, with a cell for each of its slots. OnUpdateViews
 * receives the row's data, rebuilds the cells and hands each the collection and its place; the
 * cell asks StateOf what to show. The mark button only sends a request, and the favourite changes
 * when CUIItemCollectView hears the answer. A tap on a cell opens the details and, if an item can
 * be given, the choice of items.
 */
using static Tiv.EICITEM_TYPE;

namespace Tiv;

/// <summary>A collection in the list, with its effects, slots and reward.</summary>
internal sealed class CUIItemCollectViewSlot : CUIScrollSlotBase
{
    /// <summary>
    /// Sent with the request to say which way to switch the mark.
    /// </summary>
    private const int Mark = 1, Unmark = 2;

    [Widget] private UIButton m_MarkButton = null!;
    [Widget] private Node m_MarkImage = null!;
    [Widget] private Label m_CollectTitleText = null!;
    [Widget] private Label m_StateText = null!;
    [Widget] private CUIListView m_UIItemView = null!;
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Node m_EventObj = null!;
    [Widget] private Node StampImg = null!;
    private CUIItemCollectViewItemData? m_ViewData;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // Null or any other kind of item leaves m_ViewData null. The views keep their content
        // then, and BookMarkClick sends nothing.
        m_ViewData = _item as CUIItemCollectViewItemData;
        if (m_ViewData is not { } data)
        {
            return;
        }
        CGameTable.SItemCollection row = data.CollectionData;
        Node.Name = $"Row {row.Index}";
        m_EventObj.ActiveSelf = row.bRecommend;
        string effects = CGameUtility.EffectListtoString(row.ListTableEffectData, ", ");
        m_CollectTitleText.Text = $"{row.strTitle}\n<color=#9FD3C0>{effects}</color>";
        m_MarkImage.ActiveSelf = data.IsFavorite;
        StampImg.ActiveSelf = data.IsComplete;
        m_StateText.Text = CLocalization.GetValue(data.IsBegun ? "Text_Doing" : "Text_ItemCollect_NotRegister");
        m_StateText.Node.ActiveSelf = !data.IsComplete;
        // Each update adds all cells anew, so the earlier ones have to go first or they would pile
        // up.
        m_UIItemView.ReleaseAllObject();
        for (int place = 0; place < row.ListCollectData.Count; place++)
        {
            m_UIItemView.AddObject<CUIItemCollectViewItemSlot>().SetItemCollectItemInfo(data, place);
        }
        // An item index of 0 means that the reward isn't a particular item, so the icon is chosen
        // by RewardType.
        if (row.RewardItem.ItemIndex != 0)
        {
            m_ItemSlot.SetIcon(row.RewardItem.ItemIndex, EEquipType.ET_None, row.RewardItem.ItemCount, 0, false, false);
        }
        else
        {
            m_ItemSlot.SetIcon(row.RewardItem.RewardType, row.RewardItem.ItemCount);
        }
    }

    protected override void OnCreate() => m_MarkButton.Clicked.Add(BookMarkClick);

    private void BookMarkClick()
    {
        if (m_ViewData is { } data)
        {
            // IsFavorite isn't touched until the answer arrives, so a second tap before then sends
            // the same request again.
            CNetHandler.s_Instance.cs_item_collection_favorite_req(data.CollectionIndex, data.IsFavorite ? Unmark : Mark);
        }
    }
}

/// <summary>A slot of a collection. It shows the first item that it accepts.</summary>
internal sealed class CUIItemCollectViewItemSlot : CUIBase
{
    private const int MostShown = 999;

    [Widget] private Picture ItemSlotImage = null!;
    [Widget] private Picture ItemSlotFrame = null!;
    [Widget] private Picture ItemImage = null!;
    [Widget] private Label ItemEnchantText = null!;
    [Widget] private Node ItemStateImage = null!;
    [Widget] private Label ItemStateText = null!;
    [Widget] private Label textQuantity = null!;
    [Widget] private Node ItemCompleteImage = null!;
    [Widget] private Node ItemAlphaImage = null!;
    [Widget] private UIButton m_Button = null!;
    private CUIItemCollectViewItemData _collection = null!;
    private int m_SlotIndex;

    public void SetItemCollectItemInfo(CUIItemCollectViewItemData collection, int place)
    {
        (_collection, m_SlotIndex) = (collection, place);
        CGameTable.SItemCollectData wanted = collection.CollectionData.ListCollectData[place];
        uint item = wanted.GetBaseRegistrationItem();
        NAME = $"Slot {item}";
        if (CGameTable.ItemData.GetValue(item) is { } row)
        {
            ItemImage.Sprite = CSpriteAtlas.GetItemSprite(row.m_Icon_Img);
            ItemSlotImage.Color = ItemSlotFrame.Color = CGameUtility.GetItemGradeColor(row.Grade);
        }
        ItemEnchantText.Text = wanted.ItemEnchant > 0 ? $"+{wanted.ItemEnchant}" : "";
        // The state covers every accepted item and the replacement, so a slot can be ready
        // although the pictured item isn't in the bag.
        SetItemCheck(collection.StateOf(place), wanted, item);
    }

    protected override void OnCreate() => m_Button.Clicked.Add(() =>
    {
        Node.GetAbove<CUIItemCollectView>()!.ItemInfo.SetItemData(_collection, m_SlotIndex);
        // Asked again at the tap, since the bag may have changed after the cell was drawn.
        if (_collection.StateOf(m_SlotIndex) == EIC_REGISTRATION)
        {
            // the slot says "Ready", so the choice opens at once
            Node.GetAbove<CUIItemCollect>()!.CollectPopup.SetItemCollectReplacement(_collection, m_SlotIndex);
        }
    });

    /// <summary>For materials, the count is shown instead of a word.</summary>
    private void SetItemCheck(EICITEM_TYPE state, CGameTable.SItemCollectData wanted, uint item)
    {
        // The pattern reads as (EIC_KEEP or EIC_NONE), and the other conditions apply to both. A
        // material wanted 10 times shows 4/10 in place of a word while only 4 are there; a slot
        // that is ready shows the word, as does an item wanted once in state EIC_KEEP.
        bool counted = state is EIC_KEEP or EIC_NONE && wanted.ItemQuantity > 1 && CGameUtility.GetItemType(item) == EItemType.IT_MATERIAL;
        ItemCompleteImage.ActiveSelf = state == EIC_COMPLETE;
        ItemAlphaImage.ActiveSelf = state == EIC_NONE;
        ItemStateImage.ActiveSelf = !counted && state is EIC_KEEP or EIC_REGISTRATION;
        string words = state == EIC_REGISTRATION ? "Text_Item_Collection_Register" : "Text_Item_Collection_Have";
        ItemStateText.Text = CLocalization.GetValue(words);
        // Both numbers stop at 999: 20 of 1500 is shown as 20/999.
        textQuantity.Text = counted
            ? $"{Math.Min(CNetData.s_Instance.GetItemTotleCount(item), MostShown)}/{Math.Min(wanted.ItemQuantity, MostShown)}"
            : "";
    }
}
