using System.Globalization;

namespace Tiv;

/// <summary>A button of the display that is only shown while an event runs, with its name and the remaining time.</summary>
internal abstract class ContentButton : CUIBase
{
    [Widget] protected UIButton m_btn = null!;
    [Widget] protected Picture m_imgIcon = null!;
    [Widget] protected Label m_txtStep = null!;
    [Widget] protected Label m_txtLeftTime = null!;

    protected static CNetData Data => CNetData.s_Instance;
    protected static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>Server time at which the present phase ends; 0 if it has no end. Null hides the button.</summary>
    protected abstract long? PhaseEnd { get; }

    /// <summary>Kind of map that the button leads to; MT_NONE if any player can use it. It is hidden if the player's level is too low for that map, or if they can't leave a war.</summary>
    protected virtual EMapType Place => EMapType.MT_NONE;

    /// <summary>The call with which the event invites the player now; null while its doors are closed to them.</summary>
    protected virtual Call? Invitation => null;

    /// <summary>The last call, so that each opening is announced once.</summary>
    private string? _called;

    /// <summary>A call in large letters, with a button that leads to the event.</summary>
    /// <param name="News">The large text.</param>
    /// <param name="Left">Key of the text before the remaining time.</param>
    /// <param name="Way">Key of the button's caption.</param>
    protected sealed record Call(string News, string Left = "Text_RemainTime", string Way = "Monarch_UI_EnterBTN");

    /// <summary>Ends a hunting plan, because the player joins the event.</summary>
    protected static void EndHunt()
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.Pursuit is Pursuit.Plan)
        {
            CActorMyPlayer.s_Instance.Rest();
        }
    }

    protected override void OnCreate()
    {
        m_btn.Clicked.Add(OnClick);
        ACTIVE = false;
    }

    /// <summary>Server time until which the button is shown; null if it is hidden.</summary>
    protected long? End => !CMapManager.IsQuiet && (Place == EMapType.MT_NONE
        || (CGameUtility.HasLevelFor(Place) && (!CMapManager.Rules.IsLeague || CMapManager.On(Place)))) ? PhaseEnd : null;

    /// <summary>Shows or hides the button. The menu around it calls this, because a hidden button doesn't draw itself.</summary>
    public void Show()
    {
        long? end = End;
        ACTIVE = end != null;
        if (end is { } until)
        {
            m_txtLeftTime.Text = Left(until);
            m_txtStep.Text = Step;
        }
        Announce(isShown: end != null);
    }

    private static string Left(long end) =>
        end == 0 ? "" : GameTimer.TimeLeft(end).ToString(@"mm\:ss", CultureInfo.InvariantCulture);

    /// <summary>What is going on, such as "Enter".</summary>
    protected abstract string Step { get; }

    protected abstract void OnClick();

    /// <summary>Announces the event once its doors open, but not to players who are there already.</summary>
    private void Announce(bool isShown)
    {
        string? news = Invitation?.News;
        bool isThere = CMapManager.On(Place);
        if (news == null && !isShown)
        {
            _called = null; // the event is over. Doors that only close for a moment don't call anew
        }
        if (news == null || news == _called || (!isShown && !isThere))
        {
            return;
        }
        _called = news;
        if (!isThere)
        {
            CUIManager.s_Instance.Tell<CUIGreatCall>(NewsKind.Call,
                notice => notice.Show(news, More, CLocalization.GetValue(Invitation!.Way), OnClick),
                () => IsOpen() && !CMapManager.On(Place));
            if ((Turns.Held & Busy.Page) != 0)
            {
                CNotice.Show(news, kind: NewsKind.Warning, stillTrue: () => IsOpen() && (Turns.Held & Busy.Page) != 0); // beside the window
            }
        }

        bool IsOpen() => End != null && Invitation?.News == news;

        string More() => Invitation is { } call ? CLocalization.Pair(call.Left, Left(PhaseEnd ?? 0)) : "";
    }
}
