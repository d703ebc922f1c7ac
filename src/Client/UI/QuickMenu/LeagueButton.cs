namespace Tiv;

/// <summary>The button of a war that is fought in rounds. When a phase is over and nobody says what comes next, it asks.</summary>
internal abstract class LeagueButton : ContentButton
{
    private const int AsksEvery = 5;
    private int _late;

    /// <param name="Caption">Key of a text.</param>
    /// <param name="Lasts">Seconds.</param>
    /// <param name="EndsAt">Seconds left when the next phase is due.</param>
    protected readonly record struct Phase(string Caption, DateTime Began, int Lasts, int EndsAt = 0)
    {
        public long Left => LeagueRules.Left(Began, Lasts);
    }

    protected abstract CNetData.League War { get; }

    /// <summary>What the sign says while the doors are open: "Enter" to those who may.</summary>
    protected string Invitation => War.MayCome && !CMapManager.Rules.IsLeague ? "Monarch_UI_EnterBTN" : "Monarch_HUD_Ready";

    /// <summary>Null while there is no war.</summary>
    protected abstract Phase? Present { get; }

    /// <summary>Whoever fights sees the time elsewhere.</summary>
    protected abstract bool IsHidden { get; }

    protected override long? PhaseEnd => Present is { } phase && !IsHidden ? GameTimer.GetServerTime() + phase.Left : null;

    protected abstract void AskState();
    protected abstract void AskRounds();

    protected override void OnCreate()
    {
        base.OnCreate();
        CallAfter(1, Tick, every: 1);
    }

    /// <param name="gathers">The doors are open.</param>
    protected void OnChangeState(bool gathers)
    {
        if (gathers && Data.IsGuild())
        {
            AskRounds(); // who may enter
        }
        _late = 0;
        Refresh();
    }

    protected override void OnSecond(TimeSpan left) => m_txtStep.Text = CLocalization.GetValue(Present!.Value.Caption);

    /// <summary>Once a second, also while it is hidden.</summary>
    protected virtual void Tick()
    {
        if (Present is { } phase && phase.Left <= phase.EndsAt && ++_late % AsksEvery == 0)
        {
            AskState();
        }
    }
}
