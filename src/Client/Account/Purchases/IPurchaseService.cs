namespace Tiv;

/// <summary>The platform's store. It keeps a purchase open until it is told that the game server has handled it.</summary>
internal interface IPurchaseService
{
    bool IsAvailable { get; }

    /// <param name="done">Gets the receipt, or null if nothing was paid.</param>
    void Buy(string productId, Action<PurchaseReceipt?> done);

    void Confirm(PurchaseReceipt receipt);
}
