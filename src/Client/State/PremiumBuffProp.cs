namespace Tiv;

/// <summary>A purchase that waits until the player has dealt with the sets drawn earlier.</summary>
internal sealed class PremiumBuffProp
{
    public int LastBuyIndex { get; set; }
    public int LastPrice { get; set; }
    public int LastAmount { get; set; }
    public bool BuyState { get; set; }
}
