using System.Collections;

namespace Tiv;

/// <summary>Brings receipts of the purchase service to the game server, and ends a purchase only once that has answered.</summary>
internal sealed class IAPPlatformStore : IAPBaseStore
{
    private const float BetweenRetries = 3;
    private const int MostRetries = 20;

    public IPurchaseService Service { get; set; } = new LocalPurchaseService();

    private PurchaseReceipt? m_product;

    /// <summary>How often the goods had been bought before.</summary>
    private int _before;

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
        // The store's own window answers however it is closed, and nothing may be bought twice meanwhile.
        IDisposable busy = CLoading.Busy(float.PositiveInfinity);
        Service.Buy(strProductId, receipt =>
        {
            busy.Dispose();
            if (receipt != null)
            {
                (m_product, _before) = (receipt, Bought(receipt));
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
            this.StartRoutine(SendUnlessCounted(m_product));
        }
    }

    /// <summary>Servers that check receipts credit each of them once. With others only the count tells whether the purchase was carried out.</summary>
    private IEnumerator SendUnlessCounted(PurchaseReceipt receipt)
    {
        CNetHandler net = CNetHandler.s_Instance;
        OpenRequest? counts = ProjectSetting.IsPaymentServer() ? null : net.Watch(net.cs_store_buy_count_list_req);
        while (counts is { IsUnderWay: true })
        {
            yield return null;
        }
        if (!ReferenceEquals(m_product, receipt))
        {
            yield break;
        }
        if (counts != null && Bought(receipt) > _before)
        {
            net.PaidPurchaseChecked.Raise(new CNetHandler.PaidPurchase(CNetHandler.EPaidResult.Done, 0, Bought(receipt), CNetHandler.GetStoreData(receipt.m_strProductId)));
        }
        else
        {
            Forward(receipt);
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

    private static int Bought(PurchaseReceipt receipt) => CNetHandler.GetStoreData(receipt.m_strProductId)?.m_nBuyCount ?? 0;

    private static void Forward(PurchaseReceipt receipt)
    {
        if (CNetHandler.GetStoreData(receipt.m_strProductId) is { } goods)
        {
            CNetHandler.s_Instance.AskAndWait(() => CNetHandler.s_Instance.cs_store_buy_paid_req(goods.Index, receipt.m_strProductId, receipt.m_strPurchaseToken, receipt.m_strOrderID));
        }
    }
}
