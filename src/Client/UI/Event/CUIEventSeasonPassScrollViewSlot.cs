/*
 * Draws one step of the season pass, both as a row of the scrolling list and as a preview beside
 * it. OnUpdateViews compares the step with the progress in SeasonPassHelper and passes each
 * track's row to a SeasonPassReward. That class works out from the achievement's state whether to
 * show the collect button, the effect or the collected mark. Clicks go back to SeasonPassHelper,
 * which sends the requests.
 */
namespace Tiv;

/// <summary>A step of the season pass: its free reward, and the one for players who have bought the pass.</summary>
internal sealed class CUIEventSeasonPassScrollViewSlot : CUIScrollSlotBase
{
    [Widget] private Label m_StateText = null!;
    [Widget] private Node m_SpecialMark = null!;
    [Widget] private Node m_Effect_Here = null!;
    [Widget] private Node m_Dimed_Disable = null!;
    [Widget] private Node m_Dimed_Lock_Premium = null!;
    [Widget] private UIButton m_ButtonBuy = null!;
    [Widget] private Label m_BuyText = null!;
    [Widget] private SeasonPassReward m_RewardUI_Normal = null!;
    [Widget] private SeasonPassReward m_RewardUI_Premium = null!;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // Without a step, whatever was drawn before stays as it is.
        if (_item is not CSeasonPassData plank)
        {
            return;
        }
        SeasonPassHelper pass = SeasonPassHelper.s_Instance;
        int reached = pass.Progress.Step;
        m_StateText.Text = StringHelper.GroupSeparator(plank.Step);
        m_SpecialMark.ActiveSelf = plank.IsSpecial;
        // With step 4 reached, step 4 has the effect, steps from 5 on are dimmed, and only step 5
        // can offer the purchase of points.
        m_Effect_Here.ActiveSelf = plank.Step == reached;
        m_Dimed_Disable.ActiveSelf = plank.Step > reached;
        CGameTable.SStoreBase? points = SeasonPassHelper.Goods(EStoreBuyType.SBT_SEASONPASS_POINT);
        m_ButtonBuy.Node.ActiveSelf = plank.Step == reached + 1
            && points != null
            && pass.PassState == SeasonPassHelper.SeasonPassOpenState.Progress;
        m_BuyText.Text = StringHelper.GroupSeparator(points?.Use_Money_Amount ?? 0);
        m_RewardUI_Normal.Show(plank.Normal);
        m_RewardUI_Premium.Show(plank.Premium);
        // An id of 0 means that the premium track has no reward here, so there is nothing to lock.
        m_Dimed_Lock_Premium.ActiveSelf = plank.Premium.Achieve_id != 0 && !pass.IsPurchasedPremium;
    }

    /// <summary>Shows the rewards of a step beside the list, where there is no room for buttons.</summary>
    public void Preview(CSeasonPassData? plank)
    {
        OnUpdateViews(plank);
        // This has to follow OnUpdateViews, which may have switched the button and the reward
        // marks on.
        m_ButtonBuy.Node.ActiveSelf = false;
        m_RewardUI_Normal.ShowIconOnly();
        m_RewardUI_Premium.ShowIconOnly();
    }

    protected override void OnCreate() => m_ButtonBuy.Clicked.Add(static () => SeasonPassHelper.s_Instance.BuySeasonPassPoint());
}

internal sealed class SeasonPassReward : CUIBase
{
    [Widget] private CUIRewardSlot m_RewardSlot = null!;
    [Widget] private UIButton m_btnReceive = null!;
    [Widget] private Node m_RewardEffect = null!;
    [Widget] private Node m_Rewarded = null!;
    private uint _achievement;

    public void Show(CGameTable.SSeasonpassAchieve row)
    {
        _achievement = row.Achieve_id;
        // A missing item or a count of 0 hides the slot, the button and the mark together.
        bool any = row.RewardItem is { ItemCount: > 0 };
        EQuestState state = SeasonPassHelper.s_Instance.GetAchieveState(_achievement);
        m_RewardSlot.Node.ActiveSelf = any;
        if (any)
        {
            m_RewardSlot.AchieveReward(row.RewardItem);
        }
        m_btnReceive.Node.ActiveSelf = any && state == EQuestState.QS_COMPLETE;
        // Rewards are collected in order. If steps 2 and 3 are both complete and 2 is next, step 3
        // shows its button too, but with the unmet need and without the effect.
        bool current = SeasonPassHelper.s_Instance.IsCurrent(_achievement);
        CGameUtility.SetButtonActive(m_btnReceive, Needs.That(current, "ERR_TivPass_cant_get_reward"));
        m_RewardEffect.ActiveSelf = m_btnReceive.Node.ActiveSelf && current;
        m_Rewarded.ActiveSelf = any && state == EQuestState.QS_DONE;
    }

    public void ShowIconOnly() => m_btnReceive.Node.ActiveSelf = m_RewardEffect.ActiveSelf = m_Rewarded.ActiveSelf = false;

    protected override void OnCreate()
    {
        // The field is read at the click, so one handler serves whichever row was shown last.
        m_btnReceive.Clicked.Add(() => SeasonPassHelper.s_Instance.SendRewardRequest(_achievement));
        m_RewardSlot.Node.GetBelow<CUISlotBase>()!.SetSlotEvent(null, CUISlotBase.EventType.Evt_SeasonPass_ScrollView);
    }
}
