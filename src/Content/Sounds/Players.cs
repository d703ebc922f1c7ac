/*
 * Renders one note into a Played, with a method of synthesis chosen by the instrument's kind.
 * Plucked and Struck do the work for plucks and bells; the other kinds are shaped here. Flute and
 * Strings go forward in blocks of Step samples: pitch and tremble are fixed for a block, while the
 * level runs evenly to its value at the next block. Strings reads a table made by Cycle, and Held
 * gives both their rise and fall.
 */
namespace Tiv.Content.Sounds;

/// <summary>Makes the sound of one note for each instrument. Pads and bowed strings sound different in each ear.</summary>
internal static class Players
{
    private const double DrumPitch = 82;

    /// <summary>In samples: how often a note that is held changes. In between, it changes evenly.</summary>
    private const int Step = 32;
    private const double StepTime = Step / (double)Wave.Rate;

    /// <summary>Where the second and third overtone of the flute begin.</summary>
    private static readonly (double Sin, double Cos) s_second = Math.SinCos(0.3), s_third = Math.SinCos(0.8);

    /// <summary>
    /// Bells, drums and undamped plucks ignore the seconds. MusicPlayer relies on this when it
    /// shares one rendering between notes of different length, so a kind that begins to use them
    /// has to change there too.
    /// </summary>
    public static void Play(Played heard, Instrument instrument, ScoreNote note, double seconds, Chance chance)
    {
        RecipeWords words = instrument.Words;
        double pitch = Wave.Pitch(note.Key);
        switch (instrument.Kind)
        {
            case "pluck":
                // Key 60 keeps the written decay; 30 keys higher halve it, 30 lower double it.
                double decay = words.Seconds("d", 2400) * Math.Pow(2, (60 - note.Key) / 30.0);
                // Weaker notes sound softer: with 0.6 written, a strength of 0.6 gives 0.6 + 0.4 *
                // 0.25 = 0.7.
                double soft = Math.Clamp(words.Number("soft", 0.6) + (1 - note.Strength) * 0.25, 0.1, 0.95);
                Plucked.Play(heard, pitch, decay, soft, words.Number("damp", 0) > 0 ? seconds : decay, chance, release: 0.25, body: true);
                break;
            case "bell":
                Struck.Play(heard, "bell", new Sweep(pitch), 0.002, words.Seconds("d", 2600), words.Number("hard", 0.15), chance);
                break;
            case "flute":
                Flute(heard, pitch, seconds, chance);
                break;
            case "pad":
                Strings(heard, pitch, seconds, words.Number("top", 2600), bowed: false, chance);
                break;
            case "bow":
                Strings(heard, pitch, seconds, 4200, bowed: true, chance);
                break;
            case "drum":
                Drum(heard, note.Stroke, chance);
                break;
            default:
                throw new InvalidDataException($"No instrument is called \"{instrument.Kind}\".");
        }
    }

    /// <summary>A flute: each note starts a little too low, reaches its pitch, and trembles while it is held.</summary>
    private static void Flute(Played note, double pitch, double seconds, Chance chance)
    {
        const double Attack = 0.07;
        const double Release = 0.16;
        const double Loud = 0.42;
        // The release is added to the length, so that the fade after the held time fits in.
        Span<double> heard = note.Begin((int)((seconds + Release) * Wave.Rate));
        double phase = chance.Share() * Math.Tau;
        double start = chance.Share();
        double rate = 4.7 + chance.Share() * 0.6;
        double low = chance.Between(18, 40);
        double breathPitch = Math.Min(pitch * 1.9, 5200);
        var breath = new SweptFilter();
        var tone = new Pointer();
        for (int from = 0; from < heard.Length; from += Step)
        {
            double time = from / (double)Wave.Rate;
            (double level, double next) = (Level(time), Level(time + StepTime));
            // The levels belong to the edges of the block, but pitch and tremble are taken at its
            // middle, where one value stands best for all its samples.
            time += StepTime / 2;
            // No tremble for the first 0.32 seconds, then it grows to its full width at 0.92
            // seconds.
            double tremble = Math.Clamp((time - 0.32) / 0.6, 0, 1) * Math.Sin(Math.Tau * (rate * time + start));
            double bright = 0.75 + 0.25 * level / Loud + 0.08 * tremble;
            double second = 0.34 * bright;
            double third = 0.13 * bright * bright;
            double fourth = 0.045 * bright;
            double toned = 1 + 0.07 * tremble;
            // Breath is strongest at the start, 0.4, and sinks towards 0.1; after 0.04 seconds it
            // is about 0.21.
            double blown = 0.1 + 0.3 * Math.Exp(-time / 0.04);
            // The angle for one sample. The exponent is in cents: a note that starts 30 too low is
            // only 11 too low after 0.035 seconds.
            double turn = Math.Tau / Wave.Rate * pitch * Math.Pow(2, (-low * Math.Exp(-time / 0.035) + 13 * tremble) / 1200);
            tone.Set(phase + turn, turn);
            // Moves on by exactly the angle this block covers, so that the next one joins without
            // a click.
            phase += Step * turn;
            double change = (next - level) / Step;
            for (int i = from; i < from + Step && i < heard.Length; i++)
            {
                (double sin, double cos) = (tone.Sin, tone.Cos);
                (double sin2, double cos2) = (2 * sin * cos, cos * cos - sin * sin);
                (double sin3, double cos3) = (sin2 * cos + cos2 * sin, cos2 * cos - sin2 * sin);
                // The overtones follow from one sine and cosine by the rules for sums of angles,
                // which saves calls of Math.Sin for each sample. The last term, 2 * sin2 * cos2,
                // is the sine of four times the angle.
                double sum = sin
                    + second * (sin2 * s_second.Cos + cos2 * s_second.Sin)
                    + third * (sin3 * s_third.Cos + cos3 * s_third.Sin)
                    + fourth * 2 * sin2 * cos2;
                breath.Pass(chance.Swing(), breathPitch, 1.1);
                heard[i] = (sum * toned + breath.Band * blown) * level;
                level += change;
                tone.Turn();
            }
        }

        // A held note also loses 18% of its level over the first 2.5 seconds.
        double Level(double time) => Held(time, seconds, Attack, Release) * (1 - 0.18 * Math.Min(1, time / 2.5)) * Loud;
    }

    /// <summary>Strings: the same wave is read three times, once at its pitch and once slightly off to each side.</summary>
    private static void Strings(Played note, double pitch, double seconds, double top, bool bowed, Chance chance)
    {
        double attack = bowed ? 0.045 : 0.7;
        double release = bowed ? 0.14 : 1.1;
        // The ratio for 4 or 7 cents; 7 cents are about 0.4%.
        double off = Math.Pow(2, (bowed ? 4 : 7) / 1200.0);
        double[] cycle = Cycle(pitch, bowed ? 1.25 : 1.7, top);
        Span<double> left = note.Begin((int)((seconds + release) * Wave.Rate));
        // Has to follow Begin, which sets the length used here and makes the note mono again.
        Span<double> right = note.BeginRight();
        // The last entry only repeats the first, so it doesn't count as part of the wave.
        int length = cycle.Length - 1;
        // Random places keep the three readings from starting in step.
        double middle = chance.Share() * length;
        double above = chance.Share() * length;
        double below = chance.Share() * length;
        double start = chance.Share();
        for (int from = 0; from < left.Length; from += Step)
        {
            double time = from / (double)Wave.Rate;
            (double level, double next) = (Level(time), Level(time + StepTime));
            double change = (next - level) / Step;
            time += StepTime / 2;
            double tremble = bowed
                ? Math.Clamp((time - 0.2) / 0.4, 0, 1) * 9 * Math.Sin(Math.Tau * (5.3 * time + start))
                : 3 * Math.Sin(Math.Tau * (0.23 * time + start));
            // Table entries for each sample: at 48000 samples a second, 440 Hz moves on by 440 /
            // 48000 * 2048, about 18.8.
            double step = pitch * Math.Pow(2, tremble / 1200) / Wave.Rate * length;
            (double stepAbove, double stepBelow) = (step * off, step / off);
            for (int i = from; i < from + Step && i < left.Length; i++)
            {
                // Read once and given to both ears, as each call moves its place on. Only the
                // sharper and the flatter reading differ between the ears.
                double center = Read(cycle, ref middle, step) * 0.7;
                left[i] = (center + Read(cycle, ref above, stepAbove) * 0.6) * level;
                right[i] = (center + Read(cycle, ref below, stepBelow) * 0.6) * level;
                level += change;
            }
        }

        // A pad swells slowly between 0.68 and 1 times its level; a bowed note stays even.
        double Level(double time) =>
            Held(time, seconds, attack, release) * (bowed ? 1 : 0.84 + 0.16 * Math.Sin(Math.Tau * (0.13 * time + start * 3))) * 0.3;
    }

    private static void Drum(Played note, char stroke, Chance chance)
    {
        switch (stroke)
        {
            case 'o':
                Stroke(note, "skin", 1, 0.0015, 0.62, 0.25, 420, 0.05, 0.28, 1, chance);
                break;
            case 't':
                Stroke(note, "skin", 1.9, 0.0015, 0.24, 0.3, 900, 0.04, 0.25, 0.6, chance);
                break;
            default:
                Stroke(note, "wood", 4.6, 0.001, 0.09, 0.4, 1700, 0.05, 0.5, 0.34, chance);
                break;
        }
    }

    /// <summary>
    /// Struck fills the note first; a short burst of filtered noise is then added over its
    /// beginning, and the level scales both together.
    /// </summary>
    private static void Stroke(Played note, string kind, double higher, double attack, double decay, double hard,
        double noisePitch, double noiseLength, double noise, double level, Chance chance)
    {
        Span<double> heard = Struck.Play(note, kind, new Sweep(DrumPitch * higher), attack, decay, hard, chance);
        var filter = new SweptFilter();
        for (int i = 0; i < heard.Length; i++)
        {
            if (i < noiseLength * Wave.Rate)
            {
                filter.Pass(chance.Swing(), noisePitch, 0.7);
                heard[i] += noise * 3 * filter.Band * Wave.Envelope(i / (double)Wave.Rate, 0.001, 0, noiseLength);
            }
            heard[i] *= level;
        }
    }

    /// <summary>
    /// Rise and fall are multiplied, so a note shorter than its attack fades from the level it has
    /// reached instead of jumping to full.
    /// </summary>
    private static double Held(double time, double seconds, double attack, double release) =>
        (time < attack ? Wave.Rise(time / attack) : 1) * (time > seconds ? 1 - Wave.Rise((time - seconds) / release) : 1);

    private static double[] Cycle(double pitch, double slope, double top)
    {
        const int Length = 2048;
        double[] cycle = new double[Length + 1];
        // A top of 2600 and a pitch of 440 give 5 harmonics. At least one remains when the pitch
        // lies above the top.
        int harmonics = Math.Max(1, (int)(top / pitch));
        for (int h = 1; h <= harmonics; h++)
        {
            // Harmonics near the top fade instead of stopping abruptly: in that example the fourth
            // still has its full factor of 1, the fifth about 0.6, before the slope is applied.
            double gain = Math.Min(1, (top / (pitch * h) - 1) * 3 + 0.05) / Math.Pow(h, slope);
            for (int i = 0; i < Length; i++)
            {
                // The shift by h * h spreads the peaks of the harmonics, which would otherwise
                // pile up at one point.
                cycle[i] += gain * Math.Sin(Math.Tau * h * i / Length + h * h * 0.7);
            }
        }
        // Makes tables equally strong whatever their number of harmonics. It is measured before
        // the repeated entry is filled in, which would count one sample twice.
        double strength = Math.Sqrt(cycle.Sum(static sample => sample * sample) / Length) * 1.6;
        cycle[Length] = cycle[0];
        return [.. cycle.Select(sample => sample / strength)];
    }

    /// <summary>Moves on by a step and reads the wave there; at its end it begins again.</summary>
    private static double Read(double[] cycle, ref double place, double step)
    {
        place += step;
        // Goes back by one round at most, so a step has to be shorter than the table; that holds
        // while the pitch is below the sample rate.
        place = place >= cycle.Length - 1 ? place - (cycle.Length - 1) : place;
        int from = (int)place;
        // Reading the entry after the last one of the wave is what the repeated first sample is
        // for.
        return cycle[from] + (cycle[from + 1] - cycle[from]) * (place - from);
    }
}
