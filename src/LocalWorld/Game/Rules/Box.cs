namespace Tiv.LocalWorld.Game;

/// <summary>Contents of a box.</summary>
/// <param name="Holds">What every box contains.</param>
/// <param name="OneOf">Equipment, of which each box contains one piece.</param>
internal sealed record Box(List<Goods> Holds, List<Goods> OneOf)
{
    /// <summary>Everything that the box can contain.</summary>
    public IEnumerable<Goods> Things => Holds.Concat(OneOf);

    /// <summary>Opens boxes. They contain equipment that the player doesn't own yet, until nothing is missing.</summary>
    public List<Goods> Open(int count, IEnumerable<uint> owned, Random luck)
    {
        List<Goods> missing = OneOf.FindAll(goods => !owned.Contains(goods.Index));
        IEnumerable<Goods> gear = Enumerable.Range(0, OneOf.Count == 0 ? 0 : count)
            .Select(opened => opened < missing.Count ? missing[opened] : OneOf[luck.Next(OneOf.Count)]);
        return [.. gear, .. Holds.Select(goods => goods with { Count = goods.Count * count })];
    }
}
