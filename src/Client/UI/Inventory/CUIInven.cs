namespace Tiv;

/// <summary>The bag. Windows in which the player chooses an item borrow this one panel, and are then told about taps on its slots.</summary>
internal sealed partial class CUIInven : Base
{
    public const int TAB_RUNE = 4;
    public const int TabRecent = 5;
    private const int HORIZONTAL_COUNT = 5;

    [Widget] private ScrollArea m_scrollRect = null!;
    [Widget] private List<Button> m_listTabButton = [];
    [Widget] private Button m_btnLock = null!;
    [Widget] private Picture m_imgLock = null!;
    [Widget] private Node m_trBottom = null!;
    [Widget] private Button m_btnSort = null!;
    [Widget] private Button m_btnAutoEquip = null!;
    [Widget] private Button m_btnUnEquipAll = null!;
    [Widget] private Button m_btnForceEnchantSort = null!;
    [Widget] private Label m_txtItemCount = null!;
    [Widget] private Node m_goNoItem = null!;
    [Widget] private Label m_txtNoItem = null!;
    [Widget] private CUIRuneInventory runeInventory = null!;

    private CUIWindow? m_receiver;
    private int m_nSelectedTab;

    /// <summary>The bag, or null before the player has entered the world.</summary>
    public static CUIInven? Present => CUIManager.HasInstance ? CUIManager.s_Instance.UIInven.Alive() : null;

    public CUIRuneInventory RuneInventory => runeInventory;
    public LayoutGroup GridInven => m_scrollRect.Content.Node.Get<LayoutGroup>()!;
    public int GetSelectedTab() => m_nSelectedTab;

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>Shows the bag in a window, which is then told about taps on its slots.</summary>
    public void Open(CUIWindow _receiver, bool _blUseLongClick)
    {
        Node.ActiveSelf = true;
        m_goNoItem.ActiveSelf = false;
        MarkSlots(static _ => false); // removes the marks of the last window
        m_receiver = _receiver;
        ShowChanges(); // so that the bag is up to date when it appears
        SetTabButtons(_receiver);
        SelectTab(FirstTab(_receiver.UID), true);
        SetReceiver();
        SetInvenButton(_receiver.UID == UI_UID.Equip);
        SetInvenObjectHide();
    }

    public void Close()
    {
        m_btnLock.Node.ActiveSelf = false;
        CloseItemInfo();
        Node.ActiveSelf = false;
        CUIManager.s_Instance.CloseWindow(UI_UID.RuneFilter);
        runeInventory.Close();
    }

    protected override void OnCreate()
    {
        CUIManager.s_Instance.UIInven = this;
        m_btnLock.Node.SetParent(m_scrollRect.Node, keepWorld: false); // the lock is clipped at the edge of the grid, as the slots are
        for (int tab = 0; tab < m_listTabButton.Count; tab++)
        {
            int chosen = tab;
            m_listTabButton[tab].Clicked.Add(() => SelectTab(chosen, true));
        }
        m_btnLock.Clicked.Add(ReqReleaseLock2);
        m_btnAutoEquip.Clicked.Add(OnAutoEquip);
        m_btnSort.Clicked.Add(() => OnSort(m_btnSort));
        m_btnForceEnchantSort.Clicked.Add(() => OnSort(m_btnForceEnchantSort));
        m_btnUnEquipAll.Clicked.Add(OnUnEquipAll);
        UpdateInventoryByNetData();
        m_btnLock.Node.ActiveSelf = false;
        this.Hear(Data.ItemChanged, ModifyItemQueue);
        this.Hear(Data.ItemRemoved, AddRemoveItemQueue);
        this.Hear(CNetHandler.s_Instance.InventoryExpanded, OnExpanded);
        this.Hear(CNetHandler.s_Instance.InventoryListed, OnListed);
    }

    protected override void OnDestroyed()
    {
        ClearQueues();
    }

    protected override void OnShown()
    {
        SetLockButtonColor();
        m_btnLock.Node.ActiveSelf = false;
    }

    protected override void OnFrame()
    {
        ShowChanges();
        PlaceLock();
    }

    /// <summary>Updates everything around the items. Changes of the items themselves come through the queue.</summary>
    protected override void OnDraw()
    {
        if (CUIManager.s_Instance.KeepsResultSecret)
        {
            return;
        }
        m_txtItemCount.Text = CLocalization.Format("Text_HaveItemCount", Data.InventoryCurCount, Data.InventoryMaxCount);
        CGameUtility.SetButtonActive(m_btnAutoEquip,
            Needs.That(m_blAutoEquipDone, "msg_inven_autoequip_doing")
            ?? Needs.That(IsWithGear, "Need_OwnBag"));
        Tab(TabRecent)?.ShowNew(NewItemList.Count > 0 && m_nSelectedTab != TabRecent);
        foreach (CUIItemSlot slot in m_InvenSlots.Values)
        {
            if (slot.ItemData is { } item)
            {
                slot.ShowMarks(CUISlotBase.WornAs(item));
                ActiveSlotByTab(slot, m_nSelectedTab);
                RunCoolTime(slot);
            }
            if (slot.IsSelect())
            {
                slot.UpdateSelectText();
            }
        }
        LayLockedRow();
        TellEmpty();
    }

    /// <summary>Fills the bag anew when the server has sent the whole list, for example after sorting.</summary>
    private void OnListed()
    {
        _markedBefore.UnionWith(m_InvenSlots.Where(static entry => entry.Value.IsSelect()).Select(static entry => entry.Key));
        ClearInventory();
        SetInventory(true);
        PlaceTheRest();
    }

    private void OnExpanded((Protocol.ErrorCode Result, int Slots) answer) => ResReleaseLock(answer.Result, answer.Slots);

    private static int FirstTab(UI_UID window) => window switch
    {
        UI_UID.Equip when NewItemList.Count > 0 => TabRecent,
        UI_UID.Force => 1,
        _ => 0,
    };
}
