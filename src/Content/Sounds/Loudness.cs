namespace Tiv.Content.Sounds;

/// <summary>Brings a sound to the loudness that ears give it, and holds its peaks under a ceiling.</summary>
internal static class Loudness
{
    private const int Block = (int)(0.4 * Wave.Rate);
    private const int LongSound = 20 * Wave.Rate;
    private const int Ahead = (int)(0.002 * Wave.Rate);
    private const double Release = 0.06;

    public static void Set(Wave wave, double loudness, double ceiling)
    {
        double gain = Wave.Gain(loudness - (wave.Loops || wave.Length > LongSound ? OfAll(wave) : OfLoudest(wave)));
        double[]? held = wave.Highest * gain > Wave.Gain(ceiling) ? Hold(wave, gain, Wave.Gain(ceiling)) : null;
        for (int i = 0; i < wave.Length; i++)
        {
            double factor = gain * (held?[i] ?? 1);
            wave.Left[i] *= factor;
            if (wave.Stereo)
            {
                wave.Right[i] *= factor;
            }
        }
    }

    private static double OfLoudest(Wave wave) => Decibels(Blocks(wave, Wave.Rate / 50).Max());

    /// <summary>Pauses don't count.</summary>
    private static double OfAll(Wave wave)
    {
        double[] blocks = [.. Blocks(wave, Wave.Rate / 10).Where(static power => Decibels(power) > -70)];
        double least = blocks.Length == 0 ? 0 : Decibels(blocks.Average()) - 10;
        return blocks.Length == 0 ? -99 : Decibels(blocks.Where(power => Decibels(power) > least).Average());
    }

    private static double Decibels(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);

    private static List<double> Blocks(Wave wave, int step)
    {
        double[] left = AsHeard(wave.Left);
        double[] right = wave.Stereo ? AsHeard(wave.Right) : left;
        double[] sums = new double[left.Length + 1];
        for (int i = 0; i < left.Length; i++)
        {
            sums[i + 1] = sums[i] + left[i] * left[i] + right[i] * right[i];
        }
        List<double> blocks = [];
        for (int i = 0; i + Block <= left.Length; i += step)
        {
            blocks.Add((sums[i + Block] - sums[i]) / Block);
        }
        return blocks.Count > 0 ? blocks : [sums[^1] / Block];
    }

    /// <summary>The head lifts high sounds and ears drop low ones: the weighting of ITU-R BS.1770 at 48 kHz.</summary>
    private static double[] AsHeard(double[] samples)
    {
        double[] heard = new double[samples.Length];
        (double x1, double x2, double y1, double y2, double z1, double z2) = (0, 0, 0, 0, 0, 0);
        for (int i = 0; i < samples.Length; i++)
        {
            double x = samples[i];
            double y = 1.53512485958697 * x - 2.69169619340638 * x1 + 1.19839281085285 * x2 + 1.69065929318241 * y1 - 0.73248077421585 * y2;
            double z = y - 2 * y1 + y2 + 1.99004745483398 * z1 - 0.99007225036621 * z2;
            (x2, x1, y2, y1, z2, z1) = (x1, x, y1, Math.Abs(y) < 1e-25 ? 0 : y, z1, Math.Abs(z) < 1e-25 ? 0 : z);
            heard[i] = z;
        }
        return heard;
    }

    /// <summary>Goes down shortly before a peak and comes back slowly.</summary>
    private static double[] Hold(Wave wave, double gain, double ceiling)
    {
        double[] factors = new double[wave.Length];
        for (int i = 0; i < factors.Length; i++)
        {
            double peak = Math.Max(Math.Abs(wave.Left[i]), Math.Abs(wave.Right[i])) * gain;
            factors[i] = peak > ceiling ? ceiling / peak : 1;
        }
        double[] least = Least(factors);
        double back = 1;
        double sum = least[0] * Ahead;
        Queue<double> window = new(Enumerable.Repeat(least[0], Ahead));
        for (int i = 0; i < factors.Length; i++)
        {
            back = Math.Min(least[i], back + (1 - back) / (Release * Wave.Rate));
            sum += back - window.Dequeue();
            window.Enqueue(back);
            factors[i] = sum / Ahead;
        }
        return factors;
    }

    /// <summary>The smallest within reach of each place.</summary>
    private static double[] Least(double[] values)
    {
        double[] least = new double[values.Length];
        int[] waiting = new int[values.Length];
        (int first, int end) = (0, 0);
        for (int i = 0; i < values.Length + Ahead; i++)
        {
            if (i < values.Length)
            {
                while (end > first && values[waiting[end - 1]] >= values[i])
                {
                    end--;
                }
                waiting[end++] = i;
            }
            int at = i - Ahead;
            if (at >= 0)
            {
                while (waiting[first] < at - Ahead)
                {
                    first++;
                }
                least[at] = values[waiting[first]];
            }
        }
        return least;
    }
}
