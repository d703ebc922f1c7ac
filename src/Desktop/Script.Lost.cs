using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// Plays two games that begin alike and presses the same buttons in both. In one the answers are heard, in the other they are lost.
/// What the games show and know afterwards may not differ, as otherwise a player would miss what only the answer told.
/// </summary>
internal sealed partial class Script
{
    private const string Heard = "heard";
    private const string OutcomesFile = "deals.json";

    /// <summary>In seconds. Both games take this time for each button, so that their clocks stay together.</summary>
    private const float DealTime = 25;

    /// <summary>What has come of a button that may have cost something.</summary>
    /// <param name="Request">The number of the request that the button sent.</param>
    /// <param name="Way">The presses that lead to the button and how often it was pressed before, to find the same in the other game.</param>
    /// <param name="Shows">What each part of the open windows shows: afterwards, and then on the way to the same button once more.</param>
    /// <param name="Knows">The data of the client by their names.</param>
    /// <param name="Says">The boxes that told the player something.</param>
    private sealed record Outcome(string Button, int Request, string[] Way,
        Dictionary<string, string>[] Shows, Dictionary<string, string[]> Knows, string[] Says);

    /// <summary>
    /// Plays the whole script in two further games, in which <see cref="WriteDeals"/> stands for each line like this one, and
    /// compares what they wrote.
    /// </summary>
    private bool Lost()
    {
        string[] lines = File.ReadAllLines(file);
        string since = DateTimeOffset.UtcNow.ToString("yyyy-MM-ddTHH:mmZ", CultureInfo.InvariantCulture);
        string[] faults = [Heard, "loseafter"];
        string[] folders = [.. faults.Select(static fault => Directory.CreateTempSubdirectory($"tiv-{fault}-").FullName)];
        Process[] games = [.. faults.Zip(folders, (fault, folder) =>
        {
            string script = Path.Combine(folder, "script.txt");
            File.WriteAllLines(script, lines.Select(line => LostWord().Replace(line, $"deals {fault}")));
            string[] options = [.. OwnOptions(), "--run", script, "--data", Path.Combine(folder, "data"), "--since", since];
            return Process.Start(new ProcessStartInfo(Environment.ProcessPath!, options) { WorkingDirectory = folder })!;
        })];
        Array.ForEach(games, static game => game.WaitForExit());
        bool played = Array.TrueForAll(games, static game => game.ExitCode == 0);
        Array.ForEach(games, static game => game.Dispose());
        Outcome[][] outcomes = [.. folders.Select(static folder => ReadOutcomes(folder).ToArray())];
        bool same = Compare(outcomes[0], outcomes[1]);
        if (!played)
        {
            return Complain($"One of the games didn't come to its end: {string.Join(", ", folders)}");
        }
        Array.ForEach(folders, static folder => Directory.Delete(folder, recursive: true));
        return same;
    }

    private static List<Outcome> ReadOutcomes(string folder) =>
        Path.Combine(folder, OutcomesFile) is var written && File.Exists(written)
            ? JsonSerializer.Deserialize<List<Outcome>>(File.ReadAllText(written))!
            : [];

    /// <summary>The options with which this game was started, without those that each game needs for itself.</summary>
    private static IEnumerable<string> OwnOptions()
    {
        string[] all = Environment.GetCommandLineArgs()[1..];
        for (int at = 0; at < all.Length; at++)
        {
            if (all[at] is "--run" or "--data" or "--since")
            {
                at++;
            }
            else
            {
                yield return all[at];
            }
        }
    }

    private static bool Compare(Outcome[] heard, Outcome[] lost)
    {
        HashSet<string> found = [];
        int compared = 0, findings = 0;
        foreach (Outcome unheard in lost)
        {
            Console.WriteLine($"{unheard.Button} ({unheard.Request}): {string.Join(" ", unheard.Says).ReplaceLineEndings(" ")}");
            List<string> differences = unheard.Says.Length > 0 ? [] : ["nobody says what has come of it"];
            if (Array.Find(heard, other => other.Way.SequenceEqual(unheard.Way)) is { } answered)
            {
                compared++;
                differences.AddRange(Differences(unheard, answered));
            }
            string[] news = [.. differences.Where(found.Add).Take(ToldDifferences)];
            if (news.Length > 0)
            {
                findings++;
                Complain($"{unheard.Button}:\n  {string.Join("\n  ", news)}");
            }
        }
        Console.WriteLine($"{compared} deals in both games, {findings} findings");
        return findings == 0;
    }

    private static IEnumerable<string> Differences(Outcome unheard, Outcome answered)
    {
        string[] left = [.. unheard.Shows[0].Keys
            .Where(part => part.EndsWith(nameof(UIButton), StringComparison.Ordinal) && !answered.Shows[0].ContainsKey(part))
            .Select(static part => part[(part.LastIndexOf('/') + 1)..])];
        if (left.Length > 0)
        {
            yield return $"{string.Join(", ", left)} can still be seen, though the answer takes it away";
        }
        foreach ((string part, string shows) in unheard.Shows[0])
        {
            // what was chosen is chosen no more, as in a window that is opened anew
            string[] right = [.. answered.Shows.Select(look => look.GetValueOrDefault(part)).OfType<string>()];
            if (right.Length > 0 && !Array.Exists(right, other => IsSame(other, shows)))
            {
                yield return $"{part} shows {Short(shows)}, and with the answer {Short(right[0])}";
            }
        }
        foreach ((string name, string[] values) in unheard.Knows)
        {
            string[] right = answered.Knows.GetValueOrDefault(name, []);
            string[] lost = [.. values.Except(right)], told = [.. right.Except(values)];
            if (right.Length > 0 && values.Length > 0 && lost.Length + told.Length > 0)
            {
                yield return $"{name} is {Short(string.Join(", ", lost))}, and with the answer {Short(string.Join(", ", told))}";
            }
        }
    }

    /// <summary>
    /// Presses every button that may cost something, or only the given one, and adds to a file of the present folder what has
    /// come of it.
    /// </summary>
    private bool WriteDeals(string words)
    {
        List<Outcome> all = ReadOutcomes("");
        List<string> said = [];
        CNetHandler.s_Instance.Boxed.Add(Hear);
        CConnector.Sent.Add(Spoil);
        string[] parts = words.Split(' ', 2, StringSplitOptions.TrimEntries);
        bool good = true;
        if (parts.ElementAtOrDefault(1) is { Length: > 0 } target && target[0] != '/')
        {
            good = Spoilt(() => Press(target, 0), parts[0], target.Length, AwaitFault) || Complain($"{target} asked for nothing.");
            Note(target, [target], [SeeLater()]);
        }
        else
        {
            Ask(words, (state, fault) =>
            {
                said.Clear();
                if (PressDeal(state, fault))
                {
                    List<Sight> looks = [SeeLater()];
                    Dictionary<string, string[]> known = Known();
                    Reach(state, but: 1, looks);
                    looks.Add(SeeLater());
                    Note($"{state}", [$"{state.Door}", .. state.Presses], looks, known);
                }
                return null;
            }, buttons: true, chooses: true);
        }
        CConnector.Sent.Remove(Spoil);
        CNetHandler.s_Instance.Boxed.Remove(Hear);
        Leave(UI_UID.None);
        File.WriteAllText(OutcomesFile, JsonSerializer.Serialize(all));
        return good;

        void Hear(ServerBox box) => said.Add(box.Text);

        void Note(string button, string[] way, List<Sight> looks, Dictionary<string, string[]>? known = null) =>
            all.Add(new Outcome(button, _spoiled, [.. way, $"{all.Count(before => before.Way[..^1].SequenceEqual(way))}"],
                [.. looks.Select(static look => look.ToDictionary(static part => part.Key, static part => string.Join(", ", part.Value)))],
                known ?? Known(), [.. said]));

        Dictionary<string, string[]> Known() => KnownWords()
            .Where(static place => !Passing().IsMatch(place.Key))
            .ToDictionary(static place => place.Key, static place => place.Where(IsTold).Distinct().ToArray());
    }

    /// <summary>Presses the last button of a state. False if it sent nothing that may cost something.</summary>
    private bool PressDeal(State state, string fault) =>
        state.Presses.Length > 0
            && Reach(state, but: 1)
            && Reachable(state.Presses[^1]) is { } last
            && Spoilt(() => PressCalmly(last), fault, state.Presses.Length);

    /// <summary>Lets something happen to the first request of a press that may cost something. False if it sent none.</summary>
    /// <param name="luck">The same number brings the same luck in both games.</param>
    /// <param name="wait">Waits for a request that is sent only after a while.</param>
    private bool Spoilt(Action press, string fault, int luck, Action? wait = null)
    {
        double begun = Clock.RealNow;
        (_fault, _spared, _inVain) = (fault, 0, false);
        Luck.Repeat(luck);
        press();
        Agree(() => _fault.Length > 0);
        wait?.Invoke();
        if (_fault.Length > 0)
        {
            _fault = "";
            return false;
        }
        Settle();
        MendLine();
        Pass(UntilTold);
        Agree(static () => true);
        Pass((float)(begun + DealTime - Clock.RealNow));
        return true;
    }

    [GeneratedRegex(@"^\s*lost\b")]
    private static partial Regex LostWord();
}
