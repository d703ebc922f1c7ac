using static Tiv.CNetData.EAuctionState;

namespace Tiv.LocalWorld.Game;

/// <summary>A thing at a market: from the day it is offered until its sale has been forgotten.</summary>
internal sealed class Offer
{
    public long Uid { get; set; }
    public bool OfAllWorlds { get; set; }

    /// <summary>A character, or a neighbour.</summary>
    public uint Seller { get; set; }
    public Belonging Thing { get; set; } = new();
    public int Price { get; set; }

    /// <summary>What the market keeps when it is sold.</summary>
    public int Kept { get; set; }
    public CNetData.EAuctionState State { get; set; }

    /// <summary>When it came to this state.</summary>
    public long Since { get; set; }

    /// <summary>When its time is up.</summary>
    public long Until { get; set; }

    /// <summary>The seller has had the money.</summary>
    public bool Collected { get; set; }

    public float EachPrice => (float)Price / Thing.Count;
    public bool IsStanding => State == AUCTION_STATE_REGISTERED;
    public bool WaitsForSeller => State == AUCTION_STATE_COMPLETED && !Collected;

    /// <param name="count">Instead of the amount: how many such offers there are.</param>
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
        (row.lAuctionUID, row.nItemIndex, row.wItemPower, row.wCount, row.nPrice) = (Uid, Thing.Index, (ushort)Thing.Enchant, (ushort)count, Price);
        (row.m_lExpireTime, row.m_wRegrant, row.m_bySoulEnchant) = (Until, Thing.Redraws, Thing.Soul);
        row.m_byBelong = (byte)(Thing.WasSafe ? CNetData.CItemData.SafeScrollUsed : 0);
        Thing.Drawn.CopyTo(row.m_nEffectIDX, 0);
        return row;
    }
}
