namespace Tiv;

/// <summary>A number pad for the bids of guilds. Derived classes say what the bid is for and until when it is possible, and send it.</summary>
internal abstract class CUIBidCalculatePopup : InnerPopup
{
    public enum e_NumberBtnType
    {
        e_NumberBtn, e_MinBtn, e_AddBtn, e_BackBtn, e_MaxBtn,
    }

    [Widget] protected Label m_txtDomainMapName = null!;
    [Widget] protected Label m_txtMyGuildName = null!;
    [Widget] protected Label m_txtMyBidGuildMoney = null!;

    /// <summary>Covers the player's own bid as long as there are no bids.</summary>
    [Widget] protected Node m_goMaskingRanking = null!;
    [Widget] protected Node m_goMyGuildBidInfo = null!;
    [Widget] protected Label m_txtGoingBidGuide = null!;
    [Widget] protected Label m_txtBidRemainCount = null!;
    [Widget] protected Picture m_sliderRemaintime = null!;
    [Widget] protected Label m_txtRemainTime = null!;
    [Widget] protected Label m_txtGuildFunding = null!;
    [Widget] protected Label m_txtBidGold = null!;

    /// <summary>The keys 1 to 9, then 0.</summary>
    [Widget] private List<UIButton> m_listBtnNumber = [];
    [Widget] private UIButton m_btnBack = null!;
    [Widget] private UIButton m_btnMax = null!;
    [Widget] protected UIButton m_btnBid = null!;

    protected uint m_nCurMapID;
    protected long m_lMyBidGold;
    protected long m_lCurrentBid;
    protected long m_lMinBidMoney = 1;
    protected long m_nMaxBidMoney;
    protected long m_lCurrentGuildGold;

    /// <summary>The server time at which bids end; 0 while the pad is closed.</summary>
    protected long m_lBidEndTime;

    /// <summary>True if the player has entered something since the pad was opened.</summary>
    private bool _typed;
    private Color m_crOriginBidGold;
    private long _bidLasts = 1;

    /// <summary>Seconds in which a bid can still be sent.</summary>
    protected long TimeLeft => m_lBidEndTime == 0 ? 0 : Math.Max(0, m_lBidEndTime - GameTimer.GetServerTime());

    /// <summary>False if the guild can't bid for a reason other than the amount.</summary>
    protected virtual bool MayBid => true;

    /// <summary>The highest bid that is allowed.</summary>
    protected virtual long Limit => CGameTable.GuildWar.Siege_BidMoneyMax;

    public override void Open()
    {
        _typed = false;
        base.Open();
    }

    public override void Close()
    {
        base.Close();
        m_lBidEndTime = 0;
    }

    /// <summary>Shows the amount, in red if it is too high, and switches the button on if the bid can be sent.</summary>
    public void SetBidTextGoldBidButton()
    {
        m_txtBidGold.Text = StringHelper.GroupSeparator(m_lCurrentBid);
        BidPad.State state = BidPad.Judge(m_lCurrentBid, m_lMinBidMoney, m_lCurrentGuildGold, m_lMyBidGold, TimeLeft);
        m_txtBidGold.Color = state == BidPad.State.Short ? Theme.Current.Color("bad") : m_crOriginBidGold;
        CGameUtility.SetButtonActive(m_btnBid,
            Needs.That(state != BidPad.State.Short, "ERR_DOMIAN_INVALID_BID_GOLD")
                ?? Needs.That(TimeLeft > 0, "ERR_DOMIAN_INVALID_BID_TIME_OVER")
                ?? Needs.That(m_lMyBidGold == 0 || m_lCurrentBid > m_lMyBidGold, "Need_HigherBid", StringHelper.GroupSeparator(m_lMyBidGold))
                ?? Needs.That(state == BidPad.State.Open, "ERR_NO_MIN_BID_GOLD")
                ?? Needs.That(MayBid, "ERR_DOMIAN_INVALID_BID_CNT"));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(CNetHandler.s_Instance.GuildTold, news =>
        {
            if (news == CNetHandler.EGuildNews.Record && IsVisible)
            {
                AskAnew(); // a member may have paid into the guild's chest, or money was spent
            }
        });
        for (int place = 0; place < m_listBtnNumber.Count; place++)
        {
            int digit = (place + 1) % 10;
            m_listBtnNumber[place].Clicked.Add(() => EvtBtnClick(e_NumberBtnType.e_NumberBtn, digit));
        }
        m_btnBack.Clicked.Add(() => EvtBtnClick(e_NumberBtnType.e_BackBtn, 0));
        m_btnMax.Clicked.Add(() => EvtBtnClick(e_NumberBtnType.e_MaxBtn, 0));
        m_btnBid.Clicked.Add(() => OnBid(m_lCurrentBid));
        m_crOriginBidGold = m_txtBidGold.Color;
        m_txtRemainTime.Text = "";
    }

    /// <summary>Called when the button to bid is pressed. The amount is passed on, as it may change on the pad before the player has confirmed.</summary>
    protected abstract void OnBid(long amount);

    /// <summary>Asks for a confirmation before a bid. The question closes with the pad, and when the time for bids is over.</summary>
    protected void Confirm(string question, Action bid)
    {
        uint asked = CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                bid();
            }
        });
        CMessageBox.KeepWhile(asked, () => IsVisible && TimeLeft > 0);
    }

    /// <summary>Requests the bids and the guild's chest again: the time may have been extended at its end, or the answer to a bid was lost.</summary>
    protected virtual void AskAnew() { }

    /// <summary>
    /// Fills in an amount, unless the player has entered one: theirs stays even if it has become too low, so that they never
    /// send another one by mistake.
    /// </summary>
    protected void Suggest(long amount) => m_lCurrentBid = _typed ? m_lCurrentBid : amount;

    /// <summary>Sets the time for bids. The bar and the text then follow by themselves.</summary>
    protected void SetBidTime(long start, long end)
    {
        (m_lBidEndTime, _bidLasts) = (end, Math.Max(1, end - start));
        ShowTimeLeft();
    }

    protected override void OnFrame()
    {
        if (m_lBidEndTime == 0 || !IsVisible || !GameTimer.NextSecond())
        {
            return;
        }
        bool ran = m_sliderRemaintime.Fill > 0;
        ShowTimeLeft();
        if (ran && TimeLeft == 0)
        {
            SetBidTextGoldBidButton();
            AskAnew();
        }
    }

    private void ShowTimeLeft()
    {
        m_sliderRemaintime.Fill = Math.Clamp((float)TimeLeft / _bidLasts, 0, 1);
        m_txtRemainTime.Text = CLocalization.Pair("Text_RemainTime", StringHelper.TimeFormatString(TimeLeft, true, true));
    }

    private void EvtBtnClick(e_NumberBtnType key, int number)
    {
        long typed = _typed ? m_lCurrentBid : 0; // a suggested amount is replaced: otherwise, typing 30 after a suggested 1 would bid 130
        _typed = true;
        m_lCurrentBid = key switch
        {
            e_NumberBtnType.e_NumberBtn => BidPad.Append(typed, number, Limit),
            e_NumberBtnType.e_MinBtn or e_NumberBtnType.e_BackBtn => m_lCurrentBid / 10,
            e_NumberBtnType.e_MaxBtn => m_nMaxBidMoney,
            _ => m_lCurrentBid,
        };
        SetBidTextGoldBidButton();
    }
}
