namespace Tiv.Content.Sounds;

/// <summary>A pure tone. It is worked out by turning a pointer by the same angle for each sample, which takes far less time than a sine.</summary>
internal struct Pointer
{
    private double _turnSin, _turnCos;

    public double Sin { get; private set; }
    public double Cos { get; private set; }

    /// <param name="phase">The first direction of the pointer, in radians.</param>
    /// <param name="turn">How far it turns with each sample.</param>
    public void Set(double phase, double turn)
    {
        (Sin, Cos) = Math.SinCos(phase);
        (_turnSin, _turnCos) = Math.SinCos(turn);
    }

    public void Turn() => (Sin, Cos) = (Sin * _turnCos + Cos * _turnSin, Cos * _turnCos - Sin * _turnSin);
}
