using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Bids for a domain. Late bids buy everybody more time, and each guild has only a few of them.</summary>
internal sealed class CUIDomainBidCalulatePopup_New : CUIBidCalculatePopup
{
    private const int Round = 30;
    private bool _extended;
    private int _lateBidsLeft;

    /// <summary>How long the last moment takes, since its end was told.</summary>
    private long _lasts;

    protected override long Limit => CGameTable.GuildWar.Domain_BidMoneyMax;

    public override void Open()
    {
        base.Open();
        (m_nCurMapID, _extended, _lasts) = (0, false, 0);
    }

    /// <summary>Fills the pad. What is being typed stays while it would still do.</summary>
    public void SetBidInfo(CNetData.CDomainInfo domain, CNetHandler.DomainBids bids)
    {
        CGameTable.CGuildWar rules = CGameTable.GuildWar;
        long opening = CGameTable.m_mapDataDomain.GetValue((uint)bids.Domain).DomainMinBidCount;
        m_lMinBidMoney = Math.Min(bids.Mine > 0 ? bids.Mine + 1 : opening, Limit);
        m_lCurrentBid = m_nCurMapID == bids.Domain ? Math.Max(m_lCurrentBid, m_lMinBidMoney) : m_lMinBidMoney;
        m_nCurMapID = (uint)bids.Domain;
        (m_lMyBidGold, m_lCurrentGuildGold, m_nMaxBidMoney) = (bids.Mine, bids.GuildGold, Math.Min(bids.Mine + bids.GuildGold, Limit));

        m_txtDomainMapName.Text = Format("Text_DomainLocationBid", CGameTable.MapData.GetValue(m_nCurMapID).Name);
        m_goMyGuildBidInfo.ActiveSelf = bids.Guilds > 0;
        m_goMaskingRanking.ActiveSelf = bids.Guilds == 0;
        m_txtGoingBidGuide.Text = Format("Text_BeingBidGuide", bids.Guilds);
        m_txtMyGuildName.Text = StringHelper.Literal(CNetData.s_Instance.GetGuildName());
        m_txtMyBidGuildMoney.Text = StringHelper.GroupSeparator(bids.Mine);
        m_txtGuildFunding.Text = StringHelper.GroupSeparator(bids.GuildGold);

        _lateBidsLeft = Math.Max(0, rules.ExtensionCount - domain.m_nMyBidGuildCount);
        m_txtBidRemainCount.Text = domain.m_bExtensionBidTime ? Format("Text_LateBidsLeft", _lateBidsLeft, rules.ExtensionCount) : "";
        SetBidTime(domain.m_bExtensionBidTime ? bids.End - LastsFrom(bids.End) : domain.m_lStartBidTime, bids.End);
        _extended = domain.m_bExtensionBidTime;
        SetBidTextGoldBidButton();
    }

    protected override bool MayBid => !_extended || _lateBidsLeft > 0;

    /// <summary>In the last moment others may bid at any time.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (_extended && IsVisible && GameTimer.NextSecond())
        {
            CNetHandler.s_Instance.cs_domain_bid_cur_info_req((int)m_nCurMapID);
        }
    }

    protected override void OnBid()
    {
        if (m_lMyBidGold >= Limit)
        {
            CNotice.Show(GetValue("Text_CantBidMaxMoney"));
            Close();
            return;
        }
        (int domain, long gold) = ((int)m_nCurMapID, m_lCurrentBid);
        CMessageBox.ShowTwoButton(Format("Text_AskDomainBattleBid", StringHelper.GroupSeparator(gold)), GetValue("OkButton"), GetValue("CancelButton"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                CNetHandler.s_Instance.cs_domain_war_bid_req(domain, gold);
            }
        });
    }

    /// <summary>The bar of a last moment that had begun before the pad was opened starts at the next half minute.</summary>
    private long LastsFrom(long end)
    {
        long left = Math.Max(0, end - GameTimer.GetServerTime());
        if (!_extended)
        {
            _lasts = (left + Round - 1) / Round * Round;
        }
        else if (end != m_lBidEndTime)
        {
            _lasts = left;
        }
        return _lasts;
    }
}
