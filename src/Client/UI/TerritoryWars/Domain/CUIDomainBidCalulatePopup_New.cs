using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Bids for a domain. A late bid extends the time for all guilds, and each guild has only a few of them.</summary>
internal sealed class CUIDomainBidCalulatePopup_New : GuildBidPopup
{
    private const int Round = 30;
    private bool _extended;
    private int _lateBidsLeft;

    /// <summary>The length of the present extension in seconds, counted from the moment when its end was known.</summary>
    private long _lasts;

    protected override long Limit => CGameTable.GuildWar.Domain_BidMoneyMax;

    public override void Open()
    {
        base.Open();
        m_nCurMapID = 0;
        _extended = false;
        _lasts = 0;
    }

    /// <summary>Shows the domain and its bids.</summary>
    public void SetBidInfo(CNetData.CDomainInfo domain, CNetHandler.DomainBids bids)
    {
        CGameTable.CGuildWar rules = CGameTable.GuildWar;
        CGameTable.SDomainBattle row = CGameTable.m_mapDataDomain.GetValue((uint)bids.Domain);
        ShowBids((uint)bids.Domain, bids.Mine, row.DomainMinBidCount, bids.GuildGold, bids.Guilds);
        // a lower bid is accepted, but doesn't win
        Suggest(Math.Max(m_lMinBidMoney, DomainBoard.LeastToWin(domain, row.DomainGuildCount, row.DomainMinBidCount)));
        _lateBidsLeft = Math.Max(0, rules.ExtensionCount - domain.m_nMyBidGuildCount);
        m_txtBidRemainCount.Text = domain.m_bExtensionBidTime ? Format("Text_LateBidsLeft", _lateBidsLeft, rules.ExtensionCount) : "";
        SetBidTime(domain.m_bExtensionBidTime ? bids.End - LastsFrom(bids.End) : domain.m_lStartBidTime, bids.End);
        _extended = domain.m_bExtensionBidTime;
        SetBidTextGoldBidButton();
    }

    protected override bool MayBid => !_extended || _lateBidsLeft > 0;

    /// <summary>Requests the bids every second during an extension, as other guilds can bid at any time.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (_extended && IsVisible && GameTimer.NextSecond())
        {
            CNetHandler.s_Instance.cs_domain_bid_cur_info_req((int)m_nCurMapID);
        }
    }

    protected override void SendBid(int place, long gold) => CNetHandler.s_Instance.cs_domain_war_bid_req(place, gold);

    /// <summary>A late bid of another guild may have moved the end.</summary>
    protected override void AskAnew() => CNetHandler.s_Instance.cs_domain_bid_cur_info_req((int)m_nCurMapID);

    /// <summary>The length of an extension, for the bar. If the extension had begun before the pad was opened, its length is rounded up to half minutes.</summary>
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
