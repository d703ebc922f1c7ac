namespace Tiv;

/// <summary>Varies the volume of wind and water at random, so that nobody notices where their recordings repeat.</summary>
internal sealed class Swell
{
    /// <summary>10 dB less than the full volume.</summary>
    private const float Least = 0.5f;
    private const float Slowest = 0.08f;
    private const float Fastest = 0.3f;

    private float _volume = Luck.Any.NextSingle() * (1 - Least) + Least;
    private float _wanted = Least;
    private float _speed = Fastest;

    /// <param name="seconds">Seconds since the last call.</param>
    public float Volume(float seconds)
    {
        if (_volume == _wanted)
        {
            _wanted = float.Lerp(Least, 1, Luck.Any.NextSingle());
            _speed = float.Lerp(Slowest, Fastest, Luck.Any.NextSingle());
        }
        float step = _speed * seconds;
        return _volume = Math.Clamp(_wanted, _volume - step, _volume + step);
    }
}
