using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Two checks of all windows: does a press act on the right thing, whatever happens between two presses?</summary>
internal sealed partial class Script
{
    private static readonly string[] s_agree = ["m_OkButton", "m_YesButton"];

    /// <summary>Checks that events don't move a selection to another entry, and that buttons still act on the same entry afterwards.</summary>
    private bool Chosen(string words)
    {
        HashSet<string> pressed = [];
        return Ask(words, (state, news) =>
        {
            if (state.Chosen)
            {
                return Compare(state.Presses[^1], when => Reach(state, but: 1) ? Meant(when, state.Presses[^1]) : "");
            }
            if (ChooseSecond(state) is not { } chosen)
            {
                return null;
            }
            (Node row, Sight before) = chosen;
            Sight after = See(row);
            string[] mark = Differing(before, after);
            string[] buttons = [.. InReach(Front!)
                .Where(control =>
                    control is Button
                        && RowOf(control) == null
                        && !LeadsToPage(control)
                        && pressed.Add(state.Presses[^1] + control.Node.Path))
                .Select(static button => button.Node.Path)];
            Happen(news);
            Sight[] same = [.. RowsBeside(row).Select(See).Where(now => Differing(after, now).All(mark.Contains))];
            if (mark.Length > 0
                && mark.Length < after.Count
                && same.Length > 0
                && !Array.Exists(same, now => Differing(after, now).Length == 0))
            {
                return Tell(mark, after, same[0]);
            }
            return buttons
                .Select(button => Compare(button, when => ChooseSecond(state) == null ? "" : Meant(when, button)))
                .FirstOrDefault(static difference => difference != null);

            string? Compare(string button, Func<string, string> ask)
            {
                (string meant, string means) = (ask(""), ask(news));
                return meant == means
                    ? null
                    : $"\n  {button[(button.LastIndexOf('/') + 1)..]} meant {Short(meant)}, and now {Short(means)}";
            }
        }, chooses: true);
    }

    /// <summary>Checks that two presses in a row lead to the same result on a slow connection as on a fast one.</summary>
    private bool Overtaken(string words) => Ask(words, (state, line) =>
    {
        if (!PressBoth(state, line))
        {
            return null;
        }
        Sight slow = SeeLater();
        if (!PressBoth(state, ""))
        {
            return null;
        }
        Sight quick = SeeLater();
        string[] differ = Differing(slow, quick);
        return differ.Length == 0 || !PressBoth(state, "") ? null : Tell(differ.Except(Differing(quick, SeeLater())), slow, quick);
    });

    /// <summary>Selects the second row of a list instead of the first. Returns the row, and what it showed before.</summary>
    private (Node Row, Sight Before)? ChooseSecond(State state)
    {
        if (state.Presses.Length == 0
            || !Reach(state, but: 1)
            || Reachable(state.Presses[^1]) is not { } first
            || Next(first) is not { } second
            || RowOf(second) is not { } row)
        {
            return null;
        }
        Sight before = See(row);
        PressCalmly(second);
        Settle();
        Pass(Second);
        return (row, before);
    }

    private bool PressBoth(State state, string line)
    {
        if (state.Presses.Length == 0 || !Reach(state, but: 1))
        {
            return false;
        }
        Happen(line);
        if (Reachable(state.Presses[^1]) is not { } first || Next(first) is not { } second)
        {
            return false;
        }
        PressCalmly(first);
        Until(() => !CLoading.Circle);
        if (second == null || !second.Node.Active || !IsOnTop(second.Node, MiddleOf(second)))
        {
            return false; // the first press has led elsewhere
        }
        PressCalmly(second);
        Settle();
        return true;
    }

    /// <summary>The same part of the next row, or the next tab.</summary>
    private static Component? Next(Component one) => InReach(Front!).SkipWhile(other => other != one).Skip(1)
        .FirstOrDefault(other =>
            Kind(other) == Kind(one) || (one is Toggle { Group: { } group } && other is Toggle { Group: { } others } && group == others));

    private static string Kind(Component part) => Kind(part.Node.Path);

    private static string Kind(string path) => Numbers().Replace(path, "#");

    private static IEnumerable<Node> RowsBeside(Node row) =>
        Enumerable.Range(0, row.Parent!.ChildCount).Select(row.Parent.Child).Where(static other => other.ActiveSelf);

    /// <summary>Lets events happen, then presses a button. Returns the questions that it asks the player and its requests to the server.</summary>
    private string Meant(string news, string button)
    {
        Happen(news);
        if (Reachable(button) is not { } found)
        {
            return "";
        }
        _deals.Clear();
        List<string> asked = [];
        PressCalmly(found);
        for (int box = 0; CMessageBox.isVisible && box < Ways; box++)
        {
            asked.AddRange(CUIResources.s_Instance.Node.ActiveBelow<Label>().Select(static label => label.Text));
            if (First(s_agree) is not { } agree)
            {
                break;
            }
            PressCalmly(agree);
            Settle();
        }
        return string.Join(", ", asked.Concat(_deals));
    }
}
