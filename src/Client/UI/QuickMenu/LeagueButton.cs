namespace Tiv;

/// <summary>The button of a war that is fought in rounds. If a phase has ended and the server hasn't announced the next one, it asks for it.</summary>
internal abstract class LeagueButton : ContentButton
{
    private const int AsksEvery = 5;
    private int _late;

    /// <param name="Caption">Key of the button's text.</param>
    /// <param name="Lasts">Length in seconds.</param>
    /// <param name="EndsAt">Remaining seconds at which the next phase should begin.</param>
    protected readonly record struct Phase(string Caption, DateTime Began, int Lasts, int EndsAt = 0)
    {
        public long Left => LeagueRules.Left(Began, Lasts);
    }

    protected abstract CNetData.League War { get; }

    /// <summary>Key of the war's name. It has to be short, because the round stands behind it in large letters.</summary>
    protected abstract string Title { get; }

    /// <summary>Number of guilds in a match.</summary>
    protected abstract int Sides { get; }

    /// <summary>Each round has a call of its own, so that winners come back in time.</summary>
    protected override Call? Invitation => !War.MayCome ? null
        : new Call(CLocalization.Pair(Title,
            LeagueRules.RoundName(War.GetLastRound(), War.Matches(War.GetLastRound()).Count, Sides)));

    /// <summary>Text while the war can be entered: "Enter" for players who may take part.</summary>
    protected string Ready => War.MayCome && !CMapManager.Rules.IsLeague ? "Monarch_UI_EnterBTN" : "Monarch_HUD_Ready";

    /// <summary>The present phase; null if there is no war.</summary>
    protected abstract Phase? Present { get; }

    /// <summary>Whether the button is hidden, for players who see the time elsewhere during the fight.</summary>
    protected abstract bool IsHidden { get; }

    protected override long? PhaseEnd => Present is { } phase && !IsHidden ? GameTimer.GetServerTime() + phase.Left : null;

    protected abstract void AskState();
    protected abstract void AskRounds();

    protected override void OnCreate()
    {
        base.OnCreate();
        CallAfter(1, Tick, every: 1);
    }

    /// <param name="gathers">Whether the war can be entered now.</param>
    protected void OnChangeState(bool gathers)
    {
        if (gathers && Data.IsGuild())
        {
            AskRounds(); // the answer says who may enter
        }
        _late = 0;
    }

    protected override string Step => CLocalization.GetValue(Present!.Value.Caption);

    /// <summary>Called every second, even if the button is hidden.</summary>
    protected virtual void Tick()
    {
        if (Present is { } phase && phase.Left <= phase.EndsAt && ++_late % AsksEvery == 0)
        {
            AskState();
        }
    }
}
