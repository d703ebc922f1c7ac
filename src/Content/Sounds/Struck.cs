/*
 * Builds the sound of a struck thing by adding fading sine tones into one buffer that the note
 * supplies. The kind picks its tones from a table, which gives each a multiple of the pitch, a
 * strength and a share of the decay. Play finishes one tone before it starts the next, and works
 * out pitch and loudness once per block of Step samples. Play looks the kind up without a check,
 * so Knows has to be asked first.
 */
namespace Tiv.Content.Sounds;

/// <summary>Things that ring when they are hit. Each consists of a few tones that fade at different speeds.</summary>
internal static class Struck
{
    private const double Highest = 14000;

    /// <summary>In samples: how often pitch and strength change. It is shorter than the shortest attack; in between, they change evenly.</summary>
    private const int Step = 8;

    private readonly record struct Mode(double Ratio, double Gain, double Decay);

    private static readonly Dictionary<string, Mode[]> s_kinds = new()
    {
        ["wood"] = [new(1, 1, 1), new(3.93, .28, .35), new(9.2, .09, .14)],
        ["bar"] = [new(1, 1, 1), new(2.756, .45, .55), new(5.404, .22, .3), new(8.93, .09, .16)],
        ["bell"] = [new(.5, .28, 1), new(1, 1, .8), new(1.003, .5, .75), new(2, .5, .5),
            new(3.01, .22, .32), new(4.2, .13, .2), new(5.43, .07, .12)],
        ["shell"] = [new(1, 1, 1), new(1.012, .5, .9), new(2.32, .42, .5), new(4.25, .2, .26), new(6.63, .08, .14)],
        ["skin"] = [new(1, 1, 1), new(1.59, .5, .6), new(2.14, .32, .45), new(2.65, .2, .33), new(3.16, .13, .26), new(3.6, .08, .2)],
        ["stone"] = [new(1, 1, 1), new(1.83, .7, .7), new(2.91, .5, .5), new(4.37, .3, .32)],
        ["metal"] = [new(1, 1, 1), new(1.47, .6, .85), new(2.09, .7, .7), new(2.56, .5, .6), new(3.41, .35, .45), new(4.6, .2, .3)],
    };

    public static bool Knows(string kind) => s_kinds.ContainsKey(kind);

    /// <param name="hard">How hard the thing that hits is: 0 is a fingertip, 1 a hammer.</param>
    public static Span<double> Play(Played note, string kind, Sweep pitch, double attack, double decay, double hard, Chance chance)
    {
        Span<double> heard = note.Begin((int)((attack + decay * 1.02) * Wave.Rate) + 1);
        bool skin = kind == "skin";
        foreach (Mode mode in s_kinds[kind])
        {
            // Drawn even for a tone that is then skipped, so the number of draws from chance
            // depends on the kind alone, not on the pitch.
            double phase = chance.Share() * 0.4;
            if (pitch.First * mode.Ratio > Highest)
            {
                continue;
            }
            // A soft hit weakens high tones: at ratio 3.93, hard 0 leaves about a tenth of the
            // gain, hard 1 all of it.
            double gain = mode.Gain * Math.Exp(-(1 - hard) * 0.8 * (mode.Ratio - 1));
            double length = decay * mode.Decay;
            int end = Math.Min(heard.Length, (int)((attack + length) * Wave.Rate));
            var tone = new Pointer();
            double level = Wave.Envelope(0, attack, 0, length);
            for (int from = 0; from < end; from += Step)
            {
                double time = from / (double)Wave.Rate;
                // Radians per sample. The factor 2.2 ends the sweep after about 45% of the decay.
                // A skin starts 22% too high and settles within a few hundredths of a second.
                double now = Math.Tau / Wave.Rate * pitch.At(time / decay * 2.2) * mode.Ratio
                    * (skin ? 1 + 0.22 * Math.Exp(-time / 0.022) : 1);
                double change = (Wave.Envelope(time + Step / (double)Wave.Rate, attack, 0, length) - level) / Step;
                tone.Set(phase + now, now);
                // Keeps the wave unbroken when the next block has another pitch.
                phase += Step * now;
                for (int i = from; i < from + Step && i < end; i++)
                {
                    heard[i] += gain * tone.Sin * level;
                    level += change;
                    tone.Turn();
                }
            }
        }
        return heard;
    }
}
