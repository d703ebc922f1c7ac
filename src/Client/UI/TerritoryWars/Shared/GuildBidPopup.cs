namespace Tiv;

/// <summary>The number pad for bids that are paid from the guild's chest.</summary>
internal abstract class GuildBidPopup : CUIBidCalculatePopup
{
    /// <summary>Called when the player has confirmed the bid.</summary>
    protected abstract void SendBid(int place, long gold);

    /// <summary>Shows the place, the guild's own bid and the number of guilds that bid.</summary>
    /// <param name="opening">The lowest possible first bid.</param>
    protected void ShowBids(uint place, long mine, long opening, long fund, int guilds)
    {
        m_nCurMapID = place;
        m_lMyBidGold = mine;
        m_lCurrentGuildGold = fund;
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
