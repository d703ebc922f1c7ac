/*
 * Directs the auction's reads and requests to one of two markets, chosen by Data.AuctionType: 0
 * means this world, any other value all worlds. It keeps no state of its own; the lists belong to
 * CNetData. The list requests return a bool, so that a page can repeat them, whereas offers are
 * registered, bought and withdrawn through Net.AskAndWait. The choice is made anew at each call,
 * so a change of AuctionType redirects whatever is asked next.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The market that the window shows: that of this world, or that of all worlds. Both take the same requests.</summary>
internal static class AuctionMarket
{
    public static bool IsOfAllWorlds => Data.AuctionType != 0;
    public static CGameTable.AuctionRules Rules => CGameTable.AuctionData.Rules(IsOfAllWorlds);

    /// <summary>The money in which the listing fee is paid.</summary>
    public static EPropertType FeeMoney => IsOfAllWorlds ? EPropertType.HONOR_COIN : EPropertType.GOLD;

    /// <summary>
    /// Hands out the list held by CNetData itself, not a copy, so a caller that changes it changes
    /// it for every reader.
    /// </summary>
    public static List<CMyAuctionData> Offers => IsOfAllWorlds ? Data.m_currWorldAuctionSellList : Data.m_currAuctionSellList;
    public static List<CMyAuctionData> Sales => IsOfAllWorlds ? Data.m_currWorldAuctionCompleteList : Data.m_currAuctionCompleteList;
    public static List<CMyAuctionData> Records => IsOfAllWorlds ? Data.m_currWorldAuctionRecordList : Data.m_currAuctionRecordList;
    public static int WaitingSales => IsOfAllWorlds ? Data.WorldAuctionAlartCount : Data.AuctionAlartCount;

    /// <summary>True if the player offers this; nobody can buy their own things.</summary>
    public static bool IsMine(long offer) => Offers.Exists(mine => mine.lAuctionUID == offer);

    private static CNetData Data => s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>Clears the player's own lists, so that they are requested anew when the other market is shown.</summary>
    public static void ForgetMine()
    {
        // Covers both markets, whichever is shown. The lists are emptied in place, so references
        // to them held elsewhere stay valid.
        ReadOnlySpan<List<CMyAuctionData>> mine =
        [
            Data.m_currAuctionSellList, Data.m_currWorldAuctionSellList,
            Data.m_currAuctionCompleteList, Data.m_currWorldAuctionCompleteList,
            Data.m_currAuctionRecordList, Data.m_currWorldAuctionRecordList,
        ];
        foreach (List<CMyAuctionData> list in mine)
        {
            list.Clear();
        }
    }

    /// <summary>Returns false if another list request still waits for its turn: then ask again.</summary>
    public static bool AskRows(AuctionPage page) =>
        IsOfAllWorlds ? Net.cs_worldauction_list_req(page) : Net.cs_auction_list_req(page);

    /// <summary>
    /// Fits the Func&lt;bool&gt; that AuctionView.Ask takes, which calls it again on later frames
    /// until it returns true.
    /// </summary>
    public static bool AskOffers() => IsOfAllWorlds
        ? Net.cs_worldauction_my_list_req(EAuctionMyListType.AMLT_ALL)
        : Net.cs_auction_my_list_req(EAuctionMyListType.AMLT_ALL);
    public static bool AskSales() => IsOfAllWorlds ? Net.cs_worldauction_calculate_list_req() : Net.cs_auction_calculate_list_req();
    public static bool AskRecords() => IsOfAllWorlds ? Net.cs_worldauction_calculate_record_req() : Net.cs_auction_calculate_record_req();

    /// <summary>
    /// The two markets have different taxes, so each has its own request. Nothing is returned here,
    /// so a page can't repeat this one the way it repeats the list requests.
    /// </summary>
    public static void AskTax()
    {
        if (IsOfAllWorlds)
        {
            Net.cs_monarch_war_tax_rate_req();
        }
        else
        {
            Net.cs_guild_siegewarfare_tax_req();
        }
    }

    public static void AskPrices(uint item, int enchant, Action<List<float>> told)
    {
        // The market is settled here, before the request is handed to AskAndWait. The callback
        // gets the raw answer, whose first number is the result code that AuctionPrices.Show
        // checks.
        Action<uint, int, Action<List<float>>> ask = IsOfAllWorlds ? Net.cs_worldauction_market_price_req : Net.cs_auction_market_price_req;
        Net.AskAndWait(() => ask(item, enchant, told));
    }

    public static void Register(ulong item, int count, int price)
    {
        Action<ulong, int, int> register = IsOfAllWorlds ? Net.cs_worldauction_register_req : Net.cs_auction_register_req;
        Net.AskAndWait(() => register(item, count, price));
    }

    /// <summary>
    /// The request for this world comes first and the one for all worlds second. Both have the same
    /// type, so the compiler won't notice if they are swapped.
    /// </summary>
    public static void RegisterAgain(long offer) => Send(Net.cs_auction_re_register_req, Net.cs_worldauction_re_register_req, offer);
    public static void Cancel(long offer) => Send(Net.cs_auction_cancel_req, Net.cs_worldauction_cancel_req, offer);
    public static void TakeBack(long offer) => Send(Net.cs_auction_ingather_req, Net.cs_worldauction_ingather_req, offer);
    public static void Buy(long offer) => Send(Net.cs_auction_buy_req, Net.cs_worldauction_buy_req, offer);

    /// <param name="came">Called once the item has arrived in the bag.</param>
    public static void Buy(long offer, Action<Protocol.ErrorCode> answered, Action<int> came) =>
        Send(uid => Net.cs_auction_buy_req(uid, answered, came), uid => Net.cs_worldauction_buy_req(uid, answered, came), offer);

    public static void Collect(long sale)
    {
        // Goes out directly, without Net.AskAndWait, unlike the requests about offers.
        Action<long> collect = IsOfAllWorlds ? Net.cs_worldacution_calculate_req : Net.cs_acution_calculate_req;
        collect(sale);
    }

    private static void Send(Action<long> own, Action<long> ofAllWorlds, long offer)
    {
        // The market is chosen inside the lambda, so it is the one shown when AskAndWait runs it.
        Net.AskAndWait(() => (IsOfAllWorlds ? ofAllWorlds : own)(offer));
    }
}
