/*
 * Computes sounds sample by sample, from random noise sent through a SweptFilter or from sines
 * whose phase is summed up. Noise, Tone and Drop take a buffer from the given Played and fill it
 * in place under Wave.Envelope, whereas Bed returns a new array that can be repeated without end.
 * Random values come from the caller's Chance, so changing the number or order of draws changes
 * the sound.
 */
namespace Tiv.Content.Sounds;

/// <summary>Makes sounds from noise and plain tones: air, water, whistles, and endless backgrounds such as wind and reeds.</summary>
internal static class Blown
{
    /// <summary>
    /// Limits the gain for narrow noise, which would otherwise grow without end as the pitch nears
    /// 0. For "low" it takes effect once half the sample rate is more than 196 (14 * 14) times the
    /// pitch.
    /// </summary>
    private const double Widest = 14;
    /// <summary>
    /// The sweep is read from 0 up to nearly 1.4, so it passes 1 after about 71% of the sound (1 /
    /// 1.4).
    /// </summary>
    private const double EndOfSweep = 1.4;

    public static void Noise(Played note, string kind, Sweep pitch,
        double sharpness, double attack, double hold, double decay, Chance chance)
    {
        double length = attack + hold + decay;
        Span<double> heard = note.Begin((int)(length * Wave.Rate));
        var filter = new SweptFilter();
        for (int i = 0; i < heard.Length; i++)
        {
            double time = i / (double)Wave.Rate;
            double now = pitch.At(time / length * EndOfSweep);
            filter.Pass(chance.Swing(), now, sharpness);
            double sample = kind switch
            {
                "air" => filter.Band * Width(now, sharpness),
                "low" => filter.Low * Math.Min(Math.Sqrt(Wave.Rate / 2.0 / now), Widest),
                _ => filter.High,
            };
            heard[i] = sample * 0.6 * Wave.Envelope(time, attack, hold, decay);
        }
    }

    public static void Tone(Played note, Sweep pitch, RecipeWords words, double attack, double hold, double decay)
    {
        double second = words.Number("harm", 0);
        (double rate, double depth) = words.Pair("vib", 0, 0);
        double length = attack + hold + decay;
        Span<double> heard = note.Begin((int)(length * Wave.Rate));
        double phase = 0;
        for (int i = 0; i < heard.Length; i++)
        {
            double time = i / (double)Wave.Rate;
            // The depth is in cents, 1200 to the octave: 50 bends the pitch by at most 2.9%. The
            // vibrato grows to full depth over the first eighth of a second.
            double bend = rate > 0 ? Math.Pow(2, depth / 1200 * Math.Sin(Math.Tau * rate * time) * Math.Min(1, time * 8)) : 1;
            // Adding up small turns keeps the wave unbroken while the pitch moves; a phase worked
            // out from the time alone would jump.
            phase += Math.Tau * pitch.At(time / length * EndOfSweep) * bend / Wave.Rate;
            heard[i] = (Math.Sin(phase) + second * Math.Sin(2 * phase) + second * second * Math.Sin(3 * phase))
                * Wave.Envelope(time, attack, hold, decay);
        }
    }

    /// <summary>A bubble of air that rises in water.</summary>
    public static void Drop(Played note, double pitch, double attack, double hold, double decay)
    {
        Span<double> heard = note.Begin((int)((attack + hold + decay) * Wave.Rate));
        double phase = 0;
        for (int i = 0; i < heard.Length; i++)
        {
            double time = i / (double)Wave.Rate;
            // The pitch climbs evenly to 2.1 times its start, reached when the time equals the
            // decay, and stays there.
            phase += Math.Tau * pitch * (1 + 1.1 * Math.Min(1, time / decay)) / Wave.Rate;
            heard[i] = Math.Sin(phase) * Wave.Envelope(time, Math.Max(attack, 0.0015), 0, decay);
        }
    }

    /// <summary>Endless noise without an audible seam. It swells and fades a whole number of times in each round.</summary>
    public static double[] Bed(RecipeWords words, int length, Chance chance)
    {
        // Drawn once and read in both rounds, so that the filters meet the same noise again after
        // the seam.
        double[] noise = [.. Enumerable.Range(0, length).Select(_ => chance.Swing())];
        double pitch = Sweep.Read(words.Plain[1], chance).First;
        double sharpness = words.Number("q", 0.7);
        (double times, double depth) = words.Pair("sway", 3, 6);
        double octaves = words.Number("oct", 0.3);
        double[] starts = [chance.Share() * Math.Tau, chance.Share() * Math.Tau, chance.Share() * Math.Tau];
        var middle = new SweptFilter();
        var soft = new SweptFilter();
        double[] heard = new double[length];
        for (int i = 0; i < 2 * length; i++)
        {
            double turn = Math.Tau * i / length;
            // With 3 times, the waves turn 3, 5 and 7 times in a round; a broken number would
            // leave a jump at the seam. The weights add up to 1, which keeps the sway between -1
            // and 1.
            double sway = 0.5 * Math.Sin(times * turn + starts[0])
                + 0.3 * Math.Sin((times + 2) * turn + starts[1])
                + 0.2 * Math.Sin((2 * times + 1) * turn + starts[2]);
            double now = pitch * Math.Pow(2, octaves * sway);
            middle.Pass(noise[i % length], now, sharpness);
            soft.Pass(middle.Band, now * 2.2, 0.7);
            // only the second round is kept, because its start follows from its end
            heard[i % length] = soft.Low * Width(pitch, sharpness) * 0.6 * Wave.Gain(depth * sway);
        }
        return heard;
    }

    /// <summary>The factor that makes narrow noise as loud as wide noise.</summary>
    private static double Width(double pitch, double sharpness) =>
        Math.Min(Widest, Math.Sqrt(Wave.Rate / 2.0 / (pitch / sharpness * 1.57)));
}
