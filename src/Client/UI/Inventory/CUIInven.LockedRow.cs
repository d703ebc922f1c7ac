namespace Tiv;

/// <summary>The locked row below the last places of the bag: five places that can be bought.</summary>
internal sealed partial class CUIInven
{
    private const float NearTheEnd = 0.2f;
    private static readonly Color s_dearer = new(0.6953125f, 0.3671875f, 0.1953125f);
    private static readonly Color s_dearest = new(0.75f, 0, 0);

    private static CGameTable.CGameConfig Config => CGameTable.GameConfig;
    private static int Capacity => Data.InventoryMaxCount;
    public static bool CanGrow => Capacity < Config.Max_Inventory_Size;
    private bool IsWithGear => m_receiver.Alive() is { UID: UI_UID.Equip };

    private static CGameTable.SBagPrice Price => Config.BagPrice(Capacity);

    /// <summary>Whether an item can pay for more places.</summary>
    public static bool GrowsWith(uint item) => item == Price.Item || item == Price.EventItem;

    public int Cost_ExpandDia() => Price.Diamonds;

    /// <summary>Number of items that the next places cost, and how many the player has.</summary>
    public void Count_ExpandItem(out int expandItemCount, out int totalCount) =>
        (expandItemCount, totalCount) = (Price.ItemCount, Data.GetItemTotleCount(Price.Item));

    public void Count_ExpandItem_Event(out int expandItemCount, out int totalCount) =>
        (expandItemCount, totalCount) = (Price.EventItemCount, Data.GetItemTotleCount(Price.EventItem));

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

    /// <summary>Handles the server's answer to a request for more places.</summary>
    public void ResReleaseLock(Protocol.ErrorCode _nRet, int _nSlotCnt)
    {
        if (_nRet == 0)
        {
            Data.m_MyPlayer.m_byInvenMax = (byte)Math.Clamp(_nSlotCnt, 0, byte.MaxValue);
            SetInventory(false);
            UpdateTab();
            PlaceTheRest();
            CUIManager.s_Instance.CloseWindow(UI_UID.BagExpandPopup);
        }
        m_btnLock.Interactable = true;
        SetLockButtonColor();
    }

    /// <summary>Lays out the locked places. If more places can be bought, there is a whole locked row; otherwise only as many as fill up the last row.</summary>
    private void LayLockedRow()
    {
        while (Grid.ChildCount < Capacity + HORIZONTAL_COUNT && CreateSlot() != null) { }
        int shown = 0;
        int free = 0;
        for (int at = 0; at < Grid.ChildCount; at++)
        {
            CUIItemSlot slot = Cell(at);
            bool locked = at >= Capacity;
            if (slot.IsLockSlot != locked)
            {
                slot.IsLockSlot = locked;
                if (locked || slot.ItemData == null)
                {
                    slot.ClearItem(); // redraws the slot, because locked slots look different
                }
            }
            shown += !locked && (slot.ItemData == null || slot.ACTIVE) ? 1 : 0;
            free += !locked && slot.ItemData == null ? 1 : 0;
        }
        bool full = CanGrow && IsWithGear && shown % HORIZONTAL_COUNT <= free;
        int spare = full ? shown % HORIZONTAL_COUNT : 0;
        for (int at = Grid.ChildCount - 1; at >= 0; at--)
        {
            CUIItemSlot slot = Cell(at);
            int beyond = at - Capacity;
            if (beyond >= 0)
            {
                slot.ACTIVE = beyond < HORIZONTAL_COUNT && (full || (shown + beyond) / HORIZONTAL_COUNT <= (shown - 1) / HORIZONTAL_COUNT);
            }
            else if (slot.ItemData == null)
            {
                slot.ACTIVE = spare-- <= 0;
            }
        }
    }

    /// <summary>Moves the lock to the middle of its row, also while the bag is scrolled.</summary>
    private void PlaceLock()
    {
        Node? last = Grid.ChildCount < Capacity + HORIZONTAL_COUNT ? null : Grid.Child(Capacity + HORIZONTAL_COUNT - 1);
        bool shown = CanGrow && IsWithGear && last is { Active: true }
            && (m_scrollRect.View.Size.Y > m_scrollRect.Content.Size.Y || m_scrollRect.Place.Y < NearTheEnd);
        m_btnLock.Node.ActiveSelf = shown;
        if (shown && m_scrollRect.View.ToLocal(last!.Get<UIBox>()!.ScreenMiddle, out Vector2 row))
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
