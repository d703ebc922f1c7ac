namespace Tiv;

/// <summary>
/// Who leads the character: the player's hand, or, once it has let go, automatic play. Different things go on by themselves after
/// different times, because some of them would be in the player's way sooner than others.
/// </summary>
internal sealed class Hand
{
    /// <summary>In seconds. If the player steers for so long outside a fight, the quest no longer leads the character: going back would undo the player's way.</summary>
    private const float OwnWay = 1.5f;

    /// <summary>In seconds. After so long without any input, a fight counts as automatic.</summary>
    private const float Off = 2;

    /// <summary>In seconds. After steering by hand, a quest leads on only after this pause, as a player who looks around stops now and then.</summary>
    private const float LooksRoundFor = 4;

    /// <summary>In seconds. If the player hasn't wanted anything for so long, automatic fighting also walks to monsters farther away.</summary>
    private const float Unattended = 20;

    /// <summary>In seconds. A character that hasn't moved for so long counts as left alone.</summary>
    private const float Alone = 30;

    private readonly Pause _looksRound = new(LooksRoundFor);
    private double _began, _wished, _moved;

    /// <summary>True while the player holds the joystick or its keys.</summary>
    public bool Steers { get; private set; }

    public bool GoesOwnWay => Steers && Clock.RealNow - _began > OwnWay;

    /// <summary>The player has steered a moment ago, and may go on.</summary>
    public bool LooksRound => _looksRound.Runs;

    /// <summary>The player has touched neither mouse nor keys for a moment.</summary>
    public static bool IsOff => Clock.RealNow - Input.LastUsed > Off;

    public bool IsUnattended => Idle > Unattended;

    /// <summary>The character hasn't moved for a long time, neither by hand nor by itself.</summary>
    public bool HasLeft => Clock.RealNow - _moved > Alone;

    /// <summary>Seconds since the player last wanted something of the character, or the character last moved.</summary>
    public float Idle => (float)(Clock.RealNow - _wished);

    public void Steer(bool steers)
    {
        _began = steers && !Steers ? Clock.RealNow : _began;
        Steers = steers;
        if (steers)
        {
            _looksRound.Begin();
        }
    }

    /// <summary>The player has chosen what the character does by itself, so that it begins at once.</summary>
    public void HandOver() => _looksRound.End();

    public void Note(bool moves)
    {
        _wished = Clock.RealNow;
        _moved = moves ? Clock.RealNow : _moved;
    }
}
