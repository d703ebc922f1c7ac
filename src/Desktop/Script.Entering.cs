using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>The way into the world, whatever the data folder has seen before.</summary>
internal sealed partial class Script
{
    private const float Calm = 1.5f;

    /// <summary>Pressed as soon as one of them is in reach, the first of them first.</summary>
    private static readonly string[] s_wayIn = ["m_btnSkip", "m_AllConfirmButton", "m_btnGuest", "m_btnConfirm", "m_OkButton", "m_YesButton", "m_btnLogin", "m_btnGameStart"];

    /// <summary>Talks, guides and questions of the first moments.</summary>
    private static readonly string[] s_firstTalks = ["m_SkipButton", "m_YesButton"];

    private bool Enter(string name)
    {
        bool entered = Until(() => CUIManager.HasInstance && !CLoading.Background && Shown("MainUI") != null || Go(name));
        for (float calm = 0; entered && calm < Calm; calm += Moment)
        {
            Pass(Moment);
            if (PressFirst(s_firstTalks) || CUIManager.s_Instance.GetCurrentWindow != null || CMessageBox.isVisible)
            {
                calm = 0;
                Leave(UI_UID.None);
            }
        }
        return entered;
    }

    /// <summary>One step of the way; never the last.</summary>
    private bool Go(string name)
    {
        Pass(Moment);
        if (Shown("Create") != null && InReach("m_btnCreate") != null)
        {
            Press("m_inpNickname", 0);
            Type(name.Length > 0 ? name : "Tansy");
            Press("m_btnCreate", 0);
        }
        else
        {
            PressFirst(s_wayIn);
        }
        return false;
    }

    private bool PressFirst(string[] parts)
    {
        if (parts.Select(InReach).FirstOrDefault(static part => part != null) is not { } found)
        {
            return false;
        }
        _place = MiddleOf(found);
        return PressThere(0);
    }

    private static Control? InReach(string part) => Scenes.Roots.SelectMany(static root => root.ActiveBelow<Control>()).FirstOrDefault(control => control.Node.Name == part && control.Usable && IsOnTop(control.Node, MiddleOf(control)));
}
