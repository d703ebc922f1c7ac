/*
 * Lists the items that can fill one material slot of a force and lets the player give one. Open
 * stores the force and the slot, then OnDraw describes the item and makes a row for each entry
 * from Copies. Each entry's State compares its enchant level with the required one and decides
 * what its row offers: giving the item, enchanting it first, or only the reason why neither is
 * possible. Giving goes through Give, which checks for runes and asks before it sends the request.
 */
namespace Tiv;

/// <summary>What a force needs for its next level, and which of the player's items can be given.</summary>
internal sealed class CUIForcePromotionCollectPopup : CUIBase
{
    [Widget] private Button closeButton = null!;
    [Widget] private Button auctionButton = null!;
    [Widget] private Label nameText = null!;
    [Widget] private Label _about = null!;
    [Widget] private CUIListView scrollView = null!;

    private EForceType _force;
    private CUIForcePromotionMaterialSlot _place = null!;
    private uint collectItemIndex;

    private static CNetData Data => CNetData.s_Instance;

    public void Open(EForceType kind, CUIForcePromotionMaterialSlot place)
    {
        ACTIVE = true;
        _force = kind;
        _place = place;
        collectItemIndex = place.Shown;
        // Draws at once, because the rows must exist before the list can scroll to one. The fields
        // above have to be set first, as OnDraw reads them.
        OnDraw();
        int enchant = place.RequiredItemEnchantLevel;
        // scrolls to the first item that can be given
        scrollView.ScrollToRow(Copies(place.Items).FindIndex(own => own.State(enchant) == EICITEM_TYPE.EIC_REGISTRATION));
    }

    protected override void OnDraw()
    {
        // Local copies keep each row's action tied to the force and slot it was drawn for, even if
        // Open changes the fields later.
        EForceType kind = _force;
        int slot = _place.SlotIndex;
        int enchant = _place.RequiredItemEnchantLevel;
        auctionButton.Node.ActiveSelf = CGameTable.ItemData.GetValue(collectItemIndex) is { Auction_Check: true };
        nameText.Text = ItemMake.NameOf(collectItemIndex, enchant, soul: false);
        _about.Text = CGameTable.ItemData.GetValue(collectItemIndex) is { } row ? About(row, enchant) : "";
        scrollView.ReleaseAllObject();
        foreach (CUIForcePromotionCollectReplacementScrollData own in Copies(_place.Items))
        {
            // Item is not null when this action runs: a row uses it only in the state
            // EIC_REGISTRATION, which requires an item.
            scrollView.AddObject<CUIForcePromotionCollectReplacementScrollItem>().Show(own, enchant, () => Give(kind, slot, own.Item!));
        }
    }

    /// <summary>Gives an item to the force. Its runes have to be taken out first.</summary>
    private static void Give(EForceType kind, int slot, CNetData.CItemData item)
    {
        if (CGameUtility.HasRuneInEquipment(item))
        {
            // Only offers to take the runes out and then stops; the item is not given afterwards,
            // so the player has to choose it again.
            RuneUIUtility.ShowExportingMessage(() => CNetHandler.s_Instance.cs_rune_unequip_all_req(item.m_item_uid));
            return;
        }
        // For a stack the question says that one is given, not the whole stack.
        ForceQuestion.Ask(CLocalization.Format(item.m_cCnt > 1 ? "Text_ForceGiveOne" : "Text_ForceGive", ItemMake.NameOf(item)), () =>
            CNetHandler.s_Instance.cs_force_levelup_material_add_req(kind, slot, item.m_item_uid));
    }

    /// <summary>Describes the item: its kind, its class, its battle power and its effects.</summary>
    private static string About(CGameTable.SItemData row, int enchant)
    {
        bool gear = CGameUtility.IsEquipment(row.m_Index);
        string does = CGameUtility.ItemInfoToString(row.m_Index, enchant, [], 0);
        string[] facts =
        [
            .. gear ? [CLocalization.Format("Text_ItemInfo_Type", CLocalization.GetValue(row.Equip_Slot))] : Array.Empty<string>(),
            CLocalization.Pair("Text_Item_Use_Class", CGameUtility.GetClassName(row.m_UseClass)),
            .. gear
                ? [CLocalization.Format("Text_ItemInfo_BattlePower",
                    StringHelper.GroupSeparator(CGameUtility.GetItemPower(row.m_Index, enchant, 0)))]
                : Array.Empty<string>(),
        ];
        // An item without effects shows its description instead.
        return $"{string.Join(" · ", facts)}\n\n{(does.Length > 0 ? does : row.Description)}";
    }

    /// <summary>Lists the player's items that match. Items with a soul come last, and an item that the player doesn't have gets a row as well.</summary>
    internal static List<CUIForcePromotionCollectReplacementScrollData> Copies(List<uint> items)
    {
        // For items A and B, with two plain A, no plain B and one B with a soul, the rows are A,
        // A, B without an item, and B with a soul.
        List<CUIForcePromotionCollectReplacementScrollData> rows = [];
        foreach (uint item in items)
        {
            List<CNetData.CItemData> plain = Data.GetInvenAllItems(item, exceptSoulEnchant: true, CNetData.AnyEnchant).Items;
            rows.AddRange(plain.Select(own => new CUIForcePromotionCollectReplacementScrollData(item, own)));
            // Only plain items count here, so the empty row appears even if the player has the
            // item with a soul.
            if (plain.Count == 0)
            {
                rows.Add(new CUIForcePromotionCollectReplacementScrollData(item, null));
            }
        }
        rows.AddRange(items.SelectMany(
            static item => Data.GetInvenAllSoulItems(item, CNetData.AnyEnchant).Items,
            static (item, own) => new CUIForcePromotionCollectReplacementScrollData(item, own)));
        return rows;
    }

    protected override void OnCreate()
    {
        closeButton.Clicked.Add(() => ACTIVE = false);
        auctionButton.Clicked.Add(() => CUIAuctionWindow.Search(collectItemIndex));
    }
}

/// <param name="Item">Null if the player has no such item.</param>
internal sealed record CUIForcePromotionCollectReplacementScrollData(uint Index, CNetData.CItemData? Item)
{
    /// <summary>The enchant level has to match exactly. An item with a lower level can still be enchanted, one with a higher level can't be given.</summary>
    public EICITEM_TYPE State(int enchant) => Item == null || Item.m_cPower > enchant ? EICITEM_TYPE.EIC_NONE
        : Item.m_cPower == enchant ? EICITEM_TYPE.EIC_REGISTRATION : EICITEM_TYPE.EIC_KEEP;
}

/// <summary>
/// One row of the list. Show sets the texts and picks the button's action from the item's state,
/// while the click handlers are attached once and read _action and _index at the click, so the row
/// can be filled again.
/// </summary>
internal sealed class CUIForcePromotionCollectReplacementScrollItem : CUIBase
{
    [Widget] private Node _slot = null!;
    [Widget] private Label nameText = null!;
    [Widget] private Label stateText = null!;
    [Widget] private Button registrationButton = null!;
    [Widget] private Button locationButton = null!;
    private uint _index;
    private Action? _action;

    public void Show(CUIForcePromotionCollectReplacementScrollData own, int enchant, Action register)
    {
        // With a required level of 5, an item at 5 can be given, one at 3 leads to enchanting, and
        // one at 7 or a missing one turns the button off.
        EICITEM_TYPE state = own.State(enchant);
        _index = own.Index;
        // A missing item is shown at the required level and with a count of 0, so the player sees
        // what to look for.
        int level = own.Item?.m_cPower ?? enchant;
        CUISlotBase.CreateBase(_slot, own.Index, own.Item?.m_cCnt ?? 0, level, own.Item is { m_bSoulEnchant: not 0 });
        nameText.Text = ItemMake.NameOf(own.Index, level, own.Item is { m_bSoulEnchant: not 0 });
        stateText.Text = state switch
        {
            EICITEM_TYPE.EIC_KEEP => CLocalization.GetValue("Text_Item_Collection_Have"),
            EICITEM_TYPE.EIC_REGISTRATION => CLocalization.GetValue("Text_Item_Collection_Register"),
            _ => ItemMake.WhyNot(own.Index, enchant, "Text_ForceMissing"),
        };
        // Enchanting is handled by the force window above this row, so the row has to lie inside a
        // CUIForceWindow.
        _action = state == EICITEM_TYPE.EIC_REGISTRATION ? register : () => Node.GetAbove<CUIForceWindow>()!.Enchant(own.Item!);
        registrationButton.Node.Name = $"Choose {own.Index}";
        string choice = state == EICITEM_TYPE.EIC_KEEP ? "Text_EnchantButton" : "Text_ItemCollect_Selectbutton";
        registrationButton.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(choice);
        // A reason turns the button off and null leaves it on; the reason is the text already
        // shown as the state.
        CGameUtility.SetButtonActive(registrationButton, state == EICITEM_TYPE.EIC_NONE ? stateText.Text : null);
    }

    protected override void OnCreate()
    {
        registrationButton.Clicked.Add(() => _action?.Invoke());
        locationButton.Clicked.Add(() => CUIItemMakeLocationPopup.Show(_index));
    }
}
