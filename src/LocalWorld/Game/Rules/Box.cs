namespace Tiv.LocalWorld.Game;

/// <summary>What is in a chest.</summary>
/// <param name="Holds">Every time.</param>
/// <param name="OneOf">Gear, of which one lies there besides.</param>
internal sealed record Box(List<Goods> Holds, List<Goods> OneOf)
{
    /// <summary>All that it may hold.</summary>
    public IEnumerable<Goods> Things => Holds.Concat(OneOf);

    /// <summary>No second chest holds what the first one did, until its owner has everything.</summary>
    public List<Goods> Open(int count, IEnumerable<uint> owned, Random luck)
    {
        List<Goods> missing = OneOf.FindAll(goods => !owned.Contains(goods.Index));
        IEnumerable<Goods> gear = Enumerable.Range(0, OneOf.Count == 0 ? 0 : count).Select(opened => opened < missing.Count ? missing[opened] : OneOf[luck.Next(OneOf.Count)]);
        return [.. gear, .. Holds.Select(goods => goods with { Count = goods.Count * count })];
    }
}
