namespace Tiv.LocalWorld.Game;

/// <summary>A part of a price: an amount of a currency, or a number of things of one kind.</summary>
/// <param name="Thing">Number of the kind; 0 for a currency.</param>
internal readonly record struct Cost(EPropertType Currency, long Amount, uint Thing = 0)
{
    public Cost(uint thing, int count) : this(EPropertType.ITEM, count, thing) { }
}
