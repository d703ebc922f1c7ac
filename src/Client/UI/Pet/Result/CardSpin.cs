namespace Tiv;

/// <summary>
/// Turns a card through several faces until it stops at the first one, which shows the pet that was drawn. Each half turn shows
/// the next face. Some cards stop at once, some turn too far and come back, and some almost stop one face early.
/// </summary>
internal sealed class CardSpin(CGameTable.SPetPickEventData way, int faces)
{
    private const float HalfTurn = 180;
    private const float EdgeOn = 90;

    private float _time;
    private float _slower;
    private bool _turnsBack;
    private bool _creeps;

    /// <summary>In degrees. The first face is in front after each full round through all faces.</summary>
    public float Angle { get; private set; }
    public bool IsDone { get; private set; }
    public float Time => _time;

    public int Face => (int)MathF.Floor((Angle + EdgeOn) / HalfTurn) % faces;

    /// <summary>The visible width of the card: 1 from the front, 0 from the edge.</summary>
    public float Width => MathF.Abs(MathF.Cos(Angle * MathF.PI / HalfTurn));

    public void Step(float seconds)
    {
        _time += seconds;
        _slower += _time > way.FullSpeedTime ? way.DecelerationValue * seconds : 0;
        float speed = _turnsBack ? -way.TurnBackSpeed
            : _creeps ? way.TurnBackSpeed
            : Math.Max(way.FullSpeedValue - _slower, way.MinSpeedValue);
        float before = Angle;
        Angle += speed * seconds;
        if (_time <= way.EventTime)
        {
            return;
        }
        switch ((CGameTable.CPetPickEventData.EStopEventType)way.StopEvent)
        {
            case CGameTable.CPetPickEventData.EStopEventType.ESET_TurnBack when !_turnsBack:
                _turnsBack = Passes(before, faces * HalfTurn, way.OverAngle);
                break;
            case CGameTable.CPetPickEventData.EStopEventType.ESET_TurnBack:
                End(Round(before) * faces * HalfTurn >= Angle, Round(before));
                break;
            case CGameTable.CPetPickEventData.EStopEventType.ESET_KeepGoing when !_creeps && faces > 1:
                _creeps = Passes(before, faces * HalfTurn, -HalfTurn);
                break;
            default:
                End(Round(Angle) > Round(before), Round(Angle));
                break;
        }
    }

    private int Round(float angle) => (int)MathF.Floor(angle / (faces * HalfTurn));

    /// <summary>True if the angle has just passed the point that lies this many degrees behind the first face.</summary>
    private bool Passes(float before, float round, float behind) =>
        MathF.Floor((Angle - behind) / round) > MathF.Floor((before - behind) / round);

    private void End(bool stops, int round)
    {
        if (stops)
        {
            (Angle, IsDone) = (round * faces * HalfTurn, true);
        }
    }
}
