namespace Tiv.Content.Sounds;

/// <summary>How each instrument of the band sounds, for one note. Pads and bows reach the ears differently.</summary>
internal static class Players
{
    private const double DrumPitch = 82;

    public static (double[] Left, double[] Right) Play(Instrument instrument, ScoreNote note, double seconds, Chance chance)
    {
        RecipeWords words = instrument.Words;
        double pitch = Wave.Pitch(note.Key);
        switch (instrument.Kind)
        {
            case "pluck":
                double decay = words.Seconds("d", 2400) * Math.Pow(2, (60 - note.Key) / 30.0);
                double soft = Math.Clamp(words.Number("soft", 0.6) + (1 - note.Strength) * 0.25, 0.1, 0.95);
                double[] heard = Plucked.Play(pitch, decay, soft, words.Number("damp", 0) > 0 ? seconds : decay, chance, release: 0.25);
                AddBody(heard);
                return Both(heard);
            case "bell":
                return Both(Struck.Play("bell", new Sweep(pitch), 0.002, words.Seconds("d", 2600), words.Number("hard", 0.15), chance));
            case "flute":
                return Both(Flute(pitch, seconds, chance));
            case "pad":
                return Strings(pitch, seconds, words.Number("top", 2600), bowed: false, chance);
            case "bow":
                return Strings(pitch, seconds, 4200, bowed: true, chance);
            case "drum":
                return Both(Drum(note.Stroke, chance));
            default:
                throw new InvalidDataException($"No instrument is called \"{instrument.Kind}\".");
        }
    }

    private static (double[], double[]) Both(double[] heard) => (heard, heard);

    /// <summary>Starts a little low, finds the note, and trembles once it is held.</summary>
    private static double[] Flute(double pitch, double seconds, Chance chance)
    {
        const double Attack = 0.07;
        const double Release = 0.16;
        double[] heard = new double[(int)((seconds + Release) * Wave.Rate)];
        double phase = chance.Share();
        double start = chance.Share();
        double rate = 4.7 + chance.Share() * 0.6;
        double low = chance.Between(18, 40);
        var breath = new SweptFilter();
        for (int i = 0; i < heard.Length; i++)
        {
            double time = i / (double)Wave.Rate;
            double level = Held(time, seconds, Attack, Release) * (1 - 0.18 * Math.Min(1, time / 2.5));
            double tremble = Math.Clamp((time - 0.32) / 0.6, 0, 1) * Math.Sin(Math.Tau * (rate * time + start));
            phase += pitch * Math.Pow(2, (-low * Math.Exp(-time / 0.035) + 13 * tremble) / 1200) / Wave.Rate;
            double x = Math.Tau * phase;
            double bright = 0.75 + 0.25 * level + 0.08 * tremble;
            double tone = Math.Sin(x) + 0.34 * bright * Math.Sin(2 * x + 0.3) + 0.13 * bright * bright * Math.Sin(3 * x + 0.8) + 0.045 * bright * Math.Sin(4 * x);
            breath.Pass(chance.Swing(), Math.Min(pitch * 1.9, 5200), 1.1);
            heard[i] = (tone * (1 + 0.07 * tremble) + breath.Band * (0.1 + 0.3 * Math.Exp(-time / 0.04))) * level * 0.42;
        }
        return heard;
    }

    /// <summary>One wave read three times, in the middle and a little off to each side.</summary>
    private static (double[], double[]) Strings(double pitch, double seconds, double top, bool bowed, Chance chance)
    {
        double attack = bowed ? 0.045 : 0.7;
        double release = bowed ? 0.14 : 1.1;
        double off = Math.Pow(2, (bowed ? 4 : 7) / 1200.0);
        double[] cycle = Cycle(pitch, bowed ? 1.25 : 1.7, top);
        double[] left = new double[(int)((seconds + release) * Wave.Rate)];
        double[] right = new double[left.Length];
        (double middle, double above, double below) = (chance.Share(), chance.Share(), chance.Share());
        double start = chance.Share();
        for (int i = 0; i < left.Length; i++)
        {
            double time = i / (double)Wave.Rate;
            double level = Held(time, seconds, attack, release) * (bowed ? 1 : 0.84 + 0.16 * Math.Sin(Math.Tau * (0.13 * time + start * 3))) * 0.3;
            double tremble = bowed ? Math.Clamp((time - 0.2) / 0.4, 0, 1) * 9 * Math.Sin(Math.Tau * (5.3 * time + start)) : 3 * Math.Sin(Math.Tau * (0.23 * time + start));
            double step = pitch * Math.Pow(2, tremble / 1200) / Wave.Rate;
            middle += step;
            above += step * off;
            below += step / off;
            double center = At(cycle, middle) * 0.7;
            left[i] = (center + At(cycle, above) * 0.6) * level;
            right[i] = (center + At(cycle, below) * 0.6) * level;
        }
        return (left, right);
    }

    private static double[] Drum(char stroke, Chance chance) => stroke switch
    {
        'o' => Stroke("skin", 1, 0.0015, 0.62, 0.25, 420, 0.05, 0.28, 1, chance),
        't' => Stroke("skin", 1.9, 0.0015, 0.24, 0.3, 900, 0.04, 0.25, 0.6, chance),
        _ => Stroke("wood", 4.6, 0.001, 0.09, 0.4, 1700, 0.05, 0.5, 0.34, chance),
    };

    private static double[] Stroke(string kind, double higher, double attack, double decay, double hard, double noisePitch, double noiseLength, double noise, double level, Chance chance)
    {
        double[] heard = Struck.Play(kind, new Sweep(DrumPitch * higher), attack, decay, hard, chance);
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
        return heard;
    }

    /// <summary>The wood around the strings answers at three pitches.</summary>
    private static void AddBody(double[] samples)
    {
        SweptFilter low = default, middle = default, high = default;
        for (int i = 0; i < samples.Length; i++)
        {
            low.Pass(samples[i], 195, 3);
            middle.Pass(samples[i], 430, 3);
            high.Pass(samples[i], 880, 2.5);
            samples[i] = samples[i] * 0.8 + 0.35 * low.Band + 0.3 * middle.Band + 0.25 * high.Band;
        }
    }

    private static double Held(double time, double seconds, double attack, double release) =>
        (time < attack ? Wave.Rise(time / attack) : 1) * (time > seconds ? 1 - Wave.Rise((time - seconds) / release) : 1);

    private static double[] Cycle(double pitch, double slope, double top)
    {
        const int Length = 2048;
        double[] cycle = new double[Length + 1];
        int harmonics = Math.Max(1, (int)(top / pitch));
        for (int h = 1; h <= harmonics; h++)
        {
            double gain = Math.Min(1, (top / (pitch * h) - 1) * 3 + 0.05) / Math.Pow(h, slope);
            for (int i = 0; i < Length; i++)
            {
                cycle[i] += gain * Math.Sin(Math.Tau * h * i / Length + h * h * 0.7);
            }
        }
        double strength = Math.Sqrt(cycle.Sum(static sample => sample * sample) / Length) * 1.6;
        cycle[Length] = cycle[0];
        return [.. cycle.Select(sample => sample / strength)];
    }

    private static double At(double[] cycle, double phase)
    {
        double place = (phase - Math.Floor(phase)) * (cycle.Length - 1);
        int from = (int)place;
        return cycle[from] + (cycle[from + 1] - cycle[from]) * (place - from);
    }
}
