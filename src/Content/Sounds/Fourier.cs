namespace Tiv.Content.Sounds;

/// <summary>Splits a sound into its frequencies and joins them again. The number of samples is a power of two.</summary>
internal sealed class Fourier
{
    private readonly int _length;
    private readonly (double Real, double Imaginary)[] _turns;

    public Fourier(int length)
    {
        (_length, _turns) = (length, new (double, double)[length / 2]);
        for (int i = 0; i < _turns.Length; i++)
        {
            (_turns[i].Imaginary, _turns[i].Real) = Math.SinCos(-Math.Tau * i / length);
        }
    }

    /// <summary>Replaces the samples by their frequencies. Their order is understood only by <see cref="Join"/>.</summary>
    public void Split(double[] real, double[] imaginary)
    {
        for (int half = _length / 2; half > 0; half >>= 1)
        {
            for (int start = 0; start < _length; start += 2 * half)
            {
                Span<double> r = real.AsSpan(start, half), i = imaginary.AsSpan(start, half);
                Span<double> otherR = real.AsSpan(start + half, half), otherI = imaginary.AsSpan(start + half, half);
                for (int k = 0, turn = 0; k < r.Length; k++, turn += _turns.Length / half)
                {
                    (double turnR, double turnI) = _turns[turn];
                    (double a, double b) = (r[k] - otherR[k], i[k] - otherI[k]);
                    (r[k], i[k]) = (r[k] + otherR[k], i[k] + otherI[k]);
                    (otherR[k], otherI[k]) = (a * turnR - b * turnI, a * turnI + b * turnR);
                }
            }
        }
    }

    /// <summary>
    /// Transforms in the same direction as <see cref="Split"/>. To get back to samples, the imaginary numbers have to
    /// change their sign before and after.
    /// </summary>
    public void Join(double[] real, double[] imaginary)
    {
        for (int half = 1; half < _length; half <<= 1)
        {
            for (int start = 0; start < _length; start += 2 * half)
            {
                Span<double> r = real.AsSpan(start, half), i = imaginary.AsSpan(start, half);
                Span<double> otherR = real.AsSpan(start + half, half), otherI = imaginary.AsSpan(start + half, half);
                for (int k = 0, turn = 0; k < r.Length; k++, turn += _turns.Length / half)
                {
                    (double turnR, double turnI) = _turns[turn];
                    (double a, double b) = (otherR[k] * turnR - otherI[k] * turnI, otherR[k] * turnI + otherI[k] * turnR);
                    (otherR[k], otherI[k]) = (r[k] - a, i[k] - b);
                    (r[k], i[k]) = (r[k] + a, i[k] + b);
                }
            }
        }
    }
}
