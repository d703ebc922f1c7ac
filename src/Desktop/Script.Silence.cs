using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Checks that every press has an effect that the player sees, hears or reads.</summary>
internal sealed partial class Script
{
    /// <summary>
    /// Lists everything that can be pressed without any effect: no text, no picture and no request. The list also
    /// contains selected entries and empty places, so a person has to read it.
    /// </summary>
    private bool Silent(string words)
    {
        HashSet<string> tried = [];
        bool asked = false;
        CConnector.Sent.Add(Note);
        bool good = Ask(words, (state, _) =>
        {
            string[] paths = Front is not { } window ? []
                : [.. InReach(window)
                    .Where(static control => control is not Toggle { Group: not null, On: true })
                    .Select(static control => control.Node.Path)];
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

    /// <summary>
    /// Checks that every button with a text tells the reason while it is switched off, and not in its own words. It also lists
    /// all reasons, as only a person can see whether they are true.
    /// </summary>
    private bool Reasons(string words)
    {
        HashSet<string> listed = [];
        return Ask(words, (state, _) =>
        {
            List<string> mute = [];
            foreach (Button button in Front?.Node.ActiveBelow<Button>() ?? [])
            {
                string caption = string.Join(' ', button.Node.ActiveBelow<Label>().Select(static label => label.Text)).Trim();
                if (button.Interactable || caption.Length == 0)
                {
                    continue;
                }
                if (string.IsNullOrEmpty(button.WhyOff) || button.WhyOff.TrimEnd('.') == caption.TrimEnd('.'))
                {
                    mute.Add(button.Node.Path);
                }
                else if (listed.Add($"{caption}: {button.WhyOff}"))
                {
                    Console.WriteLine($"{state}: \"{caption}\" is off: {button.WhyOff}");
                }
            }
            return mute.Count == 0 ? null : string.Join(", ", mute);
        });
    }

    /// <summary>Everything that is shown, including notices, message boxes and the display over the world.</summary>
    private static Sight SeeAll()
    {
        Sight look = See(CUIManager.s_Instance.Node);
        See(CUIResources.s_Instance.Node, look);
        return look;
    }
}
