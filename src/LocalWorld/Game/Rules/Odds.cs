namespace Tiv.LocalWorld.Game;

/// <summary>The chances of grades, from the lowest upwards. Draws and the list of chances use the same numbers.</summary>
internal sealed class Odds(params int[] weights)
{
    public static readonly Odds Pets = new(729, 0, 243, 81, 27, 9, 3, 1);
    public static readonly Odds Emblems = new(16, 8, 4, 2, 1, 1);
    public static readonly Odds CardEffects = new(50, 25, 15, 8, 2);

    /// <summary>The shares in per cent, without grades that don't exist.</summary>
    public double[] Shares => [.. weights.Where(static weight => weight > 0).Select(weight => 100.0 * weight / weights.Sum())];

    /// <param name="luck">Source of chance.</param>
    /// <param name="exists">Whether a grade, counted from 0, can be drawn. If not, the others share its chance.</param>
    public int Draw(Random luck, Func<int, bool> exists)
    {
        int[] open = [.. weights.Select((weight, grade) => exists(grade) ? weight : 0)];
        int left = luck.Next(open.Sum());
        return Array.FindIndex(open, weight => (left -= weight) < 0);
    }
}
