namespace Tiv;

/// <summary>The pad for bids that a guild pays from its chest.</summary>
internal abstract class GuildBidPopup : CUIBidCalculatePopup
{
    /// <summary>The player has confirmed the bid.</summary>
    protected abstract void SendBid(int place, long gold);

    /// <summary>What is bid for, and what my guild and the others have to do with it.</summary>
    /// <param name="opening">The least that a first bid can be.</param>
    protected void ShowBids(uint place, long mine, long opening, long fund, int guilds)
    {
        (m_nCurMapID, m_lMyBidGold, m_lCurrentGuildGold) = (place, mine, fund);
        (m_lMinBidMoney, m_nMaxBidMoney) = SiegeBids.Limits(mine, opening, fund, Limit);
        m_txtDomainMapName.Text = CLocalization.Format("Text_DomainLocationBid", CGameTable.MapData.GetValue(place).Name);
        m_goMyGuildBidInfo.ActiveSelf = guilds != 0;
        m_goMaskingRanking.ActiveSelf = guilds == 0;
        m_txtGoingBidGuide.Text = CLocalization.Format("Text_BeingBidGuide", guilds);
        m_txtMyGuildName.Text = CNetData.s_Instance.GetGuildName();
        m_txtMyBidGuildMoney.Text = StringHelper.GroupSeparator(mine);
        m_txtGuildFunding.Text = StringHelper.GroupSeparator(fund);
    }

    protected override void OnBid(long amount)
    {
        if (m_lMyBidGold >= Limit)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_CantBidMaxMoney"));
            Close();
            return;
        }
        int place = (int)m_nCurMapID;
        Confirm(CLocalization.Format("Text_AskDomainBattleBid", StringHelper.GroupSeparator(amount)), () => SendBid(place, amount));
    }
}
