/*
 * Turns text files of movements into clips for a body. The constructor reads every .txt file of
 * the folder once; Read starts a Movement at each heading and gives it the curve and event lines
 * that follow. Make lays the movements of the chosen files over one another by name and hands them
 * to ClipMaker with a common stance. Parsed movements serve later calls of Make too, so merging
 * builds new ones instead of changing them.
 */
using System.Globalization;

namespace Tiv.Content.Figures;

/// <summary>Reads the files in content/movements. The README of content explains their format.</summary>
internal sealed class Movements
{
    private readonly Dictionary<string, List<Movement>> _files = [];
    private readonly Dictionary<string, string> _texts = [];

    public Movements(string sources)
    {
        foreach (string path in Directory.EnumerateFiles(Path.Combine(sources, "movements"), "*.txt"))
        {
            string[] lines = File.ReadAllLines(path);
            _files[Path.GetFileNameWithoutExtension(path)] = Read(Path.GetFileName(path), lines);
            _texts[Path.GetFileNameWithoutExtension(path)] = string.Join('\n', lines);
        }
    }

    public string Text(string[] files) => string.Concat(files.Select(file => _texts[file]));

    /// <summary>
    /// Makes the clips of several files. If a later file has a movement of the same name, it changes only the curves
    /// that it contains.
    /// </summary>
    public ClipData[] Make(Body body, params string[] files)
    {
        Dictionary<string, Movement> all = [];
        // The order of the files decides: a movement whose name came before, even in the same
        // file, is laid over the earlier one.
        foreach ((string file, Movement movement) in files.SelectMany(file => _files[file], static (file, movement) => (file, movement)))
        {
            // Checked before merging, while the file and line of the wrong name are still known.
            if (movement.Led.FirstOrDefault(led => !body.CanLead(led)) is { } unknown)
            {
                throw new SourceFault(file + ".txt", movement.Line, $"{movement.Name} leads {unknown}, which the figure doesn't have");
            }
            all[movement.Name] = all.TryGetValue(movement.Name, out Movement? general) ? movement.Over(general) : movement;
        }
        // Without either stance the indexer throws KeyNotFoundException.
        Movement stance = all.GetValueOrDefault("Stand_Battle") ?? all["Stand"];
        return [.. all.Values.Select(movement => new ClipMaker(body, movement, stance).Make())];
    }

    private static List<Movement> Read(string file, string[] lines)
    {
        List<Movement> movements = [];
        for (int at = 0; at < lines.Length; at++)
        {
            string line = SourceText.WithoutComment(lines[at]).Trim();
            try
            {
                if (line.StartsWith('['))
                {
                    string[] head = line.Trim('[', ']').Split(' ');
                    // "[Run .62 loop]" gives Run, .62 seconds and a loop; any third word makes it
                    // loop.
                    movements.Add(new Movement(head[0], Numbers.One(head[1]), head.Length > 2) { Line = at + 1 });
                }
                else if (line.Length > 0)
                {
                    int colon = line.IndexOf(':', StringComparison.Ordinal);
                    // The line belongs to the latest heading. With no heading yet, or no colon,
                    // this throws ArgumentOutOfRangeException, which is reported below with its
                    // line.
                    movements[^1].Add(line[..colon], line[(colon + 1)..]);
                }
            }
            catch (Exception fault) when (fault is FormatException or ArgumentOutOfRangeException or IndexOutOfRangeException)
            {
                throw new SourceFault(file, at + 1, "it is neither \"[name seconds loop]\" nor \"what: time numbers; time numbers\"");
            }
        }
        return movements;
    }
}

/// <summary>One movement: a curve for each bone or limb that moves, and the events that happen meanwhile.</summary>
internal sealed class Movement(string name, float length, bool loops)
{
    private readonly Dictionary<string, Curve> _curves = [];
    private readonly List<ClipEvent> _events = [];

    /// <summary>The line of the file in which it begins.</summary>
    public int Line { get; init; }
    public string Name => name;
    public float Length => length;
    public bool Loops => loops;
    /// <summary>
    /// Times are stored as shares of the length: .5 of .8 seconds becomes .4 seconds. Thus Over can
    /// hand events to a movement of another length.
    /// </summary>
    public ClipEvent[] Events => [.. _events.Select(moment => moment with { Time = moment.Time * length })];

    public IEnumerable<string> Led => _curves.Keys;
    public Curve? this[string led] => _curves.GetValueOrDefault(led);

    public void Add(string led, string keys)
    {
        if (led.StartsWith("at ", StringComparison.Ordinal))
        {
            // Splits only at the first space, so the argument may contain spaces itself.
            string[] call = keys.Trim().Split(' ', 2);
            _events.Add(new ClipEvent(Numbers.One(led[3..]), call[0], call.ElementAtOrDefault(1) ?? ""));
            return;
        }
        var curve = new Curve(keys, loops);
        // "Bip01 * Calf" is stored for L and R with one shared Curve; a name without a star is
        // stored once, unchanged.
        foreach (string side in led.Contains('*', StringComparison.Ordinal) ? ["L", "R"] : new[] { "" })
        {
            _curves[led.Replace("*", side, StringComparison.Ordinal)] = curve;
        }
    }

    /// <summary>
    /// Name, length and loop are this movement's own. Its events, if it has any, replace all the
    /// general ones; its curves replace them one by one, because they are written last.
    /// </summary>
    public Movement Over(Movement general)
    {
        var both = new Movement(name, length, loops);
        both._events.AddRange(_events.Count > 0 ? _events : general._events);
        foreach ((string led, Curve curve) in general._curves.Concat(_curves))
        {
            both._curves[led] = curve;
        }
        return both;
    }
}

/// <summary>Reads numbers in the format of the recipes.</summary>
internal static class Numbers
{
    /// <summary>
    /// A point is the decimal sign whatever the system's language, as the comma separates numbers.
    /// </summary>
    public static float One(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    public static float[] Many(string text) => [.. text.Split(',').Select(One)];

    public static Vector3 Vector(string text)
    {
        float[] parts = Many(text);
        return new Vector3(parts[0], parts[1], parts[2]);
    }
}
