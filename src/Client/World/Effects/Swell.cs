namespace Tiv;

/// <summary>Wind and water swell and ebb by chance, so that nobody hears their loops begin again.</summary>
internal sealed class Swell
{
    /// <summary>10 dB less.</summary>
    private const float Least = 0.5f;
    private const float Slowest = 0.08f;
    private const float Fastest = 0.3f;

    private float _volume = Luck.Any.NextSingle() * (1 - Least) + Least;
    private float _wanted = Least;
    private float _speed = Fastest;

    /// <param name="seconds">Since it was asked last.</param>
    public float Volume(float seconds)
    {
        if (_volume == _wanted)
        {
            (_wanted, _speed) = (float.Lerp(Least, 1, Luck.Any.NextSingle()), float.Lerp(Slowest, Fastest, Luck.Any.NextSingle()));
        }
        float step = _speed * seconds;
        return _volume = Math.Clamp(_wanted, _volume - step, _volume + step);
    }
}
