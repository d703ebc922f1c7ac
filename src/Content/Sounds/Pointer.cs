namespace Tiv.Content.Sounds;

/// <summary>A pure tone: a pointer that turns evenly until it is set again, which costs far less than a sine for each sample.</summary>
internal struct Pointer
{
    private double _turnSin, _turnCos;

    public double Sin { get; private set; }
    public double Cos { get; private set; }

    /// <param name="phase">Where it points, in radians.</param>
    /// <param name="turn">How far it moves with each sample.</param>
    public void Set(double phase, double turn)
    {
        (Sin, Cos) = Math.SinCos(phase);
        (_turnSin, _turnCos) = Math.SinCos(turn);
    }

    public void Turn() => (Sin, Cos) = (Sin * _turnCos + Cos * _turnSin, Cos * _turnCos - Sin * _turnSin);
}
