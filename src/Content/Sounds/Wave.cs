namespace Tiv.Content.Sounds;

/// <summary>A sound for one or two ears. Sounds of the world have no direction, so both ears often hear the same.</summary>
/// <param name="length">The number of samples that are used; null for all.</param>
internal sealed class Wave(double[] left, double[] right, bool loops = false, int? length = null)
{
    public const int Rate = 48000;

    public double[] Left { get; } = left;
    public double[] Right { get; } = right;
    public bool Loops { get; } = loops;

    /// <summary>True if it has no note, so that it may be a little higher or louder each time it is played.</summary>
    public bool Varies { get; init; }
    public bool Stereo => !ReferenceEquals(Left, Right);
    public int Length { get; } = length ?? left.Length;

    public double Highest => Stereo ? Math.Max(Peak(Left.AsSpan(0, Length)), Peak(Right.AsSpan(0, Length))) : Peak(Left.AsSpan(0, Length));

    public static double Gain(double decibels) => Math.Pow(10, decibels / 20);
    public static double Pitch(double key) => 440 * Math.Pow(2, (key - 69) / 12);

    private static double Peak(ReadOnlySpan<double> samples)
    {
        double peak = 0;
        foreach (double sample in samples)
        {
            peak = Math.Max(peak, Math.Abs(sample));
        }
        return peak;
    }

    /// <summary>Rises smoothly from 0 to 1.</summary>
    public static double Rise(double share) => 0.5 - 0.5 * Math.Cos(Math.PI * share);

    /// <summary>The loudness of a sound at a moment: it rises, stays and fades.</summary>
    public static double Envelope(double time, double attack, double hold, double decay)
    {
        if (time < attack)
        {
            return Rise(time / attack);
        }
        time -= attack + hold;
        if (time < 0)
        {
            return 1;
        }
        double share = time / decay;
        double left = Math.Exp(-6.91 * share);
        return share >= 1 ? 0 : share > 0.8 ? left * (1 - Rise((share - 0.8) / 0.2)) : left;
    }

    public byte[] ToFile()
    {
        int channels = Stereo ? 2 : 1;
        var stream = new MemoryStream(44 + Length * channels * 2);
        using var file = new BinaryWriter(stream);
        file.Write("RIFF"u8);
        file.Write((Varies ? 44 : 36) + Length * channels * 2);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)channels);
        file.Write(Rate);
        file.Write(Rate * channels * 2);
        file.Write((short)(channels * 2));
        file.Write((short)16);
        if (Varies)
        {
            file.Write("vary"u8); // an empty part, which other players of sounds pass over
            file.Write(0);
        }
        file.Write("data"u8);
        file.Write(Length * channels * 2);
        var dither = new Chance(1);
        for (int i = 0; i < Length; i++)
        {
            file.Write(Sample(Left[i], dither));
            if (Stereo)
            {
                file.Write(Sample(Right[i], dither));
            }
        }
        return stream.ToArray();
    }

    private static short Sample(double value, Chance dither) =>
        (short)Math.Clamp(Math.Round(value * 32767 + dither.Share() - dither.Share()), short.MinValue, short.MaxValue);
}
