/*
 * Decides which buttons the panel offers for an item and carries out their clicks.
 * ShowEquipWIndowButtons first hides them through HideButtons and then switches on what fits; a
 * button may stay visible with a reason why it can't be used. SetEvent connects the handlers,
 * including those for auction, runes and orbs. Handlers read ItemData at the time of the click,
 * and it is null when the shown thing isn't an item of the player. Locking, deleting and taking
 * runes out are requests to the server, and OnLockAnswer redraws the panel after a lock request.
 */
namespace Tiv;

/// <summary>The buttons for the shown item. Each method that shows an item first hides them all, except for the lock.</summary>
internal sealed partial class CUIItemInfo
{
    [Widget] private Button m_btnClose = null!;

    /// <summary>Its first child is the icon of an open lock, its second that of a closed one.</summary>
    [Widget(Optional = true)] private Button? m_btnLock = null;
    [Widget(Optional = true)] private Button? m_btnBoard = null;
    [Widget(Optional = true)] private Button? m_btnDissolve = null;
    [Widget(Optional = true)] private Button? m_btnDelete = null;
    [Widget(Optional = true)] private Button? m_btnSetItem = null;
    [Widget] private CUIItemInfoSetItem m_infoSetItem = null!;
    [Widget] private CUIItemInfoBottomButton m_btnBottom = null!;

    /// <summary>
    /// The lock is made visible and usable here, so callers run SetLock afterwards to give it its
    /// real state.
    /// </summary>
    public void HideButtons()
    {
        HideActions();
        Show(m_btnLock, true, why: null);
        Show(m_btnWhereToUse, false);
        m_btnBottom.HideBottomButton(m_itemTableData);
    }

    /// <summary>Hides all buttons in the exchange window, where items can only be looked at.</summary>
    public void HideButtons_ItemChange()
    {
        HideActions();
        Show(m_btnLock, false);
    }

    public void CloseInfo() => CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);

    /// <summary>
    /// Closes this one panel, and the window once no panel in it is open, whereas CloseInfo closes
    /// them all.
    /// </summary>
    public void OnCloseItemInfo()
    {
        CUIItemInfoWindow.ReleaseSelection(ItemData);
        if (!CUIManager.s_Instance.IsVisible(UI_UID.ItemChange))
        {
            // The callback is cleared before it runs, so a callback that closes the panel again
            // isn't called twice, and one that sets a new FuncClose keeps it. While the exchange
            // window is visible, the callback is neither run nor cleared.
            Action? closed = FuncClose;
            FuncClose = null;
            closed?.Invoke();
        }
        // Must precede the check below, which asks whether all panels are closed, this one
        // included.
        ACTIVE = false;
        if (CUIItemInfoWindow.GetWindow() is { } window && window.IsAllCloseInfoWindow())
        {
            window.Close();
        }
    }

    private static void Show(Control? button, bool shown)
    {
        if (button != null)
        {
            button.Node.ActiveSelf = shown;
        }
    }

    /// <summary>
    /// A null reason leaves the button usable; a text disables it and says why. HideActions uses
    /// the shorter overload, because hidden buttons need no reason.
    /// </summary>
    private static void Show(Control? button, bool shown, string? why)
    {
        Show(button, shown);
        CGameUtility.SetButtonActive(button, why);
    }

    /// <summary>Whether the item is worn in one of the two sets.</summary>
    public static bool IsWorn(CNetData.CItemData item) =>
        CGameUtility.IsSoulStone(item.m_item_index) ? CSoulStoneHelper.IsEquiped(item.m_item_uid)
        : CGameUtility.IsEquipment(item.m_item_index) && Me.IsContainEquipItemAllSet(item.m_item_uid);

    /// <summary>Opens the window of a feature, or tells the player that the feature is switched off.</summary>
    private static bool Lead(ContentDefine content, UI_UID window) =>
        ProjectSetting.IsOnContentDefine(content, true) && CUIManager.s_Instance.OpenWindow(window) != null;

    private void HideActions()
    {
        // A new action button belongs in this list too, or it would stay visible from the item
        // shown before. Optional buttons may be null, which Show skips.
        foreach (Button? button in (ReadOnlySpan<Button?>)[m_btnBoard, m_btnDissolve, m_btnDelete, m_btnSetItem,
            m_btnCompare, m_btnItemStatsInfo, m_btnAuctionPrice, m_btnBuy, m_btnEquip, unEquipButton, m_btnRuneMounting, m_btnRuneEnchant])
        {
            Show(button, false);
        }
    }

    private void ShowEquipWIndowButtons(CGameTable.SItemData _itemData, int _nLevel, int _nCount, bool _blSoulEnchant, bool _blScrollCheck)
    {
        HideButtons();
        if (ItemData is { } item)
        {
            // A reason from WhyKept takes precedence over the table's rules: if it gives one, the
            // player reads that text even where the row forbids dissolving as well.
            string? free = CUIInven.WhyKept(item);
            m_slotItem?.SetItem(item);
            ShowWhereToUse(_itemData);
            Show(m_btnSetItem, SetOf(_itemData) != 0 && m_ePosition != EItemInfoPosition.LEFT);
            Show(m_btnDissolve, true, free ?? Needs.That(_itemData.Dissolve_Check, "ERR_ITEM_CANNOT_DISSOLVE"));
            Show(m_btnDelete, true, free ?? Needs.That(_itemData.m_Destroy_Check, "Need_Discardable"));
        }
        else
        {
            m_slotItem?.SetIcon(_itemData.m_Index, EEquipType.ET_None, _nCount, _nLevel, _blSoulEnchant, _blScrollCheck);
        }
        // Runs for both branches, after HideButtons has made the lock usable. Without an own item
        // the pattern is false, so the open lock is shown and SetLock disables it.
        SetLock(ItemData is { m_blLock: true });
        ShowBoard(_itemData);
        m_slotItem?.SetSelect(false);
        m_btnBottom.ShowBottomButtons(_itemData, ItemData);
    }

    private void ShowBoard(CGameTable.SItemData row) =>
        Show(m_btnBoard, CGameUtility.IsEquipment(row.m_Index) || CGameUtility.IsSoulStone(row.m_Index));

    private void SetEvent()
    {
        m_btnClose.Clicked.Add(OnCloseItemInfo);
        // An unlocked item gives true and asks for a lock, a locked one gives false and asks for
        // its removal. Null gives false as well, but ReqLock returns before sending anything.
        m_btnLock?.Clicked.Add(() => ReqLock(ItemData is { m_blLock: false }));
        m_btnDelete?.Clicked.Add(OnDelete);
        m_btnDissolve?.Clicked.Add(OnDissolve);
        m_btnSetItem?.Clicked.Add(OnSetItem);
        m_btnBoard?.Clicked.Add(OnBoard);
        m_btnWhereToUse?.Clicked.Add(OnWhereToUse);
        SetAuctionEvent();
        SetRuneEvents();
        SetOrbEvent();
    }

    /// <summary>Shows the state of the lock. Only the player's own items have one.</summary>
    private void SetLock(bool _blLock)
    {
        if (m_btnLock != null)
        {
            CGameUtility.SetButtonActive(m_btnLock, Needs.That(ItemData != null, "ERR_NO_ITEM"));
            // The caption names what a click will do, not the present state: a locked item reads
            // "Text_ItemInfo_Unlock" beside the closed icon.
            m_btnLock.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(_blLock ? "Text_ItemInfo_Unlock" : "Text_ItemInfo_Lock");
            (m_btnLock.Node.Child(0).ActiveSelf, m_btnLock.Node.Child(1).ActiveSelf) = (!_blLock, _blLock);
        }
    }

    /// <summary>Asks the server to lock or unlock the item.</summary>
    private void ReqLock(bool _blLock)
    {
        if (ItemData is not { } item)
        {
            return;
        }
        // The icon isn't changed here; it follows when the answer leads to UpdateItemInfo.
        if (_blLock)
        {
            CNetHandler.s_Instance.cs_item_safelock_add_req(Data.MyPlayerID, item.m_item_uid);
        }
        else
        {
            CNetHandler.s_Instance.cs_item_safelock_del_req(Data.MyPlayerID, item.m_item_uid);
        }
    }

    private void OnLockAnswer((ulong Item, bool Locked, bool Failed) answer)
    {
        // Answers for other items are ignored. Zero is excluded because a panel without an own
        // item could otherwise match an answer without one.
        if (Node.Active && answer.Item == m_lItemUID && answer.Item != 0)
        {
            UpdateItemInfo();
        }
    }

    private void OnSetItem()
    {
        if (m_infoSetItem.ACTIVE)
        {
            m_infoSetItem.ACTIVE = false;
        }
        else
        {
            m_infoSetItem.SetData(m_itemTableData);
        }
    }

    /// <summary>Opens the board with players' comments about the item.</summary>
    private void OnBoard()
    {
        if (m_itemTableData is { } row && ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_ITEMNOTICEBOARD, true)
            && CUIManager.s_Instance.GetCreateWindow<CUIItemNoticeBoard>() is { } board)
        {
            board.SetItemBoardInfo(row.m_Index);
            board.Open();
        }
    }

    private void OnDelete()
    {
        if (ItemData is not { } item || CGameTable.ItemData.GetValue(item.m_item_index) is not { } row)
        {
            return;
        }
        // Runes come first and end the deletion here. Otherwise an item that can't be stacked is
        // asked about as one piece, and a stackable one needs a number from the pad.
        if (CGameUtility.HasRuneInEquipment(item))
        {
            TakeRunesOut(item);
        }
        else if (row.m_Stack_Count < 2)
        {
            AskDelete(item, 1);
        }
        else if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            // The upper limit is passed as a function, so it reads the size of the stack when the
            // pad asks for it.
            pad.AttachObject(Node, static () => 0, () => item.m_cCnt, null, Confirm,
                "msg_err_limitcount_over_itemdelete", "", blMinValueSkip: false, "Text_EnterNumber");
            pad.SetHolder(item.m_cCnt);

            void Confirm(long count)
            {
                // The pad's lower limit is 0, so this has to be refused here. The pad stays open
                // for another entry.
                if (count <= 0)
                {
                    CNotice.Refuse(CLocalization.GetValue("Text_Item_Delete_Not_0"));
                    return;
                }
                pad.Close();
                AskDelete(item, (int)count);
            }
        }
    }

    private void AskDelete(CNetData.CItemData item, int count)
    {
        string name = ItemMake.NameOf(item);
        // The number is named if the stack holds more than one: 1 out of 5 is asked with its
        // count, a single item by name alone.
        string things = item.m_cCnt > 1 ? CLocalization.Format("msg_item_buy_notice_2params", name, count) : name;
        CMessageBox.Show(CLocalization.Format("msg_item_delete", things), CMessageBox.EButtonType.OkCancel, result =>
        {
            if (result == CMessageBox.EButtonResult.Ok)
            {
                // some of the stack may have been used meanwhile
                CNetHandler.s_Instance.cs_item_delete_req(item.m_item_uid, Math.Min(count, item.m_cCnt));
                // Closes at once, without waiting for the server's answer.
                CloseInfo();
            }
        });
    }

    /// <summary>Offers to take the runes out first, because they would be lost with the item.</summary>
    private static void TakeRunesOut(CNetData.CItemData item) =>
        RuneUIUtility.ShowExportingMessage(() => CNetHandler.s_Instance.cs_rune_unequip_all_req(item.m_item_uid));

    private void OnDissolve()
    {
        (CNetData.CItemData? item, uint index) = (ItemData, m_itemTableData?.m_Index ?? 0);
        // Item and index were read before this call, so the steps below don't depend on what the
        // panel shows after windows have opened and closed.
        if (!Lead(ContentDefine.CONTENT_DISSOLVE, UI_UID.Dissolve))
        {
            return;
        }
        if (item != null && CGameUtility.HasRuneInEquipment(item))
        {
            TakeRunesOut(item);
            return;
        }
        CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        // Lead has opened this window already. The item is null for something the player doesn't
        // own, and then the index alone says what to choose.
        CUIManager.s_Instance.GetWindow<CUIDissolve>()?.Choose(index, item);
    }
}
