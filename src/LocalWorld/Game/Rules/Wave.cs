namespace Tiv.LocalWorld.Game;

/// <summary>A wave of creatures. Each visitor gets waves of their own.</summary>
internal sealed class Wave(Dictionary<string, string> row)
{
    /// <summary>Number of the wave's announcement.</summary>
    public uint Group { get; } = (uint)WorldText.Number(row["Wave"]);
    public uint Creature { get; } = (uint)WorldText.Number(row["Creature"]);
    public int Count { get; } = (int)WorldText.Number(row["Count"]);

    /// <summary>How many levels the creatures are above the visitor.</summary>
    public int Above { get; } = (int)WorldText.Number(row["Above"]);
}
