/*
 * Shows how one enchantment attempt ended, in two touches of the same button. SetResult for
 * equipment and SetSpecialResult for the other types store the outcome by way of Prepare, which
 * also picks the waiting effect. A touch starts m_goResultFx and, after a delay, DoResultFx, which
 * fills the success or failure side and schedules EndFx. EndFx sets m_blEndFx, which turns the
 * next DoResultFx into a Close and lets Escape reach its base. Item names and equipment stats are
 * drawn with the help of CUIEnchant.
 */
namespace Tiv;

/// <summary>The result of an enchantment. The first touch uncovers it, the next one closes the window.</summary>
[Window(UI_UID.EnchantResult, "UI/EnchantResultWindow", Layer.Popup, BackKey = BackKey.Waits)]
internal sealed class CUIEnchantResult : CUIPopup
{
    [Widget] private Node m_goResultReady = null!;
    [Widget] private Node m_goReadyFx = null!;
    [Widget] private Node m_goReadySoulFx = null!;
    [Widget] private Node m_goSuccess = null!;
    [Widget] private Node m_goFail = null!;
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Node m_trFailItemSlot = null!;
    [Widget] private CUIListView m_trStatSlotArea = null!;
    [Widget] private Label m_txtSuccessNotice = null!;
    [Widget] private Label m_txtFailNotice = null!;
    [Widget] private Button m_btnShowResult = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label _failedName = null!;
    [Widget] private Node _broken = null!;

    /// <summary>The line about an automatic run, once for success and once for failure.</summary>
    [Widget] private List<Label> _run = [];
    [Widget] private Node _wayBack = null!;

    /// <summary>The effects for one, two and three levels gained at once.</summary>
    [Widget] private List<Effect> m_goSuccessFx = [];
    [Widget] private Effect m_goResultFx = null!;
    [Authored] private float m_fResultReadyFxDuration = 1;
    [Authored] private float m_fResultFxDuration = 0.5f;

    /// <summary>
    /// Null until Prepare has run. OnVisible and DoResultFx both check it, so showing or hiding the
    /// window without a result does no harm.
    /// </summary>
    private CNetData.CItemData? m_itemData;
    private bool m_blSuccess;
    /// <summary>
    /// Like the next two fields, written only by SetResult and read only when EnchantType is
    /// ET_Equipment, so a soul or spirit result may leave older values here.
    /// </summary>
    private int m_nCurrEnchant;
    private int m_nEnchantLevel;
    private bool m_blSafeEnchant;
    private bool m_blEndFx;

    public EEnchantType EnchantType { get; private set; }

    private static CUIEnchant? Window => CUIManager.s_Instance.GetWindow<CUIEnchant>();

    public void SetResult(CNetData.CItemData item, bool success, int before, int after, bool safe)
    {
        m_nCurrEnchant = before;
        m_nEnchantLevel = after;
        m_blSafeEnchant = safe;
        Prepare(EEnchantType.ET_Equipment, item, success);
    }

    /// <param name="run">What an automatic run has brought and cost; empty for a single try.</param>
    public void SetSpecialResult(EEnchantType type, CNetData.CItemData item, bool success, string run)
    {
        // The outcome isn't uncovered yet, so the success and the failure line get the same text;
        // only the side that DoResultFx turns on will show it.
        foreach (Label line in _run)
        {
            line.Text = run;
            line.Node.ActiveSelf = run.Length > 0;
        }
        Prepare(type, item, success);
    }

    /// <summary>The window can't be closed before the player has seen the result.</summary>
    public override bool Escape() => !m_blEndFx || base.Escape();

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnShowResult.Clicked.Add(() =>
        {
            // The button is held back until EndFx passes null, so that another touch can't queue a
            // second DoResultFx while the first is pending.
            CGameUtility.SetButtonActive(m_btnShowResult, Needs.AMoment);
            m_goResultFx.Node.ActiveSelf = true;
            // The closing touch takes this path too, so m_goResultFx plays again and Close follows
            // after the same delay, 0.5 seconds by default.
            CallAfter(m_fResultFxDuration, DoResultFx);
        });
    }

    protected override void OnVisible(bool visible)
    {
        // These parts depend on the outcome. They go dark on showing as well as on hiding, so that
        // nothing of an earlier result is seen before DoResultFx picks a side.
        foreach (Node part in (ReadOnlySpan<Node>)[m_goSuccess, m_goFail, _broken,
            m_goResultFx.Node, .. m_goSuccessFx.Select(static effect => effect.Node)])
        {
            part.ActiveSelf = false;
        }
        m_goResultReady.ActiveSelf = visible;
        if (!visible && m_itemData != null)
        {
            // Otherwise a DoResultFx or EndFx that is still waiting would run on the hidden
            // window.
            CancelCalls();
            Window?.RefreshEnchantSlot();
        }
    }

    private void Prepare(EEnchantType type, CNetData.CItemData item, bool success)
    {
        EnchantType = type;
        m_itemData = item;
        m_blSuccess = success;
        m_goReadyFx.ActiveSelf = type == EEnchantType.ET_Equipment;
        m_goReadySoulFx.ActiveSelf = type != EEnchantType.ET_Equipment;
    }

    private void DoResultFx()
    {
        if (m_blEndFx)
        {
            Close();
            return;
        }
        m_goResultFx.Node.ActiveSelf = false;
        m_goResultReady.ActiveSelf = false;
        m_goSuccess.ActiveSelf = m_blSuccess;
        m_goFail.ActiveSelf = !m_blSuccess;
        // Without an enchant window the details stay unfilled, but EndFx is still scheduled below,
        // so the player can get out.
        if (m_itemData != null && Window is { } window)
        {
            window.Uncover();
            if (m_blSuccess)
            {
                ShowSuccess(window, m_itemData);
            }
            else
            {
                ShowFailure(window, m_itemData);
            }
            window.SetEnchantItemSlotByResult();
        }
        CallAfter(m_fResultReadyFxDuration, EndFx);
    }

    private void EndFx()
    {
        m_blEndFx = true;
        CGameUtility.SetButtonActive(m_btnShowResult, null);
    }

    private void ShowSuccess(CUIEnchant window, CNetData.CItemData item)
    {
        // The item must have a row in ItemData; a missing one isn't handled here.
        CGameTable.SItemData row = CGameTable.ItemData.GetValue(item.m_item_index)!;
        Slot(m_trItemSlot).SetItem(item);
        if (EnchantType == EEnchantType.ET_Equipment)
        {
            CUIEnchant.ShowStats(m_trStatSlotArea, row, m_nCurrEnchant, m_nEnchantLevel);
        }
        else
        {
            // Soul effects are found by the item's group and its m_bSoulEnchant, spirit effects by
            // the item index alone. There is no before and after to compare, so each effect
            // becomes a line with a single value.
            List<uint>? gives = EnchantType == EEnchantType.ET_Soul
                ? CGameTable.SoulEnchantData.GetValue(row.SoulEnchant_GroupID, item.m_bSoulEnchant).EffectIDs
                : CGameTable.SpiritEnchantData.GetValue(item.m_item_index).EffectIDs;
            m_trStatSlotArea.ReleaseAllObject();
            foreach (CGameTable.SEffectData effect in EnchantStats.Effects(gives))
            {
                m_trStatSlotArea.AddObject<EnchantStatItem>()
                    .SetData(false, CLocalization.GetValue(effect.Option_Type), EnchantStats.ValueText(effect));
            }
        }
        string prefix = EnchantType switch
        {
            EEnchantType.ET_Soul => "Text_SoulEnchantPreName",
            EEnchantType.ET_Spirit => "Text_SpiritEnchantPreName",
            _ => "",
        };
        // The blank is joined to the prefix, so equipment, which has none, gets no leading space.
        m_txtItemName.Text = window.NameOf(item, prefix.Length == 0 ? "" : CLocalization.GetValue(prefix) + " ");
        m_txtSuccessNotice.Text = EnchantRules.Outcome(EnchantType, item, success: true, breaks: false);
        // Soul and spirit count as one step. From level 5 to 7 the gain is 2, which lights the
        // entry at index 1; a gain of 0, or one larger than the list, lights none.
        int gained = EnchantType == EEnchantType.ET_Equipment ? m_nEnchantLevel - m_nCurrEnchant : 1;
        if (gained >= 1 && gained <= m_goSuccessFx.Count)
        {
            m_goSuccessFx[gained - 1].Node.ActiveSelf = true;
        }
    }

    /// <summary>Shows the item once more, even if it broke.</summary>
    private void ShowFailure(CUIEnchant window, CNetData.CItemData item)
    {
        _failedName.Text = window.NameOf(item);
        bool whole = EnchantType != EEnchantType.ET_Equipment || m_blSafeEnchant;
        Slot(m_trFailItemSlot).SetItem(item);
        _broken.ActiveSelf = _wayBack.ActiveSelf = !whole;
        m_txtFailNotice.Text = EnchantRules.Outcome(EnchantType, item, success: false, breaks: !whole);
    }

    private static CUISlotBase Slot(Node place) => CUIUtile.GetSlotPool<CUISlotBase>(place, "UI/BaseSlot")!;
}
