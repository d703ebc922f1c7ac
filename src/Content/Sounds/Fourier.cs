namespace Tiv.Content.Sounds;

internal static class Fourier
{
    /// <summary>In place; the length is a power of two.</summary>
    public static void Transform(double[] real, double[] imaginary)
    {
        int length = real.Length;
        for (int i = 1, j = 0; i < length; i++)
        {
            int bit = length >> 1;
            for (; (j & bit) != 0; bit >>= 1)
            {
                j ^= bit;
            }
            j ^= bit;
            if (i < j)
            {
                (real[i], real[j]) = (real[j], real[i]);
                (imaginary[i], imaginary[j]) = (imaginary[j], imaginary[i]);
            }
        }
        for (int step = 2; step <= length; step <<= 1)
        {
            (double turnImaginary, double turnReal) = Math.SinCos(-Math.Tau / step);
            for (int start = 0; start < length; start += step)
            {
                (double r, double i) = (1, 0);
                for (int k = start; k < start + step / 2; k++)
                {
                    int other = k + step / 2;
                    double otherReal = real[other] * r - imaginary[other] * i;
                    double otherImaginary = real[other] * i + imaginary[other] * r;
                    (real[other], imaginary[other]) = (real[k] - otherReal, imaginary[k] - otherImaginary);
                    real[k] += otherReal;
                    imaginary[k] += otherImaginary;
                    (r, i) = (r * turnReal - i * turnImaginary, r * turnImaginary + i * turnReal);
                }
            }
        }
    }
}
