/*
 * Writes a piece out as a flat list of notes, timed in beats from its beginning. The constructor
 * adds the parts in the order of the form; Add first settles the voices and the bass for the
 * chords of a part, then a Player for each track turns its signs into notes. The last voices, the
 * last bass, the held chord notes and the bar count carry over between parts, so a repeated part
 * can come out with different voices.
 */
namespace Tiv.Content.Sounds;

/// <summary>A note of a score. Times and lengths are in beats.</summary>
internal sealed record ScoreNote(string Instrument, int Bar, double At, int Key, char Stroke, double Strength)
{
    /// <summary>
    /// Grows after the note is already in Notes, when a later sign or chord holds it on. It takes
    /// part in the record's equality and hash code, so a note is no good as a key while the score
    /// is being built.
    /// </summary>
    public double Length { get; set; }
}

/// <summary>A piece with all repetitions written out. The notes of each chord are chosen close to those of the chord before.</summary>
internal sealed class Score
{
    private const int LowestVoice = 52;
    private const int HighestVoice = 71;

    private readonly MusicText _music;
    private readonly Dictionary<(string, int), ScoreNote> _held = [];
    private int[]? _voices;
    private int _bass = 43;
    private int _bar;

    public Score(MusicText music, MusicPiece piece)
    {
        _music = music;
        // Has to be set before the first part is added, because Player divides the bars by it.
        BeatsInBar = piece.Words.Number("beats", 4);
        foreach (MusicPart part in piece.Form.Select(name => piece.Parts[name]))
        {
            Add(part);
        }
    }

    public List<ScoreNote> Notes { get; } = [];
    public double BeatsInBar { get; }
    public double Beats => _bar * BeatsInBar;

    private void Add(MusicPart part)
    {
        int[][] voices = new int[part.Chords.Length][];
        (int Root, int Fifth)[] basses = new (int, int)[part.Chords.Length];
        for (int i = 0; i < part.Chords.Length; i++)
        {
            int[] chord = _music.Chords[part.Chords[i]];
            voices[i] = _voices = Spread(chord, _voices);
            // Picks the root between 36 and 48 that is nearest to the last bass. From 43, a root
            // of 0 gives 48 (5 away) rather than 36 (7 away). Its fifth would be 55, which is
            // above 50 and so drops to 43. A chord without a fifth uses the octave instead. The
            // root has to be from 0 to 11, or no key is found.
            _bass = Enumerable.Range(36, 13).Where(key => key % 12 == chord[0]).MinBy(key => Math.Abs(key - _bass));
            int fifth = _bass + (chord.Contains((chord[0] + 7) % 12) ? 7 : 12);
            basses[i] = (_bass, fifth <= 50 ? fifth : fifth - 12);
        }
        foreach ((string name, string track) in part.Tracks)
        {
            string[] bars = track.Split('|', StringSplitOptions.TrimEntries);
            // One player lasts for all bars of the track, so a "-" at the start of a bar holds on
            // the note from the bar before. It cannot reach back into the part before, as a chord
            // held through _held can.
            var player = new Player(this, _music.Band[name]);
            for (int i = 0; i < part.Chords.Length; i++)
            {
                player.Play(bars[i % bars.Length], _bar + i, voices[i], basses[i]);
            }
        }
        _bar += part.Chords.Length;
    }

    /// <summary>Adds the notes of one instrument.</summary>
    private sealed class Player(Score score, Instrument instrument)
    {
        private readonly List<ScoreNote> _last = [];

        public void Play(string bar, int number, int[] voices, (int Root, int Fifth) bass)
        {
            string[] signs = bar.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // The signs share the bar evenly: with 4 beats, eight signs last half a beat each.
            double step = score.BeatsInBar / signs.Length;
            for (int k = 0; k < signs.Length; k++)
            {
                double at = number * score.BeatsInBar + k * step;
                string sign = signs[k];
                if (sign == "-")
                {
                    // Lengthens all notes struck together by the last sign. After a rest the list
                    // is empty, so the rest simply goes on.
                    _last.ForEach(note => note.Length += step);
                    continue;
                }
                _last.Clear();
                double strength = sign.EndsWith('!') ? 1.35 : 1;
                sign = sign.TrimEnd('!');
                if (sign == ".")
                {
                    continue;
                }
                if (sign == "*")
                {
                    // A chord takes the rest of the bar, and signs after it are not read. Its
                    // notes are not put into _last, so a later "-" does not lengthen them.
                    HoldChord(voices, number, at, step * (signs.Length - k));
                    return;
                }
                if (instrument.Kind == "drum")
                {
                    Add(0, sign[0]);
                    continue;
                }
                foreach (string note in sign.Split('+'))
                {
                    // Digits count the voices from 1, lowest first: "1" to "4" are the chord
                    // itself, "5" to "8" the same voices an octave higher.
                    int key = note is "R" ? bass.Root
                        : note is "V" ? bass.Fifth
                        : char.IsDigit(note[0]) ? Voice(voices, note[0] - '1')
                        : MusicText.Key(note);
                    Add(key, ' ');
                }

                void Add(int key, char stroke)
                {
                    var note = new ScoreNote(instrument.Name, number, at, key, stroke, strength) { Length = step };
                    _last.Add(note);
                    score.Notes.Add(note);
                }
            }
        }

        /// <summary>Plays a chord. Notes that the chord before has as well are held on instead of being played again.</summary>
        private void HoldChord(int[] voices, int bar, double at, double length)
        {
            foreach (int key in voices)
            {
                // The held note has to end where this chord begins, with a little room for
                // rounding. A note at beat 0 with length 4 that returns at beat 4 becomes one note
                // of length 8.
                if (score._held.TryGetValue((instrument.Name, key), out ScoreNote? held) && Math.Abs(held.At + held.Length - at) < 0.01)
                {
                    held.Length += length;
                    continue;
                }
                var note = new ScoreNote(instrument.Name, bar, at, key, ' ', 1) { Length = length };
                score._held[(instrument.Name, key)] = note;
                score.Notes.Add(note);
            }
        }

        /// <summary>The key for the numbered voice of a chord. B flat is only used in low voices; in higher ones it becomes C.</summary>
        private static int Voice(int[] voices, int number)
        {
            int key = voices[number % 4] + 12 * (number / 4);
            return key % 12 == 10 && key > 58 ? key + 2 : key;
        }
    }

    /// <summary>
    /// Chooses four voices for a chord that move as little as possible, without parallel fifths and not too close
    /// together in the bass.
    /// </summary>
    private static int[] Spread(int[] chord, int[]? last)
    {
        int[] keys = [.. Enumerable.Range(LowestVoice, HighestVoice - LowestVoice + 1)
            .Where(key => chord.Contains(key % 12) && !(key % 12 == 10 && key > 58))];
        int[] best = [];
        double least = double.MaxValue;
        for (int a = 0; a < keys.Length; a++)
        {
            for (int b = a + 1; b < keys.Length; b++)
            {
                for (int c = b + 1; c < keys.Length; c++)
                {
                    for (int d = c + 1; d < keys.Length; d++)
                    {
                        // The indexes rise, so the voices are ordered from low to high; Cost and
                        // Voice rely on that. Of equally cheap choices the first one found stays.
                        int[] voices = [keys[a], keys[b], keys[c], keys[d]];
                        double cost = Cost(voices, chord, last);
                        (best, least) = cost < least ? (voices, cost) : (best, least);
                    }
                }
            }
        }
        return best;
    }

    private static double Cost(int[] voices, int[] chord, int[]? last)
    {
        int found = voices.Select(static key => key % 12).Distinct().Count();
        // At least three different notes of the chord must be heard, or all of them if it has
        // fewer. A fourth one may be missing at a cost of 3.
        if (found < Math.Min(3, chord.Length))
        {
            return double.MaxValue;
        }
        double cost = (chord.Length - found) * 3 + (voices[1] - voices[0] < 4 ? 6 : 0);
        for (int i = 1; i < voices.Length; i++)
        {
            int gap = voices[i] - voices[i - 1];
            // The lowest gap is judged twice: 3 semitones cost 6 from the line above, while 2 cost
            // 6 + 12 = 18. Higher up, a gap that narrow costs 4.
            cost += gap < 3 ? (i < 2 ? 12 : 4) : gap > 9 ? 4 : 0;
        }
        if (last is null)
        {
            // The first chord has nothing to move from, so it is drawn towards an average key of
            // 60.
            return cost + Math.Abs(voices.Average() - 60) * 2;
        }
        for (int i = 0; i < voices.Length; i++)
        {
            cost += Math.Abs(voices[i] - last[i]) * (i == 3 ? 1.3 : 1);
            for (int j = i + 1; j < voices.Length; j++)
            {
                int now = (voices[j] - voices[i]) % 12;
                // Two voices that were a fifth or an octave apart and still are, although the
                // lower one has moved, cost 9. Going from 55 and 62 to 57 and 64 is such a case,
                // as both intervals are 7.
                cost += now == (last[j] - last[i]) % 12 && now is 0 or 7 && voices[i] != last[i] ? 9 : 0;
            }
        }
        return cost;
    }
}
