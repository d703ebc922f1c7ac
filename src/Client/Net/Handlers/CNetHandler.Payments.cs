/*
 * Sends a paid purchase to the game server and turns its answer into an outcome for the code that
 * closes the purchase. The answer holds only a result and a count, so cs_store_buy_paid_req keeps
 * the goods and the order number in two fields for sc_store_buy_paid_ack to use. The fields hold
 * one purchase, so its answer has to arrive before the next is sent.
 */
namespace Tiv;

/// <summary>Purchases that a platform's store was paid for. The game server checks the receipt.</summary>
internal sealed partial class CNetHandler
{
    private const uint MAX_MARKET_STORE_ID = 128;
    private const uint ORDER_ID_SIZE = 256;

    private CGameTable.SStoreDataKRW? m_storeDataKRW;
    private string m_fandomboxOrderID = "";

    /// <summary>Raised with the result; the purchase is then closed at the platform's store.</summary>
    public Signal<PaidPurchase> PaidPurchaseChecked { get; } = new();

    public enum EPaidResult
    {
        /// <summary>The purchase is complete.</summary>
        Done,

        /// <summary>The receipt couldn't be checked; the player can send it again.</summary>
        Again,

        /// <summary>The receipt will never be accepted.</summary>
        Refused,

        /// <summary>The purchase stays open for now.</summary>
        Open,
    }

    public readonly record struct PaidPurchase(EPaidResult Outcome,
        Protocol.ErrorCode Result, int BuyCount, CGameTable.SStoreDataKRW? Goods);

    public void cs_store_buy_paid_req(uint _nStoreIndex, string _nProductId, string PuchaseToken, string OrderId)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_STORE_BUY_PAID_REQ);
        msg.Add(_nStoreIndex);
        if (ProjectSetting.IsPaymentServer())
        {
            msg.Add(_nProductId, MAX_MARKET_STORE_ID);
            // The length goes ahead of the token, which has no fixed size as the two ids have. The
            // token must not be null here.
            msg.Add(PuchaseToken.Length);
            msg.Add(PuchaseToken, (uint)PuchaseToken.Length);
            msg.Add(OrderId, ORDER_ID_SIZE);
        }
        Send(msg);
        // Looked up by the same key the server was given: the product id for a payment server, the
        // index otherwise.
        m_storeDataKRW = ProjectSetting.IsPaymentServer() ? GetStoreData(_nProductId) : GetStoreData(_nStoreIndex);
        m_fandomboxOrderID = OrderId;
    }

    public static CGameTable.SStoreDataKRW? GetStoreData(string _productId) => FindPaid(goods => goods.Market_Store_Id == _productId);
    public static CGameTable.SStoreDataKRW? GetStoreData(uint _idx) => FindPaid(goods => goods.Index == _idx);

    /// <summary>
    /// Only goods of the current market type are considered, so an id that also exists for another
    /// store isn't taken from there. Missing table entries are dropped by OfType.
    /// </summary>
    private static CGameTable.SStoreDataKRW? FindPaid(Func<CGameTable.SStoreDataKRW, bool> fits) =>
        CGameTable.StoreData.GetKeyList()
            .Select(CGameTable.StoreData.GetValue)
            .OfType<CGameTable.SStoreDataKRW>()
            .FirstOrDefault(goods => goods.MarketType == (int)ProjectSetting.MaketType && fits(goods));

    [Answer(Protocol.SC_STORE_BUY_PAID_ACK)]
    private void sc_store_buy_paid_ack(Protocol.ErrorCode result, int count)
    {
        const Protocol.ErrorCode AgeCheck = (Protocol.ErrorCode)556;
        const Protocol.ErrorCode MonthlyLimit = (Protocol.ErrorCode)557;
        // Codes that aren't listed count as refused, so a new code that should leave the purchase
        // open must be added here.
        EPaidResult outcome = result switch
        {
            0 => EPaidResult.Done,
            AgeCheck or MonthlyLimit => EPaidResult.Open,
            Protocol.ErrorCode.ERR_RECEIPT_PURCHASE_ERROR => EPaidResult.Again,
            _ => EPaidResult.Refused,
        };
        if (count > 0)
        {
            UISignal.SetSignal(UISignal.ESignalType.Tap_Store_Storage, true);
        }
        // A cancelled receipt is also refused, but without an error message.
        if (outcome == EPaidResult.Refused && result != Protocol.ErrorCode.ERR_RECEIPT_PURCHASE_CANCELED)
        {
            ServerErrorCode(result);
        }
        NoteStoreCount(m_storeDataKRW, count);
        PaidPurchaseChecked.Raise(new PaidPurchase(outcome, result, count, m_storeDataKRW));
        // Only a completed purchase is registered, after listeners have heard the outcome.
        if (outcome == EPaidResult.Done && m_storeDataKRW is { } goods && ZadadiDivUdavod.HasInstance)
        {
            ZadadiDivUdavod.s_Instance.SetPaymentRegist(m_fandomboxOrderID, goods.Use_Money_Amount);
        }
    }
}
