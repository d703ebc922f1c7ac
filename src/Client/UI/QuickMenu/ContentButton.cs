namespace Tiv;

/// <summary>A button of the display that is there while something runs: what it is, and how long still.</summary>
internal abstract class ContentButton : CUIBase
{
    [Widget] protected UIButton m_btn = null!;
    [Widget] protected Picture m_imgIcon = null!;
    [Widget] protected Label m_txtStep = null!;
    [Widget] protected Label m_txtLeftTime = null!;

    protected static CNetData Data => CNetData.s_Instance;
    protected static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>Server time at which the present phase ends, 0 for what has no end; null while there is nothing to announce.</summary>
    protected abstract long? PhaseEnd { get; }

    /// <summary>Where it leads: whoever is too young for that, or has to stay where they are, sees no button. None for what takes everybody.</summary>
    protected virtual EMapType Place => EMapType.MT_NONE;

    /// <summary>Whoever was hunting by plan has something better to do.</summary>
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
        // Some maps and low levels hide it, and nothing runs while it is hidden.
        this.Hear(Net.ZoneEntered, Refresh);
        this.Hear(Net.LevelUp, _ => Refresh());
        Refresh();
    }

    /// <summary>Shows or hides the button and its time; also called when news have come.</summary>
    protected void Refresh()
    {
        long? end = Place == EMapType.MT_NONE || (CGameUtility.HasLevelFor(Place) && (!CMapManager.Rules.IsLeague || CMapManager.On(Place))) ? PhaseEnd : null;
        ACTIVE = end != null;
        if (end is { } until)
        {
            m_txtLeftTime.Text = Left(until);
            OnSecond(GameTimer.TimeLeft(until));
        }
    }

    private static string Left(long end) => end == 0 ? "" : GameTimer.TimeLeft(end).ToString(@"mm\:ss", System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>Once a second while it is shown.</summary>
    protected virtual void OnSecond(TimeSpan left) { }

    protected abstract void OnClick();

    /// <summary>Something great begins, and nobody shall miss it: it is told large, with the way there beside it.</summary>
    /// <param name="news">The text that names it.</param>
    /// <param name="left">What the clock runs to.</param>
    /// <param name="way">The text on the button.</param>
    /// <param name="stillTrue">As long as there is anything to go there for.</param>
    protected void Call(string news, string left, string way, Func<bool> stillTrue) => CUIManager.s_Instance.Tell<CUIGreatCall>(Kind.Call,
        call => call.Show(CLocalization.GetValue(news), () => CLocalization.Pair(left, Left(PhaseEnd ?? 0)), CLocalization.GetValue(way), OnClick), () => ACTIVE && stillTrue());

    protected override void OnFrame()
    {
        if (GameTimer.NextSecond())
        {
            Refresh();
        }
    }
}
