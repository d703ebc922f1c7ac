/*
 * Fills one row of a shop list and handles its clicks. One of the SetItem overloads puts in goods,
 * an item to buy back or an exchange offer; each sets the icon slot first and then calls
 * ShowPrice, which reads that slot. ShowLeftCount and SetSelect come after SetItem, because they
 * build on or replace what it set. The active state of the lock and sold-out nodes doubles as the
 * row's state: it decides whether the price of goods is visible and whether a click is passed to
 * an IShopCounter above the row.
 */
namespace Tiv;

/// <summary>A window with goods to choose from.</summary>
internal interface IShopCounter
{
    /// <summary>
    /// Called with a row that is neither locked nor sold out. The row finds its counter by
    /// searching upwards from its own node.
    /// </summary>
    void OnShopSlotClick(CUIShopSlot slot);
}

/// <summary>A row of a shop: goods, an item to buy back, or an offer of the exchange.</summary>
internal sealed class CUIShopSlot : CUIBase
{
    [Widget] private CUIItemSlot m_ItemSlot = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Picture m_imgPrice = null!;
    [Widget] private Label m_txtPrice = null!;
    [Widget] private Label m_txtInvenCount = null!;
    [Widget] private Label _gain = null!;
    [Widget] private Node m_imgSelect = null!;
    [Widget] private UIButton m_btnSlot = null!;
    [Widget] private UIButton m_btnDetail = null!;
    /// <summary>
    /// Active when the player level is too low as well as when the guild level is.
    /// </summary>
    [Widget] private Node m_goShopGuildLockGuildLevel = null!;
    [Widget] private Label m_txtLockGuildLevel = null!;
    [Widget] private Label m_txtItemSellLimitCount = null!;
    /// <summary>
    /// Not tied to guild shops: active once the purchase limit of the goods is used up.
    /// </summary>
    [Widget] private Node m_goShopGuildSoldOut = null!;
    [Widget] private Node m_goHaveSkill = null!;

    /// <summary>
    /// Reset to default for items to buy back and for offers, so its ids are 0 there.
    /// </summary>
    public CGameTable.SNpcStoreItem Goods { get; private set; }

    /// <summary>The item to buy back; 0 for goods.</summary>
    public ulong SoldUID { get; private set; }

    /// <summary>The offer of the exchange; null in other shops.</summary>
    public CUIItemChange.SItemChangeShop? Exchange { get; private set; }

    /// <summary>
    /// Taken from the item in the slot, else from the offer, else 0.
    /// </summary>
    private byte Soul => m_ItemSlot.ItemData?.m_bSoulEnchant ?? Exchange?.SoulEnchant ?? 0;

    public void SetItem(CGameTable.SNpcStoreItem goods, ShopTerms terms)
    {
        Goods = goods;
        SoldUID = 0;
        NAME = $"Product {goods.Store_Item_ID}";
        m_ItemSlot.SetIcon(goods.Item_Id, EEquipType.ET_None, goods.Item_Count, 0, false, false);
        Sprite? currency = goods.Money_Type == EPropertType.ITEM ? ThingIcon(goods.Money_ItemIndex) : Propert.ItemIcon(goods.Money_Type);
        ShowPrice(goods.Item_Id, currency, terms.Price(goods));
        // The guild level counts only in a guild shop; elsewhere Open_GuildLvLimit doesn't lock
        // the row.
        bool lacksGuild = terms.Store.Store_Type == ENpcShopType.NST_GUILDSHOP
            && CNetData.s_Instance.m_GuildMyData.m_nGuildLevel < goods.Open_GuildLvLimit;
        bool lacksLevel = CNetData.s_Instance.GetMyPlayerLevel() < goods.Open_PlayerLvLimit;
        m_goShopGuildLockGuildLevel.ActiveSelf = lacksGuild || lacksLevel;
        // If both levels are too low, the text names the player level; the guild level is named
        // once that is reached.
        m_txtLockGuildLevel.Text = lacksLevel
            ? CLocalization.Format("Text_Store_AndMoreThan", goods.Open_PlayerLvLimit)
            : $"{CLocalization.GetValue("Text_GuildLevel")}{goods.Open_GuildLvLimit}";
        // Marks a book whose skill the player already has. It is left off while the row is locked,
        // and it doesn't block the click.
        m_goHaveSkill.ActiveSelf = !m_goShopGuildLockGuildLevel.ActiveSelf
            && CGameTable.ItemData.GetValue(goods.Item_Id) is CGameTable.SItemDataConsumptionSpecial { m_Get_Skill_ID: not 0 } book
            && CNetData.s_Instance.m_dicSkillList.ContainsKey((uint)book.m_Get_Skill_ID);
        // Has to run after the lock is set, because it hides the price of locked goods.
        UpdateGoodsLimitCount();
    }

    /// <summary>An item to buy back. Only whole stacks can be bought back.</summary>
    public void SetItem(CNetData.CItemData sold, ShopTerms terms)
    {
        Goods = default;
        SoldUID = sold.m_item_uid;
        NAME = $"Sold {sold.m_item_index}";
        m_ItemSlot.SetItem(sold);
        CGameTable.SItemData? row = CGameTable.ItemData.GetValue(sold.m_item_index);
        int price = row?.Sell_Price ?? 0;
        // The fee is worked out for a single piece and then multiplied: 3 pieces at price 100 with
        // a fee of 5 show 315. Without a table row the price counts as 0 and the currency as gold.
        ShowPrice(sold.m_item_index, Propert.ItemIcon(row?.Sell_Moeny_Type ?? EPropertType.GOLD),
            sold.m_cCnt * (price + terms.ReturnFee(price)));
        // UpdateGoodsLimitCount isn't run for an item to buy back, so the states that it would set
        // are set here, including the price, which the row may have hidden for earlier goods.
        m_goShopGuildLockGuildLevel.ActiveSelf = m_goShopGuildSoldOut.ActiveSelf = m_goHaveSkill.ActiveSelf = false;
        m_txtItemSellLimitCount.Text = "";
        m_txtPrice.Node.Parent!.ActiveSelf = true;
    }

    public void SetItem(CUIItemChange.SItemChangeShop offer)
    {
        Goods = default;
        SoldUID = 0;
        // Set before ShowPrice, which reads it through Soul when the slot holds no item.
        Exchange = offer;
        NAME = $"Offer {offer.ItemIndex}";
        m_ItemSlot.SetIcon(offer.ItemIndex, EEquipType.ET_None, offer.ItemCount,
            offer.EnchantLevel, offer.SoulEnchant != 0, offer.ScrollCheck);
        ShowPrice(offer.ItemIndex, Propert.ItemIcon(EPropertType.DIA), offer.MoneyValue);
        m_goShopGuildLockGuildLevel.ActiveSelf = m_goShopGuildSoldOut.ActiveSelf = m_goHaveSkill.ActiveSelf = false;
        m_txtItemSellLimitCount.Text = "";
        // Comes after the limit text is emptied, so that the parent of both texts is hidden as
        // well.
        ShowLeftCount(false);
    }

    public void SetSelect(bool on) => m_imgSelect.ActiveSelf = on;

    public void ShowLeftCount(bool shown)
    {
        // An item to buy back shows no held count, even if the caller asks for it.
        m_txtInvenCount.Node.ActiveSelf = shown && SoldUID == 0;
        // without these texts, the name stands in the middle
        m_txtInvenCount.Node.Parent!.ActiveSelf = m_txtInvenCount.Node.ActiveSelf || m_txtItemSellLimitCount.Text.Length > 0;
        // runes aren't in the bag, so they are counted separately
        int held = CNetData.s_Instance.GetItemTotleCount(Goods.Item_Id, exceptLock: false)
            + CNetData.s_Instance.GetRuneCount(Goods.Item_Id);
        m_txtInvenCount.Text = CLocalization.Format("Text_Npcshop_Held", StringHelper.GroupSeparator(held));
    }

    /// <summary>How many of the goods the player can still buy today, this week or this month.</summary>
    private void UpdateGoodsLimitCount()
    {
        int bought = CNetData.s_Instance.m_cShopBuyLog.DicShopBuyLog.GetValueOrDefault((int)Goods.Store_Item_ID).m_nBuyCnt;
        string period = Goods.Reset_Type switch
        {
            ENpcShopResetType.NSRT_DAILY => "Text_Store_EveryDay",
            ENpcShopResetType.NSRT_WEEKLY => "Text_Store_EveryWeek",
            ENpcShopResetType.NSRT_MONTHLY => "Text_Store_EveryMonth",
            ENpcShopResetType.NSRT_UNLIMIT => "Text_Store_SeasonLimit",
            ENpcShopResetType.NSRT_LIMIT => "Text_Store_AllDay",
            _ => "",
        };
        // A limit of 0 or less means no limit, so there is no text. With 2 of 5 bought, the text
        // ends in "(2/5)", after the period if the reset type has one.
        m_txtItemSellLimitCount.Text = Goods.Goods_LimitCount <= 0
            ? ""
            : $"{(period.Length == 0 ? "" : CLocalization.GetValue(period) + ", ")}({bought}/{Goods.Goods_LimitCount})";
        // With a limit of 5, the row is sold out from the fifth purchase on.
        m_goShopGuildSoldOut.ActiveSelf = Goods.Goods_LimitCount > 0 && bought >= Goods.Goods_LimitCount;
        // the reason is shown in its place
        m_txtPrice.Node.Parent!.ActiveSelf = !m_goShopGuildSoldOut.ActiveSelf && !m_goShopGuildLockGuildLevel.ActiveSelf;
    }

    protected override void OnCreate()
    {
        m_ItemSlot.RemoveRaycast();
        m_btnSlot.Clicked.Add(() =>
        {
            // The nodes themselves are the condition, so hiding one of them also makes the row
            // clickable again.
            if (!m_goShopGuildSoldOut.ActiveSelf && !m_goShopGuildLockGuildLevel.ActiveSelf)
            {
                Node.GetAbove<IShopCounter>()?.OnShopSlotClick(this);
            }
        });
        m_btnDetail.Clicked.Add(() =>
        {
            if (CGameTable.ItemData.GetValue(m_ItemSlot.ItemIndex) is { } row)
            {
                CUIItemInfoWindow.GetWindow()?.OpenItemInfoPopup_SimpleCenter(m_ItemSlot.ItemData, row,
                    m_ItemSlot.ItemPower, Soul, m_ItemSlot.ItemCount);
            }
        });
    }

    private void ShowPrice(uint item, Sprite? currency, long price)
    {
        m_txtName.Text = CGameTable.ItemData.GetValue(item)?.Name ?? "";
        m_imgPrice.Sprite = currency;
        m_txtPrice.Text = StringHelper.GroupSeparator(price);
        // Where the slot holds no item, a temporary one with the same index, power and soul value
        // is built, since Gain needs an item to work from.
        CNetData.CItemData thing = m_ItemSlot.ItemData
            ?? new CNetData.CItemData { m_item_index = item, m_cPower = (short)m_ItemSlot.ItemPower, m_bSoulEnchant = Soul };
        _gain.Text = CUIItemInfo.Gain(thing);
        _gain.Node.ActiveSelf = _gain.Text.Length > 0;
        // Filling a row drops its selection, so callers select after SetItem.
        SetSelect(false);
    }

    /// <summary>
    /// Gives null for an item without a table row.
    /// </summary>
    public static Sprite? ThingIcon(uint item) =>
        CGameTable.ItemData.GetValue(item) is { } row ? CSpriteAtlas.GetItemSprite(row.m_Icon_Img) : null;
}
