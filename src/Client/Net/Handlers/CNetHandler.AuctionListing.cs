using System.Collections;
using static Tiv.CNetData;
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>Searches for offers by category, item or name.</summary>
internal sealed partial class CNetHandler
{
    private const float ListPatience = 10;
    private const int AnyEnchant = -1;

    /// <summary>Raised with a complete list and the position to scroll to.</summary>
    public Signal<(EAuctionListType Type, List<CAuctionData> Rows, double Scroll)> AuctionListed { get; } = new();

    /// <summary>Raised if no answer came; the window then closes.</summary>
    public Signal AuctionTimedOut { get; } = new();

    /// <summary>True while a new list is being loaded.</summary>
    public bool IsListingAuction => Shown.Listing is { IsUnderWay: true };

    /// <summary>Asks for a list. False if another request is waiting already.</summary>
    public bool cs_auction_list_req(EAuctionListType _eListType, int _nMainCategory, int _nSubCategory,
        uint _nItemIndex, int _nEnchantLevel, StAuctionListOption _option, bool _blCategory, double _dScrollPos) =>
        AskList(Own, new Search(_eListType, _nMainCategory, _nSubCategory, _nItemIndex, _nEnchantLevel, _option), _blCategory, _dScrollPos);

    public bool cs_worldauction_list_req(EAuctionListType _eListType, int _nMainCategory, int _nSubCategory,
        uint _nItemIndex, int _nEnchantLevel, StAuctionListOption _option, bool _blCategory, double _dScrollPos) =>
        AskList(OfWorlds, new Search(_eListType, _nMainCategory, _nSubCategory, _nItemIndex, _nEnchantLevel, _option),
            _blCategory, _dScrollPos);

    public bool ReqAuctionNameSearch(uint _nItemIndex)
    {
        if (!CGameTable.ItemData.IsKey(_nItemIndex))
        {
            return true;
        }
        NetData.m_auctionOption.nItemIndex = _nItemIndex;
        (Own.m_blSearch, OfWorlds.m_blSearch) = (Shown == Own, Shown == OfWorlds);
        return AskList(Shown, LastSearch with { Type = ALT_CATEGORY }, category: false, 1);
    }

    /// <summary>Repeats the last search, for example with another filter.</summary>
    public bool ReqAuctionOptionChange(double scroll) => AskList(Shown, LastSearch, category: false, scroll);

    /// <summary>The last request. A list of kinds is asked for all things, even if the last request was for a single one and got no answer.</summary>
    private Search LastSearch => new(NetData.m_eAuctionLastListType, NetData.m_nAuctionLastMainCategory, NetData.m_nAuctionLastSubCategory,
        NetData.m_eAuctionLastListType == ALT_CATEGORY ? 0 : NetData.m_nAuctionLastItemIndex,
        NetData.m_nAuctionLastEnchantLevel, NetData.m_auctionOption);

    private readonly record struct Search(EAuctionListType Type, int Main, int Sub, uint Item, int Enchant, StAuctionListOption Option);

    private bool AskList(Market market, Search search, bool category, double scroll)
    {
        if (!InTurn(market, () => SendSearch(market, search, category, scroll)))
        {
            return false;
        }
        StopRoutine(market.m_WatingAuctionList);
        market.m_WatingAuctionList = StartRoutine(WatingAuctionList(market));
        market.Listing?.End();
        market.Listing = Hold();
        market.Listing.Cover();
        return true;
    }

    private void SendSearch(Market market, Search search, bool category, double scroll)
    {
        market.m_blAuctionCategorySelect = category;
        market.m_blAuctionRefresh = search == LastSearch;
        NetData.m_lastAuctionList.Clear();
        NetData.m_lastAuctionList.AddRange(NetData.m_currAuctionList);
        NetData.m_currAuctionList.Clear();
        NetData.m_batchAuctionList.Clear();
        EAuctionListType type = LevelOf(search, market.m_blSearch);
        market.m_blSearch = false;
        NetData.m_nAuctionLastMainCategory = search.Main;
        NetData.m_nAuctionLastSubCategory = search.Sub;
        NetData.m_dAuctionLastScrollPos = scroll;
        NetData.m_nAuctionLastItemIndex = search.Option.nItemIndex != 0 ? 0 : search.Item;
        NetData.m_nAuctionLastEnchantLevel = search.Enchant;
        Ask(market.Own(CS_AUCTION_LIST_REQ((int)type, search.Main, search.Sub,
            NetData.m_nAuctionLastItemIndex, search.Enchant, search.Option)));
    }

    /// <summary>Chooses the kind of list to ask for. Items without levels have no list of levels.</summary>
    private EAuctionListType LevelOf(Search search, bool byName)
    {
        uint item = NetData.m_auctionOption.nItemIndex;
        bool hasLevels = CGameUtility.IsEquipment(item) || CGameUtility.IsSoulStone(item);
        return search.Type switch
        {
            ALT_GROUP when search.Enchant == AnyEnchant =>
                hasLevels && search.Option.byEnchantMinLevel != search.Option.byEnchantMaxLevel ? ALT_GROUP : ALT_LIST,
            ALT_CATEGORY when item != 0 => byName || hasLevels ? ALT_GROUP : ALT_LIST,
            _ => search.Type,
        };
    }

    /// <summary>Ends the waiting for a list after its time limit. If the connection is lost, other code closes the window.</summary>
    private IEnumerator WatingAuctionList(Market market)
    {
        for (double until = Clock.Now + ListPatience; Clock.Now < until;)
        {
            if (!IsConnected)
            {
                yield break;
            }
            yield return null;
        }
        (market.m_WatingAuctionList, market.m_blCooltimeDone) = (null, true);
        AuctionTimedOut.Raise();
        CNotice.Refuse(CLocalization.GetValue("msg_auction_cancel"));
    }

    [Answer(Protocol.SC_AUCTION_LIST_ACK)]
    private void sc_auction_list_ack(Protocol.ErrorCode result, EAuctionListType type, float price, int part, List<CAuctionData> rows) =>
        ReadList(Own, result, type, price, part, rows);

    [Answer(Protocol.SC_WORLDAUCTION_LIST_ACK)]
    private void sc_worldauction_list_ack(Protocol.ErrorCode result,
        EAuctionListType type, float price, int part, List<CAuctionData> rows) =>
        ReadList(OfWorlds, result, type, price, part, rows);

    private void ReadList(Market market, Protocol.ErrorCode result,
        EAuctionListType currListType, float price, int field4, List<CAuctionData> auctions)
    {
        StopRoutine(market.m_WatingAuctionList);
        market.m_WatingAuctionList = null;
        market.Listing?.End();
        TellFailure(result);
        NetData.m_currListType = currListType;
        bool last = field4 == 1;
        foreach (CAuctionData row in auctions)
        {
            row.m_fAvaragePrice = price;
            NetData.m_currAuctionList.Add(row);
        }
        if (result == Protocol.ErrorCode.ERR_AUCTION_COOL)
        {
            NetData.ClearAuctionStack();
        }
        if (last)
        {
            double scroll = market.m_blAuctionRefresh ? NetData.m_dAuctionLastScrollPos : 1;
            KeepWayBack(market);
            CompleteList(market);
            NetData.m_eAuctionLastListType = NetData.m_currListType;
            WindowsAnswered.Raise(GameDefine.MACRO_CHECK.AUCTION_UI);
            AuctionListed.Raise((NetData.m_currListType, NetData.m_currAuctionList, scroll));
        }
    }

    private void KeepWayBack(Market market)
    {
        if (market.m_blAuctionCategorySelect || !market.m_blAuctionRefresh && NetData.m_currListType == ALT_CATEGORY)
        {
            NetData.ClearAuctionStack();
        }
        else if (!market.m_blAuctionRefresh && NetData.m_currListType == ALT_GROUP && NetData.FirstAuctionPage is { Type: ALT_LIST })
        {
            NetData.PopAuctionStack();
        }
        else if (!market.m_blAuctionRefresh && NetData.m_currListType is ALT_GROUP or ALT_LIST)
        {
            NetData.PushAuctionStack(NetData.m_eAuctionLastListType, [.. NetData.m_lastAuctionList], NetData.m_dAuctionLastScrollPos);
        }
        market.m_blAuctionRefresh = false;
    }
}
