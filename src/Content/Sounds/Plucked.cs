/*
 * Fills a note with a plucked tone by sending noise round a loop about one period long. Play runs
 * two slightly detuned strings, each started by its own Burst, and passes their sum through a
 * high-pass filter, a fade-in and a fade-out. Each call of Next gives one sample and moves its
 * string on, so it has to be called once per sample, in order.
 */
namespace Tiv.Content.Sounds;

/// <summary>A plucked pair of strings: a short burst of noise that is repeated and gets softer each time.</summary>
internal static class Plucked
{
    private const double PluckedAt = 0.18;
    private const double Start = 0.0012;

    /// <param name="held">The time after which the string is damped, in seconds.</param>
    /// <param name="body">Whether the wooden body resonates, which it does at three pitches.</param>
    public static void Play(Played note, double pitch, double decay, double soft, double held,
        Chance chance, double release = 0.12, bool body = false)
    {
        // The note ends at held plus release or at decay, whichever is sooner. With held 1,
        // release 0.12 and decay 0.5 it lasts 0.5 s, and the fade takes up the last 0.12 s of
        // that.
        Span<double> heard = note.Begin((int)(Math.Min(held + release, decay) * Wave.Rate));
        var first = new String(pitch, decay, soft, chance);
        var second = new String(pitch * 1.0007, decay * 0.6, soft, chance);
        SweptFilter cut = default, low = default, middle = default, high = default;
        int ending = heard.Length - (int)(release * Wave.Rate);
        for (int i = 0; i < heard.Length; i++)
        {
            cut.Pass(first.Next() + 0.55 * second.Next(), pitch * 0.55, 0.7);
            double sample = cut.High;
            if (i < Start * Wave.Rate)
            {
                sample *= Wave.Rise(i / (Start * Wave.Rate));
            }
            if (i > ending)
            {
                sample *= Wave.Rise((heard.Length - 1 - i) / (release * Wave.Rate));
            }
            if (body)
            {
                low.Pass(sample, 195, 3);
                middle.Pass(sample, 430, 3);
                high.Pass(sample, 880, 2.5);
                sample = sample * 0.8 + 0.35 * low.Band + 0.3 * middle.Band + 0.25 * high.Band;
            }
            heard[i] = sample;
        }
    }

    private struct String
    {
        private readonly double[] _way;
        private readonly double _blend, _loss, _allPass;
        private double _before, _passedIn, _passedOut;
        private int _at;

        public String(double pitch, double decay, double soft, Chance chance)
        {
            _blend = 0.5 * Math.Clamp(soft, 0.05, 0.95);
            // A round lasts 1 / pitch seconds, so pitch * decay rounds bring the string down to a
            // thousandth. At 440 Hz and 0.5 s that is 220 rounds with a factor of about 0.969
            // each.
            _loss = Math.Pow(10, -3 / (pitch * decay));
            // Mixing in the sample before delays the loop by about _blend samples, and the
            // all-pass filter by about rest; without taking both off the length, the string would
            // sound flat. The 0.3 keeps rest between 0.3 and 1.3: a period of 100.2 gives length
            // 99, rest 1.2 and a coefficient of about -0.09.
            double period = Wave.Rate / pitch - _blend;
            int length = (int)(period - 0.3);
            double rest = period - length;
            _allPass = (1 - rest) / (1 + rest);
            _way = Burst(length, pitch, soft, chance);
        }

        public double Next()
        {
            double now = _way[_at];
            double mixed = (1 - _blend) * now + _blend * _before;
            _before = now;
            double delayed = _allPass * (mixed - _passedOut) + _passedIn;
            (_passedIn, _passedOut) = (mixed, delayed);
            _way[_at] = delayed * _loss;
            _at = _at + 1 == _way.Length ? 0 : _at + 1;
            return now;
        }
    }

    private static double[] Burst(int length, double pitch, double soft, Chance chance)
    {
        double[] drawn = [.. Enumerable.Range(0, length).Select(_ => chance.Swing())];
        double[] noise = new double[length];
        double keep = Math.Exp(-Math.Tau * (pitch * (1.2 + 6 * (1 - soft)) + 900 * (1 - soft)) / Wave.Rate);
        (double first, double second) = (0, 0);
        for (int i = 0; i < length * 2; i++)
        {
            first = drawn[i % length] * (1 - keep) + first * keep;
            second = first * (1 - keep) + second * keep;
            noise[i % length] = second; // only the second round is kept, because its start follows from its end
        }
        double middle = noise.Average();
        int shift = Math.Max(1, (int)(length * PluckedAt));
        // Taking off a copy shifted by 18% of the round weakens the overtones for which that shift
        // is near a whole number of waves. Adding length keeps the index from going negative.
        double[] burst = [.. noise.Select((sample, i) => sample - middle - 0.9 * (noise[(i - shift + length) % length] - middle))];
        double strength = Math.Sqrt(burst.Sum(static sample => sample * sample) / length) + 1e-9;
        return [.. burst.Select(sample => sample / (strength * 3))];
    }
}
