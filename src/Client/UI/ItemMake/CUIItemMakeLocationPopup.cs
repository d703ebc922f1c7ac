/*
 * Shows where one item can be had, as a list with a tab for each kind of source. Show opens the
 * window, and SetTargetItem stores the item, sets for each tab why it is off, if it is, and fills
 * the list for the first tab that is usable. The fill methods read the item's links from the game
 * table, add a row per source and finish with End. A row for a source item calls SetTargetItem
 * again, so the same window moves along a chain of items, while m_FirstItemIndex keeps the one to
 * go back to.
 */
using static Tiv.CUIItemMakeLocationPopupSlot;

namespace Tiv;

/// <summary>Where an item comes from: creatures, salvaging, shops and boxes. If it comes from another item, the player can look up that one as well.</summary>
[Window(UI_UID.ItemLocationPopup, "UI/ItemMakeMaterialLocation", Layer.Popup)]
internal sealed class CUIItemMakeLocationPopup : CUIPopup
{
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label _finders = null!;
    [Widget] private CUIListView m_scLocations = null!;
    [Widget] private Node m_goNoLocation = null!;
    [Widget] private Button m_btnBack = null!;
    [Widget] private UIButton m_btnInfoMake = null!;
    [Widget] private UIToggle m_btnInfoMonster = null!;
    [Widget] private UIToggle m_btnInfoDissolve = null!;
    [Widget] private UIToggle m_btnInfoBuy = null!;
    [Widget] private UIToggle m_btnInfoBox = null!;
    /// <summary>
    /// The item that the window started with. Zero means that none was set yet, so SetTargetItem
    /// fills it on the first call and leaves it alone on later ones.
    /// </summary>
    private uint m_FirstItemIndex;
    private uint m_ItemIndex;

    /// <summary>
    /// Built anew on each access, sorted by level. An item without links gives an empty list, so
    /// callers need no null check.
    /// </summary>
    private List<CGameTable.SItemGetLink> Links =>
        [.. (CGameTable.ItemGetLink.GetValue(m_ItemIndex) ?? []).OrderBy(static link => link.Level_Check)];
    /// <summary>
    /// The auction needs no link: a mark on the item itself is enough. An item that isn't in the
    /// table gives false.
    /// </summary>
    private bool ForAuction => CGameTable.ItemData.GetValue(m_ItemIndex) is { Auction_Check: true };

    /// <summary>The tabs. The first one with an entry is opened.</summary>
    private (UIToggle Tab, Action Fill)[] Tabs =>
    [
        (m_btnInfoMonster, SetLocationsMonster), (m_btnInfoDissolve, SetLocationsDisslove),
        (m_btnInfoBuy, SetLocationsShop), (m_btnInfoBox, SetLocationsBox),
    ];

    public static void Show(uint item) => CUIManager.s_Instance.OpenWindow<CUIItemMakeLocationPopup>()?.SetTargetItem(item);

    public void SetTargetItem(uint itemIndex)
    {
        m_ItemIndex = itemIndex;
        // If the player opens item 10 and goes on to 20 and then 30, this stays 10. The back
        // button then returns to 10 in one step, not to 20.
        m_FirstItemIndex = m_FirstItemIndex == 0 ? itemIndex : m_FirstItemIndex;
        CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(m_trItemSlot, "UI/BaseSlot")!;
        slot.ClearItem();
        slot.SetIcon(itemIndex, EEquipType.ET_None, 1, 0, false, false);
        CGameTable.SItemData? row = CGameTable.ItemData.GetValue(itemIndex);
        m_txtItemName.Text = row?.Name ?? "";
        List<CGameTable.SItemGetLink> links = Links;
        // Without a table row the comparison is null == false, which is false, so the label stays
        // hidden.
        _finders.Node.ActiveSelf = row?.IsUseClass() == false && links.Exists(IsDropped);
        _finders.Text = CLocalization.Format("Text_SourceOtherClass", CGameUtility.GetClassName(row?.UseClass ?? EUseClass.UC_COMMON));
        // Looked up with enchant 0, the same key that the button's handler passes to OpenRecipe.
        CGameUtility.SetButtonActive(m_btnInfoMake, Needs.That(CGameTable.ItemMake.IsKey(itemIndex, 0), "Text_ItemLocationMakeDisable"));
        m_btnBack.Node.ActiveSelf = m_FirstItemIndex != itemIndex;
        // The reasons must be set before a tab is picked below, since that choice goes by
        // Interactable.
        m_btnInfoMonster.WhyOff = Needs.That(links.Exists(IsDropped), "Text_ItemLocationMonsterDisable");
        m_btnInfoDissolve.WhyOff = Needs.That(links.Exists(static link => link.Dissolve_Check), "Text_ItemLocationDissolveDisable");
        m_btnInfoBuy.WhyOff = Needs.That(ForAuction || links.Exists(static link => link.Shop_Check), "Text_ItemLocationShopDisable");
        m_btnInfoBox.WhyOff = Needs.That(links.Exists(static link => link.Box_Check), "Text_ItemLocationBoxDisable");
        (UIToggle tab, Action fill) = Tabs.FirstOrDefault(static entry => entry.Tab.Interactable, Tabs[0]);
        // If no tab is usable, Tabs[0] is taken and its empty list brings up the hint. The list is
        // filled by a direct call, because it must follow the item even when the same tab was
        // already on.
        tab.SetQuietly(true);
        fill();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Array.ForEach(Tabs, static entry => OnTab(entry.Tab, entry.Fill));
        m_btnBack.Clicked.Add(() => SetTargetItem(m_FirstItemIndex));
        m_btnInfoMake.Clicked.Add(() =>
        {
            // A refusal leaves this window open.
            if (CMapManager.IsDeathTowerMap)
            {
                CNotice.Refuse(CLocalization.GetValue("Text_InCrossworld_Error_1"));
                return;
            }
            // Read before Close, so that the recipe doesn't depend on what closing does to the
            // field.
            uint item = m_ItemIndex;
            Close();
            CUIItemMakePopup.OpenRecipe(item, 0, null);
        });
    }

    private static void OnTab(Toggle tab, Action fill) => tab.Changed.Add(on =>
    {
        // Changed also reports a tab that goes off. Without this check, the tab being left would
        // fill the list as well.
        if (on)
        {
            fill();
        }
    });

    /// <summary>
    /// A link to a certain creature counts if both the creature and its map are in the tables.
    /// SetSlotMonster relies on this when it reads their names without a check. The two general
    /// types need no lookup, and an unknown type doesn't count.
    /// </summary>
    private static bool IsDropped(CGameTable.SItemGetLink link) => link.Sign_Type switch
    {
        CGameTable.ITEM_LINK_MONSTER_SIGN_TYPE_ALL or CGameTable.ITEM_LINK_MONSTER_SIGN_TYPE_BY_LEVEL => true,
        CGameTable.ITEM_LINK_MONSTER_SIGN_TYPE_DEFALUT =>
            CGameTable.MonsterData.IsKey(link.Drop_Monster) && CGameTable.MapData.IsKey(link.Batch_Map_ID),
        _ => false,
    };

    /// <summary>Lists the creatures that drop the item, and scrolls to the one nearest to the player's level.</summary>
    private void SetLocationsMonster()
    {
        m_scLocations.ReleaseAllObject();
        List<CGameTable.SItemGetLink> drops = Links.FindAll(IsDropped);
        drops.ForEach(link => Row().SetSlotMonster(link));
        // Rows and drops have the same order, so an index in one fits the other. With certain
        // creatures of level 10, 20 and 30 and a player of level 24, the distances are 14, 4 and
        // 6, which gives index 1. On a tie the first wins, which is the lower level because the
        // links are sorted.
        int nearest = drops.FindIndex(link =>
            link == drops
                .Where(static drop => drop.Sign_Type == CGameTable.ITEM_LINK_MONSTER_SIGN_TYPE_DEFALUT)
                .MinBy(static drop => Math.Abs(drop.Level_Check - CNetData.s_Instance.GetMyPlayerLevel())));
        End(nearest);
    }

    private void SetLocationsDisslove() =>
        SetSources(static link => link.Dissolve_Check, static link => (link.Dissolve_ITEM_ID, link.Dissolve_LocalName_Key));
    private void SetLocationsBox() =>
        SetSources(static link => link.Box_Check, static link => ((uint)link.Box_ItemID, link.Box_LocalName_Key));

    /// <summary>
    /// Links with the same item number are one source; where the number is 0, the name decides. The
    /// entries (5, A), (5, B), (0, C), (0, C) and (0, D) give three rows: 5, C and D.
    /// </summary>
    private void SetSources(Func<CGameTable.SItemGetLink, bool> which, Func<CGameTable.SItemGetLink, (uint Item, string Name)> source)
    {
        m_scLocations.ReleaseAllObject();
        IEnumerable<(uint Item, string Name)> sources = Links.Where(which)
            .Select(source)
            .DistinctBy(static entry => entry.Item != 0 ? $"{entry.Item}" : entry.Name);
        foreach ((uint item, string name) in sources)
        {
            Row().SetSlotSource(item, name, () => SetTargetItem(item));
        }
        End(0);
    }

    private void SetLocationsShop()
    {
        m_scLocations.ReleaseAllObject();
        List<CGameTable.SItemGetLink> links = Links.FindAll(static link => link.Shop_Check);
        if (ForAuction)
        {
            Row().SetSlotShop(ShopType.AUCTION, 0, m_ItemIndex);
        }
        // Several links can lead to the same store, so repeated numbers are dropped, and so are
        // those of zero or less. The two kinds of store are handled apart: a number that occurs in
        // both can give a row in each.
        foreach (int store in links.Select(static link => link.Shop_Store_ID).Where(static id => id > 0).Distinct())
        {
            Row().SetSlotShop(ShopType.SHOP, (uint)store, m_ItemIndex);
        }
        foreach (int store in links.Select(static link => link.Shop_NPC_Store_ID).Where(static id => id > 0).Distinct())
        {
            Row().SetSlotShop(ShopType.NPC_SHOP, (uint)store, m_ItemIndex);
        }
        End(0);
    }

    private CUIItemMakeLocationPopupSlot Row() => m_scLocations.AddObject<CUIItemMakeLocationPopupSlot>();

    /// <summary>
    /// Must run after the rows are added, since both the hint and the scrolling depend on them.
    /// </summary>
    private void End(int shown)
    {
        m_goNoLocation.ActiveSelf = m_scLocations.ListCount == 0;
        m_scLocations.ScrollToRow(shown);
    }
}

/// <summary>A source of the item: a creature, another item, or a shop.</summary>
internal sealed class CUIItemMakeLocationPopupSlot : CUIBase
{
    [Widget] private Picture m_iconShop = null!;
    [Widget] private Node m_trItem = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtLocationName = null!;
    [Widget] private Label m_txtLocationLevel = null!;
    [Widget] private Button m_btnGo = null!;
    /// <summary>
    /// Replaced whenever the row is filled. The button's handler is added once, in OnCreate, and
    /// reads this field on the click, so filling a row again doesn't stack up handlers.
    /// </summary>
    private Action? _go;

    public enum ShopType { NONE = -1, AUCTION, SHOP, NPC_SHOP }

    public void SetSlotMonster(CGameTable.SItemGetLink link)
    {
        string level = StringHelper.Level(link.Level_Check);
        (string name, string place) = link.Sign_Type switch
        {
            CGameTable.ITEM_LINK_MONSTER_SIGN_TYPE_ALL =>
                (CLocalization.GetValue("Text_AllMonsters"), CLocalization.GetValue("Text_AllArea")),
            CGameTable.ITEM_LINK_MONSTER_SIGN_TYPE_BY_LEVEL =>
                (CLocalization.GetValue("Text_AppliedMonsters"), CLocalization.GetValue("Text_AppliedArea")),
            _ => (CGameTable.MonsterData.GetValue(link.Drop_Monster).Name, CGameTable.MapData.GetValue(link.Batch_Map_ID).Name),
        };
        // For a certain creature the level is shown as it is; for the general types it is a lower
        // bound.
        Show(name, place,
            link.Sign_Type == CGameTable.ITEM_LINK_MONSTER_SIGN_TYPE_DEFALUT ? level : CLocalization.Format("Text_AndMoreThan", level),
            null, null);
    }

    /// <summary>If the source isn't an item, only its name is shown.</summary>
    public void SetSlotSource(uint item, string name, Action go)
    {
        bool known = CGameTable.ItemData.IsKey(item);
        Show(known ? CGameTable.ItemData.GetValue(item)!.Name : CGameTable.LocalName.GetValue(name), "", "", null, known ? go : null);
        // Must follow Show, which hides the item node.
        m_trItem.ActiveSelf = known;
        if (known)
        {
            CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(m_trItem, "UI/BaseSlot")!;
            slot.ClearItem();
            slot.SetIcon(item, EEquipType.ET_None, 1, 0, false, false);
        }
    }

    public void SetSlotShop(ShopType shop, uint store, uint item)
    {
        switch (shop)
        {
            case ShopType.NPC_SHOP when CGameTable.NpcStore.IsKey(store):
                CGameTable.SNpcStore row = CGameTable.NpcStore.GetValue(store);
                Show(row.Store_Name, "", "",
                    row.Store_Type == ENpcShopType.NST_HONOR ? "UI_Menu_Icon_Npc_Shop_Honor" : "UI_Menu_Icon_Npc_Shop_General", null);
                break;
            case ShopType.SHOP:
                // Settled when the row is filled, not on the click. A store without a table row
                // falls back to Money.
                EStoreCategory category = CGameTable.StoreData.GetValue(store) is { } goods
                    ? (EStoreCategory)goods.Category
                    : EStoreCategory.Money;
                Show(CLocalization.GetValue("Text_Shop"), "", "", "UI_Menu_Icon_Shop", () =>
                {
                    if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_SHOP, true))
                    {
                        CUIManager.s_Instance.GetCreateWindow<CUIStoreWindow>()?.Open(category);
                    }
                });
                break;
            case ShopType.AUCTION:
                Show(CLocalization.GetValue("Text_Exchange"), "", "", "UI_Menu_Icon_Exchange", () =>
                {
                    // The window closes if the search reports success, and otherwise stays open.
                    if (CUIAuctionWindow.Search(item))
                    {
                        CUIManager.s_Instance.CloseWindow(UI_UID.ItemLocationPopup);
                    }
                });
                break;
        }
    }

    protected override void OnCreate() => m_btnGo.Clicked.Add(() => _go?.Invoke());

    /// <summary>
    /// Sets every part of the row, so nothing is left of what it showed before. An empty place
    /// hides its label, and a null icon or action hides the picture or the button.
    /// </summary>
    private void Show(string name, string place, string level, string? icon, Action? go)
    {
        m_txtName.Text = name;
        m_txtLocationName.Text = place;
        m_txtLocationLevel.Text = level;
        _go = go;
        m_txtLocationName.Node.ActiveSelf = place.Length > 0;
        m_trItem.ActiveSelf = false;
        m_iconShop.Node.ActiveSelf = icon != null;
        m_iconShop.Sprite = icon == null ? null : CSpriteAtlas.GetIconSprite(icon);
        m_btnGo.Node.ActiveSelf = go != null;
    }
}
