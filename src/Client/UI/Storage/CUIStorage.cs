/*
 * Collects items in a tray, held as unique IDs with piece counts, and sends the tray to the server
 * as one deposit or withdrawal. A click on a bag or storage slot first sets the mode, and a change
 * of mode empties the tray, since its contents belong to one direction. SetStorage must supply the
 * batch index, which accompanies the list, sort, deposit and withdraw requests. The server's
 * answers come back through the subscriptions made in UIInitial, which empty the tray, move the
 * list or close the window.
 */
namespace Tiv;

/// <summary>
/// The items that the player has left with a storekeeper. The tray holds either items of the bag that will be stored, or stored
/// items that will be taken out.
/// </summary>
[Window(UI_UID.Storage, "UI/StorageWindow", Layer.Full, Content = [ContentDefine.CONTENT_NPC_STORAGE])]
internal sealed partial class CUIStorage : CUIWindow
{
    private const int StorageHorizontalCount = 5;
    private const int MaxReserveSlotCount = BuyTray.MaxReserveSlot;
    private const float BannerTime = 2;
    private const float SortPause = 5;

    /// <summary>The items in the tray, and how many pieces of each.</summary>
    private readonly OrderedDictionary<ulong, int> _reserved = [];

    [Widget] private KeeperPanel m_Keeper = null!;
    [Widget] private Node m_trRight = null!;
    [Widget] private List<Node> m_listDepositMode = [];
    [Widget] private List<Node> m_listWithdrawMode = [];
    [Widget] private Label m_txtStorageCount = null!;
    [Widget] private UIButton m_btnSort = null!;
    [Widget] private ScrollArea m_scStorage = null!;
    [Widget] private List<CUIItemSlot> m_reserveSlots = [];
    [Widget] private UIButton m_btnDeposit = null!;
    [Widget] private UIButton m_btnWithdraw = null!;
    [Widget] private Label m_txtWithdrawCost = null!;
    [Widget] private Node m_goModeChange = null!;
    [Widget] private Label m_txtModeChange = null!;
    [Widget] private UIButton m_btnLock = null!;

    /// <summary>The tabs: everything, equipment, consumables, and the rest.</summary>
    [Widget] private List<UIToggle> m_listTabButton = [];
    /// <summary>
    /// The direction the tray is meant for. It is set to Deposit whenever the window is shown, and
    /// ChangeMode alters it after that.
    /// </summary>
    private EStorageType _storageType;
    private int _selectedTab;
    private uint _batchIndex;

    private enum EStorageType { Deposit, Withdraw }

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>The items in the tray, without those that were used up or moved in the meantime.</summary>
    private List<CReserveInfo> Reserved => [.. _reserved
        .Where(entry => Find(entry.Key) != null)
        .Select(entry => new CReserveInfo(Find(entry.Key)!, Math.Min(entry.Value, Find(entry.Key)!.m_cCnt)))];

    /// <summary>
    /// Count is capped at the pieces the item still has: 10 pieces reserved from a stack that has
    /// shrunk to 7 give 7.
    /// </summary>
    private sealed record CReserveInfo(CNetData.CItemData Item, int Count);

    /// <summary>Opens the storage. Its contents are requested only once on each map; after that, the server's answers keep them up to date.</summary>
    public void SetStorage(uint batchIndex, CGameTable.SNpcData keeper)
    {
        // Stored first, because the requests read this field when they are sent.
        _batchIndex = batchIndex;
        Open();
        m_Keeper.Show(keeper);
        AskForShelves();
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // The mode is settled before the checks below, so a long click or a click on an empty slot
        // also changes it and empties the tray. A click in the tray itself leaves the mode alone.
        if (_type == CUISlotBase.EventType.EvT_Inventory)
        {
            ChangeMode(EStorageType.Deposit);
        }
        else if (_type == CUISlotBase.EventType.Evt_Storage_Item)
        {
            ChangeMode(EStorageType.Withdraw);
        }
        if (_blLong || _slot.ItemData is not { m_item_uid: not 0 } item)
        {
            return;
        }
        if (_type == CUISlotBase.EventType.Evt_Storage_Reserve)
        {
            // Takes the item out of the tray with all its reserved pieces, not one by one.
            _reserved.Remove(item.m_item_uid);
        }
        else if (_type == CUISlotBase.EventType.EvT_Inventory && CGameUtility.HasRuneInEquipment(item))
        {
            // An item with runes isn't put in the tray here. The message gets a callback that asks
            // the server to remove the runes, and the item needs another click afterwards.
            RuneUIUtility.ShowExportingMessage(() => CNetHandler.s_Instance.cs_rune_unequip_all_req(item.m_item_uid));
        }
        else
        {
            CheckNAddReserveItem(item);
        }
    }

    private void AskForShelves()
    {
        // This runs at each opening and again through HearMissedNews, so the flag is what prevents
        // a second request for a list that is already there.
        if (!Data.m_blSetStorageList)
        {
            CNetHandler.s_Instance.AskAndWait(() => CNetHandler.s_Instance.cs_warehouse_list_req(_batchIndex));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.HearMissedNews(AskForShelves);
        m_reserveSlots.ForEach(slot => slot.SetSlotEvent(this, CUISlotBase.EventType.Evt_Storage_Reserve));
        for (int tab = 0; tab < m_listTabButton.Count; tab++)
        {
            // The handler needs its own copy. A for loop has one variable for all its rounds, so
            // with four tabs each handler would otherwise select tab 4.
            int chosen = tab;
            m_listTabButton[tab].Changed.Add(on =>
            {
                // The tab that is switched off reports a change too, and only the one switched on
                // may set the selection.
                if (on)
                {
                    _selectedTab = chosen;
                    m_scStorage.Place = Vector2.UnitY;
                }
            });
        }
        m_btnSort.Clicked.Add(Sort);
        m_btnDeposit.Clicked.Add(() => Send(CNetHandler.s_Instance.cs_warehouse_deposit_req));
        m_btnWithdraw.Clicked.Add(() => Send(CNetHandler.s_Instance.cs_warehouse_withdraw_req));
        m_btnLock.Clicked.Add(OfferExpansion);
        this.Hear(CNetHandler.s_Instance.StorageListed, listed =>
        {
            if (!listed)
            {
                Close();
            }
        });
        this.Hear(CNetHandler.s_Instance.StorageMoved, _reserved.Clear);
        this.Hear(CNetHandler.s_Instance.ChoiceLost, _reserved.Clear);
        this.Hear(CNetHandler.s_Instance.StorageExpanded, _ => m_scStorage.Place = default);
    }

    protected override void OnVisible(bool visible)
    {
        // Runs both on showing and on hiding, so no reservation outlives a visit.
        _reserved.Clear();
        if (!visible)
        {
            CUIInven.CloseInventory(this);
            return;
        }
        if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(m_trRight, worldPositionStays: false);
            bag.Open(this, false);
        }
        // Set directly and not through ChangeMode, which would show the banner on opening. The
        // next line hides a banner left from an earlier visit.
        _storageType = EStorageType.Deposit;
        m_goModeChange.ActiveSelf = false;
    }

    private void ChangeMode(EStorageType mode)
    {
        // Each click on a bag or storage slot comes through here. Without this return, a second
        // item of the same kind of click would empty the tray again.
        if (_storageType == mode)
        {
            return;
        }
        _storageType = mode;
        _reserved.Clear();
        m_goModeChange.ActiveSelf = true;
        m_txtModeChange.Text = CLocalization.GetValue(mode == EStorageType.Deposit ? "Text_ChangeDespositMode" : "Text_ChangeWithdrawMode");
        // Drops the timer of an earlier change. With changes at 0 and 1.5, the old timer would
        // hide the new banner at 2, after only 0.5; now it stays until 3.5.
        CancelCalls(HideBanner);
        CallAfter(BannerTime, HideBanner);
    }

    private void HideBanner() => m_goModeChange.ActiveSelf = false;

    private void Sort()
    {
        CGameUtility.Rest(m_btnSort, SortPause);
        CNetHandler.s_Instance.AskAndWait(() => CNetHandler.s_Instance.cs_warehouse_sorting_req(_batchIndex));
    }

    /// <summary>
    /// The tray is read inside the callback, so the list holds what is reserved when the request is
    /// made, with counts already capped by Reserved.
    /// </summary>
    private void Send(Action<uint, List<CNetData.CItemSimpleDataUID>> request) => CNetHandler.s_Instance.AskAndWait(() =>
        request(_batchIndex, [.. Reserved
            .Select(static entry => new CNetData.CItemSimpleDataUID { m_lItemUID = entry.Item.m_item_uid, m_nItemCnt = entry.Count })]));

    private void OfferExpansion()
    {
        // Worked out once from the present size and kept by the callback, so the price in the
        // question is also the one checked after the answer.
        int price = CGameUtility.GetStorageExpansionCost(CGameTable.GameConfig, Data.StorageMaxCount);
        string question = CLocalization.GetValue("Text_Storage_Expansion_confirm");
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, price, answer =>
        {
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                return;
            }
            // The balance is read after the player agrees, as it may have changed while the
            // question was open. A balance equal to the price is enough.
            if (Data.m_PropertyData.Dia < price)
            {
                CMessageBox.Show(CLocalization.GetValue("Text_Storage_Expasion_NotEnoughDia"));
                return;
            }
            CNetHandler.s_Instance.AskAndWait(CNetHandler.s_Instance.cs_warehouse_slot_expansion_req);
        });
    }
}
