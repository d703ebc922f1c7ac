namespace Tiv.Content.Sounds;

/// <summary>
/// Memory for the sound of one note. It is used again for the next note, because getting new memory takes longer than
/// working out most sounds.
/// </summary>
internal sealed class Played
{
    private const int Usual = 5 * Wave.Rate;

    private double[] _left = [];
    private double[] _right = [];
    private int _length;
    private bool _stereo;

    public ReadOnlySpan<double> Left => _left.AsSpan(0, _length);
    public ReadOnlySpan<double> Right => _stereo ? _right.AsSpan(0, _length) : Left;

    /// <summary>Returns silence to write the note to, for both ears.</summary>
    public Span<double> Begin(int length)
    {
        (_length, _stereo) = (length, false);
        return Empty(ref _left);
    }

    /// <summary>Returns silence for the right ear, if it hears something else than the left one.</summary>
    public Span<double> BeginRight()
    {
        _stereo = true;
        return Empty(ref _right);
    }

    private Span<double> Empty(ref double[] samples)
    {
        if (samples.Length < _length)
        {
            samples = new double[Math.Max(_length, Usual)];
        }
        Span<double> empty = samples.AsSpan(0, _length);
        empty.Clear();
        return empty;
    }
}
