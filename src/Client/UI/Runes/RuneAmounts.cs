namespace Tiv;

/// <summary>How many runes are used at once: always an even number.</summary>
internal static class RuneAmounts
{
    public const int MAX_ENCHANT_AMOUNT = 80;
    public const int Bundle = 10;

    /// <summary>The largest even number of runes that the player has.</summary>
    public static int Pairs(int held) => held / 2 * 2;

    /// <summary>Two runes more. Beyond the limit, it begins at two again.</summary>
    public static int Add(int now, int held) => now >= MAX_ENCHANT_AMOUNT || held - now < 2 ? 2 : Math.Min(MAX_ENCHANT_AMOUNT, now + 2);

    public static int Remove(int now, int held) => now != 2 ? Math.Max(2, now - 2) : Math.Clamp(Pairs(held), 2, MAX_ENCHANT_AMOUNT);
    public static int AddBundle(int now, int held) => Math.Min(Math.Min(MAX_ENCHANT_AMOUNT, Pairs(held)), now + Bundle);
    public static int RemoveBundle(int now) => Math.Max(2, now - Bundle);

    /// <summary>As many runes as the player can pay for, but at least two.</summary>
    public static int All(int held, long gold, int price)
    {
        long affordable = price > 0 ? Math.Max(2, gold / (2L * price) * 2) : MAX_ENCHANT_AMOUNT;
        return (int)Math.Min(Math.Clamp(Pairs(held), 2, MAX_ENCHANT_AMOUNT), affordable);
    }
}
