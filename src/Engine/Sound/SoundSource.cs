namespace Tiv.Engine;

/// <summary>Plays one main sound and any number of short ones. It becomes silent when hidden.</summary>
public sealed class SoundSource : Component
{
    /// <summary>In seconds: how long an endless sound takes to fade when the source is hidden.</summary>
    private const float Leaving = 0.6f;

    private readonly List<Voice> _once = [];
    private Voice? _voice;
    private float _volume = 1;

    /// <summary>The volume of the whole game.</summary>
    public static float MasterVolume { get; set; } = 1;

    public Sound? Sound { get; set; }
    public SoundPart Part { get; set; }

    public float Volume
    {
        get => _volume;
        set
        {
            _volume = Math.Clamp(value, 0, 1);
            if (_voice != null)
            {
                _voice.Volume = _volume;
            }
            foreach (Voice voice in _once)
            {
                voice.Volume = _volume * voice.Share;
            }
        }
    }

    /// <summary>The direction the sound comes from: -1 is the left edge of the picture, 1 the right one.</summary>
    public float Side
    {
        get;
        set
        {
            field = value;
            if (_voice != null)
            {
                _voice.Side = value;
            }
        }
    }

    /// <summary>How many times higher than recorded the next sound is played.</summary>
    public float Pitch { get; set; } = 1;

    public bool Loops { get; set; }
    public bool Playing => _voice is { Ended: false, Paused: false };

    /// <param name="after">Seconds to wait before the sound starts.</param>
    public void Play(float after = 0)
    {
        Stop();
        if (Running && Sound != null)
        {
            int waits = (int)(after * SoundMixer.Rate * 2 / SoundMixer.Block);
            _voice = new Voice(Sound, _volume, 1, Loops, Side, Pitch) { Part = Part, Waits = waits };
            SoundMixer.Start(_voice);
        }
    }

    public void Pause(bool on)
    {
        if (_voice != null)
        {
            _voice.Paused = on;
        }
    }

    /// <param name="fade">Seconds in which the sound fades out.</param>
    public void Stop(float fade = 0)
    {
        _voice?.Stop(fade);
        _voice = null;
    }

    /// <summary>Plays a short sound, which may overlap with all others.</summary>
    public void PlayOnce(Sound sound, float volume = 1)
    {
        if (Running && sound != null)
        {
            _once.RemoveAll(static voice => voice.Ended);
            _once.Add(new Voice(sound, _volume * volume, volume, loops: false) { Part = Part });
            SoundMixer.Start(_once[^1]);
        }
    }

    protected override void OnHidden()
    {
        Stop(Loops ? Leaving : 0);
        foreach (Voice voice in _once)
        {
            voice.Stop();
        }
        _once.Clear();
    }
}
