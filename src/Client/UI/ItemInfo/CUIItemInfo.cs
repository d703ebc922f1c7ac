using static Tiv.EItemType;

namespace Tiv;

/// <summary>
/// A panel with all details about one thing: an item of the player or any other, an offer of the auction, a pet's orb, or a
/// rune. The method that was called last decides which buttons it has.
/// </summary>
internal sealed partial class CUIItemInfo : CUIBase
{
    private const string SlotTemplate = "UI/ItemSlot";
    private const string m_strEnchant = "ffd700";
    private const string m_strUpper = "32ff32";
    private const string m_strLower = "ff3232";
    private const int SingleSlot = -1;

    [Widget] private Node m_goSingleSlot = null!;
    [Widget] private Node m_goDualSlot = null!;
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Node m_trItemSlotA = null!;
    [Widget] private Node m_trItemSlotB = null!;

    /// <summary>The player's item; null for things that are only looked at.</summary>
    private CNetData.CItemData? itemData;
    private CUIItemSlot? m_slotItem;
    private CGameTable.SItemData? m_itemTableData;
    private ulong m_lItemUID;
    private int m_nItemPower;
    private short m_wRegrant;

    /// <summary>The item's random effects. For orbs, the orb's own effect comes first.</summary>
    private List<uint> m_listRandomEffIDs = [];

    // Used when the panel shows two items of the player.
    private int m_nCurrentItemSlotPosition = SingleSlot;
    private ulong m_uLeft;
    private ulong m_uRight;

    public enum EItemInfoPosition { NONE = -1, LEFT, CENTER, RIGHT }

    public EItemInfoPosition m_ePosition { get; set; } = EItemInfoPosition.NONE;

    /// <summary>Called once when the player closes the panel with its button.</summary>
    public Action? FuncClose { get; set; }

    public bool IsEquiped => ItemData is { } item && Me.EquipItem.ContainsKey(item.m_item_uid);

    public CNetData.CItemData? ItemData
    {
        get => Data.GetInvenItemFromUID(m_lItemUID) ?? itemData;
        set => itemData = value;
    }

    private static CNetData Data => CNetData.s_Instance;
    private static CNetData.CPlayerGameData Me => Data.m_MyPlayer;

    /// <summary>Places the panel in the middle of the screen instead of in a column.</summary>
    public void StandFree()
    {
        UIBox panel = Node.Get<UIBox>()!;
        panel.High = Length.Content;
        panel.SetAnchors(new Vector2(0, 0.5f), new Vector2(1, 0.5f));
    }

    /// <summary>Shows an item that the player doesn't have. It is compared with the worn one if the player could wear it.</summary>
    public void SetItemInfo(CGameTable.SItemData? itemData, int nLevel, byte soulEnchantGrade, bool blScrollCheck, int nCount)
    {
        Forget();
        Fill(itemData, nLevel, soulEnchantGrade, blScrollCheck, nCount, itemData?.IsUseClass() == true);
    }

    public void SetItemInfo(CNetData.CItemData itemData)
    {
        ShowOneSlot();
        Remember(itemData);
        UpdateItemInfo();
    }

    /// <summary>Shows such an item at a certain place of the screen.</summary>
    public void SetItemInfo_Pos(CGameTable.SItemData itemData, int nLevel,
        byte soulEnchantGrade, bool blScrollCheck, int nCount, bool blCompare, Vector2 vPos)
    {
        Forget();
        Node.Get<UIBox>()!.Offset = vPos;
        Fill(itemData, nLevel, soulEnchantGrade, blScrollCheck, nCount, blCompare);
    }

    /// <summary>Shows an item at a certain place of the screen. For an item of the player, its random effects and runes are shown, too.</summary>
    public void SetItemInfo_PosSimple(CNetData.CItemData? itemData, CGameTable.SItemData item,
        int nLevel, byte soulEnchantGrade, bool blScrollCheck, int nCount, bool blCompare, Vector2 vPos)
    {
        Forget();
        if (itemData != null)
        {
            Remember(itemData);
        }
        Node.Get<UIBox>()!.Offset = vPos;
        Fill(item, nLevel, soulEnchantGrade, blScrollCheck, nCount, blCompare);
        if (itemData != null)
        {
            m_slotItem?.SetRuneSlotIcon(itemData);
        }
    }

    /// <summary>Updates the text after the player's item has changed.</summary>
    public void UpdateItemInfo()
    {
        ACTIVE = true;
        if (ItemData is { } item && CGameTable.ItemData.GetValue(item.m_item_index) is { } row)
        {
            Fill(row, item.m_cPower, item.m_bSoulEnchant, IsSafe(item), item.m_cCnt, row.IsUseClass());
        }
    }

    /// <summary>Shows two items of the player in one panel. One of them is described.</summary>
    public void SetItemInfoByUID(ulong uLeft, ulong uRight, int nPosition)
    {
        if (uLeft == 0 || uRight == 0)
        {
            ShowOneSlot();
            if (Data.GetInvenItemFromUID(uLeft != 0 ? uLeft : uRight) is { } only)
            {
                SetItemInfo(only);
            }
            return;
        }
        ACTIVE = true;
        m_uLeft = uLeft;
        m_uRight = uRight;
        m_nCurrentItemSlotPosition = nPosition;
        (m_goSingleSlot.ActiveSelf, m_goDualSlot.ActiveSelf) = (false, true);
        (Node main, Node small) = nPosition == 0 ? (m_trItemSlotA, m_trItemSlotB) : (m_trItemSlotB, m_trItemSlotA);
        if (Data.GetInvenItemFromUID(nPosition == 0 ? uRight : uLeft) is { } other)
        {
            SlotFor(small, CUISlotBase.EventType.Evt_ItemInfo_SlotChange)
                ?.SetIcon(other.m_item_index, EEquipType.ET_Equipped, 1, other.m_cPower, other.m_bSoulEnchant != 0, IsSafe(other));
        }
        m_slotItem = SlotFor(main, CUISlotBase.EventType.Evt_ItemInfo_SlotChange);
        main.Index = main.Parent!.ChildCount - 1;
        if (Data.GetInvenItemFromUID(nPosition == 0 ? uLeft : uRight) is { } item)
        {
            Remember(item);
            UpdateItemInfo();
        }
    }

    public void SwitchItemInfo()
    {
        if (m_nCurrentItemSlotPosition != SingleSlot)
        {
            SetItemInfoByUID(m_uLeft, m_uRight, 1 - m_nCurrentItemSlotPosition);
            CUIItemInfoWindow.GetWindow()?.RefreshMainItem();
        }
    }

    protected override void OnCreate()
    {
        m_infoSetItem.ACTIVE = false;
        SetEvent();
        m_btnBottom.SetBottomEvent();
        this.Hear(CNetHandler.s_Instance.ItemLockAnswered, OnLockAnswer);
    }

    protected override void OnDraw()
    {
        CGameUtility.SetButtonActive(m_btnBuy, Needs.That(IsOnSale, "ERR_NOT_SALE")
            ?? Needs.That(!AuctionMarket.IsMine(m_lAuctionUID), "ERR_AUCTION_CANT_BUY_MINE"));
        if (_isRuneOfBag)
        {
            m_slotItem?.SetIconCount(Data.GetRuneCount(m_itemTableData!.m_Index));
        }
    }

    protected override void OnShown()
    {
        CGameUtility.SetButtonActive(m_btnLock, null);
        CUIManager.s_Instance.GetWindow(UI_UID.ItemNoticeBoard)?.OnCloseButton(); // the open board belongs to another item
        FitHeight(); // the text may have been set before the panel had a size
    }

    protected override void OnHidden()
    {
        FuncClose = null;
        m_lAuctionUID = 0;
        m_nAuctionPrice = 0;
        m_lItemUID = 0;
        m_nCurrentItemSlotPosition = SingleSlot;
    }

    private static bool IsSafe(CNetData.CItemData item) => (item.m_bBelong & CNetData.CItemData.SafeScrollUsed) != 0;

    /// <summary>All effects of an item. For orbs, the orb's own comes before the random ones.</summary>
    public static List<uint> EffectsOf(uint index, IEnumerable<uint> drawn) =>
        CGameTable.ItemData.GetValueItemPetOrb(index) is { } orb
            ? [orb.UniqueEffectId, .. drawn.Where(static effect => effect != 0)]
            : [.. drawn];

    private static CUIItemSlot? SlotFor(Node holder, CUISlotBase.EventType type = CUISlotBase.EventType.EvT_None)
    {
        CUIItemSlot? slot = CUIUtile.GetSlotPool<CUIItemSlot>(holder, SlotTemplate);
        slot?.Initialize().ClearItem();
        slot?.SetSlotEvent(type == CUISlotBase.EventType.EvT_None ? null : CUIItemInfoWindow.GetWindow(), type);
        return slot;
    }

    private void Remember(CNetData.CItemData item)
    {
        itemData = item;
        m_lItemUID = item.m_item_uid;
        m_listRandomEffIDs = EffectsOf(item.m_item_index, item.m_nEffectIDX);
        m_wRegrant = item.m_cRegrant;
        _isRuneOfBag = false;
    }

    /// <summary>Forgets the last item, so that no button acts on it.</summary>
    private void Forget()
    {
        ShowOneSlot();
        itemData = null;
        m_lItemUID = 0;
        m_listRandomEffIDs = [];
        m_wRegrant = 0;
        _isRuneOfBag = false;
    }

    private void ShowOneSlot()
    {
        m_nCurrentItemSlotPosition = SingleSlot;
        m_lAuctionUID = 0;
        _offer = null;
        m_goSingleSlot.ActiveSelf = true;
        m_goDualSlot.ActiveSelf = false;
        m_goPetOrbSlot.ActiveSelf = false;
    }

    private void Fill(CGameTable.SItemData? row, int level, byte soul, bool safe, int count, bool compare)
    {
        ACTIVE = true;
        (m_itemTableData, m_nItemPower) = (row, level);
        if (row == null)
        {
            return;
        }
        if (m_listRandomEffIDs.Count == 0)
        {
            m_listRandomEffIDs = EffectsOf(row.m_Index, []); // an orb always has its own effect
        }
        if (m_nCurrentItemSlotPosition == SingleSlot)
        {
            m_slotItem = SlotFor(m_trItemSlot);
        }
        ShowEquipWIndowButtons(row, level, count, soul != 0, safe);
        if (CUIManager.s_Instance.IsVisible(UI_UID.ItemMake) && SetOf(row) != 0)
        {
            m_infoSetItem.SetData(row);
        }
        else
        {
            m_infoSetItem.ACTIVE = false;
        }
        ShowItemInfo(level, soul, compare);
    }

    /// <summary>Number of the set that an armour, jewellery or relic belongs to; 0 for none.</summary>
    private static uint SetOf(CGameTable.SItemData row) => row switch
    {
        { m_Item_Type: IT_ARMOR } => (row as CGameTable.SItemDataEquip)?.m_Set_Group_Id ?? 0,
        { m_Item_Type: IT_ACCESSORY or IT_RELIC } => (row as CGameTable.SItemDataAccessory)?.m_Set_Group_Id ?? 0,
        _ => 0,
    };
}
