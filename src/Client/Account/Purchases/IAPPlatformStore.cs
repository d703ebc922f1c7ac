using System.Collections;

namespace Tiv;

/// <summary>Forwards receipts of the platform's store to the game server. A purchase is closed only after the server has answered.</summary>
internal sealed class IAPPlatformStore : IAPBaseStore
{
    private const float BetweenRetries = 3;
    private const int MostRetries = 20;

    public IPurchaseService Service { get; set; } = new LocalPurchaseService();

    private PurchaseReceipt? m_product;

    /// <summary>How often the player had bought these goods before this purchase.</summary>
    private int _before;

    /// <summary>Asks for the offers once the store is available, as they show its prices.</summary>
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
        // The store's own window always calls back, however it is closed. Until then the player can't buy anything else.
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

    /// <summary>
    /// Sends the receipt. Servers that check receipts credit each only once; with others, the number of purchases tells whether
    /// this one has been credited already.
    /// </summary>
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
            net.PaidPurchaseChecked.Raise(new CNetHandler.PaidPurchase(CNetHandler.EPaidResult.Done,
                0, Bought(receipt), CNetHandler.GetStoreData(receipt.m_strProductId)));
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
            CNetHandler.s_Instance.AskAndWait(() =>
                CNetHandler.s_Instance.cs_store_buy_paid_req(goods.Index,
                    receipt.m_strProductId, receipt.m_strPurchaseToken, receipt.m_strOrderID));
        }
    }
}
