/*
 * Plays back the outcome of a crafting, as a list of rows or, for one crafted piece of equipment,
 * as a large view. SetResult queues a delegate for each outcome and times its appearance; ShowNext
 * takes one off the queue per call, and EndShow runs all that are left. SetResult has to come
 * after the popup has become visible, because OnVisible clears the list and hides the large view.
 * The row class also holds the static helpers that fill item and bonus slots for both views.
 */
using static Tiv.CUIItemMakeResultPopupSlot.UI_RESULT_TYPE;

namespace Tiv;

/// <summary>
/// The results of crafting, one after another: successes, great successes, failures and cancellations. A single piece of
/// equipment is shown large.
/// </summary>
[Window(UI_UID.ItemMakeReslutPopup, "UI/ItemMakeResultPopup", Layer.Popup)]
internal sealed class CUIItemMakeResultPopup : CUIPopup, IResultShow
{
    [Widget] private CUIListView m_scResult = null!;
    [Widget] private Node _gear = null!;
    [Widget] private Node _gearSlot = null!;
    [Widget] private Label _gearName = null!;
    [Widget] private Label _gearGain = null!;
    [Widget] private Node _gearGreat = null!;
    [Widget] private Node _gearBonus = null!;
    [Widget] private Effect m_goStartFx = null!;
    [Authored] private float m_fStartDelay = 0;
    [Authored] private float m_fDelayToAppear = 0.1f;

    /// <summary>The results that haven't been shown yet.</summary>
    private readonly Queue<Action> _rest = [];

    public bool KeepsSecret => _rest.Count > 0;

    public void SetResult(CNetData.CItemMakeResult result, int itemEnchant)
    {
        // Shared by the local functions below: each call of Tell uses the delay reached so far and
        // then raises it, so the outcomes appear one after another.
        float delay = m_fStartDelay;
        if (result is { FailCount: 0, CancelCount: 0 }
            && result.SuccessCount + result.GreatSuccessCount == 1
            && CGameUtility.IsEquipment(result.MakeItemIndex))
        {
            m_goStartFx.Node.ActiveSelf = true;
            // The large view replaces the list, so nothing is added to it. One success and no
            // failure leads here; two successes, or one success and one failure, are listed as
            // rows.
            Tell(() => ShowGear(result, itemEnchant));
            return;
        }
        Add(Result_Success, result.SuccessCount);
        Add(Result_BigSuccess, result.GreatSuccessCount);
        Add(Result_Fail, result.FailCount);
        // CancelCount isn't a number of items: SetSlot reads it as an error code. As for the
        // others, 0 means that there is no such row.
        Add(Result_Cancel, result.CancelCount);

        void Add(CUIItemMakeResultPopupSlot.UI_RESULT_TYPE type, int count)
        {
            if (count > 0)
            {
                Tell(() => m_scResult.AddObject<CUIItemMakeResultPopupSlot>().SetSlot(result, itemEnchant, type, count));
            }
        }

        void Tell(Action show)
        {
            _rest.Enqueue(show);
            if (delay > 0)
            {
                // The timer isn't tied to this result; it shows whatever is first in the queue by
                // then. With delays of 0 and 0.1, three results appear at once, after 0.1 and
                // after 0.2.
                CallAfter(delay, ShowNext);
            }
            else
            {
                ShowNext(); // the first result is shown at once, so that the window doesn't begin empty
            }
            delay += m_fDelayToAppear;
        }
    }

    public void EndShow()
    {
        // The timers keep running, but ShowNext does nothing once the queue is empty.
        while (_rest.Count > 0)
        {
            ShowNext();
        }
    }

    protected override void OnVisible(bool visible)
    {
        m_scResult.ReleaseAllObject();
        (m_goStartFx.Node.ActiveSelf, _gear.ActiveSelf) = (false, false);
        if (!visible)
        {
            // A call left over from this result could otherwise take the first entry of the next
            // one too early.
            CancelCalls();
            _rest.Clear();
        }
    }

    private void ShowNext()
    {
        if (_rest.TryDequeue(out Action? show))
        {
            show();
        }
    }

    private void ShowGear(CNetData.CItemMakeResult result, int enchant)
    {
        bool spirit = CUIItemMakeResultPopupSlot.IsSpirit(result, enchant);
        bool great = result.GreatSuccessCount > 0;
        _gear.ActiveSelf = true;
        CUIItemMakeResultPopupSlot.Fill(_gearSlot, result.MakeItemIndex, 0, enchant);
        _gearGreat.ActiveSelf = great;
        CUIItemMakeResultPopupSlot.FillBonus(_gearBonus, result, great);
        _gearName.Text = ItemMake.NameOf(result.MakeItemIndex, enchant, spirit);
        _gearGain.Text = ItemMake.Gain(result.MakeItemIndex, enchant, spirit);
    }
}

/// <summary>
/// One row of the list, for one kind of outcome.
/// </summary>
internal sealed class CUIItemMakeResultPopupSlot : CUIBase
{
    /// <summary>The opacity of an item that wasn't crafted.</summary>
    private const float Lost = 0.35f;

    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Effect _made = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Node m_goSuccessFx = null!;
    [Widget] private Node m_goBigSuccessFx = null!;
    [Widget] private Node m_goFailFx = null!;
    [Widget] private Node m_goCancelFx = null!;
    [Widget] private Node m_trBonusSlot = null!;
    [Widget] private Label m_txtCancelReason = null!;

    public enum UI_RESULT_TYPE { None, Result_Success, Result_BigSuccess, Result_Fail, Result_Cancel }

    /// <param name="count">If the crafting was cancelled, the error code of the reason.</param>
    public void SetSlot(CNetData.CItemMakeResult result, int enchant, UI_RESULT_TYPE type, int count)
    {
        bool got = type is Result_Success or Result_BigSuccess;
        _made.Node.ActiveSelf = got; // only shown for a success
        m_goSuccessFx.ActiveSelf = type == Result_Success;
        m_goBigSuccessFx.ActiveSelf = type == Result_BigSuccess;
        m_goFailFx.ActiveSelf = type == Result_Fail;
        m_goCancelFx.ActiveSelf = m_txtCancelReason.Node.ActiveSelf = type == Result_Cancel;
        m_txtCancelReason.Text = type == Result_Cancel ? CNetHandler.GetServerErrorLocalText((Protocol.ErrorCode)count) : "";
        m_txtItemName.Text = ItemMake.NameOf(result.MakeItemIndex, enchant, IsSpirit(result, enchant));
        // A number is passed on for successes and for more than one failure. Three failures give 3
        // and a single one gives 0; a cancellation gives 0 too, since its count is an error code.
        Fill(m_trItemSlot, result.MakeItemIndex, got || (type == Result_Fail && count > 1) ? count : 0, enchant);
        m_trItemSlot.Get<UIGroup>()!.Alpha = got ? 1 : Lost;
        FillBonus(m_trBonusSlot, result, type == Result_BigSuccess);
    }

    public static void FillBonus(Node place, CNetData.CItemMakeResult result, bool great)
    {
        // A bonus needs both a great success and a bonus count above 0; otherwise the place is
        // hidden and its slot isn't filled.
        place.ActiveSelf = great && result.BonusCount > 0;
        if (place.ActiveSelf)
        {
            Fill(place, result.BonusItemIndex, result.BonusCount, 0);
        }
    }

    /// <summary>
    /// False if there is no recipe for this item and enchant level, even if a soul was used.
    /// </summary>
    public static bool IsSpirit(CNetData.CItemMakeResult result, int enchant) =>
        result.IsSoulEnchant > 0 && CGameTable.ItemMake.GetValue(result.MakeItemIndex, enchant) is { MakeSpiritUs: 1 };

    public static void Fill(Node place, uint item, int count, int enchant)
    {
        CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(place, "UI/BaseSlot")!;
        // The slot may still hold the item of an earlier result, so it is emptied before it is
        // filled.
        slot.ClearItem();
        slot.SetIcon(item, EEquipType.ET_None, count, enchant, false, false);
        slot.SetCount(count);
    }
}
