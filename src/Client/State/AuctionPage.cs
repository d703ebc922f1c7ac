using static Tiv.CNetData;

namespace Tiv;

/// <summary>What is asked of an auction: a kind of list, a category, and an item with its level. A search by name is part of the filters.</summary>
internal readonly record struct AuctionQuestion(
    EAuctionListType Type, int Main, int Sub, uint Item, int Enchant, StAuctionListOption Filter);

/// <summary>A page of the auction: a question, the rows that answer it, and those selected among them.</summary>
internal sealed class AuctionPage(AuctionQuestion question, AuctionPage? before = null)
{
    public const int AnyEnchant = -1;

    public AuctionQuestion Question => question;

    /// <summary>The page to go back to.</summary>
    public AuctionPage? Before => before;

    /// <summary>What a row stands for: an item, one of its levels, or a single offer. The server may answer with another kind than was asked for.</summary>
    public EAuctionListType m_currListType { get; set; } = question.Type;
    public List<CAuctionData> m_currAuctionList { get; } = [];

    /// <summary>Offers selected to be bought together.</summary>
    public List<CAuctionData> m_batchAuctionList { get; } = [];

    /// <summary>Where the list begins to be shown; 1 is the top, null leaves it where it is.</summary>
    public double? Scroll { get; set; } = 1;

    /// <summary>True if an offer counted here is gone, so that the page has to be asked for again.</summary>
    public bool IsOld { get; private set; }

    /// <summary>Takes an offer that is gone from this page. Rows that stand for several offers have to be counted anew.</summary>
    public void Remove(long offer)
    {
        bool IsGone(CAuctionData row) => row.lAuctionUID == offer;
        if (!m_currAuctionList.Exists(IsGone))
        {
            return;
        }
        if (m_currListType == EAuctionListType.ALT_LIST)
        {
            m_currAuctionList.RemoveAll(IsGone);
            m_batchAuctionList.RemoveAll(IsGone);
            before?.Age();
        }
        else
        {
            Age();
        }
    }

    /// <summary>Marks this page and those before it as out of date.</summary>
    public void Age()
    {
        for (AuctionPage? page = this; page != null; page = page.Before)
        {
            page.IsOld = true;
        }
    }
}
