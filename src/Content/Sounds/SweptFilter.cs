/*
 * Splits a signal into low, middle and high parts, one sample at a time. Pass carries two state
 * values from call to call, so samples must come in order and each signal needs a filter of its
 * own. CutLow and CutHigh run a new filter over a whole buffer and overwrite it.
 */
namespace Tiv.Content.Sounds;

/// <summary>A filter that lets low, middle or high frequencies pass. Its pitch may change while it works.</summary>
internal struct SweptFilter
{
    private const double Silence = 1e-25;

    private double _a, _b, _pitch, _g, _k, _h;

    public double Low { get; private set; }
    public double Band { get; private set; }
    public double High { get; private set; }

    public void Pass(double sample, double pitch, double sharpness)
    {
        // Only a new pitch renews the factors, so sharpness must stay the same for a filter while
        // its pitch does.
        if (pitch != _pitch)
        {
            _pitch = pitch;
            // The tangent grows without limit towards half the rate, so the pitch is capped at
            // 21600.
            _g = Math.Tan(Math.PI * Math.Min(pitch, Wave.Rate * 0.45) / Wave.Rate);
            _k = 1 / sharpness;
            _h = 1 / (1 + _g * (_g + _k));
        }
        double v3 = sample - _b;
        double v1 = _h * (_a + _g * v3);
        double v2 = _b + _g * v1;
        _a = Settled(2 * v1 - _a);
        _b = Settled(2 * v2 - _b);
        // Scaled so that the peak stays at 1 whatever the sharpness.
        Band = v1 * _k;
        Low = v2;
        High = sample - _k * v1 - v2;
    }

    public static void CutLow(Span<double> samples, double pitch, bool loops = false)
    {
        var filter = new SweptFilter();
        for (int i = 0; i < samples.Length && loops; i++)
        {
            filter.Pass(samples[i], pitch, 0.7); // a first round, so that the start follows from the end
        }
        for (int i = 0; i < samples.Length; i++)
        {
            filter.Pass(samples[i], pitch, 0.7);
            samples[i] = filter.High;
        }
    }

    public static void CutHigh(Span<double> samples, double pitch, double sharpness)
    {
        var filter = new SweptFilter();
        for (int i = 0; i < samples.Length; i++)
        {
            filter.Pass(samples[i], pitch, sharpness);
            samples[i] = filter.Low;
        }
    }

    private static double Settled(double value) => value is < Silence and > -Silence ? 0 : value;
}
