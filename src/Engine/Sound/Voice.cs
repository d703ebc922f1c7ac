using NVorbis;

namespace Tiv.Engine;

/// <summary>One sound being played. Written by the main thread, read by the sound device's.</summary>
internal sealed class Voice(Sound sound, float volume, float share, bool loops)
{
    private const int Ahead = 4096;
    private const float Whole = 32768;

    /// <summary>3 dB more for one ear and 3 less for the other at the edges of the picture.</summary>
    private const float Apart = 1.41f;

    private readonly VorbisReader? _file = sound.Open();
    private readonly double _step = (double)sound.Rate / SoundMixer.Rate;
    private readonly int _channels = sound.Channels;
    private short[] _samples = sound.Samples;
    private int _frames = sound.Frames;
    private double _at;
    private double _passed;
    private float _heard = SoundMixer.Gain(volume);
    private int _leaving;
    private volatile bool _ended;
    private volatile bool _paused;
    private volatile float _volume = volume;

    /// <summary>Its own part of the source's volume.</summary>
    public float Share { get; } = share;
    public SoundPart Part { get; init; }
    public bool Ended => _ended;

    /// <summary>It has ended, and its last sound has died away.</summary>
    public bool Silent => _ended && _heard == 0;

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

    /// <summary>Blocks that pass in silence first.</summary>
    public int Waits { private get; set; }

    /// <summary>-1 for the left, 1 for the right edge.</summary>
    public float Side { private get; init; }

    /// <param name="fade">Seconds in which it still dies away.</param>
    public void Stop(float fade = 0) => (_leaving, _ended) = ((int)(fade * SoundMixer.Rate * 2 / SoundMixer.Block), true);

    /// <summary>Adds its sound to stereo samples, and comes to its new volume on the way.</summary>
    public void Mix(Span<float> output)
    {
        if (Waits > 0 && !_ended)
        {
            Waits--;
            return;
        }
        float wanted = _ended && _leaving > 0 ? _heard - _heard / (_leaving-- + 1) : _ended || _paused ? 0 : SoundMixer.Gain(_volume);
        if (wanted == 0 && _heard == 0)
        {
            return;
        }
        float gain = _heard / Whole;
        float change = (wanted / Whole - gain) / (output.Length / 2);
        int right = _channels - 1;
        (float toLeft, float toRight) = (MathF.Pow(Apart, -Side), MathF.Pow(Apart, Side));
        for (int i = 0; i < output.Length; i += 2)
        {
            if (_at >= _frames && !GoOn())
            {
                (_ended, _heard) = (true, 0);
                return;
            }
            int at = (int)_at;
            float share = (float)(_at - at);
            at *= _channels;
            gain += change;
            output[i] += (_samples[at] + (_samples[at + _channels] - _samples[at]) * share) * gain * toLeft;
            output[i + 1] += (_samples[at + right] + (_samples[at + right + _channels] - _samples[at + right]) * share) * gain * toRight;
            _at += _step;
        }
        _heard = wanted;
    }

    /// <summary>Lets time pass without a device.</summary>
    public void Skip(double seconds) => _ended |= !_paused && (_passed += seconds) >= sound.Length && !loops;

    /// <summary>On to the next part of a long sound, or back to the start.</summary>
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
        short[] next = new short[count + _channels]; // the last frame leads over
        _samples.AsSpan(_frames * _channels, _channels).CopyTo(next);
        Sound.Store(read.AsSpan(0, count), next.AsSpan(_channels));
        (_samples, _frames) = (next, count / _channels);
        return count > 0;
    }
}
