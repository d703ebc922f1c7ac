using System.Globalization;

namespace Tiv.LocalWorld.Game;

/// <summary>An area attack of a great creature. Marks on the ground show the areas, and players who are still there a moment later are hit.</summary>
internal sealed class Slam(Dictionary<string, string> row)
{
    private const float ScatteredWithin = 6, Apart = 1.6f, Beyond = 0.5f;

    private enum EWhere { Around, Scattered, Line }

    public uint Creature { get; } = (uint)WorldText.Number(row["Creature"]);
    public uint Attack { get; } = (uint)WorldText.Number(row["Attack"]);

    /// <summary>Number of the mark in the table of areas.</summary>
    public uint Sign { get; } = (uint)WorldText.Number(row["Sign"]);
    public float Radius { get; } = float.Parse(row["Radius"], CultureInfo.InvariantCulture);
    public double After { get; } = double.Parse(row["After"], CultureInfo.InvariantCulture);

    /// <summary>Factor for the damage of each further hit in a row.</summary>
    public float Insists { get; } = float.Parse(row["Insists"], CultureInfo.InvariantCulture);

    /// <summary>Radius of an attack around the creature itself; 0 for other attacks.</summary>
    public float AllRound => _where == EWhere.Around ? Radius : 0;
    private readonly EWhere _where = Enum.Parse<EWhere>(row["Where"]);
    private readonly int _count = (int)WorldText.Number(row["Places"]);

    /// <param name="from">Place of the creature.</param>
    /// <param name="body">Radius of its body.</param>
    /// <param name="enemies">Places of the enemies, the creature's target first.</param>
    public IEnumerable<Vector3> Places(Vector3 from, float body, IReadOnlyList<Vector3> enemies, Random luck) => _where switch
    {
        // for a distant target, the area is around the target
        EWhere.Around => [Vector3.Distance(from, enemies[0]) < Radius + Beyond ? from : enemies[0]],
        EWhere.Line => Enumerable.Range(1, _count).Select(step => from + Unit(enemies[0] - from) * (body + (step - 1) * Radius * Apart)),
        _ => enemies.Take(_count).Concat(Enumerable.Range(0, Math.Max(0, _count - enemies.Count)).Select(_ => Near(from, body, luck))),
    };

    private Vector3 Near(Vector3 middle, float body, Random luck)
    {
        (float sin, float cos) = MathF.SinCos(luck.NextSingle() * MathF.Tau);
        return middle + new Vector3(sin, 0, cos) * (body + ScatteredWithin * luck.NextSingle());
    }

    private static Vector3 Unit(Vector3 way) => way.LengthSquared() > 1e-4f ? Vector3.Normalize(way with { Y = 0 }) : Vector3.UnitZ;
}
