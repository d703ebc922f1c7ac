namespace Tiv.Engine;

/// <summary>Adds up all sounds that are playing. Without a sound device their time still passes.</summary>
internal static class SoundMixer
{
    public const int Rate = 48000;

    /// <summary>
    /// How many samples, left and right together, are worked out at once. That is 5 ms, long enough for changes of
    /// volume not to click.
    /// </summary>
    public const int Block = 512;

    /// <summary>The greatest loudness allowed. It is below 1, because the sound can be louder between two samples.</summary>
    private const float Ceiling = 0.8f;
    private const float Recovery = 0.01f;

    /// <summary>The loudness that effects may always reach, however loud the music is.</summary>
    private const float LeastRoom = 0.2f;

    /// <summary>
    /// The volume of all other sounds while an alarm is heard: 6 dB less. They become quieter within 30 ms and return
    /// within half a second.
    /// </summary>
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

    /// <summary>If set, it records what a sound device would play.</summary>
    public static SoundRecord? Record { get; set; }

    /// <summary>Converts a volume to a factor for samples, so that half the volume also sounds half as loud.</summary>
    public static float Gain(float volume) => MathF.Pow(volume, 1 / 0.6f);

    public static void Start(Voice voice)
    {
        lock (Guard)
        {
            Voices.Add(voice);
        }
    }

    /// <summary>
    /// Mixes the next block and returns the one before, so that effects can be lowered in time if either would be too
    /// loud. Music and the sounds of places aren't lowered.
    /// </summary>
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
            peak = Math.Max(peak, Math.Abs(effects[i]));
            behind = Math.Max(behind, Math.Abs(rest[i]));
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
