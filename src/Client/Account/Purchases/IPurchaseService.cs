namespace Tiv;

/// <summary>The store that takes real money. It keeps a purchase until it's told that the game server has answered for it.</summary>
internal interface IPurchaseService
{
    bool IsAvailable { get; }

    /// <param name="done">Gets the receipt, or null when nothing was paid.</param>
    void Buy(string productId, Action<PurchaseReceipt?> done);

    void Confirm(PurchaseReceipt receipt);
}
