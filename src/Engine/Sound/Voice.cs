using NVorbis;

namespace Tiv.Engine;

/// <summary>One sound that is being played. The main thread controls it; the thread of the sound device reads it.</summary>
internal sealed class Voice(Sound sound, float volume, float share, bool loops, float side = 0, float pitch = 1)
{
    private const int Ahead = 4096;
    private const float Whole = 32768;

    /// <summary>
    /// For a sound at the edge of the picture, the factor by which one ear hears it louder and the other softer: 8.5 dB
    /// between them.
    /// </summary>
    private const float Apart = 1.63f;

    /// <summary>How much higher and how much louder a sound without a note can be by chance: 3 % and 1.5 dB.</summary>
    private const float Higher = 1.03f, Louder = 1.19f;

    private readonly VorbisReader? _file = sound.Open();
    private readonly double _step = (double)sound.Rate / SoundMixer.Rate * pitch * Chance(sound, Higher);
    private readonly float _loudness = Chance(sound, Louder);
    private readonly int _channels = sound.Channels;
    private short[] _samples = sound.Samples;
    private int _frames = sound.Frames;
    private double _at;
    private double _passed;
    private Vector2 _heard = SoundMixer.Gain(volume) * Ears(side);
    private int _leaving;
    private volatile bool _ended;
    private volatile bool _paused;
    private volatile float _volume = volume;
    private volatile float _side = side;

    /// <summary>The volume of this sound relative to that of its source.</summary>
    public float Share { get; } = share;
    public SoundPart Part { get; init; }
    public bool Ended => _ended;

    /// <summary>True when the sound has ended and has faded out completely.</summary>
    public bool Silent => _ended && _heard == Vector2.Zero;

    public bool Paused
    {
        get => _paused;
        set => _paused = value;
    }

    public float Volume
    {
        get => _volume;
        set => _volume = value;
    }

    /// <summary>How many blocks of silence pass before the sound starts.</summary>
    public int Waits { private get; set; }

    /// <summary>The direction the sound comes from: -1 is left, 1 is right.</summary>
    public float Side
    {
        set => _side = value;
    }

    /// <param name="fade">Seconds in which the sound fades out.</param>
    public void Stop(float fade = 0) => (_leaving, _ended) = ((int)(fade * SoundMixer.Rate * 2 / SoundMixer.Block), true);

    /// <summary>Adds this sound to stereo samples. Changes of volume are spread over the block.</summary>
    public void Mix(Span<float> output)
    {
        if (Waits > 0 && !_ended)
        {
            Waits--;
            return;
        }
        Vector2 wanted = Vector2.Zero;
        if (_ended && _leaving > 0)
        {
            wanted = _heard - _heard / (_leaving + 1);
            _leaving--;
        }
        else if (!_ended && !_paused)
        {
            wanted = SoundMixer.Gain(_volume) * _loudness * Ears(_side);
        }
        if (wanted == Vector2.Zero && _heard == Vector2.Zero)
        {
            return;
        }
        Vector2 gain = _heard / Whole;
        Vector2 change = (wanted / Whole - gain) / (output.Length / 2);
        int right = _channels - 1;
        for (int i = 0; i < output.Length; i += 2)
        {
            if (_at >= _frames && !GoOn())
            {
                (_ended, _heard) = (true, Vector2.Zero);
                return;
            }
            int at = (int)_at;
            float share = (float)(_at - at);
            at *= _channels;
            gain += change;
            output[i] += (_samples[at] + (_samples[at + _channels] - _samples[at]) * share) * gain.X;
            output[i + 1] += (_samples[at + right] + (_samples[at + right + _channels] - _samples[at + right]) * share) * gain.Y;
            _at += _step;
        }
        _heard = wanted;
    }

    /// <summary>Lets the time of the sound pass when there is no sound device.</summary>
    public void Skip(double seconds) => _ended |= !_paused && (_passed += seconds) >= sound.Length && !loops;

    private static float Chance(Sound sound, float most) =>
        sound.Varies ? MathF.Pow(most, 2 * Luck.Any.NextSingle() - 1) : 1;

    /// <summary>
    /// How loud each ear hears a sound from a direction; both together are always equally loud. Small steps from the
    /// middle count most, because fights are near it.
    /// </summary>
    private static Vector2 Ears(float side)
    {
        float way = MathF.CopySign(MathF.Sqrt(MathF.Abs(side)), side);
        var ears = new Vector2(MathF.Pow(Apart, -way), MathF.Pow(Apart, way));
        return ears / (ears.Length() / MathF.Sqrt(2));
    }

    /// <summary>Continues with the next part of a long sound, or back at the start. False if the sound has ended.</summary>
    private bool GoOn()
    {
        _at -= _frames;
        if (_file == null)
        {
            return loops && _frames > 0;
        }
        try
        {
            return ReadOn(_file);
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            EngineLog.Error("A long sound is broken and ends early", error);
            return false;
        }
    }

    private bool ReadOn(VorbisReader file)
    {
        float[] read = new float[Ahead * _channels];
        int count = file.ReadSamples(read);
        if (count == 0 && loops)
        {
            file.SeekTo(0);
            count = file.ReadSamples(read);
        }
        short[] next = new short[count + _channels]; // begins with the last frame of the part before, for a smooth transition
        _samples.AsSpan(_frames * _channels, _channels).CopyTo(next);
        Sound.Store(read.AsSpan(0, count), next.AsSpan(_channels));
        (_samples, _frames) = (next, count / _channels);
        return count > 0;
    }
}
