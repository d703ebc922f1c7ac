using static Tiv.ECWBossState;

namespace Tiv;

/// <summary>The button of the boss that all worlds fight together: for bids before the fight, and for the auction after it.</summary>
internal sealed class CUICrossWorldBossButton : ContentButton
{
    private static CNetData.CCrossWorldBossData Fight => Data.CrossWorldBossData;

    protected override EMapType Place => EMapType.MT_CROSSWORLDBOSS;

    /// <summary>End of the present phase. On the boss's map the button is only shown for the auction.</summary>
    protected override long? PhaseEnd
    {
        get
        {
            ECWBossState state = Fight.m_eState.Value;
            bool shown = CMapManager.IsCrossWorldBossMap
                ? state == CBS_AUCTION
                : state is CBS_BID_START or CBS_ENTER_READY or CBS_ENTER or CBS_START or CBS_RESULT;
            return shown && Fight.TimeLeft > 0 ? GameTimer.GetServerTime() + Fight.TimeLeft : null;
        }
    }

    /// <summary>Called twice: to the bids, and players who have paid for a place also when it is open, because they lose it if they don't come.</summary>
    protected override Call? Invitation => Fight.m_eState.Value switch
    {
        CBS_BID_START when Data.GetMyPlayerLevel() >= CGameTable.WorldBossConfig.CWBoss_Level_Limit =>
            new Call(CLocalization.GetValue("Text_CWBoss_Opens"), Way: "Text_DomainBidding"),
        CBS_ENTER when Fight.m_CrossWorldBossBidCost > 0 =>
            new Call(CLocalization.GetValue("Text_CWBoss_Enter"), "Text_CWBoss_RemainTime_Entry"),
        _ => null,
    };

    protected override void OnClick()
    {
        bool sale = Fight.m_eState.Value == CBS_AUCTION;
        if (sale && CMapManager.IsCrossWorldBossMap)
        {
            Net.cs_cross_world_boss_auction_list_req();
            if (Fight.IsCWAuctionOpen)
            {
                CUIManager.s_Instance.OpenWindow(UI_UID.CrossWorldAuctionPopup);
            }
        }
        else if (sale || CMapManager.Rules.IsCrossWorld)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantNotUseTeleportItem"));
        }
        else if (Fight.m_eState.Value is CBS_BID_START or CBS_ENTER_READY or CBS_ENTER)
        {
            CUIManager.s_Instance.OpenWindow<CUICrossWorldDungeon>()?.OpenBossEnter();
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_CROSS_WORLD_BOSS_ENTER_TIME"));
        }
    }

    protected override string Step => CLocalization.GetValue(Fight.m_eState.Value switch
    {
        CBS_BID_START => "Text_CWBoss_Bidding",
        CBS_ENTER_READY => "Text_CWBoss_BidEnd",
        CBS_AUCTION => "Text_CWBoss_Auction_Title",
        CBS_ENTER when Fight.m_CrossWorldBossBidCost > 0 => "Monarch_UI_EnterBTN", // 0 after a lost bid
        _ => "Text_Doing",
    });

    protected override void OnDraw() =>
        m_imgIcon.Sprite = CSpriteAtlas.GetIconSprite(Fight.m_eState.Value == CBS_AUCTION ? "glyph.gavel" : "glyph.moon");
}
