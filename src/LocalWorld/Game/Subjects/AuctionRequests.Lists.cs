/*
 * Answers the requests that show the markets, and holds the helpers that tell clients about
 * changed offers. Both markets share each method: IsOfAllWorlds reads the market from the
 * request's number, and On shifts the answer's number to match. List and TellMine pick from the
 * shared Offers and leave it to InParts to split the rows into messages. Level and Bought work out
 * from the counted purchases how far a player has come, which the purchase itself also checks.
 */
using static Tiv.CNetData.EAuctionListType;
using static Tiv.CNetData.EAuctionState;

namespace Tiv.LocalWorld.Game;

/// <summary>The markets' lists: offers, usual prices, and a player's own offers and purchases.</summary>
internal sealed partial class AuctionRequests
{
    private const int AnyLevel = -1;

    [Request(Protocol.CS_AUCTION_LIST_REQ), Request(Protocol.CS_WORLDAUCTION_LIST_REQ)]
    private void List(Hero hero, CNetMsg msg)
    {
        // The fields must be read in this order, because each read moves on within the message.
        int depth = msg.GetInt();
        int main = msg.GetInt();
        int sub = msg.GetInt();
        uint item = msg.GetUint();
        int level = msg.GetInt();
        CNetData.StAuctionListOption filter = msg.Get<CNetData.StAuctionListOption>();
        (bool ofAllWorlds, GameData data) = (IsOfAllWorlds(msg), hero.Zone.Data);
        // An item named in the request goes before the one in the filter. If both are 0, the
        // player is browsing by category.
        uint wanted = item != 0 ? item : filter.nItemIndex;
        // For a wanted item only its number counts, not category, grade or class. The limits in
        // Fits apply either way.
        List<Offer> found = Offers.FindAll(offer => offer.IsStanding && offer.OfAllWorlds == ofAllWorlds
            && (wanted != 0 ? offer.Thing.Index == wanted : IsOfKind(data, data.Items[offer.Thing.Index], main, sub, filter))
            && Fits(data.Items[offer.Thing.Index], offer.Thing, filter));
        // Taken before the level is applied, so it covers the offers of all levels found. It stays
        // 0 while browsing, and also without offers, for which Average would throw.
        float average = wanted != 0 && found.Count > 0 ? found.Average(static offer => offer.EachPrice) : 0;
        // The depth decides what a row stands for: the cheapest offer of each item, the cheapest
        // of each enchantment level, or a single offer, by rising price. Only the single offers
        // are narrowed down by level.
        IEnumerable<CNetData.CAuctionData> rows = (CNetData.EAuctionListType)depth switch
        {
            ALT_CATEGORY => Cheapest(found.GroupBy(static offer => (int)offer.Thing.Index)),
            ALT_GROUP => Cheapest(found.GroupBy(static offer => offer.Thing.Enchant)),
            _ => found
                .Where(offer => level == AnyLevel || offer.Thing.Enchant == level)
                .OrderBy(static offer => offer.Price)
                .Select(static offer => offer.Row()),
        };
        InParts([.. rows], (page, part) =>
            hero.Send(On(ofAllWorlds, Answers.SC_AUCTION_LIST_ACK(0, (CNetData.EAuctionListType)depth, average, page, part))));
    }

    [Request(Protocol.CS_AUCTION_MARKET_PRICE_REQ), Request(Protocol.CS_WORLDAUCTION_MARKET_PRICE_REQ)]
    private void Prices(Hero hero, CNetMsg msg)
    {
        (uint item, int level) = (msg.GetUint(), msg.GetInt());
        // Expired offers say nothing about the price, so they are left out. The key is true for
        // sold offers and false for the others. Sales at 20 and 30 beside a running offer at 90
        // are told as average 25, least 20 and most 30, with a count of 2.
        ILookup<bool, float> prices = Offers.Where(offer => offer.State != AUCTION_STATE_TIMEOUT && offer.OfAllWorlds == IsOfAllWorlds(msg)
                && offer.Thing.Index == item && offer.Thing.Enchant == level)
            .ToLookup(static offer => offer.State == AUCTION_STATE_COMPLETED, static offer => offer.EachPrice);
        // sold offers show the price best, else the running ones; if there are none, the most that neighbours pay
        float[] told = prices.Count == 0 ? [Worth(hero.Zone.Data, item)] : [.. prices[prices.Contains(true)]];
        // Average, Min and Max throw on an empty sequence, so told needs the fallback above. A
        // lookup gives an empty group for a missing key, so the count is simply 0 if nothing was
        // sold.
        CNetMsg answer = Answers.SC_AUCTION_MARKET_PRICE_ACK(0, prices[true].Count(), told.Average(), told.Min(), told.Max());
        hero.Send(On(IsOfAllWorlds(msg), answer));
    }

    [Request(Protocol.CS_AUCTION_MY_LIST_REQ), Request(Protocol.CS_WORLDAUCTION_MY_LIST_REQ)]
    private void MyOffers(Hero hero, CNetMsg msg)
    {
        var kind = (CNetData.EAuctionMyListType)msg.GetInt();
        // Sold offers are left out for every kind, as Sales and Records list them. An unknown kind
        // gets running and expired offers together.
        TellMine(hero, msg, Answers.SC_AUCTION_MY_LIST_ACK, offer => offer.State != AUCTION_STATE_COMPLETED && kind switch
        {
            CNetData.EAuctionMyListType.AMLT_SELL => offer.State != AUCTION_STATE_TIMEOUT,
            CNetData.EAuctionMyListType.AMLT_FAIL => offer.State == AUCTION_STATE_TIMEOUT,
            _ => true,
        });
    }

    [Request(Protocol.CS_AUCTION_CALCULATE_LIST_REQ), Request(Protocol.CS_WORLDAUCTION_CALCULATE_LIST_REQ)]
    private void Sales(Hero hero, CNetMsg msg) =>
        TellMine(hero, msg, Answers.SC_AUCTION_CALCULATE_LIST_ACK, static offer => offer.WaitsForSeller);

    [Request(Protocol.CS_AUCTION_CALCULATE_RECORD_REQ), Request(Protocol.CS_WORLDAUCTION_CALCULATE_RECORD_REQ)]
    private void Records(Hero hero, CNetMsg msg) =>
        TellMine(hero, msg, Answers.SC_AUCTION_CALCULATE_RECORD_ACK, static offer => offer.Collected);

    [Request(Protocol.CS_AUCTION_CHECK_COUNT_REQ), Request(Protocol.CS_WORLDAUCTION_CHECK_COUNT_REQ)]
    private void CountSales(Hero hero, CNetMsg msg)
    {
        bool ofAllWorlds = IsOfAllWorlds(msg);
        int waiting = Offers.Count(offer => IsOf(offer, hero, ofAllWorlds) && offer.WaitsForSeller);
        hero.Send(On(ofAllWorlds, Answers.SC_AUCTION_CHECK_COUNT_ACK(0, waiting)));
    }

    /// <summary>Sends the player's level at the markets. It rises with the number of purchases, and allows more of them.</summary>
    [Request(Protocol.CS_AUCTION_LEVEL_INFO_REQ)]
    private void TellLevel(Hero hero)
    {
        CGameTable.SAuctionLevel level = Level(hero);
        int here = Bought(hero, level, ofAllWorlds: false);
        int inAllWorlds = Bought(hero, level, ofAllWorlds: true);
        hero.Send(Answers.SC_AUCTION_LEVEL_INFO_ACK(0, level.AuctionLevel, here, inAllWorlds));
    }

    /// <summary>
    /// Purchases in both markets count together. Last relies on rows that rise by points, and
    /// throws if even the first needs more than the player has. With rows at 0, 10 and 30 points, 7
    /// purchases here and 5 in all worlds make 12, which gives the second row.
    /// </summary>
    private static CGameTable.SAuctionLevel Level(Hero hero) =>
        hero.Zone.Data.AuctionLevels.Last(row => row.AuctionPoint <= hero.Character.AuctionPurchases.Sum());

    /// <summary>Purchases since the level was reached.</summary>
    private static int Bought(Hero hero, in CGameTable.SAuctionLevel level, bool ofAllWorlds) =>
        Math.Max(0, hero.Character.AuctionPurchases[ofAllWorlds ? 1 : 0] - level.AuctionPoint);

    [Request(Protocol.CS_MONARCH_WAR_TAX_RATE_REQ)]
    private void HelmTax(Hero hero) => hero.Send(Answers.SC_MONARCH_WAR_TAX_RATE_ACK(0, 0));

    /// <summary>
    /// Makes one row of each group, from the offer with the lowest total price and the number of
    /// offers in the group. GroupBy never makes an empty group, so MinBy finds an offer.
    /// </summary>
    private static IEnumerable<CNetData.CAuctionData> Cheapest(IEnumerable<IGrouping<int, Offer>> groups) =>
        groups.Select(static group => group.MinBy(static offer => offer.Price)!.Row(group.Count()));

    /// <summary>
    /// Whether an item belongs to the chosen category, grade and class. Searches for a single item don't use this, although the
    /// client still sends the last filter.
    /// </summary>
    private static bool IsOfKind(GameData data, CGameTable.SItemData item, int main, int sub, CNetData.StAuctionListOption filter) =>
        (filter.byGrade >= (byte)EItemGrade.IG_MAX || filter.byGrade == (byte)item.m_Grade)
        && (filter.byJobType <= (byte)EPlayerClass.PC_COMMON || CGameUtility.IsUseClass((EPlayerClass)filter.byJobType, item.m_UseClass))
        && IsIn(data, item, main, sub);

    private static bool IsIn(GameData data, CGameTable.SItemData item, int main, int sub)
    {
        // A category without rows for the chosen sub falls back to the rows for the whole of main.
        // If main is 0, every item belongs, whatever the rows say.
        IEnumerable<CGameTable.SAuctionCategoryData> rows = data.AuctionCategories[(main, sub)];
        if (!rows.Any())
        {
            rows = data.AuctionCategories[(main, CGameTable.SAuctionCategoryData.Whole)];
        }
        return main == 0 || rows.Any(category => category.Holds(item));
    }

    /// <summary>
    /// The range of enchantment levels limits equipment only, so other items pass it. A soul is
    /// demanded only if the filter's value isn't 0.
    /// </summary>
    private static bool Fits(CGameTable.SItemData item, Belonging thing, CNetData.StAuctionListOption filter) =>
        (item is not CGameTable.SItemDataEquip || (thing.Enchant >= filter.byEnchantMinLevel && thing.Enchant <= filter.byEnchantMaxLevel))
        && (filter.bySoulEnchant == 0 || thing.Soul != 0);

    private static void InParts<T>(List<T> rows, Action<int, List<T>> tell)
    {
        const int Last = 1;
        // An empty list still becomes one empty part, so that the client gets an answer marked as
        // the last. 400 rows become parts of 157, 157 and 86, marked 0, 0 and 1.
        T[][] parts = rows.Count == 0 ? [[]] : [.. rows.Chunk(EachMessage)];
        Array.ForEach(parts, part => tell(part == parts[^1] ? Last : 0, [.. part]));
    }

    /// <summary>
    /// Takes only the number of the message and reads no fields, so callers such as MyOffers can
    /// read their own first.
    /// </summary>
    private void TellMine(Hero hero, CNetMsg msg,
        Func<Protocol.ErrorCode, int, List<CNetData.CMyAuctionData>, CNetMsg> say, Predicate<Offer> which)
    {
        bool ofAllWorlds = IsOfAllWorlds(msg);
        InParts(Offers.FindAll(offer => IsOf(offer, hero, ofAllWorlds) && which(offer)), (page, part) =>
            hero.Send(On(ofAllWorlds, say(0, page, part.ConvertAll(static offer => offer.Own())))));
    }

    /// <summary>
    /// Null if no hero in the field has the seller's number. The callers then send nothing.
    /// </summary>
    private Hero? Seller(Offer offer) => World.Get<Field>().Heroes.FirstOrDefault(hero => hero.Id == offer.Seller);

    /// <summary>
    /// Sends the state and end as they are now, so both have to be set before the call.
    /// </summary>
    private void TellState(Offer offer)
    {
        if (Seller(offer) is { } seller)
        {
            seller.Send(On(offer.OfAllWorlds, Answers.SC_AUCTION_CHANGE_STATE_NOTI(offer.Uid, (int)offer.State, offer.Until)));
        }
    }

    /// <summary>Changes a message's number if it is for the market of all worlds, which has its own numbers for the same messages.</summary>
    private static CNetMsg On(bool ofAllWorlds, CNetMsg msg)
    {
        // Changes the message itself, so a message may pass through here only once.
        msg.MsgID += ofAllWorlds ? FurtherIds : 0;
        return msg;
    }
}
