/*
 * Puts the bidding controls of the auction view to work: InitBids wires the buttons, and ShowBids
 * redraws them for the selected lot. Requests go to the server and the lot itself isn't changed
 * here, so prices are worked out from it whenever they are needed. Only an entered amount is kept,
 * in _raised, and Choose drops it when another lot is selected. Both bid buttons go through Bid,
 * whose pause ShowBids reads; amounts typed by hand come in through Enter.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;
using static Tiv.CNetData.E_GuildAuctionState;

namespace Tiv;

/// <summary>Starts the auction of an item, bids for it, or buys an item that nobody has bid for.</summary>
internal sealed partial class CUIGuildAuctionView
{
    [Widget] private Node m_goBtnActivationStartAuction = null!;
    [Widget] private Node m_goBtnActivationExecuteBid = null!;
    [Widget] private Node m_goBtnActivationReceiveBid = null!;
    [Widget] private UIButton m_btnStartAuction = null!;
    [Widget] private UIButton m_btnInputStartAuction = null!;
    [Widget] private UIButton m_btnRightOffBid = null!;
    [Widget] private UIButton m_btnInputExecuteAuctionMoney = null!;
    [Widget] private UIButton m_btnExecuteBid = null!;
    [Widget] private UIButton m_btnReceive = null!;
    [Widget] private Label m_txtStartAuctionMoney = null!;
    [Widget] private Label m_txtBidAuctionMoney = null!;
    [Widget] private Label m_txtExecuteMoney = null!;
    [Widget] private Label m_txtReceiveMoney = null!;

    /// <summary>A bid that the player has entered; 0 for the next possible one.</summary>
    private int _raised;
    /// <summary>
    /// Begun by Bid together with the request. While it runs, ShowBids holds back both bid buttons,
    /// but not the one for entering an amount.
    /// </summary>
    private readonly Pause _bid = new(BID_EXECUTE_DELAY_TIME);

    /// <summary>The next possible bid. The more members took part in the raid, the more it rises.</summary>
    public static int NextBid(GuildAuctionInfo lot) =>
        lot.m_nBidMAX_Cash < 1 ? lot.m_nStartBidCash : Math.Min(lot.m_nBidMAX_Cash + lot.m_nRaidMemberCnt, Rules.Auction_Max_Bidding_Price);

    /// <summary>
    /// Takes the larger of the two, so an entered amount that others have overtaken gives way by
    /// itself. With 500 entered, a highest bid of 520 and 10 raid members, the result is 530,
    /// unless the maximum price is lower. Without a selected lot it is 0.
    /// </summary>
    private int MyBid => Selected is { } lot ? Math.Max(_raised, NextBid(lot)) : 0;

    /// <summary>
    /// The handlers read the current lot when clicked, not when wired, so one set of them serves
    /// whichever lot is selected.
    /// </summary>
    private void InitBids()
    {
        m_btnStartAuction.Clicked.Add(() => Net.cs_guildauction_bid_start_req(m_lCurrentAuctionID));
        m_btnReceive.Clicked.Add(() => Net.cs_guildauction_take_passin_item_req(m_lCurrentAuctionID));
        m_btnRightOffBid.Clicked.Add(() => Bid(NextBid(Selected!)));
        m_btnExecuteBid.Clicked.Add(() => Bid(MyBid));
        // The least starting price grows by 1 for each raid member: a basic price of 100 and 12
        // members make 112.
        m_btnInputStartAuction.Clicked.Add(() => Enter(Rules.Auction_Basic_Bidding_Price + Selected!.m_nRaidMemberCnt,
            Selected.m_nStartBidCash, price => Net.cs_guildauction_bid_set_starcash_req(m_lCurrentAuctionID, price)));
        // Sends nothing: the amount only becomes what m_btnExecuteBid will bid.
        m_btnInputExecuteAuctionMoney.Clicked.Add(() => Enter(NextBid(Selected!), MyBid, price =>
        {
            // Checked once the amount is confirmed, against the lot and the diamonds of that
            // moment. An amount out of reach sets _raised to 0, and MyBid falls back to the next
            // possible bid.
            bool has = Selected is { } lot && Has(lot, price);
            if (!has)
            {
                CNotice.Refuse(GetValue("ERR_GUILD_AUCTION_BID_CASH"));
            }
            _raised = has ? price : 0;
        }));
    }

    /// <summary>
    /// The player's last bid counts as money in hand, since only the difference is paid. With 300
    /// diamonds and an earlier bid of 200, a price of 450 is within reach.
    /// </summary>
    private static bool Has(GuildAuctionInfo lot, int price) => Data.m_PropertyData.Dia + lot.m_nMyBidCash >= price;

    /// <summary>
    /// Request and pause form one action for AfterADay, so the pause can't begin without a request.
    /// </summary>
    private void Bid(int price) => CUIGuildInfoView.AfterADay("msg_Guild_Attendance_delay", () =>
    {
        Net.cs_guildauction_bid_req(price, m_lCurrentAuctionID);
        _bid.Begin();
    });

    /// <summary>
    /// The least amount is fixed when the pad opens, even if the lot changes while the player
    /// types. If the window doesn't open, nothing happens.
    /// </summary>
    private void Enter(int least, int now, Action<int> entered)
    {
        long lot = m_lCurrentAuctionID;
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            pad.AttachObject(Node, () => least, static () => Rules.Auction_Max_Bidding_Price, null, price =>
            {
                pad.Close();
                if (lot == m_lCurrentAuctionID) // the player may have selected another item meanwhile
                {
                    entered((int)price);
                }
            }, "ERR_GUILD_AUCTION_BID_MAX_MONEY", "ERR_GUILD_AUCTION_BID_MIN_MONEY", blMinValueSkip: false, "Text_Bank_Gold_Iocp");
            pad.SetHolder(now);
        }
    }

    private void ShowBids(GuildAuctionInfo lot, E_GuildAuctionState state)
    {
        m_goBtnActivationStartAuction.ActiveSelf = state == e_GuildAuctionState_Ready;
        m_goBtnActivationExecuteBid.ActiveSelf = state == e_GuildAuctionState_Start;
        m_goBtnActivationReceiveBid.ActiveSelf = state == e_GuildAuctionState_Passin;
        // Each Needs call gives null if its condition holds, or else a reason, so a chain of ??
        // yields the first unmet condition, and null leaves the button usable.
        string? starts = Needs.Rank(Rules.Auction_Start_Check) ?? Needs.That(!Data.IsBeingGuildAuction(), "Need_OneAuction");
        CGameUtility.SetButtonActive(m_btnStartAuction, starts);
        CGameUtility.SetButtonActive(m_btnInputStartAuction, starts);
        // At the maximum price NextBid can't rise further, so bidding has to end there.
        string? open =
            Needs.That(TimeLeft(lot) > 0, "ERR_GUILD_AUCTION_BID_OVERTIME")
                ?? Needs.That(lot.m_nBidMAX_Cash < Rules.Auction_Max_Bidding_Price, "ERR_GUILD_AUCTION_BID_MAX_MONEY");
        string? rests = Needs.Ready(!_bid.Runs);
        CGameUtility.SetButtonActive(m_btnRightOffBid, open ?? rests ?? Needs.Diamonds(Has(lot, NextBid(lot))));
        CGameUtility.SetButtonActive(m_btnExecuteBid, open ?? rests ?? Needs.Diamonds(Has(lot, MyBid)));
        CGameUtility.SetButtonActive(m_btnInputExecuteAuctionMoney, open);
        // Compared with the diamonds alone: nobody has bid for such an item, so there is no
        // earlier bid to count.
        CGameUtility.SetButtonActive(m_btnReceive, Needs.Diamonds(Data.m_PropertyData.Dia >= lot.m_nStartBidCash));
        // Each value combines the lot with the price that its button acts on, so it changes with a
        // new selection or a new price.
        m_btnStartAuction.StandsFor = m_btnReceive.StandsFor = HashCode.Combine(lot.m_lAuctionUID, lot.m_nStartBidCash);
        m_btnRightOffBid.StandsFor = HashCode.Combine(lot.m_lAuctionUID, NextBid(lot));
        m_btnExecuteBid.StandsFor = HashCode.Combine(lot.m_lAuctionUID, MyBid);
        Write(m_txtStartAuctionMoney, lot.m_nStartBidCash, true);
        Write(m_txtBidAuctionMoney, NextBid(lot), Has(lot, NextBid(lot)));
        Write(m_txtExecuteMoney, MyBid, Has(lot, MyBid));
        Write(m_txtReceiveMoney, lot.m_nStartBidCash, Data.m_PropertyData.Dia >= lot.m_nStartBidCash);

        static void Write(Label label, int price, bool has)
        {
            label.Text = StringHelper.GroupSeparator(price);
            label.Color = Theme.Current.Color(has ? "text.strong" : "bad");
        }
    }
}
