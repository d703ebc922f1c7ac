using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Leads into the world, whatever state the data folder is in.</summary>
internal sealed partial class Script
{
    private const float Calm = 1.5f;

    /// <summary>In seconds: the time after which the same button is pressed again.</summary>
    private const float Rest = 3;

    /// <summary>
    /// Buttons on the way into the world, of which the first that can be reached is pressed. A guest may have linked
    /// the account to one of the providers.
    /// </summary>
    private static readonly string[] s_wayIn = ["m_btnSkip", "m_AllConfirmButton", "m_btnGuest", "m_btnGoogle", "m_btnFacebook",
        "m_btnConfirm", "m_OkButton", "m_YesButton", "m_btnLogin", "m_btnGameStart"];

    /// <summary>Buttons that end the dialogues, guides and questions of the first moments.</summary>
    private static readonly string[] s_firstTalks = ["m_SkipButton", "m_YesButton"];

    /// <summary>Shows scenes that belong to the present map. False if there are none of this name.</summary>
    private static bool ShowScenes(string film)
    {
        bool known = Scenes.Assets?.Get<Film>($"Films/{film}") is { Map: not 0 and var map } && map == CNetHandler.s_Instance.MapID;
        if (known)
        {
            CQuestManager.s_Instance.StartRoutine(
                CUIResources.s_Instance.MovieManager.ShowScenes(film, leaves: false, static _ => { }));
        }
        return known;
    }

    private static bool IsInWorld => CUIManager.HasInstance && !CLoading.Background && Shown("MainUI") != null;

    private bool Enter(string name)
    {
        double until = Clock.RealNow + 2 * Patience;
        int tries = 0;
        while (!IsInWorld)
        {
            if (Clock.RealNow > until)
            {
                return false;
            }
            Control? next = null;
            for (float waited = 0; !IsInWorld && next == null && waited < 2 * Rest; waited += Moment)
            {
                Pass(Moment);
                next = GameState.GameQuitting ? null : InReach("m_btnCreate") ?? First(s_wayIn);
            }
            if (next == null && !IsInWorld)
            {
                PressKey(nameof(Key.Escape)); // something covers the buttons
                continue;
            }
            if (next is { Node.Name: "m_btnCreate" })
            {
                Press("m_inpNickname", 0);
                Shown("m_inpNickname")!.Get<TextInput>()!.Value = "";
                Type(name.Length > 0 ? name : $"Tansy{(tries == 0 ? "" : tries)}"); // adds a number, because the name may be taken
                tries++;
            }
            Press(next);
            for (float waited = 0; waited < Rest && next != null && InReach(next.Node.Name) == next; waited += Moment)
            {
                Pass(Moment);
            }
            if (CMessageBox.isVisible && next != null && InReach(next.Node.Name) == next)
            {
                PressKey(nameof(Key.Escape)); // closes a question about a price that can't be paid
            }
        }
        for (float calm = 0; calm < Calm; calm += Moment)
        {
            Pass(Moment);
            if (!IsInWorld)
            {
                return Enter(name); // the connection was lost, or the way isn't finished
            }
            if (Press(CMessageBox.isVisible ? null : First(s_firstTalks))
                || CUIManager.s_Instance.GetCurrentWindow != null
                || CMessageBox.isVisible)
            {
                calm = 0;
                Leave(UI_UID.None);
            }
        }
        return true;
    }

    private static Control? First(string[] parts) => parts.Select(InReach).FirstOrDefault(static part => part != null);

    private bool Press(Control? part)
    {
        _place = part == null ? _place : MiddleOf(part);
        return part != null && PressThere(0);
    }

    private static Control? InReach(string part) => Scenes.Roots.SelectMany(static root => root.ActiveBelow<Control>())
        .FirstOrDefault(control => control.Node.Name == part && control.Usable && IsOnTop(control.Node, MiddleOf(control)));
}
