/*
 * Shows the auction list and lets the player bid diamonds on the one item that is running. OnDraw
 * rebuilds everything from the shared CrossWorldBossData, and LootBid derives the two prices on
 * offer from the item's starting price and its current bid. An amount from the number pad replaces
 * the regular offer until news of the sale arrives or the popup is opened again. Both bid buttons
 * end in SetExecuteBid, which checks the amount once more and sends the request; the popup itself
 * never changes the auction data.
 */
using static Tiv.CNetData.CCrossWorldBossAuctionData.EBidState;

namespace Tiv;

/// <summary>The loot of the cross-world boss, auctioned one item after another. Bidders stay anonymous.</summary>
[Window(UI_UID.CrossWorldAuctionPopup, "UI/CWBossAuctionPopup", Layer.Popup, BackKey = BackKey.Closes)]
internal sealed class CUICrossWorldBossAuctionPopup : CUIPopup
{
    private const float BidRest = 1;

    [Widget] private CUIListView m_ScrollView = null!;
    [Widget] private Node m_Obj_Info = null!;
    [Widget] private Label m_Text_Tax = null!;
    [Widget] private Label m_Text_PlayerName = null!;
    [Widget] private Label m_Text_PlayerValue = null!;
    [Widget] private Label m_Text_AuctionStateMsg = null!;
    [Widget] private Label m_Text_Time = null!;
    [Widget] private Picture m_Slier_Text = null!;
    [Widget] private Label m_Text_MinValue = null!;
    [Widget] private Label m_Text_BidValue = null!;
    [Widget] private UIButton m_BtnInputBid = null!;
    [Widget] private UIButton m_BtnRightOffBid = null!;
    [Widget] private UIButton m_BtnExecuteBid = null!;

    /// <summary>The amount that the player has entered; null to bid the next possible price.</summary>
    private int? _typed;

    /// <summary>The item to which the list was last scrolled. It scrolls only once for each item, so that the player can read the rest.</summary>
    private int _shown = -1;

    /// <summary>A new bid is ignored meanwhile. Once a bid is answered, the button shows the next price, and a double tap would outbid the player's own bid.</summary>
    private readonly Pause _bid = new(BidRest);

    public CUICrossWorldBossAuctionPopup() => (m_blUseEscape, m_blCloseDestroy) = (false, false);

    private static CNetData Data => CNetData.s_Instance;
    private static CNetData.CCrossWorldBossData Sale => Data.CrossWorldBossData;
    private static long Held => Data.m_PropertyData.GetProperty(EPropertType.DIA);

    /// <summary>The item that is on sale now.</summary>
    private static CNetData.CCrossWorldBossAuctionData? m_SelectData => Sale.m_AuctionList.Find(static thing => thing.nBidState == Runs);

    /// <summary>The amount that the bid button offers.</summary>
    private int m_nNowBidCash => _typed ?? (m_SelectData is { } thing ? LootBid.First(thing.nBidMinStartPrice, thing.nBidCost) : 0);

    /// <summary>
    /// The price of the button that bids at once, worked out anew on each access. It is 0 while
    /// nothing runs, and ShowAmounts then disables the button.
    /// </summary>
    private static int AtOnce => m_SelectData is { } thing ? LootBid.AtOnce(thing.nBidMinStartPrice, thing.nBidCost) : 0;

    /// <summary>
    /// Forgets the amount entered last time, and sets _shown to -1 so that the list scrolls to the
    /// running item again.
    /// </summary>
    public override void Open()
    {
        base.Open();
        (_typed, _shown) = (null, -1);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_BtnInputBid.Clicked.Add(SetInputBid);
        m_BtnRightOffBid.Clicked.Add(() => SetExecuteBid(AtOnce));
        m_BtnExecuteBid.Clicked.Add(() => SetExecuteBid(m_nNowBidCash));
        this.Hear(CNetHandler.s_Instance.CrossWorldBossTold, news =>
        {
            if (news is CNetHandler.ECrossWorldBossNews.Sale or CNetHandler.ECrossWorldBossNews.SaleEvent)
            {
                _typed = null; // the price has changed
                m_Text_PlayerValue.Node.Get<Tween>()?.Restart();
            }
        });
    }

    protected override void OnDraw()
    {
        CNetData.CCrossWorldBossAuctionData? thing = m_SelectData;
        // The slots are released and added again in the order of the auction list. ScrollToRow
        // below depends on this, because it takes an index of that list as the row.
        m_ScrollView.ReleaseAllObject();
        Sale.m_AuctionList.ForEach(entry => m_ScrollView.AddObject<CUICrossWorldBossAuctionItemSlot>().SetData(entry));
        if (thing != null && _shown != thing.nAuctionIndex)
        {
            _shown = thing.nAuctionIndex;
            m_ScrollView.ScrollToRow(Sale.m_AuctionList.IndexOf(thing));
        }
        m_Obj_Info.ActiveSelf = Sale.m_AuctionList.Count == 0;
        m_Text_Tax.Text = CLocalization.Format("Text_CWBoss_Auction_Cost", CGameTable.WorldBossConfig.CWBoss_WorldAuction_Commission);
        m_Text_PlayerName.Text = thing is { nBidCost: > 0 } ? CLocalization.GetValue("Text_Anonymity_Player") : "";
        m_Text_PlayerValue.Text = StringHelper.GroupSeparator(thing?.nBidCost ?? 0);
        bool hasNext = Sale.m_AuctionList.Exists(static next => next.nBidState == Waits);
        // With nothing running, a waiting item decides between "next" and "over", so an empty list
        // also reads as over. While an item runs, a stored bid below 1 means that the player can
        // still join; otherwise that bid is shown.
        m_Text_AuctionStateMsg.Text = thing == null
            ? CLocalization.GetValue(hasNext ? "Text_CWBoss_Auction_Next" : "Text_CWBoss_Auction_Over")
            : Sale.m_CurentAuctionBidCost < 1 ? CLocalization.GetValue("Text_PossibleJoinBid")
            : CLocalization.Format("Text_MsgBidedMe", StringHelper.GroupSeparator(Sale.m_CurentAuctionBidCost));
        ShowAmounts();
        UpdateTime();
    }

    private void ShowAmounts()
    {
        Show(m_Text_MinValue, m_BtnRightOffBid, AtOnce);
        Show(m_Text_BidValue, m_BtnExecuteBid, m_nNowBidCash);
        CGameUtility.SetButtonActive(m_BtnInputBid, Needs.That(m_SelectData != null, "ERR_NO_BID_TIME"));

        // Fills one price and its button. The first reason that applies is given to the button: no
        // running item, then too few diamonds, then an amount that LootBid doesn't accept against
        // the current bid.
        static void Show(Label text, UIButton button, int amount)
        {
            text.Text = StringHelper.GroupSeparator(amount);
            text.Color = amount <= Held ? Color.White : Theme.Current.Color("bad");
            CGameUtility.SetButtonActive(button, m_SelectData is not { } thing ? CLocalization.GetValue("ERR_NO_BID_TIME")
                : Needs.Diamonds(amount <= Held) ?? Needs.That(LootBid.IsOpen(amount, thing.nBidCost, Held), "ERR_GUILD_AUCTION_BID_CASH"));
            // Differs when the item or the amount changes, so the same button can be told apart
            // before and after a new price. HashCode is seeded anew for each process, so this
            // value must not be saved or sent.
            button.StandsFor = HashCode.Combine(m_SelectData?.nAuctionIndex, amount);
        }
    }

    /// <summary>
    /// Time left never drops below 0, and without a running item the bar is empty. The cast to
    /// float keeps the fraction, so 15 of 60 gives 0.25, and the divisor is at least 1 to avoid
    /// dividing by zero.
    /// </summary>
    private void UpdateTime()
    {
        long left = m_SelectData is { } thing ? Math.Max(0, GameTimer.GetEndRemainTime(thing.EndTime)) : 0;
        m_Text_Time.Text = StringHelper.BuffTimeFormat(left);
        m_Slier_Text.Fill = (float)left / Math.Max(1, CGameTable.WorldBossConfig.CWBoss_WorldAuction_Time);
    }

    private void SetInputBid()
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is not { } pad)
        {
            return;
        }
        string title = CLocalization.GetValue("Text_Bank_Gold_Iocp");
        // The pad's limits are the starting price and the diamonds held. It doesn't compare the
        // amount with the current bid; LootBid.IsOpen does that later. Confirming only stores the
        // amount, and the player still has to press the bid button.
        pad.AttachTextObject(Node, title, static () => m_SelectData?.nBidMinStartPrice ?? 0, static () => Held, null, amount =>
        {
            // Capped before the cast, because a larger number would wrap around: 3,000,000,000
            // becomes 2,147,483,647 here, but a bare cast would make it negative.
            _typed = (int)Math.Min(int.MaxValue, amount);
            pad.Close();
        }, "ERR_GUILD_AUCTION_BID_MAX_MONEY", "ERR_GUILD_AUCTION_BID_MIN_MONEY", blMinValueSkip: false);
        pad.SetHolder(m_nNowBidCash);
    }

    /// <summary>
    /// Repeats the button's checks against the data at the moment of the tap, since the sale may
    /// have moved on after the last draw. The pause begins only when a bid is really sent, so a tap
    /// that fails the checks doesn't hold up the next one.
    /// </summary>
    private void SetExecuteBid(int bid)
    {
        if (!_bid.Runs && m_SelectData is { } thing && LootBid.IsOpen(bid, thing.nBidCost, Held))
        {
            _bid.Begin();
            CNetHandler.s_Instance.cs_cross_world_boss_auction_bid_req(thing.nAuctionIndex, bid);
        }
    }
}

/// <summary>One item of the auction.</summary>
internal sealed class CUICrossWorldBossAuctionItemSlot : CUIBase
{
    [Widget] private CUISlotBase m_trItemSlot = null!;
    [Widget] private Label m_Text_Name = null!;
    [Widget] private Label m_Text_State = null!;

    /// <summary>Covers every item that isn't on sale now.</summary>
    [Widget] private Node m_ObjCoverMasking = null!;
    [Widget] private Node m_SlotToggle = null!;

    public void SetData(CNetData.CCrossWorldBossAuctionData thing)
    {
        m_trItemSlot.SetIcon((uint)thing.nItemIndex, EEquipType.ET_None, thing.nItemCount, 0, false, false);
        m_Text_Name.Text = CGameTable.ItemData.GetValue((uint)thing.nItemIndex)?.Name ?? "";
        // States other than Runs and Waits are treated as finished. IsMine is tested before the
        // price, so the player's own win gets its own text; for the rest, a bid of 0 means that
        // nobody bought the item.
        m_Text_State.Text = CLocalization.GetValue(thing.nBidState switch
        {
            Runs => "Text_CWBoss_Auction_Ing",
            Waits => "Text_CWBoss_Auction_Wait",
            _ when thing.IsMine => "Text_GuildAuctionResultMYSuccess",
            _ => thing.nBidCost != 0 ? "Text_GuildAuctionResultSuccess" : "Text_GuildAuctionResultFail",
        });
        m_ObjCoverMasking.ActiveSelf = thing.nBidState != Runs;
        m_SlotToggle.ActiveSelf = thing.nBidState == Runs;
    }
}
