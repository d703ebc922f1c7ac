namespace Tiv.Content.Sounds;

/// <summary>Gives a sound the wanted loudness, as ears hear it, and keeps its peaks below a ceiling.</summary>
internal static class Loudness
{
    private const int Block = (int)(0.4 * Wave.Rate);
    private const int LongSound = 20 * Wave.Rate;
    private const int Ahead = (int)(0.002 * Wave.Rate);
    private const double Release = 0.06;

    /// <summary>The size of the list of peaks; more than twice <see cref="Ahead"/>.</summary>
    private const int Reach = 256;

    public static void Set(Wave wave, double loudness, double ceiling)
    {
        double gain = Wave.Gain(loudness - (wave.Loops || wave.Length > LongSound ? OfAll(wave) : OfLoudest(wave)));
        Hold? hold = wave.Highest * gain > Wave.Gain(ceiling) ? new Hold(wave, gain, Wave.Gain(ceiling)) : null;
        for (int i = 0; i < wave.Length; i++)
        {
            double factor = gain * (hold?.Next() ?? 1);
            wave.Left[i] *= factor;
            if (wave.Stereo)
            {
                wave.Right[i] *= factor;
            }
        }
    }

    private static double OfLoudest(Wave wave) => Decibels(Blocks(wave, Wave.Rate / 50).Max());

    /// <summary>The loudness of a whole sound. Pauses don't count.</summary>
    public static double OfAll(Wave wave)
    {
        double[] blocks = [.. Blocks(wave, Wave.Rate / 10).Where(static power => Decibels(power) > -70)];
        double least = blocks.Length == 0 ? 0 : Decibels(blocks.Average()) - 10;
        return blocks.Length == 0 ? -99 : Decibels(blocks.Where(power => Decibels(power) > least).Average());
    }

    private static double Decibels(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);

    /// <summary>
    /// The power of each stretch of 0.4 seconds. A new stretch begins every <paramref name="step"/> samples; 0.4
    /// seconds have to be a multiple of that.
    /// </summary>
    private static List<double> Blocks(Wave wave, int step)
    {
        Ear left = default, right = default;
        List<double> sums = [];
        double sum = 0;
        for (int i = 0; i < wave.Length; i++)
        {
            double ofLeft = left.Hear(wave.Left[i]);
            double ofRight = wave.Stereo ? right.Hear(wave.Right[i]) : ofLeft;
            sum += ofLeft * ofLeft + ofRight * ofRight;
            if ((i + 1) % step == 0 || i + 1 == wave.Length)
            {
                sums.Add(sum / Block);
                sum = 0;
            }
        }
        int steps = Block / step;
        int whole = wave.Length / step;
        return whole < steps ? [sums.Sum()] : [.. Enumerable.Range(0, whole - steps + 1).Select(from => sums.Slice(from, steps).Sum())];
    }

    /// <summary>Weights a sound as ears hear it, by ITU-R BS.1770 at 48 kHz: high sounds count more, low ones less.</summary>
    private struct Ear
    {
        private double _x1, _x2, _y1, _y2, _z1, _z2;

        public double Hear(double x)
        {
            double y = 1.53512485958697 * x
                - 2.69169619340638 * _x1
                + 1.19839281085285 * _x2
                + 1.69065929318241 * _y1
                - 0.73248077421585 * _y2;
            double z = y - 2 * _y1 + _y2 + 1.99004745483398 * _z1 - 0.99007225036621 * _z2;
            (_x2, _x1, _y2, _y1, _z2, _z1) = (_x1, x, _y1, Math.Abs(y) < 1e-25 ? 0 : y, _z1, Math.Abs(z) < 1e-25 ? 0 : z);
            return z;
        }
    }

    /// <summary>
    /// Works out the factor that keeps peaks below the ceiling: it falls shortly before a peak and recovers slowly.
    /// Samples that it has passed may be changed.
    /// </summary>
    private sealed class Hold
    {
        private readonly Wave _wave;
        private readonly double _gain;
        private readonly double _ceiling;

        /// <summary>The peaks within reach, the highest first. A peak is left out if a later one is higher.</summary>
        private readonly (int At, double Factor)[] _peaks = new (int, double)[Reach];
        private readonly double[] _last = new double[Ahead];
        private uint _first, _end;
        private int _at;
        private double _back = 1;
        private double _sum;

        public Hold(Wave wave, double gain, double ceiling)
        {
            _wave = wave;
            _gain = gain;
            _ceiling = ceiling;
            for (int i = 0; i < Ahead; i++)
            {
                See(i);
            }
            Array.Fill(_last, _peaks[0].Factor);
            _sum = _last.Sum();
        }

        public double Next()
        {
            See(_at + Ahead);
            while (_peaks[_first % Reach].At < _at - Ahead)
            {
                _first++;
            }
            _back = Math.Min(_peaks[_first % Reach].Factor, _back + (1 - _back) / (Release * Wave.Rate));
            int place = _at++ % Ahead;
            _sum += _back - _last[place];
            _last[place] = _back;
            return _sum / Ahead;
        }

        private void See(int at)
        {
            if (at >= _wave.Length)
            {
                return;
            }
            double peak = Math.Max(Math.Abs(_wave.Left[at]), Math.Abs(_wave.Right[at])) * _gain;
            double factor = peak > _ceiling ? _ceiling / peak : 1;
            while (_end > _first && _peaks[(_end - 1) % Reach].Factor >= factor)
            {
                _end--;
            }
            _peaks[_end++ % Reach] = (at, factor);
        }
    }
}
