namespace Tiv.Engine;

/// <summary>Plays one sound of its own and any number of single ones. Falls silent when hidden.</summary>
public sealed class SoundSource : Component
{
    private readonly List<Voice> _once = [];
    private Voice? _voice;
    private float _volume = 1;

    /// <summary>Of everything that is heard.</summary>
    public static float MasterVolume { get; set; } = 1;

    public Sound? Sound { get; set; }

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

    public bool Loops { get; set; }
    public bool Playing => _voice is { Ended: false, Paused: false };

    public void Play()
    {
        Stop();
        if (Running && Sound != null)
        {
            SoundMixer.Start(_voice = new Voice(Sound, _volume, 1, Loops));
        }
    }

    public void Pause(bool on)
    {
        if (_voice != null)
        {
            _voice.Paused = on;
        }
    }

    public void Stop()
    {
        _voice?.Stop();
        _voice = null;
    }

    /// <summary>May overlap with all others.</summary>
    public void PlayOnce(Sound sound, float volume = 1)
    {
        if (Running && sound != null)
        {
            _once.RemoveAll(static voice => voice.Ended);
            _once.Add(new Voice(sound, _volume * volume, volume, loops: false));
            SoundMixer.Start(_once[^1]);
        }
    }

    protected override void OnHidden()
    {
        Stop();
        foreach (Voice voice in _once)
        {
            voice.Stop();
        }
        _once.Clear();
    }
}
