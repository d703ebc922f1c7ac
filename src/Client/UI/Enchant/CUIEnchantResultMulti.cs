/*
 * Plays back a finished group enchantment, all items in step. SetResult stores the outcomes and
 * shows the starting levels, the first touch starts IMultiEnchantResultFx, and ShowEnd leaves the
 * final levels and the number of broken items; EndShow jumps there at once. m_nResultEvent moves
 * from RESULT_NOEVENT through RESULT_EVENTING to RESULT_DONE and decides what touches, Escape and
 * a new SetResult may do. Each pairs an EnchantFate, which draws one item, with the result at the
 * same position. OnVisible empties these slots, so it has to run before SetResult fills them.
 */
using System.Collections;

namespace Tiv;

/// <summary>Replays how several items were enchanted together, level by level.</summary>
[Window(UI_UID.MultiEnchantResult, "UI/EnchantTogetherResult", Layer.Popup)]
internal sealed class CUIEnchantResultMulti : CUIPopup, IResultShow
{
    [Widget] private List<EnchantFate> m_tfSlotGroup = [];
    [Widget] private Button m_btnResultExit = null!;
    [Widget] private Button m_btnScreenTouchExit = null!;
    [Widget] private Label m_txResultTitle = null!;
    [Widget] private Effect m_BGFx = null!;
    [Widget] private Label _lost = null!;
    [Widget] private Node _wayBack = null!;

    /// <summary>Seconds for which each level is shown, and seconds after which its result appears.</summary>
    [Authored] private float m_fResultFxDuration = 5;
    [Authored] private float m_fResultFxHideDelay = 1.5f;

    private List<CUIEnchant.CMultiEnchantResult> m_listMultiResult = [];
    private int m_nBeginPow;
    private int m_nGoalPow;
    /// <summary>
    /// Starts as done, because SetResult turns new results away in the other two states.
    /// </summary>
    private RESULT_TYPE m_nResultEvent = RESULT_TYPE.RESULT_DONE;

    public enum RESULT_TYPE { RESULT_NOEVENT, RESULT_EVENTING, RESULT_DONE }

    /// <summary>True if the player has seen all results.</summary>
    public bool IsOver => m_nResultEvent == RESULT_TYPE.RESULT_DONE;

    public bool KeepsSecret => m_nResultEvent == RESULT_TYPE.RESULT_EVENTING;

    public void SetResult(int begin, int goal, List<CUIEnchant.CMultiEnchantResult> results)
    {
        // Results that arrive before the present ones have been seen are dropped, so the list
        // can't be swapped under a running replay.
        if (!IsOver)
        {
            return;
        }
        m_nBeginPow = begin;
        m_nGoalPow = goal;
        m_listMultiResult = results;
        m_nResultEvent = RESULT_TYPE.RESULT_NOEVENT;
        m_txResultTitle.Text = CLocalization.GetValue("Text_ShowResult");
        Each(static (place, result) => place.Show(result, result.m_nBeforePow));
        m_btnScreenTouchExit.Node.ActiveSelf = true;
        _lost.Text = "";
        _wayBack.ActiveSelf = false;
    }

    /// <summary>The window can't be closed before the player has started the replay.</summary>
    public override bool Escape() => m_nResultEvent == RESULT_TYPE.RESULT_NOEVENT || base.Escape();

    /// <summary>
    /// The routine is stopped first, or it would go on lighting levels over the final picture. Each
    /// item then gets the light of its last attempt: at the goal, or at the level where it broke if
    /// that is lower.
    /// </summary>
    public void EndShow()
    {
        StopRoutines();
        Each((place, result) => place.Try(result, Math.Min(m_nGoalPow, result.m_nFailChance)));
        ShowEnd();
    }

    /// <summary>The levels that at least one item tried to reach.</summary>
    public static IEnumerable<int> Steps(int begin, int goal, List<CUIEnchant.CMultiEnchantResult> results) =>
        Enumerable.Range(begin, Math.Max(0, goal - begin + 1))
            .Where(level => results.Exists(result => result.m_nBeforePow < level && level <= result.m_nFailChance));

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnResultExit.Clicked.Add(() => Touch(leave: true));
        m_btnScreenTouchExit.Clicked.Add(() => Touch(leave: false));
    }

    protected override void OnVisible(bool visible)
    {
        m_tfSlotGroup.ForEach(static place => place.Clear());
        m_BGFx.Node.ActiveSelf = false;
    }

    /// <summary>
    /// Either button starts the replay. While it runs, only m_btnResultExit leads to OnCloseButton;
    /// once it is over, both do.
    /// </summary>
    private void Touch(bool leave)
    {
        if (m_nResultEvent == RESULT_TYPE.RESULT_NOEVENT)
        {
            m_nResultEvent = RESULT_TYPE.RESULT_EVENTING;
            m_btnScreenTouchExit.Node.ActiveSelf = false;
            m_BGFx.Node.ActiveSelf = true;
            m_txResultTitle.Text = CLocalization.GetValue("Text_EnchantResult");
            StartRoutine(IMultiEnchantResultFx());
        }
        else if (leave || IsOver)
        {
            OnCloseButton();
        }
    }

    private IEnumerator IMultiEnchantResultFx()
    {
        // Levels that no item tried are skipped. With begin 3, goal 6 and two items whose
        // m_nBeforePow and m_nFailChance are 3 and 5, and 4 and 7, the steps are 4, 5 and 6.
        foreach (int level in Steps(m_nBeginPow, m_nGoalPow, m_listMultiResult))
        {
            Each((place, result) => place.Try(result, level));
            yield return Wait.Seconds(m_fResultFxHideDelay);
            // An item that started higher keeps its own level: one that began at 6 still shows 6
            // while the others reach 4.
            Each((place, result) => place.Show(result, Math.Max(result.m_nBeforePow, level)));
            // The rest of the level's time, 5 - 1.5 = 3.5 seconds by default.
            yield return Wait.Seconds(m_fResultFxDuration - m_fResultFxHideDelay);
        }
        ShowEnd();
    }

    private void ShowEnd()
    {
        Each((place, result) => place.Show(result, m_nGoalPow));
        m_nResultEvent = RESULT_TYPE.RESULT_DONE;
        // m_nFailChance serves as the level at which the item breaks, not as a probability: with a
        // goal of 6, a 5 is broken and a 7 is whole. The entire list is counted, even results that
        // have no slot.
        int broken = m_listMultiResult.Count(result => result.m_nFailChance <= m_nGoalPow);
        _lost.Text = broken > 0 ? CLocalization.Pair("Text_EnchantBroken", StringHelper.GroupSeparator(broken)) : "";
        _wayBack.ActiveSelf = broken > 0;
        m_btnScreenTouchExit.Node.ActiveSelf = true;
    }

    private void Each(Action<EnchantFate, CUIEnchant.CMultiEnchantResult> show)
    {
        // The shorter list sets the end, so spare slots are left untouched and surplus results
        // aren't drawn.
        for (int at = 0; at < Math.Min(m_tfSlotGroup.Count, m_listMultiResult.Count); at++)
        {
            show(m_tfSlotGroup[at], m_listMultiResult[at]);
        }
    }
}

/// <summary>One of the items, with its result.</summary>
internal sealed class EnchantFate : CUIBase
{
    [Widget] private CUIItemSlot _slot = null!;
    [Widget] private Effect _success = null!;
    [Widget] private Effect _breaks = null!;
    [Widget] private Node _broken = null!;

    public void Clear()
    {
        _slot.ClearItem();
        Light(null);
        _broken.ActiveSelf = ACTIVE = false;
    }

    /// <summary>Shows the attempt to reach a level, without its result.</summary>
    public void Try(CUIEnchant.CMultiEnchantResult result, int level) =>
        Light(result.m_nBeforePow >= level || level > result.m_nFailChance ? null : level == result.m_nFailChance ? _breaks : _success);

    public void Show(CUIEnchant.CMultiEnchantResult result, int level)
    {
        // The breaking level itself already counts as broken. From there on the slot shows the
        // item's own m_cPower instead of the replayed level.
        bool broken = level >= result.m_nFailChance;
        ACTIVE = true;
        _slot.SetIcon(result.m_pEnchantItem.m_item_index, EEquipType.ET_None,
            1, broken ? result.m_pEnchantItem.m_cPower : level, false, false);
        _broken.ActiveSelf = broken;
    }

    /// <summary>
    /// Null matches neither effect and so puts out both. Try passes it for an item that already
    /// stands at the level or broke at a lower one.
    /// </summary>
    private void Light(Effect? shown)
    {
        _success.Node.ActiveSelf = _success == shown;
        _breaks.Node.ActiveSelf = _breaks == shown;
    }
}
