namespace Tiv;

/// <summary>Pays at once where no real money is taken. Servers that want a market's receipt have no store on this machine.</summary>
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

    /// <summary>Nobody was charged, so nothing is held back.</summary>
    public void Confirm(PurchaseReceipt receipt)
    {
    }
}
