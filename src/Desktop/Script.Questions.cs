using System.Numerics;
using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// Checks all windows in every state that a few presses lead to: do they still show the truth, and do they leave alone
/// what the player has entered or selected?
/// </summary>
internal sealed partial class Script
{
    private const float Second = 1.1f;
    private const int ToldDifferences = 6;
    private const int Deepest = 3;
    private const int MostChoices = 5;

    /// <summary>In seconds: after a lost connection the client needs this time to receive everything again.</summary>
    private const float UntilTold = 5;

    /// <summary>Whether requests that would change something are refused, so that the same presses lead to the same state again.</summary>
    private bool _inVain;
    private bool _presses;

    /// <summary>The map on which the checks take place.</summary>
    private uint _map;

    /// <summary>The requests that were refused.</summary>
    private readonly List<string> _deals = [];

    /// <summary>The presses that lead to a state of a window, so that it can be reached again.</summary>
    /// <param name="Chosen">Whether things were selected on the way. They must not be used up before the check.</param>
    private sealed record State(Door Door, string[] Presses, bool Chosen = false)
    {
        public override string ToString() =>
            string.Join(" > ", [$"{Door}", .. Presses.Select(static path => path[(path.LastIndexOf('/') + 1)..])]);
    }

    /// <summary>What each part of the screen shows. If several parts have the same name, their texts are listed from top to bottom.</summary>
    private sealed class Sight : Dictionary<string, List<string>>
    {
        public string this[string part, string none] => TryGetValue(part, out List<string>? says) ? string.Join(", ", says) : none;
    }

    /// <summary>Checks that a window that stayed open during an event shows the same as one opened afterwards.</summary>
    private bool Held(string words) => Ask(words, (state, news) =>
    {
        Happen(news);
        Sight first = See(), held = SeeLater();
        if (held.Count == 0 || !Reach(state)) // something covers the whole window
        {
            return null;
        }
        TakeEffect(); // as long as the news did, so that work such as crafting has come as far
        Sight opened = See(), later = SeeLater();
        string[] differ = [.. Differing(held, later).Where(part => !IsOlder(held[part, ""], later[part, ""]))];
        if (differ.Length == 0 || !Reach(state))
        {
            return null;
        }
        TakeEffect();
        Sight again = SeeLater(); // read once more, because what differs each time is random or disappears once it was seen
        bool IsOutdated(string part) =>
            later[part, ""] == again[part, ""] && (first[part, ""] == held[part, ""] || opened[part, ""] == later[part, ""]);
        return Tell(differ.Where(IsOutdated), held, later);
    });

    /// <summary>Checks that events which don't concern a window don't change what it shows, nor what was typed, selected or scrolled to.</summary>
    private bool Undisturbed(string words) => Ask(words, (_, news) =>
    {
        Scroll();
        Sight before = See(), waited = SeeLater();
        string[] clocks = Differing(before, waited);
        Happen(news);
        Sight after = SeeLater();
        return Tell(Differing(waited, after).Except(clocks), waited, after);
    });

    /// <summary>Checks that nothing is in the player's way after an interruption.</summary>
    private bool Interrupted(string words) => Ask(words, (_, news) =>
    {
        HashSet<UI_UID> open = [.. WindowTable.Opened.Where(CUIManager.s_Instance.IsVisible)];
        Happen(news);
        Pass(8);
        // the window stays open with its question
        bool goesOn = open.Any(static uid => WindowTable.FillsScreen(uid) && CUIManager.s_Instance.IsVisible(uid));
        string WordsOfBox() =>
            string.Join(' ', CUIResources.s_Instance.Node.ActiveBelow<Label>().Select(static label => label.Text));
        string left = CLoading.Circle ? "a waiting sign"
            : CMessageBox.isVisible && !goesOn ? $"a box: {WordsOfBox()}"
            : !IsInWorld ? "no way back"
            : "";
        UI_UID[] come = [.. WindowTable.Opened.Where(uid =>
            CUIManager.s_Instance.IsVisible(uid)
                && !open.Contains(uid)
                // others are closed by their own button
                && CUIManager.s_Instance.GetWindow(uid) is { UseEscape: true })];
        if (Shown("DeathPopup") is { } fallen && fallen.GetBelow<UIButton>() is { } getUp)
        {
            left += IsOnTop(getUp.Node, MiddleOf(getUp)) ? "" : $" {UIPointers.TopAt(MiddleOf(getUp))?.Path} over \"Get up\"";
        }
        return left.Length + come.Length > 0 ? $"{left} {string.Join(", ", come)}" : null;
    }, buttons: true);

    /// <summary>Checks that a player who scrolls down, opens something and goes back finds the page unchanged.</summary>
    private bool Returns(string words) => Ask(words, (state, _) =>
    {
        if (state.Presses.Length == 0
            || state.Presses[..^1].Any(earlier => Kind(earlier) == Kind(state.Presses[^1])) // a second choice replaces the first
            || !Reach(state, but: 1))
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
                string closed = way.Node.Active ? " " : Closed(way.Node); // a menu closes with the choice
                difference = Tell(Differing(left, found)
                    .Except(Differing(before, left))
                    .Where(part => !part.StartsWith(closed, StringComparison.Ordinal)), left, found);
                opened = difference != null; // there may be one more window to close
            }
        }
        return difference; // from another page, the way back leads only to the world
    }, buttons: true, chooses: true);

    /// <summary>The path of the largest closed part that holds a node.</summary>
    private static string Closed(Node inside)
    {
        Node closed = inside;
        while (closed.Parent is { Active: false } above)
        {
            closed = above;
        }
        return Numbers().Replace(closed.Path, "#");
    }

    /// <summary>Checks that a window shows everything at once and doesn't change a moment after it has appeared.</summary>
    private bool Whole(string words)
    {
        bool good = true;
        foreach (Door door in Doors(words.Split(' ', StringSplitOptions.RemoveEmptyEntries)))
        {
            Leave(UI_UID.None);
            GoBack();
            Approach(door);
            CUIManager.s_Instance.CallAfter(0, () => Open(door)); // opened within a frame, as by a tap
            Frame();
            Until(() => CUIManager.s_Instance.IsVisible(door.Window) && !AnsweredPage.IsAwaited); // some people answer before they open it
            Frame(); // nobody sees a single frame, and only after the first one is it known how long lists are
            Sight first = See();
            Pass(Moment);
            Sight later = See();
            string[] grown = [.. Differing(first, later)
                .Where(part => !part.Contains("/Rail/", StringComparison.Ordinal) && !IsOlder(first[part, ""], later[part, ""]))];
            good &= Tell(grown, first, later) is not { } difference || Complain($"{door} wasn't whole: {difference}");
        }
        return good;
    }

    /// <summary>Checks that texts still fit if all numbers get larger.</summary>
    private bool Grown(string words) =>
        Ask(words, (_, _) => _misfits.LookAhead() is { Length: > 0 } misfits ? $"\n  {string.Join("\n  ", misfits)}" : null);

    /// <summary>
    /// Runs a check in all states of the given windows, or of all windows. The words contain the events that happen
    /// meanwhile and, after a slash, the names of the windows.
    /// </summary>
    private bool Ask(string words, Func<State, string, string?> question, bool buttons = false, bool chooses = false)
    {
        string[] parts = words.Split('/', StringSplitOptions.TrimEntries);
        int asked = 0;
        _map = CMapManager.s_Instance.MapID;
        float step = _stepLength;
        _stepLength = 0.1f; // larger steps, because most of the time is spent waiting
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
                    // checked a second time, because differences that occur only once are random or disappear once they were seen
                    difference = chooses || Reach(state) ? question(state, parts[0]) : null;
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

    /// <summary>Whether the last button of a state can't be pressed again, for example because a reward was taken.</summary>
    private bool IsUsedUp(State state) => !Reach(state, but: 1) || Reachable(state.Presses[^1]) == null;

    /// <summary>All states of a window to check: as it opens, then with each tab and the first entry of each list, or with each button.</summary>
    /// <param name="chooses">Whether to include the buttons of every tab, also after everything that can be selected has been selected.</param>
    private IEnumerable<State> StatesOf(Door door, bool buttons, bool chooses)
    {
        Queue<State> waiting = new([new State(door, [])]);
        HashSet<string> seen = [];
        while (waiting.TryDequeue(out State? state))
        {
            _inVain = !buttons || chooses;
            // tried twice, because some windows are only shown the first time
            if (!Reach(state) || (state.Presses.Length == 0 && !Reach(state)))
            {
                continue;
            }
            if (state.Presses.Length < Deepest
                && Front is { } window
                && (state.Presses.Length == 0 || window.UID == door.Window || (chooses && !WindowTable.FillsScreen(window.UID))))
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

        bool LeadsOn(Component control) =>
            LeadsToPage(control) ? control is not Toggle { On: true } && (!buttons || chooses)
            : buttons ? control is Button
            : RowOf(control) != null;
    }

    /// <summary>States with an additional part open, such as a filter, a list or an input box. Each button that opens one is pressed.</summary>
    private List<State> Opening(State state, HashSet<string> seen)
    {
        List<State> opened = [];
        string[] buttons = !Reach(state) || Front is not { } window ? []
            : [.. InReach(window)
                .Where(control => control is Button && !LeadsToPage(control) && seen.Add(Kind(control)))
                .Select(static button => button.Node.Path)];
        foreach (string path in buttons)
        {
            if (Reach(state) && Front is { } below && Reachable(path) is { } button)
            {
                HashSet<string> before = [.. InReach(below).Select(Kind)];
                PressCalmly(button);
                Settle();
                if (Front is { } above
                    && (above == below || !WindowTable.FillsScreen(above.UID))
                    && InReach(above).Any(control => !before.Contains(Kind(control))))
                {
                    opened.Add(state with { Presses = [.. state.Presses, path] });
                }
            }
        }
        return opened;
    }

    private static bool LeadsToPage(Component control) =>
        control is Toggle { Group: not null } || control.Node.Get<CUIInvenTabCtrl>() != null;

    /// <summary>
    /// Selects the first things of each kind and ticks all boxes. Returns a state for each button that becomes usable
    /// on the way, and for all buttons at the end.
    /// </summary>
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
                Note(""); // some buttons only prepare another one, such as "Max"
            }
        }
        return lit;

        Component? Next() => InReach(window).Where(one => IsChoice(one) && !chosen.Contains(Choice(one)))
            .OrderBy(one => chosen.Count(other => other.Kind == Choice(one).Kind))
            .ThenBy(static one => -MathF.Round(MiddleOf(one).Y))
            .ThenBy(static one => MiddleOf(one).X)
            .FirstOrDefault();

        void Note(string when) => lit.AddRange((Front is { } open ? InReach(open) : [])
            .Where(control => control is Button && seen.Add(control.Node.Path + when))
            .Select(button => state with { Presses = [.. state.Presses, button.Node.Path] }));
    }

    private static bool IsChoice(Component one) =>
        one is Toggle { Group: null, On: false } or CUISlotBase { ItemIndex: > 0 } || (one is Toggle { On: false } && RowOf(one) != null);

    /// <summary>The kind and the number of something that can be selected. A weapon and a scroll are of different kinds.</summary>
    private static (string Kind, long Thing) Choice(Component one) =>
        one is CUISlotBase slot ? ($"{CGameTable.ItemData.GetValue(slot.ItemIndex)?.Item_Type}", slot.StandsFor) : (one.Node.Path, 0);

    /// <summary>The row of a list to which a part belongs. A thing in the bag counts as a row itself.</summary>
    private static Node? RowOf(Component part) =>
        Engine.Sight.RowOf(part.Node) ?? (part is CUISlotBase { ItemIndex: > 0 } ? part.Node : null);

    /// <param name="but">How many of the last presses to leave out.</param>
    /// <param name="steps">Receives what was shown before each press.</param>
    private bool Reach(State state, int but = 0, List<Sight>? steps = null)
    {
        MendLine();
        Leave(UI_UID.None);
        GoBack();
        if (IsInWorld && !Until(static () => CNetHandler.s_Instance.IsConnected))
        {
            throw new InvalidOperationException($"Nobody answers any more before {state}: what was pressed there has ended the game.");
        }
        CUIInven.NewItemList.Clear(); // otherwise the bag would open on the page with new things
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

    /// <summary>Leads back to the map of the checks. After a death or the end of a fight, this presses the button that leads on.</summary>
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

    private static IEnumerable<UIButton> WaysOn() =>
        WindowTable.Opened
            .Where(CUIManager.s_Instance.IsVisible)
            .Select(CUIManager.s_Instance.GetWindow)
            .Where(static window => window is { UseEscape: false })
            .SelectMany(static window => window!.Node.ActiveBelow<UIButton>())
            .Where(static way => IsOnTop(way.Node, MiddleOf(way)));

    /// <summary>The window in which the player acts: the input box if one is open, else the window on top.</summary>
    private static CUIWindow? Front =>
        CUIResources.s_Instance.SearchMessageBox is { IsVisible: true } question ? question : CUIManager.s_Instance.GetCurrentWindow;

    private static Component? Reachable(string path) =>
        Front is { } window ? InReach(window).FirstOrDefault(control => control.Node.Path == path) : null;

    /// <summary>Presses something once it has been visible long enough to be read.</summary>
    private void PressCalmly(Component next)
    {
        _place = MiddleOf(next);
        Touch(InputKind.TouchMove, _place);
        Until(() => UIPointers.TopAt(_place) is not { } top || UIPointers.TakesTap(top));
        _presses = next is not Toggle { Group: not null }; // a tab only loads its page and changes nothing
        PressThere(0);
        Touch(InputKind.TouchMove, Vector2.Zero); // moves the pointer away, because what lights up under it doesn't matter
        Pass(Moment);
        _presses = false;
    }

    /// <summary>Makes events happen in the local world. Several are separated by semicolons; "wait" lets a number of seconds pass.</summary>
    private void Happen(string news)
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
        TakeEffect();
    }

    /// <summary>Waits until the last news has arrived and is shown.</summary>
    private void TakeEffect()
    {
        Pass(Moment);
        Settle();
        Pass(Second);
    }

    private Sight SeeLater()
    {
        Pass(Second);
        return See();
    }

    /// <summary>The texts, pictures and switches of the window on top and of the large window behind it.</summary>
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
                Picture { Sprite.Name: "field.focus" } field => $"field.normal {field.Fill:F1} {Tone(field.Color)}", // it says the same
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
                // repeated pictures are left out, because lists keep some empty rows out of view
                if (component is not Picture || look[part].LastOrDefault() != says)
                {
                    look[part].Add(says);
                }
            }
        }
        IEnumerable<Node> all = Enumerable.Range(0, node.ChildCount).Select(node.Child)
            .Where(static below =>
                below is { ActiveSelf: true, Name: not "Caret" } && !below.Name.EndsWith("Hover", StringComparison.OrdinalIgnoreCase));
        bool isList = node.Parent?.Get<IRowSource>() != null; // rows of a list are used again in any order, so they are sorted by place
        foreach (Node below in isList ? all.OrderBy(Place) : all)
        {
            See(below, look);
        }

        static (float, float) Place(Node row) =>
            row.Get<UIBox>() is { } box ? (-MathF.Round(box.ScreenMiddle.Y), MathF.Round(box.ScreenMiddle.X)) : default;
    }

    private static string Tone(Engine.Color color) =>
        $"#{(int)(color.R * 15):x}{(int)(color.G * 15):x}{(int)(color.B * 15):x}{(int)(color.A * 15):x}";

    /// <summary>Whether a text is an earlier version of the other: a minute has passed meanwhile, or a mark for new things has disappeared.</summary>
    private static bool IsOlder(string one, string other)
    {
        if (one.Length > other.Length && Unseen().Replace(one, "").Trim(s_parting) == Unseen().Replace(other, "").Trim(s_parting))
        {
            return true;
        }
        return Times().IsMatch(one)
            && Numbers().Replace(one, "#") == Numbers().Replace(other, "#")
            && Numbers().Matches(one)
                .Zip(Numbers().Matches(other), static (was, now) => Math.Abs(Number(was.Value) - Number(now.Value)))
                .All(static apart => apart is 0 or 1 or 59);
    }

    private static readonly char[] s_parting = [',', ' '];

    /// <summary>Marks that disappear when they have been seen.</summary>
    [GeneratedRegex(@"(, )?(slot\.new|badge) [^,]*")]
    private static partial Regex Unseen();

    [GeneratedRegex(@"\d([mhd]\b|분|시간|일)|\d:\d\d")]
    private static partial Regex Times();

    [GeneratedRegex(@"((less than|under) )?(\d+([dhms]\b|일|시간|분|초) ?)+(미만)?|\d+(:\d\d)+")]
    private static partial Regex Clocks();

    private static string[] Differing(Sight one, Sight other) =>
        [.. one.Keys.Union(other.Keys).Where(part => one[part, ""] != other[part, ""])];

    private static string? Tell(IEnumerable<string> parts, Sight one, Sight other)
    {
        string[] told = [.. parts
            .Take(ToldDifferences)
            .Select(part =>
                $"\n  {part[(part.IndexOf('/') + 1)..]} said {Short(one[part, "nothing"])}, and now {Short(other[part, "nothing"])}")];
        return told.Length == 0 ? null : string.Join("", told);
    }

    private static string Short(string text) => text.Length > 160 ? text[..160] + "…" : text;

    /// <summary>Scrolls everything to the middle.</summary>
    private static void Scroll()
    {
        foreach (ScrollArea area in ScrollAreas())
        {
            area.Place = new Vector2(0.5f);
        }
    }

    private static IEnumerable<ScrollArea> ScrollAreas() => Front?.Node.ActiveBelow<ScrollArea>() ?? [];
}
