using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Checks the red dots in the menu: each has to lead to something, and has to disappear once that is done.</summary>
internal sealed partial class Script
{
    private const int MostErrands = 40;

    /// <summary>Windows in which nothing else is marked: offers, and points to spend.</summary>
    private static readonly UI_UID[] s_waitThemselves = [UI_UID.ConditionalShopPopup, UI_UID.StatInfoPanel];

    /// <summary>In seconds: late messages may make a dot appear again within this time.</summary>
    private const float UntilLit = 30;

    /// <summary>Checks that each dot in the menu leads to a window in which something is marked.</summary>
    private bool Dots()
    {
        UI_UID[] lit = LitWindows();
        Array.ForEach(lit, DoWhatWaits);
        Pass(UntilLit);
        bool good = true;
        foreach (UI_UID uid in LitWindows().Except(s_waitThemselves))
        {
            good &= LeadsSomewhere(uid) || Complain($"The dot of {uid} leads to nothing.");
        }
        Console.WriteLine($"{lit.Length} dots: {string.Join(", ", lit)}");
        return good;
    }

    /// <summary>
    /// Whether something is marked in the window. It is opened several times, because some windows show another page at
    /// each visit.
    /// </summary>
    private bool LeadsSomewhere(UI_UID uid)
    {
        for (int visits = 0; visits < Ways && LitWindows().Contains(uid); visits++)
        {
            bool waits = Look(new Door(uid)) is not { } window || !Pass(Second) || DotsIn(window).Any();
            Leave(UI_UID.None);
            if (waits)
            {
                return true;
            }
        }
        return !LitWindows().Contains(uid);
    }

    private static UI_UID[] LitWindows() => [.. MenuEntries.Windows
        .Where(static entry => Enum.TryParse(entry.Button, out UISignal.ESignalType dot) && UISignal.IsSignal(dot))
        .Select(static entry => entry.Uid)
        .Order()];

    /// <summary>Follows the dots in a window and accepts what is offered there.</summary>
    private void DoWhatWaits(UI_UID uid)
    {
        HashSet<string> followed = [];
        for (int errands = 0; errands < MostErrands && Look(new Door(uid)) is { } window; errands++)
        {
            Pass(Second);
            Component[] reach = [.. InReach(window)];
            Component? next = reach.FirstOrDefault(static control =>
                control is Button && control.Node.ActiveBelow<Label>().Any(static label => Taking().IsMatch(label.Text)))
                ?? reach.FirstOrDefault(control => DotsIn(control).Any() && followed.Add(control.Node.Path));
            if (next == null)
            {
                break;
            }
            PressCalmly(next);
            Pass(Second);
            if (CMessageBox.isVisible && First(s_agree) is { } agree)
            {
                PressCalmly(agree);
                Pass(Second);
            }
            Leave(uid);
        }
        Leave(UI_UID.None);
    }

    private static IEnumerable<Picture> DotsIn(Component part) =>
        part.Node.ActiveBelow<Picture>().Where(static picture => picture.Sprite == Sprites.Get("badge"));

    [GeneratedRegex("^(Collect|Accept|Open|받기|모두 받기|수락|보기)")]
    private static partial Regex Taking();
}
