/*
 * Draws the row of six icons under an item's details and answers taps on them. SetBottomEvent
 * registers the tap handlers and the texts of the rules; ShowBottomButtons or HideBottomButton
 * then stores the item and its table row, and marks each button as open or closed. The handlers
 * read those two fields when the tap comes, so they stay right for the next item without being
 * registered again. Whether a button is open is kept nowhere but in the line drawn through its
 * icon: Set writes it and IsOn reads it back. Hints are therefore worked out after the buttons are
 * set.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Six icons that say what can be done with an item, such as selling or storing it. A tap opens the right window or explains the rule.</summary>
internal sealed class CUIItemInfoBottomButton : CUIBase
{
    private const string OwnAuction = "UI_Icon_Inven_Popup03";
    private const string AllAuctions = "UI_Icon_Inven_Popup07";
    /// <summary>
    /// A soul stone's limit in HighestEnchant is grade * 5 + 5: grade 0 gives 5, grade 3 gives 20.
    /// </summary>
    private const uint StoneStep = 5;

    [Widget] private Button m_btnAuction = null!;
    [Widget] private Button m_btnTrade = null!;
    [Widget] private Button m_btnEnchantInfo = null!;
    [Widget] private Button m_btnWarehouse = null!;
    [Widget] private Button m_btnSell = null!;
    [Widget] private Button m_btnDrop = null!;
    [Widget] private Label m_txtEnchantInfo = null!;
    /// <summary>
    /// Null when only a table row is shown, without an item of the player. Taps then explain the
    /// rule and never start an action.
    /// </summary>
    private CNetData.CItemData? m_itemData;
    private CGameTable.SItemData? m_itemTableData;
    /// <summary>
    /// Filled by Tell and read by SetHints, so a button gets a hint only if it went through Tell.
    /// </summary>
    private readonly List<(Button Way, Func<string> Rule)> _ways = [];

    public CNetData.CItemData? ItemData => m_itemData;

    /// <summary>
    /// Must not be read while the table row is null. SetHints and the tap handler check that first;
    /// an action runs only with an item, which ShowBottomButtons stores together with its row.
    /// </summary>
    private CGameTable.SItemData Row => m_itemTableData!;
    private bool IsBound => m_itemData is { } item && (item.m_bBelong & CNetData.CItemData.SafeScrollUsed) != 0;
    private bool IsRune => CGameTable.RuneTableData.IsKey(Row.m_Index);

    /// <summary>Whether there is a highest enchant level. Other items have none, but may break.</summary>
    private bool HasLimit => IsRune || CGameUtility.IsSoulStone(Row.m_Index);

    /// <summary>
    /// Call this once for each instance: Tell adds to the click handlers and to the list, so a
    /// second call would make one tap act twice.
    /// </summary>
    public void SetBottomEvent()
    {
        // The flag for the world auction is asked first and has its own text; Auction_Check
        // decides only without it. Like the trade rule below, this reads the table and not the
        // button, so a locked item still gets the general rule of its kind.
        Tell(m_btnAuction,
            () => GetValue(Row.World_Auction_Check ? "Text_ItemInfo_WorldAuction_Enable" : Rule("Auction", Row.Auction_Check)), Offer);
        Tell(m_btnTrade, () => GetValue(Rule("Trade", Row.m_Personal_Trade_Check && !IsBound)), Send);
        Tell(m_btnEnchantInfo, EnchantRule);
        // This rule and the next two follow the button's present state, so for a locked or worn
        // item the warehouse and sell texts are the "Disable" ones.
        Tell(m_btnWarehouse, () => GetValue(Rule("Warehouse", IsOn(m_btnWarehouse))));
        Tell(m_btnSell, () => GetValue(Rule("Sell", IsOn(m_btnSell))));
        Tell(m_btnDrop, () => GetValue(Rule("Drop", IsOn(m_btnDrop))));
    }

    public void ShowBottomButtons(CGameTable.SItemData _itemTableData, CNetData.CItemData? _itemData)
    {
        (m_itemTableData, m_itemData) = (_itemTableData, _itemData);
        // A mere table row counts as free. An item of the player must be neither locked nor worn.
        bool free = _itemData is not { } item || (!item.m_blLock && !CUIItemInfo.IsWorn(item));
        // Auction and trade are also closed on the death tower map, but only for an item the
        // player has.
        bool travels = free && (_itemData == null || !CMapManager.IsDeathTowerMap);
        Icon(m_btnAuction).Sprite = CSpriteAtlas.GetIconSprite(_itemTableData.World_Auction_Check ? AllAuctions : OwnAuction);
        Set(m_btnAuction, travels && _itemTableData.Auction_Check);
        Set(m_btnTrade, travels && _itemTableData.m_Personal_Trade_Check && !IsBound);
        // These are the same three cases in which HighestEnchant gives a number. Change both
        // together, or the icon and its text will disagree.
        Set(m_btnEnchantInfo, _itemTableData.m_Enchant_Check || IsRune || CGameUtility.IsSoulStone(_itemTableData.m_Index));
        Set(m_btnWarehouse, free && _itemTableData.m_Warehouse_Check);
        // The pattern after "is" covers both null and the braces: a table row passes, and so does
        // an item with both values at 0. An item with m_cPower 3 can't be sold.
        Set(m_btnSell, free && _itemTableData.m_Sell_Check && _itemData is null or { m_cPower: 0, m_bSoulEnchant: 0 });
        // Depends on the table alone, so a lock or wearing the item doesn't change it.
        Set(m_btnDrop, _itemTableData.m_Dead_Drop);
        // Null and 0 differ here: null hides the number on the icon, while a safe level of 0 is
        // shown as 0.
        uint? most = HighestEnchant();
        m_txtEnchantInfo.Text = Format(HasLimit ? "Text_ItemWay_Most" : "Text_ItemWay_Safe", most ?? 0);
        m_txtEnchantInfo.Node.ActiveSelf = most != null;
        // Has to come last, because some of the rules read the state that the Set calls above have
        // just drawn.
        SetHints();
    }

    /// <summary>Shows that nothing can be done with the item at the moment. A tap explains the rule.</summary>
    public void HideBottomButton(CGameTable.SItemData? row)
    {
        (m_itemTableData, m_itemData) = (row, null);
        // The buttons are only drawn as closed. They still take taps, which explain the rule if
        // there is a row and do nothing if it is null.
        foreach (Button button in (ReadOnlySpan<Button>)[m_btnAuction, m_btnTrade, m_btnEnchantInfo, m_btnWarehouse, m_btnSell, m_btnDrop])
        {
            Set(button, false);
        }
        m_txtEnchantInfo.Node.ActiveSelf = false;
        SetHints();
    }

    /// <summary>
    /// Without a row the rules can't be evaluated, so the hints become empty.
    /// </summary>
    private void SetHints() => _ways.ForEach(way => way.Way.Hint = m_itemTableData == null ? "" : way.Rule());

    /// <summary>The parts of a button: its icon, the line through the icon, and its text.</summary>
    private static Picture Icon(Button button) => button.Node.Child(0).Get<Picture>()!;
    /// <summary>
    /// The icon is the first child of a button and this line the second; the layout has to keep
    /// that order.
    /// </summary>
    private static Node Stroke(Button button) => button.Node.Child(1);
    private static Label Word(Button button) => button.Node.GetBelow<Label>()!;
    private static bool IsOn(Button button) => !Stroke(button).ActiveSelf;
    /// <summary>
    /// Builds the key of a text: "Sell" with true gives Text_ItemInfo_Sell_Enable.
    /// </summary>
    private static string Rule(string way, bool open) => $"Text_ItemInfo_{way}_{(open ? "Enable" : "Disable")}";

    private static void Set(Button button, bool open)
    {
        Stroke(button).ActiveSelf = !open;
        Icon(button).Color = Theme.Current.Color(open ? "text.body" : "text.off");
        Word(button).Color = Theme.Current.Color(open ? "text.body" : "text.off");
    }

    /// <summary>
    /// Registers what a tap does. The action gets the item's uid and runs only if there is one and
    /// the button is open; otherwise the text appears as a tooltip at the icon. Without an action
    /// the tooltip is the only answer.
    /// </summary>
    private void Tell(Button button, Func<string> text, Action<ulong>? way = null)
    {
        button.Clicked.Add(() =>
        {
            if (way != null && m_itemData is { } item && IsOn(button))
            {
                way(item.m_item_uid);
            }
            else if (m_itemTableData != null)
            {
                CUIManager.s_Instance.ItemNameToolTip(text(), Icon(button).Box);
            }
        });
        _ways.Add((button, text));
    }

    private void Offer(ulong item)
    {
        if (CUIAuctionWindow.OpenPossibleCheck())
        {
            // The checks stop at the first that fails, so the message about the closed world
            // auction can appear only for an item that is allowed there. If any of them fails, the
            // item is offered with 0 instead of 1.
            bool everywhere = Row.World_Auction_Check
                && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_WORLD_AUCTION_REGISTER, showMsg: true)
                && CNetData.s_Instance.GetMyPlayerLevel() >= CGameTable.AuctionData.Open_Level_Inter;
            CUIManager.s_Instance.CloseAllActivePopup();
            CUIManager.s_Instance.GetCreateWindow<CUIAuctionWindow>()?.OpenRegistWindow(item, everywhere ? 1 : 0);
        }
    }

    private static void Send(ulong item)
    {
        // If the parcel window isn't available, nothing happens and the item's details stay open.
        if (CUIPostWindow.OpenParcels() is { } parcels)
        {
            CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
            parcels.OpenSendWindowWithItem(item);
        }
    }

    /// <summary>
    /// The highest enchant level: of soul stones it depends on the grade, of runes it is always the same. For other items it is the
    /// highest safe level; null if they can't be enchanted.
    /// </summary>
    private uint? HighestEnchant() =>
        CGameUtility.IsSoulStone(Row.m_Index) ? ((uint)Row.m_Grade * StoneStep) + StoneStep
        : IsRune ? (uint)CGameTable.GameConfig.Rune_MaxEnchant
        : Row.m_Enchant_Check ? Row.Enchant_Safe
        : null;

    /// <summary>
    /// Uses the same number as the icon. The key depends on whether that number is a hard limit or
    /// only the last safe level.
    /// </summary>
    private string EnchantRule() => HighestEnchant() is not { } most ? GetValue("Text_ItemInfo_Enchant_Disable")
        : Format(HasLimit ? "Text_ItemInfo_Enchant_Enable" : "Text_ItemInfo_Enchant_Enable_Safe", most);
}
