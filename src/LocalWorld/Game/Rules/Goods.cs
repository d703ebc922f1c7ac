namespace Tiv.LocalWorld.Game;

/// <summary>Something out of a list: a row of a table, how many, and how well forged.</summary>
internal readonly record struct Goods(uint Index, int Count = 1, int Enchant = 0, uint[]? Runes = null, byte Soul = 0,
    bool WasSafe = false, uint[]? Drawn = null, short Redraws = 0, uint[]? Offered = null)
{
    /// <summary>Sockets are empty: whoever gives a thing away has taken the runes out.</summary>
    public Belonging Made(ulong uid) =>
        new() { Uid = uid, Index = Index, Count = Count, Enchant = Enchant, Soul = Soul, WasSafe = WasSafe, Drawn = Drawn ?? [], Redraws = Redraws, Offered = Offered ?? [] };
}
