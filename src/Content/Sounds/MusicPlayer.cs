namespace Tiv.Content.Sounds;

/// <summary>Plays a piece of music as a band in a hall would, with small human errors in time.</summary>
internal static class MusicPlayer
{
    private const double Tail = 3.5;
    private const double FadeOut = 1.2;
    private const double HallLight = 5000;
    private const double Ceiling = -3;

    /// <summary>How many notes are worked out at the same time. Each takes up much memory until it is done.</summary>
    private const int AtOnce = 8;
    private const int Takes = 3;

    /// <param name="hear">Receives the piece. Its memory is used again for the next one, so it has to be read at once.</param>
    public static void Play(MusicText music, MusicPiece piece, Action<Wave> hear)
    {
        var score = new Score(music, piece);
        double beat = 60 / piece.Words.Number("tempo", 80);
        double slower = piece.Words.Number("rit", 0.18);
        int length = (int)((Seconds(score.Beats) + Tail) * Wave.Rate);
        double[] left = Silence();
        double[] right = Silence();
        double[] hall = Silence();
        Played[] notes = [.. Enumerable.Range(0, AtOnce).Select(static _ => new Played())];
        foreach (Sounding[] next in score.Notes.GroupBy(static note => note.Instrument).SelectMany(Plan).Chunk(AtOnce))
        {
            Parallel.For(0, next.Length, Workshop.Here, i => next[i].Play(notes[i]));
            for (int i = 0; i < next.Length; i++)
            {
                next[i].Places.ForEach(place => Add(notes[i].Left, notes[i].Right, place));
            }
        }
        Room.Answer(hall, left.AsSpan(0, length), right.AsSpan(0, length), piece.Words.Number("hall", 2.2), HallLight, loops: false);
        Finish(left.AsSpan(0, length));
        Finish(right.AsSpan(0, length));
        Balance(left.AsSpan(0, length), right.AsSpan(0, length));
        var wave = new Wave(left, right, length: length);
        Loudness.Set(wave, piece.Words.Number("loud", -20), Ceiling);
        hear(wave);
        Array.ForEach([left, right, hall], Spare<double>.Return);

        double[] Silence()
        {
            double[] samples = Spare<double>.Take(length);
            samples.AsSpan(0, length).Clear();
            return samples;
        }

        void Add(ReadOnlySpan<double> noteLeft, ReadOnlySpan<double> noteRight, Place place)
        {
            int count = Math.Min(noteLeft.Length, length - place.From);
            for (int i = 0; i < count; i++)
            {
                double toLeft = noteLeft[i] * place.GainLeft;
                double toRight = noteRight[i] * place.GainRight;
                left[place.From + i] += toLeft;
                right[place.From + i] += toRight;
                hall[place.From + i] += (toLeft + toRight) / 2 * place.Sent;
            }
        }

        // the last two bars get slower
        double Seconds(double beats)
        {
            double from = score.Beats - 2 * score.BeatsInBar;
            return beats * beat + (beats > from ? (beats - from) * (beats - from) / (2 * score.BeatsInBar) * slower * beat : 0);
        }

        // a note that is repeated often is worked out only a few times, in different versions, so that neighbours never sound the same
        IEnumerable<Sounding> Plan(IGrouping<string, ScoreNote> notes)
        {
            Instrument instrument = music.Band[notes.Key];
            var chance = new Chance(Chance.Seed(piece.Name + instrument.Name));
            double hands = instrument.Words.Seconds("hum", 7) * 0.6;
            double level = instrument.Words.Number("db", 0);
            double side = instrument.Words.Number("pan", 0);
            double sent = instrument.Words.Number("send", 0.3);
            bool spread = instrument.Kind is "pluck" or "bell";
            bool rings = spread && !instrument.Words.Has("damp") || instrument.Kind == "drum";
            (int rolled, double last) = (0, -1);
            Dictionary<(int, char, double, double, int), Sounding> known = [];
            foreach ((int number, ScoreNote note) in notes.OrderBy(static note => note.At).ThenBy(static note => note.Key).Index())
            {
                rolled = note.At == last ? rolled + 1 : 0;
                last = note.At;
                double start = Math.Max(0, Seconds(note.At) + chance.Human() * hands + (instrument.Kind == "pluck" ? rolled * 0.022 : 0));
                double gain = Wave.Gain(level + Accent(note) + chance.Human() * 0.6) * note.Strength * 1.414;
                double place = (side + (spread ? (note.Key - 66) / 90.0 : note.Stroke == 'x' ? 0.15 : 0) + 1) * Math.PI / 4;
                double held = Math.Round(Seconds(note.At + note.Length) - Seconds(note.At), 2);
                var kind = (note.Key, note.Stroke, note.Strength, rings ? 0 : held, number % Takes);
                if (!known.TryGetValue(kind, out Sounding? sounding))
                {
                    ulong seed = chance.NewSeed();
                    known.Add(kind, sounding = new Sounding(heard => Players.Play(heard, instrument, note, held, new Chance(seed)), []));
                }
                sounding.Places.Add(new Place((int)(start * Wave.Rate), Math.Cos(place) * gain, Math.Sin(place) * gain, sent));
            }
            return known.Values;
        }

        // the first beat of a bar is loudest, notes between the beats are softer, and the music swells over four bars
        double Accent(ScoreNote note)
        {
            double inBar = note.At % score.BeatsInBar;
            double beatLevel = inBar < 0.01 ? 1 : Math.Abs(inBar - Math.Round(inBar)) < 0.01 ? 0 : -1.8;
            return beatLevel + 1.6 * Math.Sin(Math.PI * (note.Bar % 4 + inBar / score.BeatsInBar) / 4) - 0.8;
        }
    }

    private sealed record Sounding(Action<Played> Play, List<Place> Places);

    /// <summary>When and how loud a note is heard in each ear, and how much of it echoes in the hall.</summary>
    private readonly record struct Place(int From, double GainLeft, double GainRight, double Sent);

    /// <summary>Makes both ears equally loud. The instruments on one side often play more than those on the other.</summary>
    private static void Balance(Span<double> left, Span<double> right)
    {
        double lean = Math.Sqrt(Level(left) / Level(right));
        for (int i = 0; i < left.Length; i++)
        {
            left[i] /= lean;
            right[i] *= lean;
        }

        static double Level(ReadOnlySpan<double> samples)
        {
            double sum = 1e-12;
            foreach (double sample in samples)
            {
                sum += sample * sample;
            }
            return Math.Sqrt(sum);
        }
    }

    private static void Finish(Span<double> samples)
    {
        SweptFilter.CutLow(samples, 40);
        var air = new SweptFilter();
        for (int i = 0; i < samples.Length; i++)
        {
            air.Pass(samples[i], 3000, 0.6);
            samples[i] += 0.7 * air.High;
        }
        SweptFilter.CutHigh(samples, 12000, 0.6);
        int fade = (int)(FadeOut * Wave.Rate);
        for (int i = 0; i < fade; i++)
        {
            samples[^(i + 1)] *= Wave.Rise((double)i / fade);
        }
    }
}
