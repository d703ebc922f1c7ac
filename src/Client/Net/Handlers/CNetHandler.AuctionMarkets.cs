using System.Collections;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Methods for both auctions: requests one at a time, lists in several parts, and earnings to collect.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>In seconds. The pause between two requests, for both auctions together.</summary>
    private const float m_AuctionReqWaitTime = 1.5f;

    private Market? _ownMarket;
    private Market? _worldMarket;

    /// <summary>In real time, which also passes while the game is paused.</summary>
    private double m_AcutionReqTime = double.MinValue;

    public Signal<(bool World, EAuctionMine What, bool Success)> MyAuctionsChanged { get; } = new();

    /// <summary>Raised with the result of what the player did with an offer.</summary>
    public Signal<(bool World, EAuctionAct Act, Protocol.ErrorCode Result)> AuctionAnswered { get; } = new();

    public enum EAuctionMine { Offers, Settlements, Records }

    public enum EAuctionAct { Registered, RegisteredAgain, TakenBack, Cancelled, Settled, Bought }

    private Market Own =>
        _ownMarket ??= new Market(false, NetData.m_currAuctionSellList, NetData.m_currAuctionCompleteList, NetData.m_currAuctionRecordList);
    private Market OfWorlds =>
        _worldMarket ??= new Market(true, NetData.m_currWorldAuctionSellList,
            NetData.m_currWorldAuctionCompleteList, NetData.m_currWorldAuctionRecordList);
    private Market Shown => NetData.AuctionType == 0 ? Own : OfWorlds;

    private sealed class Market(bool world, List<CMyAuctionData> offers, List<CMyAuctionData> settlements, List<CMyAuctionData> records)
    {
        /// <summary>The cross-world auction has the same messages; their numbers are higher by this.</summary>
        private const int Further = 40;

        /// <summary>False while a request is waiting; further requests are dropped.</summary>
        public bool m_blCooltimeDone = true;
        public Routine? m_WatingAuctionList;

        /// <summary>The request for a list, from the player's click to the first rows. It may have to wait for its turn.</summary>
        public OpenRequest? Listing;
        public Action<int>? m_AuctionItemReceiver;

        public bool World => world;
        public List<CMyAuctionData> Offers => offers;
        public List<CMyAuctionData> Settlements => settlements;
        public List<CMyAuctionData> Records => records;

        /// <summary>Turns a request to the world's own market into the same request to this one.</summary>
        public CNetMsg Own(CNetMsg request)
        {
            request.MsgID += world ? Further : 0;
            return request;
        }
    }

    public float GetAuctionReqIntervalTime() =>
        (float)Math.Clamp(m_AuctionReqWaitTime - (Clock.RealNow - m_AcutionReqTime), 0, m_AuctionReqWaitTime);
    public void SetAuctionReqTime() => m_AcutionReqTime = Clock.RealNow;

    /// <summary>Sends a request after the necessary pause. False if another request is waiting already.</summary>
    private bool InTurn(Market market, Action send)
    {
        if (!market.m_blCooltimeDone)
        {
            return false;
        }
        market.m_blCooltimeDone = false;
        StartRoutine(Turn());
        return true;

        IEnumerator Turn()
        {
            yield return Wait.RealSeconds(GetAuctionReqIntervalTime());
            market.m_blCooltimeDone = true;
            send();
            SetAuctionReqTime();
        }
    }

    /// <summary>Empties a list and asks for it.</summary>
    private bool AskMine(Market market, List<CMyAuctionData> list, Func<CNetMsg> request) => InTurn(market, () =>
    {
        list.Clear();
        Ask(market.Own(request()));
    });

    private void SendOffer(Market market, ulong item, int count, int price) =>
        Send(market.Own(CS_AUCTION_REGISTER_REQ(item, count, price)), about: item);

    private void AskPrice(Market market, uint item, int power, Action<List<float>> result) =>
        Ask(market.Own(CS_AUCTION_MARKET_PRICE_REQ(item, power)), about: result);

    private void ReadWaiting(Market market, Protocol.ErrorCode result, int count)
    {
        if (TellFailure(result))
        {
            return;
        }
        SetWaiting(market, count);
        MyAuctionsChanged.Raise((market.World, EAuctionMine.Settlements, true));
    }

    private void SetWaiting(Market market, int count)
    {
        if (market.World)
        {
            NetData.WorldAuctionAlartCount = count;
        }
        else
        {
            NetData.AuctionAlartCount = count;
        }
    }

    /// <summary>Reads a part of one of the player's lists; the last part completes it.</summary>
    private void ReadMine(Market market, Protocol.ErrorCode result, int page,
        List<CMyAuctionData> entries, List<CMyAuctionData> list, EAuctionMine what)
    {
        if (TellFailure(result))
        {
            MyAuctionsChanged.Raise((market.World, what, false));
            return;
        }
        bool last = page == 1;
        list.AddRange(entries);
        if (!last)
        {
            return;
        }
        if (what == EAuctionMine.Settlements)
        {
            CountSettlements(market);
        }
        else
        {
            MyAuctionsChanged.Raise((market.World, what, true));
        }
    }

    private void CountSettlements(Market market)
    {
        SetWaiting(market, market.Settlements.Count);
        MyAuctionsChanged.Raise((market.World, EAuctionMine.Settlements, true));
    }

    private void TellAct(Market market, Protocol.ErrorCode result, EAuctionAct act)
    {
        if (act == EAuctionAct.Registered)
        {
            ReadItemResult(result, Asked<ulong>());
        }
        else
        {
            TellFailure(result);
        }
        if (result == 0 && act is EAuctionAct.Settled or EAuctionAct.TakenBack or EAuctionAct.Cancelled)
        {
            CNotice.Log(CLocalization.GetValue("msg_get_post"));
        }
        AuctionAnswered.Raise((market.World, act, result));
    }

    private void ReadBought(Market market, Protocol.ErrorCode result)
    {
        Action<Protocol.ErrorCode>? buyer = Asked<Action<Protocol.ErrorCode>>(); // tells the buyer of several items how each purchase ended
        switch (result)
        {
            case Protocol.ErrorCode.ERR_SUCCESS:
                cs_auction_level_info_req();
                if (buyer == null)
                {
                    CNotice.Log(CLocalization.GetValue("msg_buy_complete"));
                }
                break;
            case Protocol.ErrorCode.ERR_ACUTION_BUY_OVER_COUNT:
                CNotice.Refuse(CLocalization.GetValue("msg_err_limitcount_over_buy"));
                break;
            case Protocol.ErrorCode.ERR_AUCTION_RESTRICTED:
                CNotice.Refuse(CLocalization.GetValue($"msg_server_error_{(int)result}"));
                break;
            default:
                ServerErrorCode(result);
                break;
        }
        buyer?.Invoke(result);
        AuctionAnswered.Raise((market.World, EAuctionAct.Bought, result));
    }

    private void ReadPrice(Protocol.ErrorCode result, int count, float least, float average, float last)
    {
        TellFailure(result);
        Asked<Action<List<float>>>()?.Invoke([(int)result, count, least, average, last]);
    }

    private void ChangeOffer(Market market, long uid, int state, long expires)
    {
        if (market.Offers.Find(offer => offer.lAuctionUID == uid) is { } offer)
        {
            (offer.nState, offer.m_lExpireTime) = (state, expires);
        }
        MyAuctionsChanged.Raise((market.World, EAuctionMine.Offers, true));
    }

    private void RemoveOffer(Market market, long uid)
    {
        NetData.AuctionPage.Remove(uid);
        market.Offers.RemoveAll(offer => offer.lAuctionUID == uid);
        MyAuctionsChanged.Raise((market.World, EAuctionMine.Offers, true));
    }

    private void AddOffer(Market market, CMyAuctionData offer)
    {
        market.Offers.Add(offer);
        MyAuctionsChanged.Raise((market.World, EAuctionMine.Offers, true));
    }

    private void AddSettlement(Market market, CMyAuctionData sale)
    {
        market.Settlements.Add(sale);
        CountSettlements(market);
    }

    private void RemoveSettlement(Market market, long uid)
    {
        market.Settlements.RemoveAll(sale => sale.lAuctionUID == uid);
        CountSettlements(market);
    }

    /// <summary>The bought item has arrived, as a new stack or added to an existing one.</summary>
    private void TellBuyer(int how)
    {
        foreach (Market market in (ReadOnlySpan<Market>)[Own, OfWorlds])
        {
            (Action<int>? receiver, market.m_AuctionItemReceiver) = (market.m_AuctionItemReceiver, null);
            receiver?.Invoke(how);
        }
    }
}
