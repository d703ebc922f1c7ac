/*
 * Adds a room's echo to a sound by convolving it with two walls of fading noise. Answer gets the
 * walls from s_known, where Build has made them on first use, and works through the sound in
 * blocks with a Fourier transform. Build makes its candidates with Wall, measures them with Levels
 * and keeps the two most even. The seeds are fixed, so the same seconds and dark give the same
 * room each time.
 */
using System.Collections.Concurrent;

namespace Tiv.Content.Sounds;

/// <summary>
/// The echo of a room: noise that fades and gets duller. Of many random versions, the two are used that answer the five
/// notes most evenly, one for each ear, so that no note stands out.
/// </summary>
internal static class Room
{
    private const int Tries = 30;
    private const double Late = 0.012;

    /// <summary>In samples: how often the echo gets duller. In between, it changes evenly.</summary>
    private const int Step = 32;

    private static readonly int[] s_notes = [60, 62, 65, 67, 69, 72, 74, 77, 79, 81, 84];
    /// <summary>
    /// Several threads may ask for the same room at once. Only the Lazy that ends up in the
    /// dictionary is evaluated, so Build runs once per room. The arrays are shared by later calls
    /// and must not be changed.
    /// </summary>
    private static readonly ConcurrentDictionary<(double, double), Lazy<(double[] Left, double[] Right)>> s_known = new();

    /// <summary>Adds the echo of a sound to both ears.</summary>
    public static void Answer(ReadOnlySpan<double> sent, Span<double> left, Span<double> right, double seconds, double dark, bool loops)
    {
        (double[] toLeft, double[] toRight) = s_known.GetOrAdd((seconds, dark),
            static kind => new(() => Build(kind.Item1, kind.Item2))).Value;
        int size = 1;
        while (size < 2 * toLeft.Length)
        {
            size <<= 1;
        }
        // A block and its echo have to fit into size, or the end of the echo would wrap round onto
        // its start. A wall of 30000 samples gives size 65536 and blocks of 35536, whose echo is
        // 65535 samples long.
        int block = size - toLeft.Length;
        double[] wallReal = new double[size];
        double[] wallImaginary = new double[size];
        toLeft.CopyTo(wallReal, 0);
        toRight.CopyTo(wallImaginary, 0);
        var fourier = new Fourier(size);
        fourier.Split(wallReal, wallImaginary);
        double[] real = new double[size];
        double[] imaginary = new double[size];
        for (int start = 0; start < left.Length; start += block)
        {
            Array.Clear(real);
            Array.Clear(imaginary);
            bool silent = true;
            for (int i = 0; i < block && start + i < left.Length; i++)
            {
                real[i] = sent[start + i];
                silent &= real[i] == 0;
            }
            if (silent)
            {
                continue;
            }
            fourier.Split(real, imaginary);
            // One transform serves both ears: the sound is real and the walls are the real and
            // imaginary parts of one signal, so the product holds left in the real part and right
            // in the imaginary one. The sign turned here is turned back by the subtraction for the
            // right ear below; change both or neither.
            for (int i = 0; i < size; i++)
            {
                (real[i], imaginary[i]) = (real[i] * wallReal[i] - imaginary[i] * wallImaginary[i],
                    -(real[i] * wallImaginary[i] + imaginary[i] * wallReal[i]));
            }
            fourier.Join(real, imaginary);
            // In a loop the echo runs on past the end into the beginning, so that the seam is not
            // heard; otherwise it is cut off at the end.
            for (int i = 0; i < size && (loops || start + i < left.Length); i++)
            {
                int at = (start + i) % left.Length;
                left[at] += real[i] / size;
                right[at] -= imaginary[i] / size;
            }
        }
    }

    private static (double[], double[]) Build(double seconds, double dark)
    {
        var walls = new (double[] Wall, double[] Levels)[Tries];
        Parallel.For(0, Tries, Workshop.Here, i =>
        {
            double[] wall = Wall(seconds, dark, (ulong)(i + 1) * 7919);
            walls[i] = (wall, Levels(wall));
        });
        // Evenness is the gap between the loudest and the softest note. The gain then brings the
        // average over the notes to 0 dB, so rooms of different length answer about equally
        // loudly.
        double[][] best = [.. walls.OrderBy(static wall => wall.Levels.Max() - wall.Levels.Min()).Take(2)
            .Select(static wall => Scale(wall.Wall, Wave.Gain(-wall.Levels.Average())))];
        return (best[0], best[1]);
    }

    private static double[] Scale(double[] wall, double gain)
    {
        for (int i = 0; i < wall.Length; i++)
        {
            wall[i] *= gain;
        }
        return wall;
    }

    private static double[] Wall(double seconds, double dark, ulong seed)
    {
        int late = (int)(Late * Wave.Rate);
        double[] wall = new double[(int)(seconds * Wave.Rate) + late];
        var chance = new Chance(seed);
        double soft = 0;
        double low = 0;
        double energy = 0;
        for (int from = 0; from + late < wall.Length; from += Step)
        {
            double time = from / (double)Wave.Rate;
            double keep = Math.Exp(-Math.Tau * dark * Math.Pow(2, 0.8 - 3 * time / seconds) / Wave.Rate);
            // This equals the root of 1 - keep * keep, which holds the strength of the filtered
            // noise constant while the filter closes. Without it the echo would fade faster than
            // Level says.
            double fresh = (1 - keep) * Math.Sqrt((1 + keep) / (1 - keep));
            double level = Level(time);
            double change = (Level(time + Step / (double)Wave.Rate) - level) / Step;
            for (int i = from; i < from + Step && i + late < wall.Length; i++)
            {
                soft = chance.Swing() * fresh + soft * keep;
                low += (soft - low) * 0.022;
                double sample = (soft - low) * level;
                wall[i + late] = sample;
                energy += sample * sample;
                level += change;
            }
        }
        return Scale(wall, 1 / Math.Sqrt(energy));

        // The factor 6.91 is about the natural logarithm of 1000, so the echo is 60 dB down after
        // the given seconds. It starts at a quarter of its strength and is full after 22.5 ms.
        double Level(double time) => Math.Exp(-6.91 * time / seconds) * Math.Min(1, 0.25 + time / 0.03);
    }

    /// <summary>How loud the echo of each note is, in decibels.</summary>
    private static double[] Levels(double[] wall) => [.. s_notes.Select(note =>
    {
        // Goertzel's method: a resonator tuned to the note runs over the wall, and its last two
        // values give the power at that pitch without a whole transform.
        double turn = 2 * Math.Cos(Math.Tau * Wave.Pitch(note) / Wave.Rate);
        (double a, double b) = (0, 0);
        foreach (double sample in wall)
        {
            (a, b) = (sample + turn * a - b, a);
        }
        return 10 * Math.Log10(a * a + b * b - turn * a * b + 1e-9);
    })];
}
