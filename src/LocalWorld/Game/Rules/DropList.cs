namespace Tiv.LocalWorld.Game;

/// <summary>What a creature can drop.</summary>
internal sealed class DropList
{
    private static readonly (string Column, int OneIn)[] s_chances =
        [("OneIn5", 5), ("OneIn20", 20), ("GearOneIn20", 20), ("OneIn100", 100), ("OneIn1000", 1000)];
    private readonly List<Goods> _always;
    private readonly List<(int OneIn, List<Goods> Things)> _chances;

    public DropList(Dictionary<string, string> row)
    {
        Gold = (int)WorldText.Number(row["Gold"]);
        _always = WorldText.Things(row["Always"]);
        _chances = [.. s_chances.Select(chance => (chance.OneIn, WorldText.Things(row[chance.Column])))];
    }

    public int Gold { get; }

    /// <summary>Everything that the creature can drop.</summary>
    public IEnumerable<Goods> Things => _always.Concat(_chances.SelectMany(static chance => chance.Things));

    /// <summary>Draws the loot. Each column has its own chance, and gives one of its items that the player can use.</summary>
    public IEnumerable<Goods> Draw(Random luck, Predicate<Goods> isOfUse) =>
        _always.Concat(_chances.Select(chance => (chance.OneIn, Things: chance.Things.FindAll(isOfUse)))
            .Where(chance => chance.Things.Count > 0 && luck.Next(chance.OneIn) == 0)
            .Select(chance => chance.Things[luck.Next(chance.Things.Count)]));
}
