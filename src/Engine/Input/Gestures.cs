namespace Tiv.Engine;

/// <summary>A short touch that stays in its place.</summary>
public sealed class TapGesture : Gesture
{
    /// <summary>In seconds. This is long because some players press slowly, and a resting finger has no other meaning in the world.</summary>
    private const double Longest = 1;

    /// <summary>How far the finger may move in pixels. Beyond that the touch is no longer a tap.</summary>
    public const float Jitter = 12;

    protected override int Fingers => 1;

    protected override void Follow()
    {
        if (State == GestureState.Possible
            && ((Focus - StartFocus).Length() > MathF.Max(Threshold, Jitter) || Clock.RealNow - StartTime > Longest))
        {
            MoveTo(GestureState.Failed);
        }
    }

    protected override void Finish(bool lost)
    {
        if (State == GestureState.Possible)
        {
            MoveTo(lost ? GestureState.Failed : GestureState.Ended);
        }
    }
}

/// <summary>One finger that is held down and may move.</summary>
public sealed class PanGesture : Gesture
{
    protected override int Fingers => 1;

    protected override void Follow()
    {
        if (State == GestureState.Possible && (Focus - StartFocus).Length() >= Threshold)
        {
            MoveTo(GestureState.Began);
        }
        else if (State is GestureState.Began or GestureState.Executing)
        {
            MoveTo(GestureState.Executing); // also while the finger rests, because it still points somewhere
        }
    }

    protected override void Finish(bool lost)
    {
        if (State is GestureState.Began or GestureState.Executing)
        {
            MoveTo(GestureState.Ended);
        }
    }
}

/// <summary>Two fingers that move apart or together. The mouse wheel does the same in steps.</summary>
public sealed class PinchGesture : Gesture
{
    private const float WheelStep = 1.1f;
    private float _distance;

    protected override int Fingers => 2;

    protected override void Begin() => _distance = Distance();

    protected override void Follow()
    {
        float distance = Distance();
        Spread = _distance > 0 ? distance / _distance : 1;
        if (State == GestureState.Possible)
        {
            if (MathF.Abs(distance - _distance) < Threshold)
            {
                return;
            }
            MoveTo(GestureState.Began);
        }
        else if (Spread != 1)
        {
            MoveTo(GestureState.Executing);
        }
        _distance = distance;
    }

    protected override void Finish(bool lost)
    {
        if (State is GestureState.Began or GestureState.Executing)
        {
            MoveTo(GestureState.Ended);
        }
    }

    protected override void WithoutFingers()
    {
        if (Input.Wheel.Y == 0 || Input.WheelTaken)
        {
            return;
        }
        Focus = StartFocus = Input.Pointer;
        Spread = MathF.Pow(WheelStep, Input.Wheel.Y);
        MoveTo(GestureState.Began);
        MoveTo(GestureState.Executing);
        MoveTo(GestureState.Ended);
        Spread = 1;
    }

    private float Distance() => (Finger(0).Position - Finger(1).Position).Length();
}
