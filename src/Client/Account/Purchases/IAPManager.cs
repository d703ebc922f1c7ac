namespace Tiv;

/// <summary>Purchases for real money. The platform's store takes the money, the game server hands out the goods.</summary>
[Lasts(Life.Program)]
internal sealed class IAPManager : MonoSingleton<IAPManager>
{
    private IAPBaseStore m_IAPStore = null!;

    protected override void Init()
    {
        base.Init();
        m_IAPStore = Node.Add<IAPPlatformStore>();
        this.Hear(CNetHandler.s_Instance.PaidPurchaseChecked, OnChecked);
    }

    public void InitializePurchasing() => m_IAPStore.InitializePurchasing();

    public void BuyProductID(string strProductId)
    {
        if (strProductId.Length > 0)
        {
            m_IAPStore.RequestBuyProduct(strProductId);
        }
    }

    public void SendAgain() => m_IAPStore.SendAgain();

    private void OnChecked(CNetHandler.PaidPurchase purchase)
    {
        switch (purchase.Outcome)
        {
            case CNetHandler.EPaidResult.Done: m_IAPStore.ConfirmPendingPurchase(); break;
            case CNetHandler.EPaidResult.Refused: m_IAPStore.AbnormalConfirmPendingPurchase(); break;
            case CNetHandler.EPaidResult.Again: CheckReTryBuyPurchase(); break;
        }
    }

    /// <summary>Asks whether to send the receipt again. Not while that is being done already.</summary>
    private void CheckReTryBuyPurchase()
    {
        if (m_IAPStore.IsRetrying)
        {
            return;
        }
        CMessageBox.Show(CLocalization.GetValue("Msg_error_receipt_verify"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                m_IAPStore.RetryBuyPurchased();
            }
        });
    }
}
