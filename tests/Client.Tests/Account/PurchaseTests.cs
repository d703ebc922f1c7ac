/*
 * Checks that a bought product is confirmed to the market once, and not before the server's
 * answer, whether that answer accepts the purchase or not. Market plays the purchase service and
 * notes confirmed products in Ended.
 */
namespace Tiv;

public sealed class PurchaseTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APurchaseEndsOnceAndOnlyWhenTheServerHasAnswered(bool accepted)
    {
        TestWorld.LoadTables();
        var market = new Market();
        IAPPlatformStore store = new Node("Market").Add<IAPPlatformStore>();
        store.Service = market;
        store.RequestBuyProduct("16103");
        Assert.Empty(market.Ended);
        // The same answer comes twice; the second must not confirm the purchase again.
        for (int answer = 0; answer < 2; answer++)
        {
            if (accepted)
            {
                store.ConfirmPendingPurchase();
            }
            else
            {
                store.AbnormalConfirmPendingPurchase();
            }
        }
        Assert.Equal(["16103"], market.Ended);
    }

    private sealed class Market : IPurchaseService
    {
        public List<string> Ended { get; } = [];
        public bool IsAvailable => true;

        /// <summary>
        /// Gives the receipt at once, so the empty list after RequestBuyProduct shows that the
        /// store holds it back.
        /// </summary>
        public void Buy(string productId, Action<PurchaseReceipt?> done)
        {
            var receipt = new PurchaseReceipt();
            receipt.Init("token", productId, "order");
            done(receipt);
        }

        public void Confirm(PurchaseReceipt receipt) => Ended.Add(receipt.m_strProductId);
    }
}
