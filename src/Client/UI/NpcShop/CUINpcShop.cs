/*
 * Runs a shop from its opening to the finished trade. SetNpcShop stores the shop's terms, opens
 * the window and asks for the taxes; OnDraw shows nothing new until ResNpcShopTax has received
 * them. Taps on goods fill _buying, while taps on items in the bag or on sold items fill _selling,
 * and IsSelling decides which of the two trays is drawn and traded. The buy button sends the tray
 * to the server, and _wait holds back further trades until the answer arrives. A successful answer
 * empties the tray, a refusal leaves it filled.
 */
using static Tiv.ENpcShopType;

namespace Tiv;

/// <summary>A shop that sells, buys or both. The goods stand on the left, the player's bag on the right, and between them the tray with the next trade.</summary>
[Window(UI_UID.Shop_Npc, "UI/NPCShop_General", Layer.Full,
    Content = [ContentDefine.CONTENT_NPC_GENERAL, ContentDefine.CONTENT_NPC_SELL,
        ContentDefine.CONTENT_NPC_GUILDSHOP, ContentDefine.CONTENT_NPC_GUILDRACESHOP])]
internal sealed partial class CUINpcShop : CUIWindow, IInvenFilter, IShopCounter
{
    /// <summary>The kinds of shops that sell goods.</summary>
    private static readonly HashSet<ENpcShopType> s_sells =
        [NST_GENERAL, NST_GUILDSHOP, NST_EVENT, NST_HONOR, NST_COLOSSEUM, NST_CROSSWORLD, NST_SEASONDUNGEON, NST_SEASONCOIN, NST_REDGEM];

    private static readonly HashSet<ENpcShopType> s_renews = [NST_GUILDSHOP, NST_EVENT, NST_COLOSSEUM, NST_SEASONDUNGEON, NST_SEASONCOIN];

    /// <summary>The shop where players stock up. Except for potions, its goods can be added by the thousand.</summary>
    public const uint PotionStore = 99901;
    private const int Thousand = 1000;
    private const string ShowsHeldKey = "Shop_ShowsHeld";
    /// <summary>
    /// These are values of Store_Item_ID, not of Item_Id, which the trays use to find goods.
    /// </summary>
    private static readonly uint[] s_potions = [99901001, 99901002];

    private readonly BuyTray _buying = new();
    private readonly SellTray _selling = new();

    [Widget] private Label m_txtWindowName = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private Label m_txtTax = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private Label m_txtPrice = null!;
    [Widget] private Label m_txtPriceTitle = null!;

    /// <summary>The currency of the price, unless it is gold.</summary>
    [Widget] private Label m_txtCoin = null!;
    [Widget] private Picture m_imgPrice = null!;
    [Widget] private KeeperPanel m_Keeper = null!;
    [Widget] private CUIShopList m_shopList = null!;
    [Widget] private UIToggle m_btnShowCount = null!;
    [Widget] private UIButton m_btnAdd10 = null!;
    [Widget] private UIButton m_btnAdd100 = null!;
    [Widget] private UIButton m_btnAddMax = null!;
    [Widget] private UIButton m_btnBuyOrSell = null!;
    [Widget] private List<CUIItemSlot> m_reserveSlots = [];
    [Widget] private Node m_trRight = null!;
    [Widget] private Node m_goChangeMode = null!;
    [Widget] private Label m_txtChangeMode = null!;
    [Widget] private Node m_goEmptyNotice = null!;
    [Widget] private PropertyComponent m_propOther = null!;
    /// <summary>
    /// Holds zero taxes from SetNpcShop until ResNpcShopTax replaces it and hands the result to
    /// both trays.
    /// </summary>
    private ShopTerms _terms;
    private uint _batchIndex;
    private readonly AnswerWait _wait;

    /// <summary>True once the server has told the taxes, so that the prices are known.</summary>
    private bool _taxed;

    public CUINpcShop() => _wait = new AnswerWait(this);

    public ENpcShopType NpcShopType => _terms.Store.Store_Type;

    /// <summary>True if the tray holds items to sell, not goods to buy.</summary>
    private bool IsSelling => NpcShopType == NST_SELL || (NpcShopType == NST_REDGEM && _selling.Entries.Count > 0);

    private IEnumerable<CGameTable.SNpcStoreItem> Goods => s_sells.Contains(NpcShopType) ? CUIShopList.GoodsOf(_terms.Store) : [];
    /// <summary>
    /// If nothing is selected or the shop has no such goods, Find returns a default value. Callers
    /// recognise it by an Item_Id of 0.
    /// </summary>
    private CGameTable.SNpcStoreItem Chosen =>
        (CGameTable.NpcStoreItem.GetValue(_terms.Store.Store_ID) ?? []).Find(goods => goods.Item_Id == _buying.Selected);
    private bool GoesByThousand =>
        _terms.Store.Store_ID == PotionStore && Chosen is { Item_Id: not 0 } goods && !s_potions.Contains(goods.Store_Item_ID);

    public bool VisibleCheck(CNetData.CItemData _item, int _nTab) => CUIInven.SetShopInventoryFilter(NpcShopType, _item);

    /// <summary>Opens the shop. Its goods are shown once the server has told the taxes.</summary>
    public void SetNpcShop(uint batchIndex, uint storeID, CGameTable.SNpcData keeper)
    {
        // An unknown shop is ignored before any state changes, so a window that is already open
        // keeps its shop.
        if (!CGameTable.NpcStore.IsKey(storeID))
        {
            return;
        }
        _batchIndex = batchIndex;
        // Must be set before Open and AskForTax: the filter of the bag reads the shop's type from
        // the terms, and the tax request reads its type and ID.
        _terms = new ShopTerms(CGameTable.NpcStore.GetValue(storeID), 0, 0);
        _taxed = false;
        _selling.Sold.Clear();
        Open();
        m_Keeper.Show(keeper);
        AskForTax();
    }

    /// <summary>
    /// Counts single items, not units: 3 units of goods with an Item_Count of 10 make 30.
    /// </summary>
    public long InBasket(uint thing) => _buying.Entries.Where(entry => entry.Goods.Item_Id == thing).Sum(static entry => entry.Things);

    public void OnShopSlotClick(CUIShopSlot slot)
    {
        // Only an item that was sold before has a SoldUID, so this tells buying back from buying.
        if (slot.SoldUID != 0)
        {
            ChangeMode(selling: false);
            // The request to buy back names items without counts, so no number is chosen here and
            // the largest one is passed.
            _selling.Add(slot.SoldUID, int.MaxValue);
        }
        else
        {
            // In a red gem shop IsSelling depends on whether this tray has entries, so emptying it
            // turns the window back to buying.
            _selling.Clear();
            // Selected before adding, so that the goods stay chosen for the buttons with larger
            // numbers even if the tray refuses this one.
            _buying.Selected = slot.Goods.Item_Id;
            _buying.Add(slot.Goods, 1);
        }
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_blLong)
        {
            return;
        }
        if (_type == CUISlotBase.EventType.Evt_NpcShop_Reserve)
        {
            // The slot's position equals the place in the tray, because ShowTray fills the slots
            // in the same order. When buying, a place is one stack, so RemoveAt takes away that
            // stack and not all units of the goods.
            int place = m_reserveSlots.IndexOf((CUIItemSlot)_slot);
            if (IsSelling)
            {
                _selling.RemoveAt(place);
            }
            else
            {
                _buying.RemoveAt(place);
            }
        }
        else if (NpcShopType is NST_SELL or NST_REDGEM && _slot.ItemData is { m_item_uid: not 0 } item)
        {
            // Reached only in shops that take items, and only for a slot whose item has a UID. The
            // goods to buy are dropped first, as the tray on screen shows either goods or items.
            _buying.Clear();
            ChangeMode(selling: true);
            _selling.Add(item.m_item_uid, 1);
        }
        else if (_slot.ItemData != null)
        {
            // An empty slot gets no message.
            CNotice.Refuse(CLocalization.GetValue("Text_Shop_BuysNothing"));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_reserveSlots.ForEach(slot => slot.SetSlotEvent(this, CUISlotBase.EventType.Evt_NpcShop_Reserve));
        m_btnShowCount.Changed.Add(static on => Preferences.Current.Set(ShowsHeldKey, on ? 1 : 0));
        m_btnAdd10.Clicked.Add(() => AddReserveItem(10));
        m_btnAdd100.Clicked.Add(() => AddReserveItem(100));
        m_btnAddMax.Clicked.Add(() => AddReserveItem(GoesByThousand ? Thousand : BuyTray.Most));
        m_btnBuyOrSell.Clicked.Add(OnInteractiveBuyOrSell);
        CNetHandler net = CNetHandler.s_Instance;
        this.Hear(net.ShopTaxTold, ResNpcShopTax);
        this.Hear(net.ShopBought, ResNpcShopBuy);
        this.Hear(net.ShopSold, ResNpcShopSell);
        this.Hear(net.SoldItemsListed, ResReBuyItemList);
        this.Hear(net.SoldItemsBack, ResNpcShopSellWithdraw);
        this.Hear(net.ChoiceLost, () =>
        {
            _buying.Clear();
            _selling.Clear();
        });
        // After missed news the window asks again for what it may lack: the taxes if they never
        // came, otherwise the list of sold items.
        this.HearMissedNews(() =>
        {
            if (_taxed)
            {
                AskForSold();
            }
            else
            {
                AskForTax();
            }
        });
    }

    protected override void OnVisible(bool visible)
    {
        // Runs both on showing and on hiding, so each visit starts with empty trays and in selling
        // mode, even if the last one ended with buying back.
        _buying.Clear();
        _selling.Change(selling: true);
        if (visible)
        {
            m_goChangeMode.ActiveSelf = false;
            m_btnShowCount.SetQuietly(Preferences.Current.Get(ShowsHeldKey, 1) == 1);
            if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
            {
                // The bag is a window of its own that is placed inside this one. It gets this shop
                // as its filter, and CloseInventory must release it when the shop is hidden.
                bag.SetParent(m_trRight, worldPositionStays: false);
                bag.Open(this, false);
            }
        }
        else
        {
            // An answer may still be due. If the wait went on, Send would ignore trades after the
            // window is shown again.
            _wait.End();
            CUIInven.CloseInventory(this);
        }
    }

    protected override void OnDraw()
    {
        // Until then the terms hold zero taxes, and the prices drawn would be wrong.
        if (!_taxed)
        {
            return;
        }
        string local = CLocalization.Format("Text_NpcShopTax", _terms.LocalTax);
        // The commission is divided by 1000 for display: 2500 becomes 2.5. Without a commission
        // only the local tax is named.
        m_txtTax.Text = _terms.Commission == 0
            ? local
            : $"{CLocalization.Format("Text_NpcShopCommission", StringHelper.DecimalPlace(_terms.Commission * 0.001f, 3))} {local}";
        m_txtTax.Node.ActiveSelf = NpcShopType is NST_GENERAL or NST_HONOR or NST_SELL;
        m_txtRemainTime.Node.Parent!.ActiveSelf = s_renews.Contains(NpcShopType);
        TimeSpan left = TimeSpan.FromSeconds((int)GameTimer.MorningFiveHourEndContentsRemainTime());
        m_txtRemainTime.Text = CLocalization.Pair("Text_Guild_RemainTime", StringHelper.SpanFormat(left, 1, 3));
        string name = NpcShopType switch
        {
            NST_SELL => "Text_ShopName_Sell",
            NST_GUILDSHOP => "Text_ShopName_Guild",
            _ => "Text_ShopName_General",
        };
        // A name of the shop's own comes before the general one for its type.
        m_txtWindowName.Text = _terms.Store.Store_Name is { Length: > 0 } own ? own : CLocalization.GetValue(name);
        m_txtTitle.Text = CLocalization.GetValue(NpcShopType == NST_SELL ? "Text_ShopName_SellList" : "Text_ShopName_List");
        m_btnShowCount.Node.Parent!.ActiveSelf = NpcShopType != NST_SELL;
        m_goEmptyNotice.ActiveSelf = NpcShopType == NST_SELL && _selling.Sold.Count == 0;
        ShowGoods();
        ShowTray();
        ShowPrice();
    }

    private void ShowGoods()
    {
        // Filled only while buying back, when several sold items can be highlighted at once. When
        // buying, only the goods tapped last are.
        HashSet<ulong> back = IsSelling && !_selling.IsSelling ? [.. _selling.Entries.Select(static entry => entry.m_lItemUID)] : [];
        m_shopList.Show(_terms, Goods, NpcShopType == NST_SELL ? _selling.Sold.Values : [], m_btnShowCount.On,
            slot => slot.SoldUID != 0 ? back.Contains(slot.SoldUID) : !IsSelling && slot.Goods.Item_Id == _buying.Selected);
    }

    private void ResNpcShopTax(ShopTax tax)
    {
        _wait.End();
        _terms = _terms with { Commission = tax.Commission, LocalTax = tax.Local };
        // Both trays compute prices from their own Terms, so they need the new ones before
        // anything is drawn.
        _buying.Terms = _selling.Terms = _terms;
        _taxed = true;
        m_shopList.Begin();
        EPropertType other = _terms.Store.Visible_Money_Type;
        // Gold and NONE need no extra display of the currency.
        m_propOther.ACTIVE = other is not (EPropertType.NONE or EPropertType.GOLD);
        m_propOther.SetProperty(other);
        AskForSold();
    }

    private void AskForTax() =>
        _wait.For(() =>
            CNetHandler.s_Instance.cs_shop_tax_req(CMapManager.s_Instance.MapID, _terms.Store.Store_ID, NpcShopType == NST_SELL ? 1 : 0));

    /// <summary>
    /// Does nothing in shops of other types, so callers needn't check. It is called once the taxes
    /// are known and again after each answer to a sale.
    /// </summary>
    private void AskForSold()
    {
        if (NpcShopType == NST_SELL)
        {
            CNetHandler.s_Instance.cs_shop_rebuy_item_list_req();
        }
    }

    private void AddReserveItem(int count)
    {
        // Counts what the tray holds of the selected thing. After one tap, "+100" adds 99 and
        // makes 100; pressed again, it finds 100 and adds the full 100, which makes 200.
        int there = IsSelling ? _selling.Entries.Where(entry => entry.m_lItemUID == _selling.Selected).Sum(static entry => entry.m_nItemCnt)
            : _buying.Entries.Where(entry => entry.Goods.Item_Id == _buying.Selected).Sum(static entry => entry.nCount);
        // Most must be passed on unchanged, because BuyTray.Add recognises it by its exact value.
        // One less would count as an ordinary number and be refused for lack of space.
        if (there == 1 && count != BuyTray.Most)
        {
            count--; // the tap that selected the goods has already added one, and "+100" means a hundred in all
        }
        if (IsSelling)
        {
            _selling.Add(_selling.Selected, count);
        }
        else if (Chosen is { Item_Id: not 0 } goods)
        {
            _buying.Add(goods, count);
        }
    }

    private void ShowTray()
    {
        // One of the two lists is always empty, so the loop below can test them in turn without
        // mixing items and goods.
        List<CNetData.CItemSimpleDataUID> things = IsSelling ? _selling.Entries : [];
        List<(BuyTray.ReserveInfo Entry, int Count)> goods = IsSelling ? [] : _buying.Places();
        // For goods the last place is highlighted, since that is where the partly filled stack
        // lies: 250 units in stacks of 100 fill places with 100, 100 and 50, and the third is
        // marked. If nothing matches, the index is -1 and no slot is marked.
        int chosen = IsSelling
            ? things.FindIndex(entry => entry.m_lItemUID == _selling.Selected)
            : goods.FindLastIndex(place => place.Entry.Goods.Item_Id == _buying.Selected);
        for (int place = 0; place < m_reserveSlots.Count; place++)
        {
            CUIItemSlot slot = m_reserveSlots[place];
            if (place < things.Count)
            {
                slot.SetItem(_selling.Find(things[place].m_lItemUID)!);
                slot.SetIconCount(things[place].m_nItemCnt);
            }
            else if (place < goods.Count)
            {
                // The slot may still hold an item from an earlier sale, and SetIcon below only
                // gets an ID and a count.
                slot.ClearItem();
                (BuyTray.ReserveInfo entry, int count) = goods[place];
                slot.SetIcon(entry.Goods.Item_Id, EEquipType.ET_None, count * entry.Goods.Item_Count, 0, false, false);
            }
            else
            {
                slot.ClearItem();
            }
            slot.SetSelect(place == chosen);
        }
        // Marks items in the bag only while they are to be sold. In other cases the test fails for
        // each UID, which removes old marks.
        CUIInven.Present?.MarkSlots(uid => _selling.IsSelling && things.Exists(entry => entry.m_lItemUID == uid));
    }

    private void ShowPrice()
    {
        bool back = IsSelling && !_selling.IsSelling;
        // Larger numbers are only offered if something in the shop can be stacked. Shops outside
        // s_sells have no goods to check, so they offer them except while buying back.
        bool stacks = !s_sells.Contains(NpcShopType)
            || Goods.Any(static goods => CGameTable.ItemData.GetValue(goods.Item_Id) is { Stack_Count: > 1 });
        m_btnAdd10.Node.Parent!.ActiveSelf = stacks && !back;
        bool any = IsSelling ? _selling.Entries.Count > 0 : _buying.Entries.Count > 0;
        // Decides which currency is shown. With an empty tray the shop's first goods stand in, so
        // that the price has an icon before anything is chosen.
        CGameTable.SNpcStoreItem first = _buying.Entries.Count > 0
            ? _buying.Entries[0].Goods
            : (CGameTable.NpcStoreItem.GetValue(_terms.Store.Store_ID) ?? []).FirstOrDefault();
        if (_terms.Store.Visible_Money_Type == EPropertType.ITEM)
        {
            string about = CGameTable.ItemData.GetValue(first.Money_ItemIndex) is { } money ? $"{money.Name}\n{money.Description}" : "";
            m_propOther.ShowThing(about, CUIShopSlot.ThingIcon(first.Money_ItemIndex), BuyTray.Held(first));
        }
        long total = IsSelling ? _selling.Total : _buying.Total;
        m_imgPrice.Sprite = IsSelling ? Propert.ItemIcon(NpcShopType == NST_REDGEM ? EPropertType.REDGEM : EPropertType.GOLD)
            : first.Money_Type == EPropertType.ITEM ? CUIShopSlot.ThingIcon(first.Money_ItemIndex) : Propert.ItemIcon(first.Money_Type);
        m_txtPrice.Text = StringHelper.GroupSeparator(total);
        m_txtCoin.Node.ActiveSelf = !IsSelling && first.Money_Type != EPropertType.GOLD;
        m_txtCoin.Text = first.Money_Type == EPropertType.ITEM
            ? CGameTable.ItemData.GetValue(first.Money_ItemIndex)?.Name ?? ""
            : Propert.Name(first.Money_Type);
        // Buying back is paid in gold. For goods this only colours the price, while the button
        // relies on WhyNotPay, which adds up each currency separately.
        bool lacks = back ? total > CNetData.s_Instance.m_PropertyData.Gold : !IsSelling && any && total > BuyTray.Held(first);
        m_txtPrice.Color = lacks ? Theme.Current.Color("bad") : Color.White;
        m_txtPriceTitle.Text = CLocalization.GetValue(back ? "Text_SellWithdraw_Price" : IsSelling ? "Text_Sell_Price" : "Text_Buy_Price");
        string action = back ? "Text_SellWithdraw" : IsSelling ? "Text_Sell" : "Text_Buy";
        m_btnBuyOrSell.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(action);
        // Uses the same test as the button's click handler, so that the label and the number added
        // agree.
        m_btnAddMax.Node.GetBelow<Label>()!.Text = GoesByThousand ? "+1000" : CLocalization.GetValue("Text_Max");
        bool tooDear = !IsSelling && first.Money_Type == EPropertType.SEASON_COIN
            && total > CGameTable.GameConfig.SeasonMoney_BuyCost_Limit;
        // The first reason that isn't null disables the button and is the one given: an empty
        // tray, then a trade still waiting, then lack of money, then the limit for season coins.
        // Selling needs no money, so it skips that step.
        CGameUtility.SetButtonActive(m_btnBuyOrSell,
            Needs.Choice(any)
            ?? Needs.Ready(!_wait.Waits)
            ?? (back ? Needs.Gold(!lacks) : IsSelling ? null : WhyNotPay)
            ?? Needs.That(!tooDear, "Need_SmallerBasket"));
        // Asks for a selection, not for a filled tray: goods that were tapped but refused can
        // still be added in another number.
        bool chosen = IsSelling ? _selling.Selected != 0 : Chosen.Item_Id != 0;
        foreach (UIButton more in (ReadOnlySpan<UIButton>)[m_btnAdd10, m_btnAdd100, m_btnAddMax])
        {
            CGameUtility.SetButtonActive(more, Needs.Choice(chosen));
        }
    }
}
