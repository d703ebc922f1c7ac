using System.Numerics;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>The line takes along what comes of a tap. When it is back, the window has to say what one opened now would say.</summary>
internal sealed partial class Script
{
    /// <summary>A window that never heard what came of its last button.</summary>
    /// <param name="Before">What it said until that was pressed.</param>
    /// <param name="Says">What it says once the line is back.</param>
    /// <param name="MayClose">The small window that asked and is still open: an answer may be what closes it.</param>
    private sealed record Unanswered(Sight Before, Sight Says, string Tabs, string[] OpenPages, Dictionary<string, Vector2> Places, UI_UID? MayClose);

    /// <summary>False when a window says something else than one opened now.</summary>
    private bool Unheard(string words)
    {
        CConnector.Sent.Add(Spoil);
        bool good = Ask(words, (state, fault) => LoseAnswer(state, fault) is { } held ? CompareAnew(state, held) : null, buttons: true, chooses: true);
        CConnector.Sent.Remove(Spoil);
        return good;
    }

    /// <summary>Null when the button asked for nothing, or led out of the world.</summary>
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
        (_fault, _spared, _inVain) = (words[0], words.Length > 1 ? (int)Number(words[1]) : 0, false);
        PressCalmly(last);
        Agree(() => _fault.Length > 0);
        for (float waited = 0; _fault.Length > 0 && waited < UntilTold; waited += Moment)
        {
            Pass(Moment); // the next one in turn, or what is made for a while first
        }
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
        return new Unanswered(before, says, tabs, OpenPages(), ScrollAreas().DistinctBy(static area => area.Node.Path).ToDictionary(static area => area.Node.Path, static area => area.Place),
            !WindowTable.FillsScreen(asks) && CUIManager.s_Instance.IsVisible(asks) ? asks : null);
    }

    /// <summary>Opens the window again, and presses the button once more where its choice was used up.</summary>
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
            return null; // the same presses lead elsewhere now, or it is used up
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
            bool isAsOpened = Agrees(opened, part) && (!state.Chosen || !Agrees(held.Before, part)); // what was chosen for it may have been used up
            return isKnown && !isAsOpened && !steps.Exists(step => Agrees(step, part));
        }

        bool Agrees(Sight now, string part) => IsSame(now[part, ""], held.Says[part, ""]);
    }

    /// <summary>But for clocks, which go on.</summary>
    private static bool IsSame(string now, string held) => Clocks().Replace(now, "#") == Clocks().Replace(held, "#") || IsOlder(held, now);

    /// <summary>Which of its tabs are chosen, one sign for each.</summary>
    private static string Tabs() => string.Concat((Front?.Node.ActiveBelow<Toggle>() ?? []).Where(static tab => tab.Group != null && RowOf(tab) == null).Select(static tab => tab.On ? 'o' : '.'));

    private static string[] OpenPages() => [.. (Front?.Node.ActiveBelow<Toggle>() ?? []).Where(static tab => tab is { Group: not null, On: true }).Select(static tab => tab.Node.Path)];

    /// <summary>Says yes to whatever boxes ask.</summary>
    private void Agree(Func<bool> goesOn)
    {
        for (int box = 0; box < Ways && CMessageBox.isVisible && goesOn() && First(s_agree) is { } agree; box++)
        {
            PressCalmly(agree);
        }
    }
}
