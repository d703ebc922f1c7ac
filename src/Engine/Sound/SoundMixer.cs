namespace Tiv.Engine;

/// <summary>One sound being played. Written by the main thread, read by the sound device's.</summary>
internal sealed class Voice(Sound sound, float volume, float share, bool loops)
{
    private readonly short[] _samples = sound.Samples;
    private readonly double _step = (double)sound.Rate / SoundMixer.Rate;
    private double _at;
    private volatile bool _ended = sound.Frames == 0;
    private volatile bool _paused;
    private volatile float _volume = volume;

    /// <summary>Its own part of the source's volume.</summary>
    public float Share { get; } = share;
    public bool Ended => _ended;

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

    public void Stop() => _ended = true;

    /// <summary>Adds its sound to stereo samples.</summary>
    public void Mix(Span<float> output)
    {
        int channels = sound.Channels;
        int frames = _samples.Length / channels;
        float scale = _volume / 32768f;
        for (int i = 0; i < output.Length; i += 2)
        {
            int at = (int)_at;
            if (at >= frames)
            {
                if (!loops)
                {
                    _ended = true;
                    return;
                }
                _at -= frames;
                at = (int)_at;
            }
            int next = at + 1 < frames ? at + 1 : loops ? 0 : at;
            float share = (float)(_at - at);
            for (int side = 0; side < 2; side++)
            {
                int channel = side % channels;
                float one = _samples[at * channels + channel];
                output[i + side] += (one + (_samples[next * channels + channel] - one) * share) * scale;
            }
            _at += _step;
        }
    }

    /// <summary>Lets time pass without a device.</summary>
    public void Skip(double seconds)
    {
        int frames = _samples.Length / sound.Channels;
        _at += seconds * sound.Rate;
        if (_at >= frames)
        {
            _ended |= !loops;
            _at %= frames;
        }
    }
}

/// <summary>Sums all voices. Without a sound device time passes for them all the same.</summary>
internal static class SoundMixer
{
    public const int Rate = 48000;

    private static readonly Lock Guard = new();
    private static readonly List<Voice> Voices = [];

    static SoundMixer()
    {
        Loop.Restarted += Clear;
        Loop.Join(FramePhase.Tweens, static () =>
        {
            if (!SoundDevice.Open)
            {
                Skip(Clock.RealDelta);
            }
        });
    }

    public static Voice Start(Sound sound, float volume, float share, bool loops)
    {
        var voice = new Voice(sound, volume, share, loops);
        lock (Guard)
        {
            Voices.Add(voice);
        }
        return voice;
    }

    public static void Mix(Span<float> output)
    {
        output.Clear();
        lock (Guard)
        {
            Voices.RemoveAll(static voice => voice.Ended);
            foreach (Voice voice in Voices)
            {
                if (!voice.Paused)
                {
                    voice.Mix(output);
                }
            }
        }
        float all = SoundSource.MasterVolume;
        foreach (ref float sample in output)
        {
            sample = Math.Clamp(sample * all, -1, 1);
        }
    }

    private static void Skip(double seconds)
    {
        lock (Guard)
        {
            Voices.RemoveAll(static voice => voice.Ended);
            foreach (Voice voice in Voices)
            {
                if (!voice.Paused)
                {
                    voice.Skip(seconds);
                }
            }
        }
    }

    private static void Clear()
    {
        lock (Guard)
        {
            Voices.Clear();
        }
    }
}
