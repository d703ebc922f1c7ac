namespace Tiv.LocalWorld.Game;

/// <summary>
/// Lets saved characters keep their share of a level when levels need another amount of experience. A list of sums holds the
/// experience at which each level begins, and at which the last one is full.
/// </summary>
internal static class ChangedLevels
{
    /// <summary>The sums of programs that didn't save them yet. Where several fit, the one that gives the character most counts.</summary>
    private static readonly long[][] s_older =
    [
        Sums(static n => AtFirst(n) + (n > 20 ? 800 * (n - 20) * (n - 21) : 0)),
        Sums(AtFirst),
        Sums(static n =>
            n < 8 ? AtFirst(n)
            : n < 16 ? 16_600 + 9000 * (n - 8) + 1850 * (n - 8) * (n - 9)
            : 192_200 + 35_000 * (n - 16) + 2000 * (n - 16) * (n - 17)),
    ];

    /// <param name="character">The character as it was saved.</param>
    /// <param name="saved">The sums with which its experience was counted; null if the save doesn't say.</param>
    /// <param name="now">The present sums.</param>
    public static void Recount(Character character, long[]? saved, long[] now)
    {
        saved ??= s_older
            .Where(sums => sums[character.Level - 1] <= character.Exp && character.Exp < sums[character.Level])
            .MaxBy(sums => Recount(character.Exp, sums, now));
        if (saved != null)
        {
            character.Exp = Recount(character.Exp, saved, now);
            character.BeforeHandover = character.BeforeHandover is { } before ? Recount(before, saved, now) : null;
        }
        character.Exp = Math.Max(character.Exp, now[character.Level - 1]);
    }

    private static long Recount(long exp, long[] saved, long[] now)
    {
        int level = Array.FindLastIndex(saved, saved.Length - 2, sum => sum <= exp);
        return now[level] + (exp - saved[level]) * (now[level + 1] - now[level]) / (saved[level + 1] - saved[level]);
    }

    private static long AtFirst(int n) => n < 5 ? 10 * (n - 1) * n * (2 * n + 23) / 3 : 600 + 800 * (n - 4) * (n - 3);

    private static long[] Sums(Func<int, long> begin) => [.. Enumerable.Range(1, 31).Select(begin)];
}
