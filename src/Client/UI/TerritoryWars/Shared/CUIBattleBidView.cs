using static Tiv.CLocalization;

namespace Tiv;

/// <summary>A page with castles or domains that guilds bid for, the details of the selected one, and the state of the bidding.</summary>
internal abstract class CUIBattleBidView : GuildView
{
    private const float RENEWAL_EXECUTE_DELAYTIME = 5;

    [Widget] protected CUIListView m_listViewDomainInfo = null!;

    [Widget] protected Node m_goMiddleGuildInfo = null!;
    [Widget] protected Label m_txtLocationBidMap = null!;
    [Widget] protected Label m_txtDomainBattleStartTime = null!;
    [Widget] protected Label m_txtAccumulationDia = null!;
    [Widget] protected Label m_txtAccumulationGold = null!;
    [Widget] protected Label m_txtRewardGold = null!;
    [Widget] protected Label m_txtExclusiveUseBuff = null!;
    [Widget] private UIButton m_btnDomainBattleDetailInfo = null!;

    [Widget] protected Label m_txtRecordBid = null!;
    [Widget] private Label m_txtBidMessage = null!;
    [Widget] private Node m_goMyGuildBidInfo = null!;
    [Widget] private Label m_txtMyGuildGold = null!;
    [Widget] private Node m_goDomainBidTime = null!;
    [Widget] private Label m_txtDomainBattleBidStartTime = null!;
    [Widget] private Label m_txtDomainBattleBidEndTime = null!;
    [Widget] private Node m_goRemainTimeObject = null!;
    [Widget] private Label m_txtDomainBidRemainTime = null!;
    [Widget] private UIButton m_btnRenewal = null!;
    [Widget] private UIButton m_btnBid = null!;
    [Widget] private UIButton m_btnHelp = null!;
    [Widget] private CUIBattleBidHelpPopup m_cBattleBidHelpPopup = null!;

    private readonly Pause _renewal = new(RENEWAL_EXECUTE_DELAYTIME);
    private readonly Renewal _begins = new();
    private readonly Renewal _ends = new();

    /// <summary>Requests the list again and again, as the server doesn't announce the bids of other guilds.</summary>
    private readonly Pause _unasked = new(RENEWAL_EXECUTE_DELAYTIME);
    private long _bidsEnd;
    private long _bidsBegin;
    private string _extension = "";

    public enum EBidState
    {
        E_BidNone,
        E_BidSuccess,
        E_BidFail,
    }

    protected int m_nSelectMapID { get; private set; }

    /// <summary>The feature that the server can switch off.</summary>
    protected abstract ContentDefine BidContent { get; }

    /// <summary>The text that says who can bid.</summary>
    protected abstract string BidGuide { get; }
    protected override IEnumerable<CUIPopup> Popups => [m_cBattleBidHelpPopup];
    protected static string MapName(int map) => CGameTable.MapData.TryGet((uint)map, out var row) ? row.Name : "";

    public void SelectDomain(int map) => m_nSelectMapID = map;

    protected override void OnDraw()
    {
        ShowPlaces();
        m_txtLocationBidMap.Text = MapName(m_nSelectMapID);
        RefreshInfo();
    }

    /// <summary>Shows a row for each castle or domain.</summary>
    protected abstract void ShowPlaces();

    /// <summary>Shows the details of the selected castle or domain, if there is one.</summary>
    protected abstract void RefreshInfo();

    /// <summary>Requests the list from the server again.</summary>
    protected abstract void Renew();

    /// <summary>Called when a player who is allowed to bid has pressed the button.</summary>
    protected abstract void OpenPopupEnterBidGold();

    protected abstract void OpenMapHelp();

    protected override void UIInitial()
    {
        base.UIInitial();
        m_goRemainTimeObject.ActiveSelf = false;
        m_goDomainBidTime.ActiveSelf = false;
        m_goMyGuildBidInfo.ActiveSelf = false;
        m_goMiddleGuildInfo.ActiveSelf = false;
        m_txtRecordBid.Text = m_txtBidMessage.Text = "";
        m_btnDomainBattleDetailInfo.Clicked.Add(OpenMapHelp);
        m_btnBid.Clicked.Add(Bid);
        m_btnHelp.Clicked.Add(() => m_cBattleBidHelpPopup.Open(BidGuide));
        m_btnRenewal.Clicked.Add(() =>
        {
            _renewal.Begin();
            Renew();
        });
    }

    /// <summary>Shows a row for each castle or domain. The selection stays; if it is gone, the first row is selected.</summary>
    protected void ShowPlaces<TRow, TPlace>(IReadOnlyList<TPlace> places, Action<TRow, TPlace> show) where TRow : CUIBidDomainInfo
    {
        m_listViewDomainInfo.ReleaseAllObject();
        List<TRow> rows = [];
        foreach (TPlace place in places)
        {
            TRow row = m_listViewDomainInfo.AddObject<TRow>();
            row.Chosen = SelectDomain;
            show(row, place);
            rows.Add(row);
        }
        TRow? chosen = rows.Find(row => row.CurrentDomainMapID == m_nSelectMapID) ?? rows.FirstOrDefault();
        rows.ForEach(row => row.Mark(row == chosen));
        m_nSelectMapID = chosen?.CurrentDomainMapID ?? 0;
    }

    protected override void OnFrame()
    {
        _renewal.Show(m_btnRenewal);
        bool turns = _bidsBegin != 0 && _begins.IsDue(_bidsBegin + 1); // the server's clock may be a little late
        turns |= _bidsEnd != 0 && _ends.IsDue(_bidsEnd); // the time for bids is over, or was extended
        if (turns || !_unasked.Runs)
        {
            _unasked.Begin();
            Renew();
        }
    }

    /// <summary>Shows the state of the guild's bid. Only the guild master sees more than whether it has won.</summary>
    /// <param name="myBid">The guild's bid; 0 for none.</param>
    /// <param name="needsBid">False for the guild that holds the place: it defends it without a bid.</param>
    protected void VisibleBidState(EBidState state, string message, long myBid, bool needsBid = true)
    {
        bool master = Data.IsGuildMaster();
        m_txtBidMessage.Text = !Data.IsGuild() || (state == EBidState.E_BidNone && !needsBid) ? ""
            : state != EBidState.E_BidSuccess && !master ? GetValue("Text_CantCheckBidInfo")
            : state != EBidState.E_BidNone ? message
            : myBid == 0 ? GetValue("Text_DomainBidInfoNotExist") : "";
        m_txtBidMessage.Node.ActiveSelf = m_txtBidMessage.Text.Length > 0;
        m_txtBidMessage.Color = Theme.Current.Color(state switch
        {
            EBidState.E_BidSuccess => "text.link",
            EBidState.E_BidFail => "amber",
            _ => "text.soft",
        });
        m_goMyGuildBidInfo.ActiveSelf = master && myBid != 0 && state != EBidState.E_BidFail;
        m_txtMyGuildGold.Text = StringHelper.GroupSeparator(myBid);
    }

    /// <summary>Shows the button to bid.</summary>
    /// <param name="caption">The key of the words on it, which name the state of the bidding.</param>
    /// <param name="whyNot">Why the guild can't bid; null if it can.</param>
    protected void SetActiveBidButton(string caption, string? whyNot)
    {
        m_btnBid.Node.AllBelow<Label>().First().Text = GetValue(caption);
        CGameUtility.SetButtonActive(m_btnBid, Needs.Guild() ?? whyNot);
    }

    /// <summary>Shows how long bids are accepted; 0 hides the time.</summary>
    protected void SetTimeBidRemainTime(long end, bool extended = false)
    {
        (_bidsEnd, _extension) = (end, extended ? GetValue("Text_DomainBidExtension") + "  " : "");
        ShowRemainTime();
    }

    /// <summary>Shows when bids are accepted next. Without times, this is hidden.</summary>
    /// <param name="begin">The server time of the beginning, at which the list is requested again; 0 if it isn't known.</param>
    protected void SetNextBidTime(string start = "", string end = "", long begin = 0)
    {
        _bidsBegin = begin;
        m_goDomainBidTime.ActiveSelf = start.Length > 0;
        (m_txtDomainBattleBidStartTime.Text, m_txtDomainBattleBidEndTime.Text) = (start, end);
    }

    /// <summary>The effects that the guild which holds the place receives.</summary>
    protected static string ExclusiveBuff(uint buff)
    {
        if (!CGameTable.BuffData.IsKey(buff))
        {
            return "-";
        }
        IEnumerable<uint> effects = CGameTable.BuffData.GetValue(buff).Effect_Id.Where(static effect => effect != 0);
        return CGameUtility.AddEffectOptionListtoString([.. effects], ", ", floatConvert: true);
    }

    private void ShowRemainTime()
    {
        long left = _bidsEnd - GameTimer.GetServerTime();
        m_goRemainTimeObject.ActiveSelf = left > 0;
        m_txtDomainBidRemainTime.Text = left > 0
            ? _extension + Format("Text_DomainBidExtensionTime", StringHelper.TimeFormatString(left, true, true))
            : "";
    }

    private void Bid()
    {
        if (!ProjectSetting.IsOnContentDefine(BidContent, showMsg: true))
        {
            return;
        }
        if (!Mine.m_bIsPaidUpkeepGold)
        {
            CNotice.Refuse(GetValue("Guild_Tax_UnPaid_Alarm"));
        }
        else if (!Data.IsGuildPosition((EGuildUserPosition)Rules.Domain_Declare))
        {
            CUITextHelper.NotGuildAuthorityMessageShow();
        }
        else
        {
            OpenPopupEnterBidGold();
        }
    }
}
