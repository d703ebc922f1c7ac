namespace Tiv;

/// <summary>The interface between the purchase manager and a platform's store.</summary>
internal abstract class IAPBaseStore : Component
{
    public bool IsRetrying { get; protected set; }

    public abstract void InitializePurchasing();
    public abstract void RequestBuyProduct(string strProductId);

    /// <summary>The game server has accepted the purchase.</summary>
    public abstract void ConfirmPendingPurchase();

    /// <summary>The game server won't accept it.</summary>
    public abstract void AbnormalConfirmPendingPurchase();

    /// <summary>Sends the receipt again until the server has checked it.</summary>
    public abstract void RetryBuyPurchased();

    /// <summary>Sends the receipt again after a lost connection: the first one may not have arrived.</summary>
    public abstract void SendAgain();

    protected static void BuyProductFail() =>
        CMessageBox.Show(CLocalization.GetValue("Msg_error_receipt_verify_GameQuit"), CMessageBox.EButtonType.OK, static answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                GameState.ApplicationQuit();
            }
        });
}
