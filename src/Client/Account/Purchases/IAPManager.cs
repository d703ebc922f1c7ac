namespace Tiv;

/// <summary>Goods for real money: bought at the store of the platform, credited by the game server.</summary>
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

    /// <summary>While the receipt is being sent again, further failures don't ask anew.</summary>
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
