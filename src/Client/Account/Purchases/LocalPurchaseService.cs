namespace Tiv;

/// <summary>Purchases without real money: succeeds at once. Not available for servers that check receipts of a real store.</summary>
internal sealed class LocalPurchaseService : IPurchaseService
{
    public bool IsAvailable => !ProjectSetting.IsPaymentServer();

    public void Buy(string productId, Action<PurchaseReceipt?> done)
    {
        if (!IsAvailable)
        {
            done(null);
            return;
        }
        var receipt = new PurchaseReceipt();
        receipt.Init("", productId, Guid.NewGuid().ToString("N"));
        done(receipt);
    }

    /// <summary>Does nothing: no money was taken.</summary>
    public void Confirm(PurchaseReceipt receipt)
    {
    }
}
