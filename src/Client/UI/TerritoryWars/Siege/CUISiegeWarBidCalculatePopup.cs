using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Bids for a castle.</summary>
internal sealed class CUISiegeWarBidCalculatePopup : CUIBidCalculatePopup
{
    /// <summary>Fills the pad from what the server told last.</summary>
    public void SetBidInfo(int map)
    {
        m_nCurMapID = (uint)map;
        if (CNetData.s_Instance.ListSiegeWarfareInfo.Find(castle => castle.m_nMapID == map) is not { } castle)
        {
            return;
        }
        (m_lMyBidGold, m_lCurrentGuildGold) = (castle.m_lMyGuildBidGold, castle.m_lMyGuildGold);
        (m_lMinBidMoney, m_nMaxBidMoney) = SiegeBids.Limits(m_lMyBidGold, CGameTable.MapDataBattle.GetValue(m_nCurMapID).Siege_MinBid, m_lCurrentGuildGold, Limit);
        m_lCurrentBid = m_lMinBidMoney;
        m_txtDomainMapName.Text = Format("Text_DomainLocationBid", CGameTable.MapData.GetValue(m_nCurMapID).Name);
        m_goMyGuildBidInfo.ActiveSelf = castle.m_nCurrentBidGuildCnt != 0;
        m_goMaskingRanking.ActiveSelf = castle.m_nCurrentBidGuildCnt == 0;
        m_txtGoingBidGuide.Text = Format("Text_BeingBidGuide", castle.m_nCurrentBidGuildCnt);
        m_txtMyGuildName.Text = StringHelper.Literal(CNetData.s_Instance.GetGuildName());
        m_txtMyBidGuildMoney.Text = StringHelper.GroupSeparator(m_lMyBidGold);
        m_txtGuildFunding.Text = StringHelper.GroupSeparator(m_lCurrentGuildGold);
        m_txtBidRemainCount.Text = "";
        SetBidTime(castle.m_lBidStartTime, castle.m_lBidEndTime);
        SetBidTextGoldBidButton();
    }

    protected override void OnBid()
    {
        if (m_lMyBidGold >= Limit)
        {
            CNotice.Show(GetValue("Text_CantBidMaxMoney"));
            Close();
            return;
        }
        (int castle, long gold) = ((int)m_nCurMapID, m_lCurrentBid);
        CMessageBox.ShowTwoButton(Format("Text_AskDomainBattleBid", StringHelper.GroupSeparator(gold)), GetValue("OkButton"), GetValue("CancelButton"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                CNetHandler.s_Instance.cs_guild_siegewarfare_bid_req(castle, gold);
            }
        });
    }

    /// <summary>The end may have moved.</summary>
    protected override void OnTimeOver() => CNetHandler.s_Instance.cs_guild_siegewarfare_list_req();
}
