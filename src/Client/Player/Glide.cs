namespace Tiv;

/// <summary>A value that sets out and arrives softly, also when its goal changes on the way.</summary>
internal struct Glide(Vector3 at)
{
    private Vector3 _speed;

    public Vector3 At { get; private set; } = at;

    /// <summary>At once elsewhere, on the same way.</summary>
    public void Shift(Vector3 by) => At += by;

    /// <param name="goal">Where to.</param>
    /// <param name="rate">Five parts of a second by this number, and it is there.</param>
    /// <param name="seconds">Since the last time.</param>
    public void Towards(Vector3 goal, float rate, float seconds)
    {
        Vector3 way = At - goal, push = (_speed + way * rate) * seconds;
        float left = MathF.Exp(-rate * seconds);
        _speed = (_speed - push * rate) * left;
        At = goal + (way + push) * left;
    }
}
