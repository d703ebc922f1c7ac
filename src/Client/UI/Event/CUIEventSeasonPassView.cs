/*
 * Shows the season pass as a scrolling list of steps with the points, the end date, the purchase
 * and a preview of the next special reward. Open scrolls to where the player should continue and
 * asks the server for fresh pass data. OnDraw reads everything from SeasonPassHelper, which holds
 * the steps and the state. Scrolling refreshes the preview, and a collected reward moves the list
 * to its step. Row indexes are taken as step number minus 1, so steps must count from 1 without
 * gaps.
 */
namespace Tiv;

/// <summary>The season pass, drawn as a jetty of planks: its steps, how far the player has come, and the purchase that doubles the rewards.</summary>
internal sealed class CUIEventSeasonPassView : CUIGroupView
{
    /// <summary>How many steps are visible above the one to which the list scrolls at first.</summary>
    private const int StepsBefore = 1;
    private const float ScrollTime = 0.4f;

    [Widget] private CUIScrollViewBaseUint m_ScrollView = null!;
    [Widget] private Label m_EndDateText = null!;
    [Widget] private Label m_StepText = null!;
    [Widget] private Picture m_PointSlider = null!;
    [Widget] private Label m_PointText = null!;
    [Widget] private UIButton m_ButtonBuyPremium = null!;
    [Widget] private Label m_PremiumPriceText = null!;
    [Widget] private Node m_goPremiumOver = null!;
    [Widget] private Node m_goPremiumBought = null!;
    [Widget] private UIButton m_ButtonReceiveAll = null!;
    [Widget] private UIButton m_ButtonMission = null!;
    [Widget] private CUIEventSeasonPassScrollViewSlot m_NextSpecialReward = null!;

    private static SeasonPassHelper Pass => SeasonPassHelper.s_Instance;

    public override void Open()
    {
        base.Open();
        m_ScrollView.SetListItems(Pass.Steps.Count);
        // The first step with a reward to collect on either track, or -1 if there is none.
        int left = Pass.Steps.FindIndex(static step =>
            Pass.GetAchieveState(step.Normal.Achieve_id) == EQuestState.QS_COMPLETE
            || Pass.GetAchieveState(step.Premium.Achieve_id) == EQuestState.QS_COMPLETE);
        // A reward waiting at index 7 scrolls to 6. With none waiting and step 5 reached, the
        // target is 5 - 1 - 1 = 3. At step 0 the sum is -2, which Max raises to 0.
        m_ScrollView.ScrollTo(Math.Max(0, (left >= 0 ? left : Pass.Progress.Step - 1) - StepsBefore));
        CNetHandler.s_Instance.cs_player_tiv_pass_info_req();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // The steps are replaced when the season changes, so an index from a longer list may lie
        // past the end.
        m_ScrollView.OnGetItem = static at => at < Pass.Steps.Count ? Pass.Steps[at] : null;
        m_ScrollView.Moved.Add(_ => ShowAhead());
        this.Hear(CNetHandler.s_Instance.AchievementRewarded, Follow);
        m_ButtonReceiveAll.Clicked.Add(static () => Pass.ReceiveAllReward());
        m_ButtonMission.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.SeasonPassMissionPopup));
        m_ButtonBuyPremium.Clicked.Add(static () =>
        {
            // The state is read again at the click, since it may have changed after the button was
            // drawn.
            if (Pass.PassState == SeasonPassHelper.SeasonPassOpenState.Progress
                && SeasonPassHelper.Goods(EStoreBuyType.SBT_SEASONPASS) is { } goods)
            {
                CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()?.OpenPopup(goods);
            }
        });
    }

    protected override void OnDraw()
    {
        (int step, int point, int need) = Pass.Progress;
        uint season = (uint)CNetData.s_Instance.SeasonPass.m_nTivPassSeasonIndex;
        m_EndDateText.Text = CGameTable.SeasonpassGroup.TryGet(season, out var row)
            ? StringHelper.Until("Text_TivPass_ExpirationDate", row.Close_Time)
            : "";
        m_StepText.Text = StringHelper.GroupSeparator(step);
        m_PointText.Text = need == 0 ? "" : $"{point}/{need}";
        // A need of 0 means that no further step is left, so the bar is full; dividing would give
        // NaN. The cast keeps the fraction: 30 of 120 fills 0.25, where integers would give 0.
        m_PointSlider.Fill = need == 0 ? 1 : (float)point / need;
        bool sells = Pass.PassState == SeasonPassHelper.SeasonPassOpenState.Progress;
        // Exactly one of these three is on: bought, for sale, or no longer for sale.
        m_goPremiumBought.ActiveSelf = Pass.IsPurchasedPremium;
        m_ButtonBuyPremium.Node.ActiveSelf = !Pass.IsPurchasedPremium && sells;
        m_goPremiumOver.ActiveSelf = !Pass.IsPurchasedPremium && !sells;
        m_PremiumPriceText.Text = StringHelper.GroupSeparator(SeasonPassHelper.Goods(EStoreBuyType.SBT_SEASONPASS)?.Use_Money_Amount ?? 0);
        CGameUtility.SetButtonActive(m_ButtonReceiveAll, Needs.Rewards(Pass.GetReceiveAllButtonState()));
        m_ScrollView.SetListItems(Pass.Steps.Count);
        ShowAhead();
    }

    /// <summary>Shows the next special reward that lies beyond the visible part of the list.</summary>
    private void ShowAhead()
    {
        // If rows 3 to 8 are visible, seen is 8 and the search starts at index 9, which is step
        // 10. If no row is visible, seen is -1 and the search covers all steps.
        int seen = Pass.Steps.FindLastIndex(step => m_ScrollView.VisibleRow(step.Step - 1) != null);
        // With no special step ahead, the last step is previewed.
        m_NextSpecialReward.Preview(Pass.Steps.Skip(seen + 1).FirstOrDefault(static step => step.IsSpecial) ?? Pass.Steps.LastOrDefault());
    }

    /// <summary>Scrolls to each reward that is collected, so that the player sees it.</summary>
    private void Follow(CNetHandler.AchieveReward reward)
    {
        // Failure is checked first, as a refusal may not name a reward. The table lookup then
        // drops achievements outside the season pass, and a step already in view causes no
        // scrolling.
        if (!reward.Failed
            && CGameTable.SeasonpassAchieve.TryGet(reward.Index, out var row)
            && m_ScrollView.VisibleRow(row.Achieve_Step - 1) == null)
        {
            m_ScrollView.ScrollTo(row.Achieve_Step - 1, ScrollTime);
        }
    }
}
