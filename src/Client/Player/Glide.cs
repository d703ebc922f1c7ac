namespace Tiv;

/// <summary>A value that moves smoothly to its goal, even if the goal changes on the way.</summary>
internal struct Glide(Vector3 at)
{
    private Vector3 _speed;

    public Vector3 At { get; private set; } = at;

    /// <summary>Moves the value at once; its movement goes on from there.</summary>
    public void Shift(Vector3 by) => At += by;

    /// <param name="goal">The goal of the movement.</param>
    /// <param name="rate">The speed: the value arrives after about 5 / rate seconds.</param>
    /// <param name="seconds">Seconds since the last call.</param>
    public void Towards(Vector3 goal, float rate, float seconds)
    {
        Vector3 way = At - goal, push = (_speed + way * rate) * seconds;
        float left = MathF.Exp(-rate * seconds);
        _speed = (_speed - push * rate) * left;
        At = goal + (way + push) * left;
    }
}
