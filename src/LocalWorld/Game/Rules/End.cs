using System.Globalization;

namespace Tiv.LocalWorld.Game;

/// <summary>The long fall of a great creature, which is announced on the map.</summary>
internal sealed class End(Dictionary<string, string> row)
{
    public uint Creature { get; } = (uint)WorldText.Number(row["Creature"]);

    /// <summary>Seconds until the creature lies on the ground and drops its loot.</summary>
    public double Down { get; } = double.Parse(row["Down"], CultureInfo.InvariantCulture);

    /// <summary>Seconds until the creature disappears.</summary>
    public double Gone { get; } = double.Parse(row["Gone"], CultureInfo.InvariantCulture);

    /// <summary>Number of the announcement.</summary>
    public uint News { get; } = (uint)WorldText.Number(row["News"]);
}
