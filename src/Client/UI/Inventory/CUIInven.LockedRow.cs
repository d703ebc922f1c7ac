namespace Tiv;

/// <summary>Below the last places of the bag stand five that can be bought, under a lock.</summary>
internal partial class CUIInven
{
    private const float NearTheEnd = 0.2f;
    private static readonly Color s_dearer = new(0.6953125f, 0.3671875f, 0.1953125f);
    private static readonly Color s_dearest = new(0.75f, 0, 0);

    private readonly List<CUIItemSlot> listLockSlot = [];

    private static CGameTable.CGameConfig Config => CGameTable.GameConfig;
    private static int Capacity => Data.InventoryMaxCount;
    private static bool CanGrow => Capacity < Config.Max_Inventory_Size;

    private static CGameTable.SBagPrice Price => Config.BagPrice(Capacity);

    public int Cost_ExpandDia() => Price.Diamonds;

    /// <summary>How many patches the next places take, and how many are at hand.</summary>
    public void Count_ExpandItem(out int expandItemCount, out int totalCount) =>
        (expandItemCount, totalCount) = (Price.ItemCount, Data.GetItemTotleCount(Price.Item, exceptLock: true));

    public void Count_ExpandItem_Event(out int expandItemCount, out int totalCount) =>
        (expandItemCount, totalCount) = (Price.EventItemCount, Data.GetItemTotleCount(Price.EventItem, exceptLock: true));

    public bool IsExtendDia() => Data.m_PropertyData.Dia >= Cost_ExpandDia();

    public bool IsExtendItem()
    {
        Count_ExpandItem(out int needed, out int held);
        return held >= needed;
    }

    public bool IsExtendItemEvent()
    {
        Count_ExpandItem_Event(out int needed, out int held);
        return held >= needed;
    }

    public void ReqReleaseLock2() => CUIManager.s_Instance.OpenWindow(UI_UID.BagExpandPopup);

    /// <summary>The server has answered a wish for more places.</summary>
    public void ResReleaseLock(int _nRet, int _nSlotCnt)
    {
        if (_nRet == 0)
        {
            Data.m_MyPlayer.m_byInvenMax = (byte)Math.Clamp(_nSlotCnt, 0, byte.MaxValue);
            AddLockSlot();
            SetInventory(false);
            UpdateTab();
            PlaceTheRest();
            CUIManager.s_Instance.CloseWindow(UI_UID.BagExpandPopup);
        }
        m_btnLock.Interactable = true;
        SetLockButtonColor();
    }

    /// <summary>Whatever was locked becomes free, and what lies beyond the bag's size becomes locked.</summary>
    public void AddLockSlot()
    {
        foreach (CUIItemSlot slot in listLockSlot)
        {
            slot.IsLockSlot = false;
            slot.ClearItem();
        }
        listLockSlot.Clear();
        if (Grid.ChildCount == Capacity)
        {
            for (int i = 0; i < HORIZONTAL_COUNT; i++)
            {
                CreateSlot();
            }
        }
        for (int at = Capacity; at < Grid.ChildCount; at++)
        {
            CUIItemSlot slot = Cell(at);
            slot.IsLockSlot = true;
            slot.ClearItem();
            slot.ACTIVE = false;
            listLockSlot.Add(slot);
        }
    }

    /// <summary>In full below whole rows, or only as many as complete the last one.</summary>
    public void ShowLockSlot(bool _blShow)
    {
        bool full = _blShow && CanGrow;
        AddLockSlot();
        CUIItemSlot[] free = [.. Cells.Where(static slot => slot is { ItemData: null, IsLockSlot: false })];
        Array.ForEach(free, static slot => slot.ACTIVE = true);
        int shown = Cells.Count(static slot => slot.ACTIVE);
        foreach (CUIItemSlot slot in free.TakeLast(full ? shown % HORIZONTAL_COUNT : 0))
        {
            slot.ACTIVE = false;
        }
        for (int i = 0; i < Math.Min(HORIZONTAL_COUNT, listLockSlot.Count); i++)
        {
            listLockSlot[i].ACTIVE = full || (shown + i) / HORIZONTAL_COUNT <= (shown - 1) / HORIZONTAL_COUNT;
        }
    }

    private void LayLockedRow()
    {
        if (Running)
        {
            listLockSlot.ForEach(static slot => slot.ACTIVE = false);
            ShowLockSlot(m_receiver.Alive() is { UID: UI_UID.Equip });
        }
    }

    /// <summary>The lock lies in the middle of its row, wherever that has been scrolled or laid out.</summary>
    private void PlaceLock()
    {
        bool shown = CanGrow && m_receiver.Alive() is { UID: UI_UID.Equip } && listLockSlot.Count > 0 && listLockSlot[^1].Node.Active
            && (m_scrollRect.View.Size.Y > m_scrollRect.Content.Size.Y || m_scrollRect.Place.Y < NearTheEnd);
        m_btnLock.Node.ActiveSelf = shown;
        if (shown && m_scrollRect.View.ToLocal(listLockSlot[^1].Node.Get<UIBox>()!.ScreenMiddle, out Vector2 row))
        {
            UIBox view = m_scrollRect.View;
            m_btnLock.Node.Get<UIBox>()!.Slide(new Vector2(0, row.Y - (view.Min.Y + view.Max.Y) / 2));
        }
    }

    private void SetLockButtonColor()
    {
        int tier = Config.BagTier(Capacity);
        if (tier > 1)
        {
            m_imgLock.Color = tier == 2 ? s_dearer : s_dearest;
        }
    }
}
