/*
 * Parses a music description line by line into chords, instruments and pieces, all held by one
 * MusicText. Read cuts off what follows a "#", skips empty lines and chooses by the first word; a
 * line without a known keyword holds tracks for the latest part. The order of lines matters: an
 * instrument comes before the tracks that name it, and a piece before its form and parts.
 */
namespace Tiv.Content.Sounds;

internal sealed record Instrument(string Name, string Kind, RecipeWords Words);

/// <summary>Some bars of a piece: the chord of each, and what every instrument plays.</summary>
internal sealed record MusicPart(string[] Chords, Dictionary<string, string> Tracks);

internal sealed record MusicPiece(string Name, RecipeWords Words, Dictionary<string, MusicPart> Parts, List<string> Form);

/// <summary>Reads the file music.txt.</summary>
internal sealed class MusicText
{
    /// <summary>
    /// Semitones above c.
    /// </summary>
    private static readonly Dictionary<char, int> s_letters = new()
    {
        ['c'] = 0, ['d'] = 2, ['e'] = 4, ['f'] = 5, ['g'] = 7, ['a'] = 9, ['b'] = 11,
    };

    public Dictionary<string, int[]> Chords { get; } = [];
    public Dictionary<string, Instrument> Band { get; } = [];
    public List<MusicPiece> Pieces { get; } = [];

    public static MusicText Read(string text)
    {
        var music = new MusicText();
        MusicPart? part = null;
        foreach (string line in text.Split('\n').Select(static line => line.Split('#')[0].Trim()).Where(static line => line.Length > 0))
        {
            string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            switch (words[0])
            {
                case "chord":
                    foreach (string chord in line["chord".Length..].Split(';'))
                    {
                        string[] notes = chord.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                        // Chord notes carry no octave, only their place from 0 to 11, unlike those
                        // given to Key.
                        music.Chords[notes[0]] = [.. notes[1..].Select(Note)];
                    }
                    break;
                case "inst":
                    music.Band[words[1]] = new Instrument(words[1], words[2], new RecipeWords(string.Join(' ', words[3..])));
                    break;
                case "music":
                    music.Pieces.Add(new MusicPiece(words[1], new RecipeWords(string.Join(' ', words[2..])), [], []));
                    break;
                case "form":
                    music.Pieces[^1].Form.AddRange(words[1..]);
                    break;
                case "part":
                    // "part b < a" takes over the chords and tracks of part a, which has to stand
                    // earlier in the same piece. Chords written after the "a" replace the old
                    // ones.
                    part = words[2] == "<" ? Like(music.Pieces[^1].Parts[words[3]], words[4..]) : new MusicPart(words[2..], []);
                    music.Pieces[^1].Parts[words[1]] = part;
                    break;
                default:
                    music.AddTracks(part ?? throw new InvalidDataException($"\"{line}\" belongs to no part."), line);
                    break;
            }
        }
        return music;
    }

    /// <summary>The number of the piano key for a note such as "bb4".</summary>
    public static int Key(string note) => s_letters[note[0]] - (note.Length > 2 && note[1] == 'b' ? 1 : 0) + 12 * (note[^1] - '0' + 1);

    /// <summary>
    /// Adding 12 before the remainder keeps "cb" in range: 0 - 1 + 12 = 11.
    /// </summary>
    private static int Note(string name) => (s_letters[name[0]] - (name.Length > 1 && name[1] == 'b' ? 1 : 0) + 12) % 12;

    /// <summary>
    /// The tracks are copied, so that lines added to the new part leave the other part as it was.
    /// </summary>
    private static MusicPart Like(MusicPart other, string[] chords) =>
        new(chords.Length > 0 ? chords : other.Chords, new Dictionary<string, string>(other.Tracks));

    private void AddTracks(MusicPart part, string line)
    {
        foreach (string track in line.Split(';', StringSplitOptions.TrimEntries))
        {
            string name = track.Split(' ')[0];
            // A name that already has a track gets the new one instead, which is how a part made
            // with "<" varies its model.
            part.Tracks[name] = Band.ContainsKey(name)
                ? track[name.Length..].Trim()
                : throw new InvalidDataException($"Nobody plays \"{name}\".");
        }
    }
}
