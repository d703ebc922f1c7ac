namespace Tiv.Engine;

/// <summary>Sums all voices. Without a sound device time passes for them all the same.</summary>
internal static class SoundMixer
{
    public const int Rate = 48000;

    /// <summary>Samples for both ears that are worked out at once: 5 ms, long enough for a change of volume not to click.</summary>
    public const int Block = 512;

    /// <summary>Leaves room for what lies between the samples.</summary>
    private const float Ceiling = 0.8f;
    private const float Recovery = 0.01f;

    /// <summary>For effects, however loud the music is.</summary>
    private const float LeastRoom = 0.2f;

    /// <summary>6 dB less for everything else while an alarm is heard. It steps back within 30 ms, and comes back in half a second.</summary>
    private const float BehindAlarms = 0.5f;
    private const float SteppingBack = 0.08f;
    private const float ComingBack = 0.005f;

    private static readonly Lock Guard = new();
    private static readonly List<Voice> Voices = [];
    private static readonly float[] WaitingEffects = new float[Block];
    private static readonly float[] WaitingRest = new float[Block];
    private static readonly float[][] Parts = [.. Enum.GetValues<SoundPart>().Select(static _ => new float[Block])];
    private static float _allowed = 1;
    private static float _held = 1;
    private static float _others = 1;

    static SoundMixer()
    {
        Loop.Restarted += Clear;
        Loop.Join(FramePhase.Tweens, static () =>
        {
            if (SoundDevice.Open)
            {
                return;
            }
            SoundDevice.TryAgain();
            if (Record != null)
            {
                Record.Pass(Clock.RealDelta);
            }
            else
            {
                Skip(Clock.RealDelta);
            }
        });
    }

    /// <summary>Keeps what a device would play.</summary>
    public static SoundRecord? Record { get; set; }

    /// <summary>Half the volume sounds half as loud.</summary>
    public static float Gain(float volume) => MathF.Pow(volume, 1 / 0.6f);

    public static void Start(Voice voice)
    {
        lock (Guard)
        {
            Voices.Add(voice);
        }
    }

    /// <summary>Gives out the block before. Its effects are softer where it or the next one would be too loud; music and place stay as they are.</summary>
    public static void Mix(Span<float> output)
    {
        Array.ForEach(Parts, Array.Clear);
        lock (Guard)
        {
            foreach (Voice voice in Voices)
            {
                voice.Mix(Parts[(int)voice.Part]);
            }
            Voices.RemoveAll(static voice => voice.Silent);
        }
        float all = Gain(SoundSource.MasterVolume);
        bool alarmed = Parts[(int)SoundPart.Alarms].AsSpan().ContainsAnyExcept(0);
        float others = alarmed ? Math.Max(_others - SteppingBack, BehindAlarms) : Math.Min(_others + ComingBack, 1);
        float step = (others - _others) / Block;
        (float peak, float behind) = (0, 0);
        Span<float> effects = stackalloc float[Block], rest = stackalloc float[Block];
        for (int i = 0; i < Block; i++)
        {
            _others += step;
            effects[i] = (Parts[(int)SoundPart.Alarms][i] + Parts[(int)SoundPart.Effects][i] * _others) * all;
            rest[i] = (Parts[(int)SoundPart.Music][i] + Parts[(int)SoundPart.Place][i]) * _others * all;
            (peak, behind) = (Math.Max(peak, Math.Abs(effects[i])), Math.Max(behind, Math.Abs(rest[i])));
        }
        float room = Math.Max(Ceiling - behind, LeastRoom);
        float allowed = peak > room ? room / peak : 1;
        float change = (Math.Min(Math.Min(_allowed, allowed), _held + Recovery) - _held) / Block;
        for (int i = 0; i < Block; i++)
        {
            output[i] = WaitingEffects[i] * (_held += change) + WaitingRest[i];
        }
        _allowed = allowed;
        effects.CopyTo(WaitingEffects);
        rest.CopyTo(WaitingRest);
        Record?.Add(output, Parts, _held);
    }

    private static void Skip(double seconds)
    {
        lock (Guard)
        {
            foreach (Voice voice in Voices)
            {
                voice.Skip(seconds);
            }
            Voices.RemoveAll(static voice => voice.Ended);
        }
    }

    private static void Clear()
    {
        lock (Guard)
        {
            Voices.Clear();
            Array.Clear(WaitingEffects);
            Array.Clear(WaitingRest);
        }
    }
}
