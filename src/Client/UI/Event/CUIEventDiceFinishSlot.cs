/*
 * Shows one reward for finished rounds of the dice board and lets the player ask for it. SetReward
 * must run before the button is used, since it stores the index that the click sends; Show then
 * sets the text, the highlight and the button from the newest state.
 */
namespace Tiv;

/// <summary>The reward for a number of rounds.</summary>
internal sealed class CUIEventDiceFinishSlot : CUIBase
{
    [Widget] private CUIItemSlot m_uiSlot = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private UIButton m_btnGetReward = null!;
    [Widget] private Label m_txtRewardBtn = null!;
    [Widget] private Node m_fxSelect = null!;

    public int Index { get; private set; }

    public void SetReward(int index, CGameTable.SDiceFinishReward row)
    {
        Index = index;
        m_txtTitle.Text = CLocalization.Format("DiceGameUI_Text_FinishCount", row.FinishCount);
        m_uiSlot.Initialize();
        m_uiSlot.SetIcon(row.RewardIndex, default, row.RewardValue, 0, false, false);
        m_uiSlot.SetProgressbar(true);
        m_uiSlot.SetSlotEvent(null, CUISlotBase.EventType.Evt_Dice_Item);
    }

    public void Show(EDiceRollFinishRewardState state, bool next)
    {
        m_fxSelect.ActiveSelf = next;
        m_txtRewardBtn.Text = CLocalization.GetValue(state switch
        {
            EDiceRollFinishRewardState.EDFT_COMPLETE => "DiceGameUI_Btn_FinishReward_002",
            EDiceRollFinishRewardState.EDFT_POSSIBLE => "Text_Take",
            _ => "DiceGameUI_Btn_FinishReward_001",
        });
        // The second need is tested only if the first yields null, so a collected reward is
        // refused as already given and not for missing rounds.
        CGameUtility.SetButtonActive(m_btnGetReward,
            Needs.That(state != EDiceRollFinishRewardState.EDFT_COMPLETE, "ERR_ALREADY_GIVED")
                ?? Needs.That(state == EDiceRollFinishRewardState.EDFT_POSSIBLE, "Need_Rounds"));
    }

    /// <summary>
    /// Index is read at the click, so the handler can be added before SetReward has run.
    /// </summary>
    protected override void OnCreate() => m_btnGetReward.Clicked.Add(() => CNetHandler.s_Instance.cs_dice_event_finish_reward_req(Index));
}
