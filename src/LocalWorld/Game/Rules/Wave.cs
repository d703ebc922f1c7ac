namespace Tiv.LocalWorld.Game;

/// <summary>Creatures that come together, for each visitor anew.</summary>
internal sealed class Wave(Dictionary<string, string> row)
{
    /// <summary>Row of its announcement.</summary>
    public uint Group { get; } = (uint)WorldText.Number(row["Wave"]);
    public uint Creature { get; } = (uint)WorldText.Number(row["Creature"]);
    public int Count { get; } = (int)WorldText.Number(row["Count"]);

    /// <summary>Levels above the visitor's.</summary>
    public int Above { get; } = (int)WorldText.Number(row["Above"]);
}
