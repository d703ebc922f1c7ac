using static Tiv.CNetData.EAuctionState;

namespace Tiv.LocalWorld.Game;

/// <summary>An item at a market. After the sale it stays in the list for a while.</summary>
internal sealed class Offer
{
    public long Uid { get; set; }
    public bool OfAllWorlds { get; set; }

    /// <summary>Number of the player or neighbour who sells it.</summary>
    public uint Seller { get; set; }
    public Belonging Thing { get; set; } = new();
    public int Price { get; set; }

    /// <summary>The market's fee.</summary>
    public int Kept { get; set; }
    public CNetData.EAuctionState State { get; set; }

    /// <summary>Beginning of the present state.</summary>
    public long Since { get; set; }

    /// <summary>End of the offer.</summary>
    public long Until { get; set; }

    /// <summary>The seller has collected the money.</summary>
    public bool Collected { get; set; }

    public float EachPrice => (float)Price / Thing.Count;
    public bool IsStanding => State == AUCTION_STATE_REGISTERED;
    public bool WaitsForSeller => State == AUCTION_STATE_COMPLETED && !Collected;

    /// <param name="count">If set, a number of such offers, which is shown instead of the amount.</param>
    public CNetData.CAuctionData Row(int? count = null) => Fill(new CNetData.CAuctionData(), count ?? Thing.Count);

    public CNetData.CMyAuctionData Own()
    {
        CNetData.CMyAuctionData row = Fill(new CNetData.CMyAuctionData(), Thing.Count);
        (row.nState, row.nCharge) = ((int)State, Kept);
        row.m_lExpireTime = State == AUCTION_STATE_COMPLETED ? Since : Until;
        return row;
    }

    public void Turn(CNetData.EAuctionState state) => (State, Since) = (state, ServerClock.Now);

    private T Fill<T>(T row, int count) where T : CNetData.CAuctionData
    {
        row.lAuctionUID = Uid;
        row.nItemIndex = Thing.Index;
        row.wItemPower = (ushort)Thing.Enchant;
        row.wCount = (ushort)count;
        row.nPrice = Price;
        row.m_lExpireTime = Until;
        row.m_wRegrant = Thing.Redraws;
        row.m_bySoulEnchant = Thing.Soul;
        row.m_byBelong = (byte)(Thing.WasSafe ? CNetData.CItemData.SafeScrollUsed : 0);
        Thing.Drawn.CopyTo(row.m_nEffectIDX, 0);
        return row;
    }
}
