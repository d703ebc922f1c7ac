namespace Tiv.LocalWorld.Game;

/// <summary>How likely each grade is, from the lowest on. Draws and the page of chances both read them here, so nobody is promised something else.</summary>
internal sealed class Odds(params int[] weights)
{
    public static readonly Odds Pets = new(729, 0, 243, 81, 27, 9, 3, 1), Emblems = new(16, 8, 4, 2, 1, 1), CardEffects = new(50, 25, 15, 8, 2);

    /// <summary>In per cent, of all that there are.</summary>
    public double[] Shares => [.. weights.Where(static weight => weight > 0).Select(weight => 100.0 * weight / weights.Sum())];

    /// <param name="luck">Decides.</param>
    /// <param name="exists">Whether there is anything of a grade, from 0; the others share what it would have had.</param>
    public int Draw(Random luck, Func<int, bool> exists)
    {
        int[] open = [.. weights.Select((weight, grade) => exists(grade) ? weight : 0)];
        int left = luck.Next(open.Sum());
        return Array.FindIndex(open, weight => (left -= weight) < 0);
    }
}
