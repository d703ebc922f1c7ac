using System.Globalization;

namespace Tiv.LocalWorld.Game;

/// <summary>How a great creature strikes places: signs show where, and whoever still stands there a moment later is hit.</summary>
internal sealed class Slam(Dictionary<string, string> row)
{
    private const float ScatteredWithin = 6, Apart = 1.6f, Beyond = 0.5f;

    private enum EWhere { Around, Scattered, Line }

    public uint Creature { get; } = (uint)WorldText.Number(row["Creature"]);
    public uint Attack { get; } = (uint)WorldText.Number(row["Attack"]);

    /// <summary>Row of the place that shows it.</summary>
    public uint Sign { get; } = (uint)WorldText.Number(row["Sign"]);
    public float Radius { get; } = float.Parse(row["Radius"], CultureInfo.InvariantCulture);
    public double After { get; } = double.Parse(row["After"], CultureInfo.InvariantCulture);

    /// <summary>How many times harder each further one in a row strikes whoever doesn't step aside.</summary>
    public float Insists { get; } = float.Parse(row["Insists"], CultureInfo.InvariantCulture);

    /// <summary>How far from its middle a creature is dangerous that strikes all round.</summary>
    public float AllRound => _where == EWhere.Around ? Radius : 0;
    private readonly EWhere _where = Enum.Parse<EWhere>(row["Where"]);
    private readonly int _count = (int)WorldText.Number(row["Places"]);

    /// <param name="from">The creature.</param>
    /// <param name="body">How far it stands out from there.</param>
    /// <param name="enemies">The one it is after comes first.</param>
    public IEnumerable<Vector3> Places(Vector3 from, float body, IReadOnlyList<Vector3> enemies, Random luck) => _where switch
    {
        EWhere.Around => [Vector3.Distance(from, enemies[0]) < Radius + Beyond ? from : enemies[0]], // who shoots from afar isn't safe there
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
