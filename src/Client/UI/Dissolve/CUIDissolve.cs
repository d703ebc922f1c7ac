/*
 * Holds a list of chosen items or runes, destroys them on request and shows what came of it.
 * Clicks and calls from other windows lead through Choose and AskCount into _chosen, which OnDraw
 * checks against what the player still holds. AskDissolve may ask for a confirmation, then
 * EDissolveFx plays the effects and sends the request, and ResDissolve or ResFail ends the run.
 * m_blEndFx ties these together: it is false from the start of the effects until
 * SetRunning(false), and the list isn't redrawn or clicked away meanwhile.
 */
using System.Collections;

namespace Tiv;

/// <summary>Salvages items or runes. The results appear beside what was chosen.</summary>
[Window(UI_UID.Dissolve, "UI/DissolveWindow", Layer.Full, Content = [ContentDefine.CONTENT_DISSOLVE])]
internal sealed partial class CUIDissolve : CUIWindow
{
    private const int ShownAtOnce = 10;
    private const float BetweenResults = 0.1f;

    [Widget] private Node m_trRight = null!;
    [Widget] private Node m_goCoverBlock = null!;
    [Widget] private CUIListView m_scItems = null!;
    [Widget] private CUIListView m_scResults = null!;
    [Widget] private Button m_btnDissolve = null!;
    [Widget] private Effect m_goFxDissolve = null!;
    [Widget] private Effect m_endFxDissolve = null!;
    [Widget] private Label m_txtPrice = null!;
    [Widget] private Node m_goRegistTip = null!;
    [Widget] private Label m_txtRegistCount = null!;
    [Widget] private Node m_txtResultNotice = null!;
    [Authored] private float m_fLeftEventDelay = 0.5f;
    [Authored] private float m_fRightEventDelay = 0.5f;

    private readonly AnswerWait _wait;
    private readonly List<CDissolveEntry> _chosen = [];
    /// <summary>
    /// True while no salvage runs. Only SetRunning changes it, together with the cover and the
    /// effects.
    /// </summary>
    private bool m_blEndFx = true;

    /// <summary>Chosen pieces of a stack. A rune has no item data, only a count.</summary>
    private sealed record CDissolveEntry(uint Index, CNetData.CItemData? Item, int Count)
    {
        public bool IsRune => Item == null;
        public CGameTable.SItemData Row => CGameTable.ItemData.GetValue(Index)!;
        /// <summary>
        /// The cast comes before the multiplication, so a large count can't overflow an int. An
        /// item without a salvage group costs nothing.
        /// </summary>
        public long Price => (long)(CGameTable.ItemDissolve.GetValue(Row.Dissolve_Group_Index)?.Use_Gold ?? 0) * Count;
    }

    public CUIDissolve() => _wait = new AnswerWait(this, () => SetRunning(false));

    private static CNetHandler Net => CNetHandler.s_Instance;
    private long Price => _chosen.Sum(static entry => entry.Price);
    private static int Limit => CGameTable.GameConfig.ItemDissolve_MaxCount;

    /// <summary>
    /// How many more pieces can be chosen. Items and runes are never salvaged together, so those of the other kind don't count:
    /// the choice replaces them.
    /// </summary>
    private int Room(bool forRune) => Limit - _chosen.Where(entry => entry.IsRune == forRune).Sum(static entry => entry.Count);

    /// <summary>Closes only the settings if they are open.</summary>
    public override bool Escape()
    {
        if (!m_dissolveConfigPopup.ACTIVE)
        {
            return base.Escape();
        }
        m_dissolveConfigPopup.ACTIVE = false;
        return true;
    }

    /// <summary>Called by other windows to choose an item or a rune. For a rune, the item is null.</summary>
    public void Choose(uint index, CNetData.CItemData? item)
    {
        // Brings the rune page to the front, since a null item means a rune.
        if (item == null && CUIInven.Present is { } bag && bag.GetSelectedTab() != CUIInven.TAB_RUNE)
        {
            bag.SelectTab(CUIInven.TAB_RUNE, true);
        }
        // Runes all have a null item, so the index alone tells them apart. An entry already in the
        // list is left as it is, with its count.
        if (!_chosen.Exists(entry => entry.Item == item && entry.Index == index))
        {
            AskCount(index, item, item?.m_cCnt ?? CNetData.s_Instance.GetRuneCount(index));
        }
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // Clicks do nothing while a salvage runs, or on a slot whose index has no row in the item
        // table.
        if (!m_blEndFx || CGameTable.ItemData.GetValue(_slot.ItemIndex) is not { } row)
        {
            return;
        }
        CNetData.CItemData? item = _slot.ItemData;
        // A slot without item data counts as a rune only if the event says so; otherwise it is
        // ignored.
        if (item == null && _type != CUISlotBase.EventType.Evt_Dissolve_Rune)
        {
            return;
        }
        // Equipment that holds runes isn't chosen. The player is offered to take the runes out
        // first.
        if (item != null && CGameUtility.HasRuneInEquipment(item))
        {
            RuneUIUtility.ShowExportingMessage(() => Net.cs_rune_unequip_all_req(item.m_item_uid));
        }
        else if (_chosen.RemoveAll(entry => entry.Item == item && entry.Index == _slot.ItemIndex) == 0)
        {
            // Nothing was removed, so the item wasn't chosen yet. A click on a chosen one has just
            // taken it out of the list.
            Offer(row, _slot, item);
        }
    }

    private void Offer(CGameTable.SItemData row, CUISlotBase _slot, CNetData.CItemData? item)
    {
        if (!row.Dissolve_Check)
        {
            (_slot as CUIItemSlot)?.SetSelect(!((CUIItemSlot)_slot).IsSelect());
            CNotice.Refuse(CNetHandler.GetServerErrorLocalText(Protocol.ErrorCode.ERR_ITEM_CANNOT_DISSOLVE));
        }
        else
        {
            Choose(_slot.ItemIndex, item);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnDissolve.Clicked.Add(AskDissolve);
        InitialAutomatic();
        this.Hear(Net.Dissolved, ResDissolve);
        this.Hear(Net.DissolveFailed, ResFail);
    }

    /// <summary>While the salvage runs, the list of chosen items stays as it is.</summary>
    protected override void OnDraw()
    {
        // LetGo must come first, so that the list, the count and the price below only cover what
        // is still held.
        if (m_blEndFx)
        {
            LetGo();
            ShowChosen();
        }
        bool paid = CGameUtility.ShowPrice(m_txtPrice, Price, CNetData.s_Instance.m_PropertyData.Gold);
        m_txtResultNotice.ActiveSelf = m_scResults.ListCount == 0;
        // The first reason that isn't null wins: a running salvage, then an empty list, then too
        // little gold.
        CGameUtility.SetButtonActive(m_btnDissolve, Needs.Ready(m_blEndFx) ?? Needs.Choice(_chosen.Count > 0) ?? Needs.Gold(paid));
        // Choosing automatically works on items only, so both of its buttons are blocked on the
        // rune page.
        string? things = Needs.That(CUIInven.Present?.GetSelectedTab() != CUIInven.TAB_RUNE, "Need_OtherPage");
        CGameUtility.SetButtonActive(m_btnAllDissolve, things ?? Needs.Ready(!m_blAllDissolving));
        CGameUtility.SetButtonActive(m_btnConfig, things);
    }

    /// <summary>Nothing is lost if the player leaves before the request was sent.</summary>
    protected override void OnVisible(bool visible)
    {
        // EDissolveFx empties the list just before it sends, so entries left during a run mean
        // that no request went out. This must be tested before the list is cleared and SetRunning
        // resets the flag.
        if (!m_blEndFx && _chosen.Count > 0)
        {
            CNotice.Log(CLocalization.GetValue("Text_DissolveCancel"));
        }
        // Stopped routines never reach their own last lines, so the flags they would have reset
        // are reset by hand below.
        StopRoutines();
        _chosen.Clear();
        m_scResults.ReleaseAllObject();
        m_dissolveConfigPopup.ACTIVE = m_blAllDissolving = false;
        if (!visible)
        {
            CUIInven.Present?.RuneInventory.ClearAllSelectedIcon();
            CUIInven.CloseInventory(this);
        }
        else if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(m_trRight, worldPositionStays: false);
            bag.Open(this, false);
        }
        SetRunning(false);
    }

    /// <summary>Removes chosen items that the player no longer has.</summary>
    private void LetGo()
    {
        // Goes backwards, so that removing an entry doesn't shift those still to be checked.
        for (int at = _chosen.Count - 1; at >= 0; at--)
        {
            CDissolveEntry entry = _chosen[at];
            int held = entry.IsRune
                ? CNetData.s_Instance.GetRuneCount(entry.Index)
                : CNetData.s_Instance.GetInvenItemFromUID(entry.Item!.m_item_uid)?.m_cCnt ?? 0;
            if (held == 0)
            {
                _chosen.RemoveAt(at);
            }
            else if (held < entry.Count)
            {
                // The count only shrinks: with 5 chosen and 3 left, 3 stay chosen. If the stack
                // has grown, the player's number is kept.
                _chosen[at] = entry with { Count = held };
            }
        }
    }

    private void SetRunning(bool running)
    {
        // Also serves as the common reset: effects are hidden in both directions, and EDissolveFx
        // shows its own afterwards.
        m_blEndFx = !running;
        Redraw.Ask();
        m_goCoverBlock.ActiveSelf = running;
        m_goFxDissolve.Node.ActiveSelf = m_endFxDissolve.Node.ActiveSelf = false;
    }

    /// <summary>Asks how many pieces of a stack to salvage. When the window chooses by itself, it takes as many as possible.</summary>
    private void AskCount(uint index, CNetData.CItemData? item, int held)
    {
        bool rune = item == null;
        // With a limit of 100, 98 pieces already chosen and a stack of 5, at most 2 can be added.
        // With no room left, the call ends silently.
        int most = Math.Min(held, Room(rune));
        if (most <= 0)
        {
            return;
        }
        if (held == 1 || m_blAllDissolving)
        {
            Add(most);
        }
        else if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            // The highest number is worked out whenever the pad asks, because the list may change
            // while the pad is open.
            pad.AttachTextObject(Node, CGameTable.ItemData.GetValue(index)!.Name, null, () => Math.Min(held, Room(rune)), null, count =>
            {
                pad.Close();
                Add((int)count);
            }, "", "", blMinValueSkip: false);
            pad.SetHolder(1);
        }

        void Add(int count)
        {
            if (count > 0)
            {
                // Results of the last salvage disappear as soon as a new choice begins.
                m_scResults.ReleaseAllObject();
                // Keeps the list to one kind. EDissolveFx relies on this when it looks only at the
                // first entry to pick the request.
                _chosen.RemoveAll(entry => entry.IsRune != rune);
                _chosen.Add(new CDissolveEntry(index, item, count));
                ShowChosen();
                m_scItems.SetPosition(0); // the new entry is the last one
            }
        }
    }

    private void ShowChosen()
    {
        m_scItems.ReleaseAllObject();
        foreach (CDissolveEntry entry in _chosen)
        {
            m_scItems.AddObject<CUIDissolveItemSlot>().SetItem(entry.Index, entry.Item, entry.Count, () =>
            {
                // Checked at the click, not when the slot is made, because a run may have started
                // since then.
                if (m_blEndFx)
                {
                    _chosen.Remove(entry);
                }
            });
        }
        m_goRegistTip.ActiveSelf = _chosen.Count == 0;
        m_txtRegistCount.Text = $"{_chosen.Sum(static entry => entry.Count)}/{Limit}";
        if (CUIInven.Present is { } bag && IsVisible)
        {
            bag.MarkSlots(uid => _chosen.Exists(entry => entry.Item?.m_item_uid == uid));
            // Rune marks are cleared first and then set again for the chosen ones, so a rune taken
            // out of the list loses its mark.
            bag.RuneInventory.ClearAllSelectedIcon();
            _chosen.FindAll(static entry => entry.IsRune).ForEach(rune => bag.RuneInventory.UpdateSelectItem(rune.Index, true));
        }
    }

    private void AskDissolve()
    {
        // Asks first if an entry's grade reaches the warning grade, or if an item has power or a
        // soul enchantment. Runes have no item, so only their grade counts.
        List<CDissolveEntry> dear = _chosen.FindAll(static entry => (int)entry.Row.m_Grade >= CGameTable.GameConfig.ItemDissolveGradeWarning
            || entry.Item is { m_cPower: > 0 } or { m_bSoulEnchant: > 0 });
        if (dear.Count == 0)
        {
            StartRoutine(EDissolveFx());
            return;
        }
        string names = ItemMake.NamesOf(dear.SelectMany(static entry => Enumerable.Repeat((entry.Index, entry.Item), entry.Count)));
        CMessageBox.Show(CLocalization.Format("Text_DissolveWarning", names),
            CMessageBox.EButtonType.OkCancel, answer =>
            {
                // The window may have closed, a run may have started or the list may have emptied
                // while the question was open.
                if (answer == CMessageBox.EButtonResult.Ok && IsVisible && m_blEndFx && _chosen.Count > 0)
                {
                    StartRoutine(EDissolveFx());
                }
            });
    }

    private IEnumerator EDissolveFx()
    {
        SetRunning(true);
        m_goFxDissolve.Node.ActiveSelf = true;
        // The player can still leave during these two waits; OnVisible then stops the routine
        // before anything is sent.
        yield return Wait.Seconds(m_fLeftEventDelay);
        m_scItems.ReleaseAllObject();
        m_endFxDissolve.Node.ActiveSelf = true;
        yield return Wait.Seconds(m_fRightEventDelay);
        // The copy keeps the entries for the request, while the emptied list tells OnVisible that
        // the salvage can no longer be called off.
        CDissolveEntry[] given = [.. _chosen];
        _chosen.Clear();
        _wait.For(() =>
        {
            if (given[0].IsRune)
            {
                // The request names single pieces, so an entry with a count of 3 puts its index in
                // three times.
                Net.cs_rune_dissolve_req([.. given.SelectMany(static entry => Enumerable.Repeat(entry.Index, entry.Count))]);
            }
            else
            {
                // A stack is sent in the same way, with its uid once for each piece.
                Net.cs_item_dissolve_req([.. given.SelectMany(static entry => Enumerable.Repeat(entry.Item!.m_item_uid, entry.Count))]);
            }
        });
    }

    private void ResDissolve(List<CNetData.CItemData> won)
    {
        // An answer that comes after the window was closed or the run has ended shows nothing.
        if (IsVisible && !m_blEndFx)
        {
            StartRoutine(ShowResults(won));
        }
    }

    private void ResFail(Protocol.ErrorCode result) => SetRunning(false);

    private IEnumerator ShowResults(List<CNetData.CItemData> won)
    {
        for (int at = 0; at < won.Count; at++)
        {
            m_scResults.AddObject<CUIDissolveItemSlot>().SetItem(won[at].m_item_index, null, won[at].m_cCnt, null);
            // Pauses after the 1st, 11th, 21st result and so on. For 25 results that makes three
            // pauses, about 0.3 seconds in all.
            if (at % ShownAtOnce == 0)
            {
                yield return Wait.Seconds(BetweenResults);
            }
        }
        // Only now can the player choose again; with no results at all this is reached at once.
        SetRunning(false);
    }
}

/// <summary>An item to be salvaged, or one that came of it.</summary>
internal sealed class CUIDissolveItemSlot : CUIBase
{
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Button m_ButtonClick = null!;
    private Action? _touched;

    public void SetItem(uint index, CNetData.CItemData? item, int count, Action? touched)
    {
        // Null for results, which do nothing when clicked.
        _touched = touched;
        CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(m_trItemSlot, "UI/BaseSlot")!;
        slot.ClearItem();
        // Runes and results come without item data and are shown with no power and no enchantment.
        slot.SetIcon(index, EEquipType.ET_None, count, item?.m_cPower ?? 0, item is { m_bSoulEnchant: not 0 }, false);
        slot.SetCount(count);
        m_txtName.Text = CGameTable.ItemData.GetValue(index)?.Name ?? "";
    }

    /// <summary>
    /// Added once and reads _touched at each click, so SetItem can change the action without adding
    /// another handler.
    /// </summary>
    protected override void OnCreate() => m_ButtonClick.Clicked.Add(() => _touched?.Invoke());
}
