using System.Collections;
using static Tiv.CNetData;
using static Tiv.CNetData.EAuctionListType;

namespace Tiv;

/// <summary>Searches for offers by category, item or name.</summary>
internal sealed partial class CNetHandler
{
    private const float ListPatience = 10;

    /// <summary>Raised with a complete page once it is the one to be shown.</summary>
    public Signal<AuctionPage> AuctionListed { get; } = new();

    /// <summary>Raised if no answer came; the window then closes.</summary>
    public Signal AuctionTimedOut { get; } = new();

    /// <summary>True while a new list is being loaded.</summary>
    public bool IsListingAuction => Shown.Listing is { IsUnderWay: true };

    /// <summary>Asks for the rows of a page. False if another request is waiting already.</summary>
    public bool cs_auction_list_req(AuctionPage page) => AskList(Own, page);
    public bool cs_worldauction_list_req(AuctionPage page) => AskList(OfWorlds, page);

    private bool AskList(Market market, AuctionPage page)
    {
        if (!InTurn(market, () => SendQuestion(market, page)))
        {
            return false;
        }
        StopRoutine(market.m_WatingAuctionList);
        market.m_WatingAuctionList = StartRoutine(WatingAuctionList(market));
        market.Listing?.End();
        market.Listing = Hold();
        if (page.Question != NetData.AuctionPage.Question)
        {
            market.Listing.Cover(); // the same page can be used until its new rows come
        }
        return true;
    }

    private void SendQuestion(Market market, AuctionPage page)
    {
        (_, int main, int sub, uint item, int enchant, StAuctionListOption filter) = page.Question;
        page.m_currAuctionList.Clear(); // a lost answer may have left some
        uint chosen = filter.nItemIndex != 0 ? 0 : item; // a search by name names the item in its filters
        Ask(market.Own(CS_AUCTION_LIST_REQ((int)KindOf(page.Question), main, sub, chosen, enchant, filter)), about: page);
    }

    /// <summary>Chooses the kind of list to ask for. Items without levels have no list of levels.</summary>
    private static EAuctionListType KindOf(AuctionQuestion question)
    {
        StAuctionListOption filter = question.Filter;
        bool hasLevels = CGameUtility.IsEquipment(filter.nItemIndex) || CGameUtility.IsSoulStone(filter.nItemIndex);
        return question.Type switch
        {
            ALT_CATEGORY when filter.nItemIndex != 0 =>
                !hasLevels || filter.byEnchantMinLevel != filter.byEnchantMaxLevel ? ALT_GROUP : ALT_LIST,
            _ => question.Type,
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
        EAuctionListType type, float price, int part, List<CAuctionData> rows)
    {
        const int Last = 1;
        StopRoutine(market.m_WatingAuctionList);
        market.m_WatingAuctionList = null;
        market.Listing?.End();
        TellFailure(result);
        if (Asked<AuctionPage>() is not { } page)
        {
            return;
        }
        page.m_currListType = type;
        page.m_currAuctionList.AddRange(rows);
        rows.ForEach(row => row.m_fAvaragePrice = price);
        if (part != Last)
        {
            KeepAsked();
            return;
        }
        CompleteList(page, market.World);
        NetData.AuctionPage = page;
        WindowsAnswered.Raise(GameDefine.MACRO_CHECK.AUCTION_UI);
        AuctionListed.Raise(page);
    }
}
