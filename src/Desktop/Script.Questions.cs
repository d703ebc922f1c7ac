using System.Numerics;
using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// One question, asked of every window in every state that a few presses lead to: does it still say what is true, and does
/// it leave alone what is the player's?
/// </summary>
internal sealed partial class Script
{
    private const float Second = 1.1f;
    private const int ToldDifferences = 6;
    private const int Deepest = 3;
    private const int MostChoices = 5;

    /// <summary>After a lost line everything is learned anew.</summary>
    private const float UntilTold = 5;

    /// <summary>Whatever would take something is refused: the same presses lead to the same state again.</summary>
    private bool _inVain;
    private bool _presses;

    /// <summary>Where each question is asked.</summary>
    private uint _map;

    /// <summary>What was asked for in vain.</summary>
    private readonly List<string> _deals = [];

    /// <summary>What leads to a state, so that it can be reached again.</summary>
    /// <param name="Chosen">Things were chosen on the way: they aren't used up before the question is asked.</param>
    private sealed record State(Door Door, string[] Presses, bool Chosen = false)
    {
        public override string ToString() => string.Join(" > ", [$"{Door}", .. Presses.Select(static path => path[(path.LastIndexOf('/') + 1)..])]);
    }

    /// <summary>What a part of the screen says, from top to bottom where several have the same name.</summary>
    private sealed class Sight : Dictionary<string, List<string>>
    {
        public string this[string part, string none] => TryGetValue(part, out List<string>? says) ? string.Join(", ", says) : none;
    }

    /// <summary>False when a window that was held open while something happened says something else than one opened now.</summary>
    private bool Held(string words) => Ask(words, (state, news) =>
    {
        bool tells = Happen(news);
        Sight first = See(), held = SeeLater();
        if (!tells || held.Count == 0 || !Reach(state)) // something covers it all
        {
            return null;
        }
        Sight opened = See(), later = SeeLater();
        string[] differ = [.. Differing(held, later).Where(part => !IsOlder(held[part, ""], later[part, ""]))];
        if (differ.Length == 0 || !Reach(state))
        {
            return null;
        }
        Sight again = SeeLater(); // what is never the same was drawn by lot, or goes out once it was seen
        return Tell(differ.Where(part => later[part, ""] == again[part, ""] && (first[part, ""] == held[part, ""] || opened[part, ""] == later[part, ""])), held, later);
    });

    /// <summary>False when news that are about something else change what is shown, typed, chosen or scrolled to.</summary>
    private bool Undisturbed(string words) => Ask(words, (_, news) =>
    {
        Scroll();
        Sight before = See(), waited = SeeLater();
        string[] clocks = Differing(before, waited);
        Happen(news);
        Sight after = SeeLater();
        return Tell(Differing(waited, after).Except(clocks), waited, after);
    });

    /// <summary>False when somebody who is interrupted finds anything in the way afterwards.</summary>
    private bool Interrupted(string words) => Ask(words, (_, news) =>
    {
        HashSet<UI_UID> open = [.. WindowTable.Opened.Where(CUIManager.s_Instance.IsVisible)];
        Happen(news);
        Pass(8);
        bool goesOn = open.Any(static uid => WindowTable.FillsScreen(uid) && CUIManager.s_Instance.IsVisible(uid)); // and its question with it
        string left = CLoading.Circle ? "a waiting sign"
            : CMessageBox.isVisible && !goesOn ? $"a box: {string.Join(' ', CUIResources.s_Instance.Node.ActiveBelow<Label>().Select(static label => label.Text))}"
            : !IsInWorld ? "no way back" : "";
        UI_UID[] come = [.. WindowTable.Opened.Where(uid => CUIManager.s_Instance.IsVisible(uid) && !open.Contains(uid)
            && uid > UI_UID.CanNotMove && CUIManager.s_Instance.GetWindow(uid) is { UseEscape: true })]; // others lead on by their own button
        if (Shown("DeathPopup") is { } fallen && fallen.GetBelow<UIButton>() is { } getUp)
        {
            left += IsOnTop(getUp.Node, MiddleOf(getUp)) ? "" : $" {UIPointers.TopAt(MiddleOf(getUp))?.Path} over \"Get up\"";
        }
        return left.Length + come.Length > 0 ? $"{left} {string.Join(", ", come)}" : null;
    }, buttons: true);

    /// <summary>False when somebody who looks at something half way down a list, and goes back, doesn't find the page as they left it.</summary>
    private bool Returns(string words) => Ask(words, (state, _) =>
    {
        if (state.Presses.Length == 0 || !Reach(state, but: 1))
        {
            return null;
        }
        Scroll();
        Pass(Moment);
        if (Front is not { } window || InReach(window).FirstOrDefault(control => Kind(control) == Kind(state.Presses[^1])) is not { } way)
        {
            return null;
        }
        Sight before = See(), left = SeeLater();
        PressCalmly(way);
        Settle();
        string? difference = null;
        bool opened = CMessageBox.isVisible || Front != window || (way.Node.Active && !IsOnTop(way.Node, MiddleOf(way)));
        for (int tries = 0; opened && tries < Ways && IsInWorld && Front != null; tries++)
        {
            PressKey(nameof(Key.Escape));
            Settle();
            Pass(Moment);
            if (SeeLater() is var found && window.IsVisible && Front == window && !CMessageBox.isVisible)
            {
                difference = Tell(Differing(left, found).Except(Differing(before, left)), left, found);
                opened = difference != null; // there may be one more thing to close
            }
        }
        return difference; // another page leads back to the world alone
    }, buttons: true, chooses: true);

    /// <summary>False when a window says something else a moment after it was first seen.</summary>
    private bool Whole(string words)
    {
        bool good = true;
        foreach (Door door in Doors(words.Split(' ', StringSplitOptions.RemoveEmptyEntries)))
        {
            Leave(UI_UID.None);
            GoBack();
            Approach(door);
            CUIManager.s_Instance.CallAfter(0, () => Open(door)); // within a frame, as a tap does
            do
            {
                Frame();
            }
            while (AnsweredPage.IsAwaited);
            Sight first = See();
            Pass(Moment);
            Sight later = See();
            string[] grown = [.. Differing(first, later).Where(part => !part.Contains("/Rail/", StringComparison.Ordinal) && !IsOlder(first[part, ""], later[part, ""]))];
            good &= Tell(grown, first, later) is not { } difference || Complain($"{door} wasn't whole: {difference}");
        }
        return good;
    }

    /// <summary>False when something doesn't fit once all numbers are larger.</summary>
    private bool Grown(string words) => Ask(words, (_, _) => _misfits.LookAhead() is { Length: > 0 } misfits ? $"\n  {string.Join("\n  ", misfits)}" : null);

    /// <summary>Asks it in all states of the windows that are named after a slash, or of all; what happens comes before it.</summary>
    private bool Ask(string words, Func<State, string, string?> question, bool buttons = false, bool chooses = false)
    {
        string[] parts = words.Split('/', StringSplitOptions.TrimEntries);
        int asked = 0;
        _map = CMapManager.s_Instance.MapID;
        float step = _stepLength;
        _stepLength = 0.1f; // most of it is waiting
        CConnector.Sent.Add(Refuse);
        var found = new HashSet<string>();
        foreach (Door door in Doors(parts.Length > 1 ? parts[1].Split(' ') : []))
        {
            int before = asked;
            foreach (State state in StatesOf(door, buttons, chooses))
            {
                asked++;
                string? difference = question(state, parts[0]);
                if (difference != null && !(chooses && IsUsedUp(state)))
                {
                    difference = chooses || Reach(state) ? question(state, parts[0]) : null; // what comes only once is chance, or seen with the first look
                }
                if (difference != null && found.Add(difference))
                {
                    Complain($"{state}, {parts[0]}: {difference}");
                }
            }
            Console.WriteLine($"{door}: {asked - before} states");
            Leave(UI_UID.None);
        }
        CConnector.Sent.Remove(Refuse);
        _stepLength = step;
        Console.WriteLine($"{asked} states, {found.Count} findings");
        return found.Count == 0;

        void Refuse(int request)
        {
            if (_presses && _inVain && CNetHandler.s_Instance.FindDeal(request) is { } deal)
            {
                _deals.Add($"{deal}");
                _services?.Answers.Run($"refuse {request}");
            }
        }
    }

    /// <summary>What its last press asked for can't be had again, such as a reward.</summary>
    private bool IsUsedUp(State state) => !Reach(state, but: 1) || Reachable(state.Presses[^1]) == null;

    /// <summary>As it opens, then with each of its tabs and the first thing of each list, or each of its buttons.</summary>
    /// <param name="chooses">Each button of each tab, also once everything is chosen that can be.</param>
    private IEnumerable<State> StatesOf(Door door, bool buttons, bool chooses)
    {
        Queue<State> waiting = new([new State(door, [])]);
        HashSet<string> seen = [];
        while (waiting.TryDequeue(out State? state))
        {
            _inVain = !buttons || chooses;
            if (!Reach(state) || (state.Presses.Length == 0 && !Reach(state))) // what is only shown once has gone by then
            {
                continue;
            }
            if (state.Presses.Length < Deepest && Front is { } window && (state.Presses.Length == 0 || window.UID == door.Window || (chooses && !WindowTable.FillsScreen(window.UID))))
            {
                IEnumerable<Component> tried = buttons ? InReach(window)
                    : InReach(window).DistinctBy(static control => LeadsToPage(control) ? control.Node.Path : Kind(control));
                foreach (string path in tried.Where(LeadsOn).Select(static control => control.Node.Path).ToArray())
                {
                    if (seen.Add(path))
                    {
                        waiting.Enqueue(state with { Presses = [.. state.Presses, path] });
                    }
                }
                if (chooses)
                {
                    Choose(state, window, seen).ForEach(waiting.Enqueue);
                }
            }
            yield return state;
            if (!buttons && state.Presses.Length < Deepest)
            {
                Opening(state, seen).ForEach(waiting.Enqueue);
            }
        }

        bool LeadsOn(Component control) => LeadsToPage(control) ? control is not Toggle { On: true } && (!buttons || chooses) : buttons ? control is Button : RowOf(control) != null;
    }

    /// <summary>With each button that opens something in the window or above it: a filter, a list to choose from, a question for a text.</summary>
    private List<State> Opening(State state, HashSet<string> seen)
    {
        List<State> opened = [];
        string[] buttons = !Reach(state) || Front is not { } window ? []
            : [.. InReach(window).Where(control => control is Button && !LeadsToPage(control) && seen.Add(Kind(control))).Select(static button => button.Node.Path)];
        foreach (string path in buttons)
        {
            if (Reach(state) && Front is { } below && Reachable(path) is { } button)
            {
                HashSet<string> before = [.. InReach(below).Select(Kind)];
                PressCalmly(button);
                Settle();
                if (Front is { } above && (above == below || !WindowTable.FillsScreen(above.UID)) && InReach(above).Any(control => !before.Contains(Kind(control))))
                {
                    opened.Add(state with { Presses = [.. state.Presses, path] });
                }
            }
        }
        return opened;
    }

    private static bool LeadsToPage(Component control) => control is Toggle { Group: not null } || control.Node.Get<CUIInvenTabCtrl>() != null;

    /// <summary>Chooses the first things of each kind and ticks what can be ticked. Tells what presses each button that this has lit, and in the end all others.</summary>
    private List<State> Choose(State state, CUIWindow window, HashSet<string> seen)
    {
        List<State> lit = [];
        List<(string Kind, long Thing)> chosen = [];
        while (chosen.Count < MostChoices && Front == window && Next() is { } next)
        {
            chosen.Add(Choice(next));
            state = new State(state.Door, [.. state.Presses, next.Node.Path], Chosen: true);
            PressCalmly(next);
            Settle();
            Note("");
        }
        if (chosen.Count > 0)
        {
            Note(" once all is chosen");
        }
        for (int i = 0; i < lit.Count; i++)
        {
            if (window.Node.ActiveBelow<Button>().Any(button => !button.Usable && !seen.Contains(button.Node.Path))
                && Reach(lit[i]) && Front == window && !CMessageBox.isVisible)
            {
                state = lit[i] with { Chosen = true };
                Note(""); // some buttons only prepare what another one does, such as "Max"
            }
        }
        return lit;

        Component? Next() => InReach(window).Where(one => IsChoice(one) && !chosen.Contains(Choice(one)))
            .OrderBy(one => chosen.Count(other => other.Kind == Choice(one).Kind)).ThenBy(static one => -MathF.Round(MiddleOf(one).Y)).ThenBy(static one => MiddleOf(one).X).FirstOrDefault();

        void Note(string when) => lit.AddRange((Front is { } open ? InReach(open) : [])
            .Where(control => control is Button && seen.Add(control.Node.Path + when)).Select(button => state with { Presses = [.. state.Presses, button.Node.Path] }));
    }

    private static bool IsChoice(Component one) => one is Toggle { Group: null, On: false } or CUISlotBase { ItemIndex: > 0 } || (one is Toggle { On: false } && RowOf(one) != null);

    /// <summary>A weapon and a scroll are of two kinds.</summary>
    private static (string Kind, long Thing) Choice(Component one) =>
        one is CUISlotBase slot ? ($"{CGameTable.ItemData.GetValue(slot.ItemIndex)?.Item_Type}", slot.StandsFor) : (one.Node.Path, 0);

    /// <summary>The whole row of a list that it belongs to; a thing in the bag is one itself.</summary>
    private static Node? RowOf(Component part) => Engine.Sight.RowOf(part.Node) ?? (part is CUISlotBase { ItemIndex: > 0 } ? part.Node : null);

    /// <param name="but">So many of the last presses are left out.</param>
    /// <param name="steps">Gets what was seen before each press.</param>
    private bool Reach(State state, int but = 0, List<Sight>? steps = null)
    {
        MendLine();
        Leave(UI_UID.None);
        GoBack();
        if (IsInWorld && !Until(static () => CNetHandler.s_Instance.IsConnected))
        {
            throw new InvalidOperationException($"Nobody answers any more before {state}: what was pressed there has ended the game.");
        }
        CUIInven.NewItemList.Clear(); // with new things the bag would begin on another page
        if ((!IsInWorld && !Enter("")) || Look(state.Door) is not { UseEscape: true })
        {
            CUIManager.s_Instance.CloseWindow(state.Door.Window);
            return false;
        }
        Settle();
        foreach (string path in state.Presses.SkipLast(but))
        {
            if (Reachable(path) is not { } next)
            {
                return false;
            }
            steps?.Add(SeeLater());
            PressCalmly(next);
            Settle();
        }
        Pass(Second);
        return true;
    }

    /// <summary>After a fall, or the end of a fight, by the button that leads on; and home from wherever a press has led to.</summary>
    private void GoBack()
    {
        for (int tries = 0; tries < Ways && CUIManager.HasInstance && WaysOn().FirstOrDefault() is { } wayOn; tries++)
        {
            Until(() => wayOn.Usable || !wayOn.Node.Active);
            Press(wayOn);
            Pass(2);
            Until(static () => !CLoading.Background && !CSceneLoadManager.s_blLoading);
        }
        if (IsInWorld && CMapManager.s_Instance.MapID != _map)
        {
            Happen($"move {_map}");
            Until(static () => !CLoading.Background && !CSceneLoadManager.s_blLoading);
        }
    }

    private static IEnumerable<UIButton> WaysOn() => WindowTable.Opened.Where(CUIManager.s_Instance.IsVisible).Select(CUIManager.s_Instance.GetWindow)
        .Where(static window => window is { UseEscape: false }).SelectMany(static window => window!.Node.ActiveBelow<UIButton>()).Where(static way => IsOnTop(way.Node, MiddleOf(way)));

    /// <summary>What one looks at: the question for a text, else the window on top.</summary>
    private static CUIWindow? Front => CUIResources.s_Instance.SearchMessageBox is { IsVisible: true } question ? question : CUIManager.s_Instance.GetCurrentWindow;

    private static Component? Reachable(string path) => Front is { } window ? InReach(window).FirstOrDefault(control => control.Node.Path == path) : null;

    /// <summary>Once it can have been read.</summary>
    private void PressCalmly(Component next)
    {
        _place = MiddleOf(next);
        Touch(InputKind.TouchMove, _place);
        Until(() => UIPointers.TopAt(_place) is not { } top || UIPointers.TakesTap(top));
        _presses = next is not Toggle { Group: not null }; // a tab only asks for its page
        PressThere(0);
        Touch(InputKind.TouchMove, Vector2.Zero); // what lights up under the pointer says nothing
        Pass(Moment);
        _presses = false;
    }

    /// <summary>Several things at once are parted by semicolons; "wait" lets so many seconds pass.</summary>
    private bool Happen(string news)
    {
        foreach (string deed in news.Split(';', StringSplitOptions.TrimEntries))
        {
            if (deed.StartsWith("wait ", StringComparison.Ordinal))
            {
                Pass(Number(deed[5..]));
            }
            else if (_services?.Answers.Run(deed) != true)
            {
                throw new InvalidDataException($"The local world knows no \"{deed}\".");
            }
        }
        Pass(Moment);
        Settle();
        Pass(Second);
        return true;
    }

    private Sight SeeLater()
    {
        Pass(Second);
        return See();
    }

    /// <summary>Words, pictures and switches of the window on top, and of the full window that it covers.</summary>
    private static Sight See()
    {
        var look = new Sight();
        foreach (CUIWindow? window in new[] { CUIManager.s_Instance.GetWindow(CUIManager.s_Instance.VisibleFullWindow), Front }.Distinct())
        {
            if (window is { IsVisible: true, UseEscape: true })
            {
                See(window.Node, look);
            }
        }
        return look;
    }

    private static Sight See(Node node)
    {
        var look = new Sight();
        See(node, look);
        return look;
    }

    private static void See(Node node, Sight look)
    {
        foreach (Component component in node.Components)
        {
            string? says = component switch
            {
                Label label => $"\"{label.Text}\" {Tone(label.Color)}",
                TexturePicture picture => $"{picture.Texture != null} {Tone(picture.Color)}",
                Picture { Sprite: { } sprite } picture => $"{sprite.Name} {picture.Fill:F1} {Tone(picture.Color)}",
                TextInput input => $"\"{input.Value}\"",
                Toggle toggle => toggle.On ? "on" : "off",
                Control control => control.Usable ? "usable" : "grey",
                ScrollArea area => $"scrolled {area.Place.Y:F1}",
                _ => null,
            };
            if (says != null)
            {
                string part = $"{Numbers().Replace(node.Path, "#")} {component.GetType().Name}";
                look.TryAdd(part, []);
                if (component is not Picture || look[part].LastOrDefault() != says) // lists keep some empty places out of view
                {
                    look[part].Add(says);
                }
            }
        }
        IEnumerable<Node> all = Enumerable.Range(0, node.ChildCount).Select(node.Child)
            .Where(static below => below is { ActiveSelf: true, Name: not "Caret" } && !below.Name.EndsWith("Hover", StringComparison.OrdinalIgnoreCase));
        bool isList = node.Parent?.Get<IRowSource>() != null; // rows are used again in any order
        foreach (Node below in isList ? all.OrderBy(Place) : all)
        {
            See(below, look);
        }

        static (float, float) Place(Node row) =>
            row.Get<UIBox>() is { } box ? (-MathF.Round(box.ScreenMiddle.Y), MathF.Round(box.ScreenMiddle.X)) : default;
    }

    private static string Tone(Engine.Color color) => $"#{(int)(color.R * 15):x}{(int)(color.G * 15):x}{(int)(color.B * 15):x}{(int)(color.A * 15):x}";

    /// <summary>The same a moment ago: a minute has gone by, or what was new has been seen.</summary>
    private static bool IsOlder(string one, string other) =>
        (one.Length > other.Length && Unseen().Replace(one, "").Trim(Parting) == Unseen().Replace(other, "").Trim(Parting))
        || (Times().IsMatch(one) && Numbers().Replace(one, "#") == Numbers().Replace(other, "#")
            && Numbers().Matches(one).Zip(Numbers().Matches(other), static (was, now) => Math.Abs(Number(was.Value) - Number(now.Value))).All(static apart => apart is 0 or 1 or 59));

    private static readonly char[] Parting = [',', ' '];

    /// <summary>Goes out with the first look.</summary>
    [GeneratedRegex(@"(, )?(slot\.new|badge) [^,]*")]
    private static partial Regex Unseen();

    [GeneratedRegex(@"\d[mhd]\b|\d:\d\d")]
    private static partial Regex Times();

    [GeneratedRegex(@"((less than|under) )?(\d+[dhms]\b ?)+|\d+(:\d\d)+")]
    private static partial Regex Clocks();

    private static string[] Differing(Sight one, Sight other) => [.. one.Keys.Union(other.Keys).Where(part => one[part, ""] != other[part, ""])];

    private static string? Tell(IEnumerable<string> parts, Sight one, Sight other)
    {
        string[] told = [.. parts.Take(ToldDifferences).Select(part => $"\n  {part[(part.IndexOf('/') + 1)..]} said {Short(one[part, "nothing"])}, and now {Short(other[part, "nothing"])}")];
        return told.Length == 0 ? null : string.Join("", told);
    }

    private static string Short(string text) => text.Length > 160 ? text[..160] + "…" : text;

    /// <summary>Half way down whatever can be scrolled.</summary>
    private static void Scroll()
    {
        foreach (ScrollArea area in ScrollAreas())
        {
            area.Place = new Vector2(0.5f);
        }
    }

    private static IEnumerable<ScrollArea> ScrollAreas() => Front?.Node.ActiveBelow<ScrollArea>() ?? [];
}
