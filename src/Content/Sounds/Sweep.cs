namespace Tiv.Content.Sounds;

/// <summary>A pitch that may change: "400>1800" slides from one to the other; "600~900" is a random one between both.</summary>
internal sealed class Sweep(params double[] pitches)
{
    public double First => pitches[0];
    public bool Moves => pitches.Length > 1;

    public static Sweep Read(string text, Chance chance) => new([.. text.Split('>').Select(pitch =>
    {
        double[] ends = [.. pitch.Split('~').Select(RecipeWords.Read)];
        return ends.Length == 1 ? ends[0] : ends[0] * Math.Pow(ends[1] / ends[0], chance.Share());
    })]);

    public Sweep Shifted(double factor) => new([.. pitches.Select(pitch => pitch * factor)]);

    /// <summary>The same, but with each pitch moved up to the next of the five notes in which everything is tuned: D, F, G, A, C.</summary>
    public Sweep InTune() => new([.. pitches.Select(static pitch =>
    {
        int key = (int)Math.Round(69 + 12 * Math.Log2(pitch / 440));
        while (key % 12 is not (0 or 2 or 5 or 7 or 9))
        {
            key++;
        }
        return Wave.Pitch(key);
    })]);

    public double At(double share)
    {
        if (!Moves)
        {
            return pitches[0];
        }
        share = Math.Clamp(share, 0, 1) * (pitches.Length - 1);
        int from = Math.Min((int)share, pitches.Length - 2);
        return pitches[from] * Math.Pow(pitches[from + 1] / pitches[from], share - from);
    }
}
