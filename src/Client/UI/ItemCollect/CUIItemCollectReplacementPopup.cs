/*
 * Lets the player fill one slot of a collection with an item from the bag.
 * SetItemCollectReplacement stores the collection and the slot; OnDraw then asks
 * CUIItemCollectReplacementData.Of for the candidates and builds one CUIItemCollectReplacementSlot
 * for each. A candidate's State decides the texts, the button and what a click does: hand the item
 * to CUIItemCollectPopup, or lead to crafting or enchanting.
 */
using static Tiv.EICITEM_TYPE;

namespace Tiv;

/// <summary>An item that can be given to a slot of a collection.</summary>
/// <param name="ItemNumber">Its place among the accepted items; 99 for the replacement.</param>
/// <param name="Item">Null if the player doesn't have the item.</param>
internal sealed record CUIItemCollectReplacementData(uint CollectIndex, int ItemGroup, int ItemNumber, uint ItemIndex,
    int ItemQuantity, short ItemEnchant, CNetData.CItemData? Item)
{
    /// <summary>
    /// Accepted items are numbered from 0, so 99 stays unique only while a slot accepts fewer than
    /// 100 of them.
    /// </summary>
    private const int Replacement = 99;

    /// <summary>True if the player can craft more of it.</summary>
    public bool IsMakeable => IsMaterial && CGameTable.ItemMake.IsKey(ItemIndex, 0);
    public bool IsMaterial => CGameUtility.GetItemType(ItemIndex) == EItemType.IT_MATERIAL;

    /// <summary>
    /// Rates this one copy, not the total in the bag. A material wanted 10 times gives
    /// EIC_REGISTRATION with 10 in the stack and EIC_KEEP with 4; if only 1 is wanted, a shortfall
    /// gives EIC_NONE. Other items must match the enchant level exactly: for +5, a +5 copy can be
    /// given, a +3 copy is EIC_KEEP because it can still be raised, and a +7 copy is EIC_NONE.
    /// </summary>
    public EICITEM_TYPE State => Item is not { } item ? EIC_NONE
        : IsMaterial ? item.m_cCnt >= ItemQuantity ? EIC_REGISTRATION : ItemQuantity > 1 ? EIC_KEEP : EIC_NONE
        : item.m_cPower == ItemEnchant ? EIC_REGISTRATION : item.m_cPower < ItemEnchant ? EIC_KEEP : EIC_NONE;

    /// <summary>Lists the replacement first, then all of the player's items that are accepted. Items with a soul come last.</summary>
    public static List<CUIItemCollectReplacementData> Of(CGameTable.SItemCollection row, int place)
    {
        CGameTable.SItemCollectData wanted = row.ListCollectData[place];
        List<CUIItemCollectReplacementData> all = [];
        if (wanted.SubItemCode > 0)
        {
            // The replacement has its own quantity and is wanted at enchant 0, whatever level the
            // slot asks of its regular items.
            all.AddRange(Copies(Replacement, (uint)wanted.SubItemCode, wanted.SubItemQuantity, 0));
        }
        for (int position = 0; position < wanted.listData.Count; position++)
        {
            all.AddRange(Copies(position, wanted.listData[position], wanted.ItemQuantity, wanted.ItemEnchant));
        }
        // A second pass keeps items with a soul behind the ordinary ones. Unlike Copies, it adds
        // no entry for an item the player lacks.
        for (int position = 0; position < wanted.listData.Count; position++)
        {
            // AddRange runs the query at once. That matters, because the lambda reads the loop's
            // own position, which would have moved on if the query ran later.
            all.AddRange(CNetData.s_Instance.GetInvenAllSoulItems(wanted.listData[position], CNetData.AnyEnchant).Items
                .Select(item => new CUIItemCollectReplacementData(row.Index, place, position,
                    item.m_item_index, wanted.ItemQuantity, wanted.ItemEnchant, item)));
        }
        return all;

        // Gives one candidate per copy in the bag. With no copy, DefaultIfEmpty supplies a single
        // null, so the item is still listed, with a null Item.
        IEnumerable<CUIItemCollectReplacementData> Copies(int position, uint index, int quantity, short enchant) =>
            CNetData.s_Instance.GetInvenAllItems(index, exceptSoulEnchant: true, CNetData.AnyEnchant).Items
                .Cast<CNetData.CItemData?>()
                .DefaultIfEmpty()
                .Select(item => new CUIItemCollectReplacementData(row.Index, place, position, index, quantity, enchant, item));
    }
}

/// <summary>Lists all items that can be given to a slot, and what the player can do to get each of them.</summary>
internal sealed class CUIItemCollectReplacementPopup : CUIBase
{
    [Widget] private CUIListView m_scrollViewGrid = null!;
    private CUIItemCollectViewItemData _collection = null!;
    private int m_SlotIndex;

    /// <summary>
    /// Both fields are set before the popup becomes active, because OnDraw reads them and
    /// _collection is null until the first call.
    /// </summary>
    public void SetItemCollectReplacement(CUIItemCollectViewItemData collection, int place)
    {
        (_collection, m_SlotIndex) = (collection, place);
        ACTIVE = true;
        m_scrollViewGrid.SetPosition(1);
    }

    protected override void OnDraw()
    {
        m_scrollViewGrid.ReleaseAllObject();
        foreach (CUIItemCollectReplacementData candidate in CUIItemCollectReplacementData.Of(_collection.CollectionData, m_SlotIndex))
        {
            m_scrollViewGrid.AddObject<CUIItemCollectReplacementSlot>().SetData(candidate);
        }
    }

    public void Close() => ACTIVE = false;
}

/// <summary>An item that can be given, with a button to give it, enchant it or craft more of it.</summary>
internal sealed class CUIItemCollectReplacementSlot : CUIBase
{
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_ItemText = null!;
    [Widget] private Label m_ItemStateText = null!;
    [Widget] private Node m_ItemBg = null!;
    [Widget] private UIButton m_BaseImg = null!;
    [Widget] private UIButton m_ItemLocation = null!;
    [Widget] private UIButton m_ItemRegistration = null!;
    [Widget] private Label m_RegistrationText = null!;
    private CUIItemCollectReplacementData m_Data = null!;

    public void SetData(CUIItemCollectReplacementData data)
    {
        m_Data = data;
        NAME = $"Candidate {data.ItemIndex}";
        if (data.Item is { } item)
        {
            m_ItemSlot.SetIcon(item.m_item_index, EEquipType.ET_None, item.m_cCnt, item.m_cPower, item.m_bSoulEnchant > 0, false);
        }
        else
        {
            m_ItemSlot.SetIcon(data.ItemIndex, EEquipType.ET_None, 1, data.ItemEnchant, false, false);
        }
        m_ItemText.Text = ItemMake.NameOf(data.ItemIndex, data.Item?.m_cPower ?? 0, data.Item is { m_bSoulEnchant: > 0 });
        EICITEM_TYPE state = data.State;
        m_ItemStateText.Text = data.IsMaterial ? $"{data.Item?.m_cCnt ?? 0}/{data.ItemQuantity}"
            : state == EIC_NONE ? ItemMake.WhyNot(data.ItemIndex, data.ItemEnchant, "Text_ItemCollect_NotRegister")
            : CLocalization.GetValue(state == EIC_REGISTRATION ? "Text_Item_Collection_Register" : "Text_Item_Collection_Have");
        m_ItemBg.ActiveSelf = data.Item == null;
        m_RegistrationText.Text = CLocalization.GetValue(
            state != EIC_KEEP ? "Text_ItemCollect_Selectbutton"
            : data.IsMaterial ? "Text_Make"
            : "Text_EnchantButton");
        // Null is passed where nothing stands in the way: the item can be given, or a copy can be
        // enchanted. For materials the test of EIC_KEEP comes first, and the recipe is considered
        // only if that test yields null.
        CGameUtility.SetButtonActive(m_ItemRegistration,
            state == EIC_REGISTRATION ? null
            : data.IsMaterial ? Needs.Materials(state == EIC_KEEP) ?? Needs.Materials(data.IsMakeable)
            : state == EIC_KEEP ? null
            : ItemMake.WhyNot(data.ItemIndex, data.ItemEnchant, "ERR_NO_ITEM"));
    }

    protected override void OnCreate()
    {
        m_ItemRegistration.Clicked.Add(OnClickItem);
        m_BaseImg.Clicked.Add(ShowItem);
        // m_Data is read at the click, so handlers attached once keep working when SetData brings
        // another candidate.
        m_ItemLocation.Clicked.Add(() => CUIItemMakeLocationPopup.Show(m_Data.ItemIndex));
    }

    private void OnClickItem()
    {
        if (m_Data.State == EIC_REGISTRATION)
        {
            Node.GetAbove<CUIItemCollectPopup>()!.SetItemRegistration(m_Data);
        }
        else if (m_Data.IsMaterial)
        {
            CUIItemMakePopup.OpenRecipe(m_Data.ItemIndex, m_Data.ItemEnchant, null);
        }
        else if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_ENCHANT) && m_Data.Item is { } item)
        {
            // The open page is noted before the enchant window opens, so that the callback given
            // to it can bring the player back to the same page.
            int page = Node.GetAbove<CUIItemCollect>()!.SelectViewID;
            CUIManager.s_Instance.OpenWindow<CUIEnchant>()?.SetEnchantItemSlot(item,
                () => CUIManager.s_Instance.OpenGroupWindow(UI_UID.ItemCollection, page));
        }
    }

    private void ShowItem()
    {
        if (m_Data.Item is { } item && CGameTable.ItemData.GetValue(m_Data.ItemIndex) is { } row)
        {
            CUIItemInfoWindow.GetWindow()?.OpenItemInfoPopup_SimpleRight(item, row, item.m_cPower, item.m_bSoulEnchant, item.m_cCnt);
        }
    }
}
