/*
 * Turns lines of text into functions that each work out one sound when called. Read splits a line
 * into its head and layers and adds one function per take; a Mix then lays the events of the
 * layers into two buffers, adds the room, filters, trims and sets the loudness. The static Play
 * picks the instrument for a single note. Random choices start from the path, so a sound comes out
 * the same each time, while its takes differ.
 */
namespace Tiv.Content.Sounds;

/// <summary>Makes sounds from recipes of the form "path group options : layer ; layer".</summary>
internal static class SoundRecipes
{
    /// <summary>
    /// The buffer length for sounds that do not loop; what would sound later than this is dropped.
    /// </summary>
    private const double LongestSound = 6;
    private const double RoomLight = 4500;
    private const double LaterTakesLower = 0.93;
    private const double PluckedGain = 1.3;

    /// <summary>The loudness and the ceiling of each group of sounds, in decibels.</summary>
    private static readonly Dictionary<string, (double Loudness, double Ceiling)> s_groups = new()
    {
        ["tap"] = (-24, -3), ["ui"] = (-23, -5), ["reward"] = (-19, -4), ["alarm"] = (-15, -2), ["swing"] = (-22, -4), ["hit"] = (-17, -2),
        ["skill"] = (-15, -2), ["voice"] = (-18, -3), ["roar"] = (-14, -2), ["talk"] = (-24, -6),
        ["foot"] = (-27, -4), ["drop"] = (-23, -5), ["bed"] = (-24, -6), ["spin"] = (-28, -10),
    };

    /// <summary>The sounds by their paths. If a sound has several versions, each path ends with a number.</summary>
    public static Dictionary<string, Func<Wave>> Read(string text)
    {
        Dictionary<string, Func<Wave>> sounds = [];
        foreach (string line in text.Split('\n').Select(static line => line.Split('#')[0].Trim()).Where(static line => line.Length > 0))
        {
            // Only a colon between spaces divides head and layers, so pairs such as "rep=3:80"
            // stay whole.
            string[] parts = line.Split(" : ", 2);
            if (parts.Length < 2)
            {
                throw new InvalidDataException($"\"{line}\" has no layers.");
            }
            string[] layers = parts[1].Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            var head = new RecipeWords(parts[0]);
            // Asking for "takes" here also marks it as known; otherwise CheckAllAsked in Mix would
            // report it.
            int takes = (int)head.Number("takes", 1);
            for (int take = 1; take <= takes; take++)
            {
                string path = takes > 1 ? FormattableString.Invariant($"{head.Plain[0]}_{take}") : head.Plain[0];
                double lower = Math.Pow(LaterTakesLower, take - 1);
                // Nothing is played yet, so mistakes within the layers only show when the function
                // is called. The takes share one head, which may then be read from several
                // threads.
                sounds.Add(path, () => new Mix(path, head, lower).Play(layers));
            }
        }
        return sounds;
    }

    /// <summary>Makes one sound by adding up its layers.</summary>
    private sealed class Mix
    {
        private readonly string _path;
        private readonly string _group;
        private readonly bool _loops;
        private readonly double _length;
        private readonly double _tune;
        private readonly double _louder;
        private readonly (double Share, double Seconds) _room;
        private readonly Chance _chance;
        private readonly Played _note = new();
        private readonly double[] _left;
        private readonly double[] _right;
        private int _end;
        private bool _rings;

        public Mix(string path, RecipeWords head, double tune)
        {
            _path = path;
            _group = head.Plain[1];
            _tune = tune;
            _loops = head.Plain.Contains("loop");
            _length = head.Seconds("len", 0);
            // The second number is in plain seconds, unlike "len", which is in thousandths.
            _room = head.Pair("room", 0, 0.6);
            _louder = head.Number("db", 0);
            head.CheckAllAsked(path);
            _chance = new Chance(Chance.Seed(path));
            // A loop needs "len", because its buffer is exactly one round long and everything
            // wraps within it.
            _left = new double[(int)((_loops ? _length : LongestSound) * Wave.Rate)];
            _right = new double[_left.Length];
        }

        private bool Wide => _group == "bed";

        public Wave Play(string[] layers)
        {
            foreach (string layer in layers)
            {
                var words = new RecipeWords(layer);
                _rings |= Rings(words);
                if (words.Plain[0] == "bed")
                {
                    LayBed(words, layer);
                }
                else
                {
                    LayEvents(words);
                }
                // Has to come after the layer is played, since keys count as asked only when an
                // instrument reads them. A "soft" in an "air" layer is reported here, because only
                // "pluck" asks for it.
                words.CheckAllAsked(_path);
            }
            if (_room.Share > 0)
            {
                // A separate copy, because Room.Answer adds to both ears while it is still reading
                // the sound.
                double[] both = [.. _left.Zip(_right, (left, right) => (left + right) / 2 * _room.Share)];
                Room.Answer(both, _left, _right, _room.Seconds, RoomLight, _loops);
                _end += (int)(_room.Seconds * Wave.Rate * 0.9);
            }
            Wave wave = Wide ? new Wave(_left, _right, _loops) : One(_left, _right);
            SweptFilter.CutLow(wave.Left, 35, _loops);
            // One passes the same array for both ears, so a mono wave is filtered only once.
            if (wave.Stereo)
            {
                SweptFilter.CutLow(wave.Right, 35, _loops);
            }
            wave = _loops ? wave : Trimmed(wave.Left);
            (double loudness, double ceiling) = s_groups[_group];
            // Comes last, because the room, the filter and the trimming all change the loudness.
            // For "ui", db=6 gives -17 with a ceiling of -2, as the ceiling rises by half; db=-6
            // gives -29 and leaves the ceiling at -5.
            Loudness.Set(wave, loudness + _louder, ceiling + Math.Max(0, _louder / 2));
            return wave;
        }

        private bool Varies => !_loops && !_rings && _group != "alarm";

        private Wave One(double[] left, double[] right)
        {
            double[] both = [.. left.Zip(right, static (a, b) => (a + b) / 2)];
            return new Wave(both, both, _loops);
        }

        private void LayBed(RecipeWords words, string layer)
        {
            double gain = Wave.Gain(words.Number("db", 0));
            for (int ear = 0; ear < 2; ear++)
            {
                // Each ear has its own seed and so its own noise, which makes the bed wide.
                double[] bed = Blown.Bed(words, _left.Length, new Chance(Chance.Seed(_path + layer) + (ulong)ear * 77));
                double[] heard = ear == 0 ? _left : _right;
                for (int i = 0; i < heard.Length; i++)
                {
                    heard[i] += bed[i] * gain;
                }
            }
        }

        private void LayEvents(RecipeWords words)
        {
            double level = words.Number("db", 0);
            double start = words.Seconds("at", 0);
            double over = words.Seconds("over", 0);
            double every = words.Seconds("every", 0);
            int count = (int)words.Number("n", 1);
            (double repeats, double gap) = words.Pair("rep", 1, 60);
            double[]? steps = words.Text("steps", "") is { Length: > 0 } text ? [.. text.Split(',').Select(RecipeWords.Read)] : null;
            double vary = words.Number("vary", count > 1 && steps == null ? 6 : 0);
            if (_loops && every > 0)
            {
                // In a loop of 4 s, every=300 gives 13 events, which are then about 308 ms apart.
                count = (int)Math.Round(_length / every);
                every = _length / count; // evenly spaced also from the last to the first, so that no seam is heard
            }
            count = steps?.Length ?? count;
            over = _loops && every == 0 && over == 0 && count > 1 ? _length : over;
            for (int k = 0; k < count; k++)
            {
                // With "every", events are regular, and in a loop slightly shaken. With "over", a
                // loop scatters them freely, while other sounds give each event its own slot in
                // order: the third of four over 1 s, with a Share of 0.5, comes at 2.5 / 4 = 0.625
                // s. With neither, they all come at the start.
                double time = start + (every > 0 ? every * k + (_loops ? _chance.Swing() * every * 0.12 : 0)
                    : over > 0 ? (_loops ? _chance.Share() : (k + _chance.Share()) / count) * over : 0);
                double gain = Wave.Gain(level - (vary > 0 ? _chance.Share() * vary : 0));
                double side = Wide ? _chance.Swing() * 0.8 : 0;
                // Instruments that ring ignore the lower tuning of later takes, so they stay in
                // tune with other sounds. Steps are semitones: 12 doubles the pitch.
                double shift = (Rings(words) ? 1 : _tune) * (steps != null ? Math.Pow(2, steps[k] / 12) : 1);
                // Each note draws from its own seed, so a change in how an instrument uses chance
                // leaves the later events alone. Another draw from _chance itself would shift them
                // all.
                ulong seed = _chance.NewSeed();
                SoundRecipes.Play(_note, words, new Chance(seed), shift);
                gain *= words.Plain[0] == "pluck" ? PluckedGain : 1;
                for (int again = 0; again < (int)repeats; again++)
                {
                    // The squares of the two gains add up to 2 for any side, so an event keeps its
                    // power wherever it is placed. The note is reused, so it must be laid before
                    // the next one is played.
                    Lay(_note.Left, (int)((time + again * gap / 1000) * Wave.Rate), gain * Math.Sqrt(1 - side), gain * Math.Sqrt(1 + side));
                }
            }
        }

        private void Lay(ReadOnlySpan<double> heard, int at, double left, double right)
        {
            for (int i = 0; i < heard.Length && (_loops || at + i < _left.Length); i++)
            {
                // A shaken first event can begin before 0, and % keeps the minus sign. In a buffer
                // of 100, place -5 becomes -5, then 95, and so lands near the end of the loop.
                int place = _loops ? ((at + i) % _left.Length + _left.Length) % _left.Length : at + i;
                _left[place] += heard[i] * left;
                _right[place] += heard[i] * right;
            }
            _end = Math.Max(_end, at + heard.Length);
        }

        /// <summary>Cuts the sound where it becomes inaudible, or fades it out at the given length.</summary>
        private Wave Trimmed(double[] heard)
        {
            double least = heard.Max(Math.Abs) * 0.0012;
            int end = Math.Min(_end, heard.Length) - 1;
            while (end > 0 && Math.Abs(heard[end]) < least)
            {
                end--;
            }
            // Leaves 10 ms after the last audible sample, and the fade takes the last 8 ms. If
            // "len" is shorter than that, it decides the end and the last quarter fades: 50 ms for
            // len=200.
            end = Math.Min(heard.Length, end + Wave.Rate / 100);
            int fade = Wave.Rate / 125;
            if (_length > 0 && _length * Wave.Rate < end)
            {
                end = (int)(_length * Wave.Rate);
                fade = end / 4;
            }
            double[] cut = heard[..end];
            for (int i = 0; i < fade && i < end; i++)
            {
                cut[end - 1 - i] *= Wave.Rise((double)i / fade);
            }
            return new Wave(cut, cut) { Varies = Varies };
        }
    }

    /// <summary>Whether the instrument is kept to the five notes in which everything is tuned.</summary>
    private static bool Rings(RecipeWords words) => words.Plain[0] is "shell" or "bar" or "bell" or "pluck";

    private static void Play(Played note, RecipeWords words, Chance chance, double shift)
    {
        string kind = words.Plain[0];
        var pitch = Sweep.Read(words.Plain[1], chance);
        // The pitch is put in tune before it is shifted, so that the steps are kept exactly and
        // not rounded to one of the five notes.
        pitch = (Rings(words) && words.Plain[1].Contains('~') ? pitch.InTune() : pitch).Shifted(shift);
        double attack = words.Seconds("a", kind == "air" ? 4 : kind == "tone" ? 3 : 0.6);
        double hold = words.Seconds("h", 0);
        double decay = words.Seconds("d", 180);
        switch (kind)
        {
            case "air" or "low" or "high":
                Blown.Noise(note, kind, pitch, words.Number("q", 1), attack, hold, decay, chance);
                break;
            case "tone":
                Blown.Tone(note, pitch, words, attack, hold, decay);
                break;
            case "drop":
                Blown.Drop(note, pitch.First, attack, hold, decay);
                break;
            case "pluck":
                // Passing decay as held as well makes the note last exactly decay, with the
                // release inside it.
                Plucked.Play(note, pitch.First, decay, words.Number("soft", 0.5), decay, chance);
                break;
            case "voice":
                Throat.Play(note, pitch, words, Math.Max(attack, 0.01), hold, decay, chance);
                break;
            // Stands after the fixed names, so those win over anything Struck knows.
            case var struck when Struck.Knows(struck):
                Struck.Play(note, struck, pitch, attack, decay, words.Number("hard", 0.5), chance);
                break;
            default:
                throw new InvalidDataException($"No sound is called \"{kind}\".");
        }
    }
}
