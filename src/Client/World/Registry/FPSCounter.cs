/*
 * Smooths frame times into a present rate and, once a second, averages that rate over up to five
 * one-second buckets; Average stays 0 until the first second has passed.
 */
namespace Tiv;

/// <summary>Measures the frame rate: the present one, and the average over five seconds.</summary>
internal sealed class FPSCounter
{
    private const int Seconds = 5;
    private const float Kept = 0.9f;
    private const float Shortest = 0.001f;

    private readonly (int Sum, int Frames)[] _buckets = new (int, int)[Seconds];
    private float _smoothed;
    private float _passed;

    public float Current { get; private set; }
    public int Average { get; private set; }

    /// <summary>Called once a frame.</summary>
    public void Advance(float seconds)
    {
        _smoothed = _smoothed * Kept + seconds * (1 - Kept);
        Current = 1 / Math.Max(_smoothed, Shortest);
        _buckets[0].Sum += (int)MathF.Round(Current, MidpointRounding.ToEven);
        _buckets[0].Frames++;
        _passed += seconds;
        if (_passed < 1)
        {
            return;
        }
        (int sum, int frames) = (0, 0);
        foreach ((int part, int count) in _buckets)
        {
            (sum, frames) = (sum + part, frames + count);
        }
        Average = sum / frames;
        _passed = 0;
        // Moves each second one place back and drops the oldest. Array.Copy copes with the
        // overlap, and bucket 0 then starts empty for the next second.
        Array.Copy(_buckets, 0, _buckets, 1, Seconds - 1);
        _buckets[0] = default;
    }
}
