namespace Tiv;

/// <summary>A purchase that waits until older sets are out of the way.</summary>
internal sealed class PremiumBuffProp
{
    public int LastBuyIndex { get; set; }
    public int LastPrice { get; set; }
    public int LastAmount { get; set; }
    public bool BuyState { get; set; }
}
