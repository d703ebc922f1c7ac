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

    /// <summary>The loudness that alarms may always reach, and then effects, however loud the rest is.</summary>
    private const float LeastRoom = 0.2f;

    /// <summary>
    /// The volume of all other sounds while an alarm is heard: 6 dB less. They become quieter within 30 ms and return
    /// within half a second.
    /// </summary>
    private const float BehindAlarms = 0.5f;
    private const float SteppingBack = 0.08f;
    private const float ComingBack = 0.005f;

    private static readonly Lock s_guard = new();
    private static readonly List<Voice> s_voices = [];
    private static readonly float[] s_waitingAlarms = new float[Block];
    private static readonly float[] s_waitingEffects = new float[Block];
    private static readonly float[] s_waitingRest = new float[Block];
    private static readonly float[][] s_parts = [.. Enum.GetValues<SoundPart>().Select(static _ => new float[Block])];
    private static Hold s_alarmsHeld = new();
    private static Hold s_effectsHeld = new();
    private static float s_others = 1;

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
        lock (s_guard)
        {
            s_voices.Add(voice);
        }
    }

    /// <summary>
    /// Mixes the next block and returns the one before, so that effects can be lowered in time if either would be too
    /// loud. Music and the sounds of places aren't lowered, and alarms only if several are heard at once.
    /// </summary>
    public static void Mix(Span<float> output)
    {
        Array.ForEach(s_parts, Array.Clear);
        lock (s_guard)
        {
            foreach (Voice voice in s_voices)
            {
                voice.Mix(s_parts[(int)voice.Part]);
            }
            s_voices.RemoveAll(static voice => voice.Silent);
        }
        float all = Gain(SoundSource.MasterVolume);
        bool alarmed = s_parts[(int)SoundPart.Alarms].AsSpan().ContainsAnyExcept(0);
        float others = alarmed ? Math.Max(s_others - SteppingBack, BehindAlarms) : Math.Min(s_others + ComingBack, 1);
        float step = (others - s_others) / Block;
        (float behind, float alarm, float peak) = (0, 0, 0);
        Span<float> alarms = stackalloc float[Block], effects = stackalloc float[Block], rest = stackalloc float[Block];
        for (int i = 0; i < Block; i++)
        {
            s_others += step;
            alarms[i] = s_parts[(int)SoundPart.Alarms][i] * all;
            effects[i] = s_parts[(int)SoundPart.Effects][i] * s_others * all;
            rest[i] = (s_parts[(int)SoundPart.Music][i] + s_parts[(int)SoundPart.Place][i]) * s_others * all;
            behind = Math.Max(behind, Math.Abs(rest[i]));
            alarm = Math.Max(alarm, Math.Abs(alarms[i]));
            peak = Math.Max(peak, Math.Abs(effects[i]));
        }
        float room = Math.Max(Ceiling - behind, LeastRoom);
        float alarmsChange = s_alarmsHeld.Change(alarm, room);
        float effectsChange = s_effectsHeld.Change(peak, Math.Max(room - alarm, LeastRoom));
        for (int i = 0; i < Block; i++)
        {
            output[i] = s_waitingAlarms[i] * (s_alarmsHeld.Now += alarmsChange)
                + s_waitingEffects[i] * (s_effectsHeld.Now += effectsChange) + s_waitingRest[i];
        }
        alarms.CopyTo(s_waitingAlarms);
        effects.CopyTo(s_waitingEffects);
        rest.CopyTo(s_waitingRest);
        Record?.Add(output, s_parts, s_effectsHeld.Now);
    }

    private static void Skip(double seconds)
    {
        lock (s_guard)
        {
            foreach (Voice voice in s_voices)
            {
                voice.Skip(seconds);
            }
            s_voices.RemoveAll(static voice => voice.Ended);
        }
    }

    private static void Clear()
    {
        lock (s_guard)
        {
            s_voices.Clear();
            Array.Clear(s_waitingAlarms);
            Array.Clear(s_waitingEffects);
            Array.Clear(s_waitingRest);
            (s_alarmsHeld, s_effectsHeld, s_others) = (new Hold(), new Hold(), 1);
        }
    }

    /// <summary>The factor that keeps sounds within their room. It falls a block before they would be too loud, and recovers slowly.</summary>
    private struct Hold()
    {
        private float _allowed = 1;

        public float Now { get; set; } = 1;

        /// <summary>How much the factor changes with each sample of the block that is heard now, while the next one is known.</summary>
        public float Change(float peak, float room)
        {
            float allowed = peak > room ? room / peak : 1;
            float change = (Math.Min(Math.Min(_allowed, allowed), Now + Recovery) - Now) / Block;
            _allowed = allowed;
            return change;
        }
    }
}
