namespace Tiv.Content.Sounds;

/// <summary>A pair of strings: a short burst of noise that runs round and loses its edges on the way.</summary>
internal static class Plucked
{
    private const double PluckedAt = 0.18;
    private const double Start = 0.0012;

    /// <param name="held">When the finger comes back.</param>
    public static double[] Play(double pitch, double decay, double soft, double held, Chance chance, double release = 0.12)
    {
        double[] heard = new double[(int)(Math.Min(held + release, decay) * Wave.Rate)];
        String(heard, pitch, decay, soft, 1, chance);
        String(heard, pitch * 1.0007, decay * 0.6, soft, 0.55, chance);
        SweptFilter.CutLow(heard, pitch * 0.55);
        for (int i = 0; i < Start * Wave.Rate && i < heard.Length; i++)
        {
            heard[i] *= Wave.Rise(i / (Start * Wave.Rate));
        }
        for (int i = 0; i < release * Wave.Rate && i < heard.Length; i++)
        {
            heard[^(i + 1)] *= Wave.Rise(i / (release * Wave.Rate));
        }
        return heard;
    }

    private static void String(double[] heard, double pitch, double decay, double soft, double gain, Chance chance)
    {
        double blend = 0.5 * Math.Clamp(soft, 0.05, 0.95);
        double loss = Math.Pow(10, -3 / (pitch * decay));
        double period = Wave.Rate / pitch - blend;
        int length = (int)(period - 0.3);
        double rest = period - length;
        double allPass = (1 - rest) / (1 + rest);
        double[] way = Burst(length, pitch, soft, chance);
        (double before, double passedIn, double passedOut) = (0, 0, 0);
        for (int i = 0, at = 0; i < heard.Length; i++)
        {
            double now = way[at];
            double mixed = (1 - blend) * now + blend * before;
            before = now;
            double delayed = allPass * mixed + passedIn - allPass * passedOut;
            (passedIn, passedOut) = (mixed, delayed);
            way[at] = delayed * loss;
            at = at + 1 == length ? 0 : at + 1;
            heard[i] += now * gain;
        }
    }

    private static double[] Burst(int length, double pitch, double soft, Chance chance)
    {
        double[] noise = new double[length];
        double keep = Math.Exp(-Math.Tau * (pitch * (1.2 + 6 * (1 - soft)) + 900 * (1 - soft)) / Wave.Rate);
        (double first, double second) = (0, 0);
        for (int i = 0; i < length * 2; i++)
        {
            first = chance.Swing() * (1 - keep) + first * keep;
            second = first * (1 - keep) + second * keep;
            if (i >= length)
            {
                noise[i - length] = second;
            }
        }
        double middle = noise.Average();
        int shift = Math.Max(1, (int)(length * PluckedAt));
        double[] burst = [.. noise.Select((sample, i) => sample - middle - 0.9 * (noise[(i - shift + length) % length] - middle))];
        double strength = Math.Sqrt(burst.Sum(static sample => sample * sample) / length) + 1e-9;
        return [.. burst.Select(sample => sample / (strength * 3))];
    }
}
