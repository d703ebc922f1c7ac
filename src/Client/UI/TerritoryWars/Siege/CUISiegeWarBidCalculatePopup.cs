namespace Tiv;

/// <summary>The number pad for bids on castles.</summary>
internal sealed class CUISiegeWarBidCalculatePopup : GuildBidPopup
{
    /// <summary>Shows the castle and its bids as the server has last sent them.</summary>
    public void SetBidInfo(int map)
    {
        if (CNetData.s_Instance.ListSiegeWarfareInfo.Find(castle => castle.m_nMapID == map) is not { } castle)
        {
            return;
        }
        ShowBids((uint)map, castle.m_lMyGuildBidGold, CGameTable.MapDataBattle.GetValue((uint)map).Siege_MinBid,
            castle.m_lMyGuildGold, castle.m_nCurrentBidGuildCnt);
        Suggest(m_lMinBidMoney);
        m_txtBidRemainCount.Text = "";
        SetBidTime(castle.m_lBidStartTime, Math.Max(castle.m_lBidEndTime, castle.m_lBidEndDelayTime));
        SetBidTextGoldBidButton();
    }

    protected override void SendBid(int place, long gold) => CNetHandler.s_Instance.cs_guild_siegewarfare_bid_req(place, gold);

    /// <summary>The end of the bidding may have moved.</summary>
    protected override void AskAnew() => CNetHandler.s_Instance.cs_guild_siegewarfare_list_req();
}
