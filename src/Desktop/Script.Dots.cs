using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>One question about the menu's red dots: does each lead to something, and go out once that is done?</summary>
internal sealed partial class Script
{
    private const int MostErrands = 40;

    /// <summary>Offers, and points to spend: the whole window is what waits.</summary>
    private static readonly UI_UID[] s_waitThemselves = [UI_UID.ConditionalShopPopup, UI_UID.StatInfoPanel];

    /// <summary>What is told late may light one again.</summary>
    private const float UntilLit = 30;

    /// <summary>False when a dot in the menu leads to a window in which nothing waits.</summary>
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

    /// <summary>Some go on with the next thing at each visit.</summary>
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
        .Where(static entry => Enum.TryParse(entry.Button, out UISignal.ESignalType dot) && UISignal.IsSignal(dot)).Select(static entry => entry.Uid).Order()];

    /// <summary>Follows the dots inside, and takes what is offered there.</summary>
    private void DoWhatWaits(UI_UID uid)
    {
        HashSet<string> followed = [];
        for (int errands = 0; errands < MostErrands && Look(new Door(uid)) is { } window; errands++)
        {
            Pass(Second);
            Component[] reach = [.. InReach(window)];
            Component? next = reach.FirstOrDefault(static control => control is Button && control.Node.ActiveBelow<Label>().Any(static label => Taking().IsMatch(label.Text)))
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

    private static IEnumerable<Picture> DotsIn(Component part) => part.Node.ActiveBelow<Picture>().Where(static picture => picture.Sprite == Sprites.Get("badge"));

    [GeneratedRegex("^(Collect|Accept|Open|받기|모두 받기|수락|보기)")]
    private static partial Regex Taking();
}
