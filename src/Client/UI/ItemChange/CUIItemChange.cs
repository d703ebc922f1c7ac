/*
 * Runs an exchange on two fields: _given, chosen in the bag, and _wanted, chosen among the offers.
 * Taps set them, and OnDraw derives the slots, offers, counts and price from them. Give drops
 * _wanted whenever _given is set, since the offers depend on what is given. Change checks the
 * choice and the Dia, asks first if the grade would fall, and sends the request. OnExchanged then
 * clears the choice and requests the counts again.
 */
using R3;

namespace Tiv;

/// <summary>
/// Exchanges an item, or runes of one kind, for another of the same group. What is given and wanted stands on the left, beside
/// the offers and the bag.
/// </summary>
[Window(UI_UID.ItemChange, "UI/NPCShop_ItemChange", Layer.Full)]
internal sealed class CUIItemChange : CUIWindow, IShopCounter
{
    private const int EquipmentTab = 1;
    private const char NoBreak = '\u00a0';

    /// <summary>A gap wide enough to show which number belongs to which name.</summary>
    private const string Between = "\u2003 ";

    [Widget] private Node m_trRight = null!;
    [Widget] private Effect m_Effect_Slot = null!;
    [Widget] private Label m_Text_Limit = null!;
    [Widget] private Label m_Text_Limit_Total = null!;
    [Widget] private Label m_Text_NeedDia = null!;
    [Widget] private Label m_Text_TopSlotName = null!;
    [Widget] private Label m_Text_BottomSlotName = null!;
    [Widget] private CUIItemSlot m_trTopSlot = null!;
    [Widget] private CUIItemSlot m_trBottomSlot = null!;
    [Widget] private CUIListView m_listView = null!;
    [Widget] private Label m_Obj_Notice = null!;
    [Widget] private UIButton m_btnChange = null!;
    [Widget] private UIButton m_btnDetail = null!;

    /// <summary>
    /// The exchanges used for each kind, replaced as a whole whenever the server tells them.
    /// </summary>
    private List<CNetData.CItemChangeCountInfo> m_ItemChangeCountList = [];
    private Given? _given;
    private SItemChangeShop? _wanted;
    /// <summary>
    /// Only passed on to the server with the exchange request.
    /// </summary>
    private uint m_nBatchIndex;

    /// <summary>An offer of the exchange. The item gets the same enchant level and soul as the one given for it.</summary>
    public readonly record struct SItemChangeShop(uint ItemIndex, int EnchantLevel, byte SoulEnchant,
        int ItemCount, int MoneyValue, bool ScrollCheck);

    /// <summary>What the player gives. Runes have no item data, only a count.</summary>
    private sealed record Given(uint Index, CNetData.CItemData? Item, int Count)
    {
        /// <summary>
        /// Missing item data marks runes. For an item the equip slot in its table row decides, with
        /// IES_NONE if there is no row.
        /// </summary>
        public int Type => Item == null
            ? ExchangeRules.Runes
            : ExchangeRules.KindOf(CGameTable.ItemData.GetValue(Index)?.Equip_Slot ?? EItemEquipSlot.IES_NONE);
        /// <summary>
        /// The enchant level of an item, but the grade of a rune.
        /// </summary>
        public int Level => Item?.m_cPower ?? CGameTable.RuneTableData.GetGradeFromRuneIndex(Index);
        public byte Soul => Item?.m_bSoulEnchant ?? 0;
        /// <summary>
        /// An item counts as held while the bag finds its uid, runes while the bag has at least the
        /// chosen number: 5 chosen with 4 left is no longer held. OnDraw drops a choice that fails
        /// this.
        /// </summary>
        public bool IsHeld => Item is { } item
            ? CNetData.s_Instance.GetInvenItemFromUID(item.m_item_uid) != null
            : CNetData.s_Instance.GetRuneCount(Index) >= Count;
        /// <summary>
        /// Tests a single flag within m_bBelong; the offers carry the result on as ScrollCheck.
        /// </summary>
        public bool WasSafe => Item is { } item && (item.m_bBelong & CNetData.CItemData.SafeScrollUsed) != 0;
    }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CUIInven? Bag => CUIManager.s_Instance.GetorCreateUIInven;
    /// <summary>
    /// The cast comes before the multiplication, so the product can't overflow an int: 50,000
    /// pieces at 50,000 make 2,500,000,000, above the int limit of 2,147,483,647. Without a wanted
    /// offer it is 0.
    /// </summary>
    private long NeedValue => _wanted is { } wanted ? (long)wanted.ItemCount * wanted.MoneyValue : 0;

    public void SetBatchIndex(uint batchIndex) => m_nBatchIndex = batchIndex;

    public int GetChangeItemCount(int type) =>
        ExchangeRules.Left(CGameTable.EventConfig, type, m_ItemChangeCountList.Find(used => used.nEquipSlot == type).nChaneCount);

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        CloseCards();
        switch (_type)
        {
            // A tap on the upper slot takes back both choices, a tap on the lower one only the
            // wanted offer.
            case CUISlotBase.EventType.Evt_ItemChange_Select: Give(null); break;
            case CUISlotBase.EventType.Evt_ItemChange_SelectChange: _wanted = null; break;
            case CUISlotBase.EventType.Evt_ItemChange_Rune when _slot.ItemIndex != 0: GiveRunes(_slot.ItemIndex, _slot.ItemCount); break;
            case CUISlotBase.EventType.EvT_Inventory when _slot.ItemData is { m_item_uid: not 0 } item:
                // An item that still has runes in it isn't taken. The message can lead to a
                // request that removes them, but _given stays as it was, so the player has to tap
                // the item again.
                if (CGameUtility.HasRuneInEquipment(item))
                {
                    RuneUIUtility.ShowExportingMessage(() => Net.cs_rune_unequip_all_req(item.m_item_uid));
                }
                else
                {
                    Give(new Given(item.m_item_index, item, item.m_cCnt));
                }
                break;
        }
    }

    public void OnShopSlotClick(CUIShopSlot slot) => _wanted = slot.Exchange;

    protected override void UIInitial()
    {
        base.UIInitial();
        m_trTopSlot.SetSlotEvent(this, CUISlotBase.EventType.Evt_ItemChange_Select);
        m_trBottomSlot.SetSlotEvent(this, CUISlotBase.EventType.Evt_ItemChange_SelectChange);
        m_trTopSlot.ShowTooltip = m_trBottomSlot.ShowTooltip = false;
        m_btnChange.Clicked.Add(Change);
        m_btnDetail.Clicked.Add(ShowDetails);
        this.Hear(Net.ExchangeCountsTold, counts => m_ItemChangeCountList = counts);
        this.Hear(Net.ItemsExchanged, OnExchanged);
        this.Hear(Net.ChoiceLost, () => Give(null));
        Broker.Receive<UniRxMessage.ChangedInventoryTab>().Subscribe(_ => OnTab()).EndWith(this);
    }

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            // A test that fits no item takes off the marks that ShowGiven set, before the bag is
            // closed.
            Bag?.MarkSlots(static _ => false);
            CUIInven.CloseInventory(this);
            return;
        }
        if (Bag is { } bag)
        {
            bag.SetParent(m_trRight, worldPositionStays: false);
            bag.Open(this, false);
            bag.SelectTab(EquipmentTab, true);
        }
        // Each showing starts without a choice and with a request for the current counts.
        Give(null);
        Net.cs_item_change_store_count_list_req();
    }

    private static void CloseCards()
    {
        if (CUIManager.s_Instance.IsVisible(UI_UID.ItemInfo))
        {
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        }
    }

    private void OnTab()
    {
        // The message about the tab goes out through the broker and not to this window in
        // particular, so it is ignored while the window is hidden.
        if (IsVisible)
        {
            Give(null);
        }
    }

    /// <summary>Asks how many runes to give, if there are several.</summary>
    private void GiveRunes(uint rune, int held)
    {
        // A single rune needs no question. A held count of 0 also gives 1 here, and OnDraw drops
        // it again if the bag has none.
        if (held <= 1)
        {
            Give(new Given(rune, null, 1));
        }
        else if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            string name = CGameTable.ItemData.GetValue(rune)?.Name ?? "";
            pad.AttachTextObject(Node, name, null, () => CNetData.s_Instance.GetRuneCount(rune), null, count =>
            {
                pad.Close();
                // The pad closes in either case, but a count of 0 leaves the earlier choice in
                // place.
                if (count > 0)
                {
                    Give(new Given(rune, null, (int)count));
                }
            }, "", "", blMinValueSkip: false);
            pad.SetHolder(held);
        }
    }

    /// <summary>
    /// Sets _given for the whole class. The wanted offer goes with the old choice because its
    /// level, count and price were worked out for that one. This also ends the effect that Exchange
    /// started.
    /// </summary>
    private void Give(Given? given)
    {
        (_given, _wanted) = (given, null);
        m_Effect_Slot.Node.ActiveSelf = false;
        m_listView.SetPosition(1);
    }

    protected override void OnDraw()
    {
        // The bag may have changed since the choice was made, so this check has to precede the
        // Show methods, which would otherwise present something no longer held.
        if (_given is { IsHeld: false })
        {
            Give(null);
        }
        // Has to run before ShowWanted, because it rebuilds the rows that ShowWanted then marks.
        ShowGiven(_given);
        ShowCounts();
        ShowWanted(_wanted);
    }

    private void ShowGiven(Given? given)
    {
        if (given == null)
        {
            m_trTopSlot.ClearItem();
        }
        else if (given.Item != null)
        {
            m_trTopSlot.SetItem(given.Item);
        }
        else
        {
            m_trTopSlot.SetIcon(given.Index, EEquipType.ET_None, given.Count, given.Level, false, false);
        }
        m_Text_TopSlotName.Text = CGameTable.ItemData.GetValue(given?.Index ?? 0)?.Name ?? "";
        if (Bag is { } bag)
        {
            // With runes or nothing given the left side is null and equals no uid, so no item is
            // marked. Runes are marked separately in the rune inventory.
            bag.MarkSlots(uid => given?.Item?.m_item_uid == uid);
            bag.RuneInventory.ClearAllSelectedIcon();
            if (given is { Item: null })
            {
                bag.RuneInventory.UpdateSelectItem(given.Index, true);
            }
        }
        m_listView.ReleaseAllObject();
        foreach (SItemChangeShop offer in Offers())
        {
            m_listView.AddObject<CUIShopSlot>().SetItem(offer);
        }
        m_Obj_Notice.Node.ActiveSelf = m_listView.ListCount == 0;
        // An empty list has two meanings: nothing has been given yet, or there is no offer for
        // what was given.
        m_Obj_Notice.Text = CLocalization.GetValue(given == null ? "Text_ItemChange_Notice" : "Text_ItemChange_Nothing");
    }

    private IEnumerable<SItemChangeShop> Offers()
    {
        // There are no offers without a choice, for something the source table doesn't list, or
        // for an item whose kind has no exchange left.
        if (_given is not { } given
            || !CGameTable.ItemChangeSourceList.IsKey(given.Index)
            || (given.Item != null && GetChangeItemCount(given.Type) < 1))
        {
            return [];
        }
        int family = CGameTable.ItemChangeSourceList.GetValue(given.Index).ItemChangeGroup;
        // One price serves all the offers, since it depends on what is given and not on the
        // target. It is the price of one piece; NeedValue multiplies it by the count.
        int price = ExchangeRules.Price(
            CGameTable.ItemChangeCost.GetKeyList().Select(CGameTable.ItemChangeCost.GetValue),
            family, given.Level, given.Soul != 0, given.Item == null);
        // Offers the other members of the group that have a row in the item table; equipment must
        // also pass IsUseClass. An item keeps the given level, while a rune shows the grade of the
        // target: an item at level 7 is offered at level 7.
        return from key in CGameTable.ItemChangeTargetList.GetKeyList()
               let target = CGameTable.ItemChangeTargetList.GetValue(key)
               where target.ItemIndex != given.Index && target.ItemChangeGroup == family
               where CGameTable.ItemData.GetValue(target.ItemIndex) is { } row && (given.Item == null || row.IsUseClass())
               let level = given.Item == null ? CGameTable.RuneTableData.GetGradeFromRuneIndex(target.ItemIndex) : given.Level
               select new SItemChangeShop(target.ItemIndex, level, given.Soul, given.Count, price, given.WasSafe);
    }

    private void ShowWanted(SItemChangeShop? wanted)
    {
        // Cleared first, so that nothing of an earlier offer remains when none is wanted.
        m_trBottomSlot.ClearItem();
        if (wanted is { } offer)
        {
            m_trBottomSlot.SetIcon(offer.ItemIndex, EEquipType.ET_None, offer.ItemCount,
                offer.EnchantLevel, offer.SoulEnchant != 0, offer.ScrollCheck);
        }
        m_Text_BottomSlotName.Text = CGameTable.ItemData.GetValue(wanted?.ItemIndex ?? 0)?.Name ?? "";
        CGameUtility.ShowPrice(m_Text_NeedDia, NeedValue, CNetData.s_Instance.m_PropertyData.Dia);
        foreach (Node row in m_listView.List)
        {
            CUIShopSlot slot = row.Get<CUIShopSlot>()!;
            // Offers are compared by value, so the mark finds its row even though ShowGiven has
            // just made new offer values.
            slot.SetSelect(wanted != null && slot.Exchange == wanted);
        }
        CGameUtility.SetButtonActive(m_btnChange, Needs.Choice(wanted != null));
        CGameUtility.SetButtonActive(m_btnDetail, Needs.Choice(_given != null));
    }

    /// <summary>Shows how many exchanges are left for each kind of item. The chosen kind is highlighted.</summary>
    private void ShowCounts()
    {
        // -1 stands for no choice, so that no kind is highlighted.
        int chosen = _given?.Type ?? -1;
        IEnumerable<string> counts = ExchangeRules.Kinds
            .Where(static kind => kind.Limit(CGameTable.EventConfig) != 0)
            .Select(kind =>
            {
                string colour = kind.Type == chosen ? "FFD100" : "808080";
                // Spaces within a name and its number become non-breaking, which leaves the gap
                // between two kinds as the place for a line break.
                return $"<color=#{colour}>{CLocalization.Pair(kind.Name, Amount(kind)).Replace(' ', NoBreak)}</color>";
            });
        m_Text_Limit_Total.Text = $"{CLocalization.GetValue("Text_ChangeItemUI_1_07")}\n" + string.Join(Between, counts);
        m_Text_Limit.Text = ExchangeRules.Kinds.FirstOrDefault(kind => kind.Type == chosen) is { } given
            ? CLocalization.Format(given.LeftText, Amount(given))
            : "";
    }

    /// <summary>
    /// ShowCounts leaves kinds with a limit of 0 out of the overall line, so the text for 0 appears
    /// only in the line about the chosen kind.
    /// </summary>
    private string Amount(ExchangeRules.Kind kind) => kind.Limit(CGameTable.EventConfig) switch
    {
        ExchangeRules.NoLimit => CLocalization.GetValue("Text_ChangeItemUI_1_05"),
        0 => CLocalization.GetValue("Text_ChangeItemUI_1_30"),
        _ => $"{GetChangeItemCount(kind.Type)}{CLocalization.GetValue("Text_ChangeItemUI_1_06")}",
    };

    private void Change()
    {
        CloseCards();
        if (_given is not { } given || _wanted is not { } wanted)
        {
            return;
        }
        // Compares the whole price, not that of one piece: 3 pieces at 100 need 300.
        if (CNetData.s_Instance.m_PropertyData.Dia < NeedValue)
        {
            CMessageBox.Show(CLocalization.GetValue("Text_ChangeItemUI_Error_4"));
            return;
        }
        // An equal or higher grade is exchanged at once. Only a lower one, such as grade 2 for
        // grade 3, needs the player's consent, with both names and the cost shown.
        if (CGameUtility.GetItemGrade(given.Index) <= CGameUtility.GetItemGrade(wanted.ItemIndex))
        {
            Exchange();
            return;
        }
        string? givenName = CGameTable.ItemData.GetValue(given.Index)?.Name;
        string? wantedName = CGameTable.ItemData.GetValue(wanted.ItemIndex)?.Name;
        CMessageBox.CostShow(CLocalization.Format("Text_ItemChange_Worse", givenName, wantedName),
            CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, NeedValue, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Exchange();
                }
            });

        // Uses the values captured when the button was tapped, so the request matches what the
        // question named even if the fields change while the box is open.
        void Exchange()
        {
            m_Effect_Slot.Node.ActiveSelf = true;
            // Runes have no uid, so 0 is sent for them and given.Index tells which rune is meant.
            Net.AskAndWait(() =>
                Net.cs_item_change_store_req(given.Item?.m_item_uid ?? 0, wanted.ItemIndex, wanted.ItemCount, m_nBatchIndex, given.Index));
        }
    }

    private void OnExchanged(Protocol.ErrorCode result)
    {
        if (IsVisible)
        {
            // Done for any result, so the effect ends and the choice is cleared after a refusal
            // too.
            Give(null);
            Net.cs_item_change_store_count_list_req();
        }
    }

    /// <summary>Shows the details of the given item and, beside them, those of the wanted one.</summary>
    private void ShowDetails()
    {
        // Without the window, a choice or a table row for the given item, nothing opens.
        if (CUIItemInfoWindow.GetWindow() is not { } window
            || _given is not { } given
            || CGameTable.ItemData.GetValue(given.Index) is not { } row)
        {
            return;
        }
        bool runes = given.Item == null;
        if (runes)
        {
            window.OpenRuneItemInfo_Left(given.Index);
        }
        else
        {
            window.OpenItemInfoLeft(row, given.Level, given.Soul, given.WasSafe, given.Count);
        }
        window.HideButtons_ItemChange((int)CUIItemInfo.EItemInfoPosition.LEFT);
        // With no wanted offer only the left card is shown.
        if (_wanted is not { } wanted || CGameTable.ItemData.GetValue(wanted.ItemIndex) is not { } other)
        {
            return;
        }
        if (runes)
        {
            window.OpenRuneItemInfo(wanted.ItemIndex);
        }
        else
        {
            window.OpenItemInfoCenter(other, wanted.EnchantLevel, wanted.SoulEnchant, wanted.ScrollCheck, wanted.ItemCount);
        }
        window.HideButtons_ItemChange((int)CUIItemInfo.EItemInfoPosition.CENTER);
    }
}
