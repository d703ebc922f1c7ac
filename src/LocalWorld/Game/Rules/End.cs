using System.Globalization;

namespace Tiv.LocalWorld.Game;

/// <summary>How a great creature ends: slowly, and everybody there is told.</summary>
internal sealed class End(Dictionary<string, string> row)
{
    public uint Creature { get; } = (uint)WorldText.Number(row["Creature"]);

    /// <summary>Seconds until it lies, and what it carried bursts out.</summary>
    public double Down { get; } = double.Parse(row["Down"], CultureInfo.InvariantCulture);

    /// <summary>Seconds until it has gone.</summary>
    public double Gone { get; } = double.Parse(row["Gone"], CultureInfo.InvariantCulture);

    /// <summary>What is told then, as a row of the talks.</summary>
    public uint News { get; } = (uint)WorldText.Number(row["News"]);
}
