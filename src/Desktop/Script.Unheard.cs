using System.Numerics;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Checks what happens if the connection is lost after a tap. When it is back, the window has to show the same as one opened anew.</summary>
internal sealed partial class Script
{
    /// <summary>What a window shows if the answer to its last button was lost.</summary>
    /// <param name="Before">What it showed before the button was pressed.</param>
    /// <param name="Says">What it shows once the connection is back.</param>
    /// <param name="MayClose">The small window that contains the button, if it is still open. It may be closed by the answer that was lost.</param>
    private sealed record Unanswered(Sight Before, Sight Says, string Tabs,
        string[] OpenPages, Dictionary<string, Vector2> Places, UI_UID? MayClose);

    /// <summary>Checks that every window shows the same as one opened anew.</summary>
    private bool Unheard(string words)
    {
        CConnector.Sent.Add(Spoil);
        bool good = Ask(words, (state, fault) => LoseAnswer(state, fault) is { } held ? CompareAnew(state, held) : null,
            buttons: true, chooses: true);
        CConnector.Sent.Remove(Spoil);
        return good;
    }

    /// <summary>Presses the last button of a state and loses the answer. Null if the button sent no request or led out of the world.</summary>
    private Unanswered? LoseAnswer(State state, string fault)
    {
        if (state.Presses.Length == 0 || !Reach(state, but: 1) || Reachable(state.Presses[^1]) is not { } last)
        {
            return null;
        }
        Sight before = See();
        string tabs = Tabs();
        UI_UID asks = Front!.UID;
        string[] words = fault.Split(' ');
        _fault = words[0];
        _spared = words.Length > 1 ? (int)Number(words[1]) : 0;
        _inVain = false;
        PressCalmly(last);
        Agree(() => _fault.Length > 0);
        AwaitFault();
        if (_fault.Length > 0)
        {
            _fault = "";
            return null;
        }
        Settle();
        MendLine();
        Pass(UntilTold);
        Agree(static () => true);
        Sight says = SeeLater();
        Dictionary<string, Vector2> places = ScrollAreas()
            .DistinctBy(static area => area.Node.Path)
            .ToDictionary(static area => area.Node.Path, static area => area.Place);
        bool mayClose = !WindowTable.FillsScreen(asks) && CUIManager.s_Instance.IsVisible(asks);
        return new Unanswered(before, says, tabs, OpenPages(), places, mayClose ? asks : null);
    }

    /// <summary>Waits for a later request of a series, or for something that takes time to make.</summary>
    private void AwaitFault()
    {
        for (float waited = 0; _fault.Length > 0 && waited < UntilTold; waited += Moment)
        {
            Pass(Moment);
        }
    }

    /// <summary>Opens the window again and compares. If the selection was used up, the button is pressed again.</summary>
    private string? CompareAnew(State state, Unanswered held)
    {
        List<Sight> steps = [];
        if (held.Says.Count == 0 || !Reach(state, but: 1, steps))
        {
            return null;
        }
        foreach (ScrollArea area in ScrollAreas())
        {
            area.Place = held.Places.GetValueOrDefault(area.Node.Path, area.Place);
        }
        Sight opened = SeeLater();
        Component? again = Reachable(state.Presses[^1]);
        if (Tabs() != held.Tabs || (state.Chosen && again == null))
        {
            return null; // the same presses lead elsewhere now, or the thing is used up
        }
        if ((state.Chosen || held.MayClose != null) && again != null)
        {
            PressCalmly(again);
            Agree(static () => true);
            Settle();
            if (held.MayClose is { } small && !CUIManager.s_Instance.IsVisible(small))
            {
                return $"\n  {small} closes with the answer, and stays without it.";
            }
        }
        foreach (Component page in held.OpenPages.Except(OpenPages()).Select(Reachable).OfType<Component>())
        {
            PressCalmly(page);
            Settle();
        }
        Sight heard = SeeLater();
        steps.Add(heard);
        if (held.Says.Keys.Any(IsStale))
        {
            Pass(UntilTold); // some things take seconds to make
            heard = SeeLater();
            steps.Add(heard);
        }
        return Tell(held.Says.Keys.Where(IsStale), held.Says, state.Chosen ? heard : opened);

        bool IsStale(string part)
        {
            bool isKnown = state.Chosen || opened.ContainsKey(part) || held.Before.ContainsKey(part);
            // the selected thing may have been used up
            bool isAsOpened = Agrees(opened, part) && (!state.Chosen || !Agrees(held.Before, part));
            return isKnown && !isAsOpened && !steps.Exists(step => Agrees(step, part));
        }

        bool Agrees(Sight now, string part) => IsSame(now[part, ""], held.Says[part, ""]);
    }

    /// <summary>Whether two texts are the same apart from running times.</summary>
    private static bool IsSame(string now, string held) => Clocks().Replace(now, "#") == Clocks().Replace(held, "#") || IsOlder(held, now);

    /// <summary>The tabs of the window, one character each: "o" for a selected tab, "." for the others.</summary>
    private static string Tabs() =>
        string.Concat((Front?.Node.ActiveBelow<Toggle>() ?? [])
            .Where(static tab => tab.Group != null && RowOf(tab) == null)
            .Select(static tab => tab.On ? 'o' : '.'));

    private static string[] OpenPages() =>
        [.. (Front?.Node.ActiveBelow<Toggle>() ?? [])
            .Where(static tab => tab is { Group: not null, On: true })
            .Select(static tab => tab.Node.Path)];

    /// <summary>Agrees to all questions in message boxes.</summary>
    private void Agree(Func<bool> goesOn)
    {
        for (int box = 0; box < Ways && CMessageBox.isVisible && goesOn() && First(s_agree) is { } agree; box++)
        {
            PressCalmly(agree);
        }
    }
}
