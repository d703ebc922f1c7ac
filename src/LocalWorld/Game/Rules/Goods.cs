namespace Tiv.LocalWorld.Game;

/// <summary>An item that isn't in anybody's bag yet, such as a reward: its kind, amount and properties.</summary>
internal readonly record struct Goods(uint Index, int Count = 1, int Enchant = 0, uint[]? Runes = null, byte Soul = 0,
    bool WasSafe = false, uint[]? Drawn = null, short Redraws = 0, uint[]? Offered = null)
{
    /// <summary>Creates the item. Its sockets are empty, because runes are removed before an item is given away.</summary>
    public Belonging Made(ulong uid) =>
        new()
        {
            Uid = uid,
            Index = Index,
            Count = Count,
            Enchant = Enchant,
            Soul = Soul,
            WasSafe = WasSafe,
            Drawn = Drawn ?? [],
            Redraws = Redraws,
            Offered = Offered ?? [],
        };
}
