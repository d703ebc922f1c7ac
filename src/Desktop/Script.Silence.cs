using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Whoever presses something sees, hears or reads what comes of it.</summary>
internal sealed partial class Script
{
    /// <summary>
    /// Tells what can be pressed although nothing comes of it: no word, no picture, no request. What is chosen already and empty
    /// places are told, too, so it is for somebody to read.
    /// </summary>
    private bool Silent(string words)
    {
        HashSet<string> tried = [];
        bool asked = false;
        CConnector.Sent.Add(Note);
        bool good = Ask(words, (state, _) =>
        {
            string[] paths = Front is not { } window ? []
                : [.. InReach(window).Where(static control => control is not Toggle { Group: not null, On: true }).Select(static control => control.Node.Path)];
            foreach (string path in paths.Where(path => tried.Add(state.Door + Numbers().Replace(path, "#"))))
            {
                if (!Reach(state) || Reachable(path) is not { } control)
                {
                    continue;
                }
                Sight before = SeeAll();
                Pass(Glance);
                Sight waited = SeeAll();
                asked = false;
                PressCalmly(control);
                Pass(Glance);
                if (!asked && CUIManager.HasInstance && !Differing(waited, SeeAll()).Except(Differing(before, waited)).Any())
                {
                    Console.WriteLine($"{state}: nothing comes of {path[(path.IndexOf('/') + 1)..]}");
                }
            }
            return null;
        });
        CConnector.Sent.Remove(Note);
        return good;

        void Note(int _) => asked = true;
    }

    /// <summary>False when a button with words on it is off and doesn't say why.</summary>
    private bool Reasons(string words) => Ask(words, static (_, _) =>
    {
        string[] mute = [.. (Front?.Node.ActiveBelow<Button>() ?? [])
            .Where(static button => !button.Interactable && string.IsNullOrEmpty(button.WhyOff) && button.Node.ActiveBelow<Label>().Exists(static label => label.Text.Length > 0))
            .Select(static button => button.Node.Path)];
        return mute.Length == 0 ? null : string.Join(", ", mute);
    });

    /// <summary>With notices, boxes and the display.</summary>
    private static Sight SeeAll()
    {
        Sight look = See(CUIManager.s_Instance.Node);
        See(CUIResources.s_Instance.Node, look);
        return look;
    }
}
