/*
 * Lets the player pick a broken item and restore it with a slip. SetScrollItemIndex sets the slip,
 * prepares the tabs and asks the server for the list; OnListed then moves to a tab that has items
 * or closes the window. OnDraw fills the grid through Shown, which filters and sorts the broken
 * items kept in CNetData. Rows report taps through SelectItem or OnEventBaseSlotClick, and Ask
 * confirms the choice and sends the request. The slip type, the tab number and the selection are
 * the state that connects these steps.
 */
namespace Tiv;

/// <summary>Restores equipment that broke during enchanting, for a recovery slip. The kind of slip decides what can be restored.</summary>
[Window(UI_UID.RestoreItemPopup, "UI/ItemRecoverPopup", Layer.Popup)]
internal sealed class CUIRestoreItemPopup : CUIPopup
{
    /// <summary>For each kind of slip, its description and its tabs, each with the kind of items on it.</summary>
    private static readonly Dictionary<EItemSubType, (string Info, (string Label, Func<CGameTable.SItemData, bool> Holds)[] Tabs)>
        s_slips = new()
        {
            [EItemSubType.ICT_RESTORE_ITEM_SCROLL] = ("Text_RestoreItem_Info",
            [
                Type("IT_WEAPON", EItemType.IT_WEAPON),
                Type("IT_ARMOR", EItemType.IT_ARMOR),
                Type("IT_ACCESSORY", EItemType.IT_ACCESSORY),
            ]),
            [EItemSubType.ICT_RESTORE_CASHITEM_SCROLL] = ("Text_RestoreItem_Info_Cash",
            [
                Slot("IES_EARRING", EItemEquipSlot.IES_EARRING_R),
                Slot("IES_RING", EItemEquipSlot.IES_RING_R),
                Slot("IES_BRACELET", EItemEquipSlot.IES_BRACELET_R),
                Slot("IES_PENDANT", EItemEquipSlot.IES_PENDANT),
            ]),
            [EItemSubType.ICT_RESTORE_RELIC_SCROLL] = ("Text_RestoreItem_Info_Relic",
            [
                Slot("IES_RELIC", EItemEquipSlot.IES_RELIC),
                Slot("IES_HALLOW", EItemEquipSlot.IES_HALLOWS),
            ]),
            [EItemSubType.ICT_RESTORE_JEWEL_SCROLL] = ("Text_RestoreItem_Info_Jewel",
            [
                Slot("IES_BROACH", EItemEquipSlot.IES_BROACH),
                Slot("IES_TIARA", EItemEquipSlot.IES_TIARA),
                Slot("IES_TALISMAN", EItemEquipSlot.IES_TALISMAN),
            ]),
        };

    /// <summary>
    /// Needs at least as many toggles as the slip with the most tabs, which has four, because
    /// OnListed uses the tab number as an index here.
    /// </summary>
    [Widget] private UIToggle[] m_Toggles = [];
    [Widget] private Label m_Text_Info = null!;
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private Label m_txtEmpty = null!;
    [Widget] private UIButton m_btnRestoreItem = null!;
    private EItemSubType _mEItemSubType;
    private uint m_nScrollItemIndex;
    private int m_nSelectedTab;
    /// <summary>
    /// Must be an item on the current tab or null, so changing the tab, the slip or the list clears
    /// it.
    /// </summary>
    private CNetData.CItemData? _selected;

    /// <summary>
    /// Check a type with this before passing it to SetScrollItemIndex or Shown, which look it up
    /// directly and throw for an unknown type.
    /// </summary>
    public static bool Restores(EItemSubType type) => s_slips.ContainsKey(type);

    /// <summary>The broken items on a tab of a slip, the best first.</summary>
    public static List<CNetData.CItemData> Shown(IEnumerable<CNetData.CItemData> broken, EItemSubType slip, int tab) =>
    [
        .. broken.Select(static item => (Item: item, Row: CGameTable.ItemData.GetValue(item.m_item_index)))
            .Where(entry => entry.Row != null && s_slips[slip].Tabs[tab].Holds(entry.Row))
            .OrderByDescending(static entry => entry.Row!.m_Grade).ThenByDescending(static entry => entry.Item.m_cPower)
            .ThenByDescending(static entry => entry.Item.m_bSoulEnchant).ThenByDescending(static entry => entry.Row!.m_Index)
            .Select(static entry => entry.Item),
    ];

    public void SetScrollItemIndex(EItemSubType itemSubType, uint scrollItemIndex)
    {
        (_mEItemSubType, m_nScrollItemIndex) = (itemSubType, scrollItemIndex);
        m_Text_Info.Text = CLocalization.GetValue(s_slips[itemSubType].Info);
        (string Label, Func<CGameTable.SItemData, bool>)[] tabs = s_slips[itemSubType].Tabs;
        for (int i = 0; i < m_Toggles.Length; i++)
        {
            // Toggles without a tab are hidden: a relic slip has two tabs, so those from index 2
            // on disappear.
            m_Toggles[i].Node.ActiveSelf = i < tabs.Length;
            m_Toggles[i].Node.GetBelow<Label>()!.Text = i < tabs.Length ? CLocalization.GetValue(tabs[i].Label) : "";
            // The tab number is set directly below, so this doesn't depend on the toggle's
            // handler.
            m_Toggles[i].SetQuietly(i == 0);
        }
        (m_nSelectedTab, _selected) = (0, null);
        AskForList();
    }

    /// <summary>A tap on the picture shows the item's details and selects it.</summary>
    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // Reacts to pictures inside a row of this list whose item is in the table, and ignores
        // others.
        if (_slot.Node.GetAbove<CUIRestoreItemSlot>() is { } row && CGameTable.ItemData.GetValue(_slot.ItemIndex) is { } thing)
        {
            CUIItemInfoWindow.GetWindow()?.OpenItemInfoPopup(thing, _slot.ItemPower, _slot.ItemCount, row.Item.m_bSoulEnchant);
            // A second tap on the picture keeps the item selected, unlike the row's button, which
            // removes the selection.
            SelectItem(row.Item);
        }
    }

    /// <summary>Null for no item.</summary>
    public void SelectItem(CNetData.CItemData? item) => _selected = item;

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int i = 0; i < m_Toggles.Length; i++)
        {
            // A copy for each handler. They would otherwise share i, which equals the number of
            // toggles after the loop.
            int tab = i;
            m_Toggles[i].Changed.Add(on =>
            {
                // A change of tab can also switch off the previous toggle; that report must not
                // change the tab number.
                if (on)
                {
                    (m_nSelectedTab, _selected) = (tab, null);
                }
            });
        }
        m_btnRestoreItem.Clicked.Add(Ask);
        this.Hear(CNetHandler.s_Instance.BrokenItemsListed, OnListed);
        this.HearMissedNews(AskForList);
    }

    private static (string, Func<CGameTable.SItemData, bool>) Type(string label, EItemType type) => (label, row => row.m_Item_Type == type);
    /// <summary>
    /// Compares with one slot value, so rings, for example, are found by IES_RING_R in their table
    /// row.
    /// </summary>
    private static (string, Func<CGameTable.SItemData, bool>) Slot(string label, EItemEquipSlot slot) =>
        (label, row => row.Equip_Slot == slot);

    private void AskForList() => CNetHandler.s_Instance.cs_getrestore_enchant_item_list_req((int)m_nScrollItemIndex);

    /// <summary>Opens the first tab with a broken item, if the present one has none.</summary>
    /// <param name="items">Null after an item was restored, or if the server has refused.</param>
    private void OnListed(List<CNetData.CItemData>? items)
    {
        _selected = null;
        if (items == null)
        {
            Close();
        }
        else if (Shown(items, _mEItemSubType, m_nSelectedTab).Count == 0)
        {
            IEnumerable<int> tabs = Enumerable.Range(0, s_slips[_mEItemSubType].Tabs.Length);
            // Switching the toggle on lets its handler change the tab. If a cash slip finds only
            // broken rings, tab 0 for earrings is empty and tab 1 opens. If no tab has items,
            // FirstOrDefault gives 0 and the first tab shows the empty text.
            m_Toggles[tabs.FirstOrDefault(tab => Shown(items, _mEItemSubType, tab).Count > 0)].On = true;
        }
    }

    protected override void OnDraw()
    {
        m_scrollViewGrid.ReleaseAllObject();
        foreach (CNetData.CItemData item in Shown(CNetData.s_Instance.m_listRestoreItem, _mEItemSubType, m_nSelectedTab))
        {
            CUIRestoreItemSlot row = m_scrollViewGrid.AddObject<CUIRestoreItemSlot>();
            row.SetItem(item, this);
            row.Select = item == _selected;
        }
        m_txtEmpty.Node.ActiveSelf = m_scrollViewGrid.ListCount == 0;
        CGameUtility.SetButtonActive(m_btnRestoreItem, Needs.Choice(_selected != null));
    }

    private void Ask()
    {
        // The item is held in a local variable, so the question and the request mean the same item
        // even if the selection changes meanwhile.
        if (_selected is not { } wanted)
        {
            return;
        }
        string question = CLocalization.Format("msg_RestoreItem", ItemMake.NameOf(wanted));
        CMessageBox.ShowTwoButton(question, CLocalization.GetValue("RestoreButton"), CLocalization.GetValue("CancelButton"), answer =>
        {
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                return;
            }
            // Checked after the answer, because the inventory may fill up while the question is
            // open. The selection stays, so the player can make room and try again.
            if (CNetData.s_Instance.InventoryCurCount >= CNetData.s_Instance.InventoryMaxCount)
            {
                CNotice.Refuse(CLocalization.GetValue("Text_Inven_NotEnoughSpace"));
                return;
            }
            // Without a selection the button is refused at the next draw, so the same choice isn't
            // sent again by another tap.
            _selected = null;
            CNetHandler.s_Instance.cs_restore_enchant_item_req((int)m_nScrollItemIndex, (int)wanted.m_item_index);
        }, CLocalization.GetValue("Text_GameAlram"));
    }
}

/// <summary>
/// One row of the list. It keeps its item and the popup that it reports to, but leaves the decision
/// about the selection to the popup, which sets Select at each draw.
/// </summary>
internal sealed class CUIRestoreItemSlot : CUIBase
{
    [Widget] private UIButton m_SelectButton = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Node m_SelectFX = null!;
    private CUIRestoreItemPopup? _list;

    public CNetData.CItemData Item { get; private set; } = new();

    /// <summary>
    /// The highlight itself stores the state; there is no separate field that could differ from it.
    /// </summary>
    public bool Select
    {
        get => m_SelectFX.ActiveSelf;
        set => m_SelectFX.ActiveSelf = value;
    }

    public void SetItem(CNetData.CItemData item, CUIRestoreItemPopup list)
    {
        (Item, _list) = (item, list);
        m_txtItemName.Text = ItemMake.NameOf(item);
        // Taps on the picture go to the popup's OnEventBaseSlotClick, which finds this row again
        // from the picture's node.
        CUISlotBase.CreateBase(m_trItemSlot, item.m_item_index, item.m_cCnt, item.m_cPower, item.m_bSoulEnchant != 0)
            ?.SetSlotEvent(list, CUISlotBase.EventType.EvT_Inventory);
    }

    /// <summary>
    /// Select and Item are read at the tap, so one handler is enough even if SetItem later gives
    /// the row another item. A tap on the selected row passes null and so deselects it.
    /// </summary>
    protected override void OnCreate() => m_SelectButton.Clicked.Add(() => _list?.SelectItem(Select ? null : Item));
}
