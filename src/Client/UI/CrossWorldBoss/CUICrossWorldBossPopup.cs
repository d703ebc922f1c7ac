/*
 * Lets the player bid for a place in the cross-world boss fight and enter once a place is won.
 * Opening the popup requests the current bid figures; OnDraw sets texts and buttons from the
 * shared fight data and from the rules that CrossWorldBossPhases.Of derives from it. The bid
 * button opens the number pad, which fills the guild fields of its base class with the player's
 * own money and sends the bid after a confirmation. CrossWorldBossBids supplies the currency to
 * both, and the lowest bid to the pad.
 */
using R3;
using static Tiv.ECWBossState;

namespace Tiv;

/// <summary>The cross-world boss: players bid for places in the fight, and the winners enter from here.</summary>
internal sealed class CUICrossWorldBossPopup : InnerPopup
{
    [Widget] private CUICrossWorldBossBidCalculatePopup m_BidCalculatePopup = null!;
    [Widget] private CUICrossWorldBossRewardPopup m_crossWorldBossRewardPopup = null!;
    [Widget] private TexturePicture m_imgPlace = null!;
    [Widget] private Picture m_imgBoss = null!;
    [Widget] private UIButton m_Btn_Refresh = null!;
    [Widget] private UIButton m_Btn_Bid = null!;
    [Widget] private UIButton m_Btn_Reward = null!;
    [Widget] private UIButton m_Btn_Enter = null!;
    [Widget] private Label m_Text_BidState = null!;
    [Widget] private Label m_Text_BidRemainTime = null!;
    [Widget] private Node m_Group_BidNone = null!;
    [Widget] private Node m_Group_Bid = null!;
    [Widget] private Picture m_Icon_BidCost = null!;
    [Widget] private Label m_Text_BidCost = null!;

    private static CNetData.CCrossWorldBossData Fight => Data.CrossWorldBossData;

    public override void Open()
    {
        base.Open();
        CGameTable.CWorldBossConfig rules = CGameTable.WorldBossConfig;
        m_imgPlace.Texture = CMapHelper.LoadingPicture((uint)rules.CWBoss_Content_Map);
        m_imgBoss.Sprite = CSpriteAtlas.GetMonsterSprite(CGameTable.MonsterData.GetValue((uint)rules.CWBoss_Spawn).Icon_Img);
        Net.cs_cross_world_boss_bid_refresh_info_req();
    }

    /// <summary>
    /// The inner popups are asked first, and the first that handles Escape ends the chain, so one
    /// key press closes one layer at most.
    /// </summary>
    public override bool Escape() => m_BidCalculatePopup.Escape() || m_crossWorldBossRewardPopup.Escape() || base.Escape();

    public override void Close()
    {
        m_BidCalculatePopup.Close();
        m_crossWorldBossRewardPopup.Close();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Btn_Refresh.Clicked.Add(Net.cs_cross_world_boss_bid_refresh_info_req);
        m_Btn_Bid.Clicked.Add(m_BidCalculatePopup.Open);
        m_Btn_Reward.Clicked.Add(m_crossWorldBossRewardPopup.Open);
        m_Btn_Enter.Clicked.Add(Net.EnterCrossWorldBoss);
        // Skip(1) drops the value that m_eState delivers on subscribing, so just later values
        // count. When bidding ends the pad closes, so that no bid is entered in another phase.
        Fight.m_eState.Skip(1).Where(static state => state != CBS_BID_START).Subscribe(_ => m_BidCalculatePopup.Close()).EndWith(this);
        ACTIVE = false;
    }

    protected override void OnDraw()
    {
        CrossWorldBossPhases.Doors doors = CrossWorldBossPhases.Of(Fight.m_eState.Value,
            Fight.m_CrossWorldBossBidCost, Fight.m_CrossWorldBossBidSuccess, Data.GetMyPlayerLevel());
        m_Text_BidState.Text = CLocalization.Format(doors.Text, Fight.m_CrossWorldBossBidUserCount);
        m_Group_Bid.ActiveSelf = doors.ShowsBid;
        // after bidding has closed, a missing bid may also be one that was too low
        m_Group_BidNone.ActiveSelf = !doors.ShowsBid && doors.Refresh;
        m_Icon_BidCost.Sprite = Propert.Icon(CrossWorldBossBids.Money);
        m_Text_BidCost.Text = StringHelper.GroupSeparator(Fight.m_CrossWorldBossBidCost);
        CGameUtility.SetButtonActive(m_Btn_Refresh, Needs.That(doors.Refresh, "ERR_NO_BID_TIME"));
        // The first unmet condition supplies the reason: outside bidding time the player reads
        // ERR_NO_BID_TIME, even if the level is also too low.
        CGameUtility.SetButtonActive(m_Btn_Bid, Needs.That(doors.Refresh, "ERR_NO_BID_TIME") ?? Needs.That(doors.Bid, "ERR_NO_LEVEL"));
        // During CBS_ENTER the time is not the obstacle, so a closed door is put down to a missing
        // place in the fight.
        string closed = Fight.m_eState.Value == CBS_ENTER ? "ERR_CROSS_WORLD_BOSS_MEMBER" : "ERR_CROSS_WORLD_BOSS_ENTER_TIME";
        CGameUtility.SetButtonActive(m_Btn_Enter, Needs.That(doors.Enter, closed));
        TimeSpan left = TimeSpan.FromSeconds(Fight.TimeLeft);
        // With 125 seconds left the text shows 02:05. At zero the first two cases fail, and the
        // label goes blank until the next phase arrives.
        m_Text_BidRemainTime.Text = Fight.m_eState.Value switch
        {
            CBS_BID_START when left > TimeSpan.Zero =>
                CLocalization.Format("Text_CWBoss_Bid_EndTime", $"{left.Minutes:d2}:{left.Seconds:d2}"),
            CBS_ENTER_READY when left > TimeSpan.Zero =>
                CLocalization.Format("Text_CWBoss_Enter_StartTime", $"{left.Minutes:d2}:{left.Seconds:d2}"),
            CBS_NONE when Fight.m_lNextStartDate > 0 =>
                CGameUtility.GetEnd_RemainingTime(CLocalization.GetValue("Text_CWBoss_Bid_StartTime"), Fight.m_lNextStartDate),
            _ => "",
        };
    }
}

/// <summary>The number pad for bids. It uses the player's money instead of a guild's.</summary>
internal sealed class CUICrossWorldBossBidCalculatePopup : CUIBidCalculatePopup
{
    private static CNetData.CCrossWorldBossData Fight => CNetData.s_Instance.CrossWorldBossData;

    /// <summary>
    /// OnBid casts the amount to int for the request, so this limit must not exceed int.MaxValue.
    /// </summary>
    protected override long Limit => int.MaxValue;

    protected override void UIInitial()
    {
        base.UIInitial();
        ACTIVE = false;
    }

    protected override void OnBid(long amount)
    {
        string price = $"{Propert.Name(CrossWorldBossBids.Money)} {StringHelper.GroupSeparator(amount)}";
        // The request and Close sit in the callback, so the pad stays open while the question is
        // unanswered.
        Confirm(CLocalization.Format("Text_CWBoss_Bid_Ask", price), () =>
        {
            CNetHandler.s_Instance.cs_cross_world_boss_bid_req((int)amount);
            Close();
        });
    }

    protected override void OnDraw()
    {
        long held = CNetData.s_Instance.m_PropertyData.GetProperty(CrossWorldBossBids.Money);
        m_lMyBidGold = Fight.m_CrossWorldBossBidCost;
        // A last bid of 500 gives 501 with 2,000 in hand, but 300 with only 300. A bid below 1 or
        // equal to int.MaxValue counts as none and gives 1, or 0 if nothing is held.
        m_lMinBidMoney = CrossWorldBossBids.Least(Fight.m_CrossWorldBossBidCost, held);
        (m_nMaxBidMoney, m_lCurrentGuildGold) = (held, held - m_lMyBidGold);
        Suggest(m_lMinBidMoney);
        m_goMyGuildBidInfo.ActiveSelf = m_lMyBidGold > 0;
        m_goMaskingRanking.ActiveSelf = m_lMyBidGold == 0;
        m_txtGoingBidGuide.Text = CLocalization.Format("Text_CWBoss_Bid_Ing", Fight.m_CrossWorldBossBidUserCount);
        m_txtDomainMapName.Text = CLocalization.GetValue("Text_CWBoss_Title");
        m_txtMyGuildName.Text = CNetData.s_Instance.m_MyPlayer.m_strPlayerName;
        m_txtBidRemainCount.Text = "";
        m_txtMyBidGuildMoney.Text = StringHelper.GroupSeparator(m_lMyBidGold);
        m_txtGuildFunding.Text = StringHelper.GroupSeparator(held);
        long now = GameTimer.GetServerTime();
        long end = now + Fight.TimeLeft;
        // The start is worked back from the end: if the phase lasts 600 seconds and 200 are left,
        // it began 400 seconds ago.
        SetBidTime(end - CrossWorldBossPhases.Length(CBS_BID_START), end);
        SetBidTextGoldBidButton();
    }
}

/// <summary>The money with which players bid for places, and the lowest possible bid.</summary>
internal static class CrossWorldBossBids
{
    public static EPropertType Money => (EPropertType)CGameTable.WorldBossConfig.CWBoss_Bid_Money_Type;

    /// <summary>The lowest possible bid: one more than the player's last bid, but never more than the player has.</summary>
    public static long Least(int bid, long held) => Math.Min(held, bid is < 1 or int.MaxValue ? 1 : bid + 1L);
}
