using System.Collections;

namespace Tiv;

/// <summary>Brings receipts of the purchase service to the game server, and ends a purchase only once that has answered.</summary>
internal sealed class IAPPlatformStore : IAPBaseStore
{
    private const float BetweenRetries = 3;
    private const int MostRetries = 20;

    public IPurchaseService Service { get; set; } = new LocalPurchaseService();

    private PurchaseReceipt? m_product;

    /// <summary>Offers show the store's prices, so they are asked for once it is there.</summary>
    public override void InitializePurchasing()
    {
        if (Service.IsAvailable)
        {
            CNetHandler.s_Instance.cs_achieve_complete_time_list_req();
        }
    }

    public override void RequestBuyProduct(string strProductId)
    {
        if (!Service.IsAvailable)
        {
            CMessageBox.Show(CLocalization.GetValue("Msg_error_NoPurchaseService"));
            return;
        }
        IDisposable busy = CLoading.Busy();
        Service.Buy(strProductId, receipt =>
        {
            busy.Dispose();
            if (receipt != null)
            {
                m_product = receipt;
                Forward(receipt);
            }
        });
    }

    public override void ConfirmPendingPurchase()
    {
        if (m_product is { } paid && CNetHandler.GetStoreData(paid.m_strProductId) is { } goods)
        {
            FBAnalytics.EventPurchase(paid.m_strOrderID, goods.Use_Money_Amount, paid.m_strProductId, goods.Item_Name, "1");
            AppsFlyerManager.EventPurchase(paid.m_strProductId, goods.Use_Money_Amount);
        }
        AbnormalConfirmPendingPurchase();
    }

    public override void AbnormalConfirmPendingPurchase()
    {
        if (m_product != null)
        {
            Service.Confirm(m_product);
            m_product = null;
        }
    }

    public override void RetryBuyPurchased()
    {
        if (!IsRetrying && m_product != null)
        {
            this.StartRoutine(Retry(m_product));
        }
    }

    public override void SendAgain()
    {
        if (!IsRetrying && m_product != null)
        {
            Forward(m_product);
        }
    }

    private IEnumerator Retry(PurchaseReceipt receipt)
    {
        IsRetrying = true;
        for (int i = 0; i < MostRetries && ReferenceEquals(m_product, receipt); i++)
        {
            yield return Wait.Seconds(BetweenRetries);
            if (ReferenceEquals(m_product, receipt))
            {
                Forward(receipt);
            }
        }
        yield return Wait.Seconds(BetweenRetries);
        IsRetrying = false;
        if (ReferenceEquals(m_product, receipt))
        {
            BuyProductFail();
        }
    }

    private static void Forward(PurchaseReceipt receipt)
    {
        if (CNetHandler.GetStoreData(receipt.m_strProductId) is { } goods)
        {
            CNetHandler.s_Instance.AskAndWait(() => CNetHandler.s_Instance.cs_store_buy_paid_req(goods.Index, receipt.m_strProductId, receipt.m_strPurchaseToken, receipt.m_strOrderID));
        }
    }
}
